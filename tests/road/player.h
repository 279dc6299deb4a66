// The part of scripted play that lives in the game's process: it walks the steps from inside the system layer's
// keyboard read and frame output, so that it also reaches the game's own loops. Tests use road.h.
#pragma once

#include <cstdint>
#include <functional>
#include <source_location>
#include <string>
#include <vector>

#include "platform/video/control.h"

using Picture = VideoPicture;

// What a step can see and do.
struct Player {
    int polls = 0, frames = 0;  // since this step began
    std::string log;
    size_t log_position = 0;
    Picture picture;  // the last one shown
    std::vector<uint8_t> keys_down;

    void hold_buttons(uint32_t buttons);      // and lets go of all others
    void give_up(const std::string& reason);  // ends the process
};

struct Step {
    std::string what;
    std::source_location where;
    int patience;
    std::function<bool(Player&)> advance;  // called until it answers true
};

// Lies in memory that the test's process shares, so it is there after a crash too.
struct Progress {
    size_t steps_done = 0;
    bool game_ended = false;
    int status = 0;
    bool expectation_failed = false;
    char reason[512] = "";  // for giving up
};

// Runs the game, and writes its log to `log_path` as it goes.
void player_run(const std::vector<Step>& steps, const std::string& log_path, Progress& progress);
