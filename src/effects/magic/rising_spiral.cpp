// A moon spins as it circles in towards the target and rises over it, growing, while sparkles twinkle round the body.
#include "effects/kit/kit.h"

// Draws a moon and posts the hit for each target. Two things run side by side from the same start:
// the moon, a task of 56 frames, and a timeline that scatters sparkles and ends with the hit in
// frame 38. By then the moon has closed in, and it climbs faster from there.
enum { MOON };
EffectFiles rising_spiral_files("MAGIC/LULL", {glow_model("MOON.RSD")});

namespace {

constexpr int HIT = 38, FRAMES = 56;

struct Spiral {
    Xyz centre;
    int radius;
    // Both are derived from the two fields above, which must stay declared before them. A radius
    // of 1900 narrows by 50 a frame and is used up at frame 38; the minimum of 1 keeps a tiny
    // radius closing in.
    int narrowing = std::max(radius / HIT, 1), rise = std::max(-centre.y * 3 / 55, 22);
    int spin = 1024;

    // From the hit on it rises and grows faster.
    bool run(int frame) {
        constexpr Ramp BRIGHTNESS = {{0, 2}, {6, FULL_TINT}, {HIT, FULL_TINT}, {FRAMES, 2}};
        const int late = std::max(frame - HIT, 0);
        const Xyz out = {std::max(radius - narrowing * frame, 0), -rise * (frame + late), 0};
        eff_draw_model(
            {rising_spiral_files.model(MOON), Brightness{BRIGHTNESS(frame)}},
            {centre + eff_turned(out, {0, -256 * frame, 0}), {2048, spin, 0}, 1024 + 188 * frame + 94 * late});
        // The spin is a running total, unlike the path, so it needs one call a frame, in order. It
        // loses 256 a frame up to frame 32, then less and less: 245 at frame 33 and 3 at frame 55,
        // so the moon has almost stopped turning as it fades.
        spin += 11 * std::max(frame - 32, 0) - 256;
        return frame + 1 < FRAMES;
    }
};

Puff sparkle(int row, Xyz centre) {
    const PsxVector& stretch = btl_actor(row).axis_scale;
    const int scale = std::max(stretch.x + stretch.y, PSX_ONE);
    return {.look = strip(shared_sheet(1), {.y = -32, .palette = 0x79C7}),
            .at = centre + rand_in_box(eff_size(row)),
            .life = 7,
            .scale = scale,
            .push = -scale / 16};
}

void lull(int row) {
    const Xyz heart = eff_hit_point(row), centre = heart.with_y(heart.y / 2);
    eff_task_add(Spiral{centre, std::min(2 * eff_size(row), 1900)});
    eff_timeline(HIT + 1, [=, sparkles = Swarm<Puff>()](Frame frame) {
        for (int n = 0; frame.during(9, 30) && n < 2; n++) sparkles.add(sparkle(row, centre));
        if (frame.at(HIT)) eff_hit_post(row);
    });
}

}  // namespace

void eff_magic11_start(const Cast& cast) {
    eff_fan_out(cast.targets, 1, lull);
    eff_sound_play(73, eff_sound_pan_targets(cast.targets));
}
