// A pillar of fire roars up round the target: eight models that take turns, each with two textures.
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

namespace {

constexpr int MODELS = 8;

FolderEntry pillar(const char* name, const char* second_texture) {
    return glow_model(name).two_sided().with_second_texture(second_texture);
}

}  // namespace

EffectFiles fire_pillar_files("MAGIC/FIRE2", {pillar("1.RSD", "PILLAR_C.TIM"), pillar("2.RSD", "PILLAR_C.TIM"),
                                              pillar("3.RSD", "PILLAR_C.TIM"), pillar("4.RSD", "PILLAR_C.TIM"),
                                              pillar("5.RSD", "PILLAR_D.TIM"), pillar("6.RSD", "PILLAR_D.TIM"),
                                              pillar("7.RSD", "PILLAR_D.TIM"), pillar("8.RSD", "PILLAR_D.TIM")});

void eff_magic28_start(const Cast& cast) {
    constexpr Ramp BRIGHTNESS = {{0, 14}, {7, 112}, {8, FULL_TINT}, {15, FULL_TINT}, {23, 16}};
    // The pillars share it, so with more of them the fire flickers faster.
    const auto turns = std::make_shared<int>();
    eff_fan_out(cast.targets, 0, [=](int row) {
        const Placement place = {.at = eff_hit_point(row).on_floor(),
                                 .angles = {1024, 1024, 1024},
                                 .scale = eff_capped_scale(eff_actor_scaled_size(row))};
        eff_show(24, [=](Frame frame) {
            eff_draw_model({.model = fire_pillar_files.model((*turns)++ % MODELS),
                            .light = Brightness{BRIGHTNESS(frame)},
                            .second_texture = frame.during(8, 15)},
                           place);
        });
        eff_hit_post(row);
    });
    eff_sound_play(10, eff_sound_pan_targets(cast.targets));
}
