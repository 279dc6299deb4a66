#include "platform/video/rasteriser.h"

#include <emmintrin.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "platform/rgb565.h"
#include "platform/video/control.h"
#include "platform/video/triangle.h"
#include "platform/video/workers.h"

// As little as there can be, since what one thread writes is slow to reach another: those who draw make the rest of it.
struct WaitingTriangle {
    std::array<Vertex, 3> vertices;  // from top to bottom
    uint32_t state;
    bool is_picture = false;  // together with the one that followed
};

namespace {

constexpr int BAND_ROWS = 16;
constexpr size_t QUEUE_CAPACITY = 16384;
// Of the triangles' boxes: about half a millisecond of drawing. For less, waking a thread costs more than it gives.
constexpr int64_t AREA_WORTH_A_HELPER = 300'000;
// A light frame, such as a menu's, is in good time alone; helpers would use half as much again of the processor.
constexpr int64_t AREA_DRAWN_ALONE = 1'500'000;
constexpr int AREA_PER_TRIANGLE = 128;  // even the smallest takes as long as this many pixels

constexpr int TRIANGLES_CLAIMED_AHEAD = 8;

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

int64_t twice_area(const Corner& top, const Corner& middle, const Corner& bottom) {
    return int64_t(middle.x - top.x) * (bottom.y - top.y) - int64_t(bottom.x - top.x) * (middle.y - top.y);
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

bool have_same_colour_and_depth(const Vertex& a, const Vertex& b) {
    return a.colour == b.colour && a.specular == b.specular && a.z == b.z && a.w == b.w;
}

// A triangle of one colour and depth with two upright sides, whose texels stand as upright.
struct PictureHalf {
    const Vertex* corner;  // where those sides meet
    const Vertex* beside;
    const Vertex* across;  // above or below

    bool faces(const PictureHalf& other) const {
        return corner->x == other.beside->x && corner->u == other.beside->u && corner->y == other.across->y &&
               corner->v == other.across->v && have_same_colour_and_depth(*corner, *other.corner);
    }
};

std::optional<PictureHalf> half_of_picture(const std::array<Vertex, 3>& triangle) {
    const auto& [top, middle, bottom] = triangle;
    const bool flat_top = top.y == middle.y;
    const Vertex &across = flat_top ? bottom : top, &one = flat_top ? top : middle, &other = flat_top ? middle : bottom;
    const Vertex &corner = across.x == one.x ? one : other, &beside = across.x == one.x ? other : one;
    if (across.x != corner.x || across.u != corner.u || beside.y != corner.y || beside.v != corner.v ||
        !have_same_colour_and_depth(across, corner) || !have_same_colour_and_depth(beside, corner))
        return {};
    return PictureHalf{&corner, &beside, &across};
}

// Whether a side has whole pixels, and whole 256ths of a texel from one to the next: so no rounding can fall
// differently in the two halves. What it overlooks adds up, and would tell only after some 1,500 pixels.
bool has_whole_steps(float from, float to, float texel_from, float texel_to, int texels) {
    const auto is_near_whole = [](float value, float most) { return std::abs(value - std::round(value)) < most; };
    const float scale = float(texels << TEXEL_FRACTION_BITS);
    return is_near_whole(from, 0.5f / SUBPIXELS) && is_near_whole(to, 0.5f / SUBPIXELS) &&
           is_near_whole(texel_from * scale, 1 / 8.0f) &&
           is_near_whole((texel_to - texel_from) * scale / std::round(to - from), 1 / 4096.0f);
}

bool are_a_picture(const std::array<Vertex, 3>& first, const std::array<Vertex, 3>& second, const Texels* texels) {
    const auto half = half_of_picture(second), other = half ? half_of_picture(first) : half;
    if (!other || !half->faces(*other) || !other->faces(*half)) return false;
    const Vertex &from = *half->corner, &to = *other->corner;
    return has_whole_steps(from.x, to.x, from.u, to.u, texels ? texels->width : 0) &&
           has_whole_steps(from.y, to.y, from.v, to.v, texels ? texels->height : 0);
}

RasterTriangle make_ready(const WaitingTriangle& waiting, const RasterState& state) {
    const auto& [a, b, c] = waiting.vertices;
    const Corner top = snap(a), middle = snap(b), bottom = snap(c);
    const int64_t area = twice_area(top, middle, bottom);
    RasterTriangle triangle;
    if (waiting.is_picture) {
        const auto upright = [&](int x) { return make_edge({x, top.y, nullptr}, {x, bottom.y, nullptr}); };
        triangle.long_edge = upright(std::min({top.x, middle.x, bottom.x}));
        triangle.upper_edge = triangle.lower_edge = upright(std::max({top.x, middle.x, bottom.x}));
    } else {
        triangle.long_edge = make_edge(top, bottom);
        triangle.upper_edge = make_edge(top, middle);
        triangle.lower_edge = make_edge(middle, bottom);
    }
    triangle.long_edge_is_left = waiting.is_picture || area > 0;
    triangle.origin_x = float(top.x) / SUBPIXELS;
    triangle.origin_y = float(top.y) / SUBPIXELS;
    triangle.first_row = std::max(pixel_at_or_after(top.y), state.scissor.top);
    triangle.middle_row = pixel_at_or_after(middle.y);
    triangle.end_row = std::min(pixel_at_or_after(bottom.y), state.scissor.bottom);
    set_planes(triangle, state, {top, middle, bottom, area}, a, b, c);
    return triangle;
}

// The threads that drew the last frame still hold the queue's memory, and each triangle would wait until they let go.
// Not __builtin_prefetch: built for every processor, it fetches for reading only.
void claim_memory(const WaitingTriangle* triangle) {
    asm volatile("prefetchw %0" : : "m"(triangle->vertices[0]));
    asm volatile("prefetchw %0" : : "m"(triangle->vertices[2]));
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
void clear_rows(const RasterTarget& target, const RasterState& state, uint32_t colour, int top, int bottom) {
    const DDRect rows{state.scissor.left, top, state.scissor.right, bottom};
    if (state.colour_write) fill_rect(target.pixels, target.pitch, rows, rgb_to_565(colour));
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
    if (box.empty() || twice_area(top, middle, bottom) == 0) return;

    if (!state.clears) queued_area_ += box.width() * box.height() + AREA_PER_TRIANGLE;
    const WaitingTriangle triangle{{*top.vertex, *middle.vertex, *bottom.vertex}, uint32_t(states_.size() - 1)};
    if (!triangles_.empty()) {
        WaitingTriangle& last = triangles_.back();
        if (last.state == triangle.state && !last.is_picture &&
            are_a_picture(last.vertices, triangle.vertices, state.texture.texels.get())) {
            last.is_picture = true;
            return;
        }
    }
    for (int band = box.top / BAND_ROWS; band * BAND_ROWS < box.bottom; band++) {
        bands_[band].push_back(uint32_t(triangles_.size()));
    }
    triangles_.push_back(triangle);
    claim_memory(&triangles_.back() + TRIANGLES_CLAIMED_AHEAD);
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
            const WaitingTriangle& waiting = triangles_[number];
            const RasterState& state = states_[waiting.state];
            const int first_row = band * BAND_ROWS, end_row = first_row + BAND_ROWS;
            if (state.clears) {
                clear_rows(target_, state, waiting.vertices[0].colour, std::max(state.scissor.top, first_row),
                           std::min(state.scissor.bottom, end_row));
                continue;
            }
            const RasterTriangle triangle = make_ready(waiting, state);
            draw_rows(target_, state, triangle, std::max(triangle.first_row, first_row),
                      std::min(triangle.end_row, end_row));
        }
    };
    const int helpers = queued_area_ > AREA_DRAWN_ALONE ? int(queued_area_ / AREA_WORTH_A_HELPER) : 0;
    workers_run(int(bands_.size()), helpers, draw_band);

    for (auto& band : bands_) band.clear();
    triangles_.clear();
    states_.erase(states_.begin(), states_.end() - 1);
    queued_area_ = 0;
}
