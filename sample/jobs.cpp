#include "sample/jobs.h"

#include <atomic>
#include <exception>
#include <system_error>
#include <thread>
#include <vector>

namespace sample {

// Each call has threads of its own: none outlives it, and a job that waits for its own jobs keeps nobody from working.
void in_parallel(size_t count, const std::function<void(size_t)>& job) {
    std::vector<std::exception_ptr> failures(count);
    std::atomic<size_t> next = 0;
    auto work = [&] {
        for (size_t number; (number = next++) < count;) {
            try {
                job(number);
            } catch (...) {
                failures[number] = std::current_exception();
            }
        }
    };
    std::vector<std::jthread> helpers;
    try {
        while (helpers.size() + 1 < std::min<size_t>(count, std::thread::hardware_concurrency()))
            helpers.emplace_back(work);
    } catch (const std::system_error&) {  // the system has no thread to spare: those that started do it all
    }
    work();
    helpers.clear();

    for (const std::exception_ptr& failure : failures)
        if (failure) std::rethrow_exception(failure);
}

}  // namespace sample
