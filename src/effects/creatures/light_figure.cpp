// All goes dark, and rings of light and motes rise round the targets, or fall on one of them. A winged figure floats
// through them while they come back into view.
#include "effects/creature.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/scales.h"

enum { MOTE, RING };
EffectFiles light_figure_files("MAGIC/ROUSE", {sprites("MOTE.TIM", "MOTE.SPT"), glow_model("LIGHT_1.RSD", 100)});

namespace {

constexpr int FRAMES = 76;

// The targets come back first. The figure's own row is left alone.
void black_out(RowMask targets) {
    constexpr Ramp TARGETS = {{0, 0}, {9, 3681}, {37, 3681}, {38, 4096}, {56, 0}};
    constexpr Ramp OTHERS = {{0, 0}, {9, 3681}, {66, 3681}, {67, 4096}, {75, 0}};
    eff_stage_tint({.level = {{0, 0}, {10, 4096}, {67, 4096}, {75, 0}}});
    eff_timeline(FRAMES, [=, held = Held()](Frame frame) {
        for (int row : RowsOf{MEMBER_ROWS | ENEMY_SIDE})
            held.darken(row, row_in(targets, row) ? TARGETS(frame) : OTHERS(frame));
        // The tints that are given back are from before the hit, which may have cured what they stood for. A death that
        // is at work keeps its own.
        if (frame.at(FRAMES - 1))
            for (int row : RowsOf{targets})
                if (!btl_actor(row).flags.axis_scaled) btl_actor(row).requests.update_look = true;
    });
}

struct Pillar {
    Xyz foot;
    int facing;
    int reach = 700, motes = 4;
    bool falls = false;  // from a foot that is high up

    Prop ring() const {
        const int height = 2 * eff_scale_for(reach, 2100);
        return {.look = light_figure_files.model(RING),
                .at = foot,
                .life = 10,
                .scale = growing(eff_scale_for(reach, 1400), eff_scale_for(reach, 5600)),
                .scale_y = damped(height, -height / 8, 3840),
                .brightness = dimming(2, 8),
                .angles = {falls ? 0 : 2048, 0, 0}};
    }

    Puff mote() const {
        const int scale = rand_from(2048, 3072) / 3;
        return {.look = light_figure_files.sprite(MOTE),
                .at = foot + Xyz(rand_about(reach), falls ? rand_from(100, 233) : -rand_below(233), rand_about(reach)),
                .velocity = {0, falls ? rand_from(90, 100) : -rand_from(100, 120), 0},
                .drag = 256,
                .life = 16,
                .playing = still(0),
                .scale = scale,
                .brightness = growing(FULL_TINT, -6),
                .push = -scale / 8};
    }

    void float_through() const {
        const Xyz from = foot + Xyz(0, falls ? 512 : 0, 0);
        const int step = falls ? 60 : -80;
        const Ramp way = {{1, 0}, {15, 7 * step}, {41, 33 * step}};
        eff_timeline(42, [=, facing = facing](Frame frame) {
            if (frame.at(1)) eff_creature_show(from, facing);
            if (frame > 1) btl_actor(SPECIAL_ROW).position = from + Xyz(0, way(frame), 0);
            if (frame.at(26)) eff_creature_hide();
        });
    }
};

Pillar pillar_for(const Cast& cast, bool falls) {
    const int row = cast.first_target();
    if (eff_mask_count(cast.targets) == 1) {
        const Xyz foot = eff_hit_point(row).with_y(eff_position(row).y - (falls ? 2560 : 0));
        return {.foot = foot, .facing = eff_facing(row), .falls = falls};
    }
    return {Xyz(eff_targets_centre(cast.targets)).with_y(eff_position(cast.attacker).y), eff_facing(cast.attacker),
            1400, 5};
}

void shine(const Cast& cast, bool falls) {
    black_out(cast.targets);
    eff_timeline(61, [=, pillar = pillar_for(cast, falls), motes = Swarm<Puff>()](Frame frame) {
        if (frame.during(12, 30, 3)) eff_task_add(pillar.ring());
        for (int n = 0; frame.during(24, 38) && n < pillar.motes; n++) motes.add(pillar.mote());
        if (frame.at(28)) pillar.float_through();
        if (frame.at(60)) eff_hit_all(cast.targets);
    });
    eff_sound_play(423, eff_sound_pan_targets(cast.targets));
}

}  // namespace

void eff_magic08_start(const Cast& cast) { shine(cast, false); }
void eff_eskill05_start(const Cast& cast) { shine(cast, true); }
