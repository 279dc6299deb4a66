// How a battle is seen to end, and where the game goes from there.
#include "battle/rules/ending.h"

#include <gtest/gtest.h>

#include "arena/actor.h"
#include "arena/camera/view.h"
#include "battle/end_show.h"
#include "battle/host.h"
#include "battle/show/show.h"
#include "sound/sound.h"
#include "state/battle_display.h"
#include "state/battle_formation.h"
#include "state/battle_words.h"
#include "state/played_game.h"
#include "state/request.h"
#include "state/save_vars.h"
#include "state/world_words.h"

namespace {

TEST(BattleEnd, MusicAndCameraFollowTheOutcomeOnce) {
    struct Case {
        bool victory, defeat;
        uint16_t outcome, options;
        std::vector<int> music;
        int camera, script;
    };
    const Case CASES[] = {
        {true, false, 0, 0, {46}, CAMERA_VICTORY, 0},
        {true, false, 0, BATTLE_NO_FANFARE, {}, CAMERA_VICTORY, 0},
        {false, true, BATTLE_WAS_LOST, 0, {58}, CAMERA_DEFAULT, 0},
        {false, false, BATTLE_WAS_LEFT, 0, {}, CAMERA_DEFAULT, POSE_RUN_OFF},
    };
    std::vector<int> music;
    snd_command_listen([&](const SoundRequest& request) { music.push_back(request.args[0]); });
    btl_displays[2].idle_pose = POSE_RUN_OFF;
    for (const Case& test : CASES) {
        btl_show = {};
        music.clear();
        bcam_selector = 0;
        std::tie(btl_victory_due, btl_defeat_due, btl_flags, btl_entry_flags) =
            std::tie(test.victory, test.defeat, test.outcome, test.options);
        btl_end_presentation();
        btl_end_presentation();
        EXPECT_EQ(std::tie(music, bcam_selector, btl_actors[2].script.index),
                  std::tie(test.music, test.camera, test.script));
        EXPECT_TRUE(btl_show.stage == ShowStage::Ending && !btl_victory_due && !btl_defeat_due);
    }
}

TEST(BattleEnd, TheNextModeFollowsOutcomeAndOrigin) {
    constexpr MainMode FIELD = MAIN_MODE_FIELD, WORLD = MAIN_MODE_WORLD_MAP;
    struct Case {
        MainMode origin;
        uint16_t outcome;
        bool rewards;
        MainMode destination;
        bool game_over = false;
        uint32_t battle_word = 0;
        bool may_lose = false;
    };
    const Case CASES[] = {
        {FIELD, 0, true, FIELD},
        {FIELD, BATTLE_WAS_LEFT, false, FIELD},
        {FIELD, BATTLE_WAS_LOST, false, FIELD, true},
        {FIELD, BATTLE_WAS_LOST, false, FIELD, false, 0, true},
        {WORLD, 0, true, WORLD},
        {WORLD, 0, false, WORLD},
        {WORLD, 0, true, FIELD, false, WM_BATTLE_ENDS_IN_FIELD},
        {WORLD, 0, false, FIELD, false, WM_BATTLE_ENDS_IN_FIELD},
        {WORLD, BATTLE_WAS_LEFT, false, WORLD, false, WM_BATTLE_ENDS_IN_FIELD},
        {WORLD, BATTLE_WAS_LOST, false, FIELD, true, 0, true},
        {WORLD, BATTLE_TIME_RAN_OUT, false, FIELD, true, WM_BATTLE_COUNTDOWN},
        {WORLD, 0, true, FIELD, true, WM_BATTLE_COUNTDOWN},  // it ran out during the cheers
    };
    for (const Case& test : CASES) {
        SCOPED_TRACE(&test - CASES);
        app_current_mode = test.origin;
        btl_flags = test.outcome;
        app_transition_code = test.rewards ? TRANSITION_REWARDS : 0;
        played_game.world_battle = test.battle_word;
        played_game.battle_no_game_over = test.may_lose;
        app_mode_request = REQ_NONE;
        save_var_set(VAR_BATTLES_LEFT, 255);

        const MainMode next = btl_choose_next_mode();
        const bool rewards = test.rewards && !test.game_over;
        EXPECT_EQ(app_transition_code, rewards ? TRANSITION_REWARDS : 0);
        EXPECT_EQ(next == MAIN_MODE_MENU_DIRECT, rewards);
        EXPECT_EQ(rewards ? btl_return_mode : next, test.destination);
        EXPECT_EQ(app_mode_request == REQ_GAME_OVER, test.game_over);
        EXPECT_EQ(btl_flags, test.game_over ? 0 : test.outcome);
        EXPECT_EQ(save_var(VAR_BATTLES_LEFT), test.outcome == BATTLE_WAS_LEFT ? 256 : 255);
    }
}

}  // namespace
