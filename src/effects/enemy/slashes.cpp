// Three cuts cross the first target, and a sign of doom shines up over it.
#include "arena/camera/view.h"
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"

enum { CUT, SIGN };
EffectFiles slashes_files("special/korosi", {sprites("HIT_1.TIM", "HIT.SPT"), sprites("JODETH1.TIM", "JODETH1.SPT")});

namespace {

constexpr int CUT_RADIUS = 350, SIGN_RADIUS = 800;

struct Cut {
    int frame;
    Xyz direction;  // from the target, as the eye sees it
};
constexpr Cut CUTS[] = {{2, {128, -3078, 0}}, {6, {-2048, 2048, 0}}, {9, {1800, 512, 0}}};

void add_cut(Xyz heart, int size, Xyz direction) {
    // A size of 350 leaves the random scale as it is, and 700 doubles it.
    const int scale = size * rand_from(2560, 2048) / CUT_RADIUS;
    eff_task_add(Puff{.look = slashes_files.sprite(CUT),
                      .at = heart + eff_with_length(direction, rand_from(size / 2, size / 2)),
                      .life = 12,
                      .scale = scale,
                      .push = -scale / 4});
}

Puff sign(Xyz heart, int size) {
    // A size of 800 gives 4096, the model's own scale, and 400 gives 2048.
    const int scale = size * PSX_ONE / SIGN_RADIUS;
    // The light is full from frame 6 to 17 and is gone by frame 25, the last of the 26.
    return {.look = slashes_files.sprite(SIGN),
            .at = heart,
            .life = 26,
            .playing = still(0),
            .scale = scale,
            .brightness = {{0, 0}, {6, 96}, {17, 96}, {25, 0}},
            .push = -scale / 4};
}

}  // namespace

void eff_enemy120_start(const Cast& cast) {
    const int row = cast.first_target();
    if (row == NO_ACTOR) return;
    const Xyz heart = eff_hit_point(row);
    // The lambda is mutable because `to_eye` is kept from one frame to the next. It is measured
    // once, so all three cuts are laid out for the same view even if the camera moves meanwhile.
    eff_timeline(40, [=, size = eff_capped_size(row, 224, 1266), to_eye = 0](Frame frame) mutable {
        if (frame.at(CUTS[0].frame)) {
            to_eye = Aim{heart, bcam_eye}.facing();
            eff_sound_play(421, heart);
        }
        // This must come after the block above: the first cut falls in the very frame that sets
        // `to_eye`, and would otherwise be turned by 0.
        for (const Cut& cut : CUTS)
            if (frame.at(cut.frame)) add_cut(heart, size, eff_turned(cut.direction, {0, to_eye, 0}));
        if (frame.at(12)) {
            eff_task_add(sign(heart, size));
            eff_sound_play(420, heart);
        }
        // The sign, added in frame 12, is still fading out when the hit lands.
        if (frame.at(35)) {
            eff_hit_post(row);
            eff_sound_play(424, heart);
        }
    });
}
