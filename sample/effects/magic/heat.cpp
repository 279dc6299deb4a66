// The pillar of fire, the fire bursts, and the two converging blasts.
#include "sample/effects/figures.h"
#include "sample/effects/folder.h"

namespace sample {
namespace {

using namespace sfx;

// A ring of tongues that lean outwards.
Form crown(float radius, float height, const ColourRamp& colours, float gain) {
    return column(
        {.radius = 0.85f * radius, .height = height, .inner = 1.15f * radius, .colours = colours, .gain = gain});
}

Form slanted_ring(float radius, float slant, const ColourRamp& colours) {
    const Form ring = flat_ring({.radius = radius, .inner = 0.7f * radius, .colours = colours, .gain = 0.8f});
    return turned(ring + crown(0.93f * radius, 0.22f * radius, colours, 0.6f), {slant, 0, 0});
}

// Of a great blast.
const std::vector<Point> BILLOWS = {{0, -4}, {-28, -12}, {26, -16}, {-4, -34}, {18, 12}, {-18, 14}};

// For what is half blended, and so has no use for a faint rim.
Art hard_edged(Art look) {
    look.level = [level = look.level](const Texel& t) { return level(t) < 0.14f ? 0 : level(t); };
    return look;
}

}  // namespace

// Each model shows one of four flames, and leans a little differently. Upright is +z.
void fire_pillar(EffectFolder& folder) {
    for (int seed = 0; const char* page : {"PILLAR_A", "PILLAR_B", "PILLAR_C", "PILLAR_D"})
        folder.page(page).paint_strip({0, 0}, flame({.texels = 32,
                                                     .height = 128,
                                                     .frames = 4,
                                                     .colours = FIRE,
                                                     .steady = true,
                                                     .gain = 0.62f,
                                                     .seed = seed++}));
    for (int model = 0; model < 8; model++) {
        const Form tongues = wheel_of(6, [&](int n) {
            const float height = 1150 + 500 * chance(n, model);
            const Form tongue = turned(moved(panel(440, height), {0, 60 - height / 2, 0}), {6, 0, 0});
            return in_cell(moved(tongue, {0, 0, 230}), float((model + n) % 4), 0);
        });
        const Form pillar =
            textured(turned(tongues, {0, 7.5f * float(model), 0}), model < 4 ? "PILLAR_A" : "PILLAR_B", 0.249f);
        folder.model(std::to_string(model + 1), 25, turned(pillar, {-90, 0, 0}));
    }
}

void fire_blast(EffectFolder& folder) {
    folder.sprites("FLARE", {"FLARE"}, star({.texels = 112, .colours = FIRE, .count = 8}));
    folder.sprites("EMBER", {"EMBER"}, blast({.texels = 56, .frames = 7, .colours = FIRE, .gain = 0.68f}));
    folder.model("RING_1", 75, slanted_ring(1300, 0, FIRE));
    folder.model("RING_2", 75, slanted_ring(1300, 24, EMBER));
}

void fire_dome(EffectFolder& folder) {
    folder.model("LIGHT_1", 25,
                 glow_disc({.radius = 520, .colours = FIRE}) + rays({.radius = 800, .colours = EMBER, .gain = 0.8f}));
    folder.model("LIGHT_2", 50, facing_eye(flat_ring({.radius = 520, .inner = 300, .colours = FIRE})));
    folder.page("DOME").paint({0, 0}, clouds({.texels = 128, .colours = FIRE, .gain = 0.85f}));
    folder.sound(169, boom(56, 0.4) + later(0.27, crackle(70, 2)) + later(2.1, boom(34, 2) + roar(38, 1.8)));
}

void converging_blast(EffectFolder& folder) {
    folder.sprites("SPARK", {"SPARK"}, star({.texels = 64, .frames = 8, .colours = AMBER, .count = 6}));
    folder.cluster("BLAST", "BLAST", blast({.texels = 64, .frames = 16, .colours = FIRE, .gain = 0.85f}), BILLOWS);
    folder.sprites("GROUND", {"GROUND"}, ring({.texels = 108, .colours = EMBER}));
    folder.model("RING_1", 75, slanted_ring(1125, 28, GOLD));
    folder.model("RING_2", 25, crown(1075, 420, EMBER, 0.85f));
}

void dark_blast(EffectFolder& folder) {
    folder.sprites("SPARK", {"SPARK"},
                   hard_edged(star({.texels = 64, .frames = 8, .colours = NIGHT, .gain = 1.3f, .count = 6})));
    folder.cluster("BLAST", "BLAST", hard_edged(blast({.texels = 64, .frames = 16, .colours = NIGHT, .gain = 1.3f})),
                   BILLOWS);
    folder.page("GROUND").paint({0, 128},
                                hard_edged(spark({.texels = 128, .colours = NIGHT, .gain = 1.5f, .count = 24})));
}

}  // namespace sample
