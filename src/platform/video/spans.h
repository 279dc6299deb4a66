// The making of pixels, LANES of them at a time. Not an ordinary header: spans_sse2.cpp and spans_avx2.cpp each
// include it after their vector types and the few operations that need a particular instruction.
//
// The rows of a triangle are cut into steps of LANES pixels, and a batch of steps goes through one stage after the
// other. Short loops over independent steps keep the processor busy, where one long chain for each step would leave
// it waiting, and a stage that the state doesn't ask for costs nothing.
//
// A pixel is computed from its own coordinates alone, never by stepping from its neighbour, so the picture does not
// depend on LANES. A comparison of vectors gives a mask: all bits set in the lanes where it holds.
#pragma once

#include "platform/video/span_colours.h"

static_assert(RASTER_ROW_ALIGNMENT % LANES == 0);

struct Step {
    int column;  // of the first lane
    int row;
    Floats x;  // from the triangle's origin
    Floats y;
    Ints drawn;  // the other lanes are written back as they were
    Colours colours;

    // The texels around each pixel: upper left, upper right, lower left, lower right.
    Ints places[4];
    Words texels[4];

    // The pixel's place in the texture, in 256ths of a texel. From place_texels on only the fraction, where it has a
    // say: the weight of the texels to the right, or below.
    Ints across;
    Ints down;
};
using Steps = std::span<Step>;

constexpr int BATCH_STEPS = 32;

// Interpolation

inline Floats value_at(const RasterPlanes& planes, int plane, const Step& step) {
    return planes.start[plane] + planes.per_y[plane] * step.y + planes.per_x[plane] * step.x;
}

inline Pairs channel_pair(Floats low, Floats high) {
    return at_most_255(larger(Pairs((Words(nearest(low)) & 0xFFFF) | Words(nearest(high)) << 16), Pairs{}));
}

inline Colours colours_at(const RasterPlanes& planes, const Step& step) {
    return {channel_pair(value_at(planes, 0, step), value_at(planes, 2, step)),
            channel_pair(value_at(planes, 1, step), value_at(planes, 3, step))};
}

// Depth

inline Floats depths_at(const RasterPlanes& geometry, const Step& step) {
    return clamp_to_unit(value_at(geometry, PLANE_Z, step));
}

// Answers the steps that still have something to draw.
inline Steps test_depths(Steps steps, const RasterTarget target, const RasterPlanes geometry) {
    size_t kept = 0;
    for (const Step& step : steps) {
        Floats stored = load<Floats>(target.depths + step.row * target.pitch + step.column);
        Ints drawn = step.drawn & (depths_at(geometry, step) <= stored);
        Step& next = steps[kept];
        if (&next != &step) {  // mostly nothing is hidden
            next.column = step.column;
            next.row = step.row;
            next.x = step.x;
            next.y = step.y;
        }
        next.drawn = drawn;
        kept += any(drawn);
    }
    return steps.first(kept);
}

inline void write_depths(Steps steps, const RasterTarget target, const RasterPlanes geometry) {
    for (const Step& step : steps) {
        float* stored = target.depths + step.row * target.pitch + step.column;
        Floats depths = select(step.drawn, depths_at(geometry, step), load<Floats>(stored));
        std::memcpy(stored, &depths, sizeof depths);
    }
}

// Textures

// Brings any column or row into the texture, also the wild ones of lanes outside the triangle.
inline Ints address(Ints at, int size, bool clamp) {
    if (!clamp && (size & (size - 1)) == 0) return at & (size - 1);
    if (!clamp) {
        // Rounding to the nearest leaves a rest between -size and size.
        Floats place = __builtin_convertvector(at, Floats);
        at = nearest(place - __builtin_convertvector(nearest(place / float(size)), Floats) * float(size));
        at += (at < 0) & size;
    }
    at = at > 0 ? at : 0;
    return at < size - 1 ? at : size - 1;
}

// Finds the texel in each pixel's place, and how far the pixel lies from its centre. Answers how many of the four
// texels around have a say: a picture drawn at its own size never leaves their centres, and one at twice its size does
// so in every second row only.
inline int locate_texels(Steps steps, const RasterState& state, const RasterTriangle& triangle) {
    const RasterPlanes geometry = triangle.geometry;
    const bool perspective = triangle.perspective;
    Ints across{}, down{};
    for (Step& step : steps) {
        Floats exact_u = value_at(geometry, PLANE_U, step), exact_v = value_at(geometry, PLANE_V, step);
        if (perspective) {
            Floats w = 1 / value_at(geometry, PLANE_Q, step);
            exact_u *= w;
            exact_v *= w;
        }
        step.across = nearest(exact_u);
        step.down = nearest(exact_v);
        across |= step.across;
        down |= step.down;
    }
    if (!state.linear) return 1;
    return any((down & 0xFF) != 0) ? 4 : any((across & 0xFF) != 0) ? 2 : 1;
}

template <int CORNERS>
inline void place_texels(Steps steps, const RasterState& state) {
    const int width = state.texture.texels->width, height = state.texture.texels->height;
    const bool clamp = state.clamp;
    for (Step& step : steps) {
        Ints column = step.across >> TEXEL_FRACTION_BITS, row = step.down >> TEXEL_FRACTION_BITS;
        Ints left = address(column, width, clamp), upper = multiply_small(address(row, height, clamp), width);
        step.places[0] = upper + left;
        if (CORNERS == 1) continue;
        Ints right = address(column + 1, width, clamp);
        step.places[1] = upper + right;
        step.across &= 0xFF;
        if (CORNERS == 2) continue;
        Ints lower = multiply_small(address(row + 1, height, clamp), width);
        step.places[2] = lower + left;
        step.places[3] = lower + right;
        step.down &= 0xFF;
    }
}

// `texel(place)` reads one. Lane by lane, which is faster than the gathering instructions; `volatile` has the places
// read straight from memory instead of picked out of a register. But where a picture stands upright, the texels of a
// step lie in one short run, and that is read only once for both neighbours.
template <class Texel>
inline void fetch_texels(Steps steps, int corners, int texel_count, Texel texel) {
    for (Step& step : steps) {
        for (int left = 0; left < corners; left += 2) {
            const int right = std::min(left + 1, corners - 1);
            const int first = std::min(step.places[left][0], texel_count - LANES);
            const Ints left_lanes = step.places[left] - first, right_lanes = step.places[right] - first;
            if (CAN_PERMUTE && first >= 0 && !any(((left_lanes | right_lanes) & ~(LANES - 1)) != 0)) {
                const Words run = from_lanes([&](int lane) { return texel(first + lane); });
                step.texels[left] = permuted(run, left_lanes);
                step.texels[right] = permuted(run, right_lanes);
                continue;
            }
            for (int corner = left; corner <= right; corner++) {
                const auto* places = reinterpret_cast<const volatile uint32_t*>(&step.places[corner]);
                step.texels[corner] = from_lanes([&](int lane) { return texel(places[lane]); });
            }
        }
    }
}

inline void fetch_texels(Steps steps, int corners, const RasterTexture& texture) {
    if (texture.palette) {
        const uint32_t* palette = texture.palette->colours.data();
        const uint8_t* indices = texture.texels->indices.data();
        fetch_texels(steps, corners, int(texture.texels->indices.size()),
                     [=](uint32_t place) { return palette[indices[place]]; });
    } else {
        const uint32_t* colours = texture.texels->colours.data();
        fetch_texels(steps, corners, int(texture.texels->colours.size()),
                     [=](uint32_t place) { return colours[place]; });
    }
}

// The closest texel decides whether a pixel is drawn, and stands in for its keyed neighbours in the filter.
template <int CORNERS>
inline void key_filtered_texels(Steps steps, uint32_t key) {
    for (Step& step : steps) {
        auto& [upper_left, upper_right, lower_left, lower_right] = step.texels;
        Ints is_right = step.across > 128;
        Words closest = select(is_right, upper_right, upper_left);
        if (CORNERS == 4) closest = select(step.down > 128, select(is_right, lower_right, lower_left), closest);
        step.drawn &= closest != key;
#pragma GCC unroll 4
        for (int corner = 0; corner < CORNERS; corner++)
            step.texels[corner] = select(step.texels[corner] == key, closest, step.texels[corner]);
    }
}

template <int CORNERS>
inline Colours filter(const Step& step) {
    Pairs across = both_halves(Words(step.across));
    Colours upper = mix(split(step.texels[0]), split(step.texels[1]), across);
    if (CORNERS == 2) return upper;
    return mix(upper, mix(split(step.texels[2]), split(step.texels[3]), across), both_halves(Words(step.down)));
}

template <int CORNERS>
inline void apply_filtered(Steps steps, const RasterState& state) {
    const RasterTexture& texture = state.texture;
    place_texels<CORNERS>(steps, state);
    fetch_texels(steps, CORNERS, texture);
    if (texture.keyed) key_filtered_texels<CORNERS>(steps, texture.key);
    const bool has_alpha = texture.has_alpha;
    for (Step& step : steps) step.colours = modulate(filter<CORNERS>(step), has_alpha, step.colours);
}

inline void apply_texture(Steps steps, const RasterState& state, const RasterTriangle& triangle) {
    const bool keyed = state.texture.keyed, has_alpha = state.texture.has_alpha;
    const uint32_t key = state.texture.key;
    const int corners = locate_texels(steps, state, triangle);
    if (corners == 4) return apply_filtered<4>(steps, state);
    if (corners == 2) return apply_filtered<2>(steps, state);
    place_texels<1>(steps, state);
    fetch_texels(steps, 1, state.texture);
    for (Step& step : steps) {
        if (keyed) step.drawn &= step.texels[0] != key;
        step.colours = modulate(split(step.texels[0]), has_alpha, step.colours);
    }
}

// Colours

inline void shade(Steps steps, const RasterTriangle& triangle) {
    if (triangle.shaded) {
        const RasterPlanes planes = triangle.colour;
        for (Step& step : steps) step.colours = colours_at(planes, step);
    } else {
        const Colours flat = split(Words{} + triangle.flat_colour);
        for (Step& step : steps) step.colours = flat;
    }
}

inline void add_highlights(Steps steps, const RasterPlanes specular) {
    for (Step& step : steps) {
        Colours highlight = colours_at(specular, step);
        step.colours = add(step.colours, {highlight.blue_red, Pairs(Words(highlight.green_alpha) & 0xFFFF)});
    }
}

inline void blend(Steps steps, const RasterTarget target, D3DBlend source_factor, D3DBlend dest_factor) {
    for (Step& step : steps) {
        Colours dest = from_565(load_pixels(target.pixels + step.row * target.pitch + step.column));
        step.colours =
            add(times_factor(step.colours, source_factor, step.colours), times_factor(dest, dest_factor, step.colours));
    }
}

inline void write_pixels(Steps steps, const RasterTarget target, bool dithered) {
    for (const Step& step : steps) {
        uint16_t* pixels = target.pixels + step.row * target.pitch + step.column;
        Colours colours = dithered ? dither(step.colours, step.column, step.row) : step.colours;
        store_pixels(pixels, select(step.drawn, to_565(colours), load_pixels(pixels)));
    }
}

// Rows

[[gnu::flatten]] void draw_steps(Steps steps, const RasterTarget& target, const RasterState& state,
                                 const RasterTriangle& triangle) {
    if (state.depth_test) steps = test_depths(steps, target, triangle.geometry);
    if (steps.empty()) return;
    shade(steps, triangle);
    if (state.texture.texels) apply_texture(steps, state, triangle);
    if (triangle.highlighted) add_highlights(steps, triangle.specular);
    if (state.alpha_above) {
        for (Step& step : steps) step.drawn &= Ints(alpha_of(step.colours)) > *state.alpha_above;
    }
    if (state.depth_write) write_depths(steps, target, triangle.geometry);
    if (!state.colour_write) return;
    if (state.source_blend != D3DBLEND_ONE || state.dest_blend != D3DBLEND_ZERO) {
        blend(steps, target, state.source_blend, state.dest_blend);
    }
    write_pixels(steps, target, state.dither);
}

inline void draw_rows(const RasterTarget& target, const RasterState& state, const RasterTriangle& triangle, int top,
                      int bottom) {
    Step batch[BATCH_STEPS];
    size_t count = 0;
    const int last_column = target.pitch - LANES;
    // First every second row, then the others: so a batch of a doubled picture has rows of one kind.
    const auto add_row = [&](int row) {
        int begin = triangle.long_edge.first_pixel(row);
        int end = (row < triangle.middle_row ? triangle.upper_edge : triangle.lower_edge).first_pixel(row);
        if (!triangle.long_edge_is_left) std::swap(begin, end);
        begin = std::max(begin, state.scissor.left);
        end = std::min(end, state.scissor.right);

        for (; begin < end; begin += LANES) {
            Step& step = batch[count];
            step.column = std::min(begin, last_column);  // the next row may be another thread's
            step.row = row;
            Ints columns = LANE_NUMBERS + step.column;
            step.x = __builtin_convertvector(columns, Floats) - triangle.origin_x;
            step.y = Floats{} + (float(row) - triangle.origin_y);
            step.drawn = (columns >= begin) & (columns < end);
            if (++count == BATCH_STEPS) draw_steps({batch, std::exchange(count, 0)}, target, state, triangle);
        }
    };
    for (int row = top; row < bottom; row += 2) add_row(row);
    for (int row = top + 1; row < bottom; row += 2) add_row(row);
    draw_steps({batch, count}, target, state, triangle);
}
