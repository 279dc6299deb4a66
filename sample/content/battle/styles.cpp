#include "sample/content/battle/styles.h"

namespace sample {
namespace {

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

}  // namespace

const Style& style_of(FightingStyle style) { return STYLES[int(style)]; }

Stance crouched(Stance stance, float depth) {
    stance.sink.y += depth;
    stance.chest.x += depth / 5;
    stance.head.x += depth / 8;
    return stance;
}

Stance in_the_air(Stance stance, float height, float back) {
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

}  // namespace sample
