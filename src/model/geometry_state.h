// What the geometry unit remembers for the whole run. Modules go through the calls of fixed_matrix.h and projection.h.
#pragma once

#include <array>

#include "engine/stack.h"
#include "model/fixed_matrix.h"

constexpr int PSX_MATRIX_STACK_DEPTH = 20;
constexpr int PSX_SLOT_COUNT = 4;

struct GeomState {
    float distance = 1;  // from the eye to the screen
    double fov_reference = 480;
    PsxMatrix matrix;
    int offset_x = 0, offset_y = 0;
    int shift_x = 0, shift_y = 0;
    bool column_vectors = false;
    uint32_t back_colour = 0, far_colour = 0;
    float last_depth = 0, last_w = 0;
    Stack<PsxMatrix> stack = stack_new<PsxMatrix>(PSX_MATRIX_STACK_DEPTH);
};
extern GeomState psx_geom;

struct VertexSlot {
    Vec4 transformed;  // before the division by w
    float view_depth = 0;
    Vec4 projected;
};

struct GteRegisters {
    MATRIX geometry = {.m = {}};   // the current matrix when it was last prepared
    MATRIX transform = {.m = {}};  // geometry x device matrix
    std::array<const PsxSVector*, PSX_SLOT_COUNT> inputs = {};
    std::array<VertexSlot, PSX_SLOT_COUNT> slots;
    int last_depth = 0, slot3_depth = 0;
    int depth_cue = 0;
    PsxColor colour;
    PsxVector long_vector;
};
extern GteRegisters psx_gte;
