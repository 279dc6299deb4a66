// MAIN's bookkeeping between the modules.
#include "app/main_module.h"

#include "app/screen.h"
#include "app/window_callbacks.h"
#include "graphics/draw.h"
#include "platform/video/control.h"
#include "state/battle_words.h"
#include "state/field_words.h"
#include "state/location.h"
#include "state/party_battle_record.h"
#include "state/played_game.h"
#include "state/request.h"
#include "state/save_vars.h"
#include "state/world_words.h"
#include "tests/road/road.h"

namespace {

// Runs MAIN for one mode, in the midst of whatever module is active, as if a module had just left for it.
void run_main(MainMode from, MainMode to) {
    app_current_mode = from;
    app_next_mode = to;
    app_main_frame(*eng_context_get());
}

// `action` runs in a game that has come up; nothing of the game runs after it but the exit.
void at_the_title(std::function<void()> action) {
    Road road;
    road.to_title().frames(2).then(action).then([] { eng_request_quit(*eng_context_get()); });
    road.ends().play();
}

TEST(Main, ANewGameReachesTheFieldAndItsClockRuns) {
    Road road;
    road.to_title().frames(2).then([] { app_leave_module(MAIN_MODE_TITLE, MAIN_MODE_NEW_GAME, *eng_context_get()); });
    road.mode(MAIN_MODE_FIELD).check([] { return fld_current_map_id == 116 && save_var(VAR_DISC) == 1; });
    road.until([] { return save_record.play_time == 2; }).play();
}

TEST(Main, ANewGamesBattleRecordIsThatOfItsFirstMember) {
    at_the_title([] {
        save_record.party = {1, 0, 2};
        run_main(MAIN_MODE_TITLE, MAIN_MODE_NEW_GAME);
        EXPECT_EQ(party_battle_records[0].max_hp, save_record.characters[0].max_hp);
    });
}

TEST(Main, TheScreenIsClearedToBlackForTheModesViewport) {
    Road road(GRAPHICS_MODE_CENTRED);
    road.to_title().frames(2).then([] {
        EngineContext& ctx = *eng_context_get();
        gfx_set_viewport(0, 0, 8, 8, ctx);
        gfx_set_background_color({.red = 1}, ctx);
        app_clear_screen(ctx);
        EXPECT_EQ(video_front_buffer().pixels, std::vector<uint16_t>(640 * 480, 0));
        EXPECT_EQ(std::tie(ctx.viewport_x, ctx.viewport_bottom, ctx.present_enabled), std::tuple(160, 359, false));
        eng_request_quit(ctx);
    });
    road.ends().play();
}

TEST(Main, ALocationSavedOnTheWorldMapIsContinuedThere) {
    at_the_title([] {
        fld_current_map_id = 40;
        played_game.encounter = {.cursor = 7, .offset = 26};
        app_next_mode = MAIN_MODE_WORLD_MAP;
        app_location_store({-300, 200, 12, 64});
        fld_current_map_id = 0;
        played_game.encounter = {};

        run_main(MAIN_MODE_TITLE, MAIN_MODE_CONTINUE);
        EXPECT_EQ(app_next_mode, MAIN_MODE_WORLD_MAP);
        EXPECT_EQ(app_current_mode, MAIN_MODE_NONE);
        EXPECT_EQ(fld_current_map_id, 40);
        const FieldPlace& place = played_game.place;
        EXPECT_EQ(std::tuple(place.x, place.y, place.triangle, place.direction), std::tuple(-300, 200, 12, 64));
        EXPECT_EQ(std::tuple(played_game.encounter.cursor, played_game.encounter.offset), std::tuple(7, 26));

        run_main(MAIN_MODE_NONE, MAIN_MODE_WORLD_MAP);
        EXPECT_EQ(wm_entry.kind, WM_FROM_LOADED_GAME);
        wm_entry.kind = WM_FROM_FIELD;
        run_main(MAIN_MODE_BATTLE, MAIN_MODE_WORLD_MAP);
        EXPECT_EQ(std::tuple(wm_entry.kind, wm_entry.location), std::tuple(WM_FROM_BATTLE, 40));
    });
}

TEST(Main, TheSwirlCountsTheBattleAndHandsItOver) {
    at_the_title([] {
        save_var_set(VAR_BATTLES_ENTERED, 255);
        played_game.keep_music = true;  // must not keep the last battle too
        played_game.battle_options = 0x100;
        played_game.encounter.battle_state = ENCOUNTER_PREEMPTIVE;
        app_mode_request_arg = 300;
        run_main(MAIN_MODE_FIELD, MAIN_MODE_SWIRL);
        EXPECT_EQ(save_var(VAR_BATTLES_ENTERED), 256);
        EXPECT_EQ(std::tuple(btl_battle_id, btl_flags, played_game.encounter.battle_state), std::tuple(300, 0x104, 0));

        played_game.world_battle = 0xE0000000 | 77;
        run_main(MAIN_MODE_WORLD_MAP, MAIN_MODE_SWIRL);
        EXPECT_EQ(std::tuple(btl_battle_id, btl_flags), std::tuple(77, 0x106));
    });
}

TEST(Main, AReloadedFieldIsReturnedTo) {
    at_the_title([] {
        fld_request_state = REQUEST_RAISED;
        run_main(MAIN_MODE_FIELD, MAIN_MODE_FIELD_RETURN);
        EXPECT_EQ(std::tuple(app_current_mode, app_next_mode, fld_request_state),
                  std::tuple(MAIN_MODE_FIELD_RETURN, MAIN_MODE_FIELD, REQUEST_SERVED));
    });
}

TEST(Main, ANewGameAfterAGameOverHasTheDataOfANewGame) {
    at_the_title([] {
        uint32_t money = save_record.money;
        save_record.money += 1000;
        save_record.location.map_id = 200;
        played_game.encounter.danger = 500;
        app_mode_request = REQ_GAME_OVER;
        app_next_mode = MAIN_MODE_QUIT;
        app_main_begin(*eng_context_get());
        EXPECT_EQ(std::tuple(app_next_mode, app_mode_request), std::tuple(MAIN_MODE_GAME_OVER, REQ_NONE));

        run_main(MAIN_MODE_TITLE, MAIN_MODE_NEW_GAME);
        EXPECT_EQ(std::tuple(save_record.money, save_record.location.map_id), std::tuple(money, 116));
        EXPECT_EQ(played_game.encounter.danger, 0);
    });
}

TEST(Main, TheEndingGoesThroughItsMovieToTheCredits) {
    Road road;
    road.to_title().frames(2).then([] {
        app_mode_request = REQ_ENDING_MOVIE;
        app_leave_module(MAIN_MODE_FIELD, MAIN_MODE_FIELD, *eng_context_get());
    });
    road.log("Opening movie: ").log("ending2.avi\n").check([] { return !app_may_quit(*eng_context_get()); });
    road.mode(MAIN_MODE_ENDING_CREDITS).play();
}

TEST(Main, ControlDoesNotStickWhenTheFocusIsLost) {
    at_the_title([] {
        EngineContext& ctx = *eng_context_get();
        app_on_key({WM_KEYDOWN, VK_CONTROL}, ctx);
        app_on_activate(false, ctx);
        app_on_key({WM_CHAR, 'q'}, ctx);
        EXPECT_EQ(app_next_mode, MAIN_MODE_TITLE);

        app_on_key({WM_KEYDOWN, VK_CONTROL}, ctx);
        app_on_key({WM_CHAR, 'q'}, ctx);
        EXPECT_EQ(app_next_mode, MAIN_MODE_QUIT);
    });
}

}  // namespace
