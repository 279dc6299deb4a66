// The making of pixels, LANES of them at a time. Not an ordinary header: spans_sse2.cpp and spans_avx2.cpp each
// include it after their vector types and the few operations that need a particular instruction.
//
// A pixel is computed from its own coordinates alone, never by stepping from its neighbour, so the picture does not
// depend on LANES. A comparison of vectors gives a mask: all bits set in the lanes where it holds.
#pragma once

static_assert(RASTER_ROW_ALIGNMENT % LANES == 0);

// Colours

// Each pixel has a pair of 16-bit numbers in each member, which leaves room to multiply channels of 0 to 255.
struct Colours {
    Pairs blue_red;
    Pairs green_alpha;
};

inline Colours split(Words argb) { return {Pairs(argb) & 0xFF, Pairs(argb) >> 8}; }
inline Pairs both_halves(Words value) { return Pairs(value | value << 16); }
inline Words alpha_of(Colours colours) { return Words(colours.green_alpha) >> 16; }
inline Pairs at_most_255(Pairs value) { return Pairs(SignedPairs(value) < 255 ? SignedPairs(value) : 255); }

// a x b / 255, to the nearest.
inline Pairs scale(Pairs a, Pairs b) { return multiply_high(a * b + 128, Pairs{} + 257); }
inline Colours scale(Colours a, Colours b) {
    return {scale(a.blue_red, b.blue_red), scale(a.green_alpha, b.green_alpha)};
}

inline Colours add(Colours a, Colours b) {
    return {at_most_255(a.blue_red + b.blue_red), at_most_255(a.green_alpha + b.green_alpha)};
}

// `weight`, of b, counts 256ths.
inline Colours mix(Colours a, Colours b, Pairs weight) {
    return {(a.blue_red * (256 - weight) + b.blue_red * weight + 128) >> 8,
            (a.green_alpha * (256 - weight) + b.green_alpha * weight + 128) >> 8};
}

inline Colours from_565(Words pixels) {
    Pairs blue_red = Pairs((pixels & 0x1F) | (pixels & 0xF800) << 5);
    Pairs green = Pairs(pixels >> 5 & 0x3F);
    return {blue_red << 3 | blue_red >> 2, green << 2 | green >> 4};
}

inline Words to_565(Colours colours) {
    Words blue_red = Words(colours.blue_red);
    return (blue_red >> 8 & 0xF800) | (Words(colours.green_alpha) << 3 & 0x07E0) | (blue_red >> 3 & 0x1F);
}

constexpr uint32_t DITHER_THRESHOLDS[4][8] = {
    {0, 4, 1, 5, 0, 4, 1, 5}, {6, 2, 7, 3, 6, 2, 7, 3}, {1, 5, 0, 4, 1, 5, 0, 4}, {7, 3, 6, 2, 7, 3, 6, 2}};

// First takes off the low bits that from_565 adds, so a colour that 5-6-5 holds exactly stays as it is.
inline Colours dither(Colours colours, int row) {
    Words thresholds;
    std::memcpy(&thresholds, DITHER_THRESHOLDS[row & 3], sizeof thresholds);
    return {colours.blue_red - (colours.blue_red >> 5) + both_halves(thresholds),
            colours.green_alpha - (colours.green_alpha >> 6) + Pairs(thresholds >> 1)};
}

inline Colours times_factor(Colours colours, D3DBlend factor, Colours source) {
    if (factor == D3DBLEND_ONE) return colours;
    if (factor == D3DBLEND_INVSRCCOLOR) return scale(colours, {255 - source.blue_red, 255 - source.green_alpha});
    Pairs alpha = both_halves(alpha_of(source));
    if (factor == D3DBLEND_SRCALPHA) return scale(colours, {alpha, alpha});
    if (factor == D3DBLEND_INVSRCALPHA) return scale(colours, {255 - alpha, 255 - alpha});
    return {Pairs{}, Pairs{}};
}

// Interpolation

// Planes along one row. `x` is the distance from the triangle's origin.
struct RowPlanes {
    Float4 start;
    const Float4& per_x;
};

inline RowPlanes along_row(const RasterPlanes& planes, float y) {
    return {planes.start + planes.per_y * y, planes.per_x};
}

inline Floats value_at(const RowPlanes& planes, int plane, Floats x) {
    return planes.start[plane] + planes.per_x[plane] * x;
}

inline Pairs channel_pair(Floats low, Floats high) {
    SignedPairs pair = SignedPairs((Words(nearest(low)) & 0xFFFF) | Words(nearest(high)) << 16);
    return at_most_255(Pairs(pair > 0 ? pair : 0));
}

inline Colours colours_at(const RowPlanes& planes, Floats x) {
    return {channel_pair(value_at(planes, 0, x), value_at(planes, 2, x)),
            channel_pair(value_at(planes, 1, x), value_at(planes, 3, x))};
}

// Textures

enum class Texturing { NONE, DIRECT, PALETTED };

struct Sampler {
    const uint32_t* colours;  // the texels, or the palette
    const uint8_t* indices;
    int width;
    int height;
    bool clamp;
    bool keyed;
    uint32_t key;
};

template <Texturing TEXTURING>
inline Sampler make_sampler(const RasterState& state) {
    if (TEXTURING == Texturing::NONE) return {};
    const RasterTexture& texture = state.texture;
    const Texels& texels = *texture.texels;
    const uint32_t* colours =
        TEXTURING == Texturing::PALETTED ? texture.palette->colours.data() : texels.colours.data();
    return {colours, texels.indices.data(), texels.width, texels.height, state.clamp, texture.keyed, texture.key};
}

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

template <Texturing TEXTURING>
inline Words fetch(const Sampler& sampler, Ints at) {
    return gather(sampler.colours, TEXTURING == Texturing::PALETTED ? Ints(gather(sampler.indices, at)) : at);
}

// `u` and `v` count 1/256 texel. Takes the pixels whose texel is keyed out of `drawn`.
template <Texturing TEXTURING>
inline Colours sample(const Sampler& sampler, bool linear, Ints u, Ints v, Ints& drawn) {
    auto column = [&](int step) { return address((u >> TEXEL_FRACTION_BITS) + step, sampler.width, sampler.clamp); };
    auto row = [&](int step) {
        Ints number = address((v >> TEXEL_FRACTION_BITS) + step, sampler.height, sampler.clamp);
        return multiply_small(number, Ints{} + sampler.width);
    };
    Ints left = column(0), upper = row(0);
    Words upper_left = fetch<TEXTURING>(sampler, upper + left);

    // Pictures drawn at their own size never leave the centres of their texels, and need no filter.
    if (!linear || !any(((u | v) & 0xFF) != 0)) {
        if (sampler.keyed) drawn &= upper_left != sampler.key;
        return split(upper_left);
    }

    Ints right = column(1), lower = row(1), across = u & 0xFF, down = v & 0xFF;
    Words upper_right = fetch<TEXTURING>(sampler, upper + right);
    Words lower_left = fetch<TEXTURING>(sampler, lower + left);
    Words lower_right = fetch<TEXTURING>(sampler, lower + right);
    if (sampler.keyed) {
        Ints is_right = across > 128;
        Words closest = down > 128 ? (is_right ? lower_right : lower_left) : (is_right ? upper_right : upper_left);
        drawn &= closest != sampler.key;
        upper_left = upper_left == sampler.key ? closest : upper_left;
        upper_right = upper_right == sampler.key ? closest : upper_right;
        lower_left = lower_left == sampler.key ? closest : lower_left;
        lower_right = lower_right == sampler.key ? closest : lower_right;
    }
    Pairs weight = both_halves(Words(across));
    return mix(mix(split(upper_left), split(upper_right), weight), mix(split(lower_left), split(lower_right), weight),
               both_halves(Words(down)));
}

inline Colours modulate(Colours texels, bool texels_have_alpha, Colours vertex) {
    Colours product = scale(texels, vertex);
    Words alpha = Words(texels_have_alpha ? texels.green_alpha : vertex.green_alpha) & 0xFFFF0000;
    return {product.blue_red, Pairs((Words(product.green_alpha) & 0xFFFF) | alpha)};
}

// Spans

// Spans are walked in aligned steps of LANES pixels; those outside the span are written back as they were.
template <Texturing TEXTURING>
[[gnu::flatten]] void draw_rows_with(const RasterTarget target, const RasterState& state,
                                     const RasterTriangle& __restrict triangle, int top, int bottom) {
    const Sampler sampler = make_sampler<TEXTURING>(state);
    const Colours flat_colours = split(Words{} + triangle.flat_colour);
    const bool uses_depth = state.depth_test || state.depth_write;
    const bool blends = state.source_blend != D3DBLEND_ONE || state.dest_blend != D3DBLEND_ZERO;

    for (int row = top; row < bottom; row++) {
        int begin = triangle.long_edge.first_pixel(row);
        int end = (row < triangle.middle_row ? triangle.upper_edge : triangle.lower_edge).first_pixel(row);
        if (!triangle.long_edge_is_left) std::swap(begin, end);
        begin = std::max(begin, state.scissor.left);
        end = std::min(end, state.scissor.right);
        if (begin >= end) continue;

        const float y = float(row) - triangle.origin_y;
        const RowPlanes geometry = along_row(triangle.geometry, y);
        const RowPlanes colour = along_row(triangle.colour, y);

        for (int first = begin & -LANES; first < end; first += LANES) {
            const int offset = row * target.pitch + first;
            const Ints columns = LANE_NUMBERS + first;
            const Floats x = __builtin_convertvector(columns, Floats) - triangle.origin_x;
            Ints drawn = (columns >= begin) & (columns < end);

            Floats depths{}, old_depths{};
            if (uses_depth) {
                depths = clamp_to_unit(value_at(geometry, PLANE_Z, x));
                std::memcpy(&old_depths, target.depths + offset, sizeof old_depths);
                if (state.depth_test) drawn &= depths <= old_depths;
                if (!any(drawn)) continue;
            }

            Colours colours = triangle.shaded ? colours_at(colour, x) : flat_colours;
            if constexpr (TEXTURING != Texturing::NONE) {
                Floats u = value_at(geometry, PLANE_U, x), v = value_at(geometry, PLANE_V, x);
                if (triangle.perspective) {
                    Floats w = 1 / value_at(geometry, PLANE_Q, x);
                    u *= w;
                    v *= w;
                }
                Colours texels = sample<TEXTURING>(sampler, state.linear, nearest(u), nearest(v), drawn);
                colours = modulate(texels, state.texture.has_alpha, colours);
            }
            if (triangle.highlighted) {
                Colours highlight = colours_at(along_row(triangle.specular, y), x);
                colours = add(colours, {highlight.blue_red, Pairs(Words(highlight.green_alpha) & 0xFFFF)});
            }
            if (state.alpha_above) drawn &= Ints(alpha_of(colours)) > *state.alpha_above;

            if (state.depth_write) {
                depths = drawn ? depths : old_depths;
                std::memcpy(target.depths + offset, &depths, sizeof depths);
            }
            if (!state.colour_write) continue;

            const Words old_pixels = load_pixels(target.pixels + offset);
            if (blends) {
                colours = add(times_factor(colours, state.source_blend, colours),
                              times_factor(from_565(old_pixels), state.dest_blend, colours));
            }
            if (state.dither) colours = dither(colours, row);
            store_pixels(target.pixels + offset, drawn ? to_565(colours) : old_pixels);
        }
    }
}

inline void draw_rows(const RasterTarget& target, const RasterState& state, const RasterTriangle& triangle, int top,
                      int bottom) {
    if (!state.texture.texels) {
        draw_rows_with<Texturing::NONE>(target, state, triangle, top, bottom);
    } else if (state.texture.palette) {
        draw_rows_with<Texturing::PALETTED>(target, state, triangle, top, bottom);
    } else {
        draw_rows_with<Texturing::DIRECT>(target, state, triangle, top, bottom);
    }
}
