// Hollis's dice and what his reels bring, and the orbs of Junia's shapes.

#include "sample/effects/folder.h"
#include "sample/effects/signs.h"
#include "sample/numbers.h"

namespace sample {

using namespace sfx;

namespace {

constexpr int FACE_TEXELS = 32;

// The places of a grid of three by three that have a pip, for one to six.
constexpr int PIPS[] = {0x010, 0x101, 0x111, 0x145, 0x155, 0x16D};

Picture die_faces() {
    Picture faces(8 * FACE_TEXELS, FACE_TEXELS, rgb(0xFFF8E8));
    for (int face = 0; face < std::ssize(PIPS); face++) {
        const int left = face * FACE_TEXELS;
        draw_frame(faces, {left, 0, FACE_TEXELS, FACE_TEXELS}, rgb(0xB0A088));
        for (int place = 0; place < 9; place++)
            if (PIPS[face] >> place & 1)
                fill_ellipse(faces, {left + 3 + 9 * (place % 3), 3 + 9 * (place / 3), 8, 8},
                             rgb(face ? 0x181420 : 0xD01818));
    }
    return faces;
}

Form die() {
    constexpr float HALF_EDGE = 275;
    constexpr Triple NORMALS[] = {{0, -1, 0}, {0, 0, -1}, {1, 0, 0}, {-1, 0, 0}, {0, 0, 1}, {0, 1, 0}};
    Form cube;
    for (int face = 0; face < std::ssize(NORMALS); face++) {
        const Triple out = NORMALS[face], across = {out.y, out.z, out.x}, down = {out.z, out.x, out.y};
        Form side = reshaped(panel(2, 2), [&](Triple at) { return (out + across * at.x + down * at.y) * HALF_EDGE; });
        for (MeshVertex& vertex : side.mesh.groups[0].vertices) vertex.u = (float(face) + 0.02f + 0.96f * vertex.u) / 8;
        cube = cube + side;
    }
    return textured(cube, "pips", 1);
}

float clover_outline(float x, float y) {
    const float along = std::max(std::abs(x), std::abs(y)), aside = std::min(std::abs(x), std::abs(y));
    return heart_outline(2.3f * aside, 0.93f - 2 * along) / 2;
}

Form turned_part(const std::vector<OutlinePoint>& outline, const ColourRamp& colours, int sides = 12) {
    return faceted(lathe(outline, {.sides = sides}), colours, 1.15f);
}

// It stands on its handle, and strikes towards -x.
Form hammer() {
    const auto on_its_side = [](const std::vector<OutlinePoint>& outline, const ColourRamp& colours) {
        const Form part = lathe(outline, {.sides = 10});
        return faceted(reshaped(part, [](Triple at) { return Triple(-at.y, at.x - 865, at.z); }), colours, 1.2f);
    };
    Form all = turned_part({{55, -700}, {65, -60}, {95, 0}, {0, 30}}, EARTH, 8) +
               on_its_side({{0, -625}, {290, -625}, {350, -300}, {350, 300}, {290, 625}, {0, 625}}, EARTH);
    for (float y : {-460.0f, 460.0f})
        all = all + on_its_side({{300, y - 60}, {365, y - 50}, {365, y + 50}, {300, y + 60}}, STEEL);
    return all;
}

Form anvil() {
    const Form block =
        lathe({{0, -1050}, {760, -1050}, {760, -800}, {380, -600}, {380, -330}, {800, -120}, {800, 0}}, {.sides = 4});
    const Form horn = lathe({{0, -640}, {170, -200}, {200, 0}}, {.sides = 6});
    return faceted(stretched(turned(block, {0, 45, 0}), {1.25f, 1, 0.7f}) +
                       reshaped(horn, [](Triple at) { return Triple(640 - at.y, at.x - 880, at.z); }),
                   STEEL, 0.8f);
}

Form pumpkin() {
    constexpr ColourRamp RIND = {{0x481804, 0xA84408, 0xF08018, 0xFFC060}};
    const Form fruit = surface(24, 8, RIND, [](float u, float v) {
        const float radius = (int(std::lround(24 * u)) % 3 ? 1400 : 1240) * std::sin(PI * v);
        return SurfacePoint{{radius * std::cos(2 * PI * u),
                             -900 - 1000 * std::cos(PI * v) * (0.8f + 0.3f * std::sin(PI * v)),
                             radius * std::sin(2 * PI * u)}};
    });
    return faceted(fruit, RIND, 1.1f) + turned_part({{0, -2200}, {130, -2180}, {100, -1900}, {220, -1650}}, VENOM, 5);
}

Form barrel() {
    Form all = turned_part({{0, -1740}, {600, -1740}, {640, -1800}, {800, -1200}, {800, -600}, {640, 0}}, EARTH, 14);
    all = all + turned_part({{690, -1650}, {715, -1640}, {750, -1500}}, STEEL, 14);
    return all + turned_part({{720, -310}, {750, -300}, {715, -160}}, STEEL, 14);
}

}  // namespace

void thrown_dice(EffectFolder& folder) {
    folder.page("pips").paint({0, 0}, die_faces(), 8);
    folder.model("lb42", 25, die());
    folder.sound(550, knock(84, 0.08) + later(0.09, knock(88, 0.08)) + later(0.2, knock(86, 0.08)));
}

void charm_comet(EffectFolder& folder) {
    folder.sprites("lucky", {"lucky00"}, outlined({.texels = 96, .colours = LEAF}, clover_outline));
    folder.sprites("heart", {"heart01"}, outlined({.texels = 40, .colours = ROSE}, heart_outline));
    folder.sound(269, sparkle(79, 1.2));
    folder.sound(284, pop(72, 0.2) + chime(84, 0.9));
}

void falling_objects(EffectFolder& folder) {
    folder.page("mirvex_1").paint_strip({0, 32}, star({.frames = 8, .colours = GOLD, .gain = 0.8f, .count = 5}));
    folder.sprites("mirvex1", {"mirvex_1"},
                   smoke({.frames = 12, .colours = DUST, .anchor = Anchor::Low, .gain = 0.5f}));
    folder.model("hanmer", 50, hammer());
    folder.model("mirvex_2", 75, anvil());
    folder.model("pudgo", 25, pumpkin());
    folder.model("morrh", 25, barrel());
}

void swelling_orbs(EffectFolder& folder) {
    folder.page("exp_1").paint({0, 0}, clouds({.texels = 128, .colours = AMBER, .gain = 0.8f}));
}

}  // namespace sample
