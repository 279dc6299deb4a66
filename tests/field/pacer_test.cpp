// The pacer on the virtual clock. Times are counted in tenths of a period.
#include "field/pacer.h"

#include <gtest/gtest.h>

#include "field/globals.h"
#include "field/people/scene.h"
#include "field/script/movies.h"
#include "tests/support/screen.h"

namespace {

constexpr Ticks TENTH = FIELD_FRAME_PERIOD / 10;

struct Run {
    std::vector<int> work;  // how long each logic frame takes
    Ticks start = 0;
    size_t frame = 0;
    bool catch_up_goes_on = true;
    std::string trace = {};  // when each began; "s" for one that isn't drawn, "+" for an extra one
};
Run run;

void logic(const char* mark) {
    run.trace += (run.frame ? " " : "") + std::to_string((clock_ticks() - run.start + TENTH / 2) / TENTH) + mark;
    if (run.frame < run.work.size()) clock_wait_until(clock_ticks() + run.work[run.frame] * TENTH);
    run.frame++;
}

bool catch_up(EngineContext&) {
    logic(fld_frame_is_late() ? "+s" : "+");
    return run.catch_up_goes_on;
}

// `display_wait`: how long the present takes.
std::string play(std::vector<int> work, int display_wait, EngineContext& ctx) {
    run = {.work = work, .start = clock_ticks(), .catch_up_goes_on = run.catch_up_goes_on};
    fld_pacer_reset();
    while (run.frame < run.work.size()) {
        logic(fld_frame_is_late() ? "s" : "");
        fld_frame_present(ctx, catch_up);
        clock_wait_until(clock_ticks() + display_wait * TENTH);
    }
    return run.trace;
}

TEST(Pacer, KeepsTheDueTimes) {
    struct Case {
        const char* what;
        std::vector<int> work;
        int display_wait;
        const char* trace;
    };
    const Case CASES[] = {
        {"quick frames", {1, 9, 0, 5}, 0, "0 10 20 30"},
        {"the display's wait doesn't come on top", {2, 2, 2, 2}, 5, "0 15 25 35"},
        {"one slow frame", {15, 1, 1, 1, 1}, 0, "0 15s 20+ 30 40"},
        {"a slower one", {25, 1, 1, 1, 1}, 0, "0 25s 26+ 30 40"},
        {"a stall starts the row anew", {1, 103, 1, 1, 1, 1}, 0, "0 10 113s 114+ 124 134"},
        {"never more than one extra frame", {35, 1, 35, 1, 35, 1}, 0, "0 35s 36+ 71s 72+ 107s 108+"},
    };
    TestScreen screen;
    for (const Case& row : CASES) EXPECT_EQ(play(row.work, row.display_wait, screen.ctx), row.trace) << row.what;
}

TEST(Pacer, DoesNotDrift) {
    TestScreen screen;
    play(std::vector(300, 3), 4, screen.ctx);
    EXPECT_NEAR(clock_ticks() - run.start, 10 * TICKS_PER_SECOND + 4 * TENTH, TICKS_PER_MS);
}

TEST(Pacer, StopsWhenTheExtraFrameLeavesTheMap) {
    TestScreen screen;
    run.catch_up_goes_on = false;
    EXPECT_EQ(play({15, 1, 1, 1}, 0, screen.ctx), "0 15s 20+ 21");
    EXPECT_EQ(screen.ctx.frames_counted, 1);
    run.catch_up_goes_on = true;
}

TEST(Pacer, AMovieSetsThePaceUnlessItIsOnlyABackdrop) {
    TestScreen screen;
    fld.movie_active = true;
    EXPECT_EQ(play({3, 25, 3, 3}, 0, screen.ctx), "0 3 28 31");
    fld_movie_loops = true;
    EXPECT_EQ(play({3, 3, 3}, 0, screen.ctx), "0 10 20");
}

}  // namespace
