// Within a rolling glow four emblems, one after the other, shrink into the first target, and grow out of it again.
#include "effects/kit/kit.h"

// The four emblems must stay next to each other and in order, as emblem() adds its number to the
// first; the glow comes fifth.
enum { FIRST_EMBLEM, GLOW = FIRST_EMBLEM + 4 };
EffectFiles four_emblems_files("BLUE/TOKENS",
                               {glow_model("TOKEN_1.RSD"), glow_model("TOKEN_2.RSD"), glow_model("TOKEN_3.RSD"),
                                glow_model("TOKEN_4.RSD"), glow_model("LIGHT.RSD", 75)});

namespace {

Prop emblem(Xyz heart, int number, bool grows) {
    // In its last frame, 12, a shrinking emblem is down to 4096 - 12 * 341 = 4 and a growing one
    // is up to 4092.
    return {.look = four_emblems_files.model(FIRST_EMBLEM + number),
            .at = heart,
            .life = 13,
            .scale = grows ? growing(0, 341) : growing(PSX_ONE, -341),
            .fade = grows ? fading_out(4, 8) : Ramp{{0, 4096}, {8, 0}},
            .angles = {0, grows ? 512 : 0, 0},
            .spin = {0, -288, 0}};
}

}  // namespace

void eff_eskill06_start(const Cast& cast) {
    constexpr Ramp GLOW_SCALE = {{0, 0}, {12, 4915}, {40, 4915}, {52, 0}};
    const int row = cast.first_target();
    if (row == NO_ACTOR) return;
    eff_timeline(61, [=, heart = eff_hit_point(row)](Frame frame) {
        const int scale = GLOW_SCALE(frame);
        // At scale 0, in frame 0 and from frame 52 on, there is nothing to draw.
        if (scale > 0)
            eff_draw_model({four_emblems_files.model(GLOW)},
                           eff_point_matrix(heart, scale, -scale / 4, {0, 0, 32 * frame}));
        // Frames 1, 5, 9 and 13 give the numbers 0 to 3. As each emblem lives for 13 frames,
        // several are seen at once, and the last one still shrinks when the first grows again in
        // frame 18.
        if (frame.during(1, 13, 4)) eff_task_add(emblem(heart, (frame - 1) / 4, false));
        if (frame.during(18, 30, 4)) eff_task_add(emblem(heart, (frame - 18) / 4, true));
        if (frame.at(55)) eff_hit_post(row);
    });
    eff_sound_play(304, eff_sound_pan_targets(cast.targets));
}
