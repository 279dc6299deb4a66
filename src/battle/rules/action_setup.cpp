// What comes before and after the steps of any command: the record is filled in, and those who were hit react.
#include "battle/rules/action.h"
#include "battle/rules/ai_events.h"
#include "battle/rules/events.h"
#include "battle/rules/gauges.h"
#include "battle/rules/host.h"
#include "battle/rules/list_states.h"
#include "party/orbs.h"
#include "state/battle_random.h"
#include "state/kernel.h"

namespace {

constexpr int MOST_LUCKY_BLOWS = 64;
constexpr int LUCKY_TEXT_FRAMES = 47;
constexpr Statuses TOO_NUMB_TO_REACT = STATUS_DROWSY | STATUS_HALTED | STATUS_STONE | STATUS_COAXED | STATUS_NUMB;

RowMask have_reacted = 0;  // in this turn, so that two counters can't go on for ever
int lucky_blows = 0;

int plain_form_of(int command) {
    switch (command) {
    case COMMAND_DUET: return COMMAND_MAGIC;
    case COMMAND_CHORUS: return COMMAND_SUMMON;
    case COMMAND_RUMMAGE: return COMMAND_ITEM;
    default: return command;
    }
}

void fill_record(int actor, Priority priority, int command, int sub_id, RowMask targets) {
    ActionRecord& act = btl_act;
    act = {.actor = actor, .level = btl_record(actor).level, .actor_status = btl_record(actor).status};
    act.priority = priority;
    act.chosen_command = command;
    act.command = plain_form_of(command);
    act.sub_id = act.name_id = sub_id;
    act.targets = act.chosen_targets = targets;
    act_command_defaults();
    if (std::popcount(targets) > 1 || (targets == 0 && act_by_member())) act.flags |= ACT_SEVERAL_CHOSEN;
    if (command >= COMMAND_ENEMY_ATTACK) return;

    const CommandRecord& record = kernel_command(command);
    act.target_flags = record.target_flags;
    act.camera_single = static_cast<int16_t>(record.camera_single);
    act.camera_several = static_cast<int16_t>(record.camera_several);
}

void take_echoed_supports(MemberBattleRecord& member) {
    auto echo = std::ranges::find_if(member.echoes, [](const auto& supports) { return supports.has_value(); });
    if (echo == member.echoes.end()) return;
    Supports supports = *std::exchange(*echo, std::nullopt);
    if (supports.repeats) act_repeat_set(supports.repeats);
    btl_act.supports.flags = supports.flags;
    btl_act.flags |= ACT_IS_ECHO;
}

void act_list_slot_find() {
    std::span<const PartyAbility> list = btl_ability_list(btl_act.actor, btl_list_of_command(btl_act.command));
    auto entry = std::ranges::find(list, btl_act.sub_id, &PartyAbility::id);
    if (entry != list.end()) btl_act.list_slot = &*entry - party_battle_records[btl_act.actor].abilities.data();
}

void use_command_slot() {
    auto& slots = party_battle_records[btl_act.actor].commands;
    auto slot = std::ranges::find(slots, btl_act.chosen_command, &PartyCommand::id);
    if (slot == slots.end()) return;
    if (btl_act.priority >= PRIORITY_LIMIT) btl_act.supports.flags = slot->flags;
    if (!act_is(ACT_SEVERAL_CHOSEN) || !orb_can_spread(btl_act.chosen_command)) return;

    btl_act.target_flags = slot->target_flags;
    if (slot->level == 0) {
        btl_act.flags |= ACT_SPREAD_SPENT;
        return;
    }
    slot->level--;
    btl_event_post(EVENT_LISTS_CHANGED, btl_act.actor, list_bit(LIST_COMMANDS));
}

void announce(int actor) {
    BattleTiming& timing = btl_timing(actor);
    timing.lucky_blow_due = false;
    if (timing.shown_hp == LUCKY_HP) btl_info_text_show(btl_message_fill(MESSAGE_LUCKY_HP, {actor}), LUCKY_TEXT_FRAMES);
    if (std::exchange(timing.opening_move_due, false)) btl_message_post(actor, MESSAGE_OPENING_MOVE, {actor});
}

void tell_scripts() {
    btl_state.last_command = btl_act.chosen_command;
    btl_state.last_sub_id = btl_act.sub_id;
    btl_state.last_attack = btl_act.attack;
    btl_state.last_elements = btl_act.elements;
    btl_state.last_special_flags = btl_act.special;
}

void react_to_hit(int row) {
    BattleStatusRecord& record = btl_record(row);
    RowMask attacker = row_bit(btl_act.actor);
    have_reacted |= row_bit(row);
    record.last_attacker = attacker;
    btl_ai_event_run(row, AI_HIT);
    if (!row_in(btl_act.harmed, row)) return;

    if (act_by_enemy()) btl_support_reactions(row, REACT_AS_COUNTER);
    bool magical = act_special(SPECIAL_MAGICAL);
    (magical ? record.last_spell_attacker : record.last_blow_attacker) = attacker;
    btl_ai_event_run(row, magical ? AI_HARMED_BY_SPELL : AI_HARMED_BY_BLOW);
}

void run_reactions() {
    RowMask hit = btl_act.command == COMMAND_STUDY ? 0 : btl_act.hit;
    for (int row : RowsOf{~btl_data.departed & ~btl_act.unanswering}) {
        if (row_in(btl_act.felled, row)) {
            btl_record(row).last_attacker = row_bit(btl_act.actor);
            btl_actor_death(btl_act.actor, row, DEATH_BY_A_HIT);
        } else if (row_in(hit & ~have_reacted, row) && !btl_has(row, TOO_NUMB_TO_REACT)) {
            react_to_hit(row);
        }
    }
}

}  // namespace

void btl_action_setup(const QueuedAction& entry) {
    int actor = entry.actor, command = btl_plain_command(entry);
    RowMask targets = entry.targets;
    btl_rand_advance();
    if (entry.priority >= PRIORITY_SCRIPTED) have_reacted = row_bit(actor);
    btl_state.last_command = command;
    btl_state.last_sub_id = entry.sub_id;
    if (entry.priority != PRIORITY_AT_ONCE)
        for (int row : RowsOf{ALL_ROWS}) btl_ai_event_run(row, AI_ACTION_BEGINS);

    MemberBattleRecord* member = btl_member(actor);
    if (member && btl_has(actor, STATUS_FROG) && command == btl_preset_command(actor)) {
        command = COMMAND_ATTACK;
        targets = btl_random_bit(targets);
    }
    fill_record(actor, entry.priority, command, entry.sub_id, targets);
    if (member) {
        if (entry.command & COMMAND_ECHOED) take_echoed_supports(*member);
        act_list_slot_find();
        if (!act_is(ACT_IS_ECHO)) use_command_slot();
    }
    announce(actor);
    act_command_run();
}

bool btl_action_finish() {
    if (btl_act.command == COMMAND_AWAIT_MESSAGES && btl_host.message_up()) return false;
    btl_effect_flags_dedupe();
    act_echo_note();
    if (act_is(ACT_ADDS_A_BLOW))
        btl_action_list_add(btl_act.actor, PRIORITY_FORCED, COMMAND_ATTACK, 0, btl_act.chosen_targets);
    tell_scripts();
    run_reactions();
    btl_7777_check();
    // The actions of a turn are counted when it is over, and an echo is one action however many it repeats.
    if (!act_echo_is_pending() && btl_act.priority <= PRIORITY_SCRIPTED) btl_timing(btl_act.actor).action_count++;
    return true;
}

// A member with exactly 7,777 HP strikes again and again by himself, and all his numbers are 7,777.
void btl_7777_check() {
    for (int row : RowsOf{MEMBER_ROWS}) {
        BattleTiming& timing = btl_timing(row);
        if (btl_record(row).hp != LUCKY_HP || timing.lucky_blow_due || lucky_blows == MOST_LUCKY_BLOWS) continue;
        lucky_blows++;
        timing.lucky_blow_due = true;
        btl_action_list_add(row, PRIORITY_COUNTER, COMMAND_ATTACK);
    }
}

void btl_action_history_clear() {
    btl_act = {};
    btl_hit = {};
    have_reacted = 0;
    lucky_blows = 0;
    act_echoes_clear();
}
