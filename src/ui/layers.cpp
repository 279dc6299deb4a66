/*
 * Takes the batches that a menu screen has filled and draws them in a fixed order: opaque layers,
 * portraits, translucent layers, and last the dimming quad, which thus darkens what came before. A
 * frame runs from menu_scene_begin through the drawing to menu_frame_finish. The fades share one
 * alpha that outlives a screen, so one screen can fade out and the next fade in from there.
 */
#include "ui/layers.h"

#include <algorithm>
#include <utility>

#include "graphics/draw.h"
#include "graphics/state.h"
#include "sound/sound.h"
#include "state/modes.h"
#include "state/save_record.h"
#include "ui/layout.h"

namespace {

constexpr int BLACK = 255;
// Starts black, so the first fade of the program can only be one that brightens.
int fade_alpha = BLACK;

std::span<MenuBatch> party_portraits() { return std::span(menu_portrait_batches).first(PARTY_ROWS); }

std::span<MenuBatch> character_portraits() {
    return std::span(menu_portrait_batches).subspan(PORTRAIT_FIRST_CHARACTER, PORTRAIT_CHARACTERS);
}

void draw_opaque_layers(const Layout& layout, bool all_portraits, EngineContext& ctx) {
    menu_pass_begin(RenderPass::Scene3d, ctx);
    gfx_draw_batch_drawable(menu_batch_flat_add.get(), ctx);
    d3d_sfx_batch_draw(menu_batch_shade.get(), ctx);
    menu_batches_draw(layout.opaque_layers, ctx);

    for (MenuBatch& portrait : all_portraits ? character_portraits() : party_portraits())
        d3d_sfx_batch_draw(portrait.get(), ctx);

    if (app_next_mode != MAIN_MODE_TITLE) return;
    gfx_set_render_state(STATE_BILINEAR, true, ctx);
    menu_batch_flush(menu_portrait_batches[PORTRAIT_BACKDROP], ctx);
}

void draw_translucent_layers(const Layout& layout, EngineContext& ctx) {
    menu_pass_begin(RenderPass::Overlay2d, ctx);
    for (MenuBatch* batch : {&menu_batch_flat_half, &menu_batch_shade_half, &menu_batch_shade_add})
        d3d_sfx_batch_draw(batch->get(), ctx);
    menu_batches_draw(layout.translucent_layers, ctx);
    gfx_set_render_state(STATE_DITHER, true, ctx);
    d3d_sfx_batch_draw(menu_batch_dim.get(), ctx);
}

}  // namespace

void menu_pools_reset(EngineContext& ctx) {
    gfx_instances_begin_frame(ctx);
    gfx_sfx_pool_begin_frame(ctx);
}

bool menu_scene_begin(bool clear_screen, EngineContext& ctx) {
    menu_pools_reset(ctx);
    gfx_set_background_color({.alpha = 1}, ctx);
    gfx_clear(clear_screen, true, false, ctx);
    return gfx_begin_scene(RenderPass::Scene3d, ctx);
}

void menu_frame_finish(EngineContext& ctx) {
    frame_stats_reset(ctx.gfx->frame_stats);
    snd_update();
}

void menu_draw_layers(bool all_portraits, EngineContext& ctx) {
    if (!menu_draw_enabled()) return;
    draw_opaque_layers(menu_layout(), all_portraits, ctx);
    draw_translucent_layers(menu_layout(), ctx);
    // Also after the passes, so that what is drawn next has the menu's viewport.
    menu_viewport_apply(ctx);
}

void menu_viewport_apply(EngineContext& ctx) {
    gfx_set_viewport(menu_viewport.x, menu_viewport.y, menu_viewport.width, menu_viewport.height, ctx);
}

void menu_draw_portraits() {
    EngineContext& ctx = *eng_context_get();
    menu_pass_begin(RenderPass::Scene3d, ctx);
    for (MenuBatch& portrait : character_portraits()) menu_batch_flush(portrait, ctx);
}

void menu_fade_overlay(int alpha, float depth) {
    // The alpha fills the top byte over black: 128 gives 0x80000000. It must lie within 0 and 255.
    win_quad(menu_layout(), {0, 0, menu_viewport.width, menu_viewport.height}, uint32_t(alpha) << 24, depth,
             menu_batch_dim);
}

int menu_fade_step(int delta) {
    menu_fade_overlay(fade_alpha, 0);
    // Answers the old alpha, the one just drawn. With a delta of -32 the steps draw 255, 223 and
    // so on down to 31, and then 0.
    return std::exchange(fade_alpha, std::clamp(fade_alpha + delta, 0, BLACK));
}

FadePhase menu_fade_phase_step(FadePhase phase, int speed) {
    // The phase changes only once the end value has been drawn, so a fade out finishes on a fully
    // black frame. The phase is tested first because menu_fade_step draws and moves the fade even
    // when its answer isn't wanted.
    if (phase == FadePhase::In && menu_fade_step(-speed) == 0) return FadePhase::Running;
    if (phase == FadePhase::Out && menu_fade_step(speed) == BLACK) return FadePhase::Finished;
    return phase;
}
