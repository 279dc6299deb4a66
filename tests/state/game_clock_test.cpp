#include "state/game_clock.h"

#include <gtest/gtest.h>

#include "engine/context.h"
#include "engine/file.h"
#include "state/save_vars.h"
#include "tests/support/files.h"
#include "tests/support/no_threads.h"

namespace {

void tick(int times) {
    while (times-- > 0) app_clock_tick();
}

TEST(GameClock, CountsSecondsBothWays) {
    save_record = {.countdown_time = 1};
    tick(60);
    EXPECT_EQ(save_record.play_time, 0u);
    tick(1);
    EXPECT_EQ(save_record.play_time, 1u);
    EXPECT_EQ(save_record.countdown_time, 0u);
    tick(60);
    EXPECT_EQ(save_record.countdown_time, 0u);
    save_record_bytes()[0xBFF] = 0x02;
    tick(60);
    EXPECT_EQ(save_record.countdown_time, 1u);
}

TEST(GameClock, PausesStopTheTimesAndTheQuitDialogAlsoTheTicks) {
    TempFolder folder;
    FolderScope scope({}, folder / "");
    save_record = {};
    uint32_t before = app_clock_ticks();
    for (std::atomic<bool>* flag : {&app_paused, &btl_paused, &eng_context_create()->quit_requested}) {
        *flag = true;
        tick(5);
        *flag = false;
    }
    eng_context_destroy();
    EXPECT_EQ(app_clock_ticks() - before, 10u);
    EXPECT_EQ(save_record.play_fraction, 0u);
}

TEST(GameClock, StartedTwiceRunsOnce) {
    clock_use_virtual();
    save_record = {};
    ASSERT_TRUE(app_clock_start());
    ASSERT_TRUE(app_clock_start());
    clock_sleep_ms(100'500);
    app_clock_stop();
    clock_sleep_ms(5000);
    EXPECT_EQ(save_record.play_time, 98u);
    EXPECT_EQ(app_clock_ticks(), 100'500u / 17);
}

TEST(GameClockThread, ThatCannotStartIsAFailureAndNoCrash) {
    NoThreads no_threads;
    EXPECT_FALSE(app_clock_start());
}

}  // namespace
