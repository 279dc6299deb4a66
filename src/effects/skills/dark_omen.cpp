// The stage darkens, and a sign glows on each target.
#include "effects/kit/kit.h"

enum { SIGN, GLOW };
EffectFiles dark_omen_files("BLUE/OMEN", {sprites("OMEN.TIM", "OMEN.SPT"), glow_model("LIGHT_1.RSD")});

namespace {

constexpr int FRAMES = 46, INTERVAL = 2;

void mark(int row) {
    const Xyz heart = eff_hit_point(row);
    eff_task_add(Prop{.look = dark_omen_files.model(GLOW),
                      .at = heart,
                      .life = FRAMES,
                      .scale = 5084,
                      .fade = {{0, 4096}, {8, 2048}, {37, 2048}, {45, 4096}},
                      .facing = Facing::Eye,
                      .push = -5084 / 8});
    eff_task_add(Puff{.look = dark_omen_files.sprite(SIGN),
                      .at = heart,
                      .life = FRAMES,
                      .playing = looping(8),
                      .scale = 7372,
                      .brightness = {{0, 0}, {8, FULL_TINT}, {37, FULL_TINT}, {45, 0}},
                      .push = -7372 / 4});
    eff_after(35, [=] { eff_hit_post(row); });
    eff_sound_play(170, heart);
}

}  // namespace

// The stage brightens once the last sign has gone, but is back in frame 53 however far that has got.
void eff_eskill19_start(const Cast& cast) {
    const int brightens = FRAMES + INTERVAL * (eff_mask_count(cast.targets) - 1);
    eff_stage_tint({.level = {{0, 0}, {8, 2560}, {brightens, 2560}, {brightens + 8, 0}}, .runs = 54});
    eff_fan_out(cast.targets, INTERVAL, mark);
}
