#include "sample/content/battle/stage_kit.h"

#include "sample/jobs.h"

namespace sample {
namespace {

constexpr int TEXTURE_SIDE = 256;
constexpr int SQUARE = 1000, SQUARES_A_PERIOD = int(GROUND_PERIOD) / SQUARE;
constexpr int WALL_SIDES = 48;
constexpr Point3 LOWEST_CAMERA = {5000, 0, 8000};  // one entrance begins in the grass
constexpr Point3 SUN_ON_STAGE = {0.62f, -0.72f, 0.3f};

Picture painted(const std::function<Colour(int u, int v, float x, float z)>& colour) {
    constexpr float TEXEL = GROUND_PERIOD / (TEXTURE_SIDE - 1);
    return picture_of(TEXTURE_SIDE, TEXTURE_SIDE,
                      [&](int u, int v) { return colour(u, v, TEXEL * float(u), TEXEL * float(v)); });
}

// The pattern, and then the four quarters of the middle.
std::vector<Picture> ground_textures(const Ground& ground) {
    std::vector<Picture> textures(5);
    textures[0] = painted([&](int, int, float x, float z) { return ground.pattern(x, z); });
    in_parallel(4, [&](size_t quarter) {
        const float left = quarter % 2 ? 0 : -GROUND_PERIOD, near = quarter / 2 ? 0 : -GROUND_PERIOD;
        textures[1 + quarter] = painted(
            [&](int u, int v, float x, float z) { return ground.middle(textures[0].at(u, v), left + x, near + z); });
    });
    return textures;
}

void add_square(MeshGroup& group, int column, int row, const Ground& ground) {
    auto within_period = [](int square) { return square & (SQUARES_A_PERIOD - 1); };
    auto corner = [&](int across, int along) {
        return Point3{float((column + across) * SQUARE), 0, float((row + along) * SQUARE)};
    };
    add_face(group, {corner(0, 1), corner(0, 0), corner(1, 1), corner(1, 0)}, 0);
    for (MeshVertex& vertex : std::span(group.vertices).last(4)) {
        vertex.u = texture_coordinate((float(within_period(column)) + vertex.u) / SQUARES_A_PERIOD);
        vertex.v = texture_coordinate((float(within_period(row)) + 1 - vertex.v) / SQUARES_A_PERIOD);
        vertex.colour = vertex_colour(ground.shade(vertex.position));
    }
}

struct Hoop {
    float radius, height;
};

// One face of a wall that is seen from within.
void add_wall_face(MeshGroup& group, int side, Hoop upper, Hoop lower) {
    auto corner = [&](int at, Hoop hoop) {
        return round_the_stage(360.f * float(at % WALL_SIDES) / WALL_SIDES, hoop.radius, -hoop.height);
    };
    add_face(group, {corner(side, upper), corner(side, lower), corner(side + 1, upper), corner(side + 1, lower)},
             0xFFFFFFFF);
}

// On most stages the ground hides nothing, so what is sunk into it would seem to float.
void cut_at_the_ground(MeshGroup& thing) {
    MeshGroup cut;
    std::map<uint16_t, uint16_t> kept;
    for (auto triangle : thing.triangles) {
        if (std::ranges::all_of(triangle, [&](uint16_t corner) { return thing.vertices[corner].position.y >= 0; }))
            continue;
        for (uint16_t& corner : triangle) {
            auto [place, is_new] = kept.try_emplace(corner, cut.vertices.size());
            if (is_new) cut.vertices.push_back(thing.vertices[corner]);
            corner = place->second;
        }
        cut.triangles.push_back(triangle);
    }
    for (MeshVertex& vertex : cut.vertices) vertex.position.y = std::min(vertex.position.y, 0.0f);
    thing = cut;
}

}  // namespace

float texture_coordinate(float share) { return (0.5f + share * (TEXTURE_SIDE - 1)) / TEXTURE_SIDE; }

// The fight is seen from within. Only summons look in from outside, and often along the ground, so nothing has a back
// that could block their view. Tall things are nearly flat as well, or their sides would still be seen as slivers; they
// keep the light of their round shape.
void turn_into_relief(MeshGroup& thing) {
    Point3 middle = {};
    for (const MeshVertex& vertex : thing.vertices) middle = middle + vertex.position;
    middle = Point3{middle.x, 0, middle.z} * (1 / float(thing.vertices.size()));

    const Point3 outwards = unit(middle);
    const float depth_lost = length(middle) < TALL_THINGS_RADIUS ? 0 : 0.94f;
    for (MeshVertex& vertex : thing.vertices)
        vertex.position = vertex.position - outwards * (depth_lost * dot(vertex.position - middle, outwards));
    std::erase_if(thing.triangles, [&](const auto& triangle) {
        const auto place = [&](int corner) { return thing.vertices[triangle[corner]].position; };
        return dot(cross(place(2) - place(0), place(1) - place(0)), outwards) >= 0;
    });
}

Point3 round_the_stage(float degrees, float radius, float y) {
    return {radius * std::sin(degrees * DEGREE), y, radius * std::cos(degrees * DEGREE)};
}

Point3 scattered(Dice& dice, float least_radius, float most_radius) {
    for (;;) {
        const float angle = dice.between(0, 360);
        const Point3 place = round_the_stage(angle, dice.between(least_radius, most_radius));
        const bool in_the_fight = std::abs(place.x) < 3200 && std::abs(place.z) < 6200;
        if (!in_the_fight && length(place - LOWEST_CAMERA) > 2000) return place;
    }
}

float ground_noise(float x, float z, int hills) {
    return noise(x / GROUND_PERIOD * float(hills), z / GROUND_PERIOD * float(hills), hills);
}

Mesh ground_mesh(const Ground& ground, std::vector<Picture>& textures) {
    constexpr int REACH = int(STAGE_RADIUS) / SQUARE;
    const int first_texture = int(textures.size());
    for (Picture& picture : ground_textures(ground)) textures.push_back(std::move(picture));

    // A group for each square at first: those of one texture are joined below.
    std::vector<MeshGroup> squares;
    for (int row = -REACH; row < REACH; row++) {
        for (int column = -REACH; column < REACH; column++) {
            const int across = std::max(column, -1 - column), along = std::max(row, -1 - row);
            if (across * across + along * along >= REACH * REACH) continue;
            const bool in_middle = std::max(across, along) < SQUARES_A_PERIOD;
            squares.push_back({.texture = first_texture + (in_middle ? 1 + (column >= 0) + 2 * (row >= 0) : 0)});
            add_square(squares.back(), column, row, ground);
        }
    }
    std::ranges::stable_sort(squares, {}, &MeshGroup::texture);
    bake_light(squares, SUN_ON_STAGE);
    return {squares};
}

MeshGroup sky_dome(float backdrop_height, const std::function<Colour(float height)>& colour) {
    // It begins behind the backdrop, so that no crack opens between the two.
    const Hoop hoops[] = {{STAGE_RADIUS, backdrop_height - 600},
                          {STAGE_RADIUS, 6200},
                          {11800, 9000},  // any wider, it would stick out when seen from far above
                          {9000, 12000},
                          {4500, 13600},
                          {0, 14000}};
    MeshGroup group;
    for (size_t i = 1; i < std::size(hoops); i++)
        for (int side = 0; side < WALL_SIDES; side++) add_wall_face(group, side, hoops[i], hoops[i - 1]);
    // One summon looks down from so high that it sees beyond the stage.
    for (int side = 0; side < WALL_SIDES; side++) add_wall_face(group, side, {30000, 0}, {STAGE_RADIUS, 0});
    for (MeshVertex& vertex : group.vertices) vertex.colour = vertex_colour(colour(-vertex.position.y));
    return group;
}

MeshGroup backdrop(int texture, float height, int repeats) {
    constexpr int ROWS = 3;
    constexpr float RADIUS = STAGE_RADIUS - 150;
    const int sides_a_repeat = WALL_SIDES / repeats;
    MeshGroup group = {.texture = texture};
    for (int side = 0; side < WALL_SIDES; side++) {
        for (int row = 0; row < ROWS; row++) {
            add_wall_face(group, side, {RADIUS, height * float(ROWS - row) / ROWS},
                          {RADIUS, height * float(ROWS - row - 1) / ROWS});
            for (MeshVertex& vertex : std::span(group.vertices).last(4)) {
                vertex.u = texture_coordinate((float(side % sides_a_repeat) + vertex.u) / float(sides_a_repeat));
                vertex.v = texture_coordinate((float(row) + vertex.v) / ROWS);
            }
        }
    }
    return group;
}

void add_tuft(MeshGroup& group, Dice& dice, Point3 foot, float height, Colour root, Colour tip) {
    for (int blade = 0; blade < 5; blade++) {
        const float angle = 72.f * float(blade) + dice.between(0, 50);
        const Point3 out = round_the_stage(angle, height), aside = round_the_stage(angle + 70, 0.16f * height);
        const Point3 top = foot + out * 0.55f + Point3{0, -height * dice.between(0.7f, 1.1f), 0};
        const uint16_t first = uint16_t(group.vertices.size());
        for (Point3 place : {foot + out * 0.15f - aside, foot + out * 0.15f + aside})
            group.vertices.push_back({.position = place, .colour = vertex_colour(root), .normal = {0, -1, 0}});
        group.vertices.push_back({.position = top, .colour = vertex_colour(tip), .normal = {0, -1, 0}});
        group.triangles.push_back({first, uint16_t(first + 1), uint16_t(first + 2)});
        group.triangles.push_back({first, uint16_t(first + 2), uint16_t(first + 1)});
    }
}

Mesh scenery_mesh(std::vector<MeshGroup> things, Colour haze, float most_haze) {
    for (MeshGroup& thing : things) {
        turn_into_relief(thing);
        cut_at_the_ground(thing);
    }
    bake_light(things, SUN_ON_STAGE);
    for (MeshGroup& group : things) {
        for (MeshVertex& vertex : group.vertices) {
            const float radius = std::hypot(vertex.position.x, vertex.position.z);
            vertex.colour = vertex_colour(mix(rgb(vertex.colour), haze, most_haze * ramp(7000, 15000, radius)));
        }
    }
    return {things};
}

}  // namespace sample
