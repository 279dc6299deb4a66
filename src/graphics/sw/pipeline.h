// The software driver's own state, and the stages by which vertices become pixels.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "graphics/state.h"
#include "graphics/sw/spans.h"
#include "graphics/sw/zbuffer.h"

constexpr size_t SW_MAXIMUM_VERTICES = 2048;

// SwVertex::clip
constexpr uint32_t CLIP_LEFT = 0x1, CLIP_RIGHT = 0x2, CLIP_TOP = 0x4, CLIP_BOTTOM = 0x8;
constexpr uint32_t CLIP_NEAR = 0x10, CLIP_FAR = 0x20, CLIP_EYE = 0x100;
constexpr uint32_t CLIP_DEPTH = CLIP_NEAR | CLIP_FAR | CLIP_EYE;

struct SwVertex {
    float x = 0, y = 0;  // whole numbers once the vertex is visible
    int pixel_x = 0, pixel_y = 0;
    uint32_t clip = 0;
    uint32_t color = 0;
    Attributes<float> values = {};  // depth scaled to Z_RESOLUTION, texels, channels 0-255
    const Vertex* source = nullptr;

    bool visible() const { return clip == 0; }
};

// How the triangles of the current group or batch are drawn.
struct TriangleTypeData {
    TriangleType type = TriangleType::Flat;
    SpanFunction draw_function = nullptr;
    uint32_t render_flags = 0;
    bool vertex_alpha = false;
    std::optional<float> fixed_depth;  // 0 to 1, in place of the vertices' own
};

struct SwDriver {
    int width = 0, height = 0;
    std::vector<uint16_t> pixels;
    ZBuffer zbuffer;
    PixelRect view;  // as much of the viewport as lies on the frame

    // By screen pixel
    std::vector<uint16_t> half_table, saturation_table, quarter_table, three_quarter_table;
    std::vector<uint32_t> pixel_to_rgb_table;

    MATRIX world_matrix, screen_matrix;
    TriangleTypeData type_data;
    SpanState span;

    std::vector<SwVertex> vertices;  // of the last batch that was converted
};

inline SwDriver& sw_driver(const EngineContext& ctx) { return *static_cast<SwDriver*>(ctx.gfx->driver_data.get()); }
inline CurrentSwitches& sw_switches(const EngineContext& ctx) { return ctx.gfx->state_blocks->switches; }

// states.cpp
void sw_state_ops_fill(DriverOps& ops);
// Binds the current texture and chooses type and span routine by the current switches.
void sw_prim_setup(const Drawable& drawable, EngineContext& ctx);

// batches.cpp
void sw_batch_ops_fill(DriverOps& ops);

// vertices.cpp
void sw_world_matrix_set(const MATRIX& world, EngineContext& ctx);
// Fills the driver's vertices; false when there is nothing to draw. Transformed ones go through the world matrix.
bool sw_vertices_convert(bool transformed, std::span<const Vertex> sources, SwDriver& sw);
// Gives the vertex its pixel and the clip code of the viewport's four sides.
void sw_vertex_place(float x, float y, const PixelRect& view, SwVertex& vertex);
bool sw_faces_viewer(const SwVertex& p0, const SwVertex& p1, const SwVertex& p2);
void sw_draw_triangles(bool transformed, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                       EngineContext& ctx);

// clipping.cpp: for a triangle with a vertex that is not visible.
void sw_clip_triangle(bool transformed, const SwVertex& p0, const SwVertex& p1, const SwVertex& p2, EngineContext& ctx);

// triangle.cpp
struct Gradient {
    Attributes<double> dx = {}, dy = {};
};
Gradient sw_gradient(const SwVertex& p0, const SwVertex& p1, const SwVertex& p2);
// The vertices are visible and run clockwise.
void sw_draw_triangle(const SwVertex& p0, const SwVertex& p1, const SwVertex& p2, SwDriver& sw);

// blits.cpp: upright paletted quads. False when it declines them all, having drawn nothing.
bool sw_rasterize(uint32_t render_flags, std::span<const Vertex> quads, EngineContext& ctx);

// lines.cpp
void sw_draw_lines(std::span<const Vertex> vertices, std::span<const uint16_t> indices, EngineContext& ctx);
