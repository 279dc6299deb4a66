/*
 * Runs one step of a ride: the buttons, the pause, then the car, the track windows, the points and
 * the objects, and last the volumes. All of it works on the CoasterState that coaster_reset makes,
 * so a step depends on nothing but that state, the buttons and the time passed in. During a pause
 * only the time, the pause button and the silenced volumes are dealt with.
 */
#include "minigames/coaster/step.h"

#include <utility>

#include "engine/input.h"
#include "engine/log.h"
#include "minigames/coaster/objects.h"
#include "minigames/coaster/ride.h"
#include "minigames/coaster/shooting.h"
#include "minigames/coaster/sounds.h"
#include "minigames/coaster/windows.h"
#include "sound/sound.h"

namespace {

constexpr int POINTS_PER_BLOCK = 4, SPARE_POINTS = 16;
constexpr int32_t RATTLING_SPEED = 0x4000;

void check_pause(CoasterState& state, bool held) {
    // Acts only in the step in which the button goes down, so holding it does not flip the pause
    // again.
    if (std::exchange(state.pause_held, held) || !held) return;
    state.paused = !state.paused;
    coaster_play_effect(state.sounds, COASTER_EFFECT_PAUSE);
}

void run_the_ride(CoasterState& state) {
    // The start and end objects set the fade anew in each of their steps. Cleared here first, it
    // does not linger once they are gone.
    state.fade_alpha.reset();
    coaster_windows_retire(state);
    coaster_ride_step(state);
    coaster_windows_advance(state);
    coaster_points_model(state);
    coaster_objects_update(state);
    state.sounds.ride_volume = state.speed >= RATTLING_SPEED ? SOUND_VOLUME_FULL : 0;
}

}  // namespace

CoasterState coaster_reset(const CoasterData& data, const CoasterView& view) { return {.data = &data, .view = view}; }

void coaster_step(CoasterState& state, uint32_t buttons_held, uint32_t now_ms) {
    state.now_ms = now_ms;
    if (!state.paused) coaster_input(state, buttons_held);
    check_pause(state, buttons_held & BUTTON_PAUSE);
    if (state.paused) {
        state.sounds.ride_volume = state.sounds.beam_volume = 0;
    } else {
        run_the_ride(state);
    }
    coaster_sound_volumes(state.sounds);
}

bool coaster_is_over(const CoasterState& state) {
    // With 1000 rail points the ride is over at block 247, as 988 is more than 984. The signed
    // size matters: a rail of fewer than 16 points gives a negative limit and ends the ride at
    // once.
    return state.finished || state.block_counter * POINTS_PER_BLOCK > std::ssize(state.data->rail_a) - SPARE_POINTS;
}

void coaster_skip(CoasterState& state, CoasterFault fault) {
    // In the order of CoasterFault, whose values index it.
    constexpr const char* NAMES[] = {"rails", "triangles", "paths", "models"};
    if (!state.faults_logged[size_t(fault)]) eng_log("Coaster: an index lies beyond the %s\n", NAMES[size_t(fault)]);
    state.faults_logged[size_t(fault)] = true;
}
