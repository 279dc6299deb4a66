#include "effects/limits/whirlwind/funnel.h"

#include "effects/kit/crowd.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"
#include "effects/kit/staggering.h"
#include "effects/limits/shared/ring_dust.h"

namespace whirlwind {
namespace {

EffectFiles& files = whirlwind_files;
constexpr int RINGS = StaggeringAxis::RINGS, SIDES = 16, FUNNEL_FRAMES = 66;

constexpr Ramp HEIGHT = {{0, 10}, {17, 800}, {27, 2600}, {49, 9000}, {66, 5000}};
constexpr Ramp RADIUS = {{0, 600}, {17, 1100}, {27, 2100}, {49, 4100}, {66, 1800}};
constexpr Ramp SWAY = {{0, 50}, {17, 250}, {27, 500}, {49, 1700}, {66, 900}};
constexpr Ramp WAIST = {{17, 3584}, {27, 2304}, {49, 1312}, {66, 2336}};  // its share of the radius
constexpr Ramp BRIGHTNESS = {{0, 0}, {10, FULL_TINT}, {54, FULL_TINT}, {66, 0}};

Puff dust(Xyz centre, int distance, int speed, int scale) {
    return ring_dust(files.sprite(DUST), centre.on_floor(), distance, speed, scale);
}

// Dust that is dimmer and plays twice as quickly.
struct Gust {
    Puff puff;
    bool run(int frame) {
        puff.tint = 80;
        return puff.run(2 * frame) && frame < 7;
    }
};

Prop rock(Xyz centre, int radius) {
    const int scale = rand_from(608, 1408), kind = scale % 3;
    return {.look = files.model(FIRST_ROCK + kind),
            .fading = files.model(FIRST_FADING_ROCK + kind),
            .at = centre + rand_on_ring(rand_from(radius / 2, radius / 2)),
            .velocity = {0, -rand_from(38, 108), 0},
            .drag = -512,
            .life = 21,
            .scale = scale,
            .brightness = dimming(14, 6),
            .spin = {rand_from(64, 230), 0, rand_from(48, 180)},
            .order = Order::Xyz};
}

class Funnel {
public:
    Funnel(Xyz base, Xyz velocity) : base_(base), velocity_(velocity) {}

    bool run(int frame) {
        if (frame < FUNNEL_FRAMES) {
            if (Frame{frame}.during(17, 26)) eff_fly(base_, velocity_, {}, 512);
            axis_.step();
            draw(frame);
        }
        const int radius = RADIUS(frame);
        for (int n = 0; Frame{frame}.during(32, 54) && n < 3; n++) rocks_.add(rock(base_, radius));
        rocks_.run();
        gusts_.run();
        for (int n = 0; frame < 65 && n < 9; n++)
            gusts_.add({dust(base_, rand_from(radius, radius / 4), rand_from(8 * frame + 60, 50),
                             radius / 3 * rand_from(8 * frame + 2048, 2560) >> 8)});
        return frame < 75;
    }

private:
    std::array<Xyz, SIDES> ring_at(int ring, int frame) const {
        const int level = StaggeringAxis::share_at(ring);
        const Xyz centre = axis_.centre(ring, HEIGHT(frame), SWAY(frame));
        const int radius = RADIUS(frame) * eff_mix(PSX_ONE, WAIST(frame), psx_sin(psx_sin(level / 2) / 4)) / PSX_ONE;
        std::array<Xyz, SIDES> points;
        for (int side = 0; side < SIDES; side++)
            points[side] = centre + eff_on_ring(128 * frame - 64 * ring + side * PSX_TURN / SIDES, radius);
        return points;
    }

    // The texture runs to and fro, twice round it.
    void draw(int frame) const {
        const Pen pen({.at = base_.on_floor()}, {.texture = files.texture(FUNNEL)});
        const Rgb tint = BRIGHTNESS(frame);
        std::array<Xyz, SIDES> lower = ring_at(0, frame);
        for (int ring = 1; ring < RINGS; ring++) {
            const std::array<Xyz, SIDES> upper = ring_at(ring, frame);
            const auto corner = [&](const auto& points, int side, int level) {
                return Corner{points[side % SIDES], tint, 63 - std::abs(side % 8 - 4) * 63 / 4, 254 - 254 * level / 16};
            };
            for (int side = 0; side < SIDES; side++)
                pen.quad(corner(upper, side, ring), corner(upper, side + 1, ring), corner(lower, side, ring - 1),
                         corner(lower, side + 1, ring - 1));
            lower = upper;
        }
    }

    Xyz base_, velocity_;
    StaggeringAxis axis_;
    Crowd<Prop> rocks_{45};
    Crowd<Gust> gusts_{140};
};

}  // namespace

void raise_funnel(Xyz from, Xyz towards) { eff_task_add_second(Funnel(from, (towards - from).on_floor() / 10 * 2)); }

void raise_landing_dust(int row, Xyz at) {
    const int distance = eff_size(row) / 3 * 2, size = std::min(distance + 224, 1266);
    eff_show(21, [=, ring = Crowd<Puff>()](Frame frame) mutable {
        ring.run();
        for (int n = 0; frame < 2 && n < 10; n++)
            ring.add(dust(at, rand_from(distance, distance / 8), rand_from(90 + distance / 16, 70),
                          size * rand_from(1536, 2816) >> 8));
    });
}

}  // namespace whirlwind
