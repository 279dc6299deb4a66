// A clearing in Hushwood: trodden earth in late sunlight, and beeches and maples that stand off into the mist.
#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/stage_kit.h"

namespace sample {
namespace {

constexpr Colour MIST = rgb(0x5C8C90), LOW_SKY = rgb(0xF0D8A8), HIGH_SKY = rgb(0x6898C8);
constexpr Colour BARK = rgb(0x806850), BIRCH = rgb(0xD8D8C8), ROCK = rgb(0x98A0A4), MOSS = rgb(0x6C9848);
constexpr Colour BEECH = rgb(0x58984C), MAPLE = rgb(0xE08830), THICKET = rgb(0x3C7848);
constexpr Colour BLUEBELL = rgb(0x9CA0FF), ANEMONE = rgb(0xF8F8E8);
constexpr float WOOD_HEIGHT = 5600;

// ---- The ground

Colour grass(float x, float z) {
    const float lush = 0.45f * ground_noise(x, z, 4) + 0.3f * ground_noise(x, z, 16) + 0.25f * ground_noise(x, z, 64);
    Colour colour = mix(rgb(0x3C7040), rgb(0x88B050), ramp(0.2f, 0.85f, lush));
    colour = mix(colour, rgb(0x2C5838), 0.45f * ramp(0.55f, 0.9f, ground_noise(x + 700, z, 128)));
    const float blossoms = ramp(0.62f, 0.8f, ground_noise(x + 1500, z + 500, 8));
    return mix(colour, rgb(0xE8E8B8), blossoms * ramp(0.8f, 0.92f, ground_noise(x, z + 900, 128)));
}

Colour trodden(Colour green, float x, float z) {
    const float out = std::hypot(x / 2900, z / 3100) + 0.45f * (rough_noise(x / 700, z / 700) - 0.5f);
    if (out > 1.05f) return green;
    Colour earth = mix(rgb(0x94784C), rgb(0xC0A470), rough_noise(x / 520 + 9, z / 520));
    const float grit = noise(x / 42, z / 42);
    earth = mix(mix(earth, rgb(0x6C5838), 0.4f * ramp(0.4f, 0.05f, grit)), rgb(0xD8CCA8), ramp(0.86f, 0.96f, grit));
    const float weeds = ramp(0.62f, 0.8f, rough_noise(x / 330, z / 330 + 40)) * ramp(0.2f, 0.8f, out);
    return mix(mix(earth, rgb(0x70683C), ramp(0.7f, 1, out)), green,
               std::max(ramp(0.8f, 1.02f, out + 0.2f * (grit - 0.5f)), 0.8f * weeds));
}

Colour tree_shade(Point3 place) {
    const float flecks = noise(place.x / 1700 + 20, place.z / 1700 + 20) - 0.5f;
    return mix(rgb(0xFFFCF0), rgb(0x6890A8), ramp(4000, 13000, length(place) + 6500 * flecks));
}

// ---- The wood behind the trees

Colour sky_at(float height) { return mix(LOW_SKY, HIGH_SKY, ramp(WOOD_HEIGHT, 12000, height)); }

// Three rows of trees, each darker than the one behind it.
Colour far_wood(float across, float up) {
    Colour colour = mix(rgb(0x88B0A8), LOW_SKY, ramp(0.15f, 0.8f, up));
    for (int row = 0; row < 3; row++) {
        const int trunks = 16 >> row;
        const float at = across * float(trunks), shift = 7.f * float(row);
        const float middle = 0.25f + 0.5f * chance(cell_of(at) % trunks, row) + 0.1f * std::sin(5 * up + shift);
        const bool trunk = std::abs(within_cell(at) - middle) < 0.09f + 0.05f * ramp(0.2f, 0, up) && up < 0.65f;
        const float leaves =
            0.6f * noise(across * 8, up * 9 + shift, 8) + 0.4f * noise(across * 32, up * 36 + shift, 32);
        const float rim = 0.6f * noise(across * 8, shift, 8) + 0.4f * noise(across * 32, shift, 32);
        const bool crown = std::abs(up - 0.68f + 0.03f * float(row)) < 0.42f * rim - 0.02f * float(row);
        const bool bush = up < 0.24f * leaves - 0.03f * float(row);
        const Colour own = mix(mix(MIST, rgb(0x78A498), row == 0), rgb(0x2C5450), 0.36f * float(row));
        if (crown || bush)
            colour = mix(own, rgb(0x88B078), 0.5f * ramp(0.45f, 0.9f, leaves));
        else if (trunk)
            colour = own;
    }
    return colour;
}

Picture far_wood_picture() {
    return picture_of(256, 256, [&](int x, int y) { return far_wood(float(x) / 255, 1 - float(y) / 255); });
}

// ---- Plants

void add_leaves(MeshGroup& group, Dice& dice, Point3 centre, float radius, Colour colour) {
    const Colour own = mix(colour, rgb(0x204838), dice.between(0, 0.35f));
    add_rock(group, centre, {radius, 0.72f * radius, radius}, dice.throws, own, mix(own, rgb(0xE8E070), 0.25f));
}

MeshGroup tree(Dice& dice, Point3 foot, int kind) {
    const float height = dice.between(2700, 3700), girth = kind == 0 ? 130 : dice.between(210, 320);
    const Point3 top = foot + Point3{dice.between(-250, 250), -height, dice.between(-250, 250)};
    MeshGroup group;
    add_spindle(group, foot, top, {{0, 1.7f * girth}, {0.09f, 1.1f * girth}, {0.5f, 0.85f * girth}, {1, 0.7f * girth}},
                6, kind == 0 ? BIRCH : BARK);
    for (int bough = 0; bough < 3; bough++) {
        const Point3 out =
            round_the_stage(120.f * float(bough) + dice.between(0, 80), bough ? 750 : 200, bough ? 0 : -850);
        add_leaves(group, dice, top + out, dice.between(900, 1200), kind == 1 ? MAPLE : BEECH);
    }
    return group;
}

std::vector<MeshGroup> trees() {
    constexpr int COUNT = 38;
    Dice dice = {17};
    std::vector<MeshGroup> things;
    for (int i = 0; i < COUNT; i++) {
        const float angle = 360.f * (float(i) + dice.between(-0.25f, 0.25f)) / COUNT;
        const Point3 foot = round_the_stage(angle, TALL_THINGS_RADIUS + dice.between(400, 900) + 800.f * float(i % 2));
        if (std::hypot(foot.x - WIDE_VIEW.eye.x, foot.z - WIDE_VIEW.eye.z) > 3000)
            things.push_back(tree(dice, foot, i % 5));
        add_leaves(things.emplace_back(), dice, round_the_stage(angle + 5, dice.between(12000, 13300), -130),
                   dice.between(550, 900), i % 7 == 3 ? MAPLE : THICKET);
    }
    return things;
}

MeshGroup flowers(Dice& dice, Point3 foot, Colour colour) {
    MeshGroup group;
    add_tuft(group, dice, foot, 200, rgb(0x386C3C), rgb(0x70A850));
    for (int flower = 0; flower < 5; flower++) {
        const Point3 aside = round_the_stage(80.f * float(flower), dice.between(60, 260));
        add_ball(group, foot + aside - Point3{0, dice.between(90, 220), 0}, {48, 36, 48}, 4, colour);
    }
    return group;
}

MeshGroup toadstools(Dice& dice, Point3 foot) {
    MeshGroup group;
    for (float size : {1.f, 0.7f, 0.5f}) {
        const Point3 place = foot + round_the_stage(dice.between(0, 360), 500 * (1 - size)),
                     top = place - Point3{0, 230 * size, 0};
        add_spindle(group, place, top, {{0, 50 * size}, {1, 36 * size}}, 4, ANEMONE);
        add_spindle(group, place, top, {{0.8f, 150 * size}, {1.15f, 105 * size}, {1.3f, 0}}, 6, rgb(0xD84830));
    }
    return group;
}

MeshGroup fallen_trunk(Point3 place, float degrees) {
    const Point3 middle = place - Point3{0, 170, 0}, half = round_the_stage(degrees, 1100);
    MeshGroup group;
    add_spindle(group, middle - half, middle + half, {{0, 230}, {1, 190}}, 7, BARK);
    add_spindle(group, middle - half, middle + half, {{0, 0}, {0, 230}}, 7, rgb(0xD0B080));
    add_spindle(group, middle - half, middle + half, {{1, 190}, {1, 0}}, 7, rgb(0xD0B080));
    add_rock(group, middle + half * 0.3f - Point3{0, 150, 0}, {260, 110, 260}, 5, MOSS, MOSS);
    return group;
}

std::vector<MeshGroup> undergrowth() {
    Dice dice = {5};
    std::vector<MeshGroup> things = {fallen_trunk({-7600, 0, -1500}, 20), fallen_trunk({2500, 0, -9000}, 100),
                                     fallen_trunk({-2000, 0, 9500}, 70)};
    for (int i = 0; i < 110; i++) {
        const Point3 foot = scattered(dice, 3600, 11500);
        add_tuft(things.emplace_back(), dice, foot, dice.between(150, 290), rgb(0x3C7040), rgb(0x98C060));
    }
    for (int i = 0; i < 24; i++)
        things.push_back(flowers(dice, scattered(dice, 4200, 10500), i % 3 ? BLUEBELL : ANEMONE));
    for (int i = 0; i < 9; i++) things.push_back(toadstools(dice, scattered(dice, 4800, 9500)));
    for (int i = 0; i < 16; i++) {
        const Point3 place = scattered(dice, 5500, 11500);
        add_rock(things.emplace_back(), place, Point3{1, 0.7f, 0.85f} * dice.between(180, 480), i, ROCK, MOSS);
    }
    return things;
}

}  // namespace

BattleStage clearing_stage() {
    BattleStage stage = {.kind = 1, .textures = {far_wood_picture()}};
    stage.parts = {ground_mesh({grass, trodden, tree_shade}, stage.textures),
                   {{backdrop(0, WOOD_HEIGHT, 12), sky_dome(WOOD_HEIGHT, sky_at)}},
                   scenery_mesh(trees(), MIST, 0.35f),
                   scenery_mesh(undergrowth(), rgb(0x284C48), 0.7f)};
    return stage;
}

}  // namespace sample
