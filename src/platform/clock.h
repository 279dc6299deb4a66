// Time: a steady clock, waits that sleep, periodic timers, and a virtual clock that stands in for them in tests.
#pragma once

#include <cstdint>
#include <functional>

using Ticks = int64_t;  // nanoseconds
constexpr Ticks TICKS_PER_SECOND = 1'000'000'000;
constexpr Ticks TICKS_PER_MS = 1'000'000;

Ticks clock_ticks();
uint32_t clock_ms();       // wraps; compare by signed difference
int64_t clock_calendar();  // seconds since 1970

// Sleeps, and spins only for the last moment. Every wait of the game goes through here.
void clock_wait_until(Ticks due);
void clock_sleep_ms(int ms);

// Timers share one thread, which holds no lock of this layer while a callback runs.
// The answer is the timer's id, or 0 when that thread can't be started.
using TimerId = uint32_t;
TimerId timer_start(int period_ms, std::function<void()> callback);
TimerId timer_start_once(int delay_ms, std::function<void()> callback);

// Afterwards the callback neither runs nor will run, so don't hold a lock that it takes. A callback may stop its own
// timer. Unknown ids and 0 are ignored.
void timer_stop(TimerId id);

// As timer_stop, but without waiting for a callback that has already begun: safe under that callback's lock.
void timer_cancel(TimerId id);

// From here on time moves only when somebody waits or reads it (a read takes a microsecond), and the calendar is
// fixed. Timers have no thread: due ones run in order inside a wait or a read, on the caller's thread, never inside
// one another. Call it before any timer is started. Only the thread that called it moves the time, so that a worker
// can't make two runs differ: the waits of other threads end at once.
void clock_use_virtual();
bool clock_is_virtual();
