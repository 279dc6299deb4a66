#include "tests/graphics/recording_driver.h"

#include "graphics/blend.h"

namespace {

void note_group(const GroupDraw& group, std::vector<Vertex> vertices) {
    RecordingDriver::groups.push_back(
        {group.index, group.state, group.world ? std::optional(*group.world) : std::nullopt, std::move(vertices)});
}

constexpr WalkOps WALK = {
    .draw = [](const GroupDraw& group, EngineContext&) { note_group(group, group.geometry->vertices); },
    .draw_projected = [](const GroupDraw& group, const MeshEffect& effect,
                         EngineContext&) { note_group(group, d3d_mesh_project(group, effect)); }};

std::shared_ptr<TextureObject> load_texture(std::shared_ptr<TextureObject>, std::shared_ptr<TextureSet> set,
                                            const TextureFormat&) {
    auto texture = d3d_texture_alloc();
    texture->texture_set = std::move(set);
    d3d_texture_palette_create(8, *texture);
    return texture;
}

DriverOps recording_ops() {
    static constexpr BlendRecord BLEND = {.alpha = 128};
    DriverOps ops;
    ops.set_viewport = [](int, int, int, int, EngineContext&) {};
    ops.drawable_prepare = d3d_dp_drawable_prepare;
    ops.drawable_load_group = d3d_dp_drawable_load_group;
    ops.set_matrix = [](MatrixType type, const MATRIX& m, MatrixSet& set, EngineContext&) {
        mat_set_put(type, m, set);
    };
    ops.texture_unload = [](TextureObject&) {};
    ops.texture_load = load_texture;
    ops.set_palette = [](int first, int, int, Palette*, TextureObject*) {
        RecordingDriver::palette_loads.push_back(first);
        return true;
    };
    ops.write_palette = [](int, int, std::span<const uint32_t>, int, Palette*, TextureObject*) { return true; };
    ops.get_blend_mode = [](BlendMode mode, EngineContext&) { return mode < BlendMode::None ? &BLEND : nullptr; };
    ops.light_drawable = d3d_light_drawable;
    ops.set_render_state = [](StateId, bool, EngineContext&) {};
    ops.apply_render_state = [](RenderState&, EngineContext&) {};
    ops.draw_drawable = [](Drawable* drawable, EngineContext& ctx) { gfx_walk_drawable(drawable, WALK, ctx); };
    ops.draw_drawable_group = [](const DeferredItem& item, EngineContext& ctx) {
        WALK.draw(gfx_deferred_group(item), ctx);
    };
    ops.draw_object = [](SfxBatch* batch, EngineContext& ctx) { gfx_draw(batch->drawable.get(), ctx); };
    ops.set_pass = gfx_enter_pass;
    ops.draw_deferred = [](DepthSortItem& item) { RecordingDriver::sorted.push_back(item); };
    ops.prim_setup_flat_2d = ops.prim_setup_multipalette_2d = [](Drawable&, SfxChunk&, EngineContext&) {};
    ops.prim_draw_flat_2d = ops.prim_draw_palette_2d = [](Drawable&, SfxChunk& chunk, EngineContext& ctx) {
        d3d_sfx_chunk_half_texel(chunk, ctx);
        RecordingDriver::chunks.push_back(chunk);
    };
    return ops;
}

}  // namespace

RecordingDriver::RecordingDriver() {
    groups.clear();
    chunks.clear();
    sorted.clear();
    palette_loads.clear();
    ctx.driver_type = DriverType::Library;
    ctx.log_to_file = ctx.log_to_debugger = false;
    ctx.gfx = &gfx;
    gfx.driver_ops = recording_ops();
    eng_texture_format_add(d3d_pixel_format_from_desc(PIXELS_PALETTED_8), ctx);
    EXPECT_TRUE(gfx_scene_resources_create(ctx));
}

RecordingDriver::~RecordingDriver() {
    gfx_scene_resources_free(ctx);
    ctx.gfx = nullptr;
    eng_context_destroy();
}

std::unique_ptr<PolygonModel> RecordingDriver::load(const sample::Mesh& mesh) {
    write_file(folder / "mesh.p", sample::encode_polygons(mesh));
    return plyp_load({}, false, folder / "mesh.p");
}

Drawable& RecordingDriver::make_drawable(const sample::Mesh& mesh, const RsdLoadOptions& options) {
    model = load(mesh);
    plyp_reapply_blend_modes(*model);
    plyp_bind_textures(options, std::array{paletted_texture(2)}, *model, ctx);
    matrices.world = mat_identity();
    drawable = gfx_create_drawable(&matrices, nullptr, model.get(), options, ctx);
    return *drawable;
}

std::shared_ptr<TextureSet> RecordingDriver::paletted_texture(int rows) {
    auto set = d3d_texset_alloc();
    set->format = d3d_pixel_format_from_desc(PIXELS_PALETTED_8);
    set->format.width = 16;
    set->format.height = 8;
    set->format.palette.assign(rows * 4, 0xFF204080);
    set->palette_count = rows;
    set->entries_per_palette = 4;
    set->source_depth = set->min_bits_per_pixel = set->max_bits_per_pixel = 8;
    set->pixels.resize(16 * 8);
    return set;
}

std::unique_ptr<SfxBatch> RecordingDriver::make_batch(BatchKind kind, uint32_t flags, int palette_rows) {
    RsdLoadOptions options = rsd_options_init_sprite(BlendMode::None);
    options.batch_flags = flags;
    options.ready_texture = paletted_texture(palette_rows);
    return d3d_sfx_batch_create(kind, options, {}, ctx);
}

sample::MeshGroup square(float z, uint32_t colour, int blend_mode) {
    sample::MeshGroup group = {.blend_mode = blend_mode};
    sample::add_face(group, {{{-50, -50, z}, {-50, 50, z}, {50, -50, z}, {50, 50, z}}}, colour);
    return group;
}
