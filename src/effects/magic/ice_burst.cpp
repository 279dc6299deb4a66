// A star of frost swells out of the target and fades. Or three whirl into it, and three of ice stand there at its hit.
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

enum { STAR };
EffectFiles frost_star_files("MAGIC/RIME", {glow_model("RIME.RSD")});
EffectFiles ice_burst_files("MAGIC/SLEET", {glow_model("SLEET.RSD")});

namespace {

constexpr Xyz TILTS[] = {{0, 0, 0}, {512, 512, -512}, {-512, -512, 512}};

void swell(int row) {
    eff_show(15, [heart = eff_hit_point(row), size = eff_actor_scaled_size(row)](Frame frame) {
        eff_draw_model({frost_star_files.model(STAR), Fade{292 * frame}},
                       {.at = heart, .scale = eff_capped_scale(877 * frame, size)});
    });
    eff_hit_post(row);
}

Prop whirling_in(Xyz heart, Xyz tilt) {
    return {.look = ice_burst_files.model(STAR),
            .at = heart,
            .life = 15,
            .scale = {{0, 3072}, {15, 0}},
            .brightness = {{0, 0}, {5, FULL_TINT}},
            .angles = tilt,
            .spin = {256, 128, 64}};
}

Prop standing(Xyz heart, Xyz tilt, int life) {
    return {.look = ice_burst_files.model(STAR),
            .at = heart,
            .life = life,
            .scale = {{0, 0}, {5, 2048}},
            .brightness = dimming(life - 5, 5),
            .angles = tilt};
}

void burst(int row) {
    constexpr int MELTED = 34;
    eff_timeline(26, [=, heart = eff_hit_point(row)](Frame frame) {
        if (frame.at(0))
            for (Xyz tilt : TILTS) eff_task_add(whirling_in(heart, tilt));
        if (frame.during(15, 19, 2)) eff_task_add(standing(heart, TILTS[(frame - 15) / 2], MELTED - frame));
        if (frame.at(25)) eff_hit_post(row);
    });
}

}  // namespace

void eff_magic30_start(const Cast& cast) {
    eff_fan_out(cast.targets, 4, swell);
    eff_sound_play(24, eff_sound_pan_targets(cast.targets));
}

void eff_magic31_start(const Cast& cast) {
    eff_fan_out(cast.targets, 0, burst);
    eff_sound_play(29, eff_sound_pan_targets(cast.targets));
}
