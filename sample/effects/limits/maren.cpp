// Maren's limits: mostly the blues and greens of the river, and the fires of its harbour.

#include "sample/effects/folder.h"
#include "sample/effects/lights.h"
#include "sample/effects/limits/common_forms.h"
#include "sample/numbers.h"

namespace sample {

using namespace sfx;

namespace {

// A brush stroke across the cell, heaviest near its start.
Art stroke(float turn, float bend, float aside) {
    return {
        {.texels = 128, .colours = BLOOD, .gain = 0.68f, .turn = turn}, [=](const Texel& t) {
            const float weight = ramp(-1, -0.6f, t.x) * ramp(1.1f, -0.5f, t.x);
            const float off = t.y - aside - bend * (t.x * t.x - 0.4f);
            const float bristles = 0.75f + 0.35f * noise(3 * t.x + 9, 40 * off + 90);
            return ramp(0, 0.15f, weight) *
                   (bristles * ramp(0.04f + 0.13f * weight, 0.08f * weight, std::abs(off)) + 0.3f * falloff(off, 0.2f));
        }};
}

// Upright in the y-z plane, with its edge towards -z.
Form crescent(float half_height) {
    return surface(3, 12, MINT, [=](float u, float v) {
        const float bow = std::sin(PI * v);
        return SurfacePoint{{0, half_height * std::cos(PI * v), half_height * (0.4f - bow * (0.9f - 0.9f * u))},
                            u == 0 ? 1 : 1.2f - 1.2f * u};
    });
}

}  // namespace

void glow_sweep(EffectFolder& folder) {
    const auto band = [](const Texel& t) {
        return ramp(-1.2f, 0.7f, t.x) * ramp(1.1f, 0.8f, t.x) * (0.75f + 0.25f * t.y);
    };
    folder.page("LB0001").paint({128, 0}, {{.texels = 65, .height = 81, .colours = GOLD, .to_the_edge = true}, band});
    folder.page("LB0001").palette_row(2, AMBER);
    folder.sprites("SHINING", {"LB0001"}, star({.texels = 48, .frames = 8, .colours = GOLD, .count = 6}));

    // Each frame is a quarter, mirrored into a burst twice as wide as the page would hold.
    constexpr int SIDE = 80;
    const Art whole = spark({.frames = 8, .count = 20});
    const Art quarter = {{.texels = SIDE, .frames = 8, .colours = AMBER, .to_the_edge = true}, [&](Texel t) {
                             t.x = (t.x + 1) / 2, t.y = (t.y + 1) / 2, t.radius = std::hypot(t.x, t.y), t.count = 20;
                             return whole.level(t) * ramp(1, 0.9f, t.radius);
                         }};
    folder.page("LB0000").paint_strip({0, 0}, quarter, 3);
    std::vector<std::vector<SpritePiece>> frames(8);
    for (int frame = 0; frame < 8; frame++)
        for (int corner = 0; corner < 4; corner++) {
            SpritePiece part = piece({frame % 3 * SIDE, frame / 3 * SIDE, SIDE, SIDE});
            part.mirror_x = corner % 2, part.mirror_y = corner / 2;
            part.offset = {part.mirror_x ? -SIDE : 0, part.mirror_y ? -SIDE : 0};
            frames[frame].push_back(part);
        }
    folder.sprites("LB00", frames);
    folder.sound(27, sfx::slash(62, 0.35) + thud(40, 0.5));
}

void three_slashes(EffectFolder& folder) {
    folder.sprites("ONE", {"LB01"}, stroke(0.13f, 0.15f, 0));
    folder.sprites("TWO", {"LB01"}, stroke(0.37f, -0.15f, 0));
    folder.sprites("THREE", {"LB01"}, stroke(0, -0.35f, 0.5f));
}

void ricochet_cutter(EffectFolder& folder) {
    // It is drawn at half its light.
    const Form blade = crescent(750);
    folder.model("CUTTER", 40, blade + turned(blade, {0, 14, 0}) + turned(blade, {0, -14, 0}));
    folder.sprites(
        "EXPLD", {"LB02"},
        flame({.texels = 48, .height = 96, .frames = 5, .colours = CYAN, .anchor = Anchor::Foot, .gain = 0.6f}));
    const auto dash = [](int length) {
        return Art{{.texels = length, .height = 12, .colours = MINT},
                   [](const Texel& t) { return (1 - t.x * t.x) * falloff(t.y, 0.4f); }};
    };
    folder.variants("LINE", "LB02", {dash(112), dash(80), dash(48)});
    folder.variants("HITMARK", "LB02",
                    {ring({.texels = 96, .colours = CYAN}), star({.texels = 16, .colours = MINT}),
                     chip({.texels = 12, .colours = CYAN})});
}

void swept_trail(EffectFolder& folder) {
    folder.sprites("LB03", {"LB03B"}, star({.texels = 80, .frames = 8, .colours = ROSE, .gain = 1.2f, .count = 8}));
}

void fireballs(EffectFolder& folder) {
    paint_air(folder.page("AIR_1"), FIRE, 0.75f);
    folder.sprites("BOMB_A", {"BOMB_A"}, blast({.texels = 48, .frames = 8, .colours = EMBER, .gain = 0.7f}));
    folder.model("EXP_1", 100, dome({.radius = 600, .colours = FIRE}));
    folder.model("EXP_2", 100, column({.radius = 520, .height = 900, .inner = 700, .colours = EMBER}));
    folder.model("EXP_3", 100, flat_ring({.radius = 700, .inner = 300, .colours = FIRE, .gain = 0.7f}));
    folder.model("FLASH_1", 100, flare(1000, FIRE, 0.8f));
    folder.model("VRM_1", 100, rock({.radius = 750, .colours = FIRE, .gain = 1.25f}));
    const Form flames = lathe({{0, -1000, 0.9f}, {800, -600, 0.7f}, {1000, 100, 0.5f}, {750, 1600, 0.3f}, {0, 4200, 0}},
                              {.colours = FIRE, .sides = 10});
    folder.model("VRM_2", 100, facing_eye(flames));
}

void whirlwind(EffectFolder& folder) {
    const auto gusts = [](const Texel& t) {
        const float wisp = rough_noise(1.2f * t.x + 9, 11 * t.y + 1.5f * t.x + 30);
        return ramp(0.2f, 0.85f, wisp) * ramp(-1, -0.4f, t.y);
    };
    folder.page("TYPHOON2")
        .paint({0, 0}, {{.texels = 64, .height = 256, .colours = FROST, .gain = 0.55f, .to_the_edge = true}, gusts});
    folder.sprites("SMOKE_1", {"SMOKE_2"}, smoke({.texels = 32, .frames = 16, .colours = DUST, .gain = 0.6f}));
    folder.model("FLASH_1", 100, flare(500, FROST));
    folder.model("KIRA_1", 100, needle(-500, 500, 70, CYAN) + turned(needle(-500, 500, 70, CYAN), {0, 0, 90}));
    for (int kind = 1; kind <= 3; kind++)
        folder.model("ROCK_" + std::to_string(kind), 50,
                     rock({.radius = 560, .colours = kind == 2 ? EARTH : STONE, .sides = 5, .seed = kind}));
}

void dash_strikes(EffectFolder& folder) {
    paint_air(folder.page("LBVI01"), GOLD, 0.5f);
    folder.page("LBVI01").palette_row(5, AMBER);
    folder.sprites("SMOKE_1", {"LBVI01"}, smoke({.texels = 32, .frames = 8, .colours = DUST, .gain = 0.75f}));
    folder.sprites("HIT_1", {"LBVI00"}, star({.texels = 64, .frames = 8, .colours = GOLD, .gain = 1.3f}));
    folder.sprites("LIGHT_1", {"LIGHT_1"}, star({.texels = 200, .colours = AZURE, .gain = 0.75f, .count = 9}));

    folder.model("RING_1", 100, flat_ring({.radius = 800, .inner = 560, .colours = CYAN}));
    folder.model("RING_2", 50, flat_ring({.radius = 1100, .inner = 880, .colours = GOLD}));
    folder.model("SONIC_1", 50, column({.radius = 380, .height = 130, .inner = 440, .colours = FROST}));
    folder.model("AIR_2", 25, funnel({.radius = 420, .height = 420, .inner = 220, .colours = MINT, .gain = 0.8f}));
    folder.model("FLASH_1", 25, flare(260, AMBER, 0.85f));
    folder.model("FLASH_2", 100, flare(1500, FROST, 0.85f));

    folder.model("LINE_1", 25, facing_eye(needle(-110, 110, 45, GOLD)));
    folder.model("LINE_2", 200, turned(needle(0, 260, 22, FROST), {0, 0, 90}));
    folder.model("LINE_3", 200, turned(needle(0, 380, 22, CYAN), {0, 0, 90}));
    folder.model("LINE_4", 200, stretched(crossed(needle(-700, 700, 600, AZURE)), {1, 1, 0.25f}));

    folder.sound(26, whoosh(64, 0.35));
}

}  // namespace sample
