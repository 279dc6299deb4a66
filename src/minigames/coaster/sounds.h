// The ride's music, and its effects: single ones on channels 1 and 2, the wheels on 3, the beam on 4.
#pragma once

#include "minigames/coaster/state.h"

enum CoasterEffect {
    COASTER_EFFECT_JUMP = 10,
    COASTER_EFFECT_PAUSE = 59,
    COASTER_EFFECT_BURST = 142,
    COASTER_EFFECT_ROCKET = 152
};

void coaster_effects_load();
void coaster_effects_unload();

void coaster_sound_start();
void coaster_sound_fade_out();
void coaster_sound_stop();

void coaster_play_effect(CoasterSounds& sounds, int effect);
void coaster_beam_sound(CoasterSounds& sounds, int charge);  // 0 stops it
void coaster_sound_volumes(const CoasterSounds& sounds);
