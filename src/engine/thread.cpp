#include "engine/thread.h"

#include <system_error>

#include "engine/log.h"

namespace {

void run_entry(Thread& thread) {
    if (thread.desc.entry) {
        thread.state = ThreadState::Running;
        thread.desc.entry();
    }
    thread.state = ThreadState::Finished;
}

}  // namespace

std::unique_ptr<Thread> thread_new(ThreadDesc desc) {
    auto thread = std::make_unique<Thread>();
    thread->desc = std::move(desc);
    return thread;
}

bool thread_create(Thread& thread) {
    if (thread.worker.joinable()) thread.worker.join();  // an earlier run would still write the state
    thread.state = ThreadState::Starting;
    if (thread.desc.no_start) return false;
    if (thread.desc.run_inline) {
        run_entry(thread);
        return true;
    }
    try {
        thread.worker = std::jthread([&thread] { run_entry(thread); });
    } catch (const std::system_error&) {
        eng_log("THREAD ERROR: THREAD COULD NOT BE CREATED \n");
        thread.state = ThreadState::Finished;
        return false;
    }
    return true;
}

ThreadState thread_state(const Thread& thread) { return thread.state; }
