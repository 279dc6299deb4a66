// Light gathers in the creature's mouth, pours down on the targets, and bursts among them.
#include "effects/kit/eased.h"
#include "effects/kit/pen.h"
#include "effects/kit/scales.h"
#include "effects/summons/shared/flipbook.h"
#include "effects/summons/sky_breath/scenes.h"

namespace sky_breath {
namespace {

constexpr Xyz MOUTH = {0, -8750, 1700};
constexpr int BREATH_REACH = 15000;

void add_ray(const Show& show) {
    const Placement line = {.at = MOUTH, .angles = {rand_angle(), -1024, rand_about(1024)}, .in = show.in};
    eff_show(10, [=, start = rand_from(1000, 500)](Frame frame) {
        constexpr Eased LENGTH = {{0, 500}, {10, 0, 511}};
        const int near = start - start / 10 * (frame + 1);
        Pen(line).line({{near, 0, 0}, {255, 255, 0}}, {{near + LENGTH(frame), 0, 0}, {128, 128, 0}});
    });
}

void add_flare(const Show& show, Xyz at, int size) {
    eff_task_add(Prop{.look = files.model(FLARE),
                      .at = at,
                      .life = 8,
                      .scale = {{0, size / 8}, {4, size * 3 / 2}},
                      .fade = fading_out(4, 4),
                      .facing = Facing::Eye,
                      .in = show.in});
}

void add_breath_ring(const Space& breath, int distance) {
    eff_show(10, [=](Frame frame) {
        constexpr Eased SIZE = {{0, 0}, {10, 4608, 1023}};
        eff_draw_model({files.model(BREATH_RING), Fade{fading_out(5, 5)(frame)}},
                       {.at = {0, 0, -distance}, .scale = SIZE(frame), .in = breath});
    });
}

constexpr Ramp swelling(int size) { return damped(size, size, 3840); }

}  // namespace

void gather_rays(const Show& show) {
    eff_show(30, [=](Frame) {
        for (int n = 0; n < 4; n++) add_ray(show);
    });
}

void swell_glow(const Show& show) {
    eff_task_add(Prop{.look = files.model(GLOW),
                      .at = MOUTH,
                      .life = 35,
                      .scale = {{0, 0}, {25, 384}, {30, 384}, {35, 4096}},
                      .fade = fading_out(30, 5),
                      .facing = Facing::Eye,
                      .in = show.in});
}

// It runs along the -z of a space of its own. In the end its tail is drawn in after its head.
void breathe(const Show& show) {
    const Placement aim = {.at = {0, -8300, 2000}, .angles = {1584, 0, 0}};
    const Space breath = inside({.at = aim.at, .angles = aim.angles, .in = show.in});
    eff_show(35, [=](Frame frame) {
        constexpr Ramp HEAD = {{0, 0}, {30, BREATH_REACH}}, LENGTH = {{0, 0}, {30, BREATH_REACH}, {35, 0}};
        constexpr int MODEL_LENGTH = 1800;
        const Fade fade = {fading_out(30, 5)(frame)};
        const int stretch = eff_capped_scale(eff_scale_for(LENGTH(frame), MODEL_LENGTH));
        eff_draw_model({files.model(BREATH_HEAD), fade}, {.at = {0, 0, 1000 - HEAD(frame)}, .scale = 80, .in = breath});
        eff_draw_model(
            {files.model(BREATH), fade},
            {.at = {0, 0, -HEAD(frame)}, .angles = {0, 0, 128 * frame}, .scale = {1792, 1792, stretch}, .in = breath});
        if (frame.during(0, 29, 5)) add_breath_ring(breath, HEAD(frame));
        if (frame.at(30)) add_flare(show, aim.at + eff_turned({0, 0, -BREATH_REACH}, aim.angles), 8192);
    });
}

void scatter_bombs(const Show& show) {
    eff_show(15, [=](Frame) {
        for (int n = 0; n < 2; n++)
            eff_task_add(Flipbook({.look = files.sprite(FIRST_BOMB),
                                   .at = Xyz(0, -2000, 10000) + rand_in_box({4000, 2000, 5000}),
                                   .life = BOMB_FRAMES,
                                   .scale = rand_from(12288, 14336),
                                   .push = -256,
                                   .in = show.in}));
    });
}

// The ball begins all orange, takes its own colours, and then fades.
void add_blast(const Show& show) {
    const Xyz at = Xyz(0, -2500, 10000) + rand_in_box({3000, 2500, 3000});
    eff_show(25, [=, angles = rand_angles(), size = swelling(rand_from(256, 128))](Frame frame) {
        constexpr Ramp FADE = {{0, 4096}, {15, 0}, {25, 4096}};
        eff_draw_model({files.model(BLAST), Fade{FADE(frame)}, frame < 15 ? Rgb(255, 128, 0) : Rgb()},
                       {.at = at, .angles = angles + Xyz(0, 64 * frame, 0), .scale = size(frame), .in = show.in});
    });
    eff_task_add(Prop{.look = files.model(SHOCK_RING),
                      .at = at,
                      .life = 15,
                      .scale = swelling(rand_from(1024, 512)),
                      .fade = fading_out(10, 5),
                      .angles = rand_angles(),
                      .in = show.in});
    add_flare(show, at, 4096);
}

}  // namespace sky_breath
