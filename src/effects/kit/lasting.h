// State that outlives its action: one object of its type in the second pool, which a later action finds.
//
//     struct Whirlwind {
//         bool run(int frame);
//         void other_program_started();  // time to wind itself up
//         bool first_half_done = false;
//     };
//     Lasting<Whirlwind>::start({});                                          // the first action
//     eff_wait_for_show(0, &Whirlwind::first_half_done);                      // see limits/shared/two_halves.h
//     if (Whirlwind* wind = Lasting<Whirlwind>::claim()) ...                  // the start of the second
#pragma once

#include "arena/tasks.h"
#include "effects/dispatch.h"

template <EffectTask State>
class Lasting {
public:
    // One that is still there has its last run in the next pass.
    static State& start(State state) {
        keeper_.end();
        keeper_ = eff_task_add_essential(Keeper{std::move(state)}, eff_second_pool);
        return keeper_->state;
    }

    static State* find() { return keeper_ ? &keeper_->state : nullptr; }

    // The same for the start of a program that belongs to it, and is not to count as another.
    static State* claim() {
        if (keeper_) keeper_->starts_seen = eff_start_count;
        return find();
    }

private:
    struct Keeper {
        State state;
        unsigned starts_seen = eff_start_count;

        bool run(int frame) {
            if (std::exchange(starts_seen, eff_start_count) != eff_start_count) state.other_program_started();
            return state.run(frame);
        }
    };
    static inline TaskHandle<Keeper> keeper_;
};
