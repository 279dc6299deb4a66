// From an action to its program. The attacker's script preloads, waits while the loader is busy, and starts; the battle
// then waits until the main pool is empty and all events are read.
//
// Kind and id are those of the row's actor, targets and attacker those of arena/action.h.
#pragma once

#include <functional>
#include <string>

// With each new scene: loads what a fight keeps (hit marks, casting glow), and forgets all that the last fight left.
void eff_battle_begin();

void eff_preload_action(int row);  // frees the last program's files first

inline bool eff_loader_busy = false;        // from the start of a loader until a poll finds it finished
inline int eff_preload_row = 0;             // whose action was preloaded last
inline bool eff_preload_is_summon = false;  // that actor holds its frame meanwhile; the battle clears this

void eff_loader_run(std::function<void()> loader);  // logged and ignored while another has not been reaped
void eff_loader_thread_poll();                      // once a frame
void eff_loader_thread_wait();                      // before the scene is freed

// These load what has not been preloaded. Either starts nothing for the other's kinds.
void eff_start_action(int row);         // spells, summons, skills, limits, enemies' attacks
void eff_start_item_action(int row);    // items, coins, thrown weapons
void eff_start_limit_stage(int stage);  // one of the seven strikes of limit 21, from 0

// The file of a limit's own animations in the folder "LIMIT", as "LB07"; empty for one that has none.
std::string eff_limit_animations_name(int id);

// How many programs have been started; it tells one that outlives its action of the next.
inline unsigned eff_start_count = 0;
