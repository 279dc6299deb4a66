// Encoder of LMD meshes: the battle's shadow and marker, and the parts inside its containers.
#pragma once

#include "sample/formats/polygons.h"
#include "sample/picture.h"

namespace sample {

// A triangle or a quad. A quad's corners go top-left, top-right, bottom-left, bottom-right.
struct LmdPolygon {
    std::vector<int> corners;
    std::vector<Colour> colours = {};  // one a corner, for a shaded polygon
    std::vector<Point> texels = {};    // one a corner, for a textured one
    int palette = 0;                   // x / 16 + 64 * y
    int brightness = 128;
    bool semi_transparent = false;
};

struct LmdMesh {
    std::vector<Point3> vertices;  // rounded to whole units
    std::vector<LmdPolygon> polygons;
    int page = 0;  // of all textured polygons: x / 64, 0x10 for y 256, the blend mode << 5, 0x80 for 8 bits
};

Bytes encode_lmd(const LmdMesh& mesh);

// Where a texture lies in a container's image.
struct TexturePlace {
    int page, palette;
    Rect texels;
};

// A textured face keeps only the brightness of its first corner. Throws if the mesh's textures lie on several pages.
LmdMesh lmd_of(const Mesh& mesh, const std::vector<TexturePlace>& textures = {});

}  // namespace sample
