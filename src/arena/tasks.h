// Tasks: whatever moves during a fight runs once a frame in one of four pools.
//
//     struct Blink {
//         int row = 0, frames = 8;
//         bool run(int frame) {  // frame 0, 1, ...; true while it goes on
//             btl_actor(row).flags.hidden = frame % 2 == 0;
//             return frame + 1 < frames;
//         }
//     };
//     eff_task_add(Blink{.row = 4});
//
// A task may be of any size and own anything. It never moves, and is destroyed when it ends or the pools are reset.
// A pool runs its slots in order. A task that is added during its pool's pass takes a slot behind the running one, and
// so has its frame 0 in that pass; only the camera pool takes the first free slot wherever that is.
//
// No task tests the pause, since no pool runs in it. A task of the main pool that has `static constexpr bool
// RUNS_IN_PAUSE = true` is called all the same, but then its frame stands still and its answer doesn't count.
#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <new>
#include <utility>
#include <vector>

template <class Task>
concept EffectTask = alignof(Task) <= alignof(std::max_align_t) && requires(Task task, int frame) {
    { task.run(frame) } -> std::same_as<bool>;
};

// What a pool knows of a task's type.
struct TaskType {
    size_t size;
    bool (*run)(void* task, int frame);
    void (*destroy)(void* task);
    bool runs_in_pause;
};

struct TaskSlot {
    const TaskType* type = nullptr;         // null: free
    std::vector<std::max_align_t> storage;  // grows to the largest task that the slot has held
    int frame = 0;
    uint32_t generation = 0;  // tells its tasks apart
    bool ending = false;
};

struct EffectTaskPool {
    const size_t size;            // the slots beyond are spare ones, for essential tasks
    const bool takes_first_free;  // also in front of the running slot
    int live = 0;                 // the tasks in it, the running one included
    uint32_t passes = 0;          // those begun so far, pauses left out
    size_t current = 0;           // the slot that is running; 0 outside a pass
    const TaskSlot* running = nullptr;
    std::vector<std::unique_ptr<TaskSlot>> slots = {};
};

extern EffectTaskPool eff_main_pool;    // the action's effect: the battle waits until it is empty
extern EffectTaskPool eff_small_pool;   // the actors' moves and fades; runs before they are drawn
extern EffectTaskPool eff_second_pool;  // what nobody waits for; runs just before the main pool
extern EffectTaskPool bcam_pool;        // the moves of the camera scripts

// One pass.
void eff_tasks_run();  // also to be called in a pause
void eff_tasks_run_small();
void eff_tasks_run_second();
void bcam_tasks_run();

void eff_tasks_reset();  // all four pools
void bcam_tasks_reset();

// For the templates below: room for a task, or null; and the slot in which a task lives.
void* task_slot_take(const TaskType& type, bool essential, EffectTaskPool& pool);
TaskSlot* task_slot_of(const void* task);

template <class Task>
concept RunsInPause = Task::RUNS_IN_PAUSE;

template <EffectTask Task>
inline constexpr TaskType TASK_TYPE = {sizeof(Task),
                                       [](void* task, int frame) { return static_cast<Task*>(task)->run(frame); },
                                       [](void* task) { static_cast<Task*>(task)->~Task(); }, RunsInPause<Task>};

// These answer the task where it now lives, or null when the pool is full.
template <EffectTask Task>
Task* task_add(Task task, EffectTaskPool& pool) {
    void* room = task_slot_take(TASK_TYPE<Task>, false, pool);
    return room ? new (room) Task(std::move(task)) : nullptr;
}

template <EffectTask Task>
Task* eff_task_add(Task task) {
    return task_add(std::move(task), eff_main_pool);
}

template <EffectTask Task>
Task* eff_task_add_small(Task task) {
    return task_add(std::move(task), eff_small_pool);
}

template <EffectTask Task>
Task* eff_task_add_second(Task task) {
    return task_add(std::move(task), eff_second_pool);
}

template <EffectTask Task>
Task* bcam_task_add(Task task) {
    return task_add(std::move(task), bcam_pool);
}

// Never null: it goes on into the spare slots. For all that posts an event, restores something or is waited for.
template <EffectTask Task>
Task* eff_task_add_essential(Task task, EffectTaskPool& pool = eff_main_pool) {
    return new (task_slot_take(TASK_TYPE<Task>, true, pool)) Task(std::move(task));
}

// What one keeps of a task beyond the frame: `TaskHandle<Blink> blink = eff_task_add(Blink{});`
// It is empty once the task is gone, also by a reset. TaskHandle<> holds a task of any type, to watch or end it.
template <class Task = void>
class TaskHandle {
public:
    TaskHandle() = default;
    TaskHandle(Task* task) : slot_(task_slot_of(task)), generation_(slot_ ? slot_->generation : 0) {}

    explicit operator bool() const { return slot_ && slot_->type && slot_->generation == generation_; }
    Task* get() const { return *this ? static_cast<Task*>(static_cast<void*>(slot_->storage.data())) : nullptr; }
    Task* operator->() const { return get(); }

    // The task's next run is its last, whatever it answers.
    void end() const {
        if (*this) slot_->ending = true;
    }

private:
    TaskSlot* slot_ = nullptr;
    uint32_t generation_ = 0;
};
