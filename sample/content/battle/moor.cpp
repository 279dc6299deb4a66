// The moor in the rain: heather and pools within a ring of standing stones, low hills, and clouds that wheel round.
#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/stage_kit.h"

namespace sample {
namespace {

constexpr Colour HAZE = rgb(0x788898), OVERCAST = rgb(0x404C64), BRIGHT_CLOUD = rgb(0xB8C4CC);
constexpr Colour HEATHER = rgb(0x88648C), SEDGE = rgb(0x8C8858), GRANITE = rgb(0x8890A0), LICHEN = rgb(0x98A478);
constexpr float CLOUD_BANK_HEIGHT = 6000;

// ---- The ground

Colour heath(float x, float z) {
    const float fine = ground_noise(x, z, 128), clumps = ground_noise(x, z, 32);
    Colour colour = mix(rgb(0x445438), SEDGE, 0.5f * ground_noise(x, z, 8) + 0.3f * clumps + 0.2f * fine);
    const float bloom = 0.6f * ground_noise(x + 1000, z, 4) + 0.4f * ground_noise(x, z + 750, 16);
    colour = mix(colour, mix(rgb(0x504058), HEATHER, fine), ramp(0.52f, 0.66f, bloom + 0.2f * (clumps - 0.5f)));
    return mix(colour, rgb(0x303830), 0.35f * ramp(0.35f, 0.05f, fine));
}

Colour peat(Colour heather, float x, float z) {
    const float out = std::hypot(x, z) / 3300 + 0.35f * (rough_noise(x / 600, z / 600) - 0.5f);
    if (out > 1.03f) return heather;
    Colour colour =
        mix(rgb(0x585440), rgb(0x7C7858), 0.6f * rough_noise(x / 400, z / 400) + 0.4f * noise(x / 45, z / 45));
    const float wet = rough_noise(x / 900 + 3, z / 900 + 11) - 0.5f * ramp(0.7f, 1, out);
    colour = mix(colour, rgb(0x505448), ramp(0.45f, 0.62f, wet));
    colour = mix(colour, mix(rgb(0x64747C), rgb(0x8C9CAC), ramp(0.6f, 0.8f, wet)), ramp(0.6f, 0.64f, wet));
    return mix(colour, heather, ramp(0.75f, 1.02f, out));
}

Colour cloud_shade(Point3 place) {
    return mix(rgb(0xF0F4FF), rgb(0x98A8C0),
               ramp(0.3f, 0.8f, noise(place.x / 2600 + 9, place.z / 2600 + 9)) * ramp(2000, 7000, length(place)));
}

// ---- The sky

Picture cloud_bank() {
    Picture picture(256, 256);
    for (int y = 0; y < 256; y++) {
        for (int x = 0; x < 256; x++) {
            const float across = float(x) / 255, up = 1 - float(y) / 255;
            const float billows = 0.55f * noise(across * 4, up * 7, 4) + 0.3f * noise(across * 16, up * 20, 16) +
                                  0.15f * noise(across * 32, up * 50, 32);
            const Colour cloud = mix(BRIGHT_CLOUD, OVERCAST, ramp(0.25f, 1.15f, 0.75f * billows + 0.8f * up));
            const float slant = across + 0.08f * up;
            const float shower =
                ramp(0.4f, 0.8f, noise(slant * 4, 3, 4)) * (0.4f + 0.6f * noise(slant * 128, up * 3, 128));
            picture.set(x, y, mix(cloud, OVERCAST, std::max(ramp(0.75f, 0.98f, up), 0.45f * shower)));
        }
    }
    return picture;
}

// Shreds that hurry along in front of the bank, outside of where any camera is.
Mesh scud(int seed, float radius, float height) {
    Dice dice = {seed};
    MeshGroup group;
    for (int cloud = 0; cloud < 9; cloud++) {
        const float angle = 40.f * float(cloud) + dice.between(0, 20), y = -height - dice.between(0, 900);
        for (float along : {-3.5f, 0.f, 4.f}) {
            const float rise = dice.between(-140, 140);
            add_spindle(group, round_the_stage(angle + along - 6, radius, y + rise),
                        round_the_stage(angle + along + 6, radius, y + rise),
                        {{0, 0}, {0.25f, 110}, {0.55f, dice.between(150, 230)}, {0.8f, 100}, {1, 0}}, 5, WHITE);
        }
    }
    for (MeshVertex& vertex : group.vertices)
        vertex.colour = vertex_colour(mix(rgb(0x8894A4), rgb(0x505C74), (vertex.normal.y + 1) / 2));
    return {{group}};
}

// ---- Hills and stones

MeshGroup hills(int seed, float radius, float height, Colour colour) {
    constexpr int SIDES = 64;
    auto ridge = [&](int side) {
        const float at = float(side % SIDES) / SIDES;
        const float share = 0.7f * noise(at * 16, float(seed), 16) + 0.3f * noise(at * 64, float(seed), 64);
        return round_the_stage(360 * at, radius, -height * (0.15f + share));
    };
    auto foot = [&](int side) { return round_the_stage(360.f * float(side % SIDES) / SIDES, radius - 900); };
    MeshGroup group;
    for (int side = 0; side < SIDES; side++)
        add_face(group, {ridge(side), foot(side), ridge(side + 1), foot(side + 1)}, 0);
    for (MeshVertex& vertex : group.vertices)
        vertex.colour = vertex_colour(vertex.position.y < 0 ? colour : mix(colour, rgb(0x485048), 0.6f));
    return group;
}

MeshGroup thorn_tree(Dice& dice, Point3 foot) {
    constexpr Colour WOOD = rgb(0x484040);
    constexpr Point3 WITH_THE_WIND = {300, 0, 380};
    MeshGroup group;
    const Point3 fork = foot + WITH_THE_WIND * 0.5f - Point3{0, 950, 0};
    add_rod(group, foot, fork, 150, 95, WOOD, 5);
    for (int bough = 0; bough < 4; bough++) {
        const Point3 elbow = fork + WITH_THE_WIND + round_the_stage(90.f * float(bough), 450, -dice.between(300, 750));
        add_rod(group, fork, elbow, 75, 42, WOOD, 4);
        for (float rise : {100.f, 520.f})
            add_cone(group, elbow, elbow + WITH_THE_WIND * dice.between(0.4f, 1.7f) - Point3{0, rise, 0}, 42, WOOD);
    }
    return group;
}

std::vector<MeshGroup> stones_and_heather() {
    Dice dice = {58};
    std::vector<MeshGroup> things;
    for (int i = 0; i < 22; i++) {
        const Point3 foot = round_the_stage(360.f * float(i) / 22 + 3, TALL_THINGS_RADIUS + 400);
        const float height = dice.between(900, 1700);
        if (i % 6 == 2)
            things.push_back(thorn_tree(dice, foot));
        else
            add_rock(things.emplace_back(), foot - Point3{0, 0.4f * height, 0}, {400, 0.7f * height, 400}, i, GRANITE,
                     LICHEN);
    }
    for (int i = 0; i < 70; i++) {
        const Point3 place = scattered(dice, 4200, 11500);
        const Point3 radii = Point3{1, 0.6f, 1} * dice.between(170, 400);
        if (i % 3 == 0)
            add_rock(things.emplace_back(), place, radii, i, GRANITE, LICHEN);
        else
            add_rock(things.emplace_back(), place, radii, i, rgb(0x605070), HEATHER);
    }
    for (int i = 0; i < 110; i++) {
        const Point3 foot = scattered(dice, 3500, 11500);
        add_tuft(things.emplace_back(), dice, foot, dice.between(170, 340), rgb(0x50583C), rgb(0xB0A470));
    }
    return things;
}

}  // namespace

BattleStage moor_stage() {
    BattleStage stage = {.kind = 3, .textures = {cloud_bank()}};
    // The last three parts turn, each faster than the one before.
    stage.parts = {ground_mesh({heath, peat, cloud_shade}, stage.textures),
                   {{sky_dome(CLOUD_BANK_HEIGHT, [](float) { return OVERCAST; })}},
                   {{hills(1, 13750, 1150, HAZE), hills(2, 13200, 600, rgb(0x58646C))}},
                   scenery_mesh(stones_and_heather(), HAZE, 0.3f),
                   {{backdrop(0, CLOUD_BANK_HEIGHT, 6)}},
                   scud(1, 13550, 2900),
                   scud(2, 13300, 1600)};
    return stage;
}

}  // namespace sample
