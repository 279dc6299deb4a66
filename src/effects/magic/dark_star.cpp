// Over several targets: the stage turns grey, dots rush into a crackling globe in a spinning whirl, three rings of dots
// circle it and fly apart, and four dark rings spread as it collapses.
#include "effects/kit/darkness.h"
#include "effects/kit/dot_ring.h"
#include "effects/kit/over_floor.h"
#include "effects/kit/shapes.h"

enum { WHIRL = DARK_ENTRIES };
EffectFiles dark_star_files("MAGIC/ABYSS2",
                            darkness_entries("ELEC_4.SPT", nullptr, {glow_model("WHIRL.RSD", 100).two_sided()}));

namespace {

EffectFiles& files = dark_star_files;

constexpr int GLOBE_START = 4, HALO_RADIUS = 500, WHIRL_RADIUS = 3200;
constexpr Ramp GLOBE_SCALE = {{0, 0}, {15, 12288}, {50, 12288}, {65, 0}};
constexpr int DOT_SCALE = 2304, DOT_PUSH = -14;

const EffectMesh HALO =
    turned(mesh_lathe({{0, 0, 255}, {HALO_RADIUS / 4, 0, 192}, {HALO_RADIUS, 0, 0}}, 24), {1024, 0, 0});
const EffectMesh DARK_RING = mesh_lathe({{760, -1, 0}, {900, -1, 0}, {1000, -1, 255}}, 24);

SpriteLook dot_look() { return strip(files.texture(DARK), {-24, -24, 0, 0, 47, 47, 0x78C8}); }
int globe_push(int age) { return -GLOBE_SCALE(age) * HALO_RADIUS / PSX_ONE; }

Puff dot(Xyz at, Xyz velocity, int life, Ramp brightness) {
    return {.look = dot_look(),
            .at = at,
            .velocity = velocity,
            .life = life,
            .playing = still(0),
            .scale = DOT_SCALE,
            .brightness = brightness,
            .push = DOT_PUSH};
}

Puff incoming_dot(Xyz centre) {
    const Xyz away = eff_turned({rand_from(3000, 3000), 0, 0}, {0, rand_angle(), rand_from(-256, 2560)});
    return dot(centre + away - away / 10, -away / 10, 10, {{0, 0}, {5, FULL_TINT}});
}

void circle_and_scatter(Xyz centre, Xyz angles, int globe_age) {
    constexpr Ramp RADIUS = {{0, 0}, {5, 1000}};
    constexpr int SCATTERS = 25;
    eff_show(SCATTERS + 1, [=](Frame frame) {
        const DotRing ring = {.dot = {dot_look()},
                              .dot_scale = DOT_SCALE,
                              .push = globe_push(globe_age + frame) + DOT_PUSH,
                              .count = 12,
                              .centre = centre,
                              .angles = angles + Xyz(8, 128, 32) * frame,
                              .figure = [=](int angle) { return eff_on_ring(angle, RADIUS(frame)); }};
        if (frame < SCATTERS) return ring.draw();
        for (int n = 0; n < ring.count; n++)
            eff_task_add(
                dot(centre + ring.offset(n), ring.offset(n).scaled(rand_from(1280, 1792)), 15, dimming(10, 5)));
    });
}

void grow_globe(Xyz centre) {
    eff_show(65, [=](Frame frame) {
        const SpriteLook crackle = files.sprite(BURST);
        const Placement globe =
            eff_over_floor(eff_point_matrix(centre, GLOBE_SCALE(frame), globe_push(frame)), HALO_RADIUS);
        // The halo lies just behind, or it would dull the crackling.
        eff_draw_mesh(HALO, {.blend = Blend::Half, .alpha = 176}, {.at = {0, 0, 4}, .in = inside(globe)});
        eff_draw_sprite({crackle, frame % crackle.frames()}, {.scale = 3328, .in = inside(globe)});
        eff_draw_sprite({crackle, (frame + 5) % crackle.frames()},
                        {.scale = 3328, .mirror = MIRROR_X | MIRROR_Y, .in = inside(globe)});
    });
}

// Its axis lies along the line of sight.
void spin_whirl(Xyz centre) {
    constexpr Ramp FADE = {{0, 4096}, {15, 0}, {45, 0}, {55, 4096}};
    eff_show(55, [=](Frame frame) {
        const Xyz seen = eff_point_to_camera(centre);
        PsxMatrix sight = eff_matrix_from_direction(seen);
        const Placement middle = eff_over_floor({.in = in_view(psx_trans_matrix(sight, seen))}, WHIRL_RADIUS);
        eff_draw_model(
            {files.model(WHIRL), Fade{FADE(frame)}},
            {.angles = {1024, 24 * frame, 0}, .scale = {2500, 16384, 2500}, .order = Order::Xyz, .in = middle.in});
    });
}

void spread_ring(Xyz centre) {
    eff_show(16, [=, tilt = rand_in_box({512, 0, 512})](Frame frame) {
        const int fade = fading_out(1, 15)(frame);
        eff_draw_mesh(DARK_RING, {.blend = Blend::Half, .fade = fade, .alpha = eff_mix(160, 0, fade)},
                      {.at = centre, .angles = tilt, .scale = 1536 * frame});
    });
}

}  // namespace

void eff_magic44_alt_start(const Cast& cast) {
    const Xyz centre = Xyz(eff_targets_centre(cast.targets)).with_y(-1000);
    eff_stage_tint_until_alone(128, 2048, 4);
    eff_timeline(70, [=](Frame frame) {
        if (frame.at(GLOBE_START)) grow_globe(centre);
        for (int n = 0; frame.during(4, 18) && n < 2; n++) eff_task_add(incoming_dot(centre));
        if (frame.at(10)) spin_whirl(centre);
        for (int n = 0; frame.at(29) && n < 3; n++)
            circle_and_scatter(centre, Xyz(512, 0, 2048).scaled(n, 3), frame - GLOBE_START);
        if (frame.during(54, 66, 4)) spread_ring(centre);
        if (frame.at(69)) eff_hit_all(cast.targets);
    });
    eff_sound_play(147, eff_sound_pan_targets(cast.targets));
}
