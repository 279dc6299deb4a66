#include "engine/thread.h"

#include <gtest/gtest.h>

#include <latch>

#include "tests/support/log.h"
#include "tests/support/no_threads.h"

namespace {

TEST(Thread, RunsBesideItsOwner) {
    std::latch begun(1), may_end(1);
    auto thread = thread_new({[&] {
        begun.count_down();
        may_end.wait();
    }});
    ASSERT_TRUE(thread_create(*thread));
    begun.wait();
    EXPECT_EQ(thread_state(*thread), ThreadState::Running);
    may_end.count_down();
    thread->worker.join();
    EXPECT_EQ(thread_state(*thread), ThreadState::Finished);
}

TEST(Thread, RunsInlineOrNotAtAll) {
    std::thread::id ran_on;
    auto entry = [&] { ran_on = std::this_thread::get_id(); };
    auto held = thread_new({.entry = entry, .no_start = true});
    EXPECT_FALSE(thread_create(*held));
    EXPECT_EQ(thread_state(*held), ThreadState::Starting);

    auto at_once = thread_new({.entry = entry, .run_inline = true});
    EXPECT_TRUE(thread_create(*at_once));
    EXPECT_EQ(thread_state(*at_once), ThreadState::Finished);
    EXPECT_EQ(ran_on, std::this_thread::get_id());
}

TEST(Thread, ThatCannotStartIsFinished) {
    NoThreads no_threads;
    LogCapture log;
    auto thread = thread_new({[] {}});
    EXPECT_FALSE(thread_create(*thread));
    EXPECT_EQ(thread_state(*thread), ThreadState::Finished);
    EXPECT_EQ(log.text(), "THREAD ERROR: THREAD COULD NOT BE CREATED \n");
}

}  // namespace
