// How much an action does. All is worked out in 64 bits; the caps come afterwards.
#include "battle/rules/action.h"
#include "state/battle_deeds.h"
#include "state/battle_display.h"
#include "state/battle_random.h"
#include "state/game_clock.h"
#include "state/save_vars.h"

namespace {

// Places in DMG_FORMULA_TABLE. The special formulas fill its second half.
enum : int { FORMULA_PHYSICAL = 1, FORMULA_OF_CURRENT = 3, FORMULA_OF_MAXIMUM = 4, FIRST_SPECIAL_FORMULA = 16 };

// What its class makes of a formula.
enum : uint8_t { CLASS_PHYSICAL = 1, CLASS_SPECIAL = 2, CLASS_NAMES_AN_EFFECT = 4 };
// Indexed by the upper four bits of the formula; the lower four are the id. 0x11 is class 1 with
// id 1, dmg_physical. 0x68 is class 6, which is special, so its id 8 becomes entry 24, dmg_dice.
// In 0xA3, class 10, the 3 names an added effect and the formula is dmg_physical.
constexpr auto FORMULA_CLASS_FLAGS = [] {
    std::array<uint8_t, 16> of{};
    of[0] = of[1] = of[3] = of[11] = CLASS_PHYSICAL;
    of[6] = CLASS_PHYSICAL | CLASS_SPECIAL;
    of[7] = CLASS_SPECIAL;
    of[10] = CLASS_PHYSICAL | CLASS_NAMES_AN_EFFECT;
    return of;
}();
// What the ids 0-8 of SPECIAL_BLOW add.
constexpr std::array<int, 9> FORMULA_CLASS_EFFECT_IDS = {HARDER_WHEN_AILING,  HARDER_IN_PERIL, HARDER_FOR_THE_FALLEN,
                                                         HARD_ON_HIGH_LEVELS, POWER_OF_HP,     POWER_OF_MP,
                                                         POWER_OF_ORBS,       POWER_OF_KILLS,  POWER_OF_LIMIT_GAUGE};

// The formula must stay below 256, because the class is an index into tables of 16.
int formula_class() { return btl_act.formula >> 4; }
bool class_is(uint8_t flag) { return FORMULA_CLASS_FLAGS[formula_class()] & flag; }

// Takes three tenths off: 1000 becomes 700.
int64_t dmg_mod_shield(int64_t damage) { return btl_hit.old_status & STATUS_GLOOM ? damage - damage * 3 / 10 : damage; }

// Of 900, a repeated action does 450 and one shared by several targets 600. The two cuts don't add
// up, since a repeated one returns first. Targets picked at random aren't shared among, so they
// take the full number.
int64_t dmg_mod_split(int64_t damage, bool made_for_all = false) {
    if (btl_act.repeats != 0) return damage / 2;
    bool shared = btl_act.target_count > 1 && !made_for_all && !(btl_act.target_flags & TARGET_RANDOM);
    return shared ? damage * 2 / 3 : damage;
}

// The guard comes before the bonus: 1000 is halved to 500, and 30 percent on top makes 650. Which
// guard counts depends on SPECIAL_MAGICAL, which dmg_formula_split may have cleared.
int64_t dmg_mod_guard(int64_t damage) {
    bool magical = act_special(SPECIAL_MAGICAL);
    if (btl_hit.old_status & (magical ? STATUS_SPELL_GUARD : STATUS_BLOW_GUARD)) {
        btl_hit.guard_flag = magical ? EFFECT_SPELL_GUARDED : EFFECT_BLOW_GUARDED;
        damage /= 2;
    }
    return damage + damage * btl_act.bonus_percent / 100;
}

// Takes up to a sixteenth off, and leaves at least 1.
int64_t dmg_variance(int64_t damage) { return std::max<int64_t>(1, damage * (3841 + btl_rand8()) >> 12); }

// Falls evenly with the defence, down to 0 at FULL_DEFENCE. All is multiplied before the division,
// so that little is lost to rounding.
int64_t against_defence(int64_t base) { return base * (FULL_DEFENCE - btl_hit.defence) * btl_act.power / 8192; }

// For a magical action strength holds the magic attack. Strength 50 at level 20 gives 420.
int64_t magic_base() { return (btl_act.strength + btl_act.level) * 6; }

// Unlike dmg_nothing, this also marks the hit as one without a number.
int64_t dmg_none() {
    btl_hit.no_number = true;
    return 0;
}

// The base grows in steps of 32: strength 64 at level 32 gives 64 + 64 * 3 = 256. The factors
// follow one by one in whole numbers, so changing their order can change the result.
int64_t dmg_physical() {
    const ActionRecord& act = btl_act;
    // Without the flag each blow of this action is critical, whatever hit_critical has rolled.
    if (!act_special(SPECIAL_CRITICAL_BY_CHANCE)) btl_hit.kind |= DAMAGE_CRITICAL;
    int64_t damage =
        against_defence(act.strength + (act.strength * act.level / 32) * ((act.strength + act.level) / 32));
    if (btl_hit.kind & DAMAGE_CRITICAL) damage *= 2;
    if (act.actor_status & STATUS_FRENZY) damage = damage * 3 / 2;

    bool close_combat = act.target_flags & TARGET_SHORT_RANGE || act.command == COMMAND_ENEMY_ATTACK;
    // The flags are joined first, so the damage is halved once even if both stand in the back row.
    if (close_combat && (hit_target().flags | act_attacker().flags) & ACTOR_BACK_ROW) damage /= 2;
    if (hit_target().flags & ACTOR_DEFENDING) damage /= 2;
    // In eighths: 16 doubles the damage, 8 leaves it as it is.
    if (btl_hit.from_behind) damage = damage * hit_target().back_blow_eighths / 8;
    if (act.actor_status & STATUS_FROG) damage /= 4;
    damage = dmg_mod_guard(dmg_mod_split(dmg_mod_shield(damage)));
    // The 0 comes out of dmg_variance as 1.
    return dmg_variance(act.actor_status & STATUS_SMALL ? 0 : damage);
}

// An action that always takes all isn't cut for having several targets, but is still halved when
// repeated.
int64_t dmg_magical() {
    int64_t damage = dmg_mod_shield(against_defence(magic_base()));
    return dmg_variance(dmg_mod_guard(dmg_mod_split(damage, act_always_takes_all())));
}

// Power 8 takes a quarter: 250 of 1000, or 125 when the action is repeated. Neither guards nor
// variance apply.
int64_t thirty_seconds_of(int64_t hp, int64_t mp) {
    int64_t damage = (act_special(SPECIAL_ON_HP) ? hp : mp) * btl_act.power / 32;
    return btl_act.repeats != 0 ? damage / 2 : damage;
}

int64_t dmg_current_fraction() { return thirty_seconds_of(hit_target().hp, hit_target().mp); }
int64_t dmg_max_fraction() { return thirty_seconds_of(hit_target().max_hp, hit_target().max_mp); }
// Leaves out defence and STATUS_GLOOM, but is shared and guarded like a spell. A base of 420 with
// power 10 gives 640 before those steps.
int64_t dmg_restore() { return dmg_variance(dmg_mod_guard(dmg_mod_split(magic_base() + btl_act.power * 22))); }
int64_t dmg_fixed_twenty() { return btl_act.power * 20; }
int64_t dmg_fixed_defended() { return dmg_variance(btl_act.power * (FULL_DEFENCE - btl_hit.defence) / 32); }

// Does no damage itself. It replaces the affinities of the hit with a single one, so whatever was
// there before is lost.
int64_t dmg_status_kind() {
    btl_hit.affinities = affinity_bit(hit_meets(AFFINITY_ABSORB) ? AFFINITY_DEATH : AFFINITY_FULL_RECOVERY);
    return 0;
}

// Overwrites the strength that dmg_formula_split has set; it stays so until the next sub-action.
int64_t dmg_physical_thrown() {
    btl_act.strength = btl_act.thrown_power * 2;
    return dmg_physical();
}

// Rounds up, so 100 among three targets is 34 each.
int64_t dmg_split() {
    int count = std::popcount(btl_act.targets);
    return divide_or_zero(btl_act.power + count - 1, count);
}

// Both this and the missing HP start from the shown HP, so together they make up max_hp.
int64_t dmg_own_hp() { return btl_timing(btl_act.actor).shown_hp; }
int64_t dmg_missing_hp() { return act_attacker().max_hp - dmg_own_hp(); }
int64_t dmg_nothing() { return 0; }

// Two to six dice, one for each ten levels. The total counts as often as the commonest face came
// up: 3, 3, 5 and 1 give 12 * 2 * 100 = 2400.
int64_t dmg_dice() {
    std::array<int, 6> of_face{};
    int total = 0;
    btl_dice_faces.fill(0xFF);
    for (int die = 0; die < std::clamp(btl_act.level / 10, 2, 6); die++) {
        int face = btl_rand_scaled(of_face.size());
        uint8_t& pair = btl_dice_faces[die / 2];
        // Two dice share a byte, the first in the lower half. Faces 2 and 4, counted from 0, make
        // 0xF2 and then 0x42; an F stands for no die.
        pair = die % 2 == 0 ? 0xF0 | face : face << 4 | (pair & 0x0F);
        of_face[face]++;
        total += face + 1;
        btl_rand_advance();
    }
    return total * std::ranges::max(of_face) * 100;
}

int64_t dmg_story_counter() { return save_var(VAR_BATTLES_LEFT); }
int64_t dmg_hp_minus_one() { return int64_t{hit_target().hp} - 1; }

// As a clock would read: 12:34 does 1234.
int64_t dmg_play_time() {
    auto lock = app_clock_lock();
    // 45240 seconds are 754 minutes, which gives 12 * 100 + 34 = 1234.
    int64_t minutes = save_record.play_time / 60;
    return minutes / 60 * 100 + minutes % 60;
}

// Goes by the one who is hit, not the attacker, and is 0 when that is no member. 25 kills make
// 250.
int64_t dmg_kill_count() {
    const MemberBattleRecord* member = btl_member(btl_hit.row);
    return member ? member->character->kill_count * 10 : 0;
}

// Counts the filled slots of the one who is hit: three in the weapon and two in the armour make
// 5555.
int64_t dmg_orb_count() {
    const MemberBattleRecord* member = btl_member(btl_hit.row);
    auto worn = [](const EquipmentOrbs& orbs) {
        return std::ssize(orbs) - std::ranges::count(orbs, NO_ORB, orb_slot_id);
    };
    return member ? (worn(member->character->weapon_orbs) + worn(member->character->armour_orbs)) * 1111 : 0;
}

// clang-format off
constexpr std::array<int64_t (*)(), 32> DMG_FORMULA_TABLE = {
    dmg_none, dmg_physical, dmg_magical, dmg_current_fraction,
    dmg_max_fraction, dmg_restore, dmg_fixed_twenty, dmg_fixed_defended,
    dmg_status_kind, dmg_physical_thrown, dmg_split, nullptr,
    nullptr, nullptr, nullptr, nullptr,
    dmg_own_hp, dmg_missing_hp, dmg_nothing, dmg_nothing,
    dmg_nothing, dmg_nothing, dmg_nothing, dmg_nothing,
    dmg_dice, dmg_story_counter, dmg_hp_minus_one, dmg_play_time,
    dmg_kill_count, dmg_orb_count, nullptr, nullptr,
};
// clang-format on

}  // namespace

// Where the class names an effect, the low bits are that effect's id and can't choose a formula as
// well.
int dmg_formula_id() {
    if (class_is(CLASS_NAMES_AN_EFFECT)) return FORMULA_PHYSICAL;
    return (btl_act.formula & 0x0F) + (class_is(CLASS_SPECIAL) ? FIRST_SPECIAL_FORMULA : 0);
}

bool dmg_formula_is_fraction() {
    return dmg_formula_id() == FORMULA_OF_CURRENT || dmg_formula_id() == FORMULA_OF_MAXIMUM;
}

void dmg_formula_split() {
    ActionRecord& act = btl_act;
    // Must come before the strength is chosen below, which depends on this flag.
    if (class_is(CLASS_PHYSICAL)) act.special &= ~SPECIAL_MAGICAL;
    if (class_is(CLASS_NAMES_AN_EFFECT)) {
        size_t id = act.formula & 0x0F;
        // Ids 9 to 15 have no entry and clear the added effect.
        act.added_effect = id < FORMULA_CLASS_EFFECT_IDS.size() ? FORMULA_CLASS_EFFECT_IDS[id] : NO_ADDED_EFFECT;
    }
    const BattleStatusRecord& attacker = act_attacker();
    act.strength = act_special(SPECIAL_MAGICAL) ? btl_stat_pct_apply(act.actor, attacker.magic_attack, PCT_MAGIC_ATTACK)
                                                : btl_stat_pct_apply(act.actor, attacker.attack, PCT_ATTACK);
}

// A blow that has just missed is worked out too, and takes its random numbers.
void dmg_formula_run() {
    // Comes first, as the formulas read the critical and from-behind marks that these steps leave.
    hit_steps_run(formula_class());
    auto formula = DMG_FORMULA_TABLE[dmg_formula_id()];
    // An empty place in the table ends here, before either added effect has run.
    if (btl_act.power == 0 || !formula) return;
    btl_added_effect_run(ADDED_BEFORE_FORMULA);
    // Asked again because the effect just run can change the power.
    if (btl_act.power == 0) return;
    btl_hit.damage = formula();
    btl_added_effect_run(ADDED_AFTER_FORMULA);
}
