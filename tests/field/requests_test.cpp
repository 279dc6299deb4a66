// The field module with the rest of the game played by the test: every request from the script that raises it to the
// script's next instruction, and the ways from one map to the next.
#include "engine/input.h"
#include "field/people/model_fx/player.h"
#include "field/request.h"
#include "field/script/script.h"
#include "field/script/variables.h"
#include "field/service.h"
#include "platform/devices.h"
#include "sound/sound.h"
#include "state/field_words.h"
#include "state/modes.h"
#include "state/party_battle_record.h"
#include "state/played_game.h"
#include "state/save_vars.h"
#include "tests/field/archive_fixture.h"
#include "tests/support/fake_movie.h"
#include "tests/support/rooms.h"
#include "tests/support/screen.h"

namespace {

using namespace sample;

constexpr int HOME = 100, AWAY = 65, WORLD = 64, OPENING = 116;
constexpr uint8_t MENU_KEY = 0x1E;
constexpr sample::Operand STARTS = saved(2, 0x20), FINISHES = saved(2, 0x21), INTERRUPTIONS = saved(2, 0x22);
constexpr int INTERRUPTING_SCRIPT = 3;

int value_of(sample::Operand variable) { return fld_var_get8(variable.bank, variable.value); }

struct Requests : testing::Test {
    TestScreen screen{{.mode = GRAPHICS_MODE_LOW}};
    FakeMovies movies;
    std::vector<MainMode> served;  // the modes that the field asked for, but for the menu button's
    int button_menus = 0;
    bool game_ended = false;

    Requests() {
        input_start(screen.ctx);
        input_bind(0, BUTTON_MENU, MENU_KEY);
        fld_display_setup(false, GRAPHICS_MODE_LOW);
    }
    ~Requests() {
        fld_quit(screen.ctx);
        fld_shutdown();
        input_stop();
    }

    // `script` runs once, also when its map starts again; `beside` belongs to a second entity.
    void start(const Script& script, const Script& beside = {}, int map = HOME) {
        ScriptEntity entity = {.start = Script().inc_u8_sat(STARTS),
                               .base = Script().if_u8(STARTS, EQUALS, 1, Script(script).inc_u8_sat(FINISHES)),
                               .scripts = {{INTERRUPTING_SCRIPT, Script().wait(25).inc_u8_sat(INTERRUPTIONS)}}};
        sample::Bytes room = encode_field(bare_room({.entities = {entity, {.base = beside}}}));
        open_archive(screen.folder, LGP_FIELD_MAPS, field_archive({{map, room}, {AWAY, room}}));
        fld_setup("", screen.ctx);
        save_record.banks = {};
        save_var_set(VAR_DISC, 3);
        served.clear();
        button_menus = 0;
        game_ended = false;
        fld_current_map_id = map;
        come_back_from(MAIN_MODE_NONE);
    }

    void come_back_from(MainMode mode) {
        screen.ctx.module_switch_pending = false;
        app_current_mode = mode;
        app_next_mode = MAIN_MODE_FIELD;
        fld_begin(screen.ctx);
    }

    void play_other_module() {
        MainMode mode = app_next_mode;
        bool by_button = app_mode_request == REQ_MAIN_MENU && app_mode_request_arg == 0;
        if (by_button) {
            button_menus++;
            keyboard_feed(MENU_KEY, false);
        } else {
            served.push_back(mode);
        }
        if (mode == MAIN_MODE_MENU) fld_request_state = REQUEST_SERVED;
        if (app_mode_request == REQ_MAIN_MENU) app_mode_request = REQ_NONE;
        if (mode == MAIN_MODE_WORLD_MAP) fld_current_map_id = played_game.previous_map;
        game_ended = mode == MAIN_MODE_QUIT || mode == MAIN_MODE_ENDING_MOVIE;
        if (!game_ended) come_back_from(mode == MAIN_MODE_SWIRL ? MAIN_MODE_BATTLE : mode);
    }

    void run(int frames) {
        for (; frames > 0 && !game_ended; frames--) {
            fld_frame(screen.ctx);
            if (app_next_mode == MAIN_MODE_FIELD_MENU_OP) served.push_back(app_next_mode);
            if (screen.ctx.module_switch_pending) play_other_module();
        }
    }
};

enum After { GOES_ON, STARTS_AFRESH, NEVER_ENDS };

struct Row {
    Script script;
    std::optional<MainMode> mode;
    After after = GOES_ON;
    int map = HOME;
};

std::vector<Row> request_rows() {
    std::vector<Row> rows = {
        {Script().map_change(AWAY, 0, 0, 0, 0), {}, STARTS_AFRESH, AWAY},
        {Script().map_change(WORLD, 0, 0, 0, 0), MAIN_MODE_WORLD_MAP, STARTS_AFRESH},
        {Script().battle(7), MAIN_MODE_SWIRL},
        {Script().movie_set(5), {}},
        {Script().movie_play(), {}},
        {Script().menu(REQ_MOVIE_CLOSE, 0), {}},
        {Script().menu(REQ_ENDING, 0), MAIN_MODE_ENDING_MOVIE, NEVER_ENDS},
        {Script().raw({0xFF}), MAIN_MODE_QUIT, NEVER_ENDS},
        {Script().raw({0x21, 1}), MAIN_MODE_MENU},  // a tutorial, on a map that has none
        {Script().menu(REQ_FIELD_RELOAD, 0), MAIN_MODE_FIELD_RETURN},
        {Script().minigame(6, HOME), MAIN_MODE_SNOWBOARD_ALT},
        {Script().minigame(6, AWAY), MAIN_MODE_SNOWBOARD_ALT, STARTS_AFRESH, AWAY},
        {Script().minigame(7, AWAY), MAIN_MODE_FIELD, STARTS_AFRESH, AWAY},
    };
    for (int type = 0; type < 6; type++)
        rows.push_back({Script().minigame(type, HOME), MainMode(MAIN_MODE_BIKE + type), STARTS_AFRESH});
    for (int code : {6, 7, 8, 9, 14, 18, 19}) rows.push_back({Script().menu(code, 2), MAIN_MODE_MENU});
    for (int code : {15, 16, 17, 21, 22, 23, 24}) rows.push_back({Script().menu(code, 2), MAIN_MODE_FIELD_MENU_OP});
    for (int code : {10, 11}) rows.push_back({Script().menu(code, 0), {}, NEVER_ENDS});
    return rows;
}

enum Trouble { NO_TROUBLE, ENTITY_INTERRUPTED, MENU_BUTTON_HELD };

struct EveryRequest : Requests, testing::WithParamInterface<Trouble> {};

TEST_P(EveryRequest, IsServedAndFinishedOnce) {
    for (const Row& row : request_rows()) {
        SCOPED_TRACE(testing::PrintToString(row.script.code.bytes));
        start(row.script);
        keyboard_feed(MENU_KEY, GetParam() == MENU_BUTTON_HELD);
        run(1);
        bool interrupted = GetParam() == ENTITY_INTERRUPTED && row.after == GOES_ON;
        if (interrupted) fld_script_request(0, 1, INTERRUPTING_SCRIPT);
        run(60);

        EXPECT_EQ(served, row.mode ? std::vector{*row.mode} : std::vector<MainMode>{});
        EXPECT_EQ(std::tuple(value_of(STARTS), value_of(FINISHES), value_of(INTERRUPTIONS), fld_current_map_id),
                  std::tuple(row.after == STARTS_AFRESH ? 2 : 1, row.after == GOES_ON, interrupted, row.map));
        EXPECT_EQ(button_menus, GetParam() == MENU_BUTTON_HELD && !game_ended);
        EXPECT_EQ(fld_request_pending(), row.after == NEVER_ENDS);
        EXPECT_EQ(app_transition_code, 0);
    }
}

INSTANTIATE_TEST_SUITE_P(Field, EveryRequest, testing::Values(NO_TROUBLE, ENTITY_INTERRUPTED, MENU_BUTTON_HELD));

TEST_F(Requests, TwoScriptsTakeTurns) {
    start(Script().battle(1), Script().menu(REQ_SHOP, 1).battle(2).inc_u8_sat(FINISHES));
    run(40);
    EXPECT_EQ(served, (std::vector{MAIN_MODE_SWIRL, MAIN_MODE_MENU, MAIN_MODE_SWIRL}));
    EXPECT_EQ(value_of(FINISHES), 2);
}

TEST_F(Requests, AServiceStoresThePlaceAndRenewsTheDerivedRecords) {
    save_record.party = {0, NO_CHARACTER, NO_CHARACTER};
    save_record.characters[0].hp = 7;
    start(Script().menu(REQ_LEVELS_TO_VARS, 0));
    run(2);
    EXPECT_EQ(std::tuple(save_record.location.map_id, party_battle_records[0].hp), std::tuple(HOME, 7));
}

TEST_F(Requests, TheMenuButtonWaitsForTheLockAndForAMovie) {
    movies.frames = 10;
    start(Script().menu_lock(true).movie_set(5).movie_play(), Script().wait(5).menu_lock(false));
    keyboard_feed(MENU_KEY, true);
    run(11);
    EXPECT_EQ(std::tuple(app_mode_request, app_next_mode), std::tuple(REQ_MOVIE_PLAY, MAIN_MODE_FIELD));
    run(25);
    EXPECT_EQ(std::tuple(button_menus, value_of(FINISHES)), std::tuple(1, 1));
}

// Where a new game begins, such a movie would have brought the music.
TEST_F(Requests, WhoWaitsForAMoviesFrameGoesOnWhenItIsNotShown) {
    constexpr int MUSIC = 2;
    constexpr sample::Operand FRAME = wide(temp(0));
    const Script skip = Script().raw({0x0F, 0xFC, 1}), play = Script().movie_set(5).movie_play();
    const Script watch = Script().loop(
        Script().raw({0xFA, FRAME.bank, FRAME.value}).if_u16(FRAME, EQUALS, 12, Script().set_u8(FINISHES, 9)));
    const struct {
        const char* what;
        Script script;
        bool can_open;
        int music;
    } cases[] = {
        {"shown", play, true, FIELD_NO_MUSIC},
        {"skipped", Script(skip).then(play), true, FIELD_NO_MUSIC},
        {"unknown", Script().movie_set(70).movie_play(), true, MUSIC},
        {"damaged", play, false, MUSIC},
    };
    movies.frames = 20;
    for (const auto& row : cases) {
        for (auto [before, beside] : {std::pair{Script().wait(5), watch}, {Script(), Script().wait(5).then(watch)}}) {
            SCOPED_TRACE(row.what);
            if (!row.can_open) movie_set_opener([](const std::string&) { return nullptr; });
            start(Script(before).then(row.script).wait(100), beside, OPENING);
            run(40);
            EXPECT_EQ(std::tuple(value_of(FINISHES), fld.field_music), std::tuple(9, row.music));
            fld.field_music = FIELD_NO_MUSIC;
            run(10);
            EXPECT_EQ(fld.field_music, FIELD_NO_MUSIC) << "it begins once";
        }
    }
}

TEST_F(Requests, AMapIsLeftAfterItsFadeOrAtOnceUnderAnother) {
    const Script change = Script().map_change(AWAY, -70, 20, 8, 192);
    start(Script().fade_wait().then(change));
    run(16 + 34);
    EXPECT_EQ(std::tuple(fld_current_map_id, app_transition_code), std::tuple(HOME, 1));
    run(1);
    EXPECT_EQ(std::tuple(fld_current_map_id, played_game.previous_map), std::tuple(AWAY, HOME));
    FieldPlace place = fld_player_place();
    EXPECT_EQ(std::tuple(place.x, place.y, place.triangle, place.direction), std::tuple(-70, 20, 8, 192));
    fld_player().position.x--;
    EXPECT_EQ(fld_player_place().x, -71);

    start(Script().fade_wait().then(change), Script().wait(25).fade(BRIGHTEN_OUT, 255, 255, 255, 1, 0));
    run(26);
    EXPECT_EQ(std::tuple(fld_current_map_id, app_transition_code), std::tuple(AWAY, 0));
    EXPECT_EQ(screen.picture().at(100, 100), 0xFFFF);
}

TEST_F(Requests, AGameOverCutsTheLeavingFadeShort) {
    start(Script().fade_wait().map_change(AWAY, 0, 0, 0, 0), Script().wait(25).raw({0xFF}));
    run(24);
    ASSERT_EQ(app_transition_code, 1);
    run(5);
    EXPECT_EQ(std::tuple(game_ended, fld_current_map_id, app_transition_code), std::tuple(true, HOME, 0));
}

TEST_F(Requests, TheReturnFromTheMenuRestartsGlowsAndLoadsAMapThatIsGone) {
    start(Script().wait(5));
    run(1);
    fent_effects[0].glow.emplace();
    fld_quit(screen.ctx);
    come_back_from(MAIN_MODE_MENU);
    EXPECT_FALSE(fent_effects[0].glow);
    run(10);
    EXPECT_EQ(std::tuple(game_ended, value_of(STARTS), value_of(FINISHES)), std::tuple(false, 1, 1));
}

TEST_F(Requests, AnExitUnderALoopingMovieClosesIt) {
    movies.frames = 100;
    start(Script().movie_set(21).movie_play());
    run(20);
    ASSERT_TRUE(fld.movie_active);
    fld_request_raise(REQ_MAP_JUMP, AWAY);
    run(1);
    int frame = fld.movie_frame;
    run(1);
    EXPECT_NE(fld.movie_frame, frame);  // it plays on under the fade
    run(40);
    EXPECT_EQ(std::tuple(fld_current_map_id, value_of(STARTS), value_of(FINISHES)), std::tuple(AWAY, 2, 0));
    EXPECT_FALSE(movie_is_open());
}

TEST_F(Requests, ARandomBattleKeepsTheFileAndBringsTheMusicBack) {
    start(Script().wait(100));
    run(1);
    std::vector<SoundRequest> sounds;
    snd_command_listen([&](const SoundRequest& sound) { sounds.push_back(sound); });
    lgp_close(LGP_FIELD_MAPS);
    played_game.room_music = 12;
    fld_player().position = {-4097, 8191};
    played_game.encounter = {.step_phase = 32, .danger = 900, .random_battle = true};
    fld_request_raise(REQ_BATTLE, 4);
    run(5);
    snd_command_listen(nullptr);

    EXPECT_EQ(served, std::vector{MAIN_MODE_SWIRL});
    EXPECT_EQ(sounds, (std::vector<SoundRequest>{{SOUND_MUSIC_CROSSFADE, {12, 4}}}));
    EXPECT_EQ(std::tuple(played_game.place.x, played_game.place.y), std::tuple(-1, 1));
    EXPECT_EQ(
        std::tuple(played_game.encounter.step_phase, played_game.encounter.danger, played_game.encounter.random_battle),
        std::tuple(0, 0, false));
    EXPECT_EQ(value_of(STARTS), 1);
}

TEST_F(Requests, AnExtraFrameAfterALateOneMayLeaveTheField) {
    for (auto [script, map] : {std::pair{Script().battle(1), HOME}, {Script().map_change(AWAY, 0, 0, 0, 0), AWAY}}) {
        start(Script().wait(2).then(script));
        clock_sleep_ms(40);
        run(2);
        EXPECT_EQ(std::tuple(fld_current_map_id, served.size()), std::tuple(map, map == HOME));
    }
}

}  // namespace
