// Lines between screen vertices: opaque or additive, always tested against the depth buffer.

#include <cstdlib>
#include <utility>

#include "graphics/sw/pipeline.h"

namespace {

// A cut end keeps the depth and the colour of its vertex.
struct LineEnd {
    int64_t x = 0, y = 0;
    const SwVertex* vertex = nullptr;
};
using Coordinate = int64_t LineEnd::*;

// The product is formed in 128 bits, as two 64-bit factors can overflow before the division brings
// them back into range. The quotient is cut towards zero, and `c` must not be 0.
int64_t sw_muldiv(int64_t a, int64_t b, int64_t c) { return int64_t(__int128{a} * b / c); }

// Moves the ends along the line until their `across` lies in first..last. `slope` is the whole line's extent.
bool cut_line(Coordinate across, Coordinate along, int first, int last, const LineEnd& slope, LineEnd& a, LineEnd& b) {
    // Ends beyond the same side are rejected here. An end that still needs moving therefore
    // differs from the other in `across`, which keeps the divisor below from being 0.
    if (std::max(a.*across, b.*across) < first || std::min(a.*across, b.*across) > last) return false;
    for (LineEnd* end : {&a, &b}) {
        int64_t inside = std::clamp<int64_t>(end->*across, first, last);
        // With first = 0, an end at (0, -10) and a whole line of extent (100, 50), cutting by y
        // moves the end 10 down and 10 * 100 / 50 = 20 along, to (20, 0).
        if (inside != end->*across) end->*along += sw_muldiv(inside - end->*across, slope.*along, slope.*across);
        end->*across = inside;
    }
    return true;
}

// Leaves `a` as the upper end.
bool sw_line_clip(const PixelRect& view, LineEnd& a, LineEnd& b) {
    // An empty view would give a `last` below `first`, for which std::clamp is undefined.
    if (view.width() <= 0 || view.height() <= 0) return false;
    if (a.y > b.y) std::swap(a, b);
    // Taken before any cut, so that the second cut follows the true direction and not one changed
    // by the rounding of the first.
    const LineEnd slope = {b.x - a.x, b.y - a.y};
    // The cut by x moves y again, and on a steep line the rounding can carry it outside. The last
    // test catches this, since draw_line writes without bounds checks.
    return cut_line(&LineEnd::y, &LineEnd::x, view.top, view.bottom - 1, slope, a, b) &&
           cut_line(&LineEnd::x, &LineEnd::y, view.left, view.right - 1, slope, a, b) &&
           std::min(a.y, b.y) >= view.top && std::max(a.y, b.y) < view.bottom;
}

struct LineWalk {
    int offset = 0, count = 0;
    int major_step = 0, minor_step = 0;  // in pixels of the frame
    uint32_t fraction_step = 0;          // a minor step is taken each time that these overflow
    Attributes<FP_32> at = {}, step = {};
};

LineWalk sw_line_setup(const LineEnd& a, const LineEnd& b, int pitch) {
    const int dx = int(b.x - a.x), dy = int(b.y - a.y);
    const int major = std::max(std::abs(dx), std::abs(dy)), minor = std::min(std::abs(dx), std::abs(dy));
    // Both ends are drawn, hence major + 1 pixels. With dx = 10, dy = 4 and a pitch of 640 there
    // are 11 pixels, each step moves 1, and the fraction of 0.4 adds 640 on the 3rd, 5th, 8th and
    // 10th steps.
    LineWalk walk = {int(a.y * pitch + a.x), major + 1, dx < 0 ? -1 : 1, dy < 0 ? -pitch : pitch};
    if (std::abs(dy) > std::abs(dx)) std::swap(walk.major_step, walk.minor_step);
    // An exact diagonal needs its own case: a ratio of 1 is 2^32 in fixed point, which a 32-bit
    // fraction would cut to 0, leaving a straight line.
    if (major == minor)
        walk.major_step += walk.minor_step;
    else
        walk.fraction_step = uint32_t(sw_float_to_fp32(float(minor) / float(major)));

    for (int i = 0; i < ATTR_COUNT; i++) {
        walk.at[i] = sw_float_to_fp32(a.vertex->values[i]);
        // When both ends fall on one pixel the steps stay 0, which avoids a division by 0.
        if (major > 0) walk.step[i] = sw_float_to_fp32((b.vertex->values[i] - a.vertex->values[i]) / float(major));
    }
    return walk;
}

template <PixelBlend BLEND, bool GOURAUD>
void draw_line(LineWalk walk, const SpanState& state) {
    uint32_t z = fp32_floor(walk.at[ATTR_Z]) + state.constant_z, fraction = 0;
    for (int i = 0; i < walk.count; i++) {
        if (z <= state.z_start[walk.offset]) {
            uint16_t& pixel = state.screen_start[walk.offset];
            uint16_t colour = GOURAUD ? sw_shaded_pixel(walk.at, *state.channels) : state.color;
            pixel = sw_blend<BLEND>(colour, pixel, state.tables);
            // Additive lines leave the depth alone, so they do not hide what is drawn behind them
            // later.
            if constexpr (BLEND == PixelBlend::Opaque) state.z_start[walk.offset] = z;
        }
        fraction += walk.fraction_step;
        // Unsigned addition has wrapped exactly when the sum is less than what was added. With a
        // step of 0 this never holds.
        walk.offset += walk.major_step + (fraction < walk.fraction_step ? walk.minor_step : 0);
        z += fp32_floor(walk.step[ATTR_Z]);
        if constexpr (GOURAUD) sw_advance_colour(walk.at, walk.step);
    }
}

using LineFunction = void (*)(LineWalk, const SpanState&);

LineFunction sw_select_line_function(const CurrentSwitches& switches) {
    using enum PixelBlend;
    if (switches.blend_mode == BlendMode::None)
        return switches.gouraud ? draw_line<Opaque, true> : draw_line<Opaque, false>;
    if (switches.blend_mode == BlendMode::Add) return switches.gouraud ? draw_line<Add, true> : draw_line<Add, false>;
    return nullptr;
}

}  // namespace

void sw_draw_lines(std::span<const Vertex> vertices, std::span<const uint16_t> indices, EngineContext& ctx) {
    SwDriver& sw = sw_driver(ctx);
    const LineFunction draw = sw_select_line_function(sw_switches(ctx));
    if (!sw_vertices_convert(false, vertices, sw) || !draw) return;

    for (size_t i = 0; i + 1 < indices.size(); i += 2) {
        const SwVertex &from = sw.vertices[indices[i]], &to = sw.vertices[indices[i + 1]];
        // Skipped when both ends lie beyond a common side, or when either fails in depth:
        // sw_line_clip cuts at the four sides only, so such a line is dropped whole.
        if (from.clip & to.clip || (from.clip | to.clip) & CLIP_DEPTH) continue;
        LineEnd a = {from.pixel_x, from.pixel_y, &from}, b = {to.pixel_x, to.pixel_y, &to};
        if (!sw_line_clip(sw.view, a, b)) continue;
        // Read after clipping, which may swap the ends: a line without shading takes the colour of
        // its upper end, whatever the order of its indices.
        sw.span.color = d3d_pixel_from_tables(a.vertex->color, *sw.span.channels);
        draw(sw_line_setup(a, b, sw.span.pitch), sw.span);
    }
}
