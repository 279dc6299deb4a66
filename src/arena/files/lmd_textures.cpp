#include "arena/files/lmd_textures.h"

#include "engine/log.h"
#include "graphics/texture.h"

namespace {

constexpr size_t TEXTURES_MAX = 100;
constexpr int PAGE_SIDE = 256;
constexpr int WIDENED_FROM = 128;

// Where a page lies in video memory, in 16-bit words and lines.
int page_x(uint16_t page) { return (page & 0xF) * 64; }
int page_y(uint16_t page) { return (page & 0x10) * 16; }
int texels_in_a_word(uint16_t page) { return std::max(4 >> (page >> 7 & 3), 1); }
int palette_y(uint16_t palette) { return palette >> 6; }

LmdTexture* texture_for(const LmdPrimitive& primitive, uint16_t page, LmdContext& context) {
    std::vector<LmdTexture>& textures = context.textures;
    if (const LmdTexture* known = lmd_texture_find(page, primitive.palette, context)) return &textures[known->index];
    if (textures.size() == TEXTURES_MAX) {
        eng_log("ERROR: LMD TEXTURE PALETTE INDEX \n");
        return nullptr;
    }
    const auto [u, v] = primitive.texels[0];
    return &textures.emplace_back(LmdTexture{page, primitive.palette, int(textures.size()), {u, u}, {v, v}});
}

void widen(int texel, LmdSpan& span) {
    span.first = std::min(span.first, texel);
    span.last = std::max(span.last, texel);
}

bool is_large(const LmdSpan& span) { return span.last - span.first > WIDENED_FROM; }

// Sets the span's origin, on a multiple of `step`, and answers how many texels to cut from there.
int place_cut(int step, LmdSpan& span) {
    span.origin = span.first / step * step;
    return (std::max(span.last - span.origin, 1) + step - 1) / step * step;
}

// The picture begins with the first page that any mesh uses.
std::shared_ptr<TextureSet> cut_out(LmdTexture& texture, int first_x, int first_y, TimImage& picture,
                                    std::string_view name) {
    const int step = texels_in_a_word(texture.page);
    const int width = place_cut(step, texture.u), height = place_cut(1, texture.v);
    const int x = (page_x(texture.page) - first_x) * step / PAGE_SIDE * PAGE_SIDE + texture.u.origin;
    const int y = page_y(texture.page) - first_y + texture.v.origin;

    picture.single_palette = picture.palettes ? std::max(palette_y(texture.palette) - picture.palettes->y, 0) : 0;
    auto set = tim_to_texture(x < picture.width ? x : 0, y < picture.height ? y : 0, width, height, picture, name);
    if (!set) return nullptr;
    set->image_x = page_x(texture.page);
    set->image_y = page_y(texture.page);
    texture.u.size = set->format.width;
    texture.v.size = set->format.height;
    return set;
}

// The outermost texels are read at their centres, so that filtering takes nothing from beyond the cut.
float coordinate(int texel, const LmdSpan& span) {
    float from_origin = float(texel - span.origin);
    if (span.last > span.first && texel == span.origin) from_origin += 0.5f;
    if (span.last > span.first && texel == span.last) from_origin -= 0.5f;
    return from_origin / float(span.size);
}

}  // namespace

void lmd_textures_collect(const LmdMesh& mesh, LmdContext& context) {
    for (const LmdPrimitive& primitive : mesh.primitives) {
        LmdTexture* texture = primitive.textured ? texture_for(primitive, mesh.page, context) : nullptr;
        for (int corner = 0; texture && corner < primitive.corners(); corner++) {
            widen(primitive.texels[corner].u, texture->u);
            widen(primitive.texels[corner].v, texture->v);
        }
    }
}

std::vector<std::shared_ptr<TextureSet>> lmd_textures_extract(LmdContext& context, TimImage& picture,
                                                              std::string_view name) {
    if (context.textures.empty()) return {};
    LmdTexture& first = context.textures.front();
    if (context.widen_first && is_large(first.u) && is_large(first.v)) first.u = first.v = {0, PAGE_SIDE - 1};

    int first_x = page_x(first.page), first_y = page_y(first.page);
    for (const LmdTexture& texture : context.textures) {
        first_x = std::min(first_x, page_x(texture.page));
        first_y = std::min(first_y, page_y(texture.page));
    }
    std::vector<std::shared_ptr<TextureSet>> sets;
    for (LmdTexture& texture : context.textures) sets.push_back(cut_out(texture, first_x, first_y, picture, name));
    return sets;
}

const LmdTexture* lmd_texture_find(uint16_t page, uint16_t palette, const LmdContext& context) {
    auto found = std::ranges::find_if(context.textures, [&](const LmdTexture& texture) {
        return texture.page == page && texture.palette == palette;
    });
    return found == context.textures.end() ? nullptr : &*found;
}

TexCoord lmd_texture_coordinates(LmdTexel texel, const LmdTexture& texture) {
    return {coordinate(texel.u, texture.u), coordinate(texel.v, texture.v)};
}
