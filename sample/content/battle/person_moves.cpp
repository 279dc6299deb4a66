#include "sample/content/battle/person_moves.h"

#include "sample/battle_figure.h"
#include "sample/formats/battle_script.h"

namespace sample {
namespace {

using Stances = std::vector<Stance>;

Stances through(const std::vector<KeyPosture<Stance>>& keys) { return through_keys(keys); }

// On the face, so that the eyes are not seen to be open.
constexpr Stance LYING = {.sink = {},
                          .hips = {},
                          .head = {-12, 35, 0},
                          .hand = {-330, -800, -60},
                          .aim = {-90, 0, -25},
                          .free_hand = {280, -440, -60},
                          .left_foot = {130, -110, 10},
                          .right_foot = {-70, -100, 20},
                          .wind = -12,
                          .spin = {87, 0, 0},
                          .travel = {0, -95, 470}};

Stances step(const Stance& ready, float length) {
    Stance landed = ready;
    landed.travel.z = length;
    return through({{0, ready},
                    {2, in_the_air(ready, 70, length / 2)},
                    {STEP_FRAMES - 1, crouched(landed, 35)},
                    {STEP_FRAMES, landed}});
}

Stances there_and_back(const Stance& ready, const Stance& there, int frames) {
    return through({{0, ready}, {2, there}, {frames / 2, crouched(there, 25)}, {frames, ready}});
}

// Without the turns that a sling has made, which it must not make backwards.
Stance after_blow(const Style& style) {
    Stance stance = crouched(style.struck, 10);
    stance.aim.y = std::remainder(stance.aim.y, 360.0f);
    return stance;
}

Stances returning(const Style& style, bool hops) {
    const Stance from = after_blow(style);
    if (!hops) return through({{0, from}, {RETURN_FRAMES, style.ready}});
    return through({{0, from},
                    {2, in_the_air(style.ready, 260)},
                    {3, in_the_air(style.ready, 240)},
                    {RETURN_FRAMES, crouched(style.ready, 25)}});
}

Stances sweeping(const Style& style) {
    Stance wide = style.struck;
    wide.aim = {-6, 20, 0};
    wide.hand = {-90, -580, -340};
    return through({{0, style.wound_up}, {1, spun(wide, 50)}, {7, spun(wide, -360)}, {9, spun(style.struck, -360)}});
}

Stances fleeing(Stance ready) {
    ready.hold = 0;
    ready.hand = {-200, -520, -130};
    return cycle_of(RUN_FRAMES, [&](float phase) { return spun(running(ready, phase), 180); });
}

Stances stances_of(FightingStyle fighting_style, Move move) {
    const Style& style = style_of(fighting_style);
    const bool from_afar = strikes_from_afar(fighting_style);
    const Stance& ready = style.ready;
    const Stance gathering = crouched(gesturing(ready, {30, -600, -170}, {8, 0, 0}), 30);
    const Stance calling = gesturing(ready, {240, -960, -120}, {-12, 0, -5});
    const Stance sending = gesturing(ready, {70, -670, -420}, {12, 35, 0});
    const Stance drawn_back = gesturing(ready, {230, -800, 160}, {-10, -45, 0});
    const Stance cheering = weapon_raised(ready);

    switch (move) {
    case MOVE_WEAK: return cycle_of(14, std::bind_front(breathing, kneeling(ready)));
    case MOVE_LIE: return {LYING};
    case MOVE_FALL:  // of one who stands, or who is weak and kneels
        return through({{0, between(ready, kneeling(ready), 0.5f)}, {2, kneeling(ready)}, {6, LYING}});
    case MOVE_STEP_FORWARD: return step(ready, -STEP_LENGTH);
    case MOVE_STEP_BACK: return step(ready, STEP_LENGTH);
    case MOVE_FLINCH: return there_and_back(ready, thrown_back(ready, 1), 8);
    case MOVE_STAGGER: return there_and_back(ready, thrown_back(ready, 1.7f), 12);
    case MOVE_DODGE: return there_and_back(ready, in_the_air(ready, 130, 380), 7);
    case MOVE_GUARD: return there_and_back(ready, guarding(ready), 12);
    case MOVE_RUN: return cycle_of(RUN_FRAMES, std::bind_front(running, ready));
    case MOVE_FLEE: return fleeing(ready);
    case MOVE_WIND_UP: return through({{0, ready}, {style.wind_up_frames, style.wound_up}});
    case MOVE_LEAP:
        return through({{0, crouched(ready, 70)}, {4, in_the_air(style.wound_up, 0)}, {LEAP_FRAMES, style.wound_up}});
    case MOVE_SWEEP:
        if (!from_afar) return sweeping(style);
        [[fallthrough]];
    case MOVE_STRIKE: return through({{0, style.wound_up}, {2, style.struck}, {6, crouched(style.struck, 10)}});
    case MOVE_RETURN: return returning(style, !from_afar);
    case MOVE_CAST_BEGIN: return through({{0, ready}, {4, gathering}, {7, gathering}, {10, calling}});
    case MOVE_CAST_HOLD: return cycle_of(5, std::bind_front(breathing, calling));
    case MOVE_CAST_RELEASE: return through({{0, calling}, {2, sending}, {10, crouched(sending, 15)}, {14, ready}});
    case MOVE_DRAW_ITEM:
        return through(
            {{0, ready}, {4, crouched(gesturing(ready, {150, -430, 90}, {10, -25, 0}), 25)}, {8, drawn_back}});
    case MOVE_THROW: return through({{0, drawn_back}, {2, sending}, {7, crouched(sending, 15)}, {11, ready}});
    case MOVE_OFFER: return through({{0, drawn_back}, {3, calling}, {9, calling}, {13, ready}});
    case MOVE_CHEER:
        return through({{0, ready},
                        {3, crouched(ready, 80)},
                        {7, in_the_air(spun(cheering, -200), 380)},
                        {11, crouched(spun(cheering, -360), 60)},
                        {14, spun(cheering, -360)}});
    case MOVE_CHEER_HOLD: return cycle_of(12, std::bind_front(breathing, cheering));
    default: return cycle_of(20, std::bind_front(breathing, ready));
    }
}

}  // namespace

std::vector<Pose> person_move(const Figure& figure, FightingStyle style, Move move) {
    return poses_of(stances_of(style, move), figure);
}

}  // namespace sample
