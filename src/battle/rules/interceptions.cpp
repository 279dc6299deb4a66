// What keeps an action from its target: a friend who steps in, or a mirror.
#include "battle/rules/action.h"
#include "state/battle_random.h"

namespace {

constexpr Statuses CANT_COVER = STATUS_FALLEN | STATUS_DROWSY | STATUS_MUDDLED | STATUS_HALTED | STATUS_FROG |
                                STATUS_SMALL | STATUS_STONE | STATUS_FRENZY | STATUS_NUMB | STATUS_DAZZLED |
                                STATUS_CAPTIVE;

bool can_be_covered(int target) {
    const ActionRecord& act = btl_act;
    bool plain_blow = act.command != COMMAND_ENEMY_ATTACK || act.action_id == NO_ACTION_ID;
    return act.target_count == 1 && act.power != 0 && !act_special(SPECIAL_MAGICAL) && row_is_member(target) &&
           target != act.actor && !(act.change.all() & STATUS_FROG) && plain_blow;
}

RowMask exe_reflect_pick(int source, Reflections& reflections) {
    bool of_party = row_in(PARTY_SIDE, btl_hit.row);
    if (of_party != row_in(PARTY_SIDE, source)) return row_bit(source);
    RowMask& picked = reflections.picked[btl_hit.row];
    if (!picked) picked = btl_rand_bit(btl_masks.targetable & (of_party ? ENEMY_SIDE : PARTY_SIDE));
    return picked;
}

}  // namespace

// Who takes the blow: somebody who stands beside the target may step in.
int exe_cover(int target) {
    if (!can_be_covered(target)) return target;
    RowMask beside = btl_masks.groups[btl_group_of(target)] & btl_member_rows();
    RowMask willing = 0;
    for (int row : RowsOf{beside & ~row_bit(target) & ~row_bit(btl_act.actor)}) {
        int chance = party_battle_records[row].cover_chance;
        if (btl_has(row, CANT_COVER) || btl_timing(row).transformed || chance == 0) continue;
        if (chance > btl_rand_scaled(100)) willing |= row_bit(row);
    }
    RowMask chosen = btl_random_bit(willing & btl_state.party_present);
    return chosen ? std::countr_zero(chosen) : target;
}

// A mirror that can't be taken away throws a spell back once; any other wears out.
void exe_reflect(int source, Reflections& reflections) {
    TargetHit& hit = btl_hit;
    BattleTiming& timing = btl_timing(hit.row);
    reflections.happened = true;
    reflections.next_sources[hit.row] |= exe_reflect_pick(source, reflections);
    exe_results_clear();
    hit.no_number = true;
    if (row_is_member(hit.row)) hit.reaction = REACTION_BRACES;

    if (timing.guarded & STATUS_MIRROR) {
        reflections.spent |= row_bit(hit.row);
        return;
    }
    if (timing.mirror_bounces > 0) timing.mirror_bounces--;
    if (timing.mirror_bounces == 0) hit.change.remove |= STATUS_MIRROR;
}
