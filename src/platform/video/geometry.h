// From the vertices of a drawing call to the rasteriser's triangles: transform, clipping, culling, lines.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "platform/video/d3d.h"

using DeviceMatrix = std::array<float, 16>;

// From model space to homogeneous screen space: (x w, y w, depth w, w).
using ScreenTransform = std::array<double, 16>;
ScreenTransform screen_transform(const DeviceMatrix& world, const DeviceMatrix& view, const DeviceMatrix& projection,
                                 const ViewportMapping& viewport);

struct PlacedVertex {
    static constexpr uint32_t UNUSABLE = 1u << 31;

    Vertex screen;                  // the first four members count only when `outside` is 0
    std::array<double, 4> point{};  // in homogeneous screen space
    uint32_t outside = UNUSABLE;    // a bit for each clipping plane that cuts it off
};

PlacedVertex place_model_vertex(const Vertex& vertex, const ScreenTransform& transform);
PlacedVertex place_screen_vertex(const Vertex& vertex);

// Turns lines and triangles of placed vertices into what the rasteriser takes.
struct Assembler {
    Rasteriser& rasteriser;
    std::span<const PlacedVertex> vertices;
    uint32_t cull_mode = D3DCULL_NONE;
    bool flat = false;
    bool wireframe = false;

    void add_line(size_t first, size_t second) const;
    void add_triangle(size_t first, size_t second, size_t third) const;
};
