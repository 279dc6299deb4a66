// Upright paletted sprites, drawn without triangles: texel for pixel, doubled, or scaled.

#include <cmath>

#include "graphics/load_options.h"
#include "graphics/sw/pipeline.h"

namespace {

enum class BlitScale { OneToOne, Doubled, Scaled };
using enum BlitScale;
using enum PixelBlend;

// One direction of a blit, after clipping.
struct BlitAxis {
    int start = 0;  // the first pixel
    int count = 0;  // of texels read: pixels, or for a doubled blit pairs of them
    // Fixed point with 32 bits of fraction: 1.5 is 0x180000000. A negative step walks the texture
    // backwards.
    FP_32 texel = 0, step = 0;

    int texel_at(int index) const { return fp32_floor(fp32_advance(texel, step, index)); }
    // Steps are even, so testing the first and last texel covers those between. The last is worked
    // out in double, where a large step can't overflow. From texel 0 with step 0.5 and size 4, a
    // count of 8 ends at 3.5 and fits, while 9 ends at 4 and doesn't.
    bool stays_within(int size) const {
        double last = (double(texel) + double(step) * (count - 1)) * 0x1p-32;
        return texel >= 0 && texel_at(0) < size && last >= 0 && last < size;
    }
};

struct Blit {
    BlitAxis across, down;
    uint32_t z = 0;

    bool empty() const { return across.count <= 0 || down.count <= 0; }
};

// To the nearest, ties to even. The limit leaves room for sums.
int sw_round(float value) {
    constexpr float LIMIT = 1 << 29;
    // NaN is caught first because clamping would let it through. In the default rounding mode 2.5
    // gives 2 and 3.5 gives 4.
    return std::isnan(value) ? 0 : int(std::lrint(std::clamp(value, -LIMIT, LIMIT)));
}

struct Interval {
    float from, to;
};

// Cuts the pixels to the view and moves the first texel along by as much. Pixels -3 to 13 in a
// view from 0 to 100 have size 16 and cut 3, which leaves 13 pixels from 0. One to one, texel 0
// becomes texel 3; scaled over 32 texels, the step is 2 and the start is texel 6.
BlitAxis clip_axis(BlitScale scale, Interval pixels, Interval uv, int texture_size, int view_start, int view_end) {
    const int start = sw_round(pixels.from), size = sw_round(pixels.to - pixels.from);
    const int cut = std::max(view_start - start, 0);
    BlitAxis axis = {.start = start + cut, .count = std::min(start + size, view_end) - (start + cut)};
    // Also keeps the division below from a size of zero, since the count can't exceed the size. A
    // quad whose last corner lies before its first ends here too.
    if (axis.count <= 0) return {};

    const float first_texel = uv.from * float(texture_size);
    if (scale == Scaled) {
        double step = (double{uv.to} - uv.from) * texture_size / size;
        axis.texel = sw_float_to_fp32(first_texel + cut * step);
        axis.step = sw_float_to_fp32(step);
    } else {
        int pixels_per_texel = scale == Doubled ? 2 : 1;
        // Rounding down keeps each pair of pixels inside the view: 13 pixels make 6 pairs.
        axis.count /= pixels_per_texel;
        axis.texel = fp32_from_int(sw_round(first_texel) + cut / pixels_per_texel);
        axis.step = fp32_from_int(1);
    }
    return axis;
}

// Reads just two opposite corners, so the quad must be upright. The first corner's depth holds for
// the whole blit.
Blit blit_of(BlitScale scale, const Vertex& first, const Vertex& last, const SwDriver& sw) {
    const SpanTexture& texture = sw.span.texture;
    return {clip_axis(scale, {first.x, last.x}, {first.u, last.u}, texture.width, sw.view.left, sw.view.right),
            clip_axis(scale, {first.y, last.y}, {first.v, last.v}, texture.height, sw.view.top, sw.view.bottom),
            sw_floor(zbuf_within_slice(first.z * Z_RESOLUTION)) + sw.span.constant_z};
}

// A doubled texel is tested at its top left pixel only.
template <BlitScale SCALE, PixelBlend BLEND, bool KEYED, bool TESTED>
void draw_blit(Blit blit, SpanState& state) {
    constexpr int SIDE = SCALE == Doubled ? 2 : 1;
    const BlendTables tables = state.tables;
    const ptrdiff_t pitch = state.pitch;
    // Serves both pixels and depths. The pitch counts elements, not bytes, which is why one offset
    // fits the 16-bit and the 32-bit buffer.
    auto put = [&](auto* place, auto value) {
        place[0] = value;
        if constexpr (SCALE == Doubled) place[1] = place[pitch] = place[pitch + 1] = value;
    };

    for (int row = 0; row < blit.down.count; row++) {
        const uint8_t* texels = state.texture.texels + blit.down.texel_at(row) * state.texture.width;
        const ptrdiff_t offset = (blit.down.start + row * SIDE) * pitch + blit.across.start;
        uint16_t* pixel = state.screen_start + offset;
        uint32_t* depth = state.z_start + offset;
        for (int column = 0; column < blit.across.count; column++, pixel += SIDE, depth += SIDE) {
            // Unscaled blits move one whole texel at a time, so a plain index replaces the
            // fixed-point sum.
            uint8_t index = texels[SCALE == Scaled ? blit.across.texel_at(column) : blit.across.texel_at(0) + column];
            // Index 0 is the transparent one when keyed. A smaller depth is nearer, and an equal
            // one still draws.
            if ((KEYED && index == 0) || (TESTED && blit.z > *depth)) continue;
            put(pixel, sw_blend<BLEND>(state.texture.palette[index], *pixel, tables));
            // Blended sprites leave the depth alone, so that things drawn later behind them still
            // show.
            if constexpr (TESTED && BLEND == Opaque) put(depth, blit.z);
        }
    }
    state.pixel_total += blit.across.count * blit.down.count;
}

// [depth][colour key]
using BlitFamily = void (*const[2][2])(Blit, SpanState&);
// Choosing the variant once for a blit keeps these tests out of the loop over pixels.
template <BlitScale SCALE, PixelBlend BLEND>
constexpr BlitFamily FAMILY = {{draw_blit<SCALE, BLEND, false, false>, draw_blit<SCALE, BLEND, true, false>},
                               {draw_blit<SCALE, BLEND, false, true>, draw_blit<SCALE, BLEND, true, true>}};

// Null means that triangles must do the work: only one-to-one blits can blend. The last case
// relies on the order of BlendMode, taking the modes between Half and None as additive.
const BlitFamily* family_of(BlitScale scale, BlendMode mode) {
    if (scale == Doubled) return mode == BlendMode::None ? &FAMILY<Doubled, Opaque> : nullptr;
    if (scale == Scaled) return mode == BlendMode::None ? &FAMILY<Scaled, Opaque> : nullptr;
    if (mode == BlendMode::None) return &FAMILY<OneToOne, Opaque>;
    if (mode == BlendMode::Half) return &FAMILY<OneToOne, Half>;
    return mode > BlendMode::Half && mode < BlendMode::None ? &FAMILY<OneToOne, Add> : nullptr;
}

}  // namespace

// False promises that nothing was drawn, so the caller can fall back to triangles. True may also
// mean that every quad lay outside the view.
bool sw_rasterize(uint32_t render_flags, std::span<const Vertex> quads, EngineContext& ctx) {
    if (!(render_flags & (RENDER_BLIT | RENDER_BLIT_DOUBLED | RENDER_BLIT_SCALED))) return false;
    SwDriver& sw = sw_driver(ctx);
    const SpanTexture& texture = sw.span.texture;
    // If several flags are set, RENDER_BLIT wins, then the doubled one.
    const BlitScale scale = render_flags & RENDER_BLIT           ? OneToOne
                            : render_flags & RENDER_BLIT_DOUBLED ? Doubled
                                                                 : Scaled;
    const BlitFamily* family = family_of(scale, sw_switches(ctx).blend_mode);
    if (!family || !texture.texels || !texture.paletted) return false;

    // All quads are checked before the first is drawn; drawing at once would leave some on the
    // screen when a later one is refused.
    std::vector<Blit> blits;
    // Vertices left over after the last full four are ignored.
    for (size_t i = 0; i + 3 < quads.size(); i += 4) {
        Blit blit = blit_of(scale, quads[i], quads[i + 3], sw);
        if (blit.empty()) continue;
        // Blits can't wrap around the texture's edge; triangles do.
        if (!blit.across.stays_within(texture.width) || !blit.down.stays_within(texture.height)) return false;
        blits.push_back(blit);
    }
    auto draw = (*family)[!(render_flags & RENDER_BLIT_NO_DEPTH)][sw_switches(ctx).on[STATE_COLOUR_KEY]];
    for (const Blit& blit : blits) draw(blit, sw.span);
    return true;
}
