// The one thing that an attack may do beside its formula and its statuses.
#include "battle/rules/action.h"
#include "battle/rules/events.h"
#include "battle/rules/gauges.h"
#include "battle/rules/scene_file.h"
#include "party/party.h"
#include "state/battle_deeds.h"
#include "state/battle_random.h"
#include "state/kernel.h"

namespace {

constexpr int ATTACK_RARE_FORM = 96, ATTACK_SECOND_TRY = 97;
constexpr int COINS_OF_A_LEVEL = 20;

int parameter() { return btl_act.added_parameter; }
// Empty when the target is a member, so adding it to a mask then changes nothing.
RowMask hit_enemy() { return row_bit(btl_hit.row) & ENEMY_SIDE; }
RowMask fallen_members() { return btl_state.party_present & MEMBER_ROWS & btl_rows_with(STATUS_FALLEN); }

template <uint32_t FLAGS>
void flag_action() {
    btl_act.flags |= FLAGS;
}

// Further attacks

void random_hits() { btl_act.random_hits = parameter(); }

void rare_form() {
    // The draw has to fall below the parameter: a higher one makes the rare form likelier, and 0
    // rules it out.
    if (btl_rand8() >= parameter()) return;
    btl_act.attack = btl_act.name_id = ATTACK_RARE_FORM;
    act_attack_load();
}

void second_try() {
    // One hit is enough to do without the second attack. Otherwise the result lists are restored
    // before it is added.
    if (btl_act.hits != 0) return;
    btl_result_lists_restore();
    act_followup_add({ATTACK_SECOND_TRY});
}

// The parameter's highest bit makes it a critical hit.
void follow_on(RowMask targets) {
    // A parameter of 0x85 adds attack 5 as a critical hit. The low seven bits limit the attack id
    // to 127.
    act_followup_add({parameter() & 0x7F, parameter() >= 0x80});
    btl_act.next_targets = targets;
    btl_act.flags |= ACT_KEEPS_CAMERA | ACT_DROPS_THE_FALLEN;
}

void second_half() { follow_on(btl_act.targets); }

void second_half_on_the_others() {
    // One party row among the targets makes it the party's side. The second attack goes to those
    // present there who have not fallen and were not targets of the first.
    RowMask side = btl_act.targets & PARTY_SIDE ? PARTY_SIDE : ENEMY_SIDE;
    follow_on(side & btl_state.present & ~btl_rows_with(STATUS_FALLEN) & ~btl_act.targets);
    btl_act.flags |= ACT_TARGETS_STAND;
}

void one_of_seven_strengths() {
    // The same draw moves the action id and sets the power: 0 gives 4 * 8 = 32, and 6 gives 10 * 8
    // = 80.
    int draw = btl_rand_scaled(7);
    btl_act.action_id += draw;
    btl_act.power = (draw + 4) * 8;
}

// The target

void never_heals() {
    // A hit that would restore the target is turned into a miss.
    if (hit_meets(AFFINITY_FULL_RECOVERY)) btl_hit.missed = true;
}

void leaves_no_answer() { btl_act.unanswering |= hit_enemy(); }

void leaves_nothing() {
    // Members keep their money and are not marked as robbed.
    if (!hit_enemy()) return;
    leaves_no_answer();
    btl_timing(btl_hit.row).robbed = true;
    hit_target().money = 0;
}

void from_one_side() {
    // The flag counts as 0 or 1. With a parameter of 1 a target that is turned round is hit from
    // behind, with 0 one that is not; any other value never matches.
    btl_hit.from_behind = bool(hit_target().flags & ACTOR_TURNED_ROUND) == parameter();
    btl_hit.kind &= ~DAMAGE_CRITICAL;
}

void flinch() { btl_hit.reaction = hit_target().hurt_reaction; }
void no_reaction() { btl_hit.reaction = REACTION_NONE; }

// The member is not taken out here: this posts the event and sets the reaction. Enemies are left
// alone.
void remove_member() {
    if (!row_is_member(btl_hit.row)) return;
    btl_event_post(EVENT_MEMBER_LEAVES, btl_hit.row);
    flinch();
}

void blow_away() {
    btl_data.departed |= row_bit(btl_hit.row);
    remove_member();
    // Needed for enemies, for whom remove_member returns before it sets a reaction.
    flinch();
}

void drive_off_enemy() { btl_data.departed |= hit_enemy(); }

void push_to_other_row() {
    if (!btl_layout_near() || !row_is_member(btl_hit.row)) return;
    hit_target().flags ^= ACTOR_BACK_ROW;
    // Reads the flag after the flip, so the reaction shows the row that the member ends up in.
    btl_hit.reaction = hit_target().flags & ACTOR_BACK_ROW ? REACTION_TO_BACK : REACTION_TO_FRONT;
}

// The parameter is a percentage around 100: 150 adds 50 points, 70 takes 30 away, and 100 changes
// nothing. btl_stat_pct_add limits the sum.
template <StatKind... KINDS>
void change_targets_stats() {
    btl_stat_pct_add(btl_hit.row, parameter() - 100, {KINDS...});
}

// Runs in the phase of a hit, yet changes the actor and not the target.
template <StatKind KIND>
void change_own_stat() {
    btl_stat_pct_add(btl_act.actor, parameter() - 100, {KIND});
}

// Thieves

void take_money() {
    if (!row_is_member(btl_hit.row)) return;
    // A thief of level 15 asks for 15 * 20 = 300 coins, or for all that the party has if that is
    // less.
    int amount = std::min<uint32_t>(btl_act.level * COINS_OF_A_LEVEL, party_money_get());
    // Keeps the thief's total below 0xFFFF. If the sum would reach it, nothing is taken and no
    // message appears.
    if (act_attacker().stolen_money + amount < 0xFFFF) {
        act_attacker().stolen_money += party_money_sub(amount);
        btl_message_post(btl_act.actor, MESSAGE_MONEY_LOST, {amount});
    }
    if (btl_act.power == 0) flinch();
}

void take_item() {
    if (!row_is_member(btl_hit.row)) return;
    // A thief holds one item at most; while it has one, no further grab is posted.
    if (act_attacker().stolen_item == NO_ITEM) btl_event_post(EVENT_THIEF_GRABS, btl_act.actor);
    if (btl_act.power == 0) flinch();
}

// The whole battle

void needs_a_way_out() {
    if (!(btl_formation.setup.flags & SETUP_ESCAPE_POSSIBLE)) btl_act.failure = MESSAGE_NO_ESCAPE;
}

void end_battle() { btl_state.over_flags |= BTL_OVER_ENDED; }

void needs_company() {
    // The template argument is spelled out because std::popcount takes unsigned types only, and a
    // mask narrower than int would be promoted by the &. Fallen members are not filtered out.
    if (std::popcount<RowMask>(btl_state.party_present & MEMBER_ROWS) < 2) btl_act.failure = MESSAGE_NOBODY_TO_MERGE;
}

void revive_party() {
    for (int row : RowsOf{fallen_members()}) {
        btl_record(row).status &= ~STATUS_FALLEN;
        btl_record(row).hp = btl_record(row).max_hp;
    }
}

void fill_others_limits() {
    // Members whose limit level is 0 have no limits, so their gauge is left as it is.
    for (int row : RowsOf{btl_member_rows() & btl_state.party_present})
        if (row != btl_act.actor && btl_data.members[row].limit_level != 0)
            btl_data.members[row].limit_gauge = LIMIT_FULL;
}

// The damage

void eightfold_on_equals() {
    if (btl_act.level == hit_target().level) btl_hit.damage *= 8;
}

void times_own_ailments() {
    constexpr Statuses LIGHT = STATUS_VENOM | STATUS_GLOOM | STATUS_HUSHED | STATUS_SLUGGISH | STATUS_DAZZLED;
    constexpr Statuses GRAVE = STATUS_HARDENING | STATUS_DOOMED;
    Statuses status = btl_act.actor_status;
    // Critical HP and each light ailment count once, each grave one twice. An actor with critical
    // HP, venom and doom multiplies by 1 + 1 + 1 + 2 = 5.
    btl_hit.damage *=
        1 + btl_hp_critical(btl_act.actor) + std::popcount(status & LIGHT) + 2 * std::popcount(status & GRAVE);
}

// The two factors multiply, so a doomed actor with critical HP does eight times the damage.
void times_own_peril() {
    if (btl_hp_critical(btl_act.actor)) btl_hit.damage *= 2;
    if (btl_act.actor_status & STATUS_DOOMED) btl_hit.damage *= 4;
}

void times_fallen_members() { btl_hit.damage *= 1 + std::popcount(fallen_members()); }

// The power

void power_of_enemy_levels() {
    RowMask enemies = btl_act.targets & ENEMY_SIDE;
    int levels = 0;
    for (int row : RowsOf{enemies}) levels += btl_record(row).level;
    // The average is rounded down: levels 20 and 25 give 22. Without an enemy among the targets
    // the power is 0.
    btl_act.power = divide_or_zero(levels, std::popcount(enemies));
}

// Scripts can leave more than the maximum, which must not make the power boundless.
void power_by_share(int64_t value, int64_t maximum) {
    // Multiplies before dividing, so that the share is not rounded away. A first power of 20 gives
    // 20 * 3 * 500 / 1,000 + 1 = 31 at half HP and 61 at full. A maximum of 0 leaves a power of 1.
    btl_act.power = divide_or_zero(btl_act.first_power * 3 * std::min(value, maximum), maximum) + 1;
}

void power_of_hp() { power_by_share(act_attacker().hp, act_attacker().max_hp); }
void power_of_mp() { power_by_share(act_attacker().mp, act_attacker().max_mp); }

int useful_ap(OrbSlot orb) {
    if (orb_slot_id(orb) == NO_ORB) return 0;
    uint32_t most = 0;
    // The last entry that is not 0xFFFF wins. Levels of 20, 50 and 0xFFFF make 5,000 the most that
    // counts, however much more AP the orb has gathered.
    for (uint16_t hundreds : kernel_orb(orb_slot_id(orb)).ap_levels)
        if (hundreds != 0xFFFF) most = hundreds * 100;
    return std::min(orb_slot_ap(orb), most);
}

void power_of_orbs() {
    const MemberBattleRecord* member = btl_member(btl_act.actor);
    if (!member) return;
    int total = 0;
    for (OrbSlot orb : member->character->weapon_orbs) total += useful_ap(orb);
    // Only whole steps of 10,000 AP count. A total of 250,000 with a first power of 32 gives 32 *
    // 25 / 16 + 1 = 51.
    btl_act.power = btl_act.first_power * (total / 10'000) / 16 + 1;
}

// Grows with every 128 kills: 1,000 kills make 7 steps, and with a first power of 16 that gives 7
// * 16 / 16 + 10 = 17. Without a member record the power stays as it was.
void power_of_kills() {
    if (const MemberBattleRecord* member = btl_member(btl_act.actor))
        btl_act.power = member->character->kill_count / 128 * btl_act.first_power / 16 + 10;
}

// Uses the shown gauge because step_limit_id has already emptied the real one when a limit gets
// here. A shown gauge of 200 at level 2 with a first power of 16 gives 25 * 16 / 16 + 1 = 26.
void power_of_limit_gauge() {
    if (const MemberBattleRecord* member = btl_member(btl_act.actor))
        btl_act.power = member->shown_limit_gauge * member->limit_level / 16 * btl_act.first_power / 16 + 1;
}

// An effect that acts at several moments has one rule for each phase.
struct AddedRule {
    AddedEffect effect;
    AddedPhase phase;
    void (*run)();
};

// A pair of effect and phase may stand here only once, as btl_added_effect_run stops at the first
// match. Functions that use btl_hit belong to the phases that deal with a single target, not to
// ADDED_ON_LOAD or ADDED_AFTER_PASS.
constexpr AddedRule ADDED_RULES[] = {
    {RANDOM_HITS, ADDED_ON_LOAD, random_hits},
    {OR_ELSE_ABILITY_97, ADDED_ON_LOAD, flag_action<ACT_SHOWS_MISSES>},
    {OR_ELSE_ABILITY_97, ADDED_AFTER_VERDICT, never_heals},
    {OR_ELSE_ABILITY_97, ADDED_ON_HIT, leaves_no_answer},
    {OR_ELSE_ABILITY_97, ADDED_AFTER_PASS, second_try},
    {SOMETIMES_ABILITY_96, ADDED_ON_LOAD, rare_form},
    {TRANSFORMS, ADDED_AFTER_PASS, added_transform},
    {FROM_BEHIND, ADDED_BEFORE_FORMULA, from_one_side},
    {ENDS_THE_BATTLE, ADDED_ON_LOAD, needs_a_way_out},
    {ENDS_THE_BATTLE, ADDED_AFTER_PASS, end_battle},
    {STEALS_COINS, ADDED_ON_HIT, take_money},
    {STEALS_AN_ITEM, ADDED_ON_HIT, take_item},
    {RANDOM_OBJECT, ADDED_ON_LOAD, one_of_seven_strengths},
    {HARD_ON_EQUALS, ADDED_AFTER_FORMULA, eightfold_on_equals},
    {HARDER_WHEN_AILING, ADDED_AFTER_FORMULA, times_own_ailments},
    {HARDER_IN_PERIL, ADDED_AFTER_FORMULA, times_own_peril},
    {HARDER_FOR_THE_FALLEN, ADDED_AFTER_FORMULA, times_fallen_members},
    {HARD_ON_HIGH_LEVELS, ADDED_BEFORE_FORMULA, power_of_enemy_levels},
    {RAISES_THE_FALLEN, ADDED_AFTER_PASS, revive_party},
    {PLAYS_REELS, ADDED_ON_LOAD, added_reel_result},
    {MERGES_THE_PARTY, ADDED_ON_LOAD, needs_company},
    {MERGES_THE_PARTY, ADDED_AFTER_PASS, added_party_merge},
    {SWALLOWS_A_MEMBER, ADDED_ON_HIT, remove_member},
    {BLOWS_A_MEMBER_AWAY, ADDED_ON_HIT, blow_away},
    {PLAYS_SLOTS, ADDED_ON_LOAD, added_slots_result},
    {FILLS_LIMIT_GAUGES, ADDED_AFTER_PASS, fill_others_limits},
    {ALL_STATS_BY, ADDED_ON_HIT, change_targets_stats<PCT_ATTACK, PCT_MAGIC_ATTACK, PCT_DEFENCE, PCT_MAGIC_DEFENCE>},
    {OWN_EVADE_BY, ADDED_ON_HIT, change_own_stat<PCT_EVADE>},
    {OWN_ATTACK_BY, ADDED_ON_HIT, change_own_stat<PCT_ATTACK>},
    {THEN_SAME_TARGETS, ADDED_ON_HIT, leaves_no_answer},
    {THEN_SAME_TARGETS, ADDED_AFTER_PASS, second_half},
    {CHANGES_ROW, ADDED_ON_HIT, push_to_other_row},
    {THEN_THE_OTHERS, ADDED_AFTER_PASS, second_half_on_the_others},
    {DRIVES_OFF, ADDED_ON_HIT, drive_off_enemy},
    {DEFENCES_BY, ADDED_ON_HIT, change_targets_stats<PCT_DEFENCE, PCT_MAGIC_DEFENCE>},
    {ALSO_THE_FALLEN, ADDED_ON_LOAD, flag_action<ACT_TAKES_THE_FALLEN>},
    {ALSO_THE_FALLEN, ADDED_ON_HIT, no_reaction},
    {POWER_OF_HP, ADDED_BEFORE_FORMULA, power_of_hp},
    {POWER_OF_MP, ADDED_BEFORE_FORMULA, power_of_mp},
    {POWER_OF_ORBS, ADDED_BEFORE_FORMULA, power_of_orbs},
    {POWER_OF_KILLS, ADDED_BEFORE_FORMULA, power_of_kills},
    {POWER_OF_LIMIT_GAUGE, ADDED_BEFORE_FORMULA, power_of_limit_gauge},
    {LEAVES_NO_SPOILS, ADDED_AFTER_VERDICT, never_heals},
    {LEAVES_NO_SPOILS, ADDED_ON_HIT, leaves_nothing},
};

}  // namespace

// Returning at the match also matters when the function loads another attack, as rare_form does:
// the loop does not go on with the new effect. An effect without a rule for this phase does
// nothing.
void btl_added_effect_run(AddedPhase phase) {
    for (const AddedRule& rule : ADDED_RULES)
        if (rule.effect == btl_act.added_effect && rule.phase == phase) return rule.run();
}
