#include "platform/video/workers.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <thread>

#include "platform/video/control.h"

namespace {

constexpr int MOST_THREADS_BY_DEFAULT = 8;

int default_thread_count() { return std::clamp(int(std::thread::hardware_concurrency()), 1, MOST_THREADS_BY_DEFAULT); }

struct Pool {
    std::mutex mutex;
    std::condition_variable work_waiting;
    std::condition_variable work_done;
    int helpers_wanted = default_thread_count() - 1;
    int helpers_started = 0;

    const std::function<void(int)>* task = nullptr;
    int count = 0;
    int taken = 0;
    int finished = 0;
};

// Never destroyed: the helpers sleep on it until the process ends.
Pool& the_pool() {
    static Pool& pool = *new Pool;
    return pool;
}

void run_waiting_tasks(Pool& pool, std::unique_lock<std::mutex>& lock) {
    while (pool.taken < pool.count) {
        int index = pool.taken++;
        lock.unlock();
        (*pool.task)(index);
        lock.lock();
        if (++pool.finished == pool.count) pool.work_done.notify_one();
    }
}

void helper_main(int number) {
    Pool& pool = the_pool();
    std::unique_lock lock(pool.mutex);
    for (;;) {
        pool.work_waiting.wait(lock, [&] { return number < pool.helpers_wanted && pool.taken < pool.count; });
        run_waiting_tasks(pool, lock);
    }
}

}  // namespace

// Waits only for tasks that were taken, never for a helper to wake: on a busy machine the caller just does more.
void workers_run(int count, const std::function<void(int)>& task) {
    Pool& pool = the_pool();
    std::unique_lock lock(pool.mutex);
    while (pool.helpers_started < pool.helpers_wanted) std::thread(helper_main, pool.helpers_started++).detach();
    pool.task = &task;
    pool.count = count;
    pool.taken = pool.finished = 0;
    pool.work_waiting.notify_all();
    run_waiting_tasks(pool, lock);
    pool.work_done.wait(lock, [&] { return pool.finished == pool.count; });
}

void video_set_thread_count(int count) {
    Pool& pool = the_pool();
    std::lock_guard lock(pool.mutex);
    pool.helpers_wanted = (count > 0 ? count : default_thread_count()) - 1;
}
