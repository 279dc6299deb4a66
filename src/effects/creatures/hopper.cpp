// A round creature settles over the targets while stars circle one of them or hop away among several.
#include "effects/creatures/hopper.h"

#include "effects/creatures/visit.h"

EffectFiles hopper_files("MAGIC/HOPPER",
                         {sprites("STAR.TIM", "STAR.SPT").two_sided(), sprites("SMOKE.TIM", "SMOKE_1.SPT")});

namespace {

constexpr int STAR_LIFE = 29;

void circle(Xyz centre) {
    eff_show(STAR_LIFE, [=](Frame frame) {
        for (int n = 0; n < 8; n++) {
            const int angle = 512 * n + 85 * frame;
            eff_draw_sprite({hopper_files.sprite(HOPPER_STAR), 0, hopper_star_light(8, STAR_LIFE)(frame)},
                            {centre + eff_on_ring(angle, HOPPER_SIZE), {0, angle, 0}, HOPPER_STAR_SCALE});
        }
    });
}

struct HoppingStar {
    int angle;
    Hop hop;
    int spin = 0;

    bool run(int age) {
        eff_draw_sprite({hopper_files.sprite(HOPPER_STAR), 0, hopper_star_light(6, STAR_LIFE)(age)},
                        {hop.at, {0, angle, 0}, HOPPER_STAR_SCALE});
        hop.step();
        angle += spin;
        if (hop.at.y >= 0) {
            hop.velocity.y = -rand_from(250, 80);
            hop.pull += rand_below(50);
            spin = rand_from(16, 48) * (angle < 0 ? -1 : 1);
        }
        return age + 1 < STAR_LIFE;
    }
};

}  // namespace

void eff_magic12_start(const Cast& cast) {
    const Xyz centre = visit_point(cast.targets);
    const bool one = eff_mask_count(cast.targets) == 1;
    visit_start({.leaves = 42, .rises = 42, .is_risen = 57, .hit = 54, .frames = 60}, cast);
    eff_timeline(21, [=, stars = Swarm<HoppingStar>()](Frame frame) {
        if (frame.at(1)) eff_sound_play(415, centre);
        if (frame.at(17)) eff_sound_play(414, centre);
        if (frame.at(17) && one) circle(centre);
        for (int n = 0; frame >= 17 && !one && n < 18; n++) {
            const int angle = rand_about(2048);
            stars.add({angle, visit_hop(centre, angle)});
        }
    });
}
