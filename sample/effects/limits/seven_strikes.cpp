// Ilsa's seven strikes.
#include "sample/effects/folder.h"
#include "sample/effects/lights.h"

namespace sample {

using namespace sfx;

namespace {

void add_impacts(EffectFolder& folder) {
    const ArtStyle style = {.texels = 80, .frames = 8, .colours = AMBER};
    folder.sprites("hit_1", {"hit_1"}, both(spark(style), star(style), 0.6f));
    folder.sprites("hit_2", {"hit_2"}, blast({.texels = 40, .frames = 8, .colours = AMBER, .gain = 0.8f}));
    for (const char* page : {"hit_1", "hit_2"}) {
        folder.page(page).palette_row(1, CYAN);
        folder.page(page).palette_row(2, GOLD);
    }
    folder.model("hit_3", 100, flare(900, FROST, 1.1f));
    folder.model("ring_2", 100, flat_ring({.radius = 700, .inner = 540, .colours = FROST}));
}

void add_water(EffectFolder& folder) {
    folder.sprites("water_2", {"water_2"}, streak({.texels = 24, .height = 64, .colours = CYAN}));
    folder.model("water_1", 25, column({.radius = 260, .height = 5200, .inner = 120, .colours = CYAN, .gain = 0.9f}));
    folder.model("water_2", 25,
                 column({.radius = 300, .height = 260, .inner = 450, .colours = AZURE}) +
                     flat_ring({.radius = 450, .inner = 200, .colours = CYAN, .gain = 0.7f}));
}

// The streak's tip points down.
void add_dive(EffectFolder& folder) {
    Page& flames = folder.page("flames");
    flames.paint({0, 0}, streaks({.texels = 64, .colours = FIRE}));
    flames.palette_row(1, GOLD);
    folder.model("exp_1", 100, textured(lathe({{560, -800, 0}, {420, -350, 0.6f}, {400, 0, 0.85f}}, {}), "flames"));
    folder.model("vrm_1", 100,
                 textured(lathe({{840, -2600, 0}, {720, -900, 0.7f}, {420, -250, 0.9f}, {0, 0, 1}}, {}), "flames"));
    folder.model("sonic_1", 100, lathe({{900, -160, 0}, {800, -40, 0.7f}, {560, 0, 0}}, {.colours = AMBER}));
}

void add_eruption(EffectFolder& folder) {
    folder.model("EXP_2", 100,
                 column({.radius = 520, .height = 1700, .inner = 760, .colours = FIRE}) +
                     flat_ring({.radius = 1000, .inner = 200, .colours = EMBER}));
    folder.model(
        "EXP_3", 50,
        lathe({{520, -300, 0}, {680, -120, 0.45f}, {700, 60, 0.55f}, {560, 300, 0}}, {.colours = DUST, .sides = 12}));
    // They show the floor in place of this, when a picture of it can be taken.
    constexpr ColourRamp SHADING = {{0x404040, 0x888888, 0xD0D0D0, 0xFFFFFF}};
    folder.page("soil").paint({0, 0}, clouds({.colours = EARTH}));
    const auto chunk = [&](float radius, int seed) {
        return textured(rock({.radius = radius, .height = radius, .colours = SHADING, .gain = 1.3f, .seed = seed}),
                        "soil");
    };
    folder.model("ROCK_1", 50, chunk(450, 1));
    folder.model("ROCK_2", 25, chunk(400, 2));
    folder.model("ROCK_3", 50, chunk(520, 3));
}

}  // namespace

void seven_strikes(EffectFolder& folder) {
    add_impacts(folder);
    add_water(folder);
    add_dive(folder);
    add_eruption(folder);
    folder.sound(347, knock(57, 0.15) + thud(50, 0.15));
    folder.sound(293, thud(45, 0.4) + slash(64, 0.2));
    folder.sound(406, splash(55, 1.2) + rise(67, 0.6));
}

}  // namespace sample
