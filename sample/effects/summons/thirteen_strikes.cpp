// The void in which the thirteen strike, and the light of their blows.
#include "sample/effects/folder.h"
#include "sample/effects/lights.h"
#include "sample/effects/summons/skies.h"

namespace sample {
namespace {

using namespace sfx;

constexpr int SCALE = 200;
constexpr float PICTURE_REACH = 251.0f / 256;  // the program turns pictures over about half of this

// Seen from within, with a picture four times round it.
Form pictured_tube(float radius, float top, float bottom, const std::string& page) {
    Form all;
    const Form quarter = surface(6, 8, WHITE_LIGHT, [=](float u, float v) {
        return SurfacePoint{
            {radius * std::cos(90 * DEGREE * u), std::lerp(top, bottom, v), radius * std::sin(90 * DEGREE * u)}};
    });
    for (int n = 0; n < 4; n++) all = all + turned(quarter, {0, 90 * n, 0});
    return textured(all, page, 0.996f, PICTURE_REACH);
}

Art sparse_streaks() {
    const Art all = streaks({.texels = 64, .colours = AZURE});
    return {all.style, [=](const Texel& t) { return 0.8f * ramp(0.35f, 1.1f, all.level(t)); }};
}

Form spiky_ball(float radius, const ColourRamp& colours, float gain) {
    const Form fan = rays({.radius = radius, .colours = colours, .gain = gain, .sides = 20});
    return fan + turned(fan, {0, 90, 25}) + turned(fan, {90, 0, 50});
}

Form crescent() {
    return surface(16, 2, CYAN, [](float u, float v) {
        const float angle = 250 * DEGREE * u, width = 4 * u * (1 - u), radius = 2200 - 900 * width * v;
        return SurfacePoint{{radius * std::cos(angle), v == 0.5f ? -150 * width : 0, radius * std::sin(angle)},
                            1.3f * (1 - v)};
    });
}

Form ice() {
    Form all = crystal({.radius = 1100, .height = 5200, .colours = ICE});
    for (int n = 0; n < 5; n++)
        all = all + turned(crystal({.radius = 700, .height = 5000, .colours = ICE, .seed = n}), {60, 72 * n, 0});
    return all;
}

}  // namespace

void thirteen_strikes(EffectFolder& folder) {
    folder.page("CYLINDER").paint({0, 0}, clouds({.texels = 64, .gain = 0.8f}));
    folder.page("TUBE_1").paint({0, 0}, sparse_streaks());
    folder.page("BG_1").paint({0, 0}, clouds({.texels = 256, .colours = MINT, .gain = 0.4f}));
    folder.model("CYLINDER", SCALE, facing_eye(pictured_tube(800, -1231, 1231, "CYLINDER")));
    folder.model("TUBE_1", SCALE, pictured_tube(1542, -8000, 0, "TUBE_1"));
    folder.model("SPHERE_1", SCALE, ball({.radius = 5000, .colours = EMBER, .gain = 0.8f}));
    folder.model("SPHERE_3", SCALE, ball({.radius = 5000, .colours = VIOLET, .gain = 0.7f, .seed = 3}));
    folder.model("SENKOU", SCALE, spiky_ball(7000, GOLD, 0.45f));
    folder.model("CIRCLE_1", SCALE, glow_disc({.radius = 1800, .colours = LIGHTNING}));
    folder.model("BEAM_1", SCALE, needle(-2000, 2000, 250, FROST, 0.8f));

    folder.model("HIT1", SCALE, spiky_ball(2400, GOLD, 1));
    folder.model("HIT2", SCALE, crescent());
    folder.model("HIT3", SCALE, needle(-2500, 2500, 250, WHITE_LIGHT) + needle(-2500, 2500, 100, FROST));
    folder.model("RING1", SCALE,
                 lathe({{2000, -350, 0}, {2300, 0, 1}, {2000, 350, 0}}, {.colours = ROSE, .sides = 28}));
    folder.model("EXP_1", SCALE, ball({.radius = 1300, .colours = FIRE}));
    folder.model("ICE_1", SCALE, ice());
    folder.model("VRM_A", SCALE, rock({.radius = 330, .colours = EARTH, .gain = 1.2f}));
    folder.sprites("BOMB_A", {"BOMB_A"}, blast({.texels = 56, .frames = 16, .colours = FIRE}));
    folder.sprites("HIT_1", {"HIT_1"}, spark({.texels = 32, .frames = 10, .colours = GOLD}));

    const auto blow = [](double at, double key) {
        return later(at - 0.4, whoosh(key, 0.5)) + later(at, sfx::slash(key + 7, 0.4) + clang(key + 12, 0.7));
    };
    folder.sound(689, quake(30, 2.6) + later(2.4, fall(79, 2)));
    folder.sound(692, fanfare(55, 1.5) + blow(4, 60));
    folder.sound(694, blow(2, 55));
    folder.sound(696, later(1.4, whoosh(52, 1)) + later(2.4, boom(38, 2)));
    folder.sound(698, blow(1.15, 50));
    folder.sound(710, blow(2.4, 64));
    folder.sound(712, blow(2.4, 57));
    folder.sound(714, blow(1.75, 53));
    folder.sound(716, rise(36, 3));
    folder.sound(719, fanfare(48, 2) + later(3.2, ping(91, 1)) + blow(7.1, 45) + later(7.1, boom(31, 2)));
    folder.sound(728, shatter(67, 2));
}

}  // namespace sample
