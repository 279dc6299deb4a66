// Each command is a short list of steps that describe the action, and mostly btl_action_execute as the last.
#include "battle/rules/action.h"
#include "battle/rules/ai_events.h"
#include "battle/rules/events.h"
#include "battle/rules/items.h"
#include "battle/rules/scene_file.h"
#include "party/party.h"
#include "state/battle_deeds.h"
#include "state/battle_random.h"
#include "state/kernel.h"

namespace {

// Caps what coins_to_fell_all counts for one enemy, so that one with 60,000 HP raises the price no
// further than one with 10,000.
constexpr int MOST_HP_PAID_FOR = 10'000;

// This only marks the action. The calling step has to return by itself, and act_command_run then
// skips the steps that are left.
void cancel() { btl_act.script = SCRIPT_CANCELLED; }

// Only an item that was chosen in the menu has been reserved.
void use_up_item() {
    if (btl_act.priority == PRIORITY_TURN) btl_item_release(btl_act.actor, btl_act.sub_id);
}

// The sub id counts within the command's own kind, so 3 with FIRST_SUMMON becomes FIRST_SUMMON +
// 3. The rules that use this put it before act_attack_load.
template <int FIRST>
void step_attack_id() {
    btl_act.attack = FIRST + btl_act.sub_id;
}

void step_item_id() {
    // Weapons and everything after them are refused before the action changes; throwing a weapon
    // goes through step_throw_load.
    if (btl_act.sub_id >= INVENTORY_FIRST_WEAPON) return cancel();
    btl_act.attack = btl_act.sub_id;
    // A single party row among the targets is enough to make it a gift. This replaces the script
    // that the command's rule brought.
    btl_act.script = btl_act.targets & PARTY_SIDE ? SCRIPT_GIVE : SCRIPT_THROW;
    use_up_item();
}

// The abilities above the limits' ids need no gauge: the scripts of transformed members use them.
void step_limit_id() {
    // Ids from FIRST_ABILITY on already are attack ids and stay as they are. Lower ones count from
    // the first limit and get FIRST_LIMIT added below.
    btl_act.attack = btl_act.sub_id;
    if (btl_act.sub_id >= FIRST_ABILITY) return;
    // The refusal comes before the gauge is emptied and the use is counted, so a cancelled limit
    // costs nothing.
    if (act_limit_place(btl_act.actor, btl_act.sub_id) < 0) return cancel();
    btl_act.attack += FIRST_LIMIT;
    MemberBattleRecord& member = *btl_member(btl_act.actor);
    member.limit_gauge = 0;
    member.limit_uses++;
    // In a duel the gauge and the count still change, but no event is posted.
    if (!(btl_state.mode_flags & BTL_MODE_DUEL)) btl_event_post(EVENT_LIMIT_USED, btl_act.actor);
}

// An enemy's attack with an id of the kernel's is that spell, summon, skill or ability.
void step_enemy_attack_id() {
    struct Range {
        int first, end, command;
    };
    // The ranges adjoin and leave out their end, so at most one fits. An id from
    // FIRST_SCENE_ATTACK on fits none and keeps its command and name id.
    constexpr Range RANGES[] = {{0, FIRST_SUMMON, COMMAND_MAGIC},
                                {FIRST_SUMMON, FIRST_SKILL, COMMAND_SUMMON},
                                {FIRST_SKILL, FIRST_ABILITY, COMMAND_SKILL},
                                {FIRST_ABILITY, FIRST_SCENE_ATTACK, COMMAND_LIMIT}};
    if (btl_act.sub_id >= SCENE_ATTACK_COUNT) return cancel();
    btl_act.attack = btl_scene.attack_ids[btl_act.sub_id];
    for (const Range& range : RANGES) {
        if (btl_act.attack < range.first || btl_act.attack >= range.end) continue;
        // This does not change which steps are still to run, because act_command_run looked up the
        // rule before the first of them.
        btl_act.command = range.command;
        btl_act.name_id = btl_act.attack - range.first;
    }
}

void step_throw_load() {
    // Without a chosen weapon one is picked and stored as the sub id, so that the rest treats both
    // cases alike. An echo picks too, but posts no event.
    if (btl_act.sub_id == NO_SUB_ID) {
        btl_act.sub_id = btl_random_weapon_pick();
        if (btl_act.sub_id != NO_ITEM && !act_is(ACT_IS_ECHO))
            btl_event_post(EVENT_WEAPON_THROWN, btl_act.actor, btl_act.sub_id);
    }
    int id = btl_act.sub_id;
    // The weapon ids end before the first armour. The subtractions below rely on this check for a
    // valid weapon number.
    if (id < INVENTORY_FIRST_WEAPON || id >= INVENTORY_FIRST_ARMOUR) return cancel();
    use_up_item();

    const WeaponRecord& weapon = kernel_weapon(id - INVENTORY_FIRST_WEAPON);
    btl_act.attack = btl_act.name_id = id;
    btl_act.action_id = id - INVENTORY_FIRST_WEAPON;
    btl_act.power = WEAPON_POWER;
    // With a weapon attack of 40, a member whose strength is 60 throws with 100. An actor without
    // a member record adds nothing, and the check also keeps its row from being used as an index
    // into the party's records.
    btl_act.thrown_power =
        weapon.attack + (btl_member(btl_act.actor) ? party_battle_records[btl_act.actor].stats[STAT_STRENGTH] : 0);
    btl_act.hit_mark = act_hit_mark(weapon.impact_effect);
}

// Prices every targetable enemy as if it had the HP of the strongest. Enemies with 500, 2,000 and
// 300 HP cost 3 * 2,000 = 6,000 points' worth of coins; without enemies the result is 0.
int64_t coins_to_fell_all() {
    RowMask enemies = btl_masks.targetable & ENEMY_SIDE;
    int64_t most_hp = 0;
    for (int row : RowsOf{enemies}) most_hp = std::max<int64_t>(most_hp, btl_record(row).hp);
    return std::popcount(enemies) * std::min<int64_t>(most_hp, MOST_HP_PAID_FOR) * COINS_OF_A_POINT;
}

void step_coin_toss() {
    int64_t wanted = btl_act.sub_id == NO_SUB_ID ? coins_to_fell_all() : btl_act.sub_id * COINS_OF_A_POINT;
    uint32_t coins = std::min<int64_t>(wanted, MOST_COINS);
    // From here on the amount is what party_money_sub returned, not what was wanted. An echo takes
    // no money and keeps the full amount.
    if (!act_is(ACT_IS_ECHO)) coins = party_money_sub(coins);
    // The division drops coins that don't make up a whole point. NO_SUB_ID is overwritten here as
    // well, so the sub id holds the points in either case.
    btl_act.sub_id = btl_act.power = btl_act.name_id = coins / COINS_OF_A_POINT;
}

void step_weapon_targets() {
    if (const MemberBattleRecord* member = btl_member(btl_act.actor))
        act_target_flags_default(member->weapon.target_flags);
}

void step_manipulate_setup() {
    btl_act.change.inflict = STATUS_COAXED;
    btl_act.closing_message = MESSAGE_NOT_COAXED;
}

// Stands after step_weapon_load in its rule, so that the fixed 2 has the last word.
void step_power_two() { btl_act.power = 2; }

// Needs the values that step_weapon_load leaves, hence its place after it. The division is whole:
// an accuracy of 100 becomes 33.
void step_deathblow() {
    btl_act.accuracy /= 3;
    btl_act.special &= ~SPECIAL_CRITICAL_BY_CHANCE;
}

// Adds to the statuses already in the change instead of replacing them. It follows
// step_weapon_load, whose accuracy it halves: 95 becomes 47.
void step_death_touch() {
    btl_act.change.inflict |= STATUS_FALLEN;
    btl_act.change_chance = 255;
    btl_act.formula = BLOW_WITHOUT_DAMAGE;
    btl_act.accuracy /= 2;
}

template <int COUNT>
void step_hits() {
    btl_act.sub_actions = COUNT;
}

void step_self_power_one() {
    btl_act.elements = ELEMENT_VENOM;
    btl_act.power = 1;
    btl_act.target_flags = 0;
    // An actor who is out of action by now, a fallen member for instance, is cancelled before
    // btl_action_execute.
    if (!row_in(btl_masks.taking_part, btl_act.actor)) cancel();
}

// The saved game never hears of it.
void step_change_row() {
    if (!btl_layout_near()) return cancel();
    uint32_t& flags = act_attacker().flags;
    // The script has to be chosen before the flag is flipped, since it depends on the row that the
    // actor is leaving.
    btl_act.script = flags & ACTOR_BACK_ROW ? SCRIPT_STEP_FORWARD : SCRIPT_STEP_BACK;
    flags ^= ACTOR_BACK_ROW;
}

// One of the targets becomes the actor, and dies.
void step_random_actor() {
    if (act_by_member()) return cancel();
    RowMask chosen = btl_rand_bit(btl_act.targets & ALL_ROWS);
    // Without a bit the count below would yield the width of the mask, which is no row.
    if (!chosen) return cancel();
    btl_act.actor = std::countr_zero(chosen);
    btl_act.chosen_command = COMMAND_ATTACK;
    btl_act.script = SCRIPT_DIE;
}

// Posts the result itself, for the rules that do not end in btl_action_execute.
void step_show_actor() {
    btl_effect_result_post({.actor = btl_act.actor,
                            .camera = btl_act.camera_single,
                            .script = btl_act.script,
                            .command = btl_act.command,
                            .action_id = btl_act.action_id});
}

void step_message() { btl_message_post_id(btl_act.sub_id); }

void step_target_scripts() {
    for (int row : RowsOf{btl_act.targets}) btl_ai_event_run(row, btl_act.sub_id);
}

// Steps run in the order given, and places left null are skipped. The other members are what
// act_command_defaults puts into btl_act.
struct CommandRule {
    int command;
    int script = 0;
    std::array<void (*)(), 3> steps{};
    uint32_t flags = 0;
    int formula = 0;  // unless a record brings its own
};

constexpr auto EXECUTE = btl_action_execute;

// The others do nothing: a guard has gone up when it was queued, and btl_action_finish does the waiting.
constexpr CommandRule COMMAND_RULES[] = {
    {COMMAND_ATTACK, SCRIPT_BLOW, {step_weapon_load, EXECUTE}},
    {COMMAND_MAGIC, SCRIPT_SPELL, {step_attack_id<0>, act_attack_load, EXECUTE}},
    {COMMAND_SUMMON, SCRIPT_SUMMON, {step_attack_id<FIRST_SUMMON>, act_attack_load, EXECUTE}},
    {COMMAND_ITEM, SCRIPT_THROW, {step_item_id, step_item_load, EXECUTE}},
    {COMMAND_PILFER, SCRIPT_PILFER, {step_weapon_targets, EXECUTE}, ACT_NO_NUMBER | ACT_PILFERS},
    {COMMAND_STUDY, SCRIPT_STUDY, {btl_targets_resolve, step_sense, EXECUTE}, ACT_NO_NUMBER | ACT_REACHES_ALL},
    {COMMAND_SCATTER, SCRIPT_THROW, {step_coin_toss, EXECUTE}, 0, SURE_AND_SHARED_OUT},
    {COMMAND_HURL, SCRIPT_THROW, {step_throw_load, EXECUTE}, 0, SURE_THROW},
    {COMMAND_WHITTLE, SCRIPT_WHITTLE, {step_weapon_load, step_power_two, EXECUTE}, ACT_WHITTLES, BLOW_NEVER_CRITICAL},
    {COMMAND_GAMBLE, SCRIPT_GAMBLE, {step_weapon_load, step_deathblow, EXECUTE}},
    {COMMAND_COAX, SCRIPT_COAX, {step_manipulate_setup, EXECUTE}, 0, COAXING},
    {COMMAND_ECHO, 0, {step_mimic}},
    {COMMAND_SKILL, SCRIPT_SKILL, {step_attack_id<FIRST_SKILL>, act_attack_load, EXECUTE}},
    {COMMAND_SNATCH, SCRIPT_SNATCH, {step_weapon_load, EXECUTE}, ACT_PILFERS},
    {COMMAND_CHANGE_ROW, 0, {step_change_row, step_show_actor}},
    {COMMAND_LIMIT, 0, {step_limit_id, act_attack_load, EXECUTE}},
    {COMMAND_SWEEP, SCRIPT_BLOW_AT_ALL, {step_weapon_load, EXECUTE}},
    {COMMAND_TWICE, SCRIPT_FIRST_OF_TWO, {step_hits<2>, step_weapon_load, EXECUTE}, ACT_KEEPS_CAMERA},
    {COMMAND_REAP, SCRIPT_REAP, {step_weapon_load, step_death_touch, EXECUTE}, ACT_NO_NUMBER},
    {COMMAND_FLURRY, SCRIPT_FIRST_OF_FOUR, {step_hits<4>, step_weapon_load, EXECUTE}, ACT_KEEPS_CAMERA},
    {COMMAND_ENEMY_ATTACK, 0, {step_enemy_attack_id, act_attack_load, EXECUTE}},
    {COMMAND_MESSAGE, 0, {step_message}},
    {COMMAND_CALL_SCRIPTS, 0, {step_target_scripts}},
    {COMMAND_VENOM, SCRIPT_SUFFER, {step_self_power_one, EXECUTE}, 0, SURE_SHARE_OF_MAXIMUM},
    {COMMAND_DIE, 0, {step_random_actor, step_show_actor}},
};

// A command without a rule gets an empty one: script, flags and formula are 0 and no step runs.
CommandRule rule_of(int command) {
    auto rule = std::ranges::find(COMMAND_RULES, command, &CommandRule::command);
    return rule != std::end(COMMAND_RULES) ? *rule : CommandRule{command};
}

}  // namespace

// Has to come before the steps. Called after them, it would wipe out a cancellation and any script
// or formula that they chose.
void act_command_defaults() {
    CommandRule rule = rule_of(btl_act.command);
    btl_act.script = rule.script;
    btl_act.flags = rule.flags;
    btl_act.formula = rule.formula;
}

// The script is looked at again before each step, so a cancellation in one stops all the later
// ones, btl_action_execute included.
void act_command_run() {
    for (auto step : rule_of(btl_act.command).steps)
        if (step && btl_act.script != SCRIPT_CANCELLED) step();
}
