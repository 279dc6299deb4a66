// The three strengths of lightning.
#include "sample/effects/figures.h"
#include "sample/effects/folder.h"

namespace sample {
namespace {

using namespace sfx;

Art sky_bolt(int texels, int frames, int branches) {
    return bolt({.texels = texels,
                 .height = 248,
                 .frames = frames,
                 .colours = LIGHTNING,
                 .anchor = Anchor::Foot,
                 .gain = 1.3f,
                 .count = branches});
}

Art crackling(int texels, int frames, const ColourRamp& colours, int count = 3) {
    return arcs({.texels = texels, .frames = frames, .colours = colours, .gain = 1.1f, .count = count});
}

Form floor_ring(float radius) {
    return facing_eye(flat_ring({.radius = radius, .inner = 0.72f * radius, .colours = GOLD, .gain = 0.85f}));
}

void add_strike(EffectFolder& folder) {
    folder.sprites("BOLT_3", {"BOLT"}, sky_bolt(112, 1, 6));
    folder.sprites("SPARK_4", {"SPARK"}, crackling(56, 8, LIGHTNING));
    folder.model("STONE", 25, rock({.radius = 110, .colours = EARTH, .sides = 5}));
    folder.model("THUND_3", 25, floor_ring(420));
}

}  // namespace

void small_lightning(EffectFolder& folder) {
    folder.sprites("BOLT_1", {"THUNDE00"}, sky_bolt(48, 5, 2));
    folder.sprites("SPARK_1", {"THUNDE01"}, crackling(40, 8, LIGHTNING));
    folder.model("THUND_3", 25, floor_ring(380));
}

void lightning(EffectFolder& folder) {
    folder.sprites("BOLT_2", {"THUNDE00"}, sky_bolt(96, 1, 5));
    folder.sprites("ELEC_1", {"THUNDE01"}, crackling(64, 8, AZURE, 7));
    folder.sprites("SPARK_2", {"THUNDE01"}, spark({.texels = 40, .frames = 8, .colours = GOLD, .gain = 0.8f}));
    folder.sprites("SPARK_3", {"THUNDE02"}, crackling(48, 8, LIGHTNING));
    folder.model("THUND_4", 25, floor_ring(240));
    folder.sound(12, zap(80, 0.4) + boom(50, 0.9) + crackle(96, 1.7));
}

void great_lightning(EffectFolder& folder) {
    add_strike(folder);
    // The bolts lie on their sides in cells of 128 x 32, and each vane of the pillar shows a cell upright.
    for (int seed = 0; const char* page : {"PILLAR_A", "PILLAR_B"}) {
        const Art lying = bolt({.texels = 128,
                                .height = 32,
                                .frames = 8,
                                .colours = LIGHTNING,
                                .steady = true,
                                .turn = 0.25f,
                                .seed = ++seed});
        folder.page(page).paint_strip({0, 0}, lying, 2);
    }
    const Form vanes = wheel_of(7, [](int n) {
        return surface(2, 1, WHITE_LIGHT, [&](float u, float v) {
            const float down = n % 2 ? u : 1 - u;
            return SurfacePoint{{460 * (v - 0.5f), 2300 * down - 2000, 420}, 0.9f};
        });
    });
    folder.model("PILLAR", 100,
                 textured(vanes, "PILLAR_A", 0.496f, 0.246f) +
                     moved(column({.radius = 380, .height = 2200, .colours = AZURE, .gain = 0.5f}), {0, 150, 0}));
    folder.sound(70, later(0.25, zap(72, 0.5) + boom(38, 1.8) + crackle(94, 2)));
}

void lightning_storm(EffectFolder& folder) {
    add_strike(folder);
    for (int n = 0; n < 2; n++) {
        Art sheet = arcs(
            {.texels = 216, .height = 128, .frames = 2, .colours = LIGHTNING, .steady = true, .count = 9, .seed = n});
        sheet.level = [arc = sheet.level](Texel t) {
            t.x *= 0.75f;
            t.y *= 0.75f;
            t.radius *= 0.75f;
            return arc(t);
        };
        folder.sprites(n ? "ELEC_Y2" : "ELEC_Y1", {n ? "SHEET_B" : "SHEET_A"}, sheet);
    }
    Notes storm = later(2.4, crackle(100, 1.6) + boom(34, 1.8));
    for (int n = 0; n < 5; n++) storm = storm + later(0.4 + 0.27 * n, boom(46 + 3 * (n % 3), 0.5));
    folder.sound(86, storm);
}

}  // namespace sample
