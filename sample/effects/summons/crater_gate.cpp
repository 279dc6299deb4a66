// The ash cook, a hooded spectre over a pot, with the ring and the lamp under which it cooks.
#include "sample/effects/folder.h"
#include "sample/effects/summons/skies.h"
#include "sample/effects/summons/wielding.h"

namespace sample {
namespace {

using namespace sfx;

// The model scale that all five models of this show share, so their coordinates can be compared
// with each other directly.
constexpr int SCALE = 25;
constexpr Colour IRON = rgb(0x484858), BONE = rgb(0xE0D8C0), ROBE = rgb(0x583878);
constexpr ColourRamp RUNE_STONE = {{0x180C20, 0x403048, 0xA04890, 0xFFB0E0}};
constexpr ColourRamp ASH = {{0x000000, 0x481850, 0xA440B4, 0xFF90FF}};  // has a hue also where it isn't tinted

// Up is -y, so RIM at -1330 is the top of the pot. The first ring lies 40 below the rim and inside
// it, which folds the lip inwards, and the last has radius 0, which closes the bottom. The limb
// hangs on "root", so no lean of the body tips the pot.
Limb pot() {
    constexpr float Z = -1000, RIM = -1330;
    const auto ring = [](float y, float radius) { return Ring{{0, y, Z}, radius, radius}; };
    MeshGroup iron, brew;
    add_tube(
        iron,
        {ring(RIM + 40, 400), ring(RIM, 470), ring(RIM + 110, 420), ring(-850, 600), ring(-450, 520), ring(-220, 0)},
        12, IRON);
    // Three legs, 120 degrees apart, run outwards from radius 380 at y = -520 to radius 560 on the
    // ground.
    for (float angle : {30.0f, 150.0f, 270.0f}) {
        const Point3 out = {std::cos(angle * DEGREE), 0, std::sin(angle * DEGREE)};
        add_cone(iron, Point3{0, -520, Z} + out * 380, Point3{0, 0, Z} + out * 560, 130, IRON);
    }
    // The brew is a low dome, 20 higher in its middle than at its edge. The edge's radius of 410
    // exceeds the lip's 400, so no gap shows between them.
    add_tube(brew, {ring(RIM + 20, 0), ring(RIM + 40, 410)}, 12, rgb(0xB050F0));
    return {"pot", "root", {0, RIM, Z}, {iron, glowing(brew)}};
}

Figure cook() {
    constexpr float TALL = 2.7f;
    Figure figure = giant_figure({.height = 1000 * TALL,
                                  .girth = 1.15f,
                                  .attire = GOWN | MANTLE,
                                  .skin = BONE,
                                  .cloth = ROBE,
                                  .trim = rgb(0x988060),
                                  .hair = ROBE,
                                  .eyes = rgb(0x70FF60)});
    // The hood is drawn for a body 1000 high, as giant_figure draws its own parts, and is then
    // scaled. The figure that comes back from there is already 2.7 times as large.
    MeshGroup hood;
    add_horn(hood, {{0, -975, 5}, {0, -1050, 35}, {0, -1110, 110}, {0, -1090, 190}}, 88, ROBE);
    add_ball(hood, {0, -915, 45}, {96, 100, 72}, 8, ROBE);
    for (float x : {-26.0f, 26.0f}) add_ball(hood, {x, -920, -48}, {21, 19, 13}, 6, rgb(0x181018));
    for (float x : {-21.0f, -7.0f, 7.0f, 21.0f}) add_cone(hood, {x, -880, -55}, {x, -856, -52}, 6, rgb(0x302028));
    shape_on(figure, "head") = scaled(hood, TALL);

    // From here on the sizes are final ones, since `hand` lies on the scaled figure. The ladle
    // must be finished before the pot is added: push_back can move the limbs and leave the
    // reference dangling.
    const Point3 hand = add_grip(figure);
    MeshGroup& ladle = shape_on(figure, "grip");
    add_rod(ladle, hand + Point3{0, -300, 0}, hand + Point3{0, 950, 0}, 30, 30, rgb(0xA87840));
    add_ball(ladle, hand + Point3{0, 1020, 0}, {140, 150, 70}, 6, rgb(0xA87840));
    figure.limbs.push_back(pot());
    add_mark(figure, "face", "head", Point3{0, -915, -60} * TALL);
    // This comes after the last limb is added, because it puts the limbs in a new order.
    number_parts(figure, {{"face", 5}});
    return figure;
}

// The head hangs on the body, so the lean is taken off again and `nod` is the pitch that is seen.
// With a lean of 38 and a nod of 22 the head itself turns by -16.
Pose bent(float lean, float nod, float left_arm) {
    return {{{"body", {lean, 0, 0}},
             {"head", {nod - lean, 0, 0}},
             {"l_arm", {left_arm, 0, -35}},
             {"l_forearm", {-50, 0, 0}}}};
}

// It stirs, looks up for the close view, stirs on, and flings a ladleful.
std::vector<Swing> cooking() {
    std::vector<Swing> swings;
    // A key every fourth frame gives six to a turn of 24 frames. `z` lags `x` by a quarter turn,
    // which makes the ladle circle instead of going to and fro. The first key, 232, is also the
    // first frame that performing asks for.
    for (int frame = 232; frame <= 336; frame += 4) {
        const float x = swing(frame, 24), z = swing(frame, 24, 0.25f);
        const bool looks_up = frame >= 248 && frame <= 276;
        swings.push_back({frame,
                          {-0.2f + 0.15f * x, 0.15f, -0.5f + 0.15f * z},
                          {0.62f + 0.1f * x, 0.8f, 0.1f * z},
                          bent(38, looks_up ? -4 : 22, -60)});
    }
    // The throw has its keys only five or six frames apart, so it is quick: the body dips to 42
    // degrees, then comes up through 25 to -6, a little past upright.
    swings.push_back({341, {-0.3f, 0.3f, -0.4f}, {0.5f, 0.9f, -0.1f}, bent(42, 15, -40)});
    swings.push_back({346, {-0.3f, -0.3f, -0.85f}, {0.1f, 0, -1}, bent(25, 0, -100)});
    swings.push_back({352, {-0.55f, -0.8f, -0.1f}, {-0.3f, -1, -0.2f}, bent(-6, -15, -150)});
    return swings;
}

// Rings, and a star of six points between them.
Art runes() {
    return {{.texels = 128, .colours = RUNE_STONE, .to_the_edge = true}, [](const Texel& t) {
                const auto line = [](float distance) { return falloff(distance, 0.016f); };
                float glow = line(t.radius - 0.93f) + line(t.radius - 0.74f) + line(t.radius - 0.28f);
                for (int side = 0; side < 6 && t.radius < 0.74f; side++)
                    glow += line(t.radius * std::cos(t.angle() - float(side) * 60 * DEGREE) - 0.37f);
                // Between the two outer rings, small cells are lit or left dark by chance, which
                // looks like script.
                if (t.radius > 0.78f && t.radius < 0.89f)
                    glow += 0.7f * (chance(cell_of(t.angle() * 17), cell_of(t.radius * 27)) > 0.55f);
                // Lines that cross add up, so their sum is capped at 1 before it is weighted.
                return 0.12f + 0.22f * rough_noise(7 * t.x + 9, 7 * t.y + 9) + 0.6f * std::min(glow, 1.0f);
            }};
}

// The cracks glow.
Art cracked_stone() {
    // The cloud's own level is kept at 0.45 of its strength, and a thin bright line is laid
    // wherever it passes 0.5. Those contours are the cracks. The new Art holds a copy of `stone`,
    // which is gone when this function returns.
    const Art stone = clouds({.texels = 128, .colours = {{0x201C28, 0x686070, 0xC03890, 0xFFA0D0}}});
    return {stone.style, [=](const Texel& t) {
                const float level = stone.level(t);
                return 0.45f * level + 0.75f * falloff(level - 0.5f, 0.014f);
            }};
}

// A hoop with four cups, on chains.
Form lamp() {
    MeshGroup iron;
    const auto on_hoop = [](int step) {
        return Point3{880 * std::sin(float(step) * 22.5f * DEGREE), 110, 880 * std::cos(float(step) * 22.5f * DEGREE)};
    };
    // Step 16 is 360 degrees, so the last rod ends where the first began. Cups sit at steps 0, 4,
    // 8 and 12, and the chains start halfway between them, at 2, 6, 10 and 14.
    for (int step = 0; step < 16; step++) {
        add_rod(iron, on_hoop(step), on_hoop(step + 1), 42, 42, WHITE, 4);
        if (step % 4 == 0)
            add_cone(iron, on_hoop(step) - Point3{0, 90, 0}, on_hoop(step) + Point3{0, 220, 0}, 150, WHITE);
        if (step % 4 == 2) add_rod(iron, on_hoop(step), {0, -650, 0}, 20, 20, WHITE, 4);
    }
    return faceted(shape_of(iron), BRASS, 0.8f);
}

}  // namespace

void ash_cook_creature(EffectFolder& folder) {
    const Figure figure = cook();
    const std::vector<Swing> swings = cooking();
    // performing takes a copy of the figure and bakes the light into that, so wielding reads the
    // unlit one here. The 125 frames from 232 to 356 become animations of 120 and 5 frames,
    // besides the held last pose.
    folder.creature("ASHCOOK", performing(figure, 231, 356, [&](int frame) {
                        return wielding(figure, {0, 1, 0}, swings, frame);
                    }));
}

void crater_gate(EffectFolder& folder) {
    folder.page("MAGIC_A").paint({0, 0}, runes());
    folder.page("STONE").paint({0, 0}, cracked_stone());
    folder.sprites(
        "FIRE_1", {"FIRE_1"},
        flame({.texels = 48, .height = 80, .frames = 8, .colours = CYAN, .anchor = Anchor::Low, .steady = true}));
    folder.sprites("SMOKE_1", {"SMOKE_1"}, smoke({.texels = 48, .frames = 16, .colours = ASH, .gain = 0.9f}));
    // A second row of colours for the same smoke, much darker, so the frames need not be drawn
    // twice.
    folder.page("SMOKE_1").palette_row(1, {{0x000000, 0x140C14, 0x2C1C2C, 0x503850}});
    folder.model("ERUPT_2", SCALE, column({.radius = 420, .height = 1500, .inner = 900, .colours = MAGENTA}));
    folder.model("LIGHT_1", SCALE, lamp());
    folder.model("LIGHT_2", SCALE, glow_disc({.radius = 300, .colours = AZURE, .gain = 0.6f}));
    // The pairs are radius and height. The rope thickens to a knob between -720 and -600, around
    // the height of -650 at which the lamp's chains meet.
    folder.model("ROPE_1", SCALE,
                 faceted(lathe({{36, -4000}, {36, -720}, {80, -660}, {0, -600}}, {.sides = 5}), EARTH));

    folder.sound(660, crackle(50, 3));
    folder.sound(661, later(3.8, quake(32, 3.5)));
    // Delays add up when nested: the three booms come at 7.5, 8.05 and 8.6.
    folder.sound(662, later(7.5, boom(40, 1) + later(0.55, boom(43, 1)) + later(1.1, boom(38, 1.2))));
    folder.sound(663, clang(45, 1.5));
    folder.sound(664, later(1.9, rise(48, 1.6)));
    folder.sound(665, later(4.8, wilt(55, 1.5)));
    folder.sound(666, bubbles(43, 2.3));
    folder.sound(667, later(2.2, bubbles(48, 2.3)));
    folder.sound(668, later(4.4, whoosh(55, 0.6)));
    folder.sound(669, splash(48, 1.5));
    folder.sound(670, later(1.8, hiss(55, 2.5)));
    folder.sound(671, later(3, wilt(67, 2)));
}

}  // namespace sample
