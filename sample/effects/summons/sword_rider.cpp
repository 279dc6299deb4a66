// The night in which the rider comes with his sword: a crag in the mist, before the moon.
#include "sample/effects/folder.h"
#include "sample/effects/sheets.h"
#include "sample/shading.h"

namespace sample {
namespace {

using namespace sfx;

constexpr int SCALE = 200;

// A picture as wide as its page, which takes two pieces. `top` counts from the sprite's place.
void add_band(EffectFolder& folder, const std::string& name, int top, const Art& look) {
    folder.page(name).paint({0, 0}, look);
    const int height = look.style.rows();
    SpritePiece left = piece({0, 0, 128, height}), right = piece({128, 0, 128, height});
    left.offset = {-128, top};
    right.offset = {0, top};
    folder.sprites(name, {{left, right}});
}

Art cloud_band(int height, const ColourRamp& colours, float gain) {
    const Art all = clouds({.texels = 256, .height = height, .colours = colours, .gain = gain});
    return {all.style, [=](const Texel& t) { return ramp(0.3f, 0.9f, all.level(t)) * ramp(1, 0.4f, std::abs(t.y)); }};
}

Art moon() {
    return {{.texels = 128, .colours = LIGHTNING}, [](const Texel& t) {
                const float seas = ramp(0.45f, 0.65f, rough_noise(3 * t.x + 7, 3 * t.y + 3));
                return std::lerp(0.3f * ramp(1, 0.6f, t.radius), 0.95f - 0.17f * seas, ramp(0.66f, 0.63f, t.radius));
            }};
}

}  // namespace

void sword_rider(EffectFolder& folder) {
    const Form crag =
        lathe({{0, -7200}, {1500, -7150}, {1700, -6000}, {2900, -4300}, {3300, -2000}, {5600, 1500}, {7000, 6000}},
              {.sides = 7});
    folder.model("IWA", SCALE,
                 faceted(reshaped(crag,
                                  [](Triple at) {
                                      return at + Triple(900 * (noise(at.y / 900 + 9, at.z / 900 + 9) - 0.5f), 0, 0);
                                  }),
                         STEEL, 0.33f));
    add_band(folder, "SKY_2", -200, cloud_band(128, FROST, 0.5f));
    add_band(folder, "KIRI_2", -128, cloud_band(192, WHITE_LIGHT, 1));
    folder.page("VELT_1").paint({0, 0}, moon());
    SpritePiece disc = piece({0, 0, 128, 128});
    disc.offset = {-64, -190};
    folder.sprites("VELT_1", {{disc}});
    folder.sprites("SMOKE", sheet_strip(RAYED_STRIP, LEAF_ROW));

    folder.sound(569, whoosh(43, 4));
    folder.sound(570, later(3, chime(55, 3)));
    folder.sound(571, later(7.2, cry(67, 1)));
    folder.sound(573, later(1.6, sparkle(84, 1)));
    folder.sound(574, later(3.9, run({43, 45, 43, 43, 45, 43}, 0.13, 0.1, WOOD, 0.4)));
    folder.sound(583, whoosh(67, 0.5));
    folder.sound(584, later(0.35, sfx::slash(72, 0.4)));
    folder.sound(585, later(0.5, clang(84, 0.4)));
    folder.sound(586, run({43, 45, 43, 43, 45, 43}, 0.11, 0.1, WOOD, 0.4));
    folder.sound(587, later(0.4, cry(67, 0.6)));
    folder.sound(588, later(0.5, whoosh(60, 0.5)));
}

}  // namespace sample
