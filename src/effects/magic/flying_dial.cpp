// A dial with a spinning hand flies in from beside the eye, flattening as it comes, and turns its face to the viewer
// above the targets. At the hit it tumbles, swells, is pulled out of shape and fades.
#include "arena/camera/view.h"
#include "effects/kit/kit.h"
#include "effects/kit/morph.h"

enum { DIAL, HAND, DIAL_FADING, HAND_FADING };
EffectFiles flying_dial_files("MAGIC/DAWDLE", {solid_model("DIAL.RSD", 50), solid_model("HAND.RSD", 50),
                                               glow_model("DIAL.RSD", 50), glow_model("HAND.RSD", 50)});

namespace {

constexpr int ARRIVAL = 30, HIT = 45, FRAMES = 60;
constexpr int RADIUS = 500, THICKNESS = 104, STRETCHED_RADIUS = 1021;

Xyz as_disc(Xyz own) {
    const int radius = eff_length({own.x, own.y, 0});
    const Xyz flat = radius > RADIUS ? own.scaled(RADIUS, radius) : own;
    return {flat.x, flat.y, std::clamp(own.z / 4, -THICKNESS, THICKNESS)};
}

void morph(const ModelLook& dial, int flatness, int stretch) {
    eff_morph(dial, [=](Xyz own) {
        Xyz at = eff_mix(own, as_disc(own), flatness);
        at.x = eff_mix(at.x, at.x * STRETCHED_RADIUS / RADIUS, stretch);
        return at;
    });
}

// In camera space. With `share` 4096 its x axis lies along the screen's.
PsxMatrix turned_to_the_eye(PsxMatrix view, int share) {
    const Xyz across = eff_with_length(eff_mix(eff_rotate(view, {PSX_ONE, 0, 0}), Xyz(PSX_ONE, 0, 0), share));
    Xyz down = eff_rotate(view, {0, PSX_ONE, 0});
    down = eff_with_length({eff_mix(down.x, 0, share), down.y, down.z});
    const Xyz deep = eff_with_length(eff_xyz(eff_cross(across.floats(), down.floats()) * (1.0f / PSX_ONE)));
    for (int column = 0; const Xyz& axis : {across, down, deep}) {
        view.m[column] = int16_t(axis.x);
        view.m[column + 3] = int16_t(axis.y);
        view.m[column++ + 6] = int16_t(axis.z);
    }
    return view;
}

// In the plane of the eye, on the side away from the targets.
Xyz starting_point(Xyz centre) {
    const Xyz seen = eff_point_to_camera(centre);
    return eff_untransform(btl_camera_matrix, {seen.x < 0 ? 2000 : -2000, seen.y < 0 ? 1000 : -1000, 0});
}

}  // namespace

void eff_magic20_start(const Cast& cast) {
    constexpr Ramp FLATNESS = {{-1, 0}, {ARRIVAL - 1, PSX_ONE}}, FACING = {{ARRIVAL, 0}, {HIT, PSX_ONE}};
    constexpr Ramp PULL = {{HIT - 1, 0}, {FRAMES - 1, PSX_ONE}}, SCALE = {{HIT, PSX_ONE}, {FRAMES, 4 * PSX_ONE}};
    const Xyz centre = eff_targets_centre(cast.targets), from = starting_point(centre);
    const Xyz velocity = (centre.with_y(-1000) - from) / ARRIVAL;

    eff_timeline(FRAMES, [=, stretch = 0](Frame frame) mutable {
        if (frame.at(HIT)) eff_hit_all(cast.targets);
        PsxMatrix flight = eff_matrix_from_direction(velocity);
        psx_trans_matrix(flight, from + velocity * std::min(frame + 1, ARRIVAL));
        const Placement place = {
            .angles = Xyz(260, 135, 0) * std::max(frame + 1 - HIT, 0),
            .scale = SCALE(frame),
            .in = in_view(turned_to_the_eye(psx_comp_matrix(btl_camera_matrix, flight), FACING(frame)))};

        // It is pulled by what it still lacks, so it wobbles about halfway.
        stretch = eff_mix(0, PSX_ONE - stretch, PULL(frame));
        const bool fades = frame >= HIT;
        const ModelLook dial = flying_dial_files.model(fades ? DIAL_FADING : DIAL);
        const Fade fade = {fading_out(HIT, FRAMES - HIT)(frame)};
        morph(dial, FLATNESS(frame), stretch);
        eff_draw_model({dial, fade}, place);
        eff_draw_model({flying_dial_files.model(fades ? HAND_FADING : HAND), fade},
                       {.angles = {0, 0, -256 * frame}, .in = inside(place)});
    });
    eff_sound_play(65, eff_sound_pan_targets(cast.targets));
}
