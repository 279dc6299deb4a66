// Carrying an action out. It has one or more sub-actions; each has passes, when it is repeated or bounces off mirrors;
// in a pass each source, the attacker or a mirror, sends it at its targets, one after the other or at random.
#include "battle/rules/action.h"
#include "battle/rules/scene_file.h"
#include "state/battle_random.h"

namespace {

// An enemy of this rank or higher can be reached by hand only by an actor with long reach.
constexpr int FAR_RANK = 16;

// The support bit on the left sets the action flag on the right. apply_supports walks the table,
// so a new pair needs no other code there.
constexpr std::pair<uint8_t, uint32_t> SUPPORT_FLAGS[] = {
    {SUPPORT_DRAIN_MP, ACT_GAINS_MP},
    {SUPPORT_DRAIN_HP, ACT_GAINS_HP},
    {SUPPORT_PILFER, ACT_PILFERS},
    {SUPPORT_ADDED_BLOW, ACT_ADDS_A_BLOW},
};

// The default doubles as a sign for exe_fail: whoever has stepped forward must also be sent back.
int failure_script() {
    switch (btl_act.command) {
    case COMMAND_MAGIC: return SCRIPT_SPELL_FAILS;
    case COMMAND_SUMMON: return SCRIPT_SUMMON_FAILS;
    case COMMAND_SKILL: return SCRIPT_SKILL_FAILS;
    case COMMAND_LIMIT: return SCRIPT_LIMIT_FAILS;
    default: return SCRIPT_STEP_FORWARD;
    }
}

// An enemy's failure shows at most a message, and none at all for NO_MESSAGE. A member's also
// plays a script, with a pause after the message.
void exe_fail(int message) {
    int actor = btl_act.actor;
    if (!act_by_member()) {
        if (message != NO_MESSAGE) btl_message_post(actor, message, {actor, btl_timing(actor).letter});
        return;
    }
    act_present_kind(failure_script());
    if (message != NO_MESSAGE) {
        btl_message_post_id(message);
        act_present_kind(SCRIPT_PAUSE);
    }
    if (failure_script() == SCRIPT_STEP_FORWARD) act_present_kind(SCRIPT_STEP_BACK);
}

// An enemy attack that costs nothing counts as a plain blow, so neither the hush nor the frog
// status stops it. With a cost of 4 it counts as spoken and both do. A frog may still cast
// SPELL_FROG, but not while he is hushed as well.
bool status_forbids(int cost) {
    int command = btl_act.command;
    bool free_attack = command == COMMAND_ENEMY_ATTACK && cost == 0;
    bool spoken = command == COMMAND_MAGIC || command == COMMAND_SUMMON || command == COMMAND_SKILL ||
                  (command == COMMAND_ENEMY_ATTACK && !free_attack);
    bool for_frogs = command == COMMAND_ATTACK || command == COMMAND_ITEM || free_attack ||
                     (command == COMMAND_MAGIC && btl_act.attack == SPELL_FROG);
    return (btl_act.actor_status & STATUS_HUSHED && spoken) || (btl_act.actor_status & STATUS_FROG && !for_frogs);
}

// Takes the MP, or shows why the action fails.
bool exe_mp_check() {
    BattleStatusRecord& actor = act_attacker();
    // This skips the status test too, not only the payment.
    if (actor.flags & ACTOR_NEEDS_NO_MP || btl_act.script == SCRIPT_EFFECT_ONLY) return true;
    // Tested before the MP, so an actor who is both hushed and short of MP fails without a
    // message.
    if (status_forbids(btl_act.cost)) {
        exe_fail(NO_MESSAGE);
        return false;
    }
    if (actor.mp < btl_act.cost) {
        exe_fail(act_by_member() ? MESSAGE_MEMBER_LACKS_MP : MESSAGE_ENEMY_LACKS_MP);
        return false;
    }
    actor.mp -= btl_act.cost;
    return true;
}

// A support strength of 3 becomes a bonus of 30 percent, which dmg_mod_guard adds to the damage.
void apply_supports() {
    for (auto [support, flag] : SUPPORT_FLAGS)
        if (btl_act.supports.flags & support) btl_act.flags |= flag;
    btl_act.bonus_percent = support_strength(btl_act.supports.flags) * 10;
}

// Applies to members who strike by hand. Far enemies are struck off the targets, or, with long
// reach, kept while ACT_FROM_AFAR is set, which lets script_to_show choose the wide form.
void exe_reach_filter() {
    bool by_hand = btl_act.elements & ELEMENTS_OF_HANDS || btl_act.command == COMMAND_PILFER;
    if (!btl_member(btl_act.actor) || act_is(ACT_REACHES_ALL) || !by_hand) return;
    for (int row : RowsOf{btl_act.targets & ENEMY_SIDE}) {
        if (btl_record(row).rank < FAR_RANK) continue;
        if (btl_has_long_reach(btl_act.actor))
            btl_act.flags |= ACT_FROM_AFAR;
        else
            btl_act.targets &= ~row_bit(row);
    }
    // run_sub_action hands this on to exe_fail when nobody is left.
    if (!btl_act.targets) btl_act.failure = MESSAGE_OUT_OF_REACH;
}

// Reads target_count, so exe_present_begin has to set that first. A script's wide form is the
// number right after it, hence the + 1; from SCRIPT_PILFER to SCRIPT_COAX the even numbers are the
// narrow forms.
int script_to_show() {
    const ActionRecord& act = btl_act;
    if (act_by_enemy() && act.actor_status & STATUS_FROG && act.script != SCRIPT_EFFECT_ONLY) {
        if (act.command == COMMAND_ENEMY_ATTACK && act.action_id == NO_ACTION_ID) return SCRIPT_BLOW;
        if (act.command <= COMMAND_ENEMY_ATTACK) return SCRIPT_SPELL;
    }
    bool has_wide_form =
        act.script == SCRIPT_BLOW || (act.script >= SCRIPT_PILFER && act.script <= SCRIPT_COAX && act.script % 2 == 0);
    bool goes_wide = act_by_member() && has_wide_form && (act.target_count > 1 || act_is(ACT_FROM_AFAR));
    return goes_wide ? act.script + 1 : act.script;
}

void exe_present_begin(RowMask targets) {
    btl_act.target_count = std::popcount(targets);
    btl_hit_result_add({.actor = btl_act.actor,
                        .kind = btl_act.result_kind,
                        .camera = btl_act.target_count == 1 ? btl_act.camera_single : btl_act.camera_several,
                        .script = script_to_show(),
                        .command = btl_act.command,
                        .action_id = btl_act.action_id,
                        .name_id = btl_act.name_id});
}

// A repeated action picks one target at random unless it always takes all. A summon never picks.
bool strikes_at_random() {
    if (btl_act.command == COMMAND_SUMMON) return false;
    bool repeated_on_one = btl_act.repeats != 0 && !act_always_takes_all();
    return btl_act.random_hits != 0 || repeated_on_one || btl_act.target_flags & TARGET_RANDOM;
}

// The loop runs once even when random_hits is 0; with 4 it strikes four times, drawing anew from
// the same targets each time. btl_act.targets is left at the last choice.
void run_source(int source, RowMask targets, Reflections& reflections) {
    btl_act.hits = 0;
    btl_result_lists_save();
    exe_present_begin(targets);
    do {
        btl_act.targets = strikes_at_random() ? btl_random_bit(targets) : targets;
        for (int row : RowsOf{btl_act.targets}) exe_target_resolve(source, row, reflections);
        if (btl_act.random_hits > 0) btl_act.random_hits--;
    } while (btl_act.random_hits > 0);
    btl_effect_entry_add_blank();
    btl_added_effect_run(ADDED_AFTER_PASS);
}

// Those at whom the action is cast once more, if it is.
RowMask repeat_targets() {
    // repeats includes the cast just played: 2 drops to 1 and the action is cast again, then to 0
    // and it ends. A plain action stays at 0 and has one pass.
    if (btl_act.repeats > 0) btl_act.repeats--;
    // A summon looks for its targets afresh; other actions go on with those last struck, so a
    // repeated spell stays with the one it picked.
    RowMask targets = btl_act.command == COMMAND_SUMMON ? btl_masks.targetable & ENEMY_SIDE : btl_act.targets;
    targets &= ~btl_rows_with(STATUS_FALLEN);
    // Nobody is left to aim at, and run_passes stops only when this is 0.
    if (!targets) btl_act.repeats = 0;
    return btl_act.repeats > 0 ? targets : 0;
}

// next_sources holds, by row, whom that row sends the action at in the coming pass. It begins with
// the actor alone; mirrors join through exe_target_resolve. MOST_ROUNDS ends the bouncing if
// mirrors would keep it up.
void run_passes() {
    const int random_hits = btl_act.random_hits;
    Reflections reflections;
    reflections.next_sources[btl_act.actor] = btl_act.targets;
    for (int pass = 0; pass < MOST_ROUNDS; pass++) {
        reflections.happened = false;
        // Emptied before any source runs, so that what is entered during this pass waits for the
        // next one.
        std::array<RowMask, BATTLE_ROWS> sources = std::exchange(reflections.next_sources, {});
        for (int source : RowsOf{ALL_ROWS}) {
            if (!sources[source]) continue;
            // run_source counts this down to 0, so the next source needs the full number again.
            btl_act.random_hits = random_hits;
            run_source(source, sources[source], reflections);
        }
        exe_pending_drains_apply();
        // The action's own camera settings hold for the first pass only.
        btl_act.camera_single = btl_act.camera_several = act_is(ACT_KEEPS_CAMERA) ? CAMERA_KEEP : CAMERA_DEFAULT;

        // A pass in which something bounced uses up no repeat; the next cast waits until the
        // mirrors are done.
        if (!reflections.happened) {
            reflections.next_sources[btl_act.actor] = repeat_targets();
            if (btl_act.repeats == 0) return;
        }
        if (btl_act.command != COMMAND_SUMMON) btl_act.result_kind = RESULT_EFFECT;
    }
}

// Takes the first follow-up that waits and empties its place, so that it is used once. Clearing
// SPECIAL_CRITICAL_BY_CHANCE makes dmg_physical treat the blow as a sure critical.
void load_follow_up() {
    auto place = std::ranges::find_if(btl_act.follow_ups, [](const auto& waiting) { return waiting.has_value(); });
    if (place == btl_act.follow_ups.end()) return;
    FollowUp next = *std::exchange(*place, std::nullopt);
    act_attack_switch(next.attack);
    if (next.critical) btl_act.special &= ~SPECIAL_CRITICAL_BY_CHANCE;
}

// Of two or four blows each has its own script, and the second of two stays with the target of the first.
void advance_script() {
    // Otherwise next_targets keeps the first choice, and the second blow would draw its target
    // anew.
    if (btl_act.script == SCRIPT_FIRST_OF_TWO) btl_act.next_targets = btl_act.targets;
    // The last of the four is left out, as its successor is no longer part of the series.
    bool of_four = btl_act.script >= SCRIPT_FIRST_OF_FOUR && btl_act.script < SCRIPT_FIRST_OF_FOUR + 3;
    if (btl_act.script == SCRIPT_FIRST_OF_TWO || of_four) btl_act.script++;
}

// False when the action can't go on.
bool run_sub_action() {
    // Comes first because it can switch the attack, on which the targets and the formula below
    // depend.
    load_follow_up();
    if (btl_act.script == SCRIPT_CANCELLED) return false;
    btl_act.targets = btl_act.next_targets;
    btl_targets_resolve();
    exe_reach_filter();
    if (act_is(ACT_DROPS_THE_FALLEN)) btl_act.targets &= ~btl_rows_with(STATUS_FALLEN);
    if (!btl_act.targets) {
        // Such an action still plays its script when all its targets have fallen. Either way the
        // remaining sub-actions are dropped.
        if (act_is(ACT_DROPS_THE_FALLEN))
            act_present_kind(btl_act.script);
        else
            exe_fail(btl_act.failure);
        return false;
    }
    // Has to precede the passes, as the formulas read the strength it sets, and is done for each
    // sub-action because the attack may have changed.
    dmg_formula_split();
    run_passes();
    advance_script();
    return true;
}

}  // namespace

// An action that has already failed takes no MP and shows neither flourish nor closing message.
// One that breaks off in the loop still shows both.
void btl_action_execute() {
    if (btl_act.failure != NO_MESSAGE) return exe_fail(btl_act.failure);
    // Commands with higher numbers pay no MP and skip the status test.
    if (btl_act.command <= COMMAND_ENEMY_ATTACK && !exe_mp_check()) return;
    apply_supports();
    // The passes overwrite targets; each sub-action starts again from this copy.
    btl_act.next_targets = btl_act.targets;
    btl_act.first_power = btl_act.power;

    // The count is read anew in each round, so a sub-action added on the way is carried out too,
    // within MOST_ROUNDS.
    for (int round = 0; round < MOST_ROUNDS && btl_act.sub_actions > 0; round++) {
        btl_act.sub_actions--;
        if (!run_sub_action()) break;
    }
    if (act_is(ACT_ENDS_WITH_FLOURISH)) act_present_kind(SCRIPT_AFTER_SLOTS);
    if (btl_act.closing_message != NO_MESSAGE) btl_message_post_id(btl_act.closing_message);
}

// Shows a script for the actor without working out a hit: failures, pauses, the flourish.
void act_present_kind(int script) {
    btl_effect_result_post({.actor = btl_act.actor,
                            .script = script,
                            .command = btl_act.command,
                            .action_id = btl_act.action_id,
                            .name_id = btl_act.name_id});
}
