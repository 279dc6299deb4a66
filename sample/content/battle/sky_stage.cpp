#include "sample/content/battle/sky_stage.h"

#include "sample/content/battle/stage_kit.h"
#include "sample/content/content.h"
#include "sample/effects/shapes.h"
#include "sample/formats/battle_container.h"

namespace sample {
namespace {

constexpr int OPAQUE = 4;
constexpr float TERRACE_RADIUS = 6000, SKY_RADIUS = 26000;
constexpr Colour PALE_SLAB = rgb(0xB8A8A0), DARK_SLAB = rgb(0x807088), CRAG = rgb(0x605070);

// The attack takes away 80 triangles, and so it has just as many: ten sides, from the bottom up to face inwards.
Mesh sky() {
    std::vector<OutlinePoint> outline;
    for (int ring = 0; ring <= 5; ring++) {
        const float angle = 36 * DEGREE * float(ring);
        outline.push_back({ring % 5 ? SKY_RADIUS * std::sin(angle) : 0, SKY_RADIUS * std::cos(angle)});
    }
    Mesh mesh = lathe(outline, {.sides = 10}).mesh;
    MeshGroup& group = mesh.groups[0];
    for (MeshVertex& vertex : group.vertices) {
        vertex.u = 0.996f * (1 - std::abs(1 - 2 * vertex.u));
        vertex.v *= 0.996f;
    }
    group.texture = 0;
    group.blend_mode = OPAQUE;
    group.two_sided = false;
    return mesh;
}

Mesh slabs() {
    constexpr int RINGS = 8, SIDES = 32;
    const auto corner = [](int ring, int side) {
        return round_the_stage(360.0f * float(side) / SIDES, TERRACE_RADIUS * float(ring) / RINGS);
    };
    MeshGroup group;
    for (int ring = 0; ring < RINGS; ring++) {
        for (int side = 0; side < SIDES; side++) {
            const float darkness = 0.55f * float((ring + side / 2) % 2) + 0.3f * chance(ring, side / 2);
            const Colour colour = mix(PALE_SLAB, DARK_SLAB, darkness);
            add_facet(group, {corner(ring, side), corner(ring + 1, side), corner(ring + 1, side + 1)}, {0, -1, 0},
                      colour);
            if (ring > 0)
                add_facet(group, {corner(ring, side), corner(ring + 1, side + 1), corner(ring, side + 1)}, {0, -1, 0},
                          colour);
        }
    }
    return {{group}};
}

// So many, on a circle and between two heights.
Mesh crags(int count, float radius, float highest, float lowest, float size) {
    Dice dice = {count};
    std::vector<MeshGroup> things(count);
    for (int n = 0; n < count; n++) {
        const Point3 place =
            round_the_stage(360 * (float(n) + 0.4f) / float(count), radius, dice.between(highest, lowest));
        add_rock(things[n], place, Point3{1, 0.8f, 1} * (size * dice.between(0.7f, 1.2f)), n, CRAG, PALE_SLAB);
    }
    bake_light(things, SUN_ON_PARTY);
    return {things};
}

}  // namespace

Picture evening_sky() {
    constexpr int SIDE = 256;
    Picture picture(SIDE, SIDE);
    for (int y = 0; y < SIDE; y++) {
        for (int x = 0; x < SIDE; x++) {
            const float across = float(x) / 16, down = float(y) / 11;
            const Colour air = mix(rgb(0x384C98), rgb(0x9868A8), noise(across / 4, down / 5));
            picture.set(x, y, mix(air, rgb(0xF8C8A0), 0.85f * ramp(0.48f, 0.85f, rough_noise(across, down))));
        }
    }
    return picture;
}

// The sky is drawn last, over the first part, which has no depth; so the floor is there again as part 5. Parts 6 and
// 7 are never drawn.
void add_sky_stage(Game& game) {
    const Mesh dome = sky(), rim = crags(26, TERRACE_RADIUS + 250, 150, 350, 520);
    const BattleStage stage = {
        .kind = 4,
        .parts = {slabs(), rim, crags(9, 17000, -2500, 1500, 700), crags(7, 20000, 1500, 6000, 1300), slabs(), dome,
                  crags(1, 0, 900, 900, 300), dome},
        .textures = {evening_sky()}};
    add_members(game, BATTLE_ARCHIVE, with_archive_names(split_files(stage_stem(STAGE_SKY), stage)));
    game.files["data/battle/" + stage_stem(STAGE_SKY) + ".DAT"] = encode_container(stage);
}

}  // namespace sample
