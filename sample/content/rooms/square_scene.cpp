// A small square on a summer evening: a house front, a garden wall, a tree and a lamp.
#include "sample/content/rooms/room_scenes.h"
#include "sample/content/rooms/rooms.h"
#include "sample/content/rooms/scenery.h"

namespace sample {
namespace {

enum { OBJECT_TREE = 1, OBJECT_LAMP, OBJECT_FIRST_POST };

constexpr float FRONT = 256;  // of house and wall, just behind the floor's edge
constexpr float HOUSE_END = 50, DOOR = -200, DOOR_HALF = 31, DOOR_HEIGHT = 122;

constexpr Light STONE = paint(0xB4A898), TIMBER = paint(0x5E3E2A), PLASTER = paint(0xEAD8B8);
constexpr Light SHUTTER = paint(0x3F7C84), IRON = paint(0x343A44), CLAY = paint(0xB8643C);
constexpr Light CANDLE = {2.2f, 1.05f, 0.26f};
constexpr Light ROSE = paint(0xF05870), MARIGOLD = paint(0xFFC840), DAISY = paint(0xFFF4E4), LILAC = paint(0xA888F0);
constexpr Leaves LINDEN = {paint(0x2C5A34), paint(0x9CBC48), 5.2f};

// ---- The ground

// How far outside the paving a place lies: a rounded square, with a way out to the east.
float beyond_paving(float x, float y) {
    float across = std::max(std::abs(x + 15) - 215, 0.0f), down = std::max(-y - 105, 0.0f);
    float square = std::hypot(across, down) - 125;
    float way_out = x > 0 ? std::abs(y - 18 * std::sin((x - 300) / 70)) - 52 : square;
    return std::min(square, way_out) + 34 * (rough_noise(x / 45, y / 45) - 0.5f);
}

// The same for the three ways that are not paved: the road to the west, and two tracks to the south.
float beyond_ways(float x, float y) {
    float road = x < -250 ? std::abs(y + 135 + 10 * std::sin(x / 50)) - 58 : 100;
    float tracks = y < -170 ? std::abs(std::abs(x) - 150) - 74 : 100;
    return std::min(road, tracks) + 24 * (rough_noise(x / 30, y / 30) - 0.5f);
}

// Trodden earth with two ruts. Chaff has blown up the way from the yard, and the fair's is strewn with red sand.
Light way_colour(float x, float y) {
    bool is_road = x < -250;
    float from_middle = is_road ? y + 135 + 10 * std::sin(x / 50) : std::abs(x) - 150;
    Light earth = blend(paint(0x9C8468), paint(0xC4AC84), rough_noise(x / 14, y / 14));
    if (x > 0) earth = earth * Light(1.7f, 1.1f, 0.8f);
    earth = earth * (1 - 0.4f * ramp(11, 3, std::abs(std::abs(from_middle) - 28)));
    float chaff = is_road || x > 0 ? 0 : ramp(0.55f, 0.7f, noise((x + y) / 9, (x - y) / 2.5f));
    return blend(earth, paint(0xF0D070), chaff);
}

// Rings of setts around a star in the middle, and plain rows outside them.
void pave(Spot& spot) {
    constexpr float RING = 19, RINGS = 7;
    float x = spot.place.x - 20, y = spot.place.y - 10;
    float radius = std::hypot(x, y), angle = std::atan2(y, x);
    int ring = cell_of(radius / RING);
    Course stone = ring < RINGS ? stone_at(angle * (ring + 0.5f) * 0.85f, radius / RING) : stone_at(x / 25, y / 21);

    Light colour = blend(paint(0x8E8C90), paint(0xC8B490), stone.shade);
    if (ring == RINGS - 1 || ring == 3) colour = blend(paint(0xA06C58), paint(0xC08868), stone.shade);
    if (ring < 3) {
        float point = std::abs(2 * within_cell(angle * 8 / 6.2832f) - 1);
        bool in_star = radius < 22 + 34 * point * point;
        colour = in_star ? paint(0xE4CC9C) : paint(0x788090);
        stone = {.joint = ramp(53, 57, radius)};
    }
    float moss = ramp(0.5f, 0.75f, noise(x / 80, y / 80) + 0.3f * ramp(-90, 0, beyond_paving(x + 20, y + 10)));
    colour = colour * (0.72f + 0.36f * noise(x / 110 + 9, y / 90) + 0.2f * noise(x / 4, y / 4));
    spot.colour = blend(colour, blend(paint(0x5C5048), paint(0x4C6434), moss), 0.85f * stone.joint);
    if (ring >= RINGS) spot.normal = unit({0.25f * stone.along, 0.25f * stone.across, 1});
}

void finish_ground(Spot& spot) {
    const float x = spot.place.x, y = spot.place.y;
    float beyond = y > FRONT + 10 ? 100 : beyond_paving(x, y);
    if (beyond < 8) pave(spot);
    if (beyond >= -8) {
        Light grass = grass_at(spot.place, paint(0x4C7838), paint(0x8CA848));
        spot.colour = blend(spot.colour, blend(paint(0x6C6040), grass, ramp(-4, 16, beyond)), ramp(-8, 4, beyond));
    }
    // Feet carry a way's dust some steps onto the paving.
    float dust = ramp(6, -8, beyond_ways(x, y)) * ramp(x < -250 ? -95 : -40, x < -250 ? -45 : 0, beyond);
    if (dust > 0) spot.colour = blend(spot.colour, way_colour(x, y), dust);
}

// ---- The house

void finish_plaster(Spot& spot) {
    spot.colour = spot.colour * (0.8f + 0.3f * rough_noise(spot.place.x / 22, spot.place.z / 22));
}

void finish_lit_room(Spot& spot) {
    spot.glow = spot.colour * (0.35f + 0.75f * ramp(125, 55, spot.place.z));
    spot.colour = {};
}

// Stands out from the house front by `depth`.
void add_to_front(Scene& scene, float middle, float half_width, float low, float high, float depth, Light colour,
                  Finish finish = nullptr) {
    scene.solids.push_back(
        box({middle - half_width, FRONT - depth, low}, {middle + half_width, FRONT + 1, high}, colour, finish));
}

void add_window(Scene& scene, Dice& dice, float x, Light flowers) {
    add_to_front(scene, x, 27, 58, 122, 2, TIMBER);
    add_to_front(scene, x, 22, 63, 117, 2.5f, CANDLE, finish_lit_room);
    add_to_front(scene, x, 1.6f, 63, 117, 3.5f, TIMBER);
    add_to_front(scene, x, 22, 92, 96, 3.5f, TIMBER);
    for (float side : {-37, 37}) add_to_front(scene, x + side, 10, 60, 120, 4, SHUTTER, finish_planks);
    add_to_front(scene, x, 31, 40, 54, 14, TIMBER * 1.5f, finish_planks);
    for (float along = -24; along <= 24; along += 12)
        add_flowers(scene, dice, {x + along, FRONT - 10, 55}, 8, HERB, flowers);
    scene.lamps.push_back({{x, FRONT - 30, 85}, CANDLE * 0.4f, 150});
}

void add_door(Scene& scene, bool open) {
    add_to_front(scene, DOOR, DOOR_HALF + 14, 0, 5, 20, STONE * 1.15f, finish_plaster);
    for (float side : {-1, 1})
        add_to_front(scene, DOOR + side * (DOOR_HALF + 5), 5, 0, DOOR_HEIGHT, 8, STONE * 1.2f, finish_masonry);
    add_to_front(scene, DOOR, DOOR_HALF + 13, DOOR_HEIGHT, DOOR_HEIGHT + 11, 9, STONE * 1.2f, finish_plaster);

    constexpr Light LEAF = paint(0xA8442C);
    if (open) {
        add_to_front(scene, DOOR, DOOR_HALF, 5, DOOR_HEIGHT, 5, CANDLE * 0.8f, finish_lit_room);
        add_to_front(scene, DOOR, DOOR_HALF, 5, 34, 5.5f, CANDLE * paint(0xB09888),
                     finish_glowing);  // the floor inside
        add_to_front(scene, DOOR - DOOR_HALF + 7, 7, 5, DOOR_HEIGHT, 6, LEAF * 0.7f, finish_planks);
        scene.lamps.push_back({{DOOR, FRONT - 36, 36}, CANDLE * 1.5f, 105});
        return;
    }
    add_to_front(scene, DOOR, DOOR_HALF, 5, DOOR_HEIGHT, 5, LEAF, finish_planks);
    for (float hinge : {28, 98}) add_to_front(scene, DOOR - 10, 21, hinge, hinge + 5, 6, IRON);
    scene.solids.push_back(ball({DOOR + 21, FRONT - 8, 62}, {3.5f, 3.5f, 3.5f}, MARIGOLD));
}

void add_barrel(Scene& scene, Triple foot) {
    scene.solids.push_back(post(foot, 19, 46, 0.92f, paint(0x9C7048), finish_planks));
    for (float hoop : {8, 32}) scene.solids.push_back(post(foot + Triple(0, 0, hoop), 19.8f - hoop / 30, 4, 1, IRON));
}

void add_house(Scene& scene, Dice& dice, bool door_open) {
    constexpr float LEFT = -520, MIDDLE = (LEFT + HOUSE_END) / 2, HALF = (HOUSE_END - LEFT) / 2;
    scene.solids.push_back(box({LEFT, FRONT, 0}, {HOUSE_END, 480, 175}, PLASTER, finish_plaster));
    add_to_front(scene, MIDDLE, HALF + 2, 0, 34, 4, STONE, finish_masonry);
    for (float beam : {34, 134}) add_to_front(scene, MIDDLE, HALF, beam, beam + 8, 3, TIMBER, finish_plaster);
    for (float beam : {-400, -262, -138, -2, 45}) add_to_front(scene, beam, 5, 34, 175, 3, TIMBER, finish_plaster);
    add_window(scene, dice, -331, ROSE);
    add_window(scene, dice, -70, ROSE);
    add_door(scene, door_open);

    for (float x : {DOOR - 62, DOOR + 62}) {
        scene.solids.push_back(post({x, FRONT - 12, 0}, 9, 20, 1.35f, CLAY));
        add_flowers(scene, dice, {x, FRONT - 12, 29}, 13, HERB, x < DOOR ? LILAC : MARIGOLD);
    }
    // A rose climbs the corner.
    for (float height = 8; height < 170; height += 13) {
        Triple place(HOUSE_END - 8 - dice.between(0, 8 + height * 0.3f), FRONT - 2, height);
        add_flowers(scene, dice, place, dice.between(12, 17), HERB, DAISY);
    }
    add_barrel(scene, {-392, 226, 0});
    add_barrel(scene, {-412, 184, 0});
}

// ---- Outdoors

void add_cat(Scene& scene, Triple seat) {
    constexpr Light FUR = paint(0xE08838);
    scene.solids.push_back(ball(seat + Triple(0, 0, 11), {11, 9, 15}, FUR));
    scene.solids.push_back(ball(seat + Triple(-3, -6, 13), {5, 4, 9}, DAISY));
    scene.solids.push_back(ball(seat + Triple(-3, -3, 30), {8.5f, 7, 7}, FUR));
    for (float side : {-8, 2}) scene.solids.push_back(post(seat + Triple(side, -1, 33), 3.2f, 12, 0.1f, FUR));
    for (float along = 0; along < 1; along += 0.1f) {
        Triple tail(10 + 5 * std::sin(4 * along), -14, 2 - 30 * along);
        scene.solids.push_back(ball(seat + tail, {2.8f, 2.8f, 3}, FUR));
    }
}

void add_garden(Scene& scene, Dice& dice) {
    scene.solids.push_back(box({HOUSE_END, FRONT, 0}, {560, FRONT + 20, 44}, STONE, finish_masonry));
    scene.solids.push_back(box({HOUSE_END, FRONT - 3, 44}, {560, FRONT + 23, 50}, STONE * 1.2f, finish_masonry));
    for (float x : {215, 400}) {
        scene.solids.push_back(box({x - 15, FRONT - 5, 0}, {x + 15, FRONT + 25, 64}, STONE, finish_masonry));
        scene.solids.push_back(ball({x, FRONT + 10, 73}, {11, 11, 11}, STONE * 1.2f, finish_plaster));
    }

    add_cat(scene, {125, FRONT + 8, 50});

    constexpr Light COLOURS[] = {LILAC, DAISY, ROSE, MARIGOLD};
    for (int i = 0; i < 9; i++) {
        add_flowers(scene, dice, {195 + 40 * i, dice.between(310, 345), 26}, dice.between(24, 34), SHRUB,
                    COLOURS[i % 4]);
        add_bush(scene, dice, {90 + 55 * i, dice.between(420, 470), 25}, dice.between(38, 52), i % 3 ? SHRUB : LINDEN);
    }
    for (float x : {262, 276, 340, 372, 430}) add_flowers(scene, dice, {x, FRONT - 4, 5}, 13, HERB, MARIGOLD);
}

// What would grow on a way is pulled up again.
void plant(Scene& scene, Triple foot, const auto& add) {
    const size_t before = scene.solids.size();
    add();
    if (beyond_ways(foot.x, foot.y) < 10) scene.solids.resize(before);
}

void add_verges(Scene& scene, Dice& dice) {
    for (float y = -230; y < 150; y += 46) {
        plant(scene, {-408, y, 0}, [&] {
            add_bush(scene, dice, {-408 - y / 9 + dice.between(-6, 6), y, 14}, dice.between(27, 35), SHRUB);
        });
    }
    add_flowers(scene, dice, {412, 150, 10}, 34, SHRUB, ROSE);
    add_flowers(scene, dice, {380, -130, 6}, 26, SHRUB, LILAC);

    constexpr Light COLOURS[] = {DAISY, MARIGOLD, DAISY, LILAC, ROSE};
    for (int i = 0; i < 16; i++) {
        Triple foot(-330 + 44 * i + dice.between(-12, 12), dice.between(-315, -280), 0);
        plant(scene, foot, [&] { add_flowers(scene, dice, foot, dice.between(11, 21), HERB, COLOURS[i % 5]); });
    }
    for (int i = 0; i < 420; i++) {
        Triple foot(dice.between(-420, 450), dice.between(-310, 245), 0);
        if (beyond_paving(foot.x, foot.y) < 4) continue;
        plant(scene, foot, [&] {
            add_tuft(scene, dice, foot, 12, paint(0x84A848));
            if (i % 3 == 0) add_blossoms(scene, dice, foot, {16, 14, 6}, 3, COLOURS[i % 2]);
        });
    }
}

// A round bed with a kerb, which shows where nobody can walk.
void add_bed(Scene& scene, Dice& dice, Triple middle, float radius, Light flowers) {
    scene.solids.push_back(post(middle, radius, 5, 1, paint(0x4C5430), finish_plaster));
    for (float angle = 0; angle < 6.2f; angle += 17 / radius) {
        Triple way(std::cos(angle), std::sin(angle), 0);
        scene.solids.push_back(ball(middle + way * radius, {9.5f, 9.5f, 10}, STONE * dice.between(0.75f, 1.15f)));
        add_flowers(scene, dice, middle + way * (radius - 15) + Triple(0, 0, 5), dice.between(5, 9), HERB, flowers);
    }
}

void add_tree(Scene& scene, Dice& dice) {
    constexpr Triple FOOT = {-200, -100, 0};
    add_bed(scene, dice, FOOT, 45, DAISY);
    for (int i = 0; i < 60; i++) {
        Triple fallen = FOOT + Triple(60, -10, 0) + dice.direction() * Triple(190, 130, 0);
        scene.solids.push_back(ball(fallen, {3.6f, 3, 1}, blend(LINDEN.bright, CLAY * 1.5f, dice.between(0, 1))));
    }
    size_t first = scene.solids.size();
    add_trunk(scene, dice, FOOT, 15, 110, paint(0x7C5C40), finish_bark);
    add_crown(scene, dice, FOOT + Triple(0, 0, 170), 90, LINDEN);
    make_object(scene, first, OBJECT_TREE);
}

void add_lamp(Scene& scene, Dice& dice) {
    constexpr Triple FOOT = {SQUARE_LANTERN.x, SQUARE_LANTERN.y, 0};
    add_bed(scene, dice, FOOT, 36, LILAC);
    size_t first = scene.solids.size();
    auto add_part = [&](float low, float high, float radius, float taper, Light colour, Finish finish = nullptr) {
        scene.solids.push_back(post(FOOT + Triple(0, 0, low), radius, high - low, taper, colour, finish));
    };
    add_part(0, 34, 9, 0.55f, IRON);
    add_part(34, 122, 4, 0.8f, IRON);
    add_part(116, 124, 4, 2.2f, IRON);
    add_part(124, 157, 9, 1.45f, CANDLE * 1.5f, finish_glowing);
    add_part(157, 168, 14, 0.2f, IRON * 1.6f);
    for (Triple bar : {Triple(-12, -3, 124), Triple(0, -13, 124), Triple(12, -3, 124)})
        scene.solids.push_back(post(FOOT + bar, 1.1f, 34, 1, IRON));
    scene.solids.push_back(ball(FOOT + Triple(0, 0, 170), {3, 3, 3}, MARIGOLD));
    make_object(scene, first, OBJECT_LAMP);
    scene.lamps.push_back({SQUARE_LANTERN, CANDLE * 1.1f, 300});
}

// Each way has its mark: a milestone, two sheaves, two striped poles with lanterns.
void add_way_marks(Scene& scene) {
    scene.solids.push_back(box({-364, -62, 0}, {-338, -50, 30}, STONE * 1.4f, finish_plaster));
    scene.solids.push_back(ball({-351, -56, 30}, {13, 6, 10}, SHUTTER));

    int object = OBJECT_FIRST_POST;
    for (float x : {-258, -42, 42, 258}) {
        const Triple foot = {x, -288, 0};
        const size_t first = scene.solids.size();
        if (x < 0) {
            constexpr Light STRAW = paint(0xF0C860);
            scene.solids.push_back(post(foot, 17, 30, 0.55f, STRAW, finish_bark));
            scene.solids.push_back(post(foot + Triple(0, 0, 28), 10.5f, 5, 1, TIMBER));
            scene.solids.push_back(post(foot + Triple(0, 0, 33), 9, 20, 1.9f, STRAW * 1.2f, finish_bark));
        } else {
            for (int band = 0; band < 7; band++)
                scene.solids.push_back(post(foot + Triple(0, 0, 10 * band), 4, 10, 1, band % 2 ? DAISY : ROSE));
            scene.solids.push_back(ball(foot + Triple(0, 0, 77), {9, 9, 10}, CANDLE * 1.2f, finish_glowing));
            scene.lamps.push_back({foot + Triple(0, 0, 77), CANDLE * 0.5f, 150});
        }
        make_object(scene, first, object++);
    }
}

// The low sun comes in between houses that lie out of sight.
float between_roofs(float x, float y) {
    float across = y - 0.55f * x + 40 * noise(x / 60, y / 60);
    return 0.12f + 0.88f * ramp(-300, -170, across);
}

Light evening_air(Light seen, Triple place) {
    float edge = ramp(230, 560, std::hypot(place.x * 0.85f, place.y - 60));
    return blend(seen, seen * Light(0.55f, 0.52f, 0.7f), edge) + Light(0.012f, 0.006f, 0.01f);
}

}  // namespace

Scene square_scene(bool door_open, bool at_dusk) {
    Scene scene = {.camera = ROOM_CAMERA,
                   .ground = finish_ground,
                   .sunlight = {ROOM_SUNLIGHT.x, ROOM_SUNLIGHT.y, ROOM_SUNLIGHT.z},
                   .sun = {2.6f, 1.42f, 0.44f},
                   .sky = {0.3f, 0.33f, 0.54f},
                   .canopy = between_roofs,
                   .air = evening_air};
    Dice dice = {MAP_SQUARE};
    add_house(scene, dice, door_open);
    add_garden(scene, dice);
    add_verges(scene, dice);
    add_tree(scene, dice);
    add_lamp(scene, dice);
    add_way_marks(scene);
    if (at_dusk) {
        scene.sun = {};
        scene.sky = {0.1f, 0.13f, 0.32f};
        for (Lamp& lamp : scene.lamps) lamp.light = lamp.light * 1.8f;  // the eye is used to the dark
    }
    return scene;
}

}  // namespace sample
