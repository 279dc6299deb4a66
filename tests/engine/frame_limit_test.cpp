#include "engine/frame_limit.h"

#include <gtest/gtest.h>

TEST(FrameLimit, OnlyTheFrameAfterALateOneIsShortened) {
    if (!clock_is_virtual()) clock_use_virtual();
    FrameLimiter limiter = {.period = 30 * TICKS_PER_MS};
    const std::pair<int, int> work_and_length[] = {{5, 30}, {40, 40}, {5, 20}, {5, 30}, {90, 90}, {50, 50}, {5, 30}};
    for (auto [work, length] : work_and_length) {
        limiter.frame_start = clock_ticks();
        clock_sleep_ms(work);
        app_frame_limit(limiter);
        EXPECT_NEAR(double(clock_ticks() - limiter.frame_start) / TICKS_PER_MS, length, 0.1) << work;
    }
}
