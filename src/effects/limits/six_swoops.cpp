// The attacker swoops six times. After each blow a dome rises round the victim, turns into a column and shoots up in a
// magenta flash.
#include "effects/common/hit_marks.h"
#include "effects/kit/aim.h"
#include "effects/kit/flash.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/limits/shared/blast_shapes.h"
#include "effects/limits/shared/strike_run.h"

enum { BLAST, DUST };
EffectFiles six_swoops_files("LIMIT3/LB32", {mixed_model("EXPLO_1.RSD", 400), sheet_sprites(1, "JO_A.SPT")},
                             {{48, 346, 250}});

namespace {

EffectFiles& files = six_swoops_files;

void blast(Xyz at) {
    constexpr Ramp SHAPE = {{-1, 0}, {4, 4096}};
    // Until frame 10 the width stays at 2000 while the height doubles. Then the column closes to
    // nothing by frame 15 while it still climbs to 5000.
    constexpr Ramp WIDTH = {{10, 2000}, {15, 0}}, HEIGHT = {{5, 2000}, {10, 4000}, {15, 5000}};
    eff_show(15, [=](Frame frame) {
        eff_blast_morph(files.model(BLAST), SHAPE(frame));
        eff_draw_model({files.model(BLAST)}, {.at = at, .scale = {WIDTH(frame), HEIGHT(frame), WIDTH(frame)}});
        if (frame.during(0, 9))
            eff_task_add(Puff{.look = files.sprite(DUST),
                              .at = at + rand_on_ring(1500, -rand_below(1000)),
                              .velocity = {0, -400, 0},
                              .scale = 16384});
    });
    // Red and blue rise together to 120 by frame 5 with green at 0. Red is gone by frame 10 but
    // blue holds until then, so the magenta goes out through blue.
    eff_flash(15, {{0, 0}, {5, 120}, {10, 0}}, 0, {{0, 0}, {5, 120}, {10, 120}, {15, 0}});
}

void land(const Blow& blow) {
    eff_hitmark_at_actor(blow.victim, 35, 4096);
    eff_sound_play(346, btl_actor_pan(blow.attacker));
    // The capture copies the blow, since the reference may be dead five frames later. The victim's
    // position is read only inside, so the blast stands where the victim is by then.
    eff_after(5, [=] {
        blast(eff_position(blow.victim).on_floor());
        eff_sound_play(250, btl_actor_pan(blow.attacker));
    });
}

}  // namespace

void eff_limit32_start(const Cast& cast) {
    const Held held;
    const Xyz start = held.actor(cast.attacker, HOLD_PLACE | HOLD_ANGLES).position;
    // 240 frames cover the last swoop: placed at 70 + 5 * 28 = 210, hit at 220, with its blast
    // from 225 for 15 frames. The capture keeps a copy of `held` for as long.
    eff_timeline(240, [held, cast](Frame frame) {
        if (frame.at(54)) eff_sound_play(48, btl_actor_pan(cast.attacker));
    });

    std::vector<Strike> swoops;
    // Placings fall at 70, 98, 126, 154, 182 and 210, and each hit ten frames after its own.
    for (int frame : frames_apart(70, 28, 6)) swoops.push_back({frame, frame + 10});
    const auto take_aim = [=](const Blow& blow) {
        // It aims from the place read before the first swoop. The attacker's present position
        // would be beside the last victim, and would turn each swoop by where the one before had
        // ended.
        eff_appear_at_victim(blow, Aim{start, eff_position(blow.victim)}.facing(), 3500);
    };
    eff_strike_run(cast.attacker, swoops, take_aim, land);
}
