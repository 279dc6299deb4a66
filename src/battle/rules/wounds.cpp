// HP and MP change: on the target, and on the source that drains them.
#include "battle/rules/action.h"
#include "battle/rules/gauges.h"

namespace {

// What a source is to lose when the pass is over; a gain is negative.
struct Drain {
    int64_t hp = 0, mp = 0;
};
std::array<Drain, BATTLE_ROWS> drains;

int64_t value_step(int64_t value, int64_t cap) {
    return btl_hit.kind & DAMAGE_RESTORES ? std::min(value + btl_hit.damage, cap)
                                          : std::max<int64_t>(value - btl_hit.damage, 0);
}

void raise_limit_gauge(int row) {
    MemberBattleRecord* member = btl_member(row);
    if (!member || member->limit_level == 0 || btl_timing(row).transformed) return;
    int mood = btl_has(row, STATUS_WRATH) ? 512 : btl_has(row, STATUS_GLOOM) ? 128 : 256;
    int64_t gain =
        divide_or_zero(divide_or_zero(btl_hit.damage * 300, btl_record(row).max_hp) * mood, member->limit_rate);
    member->limit_gauge = std::min<int64_t>(member->limit_gauge + gain, LIMIT_FULL);
}

void change_hp(BattleStatusRecord& record) {
    bool had_some = record.hp > 0;
    record.hp = value_step(record.hp, record.max_hp);
    if (had_some && record.hp == 0) {
        record.status |= STATUS_FALLEN;
        if (act_is(ACT_WHITTLES)) exe_morph();
    }
    if (act_by_enemy() && !(btl_hit.kind & DAMAGE_RESTORES)) raise_limit_gauge(btl_hit.row);
}

// No more can be drained than the target had.
void exe_drain_add(int64_t& pending, int64_t amount, int64_t had) {
    pending += std::min(amount, had) * (btl_hit.kind & DAMAGE_RESTORES ? 1 : -1);
}

void exe_pending_drain_apply(int row, int64_t loss, uint16_t kind) {
    if (loss == 0 || btl_has(row, STATUS_FALLEN)) return;
    btl_hit = {.row = row, .damage = exe_damage_immune(row) ? 0 : std::abs(loss), .kind = kind};
    if (loss < 0) btl_hit.kind |= DAMAGE_RESTORES;
    btl_hit.number = btl_hit.damage;
    exe_hp_apply();

    btl_hit_result_add({.actor = row, .kind = RESULT_ACTION, .script = SCRIPT_SUFFER});
    EffectEntry& entry = btl_effect_entry_add({.target = row,
                                               .source = row,
                                               .reaction = SCRIPT_SUFFER,
                                               .flags = EFFECT_HIT,
                                               .status = btl_record(row).status});
    exe_damage_display(entry);
    if (btl_has(row, STATUS_FALLEN)) {
        entry.flags |= EFFECT_FELLED;
        btl_act.felled |= row_bit(row);
    }
    btl_effect_entry_add_blank();
}

}  // namespace

bool exe_kind_immune(int row) {
    return btl_record(row).flags & (act_special(SPECIAL_MAGICAL) ? ACTOR_PROOF_TO_SPELLS : ACTOR_PROOF_TO_BLOWS);
}

bool exe_damage_immune(int row) { return exe_kind_immune(row) || btl_has(row, STATUS_STONE | STATUS_UNTOUCHED); }

void exe_hp_apply() {
    BattleStatusRecord& record = hit_target();
    if (btl_hit.damage != 0 && btl_hit.kind & DAMAGE_TO_MP)
        record.mp = value_step(record.mp, record.max_mp);
    else if (btl_hit.damage != 0)
        change_hp(record);
    // Healing is lost on one whom it doesn't also revive.
    if (btl_hit.old_status & record.status & STATUS_FALLEN) record.hp = 0;
}

void exe_damage_display(EffectEntry& entry) {
    const TargetHit& hit = btl_hit;
    const BattleStatusRecord& record = btl_record(hit.row);
    btl_damage_result_add(entry) = {hit.row,   hit.number, hit.kind,    static_cast<int>(record.hp),
                                    record.mp, hit.sound,  hit.hit_mark};
}

void exe_drain_accumulate(int source) {
    const TargetHit& hit = btl_hit;
    Drain& drain = drains[source];
    if (!act_special(SPECIAL_NO_DRAIN)) {
        bool both = !act_special(SPECIAL_DRAINS_ONE_KIND), of_mp = hit.kind & DAMAGE_TO_MP;
        if (both || of_mp) exe_drain_add(drain.mp, hit.damage, hit.old_mp);
        if (both || !of_mp) exe_drain_add(drain.hp, hit.damage, hit.old_hp);
    }
    if (act_is(ACT_GAINS_MP)) exe_drain_add(drain.mp, hit.damage / 100, hit.old_mp);
    if (act_is(ACT_GAINS_HP)) exe_drain_add(drain.hp, hit.damage / 10, hit.old_hp);
}

void exe_pending_drains_apply() {
    for (int row : RowsOf{ALL_ROWS}) {
        Drain drain = std::exchange(drains[row], {});
        exe_pending_drain_apply(row, drain.hp, 0);
        exe_pending_drain_apply(row, drain.mp, DAMAGE_TO_MP);
    }
}
