// Particles that run when their owner says so. Unlike a Swarm they don't hold the action open: a Crowd is a member of a
// task, or itself a task, in any pool. Its particles must not add others to it.
#pragma once

#include <climits>
#include <list>

#include "arena/tasks.h"

template <EffectTask Particle>
class Crowd {
public:
    explicit Crowd(int capacity = INT_MAX) : capacity_(capacity) {}

    // It is dropped when there is no room.
    void add(Particle particle) {
        if (std::ssize(members_) < capacity_) members_.push_back({std::move(particle)});
    }

    // True while any are left.
    bool run(int = 0) {
        members_.remove_if([](Member& member) { return !member.particle.run(member.age++); });
        return !members_.empty();
    }

private:
    struct Member {
        Particle particle;
        int age = 0;
    };
    int capacity_;
    std::list<Member> members_;
};
