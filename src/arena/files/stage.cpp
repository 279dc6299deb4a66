#include "arena/files/stage.h"

#include "arena/files/containers.h"
#include "arena/files/parts.h"
#include "engine/context.h"
#include "graphics/draw.h"
#include "graphics/palette.h"
#include "model/fixed_matrix.h"
#include "model/tim.h"

namespace {

constexpr int STAGES_WITH_DEPTH[] = {1, 10, 11, 18, 27, 28, 40, 68, 69, 70, 71, 80, 81, 85};
constexpr float SINK = 10;  // down the view, to keep the ground clear of what lies on it

B3dLoadOptions stage_options(bool force_convert) {
    B3dLoadOptions options = btl_model_load_settings(force_convert, B3D_KIND_STAGE);
    options.parts.flags |= LOAD_VERTEX_LIGHTING;
    options.parts.tim_flags |= TIM_REPEAT_LAST_COLUMN | TIM_REPEAT_LAST_ROW;
    options.parts.texture_load_flags |= PALETTE_FLOAT_COPY | PALETTE_SAVED_COPY;
    options.parts.render_flags |= RENDER_EXACT_TEXTURE;
    return options;
}

std::unique_ptr<B3dStage> b3d_stage_split_load(int number, const B3dDesc& desc, const RsdLoadOptions& options,
                                               std::string_view stem) {
    auto stage = std::make_unique<B3dStage>();
    stage->number = number;
    stage->data = file_load(options.file, b3d_data_name(stem)).value_or(Bytes{});
    if (stage->data.empty()) b3d_log_unusable(b3d_data_name(stem));
    const B3dTextures textures = b3d_textures_load(desc.texture_count, options.file, stem);
    for (int i = 0; i < desc.part_count; i++)
        stage->parts.push_back(b3d_part_file_load(b3d_part_name(i, stem), textures, options));
    return stage;
}

// The software driver's textures take no colour from the vertices, so there the palette is changed.
MeshEffect effect_of(uint32_t colour, const EngineContext& ctx) {
    const bool tinted = colour_with_alpha(colour, 0) != 0;
    if (ctx.driver_type != DriverType::Software)
        return {.kind = tinted ? MeshEffectKind::Fade : MeshEffectKind::Darken, .colour = colour};
    if (!tinted) return {.kind = MeshEffectKind::PaletteDarken, .colour = colour};

    const float own_share = colour_alpha(colour) / 255.0f;
    d3d_colour_blend(own_share, 1 - own_share, gfx_colour_from_bytes(colour), gfx_colour_from_bytes(COLOUR_WHITE),
                     colour);
    return {.kind = MeshEffectKind::PaletteTint, .colour = colour};
}

// OpenGL heeds only a whole state. It is given one where an effect can't be seen without.
void set_depth_use(bool on, bool for_an_effect, EngineContext& ctx) {
    gfx_set_render_state(STATE_DEPTH_TEST, on, ctx);
    gfx_set_render_state(STATE_DEPTH_WRITE, on, ctx);
    if (!for_an_effect || ctx.driver_type != DriverType::OpenGL) return;
    RenderState state = {.change_mask = 0};
    state.set(STATE_DEPTH_WRITE, on);
    gfx_apply_state_block(&state, ctx);
}

bool has_part(int part, const B3dStage* stage) { return stage && part >= 1 && part <= std::ssize(stage->parts); }

}  // namespace

std::unique_ptr<B3dStage> b3d_stage_files_load(bool force_convert, int number) {
    const std::string name = b3d_stage_name(number);
    if (number < 0 || number >= B3D_STAGE_COUNT) {
        b3d_log_unusable(name);
        return nullptr;
    }
    const B3dLoadOptions options = stage_options(force_convert);
    std::unique_ptr<B3dStage> from_container;
    if (options.convert || !options.split_files) from_container = b3d_stage_load(number, options, name);
    if (!options.split_files) return from_container;

    from_container.reset();
    const auto folder = b3d_folder_enter(options);
    const std::optional<B3dDesc> desc = b3d_desc_load(options.parts.file, name);
    return desc ? b3d_stage_split_load(number, *desc, options.parts, name) : nullptr;
}

RsdModel* b3d_model_set_part(int part, const B3dStage* stage) {
    return has_part(part, stage) ? stage->parts[part - 1].get() : nullptr;
}

void b3d_model_set_remove(int part, B3dStage* stage) {
    if (has_part(part, stage)) stage->parts[part - 1].reset();
}

void b3d_stage_part_draw(uint32_t colour, int part, const B3dStage* stage, bool ground_without_depth) {
    RsdModel* model = b3d_model_set_part(part, stage);
    if (!model) return;
    EngineContext& ctx = *eng_context_get();
    d3d_mesh_effect_apply(effect_of(colour, ctx), model->drawable.get());
    MATRIX world = psx_matrix_to_float_transposed(psx_geom_matrix());
    world[3][1] += SINK;
    rsd_set_world_matrix(world, model, ctx);

    const bool ignores_depth = part == GROUND_PART && (ground_without_depth || !b3d_stage_keeps_depth(stage->number));
    if (ignores_depth) set_depth_use(false, ground_without_depth, ctx);
    d3d_draw_mesh_ref(model, ctx);
    if (ignores_depth) set_depth_use(true, ground_without_depth, ctx);
}

bool b3d_stage_keeps_depth(int number) { return std::ranges::count(STAGES_WITH_DEPTH, number) > 0; }
