// Rings of sound swarm round each target, thickest at its middle.
#include "effects/kit/kit.h"

enum { ECHO };
EffectFiles echo_swarm_files("ITEM/ECHO", {sprites("ECHO.TIM", "SMOKE.SPT")});

namespace {

int mostly_small(int reach) { return (reach - eff_sin(rand_below(1024), reach)) * rand_sign(); }

struct Echo {
    Placement place;

    bool run(int age) const {
        const SpriteLook look = echo_swarm_files.sprite(ECHO);
        eff_draw_sprite({look, age}, place);
        return age + 1 < look.frames();
    }
};

void surround(int row) {
    const Xyz heart = eff_hit_point(row);
    const int reach = eff_size(row) * 3 / 2;
    eff_timeline(16, [=, echoes = Swarm<Echo>()](Frame frame) {
        if (frame.at(15)) return eff_hit_post(row);
        for (int n = 0; n < 7; n++) {
            echoes.add({{.at = heart,
                         .scale = rand_from(8192, 4096),
                         .facing = Facing::Eye,
                         .push = -eff_size(row),
                         .nudge = {mostly_small(reach), mostly_small(reach), 0}}});
        }
    });
    eff_sound_play(308, heart);
}

}  // namespace

void eff_echo_start(const Cast& cast) { eff_fan_out(cast.targets, 0, surround); }
