// Opcodes for music and sound effects. Scripts name music by the map's own music blocks.
#include "sound/sound.h"

#include "field/script/ops/op.h"
#include "sound/midi.h"
#include "state/field_words.h"
#include "state/played_game.h"

namespace {

// These two pieces are started from elsewhere.
bool music_is_left_out(int music) { return fld_current_map_id == 116 || (fld_current_map_id == 778 && music == 10); }

Turn play_music(int block, int command, int a2 = 0, int a3 = 0) {
    std::optional<int> music = fld_music_of_block(block);
    if (fld.music_lock || !music) return next();
    fld.field_music = played_game.room_music = *music;
    if (!music_is_left_out(*music)) snd_command(command, *music, a2, a3);
    return next();
}

}  // namespace

Turn fop_music(int command) { return play_music(arg(0), command); }

// The music block stands in the first bank byte's place.
Turn fop_music_command() { return play_music(bank_id(1) << 4 | bank_id(2), arg(0), signed_arg(1), signed_arg(2)); }

Turn fop_battle_music() {
    int32_t& music = played_game.battle_music;
    music = fld.music_lock ? 0 : fld_music_of_block(arg(0)).value_or(music);
    return next();
}

Turn fop_field_music() {
    if (fld.music_lock) {
        fld.field_music = 0;
    } else if (std::optional<int> music = fld_music_of_block(arg(0))) {
        fld.field_music = played_game.room_music = *music;
    }
    return next();
}

Turn fop_music_playing() {
    store(0, snd_wave_music_is_playing() || midi_is_playing());
    return next();
}

Turn fop_store_zeros() {
    store(0, 0);
    store(1, 0);
    return next();
}

Turn fop_sound() {
    snd_command(SOUND_EFFECT_PLAY_1, arg(1), signed_arg(0));
    return next();
}

Turn fop_sound_command() {
    snd_command(arg(0), number_arg(1), signed_arg(2), signed_arg(3), signed_arg(4), signed_arg(5));
    return next();
}
