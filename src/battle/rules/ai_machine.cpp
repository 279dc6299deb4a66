#include "battle/rules/ai_machine.h"

#include "battle/rules/affinities.h"
#include "battle/rules/ai_events.h"
#include "battle/rules/ai_stack.h"
#include "battle/rules/results.h"
#include "battle/rules/state.h"
#include "engine/log.h"
#include "state/battle_random.h"

namespace {

constexpr int MOST_STEPS = 100'000;

struct Machine {
    int actor, owner;
    ByteView section;  // and whatever follows it in its area
    ByteReader code;
    int variant = 0;  // the low half of the opcode
    bool done = false;
    const char* fault = nullptr;
};
Machine machine;

uint32_t pop_number() { return ai_collapse(ai_pop()); }
void push_number(int size, uint32_t value) { ai_push(ai_single(size, value)); }

// The first is the one that was pushed first.
std::pair<uint32_t, uint32_t> pop_two_numbers() {
    uint32_t second = pop_number();
    return {pop_number(), second};
}

const char* fault() { return machine.fault ? machine.fault : ai_stack_fault(); }

// An opcode whose operands were not all there does nothing.
bool sound() { return !fault() && machine.code.ok(); }

uint32_t ai_arith(uint32_t a, uint32_t b) {
    switch (machine.variant) {
    case 0: return a + b;
    case 1: return a - b;
    case 2: return a * b;
    case 3: return b ? a / b : 0;
    case 4: return b ? a % b : 0;
    case 5: return a & b;
    case 6: return a | b;
    default: return 0;
    }
}

bool ai_compare(uint32_t a, uint32_t b) {
    std::array results = {a == b, a != b, a >= b, a <= b, a > b, a < b};
    return machine.variant < std::ssize(results) && results[machine.variant];
}

// Values

void op_read() {
    int address = machine.code.u16(), size = machine.variant;
    if (address < AI_RECORD) return push_number(size, ai_var_read(machine.actor, size, address));
    AiOperand list{AI_LIST, size, ALL_ROWS, {}};
    for (int row : RowsOf{ALL_ROWS}) list.values[row] = ai_var_read(row, size, address);
    ai_push(list);
}

void op_read_nothing() { machine.fault = "READS A VARIABLE OF NO SIZE"; }
void op_address() { ai_push(ai_single(machine.variant, machine.code.u16(), AI_ADDRESS)); }

void op_constant() {
    uint32_t value = 0;
    for (int byte = 0; byte <= machine.variant; byte++) value |= machine.code.u8() << 8 * byte;
    push_number(AI_BYTE + machine.variant, value);
}

void op_store() {
    uint32_t value = pop_number();
    AiOperand place = ai_pop();
    int address = ai_collapse(place) & 0xFFFF;
    RowMask rows = row_bit(machine.actor);
    if (address >= AI_RECORD) {
        AiOperand whose = ai_pop();
        rows = ai_var_read(machine.actor, whose.size, ai_collapse(whose) & 0xFFFF);
    }
    if (!sound()) return;
    for (int row : RowsOf{rows}) ai_var_write(row, place.size, address, value);
}

void op_drop() { ai_pop(); }
void op_drop_two() { pop_two_numbers(); }

// Arithmetic and logic, actor by actor

void op_arith() {
    AiOperand b = ai_pop(), a = ai_pop();
    AiOperand result{a.shape == AI_LIST || b.shape == AI_LIST ? AI_LIST : AI_SINGLE,
                     std::max(a.size, b.size),
                     RowMask(a.rows & b.rows),
                     {}};
    for (int row : RowsOf{result.rows}) result.values[row] = ai_arith(a.values[row], b.values[row]);
    ai_push(result);
}

void op_complement() {
    AiOperand operand = ai_pop();
    for (uint32_t& value : operand.values) value = ~value;
    ai_push(operand);
}

void op_compare() {
    AiOperand b = ai_pop(), a = ai_pop();
    RowMask holding = 0;
    for (int row : RowsOf{a.rows & b.rows})
        if (ai_compare(a.values[row], b.values[row])) holding |= row_bit(row);
    if (a.shape == AI_LIST || b.shape == AI_LIST) return push_number(AI_WORD, holding);
    push_number(AI_BIT, holding != 0);
}

void op_and_or() {
    bool b = ai_any_set(ai_pop()), a = ai_any_set(ai_pop());
    push_number(AI_BIT, machine.variant == 0 ? a && b : a || b);
}

void op_not() { push_number(AI_BIT, !ai_any_set(ai_pop())); }

// Jumps

void jump_if(bool condition) {
    size_t target = machine.code.u16();
    if (condition) machine.code.seek(target);
}

void op_jump_unless() { jump_if(pop_number() == 0); }
void op_jump() { jump_if(true); }
void op_end() { machine.done = true; }

// The value that is compared stays, for the next case.
void op_case() {
    uint32_t label = pop_number();
    AiOperand value = ai_pop();
    ai_push(value);
    jump_if(ai_collapse(value) != label);
}

// Sets of actors

void op_select() {
    AiOperand top = ai_pop();
    RowMask rows = top.shape == AI_ADDRESS ? ALL_ROWS : pop_number();
    if (top.shape == AI_LIST) top.rows &= rows;
    ai_push(top);
}

// A list is not counted: it gives the value of its first actor.
void op_count() {
    AiOperand operand = ai_pop();
    uint32_t value = ai_collapse(operand);
    if (operand.shape == AI_LIST) return push_number(operand.size, value);
    push_number(AI_BYTE, std::popcount(value & ALL_ROWS));
}

template <class Better>
void op_extremes() {
    AiOperand list = ai_pop();
    uint32_t best = ai_collapse(list);
    for (int row : RowsOf{list.rows}) best = std::min(best, list.values[row], Better());
    RowMask rows = 0;
    for (int row : RowsOf{list.rows})
        if (list.values[row] == best) rows |= row_bit(row);
    push_number(AI_WORD, rows);
}

void op_random() { push_number(AI_WORD, btl_rand16()); }
void op_random_row() { push_number(AI_WORD, btl_rand_bit(pop_number())); }
void op_cost() { push_number(AI_WORD, ai_attack_cost(pop_number())); }
void op_row_bit() { push_number(AI_WORD, 1u << pop_number() % 32); }

// The battle

void op_act() {
    auto [command, sub_id] = pop_two_numbers();
    int self = std::max(0, static_cast<int>(std::bit_width(btl_state.self)) - 1);
    if (sound()) ai_action_queue(self, command, sub_id);
}

void op_say() {
    constexpr uint8_t FIRST_WITH_PARAMETER = 0xEA, LAST_WITH_PARAMETER = 0xF1, END = 0xFF;
    ByteReader& code = machine.code;
    ByteView text = machine.section.subspan(code.position());
    for (uint8_t glyph = code.u8(); glyph != END && code.ok(); glyph = code.u8())
        if (glyph >= FIRST_WITH_PARAMETER && glyph <= LAST_WITH_PARAMETER) code.skip(2);
    if (sound()) ai_action_queue(machine.actor, COMMAND_MESSAGE, btl_message_store(text, btl_state.message_values));
}

void op_hand_over() {
    auto [heirs, sources] = pop_two_numbers();
    if (!sound() || !(sources & ALL_ROWS)) return;
    for (int row : RowsOf{heirs}) ai_actor_copy(row, std::countr_zero(sources));
}

void op_story_byte() {
    auto [direction, index] = pop_two_numbers();
    if (sound()) ai_story_byte(direction, index);
}

void op_scan() {
    auto [rows, elements] = pop_two_numbers();
    if (sound()) btl_affinity_classes_scan(rows, elements);
}

void op_remap() {
    uint32_t other = pop_number();
    if (sound()) btl_ai_script_remap(machine.owner, other);
}

// For the scripts' authors; the game shows nothing.
void op_print() {
    int count = machine.code.u8();
    while (machine.code.u8() != 0) continue;
    while (count-- > 0) ai_pop();
}

struct OpcodeRange {
    int first, last;
    void (*run)();
};

// A later line goes before an earlier one. The opcodes that are not here do nothing.
constexpr OpcodeRange OPCODE_RANGES[] = {
    {0x00, 0x03, op_read},
    {0x04, 0x0F, op_read_nothing},
    {0x10, 0x1F, op_address},
    {0x30, 0x3F, op_arith},
    {0x37, 0x37, op_complement},
    {0x40, 0x4F, op_compare},
    {0x50, 0x51, op_and_or},
    {0x52, 0x52, op_not},
    {0x60, 0x62, op_constant},
    {0x70, 0x70, op_jump_unless},
    {0x71, 0x71, op_case},
    {0x72, 0x72, op_jump},
    {0x73, 0x73, op_end},
    {0x74, 0x74, op_drop},
    {0x75, 0x75, op_remap},
    {0x80, 0x80, op_select},
    {0x81, 0x81, op_random},
    {0x82, 0x82, op_random_row},
    {0x83, 0x83, op_count},
    {0x84, 0x84, op_extremes<std::greater<>>},
    {0x85, 0x85, op_extremes<std::less<>>},
    {0x86, 0x86, op_cost},
    {0x87, 0x87, op_row_bit},
    {0x90, 0x90, op_store},
    {0x91, 0x91, op_drop},
    {0x92, 0x92, op_act},
    {0x93, 0x93, op_say},
    {0x94, 0x94, op_hand_over},
    {0x95, 0x95, op_story_byte},
    {0x96, 0x96, op_scan},
    {0xA0, 0xA0, op_print},
    {0xA1, 0xA1, op_drop_two},
};

constexpr auto OPCODES = [] {
    std::array<void (*)(), 256> table{};
    for (const OpcodeRange& range : OPCODE_RANGES) std::fill(&table[range.first], &table[range.last + 1], range.run);
    return table;
}();

}  // namespace

void ai_script_run(int actor, ByteView area, size_t start, int owner) {
    machine.actor = actor;
    machine.owner = owner;
    machine.section = area.subspan(std::min(start, area.size()));
    machine.code = ByteReader(machine.section);
    machine.done = false;
    machine.fault = nullptr;
    ai_stack_clear();

    for (int step = 0; step < MOST_STEPS && sound() && !machine.done; step++) {
        uint8_t opcode = machine.code.u8();
        machine.variant = opcode & 0x0F;
        if (sound() && OPCODES[opcode]) OPCODES[opcode]();
    }
    if (machine.done) return;
    const char* reason = !machine.code.ok() ? "LEAVES ITS CODE" : fault() ? fault() : "DOES NOT END";
    eng_log("ERROR: A SCRIPT OF ROW %d IN BATTLE %d %s \n", actor, btl_formation.battle_id, reason);
}
