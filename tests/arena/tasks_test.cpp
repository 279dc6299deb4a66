/*
 * Adds tasks to the pools of the effects and the cameras and reads back which ones ran, in what
 * order and at which frame. A `Note` writes its name and frame into the shared `runs`; `pass`
 * empties that, makes one pass over a pool and returns the text. So an expected "d0 b1 " states
 * both the order of the tasks and how far each has come.
 */
#include "arena/tasks.h"

#include <gtest/gtest.h>

#include "arena/screen.h"

namespace {

std::string runs;

// Notes "<name><frame>" for each run.
struct Note {
    char name = '.';
    int frames = 1;
    std::function<void()> at_first_run = {};
    std::shared_ptr<void> owned = {};

    // The digit is right for frames 0 to 9 only. The text is written before the hook is called, so
    // a task that the hook adds comes later in it. With `frames` at 2, frame 0 answers true to go
    // on and frame 1 answers false.
    bool run(int frame) {
        runs += {name, char('0' + frame), ' '};
        if (frame == 0 && at_first_run) at_first_run();
        return frame + 1 < frames;
    }
};

std::string pass(void (*run)()) {
    runs.clear();
    run();
    return runs;
}

struct Pool {
    EffectTaskPool& pool;
    void (*run)();
    int size;
};
const Pool POOLS[] = {{eff_main_pool, eff_tasks_run, 100},
                      {eff_small_pool, eff_tasks_run_small, 10},
                      {eff_second_pool, eff_tasks_run_second, 60},
                      {bcam_pool, bcam_tasks_run, 16}};

TEST(Tasks, OneAddedDuringAPassRunsInItButForTheCameras) {
    for (const Pool& row : POOLS) {
        task_add(Note{'a'}, row.pool);  // leaves slot 0 free
        task_add(Note{'b', 2, [&] { task_add(Note{'c', 2}, row.pool); }}, row.pool);
        const bool camera = &row.pool == &bcam_pool;
        // Among the cameras c gets a slot that this pass has already gone by, so it waits and then
        // comes first in the next one. Elsewhere it lands behind b and still has its turn.
        EXPECT_EQ(pass(row.run), camera ? "a0 b0 " : "a0 b0 c0 ");
        task_add(Note{'d'}, row.pool);
        EXPECT_EQ(pass(row.run), camera ? "c0 b1 d0 " : "d0 b1 c1 ");
        EXPECT_EQ(row.pool.live, camera ? 1 : 0);
    }
}

TEST(Tasks, AFullPoolRefusesAllButTheEssential) {
    for (const Pool& row : POOLS) {
        for (int i = 0; i < row.size; i++) ASSERT_TRUE(task_add(Note{}, row.pool));
        EXPECT_FALSE(task_add(Note{}, row.pool));
        eff_task_add_essential(Note{'e', 2}, row.pool);
        EXPECT_EQ(row.pool.live, row.size + 1);
        EXPECT_TRUE(pass(row.run).ends_with(".0 e0 "));

        // The spare slot stays a spare one.
        EXPECT_EQ(pass(row.run), "e1 ");
        for (int i = 0; i < row.size; i++) task_add(Note{}, row.pool);
        EXPECT_FALSE(task_add(Note{}, row.pool));
    }
}

TEST(Tasks, ARunningTaskStaysWhereItIsWhileThePoolGrows) {
    struct Large {
        std::array<int, 2000> numbers = {};
        bool run(int) {
            // These are more than the main pool's 100, and `numbers` is written only afterwards,
            // so a task that had been moved would write to its old place.
            for (int i = 0; i < 300; i++) eff_task_add_essential(Note{});
            return ++numbers.back() < 2;
        }
    };
    const Large* large = eff_task_add(Large{});
    eff_tasks_run();
    EXPECT_EQ(large->numbers.back(), 1);
    EXPECT_EQ(eff_main_pool.live, 1);
}

TEST(Tasks, AHandleEndsItsTaskAndKnowsWhenThatIsGone) {
    auto owned = std::make_shared<int>();
    TaskHandle<Note> handle = eff_task_add(Note{'a', 9, {}, owned});
    handle->name = 'b';
    handle.end();
    EXPECT_EQ(pass(eff_tasks_run), "b0 ");
    EXPECT_FALSE(handle);
    EXPECT_EQ(owned.use_count(), 1);

    TaskHandle<> next = eff_task_add(Note{'c', 9});  // in the same slot
    // The old handle must not end c, which has the slot now: c still gets to its frame 1.
    handle.end();
    EXPECT_EQ(handle.get(), nullptr);
    eff_tasks_run();
    EXPECT_EQ(pass(eff_tasks_run), "c1 ");
    eff_tasks_reset();
    EXPECT_FALSE(next);
    EXPECT_FALSE(TaskHandle<Note>(nullptr));
}

TEST(Tasks, AResetDestroysAllAlsoFromWithinATaskAndWhatTheyLeaveBehind) {
    // A shared pointer made with a deleter calls it even for null, so destroying the task that
    // owns this one adds x in the middle of the reset.
    auto leaves_another = std::shared_ptr<void>(nullptr, [](void*) { eff_task_add(Note{'x'}); });
    eff_task_add_second(Note{'s', 9, {}, std::move(leaves_another)});
    bcam_task_add(Note{'c', 9});
    eff_task_add(Note{'r', 9, eff_tasks_reset});
    eff_task_add(Note{'n', 9});
    EXPECT_EQ(pass(eff_tasks_run), "r0 ");
    for (const Pool& row : POOLS) EXPECT_EQ(row.pool.live, 0);
}

struct Banner : Note {
    static constexpr bool RUNS_IN_PAUSE = true;
};

TEST(Tasks, InAPauseOnlyAMarkedTaskRunsAndItsFrameStandsStill) {
    eff_task_add(Note{'a', 3});
    eff_task_add(Banner{{'b', 2}});
    eff_tasks_run();
    btl_effects_run = false;
    // b answers false at frame 1 each time, yet the pause keeps it. It goes only after the first
    // pass that follows the pause.
    EXPECT_EQ(pass(eff_tasks_run), "b1 ");
    EXPECT_EQ(pass(eff_tasks_run), "b1 ");
    btl_effects_run = true;
    EXPECT_EQ(pass(eff_tasks_run), "a1 b1 ");
    EXPECT_EQ(pass(eff_tasks_run), "a2 ");
}

}  // namespace
