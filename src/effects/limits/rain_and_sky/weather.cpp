#include "effects/limits/rain_and_sky/weather.h"

#include "effects/kit/kit.h"
#include "effects/kit/morph.h"
#include "effects/kit/pen.h"
#include "effects/kit/spawning.h"

namespace rain_and_sky {
namespace {

EffectFiles& files = rain_and_sky_files;
constexpr int SKY_HEIGHT = -10000, SKY_FRAMES = 30, WINGBEAT = 10;

// A streak, and where it lands a ripple.
struct Raindrop {
    Space scene;
    Xyz at;
    int ripple_frame = 0;

    bool run(int) {
        const Xyz next = at + Xyz(0, 500, -50);
        if (next.y <= 0) {
            Pen({.in = scene}).line({std::exchange(at, next), 32}, {next, 96});
            return true;
        }
        eff_draw_sprite({files.sprite(RIPPLE), ripple_frame},
                        {.at = next.on_floor(), .facing = Facing::Floor, .in = scene});
        return ++ripple_frame < files.sprite(RIPPLE).frames();
    }
};

// All that lies beyond the shoulders swings about them, the tips furthest and last.
Xyz beating(Xyz own, int key) {
    constexpr int SHOULDER = 450, SPAN = 2700;
    const int out = std::abs(own.x) - SHOULDER;
    if (out <= 0) return own;
    const int angle = eff_sin(key * PSX_TURN / WINGBEAT - 600 * out / SPAN, 300 + 250 * out / SPAN);
    return {(SHOULDER + eff_cos(angle, out)) * (own.x < 0 ? -1 : 1), own.y, own.z + eff_sin(angle, out)};
}

void release_flyer(const Space& scene, int number) {
    const int first_key = rand_below(WINGBEAT), radius = rand_from(400, 100);
    const Ramp height = growing(rand_from(SKY_HEIGHT, 1500), rand_about(20));
    const Ramp turn = growing(rand_from(PSX_TURN * number / FLYERS, 341), rand_about(32));
    eff_show(SKY_FRAMES, [=](Frame frame) {
        const ModelLook flyer = files.model(FIRST_FLYER + number);
        eff_morph(flyer, [&](Xyz own) { return beating(own, (first_key + frame) % WINGBEAT); });
        eff_draw_model({flyer}, {.at = eff_on_ring(turn(frame), radius, height(frame)),
                                 .angles = {512, turn(frame), 0},
                                 .scale = 256,
                                 .in = scene});
    });
}

struct RayKind {
    int height, lean, width, length, life;
};
constexpr RayKind SKY_RAY = {SKY_HEIGHT, 512, 4096, 4096, 10}, HALO_RAY = {-7500, 192, 12288, 8192, 15};

Prop ray(const RayKind& kind, const Space& scene, int angle) {
    return {.look = files.model(LIGHT_LINE),
            .at = eff_on_ring(angle, 500, kind.height),
            .life = kind.life,
            .scale = {{0, 0}, {5, kind.width}},
            .scale_y = kind.length,
            .scale_z = kind.length,
            .fade = fading_out(5, kind.life - 5),
            .angles = {kind.lean, angle, 0},
            .in = scene};
}

void lens_flare(int number) {
    eff_show(15, [=, scale = rand_from(256, 768)](Frame frame) {
        const Xyz at = Xyz(0, -600, 4096) + Xyz(200, 240, 0).scaled(number * std::min<int>(frame, 10), 10);
        eff_draw_model({files.model(FLARE), Fade{fading_out(10, 5)(frame)}},
                       {.at = at, .scale = scale, .in = in_camera()});
    });
}

}  // namespace

// As it lets up it draws in.
void rain(const Space& scene) {
    eff_show(60, [=, drops = Swarm<Raindrop>(300)](Frame frame) {
        constexpr Ramp IN_256THS = {{0, 0}, {22, 4096}, {40, 4096}, {60, 0}};
        const int rate = IN_256THS(frame), reach = frame < 40 ? 2000 : 1000;
        for (int n = 0; n < eff_due_at_rate(rate, frame); n++)
            drops.add({scene, rand_in_box({reach, 0, reach}).with_y(rand_from(-5000, 500))});
    });
}

void spread_pool(const Space& scene) {
    eff_show(40, [=](Frame frame) {
        eff_draw_model({.model = files.model(POOL), .scroll_u = 16 * frame / 40},
                       {.at = {0, 0, 1300}, .scale = 1280, .in = scene});
    });
}

void open_sky(const Space& scene) {
    eff_task_add(
        Prop{.look = files.model(SKY), .at = {0, SKY_HEIGHT, 0}, .life = SKY_FRAMES, .spin = {0, -4, 0}, .in = scene});
    for (int n = 0; n < FLYERS; n++) release_flyer(scene, n);
    eff_show(20, [=](Frame) { eff_task_add(ray(SKY_RAY, scene, rand_angle())); });
    for (int n = 0; n < 5; n++) lens_flare(n);
}

void gather_halo(const Space& scene) {
    eff_show(15, [=, angle = 0](Frame) mutable { eff_task_add(ray(HALO_RAY, scene, angle += rand_from(1024, 2048))); });
}

}  // namespace rain_and_sky
