// The stage turns blue, snow gathers into a block of ice round the target, mist rolls off it, and it bursts in rings.
#include "arena/screen.h"
#include "effects/kit/kit.h"

enum { SNOW, ICE, ICE_FADING, BASE, BASE_FADING, BREEZE, MIST, RING, FLASH };
EffectFiles ice_block_files("MAGIC/FREEZE",
                            {sprites("FREEZE02.TIM", "SNOW_1.SPT"), solid_model("ICE_1.RSD", 400),
                             glow_model("ICE_1.RSD", 400), solid_model("ICEBASE.RSD", 400),
                             glow_model("ICEBASE.RSD", 400), glow_model("BREEZE_1.RSD", 400),
                             sprites("FREEZE02.TIM", "SMOKE_1.SPT"), glow_model("RING_2.RSD", 400),
                             glow_model("LIGHT_1.RSD", 400)},
                            {{452, 453}});

namespace {

EffectFiles& files = ice_block_files;

// All flakes sink until the same frame, whenever they came, and then fly into the target together.
struct Snowflake {
    Xyz at, heart;
    int scale = 0;
    int sinking_frames = 0;

    bool run(int frame) {
        constexpr int FLIGHT = 5;
        constexpr Ramp APPEARING = {{0, 0}, {5, FULL_TINT}};
        const int flown = frame - sinking_frames;
        if (flown < 0)
            at.y += eff_sin(frame * PSX_TURN / 40, 70);
        else
            at += (heart - at) / (FLIGHT - flown);
        eff_draw_sprite({.look = files.sprite(SNOW), .tint = APPEARING(frame)}, eff_point_matrix(at, scale));
        return flown + 1 < FLIGHT;
    }
};

Snowflake snowflake(Xyz heart, int sinking_frames) {
    const Xyz away = eff_turned({rand_from(2000, 3000), 0, 0}, {0, rand_angle(), 256 - rand_below(2560)});
    return {heart + away, heart, rand_from(1280, 3328), sinking_frames};
}

void form_ice(Xyz at) {
    eff_task_add(Prop{.look = files.model(ICE),
                      .fading = files.model(ICE_FADING),
                      .at = at,
                      .life = 60,
                      .scale = 1104,
                      .fade = {{0, 4096}, {5, 0}, {45, 0}, {60, 4096}}});
    // The flash is as large on the screen from any distance.
    eff_show(8, [=](Frame frame) {
        constexpr Ramp SIZE = {{0, 256}, {4, 1344}};
        const Xyz seen = eff_point_to_camera(at);
        eff_draw_model(
            {.model = files.model(FLASH), .light = Fade{fading_out(4, 4)(frame)}},
            {.at = seen.scaled(8 * btl_projection_distance, seen.z), .scale = SIZE(frame), .in = in_camera()});
    });
}

void add_mist(const Swarm<Puff>& mist, Xyz ground) {
    const auto add = [&](Xyz at, Xyz velocity) {
        mist.add(
            {.look = files.sprite(MIST), .at = ground + at, .velocity = velocity, .scale = rand_from(4096, 10240)});
    };
    for (int n = 0; n < 3; n++) {
        add(rand_on_ring(rand_from(1000, 500), -rand_from(500, 2500)), {0, 50, 0});
        const int angle = rand_angle();
        add(eff_on_ring(angle, rand_from(1000, 500)), eff_on_ring(angle, 130));
    }
}

Prop ice_base(Xyz ground) {
    return {.look = files.model(BASE),
            .fading = files.model(BASE_FADING),
            .at = ground,
            .life = 50,
            .scale = {{0, 128}, {5, 848}},
            .fade = fading_out(35, 15)};
}

Prop breeze(Xyz ground) {
    return {.look = files.model(BREEZE),
            .at = ground,
            .life = 15,
            .scale = growing(256, 256),
            .scale_y = Ramp{{0, 256}, {15, 2048}},
            .fade = fading_out(10, 5)};
}

Prop ring(Xyz ground) {
    return {.look = files.model(RING),
            .at = ground.with_y(-rand_from(320, 2180)),
            .life = 13,
            .scale = damped(rand_from(1024, 768), rand_from(768, 256), 149 * 16),
            .scale_y = 0,
            .fade = fading_out(3, 10)};
}

void freeze(int row) {
    const Xyz heart = eff_hit_point(row), ground = heart.on_floor();
    const Swarm<Snowflake> snow;
    const Swarm<Puff> mist;
    eff_timeline(95, [=](Frame frame) {
        if (frame.at(0)) eff_stage_fade(1024, 4, {0, 0, 128});
        if (frame.at(4)) eff_sound_play_list(0, eff_sound_pan_at(heart));
        if (frame.during(4, 23))
            for (int n = 0; n < 3; n++) snow.add(snowflake(heart, 29 - frame));
        if (frame.at(34)) form_ice(heart.with_y(-1400));
        if (frame.during(39, 78)) add_mist(mist, ground);
        if (frame.at(44)) eff_task_add(ice_base(ground));
        if (frame.at(54)) eff_task_add(breeze(ground));
        if (frame.at(79)) eff_hit_post(row);
        if (frame.during(79, 85, 3)) eff_task_add(ring(ground));
        if (frame.at(94)) {
            eff_stage_fade(0, 4);
            eff_sound_release_list(0);
        }
    });
}

}  // namespace

void eff_magic47_start(const Cast& cast) { eff_fan_out(cast.targets, 0, freeze); }
