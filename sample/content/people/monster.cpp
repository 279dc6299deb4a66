// The mossling: a cross little toadstool of the wood, which gets about by hopping.
#include <algorithm>
#include <cmath>

#include "sample/content/people/people.h"
#include "sample/figure.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

constexpr Colour MOSS = rgb(0x8FBF5A), CAP = rgb(0x7A4FC0), SPOTS = rgb(0xFFE9A8), ROOTS = rgb(0x8A6238);

Limb body() {
    MeshGroup group;
    add_tube(group,
             {{{0, -14, 0}, 3.6f, 3.4f},
              {{0, -10.5f, 0}, 5.2f, 4.6f},
              {{0, -5, 0}, 5.8f, 4.8f},
              {{0, -2.2f, 0}, 4.2f, 3.6f},
              {{0, -1.6f, 0}}},
             9, MOSS);
    for (float sign : {-1, 1}) add_cone(group, {4.5f * sign, -7.5f, 0}, {9 * sign, -9.5f, -1.5f}, 1.4f, ROOTS);
    MeshGroup look = decal({-3.8f, -10.4f, -4.95f}, {3.8f, -10.4f, -4.95f}, 5, 0);
    return {"body", "root", {0, -13, 0}, {look, group}, {"moss_face.tim"}};
}

Limb cap() {
    MeshGroup group;
    add_tube(group,
             {{{0, -20, 0.5f}},
              {{0, -18.8f, 0.5f}, 4.6f, 4.3f},
              {{0, -16, 0.5f}, 7.8f, 7},
              {{0, -13.4f, 0.5f}, 8.6f, 7.6f},
              {{0, -13, 0}}},
             10, CAP);
    for (int spot = 0; spot < 7; spot++) {
        float angle = 0.9f * spot, reach = spot % 2 ? 3.6f : 6.2f, y = spot % 2 ? -18.8f : -16.9f;
        add_ball(group, {reach * std::sin(angle), y, 0.5f - 0.9f * reach * std::cos(angle)}, {1.4f, 0.9f, 1.4f}, 6,
                 SPOTS);
    }
    return {"cap", "body", {0, -20, 0}, {group}};
}

Limb foot(const std::string& name, float sign) {
    MeshGroup group;
    add_ball(group, {3.2f * sign, -1.3f, -1.4f}, {2.1f, 1.3f, 3}, 6, ROOTS);
    return {name, "root", {3.2f * sign, -1, -1}, {group}};
}

Pose hopping(float phase) {
    float air = std::max(std::sin(phase), 0.0f), crouch = std::max(-std::sin(phase), 0.0f);
    return {{{"body", {10 * crouch - 8 * air, 0, 0}},
             {"cap", {-8, 0, 8 * std::sin(2 * phase)}},
             {"l_foot", {35 * air, 0, 0}},
             {"r_foot", {35 * air, 0, 0}}},
            5 * air};
}

}  // namespace

Picture mossling_face() {
    constexpr Colour DARK = rgb(0x2A2030), GLOW = rgb(0xFFE040);
    Picture picture(64, 32);
    for (int sign : {-1, 1}) {
        auto at = [&](int x, int y) { return Point{32 + sign * x, y}; };
        fill_polygon(picture, {at(4, 10), at(29, 1), at(27, 15), at(9, 17)}, DARK);
        fill_polygon(picture, {at(9, 11), at(25, 6), at(24, 13), at(11, 14)}, GLOW);
        fill_polygon(picture, {at(0, 22), at(19, 20), at(12, 30), at(0, 31)}, DARK);
        fill_polygon(picture, {at(5, 22), at(13, 22), at(9, 29)}, WHITE);
    }
    return picture;
}

Figure mossling_figure() { return {{0, -3, 0}, {body(), cap(), foot("l_foot", 1), foot("r_foot", -1)}}; }

std::vector<ArchiveMember> monster_files() {
    const Figure figure = mossling_figure();
    std::vector<ArchiveMember> files = figure_files("moss", figure);
    files.push_back({"moss_face.tex", encode_tex(mossling_face())});
    files.push_back({MONSTER_HOP, figure_animation(figure, MONSTER_HOP_FRAMES, hopping)});
    return files;
}

}  // namespace sample
