// The attacks that are no more than one routine.
#include "sample/effects/enemy/stock.h"

namespace sample {

void simple_flare(EffectFolder& folder) {
    constexpr ColourRamp HUES[] = {GOLD, ROSE, CYAN, LEAF};
    folder.sprites("LINK1", {"LINKS"}, glow({.texels = 96, .colours = GOLD}));
    folder.sprites("LINK2", {"LINKS"}, star({.texels = 96, .colours = AMBER, .count = 6}));
    for (int link = 3; link <= 13; link++) {
        const ArtStyle style = {.texels = 32 + 8 * (link % 3), .colours = HUES[link % 4], .gain = 0.8f};
        folder.sprites("LINK" + std::to_string(link), {"LINKS"}, link % 2 ? bubble(style) : glow(style));
    }
}

void simple_embers(EffectFolder& folder) {
    folder.sprites("CHIPS", {"CHIPS"},
                   chip({.texels = 24, .frames = 7, .colours = FIRE, .steady = true, .gain = 1.2f}));
}

void simple_splinters(EffectFolder& folder) {
    folder.sprites("CHIPS", {"CHIPS"},
                   chip({.texels = 16, .height = 40, .frames = 7, .colours = FROST, .steady = true, .gain = 1.2f}));
}

void simple_petals(EffectFolder& folder) {
    const auto leaf = [](float x, float y) { return disc_outline(std::abs(x), y, -0.55f, 0, 1); };
    folder.sprites("PETALS", {"PETALS"}, outlined({.texels = 24, .frames = 3, .colours = ROSE}, heart_outline));
    folder.sprites("LEAVES", {"PETALS"}, outlined({.texels = 24, .frames = 3, .colours = LEAF}, leaf));
}

void simple_fountain(EffectFolder& folder) {
    folder.sprites("DROP", {"DROP"}, glow({.texels = 40, .colours = AZURE, .gain = 0.8f}));
}

void simple_lantern(EffectFolder& folder) {
    constexpr ColourRamp HUES[] = {FIRE, AMBER, GOLD, AMBER, EMBER};
    Page& skin = folder.page("LANTERN");
    skin.paint({0, 0}, streaks({.texels = 32, .colours = FIRE, .gain = 0.8f}));
    for (int row = 0; row < 15; row++) skin.palette_row(row, HUES[row / 3]);
    folder.model("LANTERN", MODEL_SCALE,
                 textured(lathe({{0, -230, 0.3f}, {130, -170}, {190, 0}, {130, 170}, {0, 230, 0.3f}}, {}), "LANTERN"));
    folder.sprites("WISP", {"LIGHTS"}, flicker(40, GOLD));
    folder.sprites("RING", {"LIGHTS"}, ring({.texels = 64, .height = 32, .frames = 8, .colours = EMBER, .gain = 0.7f}));
    folder.sprites("SPARK", {"LIGHTS"}, spark({.texels = 24, .frames = 8, .colours = AMBER}));
    folder.sprites("TWINKLE", {"LIGHTS"}, star({.texels = 24, .frames = 8, .colours = GOLD, .gain = 0.7f}));
}

void simple_swelling(EffectFolder& folder) {
    folder.model("CORE", MODEL_SCALE, glow_ball({.radius = 220, .colours = MAGENTA}));
    add_models(folder, "SKIN", 10,
               [](int n) { return ball({.radius = 260, .colours = VIOLET, .sides = 12, .seed = n}); });
    folder.sprites("GLARE", {"GLARE"}, star({.texels = 80, .colours = MAGENTA, .count = 6}));
}

void simple_spiral(EffectFolder& folder) {
    folder.model("SEED", MODEL_SCALE, burr(14, {.radius = 90, .height = 380, .colours = painted(0xE89020)}));
    folder.sprites("POP", {"POP"}, fireball(VENOM, 0.8f, 56));
}

void simple_whirl(EffectFolder& folder) {
    folder.model("FUNNEL", MODEL_SCALE, funnel({.radius = 520, .height = 1000, .colours = MINT, .gain = 0.8f}));
    folder.model("ARMS", MODEL_SCALE,
                 moved(whirl(4, 0.5f, {.radius = 750, .height = 100, .inner = 100, .colours = MINT, .gain = 0.6f}),
                       {0, -15, 0}));
}

void simple_shatter(EffectFolder& folder) {
    folder.page("STONE").paint({0, 0}, clouds({.texels = 128, .colours = AMBER, .gain = 1.7f}));
}

void simple_seal(EffectFolder& folder) {
    const auto seal = [](const Texel& t) {
        const float petals = t.radius - 0.5f - 0.25f * std::cos(5 * t.angle());
        return 0.85f * std::max(falloff(t.radius - 0.86f, 0.06f), falloff(petals, 0.07f));
    };
    folder.page("SEAL").paint({0, 0}, Art{{.texels = 128, .colours = MAGENTA}, seal});
}

}  // namespace sample
