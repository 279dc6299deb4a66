// The scripts' view of the battle: their variables, and what they can ask for.
#include <cstring>

#include "battle/rules/action.h"
#include "battle/rules/ai_machine.h"
#include "battle/rules/gauges.h"
#include "battle/rules/scene_file.h"
#include "party/party.h"

namespace {

Priority priority_of_queued = PRIORITY_AT_ONCE;

template <class Record>
std::span<uint8_t> bytes_of(Record& record) {
    return {reinterpret_cast<uint8_t*>(&record), sizeof record};
}

// The variable's bytes; a bit's is the byte that holds it.
std::span<uint8_t> ai_var_locate(int actor, int size, int address) {
    if (size < AI_BIT || size > AI_LONG) return {};
    std::span<uint8_t> storage = address >= AI_RECORD    ? bytes_of(btl_record(actor))
                                 : address >= AI_GLOBALS ? bytes_of(btl_state)
                                                         : bytes_of(btl_state.locals[actor]);
    size_t bit = address >= AI_RECORD ? address - AI_RECORD : address % AI_GLOBALS;
    size_t width = size == AI_BIT ? 1 : 1 << (size - AI_BYTE);
    size_t offset = bit / 8 / width * width;
    return offset + width <= storage.size() ? storage.subspan(offset, width) : std::span<uint8_t>{};
}

}  // namespace

uint32_t ai_var_read(int actor, int size, int address) {
    uint32_t value = 0;
    std::ranges::copy(ai_var_locate(actor, size, address), bytes_of(value).begin());
    return size == AI_BIT ? value >> address % 8 & 1 : value;
}

void ai_var_write(int actor, int size, int address, uint32_t value) {
    std::span<uint8_t> bytes = ai_var_locate(actor, size, address);
    if (bytes.empty()) return;
    unsigned bit = 1u << address % 8;
    if (size == AI_BIT) value = value ? bytes[0] | bit : bytes[0] & ~bit;
    std::memcpy(bytes.data(), &value, bytes.size());
}

void ai_context_setup(int actor, Priority priority) {
    priority_of_queued = priority;
    if (actor == NO_ACTOR) return;
    BattleState& state = btl_state;
    RowMask own = state.party_present & btl_masks.targetable, other = state.enemies_present & btl_masks.targetable;
    if (!btl_ally_side(actor)) std::swap(own, other);

    state.self = row_bit(actor);
    state.allies = own & ~btl_masks.out_of_action;
    state.fallen_allies = own & btl_masks.out_of_action;
    state.foes = state.targets = other & ~btl_masks.out_of_action & ~btl_masks.stone;
    state.fallen_foes = other & btl_masks.out_of_action;
    state.in_action = btl_masks.taking_part & state.present;
    state.money = party_money_get();
}

// Scripts name every attack by its attack id.
void ai_action_queue(int actor, int command, int sub_id) {
    if (!row_is_valid(actor)) return;
    if (command == COMMAND_SUMMON) sub_id -= FIRST_SUMMON;
    if (command == COMMAND_SKILL) sub_id -= FIRST_SKILL;
    if (command == COMMAND_ENEMY_ATTACK) sub_id = btl_scene_attack_index(sub_id);
    btl_record(actor).last_targets = btl_state.targets;
    btl_action_list_add(actor, priority_of_queued, command, sub_id, btl_state.targets);
}

int ai_attack_cost(uint32_t attack) {
    const AttackRecord* record = attack < NO_ATTACK_ID ? act_attack_record_find(attack) : nullptr;
    return record ? record->mp_cost : 0;
}

void ai_story_byte(uint32_t direction, uint32_t index) {
    enum { FROM_THE_SAVED_GAME, INTO_THE_SAVED_GAME };
    bool exists = index < save_record.banks.size();
    if (direction == FROM_THE_SAVED_GAME) btl_state.story_byte = exists ? save_record.banks[index] : 0;
    if (direction == INTO_THE_SAVED_GAME && exists) save_record.banks[index] = btl_state.story_byte;
}

void ai_actor_copy(int to, int from) {
    btl_timing(from).substitute = to;
    btl_timing(from).guarded |= STATUS_FALLEN;

    BattleStatusRecord& heir = btl_record(to);
    const BattleStatusRecord& record = btl_record(from);
    heir.hp = record.hp;
    heir.mp = record.mp;
    heir.status = record.status;
    heir.previous_status = record.previous_status;
    static_cast<ActorHistory&>(btl_timing(to)) = btl_timing(from);
    btl_timing_recompute(to);
    btl_actor_result_post(to);
}
