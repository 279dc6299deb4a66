// The field's side of a new game.
#include "field/globals.h"
#include "field/service.h"
#include "state/game_clock.h"
#include "state/played_game.h"
#include "state/save_vars.h"

void fld_game_vars_reset() {
    fld.fade.colour = {};
    played_game.movie_camera = 0;
    fld.music_lock = fld.movie_skip = 0;
    played_game.keep_music = false;
    played_game.place = {FIELD_NO_POSITION, FIELD_NO_POSITION};

    auto lock = app_clock_lock();
    save_record.play_time = save_record.countdown_time = 0;
    save_record.banks = {};
    save_record.party = {0, NO_CHARACTER, NO_CHARACTER};
    save_record.available_mask = 1;
    save_var_set(VAR_FIELD_PARTY, save_record.party);
    save_var_set(VAR_MENU_SHOWN, 0xFFFF);
    save_var_bytes(VAR_LOCATION_NAME)[0] = 0xFF;
}
