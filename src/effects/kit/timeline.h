// What happens in which frame. A timeline is a function of the frame that is run so many times.
//
//     eff_timeline(25, [=](Frame frame) {
//         if (frame.at(0)) eff_stage_fade(2048, 4);
//         if (frame.during(2, 14, 3)) add_spark(point);
//         if (frame.at(20)) eff_hit_post(row);
//     });
//
// With `mutable` it may change what it has captured. It may also answer false, to end before its runs are over.
#pragma once

#include <climits>
#include <functional>
#include <type_traits>

#include "arena/tasks.h"
#include "state/battle_rows.h"

struct Frame {
    int number = 0;

    constexpr operator int() const { return number; }
    constexpr bool at(auto... frames) const { return ((number == frames) || ...); }
    // Both ends count.
    constexpr bool during(int first, int last, int every = 1) const {
        return number >= first && number <= last && (every <= 1 || (number - first) % every == 0);
    }
};

constexpr int ENDLESS = INT_MAX;  // runs, for one that ends itself or is ended through its handle

template <class Script>
struct Timeline {
    int runs;
    Script script;

    bool run(int frame) {
        if constexpr (std::is_void_v<decltype(script(Frame{}))>)
            script(Frame{frame});
        else if (!script(Frame{frame}))
            return false;
        return frame + 1 < runs;
    }
};

// An essential task: for all that posts, restores or starts something.
template <class Script>
TaskHandle<> eff_timeline(int runs, Script script, EffectTaskPool& pool = eff_main_pool) {
    return eff_task_add_essential(Timeline<Script>{runs, std::move(script)}, pool);
}

// For what only draws: it is dropped when the pool is full.
template <class Script>
void eff_show(int runs, Script script, EffectTaskPool& pool = eff_main_pool) {
    task_add(Timeline<Script>{runs, std::move(script)}, pool);
}

// Calls `action` in its frame `delay`.
template <class Action>
void eff_after(int delay, Action action, EffectTaskPool& pool = eff_main_pool) {
    eff_timeline(
        delay + 1,
        [=](Frame frame) mutable {
            if (frame.at(delay)) action();
        },
        pool);
}

// Calls set_up(row) for each target, lowest row first: one every `interval` frames from its frame 0 on, or all at once.
template <class SetUp>
void eff_fan_out(RowMask targets, int interval, SetUp set_up) {
    eff_timeline(ENDLESS, [=, left = RowsOf{targets}.begin()](Frame frame) mutable {
        for (bool due = frame.during(0, ENDLESS, interval); due && left.mask != 0; due = interval <= 0, ++left)
            set_up(*left);
        return left.mask != 0;
    });
}

// Calls `action` once the main pool holds nothing but tasks that wait like this one.
void eff_when_alone(std::function<void()> action);
