// Makers of EffectMesh. What is round stands about the y axis; faces are quads, but triangles where a shape comes to a
// point. All start white: `coloured` and `textured` finish them.
//
//     const EffectMesh SHELL = coloured(triangulated(mesh_dome(500, 500, 8, 4)), [](Xyz at) { return Rgb(-at.y / 4);
//     });
#pragma once

#include "effects/mesh.h"

struct OutlinePoint {
    int radius, y;
    Rgb colour = 255;
};
// An outline from top to bottom, turned through `sweep`. Vertices go ring by ring, and a point is a ring of one.
EffectMesh mesh_lathe(const std::vector<OutlinePoint>& outline, int sides, int sweep = PSX_TURN);

EffectMesh mesh_ball(Xyz radii, int sides, int rings);
EffectMesh mesh_dome(int radius, int height, int sides, int rings);  // on y = 0, reaching up
EffectMesh mesh_disc(int radius, int sides, int rings = 1);          // on y = 0, its middle first
EffectMesh mesh_band(OutlinePoint upper, OutlinePoint lower, int sides, int sweep = PSX_TURN);
// Level, round the origin: (columns + 1) x (rows + 1) vertices, row after row from -z.
EffectMesh mesh_grid(int width, int depth, int columns, int rows);
EffectMesh mesh_rough_rock(Xyz radii, int seed, int sides = 6, int rings = 4);  // of triangles

EffectMesh triangulated(EffectMesh mesh);
EffectMesh reshaped(EffectMesh mesh, const std::function<Xyz(Xyz)>& place);
EffectMesh turned(EffectMesh mesh, Xyz angles);
EffectMesh joined(EffectMesh first, const EffectMesh& second);

EffectMesh coloured(EffectMesh mesh, const std::function<Rgb(Xyz)>& colour);
// Flat faces, from `shade` for those that turn from the sun to `lit`.
EffectMesh sunlit(EffectMesh mesh, Rgb shade, Rgb lit);
// Stretches these texels once over a shape as its maker left it: across round its axis, down along its outline. The
// corners' colours, halved, become their tints.
EffectMesh textured(EffectMesh mesh, Pen::Texels texels, int palette = 0);
