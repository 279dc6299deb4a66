#include "sample/content/rooms/scenery.h"

namespace sample {
namespace {

void finish_deep_leaves(Spot& spot) {
    spot.colour =
        spot.colour * (0.3f + 1.3f * ramp(0.4f, 0.7f, noise(spot.place.x / 6, (spot.place.y + spot.place.z) / 7)));
}

}  // namespace

Solid box(Triple low, Triple high, Light colour, Finish finish) {
    return {Shape::Box, (low + high) * 0.5f, (high - low) * 0.5f, colour, finish};
}

Solid ball(Triple centre, Triple reach, Light colour, Finish finish) {
    return {Shape::Ball, centre, reach, colour, finish};
}

Solid post(Triple foot, float radius, float height, float taper, Light colour, Finish finish) {
    return {Shape::Post, foot + Triple(0, 0, height / 2), {radius, radius, height / 2}, colour, finish, taper};
}

void make_object(Scene& scene, size_t first, int object) {
    for (size_t i = first; i < scene.solids.size(); i++) scene.solids[i].object = object;
}

void add_bush(Scene& scene, Dice& dice, Triple centre, float radius, const Leaves& leaves, Triple lean) {
    scene.solids.push_back(ball(centre, Triple(1, 1, 1) * (radius * 0.75f), leaves.dark));
    float own_shade = dice.between(0, 0.3f);
    int count = int(4.5f * radius * radius / (leaves.size * leaves.size));
    for (int i = 0; i < count; i++) {
        Triple way = dice.direction();
        if (way.y - way.z > 0.7f) continue;  // on the side that nobody sees
        Triple place = centre + way * (radius * dice.between(0.75f, 1));
        float shade = own_shade + 0.2f * (1 + way.z) + dice.between(0, 0.3f);
        Solid leaf = ball(place, Triple(1, 1, 0.55f) * (leaves.size * dice.between(0.7f, 1.2f)),
                          blend(leaves.dark, leaves.bright, shade));
        leaf.lean = way * 1.1f + lean;
        scene.solids.push_back(leaf);
    }
}

void add_crown(Scene& scene, Dice& dice, Triple centre, float radius, const Leaves& leaves) {
    constexpr int BOUGHS = 30;
    scene.solids.push_back(ball(centre, Triple(1, 1, 1) * (radius * 0.84f), leaves.dark, finish_deep_leaves));
    scene.solids.back().casts_shadow = false;
    for (int i = 0; i < BOUGHS; i++) {
        float height = 1 - 1.6f * (i + 0.5f) / BOUGHS, out = std::sqrt(1 - height * height), angle = i * 2.4f;
        Triple way(out * std::cos(angle), out * std::sin(angle), height);
        size_t core = scene.solids.size();
        add_bush(scene, dice, centre + way * (radius * dice.between(0.62f, 0.8f)), radius * dice.between(0.25f, 0.34f),
                 leaves, way * 0.7f);
        for (size_t leaf = core; leaf < scene.solids.size(); leaf++)
            scene.solids[leaf].casts_shadow = (i % 2 == 0 || way.z > 0.8f) && (leaf - core) % 3 != 0;
    }
}

void add_trunk(Scene& scene, Dice& dice, Triple foot, float radius, float height, Light colour, Finish finish) {
    scene.solids.push_back(post(foot, radius, height, 0.75f, colour, finish));
    scene.solids.push_back(post(foot, radius * 1.45f, radius * 1.5f, 0.62f, colour, finish));
    for (int root = 0; root < 5; root++) {
        float angle = root * 1.26f + dice.between(0, 0.8f);
        Triple way(std::cos(angle), std::sin(angle), 0);
        for (float out = 1; out < 2.1f; out += 0.18f)
            scene.solids.push_back(
                ball(foot + way * (radius * out), Triple(0.5f, 0.5f, 0.9f / out) * (radius / out), colour, finish));
    }
}

void add_blossoms(Scene& scene, Dice& dice, Triple centre, Triple reach, int count, Light colour) {
    for (int i = 0; i < count; i++) {
        Triple way = dice.direction();
        way.z = std::abs(way.z);
        Solid blossom = ball(centre + way * reach, Triple(1, 1, 0.8f) * dice.between(2.2f, 3.2f), colour);
        blossom.colour = colour * dice.between(0.75f, 1.1f);
        blossom.casts_shadow = false;
        scene.solids.push_back(blossom);
    }
}

void add_flowers(Scene& scene, Dice& dice, Triple foot, float radius, const Leaves& leaves, Light colour) {
    add_bush(scene, dice, foot, radius, leaves);
    add_blossoms(scene, dice, foot, Triple(1, 1, 1) * (radius + 2), int(radius * radius / 14), colour);
}

void add_tuft(Scene& scene, Dice& dice, Triple foot, float height, Light colour) {
    for (int blade = 0; blade < 6; blade++) {
        Triple place = foot + dice.direction() * Triple(8, 6, 0);
        scene.solids.push_back(post(place, 2, height * dice.between(0.6f, 1), 0.1f, colour));
        scene.solids.back().lean = {0, 0, 1};
    }
}

Course stone_at(float along, float across) {
    int row = cell_of(across);
    along += 7 * chance(row);
    along += 0.5f * noise(along, 3.0f * row);  // some stones are longer than others
    float x = 2 * within_cell(along) - 1, y = 2 * within_cell(across) - 1;
    float roundness = x * x * x * x + y * y * y * y;
    return {chance(cell_of(along), row), ramp(0.4f, 0.95f, roundness), x, y};
}

void finish_bark(Spot& spot) {
    float furrow = rough_noise((spot.place.x + 0.6f * spot.place.y) / 4.5f, spot.place.z / 26);
    spot.colour = spot.colour * (0.35f + 1.3f * furrow);
}

void finish_masonry(Spot& spot) {
    auto [x, y, z] = spot.place;
    Course stone = spot.normal.z > 0.7f ? stone_at(x / 30, y / 40) : stone_at((x + y) / 25, z / 15);
    Light colour = spot.colour * blend({0.62f, 0.66f, 0.74f}, {1.2f, 1.1f, 0.95f}, stone.shade);
    spot.colour = colour * ((1 - 0.62f * stone.joint) * (0.8f + 0.4f * noise(x / 5, (y + z) / 5)));
}

void finish_planks(Spot& spot) {
    float across = spot.place.x / 10;
    float grain = 0.7f + 0.3f * chance(cell_of(across)) + 0.3f * noise(spot.place.x / 2, spot.place.z / 20);
    spot.colour = spot.colour * (within_cell(across) < 0.2f ? 0.45f : grain);
}

void finish_rock(Spot& spot) {
    auto [x, y, z] = spot.place;
    float lumps = rough_noise(x / 12, (y + z) / 12);
    spot.normal = unit(spot.normal + Triple(lumps - 0.5f, noise(x / 9, z / 9) - 0.5f, 0));
    spot.colour = blend(spot.colour, paint(0x6E9440), ramp(1.15f, 1.4f, spot.normal.z + lumps)) * (0.6f + 0.8f * lumps);
}

void finish_glowing(Spot& spot) { std::swap(spot.colour, spot.glow); }

Light grass_at(Triple place, Light dark, Light bright) {
    float patches = rough_noise(place.x / 70, place.y / 60), blades = noise(place.x / 3, place.y / 8);
    return blend(dark, bright, ramp(0.2f, 0.8f, patches)) * (0.68f + 0.64f * blades);
}

}  // namespace sample
