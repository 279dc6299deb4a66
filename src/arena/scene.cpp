/*
 * Builds, draws and takes down what a fight has loaded. One file-local pointer owns the scene, and
 * eff_battle_scene lends it to other code from the end of btl_scene_create until btl_scene_free.
 * Batches and stage copies draw on the pools of the scene's render lists, so these are made first
 * and outlive them. In a running frame btl_scene_resources_tick clears the lists, and
 * btl_scene_draw is then called for one pass after another. The functions that take a scene as a
 * pointer accept null, and then do nothing or return an empty result.
 */
#include "arena/scene.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/actor_draw.h"
#include "arena/camera/scripts.h"
#include "arena/fades.h"
#include "arena/files/meshes.h"
#include "arena/overlays.h"
#include "arena/tasks.h"
#include "engine/context.h"
#include "engine/lgp.h"
#include "engine/log.h"
#include "graphics/draw.h"
#include "model/render_sets.h"
#include "model/tim.h"

namespace {

constexpr int RENDER_LIST_CAPACITY = 50;
constexpr uint32_t SHEET_THRESHOLD_COLOUR = 0xFF242424;
constexpr int OPAQUE_WINDOW_BATCHES = 6;  // the others are translucent
constexpr int NUMBERED_WINDOW_BATCHES = 4;
constexpr uint32_t KEY_OF_ONE_EFFECT = 0;

std::unique_ptr<BattleSceneObject> the_scene;

RenderSetConfig render_set_config() {
    return {.quad_capacity = 50,
            .chunk_capacity = 100,
            .primitive_capacity = 100,
            .instance_capacity = 100,
            .file = {.in_archive = btl_use_archives, .slot = LGP_MAGIC}};
}

RsdLoadOptions batch_options(BlendMode blend_mode, const std::string& folder, const BattleSceneObject& scene) {
    RsdLoadOptions options = rsd_options_init_sprite(blend_mode);
    // Borrowed: the pool belongs to the render lists and must outlive the batch.
    options.instance_pool = scene.render_lists->instance_pool.get();
    if (!folder.empty()) options.folder = folder;
    return options;
}

void free_batch(std::unique_ptr<SfxBatch>& batch) {
    // Unbound first, or a binding could still point to the batch after it is gone.
    gpu_unbind_texture(batch.get());
    batch.reset();
}

SfxBatch* sheet_or_window(int kind, std::span<const std::unique_ptr<SfxBatch>> sheets, const BattleSceneObject& scene) {
    // Kinds start at 1: 2 is the second sheet, 5 the second window batch (5 - 3 - 1 = 1). Window
    // batches past the fourth cannot be reached this way.
    if (kind < 1 || kind > EFFECT_SHEET_COUNT + NUMBERED_WINDOW_BATCHES) return nullptr;
    return (kind <= EFFECT_SHEET_COUNT ? sheets[kind - 1] : scene.window_batches[kind - EFFECT_SHEET_COUNT - 1]).get();
}

OffscreenSlot* stage_copy(int slot) {
    return eff_battle_scene && size_t(slot) < STAGE_COPY_COUNT ? &eff_battle_scene->stage_copies[slot] : nullptr;
}

void draw_batches(std::span<const std::unique_ptr<SfxBatch>> batches, EngineContext& ctx) {
    for (const auto& batch : batches) d3d_sfx_batch_draw(batch.get(), ctx);
}

void draw_opaque(BattleSceneObject& scene, EngineContext& ctx) {
    gpu_flush_render_sets(GpuFlushPhase::Opaque);
    gfx_offscreen_slots_draw(RenderPass::Scene3d, scene.stage_copies, ctx);
    // Changed for the window batches alone and put back at the end, since both states outlast this
    // function.
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    gfx_set_render_state(STATE_NO_CULLING, true, ctx);
    // Batches 0 to 5 here; draw_translucent takes 6 and 7.
    draw_batches(std::span(scene.window_batches).first(OPAQUE_WINDOW_BATCHES), ctx);
    gfx_set_render_state(STATE_BILINEAR, true, ctx);
    gfx_set_render_state(STATE_NO_CULLING, false, ctx);
}

void draw_translucent(BattleSceneObject& scene, EngineContext& ctx) {
    d3d_draw_mesh_ref(scene.effect_shadow.get(), ctx);
    gpu_flush_render_sets(GpuFlushPhase::Translucent);
    d3d_sfx_batch_draw(scene.rain.get(), ctx);
    gfx_offscreen_slots_draw(RenderPass::Overlay2d, scene.stage_copies, ctx);
    gfx_set_render_state(STATE_NO_CULLING, true, ctx);
    draw_batches(std::span(scene.window_batches).subspan(OPAQUE_WINDOW_BATCHES), ctx);
    for (const auto& sheet : scene.sheets_3d) gfx_draw_batch_drawable(sheet.get(), ctx);
    draw_batches(scene.sheets_2d, ctx);
    gfx_set_render_state(STATE_NO_CULLING, false, ctx);
}

}  // namespace

BattleSceneObject* btl_scene_create() {
    if (the_scene) btl_scene_free();
    the_scene = std::make_unique<BattleSceneObject>();
    BattleSceneObject& scene = *the_scene;
    // The batches and packet sets made below take their pools from here, so this precedes them.
    scene.render_lists = render_set_create(RENDER_LIST_CAPACITY, render_set_config(), *eng_context_get());
    gpu_create_render_sets(scene.render_lists->instance_pool.get(), btl_scene_pool(scene));

    scene.shadow = b3d_shadow_load(false);
    scene.effect_shadow = b3d_shadow_load(true);
    // Its instances last as long as the effects' others, which is through a pause.
    if (scene.effect_shadow) scene.effect_shadow->drawable->instances.pool = scene.render_lists->instance_pool.get();
    scene.turn_marker = b3d_mesh_file_load(false, false, BlendMode::Keep, "MARK.DAT");
    // Gets the scene as an argument because eff_battle_scene is not set until the last line.
    btl_seffect_textures_reload(&scene);
    btl_draw_requests_reset();
    return eff_battle_scene = &scene;
}

// The tasks go first: what they put back as they end is still there.
void btl_scene_free() {
    eff_tasks_reset();
    // Released while the pools that the copies use still exist.
    if (the_scene) gfx_offscreen_slots_release(the_scene->stage_copies);
    gpu_free_render_sets();
    // Cleared before the reset, so that code which runs during it finds no half-freed scene.
    eff_battle_scene = nullptr;
    the_scene.reset();
    btl_camera_script_data = {};

    // Resetting the scene destroys the models without btl_model_free, so this is what drops the
    // actors' pointers to them.
    btl_actors = {};
    btl_draw_requests_reset();
    btl_action_reset();
    btl_shared_wait = BTL_FADE_FRAMES;
    btl_blackout_level.reset();
}

RsdLoadOptions btl_scene_window_options(const BattleSceneObject& scene) {
    RsdLoadOptions options = batch_options(BlendMode::None, b3d_menu_folder, scene);
    options.batch_flags |= BATCH_FORWARD_WINDING;
    return options;
}

// Packets run the other way round than a batch's own quads, and OpenGL never stops culling.
std::unique_ptr<SfxBatch> btl_scene_glow_batch(BatchKind kind, std::string_view name, const BattleSceneObject& scene) {
    RsdLoadOptions options = batch_options(BlendMode::Add, b3d_battle_folder, scene);
    options.matrix_mode = InstanceMatrixMode::Own;
    options.tim_flags |= TIM_DARKEN;
    options.tim_threshold_colour |= SHEET_THRESHOLD_COLOUR;
    // Packets go with the 2-D kind; sprites in 3-D use the other, which keeps the default winding.
    if (kind == BatchKind::TexturedQuad2d) options.batch_flags |= BATCH_FORWARD_WINDING;
    return d3d_sfx_batch_create(true, kind, options, name, btl_scene_pool(scene));
}

SfxPool& btl_scene_pool(const BattleSceneObject& scene) { return *scene.render_lists->sfx_pool; }

void btl_stage_load(bool force_convert, int number, BattleSceneObject* scene) {
    if (!scene) return;
    // The old stage goes before the new one is read, so the two are not in memory together. If
    // loading fails, the scene is left without a stage.
    scene->stage.reset();
    scene->stage = b3d_stage_files_load(force_convert, number);
}

int btl_scene_stage_part_count(const BattleSceneObject* scene) {
    return scene && scene->stage ? int(scene->stage->parts.size()) : 0;
}

ByteView btl_scene_stage_data(const BattleSceneObject* scene) {
    // A view into the stage's own data, which is invalid once another stage is loaded or the scene
    // is freed.
    return scene && scene->stage ? ByteView(scene->stage->data) : ByteView{};
}

void btl_model_free(std::unique_ptr<B3dModel>& model) {
    // The scene owns the models and actors merely point at them, so each pointer to this one is
    // cleared before it goes. An empty slot matches just the actors that have none already.
    for (BattleActor& actor : btl_actors)
        if (actor.model == model.get()) actor.model = nullptr;
    model.reset();
}

void btl_model_attachment_set(std::unique_ptr<B3dModel> model, BattleSceneObject* scene) {
    if (!scene) return;
    // Clears the actors' pointers to the old model before the move replaces it. Given null, this
    // amounts to freeing, which btl_scene_extra_model_free relies on.
    btl_model_free(scene->extra_model);
    scene->extra_model = std::move(model);
}

void btl_scene_extra_model_free(BattleSceneObject* scene) { btl_model_attachment_set(nullptr, scene); }

SfxBatch* btl_seffect_texture(int kind, const BattleSceneObject* scene) {
    return scene ? sheet_or_window(kind, scene->sheets_3d, *scene) : nullptr;
}

SfxBatch* btl_seffect_texture_alt(int kind, const BattleSceneObject* scene) {
    return scene ? sheet_or_window(kind, scene->sheets_2d, *scene) : nullptr;
}

void btl_seffect_textures_free(BattleSceneObject* scene) {
    if (!scene) return;
    std::ranges::for_each(scene->sheets_3d, free_batch);
    std::ranges::for_each(scene->sheets_2d, free_batch);
}

void btl_seffect_textures_reload(BattleSceneObject* scene) {
    // Frees both sets first, so a sheet that fails to load leaves null rather than the old
    // picture.
    btl_seffect_textures_free(scene);
    for (int i = 0; scene && i < EFFECT_SHEET_COUNT; i++) {
        const std::string name = eng_format("SEFFECT%d.TIM", i + 1);
        scene->sheets_3d[i] = btl_scene_glow_batch(BatchKind::TexturedQuad3d, name, *scene);
        // The packet version is tried only after the sprite version has loaded; otherwise both
        // stay null.
        if (scene->sheets_3d[i]) scene->sheets_2d[i] = btl_scene_glow_batch(BatchKind::TexturedQuad2d, name, *scene);
    }
}

// Leaves the scene and its render lists in place; just the pictures go, and their slots are null
// until loaded again.
void btl_scene_batches_free(BattleSceneObject* scene) {
    if (!scene) return;
    btl_seffect_textures_free(scene);
    std::ranges::for_each(scene->window_batches, free_batch);
    free_batch(scene->rain);
}

void btl_effect_instances_clear() {
    if (eff_battle_scene) render_set_release_key(KEY_OF_ONE_EFFECT, *eff_battle_scene->render_lists);
}

OffscreenSlot* btl_stage_copy_alloc() {
    OffscreenSlot* slot = eff_battle_scene ? gfx_offscreen_slot_take(eff_battle_scene->stage_copies) : nullptr;
    if (!slot) return nullptr;
    // The slot's scene draws from the fight's own pools, so a copy must be released before the
    // render lists are.
    slot->scene.batch_pool = &btl_scene_pool(*eff_battle_scene);
    slot->scene.instance_pool = eff_battle_scene->render_lists->instance_pool.get();
    return slot;
}

void btl_stage_copy_free(int slot) {
    if (OffscreenSlot* copy = stage_copy(slot)) gfx_offscreen_slot_release(*copy);
}

SfxBatch* btl_stage_copy_get(int slot) {
    const OffscreenSlot* copy = stage_copy(slot);
    return copy ? copy->batch.get() : nullptr;
}

void btl_stage_copies_update() {
    if (eff_battle_scene) gfx_offscreen_slots_update(eff_battle_scene->stage_copies, *eng_context_get());
}

void btl_scene_resources_tick() {
    if (eff_battle_scene) render_set_begin_frame(*eff_battle_scene->render_lists);
}

void btl_scene_draw(bool advance, ScenePass pass) {
    if (!eff_battle_scene) return;
    BattleSceneObject& scene = *eff_battle_scene;
    EngineContext& ctx = *eng_context_get();
    render_set_draw(advance, RenderPass(pass), *scene.render_lists);  // which has entries for the first two only
    switch (pass) {
    case ScenePass::Opaque: return draw_opaque(scene, ctx);
    case ScenePass::Translucent: return draw_translucent(scene, ctx);
    case ScenePass::Last: return gpu_flush_render_sets(GpuFlushPhase::Alternate);
    case ScenePass::Overlay: return gpu_flush_render_sets(GpuFlushPhase::Overlay);
    }
}
