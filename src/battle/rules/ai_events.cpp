#include "battle/rules/ai_events.h"

#include "battle/rules/action.h"
#include "battle/rules/ai_machine.h"
#include "battle/rules/scene_file.h"
#include "state/battle_display.h"
#include "state/battle_random.h"
#include "state/kernel.h"

namespace {

constexpr uint16_t NO_SCRIPT = 0xFFFF;
constexpr uint8_t OWN_SCRIPTS = 0xFF;
constexpr int RESIZE_FRAMES = 16;
constexpr int LISTED_SPELLS = 54;

constexpr std::array RANDOM_COMMANDS = {COMMAND_PILFER, COMMAND_STUDY, COMMAND_HURL, COMMAND_WHITTLE,
                                        COMMAND_GAMBLE, COMMAND_COAX,  COMMAND_ECHO};
constexpr Statuses TOO_DULL_FOR_ORBS = STATUS_DROWSY | STATUS_MUDDLED | STATUS_HALTED | STATUS_FROG | STATUS_STONE |
                                       STATUS_FRENZY | STATUS_NUMB | STATUS_CAPTIVE;

unsigned raised_events = 0;  // that the formation's script has not had yet
std::array<uint8_t, 16> script_owners;

// An area begins with the offsets of its owners' blocks, and a block with those of its sections.
std::optional<size_t> btl_ai_script_find(ByteView area, size_t owner, size_t event) {
    ByteReader reader(area, owner * sizeof(uint16_t));
    size_t block = reader.u16();
    if (block == NO_SCRIPT) return std::nullopt;
    block &= ~size_t{1};
    reader.seek(block + event * sizeof(uint16_t));
    size_t section = reader.u16();
    if (!reader.ok() || section == NO_SCRIPT) return std::nullopt;
    return block + section;
}

// A script changes an actor's size, its statuses and its way of flinching by writing them. The way of flinching counts
// even for a hit that is still to be shown.
void run_and_follow(int actor, ByteView area, size_t start, int character) {
    std::array<BattleStatusRecord, BATTLE_ROWS> before = btl_state.actors;
    ai_script_run(actor, area, start, character);
    for (int row : RowsOf{ALL_ROWS}) {
        const BattleStatusRecord& now = btl_record(row);
        if (now.size != before[row].size)
            btl_hit_result_add({.actor = row, .kind = RESULT_RESIZE, .size = now.size, .frames = RESIZE_FRAMES});
        if (now.hurt_reaction != before[row].hurt_reaction)
            btl_effect_entry_retarget(row, before[row].hurt_reaction, now.hurt_reaction);
        if ((now.status ^ before[row].status) & STATUSES_SHOWN)
            btl_hit_result_add({.actor = row, .kind = RESULT_LOOK, .status = now.status & STATUSES_SHOWN});
    }
}

int draw_if_any(int id) {
    switch (id) {
    case ANY_COMMAND: return RANDOM_COMMANDS[btl_rand_scaled(RANDOM_COMMANDS.size())];
    case ANY_SPELL: return btl_rand_scaled(LISTED_SPELLS);
    case ANY_SUMMON: return FIRST_SUMMON + btl_rand_scaled(SUMMON_COUNT);
    default: return id;
    }
}

struct SupportAction {
    int command, sub_id;
    int target_flags;
};

SupportAction btl_support_action_of(ReactionDeed deed, int id) {
    if (deed == REACT_WITH_BLOW) return {COMMAND_ATTACK, NO_SUB_ID, TARGET_CHOSEN | TARGET_FOES};
    id = draw_if_any(id);
    if (deed == REACT_WITH_COMMAND) return {id, NO_SUB_ID, kernel_command(id).target_flags};
    int target_flags = kernel_attack(id).effect.target_flags;
    return id < FIRST_SUMMON ? SupportAction{COMMAND_MAGIC, id, target_flags}
                             : SupportAction{COMMAND_SUMMON, id - FIRST_SUMMON, target_flags};
}

void queue_reaction(int member, ReactionTime time, const SupportAction& action) {
    RowMask targets = action.target_flags & TARGET_FOES ? btl_record(member).last_attacker : row_bit(member);
    if (time == REACT_ON_FALLING) targets &= PARTY_SIDE;
    if (time == REACT_AT_START) {
        targets = 0;
        btl_timing(member).opening_move_due = true;
    }
    Priority priority = time == REACT_ON_FALLING ? PRIORITY_AT_ONCE : PRIORITY_COUNTER;
    btl_action_list_add(member, priority, action.command, action.sub_id, targets);
}

}  // namespace

void btl_ai_event_run(int actor, int event, Priority priority) {
    if (event < AI_EVENT_COUNT) raised_events |= 1u << event;
    ByteView area = btl_scene.enemy_scripts;
    int character = NO_OWNER;
    size_t owner = 0;
    if (const EnemyRecord* enemy = btl_enemy_record(actor)) {
        owner = enemy - btl_scene.enemies.data();
    } else if (btl_member(actor) && btl_displays[actor].character < std::ssize(script_owners)) {
        area = kernel_data.battle.character_scripts;
        character = btl_displays[actor].character;
        owner = script_owners[character] == OWN_SCRIPTS ? character : script_owners[character];
    } else {
        return;
    }
    std::optional<size_t> start = btl_ai_script_find(area, owner, event);
    if (!start) return;
    ai_context_setup(actor, priority);
    run_and_follow(actor, area, *start, character);
}

void btl_formation_events_run() {
    ai_context_setup(NO_ACTOR, PRIORITY_AT_ONCE);
    unsigned events = std::exchange(raised_events, 0);
    for (int event = 0; event < AI_EVENT_COUNT; event++) {
        if (!(events >> event & 1)) continue;
        ByteView area = btl_scene.formation_scripts;
        if (std::optional<size_t> start = btl_ai_script_find(area, btl_state.battle_id % SCENE_BATTLES, event))
            run_and_follow(SPECIAL_ROW, area, *start, NO_OWNER);
    }
}

void btl_ai_script_remap(int character, uint8_t other) {
    if (character >= 0 && character < std::ssize(script_owners)) script_owners[character] = other;
}

// One who still has something to do is shown to die afterwards, by an action of its own.
void btl_actor_death(int killer, int victim, DeathKind kind) {
    if (row_is_enemy(victim) && !std::exchange(btl_timing(victim).kill_credited, true))
        if (MemberBattleRecord* member = btl_member(killer)) member->kills++;

    BattleStatusRecord& record = btl_record(victim);
    if (record.flags & ACTOR_DEATH_HANDLED) return;
    record.flags |= ACTOR_DEATH_HANDLED;
    uint32_t pushes = btl_queues.pushes;
    if (row_is_enemy(killer)) btl_support_reactions(victim, REACT_ON_FALLING);
    record.last_attacker = killer == victim ? 0 : row_bit(killer);
    btl_ai_event_run(victim, AI_FALLEN);

    bool undying = record.flags & ACTOR_UNDYING;
    bool later = !undying && (btl_queues.pushes != pushes || kind == DEATH_UNSEEN);
    if (later) {
        ai_context_setup(NO_ACTOR, PRIORITY_AT_ONCE);
        btl_state.targets = row_bit(victim);
        ai_action_queue(victim, COMMAND_DIE, 0);
    }
    if ((later || undying) && kind == DEATH_BY_A_HIT) btl_effect_flag_clear(victim);
}

void btl_support_reactions(int member, ReactionTime time) {
    if (!btl_member(member) || btl_record(member).flags & ACTOR_SCRIPTED) return;
    if (time != REACT_ON_FALLING && btl_has(member, TOO_DULL_FOR_ORBS)) return;
    for (SupportReaction& reaction : party_battle_records[member].support_reactions) {
        int deed = reaction.code - reaction_code(time, REACT_WITH_SPELL);
        if (deed < REACT_WITH_SPELL || deed > REACT_WITH_BLOW || reaction.value == 0) continue;
        int chance = time == REACT_ON_FALLING ? 100 : reaction.value;
        if (time == REACT_ON_FALLING) reaction.value--;
        if (btl_rand_scaled(100) < chance)
            queue_reaction(member, time, btl_support_action_of(ReactionDeed(deed), reaction.target));
    }
}

void btl_ai_events_clear() {
    raised_events = 0;
    script_owners.fill(OWN_SCRIPTS);
}
