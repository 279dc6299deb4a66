#include "platform/video/workers.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <system_error>
#include <thread>

#include "platform/video/control.h"

namespace {

constexpr int MOST_THREADS_BY_DEFAULT = 8;

int default_thread_count() { return std::clamp(int(std::thread::hardware_concurrency()), 1, MOST_THREADS_BY_DEFAULT); }

struct Pool {
    std::mutex mutex;
    std::condition_variable work_waiting;
    std::condition_variable work_done;
    const int most_helpers = default_thread_count() - 1;
    int fixed_thread_count = 0;
    int helpers_started = 0;

    const std::function<void(int)>* task = nullptr;
    int places_free = 0;  // for helpers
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

void helper_main() {
    Pool& pool = the_pool();
    std::unique_lock lock(pool.mutex);
    for (;;) {
        pool.work_waiting.wait(lock, [&] { return pool.places_free > 0 && pool.taken < pool.count; });
        pool.places_free--;
        run_waiting_tasks(pool, lock);
    }
}

bool start_helper() {
    try {
        std::thread(helper_main).detach();
        return true;
    } catch (const std::system_error&) {
        return false;  // the system has no thread to spare
    }
}

}  // namespace

// Waits only for tasks that were taken, never for a helper to wake: on a busy machine the caller just does more.
void workers_run(int count, int useful_helpers, const std::function<void(int)>& task) {
    Pool& pool = the_pool();
    std::unique_lock lock(pool.mutex);
    const int helpers =
        pool.fixed_thread_count > 0 ? pool.fixed_thread_count - 1 : std::min(useful_helpers, pool.most_helpers);
    while (pool.helpers_started < helpers && start_helper()) pool.helpers_started++;
    pool.task = &task;
    pool.count = count;
    pool.taken = pool.finished = 0;
    pool.places_free = helpers;
    // Not while it is locked: those who woke would have to wait for it at once.
    lock.unlock();
    for (int helper = 0; helper < helpers; helper++) pool.work_waiting.notify_one();
    lock.lock();
    run_waiting_tasks(pool, lock);
    pool.work_done.wait(lock, [&] { return pool.finished == pool.count; });
}

void video_set_thread_count(int count) {
    Pool& pool = the_pool();
    std::lock_guard lock(pool.mutex);
    pool.fixed_thread_count = count;
}
