// Opcodes that steer a script: calls and returns, jumps, tests, waits.
#include <utility>

#include "field/script/ops/op.h"
#include "field/script/script.h"
#include "state/field_words.h"

namespace {

struct Call {
    int level, script;
};

Call call_operand(int operand) { return {arg(operand) >> 5, arg(operand) & 31}; }

// Ends the script of the entity's level and goes down to the next level.
void leave_level(FieldEntityState& entity) {
    LevelState& state = entity.levels[entity.level++].state;
    if (state == LEVEL_AWAITED) state = LEVEL_FINISHED;
}

bool compare(int a, int b, int test) {
    auto low_byte = [](uint32_t value) { return (value & 0xFF) != 0; };
    bool bit = low_byte(a & 1u << (b & 31));
    const bool outcomes[] = {a == b,          a != b,          a > b,           a < b, a >= b, a <= b,
                             low_byte(a & b), low_byte(a ^ b), low_byte(a | b), bit,   !bit};
    return test < std::ssize(outcomes) && outcomes[test];
}

}  // namespace

Turn fld_op_halt() { return again(); }

Turn fop_return() {
    FieldEntityState& entity = this_entity();
    if (entity.level == SCRIPT_BASE_LEVEL) return again();
    leave_level(entity);
    while (entity.level < SCRIPT_BASE_LEVEL && entity.levels[entity.level].saved_pc == 0) entity.level++;
    entity.pc = std::exchange(entity.levels[entity.level].saved_pc, 0);
    return Turn::GoesOn;
}

Turn fop_return_to() {
    FieldEntityState& entity = this_entity();
    auto [level, script] = call_operand(0);
    while (entity.level < level - 1) {
        leave_level(entity);
        entity.levels[entity.level].saved_pc = 0;
    }
    entity.pc = fld_script_prepare(fld.current_entity, level, script);
    entity.level = level;
    return Turn::GoesOn;
}

Turn fop_call(TargetRule rule, CallKind kind) {
    int target = rule(0);
    if (target == FIELD_NONE) return next();
    auto [level, script] = call_operand(1);
    FieldEntityState& callee = fld.entities[target];
    ScriptLevel& place = callee.levels[level];

    if (kind == CALL_WAIT_END && place.waiter == fld.current_entity && place.state != LEVEL_IDLE) {
        if (place.state == LEVEL_AWAITED) return again();
        place.state = LEVEL_IDLE;
        place.waiter = FIELD_NONE;
        return next();
    }
    bool busy = callee.level < level;
    if (callee.level == level || (busy && place.saved_pc != 0)) return next_when(kind == CALL_NO_WAIT);
    if (!busy && place.state != LEVEL_IDLE) return again();

    // The caller moves on first: it may be the callee, and must not resume on this call.
    Turn turn = next_when(kind != CALL_WAIT_END);
    if (kind == CALL_WAIT_END) {
        place.waiter = fld.current_entity;
        place.state = LEVEL_AWAITED;
    }
    if (busy) {
        place.saved_pc = fld_script_prepare(target, level, script);
    } else {
        fld_script_interrupt(target, level, script);
    }
    return turn;
}

Turn fop_jump_fwd() { return skip(0); }

// Ending the turn lets a loop run once a frame at most.
Turn fop_jump_back() {
    this_entity().pc -= arg(0);
    return Turn::Ends;
}

Turn fop_if_unsigned() { return next_or_skip(compare(arg(0), arg(1), arg(2)), 3); }

Turn fop_if_signed() { return next_or_skip(compare(signed_arg(0), signed_arg(1), arg(2)), 3); }

Turn fop_if_button(uint32_t PadWords::*mask) {
    constexpr int SECOND_PAD = 0x200;
    const PadWords& pad = fld_pads[arg(0) & SECOND_PAD ? 1 : 0];
    return next_or_skip(pad.*mask & arg(0), 1);
}

Turn fop_wait() {
    uint16_t& wait = this_entity().wait;
    if (wait != 0) return next_when(--wait == 0);
    wait = arg(0);
    return wait == 0 ? rest() : again();
}

Turn fop_yield() { return rest(); }
