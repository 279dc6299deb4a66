// The beams: those that search, the fan, the flat ones and the great laser.
#include "sample/effects/enemy/stock.h"

namespace sample {
namespace {

// The two effects with searching beams share this and differ in colours and `gain`. `gain`
// brightens only the beams; the flare and the two sprite tables have fixed strengths.
void add_searchlights(EffectFolder& folder, const ColourRamp& colours, float gain) {
    constexpr float LENGTH = 2133;
    const auto widening = [](Triple at) {
        // A beam runs from y = 0 to y = -LENGTH, so the factor grows from 0.3 at the source to 1
        // at the far end, and the radius from 39 to 130. Only x and z are scaled, so the length
        // stays. On the +y side the factor would shrink and then turn negative.
        return at * Triple{0.3f - 0.7f * at.y / LENGTH, 1, 0.3f - 0.7f * at.y / LENGTH};
    };
    const Form wide = reshaped(beam({.radius = 130, .height = LENGTH, .colours = colours, .gain = gain}), widening);
    folder.model("SARCHI", MODEL_SCALE, wide);
    // The narrow beam is made from the finished wide one, so it keeps the same length and flare at
    // 0.4 of the width: 52 at the far end.
    folder.model("SARCHI1", MODEL_SCALE, stretched(wide, {0.4f, 1, 0.4f}));
    folder.model("HIKARI", MODEL_SCALE, lying(flare(620, colours, 1.2f)));
    folder.sprites("HIT11", {"HIT1"}, star({.texels = 32, .frames = 4, .colours = colours}));
    folder.sprites("BAKU11", {"BAKU1"}, ring({.texels = 32, .frames = 4, .colours = colours, .gain = 0.7f}));
}

// So many of its 80 triangles, from the bottom up.
Form stone_shell(int triangles) {
    // Six points from pole to pole, 36 degrees apart, turned in ten sides, give two caps of 10
    // triangles and three bands of 20, which makes the 80.
    std::vector<OutlinePoint> outline;
    // The poles get a radius of exactly 0, because the sine of half a turn is not quite 0 in
    // floating point.
    for (int ring = 0; ring <= 5; ring++)
        outline.push_back({ring % 5 ? 300 * std::sin(FULL_TURN * float(ring) / 10) : 0,
                           -300 * std::cos(FULL_TURN * float(ring) / 10)});
    Form shell = from_both_sides(faceted(lathe(outline, {.sides = 10}), STONE, 1.15f));
    auto& all = shell.mesh.groups[0].triangles;
    // The outline starts at the top, y = -300, so the lowest triangles come last and the front of
    // the list is dropped: for 7, the first 73 go. The limit keeps a count above the size from
    // reaching back before the start of the list.
    all.erase(all.begin(), all.end() - std::min<ptrdiff_t>(triangles, std::ssize(all)));
    return shell;
}

// Flat on the floor, from the origin along -x.
Form flat_strip(const ColourRamp& colours) {
    // One brightness for each of the seven points that six steps across produce. The 6 in
    // `surface`, the 6 in the look-up and the length of this table have to change together.
    constexpr float ACROSS[] = {0, 0.4f, 0.7f, 1, 0.7f, 0.4f, 0};
    return surface(12, 6, colours, [&](float u, float v) {
        // The strip opens from 0.35 of its width to the whole within the first 13 hundredths of
        // its length. Twelve steps meet the six waves exactly at crest and trough, so the factor
        // alternates between 1.15 and 0.85; with six steps only crests would be met and the ripple
        // would vanish.
        const float width = 650 * std::min(0.35f + 5 * u, 1.0f) * (1 + 0.15f * std::cos(6 * FULL_TURN * u));
        // `2 * v - 1` runs from -1 to 1, so `width` is the half width. Only the last row, where
        // `u` is 1, is dimmed to 0.4.
        return SurfacePoint{{-1525 * u, 0, width * (2 * v - 1)}, ACROSS[std::lround(6 * v)] * (u < 1 ? 1 : 0.4f)};
    });
}

}  // namespace

void stone_beams(EffectFolder& folder) {
    add_searchlights(folder, GOLD, 1.4f);
    // It is static so that the function below can index it without capturing it. Stages count from
    // 1, hence the `stage - 1`, and the last one is the whole shell.
    static constexpr int TRIANGLES[] = {7, 14, 21, 33, 53, 65, 71, 80};
    add_models(folder, "KO", 8, [](int stage) { return stone_shell(TRIANGLES[stage - 1]); });
    for (int n = 1; n <= 3; n++)
        folder.sprites("HIKARI" + std::to_string(n), {"HIKARI1"},
                       star({.texels = 32, .frames = 8, .colours = GOLD, .count = 2 + 2 * n}));
    folder.sprites("JO_A", sheet_strip(STAR_STRIP, GOLD_ROW));
    folder.page("ISI1").paint({0, 0}, mottled_stone(64));
}

void changing_beams(EffectFolder& folder) {
    add_searchlights(folder, LEAF, 0.9f);
    folder.sprites("TODO_1", {"TODO_1"}, smoke({.texels = 32, .frames = 8, .colours = VENOM, .gain = 0.45f}));
}

void spread_beam(EffectFolder& folder) {
    add_models(folder, "GEKI", 4, [](int n) {
        return turned(burr(9, {.radius = 110, .height = 800, .colours = BRASS, .seed = n}), {40 * n, 70 * n, 0});
    });
    folder.sprites("HIKARI1", {"KAKU01"}, flicker(72, AMBER));
    folder.sprites("HAN", {"KAKU00"},
                   spark({.texels = 80, .height = 128, .frames = 3, .colours = AMBER, .steady = true, .count = 17}));
    folder.sprites("HIT1", {"KAKU00"}, spark({.texels = 40, .frames = 8, .colours = GOLD}));
    // `vigour` narrows the bright core as well as dimming it, while the wider glow around it only
    // dims, so a weak frame looks thin as well as faint.
    const Art laser = {
        {.texels = 250, .height = 24, .frames = 8, .colours = GOLD, .anchor = Anchor::Left},
        [](const Texel& t) { return t.vigour * (falloff(t.y, 0.2f * t.vigour) + 0.4f * falloff(t.y, 0.5f)); }};
    folder.sprites("REZA1", {"KAKU02"}, laser);
    add_hanging_bolts(folder, "BIMU1", "KAKU03",
                      {.texels = 24, .height = 167, .frames = 17, .colours = EMBER, .gain = 0.8f}, 12);
    add_hanging_bolts(folder, "BIMU2", "KAKU03",
                      {.texels = 24, .height = 167, .frames = 9, .colours = AMBER, .gain = 0.7f, .seed = 1}, 5);
}

void flat_beam(EffectFolder& folder) {
    folder.sprites("AWA_1", {"AWA_1"}, bubble({.texels = 56, .colours = FROST}));
    folder.sprites("HIT_1", {"HIT_1"}, spark({.texels = 56, .frames = 16, .gain = 0.6f}));
    for (const auto& [number, colours] : {std::pair("1", AZURE), {"2", AMBER}}) {
        // `number` is a plain character pointer, so the name needs a std::string on the left
        // before anything can be added to it.
        folder.model(std::string("BEAM") + number, MODEL_SCALE, flat_strip(colours));
        folder.model(
            std::string("ENERGY") + number, 50,
            flare(650, colours, 1.2f) + facing_eye(flat_ring({.radius = 520, .colours = colours, .gain = 0.6f})));
    }
}

void charged_laser(EffectFolder& folder) {
    // A thin amber beam lies inside a blood-red one at 0.4 of its radius, such as 52 within 130.
    const auto ray = [](float radius, float length) {
        return beam({.radius = radius, .height = length, .colours = BLOOD}) +
               beam({.radius = 0.4f * radius, .height = length, .colours = AMBER});
    };
    folder.model("LEZER_1", 50, ray(130, 1700));
    folder.model("LEZER_2", MODEL_SCALE,
                 ray(230, 1399) + jagged(
                                      [](float along) {
                                          // The bolt has to cover the same 1399 as the ray it is
                                          // joined to.
                                          return Triple{0, -1399 * along, 0};
                                      },
                                      170, 22, ROSE, 3));
    folder.model("LIGHT_1", MODEL_SCALE, flare(1000, EMBER, 1.3f));
    folder.model("SENKOU", 50, flat_ring({.radius = 330, .inner = 260, .colours = EMBER}));
    folder.sprites("HIKARI1", {"SMOKE3"}, star({.texels = 32, .colours = AMBER}));
    // Table and page names cross over here: the table SMOKE2 draws on the page SMOKE3, while the
    // page SMOKE2 holds the table SMOKE1B.
    folder.sprites("SMOKE2", {"SMOKE3"}, smoke({.texels = 32, .frames = 8, .colours = DUST, .gain = 0.7f}));
    folder.sprites("PLAZMA_1", {"PLAZMA_1"},
                   bolt({.texels = 24, .height = 64, .frames = 8, .colours = VIOLET, .anchor = Anchor::Top}));
    folder.sprites("PLAZMA_2", {"PLAZMA_2"}, arcs({.texels = 32, .frames = 8, .colours = MAGENTA}));
    folder.sprites("SMOKE1", {"SMOKE1"},
                   flame({.texels = 32, .height = 48, .frames = 2, .colours = FIRE, .steady = true}));
    folder.sprites("SMOKE1B", {"SMOKE2"}, blast({.texels = 40, .frames = 4, .colours = EMBER, .gain = 0.7f}));
}

}  // namespace sample
