// Whether an action lands. The class of its formula says which tests it must pass.
#include "battle/rules/action.h"
#include "battle/rules/list_states.h"
#include "state/battle_random.h"

namespace {

// Far above 100 percent. hit_chance_impair leaves it whole, and hit_magical skips its tests for
// it.
constexpr int CERTAIN = 255;
constexpr Statuses CANT_DODGE =
    STATUS_FALLEN | STATUS_DROWSY | STATUS_MUDDLED | STATUS_HALTED | STATUS_STONE | STATUS_COAXED | STATUS_NUMB;
constexpr Statuses ENDED_BY_A_BLOW = STATUS_DROWSY | STATUS_MUDDLED | STATUS_COAXED;

bool affinity_draws_it() {
    return hit_meets(AFFINITY_DEATH) || hit_meets(AFFINITY_SURE_HIT) || hit_meets(AFFINITY_NULLIFY) ||
           hit_meets(AFFINITY_ABSORB);
}

// STATUS_WRATH takes three tenths: 80 becomes 56.
int hit_chance_impair(int chance) {
    return chance < CERTAIN && btl_act.actor_status & STATUS_WRATH ? chance - chance * 3 / 10 : chance;
}

// A quarter of the dexterity counts for members only: evade 10 and dexterity 60 make 25 before the
// percentage.
int hit_evade_value(int row) {
    const BattleStatusRecord& record = btl_record(row);
    return btl_stat_pct_apply(row, record.evade + (row_is_enemy(row) ? 0 : record.dexterity / 4), PCT_EVADE);
}

// Who stands in the middle turns to his target. Two who then look the same way: the blow comes from behind.
void hit_facing_resolve() {
    int from = btl_group_of(btl_act.actor), to = btl_group_of(btl_hit.row);
    if (from == MIDDLE_GROUP && to == NEAR_FLANK) act_attacker().flags |= ACTOR_TURNED_ROUND;
    if (from == MIDDLE_GROUP && to == FAR_FLANK) act_attacker().flags &= ~ACTOR_TURNED_ROUND;
    // The XOR clears the bit when both or neither are turned round, that is, when they look the
    // same way.
    btl_hit.from_behind = from != to && !((act_attacker().flags ^ hit_target().flags) & ACTOR_TURNED_ROUND);
}

// The attacker's own evasion helps his aim. Dexterity 60 and accuracy 90 give 105; with 20 for his
// evasion and 30 for the target's, the chance is 95. It never falls below 1.
int physical_chance() {
    if (btl_hit.from_behind || btl_hit.covered || affinity_draws_it() || btl_hit.old_status & CANT_DODGE)
        return CERTAIN;
    int aim = btl_stat_pct_apply(btl_act.actor, act_attacker().dexterity, PCT_DEXTERITY) / 4 + btl_hit.accuracy;
    return std::max(1, hit_chance_impair(aim + hit_evade_value(btl_act.actor) - hit_evade_value(btl_hit.row)));
}

// One luck draw serves both sides, and the attacker's is tested first. Luck 40 wins on 0 to 9, a
// tenth of the time. A member's luck against an enemy can undo even a certain hit.
void hit_physical() {
    hit_facing_resolve();
    btl_hit.change.remove |= btl_hit.old_status & ENDED_BY_A_BLOW;
    int chance = physical_chance();
    int luck = btl_rand_scaled(100);
    if (luck < act_attacker().luck / 4)
        chance = CERTAIN;
    else if (act_by_enemy() && row_is_member(btl_hit.row) && luck < hit_target().luck / 4)
        chance = 0;

    btl_hit.missed = btl_rand_percent() >= chance;
    // Turns the target to face the blow, so the next one from the same side no longer comes from
    // behind.
    if (!btl_hit.missed && btl_hit.from_behind) hit_target().flags ^= ACTOR_TURNED_ROUND;
}

// Both numbers are drawn before the early return, so a sure spell uses as many as any other. One
// that will bounce must not miss here, or it would never reach the mirror.
void hit_magical() {
    int evasion = btl_rand_scaled(100);
    int aim = btl_rand_scaled(100) + 1;
    bool bounces = !act_special(SPECIAL_NO_REFLECTION) && btl_hit.old_status & STATUS_MIRROR;
    bool helpless = btl_act.change.inflict == 0 && btl_hit.old_status & CANT_DODGE;
    if (btl_hit.accuracy >= CERTAIN || affinity_draws_it() || bounces || helpless) return;
    // Accuracy 100 at level 20 against level 40 stays 100, and as aim runs from 1 to 100, one cast
    // in a hundred misses.
    int chance = hit_chance_impair(btl_hit.accuracy) + btl_act.level - hit_target().level / 2;
    btl_hit.missed = evasion < hit_target().magic_evade || aim >= chance;
}

// Relies on hit_physical having settled whether the blow missed. Luck 30 and level 40 against
// level 30 give 10, plus the weapon's bonus.
void hit_critical() {
    if (btl_hit.missed) return;
    int chance = (act_attacker().luck + btl_act.level - hit_target().level) / 4;
    if (const MemberBattleRecord* member = btl_member(btl_act.actor)) chance += member->weapon.critical_bonus;
    if (btl_act.actor_status & STATUS_KEEN) chance = CERTAIN;
    if (btl_rand_percent() <= chance) btl_hit.kind |= DAMAGE_CRITICAL;
}

// Here the accuracy is a divisor: 5 hits levels 5, 10, 15 and so on. With 0 it always lands, and
// the test keeps the division from being reached.
void hit_level_multiple() { btl_hit.missed = btl_act.accuracy != 0 && hit_target().level % btl_act.accuracy != 0; }

// One that has no attack for it would leave its new master nothing to choose, and no way out.
bool takes_orders(int enemy) {
    // Only for enemy rows, as others would index outside the array; can_coax asks row_is_enemy
    // first.
    return !std::ranges::all_of(
        btl_controlled_attacks[enemy - FIRST_ENEMY_ROW], [](int attack) { return attack == NO_ATTACK; },
        &CoaxedAttack::index);
}

// A member holds one enemy at a time and an enemy has one master. So after a success, the action's
// further targets are missed.
bool can_coax(const MemberBattleRecord* member, int row) {
    bool taken = std::ranges::count(btl_data.members, row, &MemberBattleRecord::coaxed) || btl_has(row, STATUS_COAXED);
    return member && member->coaxed == NO_ACTOR && row_is_enemy(row) && takes_orders(row) && !taken &&
           btl_timing(row).gauge_speed != 0 && !hit_meets(AFFINITY_NULLIFY);
}

// Level 30 against level 40 gives 40; with several targets 32, and repeated as well 16. The
// accessory lifts it to 100, which the draw of 0 to 99 can't reach.
int coax_chance() {
    int chance = std::max(0, btl_act.level + 50 - hit_target().level);
    if (btl_act.target_count > 1) chance = chance * 4 / 5;
    if (btl_act.repeats != 0) chance /= 2;
    if (hit_meets(AFFINITY_SURE_HIT)) chance = CERTAIN;
    return btl_timing(btl_act.actor).accessory == ACCESSORY_COAX ? std::max(chance, 100) : chance;
}

void hit_manipulate() {
    MemberBattleRecord* member = btl_member(btl_act.actor);
    int row = btl_hit.row;
    // No random number is drawn when the target can't be coaxed. Past this line member isn't null,
    // because can_coax has tested it.
    btl_hit.missed = !can_coax(member, row) || btl_rand_scaled(100) >= coax_chance();
    if (btl_hit.missed) return;
    member->coaxed = row;
    btl_message_post(btl_act.actor, MESSAGE_COAXED, {row, btl_timing(row).letter});
    // The success has its own message, so none is to follow at the end of the action.
    btl_act.closing_message = NO_MESSAGE;
}

using HitSteps = std::array<void (*)(), 2>;
// The order in BLOW matters, as hit_critical reads whether hit_physical missed.
constexpr HitSteps SURE = {}, BLOW = {hit_physical, hit_critical}, SPELL = {hit_magical};
// Indexed by the formula's class. Classes with empty steps leave the hit as it stands, and class
// 11 is a blow without a critical roll.
constexpr std::array<HitSteps, 16> HIT_STEP_LISTS = {
    SURE, BLOW, SPELL, SURE, SURE, SURE, BLOW, SPELL, {hit_level_multiple}, {hit_manipulate}, BLOW, {hit_physical},
};

}  // namespace

void hit_steps_run(int formula_class) {
    for (auto step : HIT_STEP_LISTS[formula_class])
        if (step) step();
}
