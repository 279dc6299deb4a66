// A container has one picture for all its meshes. Each pair of page and palette that they use becomes a texture of its
// own, cut to the texels that are used: collect every mesh, extract, and then build the meshes with the context.
#pragma once

#include "arena/files/lmd.h"
#include "model/tim.h"

// One direction of a texture, in texels of its page.
struct LmdSpan {
    int first = 0, last = 0;   // those that are used
    int origin = 0, size = 1;  // of the texture that has been cut out
};

struct LmdTexture {
    uint16_t page = 0, palette = 0;
    int index = 0;
    LmdSpan u, v;
};

struct LmdContext {
    bool widen_first = false;  // a large first texture takes its whole page, as a stage's ground does
    std::vector<LmdTexture> textures;
};

void lmd_textures_collect(const LmdMesh& mesh, LmdContext& context);
// The textures by their index; null where the picture doesn't have one.
std::vector<std::shared_ptr<TextureSet>> lmd_textures_extract(LmdContext& context, TimImage& picture,
                                                              std::string_view name);

const LmdTexture* lmd_texture_find(uint16_t page, uint16_t palette, const LmdContext& context);
TexCoord lmd_texture_coordinates(LmdTexel texel, const LmdTexture& texture);
