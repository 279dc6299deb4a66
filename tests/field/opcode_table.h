// The rows of the opcode table's test, and the words they are written with. A row runs one instruction in this scene:
//
//     entity 0  `leader`, the player: model 0 at the origin, character 0 in field party slot 0
//     entity 1  has no model
//     entity 2  runs the instruction: `me`, model 1 at (100, -20, 7) on triangle 3, facing 250
//     entity 3  `mate`: model 2 at (100, 40, -9) on triangle 5, facing 77, character 4 in slot 1
//
// The saved party is 4, 0; everybody has 100 of 200 HP and 10 of 50 MP. The scale is 1024, the floor has 18 triangles,
// the music blocks name 5 and 10, and colour n of the two palette rows and the two spare ones is 0x1000 + n.
// Temporary variable n holds n + 1, so that an operand read through bank 5 shows as its byte plus one.
#pragma once

#include "state/field_words.h"
#include "state/request.h"
#include "state/save_record.h"
#include "tests/field/stage.h"
#include "ui/dialogue.h"

namespace opcode_table {

// The position after the row's bytes or the same again; only NEXT lets the entity's turn go on.
enum Ending { NEXT, REST, AGAIN };

struct Row {
    const char* code;
    Action before;
    Action change;  // all that the instruction does: it is applied to a second copy of the state
    Ending ending = NEXT;
};
using Rows = std::span<const Row>;
constexpr Action AS_IS = nullptr, NOTHING = nullptr;

extern const Rows FLOW_ROWS, VARIABLE_ROWS, MODEL_ROWS, MOVE_ROWS, PARTY_MEMBER_ROWS, ITEM_ROWS, REQUEST_ROWS,
    SOUND_ROWS, WINDOW_ROWS, CAMERA_ROWS, BACKGROUND_ROWS;

constexpr int ME = 2, MATE = 3;
inline FieldEntityState& entity = fld.entities[ME];
inline FieldModel &leader = fld.models[0], &me = fld.models[1], &mate = fld.models[2];

// Has the instruction run once already.
void run();

inline void no_model() { entity.model = FIELD_NONE; }
inline void temp(int index, int value) { fld.temp_vars[index] = value; }
inline void temp16(int index, int value) { temp(index, value), temp(index + 1, value >> 8); }

// From that byte of saved bank 1 to 5 on.
void saved(int bank, int index, std::initializer_list<uint8_t> bytes);

}  // namespace opcode_table
