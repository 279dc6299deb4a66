// The action that is being shown: who acts, on whom, and with what results. The battle fills this in when an action
// starts; scripts, cameras and effects read it. Below it stand the few other words that they share. A new word must
// also be named in btl_action_reset.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "state/battle_results.h"

// Who. With more than one target the last three rows are SEVERAL_TARGETS.
inline int btl_attacker_row = 0;
inline int btl_event_row = 0;  // a second actor that the action names, such as the one who is covered
inline int btl_first_target_row = 0;
inline int btl_focus_row = 0;  // where the attacker's moves aim
inline int bcam_target = 0;    // where the camera scripts aim; they may change it
inline bool btl_multi_target = false;

// Sets those four for one target's row, or for SEVERAL_TARGETS.
void btl_action_aim_at(int row);

// One hit on one target. A target that is hit several times has several.
struct HitResult {
    int row = 0;
    uint16_t flags = 0;                   // EFFECT_*
    Statuses statuses = 0;                // the target's, afterwards
    int number = 0;                       // to be shown, or a NUMBER_*
    uint16_t number_flags = 0;            // DAMAGE_*
    int sound = -1, hit_mark = -1;        // -1: none
    int damage_index = NO_DAMAGE_RESULT;  // in btl_results.damages
};

constexpr int HIT_RESULTS_MAX = 78;
inline std::vector<HitResult> btl_hit_results;  // the target list

void btl_target_result_add(const HitResult& result);  // ignored when the list is full
int btl_target_result_index(int row);                 // of its first result; -1: it has none
// For an index that comes from a script: one outside the list reads entry 0, and an empty list SEVERAL_TARGETS.
int btl_hit_list_row(int index);

// All the targets, and those with each of the results' flags.
inline RowMask btl_target_mask = 0;
inline RowMask btl_connected_mask = 0, btl_reflect_mask = 0, btl_ko_mask = 0;
inline RowMask btl_shield_mask_a = 0;  // guarded against the spell
inline RowMask btl_shield_mask_b = 0;  // ... against the blow
void btl_target_masks_build();         // from btl_hit_results

// How the hits are shown
inline int btl_event_hit_count = 0;  // the listed hits so far
inline bool btl_ko_by_flag = false;  // ActorScript::knocked_out decides who falls, not btl_ko_mask
inline bool btl_hit_no_digits = false;
inline bool btl_effect_sequence = false;  // a summon, a limit or the like holds the screen

// The fight
inline bool btl_idle = true;            // all scripts have finished and the main pool is empty
inline bool btl_battle_over = false;    // it is decided, and the last shot runs
inline uint16_t btl_display_flags = 0;  // an effect's marks for itself

// Scripts of actors and cameras write these. While the first is not 0, the rules wait.
inline std::array<uint8_t, 256> btl_hold_bytes = {};
inline bool btl_hold_flag = false;
inline void btl_hold_flag_update() { btl_hold_flag = btl_hold_bytes[0] != 0; }

// Everything here as it is before a fight.
void btl_action_reset();
