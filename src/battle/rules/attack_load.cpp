// Spells, items, limits, enemies' attacks and weapons all fill in the same fields of the action.
#include "battle/rules/action.h"
#include "battle/rules/events.h"
#include "battle/rules/list_states.h"
#include "battle/rules/scene_file.h"
#include "party/levels.h"
#include "state/kernel.h"

namespace {

// Levels of five and up all reach this cap in act_repeat_set: 5 + 3 is 8 already.
constexpr int MOST_REPEATS = 8;
// Packed as act_status_set reads it: 5 >> 6 is mode 0, which inflicts, and 5 * 4 gives a chance of
// 20.
constexpr int WEAPON_STATUS_CHANGE = 5;  // inflicts, one time in five
constexpr std::array FROG_SOUNDS = {363, 364, 5};

// The scripts of the abilities from FIRST_ABILITY on; 0 leaves the action's own.
constexpr std::array<int, FIRST_LIMIT - FIRST_ABILITY> ABILITY_SCRIPTS = {
    0,  0,  60, 61, 62, 63, 64, 65, 66, 0,  0,  0, 0, 0, 0, 0,  //
    64, 65, 66, 67, 68, 69, 70, 71, 67, 72, 68, 0, 0, 0, 0, 0,
};

// The two bits above the lowest six choose the mode, and those six hold the chance in steps of
// four: 0x4A gives mode 1, remove, with a chance of 10 * 4 = 40. Mode 3, as in 0xFF, means no
// change at all, so the change stays emptied and the chance keeps its old value.
void act_status_set(int mode_and_chance, int32_t statuses) {
    constexpr std::array MODES = {&StatusChange::inflict, &StatusChange::remove, &StatusChange::toggle};
    btl_act.change = {};
    size_t mode = mode_and_chance >> 6;
    if (mode >= MODES.size()) return;
    btl_act.change_chance = (mode_and_chance & 0x3F) * 4;
    // With the sign bit set the value is no status mask. It then inflicts captivity, even if the
    // mode said remove or toggle, and the two lowest bits tell which kind: 0x80000002 gives
    // captive mode 2.
    if (statuses >= 0) {
        btl_act.change.*MODES[mode] = statuses;
        return;
    }
    btl_act.change.inflict = STATUS_CAPTIVE;
    btl_data.captive_mode = static_cast<CaptiveMode>(statuses & 3);
}

// The parameter has to be in place before the run at the end. act_attack_load and step_item_load
// call this last, so an effect that acts on loading finds the other fields filled and may change
// them.
void act_added_effect_set(const ActionEffect& effect) {
    btl_act.added_effect = effect.added_effect == 0xFF ? NO_ADDED_EFFECT : effect.added_effect;
    btl_act.added_parameter = effect.added_effect_parameter;
    btl_added_effect_run(ADDED_ON_LOAD);
}

// Shared by attacks and items. Target flags go through the default, so flags that were set earlier
// survive; the other fields are overwritten. Elements of 0xFFFF stand for none and become 0, or
// they would count as every element at once.
void load_effect(const ActionEffect& effect) {
    act_target_flags_default(effect.target_flags);
    btl_act.action_id = effect.presentation;
    btl_act.formula = effect.formula;
    btl_act.power = effect.power;
    btl_act.elements = effect.elements == 0xFFFF ? 0 : effect.elements;
    btl_act.special = effect.special_flags;
    act_status_set(effect.status_change, effect.statuses);
}

void set_cameras(int16_t single, int16_t several) {
    btl_act.camera_single = single;
    btl_act.camera_several = several;
}

void set_sounds(const std::array<int, 3>& sounds) {
    btl_act.hit_sound = sounds[0];
    btl_act.critical_sound = sounds[1];
    btl_act.miss_sound = sounds[2];
}

// Finds the record and, on the way, sets what depends on the kind of attack: name, script or list
// slot. The ranges are tested from the top down, so limits must come before abilities. Null makes
// act_attack_load cancel the action.
const AttackRecord* choose_record() {
    int attack = btl_act.attack;
    if (btl_act.command == COMMAND_ENEMY_ATTACK) {
        btl_act.name_id = btl_scene_attack_index(attack);
        return btl_act.name_id < SCENE_ATTACK_COUNT ? &btl_scene.attacks[btl_act.name_id] : nullptr;
    }
    if (attack >= FIRST_LIMIT) {
        // Place and rank are different numbers. The place is where the limit's record lies in the
        // member's battle record, the rank is its position among the character's own limits and
        // picks the script. act_limit_place has already refused a rank of -1, so the sum can't
        // fall below SCRIPT_FIRST_LIMIT.
        int place = act_limit_place(btl_act.actor, attack - FIRST_LIMIT);
        if (place < 0) return nullptr;
        btl_act.script = SCRIPT_FIRST_LIMIT + act_limit_rank(btl_act.actor, attack - FIRST_LIMIT);
        return &party_battle_records[btl_act.actor].limits.records[place];
    }
    if (attack >= FIRST_ABILITY) {
        // Limits have been dealt with above, so the index stays inside the table. The third
        // ability, index 2, gets script 60; the first two hold 0 and keep the script they came
        // with.
        if (int script = ABILITY_SCRIPTS[attack - FIRST_ABILITY]) btl_act.script = script;
        // Without a slot, act_attack_load skips use_list_entry, so an ability spends no uses from
        // the member's list.
        btl_act.list_slot = -1;
    }
    return &kernel_attack(attack);
}

// Callers must have checked that uses isn't 0, since nothing here stops the count from going below
// it. The event makes the member's lists stale by way of EVENT_LISTS_STALE.
void spend_use(PartyAbility& entry, CommandList list) {
    if (entry.uses == UNLIMITED_USES) return;
    entry.uses--;
    btl_event_post(EVENT_LISTS_CHANGED, btl_act.actor, list_bit(list));
}

void use_list_entry(PartyAbility& entry, const AttackRecord& record) {
    btl_act.cost = entry.cost;
    if (btl_act.priority >= PRIORITY_LIMIT) btl_act.supports.flags = entry.flags;

    // At most one of these branches applies. A linked use is spent instead of an ordinary one,
    // even for a summon, and the link count serves as the repeat level: a count of 1 gives four
    // repeats.
    if (entry.link_uses != 0 && entry.link_count != 0) {
        entry.link_uses--;
        act_repeat_set(entry.link_count);
        btl_event_post(EVENT_LISTS_CHANGED, btl_act.actor, list_bit(LIST_MAGIC) | list_bit(LIST_SUMMONS));
    } else if (btl_act.command == COMMAND_SUMMON) {
        if (entry.uses != 0) return spend_use(entry, LIST_SUMMONS);
        // Loading still goes on after this; only the failure is noted in the action.
        btl_act.failure = MESSAGE_SUMMON_SPENT;
    } else if (act_is(ACT_SEVERAL_CHOSEN)) {
        if (entry.uses != 0) return spend_use(entry, LIST_MAGIC);
        // With no use left the spell isn't refused. The action is only marked, and only if the
        // spell could be aimed at one or all in the first place.
        if (record.effect.target_flags & TARGET_ONE_OR_ALL) btl_act.flags |= ACT_SPREAD_SPENT;
    }
}

// A limit gets one camera for both cases, however many targets it has, and in a duel the record's
// second camera field supplies it.
void choose_cameras(const AttackRecord& record) {
    uint16_t of_limit = btl_state.mode_flags & BTL_MODE_DUEL ? record.camera_several : record.camera_single;
    if (btl_act.command == COMMAND_LIMIT) return set_cameras(of_limit, of_limit);
    set_cameras(record.camera_single, record.camera_several);
}

// The three arrays of the enemy's record run in parallel, so the place of the attack's id also
// finds its script and camera. An attack that isn't listed changes nothing. It must run after
// choose_cameras, whose choice it replaces.
void use_enemys_own_way(const EnemyRecord& enemy) {
    size_t place = std::ranges::find(enemy.attack_ids, btl_act.attack) - enemy.attack_ids.begin();
    if (place == enemy.attack_ids.size()) return;
    btl_act.script = enemy.attack_scripts[place];
    int16_t camera = enemy.attack_cameras[place];
    if (camera != CAMERA_DEFAULT && btl_act.command != COMMAND_LIMIT) set_cameras(camera, camera);
}

void load_weapon(const WeaponBattleRecord& weapon) {
    btl_act.power = WEAPON_POWER;
    btl_act.formula = weapon.formula;
    btl_act.accuracy = weapon.accuracy;
    btl_act.elements = weapon.elements;
    btl_act.special = weapon.special_flags;
    btl_act.action_id = weapon.action_id;
    btl_act.hit_mark = weapon.hit_mark;
    act_status_set(WEAPON_STATUS_CHANGE, weapon.statuses);
    act_target_flags_default(weapon.target_flags);
    set_sounds(weapon.sounds);
    // Each camera is tested by itself: one that was set earlier stays, while the other may still
    // come from the weapon.
    if (btl_act.camera_single == CAMERA_DEFAULT) btl_act.camera_single = weapon.camera;
    if (btl_act.camera_several == CAMERA_DEFAULT) btl_act.camera_several = weapon.camera;
}

}  // namespace

// Unlike choose_record this changes nothing in the action. For numbers of the scene's range, an
// index of SCENE_ATTACK_COUNT means that the scene hasn't got the attack, and the answer is null.
const AttackRecord* act_attack_record_find(int attack) {
    if (attack < FIRST_SCENE_ATTACK) return &kernel_attack(attack);
    int index = btl_scene_attack_index(attack);
    return index < SCENE_ATTACK_COUNT ? &btl_scene.attacks[index] : nullptr;
}

// May run several times for one action, since act_attack_switch comes back here. The counter goes
// up before anything else, so after MOST_ROUNDS loads the next one cancels the action and a chain
// of switches has to end.
void act_attack_load() {
    ActionRecord& act = btl_act;
    const AttackRecord* record = ++act.loads <= MOST_ROUNDS ? choose_record() : nullptr;
    if (!record) {
        act.script = SCRIPT_CANCELLED;
        return;
    }
    // The order decides the cost: first the record's, then the list entry's own, and last 0 for
    // forced and echoed actions. An echo also skips the list entry, so it spends no uses.
    act.cost = record->mp_cost;
    if (act.list_slot >= 0 && !act_is(ACT_IS_ECHO))
        use_list_entry(party_battle_records[act.actor].abilities[act.list_slot], *record);
    if (act.priority == PRIORITY_FORCED || act_is(ACT_IS_ECHO)) act.cost = 0;

    choose_cameras(*record);
    if (act.command == COMMAND_MAGIC && act.attack == SPELL_DOOM) {
        act.script = SCRIPT_EFFECT_ONLY;
        btl_record(act.actor).status &= ~STATUS_DOOMED;
    } else if (const EnemyRecord* enemy = btl_enemy_record(act.actor)) {
        use_enemys_own_way(*enemy);
    }

    load_effect(record->effect);
    act.accuracy = record->accuracy;
    // Whole numbers, so 95 becomes 47. Magical attacks keep their accuracy.
    if (!act_special(SPECIAL_MAGICAL) && act.actor_status & STATUS_DAZZLED) act.accuracy /= 2;
    act.hurt_kind = record->hurt_reaction;
    // A negative answer leaves the hit mark that was there before.
    if (int mark = act_hit_mark(record->impact_effect); mark >= 0) act.hit_mark = mark;
    // The cast brings back the sign: a stored 0xFFFF becomes -1, not 65535. The one sound then
    // serves for hit, critical and miss alike.
    int sound = static_cast<int16_t>(record->impact_presentation);
    set_sounds({sound, sound, sound});
    act_added_effect_set(record->effect);
}

void step_item_load() {
    const ItemRecord& item = kernel_item(btl_act.attack);
    btl_act.accuracy = 255;
    set_cameras(item.camera, item.camera);
    load_effect(item.effect);
    act_added_effect_set(item.effect);
}

// An actor without a member's record keeps the fields he came with, but the changes below apply to
// him too. They must follow load_weapon, which would overwrite them.
void step_weapon_load() {
    if (const MemberBattleRecord* member = btl_member(btl_act.actor)) load_weapon(member->weapon);
    if (btl_act.actor_status & STATUS_DAZZLED) btl_act.accuracy /= 2;
    if (btl_act.actor_status & STATUS_FROG) {
        set_sounds(FROG_SOUNDS);
        btl_act.hit_mark = 0;
    }
    if (btl_timing(btl_act.actor).shown_hp == LUCKY_HP) {
        btl_act.elements = 0;
        btl_act.change = {};
    }
}

// Whoever sets the flags first wins. To let a new attack bring its own, set them back to
// TARGET_FLAGS_UNSET first, as act_attack_switch does.
void act_target_flags_default(int flags) {
    if (btl_act.target_flags == TARGET_FLAGS_UNSET) btl_act.target_flags = flags;
}

// Level 1 gives four repeats, level 5 gives eight, and so does level 6. The supports keep the
// level itself, uncapped.
void act_repeat_set(int level) {
    btl_act.supports.repeats = level;
    btl_act.repeats = std::min(level + 3, MOST_REPEATS);
}

void act_followup_add(FollowUp follow_up) {
    // A zero entry counts as free. The first one is taken, so follow-ups stand in the order they
    // were added.
    auto place = std::ranges::find_if(btl_act.follow_ups, std::logical_not());
    if (place != btl_act.follow_ups.end()) *place = follow_up;
    btl_act.sub_actions++;
}

// Answers -1 both for a limit that isn't the character's own and for one that has no record in
// this battle.
int act_limit_place(int member, int limit) {
    if (act_limit_rank(member, limit) < 0) return -1;
    const auto& ids = party_battle_records[member].limits.ids;
    auto place = std::ranges::find(ids, limit);
    return place == ids.end() ? -1 : place - ids.begin();
}

// Empty slots aren't counted: with slots A, none, B, the limit B has rank 1 although it sits in
// slot 2. A row without a member answers -1, because the loop never starts.
int act_limit_rank(int row, int limit) {
    const MemberBattleRecord* member = btl_member(row);
    int rank = 0;
    for (int slot = 0; member && slot < LIMIT_SLOTS; slot++) {
        int id = btl_char_limit_of(member->character->id, slot);
        if (id == NO_LIMIT) continue;
        if (id == limit) return rank;
        rank++;
    }
    return -1;
}

void act_attack_switch(int attack) {
    btl_act.attack = btl_act.name_id = attack;
    // Without this the old attack's flags would stay, as load_effect only fills in flags that are
    // unset.
    btl_act.target_flags = TARGET_FLAGS_UNSET;
    act_attack_load();
}
