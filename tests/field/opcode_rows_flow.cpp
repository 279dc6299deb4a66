// Rows for calls, jumps, tests and waits, and for the opcodes that work on variables.
#include "field/script/script_block.h"
#include "state/field_words.h"
#include "tests/field/opcode_table.h"

namespace opcode_table {
namespace {

// The position, counted from the instruction's opcode.
void go(int distance) { entity.pc = fld_script_offset(ME, 0) + 3 + distance; }

void switched(FieldEntityState& state, int level, int script) {
    state.pc = fld_script_offset(&state - fld.entities.data(), script);
    state.level = level;
    state.levels[level].script_no = script;
}

FieldEntityState& callee = fld.entities[MATE];
void called() { callee.levels[7].saved_pc = callee.pc, switched(callee, 3, 18); }
void awaited() { called(), callee.levels[3].waiter = ME, callee.levels[3].state = LEVEL_AWAITED; }
void ended() { callee.levels[3] = {.waiter = ME, .state = LEVEL_FINISHED}; }

void nested() {
    entity.level = 1;
    for (ScriptLevel& level : entity.levels) level = {.saved_pc = 500, .state = LEVEL_AWAITED};
}
void unwound_to_4() {
    entity.levels[1].state = entity.levels[2].state = LEVEL_FINISHED;
    entity.levels[2].saved_pc = entity.levels[3].saved_pc = 0;
    switched(entity, 4, 2);
}

// clang-format off
const Row FLOW[] = {
    {"00", AS_IS, NOTHING, AGAIN},
    {"00", DO(entity.level = 1, entity.levels[1].state = LEVEL_AWAITED, entity.levels[4].saved_pc = 500),

        DO(entity.level = 4, entity.levels[1].state = LEVEL_FINISHED, entity.levels[4].saved_pc = 0, entity.pc = 500)},
    {"00", DO(entity.level = 1), DO(entity.level = 7, entity.pc = 0)},
    {"01 03 72", AS_IS, called},
    {"01 03 72", DO(callee.wait = 9, mate.move_state = MOVE_WALK, mate.anim = 1),
                 DO(callee.wait = 0, mate.move_state = MOVE_FREE, called())},
    {"01 FF 72", AS_IS, NOTHING},
    {"01 04 72", AS_IS, NOTHING},
    {"02 03 72", AS_IS, called},
    {"03 03 72", AS_IS, awaited, AGAIN},
    {"03 03 72", awaited, NOTHING, AGAIN},
    {"03 03 72", ended, DO(callee.levels[3] = {})},
    {"04 01 72", AS_IS, called},
    {"04 02 72", AS_IS, NOTHING},
    {"04 03 72", AS_IS, NOTHING},
    {"04 01 72", called, NOTHING},
    {"05 01 72", AS_IS, called},
    {"05 01 72", called, NOTHING, AGAIN},
    {"06 01 72", AS_IS, awaited, AGAIN},
    {"06 01 72", ended, DO(callee.levels[3] = {})},
    {"07 82", nested, unwound_to_4},
    {"07 42", AS_IS, DO(switched(entity, 2, 2))},

    {"0C", AS_IS, NOTHING, AGAIN}, {"0D", AS_IS, NOTHING, AGAIN}, {"1A", AS_IS, NOTHING, AGAIN},
    {"1B", AS_IS, NOTHING, AGAIN}, {"1C", AS_IS, NOTHING, AGAIN}, {"1D", AS_IS, NOTHING, AGAIN},
    {"1E", AS_IS, NOTHING, AGAIN}, {"1F", AS_IS, NOTHING, AGAIN}, {"44", AS_IS, NOTHING, AGAIN},
    {"46", AS_IS, NOTHING, AGAIN}, {"4C", AS_IS, NOTHING, AGAIN}, {"4E", AS_IS, NOTHING, AGAIN},
    {"BE", AS_IS, NOTHING, AGAIN},

    {"10 F0",    AS_IS, DO(go(241))},
    {"11 00 01", AS_IS, DO(go(257))},
    {"11 FE FF", AS_IS, DO(go(-1))},
    {"12 90",    AS_IS, DO(go(-144)), REST},
    {"13 02 01", AS_IS, DO(go(-258)), REST},

    // Each test once true and once false.
    {"14 50 09 0A 00 F0", AS_IS, NOTHING}, {"14 05 09 09 00 F0", AS_IS, DO(go(245))},
    {"14 00 05 06 01 07", AS_IS, NOTHING}, {"14 00 05 05 01 07", AS_IS, DO(go(12))},
    {"14 00 F0 05 02 07", AS_IS, NOTHING}, {"14 00 05 05 02 07", AS_IS, DO(go(12))},
    {"14 00 04 05 03 07", AS_IS, NOTHING}, {"14 00 05 05 03 07", AS_IS, DO(go(12))},
    {"14 00 05 05 04 07", AS_IS, NOTHING}, {"14 00 04 05 04 07", AS_IS, DO(go(12))},
    {"14 00 05 05 05 07", AS_IS, NOTHING}, {"14 00 06 05 05 07", AS_IS, DO(go(12))},
    {"14 00 06 03 06 07", AS_IS, NOTHING}, {"14 00 04 03 06 07", AS_IS, DO(go(12))},
    {"14 00 06 02 07 07", AS_IS, NOTHING}, {"14 00 06 06 07 07", AS_IS, DO(go(12))},
    {"14 00 06 06 08 07", AS_IS, NOTHING}, {"14 00 00 00 08 07", AS_IS, DO(go(12))},
    {"14 00 04 22 09 07", AS_IS, NOTHING}, {"14 00 04 01 09 07", AS_IS, DO(go(12))},
    {"14 00 04 01 0A 07", AS_IS, NOTHING}, {"14 00 04 02 0A 07", AS_IS, DO(go(12))},
    {"14 00 05 05 0B 07", AS_IS, DO(go(12))},
    {"15 50 09 0A 00 00 01",       AS_IS, NOTHING}, {"15 05 09 09 00 00 01",       AS_IS, DO(go(261))},
    {"16 00 FF FF 01 00 03 07",    AS_IS, NOTHING}, {"16 00 00 01 00 01 06 07",    AS_IS, DO(go(14))},
    {"16 00 00 10 0C 00 0A 07",    AS_IS, NOTHING}, {"16 00 00 10 0C 00 09 07",    AS_IS, DO(go(14))},
    {"17 60 FD 00 01 00 03 00 01", AS_IS, NOTHING}, {"17 00 FF FF 01 00 02 00 01", AS_IS, DO(go(263))},
    {"18 06 04 05 03 00 00 07",    AS_IS, NOTHING}, {"18 00 FF FF 01 00 03 07",    AS_IS, DO(go(14))},
    {"19 00 FF FF 01 00 02 00 01", AS_IS, NOTHING}, {"19 60 FD 00 01 00 03 00 01", AS_IS, DO(go(263))},

    {"30 20 10 07", DO(fld_pads[0].current = 0x1000),  NOTHING},
    {"30 20 02 07", DO(fld_pads[0].current = 0x20),    DO(go(10))},
    {"30 20 02 07", DO(fld_pads[1].current = 0x20),    NOTHING},
    {"31 20 00 07", DO(fld_pads[0].pressed = 0x20),    NOTHING},
    {"31 20 00 07", DO(fld_pads[0].current = 0x20),    DO(go(10))},
    {"32 20 00 07", DO(fld_pads[0].released = 0x20),   NOTHING},
    {"32 20 00 07", DO(fld_pads[0].previous = 0x20),   DO(go(10))},

    {"24 00 00", AS_IS,               NOTHING,               REST},
    {"24 2C 01", AS_IS,               DO(entity.wait = 300), AGAIN},
    {"24 2C 01", DO(entity.wait = 2), DO(entity.wait = 1),   AGAIN},
    {"24 2C 01", DO(entity.wait = 1), DO(entity.wait = 0)},
    {"5F",       AS_IS,               NOTHING,               REST},
};

const Row VARIABLES[] = {
    // Every bank id, written and read.
    {"81 00 20 34 12", AS_IS, NOTHING},
    {"81 10 20 34 12", AS_IS, DO(saved(1, 0x20, {0x34}))}, {"81 20 20 34 12", AS_IS, DO(saved(1, 0x20, {0x34, 0x12}))},
    {"81 30 20 34 12", AS_IS, DO(saved(2, 0x20, {0x34}))}, {"81 40 20 34 12", AS_IS, DO(saved(2, 0x20, {0x34, 0x12}))},
    {"81 B0 20 34 12", AS_IS, DO(saved(3, 0x20, {0x34}))}, {"81 C0 20 34 12", AS_IS, DO(saved(3, 0x20, {0x34, 0x12}))},
    {"81 D0 20 34 12", AS_IS, DO(saved(4, 0x20, {0x34}))}, {"81 E0 20 34 12", AS_IS, DO(saved(4, 0x20, {0x34, 0x12}))},
    {"81 F0 20 34 12", AS_IS, DO(saved(5, 0x20, {0x34}))}, {"81 70 20 34 12", AS_IS, DO(saved(5, 0x20, {0x34, 0x12}))},
    {"81 50 20 34 12", AS_IS, DO(temp(0x20, 0x34))},       {"81 60 20 34 12", AS_IS, DO(temp16(0x20, 0x1234))},
    {"81 80 20 34 12", AS_IS, NOTHING}, {"81 90 20 34 12", AS_IS, NOTHING}, {"81 A0 20 34 12", AS_IS, NOTHING},
    {"81 69 20 34 12", AS_IS, DO(temp16(0x20, 0))},
    {"81 63 20 09 00", DO(saved(2, 9, {7, 4})),   DO(temp16(0x20, 7))},
    {"81 62 20 FF 00", DO(saved(1, 255, {1, 2})), DO(temp16(0x20, 0x201))},
    {"81 67 20 FF 00", DO(saved(5, 255, {1}), save_record.locked_mask = 3), DO(temp16(0x20, 1))},
    {"81 70 FF 34 12", AS_IS, DO(saved(5, 255, {0x34}))},
    {"81 60 FF 34 12", AS_IS, DO(temp(255, 0x34))},
    {"80 65 20 07",    AS_IS, DO(temp(0x20, 8))},

    {"82 50 0F 01", AS_IS, DO(temp(0x0F, 0x12))}, {"82 50 0F 04", AS_IS, NOTHING},
    {"82 50 0F 09", AS_IS, NOTHING},              {"82 55 0F 20", AS_IS, DO(temp(0x0F, 0x12))},
    {"83 50 12 01", AS_IS, DO(temp(0x12, 0x11))}, {"83 50 12 02", AS_IS, NOTHING},
    {"84 50 12 01", AS_IS, DO(temp(0x12, 0x11))}, {"84 50 12 02", AS_IS, DO(temp(0x12, 0x17))},
    {"9A 66 20 07",       AS_IS, DO(temp(0x20, 8))},
    {"9B 66 20 07 00",    AS_IS, DO(temp(0x20, 9))},
    {"9C 60 05 20 F4 11", AS_IS, DO(temp16(0x20, 0x12F4))},

    // The index operand's first byte counts twice.
    {"9D 10 05 16 01 07 00", AS_IS, DO(saved(2, 300 - 256, {8}))},
    {"9D B5 00 04 00 07 00", AS_IS, DO(saved(3, 9, {7}))},
    {"9D F0 00 90 01 07 00", AS_IS, DO(saved(5, 255, {7}))},
    {"9D 50 00 00 02 07 00", AS_IS, DO(temp(255, 7))},
    {"9D 20 00 04 00 07 00", AS_IS, NOTHING},
    {"9D 10 00 00 FF 07 00", AS_IS, NOTHING},
    {"9E 30 06 05 00 20 00", AS_IS, DO(temp(0x20, 4))},
    {"9E 40 05 05 00 20 00", AS_IS, DO(temp(0x20, 0))},
    {"9E 50 05 00 FF 20 00", AS_IS, DO(temp(0x20, 0))},
    {"9F 30 00 06 00 00 00 20 00 00 20", AS_IS, DO(temp16(0x20, 256))},
    {"9F 50 55 06 04 00 00 05 00 0A 20", AS_IS, DO(temp16(0x20, 10))},
    {"9F 55 00 06 04 02 00 00 7F 07 20", AS_IS, DO(temp16(0x20, -1))},
    {"9F 50 00 06 00 09 00 05 00 07 20", AS_IS, DO(temp16(0x20, -1))},
    {"9F 60 00 06 00 00 00 20 00 07 20", AS_IS, DO(temp16(0x20, -1))},

    {"76 50 10 C8",    DO(temp(0x10, 100)),      DO(temp(0x10, 255))},
    {"76 55 10 02",    DO(temp(0x10, 130)),      DO(temp(0x10, 133))},
    {"77 60 10 30 75", DO(temp16(0x10, 30000)),  DO(temp16(0x10, 32767))},
    {"77 60 10 D0 8A", DO(temp16(0x10, -30000)), DO(temp16(0x10, 5536))},
    {"78 50 10 0A",    DO(temp(0x10, 5)),        DO(temp(0x10, 0))},
    {"78 50 10 0A",    DO(temp(0x10, 200)),      DO(temp(0x10, 190))},
    {"79 60 10 03 00", DO(temp16(0x10, 10)),     DO(temp16(0x10, 7))},
    {"79 60 10 10 27", DO(temp16(0x10, -30000)), DO(temp16(0x10, -32768))},
    {"79 60 10 D0 8A", DO(temp16(0x10, 30000)),  DO(temp16(0x10, 60000))},
    {"7A 05 10", DO(temp(0x10, 254)),   DO(temp(0x10, 255))},   {"7A 05 10", DO(temp(0x10, 255)),      NOTHING},
    {"7B 06 10", DO(temp16(0x10, 255)), DO(temp16(0x10, 256))}, {"7B 06 10", DO(temp16(0x10, 32767)),  NOTHING},
    {"7C 05 10", DO(temp(0x10, 1)),     DO(temp(0x10, 0))},     {"7C 05 10", DO(temp(0x10, 0)),        NOTHING},
    {"7D 06 10", DO(temp16(0x10, 0)),   DO(temp16(0x10, -1))},  {"7D 06 10", DO(temp16(0x10, -32768)), NOTHING},
    {"85 60 10 64",    DO(temp(0x10, 200)),      DO(temp(0x10, 44))},
    {"86 60 10 30 75", DO(temp16(0x10, 30000)),  DO(temp16(0x10, 60000))},
    {"86 50 10 00 01", DO(temp(0x10, 200)),      NOTHING},
    {"87 50 10 0A",    DO(temp(0x10, 5)),        DO(temp(0x10, 251))},
    {"88 60 10 10 27", DO(temp16(0x10, -30000)), DO(temp16(0x10, 25536))},
    {"89 50 10 03",    DO(temp(0x10, 100)),      DO(temp(0x10, 44))},
    {"8A 60 10 FD FF", DO(temp16(0x10, 300)),    DO(temp16(0x10, -900))},
    {"8B 50 10 07",    DO(temp(0x10, 200)),      DO(temp(0x10, 28))},
    {"8B 50 10 00",    AS_IS,                    DO(temp(0x10, 0))},
    {"8C 60 10 02 00", DO(temp16(0x10, -7)),     DO(temp16(0x10, -3))},
    {"8C 60 10 FF FF", DO(temp16(0x10, -32768)), NOTHING},
    {"8D 50 10 07",    DO(temp(0x10, 200)),      DO(temp(0x10, 4))},
    {"8E 60 10 02 00", DO(temp16(0x10, -7)),     DO(temp16(0x10, -1))},
    {"8E 60 10 00 00", AS_IS,                    DO(temp16(0x10, 0))},
    {"8F 50 10 03", AS_IS, DO(temp(0x10, 0x01))}, {"90 60 10 03 03", AS_IS, DO(temp16(0x10, 0x0201))},
    {"91 50 10 03", AS_IS, DO(temp(0x10, 0x13))}, {"92 60 10 03 03", AS_IS, DO(temp16(0x10, 0x1313))},
    {"93 50 10 03", AS_IS, DO(temp(0x10, 0x12))}, {"94 60 10 03 03", AS_IS, DO(temp16(0x10, 0x1112))},
    {"95 06 10", DO(temp(0x10, 255)),      DO(temp(0x10, 0))},
    {"96 06 10", DO(temp16(0x10, 32767)),  DO(temp16(0x10, -32768))},
    {"97 06 10", DO(temp(0x10, 0)),        DO(temp(0x10, 255))},
    {"98 06 10", DO(temp16(0x10, -32768)), DO(temp16(0x10, 32767))},

    {"99 06 10", AS_IS, DO(temp(0x10, 0xCA), fld.random_index = 1)},
    {"99 05 10", DO(fld.random_index = 250, fld.random_step = 17), DO(temp(0x10, 0x99), fld.random_index = 11)},
    {"7F 05 01", AS_IS, DO(fld.random_step = 33)},
    {"7F 00 10", DO(fld.random_step = 33), DO(fld.random_step = 1)},
    {"D4 05 06 00 04 63 00 00 00 10", AS_IS, DO(temp16(0x10, 100))},
    {"D4 00 06 00 00 64 00 00 00 10", AS_IS, DO(temp16(0x10, 0))},
    {"D4 00 06 00 FC 64 00 00 20 10", AS_IS, DO(temp16(0x10, -98))},
    {"D5 00 06 00 00 FD FF 00 00 10", AS_IS, DO(temp16(0x10, -3))},
    {"D5 00 06 00 00 03 00 FF FF 10", AS_IS, DO(temp16(0x10, 2))},
};
// clang-format on

}  // namespace

const Rows FLOW_ROWS = FLOW, VARIABLE_ROWS = VARIABLES;

}  // namespace opcode_table
