// A hay wagon that has lost its brake, and the country that rushes past it.
#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/stage_kit.h"

namespace sample {
namespace {

constexpr float HALF_WIDTH = 2400, HALF_LENGTH = 4000;
constexpr float LOW = 125;  // where the planks lie, or they would cover what is on them whenever they jump
constexpr float ROAD = 900, HALF_ROAD = 2600;  // so far below the feet, and so wide
constexpr float WIDER = 1.5f, LONGER = 2;      // the far country, against that of other stages
constexpr float FAR_COUNTRY_HEIGHT = 5000;

// What passes is a stretch of country, repeated. Its ground lies in strips beside the road, each with a texture.
constexpr float STRETCH = 10000, STRIP = 4700;
constexpr int STRIPS = 4;

constexpr Colour WOOD = rgb(0x98744C), IRON = rgb(0x585860), HAY = rgb(0xD8B050), DRY_HAY = rgb(0xF0DC90);
constexpr Colour GRASS = rgb(0x6C9C40), LEAVES = rgb(0x487C38), SHADY_LEAVES = rgb(0x386030);
constexpr Colour HAZE = rgb(0xA8C4C0), LOW_SKY = rgb(0xF4E8C8), HIGH_SKY = rgb(0x5090D0);

enum Texture { WORN_ROAD, PLANKS, HILLS_AND_CLOUDS, FIELDS };  // one for each strip of the fields

// A level rectangle in small squares, for the drivers' sake. The texture begins at `from`, and may be mirrored along x.
void add_level(std::vector<MeshGroup>& groups, int texture, Point3 from, Point3 to) {
    constexpr float SQUARE = 1000;
    const Point3 size = to - from;
    const int columns = int(std::round(std::abs(size.x) / SQUARE)), rows = int(std::round(size.z / SQUARE));
    const auto corner = [&](int column, int row) {
        return from + Point3{size.x * float(column) / float(columns), 0, size.z * float(row) / float(rows)};
    };
    for (int square = 0; square < columns * rows; square++) {
        const int row = square / columns, left = square % columns + (size.x < 0),
                  right = square % columns + (size.x > 0);
        MeshGroup& group = groups.emplace_back(MeshGroup{.texture = texture});
        add_face(group, {corner(left, row + 1), corner(left, row), corner(right, row + 1), corner(right, row)},
                 0xFFFFFFFF);
        for (MeshVertex& vertex : group.vertices) {
            vertex.u = texture_coordinate((vertex.position.x - from.x) / size.x);
            vertex.v = texture_coordinate((vertex.position.z - from.z) / size.z);
        }
    }
}

Mesh in_sunlight(std::vector<MeshGroup> things) {
    bake_light(things, SUN_ON_PARTY);
    return {things};
}

// ---- The wagon

Picture planks() {
    constexpr int SIDE = 256;
    Picture picture = picture_of(SIDE, SIDE, [](int x, int y) {
        const float across = 9 * float(x) / SIDE, along = float(y) / SIDE;
        const int plank = cell_of(across);
        const bool gap = within_cell(across) < 0.12f || std::abs(along - chance(plank, 1)) < 0.008f;
        const float grain = noise(across * 8, along * 8 + 11 * float(plank), 8);
        return gap ? rgb(0x5C4428) : mix(rgb(0x80603C), rgb(0xB8946C), 0.6f * grain + 0.4f * chance(plank));
    });
    Dice dice = {1};
    for (int straw = 0; straw < 420; straw++) {
        const Point from = {int(dice.between(0, SIDE)), int(dice.between(0, SIDE))};
        const Point to = {from.x + int(dice.between(-7, 7)), from.y + int(dice.between(-9, 9))};
        draw_line(picture, from, to, mix(HAY, DRY_HAY, dice.between(0, 1)));
    }
    return picture;
}

// All that is tall stands on the far side. Summons look in over the ends.
MeshGroup sides() {
    constexpr float BAY = HALF_LENGTH / 4;
    const uint32_t wood = vertex_colour(WOOD), dark_wood = vertex_colour(mix(WOOD, BLACK, 0.2f));
    MeshGroup group;
    for (float side : {-1.f, 1.f}) {
        const float x = side * HALF_WIDTH, end = side * HALF_LENGTH;
        add_box(group, {-HALF_WIDTH, LOW - 10, end - 60}, {HALF_WIDTH, 260, end + 60}, dark_wood);
        add_box(group, {x - 60, -70, -HALF_LENGTH}, {x + 60, 90, HALF_LENGTH}, wood);
        add_box(group, {x - 50, 90, -HALF_LENGTH}, {x + 50, 260, HALF_LENGTH}, dark_wood);
        for (float z = 3 * -BAY; z < HALF_LENGTH; z += BAY)
            add_box(group, {x - 75, -80, z - 60}, {x + 75, 270, z + 60}, vertex_colour(IRON));
    }
    for (int bay = -4; bay < 4; bay++) {
        const Point3 foot = {-HALF_WIDTH, 0, BAY * (float(bay) + 0.5f)}, top = foot + Point3{-170, -600, 0};
        const Point3 half = {0, 0, BAY / 2};
        add_rod(group, foot, top, 50, 40, WOOD, 4);
        for (float height : {0.45f, 0.9f})
            add_rod(group, between(foot, top, height) - half, between(foot, top, height) + half, 40, 40, WOOD, 4);
    }
    return group;
}

MeshGroup wheels() {
    MeshGroup group;
    for (float side : {-1.f, 1.f})
        for (float z : {-3000.f, 3000.f}) {
            const Point3 hub = {side * (HALF_WIDTH - 250), ROAD - 380, z}, out = {side * 170, 0, 0};
            add_spindle(group, hub, hub + out, {{0, 380}, {1, 380}, {1, 300}}, 14, IRON);
            add_spindle(group, hub, hub + out, {{0.9f, 310}, {0.9f, 110}, {1.5f, 90}, {1.5f, 0}}, 14, WOOD);
        }
    return group;
}

MeshGroup hay() {
    constexpr float BESIDE_THE_RACK = 330 - HALF_WIDTH;
    Dice dice = {3};
    MeshGroup group;
    const auto add_bale = [&](float height, float z) {
        const size_t first = group.vertices.size();
        add_box(group, {-480, -400, -260}, {480, 0, 260}, vertex_colour(mix(HAY, DRY_HAY, dice.between(0, 0.4f))));
        for (float x : {-230.f, 190.f}) add_box(group, {x, -408, -268}, {x + 40, 0, 268}, vertex_colour(WOOD));
        place_from(group, first, turn_by({0, 90 + dice.between(-12, 12), 0}), {BESIDE_THE_RACK, LOW - height, z});
    };
    for (float z : {-3400.f, -2300.f, -1200.f, 500.f, 2600.f, 3600.f}) add_bale(0, z);
    add_bale(400, 3100);
    for (int tuft = 0; tuft < 30; tuft++)
        add_tuft(group, dice, {BESIDE_THE_RACK + dice.between(0, 500), LOW, dice.between(-3700, 3700)},
                 dice.between(120, 260), HAY, DRY_HAY);
    return group;
}

// ---- The country

// It is the same all along the road, so that nobody sees that it stands still.
Picture worn_road() {
    return picture_of(256, 16, [](int x, int) {
        const float across = float(x) / 255, from_rut = std::abs(std::abs(2 * across - 1) - 0.6f);
        const float streaks = 0.6f * noise(across * 29, 1) + 0.4f * noise(across * 7, 2);
        return mix(rgb(0x7C5C3C), mix(rgb(0x94744C), rgb(0xD0B088), streaks), 0.4f + 4 * from_rut);
    });
}

// What lies so far from the road's edge: earth, the verge, and then one field behind the other.
Colour land_at(float x) {
    const Colour crops[] = {rgb(0xD8B858), rgb(0x78A848), rgb(0xB08858), rgb(0xE0C870)};
    const Colour verge = mix(rgb(0xAC8C60), rgb(0x74A040), ramp(700, 1000, x));
    return mix(verge, crops[cell_of(x / 3100) & 3], ramp(3200, 3300, x));
}

// The speed draws everything out into streaks, at least as long as the way of a frame. Far off they are broader, or
// they would flicker.
Picture passing_strip(int strip) {
    constexpr int SIDE = 256, SHORTEST = 28, LONGEST = 80;
    Picture picture =
        picture_of(SIDE, SIDE, [&](int x, int) { return land_at(STRIP * (float(strip) + float(x) / SIDE)); });
    Dice dice = {strip};
    const int breadth = 1 + 2 * strip;
    for (int streak = 0; streak < 2600 / breadth; streak++) {
        const int left = int(dice.between(0, SIDE)), start = int(dice.between(0, SIDE));
        const float length = dice.between(SHORTEST, LONGEST), strength = dice.between(0, 0.4f);
        const Colour tone = streak % 2 ? rgb(0x383010) : rgb(0xFFF8C8);
        for (int y = 0; y < int(length); y++)
            for (int x = left; x < left + breadth; x++)
                blend_pixel(picture, x, (start + y) % SIDE, tone, strength * std::sin(3.14f * float(y) / length));
    }
    return picture;
}

MeshGroup tree(Dice& dice, Point3 foot, float height) {
    MeshGroup group;
    add_rod(group, foot, foot - Point3{0, height, 0}, 0.07f * height, 0.04f * height, WOOD);
    for (int bough = 0; bough < 4; bough++) {
        const Point3 out = round_the_stage(90 * float(bough), 0.18f, -0.65f - 0.15f * float(bough));
        const Colour leaves = mix(LEAVES, SHADY_LEAVES, dice.between(0, 1));
        add_rock(group, foot + out * height, Point3{1, 0.8f, 1} * (height * dice.between(0.3f, 0.42f)), dice.throws,
                 leaves, mix(leaves, GRASS, 0.6f));
    }
    return group;
}

// One of the eight stretches never turns back, and so drives through the others. Slopes keep the two grounds apart,
// which would flicker if both were level.
Point3 on_the_land(float x, float z) { return {x, ROAD - 100 + 0.03f * std::abs(z), z}; }

// It moves on by 1,000 a frame, so what is alike stands further apart than 2,000, or it would seem to run backwards.
// Nothing is tall where cameras stand, be it a summon's.
Mesh passing_country() {
    constexpr float UNDER_THE_ROAD = HALF_ROAD - 300;  // which bumps
    constexpr float HALF = STRETCH / 2 + 100;          // or a gap would open between two
    Dice dice = {10};
    std::vector<MeshGroup> things;
    for (int strip = 0; strip < STRIPS; strip++)
        for (float side : {-1.f, 1.f})
            add_level(things, FIELDS + strip, {side * (UNDER_THE_ROAD + STRIP * float(strip)), 0, -HALF},
                      {side * (UNDER_THE_ROAD + STRIP * float(strip + 1)), 0, HALF});
    for (MeshGroup& ground : things)
        for (MeshVertex& vertex : ground.vertices) vertex.position = on_the_land(vertex.position.x, vertex.position.z);

    for (int n = 0; n < 40; n++) {
        const float x = dice.between(3400, 9000);
        add_tuft(things.emplace_back(), dice, on_the_land(n % 3 ? x : -x, STRETCH * dice.between(-0.5f, 0.5f)),
                 dice.between(200, 350), SHADY_LEAVES, rgb(0xB0C060));
    }
    for (float z : {-4300.f, -1500.f, 2100.f})
        things.push_back(tree(dice, on_the_land(dice.between(-12300, -11800), z), dice.between(1900, 2500)));
    for (float z : {-2900.f, 400.f}) things.push_back(tree(dice, on_the_land(dice.between(-8000, -7000), z), 1100));
    for (float z : {-3500.f, -300.f, 3200.f})
        add_rock(things.emplace_back(), on_the_land(-5100, z), {350, dice.between(500, 800), 2000}, int(z), LEAVES,
                 GRASS);
    for (float z : {-3700.f, 3000.f}) {
        const Point3 foot = on_the_land(dice.between(-9800, -8800), z);
        add_spindle(things.emplace_back(), foot, foot - Point3{0, 1500, 0}, {{0, 600}, {0.45f, 720}, {1, 0}}, 8, HAY);
    }
    return in_sunlight(std::move(things));
}

// ---- What is too far away to move

Colour sky_at(float height) { return mix(LOW_SKY, HIGH_SKY, ramp(2000, 9000, height)); }

Picture hills_and_clouds() {
    return picture_of(256, 256, [](int x, int y) {
        const float across = float(x) / 255, up = 1 - float(y) / 255;
        const float clouds = 0.6f * noise(across * 4, up * 9, 4) + 0.4f * noise(across * 16, up * 24, 16);
        Colour colour =
            mix(sky_at(up * FAR_COUNTRY_HEIGHT), WHITE, 0.8f * ramp(0.5f, 0.8f, clouds) * ramp(1, 0.8f, up));
        for (int row = 0; row < 3; row++) {
            const float ridge = 0.7f * noise(across * 4, float(row), 4) + 0.3f * noise(across * 32, float(row), 32);
            if (up < 0.25f - 0.08f * float(row) + 0.1f * ridge) colour = mix(HAZE, GRASS, 0.25f * float(row + 1));
        }
        return colour;
    });
}

// So large that what passes comes out of it far away. It has earth below the horizon, for now and then one can see in
// between the road and the land.
Mesh far_country() {
    constexpr float EARTH_DEPTH = 15000;
    MeshGroup earth = backdrop(WORN_ROAD, EARTH_DEPTH, 6);
    for (MeshVertex& vertex : earth.vertices) vertex.position.y += EARTH_DEPTH;
    Mesh mesh = {{earth, backdrop(HILLS_AND_CLOUDS, FAR_COUNTRY_HEIGHT, 6), sky_dome(FAR_COUNTRY_HEIGHT, sky_at)}};
    for (MeshGroup& group : mesh.groups)
        for (MeshVertex& vertex : group.vertices)
            vertex.position = {WIDER * vertex.position.x, vertex.position.y + ROAD + 100, LONGER * vertex.position.z};
    return mesh;
}

// One hides where the row of tall trees begins, another where it ends.
Mesh wood(float z) {
    Dice dice = {6};
    std::vector<MeshGroup> trees;
    for (float x = -15500; x < -8000; x += 700)
        trees.push_back(tree(dice, {x, ROAD, z + dice.between(-400, 400)}, dice.between(2200, 2800)));
    return in_sunlight(std::move(trees));
}

}  // namespace

// Part 1 and parts 5 to 7 bump. Part 8 is drawn eight times, one behind the other, and moves on; the road isn't in it,
// since that would cover the pits that open under the wagon.
BattleStage wagon_stage() {
    std::vector<MeshGroup> floor;
    add_level(floor, WORN_ROAD, {-HALF_ROAD, ROAD, -LONGER * STAGE_RADIUS}, {HALF_ROAD, ROAD, LONGER * STAGE_RADIUS});
    for (float z : {-HALF_LENGTH, 0.f})
        add_level(floor, PLANKS, {-HALF_WIDTH, LOW, z}, {HALF_WIDTH, LOW, z + HALF_LENGTH});
    BattleStage stage = {.kind = 0, .textures = {worn_road(), planks(), hills_and_clouds()}};
    stage.parts = {in_sunlight(floor),     far_country(),           wood(-21500),         wood(21500),
                   in_sunlight({sides()}), in_sunlight({wheels()}), in_sunlight({hay()}), passing_country()};
    for (int strip = 0; strip < STRIPS; strip++) stage.textures.push_back(passing_strip(strip));
    return stage;
}

}  // namespace sample
