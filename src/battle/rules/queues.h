// Who waits for the player, and which actions wait for their turn.
#pragma once

#include <optional>

#include "state/battle_commands.h"
#include "state/battle_rows.h"

// Whose menu is to be shown: a member, the enemy that he has coaxed, or NO_ACTOR.
int btl_ready_queue_head();
void btl_ready_queue_rotate();

// What the player has chosen for that actor; two calls for a double command. An item must have been spent already, and
// comes back if the action never happens. The sub-id is a spell, summon, skill, limit or item id, or as the command
// says.
void btl_action_queue_push(int actor, int command, int sub_id, RowMask targets);

// The sub-id of scattered coins is the damage that they buy, which must fit its 16 bits.
constexpr int COINS_OF_A_POINT = 10, MOST_COINS = 600'000;

// Where the actors are in their turns.
struct TurnMasks {
    RowMask waiting = 0;    // for the player to choose
    RowMask queued = 0;     // has chosen
    RowMask automatic = 0;  // doesn't ask the player
    RowMask coaxed = 0;
    RowMask limit_ready = 0;
};
inline TurnMasks btl_turns;

// The rest is for the rules themselves.

// Lower ones are served first.
enum Priority : int {
    PRIORITY_AT_ONCE,  // the scripts' reactions, and last acts: also for the fallen, and after the battle is decided
    PRIORITY_COUNTER,
    PRIORITY_SCRIPTED,  // what a script does with its turn
    PRIORITY_FORCED,    // by a timer, or added to another action
    PRIORITY_ECHO,
    PRIORITY_LIMIT,
    PRIORITY_TURN,
    PRIORITY_COUNT,
};

constexpr int NO_SUB_ID = 0xFFFF;
constexpr int COMMAND_ECHOED = 0x40;  // joins a command

struct QueuedAction {
    int actor = NO_ACTOR;  // NO_ACTOR: cancelled
    Priority priority = PRIORITY_AT_ONCE;
    int command = COMMAND_NOTHING;
    int sub_id = 0;
    RowMask targets = 0;
};

constexpr int btl_plain_command(const QueuedAction& action) { return action.command & (COMMAND_ECHOED - 1); }

struct BattleQueues {
    std::array<int, BATTLE_ROWS> ready{};
    int ready_count = 0;

    std::array<QueuedAction, 15> chosen;  // since the last frame
    int chosen_count = 0;

    std::array<QueuedAction, 64> list;  // oldest first
    int list_count = 0;
    uint32_t pushes = 0;  // into the list: tells whether somebody has queued anything

    std::array<QueuedAction, BATTLE_ROWS> deferred;  // until the actor can move again
};
inline BattleQueues btl_queues;

void btl_ready_queue_add(int actor);
void btl_ready_queue_remove(int actor);

// The member who has coaxed the actor, or the actor itself.
int btl_controller_of(int actor);

void btl_action_queue_drain();  // into the list

// A full list drops the action.
void btl_action_list_push(const QueuedAction& action);
void btl_action_list_add(int actor, Priority priority, int command, int sub_id = 0, RowMask targets = 0);
std::optional<QueuedAction> btl_action_list_take(int priority);
bool btl_action_list_has(Priority priority);
bool btl_action_list_has_turn_of(int actor);
void btl_action_list_cancel_of(int actor, Priority from);
