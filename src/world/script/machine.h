// The script: 16-bit words for a small stack machine. Each entity, and a system entity before them, runs one function
// at a time; in every update each goes on until a word yields.
#pragma once

#include "world/entities/pool.h"

struct WmScriptMachine {
    WmEntity* running = nullptr;
    bool exiting = false;     // the map is being closed, and nothing waits for the player any more
    bool wait_ended = false;  // in this turn
    int last_trigger = 0;
    std::array<WmVector, 3> points;  // that scripts remember
};
inline WmScriptMachine wm_script;

void wm_script_init();
void wm_script_run_all();
void wm_script_finish();  // calls the exit functions and runs until all are over

// Where the function with this key starts; 0 when there is none.
uint16_t wm_script_function(uint16_t key);
