// The step of all fighters: who dies, whose turn it is, and how far the two sides have come.
#include "minigames/condor/behaviour.h"
#include "minigames/condor/melee.h"
#include "minigames/condor/sounds.h"
#include "minigames/condor/units.h"

namespace {

// Walks the fighter slots once, moving the dying through their fade and letting the living fight,
// act and animate. On the way it notes how far the living of each side have come, and after the
// loop turns that into the alarm level and the deploy limit. The state holds a single fading slot,
// so further dying units wait until it is free.
constexpr int FADE_START = 80, FADE_STEP = 2;
constexpr int FULL_ALARM = 96, FULL_ALARM_Y = 448, UNITS_PER_ALARM = 6;
constexpr int LEAST_DEPLOY_LIMIT = 480, MOST_DEPLOY_LIMIT = 928;

// One fades at a time.
void step_death(CondorState& state, CondorUnit& unit) {
    if (state.fading_slot == CONDOR_NOBODY) {
        state.fading_slot = unit.slot;
        unit.dying = FADE_START;
        return condor_sfx_at(CONDOR_SFX_DEATH, CONDOR_CHANNEL_BLOWS, unit.place.x);
    }
    // The slot is tested first, so only the fading unit loses FADE_STEP: from 80 it takes forty
    // more calls to reach 0 and free its slot.
    if (state.fading_slot != unit.slot || (unit.dying -= FADE_STEP) > 0) return;
    unit.in_use = false;
    state.fading_slot = CONDOR_NOBODY;
    if (unit.type == CONDOR_LEADER && state.outcome == CondorOutcome::Open) state.outcome = CondorOutcome::Victory;
}

void step_living(CondorState& state, CondorUnit& unit) {
    if (unit.stunned > 0 && --unit.stunned == 0 && unit.anim != CONDOR_ANIM_STRIKE)
        condor_anim_start(*state.data, unit, CONDOR_ANIM_WALK);

    const bool cursor_is_free = state.cursor_mode == CondorCursorMode::Free;
    if (unit.engaged) {
        if (cursor_is_free && !state.alert && condor_kind_fights(unit)) condor_unit_melee_step(state, unit);
    } else if (cursor_is_free && !state.time_stop && (unit.countdown -= state.speed) <= 0) {
        // The overshoot is dropped: at speed 3 a period of 10 runs 7, 4, 1, -2, so the unit acts
        // every fourth step.
        unit.countdown = unit.period;
        condor_behaviour_step(state, unit);
    }
    condor_unit_animation_step(unit);
}

}  // namespace

void condor_units_step(CondorState& state) {
    int foremost_enemy = CONDOR_MAP_SIZE.y, front = LEAST_DEPLOY_LIMIT;
    for (CondorUnit& unit : condor_units_in(state, CONDOR_FIGHTER_SLOTS)) {
        if (!unit.in_use) continue;
        if (unit.dying) {
            step_death(state, unit);
            continue;
        }
        if (unit.is_enemy())
            foremost_enemy = std::min(foremost_enemy, unit.place.y);
        else
            front = std::max(front, unit.place.y + 16 * state.type_of(unit).sight);
        step_living(state, unit);
    }

    // An enemy at y 448 or less gives the full 96, and each 6 beyond take one off: y 748 gives 96
    // - 300 / 6 = 46.
    const int alarm = FULL_ALARM - std::max(foremost_enemy - FULL_ALARM_Y, 0) / UNITS_PER_ALARM;
    // Has to come before the new level is stored, since it catches just the step in which the
    // alarm falls below CONDOR_ALARMING.
    if (alarm < CONDOR_ALARMING && state.alarm >= CONDOR_ALARMING) condor_sfx_stop(CONDOR_CHANNEL_SIGNALS);
    state.alarm = alarm;
    state.deploy_limit = std::min(front, MOST_DEPLOY_LIMIT);
}
