// Opcodes for the background: groups of tiles, the two moving layers, and colour work in the palette slots.
#include "field/people/scene.h"
#include "field/script/ops/op.h"

namespace {

LayerSettings* layer_arg(int operand) {
    return arg(operand) == 2 ? &fld.layer2 : arg(operand) == 3 ? &fld.layer3 : nullptr;
}

using Colours = std::span<uint16_t>;

// A range may run on into the following slots; one that runs past the last is empty.
Colours slot_colours(int slot, int first, int last_index) {
    size_t start = slot * PALETTE_SLOT_COLOURS + first, count = last_index + 1;
    return start + count <= fld.palette_slots.size() ? Colours(fld.palette_slots).subspan(start, count) : Colours();
}

// The colours move `shift` places up and wrap round. Here and below the ranges may overlap.
Turn copy_colours(Colours from, Colours to, int shift = 0) {
    const std::vector<uint16_t> old(from.begin(), from.end());
    for (size_t i = 0; i < old.size() && !to.empty(); i++) to[(i + shift) % to.size()] = old[i];
    return next();
}

constexpr uint16_t COLOUR_FLAG = 0x8000;

// Only a clear colour may be 0, so one that has become black gets the flag.
uint16_t pack_colour(uint16_t old, int red, int green, int blue) {
    auto channel = [](int value) { return std::clamp(value, 0, 31); };
    uint16_t colour = channel(red) | channel(green) << 5 | channel(blue) << 10 | (old & COLOUR_FLAG);
    return colour == 0 && old != 0 ? COLOUR_FLAG : colour;
}

// The three operands from `blue` on are the amounts for blue, green and red.
Turn tint_colours(Tint tint, Colours from, Colours to, int blue) {
    int green = blue + 1, red = blue + 2;
    const std::vector<uint16_t> old(from.begin(), from.end());
    for (size_t i = 0; i < old.size() && !to.empty(); i++) {
        uint16_t colour = old[i];
        if (tint == TINT_ADD) {
            to[i] = pack_colour(colour, (colour & 31) + signed_arg(red), (colour >> 5 & 31) + signed_arg(green),
                                (colour >> 10 & 31) + signed_arg(blue));
        } else if (colour != 0) {
            // Six bits of each: green and blue take in the top bit of the channel below. 64 changes nothing.
            to[i] = pack_colour(colour, (colour << 1 & 63) * arg(red) >> 7, (colour >> 4 & 63) * arg(green) >> 7,
                                (colour >> 9 & 63) * arg(blue) >> 7);
        }
    }
    return next();
}

}  // namespace

Turn fop_bg_group(GroupChange change) {
    uint8_t* state = element(fld.bg_group_state, arg(0));
    if (!state) return next();
    switch (change) {
    case GROUP_ON: *state |= 1u << arg(1) % 32; break;
    case GROUP_OFF: *state &= ~(1u << arg(1) % 32); break;
    case GROUP_ROLL_UP: *state <<= 1; break;
    case GROUP_ROLL_DOWN: *state >>= 1; break;
    case GROUP_CLEAR: *state = 0; break;
    }
    return next();
}

Turn fop_bg_layer_scroll() {
    if (LayerSettings* layer = layer_arg(0)) layer->scroll = screen_point_arg(1);
    return next();
}

Turn fop_bg_layer_depth() {
    if (LayerSettings* layer = layer_arg(0)) layer->depth = arg(1);
    return next();
}

Turn fop_pal_store() {
    fbg_palette_rows_store(arg(0), 0, slot_colours(arg(1), 0, arg(2)));
    return next();
}

Turn fop_pal_store_n() {
    fbg_palette_rows_store(arg(0), arg(2), slot_colours(arg(1), arg(2), arg(3)));
    return next();
}

Turn fop_pal_load() {
    fbg_palette_rows_load(arg(1), 0, slot_colours(arg(0), 0, arg(2)));
    return next();
}

Turn fop_pal_load_n() {
    fbg_palette_rows_load(arg(1), arg(2), slot_colours(arg(0), arg(2), arg(3)));
    return next();
}

Turn fop_pal_copy() { return copy_colours(slot_colours(arg(0), 0, arg(2)), slot_colours(arg(1), 0, arg(2))); }

Turn fop_pal_copy_n() {
    return copy_colours(slot_colours(arg(0), arg(2), arg(4)), slot_colours(arg(1), arg(3), arg(4)));
}

Turn fop_pal_rotate() { return copy_colours(slot_colours(arg(0), 0, arg(3)), slot_colours(arg(1), 0, arg(3)), arg(2)); }

Turn fop_pal_rotate_n() {
    return copy_colours(slot_colours(arg(0), arg(2), arg(4)), slot_colours(arg(1), arg(2), arg(4)), arg(3));
}

Turn fop_pal_tint(Tint tint) {
    return tint_colours(tint, slot_colours(arg(0), 0, arg(5)), slot_colours(arg(1), 0, arg(5)), 2);
}

Turn fop_pal_tint_n(Tint tint) {
    return tint_colours(tint, slot_colours(arg(0), arg(2), arg(6)), slot_colours(arg(1), arg(2), arg(6)), 3);
}
