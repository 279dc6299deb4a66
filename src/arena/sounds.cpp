/*
 * Sends the battle's sounds to the sound module, panned by an actor's place on the screen where
 * one is given.
 */
#include "arena/sounds.h"

#include "arena/actor.h"
#include "arena/screen.h"
#include "sound/sound.h"

namespace {

constexpr int MENU_CHANNEL = 4;
constexpr int MUSIC_FADE_STEPS = 300;

}  // namespace

int btl_actor_pan(int row) {
    const int x = (btl_actor(row).screen_position.x - btl_screen.x) / btl_pixel_scale;
    // Whole steps of 5 units make 2 of pan: 160 gives 64 and 319 gives 126. Places outside the
    // view count as its edge.
    return std::clamp(x, 0, BTL_VIEW_WIDTH - 1) / 5 * 2;
}

void btl_sfx_play_at_actor(int id, int row, int pan) {
    snd_play_effects(row == NO_ACTOR ? pan : btl_actor_pan(row), uint16_t(id));
}

void btl_sfx_play_centre(int id) { btl_sfx_play_at_actor(id, NO_ACTOR); }
void btl_sfx_play_ch4(int id) { snd_channel_play(SOUND_PAN_CENTRE, uint16_t(id), MENU_CHANNEL); }
void btl_sfx_volume_reset() { snd_channel_volume(SOUND_VOLUME_FULL, 1); }
void btl_music_fade_out() { snd_command(SOUND_MUSIC_VOLUME_TRANS, MUSIC_FADE_STEPS, 0); }

void btl_sound_end() {
    btl_sfx_volume_reset();
    snd_effects_stop();
}
