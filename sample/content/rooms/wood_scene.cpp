// A path through a misty wood, with the last sunbeams slanting across it.
#include "sample/content/rooms/room_scenes.h"
#include "sample/content/rooms/rooms.h"
#include "sample/content/rooms/scenery.h"

namespace sample {
namespace {

constexpr Light BARK = paint(0x6C5844), ROCK = paint(0x8C9498), MIST = {0.17f, 0.3f, 0.35f};
constexpr Light BLUEBELL = paint(0x8C94FF), ANEMONE = paint(0xF4F4E8);
constexpr Leaves BEECH = {paint(0x1C4838), paint(0x6CA850), 5.5f};
constexpr Leaves MAPLE = {paint(0x903820), paint(0xFFA838), 4.6f};
constexpr Leaves FIR = {paint(0x143830), paint(0x5C9C68)};
constexpr Leaves THICKET = {paint(0x1C4034), paint(0x548C50), 6.5f};

constexpr Triple POND = {170, 262, 0};

// ---- The ground

float beyond_path(float x, float y) {
    return std::abs(y - 24 * std::sin(x / 170)) - 50 + 50 * (rough_noise(x / 55, y / 40) - 0.5f);
}

// 1 on its bank.
float from_pond(Triple place) {
    return length((place - POND) / Triple(150, 78, 1)) + 0.25f * (noise(place.x / 50, place.y / 50) - 0.5f);
}

// The same for the hollow that the star has burnt.
float from_star(Triple place) {
    return std::hypot(place.x - FALLEN_STAR.x, place.y - FALLEN_STAR.y) / 44 +
           0.5f * (noise(place.x / 14, place.y / 14) - 0.5f);
}

void finish_ground(Spot& spot) {
    float x = spot.place.x, y = spot.place.y;
    Light moss = grass_at(spot.place, paint(0x305C40), paint(0x6C9848));
    Light earth = blend(paint(0x8C7458), paint(0xB8A078), rough_noise(x / 50, y / 14));
    earth = earth * (0.8f + 0.4f * noise(x / 4, y / 4));
    float beyond = beyond_path(x, y);
    spot.colour = blend(earth * (1 - 0.45f * ramp(-22, 4, beyond)), moss, ramp(-6, 12, beyond));

    const Light ashes = blend(paint(0x241C20), paint(0x5C4C44), noise(x / 5, y / 5));
    spot.colour = blend(spot.colour, ashes, ramp(1.15f, 0.7f, from_star(spot.place)));

    if (float out = from_pond(spot.place); out < 1.12f) {
        float ripples = ramp(0.55f, 0.85f, noise(x / 36, y / 5));
        spot.colour = blend(paint(0x183038), spot.colour * 0.5f, ramp(0.92f, 1.04f, out));
        spot.glow = MIST * Light(0.6f, 0.8f, 1) * (ramp(1, 0.7f, out) * (0.5f + 0.7f * ripples));
    }
}

// ---- Plants

void finish_mossy_bark(Spot& spot) {
    float moss = ramp(60, 0, spot.place.z + 70 * (noise(spot.place.x / 9, spot.place.z / 14) - 0.4f));
    spot.colour = blend(spot.colour, paint(0x54803C), 0.8f * moss);
    finish_bark(spot);
}

void finish_birch(Spot& spot) {
    spot.colour = spot.colour * (1 - 0.9f * ramp(0.6f, 0.72f, noise(spot.place.x / 9, spot.place.z / 5)));
}

void add_fern(Scene& scene, Dice& dice, Triple foot, float size) {
    Light colour = blend(paint(0x3C8050), paint(0x88B858), dice.between(0, 1));
    for (int frond = 0; frond < 8; frond++) {
        float angle = frond * 0.785f + dice.between(0, 0.5f), reach = size * dice.between(0.75f, 1.1f);
        for (float out = 0.15f; out < 1; out += 0.1f) {
            Triple arch(out * std::cos(angle), out * std::sin(angle), out * (1.7f - 1.3f * out));
            Solid leaflet =
                ball(foot + arch * reach, Triple(1, 1, 0.4f) * (size * 0.15f * (1.25f - out)), colour * (0.5f + out));
            leaflet.lean = {0, 0, 1};
            scene.solids.push_back(leaflet);
        }
    }
}

void add_toadstools(Scene& scene, Dice& dice, Triple middle) {
    for (int i = 0; i < 4; i++) {
        Triple foot = middle + dice.direction() * Triple(24, 16, 0);
        float size = dice.between(5, 9);
        Triple cap = foot + Triple(0, 0, 1.9f * size);
        scene.solids.push_back(post(foot, size * 0.35f, size * 1.9f, 0.8f, ANEMONE));
        scene.solids.push_back(ball(cap, Triple(1, 1, 0.55f) * size, paint(0xF04830)));
        scene.solids.push_back(ball(cap + Triple(-0.3f, -0.3f, 0.45f) * size, {1.7f, 1.7f, 1}, ANEMONE));
    }
}

void add_rocks(Scene& scene, Dice& dice, Triple foot, float size) {
    for (float share : {1.0f, 0.6f, 0.4f}) {
        scene.solids.push_back(ball(foot, Triple(1.15f, 0.9f, 0.85f) * (size * share), ROCK, finish_rock));
        foot = foot + Triple(size * share * 1.2f, dice.between(-0.7f, 0) * size, 0);
    }
}

// Their crowns are above the picture, and the canopy stands in for their shade.
void add_far_trees(Scene& scene, Dice& dice) {
    struct Row {
        float y, step, radius;
    };
    for (Row row : {Row{205, 170, 23}, Row{285, 120, 17}, Row{360, 85, 14}, Row{430, 70, 11}}) {
        for (float x = -930 + row.y / 4; x < 950; x += row.step) {
            Triple foot(x + dice.between(-0.3f, 0.3f) * row.step, row.y + dice.between(-15, 25), 0);
            if (from_pond(foot) < 1.2f) continue;
            if (dice.between(0, 1) < 0.25f)
                scene.solids.push_back(post(foot, row.radius * 0.55f, 260, 0.7f, paint(0xE0E0D0), finish_birch));
            else
                add_trunk(scene, dice, foot, row.radius * dice.between(0.8f, 1.25f), 260, BARK, finish_mossy_bark);
        }
    }
    for (int i = 0; i < 26; i++) {
        Triple foot(dice.between(-920, 920), dice.between(255, 440), 6);
        if (from_pond(foot) > 1.35f) add_bush(scene, dice, foot, dice.between(22, 38), THICKET);
    }
    // The lowest boughs hang into the picture.
    for (float x : {-760, -700, -430, -365, -300, -70, 390, 455, 700, 765})
        add_bush(scene, dice, {x, dice.between(195, 215), dice.between(175, 200)}, dice.between(36, 48), BEECH);
}

// Whorls of drooping twigs around a dark cone.
void add_fir(Scene& scene, Dice& dice, Triple foot, float height) {
    const float radius = height * 0.33f, lowest = height * 0.2f;
    scene.solids.push_back(post(foot, height / 24, lowest, 0.8f, BARK, finish_mossy_bark));
    scene.solids.push_back(post(foot + Triple(0, 0, lowest), radius * 0.65f, height - lowest, 0.02f, FIR.dark));
    for (float up = 0; up < 1; up += 0.125f) {
        float reach = radius * (1.02f - up);
        for (float angle = dice.between(0, 0.3f); angle < 6.28f; angle += std::min(19 / reach, 1.2f)) {
            Triple way(std::cos(angle), std::sin(angle), 0);
            float twig = reach * dice.between(0.85f, 1.12f);
            for (float out = twig * 0.4f; out < twig; out += 3) {
                float share = out / twig;
                Triple place = foot + way * out + Triple(0, 0, lowest + (height - lowest) * up + 14 - 20 * share);
                Solid needles = ball(place, Triple(1, 1, 0.6f) * (10.5f - 7.5f * share),
                                     blend(FIR.dark, FIR.bright, share * share * dice.between(0.7f, 1.2f)));
                needles.lean = way + Triple(0, 0, 0.6f);
                scene.solids.push_back(needles);
            }
        }
    }
}

void add_maple(Scene& scene, Dice& dice, Triple foot) {
    add_trunk(scene, dice, foot, 11, 130, BARK, finish_mossy_bark);
    add_crown(scene, dice, foot + Triple(0, 0, 150), 54, MAPLE);
    for (Triple bough : {Triple(-52, -6, 118), Triple(50, -12, 126), Triple(74, 0, 108), Triple(-22, -34, 122)})
        add_bush(scene, dice, foot + bough, dice.between(22, 30), MAPLE);
}

void add_near_trees(Scene& scene, Dice& dice) {
    constexpr float ROW = -200;
    int object = 0;
    for (auto [x, height] : {std::pair{-345.0f, 215.0f}, {-262, 135}, {410, 230}}) {
        size_t first = scene.solids.size();
        add_fir(scene, dice, {x, ROW, 0}, height);
        make_object(scene, first, ++object);
    }
    size_t first = scene.solids.size();
    add_maple(scene, dice, {70, ROW, 0});
    make_object(scene, first, ++object);
}

// What stands higher than a shoe keeps off the floor, which reaches from y -150 to 150.
void add_undergrowth(Scene& scene, Dice& dice) {
    for (int i = 0; i < 64; i++) {
        Triple foot(dice.between(-850, 850), i % 2 ? dice.between(180, 290) : dice.between(-310, -205), 0);
        if (from_pond(foot) > 1.1f) add_fern(scene, dice, foot, dice.between(28, 44));
    }
    for (float x : {-610, -480, -130, 230, 560, 640})
        add_bush(scene, dice, {x, dice.between(-315, -285), 0}, dice.between(32, 46), THICKET);
    for (Triple foot : {Triple(-560, 190, 0), Triple(10, 215, 0), Triple(300, 200, 0), Triple(-110, -215, 0)})
        add_rocks(scene, dice, foot, 27);
    add_rocks(scene, dice, {812, 60, 0}, 42);
    for (Triple foot : {Triple(-240, 175, 0), Triple(520, 180, 0), Triple(-450, -190, 0), Triple(200, -190, 0)})
        add_toadstools(scene, dice, foot);

    for (int i = 0; i < 900; i++) {
        Triple foot(dice.between(-880, 880), dice.between(-310, 300), 0);
        if (float out = from_pond(foot); out < 1) {
            if (out > 0.4f) scene.solids.push_back(ball(foot, {10, 9, 1}, paint(0x6CA860)));  // a lily pad
        } else if (beyond_path(foot.x, foot.y) < 0) {
            if (i % 2) scene.solids.push_back(ball(foot, Triple(1.3f, 1, 0.6f) * dice.between(2, 5), ROCK));
        } else if (float drift = noise(foot.x / 130, foot.y / 90); drift > 0.62f) {
            add_blossoms(scene, dice, foot, {24, 20, 8}, 8, BLUEBELL);
        } else if (drift < 0.2f) {
            add_blossoms(scene, dice, foot, {20, 16, 6}, 3, ANEMONE);
        } else {
            add_tuft(scene, dice, foot, 13, paint(0x6CA050));
        }
    }
    // Nothing has grown back in the hollow.
    std::erase_if(scene.solids, [](const Solid& solid) { return from_star(solid.centre) < 1; });
}

void add_fireflies(Scene& scene, Dice& dice) {
    constexpr Light SPARK = {2.4f, 2.6f, 0.6f};
    for (int i = 0; i < 22; i++) {
        Triple place(dice.between(-800, 800), i % 3 ? dice.between(170, 240) : dice.between(-290, -240),
                     dice.between(25, 70));
        scene.solids.push_back(ball(place, {1.9f, 1.9f, 1.9f}, SPARK, finish_glowing));
        scene.solids.back().casts_shadow = false;
    }
}

// ---- Light

float through_leaves(float x, float y) {
    float glades = noise(x / 210 + 3, y / 150) + 0.27f * ramp(210, 70, std::abs(y + 40));
    for (float near_tree : {-200, 215, 540}) glades += 0.4f * ramp(150, 50, std::hypot(x - near_tree, y + 100));
    return 0.06f + 0.94f * ramp(0.66f, 0.84f, 0.62f * glades + 0.5f * rough_noise(x / 34, y / 26));
}

Light misty_air(Light seen, Triple place) {
    float banks = rough_noise(place.x / 240, place.y / 110);
    float mist = ramp(60, 560, place.y + 150 * (banks - 0.5f) - 0.15f * place.z);
    seen =
        blend(seen * (0.55f + 0.45f * ramp(-330, -120, place.y)), MIST * (0.85f + 0.5f * banks), 0.015f + 0.95f * mist);

    // Sunbeams, which slant down to the right and fade on their way.
    Triple on_screen = seen_at(ROOM_CAMERA, place);
    float across = on_screen.x - 0.75f * on_screen.y;
    float beam = ramp(0.45f, 0.95f, 0.7f * noise(across / 46, 7) + 0.4f * noise(across / 9, 2));
    return seen + Light(0.27f, 0.2f, 0.06f) * (beam * beam * ramp(70, -120, on_screen.y));
}

}  // namespace

Scene wood_scene() {
    Scene scene = {.camera = ROOM_CAMERA,
                   .ground = finish_ground,
                   .sunlight = {ROOM_SUNLIGHT.x, ROOM_SUNLIGHT.y, ROOM_SUNLIGHT.z},
                   .sun = {2.3f, 1.55f, 0.55f},
                   .sky = {0.27f, 0.41f, 0.6f},
                   .canopy = through_leaves,
                   .air = misty_air};
    Dice dice = {MAP_WOOD};
    add_far_trees(scene, dice);
    add_near_trees(scene, dice);
    add_undergrowth(scene, dice);
    add_fireflies(scene, dice);
    return scene;
}

}  // namespace sample
