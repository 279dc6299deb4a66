#include "platform/video/rasteriser.h"

#include <emmintrin.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "platform/rgb565.h"
#include "platform/video/control.h"
#include "platform/video/triangle.h"
#include "platform/video/workers.h"

namespace {

constexpr int BAND_ROWS = 16;
constexpr size_t QUEUE_CAPACITY = 16384;
// Of the triangles' boxes: about half a millisecond of drawing. For less, waking a thread costs more than it gives.
constexpr int64_t AREA_WORTH_A_HELPER = 300'000;
// A light frame, such as a menu's, is in good time alone; helpers would use half as much again of the processor.
constexpr int64_t AREA_DRAWN_ALONE = 1'500'000;
constexpr int AREA_PER_TRIANGLE = 128;  // even the smallest takes as long as this many pixels

constexpr int SUBPIXEL_BITS = 8;
constexpr int SUBPIXELS = 1 << SUBPIXEL_BITS;

bool wide_vectors_allowed = true;

// A vertex with its place on the grid of subpixels.
struct Corner {
    int x;
    int y;
    const Vertex* vertex;
};

Corner snap(const Vertex& vertex) {
    auto nearest = [](float value) { return _mm_cvtss_si32(_mm_set_ss(value * SUBPIXELS)); };
    return {nearest(vertex.x), nearest(vertex.y), &vertex};
}

std::optional<RasterHalf> half_of_rectangle(const Corner& top, const Corner& middle, const Corner& bottom) {
    const bool flat_top = top.y == middle.y;
    const Corner &lone = flat_top ? bottom : top, &one = flat_top ? top : middle, &other = flat_top ? middle : bottom;
    const bool whole = !((one.x | other.x | lone.y | one.y) & (SUBPIXELS - 1));
    if (!whole || one.y != other.y || (lone.x != one.x && lone.x != other.x)) return {};
    const int left = std::min(one.x, other.x), right = std::max(one.x, other.x);
    return RasterHalf{left, top.y, right, bottom.y, (lone.x == right) | !flat_top << 1};
}

int pixel_at_or_after(int subpixel) { return (subpixel + SUBPIXELS - 1) >> SUBPIXEL_BITS; }

RasterEdge make_edge(const Corner& upper, const Corner& lower) {
    double slope = lower.y > upper.y ? double(lower.x - upper.x) / (lower.y - upper.y) : 0;
    return {double(upper.x) / SUBPIXELS + RasterEdge::BIAS, double(upper.y) / SUBPIXELS, slope};
}

// Turns the values at the three corners into planes.
struct PlaneSolver {
    PlaneSolver(const Corner& top, const Corner& middle, const Corner& bottom, int64_t twice_area) {
        double scale = SUBPIXELS / double(twice_area);
        middle_per_x = float((bottom.y - top.y) * scale);
        bottom_per_x = float((top.y - middle.y) * scale);
        middle_per_y = float((top.x - bottom.x) * scale);
        bottom_per_y = float((middle.x - top.x) * scale);
    }

    RasterPlanes solve(Float4 top, Float4 middle, Float4 bottom) const {
        middle -= top;
        bottom -= top;
        return {top, middle * middle_per_x + bottom * bottom_per_x, middle * middle_per_y + bottom * bottom_per_y};
    }

    float middle_per_x, bottom_per_x, middle_per_y, bottom_per_y;
};

Float4 channels(uint32_t colour) {
    __m128i bytes = _mm_cvtsi32_si128(int(colour)), zero = _mm_setzero_si128();
    return _mm_cvtepi32_ps(_mm_unpacklo_epi16(_mm_unpacklo_epi8(bytes, zero), zero));
}

void set_planes(RasterTriangle& triangle, const RasterState& state, const PlaneSolver& solver, const Vertex& a,
                const Vertex& b, const Vertex& c) {
    const Texels* texels = state.texture.texels.get();
    float u_scale = texels ? float(texels->width << TEXEL_FRACTION_BITS) : 0;
    float v_scale = texels ? float(texels->height << TEXEL_FRACTION_BITS) : 0;
    triangle.perspective = state.perspective && (a.w != b.w || a.w != c.w);
    auto geometry = [&](const Vertex& vertex) {
        float q = triangle.perspective ? vertex.w : 1;
        return Float4{vertex.z, q, vertex.u * u_scale * q, vertex.v * v_scale * q};
    };
    triangle.geometry = solver.solve(geometry(a), geometry(b), geometry(c));

    triangle.flat_colour = a.colour;
    triangle.shaded = a.colour != b.colour || a.colour != c.colour;
    if (triangle.shaded) triangle.colour = solver.solve(channels(a.colour), channels(b.colour), channels(c.colour));

    triangle.highlighted = state.specular && ((a.specular | b.specular | c.specular) & 0xFFFFFF);
    if (triangle.highlighted) {
        triangle.specular = solver.solve(channels(a.specular), channels(b.specular), channels(c.specular));
    }
}

// Whether both give every pixel of a rectangle the same colour, texel and depth, to the last bit: the steps from pixel
// to pixel are whole 256ths of a texel, so that no rounding can fall differently.
bool completes_picture(const RasterTriangle& first, const RasterTriangle& second) {
    constexpr float WHOLE_STEP = 1 / 4096.0f, WHOLE_START = 1 / 8.0f;
    if (first.state != second.state || first.shaded || second.shaded || first.highlighted || second.highlighted ||
        first.perspective || second.perspective || first.flat_colour != second.flat_colour)
        return false;
    const RasterPlanes &a = first.geometry, &b = second.geometry;
    if (a.per_x[PLANE_Z] != 0 || a.per_y[PLANE_Z] != 0 || a.start[PLANE_Z] != b.start[PLANE_Z]) return false;
    for (int plane : {PLANE_U, PLANE_V}) {
        const float per_x = std::round(a.per_x[plane]), per_y = std::round(a.per_y[plane]);
        const float start = std::round(a.start[plane]);
        const float second_start =
            start + per_x * (second.origin_x - first.origin_x) + per_y * (second.origin_y - first.origin_y);
        auto near = [](float value, float whole, float most) { return std::abs(value - whole) < most; };
        if (!near(a.per_x[plane], per_x, WHOLE_STEP) || !near(b.per_x[plane], per_x, WHOLE_STEP) ||
            !near(a.per_y[plane], per_y, WHOLE_STEP) || !near(b.per_y[plane], per_y, WHOLE_STEP) ||
            !near(a.start[plane], start, WHOLE_START) || !near(b.start[plane], second_start, WHOLE_START))
            return false;
    }
    return true;
}

void make_rectangle(RasterTriangle& triangle, const RasterHalf& half) {
    auto upright = [&](int x) { return make_edge({x, half.top, nullptr}, {x, half.bottom, nullptr}); };
    triangle.long_edge = upright(half.left);
    triangle.upper_edge = triangle.lower_edge = upright(half.right);
    triangle.long_edge_is_left = true;
}

// The other rows are copies of the first, because a copy uses the widest stores that the processor has.
template <class Value>
void fill_rect(Value* values, int pitch, const DDRect& rect, Value value) {
    Value* first_row = values + rect.top * pitch + rect.left;
    std::fill_n(first_row, rect.width(), value);
    for (int row = 1; row < rect.height(); row++)
        std::memcpy(first_row + row * pitch, first_row, rect.width() * sizeof(Value));
}

// Many times faster than the spans, and in a menu half of all pixels are those of the clear.
void clear_rows(const RasterTarget& target, const RasterState& state, const RasterTriangle& triangle, int top,
                int bottom) {
    const DDRect rows{state.scissor.left, top, state.scissor.right, bottom};
    if (state.colour_write) fill_rect(target.pixels, target.pitch, rows, rgb_to_565(triangle.flat_colour));
    if (state.depth_write) fill_rect(target.depths, target.pitch, rows, 1.0f);
}

}  // namespace

void video_allow_wide_vectors(bool allow) { wide_vectors_allowed = allow; }

Rasteriser::Rasteriser(const RasterTarget& target)
    : target_(target), states_(1), bands_((target.height + BAND_ROWS - 1) / BAND_ROWS) {}

Rasteriser::~Rasteriser() = default;

void Rasteriser::set_state(RasterState state) {
    DDRect& scissor = state.scissor;
    scissor = {std::max(scissor.left, 0), std::max(scissor.top, 0), std::min(scissor.right, target_.width),
               std::min(scissor.bottom, target_.height)};
    if (!target_.depths) state.depth_test = state.depth_write = false;
    if (state == states_.back()) return;

    bool current_is_used = !triangles_.empty() && triangles_.back().state == states_.size() - 1;
    if (current_is_used) states_.emplace_back();
    states_.back() = std::move(state);
}

void Rasteriser::add_triangle(const Vertex& a, const Vertex& b, const Vertex& c) {
    Corner top = snap(a), middle = snap(b), bottom = snap(c);
    if (middle.y < top.y) std::swap(top, middle);
    if (bottom.y < middle.y) std::swap(middle, bottom);
    if (middle.y < top.y) std::swap(top, middle);

    const RasterState& state = states_.back();
    DDRect box{std::max(pixel_at_or_after(std::min({top.x, middle.x, bottom.x})), state.scissor.left),
               std::max(pixel_at_or_after(top.y), state.scissor.top),
               std::min(pixel_at_or_after(std::max({top.x, middle.x, bottom.x})), state.scissor.right),
               std::min(pixel_at_or_after(bottom.y), state.scissor.bottom)};
    int64_t twice_area =
        int64_t(middle.x - top.x) * (bottom.y - top.y) - int64_t(bottom.x - top.x) * (middle.y - top.y);
    if (box.empty() || twice_area == 0) return;

    if (!state.clears) queued_area_ += box.width() * box.height() + AREA_PER_TRIANGLE;
    RasterTriangle& triangle = triangles_.emplace_back();
    triangle.state = uint32_t(states_.size() - 1);
    triangle.long_edge = make_edge(top, bottom);
    triangle.upper_edge = make_edge(top, middle);
    triangle.lower_edge = make_edge(middle, bottom);
    triangle.long_edge_is_left = twice_area > 0;
    triangle.origin_x = float(top.x) / SUBPIXELS;
    triangle.origin_y = float(top.y) / SUBPIXELS;
    triangle.first_row = box.top;
    triangle.middle_row = pixel_at_or_after(middle.y);
    triangle.end_row = box.bottom;
    set_planes(triangle, state, {top, middle, bottom, twice_area}, *top.vertex, *middle.vertex, *bottom.vertex);

    const std::optional<RasterHalf> first_half = std::exchange(half_, half_of_rectangle(top, middle, bottom));
    if (first_half && half_ && first_half->completes(*half_) && completes_picture(triangles_.end()[-2], triangle)) {
        triangles_.pop_back();
        make_rectangle(triangles_.back(), *half_);
        half_.reset();
        return;
    }
    for (int band = box.top / BAND_ROWS; band * BAND_ROWS < box.bottom; band++) {
        bands_[band].push_back(uint32_t(triangles_.size() - 1));
    }
    if (triangles_.size() == QUEUE_CAPACITY) flush();
}

// A triangle that covers the whole target, cut down by the scissor: so a clear waits in the queue with the rest.
void Rasteriser::clear(const DDRect& rect, std::optional<uint32_t> colour, bool depth) {
    set_state({.scissor = rect, .depth_write = depth, .colour_write = colour.has_value(), .clears = true});
    auto corner = [&](float x, float y) { return Vertex{x, y, 1, 1, colour.value_or(0)}; };
    add_triangle(corner(0, 0), corner(RASTER_GUARD_BAND, 0), corner(0, RASTER_GUARD_BAND));
}

void Rasteriser::flush() {
    if (triangles_.empty()) return;
    DrawRows* draw_rows = wide_vectors_allowed && __builtin_cpu_supports("avx2") ? draw_rows_avx2 : draw_rows_sse2;
    auto draw_band = [&](int band) {
        for (uint32_t number : bands_[band]) {
            const RasterTriangle& triangle = triangles_[number];
            const RasterState& state = states_[triangle.state];
            DrawRows* draw = state.clears ? clear_rows : draw_rows;
            draw(target_, state, triangle, std::max(triangle.first_row, band * BAND_ROWS),
                 std::min(triangle.end_row, (band + 1) * BAND_ROWS));
        }
    };
    const int helpers = queued_area_ > AREA_DRAWN_ALONE ? int(queued_area_ / AREA_WORTH_A_HELPER) : 0;
    workers_run(int(bands_.size()), helpers, draw_band);

    for (auto& band : bands_) band.clear();
    triangles_.clear();
    half_.reset();
    states_.erase(states_.begin(), states_.end() - 1);
    queued_area_ = 0;
}
