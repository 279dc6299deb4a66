/*
 * Fills the rows of a triangle between two edges, with a separate compiled loop for each supported
 * mix of colour source, colour key, depth test and blending. sw_span_function looks the routine up
 * in constant tables, and the caller then runs it on a SpanState that holds the frame, the texture
 * and the edges. The routine walks down the rows, hands each one that is not empty to fill_row,
 * and steps the edges and the left-end values in the state itself. As the choices are template
 * arguments, the pixel loop spends no time on them.
 */
#include "graphics/sw/spans.h"

#include <bit>
#include <cstring>

#include "graphics/colour.h"
#include "graphics/load_options.h"

namespace {

enum class Source { Flat, Gouraud, RowGouraud, Paletted, Direct };
using enum Source;
using enum PixelBlend;

constexpr bool KEY = true, NO_KEY = false, DEPTH = true, NO_DEPTH = false;

// Sides are powers of two, and coordinates wrap.
struct TexelFinder {
    const uint8_t* texels;
    // Masks stand in for a modulo, which works for powers of two only. At width 64 the mask is 63,
    // so column 70 becomes 6 and -1 becomes 63, and row 2 starts at index 2 << 6 = 128.
    uint32_t width_mask, height_mask;
    int bit_width;

    explicit TexelFinder(const SpanTexture& texture)
        : texels(texture.texels),
          width_mask(texture.width - 1),
          height_mask(texture.height - 1),
          bit_width(std::countr_zero(unsigned(texture.width))) {}

    template <class Texel>
    Texel at(FP_32 u, FP_32 v) const {
        size_t index = (fp32_floor(u) & width_mask) + ((fp32_floor(v) & height_mask) << bit_width);
        Texel texel;
        // Copied bytewise, because the texels are a plain byte array that promises no alignment
        // for 16-bit reads.
        std::memcpy(&texel, texels + index * sizeof texel, sizeof texel);
        return texel;
    }
};

template <Source SOURCE>
void advance(Attributes<FP_32>& at, const Attributes<FP_32>& step) {
    // Depth is not stepped here: fill_row and spans each carry it themselves, by whole numbers.
    if constexpr (SOURCE == Gouraud || SOURCE == RowGouraud) sw_advance_colour(at, step);
    if constexpr (SOURCE == Paletted || SOURCE == Direct) {
        at[ATTR_U] = fp32_advance(at[ATTR_U], step[ATTR_U]);
        at[ATTR_V] = fp32_advance(at[ATTR_V], step[ATTR_V]);
    }
}

uint16_t darkened_ground(uint16_t ground, const SpanState& state) {
    return d3d_pixel_from_tables(sw_colour_share(state.pixel_to_rgb[ground], state.ground_share), *state.channels);
}

// Everything that the loop reads is a local, since a write to the frame could otherwise be a write to the state.
template <Source SOURCE, bool KEYED, bool TESTED, PixelBlend BLEND>
void fill_row(int offset, int count, const SpanState& state) {
    uint16_t* pixels = state.screen_start + offset;
    uint32_t* depths = state.z_start + offset;
    // Also built for untextured rows, where its contents mean nothing; only the Paletted and
    // Direct loops read it.
    const TexelFinder texture(state.texture);
    const BlendTables tables = state.tables;
    const Attributes<FP_32> step = state.per_pixel;
    const uint32_t z_step = fp32_floor(step[ATTR_Z]);
    Attributes<FP_32> at = state.at_left;
    uint32_t z = fp32_floor(at[ATTR_Z]) + state.constant_z;
    // RowGouraud shades once, at the left end, and keeps that colour for the row. Gouraud and the
    // textured sources replace this value at each pixel they draw.
    uint16_t colour = SOURCE == RowGouraud ? sw_shaded_pixel(at, *state.channels) : state.color;

    // All stepping is in the loop header, so a pixel skipped by `continue` still moves depth,
    // colour and texture on.
    for (ptrdiff_t x = 0; x < count; x++, z += z_step, advance<SOURCE>(at, step)) {
        // Equal depth passes, so a later surface at the same depth is drawn over an earlier one.
        if (TESTED && z > depths[x]) continue;
        if constexpr (SOURCE == Gouraud) colour = sw_shaded_pixel(at, *state.channels);
        if constexpr (SOURCE == Paletted) {
            uint8_t index = texture.at<uint8_t>(at[ATTR_U], at[ATTR_V]);
            // A keyed pixel is left before colour and depth are written, so what lies behind the
            // hole can still be drawn.
            if (KEYED && index == 0) continue;
            colour = state.texture.palette[index];
        }
        if constexpr (SOURCE == Direct) {
            colour = texture.at<uint16_t>(at[ATTR_U], at[ATTR_V]);
            if (KEYED && colour == 0) continue;
        }
        // Packed pixels are simply added. The colour and the darkened ground must together fit in
        // each channel, or one channel carries into the next.
        if constexpr (BLEND == VertexAlpha)
            pixels[x] = darkened_ground(pixels[x], state) + colour;
        else
            pixels[x] = sw_blend<BLEND>(colour, pixels[x], tables);
        if constexpr (TESTED && BLEND == Opaque) depths[x] = z;
    }
}

template <Source SOURCE, bool KEYED, bool TESTED, PixelBlend BLEND>
void spans(SpanState& state) {
    // The fraction is dropped, so 2.75 steps by 2 a row, just as fill_row steps whole numbers
    // along it.
    const FP_32 z_step = fp32_from_int(fp32_floor(state.per_row[ATTR_Z]));
    for (int y = state.y_start, end = y + state.height; y < end; y++) {
        // The left pixel is included and the right one is not, so triangles that share an edge do
        // not both draw its pixels. Edges at 10.7 and 14.2 fill 10 to 13, a count of 4.
        int left = fp32_floor(state.left.x), count = fp32_floor(state.right.x) - left;
        if (count > 0) {
            // Counts pixels covered, including those that the depth test or the colour key then
            // rejects.
            state.pixel_total += count;
            fill_row<SOURCE, KEYED, TESTED, BLEND>(y * state.pitch + left, count, state);
        }
        state.left.x += state.left.step;
        state.right.x += state.right.step;
        state.at_left[ATTR_Z] = fp32_advance(state.at_left[ATTR_Z], z_step);
        advance<SOURCE>(state.at_left, state.per_row);
    }
}

// The routines for one kind of triangle, by blend mode.
struct SpanFamily {
    SpanFunction opaque = nullptr, half = nullptr;
    SpanFunction flagged_half = nullptr;  // with RENDER_VERTEX_ALPHA, or for textures RENDER_QUARTER_BLEND
    SpanFunction additive = nullptr;
};

template <Source SOURCE, bool KEYED>
constexpr SpanFamily blending(SpanFunction flagged_half) {
    return {spans<SOURCE, KEYED, DEPTH, Opaque>, spans<SOURCE, KEYED, DEPTH, Half>, flagged_half,
            spans<SOURCE, KEYED, DEPTH, Add>};
}

// [depth][TriangleType]
constexpr SpanFamily UNTEXTURED[2][4] = {
    {{spans<Flat, NO_KEY, NO_DEPTH, Opaque>}, {}, {spans<Flat, NO_KEY, NO_DEPTH, Opaque>}, {}},
    {blending<Flat, NO_KEY>(spans<Flat, NO_KEY, DEPTH, VertexAlpha>),
     blending<Gouraud, NO_KEY>(spans<Gouraud, NO_KEY, DEPTH, Half>),
     blending<Flat, NO_KEY>(spans<Flat, NO_KEY, DEPTH, Half>),
     {spans<RowGouraud, NO_KEY, DEPTH, Opaque>}},
};

// [depth][paletted][colour key]
constexpr SpanFamily TEXTURED[2][2][2] = {
    {{{}, {}}, {{spans<Paletted, NO_KEY, NO_DEPTH, Opaque>}, {spans<Paletted, KEY, NO_DEPTH, Opaque>}}},
    {{blending<Direct, NO_KEY>(spans<Direct, NO_KEY, DEPTH, Quarter>),
      blending<Direct, KEY>(spans<Direct, KEY, DEPTH, Quarter>)},
     {blending<Paletted, NO_KEY>(nullptr), blending<Paletted, KEY>(nullptr)}},
};

}  // namespace

SpanFunction sw_span_function(const SpanChoice& choice) {
    bool textured = choice.type == TriangleType::Textured;
    // Textured has to be split off first: its value is 4, past the end of the four columns of
    // UNTEXTURED. Combinations with no entry, such as blending without a depth test, yield null.
    const SpanFamily& family = textured ? TEXTURED[choice.depth][choice.paletted][choice.color_key]
                                        : UNTEXTURED[choice.depth][int(choice.type)];
    // The flagged_half column serves two flags, so the one that is asked about depends on whether
    // the triangle is textured.
    bool flagged = choice.render_flags & (textured ? RENDER_QUARTER_BLEND : RENDER_VERTEX_ALPHA);
    switch (choice.blend_mode) {
    case BlendMode::None: return family.opaque;
    case BlendMode::Half: return flagged ? family.flagged_half : family.half;
    case BlendMode::Add:
    case BlendMode::Subtract:
    case BlendMode::AddQuarter: return family.additive;
    default: return nullptr;
    }
}

uint32_t sw_colour_share(uint32_t colour, int share) {
    // Adding 127 rounds to the nearest value: 100 at a share of 130 is 13127 / 255 = 51, where
    // plain division gives 50. A share of 255 changes nothing.
    auto scale = [=](unsigned channel) { return (channel * share + 127) / 255; };
    return colour_rgb(scale(colour_red(colour)), scale(colour_green(colour)), scale(colour_blue(colour)));
}
