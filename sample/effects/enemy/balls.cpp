// What is charged and shot: the energy balls, the volleys, the ball of lightning, the great shot and the orbs.
#include "sample/effects/enemy/stock.h"

namespace sample {
namespace {

// The two layers of the wave that bursts from the attacker, and the cone that a ball leaves behind.
void add_wave_and_cone(EffectFolder& folder, float radius, const ColourRamp& colours) {
    folder.model("HADO", MODEL_SCALE, skirt(0.15f * radius, radius, -3.6f * radius, colours, 0.75f));
    folder.model("HADO1", MODEL_SCALE, skirt(0.1f * radius, 0.55f * radius, -4.4f * radius, colours, 0.7f));
    folder.model("SOTO", MODEL_SCALE, skirt(0.6f * radius, 1.2f * radius, radius, colours, 0.5f));
}

// The four ball effects start from this set, and each then adds its own rocks and its own KOU,
// HAHEN1 and BAKU1 tables. `tail_scale` reaches only the shot ball; the wave, the cone and the
// ring stay at MODEL_SCALE whatever the caller passes.
void add_energy_ball(EffectFolder& folder, const ColourRamp& colours, int tail_scale) {
    add_wave_and_cone(folder, 260, colours);
    add_shot_ball(folder, 210, colours, tail_scale);
    folder.model("SENKOU1", MODEL_SCALE, flat_ring({.radius = 420, .inner = 300, .colours = colours}));
}

// Both volleys share this set. It already fills the KOU table, so a caller adds only its JO_A,
// HAHEN1 and other extras. `large_scale` goes to the shot ball and the dome together, so the two
// cannot be scaled apart from here.
void add_volley(EffectFolder& folder, const ColourRamp& colours, int large_scale) {
    constexpr float WAVE_LENGTH = 2667;
    // The skirt is as long as the shift that follows it, so both must keep using WAVE_LENGTH. The
    // second radius is a fifth of the first: 260 gives 52.
    const auto from_the_ball = [&](float radius, float gain) {
        return moved(skirt(radius, 0.2f * radius, WAVE_LENGTH, colours, gain), {0, -WAVE_LENGTH, 0});
    };
    folder.model("HADO", MODEL_SCALE, from_the_ball(260, 0.8f));
    // It takes the same WAVE_LENGTH as HADO, so that the thin beam and the wave around it cover
    // the same stretch.
    folder.model("HADO1", MODEL_SCALE, beam({.radius = 110, .height = WAVE_LENGTH, .colours = colours}));
    add_shot_ball(folder, 170, colours, large_scale);
    add_dome(folder, colours, large_scale);
    folder.sprites("KOU", {"ENERGY00"}, flicker(48, colours));
}

}  // namespace

void great_ball(EffectFolder& folder) {
    add_energy_ball(folder, MINT, 50);
    add_rocks(folder, "IWA", 4, {.radius = 520, .colours = STONE});
    folder.model("HIKARI", MODEL_SCALE, lying(flare(620, CYAN)));
    // `n` counts from 1, so the first ring has a radius of 140 in gold and the second one of 190
    // in mint. `n` is also the seed, which keeps their jags from matching.
    add_models(folder, "UCHI", 2,
               [](int n) { return facing_eye(electric_ring(90 + 50 * float(n), n == 1 ? GOLD : MINT, n)); });
    // KOU, HAHEN1 and KYU draw on the one page ENERGY00, so larger or more frames in one of them
    // leave less room for the other two.
    folder.sprites("KOU", {"ENERGY00"}, flicker(48, MINT));
    folder.sprites("HAHEN1", {"ENERGY00"}, fragments(DUST));
    folder.sprites("KYU", {"ENERGY00"}, flicker(24, GOLD, 1));
    folder.sprites("BAKU1", {"ENERGY03"}, fireball(LEAF, 0.5f, 40));
}

void orange_ball(EffectFolder& folder) {
    add_energy_ball(folder, AZURE, MODEL_SCALE);
    add_rocks(folder, "ISI", 4, {.radius = 190, .colours = STONE});
    add_long_table(folder, "KOU", "ENERGY00", flicker(48, FROST), 40);
    folder.sprites("HAHEN1", {"ENERGY00"}, fragments(FROST));
    folder.sprites("BAKU1", {"ENERGY02"}, fireball(FROST, 0.55f));
}

void red_ball(EffectFolder& folder) {
    add_energy_ball(folder, GOLD, 50);
    add_rocks(folder, "ISI", 4, {.radius = 80, .colours = EARTH});
    folder.sprites("KOU", {"SHAKU00"}, flicker(48, FIRE));
    folder.sprites("HAHEN1", {"SHAKU00"}, fragments(AMBER));
    folder.sprites("BAKU1", {"BAKU1"}, fireball(AMBER, 0.6f));
}

void cold_ball(EffectFolder& folder) {
    add_energy_ball(folder, ROSE, MODEL_SCALE);
    add_rocks(folder, "ISI", 4, {.radius = 80, .colours = ICE});
    folder.sprites("KOU", {"ENERGY00"}, flicker(48, MAGENTA));
    folder.sprites("HAHEN1", {"ENERGY00"}, fragments(ROSE));
    folder.sprites("BAKU1", {"ENERGY02"}, fireball(ROSE, 0.55f));
}

void dome_volley(EffectFolder& folder) {
    add_volley(folder, CYAN, MODEL_SCALE);
    folder.sprites("JO_A", sheet_strip(SPARK_STRIP, CYAN_SPARK_ROW));
    folder.sprites("HAHEN1", {"ENERGY00"}, fragments(STONE));
    folder.sprites("BAKU1", {"ENERGY02"}, fireball(AZURE, 0.6f));
}

void lasting_volley(EffectFolder& folder) {
    add_volley(folder, VENOM, 50);
    folder.sprites("JO_A", sheet_strip(STAR_STRIP, GOLD_ROW));
    folder.sprites("HAHEN1", {"ENERGY00"}, fragments(GOLD));
}

void lightning_ball(EffectFolder& folder) {
    // It makes a path for `jagged`: `along` runs from 0 at the origin to 1 at the far end, and up
    // is -y, so a length of 520 is at y = -260 halfway. The inner function must hold `length` by
    // value, since it outlives the call that made it.
    const auto upwards = [](float length) { return [=](float along) { return Triple{0, -length * along, 0}; }; };
    folder.model("ELEC1", MODEL_SCALE, electric_ring(800, LIGHTNING));
    add_models(folder, "HOUDEN", 4, [&](int n) {
        return wheel_of(2, [&](int arc) {
            // The seed grows by two with `n` and by one with `arc`, so no two of the eight arcs
            // have the same jags. The tilt opens with `n`, from 45 degrees at 1 to 75 at 4.
            return turned(jagged(upwards(520), 60, 22, VIOLET, 2 * n + arc), {0, 0, 35 + 10 * n});
        });
    });
    // The names run from E3 to E9, and the number doubles as the seed, so the seven bolts differ
    // in their jags. Bolt and glow are both 2667 long and must be changed together, or one would
    // stick out of the other.
    for (int n = 3; n <= 9; n++) {
        folder.model("E" + std::to_string(n), MODEL_SCALE,
                     jagged(upwards(2667), 110, 45, LIGHTNING, n) +
                         beam({.radius = 130, .height = 2667, .colours = VIOLET, .gain = 0.6f}));
    }
    add_shot_ball(folder, 190, VIOLET, 50);
    folder.sprites("HIKARI1", {"HO_DEN02"}, flicker(48, LIGHTNING));
    folder.sprites("BAKU1", {"HO_DEN03"}, arcs({.texels = 56, .frames = 8, .colours = LIGHTNING, .gain = 0.8f}));
}

void great_shot(EffectFolder& folder) {
    folder.model("SENKOU2", MODEL_SCALE, flat_ring({.radius = 450, .inner = 340, .colours = CYAN}));
    folder.model("HIKARI", MODEL_SCALE, lying(flare(560, FROST, 1.2f)));
    folder.model("HIKARI1", MODEL_SCALE, flare(300, CYAN, 1.2f));
    folder.model("LINE", MODEL_SCALE, moved(beam({.radius = 7, .height = 420, .colours = FROST}), {0, 420, 0}));
    // Each bullet is a head, a core and a tail, and flies along +z.
    add_models(folder, "GAN", 6, [](int n) {
        // Models 1 to 3 make up the amber bullet and 4 to 6 the cyan one.
        const ColourRamp& colours = n <= 3 ? AMBER : CYAN;
        // The remainder by 3 picks the part: 1 is the head, 2 the core and 0 the tail. Heads
        // return here, so the beam below has only two cases to tell apart: 45 by 500 for a core (2
        // and 5), 100 by 260 for a tail (3 and 6).
        if (n % 3 == 1) return ball({.radius = 90, .height = 320, .colours = colours, .gain = 1.5f, .sides = 6});
        return facing_eye(
            beam({.radius = n % 3 ? 45.0f : 100.0f, .height = n % 3 ? 500.0f : 260.0f, .colours = colours}));
    });
    add_shot_ball(folder, 170, CYAN, 50);
    add_wave_and_cone(folder, 190, AZURE);
    // The first entry spells out std::pair because the type of the list is deduced from it; bare
    // braces alone would not compile. Each name serves both as the table and as its page.
    for (const auto& [name, colours] : {std::pair("KEMU1", MIST), {"KEMU2", DUST}})
        add_long_table(folder, name, name, smoke({.texels = 48, .frames = 12, .colours = colours, .gain = 0.6f}), 24);
    folder.sprites("BAKU1", {"BAKU1"}, fireball(FIRE, 0.55f, 32));
    // The fireball above is painted in FIRE; this row gives the same page a second set of colours,
    // so that its texels can also be shown as dust.
    folder.page("BAKU1").palette_row(1, DUST);
    folder.sprites("KOU", {"KOU"}, flicker(64, FROST, 1));
}

void orb_barrage(EffectFolder& folder) {
    folder.sprites("AWA_1", {"AWA_1"}, bubble({.texels = 64, .colours = MINT}));
    folder.sprites("EXP_1", {"EXP_1"}, blast({.texels = 36, .frames = 16, .colours = LEAF, .gain = 0.4f}));
    folder.sprites(
        "LINE_1", {"LINE_1"},
        streak({.texels = 24, .height = 160, .colours = MINT, .anchor = Anchor::Top, .gain = 1.0f, .turn = 0.5f}));
    folder.sprites("TAMA_1", {"TAMA_1"}, glow({.texels = 56, .colours = MINT, .gain = 0.9f}));
    // The three models have scales of their own, 150 and 75, in place of MODEL_SCALE, so their
    // radii do not compare directly with those of the other effects.
    folder.model("FLASH_1", 150, flare(480, MINT, 1.2f));
    folder.model("RING_1", 75, facing_eye(flat_ring({.radius = 300, .inner = 220, .colours = MINT})));
    folder.model("W_BALL", 75, ball({.radius = 420, .colours = LEAF, .gain = 1.1f}));
}

}  // namespace sample
