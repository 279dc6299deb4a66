// Meshes that a program makes for itself (kit/shapes.h), and may change from frame to frame.
#pragma once

#include <functional>
#include <span>

#include "effects/kit/pen.h"

struct MeshCorner {
    int vertex = 0;
    Rgb colour = FULL_TINT;  // of a textured face, its tint
    int u = 0, v = 0;
};

// A triangle, or a quad as if top-left, top-right, bottom-left, bottom-right.
struct MeshFace {
    std::array<MeshCorner, 4> corners = {};
    int count = 3;
    bool textured = false;
    int palette = 0;  // a palette word of video memory

    std::span<MeshCorner> used() { return std::span(corners).first(count); }
    std::span<const MeshCorner> used() const { return std::span(corners).first(count); }
};

struct EffectMesh {
    std::vector<Xyz> vertices;
    std::vector<MeshFace> faces;

    Xyz centre_of(const MeshFace& face) const;
    Xyz normal_of(const MeshFace& face) const;  // of length 4096; outwards, for the makers' shapes
};

struct EffectMeshDraw {
    Blend blend = Blend::Add;    // of the faces without texture
    EffectTexture texture = {};  // for the others, which are left out without it
    int fade = 0;                // of all colours towards the far colour: 4096 is all the way
    Rgb far_colour = {};
    std::optional<Rgb> tint = {};  // for all textured faces, in place of their own
    int alpha = 128;               // of what is half blended
    bool front_only = false;
    bool halved_texels = false;  // its texels are those of 640x480, and halved in the two other modes
    Xyz quad_offset = {};        // moves the textured quads
};

void eff_draw_mesh(const EffectMesh& mesh, const EffectMeshDraw& draw, const Placement& placement);

// Face by face, each turned about its own centre and moved. `piece` answers false for one that is left out.
struct MeshPiece {
    Xyz offset = {};
    Xyz angles = {};
    Order order = Order::Xyz;
    int scale = PSX_ONE;
    int fade = 0;  // added to the draw's
};
void eff_draw_mesh_per_poly(const EffectMesh& mesh, const EffectMeshDraw& draw, const Placement& placement,
                            const std::function<bool(int face, MeshPiece& piece)>& piece);
