#include "platform/video/workers.h"

#include <gtest/gtest.h>
#include <pthread.h>

#include <vector>

#include "platform/video/control.h"

TEST(Workers, AllIsDoneAlsoWhereTheSystemRefusesThreads) {
    pthread_attr_t usual, greedy;
    pthread_getattr_default_np(&usual);
    pthread_getattr_default_np(&greedy);
    pthread_attr_setstacksize(&greedy, size_t{1} << 47);  // more than there is
    pthread_setattr_default_np(&greedy);
    video_set_thread_count(1000);

    std::vector<int> done(100);
    workers_run(100, 0, [&](int index) { done[index]++; });
    EXPECT_EQ(done, std::vector(100, 1));

    video_set_thread_count(0);
    pthread_setattr_default_np(&usual);
}
