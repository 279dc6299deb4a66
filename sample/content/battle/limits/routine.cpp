#include "sample/content/battle/limits/routine.h"

#include <stdexcept>

#include "sample/content/battle/moves.h"

namespace sample {
namespace {

// The weapon level at arm's length, turned to the right by `degrees` together with the trunk.
Stance held_out(float degrees) {
    return {.sink = {0, 70, -40},
            .hips = {0, degrees / 3, 0},
            .chest = {12, degrees / 2, 0},
            .hand = Point3{-40, -590, -330} * turn_by({0, degrees * 0.8f, 0}),
            .aim = {-6, degrees, 0},
            .hold = 1,
            .left_foot = {130, -ANKLE_HEIGHT, -190},
            .wind = 40};
}

Stance on_one_leg(Stance stance, Point3 right_foot, float lean) {
    stance.sink = {30, 15, 0};
    stance.chest.x = lean;
    stance.left_foot.z = 0;
    stance.right_foot = right_foot;
    return stance;
}

}  // namespace

Routine::Routine(const Style& own_style) : style(own_style), keys{{-1, own_style.ready}} {
    // A sling's stances count the turns of its whirling, which would be made again between any two moves.
    for (Stance* stance : {&style.wound_up, &style.struck}) stance->aim.y = std::remainder(stance->aim.y, 360.0f);
}

Routine& Routine::reach(int frame, Stance stance) {
    if (frame <= keys.back().frame) throw std::invalid_argument("the moves of a limit overlap");
    stance.travel = stance.travel + travel;
    stance.spin = stance.spin + spin;
    keys.push_back({frame, stance});
    return *this;
}

Routine& Routine::hold(int until) {
    if (until > keys.back().frame) keys.push_back({until, crouched(keys.back().posture, 8)});
    return *this;
}

Routine& Routine::rest(int frame) { return reach(frame, style.ready); }
Routine& Routine::crouch(int frame, float depth) { return reach(frame, crouched(style.ready, depth)); }
Routine& Routine::raise(int frame) { return reach(frame, weapon_raised(style.ready)); }
Routine& Routine::call(int frame) { return reach(frame, gesturing(style.ready, {240, -960, -120}, {-12, 0, -5})); }

Routine& Routine::point(int frame, float degrees_down) {
    Stance stance = held_out(0);
    stance.aim.x = degrees_down;
    stance.chest.x = stance.head.x = degrees_down / 3;
    return reach(frame, stance);
}

Routine& Routine::swing(int from, int blow) { return reach(from, style.wound_up).reach(blow, style.struck); }

Routine& Routine::slash(int from, int blow, float side) {
    // Frame by frame, or the hands would take the short way through the body.
    for (int frame = from; frame <= blow; frame++)
        reach(frame, held_out(between(110 * side, -90 * side, float(frame - from) / float(blow - from))));
    return *this;
}

Routine& Routine::thrust(int from, int blow) {
    const Style& spear = style_of(FightingStyle::Thrust);
    return reach(from, spear.wound_up).reach(blow, spear.struck);
}

Routine& Routine::kick(int from, int blow) {
    return reach(from, on_one_leg(style.ready, {-80, -240, 160}, 12))
        .reach(blow, on_one_leg(style.ready, {-50, -560, -380}, -28));
}

Routine& Routine::stamp(int from, int blow) {
    return reach(from, on_one_leg(weapon_raised(style.ready), {-110, -340, -140}, -10)).crouch(blow, 150);
}

Routine& Routine::toss(int from, int blow) {
    return reach(from, gesturing(style.ready, {230, -800, 160}, {-10, -45, 0}))
        .reach(blow, gesturing(style.ready, {70, -670, -420}, {12, 35, 0}));
}

Routine& Routine::recoil(int frame, float force) {
    hold(frame - 1);
    const Stance steady = crouched(keys.back().posture, -8);
    Stance jolted = steady;
    jolted.sink.z += 45 * force;
    jolted.chest.x -= 8 * force;
    jolted.aim.x -= 7 * force;
    keys.push_back({frame, jolted});
    keys.push_back({frame + 1, steady});
    return *this;
}

Routine& Routine::leap(int from, int landing, float height, float ahead) {
    crouch(from, 120);
    for (int frame = from + 1; frame < landing; frame++) {
        const float share = float(frame - from) / float(landing - from);
        const Stance body = between(style.ready, style.wound_up, std::min(2 * share, 1.0f));
        reach(frame, in_the_air(body, 4 * height * share * (1 - share), -ahead * share));
    }
    travel.z -= ahead;
    return reach(landing, crouched(style.struck, 50));
}

Routine& Routine::run(int from, int until, float ahead) {
    hold(from);
    for (int frame = from + 1; frame <= until; frame++) {
        travel.z -= ahead / float(until - from);
        reach(frame, running(style.ready, 360 * DEGREE * float(frame - from) / RUN_FRAMES));
    }
    return *this;
}

Routine& Routine::whirl(int from, int until, int turns) {
    reach(from, held_out(30));
    for (int frame = from + 1; frame <= until; frame++) {
        spin.y -= 360 * float(turns) / float(until - from);
        reach(frame, held_out(30));
    }
    return *this;
}

std::vector<Stance> Routine::stances() const { return through_keys(keys); }

}  // namespace sample
