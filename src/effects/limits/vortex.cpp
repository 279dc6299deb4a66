// A wall of air spins up round the first target. Tilted rings swirl from red to blue, and four comets circle upwards.
#include "effects/kit/kit.h"
#include "effects/limits/shared/air_band.h"
#include "effects/limits/shared/comet.h"

enum { PUFF, SMOKE, COMET, AIR };
EffectFiles vortex_files("LIMIT2/LB67", {sprites("LB65_1.TIM", "LB65_1.SPT"), sprites("SMOKE_X.TIM", "SMOKE_X.SPT"),
                                         glow_model("LB69_2.RSD", 100), packet_picture("AIR_1.TIM")});

namespace {

EffectFiles& files = vortex_files;

AirBand wall(Xyz centre, int size) {
    const int width = size * PSX_ONE / 655;
    return {.mesh = eff_air_band_mesh({{750, -1107}, {883, -554}, {1017, 0}}, 24),
            .texture = files.texture(AIR),
            .at = centre.on_floor(),
            .life = 37,
            .turn = damped(0, 288, 4032),
            .width = growing(width, width / 44),
            .height = {{0, 0}, {22, width * 2 / 3}},
            .brightness = {{24, FULL_TINT}, {36, 8}},
            .layers = 2};
}

Puff puff(Xyz centre, int size) {
    const int reach = size * 2 / 3, scale = std::min(reach, 1266) * rand_from(1536, 2304) / 256;
    return {.look = files.sprite(PUFF).with_palette(64 * rand_below(3)),
            .at = centre + rand_in_box(reach),
            .life = 9,
            .scale = scale,
            .push = -scale / 16};
}

// Dark at its edges. Along its middle it brightens and breaks off twice, so that it is seen to turn.
EffectMesh ring_mesh() {
    return coloured(mesh_lathe({{1200, -327}, {1290, 0}, {1200, 327}}, 18),
                    [](Xyz at) { return Rgb(at.y != 0 ? 0 : 32 + 96 * (psx_atan2(at.x, at.z) & 2047) / 2047); });
}

// A corner's own level dims the colour that the ring is leaving, but not the one that it comes to.
Rgb ring_colour(int level, int frame, int life) {
    constexpr Rgb RED = {128, 8, 16}, PURPLE = {96, 8, 128}, BLUE = {16, 8, 128};
    const int third = life / 3;
    const auto between = [&](Rgb from, Rgb to, int share) { return eff_mix(from.scaled(level, FULL_TINT), to, share); };
    if (level == 0) return {};
    if (frame < third) return between(RED, PURPLE, PSX_ONE * frame / third);
    if (frame < 2 * third) return between(PURPLE, BLUE, PSX_ONE * (frame - third) / third);
    return between(BLUE, {}, fading_out(9, 8)(frame));
}

void swirl_ring(Xyz centre, int size, int now) {
    const int angle = rand_angle(), life = rand_from(17, 9), fitting = size * PSX_ONE / 1350;
    const Ramp turn = growing(angle, rand_from(128, 170) * (angle % 2 ? -1 : 1));
    const Ramp scale = damped(fitting * rand_from(2816, 1536) / PSX_ONE, fitting / 16, PSX_ONE + 256);
    const Space tilted =
        inside({.at = centre, .angles = {rand_about(512), 0, rand_from(700 * now, 500)}, .order = Order::Xyz});
    eff_show(life + 1, [=, levels = ring_mesh()](Frame frame) {
        EffectMesh ring = levels;
        for (MeshFace& face : ring.faces)
            for (MeshCorner& corner : face.used()) corner.colour = ring_colour(corner.colour.r, frame, life);
        eff_draw_mesh(ring, {}, {.angles = {0, turn(frame), 0}, .scale = scale(frame), .in = tilted});
    });
}

struct CirclingComet {
    Xyz centre;
    int radius, delay;
    int angle = rand_angle(), turn = rand_from(70, 120) * (angle % 2 ? -1 : 1), rise = -rand_from(28, 50);
    Comet comet = {files.model(COMET), 6225, files.sprite(SMOKE), 7200};

    bool run(int frame) {
        constexpr Ramp FADE = {{0, 4096}, {3, 2560}, {4, 0}, {20, 0}, {28, 4096}};
        constexpr Ramp SMOKE_TINT = {{0, 0}, {3, 42}, {4, 112}, {20, 112}, {28, 0}};
        frame -= delay;
        if (frame < 0) return true;
        comet.move_to(centre - eff_on_ring(angle, radius));
        comet.draw(Fade{FADE(frame)}, SMOKE_TINT(frame));
        angle += turn;
        turn += turn >> 6;
        centre.y += rise;
        rise += frame > 11 ? rise / 12 : rise >> 4;
        return frame < 28;
    }
};

}  // namespace

void eff_limit67_start(const Cast& cast) {
    if (!cast.targets) return;
    const int row = cast.first_target(), size = eff_capped_size(row, 432, 1900);
    const Xyz centre = eff_hit_point(row);
    eff_stage_tint({.level = {{0, 0}, {6, 2048}, {77, 2048}, {85, 0}}});
    eff_timeline(86, [=](Frame frame) {
        if (frame.at(13)) eff_flash_fade_start(1);
        if (frame.at(15)) eff_flash_fade_back(2);
        if (frame.at(21)) {
            eff_task_add(wall(centre, size));
            eff_sound_play_on(2, 539, eff_sound_pan_at(centre));
        }
        for (int n = 0; frame.during(36, 56) && n < 2; n++) eff_task_add(puff(centre, size));
        if (frame.at(50)) eff_sound_play_on(1, 362, eff_sound_pan_at(centre));
        if (frame.during(51, 63, 2)) swirl_ring(centre, size, frame);
        for (int n = 0; frame.at(60) && n < 4; n++)
            eff_task_add(CirclingComet{centre.with_y(-108), rand_from(size * 3 / 2, 200), rand_from(n, 8)});
        if (frame.at(60)) eff_sound_play_on(2, 379, eff_sound_pan_at(centre));
        if (frame.at(65)) eff_hit_post(row);
        if (frame.at(85)) eff_sound_play_on(2, 0);
    });
}
