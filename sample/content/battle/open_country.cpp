// Open country: bushes and pools within a ring of standing stones, low hills, and clouds that wheel round. It is the
// moor in the rain, and in other colours the downs, the waste and the snow.
#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/stage_kit.h"

namespace sample {
namespace {

constexpr float CLOUD_BANK_HEIGHT = 6000;

// Of each pair the first is the darker.
struct Country {
    Colour turf[2], blossom[2], hollow;        // all round
    Colour trodden[2], damp, pool[2];          // in the middle
    Colour stone[2], bush[2], grass[2], wood;  // what stands there
    Colour hill_foot, near_hills, haze;
    Colour sky, cloud, scud[2];
    float showers;  // in the clouds
};

const Country MOOR = {.turf = {rgb(0x445438), rgb(0x8C8858)},
                      .blossom = {rgb(0x504058), rgb(0x88648C)},
                      .hollow = rgb(0x303830),
                      .trodden = {rgb(0x585440), rgb(0x7C7858)},
                      .damp = rgb(0x505448),
                      .pool = {rgb(0x64747C), rgb(0x8C9CAC)},
                      .stone = {rgb(0x8890A0), rgb(0x98A478)},
                      .bush = {rgb(0x605070), rgb(0x88648C)},
                      .grass = {rgb(0x50583C), rgb(0xB0A470)},
                      .wood = rgb(0x484040),
                      .hill_foot = rgb(0x485048),
                      .near_hills = rgb(0x58646C),
                      .haze = rgb(0x788898),
                      .sky = rgb(0x404C64),
                      .cloud = rgb(0xB8C4CC),
                      .scud = {rgb(0x505C74), rgb(0x8894A4)},
                      .showers = 0.45f};
const Country DOWNS = {.turf = {rgb(0x488438), rgb(0x90B850)},
                       .blossom = {rgb(0x689848), rgb(0xD8D880)},
                       .hollow = rgb(0x306830),
                       .trodden = {rgb(0x6C8C40), rgb(0xA0A860)},
                       .damp = rgb(0x588040),
                       .pool = {rgb(0x609048), rgb(0x80A858)},
                       .stone = {rgb(0xA0A498), rgb(0xA8B478)},
                       .bush = {rgb(0x386C38), rgb(0x80A850)},
                       .grass = {rgb(0x488038), rgb(0xC8D070)},
                       .wood = rgb(0x705840),
                       .hill_foot = rgb(0x589048),
                       .near_hills = rgb(0x70A868),
                       .haze = rgb(0x98BCB8),
                       .sky = rgb(0x4888D0),
                       .cloud = rgb(0xF0F8FF),
                       .scud = {rgb(0xB0C8E8), WHITE}};
const Country WASTE = {.turf = {rgb(0xB88048), rgb(0xE0B070)},
                       .blossom = {rgb(0xC08850), rgb(0xE8C890)},
                       .hollow = rgb(0x986838),
                       .trodden = {rgb(0xC08C50), rgb(0xE4BC80)},
                       .damp = rgb(0xB07C48),
                       .pool = {rgb(0xB88850), rgb(0xD0A068)},
                       .stone = {rgb(0xB08060), rgb(0xD8A878)},
                       .bush = {rgb(0x98704C), rgb(0xC8A068)},
                       .grass = {rgb(0x988048), rgb(0xE0CC88)},
                       .wood = rgb(0x806850),
                       .hill_foot = rgb(0xC09058),
                       .near_hills = rgb(0xC08860),
                       .haze = rgb(0xD8B898),
                       .sky = rgb(0x6898C8),
                       .cloud = rgb(0xF8E4C0),
                       .scud = {rgb(0xD8C8B8), rgb(0xFFF4E0)}};
const Country SNOWS = {.turf = {rgb(0xC4D4E8), rgb(0xF0F6FF)},
                       .blossom = {rgb(0xD0DCEC), WHITE},
                       .hollow = rgb(0xA8BCD8),
                       .trodden = {rgb(0xB8C8DC), rgb(0xE4ECF8)},
                       .damp = rgb(0xB0C8DC),
                       .pool = {rgb(0x98C0DC), rgb(0xC4E4F4)},
                       .stone = {rgb(0x8090A4), rgb(0xF0F4FC)},
                       .bush = {rgb(0x98ACC4), rgb(0xF8FCFF)},
                       .grass = {rgb(0x80887C), rgb(0xD0D4C4)},
                       .wood = rgb(0x605C64),
                       .hill_foot = rgb(0xC8D8E8),
                       .near_hills = rgb(0xB0C4DC),
                       .haze = rgb(0xD0E0F0),
                       .sky = rgb(0x7890B4),
                       .cloud = rgb(0xE8F0F8),
                       .scud = {rgb(0x98A8C0), rgb(0xE0E8F4)},
                       .showers = 0.3f};

// ---- The ground

Colour heath(const Country& land, float x, float z) {
    const float fine = ground_noise(x, z, 128), clumps = ground_noise(x, z, 32);
    Colour colour = mix(land.turf[0], land.turf[1], 0.5f * ground_noise(x, z, 8) + 0.3f * clumps + 0.2f * fine);
    const float bloom = 0.6f * ground_noise(x + 1000, z, 4) + 0.4f * ground_noise(x, z + 750, 16);
    colour =
        mix(colour, mix(land.blossom[0], land.blossom[1], fine), ramp(0.52f, 0.66f, bloom + 0.2f * (clumps - 0.5f)));
    return mix(colour, land.hollow, 0.35f * ramp(0.35f, 0.05f, fine));
}

Colour peat(const Country& land, Colour heather, float x, float z) {
    const float out = std::hypot(x, z) / 3300 + 0.35f * (rough_noise(x / 600, z / 600) - 0.5f);
    if (out > 1.03f) return heather;
    Colour colour =
        mix(land.trodden[0], land.trodden[1], 0.6f * rough_noise(x / 400, z / 400) + 0.4f * noise(x / 45, z / 45));
    const float wet = rough_noise(x / 900 + 3, z / 900 + 11) - 0.5f * ramp(0.7f, 1, out);
    colour = mix(colour, land.damp, ramp(0.45f, 0.62f, wet));
    colour = mix(colour, mix(land.pool[0], land.pool[1], ramp(0.6f, 0.8f, wet)), ramp(0.6f, 0.64f, wet));
    return mix(colour, heather, ramp(0.75f, 1.02f, out));
}

Colour cloud_shade(Point3 place) {
    return mix(rgb(0xF0F4FF), rgb(0x98A8C0),
               ramp(0.3f, 0.8f, noise(place.x / 2600 + 9, place.z / 2600 + 9)) * ramp(2000, 7000, length(place)));
}

// ---- The sky

Picture cloud_bank(const Country& land) {
    Picture picture(256, 256);
    for (int y = 0; y < 256; y++) {
        for (int x = 0; x < 256; x++) {
            const float across = float(x) / 255, up = 1 - float(y) / 255;
            const float billows = 0.55f * noise(across * 4, up * 7, 4) + 0.3f * noise(across * 16, up * 20, 16) +
                                  0.15f * noise(across * 32, up * 50, 32);
            const Colour cloud = mix(land.cloud, land.sky, ramp(0.25f, 1.15f, 0.75f * billows + 0.8f * up));
            const float slant = across + 0.08f * up;
            const float shower =
                ramp(0.4f, 0.8f, noise(slant * 4, 3, 4)) * (0.4f + 0.6f * noise(slant * 128, up * 3, 128));
            picture.set(x, y, mix(cloud, land.sky, std::max(ramp(0.75f, 0.98f, up), land.showers * shower)));
        }
    }
    return picture;
}

// Shreds that hurry along in front of the bank.
Mesh scud(const Country& land, int seed, float radius, float height) {
    Dice dice = {seed};
    std::vector<MeshGroup> clouds(9);
    for (int n = 0; n < std::ssize(clouds); n++) {
        const float angle = 40.f * float(n) + dice.between(0, 20), y = -height - dice.between(0, 900);
        for (float along : {-3.5f, 0.f, 4.f}) {
            const float rise = dice.between(-140, 140);
            add_spindle(clouds[n], round_the_stage(angle + along - 6, radius, y + rise),
                        round_the_stage(angle + along + 6, radius, y + rise),
                        {{0, 0}, {0.25f, 110}, {0.55f, dice.between(150, 230)}, {0.8f, 100}, {1, 0}}, 5, WHITE);
        }
        turn_into_relief(clouds[n]);
        for (MeshVertex& vertex : clouds[n].vertices)
            vertex.colour = vertex_colour(mix(land.scud[1], land.scud[0], (vertex.normal.y + 1) / 2));
    }
    return {clouds};
}

// ---- Hills and stones

MeshGroup hills(int seed, float radius, float height, Colour colour, Colour foot_colour) {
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
        vertex.colour = vertex_colour(vertex.position.y < 0 ? colour : mix(colour, foot_colour, 0.6f));
    return group;
}

MeshGroup thorn_tree(Dice& dice, Point3 foot, Colour wood) {
    constexpr Point3 WITH_THE_WIND = {300, 0, 380};
    MeshGroup group;
    const Point3 fork = foot + WITH_THE_WIND * 0.5f - Point3{0, 950, 0};
    add_rod(group, foot, fork, 150, 95, wood, 5);
    for (int bough = 0; bough < 4; bough++) {
        const Point3 elbow = fork + WITH_THE_WIND + round_the_stage(90.f * float(bough), 450, -dice.between(300, 750));
        add_rod(group, fork, elbow, 75, 42, wood, 4);
        for (float rise : {100.f, 520.f})
            add_cone(group, elbow, elbow + WITH_THE_WIND * dice.between(0.4f, 1.7f) - Point3{0, rise, 0}, 42, wood);
    }
    return group;
}

std::vector<MeshGroup> stones_and_bushes(const Country& land) {
    Dice dice = {58};
    std::vector<MeshGroup> things;
    for (int i = 0; i < 22; i++) {
        const Point3 foot = round_the_stage(360.f * float(i) / 22 + 3, TALL_THINGS_RADIUS + 400);
        const float height = dice.between(900, 1700);
        if (i % 6 == 2)
            things.push_back(thorn_tree(dice, foot, land.wood));
        else
            add_rock(things.emplace_back(), foot - Point3{0, 0.4f * height, 0}, {400, 0.7f * height, 400}, i,
                     land.stone[0], land.stone[1]);
    }
    for (int i = 0; i < 70; i++) {
        const Point3 place = scattered(dice, 4200, 11500);
        const Point3 radii = Point3{1, 0.6f, 1} * dice.between(170, 400);
        if (i % 3 == 0)
            add_rock(things.emplace_back(), place, radii, i, land.stone[0], land.stone[1]);
        else
            add_rock(things.emplace_back(), place, radii, i, land.bush[0], land.bush[1]);
    }
    for (int i = 0; i < 110; i++) {
        const Point3 foot = scattered(dice, 3500, 11500);
        add_tuft(things.emplace_back(), dice, foot, dice.between(170, 340), land.grass[0], land.grass[1]);
    }
    return things;
}

BattleStage stage_in(const Country& land) {
    BattleStage stage = {.kind = 3, .textures = {cloud_bank(land)}};
    const Ground ground = {[&](float x, float z) { return heath(land, x, z); },
                           [&](Colour around, float x, float z) { return peat(land, around, x, z); }, cloud_shade};
    // The last three parts turn, each faster than the one before.
    stage.parts = {
        ground_mesh(ground, stage.textures),
        {{sky_dome(CLOUD_BANK_HEIGHT, [&](float) { return land.sky; })}},
        {{hills(1, 13750, 1150, land.haze, land.hill_foot), hills(2, 13200, 600, land.near_hills, land.hill_foot)}},
        scenery_mesh(stones_and_bushes(land), land.haze, 0.3f),
        {{backdrop(0, CLOUD_BANK_HEIGHT, 6)}},
        scud(land, 1, 13550, 2900),
        scud(land, 2, 13300, 1600)};
    return stage;
}

}  // namespace

BattleStage moor_stage() { return stage_in(MOOR); }
BattleStage downs_stage() { return stage_in(DOWNS); }
BattleStage waste_stage() { return stage_in(WASTE); }
BattleStage snow_stage() { return stage_in(SNOWS); }

}  // namespace sample
