// The innermost loops: filling the rows between two edges, and the pixel rules that blits and lines share with them.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

#include "graphics/pixel_format.h"
#include "graphics/render_state.h"
#include "graphics/sw/fixed.h"

// What is interpolated across a triangle or along a line.
enum Attribute { ATTR_Z, ATTR_U, ATTR_V, ATTR_R, ATTR_G, ATTR_B, ATTR_COUNT };
template <class Number>
using Attributes = std::array<Number, ATTR_COUNT>;

enum class TriangleType {
    Flat,  // in the colour of its first vertex
    Gouraud,
    Average,     // flat, in the mean of the three colours
    RowGouraud,  // each row in the colour of its left end
    Textured,
};

struct SpanTexture {
    const uint8_t* texels = nullptr;
    bool paletted = false;  // else the texels are screen pixels
    int width = 0, height = 0;
    std::array<uint16_t, 256> palette = {};  // the row in use
};

// By screen pixel.
struct BlendTables {
    const uint16_t* half = nullptr;
    const uint16_t* saturation = nullptr;  // doubles, up to the channel's limit
};

struct SpanEdge {
    FP_32 x = 0, step = 0;
};

struct SpanState {
    // The frame
    uint16_t* screen_start = nullptr;
    uint32_t* z_start = nullptr;
    int pitch = 0;            // of both, in pixels
    uint32_t constant_z = 0;  // where this frame's slice of the depth range starts
    uint32_t pixel_total = 0;
    const ChannelTables* channels = nullptr;
    const uint32_t* pixel_to_rgb = nullptr;

    // The batch
    SpanTexture texture;
    BlendTables tables;

    // The triangle. Of depths only the integer words count: their fractions are not carried.
    uint16_t color = 0;
    int ground_share = 0;  // of 255; for blending by the vertex's alpha
    Attributes<FP_32> per_pixel = {};

    // Its upper or lower part
    int y_start = 0, height = 0;
    SpanEdge left, right;
    Attributes<FP_32> at_left = {}, per_row = {};
};

// Fills `height` rows and leaves the edges where they have got to.
using SpanFunction = void (*)(SpanState& state);

struct SpanChoice {
    TriangleType type = TriangleType::Flat;
    bool depth = false, color_key = false, paletted = false;
    BlendMode blend_mode = BlendMode::None;
    uint32_t render_flags = 0;
};
SpanFunction sw_span_function(const SpanChoice& choice);  // null where the driver draws nothing

// `colour` with red, green and blue scaled by share / 255.
uint32_t sw_colour_share(uint32_t colour, int share);

enum class PixelBlend { Opaque, Half, Add, Quarter, VertexAlpha };

template <PixelBlend BLEND>
uint16_t sw_blend(uint16_t colour, uint16_t ground, const BlendTables& tables) {
    if constexpr (BLEND == PixelBlend::Half) return tables.half[ground] + tables.half[colour];
    if constexpr (BLEND == PixelBlend::Add)
        return tables.saturation[sw_blend<PixelBlend::Half>(colour, ground, tables)];
    // With the tables for three quarters and one quarter in these places.
    if constexpr (BLEND == PixelBlend::Quarter) return tables.saturation[ground] + tables.half[colour];
    return colour;
}

inline uint16_t sw_shaded_pixel(const Attributes<FP_32>& at, const ChannelTables& channels) {
    auto channel = [&](Attribute which) { return std::clamp(fp32_floor(at[which]), 0, 255); };
    return channels.red[channel(ATTR_R)] | channels.green[channel(ATTR_G)] | channels.blue[channel(ATTR_B)];
}

inline void sw_advance_colour(Attributes<FP_32>& at, const Attributes<FP_32>& step) {
    at[ATTR_R] = fp32_advance(at[ATTR_R], step[ATTR_R]);
    at[ATTR_G] = fp32_advance(at[ATTR_G], step[ATTR_G]);
    at[ATTR_B] = fp32_advance(at[ATTR_B], step[ATTR_B]);
}
