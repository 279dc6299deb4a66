// What a script leaves for later, apart from moves.
#pragma once

#include "arena/tasks.h"

// Runs `deed` once, in the pool's pass after `delay` others.
template <class Deed>
void bas_after(int delay, EffectTaskPool& pool, Deed deed) {
    struct Delayed {
        int delay;
        Deed deed;
        bool run(int frame) {
            if (frame == delay) deed();
            return frame < delay;
        }
    };
    eff_task_add_essential(Delayed{delay, deed}, pool);
}

void bas_white_flash();  // for this frame

// The attacker's action is named in the top line, for as long as a message is.
void bas_action_name_after(int delay);
// ... and once its files are loaded.
void bas_effect_after(int delay, int row);
// One of the model's lists of texture offsets, in place of the row's last.
void bas_blend_list_start(int row, int list);
