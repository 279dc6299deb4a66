#include "platform/clock.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <ctime>
#include <map>
#include <memory>
#include <mutex>
#include <system_error>
#include <thread>

namespace {

using Steady = std::chrono::steady_clock;

constexpr Ticks SPIN_TIME = 150'000;                // about what a sleep overshoots
constexpr Ticks CATCH_UP_LIMIT = TICKS_PER_SECOND;  // a timer further behind (the machine slept) drops its ticks
constexpr Ticks VIRTUAL_READ_TIME = 1'000;
constexpr int64_t VIRTUAL_CALENDAR = 900'000'000;

struct Timer {
    Ticks due;
    Ticks period;  // 0: once
    std::shared_ptr<std::function<void()>> callback;
};

struct Timers {
    std::mutex mutex;
    std::condition_variable_any changed;
    std::map<TimerId, Timer> started;
    TimerId last_id = 0;
    TimerId running = 0;
    std::thread::id running_on;
    std::jthread thread;  // last, so that it ends before the rest does
};
using Lock = std::unique_lock<std::mutex>;

Timers& timers() {
    static Timers instance;
    return instance;
}

std::atomic<bool> is_virtual = false;
std::atomic<Ticks> virtual_now = TICKS_PER_SECOND;
std::thread::id virtual_owner;

Ticks real_now() { return std::chrono::nanoseconds(Steady::now().time_since_epoch()).count(); }
Steady::time_point time_point(Ticks ticks) { return Steady::time_point(std::chrono::nanoseconds(ticks)); }

// The timer that is due first; 0 when there is none.
TimerId first_timer(const Timers& all) {
    auto first = std::ranges::min_element(all.started, {}, [](const auto& entry) { return entry.second.due; });
    return first == all.started.end() ? 0 : first->first;
}

void run_timer(TimerId id, Timers& all, Lock& lock) {
    Timer& timer = all.started.at(id);
    auto callback = timer.callback;  // outlives a stop from inside itself
    timer.due += timer.period;
    if (timer.period == 0) all.started.erase(id);

    all.running = id;
    all.running_on = std::this_thread::get_id();
    lock.unlock();
    (*callback)();
    lock.lock();
    all.running = 0;
    all.changed.notify_all();
}

void timer_thread(std::stop_token stop) {
    Timers& all = timers();
    Lock lock(all.mutex);
    while (!stop.stop_requested()) {
        TimerId id = first_timer(all);
        auto other_is_first = [&] { return first_timer(all) != id; };
        if (id == 0) {
            all.changed.wait(lock, stop, other_is_first);
            continue;
        }
        Ticks& due = all.started.at(id).due;
        Ticks now = real_now();
        if (now < due) {
            all.changed.wait_until(lock, stop, time_point(due), other_is_first);
            continue;
        }
        if (now - due > CATCH_UP_LIMIT) due = now;
        run_timer(id, all, lock);
    }
}

bool owns_virtual_clock() { return std::this_thread::get_id() == virtual_owner; }

void virtual_advance(Ticks until) {
    Timers& all = timers();
    Lock lock(all.mutex);
    while (all.running == 0) {
        TimerId id = first_timer(all);
        if (id == 0 || all.started.at(id).due > until) break;
        virtual_now = std::max(virtual_now.load(), all.started.at(id).due);
        run_timer(id, all, lock);
    }
    virtual_now = std::max(virtual_now.load(), until);
}

TimerId timer_add(Ticks delay, Ticks period, std::function<void()> callback) {
    Timers& all = timers();
    Lock lock(all.mutex);
    try {
        if (!is_virtual && !all.thread.joinable()) all.thread = std::jthread(timer_thread);
    } catch (const std::system_error&) {
        return 0;
    }
    Ticks now = is_virtual ? virtual_now.load() : real_now();
    if (++all.last_id == 0) all.last_id = 1;
    all.started[all.last_id] = {now + delay, period, std::make_shared<std::function<void()>>(std::move(callback))};
    all.changed.notify_all();
    return all.last_id;
}

}  // namespace

Ticks clock_ticks() {
    if (!is_virtual) return real_now();
    if (owns_virtual_clock()) virtual_advance(virtual_now + VIRTUAL_READ_TIME);
    return virtual_now;
}

uint32_t clock_ms() { return static_cast<uint32_t>(clock_ticks() / TICKS_PER_MS); }

int64_t clock_calendar() { return is_virtual ? VIRTUAL_CALENDAR : std::time(nullptr); }

void clock_wait_until(Ticks due) {
    if (!is_virtual) {
        std::this_thread::sleep_until(time_point(due - SPIN_TIME));
        while (real_now() < due) std::this_thread::yield();
    } else if (owns_virtual_clock()) {
        virtual_advance(due);
    } else {
        std::this_thread::yield();
    }
}

void clock_sleep_ms(int ms) { clock_wait_until(clock_ticks() + ms * TICKS_PER_MS); }

TimerId timer_start(int period_ms, std::function<void()> callback) {
    Ticks period = std::max(period_ms, 1) * TICKS_PER_MS;
    return timer_add(period, period, std::move(callback));
}

TimerId timer_start_once(int delay_ms, std::function<void()> callback) {
    return timer_add(std::max(delay_ms, 0) * TICKS_PER_MS, 0, std::move(callback));
}

void timer_cancel(TimerId id) {
    Timers& all = timers();
    Lock lock(all.mutex);
    all.started.erase(id);
    all.changed.notify_all();
}

void timer_stop(TimerId id) {
    if (id == 0) return;
    timer_cancel(id);
    Timers& all = timers();
    Lock lock(all.mutex);
    all.changed.wait(lock, [&] { return all.running != id || all.running_on == std::this_thread::get_id(); });
}

void clock_use_virtual() {
    virtual_owner = std::this_thread::get_id();
    is_virtual = true;
}

bool clock_is_virtual() { return is_virtual; }
