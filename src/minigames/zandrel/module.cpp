// Loading, the frame, and the way back to the field.
#include "engine/input.h"
#include "graphics/draw.h"
#include "minigames/visit.h"
#include "minigames/zandrel/phases.h"
#include "minigames/zandrel/service.h"
#include "minigames/zandrel/view/view.h"
#include "sound/sound.h"

namespace {

constexpr const char* COURSE_FILE = "zandrel.wat";
constexpr int MOST_STEPS_A_FRAME = 2;

struct Visit {
    ZanState race;
    ZanView view;
    FrameSchedule schedule;
};
std::unique_ptr<Visit> visit;  // null when the race can't be run

std::unique_ptr<Visit> load(EngineContext& ctx) {
    ZanEntry entry = zan_entry_read();
    std::optional<ZanCourse> course =
        zan_course_load(lgp_load(COURSE_FILE, LGP_ZANDREL).value_or(Bytes{}), entry.short_course);
    if (!course) {
        minigame_report_file(COURSE_FILE);
        return nullptr;
    }
    ZanState race = zan_setup_race(std::move(entry), std::move(*course));
    std::optional<ZanView> view = zan_view_load(race, ctx);
    if (!view) return nullptr;
    for (int effect : race.course.tables->effects) snd_effect_load(effect);
    return std::make_unique<Visit>(Visit{std::move(race), std::move(*view), minigame_schedule(ZAN_STEPS_PER_SECOND)});
}

}  // namespace

void zan_begin(EngineContext& ctx) {
    minigame_arrive(ctx);
    snd_all_volume(SOUND_VOLUME_FULL);
    visit = load(ctx);
}

void zan_frame(EngineContext& ctx) {
    gfx_set_background_color({.alpha = 1}, ctx);
    gfx_clear_all(ctx);
    if (!visit) {
        zan_place_store(ZAN_RUNNERS);
        return minigame_leave(MAIN_MODE_ZANDREL, ctx);
    }

    const int steps = minigame_steps_due(visit->schedule, MOST_STEPS_A_FRAME);
    for (int step = 0; step < steps; step++) {
        input_map_frame(ctx);
        zan_phase_step(input_held(~0u), input_pressed(~0u), visit->race);
    }
    ctx.frames_counted += steps - 1;
    snd_update();
    if (visit->race.phase == ZanPhase::Left) return minigame_leave(MAIN_MODE_ZANDREL, ctx);
    zan_draw_frame(visit->race, visit->view, ctx);
}

void zan_end(EngineContext& ctx) {
    if (visit)
        for (int effect : visit->race.course.tables->effects) snd_effect_unload(effect);
    visit.reset();
    minigame_put_back(ctx);
}

void zan_on_mouse(const WindowMessage&, EngineContext&) {}
void zan_on_key(const WindowMessage&, EngineContext&) {}
