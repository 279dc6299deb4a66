// Play time and the scripts' countdown, advanced in the SaveRecord by a timer whatever the frame rate is.
#pragma once

#include <atomic>
#include <cstdint>
#include <mutex>

// While either is set the ticks go on but both times stand.
inline std::atomic<bool> app_paused = false;
inline std::atomic<bool> btl_paused = false;

bool app_clock_start();  // stops a running clock first, and counts its ticks from 0
void app_clock_stop();   // waits for a tick under way, so don't hold the lock
uint32_t app_clock_ticks();

// The timer's callback.
void app_clock_tick();

// Hold this to read or write the two times or their fractions, and to copy the whole SaveRecord.
[[nodiscard]] std::unique_lock<std::recursive_mutex> app_clock_lock();
uint32_t app_countdown_seconds();  // takes the lock

// A time as the menus show it: 99:59:59 at most.
int menu_time_hours(uint32_t seconds);
int menu_time_minutes(uint32_t seconds);
int menu_time_seconds(uint32_t seconds);
