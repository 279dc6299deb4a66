// The stage turns dark red. A large picture ripples into view behind the attacker, stands for a while, and ripples
// away as dust spreads from the attacker's feet.
#include "arena/camera/view.h"
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"
#include "effects/limits/shared/ring_dust.h"

enum { PICTURE, PICTURE_FADING, DUST };
EffectFiles rippling_picture_files("limit3/lb36",
                                   {solid_packet_picture("velt.tim"), packet_picture("velt.tim"),
                                    sprites("SMOKE_1.TIM", "SMOKE_1.SPT")},
                                   {{426}});

namespace {

EffectFiles& files = rippling_picture_files;

// Row by row, each shifted along a wave.
void draw_picture(const Placement& place, int frame) {
    constexpr int ROWS = 255, HALF_SIDE = 1024, ROW_HEIGHT = 8;
    constexpr Ramp LEVEL = {{0, 0}, {8, 96}, {57, 96}, {65, 0}};
    const bool stands = frame >= 13 && frame <= 48;
    const int amplitude = stands ? 0 : frame < 13 ? eff_cos(85 * frame, 2048) : eff_sin(64 * (frame - 49), 2048);
    const int level = LEVEL(frame);
    const auto corner = [&](int side, int row) {
        const int shift = eff_sin(128 * frame + 32 * row, amplitude);
        return Corner{{side * HALF_SIDE + shift, ROW_HEIGHT * row - HALF_SIDE, 0}, level, side < 0 ? 0 : 255, row};
    };
    const Pen pen(place, {.texture = files.texture(stands ? PICTURE : PICTURE_FADING), .palette = 0x7808});
    for (int row = 0; row < ROWS; row++)
        pen.quad(corner(-1, row), corner(1, row), corner(-1, row + 1), corner(1, row + 1));
}

// It faces the eye from behind the attacker, wherever the camera goes.
void show_picture(int attacker, Xyz heart) {
    const Xyz above = eff_position(attacker) - Xyz(0, 2400, 0);
    const int distance = eff_capped_size(attacker, 384, 1900);
    eff_show(66, [=](Frame frame) {
        const Aim to_eye = {heart, bcam_eye};
        const Xyz behind = eff_on_ring(to_eye.facing(), distance);
        draw_picture({.at = above + behind, .angles = to_eye.angles(), .scale = 3200}, frame);
    });
}

Puff dust(Xyz feet) {
    Puff puff = ring_dust(files.sprite(DUST), feet, rand_from(200, 80), rand_from(80, 50),
                          rand_from(2560, 1536) * 3200 / PSX_ONE);
    puff.brightness = {{9, 96}, {15, 0}};
    return puff;
}

}  // namespace

void eff_limit36_start(const Cast& cast) {
    const Xyz heart = eff_hit_point(cast.attacker);
    eff_sound_play_on(1, 296, eff_sound_pan_at(heart));
    eff_sound_play_on(2, 426, eff_sound_pan_at(heart));
    eff_stage_tint({{64, 0, 0}, {{0, 0}, {8, 2048}, {62, 2048}, {70, 0}}});
    eff_timeline(71, [=, cloud = Swarm<Puff>()](Frame frame) {
        if (frame.at(2)) show_picture(cast.attacker, heart);
        for (int n = 0; n < 16 && frame.during(58, 60); n++) cloud.add(dust(eff_position(cast.attacker)));
        if (frame.at(65)) eff_hit_all(cast.targets);
        if (frame.at(70)) eff_sound_play_on(1, 0);
    });
}
