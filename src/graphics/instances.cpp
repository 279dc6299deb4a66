/*
 * Hands out instance blocks and takes them all back at once by moving the pool's frame number on.
 * No list is touched then; each finds out at its next add that it is behind, and starts over.
 */
#include "graphics/instances.h"

std::unique_ptr<InstancePool> gfx_instance_pool_create(int capacity) {
    return std::unique_ptr<InstancePool>(new InstancePool{.blocks = heap_new_count<InstanceBlock>(capacity)});
}

void gfx_instance_pool_next_frame(InstancePool& pool) {
    pool.frame++;
    heap_reset(pool.blocks);
}

InstanceBlock& gfx_instance_list_add(InstanceList& list) {
    if (list.frame < list.pool->frame) {
        list.active = true;
        list.head = nullptr;
        list.count = 0;
        list.frame = list.pool->frame;
    }
    InstanceBlock& block = *heap_alloc(list.pool->blocks);
    // Blocks are used again from frame to frame, so old values are wiped before linking.
    block = {};
    block.next = list.head;
    list.head = &block;
    list.count++;
    return block;
}

InstanceBlock* gfx_instance_list_current(const InstanceList& list) {
    return list.pool && list.frame == list.pool->frame ? list.head : nullptr;
}
