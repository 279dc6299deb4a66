// An emblem and its ghost swell on the weapon, turning against each other, and glints are blown out of each target.
#include "effects/kit/kit.h"
#include "effects/limits/shared/charge_up.h"

// The first two are the same model loaded twice, once solid and once glowing.
enum { EMBLEM, GHOST, GLINTS };
EffectFiles swelling_emblem_files("LIMIT/LB09", {solid_model("LB09.RSD", 200), glow_model("LB09.RSD", 200),
                                                 sprites("M_BREAK.TIM", "M_BRAKE.SPT")});

namespace {

EffectFiles& files = swelling_emblem_files;

// Picks one of three pictures and stays with it. The charge-up is handed this function too, so
// what only the blast needs is set in blown_out().
Puff glint() { return {.look = files.sprite(GLINTS), .playing = still(rand_below(3))}; }

Splinter blown_out(int attacker, int row) {
    Puff puff = glint();
    puff.at = eff_hit_point(row);
    // The speed is laid out along -z and then turned by the attacker's facing, with some scatter
    // up, down and sideways, so the spray depends on how the attacker stands.
    puff.velocity =
        eff_turned({0, 0, -rand_from(300, 500)}, {rand_about(512), eff_facing(attacker) + rand_about(512), 0});
    puff.drag = 256;
    puff.life = 15;
    puff.scale = rand_from(2048, 2048);
    // Five bright frames and ten of dimming make up the life of 15; change them together.
    puff.brightness = dimming(5, 10);
    return {puff};
}

void burst(int attacker, int row) {
    eff_show(3, [=, glints = Swarm<Splinter>()](Frame) {
        // Twenty in each of the three frames, 60 for each target.
        for (int n = 0; n < 20; n++) glints.add(blown_out(attacker, row));
    });
}

}  // namespace

void eff_limit09_start(const Cast& cast) {
    eff_charge_up(cast, {files.model(EMBLEM), files.model(GHOST), {}, {{0, 64}, {22, 512}}, glint},
                  [=](int row) { burst(cast.attacker, row); });
}
