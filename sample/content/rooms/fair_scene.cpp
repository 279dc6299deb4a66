// The fairground at nightfall: four striped booths under strings of lights, and a gate between them.
#include "sample/content/rooms/fair.h"
#include "sample/content/rooms/room_scenes.h"
#include "sample/content/rooms/scenery.h"

namespace sample {
namespace {

enum { OBJECT_GATE = 1 };

constexpr float FRONT = 125, BACK = 215, HALF_WIDTH = 62, COUNTER = 46, EAVES = 112;

constexpr Light TIMBER = paint(0x7A5434), CANVAS = paint(0xFFF0D8), STRAW = paint(0xE8C068), BRASS = paint(0xF0B840);
constexpr Light CANDLE = {2.2f, 1.2f, 0.36f};
constexpr Light STRIPES[] = {paint(0x48A860), paint(0xE89830), paint(0x3880D0), paint(0xE04050)};
constexpr Light BULBS[] = {{3, 1.7f, 0.3f}, {3, 0.4f, 0.45f}, {0.5f, 2.2f, 0.6f}, {3, 2.3f, 1.1f}, {0.5f, 1.1f, 3}};
constexpr Leaves HEDGE = {paint(0x20483C), paint(0x5C9450), 5.5f};

// ---- The ground

float beyond_sand(float x, float y) {
    float yard = std::hypot(std::max(std::abs(x) - 230, 0.0f), std::max(-y - 50, 0.0f)) - 150;
    return (y > FRONT ? std::abs(x) - 85 : yard) + 36 * (rough_noise(x / 40, y / 40) - 0.5f);
}

// Red sand with confetti, and a round floor of boards for dancing.
void finish_ground(Spot& spot) {
    const float x = spot.place.x, y = spot.place.y, from_middle = std::hypot(x, y + 65);
    Light sand =
        blend(paint(0xA87860), paint(0xD8AC84), rough_noise(x / 30, y / 30)) * (0.85f + 0.3f * noise(x / 3, y / 3));
    if (from_middle < 112) {
        const Course board = stone_at(x / 90, y / 17);
        const float point = std::abs(2 * within_cell(std::atan2(y + 65, x) * 12 / 6.2832f) - 1);
        sand = blend(paint(0xA8784C), paint(0xD0A068), board.shade);
        if (from_middle < 24 + 44 * point * point) sand = from_middle < 18 ? BRASS : STRIPES[3];
        if (from_middle > 99) sand = STRIPES[2];
        sand = sand * (1 - 0.55f * board.joint);
    }
    if (float luck = chance(cell_of(x / 4), cell_of(y / 4)); luck < 0.006f) sand = STRIPES[int(luck * 4000) % 4] * 1.5f;
    spot.colour = blend(sand, grass_at(spot.place, paint(0x3C6C3C), paint(0x7C9C48)), ramp(-10, 10, beyond_sand(x, y)));
}

// ---- The booths

void finish_stripes(Spot& spot) {
    if (cell_of(spot.place.x / 15.5f) % 2) spot.colour = CANVAS;
    spot.glow = spot.colour * 0.12f;  // the lamp inside shines through
}

// What each booth has on its counter: a running bird, a fort, a diving boat, a bunch of balloons.
void add_emblem(Scene& scene, size_t booth, Triple foot) {
    auto add = [&](Triple at, Triple reach, Light colour) { scene.solids.push_back(ball(foot + at, reach, colour)); };
    auto add_post = [&](Triple at, float radius, float height, float taper, Light colour) {
        scene.solids.push_back(post(foot + at, radius, height, taper, colour));
    };
    switch (FAIR_GAMES[booth]) {
    case FairGame::Race:
        for (float leg : {-4, 4}) add_post({leg, 0, 0}, 1.5f, 14, 1, BRASS);
        add({0, 0, 20}, {14, 9, 9}, paint(0x58C8C0));
        add_post({10, 0, 22}, 3.5f, 16, 0.8f, paint(0x58C8C0));
        add({11, 0, 40}, {6, 5, 5}, paint(0x58C8C0));
        add({19, 0, 39}, {5, 2, 2}, BRASS);
        break;
    case FairGame::Condor:
        scene.solids.push_back(box(foot + Triple(-16, -5, 0), foot + Triple(16, 5, 17), CANVAS * 0.6f, finish_masonry));
        for (float side : {-16, 16}) {
            add_post({side, 0, 0}, 7, 27, 1, CANVAS * 0.7f);
            add_post({side, 0, 27}, 9, 16, 0.1f, STRIPES[3]);
        }
        break;
    case FairGame::Submarine:
        add({0, 0, 13}, {25, 9, 10}, BRASS);
        add_post({-2, 0, 20}, 6, 11, 0.8f, BRASS);
        add_post({-2, 0, 31}, 1.5f, 10, 1, CANVAS);
        for (float window : {-11, 0, 11}) add({window, -8, 15}, {3, 2, 3}, STRIPES[2] * 2);
        break;
    case FairGame::Coaster:
        for (int i = 0; i < 3; i++) {
            add_post({12 * i - 12, 0, 0}, 0.8f, 22, 1, CANVAS);
            add({13 * i - 13, -2, 27 + 9 * (i % 2)}, {9, 9, 11}, STRIPES[i] * 1.5f);
        }
    }
}

void add_booth(Scene& scene, size_t booth) {
    const float x = BOOTH_X[booth], left = x - HALF_WIDTH, right = x + HALF_WIDTH;
    const Light colour = STRIPES[booth];
    auto& solids = scene.solids;
    solids.push_back(box({left, BACK - 30, 0}, {right, BACK, EAVES}, colour * 0.5f, finish_planks));
    solids.push_back(box({left, FRONT - 14, 0}, {right, FRONT + 20, COUNTER}, colour, finish_planks));
    solids.push_back(box({left - 3, FRONT - 18, COUNTER}, {right + 3, FRONT + 22, COUNTER + 5}, TIMBER * 1.8f));
    for (float side : {left + 3, right - 3}) solids.push_back(post({side, FRONT + 18, 0}, 3.5f, EAVES, 1, CANVAS));

    // The roof rises in thin steps, and has a scalloped edge.
    for (float step = 0; step < 22; step++) {
        solids.push_back(box({left - 4 + step, FRONT + 28 + 2 * step, EAVES + 1.6f * step},
                             {right + 4 - step, BACK + 6, EAVES + 1.6f * step + 2}, colour, finish_stripes));
    }
    for (float along = std::ceil(left / 15.5f - 0.5f) + 0.5f; along * 15.5f < right + 4; along++)
        solids.push_back(ball({along * 15.5f, FRONT + 27, EAVES - 1}, {8, 2, 11}, colour, finish_stripes));

    add_emblem(scene, booth, {x + (x < 0 ? -22 : 22), FRONT - 4, COUNTER + 5});
    scene.lamps.push_back({{x, FRONT - 45, 105}, CANDLE * 0.95f, 215});
}

// ---- The lights

void add_light_string(Scene& scene, Triple from, Triple to, float sag) {
    const int beads = int(length(to - from) / 2);
    for (int bead = 0; bead <= beads; bead++) {
        const float share = float(bead) / beads;
        const Triple place = blend(from, to, share) - Triple(0, 0, 4 * sag * share * (1 - share));
        const bool is_bulb = bead % 10 == 5;
        Solid solid = is_bulb ? ball(place - Triple(0, 0, 4), {4.2f, 4.2f, 5}, BULBS[bead / 10 % 5], finish_glowing)
                              : ball(place, {1.2f, 1, 1}, TIMBER * 0.3f);
        solid.casts_shadow = false;
        scene.solids.push_back(solid);
    }
}

void add_mast(Scene& scene, Triple foot, float height) {
    scene.solids.push_back(post(foot, 4.5f, height, 0.7f, CANVAS));
    scene.solids.push_back(ball(foot + Triple(0, 0, height + 5), {8, 8, 9}, CANDLE * 1.3f, finish_glowing));
    scene.lamps.push_back({foot + Triple(0, 0, height), CANDLE * 0.55f, height + 110});
}

void add_lights(Scene& scene) {
    constexpr float HEIGHT = 180, GATE = 112, Y = FRONT + 8;
    for (float side : {-1, 1}) {
        add_mast(scene, {side * GATE, Y, 0}, HEIGHT);
        add_mast(scene, {side * 260, Y, 0}, HEIGHT - 8);
        add_light_string(scene, {side * GATE, Y, HEIGHT}, {side * 260, Y, HEIGHT - 8}, 22);
        add_light_string(scene, {side * 260, Y, HEIGHT - 8}, {side * 440, Y, HEIGHT}, 24);
    }
    const size_t first = scene.solids.size();
    add_light_string(scene, {-GATE, Y, HEIGHT}, {GATE, Y, HEIGHT}, 20);
    make_object(scene, first, OBJECT_GATE);
    scene.lamps.push_back({{0, -40, 170}, CANDLE * 0.8f, 400});

    // A low rope of lights closes the near side.
    for (float x = -330; x < 340; x += 165) {
        add_mast(scene, {x, -272, 0}, 34);
        if (x < 300) add_light_string(scene, {x, -272, 32}, {x + 165, -272, 32}, 14);
    }
}

// ---- Around it

void add_surroundings(Scene& scene, Dice& dice) {
    for (float x = 135; x < 560; x += 52) {
        for (float side : {-1, 1}) {
            add_bush(scene, dice, {side * x, dice.between(265, 300), 30}, dice.between(38, 48), HEDGE);
            add_bush(scene, dice, {side * (x + 10), dice.between(370, 430), 30}, dice.between(45, 58), HEDGE);
        }
    }
    for (Triple bale : {Triple(-372, -150, 0), Triple(-362, -205, 0), Triple(366, -165, 0)})
        scene.solids.push_back(box(bale - Triple(30, 19, 0), bale + Triple(30, 19, 26), STRAW, finish_bark));
    for (Triple pumpkin : {Triple(340, -215, 10), Triple(368, -165, 36), Triple(-368, -150, 36)})
        scene.solids.push_back(ball(pumpkin, {14, 14, 11}, paint(0xF08828), finish_bark));
    for (int i = 0; i < 300; i++) {
        const Triple foot(dice.between(-430, 430), dice.between(-310, 100), 0);
        if (beyond_sand(foot.x, foot.y) < 12) continue;
        add_tuft(scene, dice, foot, 12, paint(0x78A048));
        if (i % 5 == 0) add_flowers(scene, dice, foot, 10, HERB, i % 2 ? CANVAS : STRIPES[3] * 1.4f);
    }
}

Light night_air(Light seen, Triple place) {
    const float edge = ramp(260, 560, std::hypot(place.x * 0.75f, place.y));
    return blend(seen, seen * Light(0.5f, 0.52f, 0.8f), edge) + Light(0.006f, 0.004f, 0.014f);
}

}  // namespace

Scene fair_scene() {
    Scene scene = {.camera = ROOM_CAMERA,
                   .ground = finish_ground,
                   .sunlight = {ROOM_SUNLIGHT.x, ROOM_SUNLIGHT.y, ROOM_SUNLIGHT.z},
                   .sun = {0.55f, 0.3f, 0.22f},
                   .sky = {0.17f, 0.19f, 0.42f},
                   .air = night_air};
    Dice dice = {MAP_FAIR};
    for (size_t booth = 0; booth < std::size(BOOTH_X); booth++) add_booth(scene, booth);
    add_lights(scene);
    add_surroundings(scene, dice);
    return scene;
}

}  // namespace sample
