// The whirlwind over the targets, and the rocks that it tears out of the floor.
#include "effects/kit/staggering.h"
#include "effects/summons/glutton_whirlwind/scenes.h"

namespace glutton_whirlwind {
namespace {

constexpr int RINGS = StaggeringAxis::RINGS, SEGMENTS = 16, TILE = 16, TILES = 8;
constexpr int GROWING_FRAMES = 50;

class Funnel {
public:
    explicit Funnel(const Space& in) : in_(in) {}

    bool run(int age) {
        constexpr Ramp BRIGHTNESS = {{0, 0}, {10, 128}, {170, 128}, {185, 0}};
        axis_.step();
        shape(std::min(age, GROWING_FRAMES) * PSX_ONE / GROWING_FRAMES);
        for (int ring = 1; ring < RINGS; ring++) draw_band(ring, 128 * age, BRIGHTNESS(age));
        return age + 1 < 185;
    }

private:
    struct Ring {
        Xyz centre;
        int radius = 0;
    };

    // It starts as a bowl, and ends with a waist.
    void shape(int grown) {
        const int height = eff_mix(1000, 20000, grown), radius = eff_mix(1000, 4000, grown);
        const int spread = eff_mix(100, 1000, grown), waist = eff_mix(2048, 0, eff_curve(Curve::Quickening, grown));
        for (int n = 0; Ring & ring : rings_) {
            const int up = StaggeringAxis::share_at(n);
            ring.centre = TARGETS + axis_.centre(n++, height, spread);
            ring.radius = eff_mix(radius, radius / 2, psx_sin(psx_sin(waist + up / 2) / 4));
        }
    }

    // Below that ring. Each lags behind the one under it.
    void draw_band(int upper, int spin, int brightness) const {
        const Pen pen({.in = in_}, {.texture = files.texture(upper < RINGS / 2 ? LOWER_FUNNEL : UPPER_FUNNEL)});
        for (int segment = 0; segment < SEGMENTS; segment++) {
            const int tile = segment % TILES;
            const bool mirrored = tile >= TILES / 2;
            const auto corner = [&](bool top, bool right) {
                const int number = upper - !top, lag = number ? 64 * (number + 1) : 0;
                const Ring& ring = rings_[number];
                return Corner{
                    ring.centre + eff_on_ring(spin - lag + (segment + right) * PSX_TURN / SEGMENTS, ring.radius),
                    brightness, TILE * tile + (right != mirrored) * (TILE - 1),
                    TILE * (TILES - 1 - upper % TILES) + !top * (TILE - 1)};
            };
            pen.quad(corner(true, false), corner(true, true), corner(false, false), corner(false, true));
        }
    }

    Space in_;
    std::array<Ring, RINGS> rings_ = {};
    StaggeringAxis axis_;
};

}  // namespace

void raise_funnel(const Show& show) { eff_task_add(Funnel(show.in)); }

void tear_out_rocks(const Show& show, const SharedSoil& soil) {
    eff_show(50, [=, rocks = Swarm<Clod>()](Frame) {
        for (int n = 0; n < 2; n++)
            rocks.add({.soil = soil,
                       .at = TARGETS + rand_on_ring(rand_from(1000, 4000)),
                       .velocity = {0, -rand_from(400, 200), 0},
                       .life = 15,
                       .scale = rand_from(128, 384),
                       .spin = Xyz(1, 16, 32) * 16,
                       .in = show.in});
    });
}

}  // namespace glutton_whirlwind
