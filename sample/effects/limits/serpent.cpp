// Pell's serpent. Each piece reaches from its joint along +z, far enough to meet the next one also in the coil.
#include "sample/effects/folder.h"
#include "sample/effects/sheets.h"

namespace sample {

using namespace sfx;

namespace {

constexpr const char* BODY[] = {"CHEST_1", "CHEST_2", "CHEST_3", "CHEST_4", "HIP_1",  "HIP_2", "HIP_3",
                                "TAIL_1",  "TAIL_2",  "TAIL_3",  "TAIL_4",  "TAIL_5", "TOP"};

Form along_z(const std::vector<OutlinePoint>& outline, const ColourRamp& colours = LEAF) {
    return facing_eye(lathe(outline, {.colours = colours, .sides = 8}));
}

// A sail of light from a line along z.
Form fin(Triple root, float length, Triple tip, const ColourRamp& colours) {
    return surface(3, 1, colours, [&](float u, float v) {
        const float rib = int(std::lround(3 * u)) % 2 ? 0.7f : 1;
        return SurfacePoint{root + Triple(0, 0, length * u) + tip * (v * rib * (1 - 0.5f * u)),
                            0.35f + 0.45f * v * rib};
    });
}

float girth(int joint) { return 66 * std::sqrt(std::min(1.0f, float(std::ssize(BODY) - joint) / 8)); }

Form segment(int joint) {
    const float front = girth(joint), back = girth(joint + 1);
    return along_z({{0.85f * front, -12, 0.1f},
                    {front, 20, 0.5f},
                    {(front + back) / 2, 66, 0.3f},
                    {0.9f * back, 120, 0.1f}}) +
           fin({0, -0.9f * front, 0}, 70, {0, -55, 45}, GOLD);
}

Form tongue(float flick) {
    const auto prong = [&](float side) {
        return surface(1, 2, BLOOD, [&](float u, float v) {
            return SurfacePoint{{side * 34 * v * v, 15 + 22 * (u - 0.5f) * (1 - v) + flick * v * v, -170 - 150 * v},
                                0.9f};
        });
    };
    return prong(-1) + prong(1);
}

void add_head(EffectFolder& folder) {
    const Form skull =
        along_z({{0, -210, 0.5f}, {48, -180, 0.5f}, {85, -50, 0.45f}, {100, 30, 0.5f}, {70, 140, 0.15f}});
    const Form eye = ball({.radius = 20, .colours = FIRE, .gain = 9, .sides = 6});
    folder.model("HEAD", 25, moved(turned(stretched(skull, {0.9f, 0.5f, 0.95f}), {12, 0, 0}), {0, 28, 0}));
    folder.model("UPPER", 25,
                 moved(turned(stretched(skull, {1, 0.6f, 1}), {-12, 0, 0}), {0, -30, 0}) + moved(eye, {-62, -80, -60}) +
                     moved(eye, {62, -80, -60}));
    folder.model("L_FIN", 25, fin({80, -20, -10}, 110, {150, -110, 110}, GOLD));
    folder.model("R_FIN", 25, fin({-80, -20, -10}, 110, {-150, -110, 110}, GOLD));
    for (int n = 0; n < 3; n++) folder.model("TONGUE" + std::to_string(n + 1), 25, tongue(45 * float(n - 1)));
}

}  // namespace

void grass_serpent(EffectFolder& folder) {
    add_head(folder);
    for (int joint = 0; joint < std::ssize(BODY); joint++) folder.model(BODY[joint], 25, segment(joint));
    folder.model("HIKARI", 25, column({.radius = 380, .height = 1500, .colours = MINT, .gain = 0.7f}));
    folder.sprites("BIMU11", {"MOD"}, star({.texels = 24, .frames = 4, .colours = GOLD}));
    folder.sprites("BIMU22", {"MOD"},
                   streak({.texels = 12, .height = 48, .frames = 4, .colours = LEAF, .anchor = Anchor::Foot}));
    folder.sprites("JO_1", sheet_strip(STAR_STRIP, LEAF_ROW));
    folder.sprites("JO_2", sheet_strip(RAYED_STRIP, CYAN_ROW));
    folder.sprites("JO_A", sheet_strip(SPLINTER_STRIP, GOLD_ROW));
    folder.sound(105, hiss(84, 1.4) + warble(50, 1.2));
}

}  // namespace sample
