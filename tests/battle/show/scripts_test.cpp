#include <gtest/gtest.h>

#include <random>
#include <set>

#include "arena/camera/view.h"
#include "arena/fades.h"
#include "arena/overlays.h"
#include "arena/placement.h"
#include "arena/scene.h"
#include "arena/tasks.h"
#include "battle/script/commands.h"
#include "battle/show/deaths.h"
#include "state/battle_commands.h"
#include "state/battle_display.h"
#include "tests/battle/show/playhouse.h"
#include "tests/support/log.h"

namespace {

constexpr int LONG_ANIMATION = 6, SHORT_ANIMATION = 7;  // 20 and 3 frames
constexpr RowMask ONE = row_bit(FOE), BOTH = ONE | row_bit(OTHER_FOE);

BattleActor &hero = btl_actors[HERO], &foe = btl_actors[FOE], &other_foe = btl_actors[OTHER_FOE];
Playhouse* house = nullptr;

bool at(const BattleActor& actor, int x, int y, int z) { return actor.position == psx_short(x, y, z); }
bool heard(int sound) { return std::ranges::count(house->sounds, sound) == 1; }

// The script is followed by the long animation and the end. `holds` is asked after that many frames.
struct Case {
    Bytes code;
    int frames;
    bool (*holds)();
    RowMask targets = ONE;
    BattleLayout layout = LAYOUT_FACE_TO_FACE;
    int row = HERO;
};

// The foes' size is 300, and 0xF4 0x01 is a distance of 500.
const Case CASES[] = {
    // Animations, waits and ends
    {{SHORT_ANIMATION, 0xEE}, 3, [] { return hero.animation.frame == 2 && !hero.script.finished; }},
    {{SHORT_ANIMATION, 0xEE}, 4, [] { return hero.script.finished && hero.animation.number == 0; }},
    {{0xF2, 0xFF}, 1, [] { return hero.script.finished; }},
    {{0xBB, 0xEE}, 2, [] { return hero.script.finished; }},
    {{0xF4, 3, 0xF3, 0xEE}, 3, [] { return !hero.script.finished; }},
    {{0xF4, 3, 0xF3, 0xEE}, 4, [] { return hero.script.finished; }},
    {{0xC6, 2, 0xC5, 0xF3, 0xEE}, 3, [] { return hero.script.finished && btl_shared_wait == 2; }},
    {{0xF1, 0xED}, 3, [] { return hero.script.finished && at(hero, 0, 0, 1700); }},
    {{0xF7, 4, 0x9E}, 5, [] { return !hero.script.finished; }},
    {{0xF7, 4, 0x9E}, 7, [] { return hero.script.finished && heard(100 + FOE); }},
    {{0xFE, 0xC0}, 1, [] { return hero.script.index == 0 && !hero.script.finished; }},
    {{0xED, 0xC9, 0xB1, SHORT_ANIMATION, 0xC1}, 7, [] { return at(hero, 0, 0, 1700 - 516 - 3 * 258); }},
    {{0xC9, 0xE4, 0xCA}, 1, [] { return at(hero, 0, 0, 2216); }},
    {{0xCE, 0xB0, 0xCD}, 1, [] { return at(hero, 0, 0, 1958); }},
    {{0xCE, 0xB0, 0xCD}, 1, [] { return at(foe, 0, 0, -1700); }, row_bit(HERO), LAYOUT_FACE_TO_FACE, FOE},
    {{0xB3, 0xB0, 0xB2}, 1, [] { return at(hero, 0, 0, 1958); }},
    {{SHORT_ANIMATION, 0xA7, LONG_ANIMATION}, 4, [] { return hero.animation.frame == 3; }},
    {{SHORT_ANIMATION, 0xB6, LONG_ANIMATION}, 4, [] { return hero.animation.frame == 3 && btl_camera_frozen; }},
    {{0xB6, SHORT_ANIMATION, 0xAA}, 4, [] { return !btl_camera_frozen; }},
    {{0xA9, 0, LONG_ANIMATION}, 1, [] { return hero.animation.frame == 3; }},
    {{0xC7, 4, 0, 2}, 1, [] { return other_foe.script.index == 2 && other_foe.rotation.y == 0; }},

    // Places and facings
    {{0xFD, 1, 0, 0xFE, 0xFF, 3, 0}, 1, [] { return at(hero, 1, -2, 3); }},
    {{0xED, 0xFA}, 1, [] { return at(hero, 0, 0, 1700); }},
    {{0xED, 0xE3}, 1, [] { return hero.home.z == 1184; }},
    {{0xFC}, 1, [] { return hero.rotation.y % 4096 == 0 && std::abs(foe.direction) == 2048; }},
    {{0xFC}, 1, [] { return other_foe.home_facing == 2048; }, BOTH, LAYOUT_SURROUNDING},
    {{0xFC},
     1,
     [] { return other_foe.home_facing == foe.home_facing; },
     row_bit(0) | row_bit(HERO),
     LAYOUT_SURROUNDING,
     FOE},
    {{0xDF}, 1, [] { return std::abs(hero.rotation.y - (4096 - 95)) <= 1; }, BOTH},
    {{0xDF, 0xF9}, 1, [] { return hero.rotation.y == 0; }, BOTH},
    {{0x95}, 1, [] { return foe.rotation.y == 2048 && hero.rotation.y == 2048; }, ONE, LAYOUT_AMBUSH},
    {{0xB4}, 1, [] { return foe.rotation.y == 0; }, row_bit(HERO), LAYOUT_SURROUNDED, FOE},
    {{0xBA, 0, 4}, 1, [] { return hero.rotation.y == 0; }},
    {{0xE5}, 1, [] { return hero.rotation.y == 2048; }, row_bit(0), LAYOUT_SURROUNDED},
    {{0xE5}, 1, [] { return hero.rotation.y == 0; }, row_bit(HERO), LAYOUT_SURROUNDED},
    {{0x94, 100, 0, 200, 0, 4}, 9, [] { return hero.rotation.y == 100; }},
    {{0xFC, 0x9A, 0xF4, 0x01, 0x9C, 0xFF}, 1, [] { return at(hero, 0, -100, -900); }},
    {{0xFC, 0xFB, 0, 0, 0, 0}, 1, [] { return at(hero, 0, 0, -1400); }},
    {{0xBD, 0xF4, 0x01, 7, 0}, 1, [] { return at(hero, 0, 7, -900) && btl_show.scripts.facing_locked; }},
    {{0xAB, 0xF4, 0x01, 9, 9}, 1, [] { return at(hero, 0, 0, 900); }},
    {{0xED, 0xA6}, 1, [] { return at(hero, 0, 0, 1700); }},
    {{0xA0, 5}, 1, [] { return foe.ride && foe.ride->bone == 5 && foe.rotation.z == 2048 && foe.flags.no_shadow; }},
    {{0xAF, 5, 0xAE}, 1, [] { return !foe.ride && at(foe, 0, 0, -1700) && foe.rotation.y == 0; }},

    // Moves
    {{0xFC, 0xD1, 0xF4, 0x01, 9, 9, 5}, 1, [] { return at(hero, 0, 0, 1180); }},
    {{0xFC, 0xD1, 0xF4, 0x01, 9, 9, 5}, 9, [] { return at(hero, 0, 0, -900); }},
    {{0xD1, 0xF4, 0x01, 9, 9, 5}, 9, [] { return at(hero, 500, 0, -900); }, BOTH},
    {{0xFC, 0xD1, 0xF4, 0x01, 9, 9, 0}, 1, [] { return at(hero, 0, 0, -900); }},
    {{0xFC, 0x99, 3, 0xF4, 0x01, 9, 9, 5}, 4, [] { return at(hero, 0, 0, 1180); }},
    {{0xFC, 0xE9, 0xF4, 0x01, 2}, 9, [] { return at(hero, 0, 0, -900); }},
    {{0xCC, 4}, 9, [] { return at(hero, 1000, 0, -3100); }, BOTH},
    {{0xFC, 0xD0, 0xF4, 0x01, 1}, 2, [] { return at(hero, 0, -300, 660); }},
    {{0xFC, 0xD0, 0xF4, 0x01, 5}, 9, [] { return at(hero, 0, 0, -900); }},
    {{0xFC, 0xD0, 0xF4, 0x01, 200}, 2, [] { return at(hero, 0, -150, 660); }},
    {{0xFC, 0xD5, 0xF4, 0x01, 0x9C, 0xFF, 0, 0, 4, 5}, 6, [] { return at(hero, 0, -400, 1700); }},
    {{0xFC, 0xD5, 0xF4, 0x01, 0x9C, 0xFF, 0, 0, 4, 5}, 11, [] { return at(hero, 0, 0, -900); }},
    {{0xFC, 0xCF, 0xF4, 0x01, 0x0C, 0xFE, 0, 0, 4, 5}, 7, [] { return at(hero, 0, -500, -900); }},
    {{0xFC, 0xCF, 0xF4, 0x01, 0x0C, 0xFE, 0, 0, 4, 5}, 11, [] { return at(hero, 0, 0, -900); }},
    {{0xED, 0xA8, 2, 4}, 3, [] { return at(hero, 0, 0, 1184 + 129); }},
    {{0xC8, 10, 0, 0xAA, 0xFF, 6}, 9, [] { return at(hero, 60, 0, 1184); }},
    {{0xD4, 0x9C, 0xFF, 4}, 9, [] { return at(hero, 0, -100, 1700); }},
    {{0xC4, 100, 0, 3, 0xC4, 0, 0, 0}, 9, [] { return at(hero, 0, 0, 2000) && heard(389); }},
    {{0xC4, 100, 0, 3}, 9, [] { return at(hero, 0, 0, 1400); }, ONE, LAYOUT_AMBUSH},

    // Hits, effects and sounds. A hit is felt a frame after it was posted.
    {{0xF7, 2}, 4, [] { return heard(100 + FOE) && !heard(100 + OTHER_FOE) && eff_second_pool.live == 2; }, BOTH},
    {{0xBE, 2}, 4, [] { return heard(100 + FOE) && eff_second_pool.live == 0; }},
    {{0xA1, 0, 3}, 5, [] { return heard(100 + OTHER_FOE) && btl_event_hit_count == 2; }, BOTH},
    {{0xC2, 1}, 2, [] { return house->sounds.empty() && eff_second_pool.live == 2; }},
    {{0x9B}, 1, [] { return btl_show.scripts.facing_locked; }},
    {{0x9B, 0x9F}, 1, [] { return !btl_show.scripts.facing_locked; }},
    {{0xDA, 27, 0xE8, 0xEC}, 3, [] { return hero.command_kind == COMMAND_MAGIC && heard(9); }},
    {{0xDA, 27, 0xEB}, 3, [] { return house->sounds.empty(); }},
    {{0xDA, 27, 0xD6, 2}, 3, [] { return heard(9); }},
    {{0x9D, 7}, 1, [] { return eff_main_pool.live == 0; }},
    {{0xEA, 0x98, 3}, 9, [] { return eff_main_pool.live == 2; }},
    {{0xE6, 0xE0, 0xA4, 0xA5},
     1,
     [] {
         return house->sounds == std::vector{13, 36, 496, 489};
     }},
    {{0xD8, 2, 0x2C, 0x01, 0xA3, 9, 0x9C}, 2, [] { return house->sounds.empty(); }},
    {{0xD8, 2, 0x2C, 0x01}, 3, [] { return heard(300); }},
    {{0x91, 5, 0xD7, 5, 0, 0xF0, 0xB5, 0, 0, 0, 0, 0, 0, 5, 0, 1, 0, 1}, 1, [] { return eff_second_pool.live == 5; }},
    {{0xCB, 0xFF, 9, 0, 1, 1, 1, 4, 3}, 1, [] { return eff_second_pool.live > 0; }},
    {{0x93}, 2, [] { return btl_blackout_level == 16; }},
    {{0xDC, 1, 9, 0, 0xDC, 4, 9, 0},
     1,
     [] {
         return hero.weapon_offsets == std::array{0, 9, 0, 0};
     }},
    {{0x96, 5, 1, 0xAD, 0, 0, 0, 5, 1, 0xDB, 0, 0, 5, 1, 0xDD, 5, 1, 0xDE, 5, 1},
     1,
     [] { return eff_second_pool.live == 5; }},
    {{0xB9, 7, 0xBC, 2}, 1, [] { return bcam_intro_id == 7 && bcam_selector == CAMERA_INTRO && bcam_placement == 2; }},
    {{0x8E, 0x8F, 0x8E, 0x92}, 1, [] { return !btl_show.scripts.cursor_hidden && btl_show.scripts.menu_suppressed; }},
    {{0xBF, 0, 1, 0xBF, 255, 0}, 1, [] { return btl_hold_flag; }},

    // Looks
    {{0xE7, 0}, 1, [] { return hero.flags.hidden; }},
    {{0xB8}, 1, [] { return foe.flags.hidden && !foe.flags.on_field; }, row_bit(HERO), LAYOUT_FACE_TO_FACE, FOE},
    {{0xE2}, 17, [] { return hero.flags.hidden; }},
    {{0xE7, 0, 0xE1}, 17, [] { return !hero.flags.hidden && !hero.flags.blended; }},
    {{0x97, 2, 0}, 1, [] { return hero.axis_scale.y == 4096 - 256 && house->sounds.empty(); }},
    {{0xB7}, 1, [] { return btl_deaths_running() && heard(22); }},
    {{0xF6}, 1, [] { return !btl_deaths_running(); }},
    {{0xC3}, 1, [] { return hero.script.finished && hero.tint.r == 0 && hero.pose_offset->height == -100; }},
    {{0xF8, 0, 0x90, 0, 0, 0}, 1, [] { return hero.blend_list.generation == 1; }},
    {{0xF5, 1}, 1, [] { return foe.model == other_foe.model; }, row_bit(HERO), LAYOUT_FACE_TO_FACE, FOE},
    {{0xAC, 10, 0xA2, 1}, 1, [] { return hero.model_number == 7 && hero.requests.fade_in && heard(729); }},
};

void start(const Case& test) {
    btl_formation_read();
    house->reset();
    btl_layout = test.layout;
    hero.size = foe.size = other_foe.size = 300;
    house->give_animation(test.row, LONG_ANIMATION, 20);
    house->give_animation(test.row, SHORT_ANIMATION, 3);
    Bytes code = test.code;
    code.insert(code.end(), {LONG_ANIMATION, 0xEE});
    house->give_script(test.row, OWN_SCRIPT, code);
    house->list({.actor = test.row, .kind = RESULT_ACTION}, test.targets);
}

TEST(BattleScripts, EachCommandDoesItsWork) {
    Playhouse playhouse;
    house = &playhouse;
    std::set<int> used;
    for (const Case& test : CASES) {
        start(test);
        playhouse.frames(test.frames);
        EXPECT_TRUE(test.holds()) << testing::PrintToString(std::vector<int>(test.code.begin(), test.code.end()))
                                  << " after " << test.frames << ": hero at " << hero.position.x << " "
                                  << hero.position.y << " " << hero.position.z << ", yaw " << hero.rotation.y;
        for (size_t at = 0; at < test.code.size(); at++) {
            used.insert(test.code[at]);
            if (const ScriptCommand* command = bas_command(test.code[at]))
                for (char operand : command->operands) at += operand == 'w' ? 2 : 1;
        }
    }
    for (int code = 0; code < 256; code++) EXPECT_TRUE(!bas_command(code) || used.contains(code)) << code;
}

TEST(BattleScripts, AColourThatALesserFoePaintsOnTheGreatOneStays) {
    constexpr int PAINTER = 6, ENTRY = 3;
    Playhouse playhouse({.foes = {{0, 0}, {1, 1000}, {2, -1000}}});
    playhouse.give_script(PAINTER, OWN_SCRIPT, {0x90, ENTRY, 0x1F, 0x00, 0xEE});
    playhouse.list({.actor = PAINTER, .kind = RESULT_ACTION});
    for (int frame = 0; frame < 3; frame++) playhouse.drawn_frame(true);
    const Palette* palette = nullptr;
    const auto take_first = [&](Drawable& drawable) {
        for (const RenderState& state : drawable.states)
            if (state.texture && !palette) palette = state.texture->palette.get();
    };
    anm_model_for_each_drawable(take_first, foe.model->skeleton.get());
    ASSERT_TRUE(palette);
    EXPECT_EQ(palette->colours[ENTRY], 0xFFF80000);
}

TEST(BattleScripts, OnlyTheIdleScriptFollowsTheSpeed) {
    Playhouse playhouse;
    playhouse.give_animation(HERO, 0, 30);
    for (auto [speed, frame] :
         {std::pair{IdleSpeed::Normal, 7}, {IdleSpeed::Double, 15}, {IdleSpeed::Half, 3}, {IdleSpeed::Frozen, 0}}) {
        playhouse.reset();
        hero.look = {.speed = speed, .frozen = true};
        playhouse.frames(8);
        EXPECT_EQ(hero.animation.frame, frame);
    }
    playhouse.give_script(HERO, OWN_SCRIPT, {0, 0xEE});
    playhouse.list({.actor = HERO, .kind = RESULT_ACTION});
    playhouse.frames(8);
    EXPECT_EQ(hero.animation.frame, 7);
}

TEST(BattleScripts, ABlendListSetsItsOffsetsInTurnUntilANewerOneStarts) {
    Playhouse playhouse;
    ModelData& data = hero.model->data;
    data.blend_list_offsets[1] = data.block.size();
    data.block.insert(data.block.end(), {0xFD, 1, 2, 1, 0xFD, 3, 4, 0, 0xFE});
    playhouse.give_script(HERO, OWN_SCRIPT, {0xF8, 1, 0xF4, 5, 0xF3, 0xF8, 7, 0xEE});
    playhouse.list({.actor = HERO, .kind = RESULT_ACTION});
    for (int u : {1, 1, 3, 1, 1, 1, 1}) {
        playhouse.frame();
        EXPECT_EQ(hero.blend_list.u, u);
    }
}

TEST(BattleScripts, ABrokenScriptIsLoggedOnceAndFinishes) {
    Playhouse playhouse;
    const Bytes BROKEN[] = {{0xF2}, {0xFD, 1}, {0xC1}, {0xC9, 0xD8, 9, 1, 0, 0xC1}};
    for (const Bytes& code : BROKEN) {
        playhouse.reset();
        LogCapture log;
        playhouse.give_script(HERO, OWN_SCRIPT, code);
        for (int twice = 0; twice < 2; twice++) {
            playhouse.list({.actor = HERO, .kind = RESULT_ACTION}, ONE);
            EXPECT_EQ(playhouse.play_list(), 2);
        }
        EXPECT_EQ(log.text(), "[BATTLE] Script 20 of row 1 is missing or damaged\n");
    }
    playhouse.list({.actor = HERO, .kind = RESULT_ACTION, .script = 200}, ONE);
    EXPECT_EQ(playhouse.play_list(), 2);
    eff_battle_scene->models[HERO].reset();
    playhouse.list({.actor = HERO, .kind = RESULT_ACTION, .script = 56}, ONE);
    EXPECT_EQ(playhouse.play_list(), 2);
}

TEST(BattleScripts, RandomBytesComeThroughEveryFrame) {
    Playhouse playhouse;
    std::mt19937 random(5);
    for (int round = 0; round < 400; round++) {
        playhouse.reset();
        const int row = round % 2 ? HERO : OTHER_FOE;
        Bytes code(60);
        for (uint8_t& byte : code) byte = random() % 3 ? 0x8E + random() % 0x72 : random() % 12;
        playhouse.give_script(row, OWN_SCRIPT, code);
        btl_layout = BattleLayout(random() % LAYOUT_COUNT);
        playhouse.list({.actor = row, .kind = RESULT_ACTION}, random() & (MEMBER_ROWS | BOTH));
        playhouse.frames(30);
    }
}

void expect_to_end_at_home(int row, int index, RowMask targets, Playhouse& playhouse) {
    playhouse.reset();
    LogCapture log;
    const BattleActor& actor = btl_actors[row];
    const PsxSVector home = actor.home;
    SCOPED_TRACE(testing::Message() << "model " << actor.model_number << " in row " << row << ", script " << index);
    playhouse.list({.actor = row, .kind = RESULT_ACTION, .script = index}, targets);
    playhouse.frame();
    for (int frame = 0; frame < 400 && !actor.script.finished; frame++) playhouse.frame();
    EXPECT_TRUE(actor.script.finished && actor.script.index == 0 && actor.position == home);
    EXPECT_EQ(log.text(), "");
}

TEST(BattleScripts, TheSamplesActionsAndReactionsEndAtHome) {
    Playhouse playhouse;
    const std::pair<int, int> MEMBERS_SCRIPTS[] = {{5, 10}, {15, 16}, {18, 18}, {20, 48}, {52, 56}, {58, 59}};
    constexpr int FIRST_LIMIT_SCRIPT = 60, CHAINS_HER_LIMITS = 2;  // she stays at her target for the next strike
    for (int character = 0; character < 9; character++) {
        playhouse.field.load({.party = {NO_MEMBER, character, NO_MEMBER}, .foes = {{character % 5, 0}, {0, 1000}}});
        for (RowMask targets : {ONE, BOTH})
            for (auto [first, last] : MEMBERS_SCRIPTS)
                for (int index = first; index <= last; index++) expect_to_end_at_home(HERO, index, targets, playhouse);
        if (character != CHAINS_HER_LIMITS)
            for (RowMask targets : {ONE, BOTH}) expect_to_end_at_home(HERO, FIRST_LIMIT_SCRIPT, targets, playhouse);
        for (int index : {1, 2, 3, 4, 6}) expect_to_end_at_home(FOE, index, row_bit(HERO), playhouse);
    }
}

}  // namespace
