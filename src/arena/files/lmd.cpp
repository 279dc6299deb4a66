#include "arena/files/lmd.h"

#include "arena/files/lmd_textures.h"
#include "engine/log.h"

namespace {

constexpr size_t VERTEX_SIZE = 8;
constexpr uint8_t CODE_SEMI_TRANSPARENT = 0x02;
constexpr int PAGE_BLEND_SHIFT = 5;

struct Section {
    bool textured, quad;
    size_t record_size;
};
constexpr Section SECTIONS[] = {{true, false, 16}, {true, true, 20}, {false, false, 20}, {false, true, 24}};

LmdTexel read_texel(ByteReader& in) { return {in.u8(), in.u8()}; }

void read_brightness(ByteReader& in, LmdPrimitive& primitive) {
    const int brightness = in.u8();
    const int grey = std::max(2 * brightness - 1, 0);  // above 128 it wraps; stored meshes may count on that
    primitive.colours.fill(colour_rgb(grey, grey, grey));
    primitive.semi_transparent = in.u8() != 0;
}

// A triangle has its brightness where a quad has its fourth vertex.
void read_texturing(ByteReader& in, LmdPrimitive& primitive) {
    if (!primitive.polygon.quad) read_brightness(in, primitive);
    primitive.texels[0] = read_texel(in);
    primitive.palette = in.u16();
    for (int corner = 1; corner < primitive.corners(); corner++) primitive.texels[corner] = read_texel(in);
    if (primitive.polygon.quad) read_brightness(in, primitive);
}

void read_shading(ByteReader& in, LmdPrimitive& primitive) {
    if (!primitive.polygon.quad) in.skip(2);
    for (int corner = 0; corner < primitive.corners(); corner++) {
        const uint8_t red = in.u8(), green = in.u8(), blue = in.u8(), code = in.u8();
        primitive.colours[corner] = colour_rgb(red, green, blue);
        if (corner == 0) primitive.semi_transparent = code & CODE_SEMI_TRANSPARENT;
    }
}

LmdPrimitive read_primitive(const Section& section, ByteReader& in) {
    LmdPrimitive primitive = {.polygon = {.quad = section.quad}, .textured = section.textured};
    for (int corner = 0; corner < primitive.corners(); corner++)
        primitive.polygon.vertices[corner] = in.u16() / VERTEX_SIZE;
    if (section.textured)
        read_texturing(in, primitive);
    else
        read_shading(in, primitive);
    return primitive;
}

PolygonSurface surface_of(const LmdPrimitive& primitive, uint16_t page, const LmdContext* context, bool flat_shading) {
    PolygonSurface surface = {.kind = flat_shading ? POLY_KIND_FLAT : POLY_KIND_GOURAUD,
                              .blend_mode = BlendMode::None,
                              .colours = primitive.colours};
    if (primitive.semi_transparent) {
        const uint32_t mode = page >> PAGE_BLEND_SHIFT & 3;
        surface.blend_mode = BlendMode(mode);
        surface.flags = SURFACE_BLENDED | mode << SURFACE_BLEND_SHIFT;
    }
    if (!primitive.textured) return surface;

    surface.kind = POLY_KIND_TEXTURED_FLAT;
    surface.textured = true;
    surface.texture_words = {page, primitive.palette};
    const LmdTexture* texture = context ? lmd_texture_find(page, primitive.palette, *context) : nullptr;
    if (texture) surface.texture_number = texture->index;
    std::ranges::transform(primitive.texels, surface.tex_coords.begin(), [&](LmdTexel texel) {
        return texture ? lmd_texture_coordinates(texel, *texture) : TexCoord{float(texel.u), float(texel.v)};
    });
    return surface;
}

}  // namespace

std::optional<LmdMesh> b3d_lmd_parse(ByteView block) {
    LmdMesh mesh;
    ByteReader in(block);
    ByteReader vertices(in.bytes(in.u32()));
    while (vertices.has(VERTEX_SIZE)) {
        mesh.vertices.push_back({float(vertices.s16()), float(vertices.s16()), float(vertices.s16())});
        vertices.skip(2);
    }
    for (const Section& section : SECTIONS) {
        const uint16_t count = in.u16(), word = in.u16();
        if (&section == SECTIONS) mesh.page = word;  // the others' may hold anything
        if (!in.has(count, section.record_size)) return {};
        for (int i = 0; i < count; i++) mesh.primitives.push_back(read_primitive(section, in));
    }
    const auto is_stray = [&](const LmdPrimitive& primitive) {
        return std::ranges::max(primitive.polygon.vertices) >= std::ssize(mesh.vertices);
    };
    if (std::erase_if(mesh.primitives, is_stray) > 0) eng_log("ERROR: INDEX OUT OF RANGE IN LMD MESH \n");
    if (!in.ok() || mesh.primitives.empty()) return {};
    return mesh;
}

std::unique_ptr<PolygonModel> b3d_lmd_build(const LmdMesh& mesh, const LmdContext* context, bool flat_shading) {
    std::vector<SourcePolygon> polygons;
    std::vector<PolygonSurface> surfaces;
    for (const LmdPrimitive& primitive : mesh.primitives) {
        polygons.push_back(primitive.polygon);
        surfaces.push_back(surface_of(primitive, mesh.page, context, flat_shading));
    }
    auto model = plyp_create(true, VertexType::Lit);
    plyp_build_from_sources(mesh.vertices, polygons, surfaces, *model);
    plyp_build_finish(*model);
    plyp_build_lists_free(*model);
    plyp_merge_vertices(*model);
    plyp_polygon_colours(*model);
    return model;
}
