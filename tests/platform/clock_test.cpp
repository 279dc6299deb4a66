/*
 * Checks waits and timers on the real clock, then on a virtual one that moves when the test's own
 * thread sleeps and runs the timers due on the way.
 */
#include "platform/clock.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

TEST(Clock, AWaitNeverEndsEarly) {
    Ticks due = clock_ticks() + 3 * TICKS_PER_MS;
    clock_wait_until(due);
    EXPECT_GE(clock_ticks(), due);
}

TEST(Timer, StopWaitsForACallbackUnderWay) {
    std::atomic<int> begun = 0, finished = 0;
    TimerId distant = timer_start(1'000'000, [] {});  // the thread must wake for the nearer one
    TimerId id = timer_start(1, [&] {
        begun++;
        clock_sleep_ms(20);
        finished++;
    });
    while (begun < 2) std::this_thread::yield();
    timer_stop(id);
    int calls = finished;
    // Once timer_stop returns, each call begun has finished, and none may begin later.
    EXPECT_EQ(begun, calls);
    clock_sleep_ms(10);
    EXPECT_EQ(begun, calls);
    timer_stop(distant);
}

TEST(VirtualClock, TimersRunInOrderAtTheirOwnTimes) {
    clock_use_virtual();
    uint32_t start = clock_ms();
    std::string calls;
    auto note = [&](const char* name) { calls += name + std::to_string(clock_ms() - start) + " "; };
    TimerId repeats = timer_start(10, [&] { note("a"); });
    timer_start_once(15, [&] { note("once"); });
    TimerId stops_itself = timer_start(12, [&] {
        note("b");
        timer_stop(stops_itself);
    });
    clock_sleep_ms(35);
    timer_stop(repeats);
    // Each callback reads its own due time, not the 35 at which the sleep ends.
    EXPECT_EQ(calls, "a10 b12 once15 a20 a30 ");
    EXPECT_EQ(clock_ms() - start, 35u);
}

TEST(VirtualClock, OtherThreadsDontMoveIt) {
    clock_use_virtual();
    uint32_t start = clock_ms();
    std::jthread([] { clock_sleep_ms(5000); }).join();
    EXPECT_EQ(clock_ms(), start);
}
