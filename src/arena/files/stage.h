// A stage's files: the parts of its scenery, and a data block that says how they move (stage_motion.h).
#pragma once

#include "arena/files/names.h"
#include "model/rsd.h"

struct B3dStage {
    int number = 0;
    Bytes data;
    RsdList parts;  // null where one is missing
};

// Null without its description. `force_convert` is as for models.
std::unique_ptr<B3dStage> b3d_stage_files_load(bool force_convert, int number);

// Parts count from 1. A null stage has none.
constexpr int GROUND_PART = 1;
RsdModel* b3d_model_set_part(int part, const B3dStage* stage);
void b3d_model_set_remove(int part, B3dStage* stage);

// Under the current matrix. `colour` is what the part is mixed toward, with the part's own share as its alpha.
void b3d_stage_part_draw(uint32_t colour, int part, const B3dStage* stage, bool ground_without_depth);

// Other stages draw their first part, the ground, without regard to depth, so that nothing sinks into it.
bool b3d_stage_keeps_depth(int number);
