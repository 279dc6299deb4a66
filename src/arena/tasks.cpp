#include "arena/tasks.h"

#include "arena/screen.h"

EffectTaskPool eff_main_pool = {.size = 100, .takes_first_free = false};
EffectTaskPool eff_small_pool = {.size = 10, .takes_first_free = false};
EffectTaskPool eff_second_pool = {.size = 60, .takes_first_free = false};
EffectTaskPool bcam_pool = {.size = 16, .takes_first_free = true};

namespace {

constexpr EffectTaskPool* POOLS[] = {&eff_main_pool, &eff_small_pool, &eff_second_pool, &bcam_pool};

// The slot stays taken while the task is destroyed, since that may add others.
void free_slot(TaskSlot& slot, EffectTaskPool& pool) {
    slot.generation++;
    slot.type->destroy(slot.storage.data());
    slot.type = nullptr;
    pool.live--;
}

void run_slot(TaskSlot& slot, bool paused, EffectTaskPool& pool) {
    pool.running = &slot;
    const bool goes_on = slot.type->run(slot.storage.data(), slot.frame);
    if (!paused) {
        slot.frame++;
        if (!goes_on || slot.ending) free_slot(slot, pool);
    }
    pool.running = nullptr;
}

void run_pass(bool paused, EffectTaskPool& pool) {
    if (!paused) pool.passes++;
    for (pool.current = 0; pool.current < pool.slots.size(); pool.current++) {
        TaskSlot& slot = *pool.slots[pool.current];
        if (slot.type && (!paused || slot.type->runs_in_pause)) run_slot(slot, paused, pool);
    }
    pool.current = 0;
}

// A task that resets its own pool goes when its run is over.
bool free_all(EffectTaskPool& pool) {
    bool freed_any = false;
    for (size_t i = 0; i < pool.slots.size(); i++) {
        TaskSlot& slot = *pool.slots[i];
        if (&slot == pool.running) {
            slot.ending = true;
        } else if (slot.type) {
            free_slot(slot, pool);
            freed_any = true;
        }
    }
    return freed_any;
}

}  // namespace

void* task_slot_take(const TaskType& type, bool essential, EffectTaskPool& pool) {
    size_t index = pool.takes_first_free ? 0 : pool.current;
    while (index < pool.slots.size() && pool.slots[index]->type) index++;
    if (index >= pool.size && !essential) return nullptr;
    if (index == pool.slots.size()) pool.slots.push_back(std::make_unique<TaskSlot>());

    TaskSlot& slot = *pool.slots[index];
    slot.storage.resize(std::max(slot.storage.size(), type.size / sizeof(std::max_align_t) + 1));
    slot.type = &type;
    slot.frame = 0;
    slot.ending = false;
    pool.live++;
    return slot.storage.data();
}

TaskSlot* task_slot_of(const void* task) {
    for (EffectTaskPool* pool : POOLS)
        for (const auto& slot : pool->slots)
            if (slot->type && slot->storage.data() == task) return slot.get();
    return nullptr;
}

void eff_tasks_run() { run_pass(!btl_effects_run, eff_main_pool); }
void eff_tasks_run_small() { run_pass(false, eff_small_pool); }
void eff_tasks_run_second() { run_pass(false, eff_second_pool); }
void bcam_tasks_run() { run_pass(false, bcam_pool); }

void eff_tasks_reset() {
    // Again for as long as the tasks that go leave new ones behind.
    while (std::ranges::count_if(POOLS, [](EffectTaskPool* pool) { return free_all(*pool); }) > 0) continue;
}

void bcam_tasks_reset() { free_all(bcam_pool); }
