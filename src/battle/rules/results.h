// Filling the result lists of "state/battle_results.h", and waiting while they are played.
#pragma once

#include <initializer_list>

#include "platform/bytes.h"
#include "state/battle_results.h"

// The presentation calls this when it shows that damage result: only now does the menu learn the new HP and MP.
// An index outside the ring does nothing.
void btl_damage_result_show(int index);

// The rest is for the rules themselves.

// Entries of the kernel's battle texts.
enum BattleMessage : int {
    NO_MESSAGE = -1,
    MESSAGE_DEFEAT = 8,
    MESSAGE_LIMIT_READY = 38,
    MESSAGE_STOLE = 47,
    MESSAGE_STOLE_NOTHING = 48,
    MESSAGE_NOTHING_TO_STEAL = 49,
    MESSAGE_FIRST_STRIKE = 50,  // then ambush, surrounding and surrounded
    MESSAGE_NO_ESCAPE = 54,
    MESSAGE_NOBODY_TO_MERGE = 80,
    MESSAGE_LUCKY_HP = 81,
    MESSAGE_ITEM_REGAINED = 82,
    MESSAGE_ITEM_LOST = 83,
    MESSAGE_MONEY_REGAINED = 84,
    MESSAGE_MONEY_LOST = 85,
    MESSAGE_WHITTLED = 86,
    MESSAGE_ECHO_OF_LIMIT = 87,
    MESSAGE_NOTHING_TO_ECHO = 88,
    MESSAGE_NOT_COAXED = 89,
    MESSAGE_COAXED = 90,
    MESSAGE_MEMBER_LACKS_MP = 91,
    MESSAGE_ENEMY_LACKS_MP = 92,
    MESSAGE_FIRST_ELEMENT = 93,
    MESSAGE_WEAK_TO = 109,
    MESSAGE_HP = 114,
    MESSAGE_SKILL_LEARNT = 115,
    MESSAGE_LEVEL = 116,
    MESSAGE_HP_AND_MP = 117,
    MESSAGE_NOTHING_STUDIED = 118,
    MESSAGE_OUT_OF_REACH = 119,
    MESSAGE_SUMMON_SPENT = 121,
    MESSAGE_OPENING_MOVE = 122,
    MESSAGE_GLYPH_BASES = 126,
};

// With a full list these answer a record that nobody will read.
ResultEntry& btl_hit_result_add(const ResultEntry& entry);  // an action's targets are the effect entries added next
EffectEntry& btl_effect_entry_add(const EffectEntry& entry);
void btl_effect_entry_add_blank();  // ends an action's targets
DamageResult& btl_damage_result_add(EffectEntry& entry);

// These put the values into the text, and answer the id that it has now.
int btl_message_store(ByteView text, std::span<const uint16_t> values);
int btl_message_fill(int message, std::initializer_list<int> values);

ResultEntry& btl_message_post(int actor, int message, std::initializer_list<int> values);
void btl_message_post_id(int message);
void btl_actor_result_post(int row);                     // its look is to follow its statuses
void btl_effect_result_post(const ResultEntry& action);  // the actor is its only target, and doesn't react

void btl_hit_result_unlink_last();  // from its own camera script
void btl_effect_flags_dedupe();
void btl_effect_flag_clear(int row);  // its death is not shown
void btl_effect_entry_retarget(int row, int reaction, int new_reaction);

void btl_result_lists_clear();
void btl_result_lists_save();
void btl_result_lists_restore();  // drops what has been added since

// A frame of playing the lists. True when they are done and empty again.
bool btl_effect_wait_step();
void btl_results_reset();
