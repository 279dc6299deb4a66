// A seal spins up out of nothing in front of the target, stands, and slides into it as it turns to light.
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

enum { SEAL, SEAL_FADING };
EffectFiles seal_disc_files("MAGIC/HUSH", {solid_model("SEAL.RSD"), glow_model("SEAL.RSD")});

namespace {

constexpr int GROWN = 8, SLIDES = 12, HIT = 20, FRAMES = 28;

void seal(int row) {
    const Space target = inside({eff_hit_point(row), {0, eff_facing(row), 0}});
    const Ramp distance = {{SLIDES, eff_capped_size(row, 224, 1900)}, {FRAMES, 0}};
    const Ramp scale = {{0, 0}, {GROWN, eff_scale_for(eff_capped_size(row, 224, 1266), 250)}};
    eff_timeline(FRAMES, [=](Frame frame) {
        eff_draw_model({seal_disc_files.model(frame < SLIDES ? SEAL : SEAL_FADING),
                        Brightness{dimming(SLIDES, FRAMES - SLIDES)(frame)}},
                       {.at = {0, 0, -distance(frame)},
                        .angles = {0, 0, 512 * std::min<int>(frame, GROWN)},
                        .scale = scale(frame),
                        .in = target});
        if (frame.at(HIT)) eff_hit_post(row);
    });
}

}  // namespace

void eff_magic13_start(const Cast& cast) {
    eff_fan_out(cast.targets, 1, seal);
    eff_sound_play(84, eff_sound_pan_targets(cast.targets));
}
