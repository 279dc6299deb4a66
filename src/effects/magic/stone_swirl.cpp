// A whirlwind rises round the target, a stone closes over it, and a ring of dust spreads at the hit.
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

// Raises a whirlwind, a stone and a ring of dust for each target on a timeline of 25 frames. The
// timeline draws the whirlwind itself, so that ends with it, while the stone and the dust are
// tasks that run on. Sizes follow the target through one scaling helper.
enum { WHIRLWIND, STONE, STONE_FADING, DUST };
EffectFiles stone_swirl_files("MAGIC/BREAK", {glow_model("WHIRL.RSD", 500), solid_model("CAIRN.RSD", 500),
                                              glow_model("CAIRN.RSD", 500), glow_model("DUST.RSD", 100)});

namespace {

EffectFiles& files = stone_swirl_files;

// The angle is held by a shared pointer, so it outlives the start function and goes when the last
// timeline does. With three targets it moves by 576 a frame, and one whirlwind is drawn 192 away
// from the next.
void enclose(int row, const std::shared_ptr<int>& turn) {
    const Xyz ground = eff_hit_point(row).on_floor();
    const auto sized = [size = eff_actor_scaled_size(row) / 2](int scale) { return eff_capped_scale(scale, size); };
    const Prop stone = {.look = files.model(STONE),
                        .fading = files.model(STONE_FADING),
                        .at = ground,
                        .life = 30,
                        .scale = sized(768),
                        .fade = {{0, 4096}, {5, 0}, {20, 0}, {30, 4096}}};
    const Prop dust = {.look = files.model(DUST),
                       .at = ground,
                       .life = 20,
                       .scale = {{0, sized(1024)}, {20, sized(5376)}},
                       .scale_y = PSX_ONE,
                       .fade = fading_out(0, 20)};
    eff_timeline(25, [=](Frame frame) {
        // Width grows from 256 and height from 0. In the last frame, 24, they reach 1070 and 860,
        // before they are fitted to the target.
        const int across = sized(256 + 848 * frame / 25);
        eff_draw_model({files.model(WHIRLWIND), Brightness{dimming(15, 10)(frame)}},
                       {ground, {0, *turn, 0}, {across, sized(896 * frame / 25), across}});
        *turn -= 192;
        if (frame.at(15)) eff_task_add(stone);
        // The stone came in at 15 and has faded in fully at age 5, so the hit falls when it is
        // solid.
        if (frame.at(20)) {
            eff_task_add(dust);
            eff_hit_post(row);
        }
    });
}

}  // namespace

void eff_break_start(const Cast& cast) {
    // The whirlwinds share their angle, so more of them turn faster.
    eff_fan_out(cast.targets, 0, [turn = std::make_shared<int>()](int row) { enclose(row, turn); });
    eff_sound_play(85, eff_sound_pan_targets(cast.targets));
}
