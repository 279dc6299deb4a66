// Smoke, echoes and the eight vegetables.
#include "sample/effects/figures.h"
#include "sample/effects/folder.h"

namespace sample {
namespace {

using namespace sfx;

struct Vegetable {
    const char* name;
    int scale;
    uint32_t colour;
    float girth, length;  // half of each
    float taper;          // how much thinner it is at its root than at its leaves
    float leaves;
    bool lies;  // on its side
};
constexpr Vegetable VEGETABLES[] = {
    {"TURNIP", 10, 0xE8D8E8, 130, 120, 0.35f, 220, false}, {"CARROT", 10, 0xF08020, 70, 240, 0.8f, 200, true},
    {"LEEK", 6, 0xE0F0C8, 45, 220, 0, 330, true},          {"CABBAGE", 5, 0x88C860, 170, 150, 0, 70, false},
    {"RADISH", 5, 0xE03858, 90, 110, 0.5f, 190, true},     {"BEET", 5, 0x882050, 130, 130, 0.45f, 240, false},
    {"MARROW", 10, 0x388038, 105, 280, -0.2f, 50, true},   {"PUMPKIN", 15, 0xF09018, 230, 160, 0, 70, false},
};

// It rests on y = 0.
Form vegetable(const Vegetable& kind) {
    const Form body =
        reshaped(solid_ball({}, {kind.girth, kind.length, kind.girth}, painted(kind.colour)), [&](Triple at) {
            const float thickness = 1 - kind.taper * at.y / kind.length;
            return at * Triple(thickness, 1, thickness);
        });
    const Form top = wheel_of(4, [&](int) {
        const Form leaf = plate({{0, 0, 0},
                                 {-0.2f * kind.leaves, -0.6f * kind.leaves, 0},
                                 {0, -kind.leaves, 0},
                                 {0.2f * kind.leaves, -0.6f * kind.leaves, 0}},
                                16, painted(0x50B040));
        return moved(turned(leaf, {22, 0, 0}), {0, -0.9f * kind.length, 0});
    });
    return moved(turned(body + top, {0, 0, kind.lies ? 82 : 0}), {0, kind.lies ? -kind.girth : -kind.length, 0});
}

}  // namespace

void smoke_screen(EffectFolder& folder) {
    // It is added to the picture, and so is grey only where it makes up for the green of most stages.
    constexpr ColourRamp ASHEN = {{0x000000, 0x201418, 0x483038, 0x786068}};
    folder.sprites("SMOKE", {"SMOKE"}, blast({.texels = 56, .frames = 8, .colours = ASHEN, .gain = 0.23f}));
    folder.sound(609, pop(52, 0.2) + hiss(66, 2.3));
}

void echo_swarm(EffectFolder& folder) {
    // Fifty lie over each other, so each is a mere line.
    const auto ripple = [](const Texel& t) {
        return t.vigour * falloff(t.radius - 0.15f - 0.75f * t.age, 0.6f * t.grain);
    };
    folder.sprites("SMOKE", {"ECHO"}, {{.texels = 64, .frames = 8, .colours = CYAN, .gain = 0.45f}, ripple});
}

void thrown_greens(EffectFolder& folder) {
    for (const Vegetable& kind : VEGETABLES)
        folder.model(kind.name, kind.scale, stretched(vegetable(kind), {1.3f, 1.3f, 1.3f}));
}

}  // namespace sample
