// The life and the frame of the credits module, whichever form it shows.
#include <utility>

#include "credits/ending.h"
#include "credits/opening.h"
#include "credits/service.h"
#include "engine/input.h"
#include "engine/lgp.h"
#include "engine/log.h"
#include "graphics/draw.h"
#include "graphics/state.h"
#include "movie/movie.h"
#include "sound/sound.h"
#include "state/modes.h"
#include "state/request.h"

namespace {

// What differs between the opening and the ending. The module calls through this table and needs
// no other test of the form, save for the request that credits_end clears.
struct Form {
    void (*begin)();
    void (*step)();                // inside the scene: moves on, and fills the batches
    void (*draw)(EngineContext&);  // all batches but the fades'
    void (*after_frame)();         // also when the scene could not begin
    void (*end)();
    MainMode mode, next_mode;
};

// Read when credits_begin runs, through the lambda below, so a later change has no effect on a
// running opening. It keeps its value for the next one.
OpeningScene first_scene = OpeningScene::MakerLogo;

constexpr Form OPENING = {[] { credits_opening_begin(first_scene); },
                          credits_opening_step,
                          credits_opening_draw,
                          credits_opening_watch_buttons,
                          credits_opening_free,
                          MAIN_MODE_OPENING_CREDITS,
                          MAIN_MODE_TITLE};
constexpr Form ENDING = {credits_ending_begin, credits_ending_step,      credits_ending_draw, credits_ending_scroll,
                         credits_ending_free,  MAIN_MODE_ENDING_CREDITS, MAIN_MODE_QUIT};

// Must stay the same from credits_begin to credits_end, or one form would be begun and the other
// freed.
const Form* form = &OPENING;

void set_viewport(EngineContext& ctx) {
    const CreditsView& view = credits_stage.view;
    gfx_set_viewport(view.x, view.y, view.width, view.height, ctx);
}

// The fades' batch goes last so that its black lies over what the form has drawn.
void credits_draw_batches(EngineContext& ctx) {
    form->draw(ctx);
    gfx_set_render_state(STATE_DITHER, true, ctx);
    d3d_sfx_batch_draw(credits_stage.fade_batch.get(), ctx);
    set_viewport(ctx);
}

}  // namespace

void credits_set_ending(bool ending) { form = ending ? &ENDING : &OPENING; }
void credits_set_first_scene(OpeningScene scene) { first_scene = scene; }

void credits_begin(EngineContext& ctx) {
    d3d_log_line("START OF CREDITS!!!\n");
    // First, since the form's begin chooses its pictures by the view that this sets.
    credits_stage_begin(ctx);
    form->begin();
    set_viewport(ctx);
}

void credits_frame(EngineContext& ctx) {
    credits_frame_wait();
    input_map_frame(ctx);
    gfx_instances_begin_frame(ctx);
    gfx_sfx_pool_begin_frame(ctx);
    gfx_set_background_color({.alpha = 1}, ctx);
    gfx_clear(true, true, false, ctx);

    if (gfx_begin_scene(RenderPass::Scene3d, ctx)) {
        // May start or end a movie or a fade; the next two lines already act on the result in the
        // same frame.
        form->step();
        if (credits_stage.movie_playing) AMBlt();
        credits_fade_draw(credits_stage.fade);
        credits_draw_batches(ctx);
        gfx_end_scene(ctx);
    }
    frame_stats_reset(ctx.gfx->frame_stats);

    form->after_frame();
    // Clears the flag as it reads it, so one wish to leave makes one request.
    if (std::exchange(credits_stage.leave, false)) eng_request_module(app_main_module, ctx);
    snd_update();
}

void credits_end(EngineContext&) {
    movie_close();
    // Before the stage is reset and the archive closed, while what the form holds is still in
    // place.
    form->end();
    credits_stage = {};
    if (form == &ENDING) app_mode_request = REQ_NONE;
    app_current_mode = form->mode;
    app_next_mode = form->next_mode;
    lgp_close(LGP_CREDITS);
    d3d_log_line("END OF CREDITS!!!\n");
}

// Window messages do nothing here; the opening asks input_pressed after the frame instead.
void credits_on_mouse(const WindowMessage&, EngineContext&) {}
void credits_on_key(const WindowMessage&, EngineContext&) {}
