#include "arena/action.h"

#include "arena/actor.h"

void btl_action_aim_at(int row) {
    btl_first_target_row = btl_focus_row = bcam_target = row;
    btl_multi_target = row == SEVERAL_TARGETS;
}

void btl_target_result_add(const HitResult& result) {
    if (btl_hit_results.size() < HIT_RESULTS_MAX) btl_hit_results.push_back(result);
}

int btl_target_result_index(int row) {
    const auto found = std::ranges::find(btl_hit_results, row, &HitResult::row);
    return found == btl_hit_results.end() ? -1 : int(found - btl_hit_results.begin());
}

int btl_hit_list_row(int index) {
    return btl_hit_results.empty() ? SEVERAL_TARGETS : entry_or_first(btl_hit_results, index).row;
}

void btl_target_masks_build() {
    const auto rows_with = [](uint16_t flags) {
        RowMask mask = 0;
        for (const HitResult& result : btl_hit_results)
            if ((result.flags & flags) == flags) mask |= row_bit(result.row);
        return mask;
    };
    btl_target_mask = rows_with(0);
    btl_connected_mask = rows_with(EFFECT_HIT);
    btl_reflect_mask = rows_with(EFFECT_REFLECTED);
    btl_ko_mask = rows_with(EFFECT_FELLED);
    btl_shield_mask_a = rows_with(EFFECT_SPELL_GUARDED);
    btl_shield_mask_b = rows_with(EFFECT_BLOW_GUARDED);
}

void btl_action_reset() {
    btl_attacker_row = btl_event_row = 0;
    btl_action_aim_at(0);
    btl_hit_results.clear();
    btl_target_masks_build();
    btl_event_hit_count = 0;
    btl_ko_by_flag = btl_hit_no_digits = btl_effect_sequence = btl_battle_over = false;
    btl_idle = true;
    btl_display_flags = 0;
    btl_hold_bytes = {};
    btl_hold_flag_update();
}
