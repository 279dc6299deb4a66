#include "sample/content/battle/weapons.h"

#include "sample/battle_figure.h"
#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {

constexpr Colour ASH = rgb(0xC8A068), OAK = rgb(0x8A5C34), LEATHER = rgb(0x5A3828), CORD = rgb(0xE8DCC0);
constexpr Colour STEEL = rgb(0xD8E4F0), IRON = rgb(0x8C94A4), BRASS = rgb(0xF0C050);
constexpr Point3 THIN = {16, 0, 0};

using Groups = std::vector<MeshGroup>;

Point3 ahead(float distance, float down = 0) { return {0, down, -distance}; }

void add_shaft(MeshGroup& group, float from, float to, Colour colour, float radius = 18) {
    add_rod(group, ahead(from), ahead(to), radius, radius, colour, 5);
}

// Rods from point to point, each thinner than the last.
void add_curve(MeshGroup& group, const std::vector<Point3>& points, float first_radius, float last_radius,
               Colour colour) {
    auto radius = [&](size_t i) { return between(first_radius, last_radius, float(i) / float(points.size() - 1)); };
    for (size_t i = 1; i < points.size(); i++)
        add_rod(group, points[i - 1], points[i], radius(i - 1), radius(i), colour, 4);
}

Groups ferry_hook() {
    MeshGroup group;
    add_shaft(group, -190, 600, ASH);
    add_shaft(group, 530, 620, BRASS, 26);
    add_plate(group, {ahead(610, -28), ahead(690, -36), ahead(BLADE_LENGTH), ahead(690, 36), ahead(610, 28)}, THIN,
              STEEL);
    add_curve(group, {ahead(600), ahead(660, 90), ahead(630, 170), ahead(540, 190), ahead(470, 140)}, 28, 7, STEEL);
    return {group};
}

Groups eel_spear() {
    MeshGroup group;
    add_shaft(group, -190, 540, rgb(0x3C5C78));
    add_shaft(group, 480, 550, BRASS, 28);
    for (float fan : {-1.f, 0.f, 1.f}) {
        const Point3 tip = ahead(BLADE_LENGTH - 40 * std::abs(fan), 120 * fan);
        add_plate(group, {ahead(530), ahead(690, 85 * fan - 34), tip, ahead(690, 85 * fan + 34)}, THIN, STEEL);
    }
    return {group};
}

Groups mill_hammer() {
    MeshGroup group;
    add_shaft(group, -190, 740, OAK, 23);
    add_spindle(group, ahead(640, -190), ahead(640, 190),
                {{0, 0}, {0.01f, 105}, {0.12f, 128}, {0.88f, 128}, {0.99f, 105}, {1, 0}}, 6, IRON);
    add_spindle(group, ahead(640, -45), ahead(640, 45), {{0, 138}, {1, 138}}, 6, BRASS);
    return {group};
}

Groups ash_bow() {
    MeshGroup group;
    for (float side : {-1.f, 1.f})
        add_curve(
            group,
            {ahead(10), ahead(0, 150 * side), ahead(-70, 310 * side), ahead(-170, 420 * side), ahead(-150, 480 * side)},
            26, 12, ASH);
    add_rod(group, ahead(10, -60), ahead(10, 60), 30, 30, LEATHER, 5);
    add_rod(group, ahead(-170, -420), ahead(-170, 420), 7, 7, CORD, 3);
    return {group};
}

Groups quill_knife() {
    MeshGroup group;
    add_shaft(group, -70, 70, LEATHER, 22);
    add_rod(group, ahead(75, -65), ahead(75, 65), 17, 17, BRASS, 4);
    add_plate(group, {ahead(80, -22), ahead(330, -48), ahead(680, -70), ahead(500, 35), ahead(280, 58), ahead(80, 26)},
              THIN, STEEL);
    return {group};
}

Groups sling() {
    MeshGroup group;
    for (float side : {-1.f, 1.f}) add_rod(group, {}, ahead(300, 38 * side), 9, 9, CORD, 3);
    add_ball(group, ahead(335), {46, 58, 52}, 6, LEATHER);
    add_ball(group, ahead(310), {42, 36, 42}, 5, IRON);
    return {group};
}

Groups hand_bell() {
    MeshGroup group;
    add_shaft(group, -60, 130, OAK, 21);
    add_spindle(group, ahead(110), ahead(370), {{0, 0}, {0.12f, 62}, {0.6f, 86}, {1, 142}}, 8, BRASS);
    add_spindle(group, ahead(110), ahead(370), {{1, 142}, {0.6f, 0}}, 8, mix(BRASS, BLACK, 0.5f));
    add_ball(group, ahead(380), {34, 34, 34}, 5, IRON);
    return {group};
}

Groups hay_fork() {
    MeshGroup group;
    add_shaft(group, -280, 540, ASH, 20);
    add_curve(group, {ahead(520), ahead(BLADE_LENGTH + 30)}, 20, 7, STEEL);
    for (float side : {-1.f, 1.f})
        add_curve(group, {ahead(520), ahead(590, 100 * side), ahead(BLADE_LENGTH, 110 * side)}, 22, 7, STEEL);
    return {group};
}

Groups shears() {
    MeshGroup group;
    for (float side : {-1.f, 1.f}) {
        add_curve(group, {ahead(130, 20 * side), ahead(-40, 40 * side), ahead(-110, 70 * side), ahead(-170)}, 17, 17,
                  rgb(0xC04838));
        add_plate(group, {ahead(120, 8 * side), ahead(170, 95 * side), ahead(640, 90 * side)}, THIN, STEEL);
    }
    return {group};
}

Groups lamp_pole() {
    MeshGroup group, flame;
    add_shaft(group, -440, 580, OAK);
    add_spindle(group, ahead(550), ahead(600), {{0, 20}, {0.8f, 72}, {1, 0}}, 6, IRON);
    add_spindle(group, ahead(720), ahead(BLADE_LENGTH + 20), {{0, 0}, {0.05f, 100}, {0.6f, 26}, {1, 0}}, 6, IRON);
    add_spindle(flame, ahead(590), ahead(730), {{0, 56}, {0.5f, 78}}, 6, rgb(0xFFC050));
    add_spindle(flame, ahead(590), ahead(730), {{0.5f, 78}, {1, 68}}, 6, rgb(0xFFF0B0));
    return {group, glowing(flame)};
}

Mesh lit(Groups groups, Point3 sun = SUN_ON_PARTY) {
    bake_light(groups, sun);
    return {groups};
}

}  // namespace

std::vector<Mesh> weapons_of(int character) {
    constexpr Groups (*FIRST_WEAPONS[])() = {ferry_hook, mill_hammer, ash_bow, quill_knife, sling,
                                             hand_bell,  hay_fork,    shears,  lamp_pole};
    std::vector<Mesh> weapons = {lit(FIRST_WEAPONS[character]())};
    if (character == MAREN) weapons.push_back(lit(eel_spear()));
    return weapons;
}

Mesh scythe() {
    MeshGroup group;
    add_curve(group, {ahead(-480, 30), ahead(0), ahead(420, -30), ahead(BLADE_LENGTH)}, 24, 22, OAK);
    add_plate(group, {ahead(BLADE_LENGTH + 20, -30), ahead(BLADE_LENGTH + 10, 300), ahead(730, 300), ahead(690, 0)},
              THIN, STEEL);
    add_plate(group, {ahead(BLADE_LENGTH + 10, 290), ahead(730, 490), ahead(580, 640), ahead(730, 290)}, THIN, STEEL);
    return lit({group}, SUN_ON_ENEMIES);
}

}  // namespace sample
