// A line of explosions runs from the attacker to the targets, and ends in a blast. Then the floor there heaves and
// shatters.
#include "effects/kit/flash.h"
#include "effects/kit/kit.h"
#include "effects/kit/shake.h"
#include "effects/limits/heaving_ground/mound.h"
#include "effects/limits/shared/bouncing_chip.h"

// EXPLOSION, SMOKE and ROCK cut their frames from the same picture by different sprite lists.
enum { BLAST, RING, EXPLOSION, SMOKE, ROCK };
EffectFiles heaving_ground_files("LIMIT2/LB51",
                                 {glow_model("BAKUHA.RSD", 100), glow_model("RING.RSD", 100),
                                  sprites("LB5100.TIM", "B_EXPLD.SPT"), sprites("LB5100.TIM", "SMOKE_1.SPT"),
                                  sprites("LB5100.TIM", "IWA.SPT")});

namespace {

EffectFiles& files = heaving_ground_files;

void run_fuse(Xyz from, Xyz to) {
    // The jolts weaken from -60 to -10 over the six runs.
    eff_shake({.runs = 6, .amplitude = growing(-60, 10), .what = Shaken::Focus});
    eff_show(10, [=](Frame frame) {
        // The first explosion is already a tenth of the way out, and the tenth lands at the
        // targets. The division comes first, so it may stop up to 9 units short on an axis: 1234
        // gives 1230.
        const Xyz at = from + (to - from) / 10 * (frame + 1);
        for (int entry : {EXPLOSION, SMOKE}) eff_task_add(Puff{.look = files.sprite(entry), .at = at, .scale = 8192});
        eff_task_add(bouncing_chip(files.sprite(ROCK), at.on_floor(), rand_on_ring(100, -rand_from(100, 200))));
    });
}

// Ring and blast grow at the same rate from one spot just above the floor. The flash has two
// steps, 128 and 64.
void blast(Xyz at) {
    for (int entry : {RING, BLAST})
        eff_task_add(Prop{.look = files.model(entry),
                          .at = at.with_y(-10),
                          .life = 15,
                          .scale = growing(0, 1000),
                          .fade = fading_out(0, 16)});
    eff_flash(2, growing(128, -64));
    eff_shake({.runs = 40, .amplitude = -32, .what = Shaken::Focus});
    eff_sound_play(250);
}

}  // namespace

void eff_limit51_start(const Cast& cast) {
    const Xyz origin = {0, 0, eff_targets_centre(cast.targets).z};  // always on the field's middle line
    // The attacker's hit point is read at the start, so the line begins there even if he has moved
    // by frame 32.
    eff_timeline(112, [=, heart = eff_hit_point(cast.attacker)](Frame frame) {
        if (frame.at(32)) {
            run_fuse(heart, origin);
            eff_sound_play(373, btl_actor_pan(cast.attacker));
        }
        // The fuse takes frames 32 to 41, so the blast comes right after its last explosion. A
        // longer fuse needs a later blast.
        if (frame.at(42)) blast(origin);
        if (frame.at(56)) eff_heave_ground(origin, cast.targets, files.sprite(SMOKE));
    });
}
