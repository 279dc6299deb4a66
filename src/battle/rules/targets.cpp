// From the targets that were chosen to those that are there now, as the attack's target flags allow.
#include "battle/rules/action.h"
#include "state/battle_random.h"

namespace {

RowMask possible_targets() {
    if (act_is(ACT_TAKES_THE_FALLEN)) return btl_masks.taking_part | btl_masks.out_of_action;
    RowMask rows = btl_masks.taking_part & btl_masks.targetable;
    if (act_special(SPECIAL_HITS_THE_LIVING) && act_special(SPECIAL_SKIPS_THE_FALLEN)) return rows;
    return rows | (btl_masks.out_of_action & ~btl_data.departed);
}

// Summons and limits find their way even for somebody who is not himself.
bool is_swayed_by(Statuses statuses) {
    return btl_act.actor_status & statuses && btl_act.command != COMMAND_SUMMON && btl_act.command != COMMAND_LIMIT;
}

RowMask usual_side() {
    bool of_party = row_in(PARTY_SIDE, btl_act.actor) ^ is_swayed_by(STATUS_MUDDLED | STATUS_COAXED);
    bool at_foes = btl_act.target_flags & TARGET_FOES;
    return of_party != at_foes ? PARTY_SIDE : ENEMY_SIDE;
}

// All of the side that `targets` are on, but for a flank that they leave out.
RowMask spread(RowMask targets, RowMask possible) {
    possible &= targets & PARTY_SIDE ? PARTY_SIDE : ENEMY_SIDE;
    for (RowMask flank : {btl_masks.groups[NEAR_FLANK], btl_masks.groups[FAR_FLANK]})
        if (!(targets & flank)) possible &= ~flank;
    return possible;
}

RowMask settle(RowMask targets, RowMask side, RowMask possible) {
    bool repeated = btl_act.repeats != 0;
    bool takes_several = btl_act.target_flags & TARGET_WHOLE_SIDE || repeated;
    if (!targets) {
        bool could_take_one = takes_several && btl_act.target_flags & TARGET_ONE_OR_ALL;
        targets = could_take_one && !act_is(ACT_SEVERAL_CHOSEN) ? btl_random_bit(side) : side;
    } else if (std::popcount(btl_act.chosen_targets) > 1 || act_always_takes_all() || repeated) {
        targets = spread(targets, possible);
    }
    if (!takes_several || (act_is(ACT_SEVERAL_CHOSEN) && act_is(ACT_SPREAD_SPENT))) return btl_random_bit(targets);
    return targets;
}

RowMask aim(RowMask targets, RowMask possible) {
    RowMask side = usual_side();
    if (is_swayed_by(STATUS_MUDDLED)) targets = act_is(ACT_SEVERAL_CHOSEN) ? side : btl_random_bit(side);

    if (btl_act.target_flags & TARGET_FIXED_SIDE)
        possible &= side;
    else if (btl_act.target_flags & TARGET_SHORT_RANGE)
        possible &= btl_masks.reachable;
    targets &= possible;
    if (!act_is(ACT_TARGETS_STAND)) targets = settle(targets, side & possible, possible);

    if (targets & btl_masks.groups[NEAR_FLANK] && targets & btl_masks.groups[FAR_FLANK]) {
        RowMask flank = btl_masks.groups[btl_rand8() & 2 ? FAR_FLANK : NEAR_FLANK];
        targets &= flank;
        btl_act.next_targets &= flank;
    }
    return targets;
}

}  // namespace

void btl_targets_resolve() {
    RowMask& targets = btl_act.targets;
    RowMask possible = possible_targets();
    for (int row : RowsOf{targets & ~possible}) targets |= row_bit(btl_timing(row).substitute);

    if (btl_act.target_flags == 0)
        targets = row_bit(btl_act.actor);
    else if (btl_act.target_flags & TARGET_EVERYONE)
        targets = btl_masks.targetable & ~btl_masks.out_of_action;
    else
        targets = aim(targets, possible);
    if (btl_act.chosen_targets == 0) btl_act.chosen_targets = targets;
}
