// Fights a battle without a screen: a second host of the rules, which also stands in for the menu and the player.
//
//     load_sample_new_game();
//     BattleDriver driver;
//     driver.begin(4);
//     ASSERT_TRUE(driver.fight());
//
// One at a time. Entries of `btl_host` may be replaced after it has been made.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "battle/rules/host.h"
#include "state/battle_commands.h"
#include "state/battle_results.h"

// The kernel and New Game's party, of the sample game in the build folder unless another data folder is given.
bool load_sample_new_game(const std::string& data_path = "");

struct Choice {
    int command = COMMAND_ATTACK;
    int sub_id = 0;
    RowMask targets = 0;
};

// A turn: one choice, two for a double command, or none to go on thinking.
using Turn = std::vector<Choice>;
Turn attack_the_first_enemy(int actor);

// An entry that the player would have seen.
struct Shown {
    ResultEntry entry;
    std::vector<EffectEntry> targets;
    std::vector<DamageResult> numbers;
};

struct BattleDriver {
    BattleDriver();
    BattleDriver(const BattleDriver&) = delete;
    ~BattleDriver();

    // The seed decides all that the rules leave to chance.
    void begin(int battle_id, uint16_t options = 0, uint32_t seed = 1);
    void end();  // the visit, also half-way; leaving the battle does this by itself

    // One frame of the rules and four steps of the menu.
    void frame();
    void frames(int count);

    // False when it has not come to that after so many frames.
    static constexpr int TEN_MINUTES = 9000;
    bool run_until(const std::function<bool()>& reached, int most_frames = TEN_MINUTES);
    bool fight(int most_frames = TEN_MINUTES);  // until the battle is left

    // The player
    std::function<Turn(int actor)> choose = attack_the_first_enemy;  // its item is spent for it
    std::function<bool(BattlePrompt)> answer = [](BattlePrompt) { return true; };
    bool escape_held = false;

    // When set, it runs in place of choosing, answering and btl_atb_tick: for the real menu.
    std::function<void()> menu_step;

    // The presentation
    int loading_frames = 1;
    int playing_frames = 1;  // of a list that is not empty
    bool message_up = false;
    int focused_window = -1;
    bool keeps_what_is_shown = true;

    // What has happened
    std::vector<Shown> shown;
    std::vector<BattlePrompt> prompts;
    std::vector<uint32_t> series_table;
    int info_text = NO_INFO_TEXT;  // of the last frame
    int frame_count = 0;
    int frame_works = 0;  // of the last frame: always 1, but when the scene can't be read
    bool left = false;

private:
    bool load_step();
    bool play_results();
    void show(const ResultEntry& entry);
    void play_menu();

    bool visiting_ = false, loading_ = true;
    int frames_of_step_ = 0;
    int entries_played_ = 0;
    size_t prompts_answered_ = 0;
};
