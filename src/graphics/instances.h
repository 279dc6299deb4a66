// Drawing one drawable many times in a frame. Each instance is a block from a pool that forgets them all when its frame
// number moves on; a list that still carries an older number counts as empty.
#pragma once

#include <cstdint>
#include <memory>

#include "engine/heap.h"
#include "graphics/load_options.h"
#include "graphics/matrix.h"
#include "graphics/mesh_effect.h"

struct SfxQuad;

enum class InstanceKind { Matrix, MatrixAndEffect, Quad };

struct InstanceBlock {
    InstanceBlock* next = nullptr;
    InstanceKind kind = InstanceKind::Matrix;  // the newest block's kind holds for its whole list
    SfxQuad* quad = nullptr;
    MATRIX matrix;
    MeshEffect effect;
};

struct InstancePool {
    uint32_t frame = 1;
    HeapPool<InstanceBlock> blocks;
};

struct InstanceList {
    bool active = false;  // the drawable is drawn once for each instance, and else not at all
    int count = 0;
    InstanceMatrixMode matrix_mode = InstanceMatrixMode::TimesModel;
    uint32_t frame = 0;
    InstanceBlock* head = nullptr;  // the newest, which is drawn first
    InstancePool* pool = nullptr;
};

std::unique_ptr<InstancePool> gfx_instance_pool_create(int capacity);  // grows beyond it on demand
void gfx_instance_pool_next_frame(InstancePool& pool);

// A block for the caller to fill, from the list's pool.
InstanceBlock& gfx_instance_list_add(InstanceList& list);
// The newest block of this frame, or null.
InstanceBlock* gfx_instance_list_current(const InstanceList& list);
