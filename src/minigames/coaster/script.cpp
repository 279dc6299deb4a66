// The objects that run the ride. They stand in the spawn table among the targets.
#include <algorithm>

#include "engine/numbers.h"
#include "minigames/coaster/kinds.h"
#include "minigames/coaster/objects.h"
#include "minigames/coaster/sounds.h"
#include "minigames/coaster/step.h"

using enum Fate;

namespace {

// Equal to RATTLING_SPEED in step.cpp, so a crawling car still sounds its wheels, and just under
// the spinner's HARMLESS_SPEED of 16405, so a spinner that shatters can be harmed at a crawl.
constexpr int32_t CRAWL = 16384;
constexpr int FADE_IN_STEPS = 126, FADE_OUT_STEPS = 128;
constexpr int32_t LONGEST_HOLD = 60 * COASTER_STEPS_PER_SECOND;  // nobody can leave a car that stands
enum HoldParameter { HOLD_STEPS, HOLD_PUSH, HOLD_PUSH_STEPS };
enum BrakeParameter { BRAKE_FORCE, BRAKE_STEPS, BRAKE_LEAST_SPEED };

bool is_ending(const CoasterState& state) {
    return std::ranges::any_of(state.objects,
                               [](const CoasterObject& o) { return o.in_use && o.kind == OBJ_RIDE_END; });
}

}  // namespace

Fate coaster_obj_follow_camera(CoasterState& state, CoasterObject& object) {
    constexpr int ABOVE = 2500;
    object.position = {state.ride_point.x, state.ride_point.y - ABOVE, state.ride_point.z};
    return Stays;
}

// A spawn takes its parameters from `last_entry`, so the brake's settings must be written there
// before coaster_spawn. The gate ends either way, so the score is weighed once. At 300 a step, a
// car at 16384 stands after 55 steps, well within the 400.
Fate coaster_obj_score_gate(CoasterState& state, CoasterObject& object) {
    enum { LEAST_SCORE };
    if (state.score >= object.parameters[LEAST_SCORE]) return Ends;
    CoasterParameters& brake = state.last_entry.parameters;
    brake[BRAKE_FORCE] = 300;
    brake[BRAKE_STEPS] = 400;
    brake[BRAKE_LEAST_SPEED] = 0;
    coaster_spawn(state, object.position, OBJ_BRAKE, MODEL_BRAKE);
    return Ends;
}

Fate coaster_obj_ride_start(CoasterState& state, CoasterObject& object) {
    if (object.first) {
        state.speed = 0;
        state.display_on = true;
        coaster_spawn(state, {}, OBJ_FOLLOW_CAMERA, MODEL_SKY);
    }
    // Falls by 2 a step from 255 to 3 at age 126, the step in which the car is let go.
    state.fade_alpha = uint8_t(255 - 2 * object.age);
    if (object.age < FADE_IN_STEPS) return Stays;
    state.speed = CRAWL;
    return Ends;
}

Fate coaster_obj_ride_end(CoasterState& state, CoasterObject& object) {
    if (object.first) {
        state.speed = 0;
        coaster_sound_fade_out();
    }
    state.fade_alpha = uint8_t(2 * object.age);
    if (object.age < FADE_OUT_STEPS) return Stays;
    state.speed = CRAWL;
    state.display_on = false;
    state.finished = true;
    return Ends;
}

// It waits whole seconds of real time, which runs on during a pause.
Fate coaster_obj_hold_and_go(CoasterState& state, CoasterObject& object) {
    if (object.first) object.start_ms = state.now_ms;
    // `released` is set further down, so the push begins one step later. The count must exceed
    // HOLD_PUSH_STEPS: a value of 10 gives 11 pushes.
    state.speed = object.released ? wrap32(int64_t{state.speed} + object.parameters[HOLD_PUSH]) : 0;
    object.count += object.released;
    const int32_t seconds = int32_t(state.now_ms - object.start_ms) / 1000;
    // Compares whole seconds: 120 steps make 2, and the car is released once 3 have gone by.
    object.released |= seconds > std::min(object.parameters[HOLD_STEPS], LONGEST_HOLD) / COASTER_STEPS_PER_SECOND;
    return object.count > object.parameters[HOLD_PUSH_STEPS] ? Ends : Stays;
}

// A car that is braked to a stand ends the ride. On a slope it would do so in every step.
Fate coaster_obj_brake(CoasterState& state, CoasterObject& object) {
    const bool brakes = state.speed > object.parameters[BRAKE_LEAST_SPEED];
    if (brakes) state.speed = wrap32(int64_t{state.speed} - object.parameters[BRAKE_FORCE]);
    // At speed 200 a force of 300 leaves -100, which is set to 0 and ends the ride. `brakes` keeps
    // a car that already stands, as during a hold, from ending it.
    if (state.speed < 0 || (brakes && state.speed == 0)) {
        state.speed = 0;
        if (!is_ending(state)) coaster_spawn(state, {}, OBJ_RIDE_END, MODEL_RIDE_END);
    }
    return object.age > object.parameters[BRAKE_STEPS] ? Ends : Stays;
}
