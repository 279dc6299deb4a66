// The field's logic without its module: scripts, a floor and buttons, stepped frame by frame, with nothing drawn.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "field/globals.h"
#include "sample/formats/field.h"
#include "sample/formats/field_script.h"
#include "sound/sound.h"

// A table's cell that is a statement or several.
using Action = void (*)();
#define DO(...) [] { __VA_ARGS__; }

// Byte code from "80 50 10 01".
sample::Script byte_code(const std::string& hexadecimal);

constexpr int STAGE_MAP = 200;  // one without exceptions

// The bytes that `fld_script_block` views, and the sound commands since the stage was set.
inline sample::Bytes stage_block;
inline std::vector<SoundRequest> stage_sounds;

// A flat floor from (-150, -150) to (150, 150), whose middle square has triangles 0 (where y > x) and 1.
const std::vector<sample::FloorTriangle>& stage_floor();

// Forgets all state, and starts these scripts in a new game on that floor. Up is +y. The camera, which needs
// the screen of StagePeople, sees a point of the floor at its own x and y.
void stage_start_block(const sample::Bytes& block);
inline void stage_start(const sample::ScriptBlock& block) { stage_start_block(sample::encode_scripts(block)); }

void stage_put(FieldModel& model, int x, int y, int z = 0);

// A frame and its parts, in the driver's order.
void stage_buttons(uint32_t held);
void stage_move_people();
void stage_frame(uint32_t held = 0);

// While it lives, model slots 0 to 3 hold people whose three animations have 10, 20 and 30 frames and speed factor 3.
class FieldCast;
class StagePeople {
public:
    StagePeople();
    StagePeople(const StagePeople&) = delete;
    ~StagePeople();

private:
    std::unique_ptr<FieldCast> cast_;
};
