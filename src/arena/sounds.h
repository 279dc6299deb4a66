// The battle's ways to play a sound. A pan runs from 0 (left) to 127; of an id only the low 16 bits count.
#pragma once

#include "sound/sound.h"
#include "state/battle_rows.h"

int btl_actor_pan(int row);  // by where the actor stands in the view

void btl_sfx_play_at_actor(int id, int row, int pan = SOUND_PAN_CENTRE);  // `pan` counts only with NO_ACTOR
void btl_sfx_play_centre(int id);
void btl_sfx_play_ch4(int id);  // the battle menu's channel
void btl_sfx_volume_reset();
void btl_music_fade_out();
void btl_sound_end();
