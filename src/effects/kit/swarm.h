// Particles outside the pools, for a program that could fill the main pool with what only draws.
//
//     const Swarm<Puff> mist(200);                      // or without a capacity: as many as come
//     eff_timeline(40, [=](Frame) { mist.add({.look = files.sprite(MIST), .at = rand_in_box(500)}); });
//
// A particle is anything with `bool run(int age)`, and may add others. Copies of a Swarm are the same swarm. While it
// has particles, one essential task runs them, oldest first, and so holds the action open. As with tasks, a particle
// that is added during the main pool's pass has its frame 0 in that pass.
#pragma once

#include <climits>

#include "arena/tasks.h"

template <EffectTask Particle>
class Swarm {
public:
    explicit Swarm(int capacity = INT_MAX) : state_(std::make_shared<State>(State{capacity})) {}

    // False when it is full.
    bool add(Particle particle) const {
        State& state = *state_;
        if (size() >= state.capacity) return false;
        state.newcomers.push_back({std::move(particle)});
        if (!state.has_task) {
            state.has_task = true;
            state.last_pass = 0;
            eff_task_add_essential(Runner{state_});
        }
        if (!state.running && state.last_pass == eff_main_pool.passes && eff_main_pool.running)
            state.run_from(state.members.size());
        return true;
    }

    int size() const { return int(state_->members.size() + state_->newcomers.size()) - state_->ended; }

    // They all go, without being run again.
    void clear() const {
        for (auto* group : {&state_->members, &state_->newcomers})
            for (Member& member : *group) state_->end(member);
    }

    void for_each(auto visit) const {
        for (auto* group : {&state_->members, &state_->newcomers})
            for (Member& member : *group)
                if (member.age >= 0) visit(member.particle);
    }

private:
    struct Member {
        Particle particle;
        int age = 0;  // below 0: it has ended
    };

    struct State {
        int capacity;
        std::vector<Member> members = {}, newcomers = {};  // apart, so that no particle moves while it runs
        int ended = 0;
        uint32_t last_pass = 0;
        bool has_task = false, running = false;

        void end(Member& member) { ended += std::exchange(member.age, -1) >= 0; }

        void run_from(size_t next) {
            running = true;
            for (; next < members.size() || take_in_newcomers(); next++) {
                Member& member = members[next];
                if (member.age >= 0 && !member.particle.run(member.age++)) end(member);
            }
            running = false;
        }

        bool take_in_newcomers() {
            for (Member& member : newcomers) members.push_back(std::move(member));
            const bool any = !newcomers.empty();
            newcomers.clear();
            return any;
        }

        // Without assigning to a particle, which a lambda doesn't allow.
        void drop_the_ended() {
            if (std::exchange(ended, 0) == 0) return;
            for (Member& member : members)
                if (member.age >= 0) newcomers.push_back(std::move(member));
            members.clear();
            members.swap(newcomers);
        }
    };

    struct Runner {
        std::shared_ptr<State> state;

        explicit Runner(std::shared_ptr<State> its_state) : state(std::move(its_state)) {}
        Runner(Runner&&) = default;
        // Particles that hold their own swarm would keep it alive after a reset.
        ~Runner() {
            if (!state) return;
            state->members.clear();
            state->newcomers.clear();
            state->ended = 0;
            state->has_task = false;
        }

        bool run(int) {
            state->last_pass = eff_main_pool.passes;
            state->run_from(0);
            state->drop_the_ended();
            return !state->members.empty();
        }
    };

    std::shared_ptr<State> state_;
};
