// The Threshing Yard: a round floor of beaten clay before the barn, with straw men on one side and the mummers' stage
// on the other.
#include "sample/content/rooms/room_scenes.h"
#include "sample/content/rooms/rooms.h"
#include "sample/content/rooms/scenery.h"

namespace sample {
namespace {

enum { OBJECT_RICK = 1, OBJECT_OPEN_RICK, OBJECT_CART };

constexpr float BACK = 256;  // of barn and wall, just behind the floor's edge
constexpr float GATE_HALF = 62, RING = 185;
constexpr Triple MIDDLE = {0, -40, 0};

constexpr Light STRAW = paint(0xE8C060), STONE = paint(0xB4A898), TIMBER = paint(0x5E3E2A), BOARDS = paint(0xA07850);
constexpr Light BARN = paint(0xA0503C), SACKING = paint(0xC8B088), IRON = paint(0x343A44), LINEN = paint(0xFFF4E4);
constexpr Light POPPY = paint(0xF04838), CORNFLOWER = paint(0x6888F0), CURTAIN = paint(0x3C4C98);
constexpr Light CANDLE = {2.2f, 1.05f, 0.26f};

// ---- The ground

// How far outside the bare earth a place lies: the yard, and the way up to the square.
float beyond_earth(float x, float y) {
    const float yard = std::hypot(std::max(std::abs(x) - 190, 0.0f), std::max(-y - 80, 0.0f)) - 175;
    const float way = std::abs(x) - GATE_HALF + 8;
    return (y > BACK ? way : yard) + 40 * (rough_noise(x / 45, y / 45) - 0.5f);
}

// The flails go round, and so does the straw under them.
void finish_threshing_floor(Spot& spot, float radius, float angle) {
    const float swept = noise(angle * 9, radius / 3.5f);
    const Light clay = blend(paint(0xB09878), paint(0xD8C098), 0.6f * swept + 0.4f * noise(angle * 2, radius / 30));
    const float strewn = ramp(70, 125, radius) * ramp(RING - 12, RING - 40, radius);
    const float stalks = ramp(0.85f - 0.5f * strewn, 1 - 0.5f * strewn, noise(angle * 14 + 40, radius / 2.2f));
    spot.colour = blend(clay, STRAW * (0.8f + 0.6f * swept), stalks);
    if (radius < RING - 17) return;
    const Course kerb = stone_at(angle * 8, (radius - RING) / 17);
    spot.colour = blend(STONE * (0.7f + 0.5f * kerb.shade), paint(0x5C5048), 0.85f * kerb.joint);
}

void finish_ground(Spot& spot) {
    const float x = spot.place.x, y = spot.place.y;
    const float radius = std::hypot(x - MIDDLE.x, y - MIDDLE.y);
    if (radius < RING) return finish_threshing_floor(spot, radius, std::atan2(y - MIDDLE.y, x - MIDDLE.x));

    Light earth = blend(paint(0x846C54), paint(0xAC9470), rough_noise(x / 18, y / 18));
    if (y > 130) earth = earth * (1 - 0.35f * ramp(11, 3, std::abs(std::abs(x) - 28)) * ramp(130, 200, y));  // ruts
    const float chaff =
        ramp(0.62f, 0.78f, noise((x + y) / 9, (x - y) / 2.5f)) * ramp(0.3f, 0.7f, noise(x / 70, y / 70));
    const Light grass = grass_at(spot.place, paint(0x587838), paint(0xA0A848));
    spot.colour = blend(blend(earth, STRAW, chaff), grass, ramp(-10, 14, beyond_earth(x, y)));
}

// ---- What stands about

void finish_straw(Spot& spot) {
    const auto [x, y, z] = spot.place;
    spot.colour = spot.colour * (0.5f + 0.9f * rough_noise((x + 0.6f * y) / 3, z / 18));
}

void finish_cloth(Spot& spot) {
    spot.colour = spot.colour * (0.75f + 0.4f * noise(spot.place.x / 6, spot.place.z / 9));
}

void finish_folds(Spot& spot) { spot.colour = spot.colour * (0.8f + 0.4f * std::sin(spot.place.x / 2.6f)); }

void add_sheaf(Scene& scene, Triple foot) {
    scene.solids.push_back(post(foot, 15, 27, 0.55f, STRAW, finish_straw));
    scene.solids.push_back(post(foot + Triple(0, 0, 25), 9.5f, 4, 1, TIMBER));
    scene.solids.push_back(post(foot + Triple(0, 0, 29), 8, 17, 1.9f, STRAW * 1.2f, finish_straw));
}

void add_sack(Scene& scene, Triple foot) {
    scene.solids.push_back(ball(foot + Triple(0, 0, 15), {15, 13, 21}, SACKING, finish_cloth));
    scene.solids.push_back(post(foot + Triple(0, 0, 33), 3.5f, 9, 2, SACKING * 0.8f));
}

void add_lantern(Scene& scene, Triple place) {
    scene.solids.push_back(post(place, 5, 14, 1.3f, CANDLE * 1.4f, finish_glowing));
    scene.solids.push_back(post(place + Triple(0, 0, 14), 8, 6, 0.2f, IRON));
    scene.lamps.push_back({place + Triple(0, -18, 8), CANDLE * 0.55f, 170});
}

void add_straw_man(Scene& scene, Triple foot, Light coat) {
    auto at = [&](float x, float z) { return foot + Triple(x, 0, z); };
    scene.solids.push_back(post(foot, 3, 60, 1, TIMBER));
    scene.solids.push_back(post(at(0, 26), 15, 16, 0.7f, STRAW, finish_straw));
    scene.solids.push_back(post(at(0, 40), 14, 40, 0.8f, coat, finish_cloth));
    scene.solids.push_back(ball(at(0, 73), {26, 6, 6}, coat, finish_cloth));
    for (float side : {-27, 27}) scene.solids.push_back(ball(at(side, 72), {6, 5, 7}, STRAW * 1.2f, finish_straw));
    scene.solids.push_back(ball(at(0, 91), {11, 11, 13}, SACKING * 1.2f, finish_cloth));
    for (float side : {-4.5f, 4.5f})
        scene.solids.push_back(ball(at(side, 93) + Triple(0, -10, 0), {2, 2, 2}, IRON * 0.3f));
    scene.solids.push_back(post(at(0, 102) + Triple(0, 4, 0), 13, 15, 0.15f, STRAW * 0.8f, finish_straw));
}

void add_barn(Scene& scene) {
    constexpr float LEFT = -540, RIGHT = -GATE_HALF - 34;
    scene.solids.push_back(box({LEFT, BACK, 0}, {RIGHT, 480, 180}, BARN, finish_planks));
    scene.solids.push_back(box({LEFT, BACK - 4, 0}, {RIGHT + 3, BACK + 9, 26}, STONE, finish_masonry));
    for (float x : {-392.0f, RIGHT - 4})
        scene.solids.push_back(box({x - 5, BACK - 3, 26}, {x + 5, BACK + 4, 180}, TIMBER));
    scene.solids.push_back(box({LEFT, BACK - 3, 136}, {RIGHT, BACK, 145}, TIMBER));
    add_lantern(scene, {RIGHT - 28, BACK - 10, 98});

    constexpr Light COATS[] = {paint(0xE07830), paint(0x58A8D8), paint(0x88B850)};
    for (int i = 0; i < 3; i++) add_straw_man(scene, {-322 + 68 * i, 196 + 6 * (i % 2), 0}, COATS[i]);
}

void add_gate(Scene& scene, Dice& dice) {
    scene.solids.push_back(box({-GATE_HALF - 34, BACK, 0}, {-GATE_HALF, BACK + 20, 42}, STONE, finish_masonry));
    scene.solids.push_back(box({GATE_HALF, BACK, 0}, {560, BACK + 20, 42}, STONE, finish_masonry));
    for (float x : {-GATE_HALF - 8, GATE_HALF + 8}) {
        scene.solids.push_back(box({x - 13, BACK - 5, 0}, {x + 13, BACK + 23, 62}, STONE, finish_masonry));
        scene.solids.push_back(ball({x, BACK + 9, 70}, {10, 10, 10}, STONE * 1.2f));
    }
    for (int i = 0; i < 8; i++)
        add_bush(scene, dice, {125 + 58 * i, dice.between(330, 400), 25}, dice.between(38, 52), SHRUB);
    add_flowers(scene, dice, {112, BACK - 6, 6}, 17, HERB, POPPY);
}

void add_stage(Scene& scene) {
    constexpr float LEFT = 165, RIGHT = 385, FRONT = 165, DECK = 24, TOP = 138;
    scene.solids.push_back(box({LEFT, FRONT, 0}, {RIGHT, BACK - 4, DECK}, BOARDS, finish_planks));
    scene.solids.push_back(box({LEFT + 6, BACK - 14, DECK}, {RIGHT - 6, BACK - 10, TOP}, CURTAIN, finish_folds));
    for (float x : {LEFT + 4, RIGHT - 4}) {
        scene.solids.push_back(post({x, BACK - 20, DECK}, 4, TOP - DECK + 14, 1, TIMBER));
        scene.solids.push_back(
            post({x + (x < RIGHT - 9 ? 15 : -15), BACK - 22, DECK}, 9, TOP - DECK, 2, POPPY * 0.6f, finish_folds));
    }
    for (int i = 0; i < 11; i++)
        scene.solids.push_back(ball({LEFT + 10 + 20 * i, BACK - 40, TOP - 4}, {10.5f, 4, 15}, i % 2 ? LINEN : POPPY));

    // A painted moon and its stars, and the footlights.
    scene.solids.push_back(ball({255, BACK - 15, 82}, {17, 2, 21}, STRAW * 1.5f, finish_glowing));
    scene.solids.push_back(ball({264, BACK - 17, 84}, {14, 2, 18}, CURTAIN, finish_folds));
    for (Triple star : {Triple(300, 0, 96), Triple(322, 0, 66), Triple(222, 0, 56), Triple(288, 0, 50)})
        scene.solids.push_back(ball(star + Triple(0, BACK - 15, 0), {3, 2, 4}, LINEN, finish_glowing));
    for (float x : {205, 275, 345}) {
        scene.solids.push_back(ball({x, FRONT + 7, DECK + 4}, {4.5f, 4.5f, 6}, CANDLE * 1.4f, finish_glowing));
        scene.lamps.push_back({{x, FRONT + 22, DECK + 22}, CANDLE * 0.45f, 120});
    }
}

void add_rick(Scene& scene, Triple foot, float radius) {
    scene.solids.push_back(post(foot, radius * 0.9f, radius, 1.1f, STRAW * 0.85f, finish_straw));
    scene.solids.push_back(
        post(foot + Triple(0, 0, radius * 0.95f), radius * 1.12f, radius * 1.1f, 0.06f, STRAW, finish_straw));
    scene.solids.push_back(post(foot + Triple(0, 0, radius * 2), 2, 16, 1, TIMBER));
}

// Solids stand upright, so what leans is made of short pieces.
void add_ladder(Scene& scene, Triple foot, Triple top) {
    constexpr int RUNGS = 6;
    const Triple step = (top - foot) * (1.0f / RUNGS);
    for (int rung = 0; rung < RUNGS; rung++) {
        const Triple place = foot + step * rung;
        for (float side : {-11, 11})
            scene.solids.push_back(post(place + Triple(side, 0, 0), 2.6f, step.z + 2, 1, TIMBER * 1.5f));
        scene.solids.push_back(
            box(place + Triple(-11, -2, step.z / 2), place + Triple(11, 2, step.z / 2 + 4), BOARDS * 0.9f));
    }
}

// Sheaves in rings, with the ears outwards.
void finish_sheaves(Spot& spot) {
    const Triple way = spot.place - YARD_RICK;
    const float angle = std::atan2(way.y, way.x), radius = std::hypot(way.x, way.y);
    if (spot.normal.z > 0.7f) {
        spot.colour = spot.colour * (0.55f + 0.75f * noise(angle * 11 + 40, radius / 14));
    } else {
        const Course sheaf = stone_at(angle * 5, way.z / 15);
        spot.colour = spot.colour * ((0.75f + 0.4f * sheaf.shade) * (1 - 0.5f * sheaf.joint));
        finish_straw(spot);
    }
}

// Half of it is fed already, and the rest is flat enough to stand on.
void add_open_rick(Scene& scene, Triple foot) {
    constexpr float RADIUS = 44;
    const size_t first = scene.solids.size();
    scene.solids.push_back(post(foot, RADIUS, YARD_RICK_HEIGHT, 1.1f, STRAW, finish_sheaves));
    for (float angle = 0; angle < 6.2f; angle += 0.3f)
        scene.solids.push_back(
            ball(foot + Triple(RADIUS * std::cos(angle), RADIUS * std::sin(angle), YARD_RICK_HEIGHT - 5), {9, 9, 6},
                 STRAW, finish_straw));
    add_ladder(scene, foot + Triple(0, -74, 0), foot + Triple(0, -50, YARD_RICK_HEIGHT + 14));
    make_object(scene, first, OBJECT_OPEN_RICK);
    for (size_t i = first; i < scene.solids.size(); i++) scene.solids[i].depth = seen_at(scene.camera, foot).z;
}

void add_cart(Scene& scene, Triple foot) {
    const size_t first = scene.solids.size();
    auto at = [&](float x, float y, float z) { return foot + Triple(x, y, z); };
    scene.solids.push_back(box(at(-44, -26, 24), at(44, 26, 48), BOARDS, finish_planks));
    scene.solids.push_back(ball(at(0, 0, 48), {44, 26, 26}, STRAW * 1.1f, finish_straw));
    for (float side : {-30, 30}) {
        scene.solids.push_back(ball(at(-6, side, 24), {25, 3, 25}, TIMBER));
        scene.solids.push_back(ball(at(-6, side - 1.5f, 24), {19, 3, 19}, BOARDS * 1.2f, finish_planks));
        scene.solids.push_back(ball(at(-6, side - 4, 24), {5, 4, 5}, IRON));
        scene.solids.push_back(box(at(44, side * 0.7f - 2, 24), at(110, side * 0.7f + 2, 29), TIMBER));
    }
    make_object(scene, first, OBJECT_CART);
}

void add_harvest(Scene& scene) {
    const size_t first = scene.solids.size();
    add_rick(scene, {-305, -205, 0}, 44);
    make_object(scene, first, OBJECT_RICK);
    add_open_rick(scene, YARD_RICK);
    add_cart(scene, {300, -205, 0});
    for (Triple foot : {Triple(378, 95, 0), Triple(402, 62, 0), Triple(374, 34, 0), Triple(-372, -70, 0)})
        add_sheaf(scene, foot);
    for (Triple foot : {Triple(372, -50, 0), Triple(376, -84, 0), Triple(-372, 150, 0)}) add_sack(scene, foot);
}

void add_verges(Scene& scene, Dice& dice) {
    for (float x = -330; x <= 330; x += 66) {  // a fence, low enough to hide nobody
        scene.solids.push_back(post({x, -292, 0}, 4.5f, 30, 0.9f, BOARDS * 0.8f, finish_bark));
        for (float z : {11, 22}) scene.solids.push_back(box({x, -294, z}, {x + 66, -290, z + 4}, BOARDS));
    }
    for (int i = 0; i < 380; i++) {
        const Triple foot(dice.between(-450, 450), dice.between(-320, 245), 0);
        if (beyond_earth(foot.x, foot.y) < 6) continue;
        add_tuft(scene, dice, foot, 13, paint(0xA0A848));
        if (i % 2 == 0) add_blossoms(scene, dice, foot, {14, 12, 9}, 3, i % 4 ? POPPY : CORNFLOWER);
    }
}

// A roof out of sight throws its shadow over the near corner.
float past_the_roof(float x, float y) {
    return 0.3f + 0.7f * ramp(-400, -250, y + 0.35f * x + 40 * noise(x / 60, y / 60));
}

Light dusty_air(Light seen, Triple place) {
    const float edge = ramp(240, 560, std::hypot(place.x * 0.85f, place.y - 30));
    return blend(seen, seen * Light(0.55f, 0.52f, 0.7f), edge) + Light(0.016f, 0.009f, 0.008f);
}

}  // namespace

Scene yard_scene() {
    Scene scene = {.camera = ROOM_CAMERA,
                   .ground = finish_ground,
                   .sunlight = {ROOM_SUNLIGHT.x, ROOM_SUNLIGHT.y, ROOM_SUNLIGHT.z},
                   .sun = {2.1f, 1.25f, 0.44f},
                   .sky = {0.3f, 0.33f, 0.54f},
                   .canopy = past_the_roof,
                   .air = dusty_air};
    Dice dice = {MAP_YARD};
    add_barn(scene);
    add_gate(scene, dice);
    add_stage(scene);
    add_harvest(scene);
    add_verges(scene, dice);
    return scene;
}

}  // namespace sample
