// What an action does to one target, from whether it lands to what the player is shown.
#include "battle/rules/action.h"
#include "state/battle_display.h"
#include "state/battle_random.h"

namespace {

constexpr int CERTAIN_CHANGE = 252;
constexpr uint8_t COVERING_NOBODY = 0xFF;
constexpr std::array HURT_REACTIONS = {5, 6, 7, 18, 15};  // of a member, by the attack's hurt kind

// Whether the action's statuses take. Undoing a shape never fails, nor does helping a member.
bool exe_status_roll() {
    const ActionRecord& act = btl_act;
    Statuses touched = act.change.all(), old = btl_hit.old_status;
    bool helps = row_is_member(btl_hit.row) && touched & (STATUS_QUICK | STATUS_WARDED | STATUS_FRENZY);
    bool takes = true;
    if (act.change_chance < CERTAIN_CHANGE && (old & STATUS_FROG) != touched && (old & STATUS_SMALL) != touched &&
        !helps) {
        int chance = act.change_chance + act.change_chance * act.bonus_percent / 100;
        if (act.target_count > 1 && !act_always_takes_all()) chance = chance * 2 / 3;
        if (act.repeats != 0) chance /= 2;
        takes = btl_rand_scaled(100) + 1 < chance;
    }
    return takes && !(touched & STATUS_FALLEN && row_in(btl_data.departed, btl_hit.row));
}

int defence_of(int row) {
    const BattleStatusRecord& record = btl_record(row);
    int defence = act_special(SPECIAL_MAGICAL) ? btl_stat_pct_apply(row, record.magic_defence, PCT_MAGIC_DEFENCE)
                                               : btl_stat_pct_apply(row, record.defence, PCT_DEFENCE);
    return std::min(defence, FULL_DEFENCE);
}

void exe_target_setup(int row) {
    const BattleStatusRecord& record = btl_record(row);
    TargetHit& hit = btl_hit;
    hit = {.row = row, .old_status = record.status, .old_hp = record.hp, .old_mp = record.mp};
    hit.accuracy = btl_act.accuracy;
    hit.no_number = act_is(ACT_NO_NUMBER);
    hit.reaction = btl_act.power == 0 ? int{REACTION_NONE} : record.dodge_reaction;
    if (act_special(SPECIAL_DEFENDED)) hit.defence = defence_of(row);

    if (exe_status_roll()) {
        hit.change = btl_act.change;
        if (hit.old_status & STATUS_STONE) hit.change.inflict = 0;
        hit.touched = hit.change.all();
    } else {
        hit.missed = btl_act.power == 0;
    }
    if (act_special(SPECIAL_AFFINITIES))
        hit.guarded =
            btl_status_guard_mask(row, {.meets_wards = true, .revives = bool(hit.change.remove & STATUS_FALLEN)});
}

void btl_action_affinity() {
    const ActionRecord& act = btl_act;
    if (!act_special(SPECIAL_AFFINITIES)) return;
    Onset onset{act.elements, act.change.all(), act.command != COMMAND_ITEM, bool(act.change.remove & STATUS_FALLEN)};
    btl_hit.affinities = btl_affinity_masks(btl_hit.row, onset, act.power == 0);
}

// One who absorbs an attack takes its statuses the other way round, life and death too.
void exe_affinity_pre() {
    TargetHit& hit = btl_hit;
    if (hit_meets(AFFINITY_ABSORB)) {
        std::swap(hit.change.inflict, hit.change.remove);
        if (hit.change.inflict & STATUS_FALLEN) hit.affinities = affinity_bit(AFFINITY_DEATH);
        if (hit.change.remove & STATUS_FALLEN) hit.affinities = affinity_bit(AFFINITY_FULL_RECOVERY);
        hit.change.inflict &= ~STATUS_FALLEN;
        hit.change.remove &= ~STATUS_FALLEN;
    }
    if (hit_meets(AFFINITY_DEATH) && dmg_formula_is_fraction() && btl_rand_scaled(32) >= btl_act.power)
        hit.affinities = (hit.affinities & ~affinity_bit(AFFINITY_DEATH)) | affinity_bit(AFFINITY_NULLIFY);
    if (btl_act.power == 0 && hit_meets(AFFINITY_DOUBLE)) hit.accuracy *= 2;
    if (btl_act.power == 0 && hit_meets(AFFINITY_HALF)) hit.accuracy /= 2;
}

void fell_outright() {
    TargetHit& hit = btl_hit;
    hit.no_number = hit.old_status & STATUS_FALLEN;
    if (hit.no_number) {
        hit.missed = true;
        return exe_results_clear();
    }
    hit.change.inflict |= STATUS_FALLEN;
    hit.change.remove &= ~STATUS_FALLEN;
    hit.kind &= ~DAMAGE_RESTORES;
    hit.number = NUMBER_DEATH;
}

void recover_fully() {
    BattleStatusRecord& record = hit_target();
    record.hp = record.max_hp;
    record.mp = record.max_mp;
    btl_hit.kind = DAMAGE_RESTORES;
    btl_hit.no_number = false;
    btl_hit.change.inflict &= ~STATUS_FALLEN;
    btl_hit.number = NUMBER_FULL_RECOVERY;
}

void exe_affinity_post() {
    TargetHit& hit = btl_hit;
    if (hit_meets(AFFINITY_ABSORB)) {
        hit.kind ^= DAMAGE_RESTORES;
    } else {
        if (hit_meets(AFFINITY_DOUBLE)) hit.damage *= 2;
        if (hit_meets(AFFINITY_HALF)) hit.damage = (hit.damage + 1) / 2;
    }
    if (hit_meets(AFFINITY_DEATH)) return fell_outright();
    if (hit_meets(AFFINITY_FULL_RECOVERY) && !hit.missed) return recover_fully();
    if (!hit_meets(AFFINITY_NULLIFY)) return;
    if (hit.touched || btl_act.elements & ELEMENT_EARTH) hit.missed = true;
    exe_results_clear();
}

// Whether it hits, and for how much.
void judge(bool reflects) {
    TargetHit& hit = btl_hit;
    btl_action_affinity();
    exe_affinity_pre();
    if (btl_act.elements & ELEMENT_RESTORING) hit.kind |= DAMAGE_RESTORES;
    if (!act_special(SPECIAL_ON_HP)) hit.kind |= DAMAGE_TO_MP;
    if (btl_record(hit.row).flags & ACTOR_ELUSIVE) hit.missed = true;

    if (!hit.missed) dmg_formula_run();
    btl_added_effect_run(ADDED_AFTER_VERDICT);
    if (btl_act.power == 0) hit.no_number = true;
    if (exe_kind_immune(hit.row)) hit.affinities = affinity_bit(AFFINITY_NULLIFY);
    exe_affinity_post();

    bool feels_it = hit_meets(AFFINITY_DEATH) || hit_meets(AFFINITY_ABSORB) || hit_meets(AFFINITY_FULL_RECOVERY);
    if (!act_special(SPECIAL_HITS_THE_LIVING) && !(hit.old_status & STATUS_FALLEN) && !reflects && !feels_it)
        hit.missed = true;
}

void cap_damage() {
    TargetHit& hit = btl_hit;
    const MemberBattleRecord* member = btl_member(hit.row);
    int hp_cap = member ? member->hp_cap : MOST_HP, mp_cap = member ? member->mp_cap : MOST_MP;
    hit.damage = std::clamp<int64_t>(hit.damage, 0, hit.kind & DAMAGE_TO_MP ? mp_cap : hp_cap);
    if (exe_damage_immune(hit.row)) hit.damage = 0;
    if (hit.damage != 0 && btl_timing(btl_act.actor).shown_hp == LUCKY_HP) hit.damage = LUCKY_HP;
}

int exe_reaction_id(bool revived) {
    int row = btl_hit.row;
    if (revived) return row_is_enemy(row) ? REACTION_ENEMY_REVIVED : btl_hit.reaction;
    if (btl_has(row, STATUS_HALTED)) return REACTION_HALTED;
    if (btl_has(row, STATUS_FROG)) return REACTION_HURT;
    if (row_is_enemy(row)) return btl_record(row).hurt_reaction;
    return btl_act.hurt_kind < std::ssize(HURT_REACTIONS) ? HURT_REACTIONS[btl_act.hurt_kind] : REACTION_HURT;
}

void note_harm() {
    if (btl_hit.row != btl_act.actor) btl_act.harmed |= row_bit(btl_hit.row);
}

void choose_number() {
    TargetHit& hit = btl_hit;
    if (hit.missed || hit.no_number) {
        hit.sound = hit.missed ? btl_act.miss_sound : btl_act.hit_sound;
        if (hit.missed) hit.number = NUMBER_MISS;
        if (hit_meets(AFFINITY_DEATH)) hit.reaction = exe_reaction_id(false);
        return;
    }
    bool restores = hit.kind & DAMAGE_RESTORES;
    if (!restores) note_harm();
    if (hit.number == NUMBER_MISS) hit.number = hit.damage;
    hit.hit_mark = btl_act.hit_mark;
    hit.sound = hit.kind & DAMAGE_CRITICAL ? btl_act.critical_sound : btl_act.hit_sound;
    hit.reaction = restores || hit.number == 0 ? REACTION_NONE : exe_reaction_id(false);
}

// Of two opposites one drives out the other. Two moods only cancel out.
StatusChange with_opposites(StatusChange change, Statuses old) {
    if (change.inflict & STATUS_SLUGGISH) change.remove |= STATUS_QUICK;
    if (change.inflict & STATUS_QUICK) change.remove |= STATUS_SLUGGISH;
    for (auto [mood, opposite] : {std::pair{STATUS_GLOOM, STATUS_WRATH}, {STATUS_WRATH, STATUS_GLOOM}}) {
        if (!(change.inflict & mood)) continue;
        change.remove |= opposite;
        if (old & opposite) change.inflict &= ~mood;
    }
    return change;
}

void change_statuses(EffectEntry& entry) {
    TargetHit& hit = btl_hit;
    Statuses& status = btl_record(hit.row).status;
    Statuses old = status;
    Statuses open = ~hit.guarded | (hit.number == NUMBER_DEATH ? STATUS_FALLEN : Statuses{});
    StatusChange change = with_opposites(hit.change, old);
    Statuses now = ((old | (change.inflict & open)) & ~(change.remove & open)) ^ (change.toggle & open);
    status = now;
    hit.status_changed = now != old;
    if (!hit.status_changed) return;

    if (now & hit.touched) note_harm();
    if ((now ^ old) & STATUS_FALLEN)
        hit.reaction = exe_reaction_id(old & STATUS_FALLEN);
    else
        entry.flags |= EFFECT_STATUS_CHANGED;
}

void land(EffectEntry& entry) {
    btl_act.hits++;
    entry.flags |= EFFECT_HIT | btl_hit.guard_flag;
    btl_added_effect_run(ADDED_ON_HIT);
    if (btl_hit.row != btl_act.actor) btl_act.hit |= row_bit(btl_hit.row);
    // Of a great many hits, only the last few try.
    constexpr int MOST_TRIES = 8;
    if (act_is(ACT_PILFERS) && btl_act.random_hits <= MOST_TRIES) exe_steal();
}

// Without a number, a status that could have taken and did not is a miss.
void show_number(EffectEntry& entry) {
    const TargetHit& hit = btl_hit;
    if (!hit.no_number || (hit.missed && act_is(ACT_SHOWS_MISSES))) return exe_damage_display(entry);
    if (!hit.status_changed && btl_act.change.all() & ~hit.guarded) btl_damage_result_add(entry);
}

void close_entry(EffectEntry& entry) {
    int row = btl_hit.row;
    entry.status = btl_record(row).status;
    entry.reaction = btl_hit.covered ? REACTION_COVER : btl_hit.reaction;
    if (!btl_has(row, STATUS_FALLEN)) return;

    entry.flags = (entry.flags | EFFECT_FELLED) & ~EFFECT_STATUS_CHANGED;
    btl_act.felled |= row_bit(row);
    if (btl_act.command != COMMAND_REAP) return;
    exe_death_type_set(row, DEATH_REAPED);
    btl_damage_result_add(entry).number = NUMBER_DEATH;
}

}  // namespace

void exe_results_clear() {
    btl_hit.damage = 0;
    btl_hit.affinities = 0;
    btl_hit.change = {};
    btl_hit.touched = 0;
}

void exe_target_resolve(int source, int target, Reflections& reflections) {
    btl_record(target).covering = COVERING_NOBODY;
    int row = exe_cover(target);
    EffectEntry& entry = btl_effect_entry_add({.target = row, .source = row == target ? source : target});
    exe_target_setup(row);
    if (row != target) {
        btl_record(row).covering = btl_record(target).instance;
        btl_hit.covered = true;
        btl_hit_result_unlink_last();
    }

    bool reflects =
        !act_special(SPECIAL_NO_REFLECTION) && btl_has(row, STATUS_MIRROR) && !row_in(reflections.spent, row);
    judge(reflects);
    if (btl_hit.missed)
        exe_results_clear();
    else
        land(entry);
    if (reflects && !btl_hit.missed) {
        exe_reflect(source, reflections);
        entry.flags |= EFFECT_REFLECTED;
    }
    cap_damage();
    choose_number();
    if (!btl_hit.missed) change_statuses(entry);
    exe_hp_apply();

    show_number(entry);
    exe_drain_accumulate(source);
    if (act_by_enemy() && btl_act.command == COMMAND_SKILL) exe_skill_learn();
    close_entry(entry);
}
