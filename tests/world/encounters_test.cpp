#include "world/encounters.h"

#include "sample/formats/world_tables.h"
#include "sound/sound.h"
#include "state/battle_words.h"
#include "state/played_game.h"
#include "tests/world/stage.h"
#include "world/camera.h"
#include "world/files.h"
#include "world/mode.h"
#include "world/music.h"
#include "world/random.h"
#include "world/saved_state.h"

namespace {

TEST(Random, ASeedGivesItsBytesAlsoAfterTheFirstMix) {
    wm_random_seed(12345);
    std::vector<int> bytes(523);
    std::ranges::generate(bytes, wm_random);
    bytes.erase(bytes.begin() + 4, bytes.end() - 3);
    EXPECT_EQ(bytes, (std::vector{115, 215, 243, 97, 21, 188, 95}));
}

// Seed 0 gives 155, 6, 70, 101, 137, 182, 223.
TEST(Encounters, TheRollTakesItsBytesInOrder) {
    struct Case {
        sample::WorldEncounterSet set = {128, true, {{1, 32}, {2, 16}, {3, 15}}};
        TerrainWord ground = {.region = 2};
        int place = 0, model = 0;
    };
    constexpr uint32_t NONE = 0, FIRST = WM_BATTLE_PREEMPTIVE, IN_FIELD = WM_BATTLE_ENDS_IN_FIELD;
#define WITH(...) []([[maybe_unused]] Case& c) { __VA_ARGS__; }
#define LURED c.set.lure = {{20, 10}, {21, 10}}, c.ground.lure = true, btl_party_rates.special = 16
#define BY_LEVEL save_var_set(VAR_WORLD_MAP_FLAGS, 1), save_record.characters[0].level = 7, c.place = 2
    const std::pair<void (*)(Case&), uint32_t> cases[] = {
        {WITH(), 2},
        {WITH(wm_encounters.last_battle = 2), 3},
        {WITH(wm_encounters.accumulator = 156 * 256 - 129), NONE},
        {WITH(wm_encounters.accumulator = 156 * 256 - 128), 2},
        {WITH(wm_encounters.accumulator = 156 * 256 - 272, btl_party_rates.encounter = 17), 2},
        {WITH(wm_encounters.accumulator = 8000, c.set.divisor = 0), 2},
        {WITH(btl_party_rates.encounter = 0), NONE},
        {WITH(c.set.on = false), NONE},
        {WITH(c.ground.type = 9), NONE},
        {WITH(c.ground.type = 16), 2},
        {WITH(c.ground = {24, 0, 4}, c.place = 2), 2},
        {WITH(c.set.normal = {{1, 32}}), NONE},
        {WITH(btl_party_rates.preemptive = 36), 1 | FIRST},
        {WITH(c.set.first_extra = {{9, 1}, {10, 25}}), 10},
        {WITH(c.set.first_extra = {{10, 26}}, btl_party_rates.preemptive = 0x90), 2},
        {WITH(c.set.second_extra = {11, 35}), 2},
        {WITH(c.set.second_extra = {11, 35}, save_record.party[2] = 4), 11},
        {WITH(c.set.third_extra = {12, 35}), 12},
        {WITH(LURED, c.model = 6), 2},
        {WITH(BY_LEVEL, c.ground.type = 1), 200 | IN_FIELD},
        {WITH(BY_LEVEL, c.ground = {25, 0, 5}), 201 | IN_FIELD},
        {WITH(c.ground.type = 1, c.place = 2), 2},
        {WITH(LURED, btl_party_rates.preemptive = 60), 21 | FIRST},
    };
    for (const auto& row : cases) {
        save_record = {.party = {0, NO_CHARACTER, NO_CHARACTER}};
        btl_party_rates = {};
        wm_encounters = {.accumulator = 0x10000};
        wm_random_seed(0);
        Case c;
        row.first(c);
        wm_files.encounters =
            sample::encode_world_encounters({{{5, 100}, {10, 200}}, {{21, 77}}, {{{c.ground.region, c.place}, c.set}}});
        EXPECT_EQ(wm_encounter_roll(c.ground, c.model).value_or(NONE), row.second) << "row " << &row - cases;
    }
    EXPECT_EQ(std::pair(+save_var(VAR_WM_LURE_VALUE), wm_music_current()), std::pair(77, +MUSIC_LURE_BATTLE));
}

TEST(Encounters, TheFirstRollComesInThe157thFrameOfWalking) {
    Stage stage;
    stage.enter();
    stage.use_land(flat_land());
    stage.play_as(0, {4000, 0, 4000});
    wm_view_mode_set(VIEW_ABOVE);
    played_game.encounters_off = false;
    wm_encounters.accumulator = 0x10000;
    stage.update(50);
    stage.update(156, BUTTON_RIGHT);
    const WmVector place = player().position;
    EXPECT_EQ(wm_mode.step, STEP_PLAY);
    stage.update(1, BUTTON_RIGHT);
    EXPECT_TRUE(wm_mode.step == STEP_LEAVING && player().position == place);
}

TEST(Encounters, WhileTheFieldKeepsItsMusicThePlayerLoomsUpInstead) {
    Stage stage;
    stage.enter();
    played_game.keep_music = true;
    stage.start(
        {{{0, island::party_on_foot().then(put(island::VILLAGE_ARRIVAL, 0)).wait(2).run(island::Op::Battle, {4})}}});
    stage.update(29);
    EXPECT_TRUE(wm_mode.step == STEP_PLAY && wm_music_current() == MUSIC_BATTLE);
    stage.update(2);
    EXPECT_EQ(wm_music_current(), MUSIC_MAP);
}

TEST(Music, TheCommandDependsOnWhatPlayed) {
    std::vector<std::pair<int, int>> heard;
    snd_command_listen([&](const SoundRequest& request) { heard.emplace_back(request.op, request.args[0]); });
    wm_music_reset(1);
    wm_music_play(MUSIC_BIRD);
    wm_music_enable(true);
    for (int index : {3, 1, 2, 9, 0}) wm_music_play(index);
    snd_command_listen(nullptr);
    EXPECT_EQ(heard,
              (decltype(heard){{SOUND_MUSIC_PLAY, 47}, {SOUND_MUSIC_CROSSFADE, 71}, {SOUND_MUSIC_PLAY_ALT, 51}}));

    std::vector<int> engines;
    snd_effect_listen([&](int effect) { engines.push_back(effect); });
    wm_engine_start(SOUND_PLANE), wm_engine_stop(SOUND_BUGGY), wm_engine_start(SOUND_BUGGY),
        wm_engine_start(SOUND_PLANE);
    wm_sounds_stop(), wm_engine_start(SOUND_BUGGY);
    snd_effect_listen(nullptr);
    std::erase(engines, 0);
    EXPECT_EQ(engines, (std::vector{493, 492}));
}

}  // namespace
