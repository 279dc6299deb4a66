// When the scripts run, and what happens by itself when somebody falls or is struck.
#pragma once

#include "battle/rules/queues.h"
#include "state/party_battle_record.h"

// The sections of a script. A script can also call further ones, with COMMAND_CALL_SCRIPTS.
enum AiEvent : int {
    AI_BATTLE_BEGINS,
    AI_TURN,
    AI_HIT,
    AI_FALLEN,
    AI_HARMED_BY_BLOW,
    AI_HARMED_BY_SPELL,
    AI_BATTLE_ENDS,
    AI_ACTION_BEGINS,  // anybody's
    AI_EVENT_COUNT,
};

// Runs that section of the actor's script, if there is one. The formation's own section follows later, once for all.
void btl_ai_event_run(int actor, int event, Priority priority = PRIORITY_AT_ONCE);
void btl_formation_events_run();

// From now on the character has the scripts of another; 0xFF gives him his own again.
void btl_ai_script_remap(int character, uint8_t other);

enum DeathKind { DEATH_BY_A_HIT, DEATH_UNSEEN };
void btl_actor_death(int killer, int victim, DeathKind kind);

// What linked orbs make a member do.
void btl_support_reactions(int member, ReactionTime time);

void btl_ai_events_clear();
