// The attacker crackles ever more, until arcs and wedges of light leap from it to the targets, which shake.
#include "effects/kit/aim.h"
#include "effects/kit/axial.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/limits/shared/light_blade.h"
#include "effects/limits/shared/wink.h"

// The values index the list below: four sprites, then two models.
enum { YOUNG_ARC, OLD_ARC, CRACKLE, FLASH, PULSE, GLOW };
EffectFiles discharge_files("LIMIT2/LB65", {sprites("ELEC_1.TIM", "ELEC_1.SPT"), sprites("ELEC_2.TIM", "ELEC_2.SPT"),
                                            sprites("ELEC_3.TIM", "ELEC_3.SPT"), sprites("HIT_1.TIM", "HIT_1.SPT"),
                                            glow_model("POWER_1.RSD", 100), glow_model("LB65_1.RSD", 100)});

namespace {

EffectFiles& files = discharge_files;
constexpr Xyz SPREAD = {3456, 1440, 2304};

// Ever more often, up to two a frame, and then less again.
int crackles_in(Frame frame) {
    // This test must come first, as its frames also lie within 25 to 64 below. The other windows
    // give 1 or 0: every third frame, then every second, then each one.
    if (frame.during(38, 62)) return 2;
    return frame.during(1, 15, 3) || frame.during(17, 79, 2) || frame.during(25, 64);
}

void crackle(int attacker, int count) {
    const int size = eff_size(attacker);
    for (int n = 0; n < count; n++) {
        // Sizes follow the attacker's: at a size of 430 the scale is the random number itself,
        // from 1280 to about 4864.
        const int scale = size * rand_from(1280, 3584) / 430;
        eff_task_add(Puff{.look = files.sprite(CRACKLE),
                          .at = eff_hit_point(attacker) + rand_in_box(size),
                          .life = 4,
                          .scale = scale,
                          .brightness = rand_from(80, 64),
                          .push = -scale / 2,
                          .mirror = rand_below(2) ? MIRROR_X : 0});
    }
    // Halving a count of 1 gives 0, so flashes come only in the frames with two crackles.
    for (int n = 0; n < count / 2; n++) {
        const int scale = size * rand_from(1280, 3072) / 350;
        eff_task_add(Puff{.look = files.sprite(FLASH),
                          .at = eff_hit_point(attacker) + rand_in_box(size + 144),
                          .life = 8,
                          .scale = scale,
                          .brightness = rand_from(64, 80),
                          .push = -scale / 4});
    }
}

void pulse(int attacker) {
    // Each step is two thirds of the last, so the scale nears three times the first one. For a
    // size of 900 it grows by 4096, then 2730, towards 12288.
    const Ramp growth = damped(0, eff_size(attacker) * PSX_ONE / 900, PSX_ONE * 2 / 3);
    eff_show(9, [=, at = eff_hit_point(attacker)](Frame frame) {
        const int scale = growth(frame);
        eff_draw_model({files.model(PULSE), Fade{fading_out(4, 4)(frame)}}, eff_point_matrix(at, scale, -scale / 4));
    });
}

// The sprites hang down from their place, 192 texels long.
void send_arc(Aim aim) {
    // The factor 8/3 equals 4096 / (192 * 8), so a distance of 1536 gives a scale of 4096.
    const int width = rand_from(3584, 4608) * 3 / 2, length = eff_length((aim.to - aim.from).on_floor()) * 8 / 3;
    eff_show(9, [=](Frame frame) {
        const bool young = frame < 4;
        // The young arc shows its pictures 0 to 3, then the old one starts again from its own
        // picture 0.
        eff_draw_sprite({files.sprite(young ? YOUNG_ARC : OLD_ARC), young ? frame : frame - 4},
                        {.scale = {width, length, width}, .in = eff_axial_space(aim.from, aim.to - aim.from)});
    });
}

// It reaches a third beyond its aim, and its tip corkscrews.
LightBlade wedge(Aim aim) {
    // Four thirds of the way from the source to the aim.
    const Xyz tip = aim.at(4, 3);
    const int life = rand_from(10, 8);
    LightBlade blade = {.root = aim.from,
                        .tip = tip,
                        .across = eff_any_right_angle_to(tip),
                        .width = 8,
                        .widening = (480 + 2 * rand_below(420)) / life,
                        .last_frame = life,
                        .move = [step = rand_from(16, 32)](LightBlade& own) {
                            // Each frame pushes the tip along `across` and then twists `across`
                            // about the blade, so the next push goes another way. The axis is
                            // taken before the tip moves.
                            const Xyz axis = own.tip - own.root;
                            own.tip += own.across.scaled(step);
                            own.twist(rand_from(24, 50), axis);
                        }};
    blade.twist(rand_angle(), tip);
    return blade;
}

void glow(Xyz at) { eff_wink(files.model(GLOW), at, rand_from(512, 4096) * 7372 / PSX_ONE); }

// The target stays aside until the program's end.
void shake(const Held& held, int row) {
    eff_show(19, [=, phase = rand_below(2)](Frame frame) {
        // The offset is always counted from the held place, so the shaking does not add up to a
        // drift. The random phase puts targets out of step with each other.
        held.actor(row, HOLD_PLACE).position.x = int16_t(held.place(row).x + ((frame + phase) % 2 ? 32 : -32));
    });
}

}  // namespace

void eff_limit65_start(const Cast& cast) {
    const int attacker = cast.attacker;
    const Xyz centre = Xyz(eff_targets_centre(cast.targets)).with_y(-864);
    // The tint is back at 0 on frame 80, the last of the timeline below.
    eff_stage_tint({.level = {{0, 0}, {8, 2560}, {72, 2560}, {80, 0}}});
    eff_timeline(81, [=, held = Held()](Frame frame) {
        const Xyz source = eff_hit_point(attacker);
        crackle(attacker, crackles_in(frame));
        if (frame.at(6, 65)) eff_sound_play_on(1, frame.at(6) ? 387 : 0, eff_sound_pan_at(source));
        if (frame.at(38)) eff_sound_play_on(2, 374);
        if (frame.during(39, 55, 4)) pulse(attacker);
        if (frame.during(40, 55)) {
            // Arc and wedge each pick their own point in a box round the middle of all targets,
            // not one target each.
            send_arc({source, centre + rand_in_box(SPREAD)});
            eff_task_add(wedge({source, centre + rand_in_box(SPREAD)}));
        }
        for (int n = 0; frame.during(42, 60) && n < 2; n++) glow(centre + rand_in_box({SPREAD.x, SPREAD.y, SPREAD.x}));
        // The 19 frames of shaking cover 42 to 60, the same stretch as the glows. The hit follows
        // at 75.
        if (frame.at(42)) eff_fan_out(cast.targets, 0, [=](int row) { shake(held, row); });
        if (frame.at(75)) eff_hit_all(cast.targets);
    });
}
