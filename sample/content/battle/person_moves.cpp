#include "sample/content/battle/person_moves.h"

#include "sample/battle_figure.h"
#include "sample/content/battle/stance.h"
#include "sample/formats/battle_script.h"

namespace sample {
namespace {

using Stances = std::vector<Stance>;

Stances through(const std::vector<KeyPosture<Stance>>& keys) { return through_keys(keys); }

// ---- The three stances that make a style

struct Style {
    Stance ready, wound_up, struck;
    int wind_up_frames = 3;
};

constexpr Point3 LUNGING_FOOT = {90, -ANKLE_HEIGHT, -290};

constexpr Stance HAULED_BACK = {
    .sink = {0, 10, 50}, .chest = {-14, 25, 0}, .hand = {-160, -770, -30}, .aim = {-140, -15, 0}, .hold = 1};
constexpr Stance BROUGHT_DOWN = {.sink = {0, 85, -120},
                                 .chest = {30, -20, 0},
                                 .head = {8, 0, 0},
                                 .hand = {-20, -490, -340},
                                 .aim = {10, 0, 0},
                                 .hold = 1,
                                 .left_foot = LUNGING_FOOT,
                                 .wind = 45};
constexpr Stance ARM_BACK = {.sink = {0, 15, 45},
                             .chest = {-10, 30, 0},
                             .hand = {-240, -840, 60},
                             .aim = {-130, 10, 0},
                             .free_hand = {110, -610, -260}};

// In the order of FightingStyle.
constexpr Style STYLES[] = {
    {{.chest = {6, 5, 0}, .hand = {-60, -500, -170}, .aim = {-50, -10, 0}, .hold = 1}, HAULED_BACK, BROUGHT_DOWN},
    {{.hips = {}, .chest = {2, -8, 0}, .hand = {-210, -540, -190}, .aim = {-82, 0, 0}}, HAULED_BACK, BROUGHT_DOWN},
    {{.chest = {4, 22, 0}, .hand = {-130, -460, -20}, .aim = {-22, -8, 0}, .hold = 1, .spacing = 220},
     {.sink = {0, 30, 90},
      .chest = {-5, 38, 0},
      .hand = {-150, -510, 150},
      .aim = {-5, -8, 0},
      .hold = 1,
      .spacing = 300},
     {.sink = {0, 85, -170},
      .chest = {22, 0, 0},
      .hand = {-70, -530, -270},
      .aim = {-4, -3, 0},
      .hold = 1,
      .spacing = 150,
      .left_foot = LUNGING_FOOT,
      .wind = 45}},
    {{.hips = {}, .chest = {7, -15, 0}, .hand = {-160, -520, -220}, .aim = {-32, -8, 0}, .free_hand = {200, -480, -10}},
     ARM_BACK,
     {.sink = {0, 85, -130},
      .chest = {26, -55, 0},
      .hand = {10, -500, -380},
      .aim = {14, -18, 0},
      .free_hand = {220, -540, 120},
      .left_foot = LUNGING_FOOT,
      .wind = 45}},
    {{.hips = {}, .chest = {3, -18, 0}, .hand = {-120, -520, -250}, .aim = {16, 0, -12}, .free_hand = {90, -500, -130}},
     {.hips = {0, -30, 0}, .chest = {-4, -35, 0}, .hand = {-20, -670, -420}, .free_hand = {70, -690, -110}},
     {.hips = {0, -30, 0},
      .chest = {-9, -40, 0},
      .hand = {-20, -690, -420},
      .aim = {-8, 0, 0},
      .free_hand = {170, -720, 190},
      .wind = 30},
     7},
    {{.chest = {6, -10, 0}, .hand = {-190, -540, -190}, .aim = {78, 0, 0}, .free_hand = {130, -540, -170}},
     {.sink = {0, 15, 45},
      .chest = {-10, 20, 0},
      .hand = {-250, -940, 30},
      .aim = {-20, 540, 0},
      .free_hand = {110, -610, -260}},
     {.sink = {0, 60, -80},
      .chest = {20, -50, 0},
      .hand = {-30, -620, -380},
      .aim = {5, 720, 0},
      .free_hand = {220, -520, 100},
      .wind = 35},
     9},
    {{.hips = {}, .chest = {2, -10, 0}, .hand = {-150, -560, -230}, .aim = {-72, 0, 0}, .free_hand = {70, -540, -150}},
     {.sink = {0, 5, 30}, .chest = {-10, 10, 0}, .hand = {-230, -880, -60}, .aim = {-125, 0, 0}},
     {.sink = {0, 50, -60},
      .chest = {14, -40, 0},
      .hand = {-70, -640, -380},
      .aim = {5, 0, 0},
      .free_hand = {220, -520, 80},
      .wind = 25},
     5},
};

// ---- Stances made from another

Stance crouched(Stance stance, float depth) {
    stance.sink.y += depth;
    stance.chest.x += depth / 5;
    stance.head.x += depth / 8;
    return stance;
}

Stance in_the_air(Stance stance, float height, float back = 0) {
    stance.travel = stance.travel + Point3{0, -height, back};
    stance.left_foot = {80, -170, -90};
    stance.right_foot = {-80, -120, 110};
    stance.wind = 55;
    return stance;
}

Stance breathing(Stance stance, float phase) {
    stance.sink.y += 9 - 9 * std::cos(phase);
    stance.chest.x += 2 * std::sin(phase);
    stance.head = stance.head + Point3{2 * std::sin(phase - 0.6f) + 1, 0, 0};
    stance.aim.x += 3 * std::sin(phase);
    stance.wind += 5 - 5 * std::cos(phase);
    return stance;
}

Stance running(Stance stance, float phase) {
    auto foot = [](float x, float at) {
        return Point3{x, -ANKLE_HEIGHT - 150 * std::max(std::cos(at + 0.6f), 0.0f), -230 * std::sin(at)};
    };
    stance.sink = {0, 40 - 45 * std::abs(std::sin(phase)), -30};
    stance.hips = {10, 12 * std::sin(phase), 0};
    stance.chest.x += 10;
    stance.hand.z -= 40;
    stance.free_hand = {170, -520, 170 * std::sin(phase) - 60};
    stance.left_foot = foot(65, phase);
    stance.right_foot = foot(-65, phase + 180 * DEGREE);
    stance.wind = 60 + 10 * std::sin(2 * phase);
    return stance;
}

Stance kneeling(Stance stance) {
    stance.sink = {0, 185, 40};
    stance.chest = {26, 0, 0};
    stance.head = {22, 0, 0};
    stance.hand = {-190, -480, -210};
    stance.aim = {8, -10, 0};
    stance.hold = 0;
    stance.free_hand = {110, -460, -190};
    stance.left_foot = {85, -ANKLE_HEIGHT, -130};
    stance.right_foot = {-75, -90, 250};
    return stance;
}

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

Stance thrown_back(Stance stance, float force) {
    stance.sink = Point3{0, 45, 70} * force;
    stance.chest = Point3{-24, 0, 6} * force;
    stance.head = Point3{-24, 0, 8} * force;
    stance.hand = stance.hand + Point3{-90, -70, 110};
    stance.aim.x -= 25;
    stance.hold = 0;
    stance.free_hand = {290, -640, -60};
    stance.travel.z = 90 * force * force;
    stance.wind = -5;
    return stance;
}

Stance guarding(Stance stance) {
    stance.hand = {-130, -620, -230};
    stance.aim = {-35, -75, 0};
    stance.hold = 1;
    stance.spacing = 220;
    return crouched(stance, 55);
}

// The weapon is out of the way, and the free hand does the work.
Stance gesturing(Stance stance, Point3 free_hand, Point3 chest) {
    stance.hand = {-240, -480, -40};
    stance.aim.y = 15;
    stance.hold = 0;
    stance.free_hand = free_hand;
    stance.chest = chest;
    stance.head.x = chest.x;
    return stance;
}

Stance weapon_raised(Stance stance) {
    stance.sink = {};
    stance.hips = {};
    stance.chest = {-8, 0, 6};
    stance.head = {-12, 0, 0};
    stance.hand = {-240, -940, -80};
    stance.aim = {-85, 0, 0};
    stance.hold = 0;
    stance.free_hand = {170, -470, 0};
    stance.left_foot.z = stance.right_foot.z = 0;
    return stance;
}

Stance spun(Stance stance, float degrees) {
    stance.spin.y += degrees;
    return stance;
}

// ---- Moves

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
    const Style& style = STYLES[int(fighting_style)];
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

std::vector<Pose> poses_of(const Stances& stances, const Figure& figure) {
    std::vector<Pose> poses;
    for (const Stance& stance : stances) poses.push_back(pose_of(stance, figure));
    return poses;
}

}  // namespace

std::vector<Pose> person_move(const Figure& figure, FightingStyle style, Move move) {
    return poses_of(stances_of(style, move), figure);
}

std::vector<Pose> person_flourish(const Figure& figure, FightingStyle fighting_style) {
    const Style& style = STYLES[int(fighting_style)];
    const Stance whirling = in_the_air(spun(weapon_raised(style.ready), -200), 600);
    Stances stances = through({{0, style.wound_up}, {2, style.struck}, {10, crouched(style.struck, 20)}});
    for (const Stance& stance : through({{0, after_blow(style)},
                                         {5, whirling},
                                         {10, crouched(spun(style.ready, -360), 70)},
                                         {14, spun(style.ready, -360)}}))
        stances.push_back(stance);
    return poses_of(stances, figure);
}

}  // namespace sample
