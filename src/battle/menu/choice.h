// The command that the player is putting together, from its first window to the rules' queue.
#pragma once

#include <optional>

#include "battle/menu/targets.h"
#include "battle/menu/windows.h"
#include "state/command_menus.h"

struct BattleMenuPick {
    int sub_id = 0;  // the spell, item, limit or attack; a tenth of the coins
    int list_index = 0;
    TargetCursor target;
};

struct BattleMenuChoice {
    int command = 0;
    BattleMenuKind kind = BMK_TARGET;
    BattleMenuPick pick;
    std::optional<BattleMenuPick> first_pick;  // of a double command; its item is spent already
    BattleMenuWindowId return_window = BMWIN_COMMAND;
};
inline BattleMenuChoice btlmenu_choice;

// Whose turn it is. The second counts while its window is not closed.
inline int btlmenu_member = 0;
inline int btlmenu_controlled_enemy = 0;  // its slot

void bmenu_target_select(int target_flags, BattleMenuWindowId return_window);  // gives the pointer the focus
void bmenu_choice_target_update();                                             // its step, with confirm and cancel
bool bmenu_target_refused();

void bmenu_choice_commit();    // queues it and closes the turn's windows
void bmenu_first_pick_drop();  // and gives its item back
