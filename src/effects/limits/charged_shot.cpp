// A ball of two layers grows on the weapon, and debris bursts from the target.
#include "effects/kit/kit.h"
#include "effects/limits/shared/charge_up.h"

// Indices into the file list. Ball and halo are one model, loaded once as solid and once as
// glowing.
enum { BALL, HALO, TILES };
EffectFiles charged_shot_files("LIMIT/LB07", {solid_model("Q07.RSD"), glow_model("Q07.RSD"), picture("LB07.TIM")});

namespace {

EffectFiles& files = charged_shot_files;

// The tiles come in three sizes, and the debris lies to the right of the flecks.
Puff tile(bool debris) {
    // Each top is the sum of the sides before it: 0, 32, 32 + 24. Kind 1 as debris is thus a
    // square of 24 at u = 128 + 24 = 152, v = 32.
    constexpr int SIDES[] = {32, 24, 16}, TOPS[] = {0, 32, 56};
    const int kind = rand_below(3), side = SIDES[kind];
    const TextureCell cell = {.x = -side / 2,
                              .y = -side / 2,
                              .u = debris ? 128 + side : 128,
                              .v = TOPS[kind],
                              .width = side,
                              .height = side,
                              .palette = debris ? 0x7848 : 0x7808};
    return {.look = strip(files.texture(TILES), cell), .playing = still(0)};
}

Puff fleck() {
    Puff puff = tile(false);
    puff.push = -2000;
    return puff;
}

// Back towards the attacker.
Puff flung(Puff puff, int row, int facing, int speed) {
    puff.at = eff_hit_point(row);
    // The heading is spread over half a turn, from a quarter to three quarters away from `facing`.
    puff.velocity = eff_turned({0, 0, -speed}, {rand_about(1024), facing + rand_from(1024, 2048), 0});
    puff.life = 22;
    puff.scale = rand_from(2048, 6144);
    // 14 and 8 add up to the life of 22.
    puff.brightness = dimming(14, 8);
    return puff;
}

void burst(int attacker, int row) {
    // The swarm's task shares its state, so the pieces go on after this local has gone.
    const Swarm<Splinter> pieces;
    for (int n = 0; n < 50; n++) {
        Puff debris = flung(tile(true), row, eff_facing(attacker), rand_from(100, 200));
        debris.gravity.y = 10;
        debris.angles = rand_angles();
        // 125 outweighs the random part, so a piece never stops turning on an axis.
        debris.spin = Xyz(125, 125, 125) + rand_in_box(75);
        pieces.add({debris});
    }
    for (int n = 0; n < 30; n++) pieces.add({flung(tile(false), row, eff_facing(attacker), rand_from(500, 300))});
}

}  // namespace

void eff_limit07_start(const Cast& cast) {
    // `fleck` is passed as a function, so each call of it makes another random fleck. The burst
    // captures the cast by value because it may run after this function has returned.
    eff_charge_up(cast, {files.model(BALL), files.model(HALO), {0, 0, -180}, {{0, 512}, {22, 4096}}, fleck},
                  [=](int row) { burst(cast.attacker, row); });
}
