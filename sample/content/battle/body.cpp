#include "sample/content/battle/body.h"

#include "sample/battle_figure.h"

namespace sample {
namespace {

constexpr Colour GOLD = rgb(0xF0C858), BONE = rgb(0xF0E8D8);
constexpr Point3 ROOT = {0, -440, 0}, WAIST = {0, -490, 0}, HEART = {0, -570, 0}, NECK = {0, -690, 0},
                 CROWN = {0, -990, 0};

constexpr const char* BONE_ORDER[] = {
    "hips",       "belly",    "chest",     "head",   "scarf",     "l_shoulder", "l_arm",  "l_forearm",
    "r_shoulder", "r_arm",    "r_forearm", "r_hand", "r_hip",     "r_thigh",    "r_shin", "r_foot",
    "l_hand",     "to_mouth", "mouth",     "l_hip",  "l_thigh",   "l_shin",     "l_foot", "hair",
    "crown",      "l_toe",    "r_toe",     "l_grip", "to_breast", "breast",     "spare",  GRIP};

// ---- The head is the one of the field, with more on it

void add_hair_extras(MeshGroup& group, const Appearance& who) {
    const Colour hair = who.look.hair;
    if (who.dress & BUN) add_ball(group, {0, -1000, 60}, {72, 68, 72}, 7, hair);
    for (int curl = 0; who.dress & CURLS && curl < 11; curl++) {
        const float angle = DEGREE * (curl < 7 ? 60 + 40 * curl : 90 * curl + 45), reach = curl < 7 ? 128 : 75;
        const Point3 centre = {reach * std::sin(angle), curl < 7 ? -850.f - 30 * (curl % 2) : -945,
                               15 - reach * std::cos(angle)};
        add_ball(group, centre, {66, 70, 66}, 6, mix(hair, WHITE, 0.05f * float(curl % 3)));
    }
}

void add_head_wear(MeshGroup& group, const Appearance& who) {
    const Colour cloth = who.look.shirt;
    if (who.dress & CIRCLET) {
        add_tube(group, {{{0, -912, 4}, 144, 142}, {{0, -890, 4}, 150, 148}}, 10, GOLD);
        add_ball(group, {0, -902, -146}, {18, 24, 14}, 4, rgb(0x50D0F0));
    }
    if (who.dress & FEATHERED_CAP) {
        add_tube(group,
                 {{{0, -1065, 50}},
                  {{0, -1020, 20}, 115, 125},
                  {{0, -940, 0}, 165, 170},
                  {{0, -915, -10}, 185, 205},
                  {{0, -915, 0}}},
                 8, cloth);
        add_plate(group, {{140, -950, 0}, {175, -1090, 60}, {190, -1190, 220}, {165, -1040, 150}}, {14, 0, 0}, BONE);
    }
    if (who.dress & HOOD) {
        add_tube(group,
                 {{{0, -1075, 150}},
                  {{0, -985, 40}, 115, 140},
                  {{0, -900, 22}, 160, 165},
                  {{0, -880, 70}, 165, 135},
                  {{0, -740, 65}, 160, 130},
                  {{0, -670, 30}}},
                 10, mix(cloth, WHITE, 0.1f));
    }
    for (float side : {-1.f, 1.f}) {
        if (who.dress & GLASSES) add_rod(group, {12 * side, -852, -142}, {112 * side, -852, -112}, 7, 7, GOLD, 4);
        if (who.dress & HORNS) {
            add_rod(group, {95 * side, -930, -20}, {200 * side, -1010, -30}, 40, 30, BONE);
            add_cone(group, {200 * side, -1005, -30}, {180 * side, -1190, -90}, 34, BONE);
        }
    }
}

Limb head(const Appearance& who) {
    constexpr float SCALE = 26;
    constexpr Point3 SHIFT = {0, -215, 0}, EYES_FORWARD = {0, 0, -8};  // the camera is much further off here
    Limb limb = {"head", "chest", CROWN};
    for (const MeshGroup& group : person_head("", who.look).groups)
        limb.groups.push_back(scaled(group, SCALE, group.texture < 0 ? SHIFT : SHIFT + EYES_FORWARD));
    add_hair_extras(limb.groups.back(), who);
    add_head_wear(limb.groups.back(), who);
    return limb;
}

Limb hair(const Appearance& who) {
    MeshGroup group;
    if (who.dress & LONG_HAIR)
        add_tube(group,
                 {{{0, -900, 60}},
                  {{0, -830, 70}, 148, 105},
                  {{0, -640, 125}, 135, 62},
                  {{0, -520, 150}, 90, 36},
                  {{0, -430, 165}}},
                 8, who.look.hair);
    return {"hair", "head", {0, -520, 150}, {group}};
}

// ---- The trunk

Limb hips(const Appearance& who) {
    const float g = who.girth;
    MeshGroup group;
    if (who.dress & ROBE) {
        add_tube(group, {{WAIST, 92 * g, 76 * g}, {{0, -380, 0}, 140 * g, 150 * g}, {{0, -170, 0}, 190 * g, 225 * g}},
                 10, who.look.shirt);
        add_tube(group, {{{0, -170, 0}, 190 * g, 225 * g}, {{0, -125, 0}, 200 * g, 236 * g}, {{0, -150, 0}}}, 10,
                 who.look.scarf);
    } else {
        add_tube(group, {{WAIST, 92 * g, 76 * g}, {{0, -355, 0}, 140 * g, 135 * g}, {{0, -365, 0}}}, 8, who.look.shirt);
    }
    add_tube(group, {{{0, -505, 0}, 100 * g, 84 * g}, {{0, -462, 0}, 110 * g, 94 * g}}, 8, who.look.boots);
    add_ball(group, {0, -484, -88 * g}, {26, 26, 14}, 4, GOLD);
    return {"hips", "root", WAIST, {group}};
}

Limb belly(const Appearance& who) {
    const float g = who.girth;
    MeshGroup group;
    add_tube(group,
             {{{0, -600, 0}, 100 * g, 76 * g}, {{0, -540, 0}, 98 * g * g, 80 * g * g}, {{0, -470, 0}, 90 * g, 74 * g}},
             8, who.look.shirt);
    return {"belly", "hips", HEART, {group}};
}

Limb chest(const Appearance& who) {
    const float g = who.girth;
    MeshGroup group;
    add_tube(group,
             {{{0, -700, 0}, 60, 50}, {{0, -655, 0}, 118 * g, 80 * g}, {{0, -560, 0}, 102 * g, 84 * g}, {{0, -520, 0}}},
             8, who.look.shirt);
    add_tube(group, {{{0, -725, 0}, 66, 66}, {{0, -690, 0}, 100 * g, 94 * g}, {{0, -645, -12}, 74 * g, 74 * g}}, 8,
             who.look.scarf);
    if (who.dress & QUIVER) {
        add_rod(group, {110, -420, 150}, {170, -720, 150}, 36, 44, who.look.boots);
        for (float x : {160.f, 200.f}) add_cone(group, {x + 10, -830, 150}, {x - 10, -700, 150}, 24, rgb(0xE05848));
    }
    return {"chest", "belly", NECK, {group}};
}

// The end of the scarf, or a cloak in its place.
Limb scarf(const Appearance& who) {
    const float back = 90 * who.girth;
    MeshGroup group;
    if (who.dress & CLOAK) {
        add_tube(
            group,
            {{{0, -715, 50}}, {{0, -660, back - 25}, 140, 55}, {{0, -250, back + 75}, 185, 50}, {{0, -215, back + 80}}},
            8, who.look.scarf);
    } else {
        add_tube(group, {{{15, -700, back - 15}, 26, 16}, {{40, -510, back + 45}, 52, 16}, {{48, -430, back + 55}}}, 4,
                 who.look.scarf);
    }
    return {"scarf", "chest", {0, -430, 145}, {group}};
}

// ---- Arms and legs. The figure's left is +x.

void add_arm(Figure& figure, const std::string& side, float sign, const Appearance& who) {
    const Point3 shoulder = {128 * sign, -655, 0}, elbow = {165 * sign, -505, 0}, wrist = {185 * sign, -365, 0};
    const Point3 fist = {189 * sign, -337, 0};
    const float g = who.girth;
    MeshGroup sleeve, forearm, hand;
    add_rod(sleeve, shoulder, elbow, 48 * g, 40 * g, who.look.shirt);
    if (who.dress & ROBE) {
        add_spindle(forearm, elbow, wrist, {{0, 38}, {0.9f, 56}, {0.8f, 0}}, 6, who.look.shirt);
    } else {
        add_rod(forearm, elbow, wrist, 32 * g, 27 * g, who.look.skin);
        add_spindle(forearm, elbow, wrist, {{0.55f, 37 * g}, {0.9f, 34 * g}}, 6, who.look.boots);
    }
    add_ball(hand, fist, Point3{40, 44, 42} * g, 6, who.look.skin);
    figure.limbs.push_back({side + "shoulder", "chest", shoulder});
    figure.limbs.push_back({side + "arm", side + "shoulder", elbow, {sleeve}});
    figure.limbs.push_back({side + "forearm", side + "arm", wrist, {forearm}});
    figure.limbs.push_back({side + "hand", side + "forearm", fist, {hand}});
    figure.limbs.push_back({side + "grip", side + "hand", fist});
}

void add_leg(Figure& figure, const std::string& side, float sign, const Appearance& who) {
    auto at = [&](float y, float z = 0) { return Point3{62 * sign, y, z}; };
    const Point3 hip = at(-420), knee = at(-235), ankle = at(-ANKLE_HEIGHT), toe = at(-15, -110);
    const float g = who.girth;
    MeshGroup thigh, shin, foot;
    add_rod(thigh, hip, knee, 54 * g, 46 * g, who.look.trousers);
    add_rod(shin, knee, at(-150), 43 * g, 38 * g, who.look.trousers);
    add_tube(shin, {{at(-185)}, {at(-180), 56 * g, 56 * g}, {at(-140), 46 * g, 46 * g}, {at(-40), 40 * g, 42 * g}}, 6,
             who.look.boots);
    add_tube(foot, {{at(-85, -10)}, {at(-52, -28), 46 * g, 74}, {at(0, -34), 52 * g, 88}, {at(0, -34)}}, 6,
             who.look.boots);
    figure.limbs.push_back({side + "hip", "root", hip});
    figure.limbs.push_back({side + "thigh", side + "hip", knee, {thigh}});
    figure.limbs.push_back({side + "shin", side + "thigh", ankle, {shin}});
    figure.limbs.push_back({side + "foot", side + "shin", toe, {foot}});
    figure.limbs.push_back({side + "toe", side + "foot", toe});
}

}  // namespace

Figure person_figure(const Appearance& who) {
    Figure figure = {ROOT, {hips(who), belly(who), chest(who), head(who), hair(who), scarf(who)}};
    figure.limbs.push_back({"crown", "head", CROWN});
    figure.limbs.push_back({"spare", "hips", WAIST});
    add_mark(figure, "mouth", "head", {0, -750, -115});
    add_mark(figure, "breast", "chest", {0, -590, -90});
    for (auto [side, sign] : {std::pair("l_", 1.f), {"r_", -1.f}}) {
        add_arm(figure, side, sign, who);
        add_leg(figure, side, sign, who);
    }
    std::ranges::sort(figure.limbs, {}, [](const Limb& limb) { return std::ranges::find(BONE_ORDER, limb.name); });
    return figure;
}

}  // namespace sample
