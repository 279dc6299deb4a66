// A triangle made ready for drawing, and the routines that draw some of its rows.
#pragma once

#include "platform/video/rasteriser.h"

using Float4 = float __attribute__((vector_size(16)));

struct RasterEdge {
    // Vertices lie on a grid of 1/256 pixel, so an edge crosses a row either on a pixel's centre or more than 2^-31
    // from it, while doubles are good to 2^-36 here. With this bias a cast is therefore an exact rounding up.
    static constexpr int OFFSET = 2 * int(RASTER_GUARD_BAND);
    static constexpr double BIAS = OFFSET + 1 - 0x1p-33;

    double biased_x;
    double y;
    double slope;

    // The first pixel of the row whose centre is on the edge or to its right.
    int first_pixel(int row) const { return int(biased_x + slope * (row - y)) - OFFSET; }
};

// Four values that change linearly across the screen, from what they are at the triangle's top vertex.
struct RasterPlanes {
    Float4 start;
    Float4 per_x;
    Float4 per_y;
};

// The lanes of RasterTriangle::geometry. U and V count 1/256 texel; with perspective they are multiplied by Q, 1/w.
enum { PLANE_Z, PLANE_Q, PLANE_U, PLANE_V };
constexpr int TEXEL_FRACTION_BITS = 8;

struct RasterTriangle {
    RasterPlanes geometry;
    RasterPlanes colour;    // blue, green, red, alpha; only when `shaded`
    RasterPlanes specular;  // only when `highlighted`
    RasterEdge long_edge;   // from the top vertex to the bottom one
    RasterEdge upper_edge;
    RasterEdge lower_edge;
    float origin_x;  // the top vertex
    float origin_y;
    int first_row;   // within the scissor rectangle
    int middle_row;  // the first that has the lower edge
    int end_row;
    uint32_t flat_colour;  // when not `shaded`
    bool long_edge_is_left;
    bool shaded;
    bool highlighted;
    bool perspective;
};

// Draws the triangle's rows from `top` to before `bottom`. Both routines make the same pixels.
using DrawRows = void(const RasterTarget& target, const RasterState& state, const RasterTriangle& triangle, int top,
                      int bottom);
DrawRows draw_rows_sse2, draw_rows_avx2;
