// Making batches and their pool.
#include "graphics/batch.h"
#include "graphics/draw.h"
#include "graphics/state.h"
#include "graphics/texture.h"

namespace {

// The bits of the kinds that have a template.
constexpr int KIND_3D = 1, KIND_GOURAUD = 2, KIND_TEXTURED = 4, KIND_QUAD = 8;

// SpriteCell is 17, beyond the 16 templates and without kind bits of its own. As TexturedQuad2d,
// 12, it has both.
BatchKind built_as(BatchKind kind) { return kind == BatchKind::SpriteCell ? BatchKind::TexturedQuad2d : kind; }

// One triangle or quad, whose vertices each screen quad overwrites.
PolygonModel d3d_sfx_template_build(BatchKind kind) {
    // The corners of two separate triangles, of which a triangle kind takes the first three. A
    // quad takes all six, so the two corners its triangles share are there twice until the
    // vertices are merged.
    constexpr TexCoord CORNERS[] = {{0, 0}, {0, 1}, {1, 0}, {1, 0}, {0, 1}, {1, 1}};
    constexpr float SIZE = 100;
    const BatchShape shape = d3d_sfx_kind_shape(kind);
    auto model = plyp_create(true, shape.is_3d ? VertexType::Lit : VertexType::Screen);
    for (const TexCoord& corner : std::span(CORNERS).first(shape.indices)) {
        // Centres the shape on the origin: u = 0 gives x = -50 and u = 1 gives x = 50.
        Vec3 position = {(corner.u - 0.5f) * SIZE, (corner.v - 0.5f) * SIZE, 0};
        plyp_add_vertex(0, COLOUR_WHITE, shape.textured ? std::optional(corner) : std::nullopt, {}, position, *model);
    }
    plyp_add_polygon({.vertices = {2, 1, 0}}, *model);
    if (shape.vertices == 4) plyp_add_polygon({.vertices = {5, 4, 3}}, *model);
    // The first index is textured, the second gouraud.
    constexpr PolygonKind KINDS[2][2] = {{POLY_KIND_FLAT, POLY_KIND_GOURAUD},
                                         {POLY_KIND_TEXTURED, POLY_KIND_TEXTURED_GOURAUD}};
    plyp_add_group({.kind = KINDS[shape.textured][shape.gouraud],
                    .polygon_count = uint32_t(shape.indices / 3),
                    .vertex_count = uint32_t(shape.indices),
                    .textured = shape.textured},
                   *model);
    plyp_build_finish(*model);
    plyp_build_lists_free(*model);
    plyp_merge_vertices(*model);
    // `*model` is no local variable of this type, so the move has to be written out to avoid a
    // copy.
    return std::move(*model);
}

// Decides between one palette for the whole batch and a row for each primitive. A palette_count of
// 4 gives PerPrimitive, or One with BATCH_ONE_PALETTE. A count of 1 gives One, unless
// BATCH_PALETTE_PER_PRIMITIVE is set, which wins over the other flag too.
PaletteMode choose_palette_mode(const SfxBatch& batch) {
    const Palette* palette = batch.state.texture ? batch.state.texture->palette.get() : nullptr;
    if (!palette) return PaletteMode::None;
    bool several = palette->palette_count != 1 && !(batch.flags & BATCH_ONE_PALETTE);
    return several || batch.flags & BATCH_PALETTE_PER_PRIMITIVE ? PaletteMode::PerPrimitive : PaletteMode::One;
}

// Set-up and draw.
std::pair<PrimitiveOp, PrimitiveOp> d3d_sfx_batch_choose_ops(const SfxBatch& batch, const DriverOps& ops) {
    using Ops = std::pair<PrimitiveOp, PrimitiveOp>;
    const BatchShape& shape = batch.shape;
    if (shape.is_line())
        return shape.gouraud ? Ops{ops.prim_setup_line_gouraud, ops.prim_draw_line_gouraud}
                             : Ops{ops.prim_setup_line_flat, ops.prim_draw_line_flat};

    // Indexed by is_3d, then gouraud.
    const Ops untextured[2][2] = {
        {{ops.prim_setup_flat_2d, ops.prim_draw_flat_2d}, {ops.prim_setup_gouraud_2d, ops.prim_draw_gouraud_2d}},
        {{ops.prim_setup_flat_3d, ops.prim_draw_flat_3d}, {ops.prim_setup_gouraud_3d, ops.prim_draw_gouraud_3d}}};
    // The columns follow the order of PaletteMode, so a change to that enum must be made here too.
    // One and PerPrimitive share their draw operation and differ only in the set-up. Gouraud
    // doesn't matter to the choice for textured kinds.
    const Ops by_palette_mode[2][3] = {{{ops.prim_setup_textured_2d, ops.prim_draw_textured_2d},
                                        {ops.prim_setup_palette_2d, ops.prim_draw_palette_2d},
                                        {ops.prim_setup_multipalette_2d, ops.prim_draw_palette_2d}},
                                       {{ops.prim_setup_textured_3d, ops.prim_draw_textured_3d},
                                        {ops.prim_setup_palette_3d, ops.prim_draw_palette_3d},
                                        {ops.prim_setup_multipalette_3d, ops.prim_draw_palette_3d}}};
    return shape.textured ? by_palette_mode[shape.is_3d][int(batch.palette_mode)]
                          : untextured[shape.is_3d][shape.gouraud];
}

bool make_drawable(bool clip, const RsdLoadOptions& options, SfxBatch& batch, EngineContext& ctx) {
    // Lines have no template and get no matrix set, and their drawable is not added to the list of
    // drawables.
    if (batch.shape.is_line()) {
        batch.drawable = gfx_create_drawable(nullptr, &batch.state, nullptr, options, ctx);
        return batch.drawable != nullptr;
    }
    batch.matrices = mat_set_create(options.matrix_count);
    gfx_set_transform(MatrixType::World, mat_identity(), batch.matrices.get(), ctx);
    // The template belongs to the pool and is shared by the batches of that kind. The index is in
    // range because d3d_sfx_batch_create has already refused numbers that are no kind.
    PolygonModel& model = batch.pool->templates[int(built_as(batch.kind))];
    batch.drawable = gfx_create_drawable(batch.matrices.get(), &batch.state, &model, options, ctx);
    if (!batch.drawable) return false;
    batch.drawable->instances.matrix_mode = batch.shape.is_3d ? InstanceMatrixMode::Own : InstanceMatrixMode::None;
    batch.drawable->instances.active = batch.has_matrices;
    batch.drawable->clip = clip;
    d3d_drawable_list_add(*batch.drawable, ctx);
    return true;
}

std::shared_ptr<TextureSet> texture_set_for(std::string_view name, const RsdLoadOptions& options) {
    // A ready texture wins, and the name is then not looked at.
    if (options.ready_texture) return options.ready_texture;
    // Declared outside the `if` so that the folder stays in force until the load below is done.
    std::optional<FolderScope> folder;
    if (options.folder) folder.emplace(options.file, *options.folder);
    return rsd_load_texture(options, name).set;
}

}  // namespace

// Reads the shape from the bits of the kind's number. TexturedQuad3d is 13 = 8 + 4 + 1, which
// gives 4 vertices, 6 indices, 3-D and textured, but not gouraud. The lines, 18 and 19, don't
// follow this scheme and are answered first.
BatchShape d3d_sfx_kind_shape(BatchKind kind) {
    if (kind == BatchKind::FlatLine || kind == BatchKind::GouraudLine)
        return {.vertices = 2, .indices = 2, .gouraud = kind == BatchKind::GouraudLine};
    int bits = int(built_as(kind));
    // Numbers such as 16 or 20 get a shape of 0 vertices, by which d3d_sfx_batch_create knows to
    // refuse them.
    if (bits < 0 || bits >= BATCH_TEMPLATE_COUNT) return {};
    return {.vertices = bits & KIND_QUAD ? 4 : 3,
            .indices = bits & KIND_QUAD ? 6 : 3,
            .is_3d = (bits & KIND_3D) != 0,
            .gouraud = (bits & KIND_GOURAUD) != 0,
            .textured = (bits & KIND_TEXTURED) != 0};
}

std::unique_ptr<SfxPool> d3d_sfx_pool_create(int quad_capacity, int chunk_capacity, int primitive_capacity,
                                             EngineContext& ctx) {
    // Vertices and indices are sized as if each primitive were a quad: a capacity of 1000 makes
    // room for 4000 vertices and 6000 indices.
    std::unique_ptr<SfxPool> pool(new SfxPool{.ctx = ctx,
                                              .quads = heap_new_count<SfxQuad>(quad_capacity),
                                              .chunks = heap_new_count<SfxChunk>(chunk_capacity),
                                              .vertices = heap_new_count<Vertex>(primitive_capacity * 4),
                                              .indices = heap_new_count<uint16_t>(primitive_capacity * 6),
                                              .palette_rows = heap_new_count<uint8_t>(primitive_capacity)});
    // All templates are built up front, so make_drawable can take one by its number without a
    // check.
    for (int kind = 0; kind < BATCH_TEMPLATE_COUNT; kind++)
        pool->templates[kind] = d3d_sfx_template_build(BatchKind(kind));
    return pool;
}

RenderState d3d_render_create_untextured(bool gouraud, BlendMode blend_mode) {
    RenderState state;
    // STATE_TEXTURE is in the change mask but not among the values. d3d_render_create_textured
    // adds it to the values for its own states.
    state.change_mask = state_bits(STATE_TEXTURE, STATE_SHADE_MODE);
    state.values = state_bits(STATE_SHADE_MODE, STATE_DITHER, STATE_DEPTH_TEST);
    state.shade_mode = gouraud ? ShadeMode::Gouraud : ShadeMode::Flat;
    state.texture_number = -1;
    plyp_set_blend_mode(true, blend_mode, state);
    return state;
}

std::optional<RenderState> d3d_render_create_textured(int texture_number, bool gouraud, std::string_view texture_name,
                                                      const RsdLoadOptions& options, EngineContext& ctx) {
    std::shared_ptr<TextureSet> set = texture_set_for(texture_name, options);
    if (!set) return {};
    // These go into the set before d3d_texture_make receives it. A ready texture is shared, so the
    // changes are seen by everyone else who holds that set.
    if (options.flags & LOAD_KEEP_BLACK) set->keep_black = true;
    set->palette_index = options.palette_index;

    RenderState state = d3d_render_create_untextured(gouraud, options.blend_mode);
    state.values |= state_bits(STATE_TEXTURE, STATE_BILINEAR, STATE_PERSPECTIVE);
    state.texture_number = texture_number;
    // Comes after the options' blend mode has gone into the state, so what the set has to say
    // about blending is applied last.
    plyp_texset_take_blend(*set, state);
    state.texture = d3d_texture_make(options, set, ctx);
    if (!state.texture) return {};
    return state;
}

// Null for a number that is no kind, a texture that can't be had or a drawable that can't be made.
// The unfinished batch is then freed by its unique_ptr.
std::unique_ptr<SfxBatch> d3d_sfx_batch_create(bool clip, BatchKind kind, const RsdLoadOptions& options,
                                               std::string_view texture_name, SfxPool& pool) {
    EngineContext& ctx = pool.ctx;
    const BatchShape shape = d3d_sfx_kind_shape(kind);
    if (shape.vertices == 0) return nullptr;
    std::optional<RenderState> state = shape.textured
                                           ? d3d_render_create_textured(0, shape.gouraud, texture_name, options, ctx)
                                           : d3d_render_create_untextured(shape.gouraud, options.blend_mode);
    if (!state) return nullptr;

    auto batch = std::make_unique<SfxBatch>();
    batch->kind = kind;
    batch->shape = shape;
    batch->flags = options.batch_flags;
    batch->has_matrices = options.matrix_count > 0;
    // Shape, flags, state and pool must be in place before make_drawable, which reads them and
    // passes on the address of the state.
    batch->state = std::move(*state);
    batch->pool = &pool;
    // This pool's frame counter decides when reservations go stale, so a batch with its own
    // instance pool follows that pool's frames and not the context's.
    batch->frame_source = options.instance_pool ? options.instance_pool : ctx.gfx->instance_pool.get();
    if (!make_drawable(clip, options, *batch, ctx)) return nullptr;

    // The texture can't be null here, since a textured kind without one has already failed. Other
    // kinds keep reciprocals of 0.
    if (shape.textured) {
        const TextureFormat& format = batch->state.texture->texture_set->format;
        batch->reciprocal_width = 1 / float(format.width);
        batch->reciprocal_height = 1 / float(format.height);
    }
    // Must come before the operations are chosen, as textured kinds pick theirs by palette mode.
    batch->palette_mode = choose_palette_mode(*batch);
    std::tie(batch->setup, batch->draw) = d3d_sfx_batch_choose_ops(*batch, gfx_driver_ops(ctx));
    return batch;
}

std::unique_ptr<SfxBatch> d3d_sfx_batch_create(BatchKind kind, const RsdLoadOptions& options,
                                               std::string_view texture_name, EngineContext& ctx) {
    return d3d_sfx_batch_create(true, kind, options, texture_name, *ctx.gfx->sfx_pool);
}
