#include "field/picture/draw.h"

#include "field/people/model_fx/colours.h"
#include "field/people/model_fx/splashes.h"
#include "field/people/models.h"
#include "field/picture/display.h"
#include "field/picture/layers.h"
#include "field/picture/pointer.h"
#include "field/picture/sprites.h"
#include "field/picture/streaks.h"
#include "field/script/fade.h"
#include "field/script/movies.h"
#include "field/script/scroll.h"
#include "graphics/draw.h"
#include "graphics/state.h"
#include "movie/movie.h"
#include "ui/dialogue.h"
#include "ui/message_window.h"

namespace {

void draw_opaque_models(EngineContext& ctx) {
    for (FieldModelRender& model : fent_models) {
        AnimPlayer* player = model.player.get();
        if (model.drawn && !model.late_draw) {
            anm_draw_pose(player->current_frame, player->animation, &player->transform, player->skeleton.get(), ctx);
        }
    }
}

void draw_translucent_models(EngineContext& ctx) {
    gfx_set_blend_mode(BlendMode::Half, ctx);
    gfx_override_blend_mode(BlendMode::Half, ctx);
    for (FieldModelRender& model : fent_models) {
        if (!model.late_draw) continue;
        if (model.drawn) {
            // The lighting, which comes with the pose, writes the alpha too.
            fent_model_pose(model, ctx);
            fent_alpha_force(model);
            anm_model_draw(model.player->skeleton.get(), ctx);
        }
        model.lights.flags |= LIGHT_LIGHTING;
    }
    gfx_end_blend_override(ctx);
}

void draw_room(EngineContext& ctx) {
    bool with_background = !fld.movie_active || fld.run_speed == 1 || fld_movie_loops;
    if (with_background) {
        gfx_set_render_state(STATE_BILINEAR, false, ctx);
        fbg_layers_draw(fld_view.layer_pos[0]);
        fbg_opaque_pages_draw(ctx);
    }
    gfx_set_render_state(STATE_BILINEAR, true, ctx);
    draw_opaque_models(ctx);
    if (with_background) {
        fld_pointer_toggle_draw();
        fld_sprite_batch_draw(ctx);
    }

    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    fld_splashes_draw(ctx);
    gfx_deferred_draw(ctx);
    draw_translucent_models(ctx);
    if (with_background) fbg_blended_pages_draw(ctx);
    fld_streaks_present(ctx);
    fld_fade_draw(ctx);
}

void draw_windows(EngineContext& ctx) {
    win_msg_set_y_offset(0);
    win_msg_draw_all(MessageWindows);
    win_msg_flush();
    gfx_set_viewport(fld_display.origin.x, fld_display.origin.y, fld_display.size.x, fld_display.size.y, ctx);
}

}  // namespace

void fld_frame_draw(EngineContext& ctx) {
    if (!fent_models_loaded) return;
    Ticks start = clock_ticks();
    fbg_projection_sync();
    if (!gfx_begin_scene(RenderPass::Scene3d, ctx)) return;
    if (!movie_is_stopped()) AMBlt();  // it plays on while an exit fades the map out
    if (!fld.fade.hold) draw_room(ctx);
    if (msgwin_any_open()) draw_windows(ctx);
    gfx_end_scene(ctx);
    ctx.gfx->frame_stats.rl = clock_ticks() - start;
}

void fld_frame_end_reset(EngineContext& ctx) {
    fbg_pages_frame_reset();
    fld_streaks_clear();
    fld_sprite_batch_reset();
    gfx_instances_begin_frame(ctx);
    gfx_sfx_pool_begin_frame(ctx);
}
