// Arithmetic on the colours of LANES pixels at once. A part of spans.h.
#pragma once

template <class Vector>
inline Vector load(const void* from) {
    Vector vector;
    std::memcpy(&vector, from, sizeof vector);
    return vector;
}

// Each pixel has a pair of 16-bit numbers in each member, which leaves room to multiply channels of 0 to 255.
struct Colours {
    Pairs blue_red;
    Pairs green_alpha;
};

inline Colours split(Words argb) { return {Pairs(argb) & 0xFF, Pairs(argb) >> 8}; }
inline Pairs both_halves(Words value) { return Pairs(value | value << 16); }
inline Words alpha_of(Colours colours) { return Words(colours.green_alpha) >> 16; }
inline Pairs at_most_255(Pairs value) { return smaller(value, Pairs{} + 255); }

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

// A pattern of 4x4, repeated so that a vector can be read from any of its columns.
constexpr uint32_t DITHER_THRESHOLDS[4][12] = {{0, 4, 1, 5, 0, 4, 1, 5, 0, 4, 1, 5},
                                               {6, 2, 7, 3, 6, 2, 7, 3, 6, 2, 7, 3},
                                               {1, 5, 0, 4, 1, 5, 0, 4, 1, 5, 0, 4},
                                               {7, 3, 6, 2, 7, 3, 6, 2, 7, 3, 6, 2}};

// First takes off the low bits that from_565 adds, so a colour that 5-6-5 holds exactly stays as it is.
inline Colours dither(Colours colours, int column, int row) {
    Words thresholds = load<Words>(&DITHER_THRESHOLDS[row & 3][column & 3]);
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

inline Colours modulate(Colours texels, bool texels_have_alpha, Colours vertex) {
    Colours product = scale(texels, vertex);
    Words alpha = Words(texels_have_alpha ? texels.green_alpha : vertex.green_alpha) & 0xFFFF0000;
    return {product.blue_red, Pairs((Words(product.green_alpha) & 0xFFFF) | alpha)};
}
