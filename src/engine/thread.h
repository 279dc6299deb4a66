// A worker thread whose owner polls its state instead of waiting for it.
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <thread>

struct ThreadDesc {
    std::function<void()> entry;
    std::string name;
    bool no_start = false;
    bool run_inline = false;  // run the entry inside thread_create: for work that touches the main thread's things
};

enum class ThreadState { New, Starting, Running, Finished };

// Its end waits for the worker.
struct Thread {
    ThreadDesc desc;
    std::atomic<ThreadState> state = ThreadState::New;
    std::jthread worker;
};

std::unique_ptr<Thread> thread_new(ThreadDesc desc);
bool thread_create(Thread& thread);  // a thread that can't start counts as finished
ThreadState thread_state(const Thread& thread);
