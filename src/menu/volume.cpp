// The player's two volumes.
#include "menu/service.h"
#include "sound/midi.h"
#include "sound/sound.h"

void menu_sound_volume_set(int music, int effects) {
    snd_set_music_master(music);
    midi_set_master_volume(music);
    snd_set_effects_master(effects);
}
