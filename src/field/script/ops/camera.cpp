// Opcodes that scroll, shake and fade the picture. They leave orders that the driver's steps carry out.
#include "field/script/ops/op.h"
#include "state/field_words.h"

namespace {

Turn order_scroll(int mode) {
    fld.scroll.mode = static_cast<ScrollMode>(mode);
    fld.scroll.state = SCROLL_PENDING;
    return next();
}

Turn scroll_to_model(const FieldModel& model, int mode) {
    fld.scroll.model = fld_model_index(model);
    fld.scroll.frames = arg(0);
    return order_scroll(mode);
}

void order_shake(ShakeState& shake, bool on, int first_operand) {
    shake.on = on;
    if (!on) return;
    shake.amplitude = arg(first_operand);
    shake.frames = arg(first_operand + 1);
}

bool fades_in(FadeType type) {
    return type == FADE_IN || type == FADE_ADD_IN || type == FADE_DIRECT_IN || type == FADE_ADD_DIRECT_IN;
}

bool fades_out(FadeType type) {
    return type == FADE_OUT || type == FADE_ADD_OUT || type == FADE_DIRECT_OUT || type == FADE_ADD_DIRECT_OUT;
}

FadeColour colour_arg(int first) {
    auto [red, green, blue] = point_arg(first);
    return {red, green, blue};
}

bool is_cancelled(const FadeState& fade) {
    constexpr struct {
        int map;
        FadeType type;
        int16_t grey;
    } CANCELLED[] = {{332, FADE_IN, 255}, {720, FADE_IN, 255}, {139, FADE_OUT, 250}};
    return std::ranges::any_of(CANCELLED, [&](auto row) {
        return row.map == fld_current_map_id && row.type == fade.type &&
               fade.colour == FadeColour{row.grey, row.grey, row.grey};
    });
}

}  // namespace

Turn fop_scroll_follow() {
    fld.scroll.model = fld.player_model;
    return order_scroll(SCROLL_PLAYER);
}

Turn fop_scroll_to_player() { return scroll_to_model(fld_player(), arg(1)); }

Turn fop_scroll_to(TargetRule rule) {
    const FieldModel* model = fld_entity_model(rule(1));
    return model ? scroll_to_model(*model, arg(2)) : next();
}

Turn fop_scroll_to_point(ScrollMode mode) {
    fld.scroll.target = screen_point_arg(0);
    if (mode != SCROLL_HOLD_POINT) fld.scroll.frames = arg(2);
    return order_scroll(mode);
}

Turn fop_scroll_wait() {
    if (fld.scroll.state != SCROLL_FINISHED) return again();
    ScrollMode mode = fld.scroll.mode;
    if (mode == SCROLL_TO_MODEL_LINEAR || mode == SCROLL_TO_MODEL_SMOOTH) mode = SCROLL_FOLLOW_MODEL;
    if (mode == SCROLL_TO_POINT_LINEAR || mode == SCROLL_TO_POINT_SMOOTH) mode = SCROLL_HOLD_POINT;
    return order_scroll(mode);
}

Turn fop_scroll_timed() {
    int16_t height = arg(0), now = fld.focus.height;
    auto mode = static_cast<FieldCurve>(arg(2));
    if (mode == CURVE_NONE) {
        fld.focus = {.height = height};
        return next();
    }
    fld.focus = {.height = now, .from = now, .to = height, .frames = static_cast<uint8_t>(arg(1)), .mode = mode};
    return rest();
}

Turn fop_shake() {
    order_shake(fld.shake_x, arg(0) & 1, 1);
    order_shake(fld.shake_y, arg(0) & 2, 3);
    return next();
}

Turn fop_fade() {
    FadeState& fade = fld.fade;
    fade.colour = colour_arg(0);
    fade.speed = arg(3);
    fade.type = static_cast<FadeType>(arg(4));
    if (fades_in(fade.type)) fade.level = arg(5) + 1;
    if (fades_out(fade.type)) fade.level = arg(5);

    if (fade.type == FADE_IN || fade.type == FADE_OUT) {
        fade.mid_tone |= std::ranges::any_of(fade.colour, [](int value) { return value > 20 && value < 220; });
    }
    if (is_cancelled(fade)) fade.type = FADE_NONE;
    fade.direct |= fade.type == FADE_DIRECT_IN || fade.type == FADE_DIRECT_OUT;
    return next();
}

Turn fop_fade_set() {
    fld.fade.type = static_cast<FadeType>(arg(0));
    fld.fade.target = colour_arg(1);
    fld.fade.speed = arg(4);
    fld.fade.level = 0;
    return next();
}

Turn fop_fade_wait() {
    const FadeState& fade = fld.fade;
    if (fade.type == FADE_NONE || fade.type == FADE_HOLD) return next();
    if (fades_out(fade.type)) return next_when(fade.level >= 255);
    return next_when(fade.level == (fades_in(fade.type) ? 0 : fade.speed));
}

Turn fop_fade_hold() {
    fld.fade.hold = arg(0);
    return next();
}
