// The stage in each frame: which of its parts are drawn, how some of them move, and what the actors stand on.
#pragma once

#include <array>

#include "arena/camera/view.h"
#include "arena/rain.h"
#include "model/fixed_matrix.h"

// Something that is turned (about y, x, z) and placed under a parent.
struct BattleObject {
    PsxSVector angles = {}, position = {};
    const PsxMatrix* parent = &btl_camera_matrix;
    PsxMatrix matrix = {};  // parent x its own, as last loaded
};

PsxMatrix btl_object_matrix(const BattleObject& object);
// Notes that in the object, and makes it the current matrix.
void btl_draw_matrix_set(BattleObject& object);
// Scales the matrix and makes it the current one.
void btl_matrix_scale_set(PsxMatrix& matrix, const PsxVector& scale);

// The first byte of a stage's data block. Any other number draws nothing.
enum class StageKind {
    Track = 0,  // scenery rushes past, and the ground bumps
    Still = 1,
    Lifts = 2,   // the party and the enemies each stand on a platform that bobs, while the shaft goes by
    Clouds = 3,  // three layers turn about the field
    Wheels = 4,
    StillToo = 5,
};
StageKind btl_stage_kind();

// Object 0 carries the ground and the actors, object 1 the enemies of StageKind::Lifts, the others moving parts.
inline std::array<BattleObject, 10> btl_stage_objects;

// For effects that bring their own scenery: what of the stage is left out.
constexpr int STAGE_HIDE_ALL_BUT_GROUND = 0x01, STAGE_HIDE_GROUND = 0x02, STAGE_HIDE_BACKDROP = 0x04;
constexpr int STAGE_HIDE_RAIN = 0x08;
constexpr int STAGE_HIDE_GROUND_DEPTH = 0x10;  // the ground is drawn but hides nothing, so that a pit can be seen
inline int btl_stage_flags = 0;

// The stage is mixed toward the colour: not at all at level 0, wholly at 4096.
inline PsxColor eff_stage_fade_colour = {};
inline int eff_stage_fade_level = 0;

// Once the stage is loaded: everything above afresh, and the rain where there is any.
void btl_scene_parents_init(RandomFunction random);
// Once a logic step, before the actors: moves what moves, unless paused, and draws.
void btl_stage_animate();
// Part 1, 2, ... under the current matrix, toward the far colour by the stage's fade level.
void btl_stage_part_draw(int part);

// From battle space to camera space for the row, as the stage was last drawn.
const PsxMatrix& btl_actor_parent(int row);
