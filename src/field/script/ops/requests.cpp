// Opcodes that hand the game to something else and wait for it: another map, a battle, a menu, a movie.
#include "field/request.h"
#include "field/script/ops/op.h"
#include "field/tutorial.h"
#include "state/battle_words.h"
#include "state/field_words.h"
#include "state/played_game.h"
#include "ui/dialogue.h"

namespace {

using enum RequestProgress;

constexpr int MAP_REPLACED = 787, MAP_REPLACEMENT = 345;
constexpr int MAP_WITH_ONE_TUTORIAL = 154;
constexpr int MENU_WITH_TUTORIAL = 1;

void take_place_on_next_map() {
    played_game.place = {static_cast<int16_t>(arg(1)), static_cast<int16_t>(arg(2)), static_cast<int16_t>(arg(3)),
                         static_cast<uint8_t>(arg(4))};
}

}  // namespace

Turn fop_map_change() {
    auto progress = fld_request_wait(REQ_MAP_JUMP, arg(0) == MAP_REPLACED ? MAP_REPLACEMENT : arg(0));
    if (progress == Raised) take_place_on_next_map();
    return next_when(progress == Served);
}

Turn fop_minigame() {
    auto progress = fld_request_wait(REQ_MINIGAME, arg(0));
    if (progress == Raised) {
        take_place_on_next_map();
        fld.bg_group_state[0] = arg(5);
    }
    return next_when(progress == Served);
}

// It waits for no other request: a map change or a looping movie must not let the game go on.
Turn fop_game_over() {
    fld_request_raise(REQ_GAME_OVER, app_mode_request_arg);
    return again();
}

Turn fop_battle() {
    auto progress = fld_request_wait(REQ_BATTLE, arg(0));
    if (progress == Raised) {
        msgwin_close_all();
        fld.windows_reset_pending = true;
    }
    return next_when(progress == Served);
}

Turn fop_battle_options() {
    played_game.battle_options = arg(0);
    played_game.battle_no_game_over = arg(1);
    return next();
}

Turn fop_battle_result() {
    store(0, btl_flags);
    return next();
}

Turn fop_tutorial() {
    auto progress = fld_request_wait(REQ_MAIN_MENU, MENU_WITH_TUTORIAL);
    if (progress == Raised) {
        fld.windows_reset_pending = true;
        fld_tutorial_choose(fld_current_map_id == MAP_WITH_ONE_TUTORIAL ? 0 : arg(0) - 1);
    }
    return next_when(progress == Served);
}

Turn fop_menu() {
    int code = arg(0), argument = arg(1);
    auto progress = fld_request_wait(code, argument);
    if (progress == Waiting && code == REQ_MOVIE_CLOSE && app_mode_request == REQ_MOVIE_PLAY) {
        // A looping movie holds its request for as long as it plays. The windows over it stay open.
        fld_request_finish();
        fld_request_wait(code, app_mode_request_arg);
    }
    if (progress != Raised) return next_when(progress == Served);

    fld.windows_reset_pending = true;
    if (code != REQ_MAIN_MENU || argument != 0) return again();
    fld_request_forget(fld.current_entity, this_entity().level);  // nobody waits for the plain main menu
    return rest();
}

Turn fop_movie_set() { return next_when(fld.movie_skip || fld_request_wait(REQ_MOVIE_OPEN, arg(0)) == Served); }

Turn fop_movie_play() {
    fld.pointer_off = 1;
    fld.movie_fake_frame = 0;
    if (fld.movie_skip) return next();
    bool served = fld_request_wait(REQ_MOVIE_PLAY, app_mode_request_arg) == Served;
    return next_when(served || app_mode_request == REQ_MOVIE_CLOSE);
}

Turn fop_movie_frame() {
    store(0, fld.movie_skip || fld.movie_unseen ? fld.movie_fake_frame++ : fld.movie_frame);
    return next();
}
