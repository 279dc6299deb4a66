#include "field/pacer.h"

#include "engine/frame_schedule.h"
#include "field/buttons.h"
#include "field/people/scene.h"
#include "field/picture/draw.h"
#include "field/picture/pointer.h"
#include "field/script/movies.h"

namespace {

FrameSchedule schedule = {.period = FIELD_FRAME_PERIOD};
bool late = false;

// A movie waits for its own frames while it is drawn.
bool movie_sets_the_pace() { return fld.movie_active && !fld_movie_loops; }

void pace_drawn_frame() {
    if (movie_sets_the_pace()) return fld_pacer_reset();
    late = frame_schedule_wait(schedule) > 0;
}

void pace_skipped_frame() {
    // What one extra frame can't make up for is given up.
    if (movie_sets_the_pace() || clock_ticks() > schedule.due + FIELD_FRAME_PERIOD) return fld_pacer_reset();
    late = false;
    frame_schedule_wait(schedule);
}

void end_frame(EngineContext& ctx) {
    fld_input_latches_clear();
    fld_frame_end_reset(ctx);
}

}  // namespace

bool fld_frame_is_late() { return late; }

void fld_pacer_reset() {
    schedule.due = clock_ticks() + FIELD_FRAME_PERIOD;
    late = false;
}

void fld_frame_present(EngineContext& ctx, bool (*catch_up)(EngineContext&)) {
    if (late) {
        fld_pointer_toggle();
        pace_skipped_frame();
        end_frame(ctx);
        ctx.frames_counted += 1;
        if (!catch_up(ctx)) return;
    }
    fld_frame_draw(ctx);
    pace_drawn_frame();
    end_frame(ctx);
}

void fld_frame_draw_last(EngineContext& ctx) {
    late = false;
    fld_frame_draw(ctx);
    fld_frame_end_reset(ctx);
}
