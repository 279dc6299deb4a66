// Notes spiral out from the first target, in a circle that faces the eye, and then puffs swarm round it.
#include "arena/camera/view.h"
#include "effects/kit/aim.h"
#include "effects/kit/scales.h"
#include "effects/kit/sprite_cloud.h"

// The values are places in the list of files below, so both must keep the same order.
enum { PUFF, NOTE };
EffectFiles circling_notes_files("BLUE/SONG", {sprites("PUFF.TIM", "PUFF.SPT"), sprites("NOTE.TIM", "NOTE.SPT")});

namespace {

void sing(Xyz heart, int size, int angle) {
    eff_show(13, [=, scale = eff_scale_for(size, 1500)](Frame frame) {
        // The note moves out by a quarter of `size` a frame, from one quarter in frame 0 to 13
        // quarters in frame 12, while its angle runs on. The facing is worked out anew each frame,
        // so the circle follows a moving eye.
        const Xyz out =
            eff_turned({0, -size / 4 * (frame + 1), 0}, {0, Aim{heart, bcam_eye}.facing(), angle + 96 * frame});
        eff_draw_sprite({circling_notes_files.sprite(NOTE), 0, dimming(8, 4)(frame)},
                        eff_point_matrix(heart + out, scale, -scale / 4));
    });
}

}  // namespace

void eff_eskill00_start(const Cast& cast) {
    const int row = cast.first_target();
    if (row == NO_ACTOR) return;
    sprite_cloud_round(row, circling_notes_files.sprite(PUFF), {.first_frame = 18, .last_frame = 53, .a_frame = 4});
    eff_timeline(31, [=, heart = eff_hit_point(row)](Frame frame) {
        // Each note starts an eighth of a turn before the last one: 3072 in frame 1, 2560 in frame
        // 2, 0 in frame 7, then 3584 in frame 8.
        if (frame.during(1, 20)) sing(heart, eff_capped_size(row, 224, 1266), 512 * (7 - frame % 8));
        if (frame.at(17)) eff_sound_play(308, heart);
        if (frame.at(30)) eff_hit_post(row);
    });
    eff_sound_play(155, eff_sound_pan_targets(cast.targets));
}
