// The only way out of the rules. The battle module fills this table, and so does the driver that fights without a
// screen. An entry that is left alone does nothing and holds nothing up.
#pragma once

#include <cstdint>
#include <vector>

// The values are the ids of the menu's windows.
enum BattlePrompt : int { PROMPT_FALL_BACK = 9, PROMPT_SERIES = 28 };

constexpr int NO_INFO_TEXT = -1;

struct BattleHost {
    // Each frame the rules call one of these two, once. They do the frame's work, btl_battle_frame_update with it, and
    // answer true when they are done: the battlefield stands, or the result list has been played to its end mark.
    bool (*load_step)(bool follow_on) = [](bool) { return true; };
    bool (*play_results)() = [] { return true; };

    bool (*time_held)() = [] { return false; };  // by the entrance, a hold byte or an effect sequence
    bool (*message_up)() = [] { return false; };
    bool (*effects_run)() = [] { return true; };
    int (*focused_window)() = [] { return -1; };   // the id of the menu's window
    bool (*escape_held)() = [] { return false; };  // both buttons

    // A battle message for the info line, repeated in each frame in which it is to be seen; or NO_INFO_TEXT.
    void (*info_text)(int message) = [](int) {};
    void (*anchor_bone)(int row, int bone) = [](int, int) {};

    // The menu gives that window the focus, opens it, and later calls btl_prompt_answer_set.
    void (*open_prompt)(BattlePrompt prompt) = [](BattlePrompt) {};
    void (*series_table)(std::vector<uint32_t> cells) = [](std::vector<uint32_t>) {};  // empty: there is none
    void (*series_bout_apply)() = [] {};

    void (*end_sound)() = [] {};

    // The battle is over: `btl_flags` and `app_transition_code` say how. The rules do nothing more after this, and it
    // also follows a scene that can't be read, when `app_next_mode` is MAIN_MODE_QUIT and must stay so.
    void (*leave)() = [] {};
};
inline BattleHost btl_host;
