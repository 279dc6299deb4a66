#include "sample/content/people/people.h"

#include <algorithm>
#include <cmath>

#include "sample/figure.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

constexpr Look GREETER = {.skin = rgb(0xF2C29B),
                          .hair = rgb(0xE4E4EA),
                          .eyes = rgb(0x4A6FA5),
                          .shirt = rgb(0x8E5BB5),
                          .scarf = rgb(0x8FD16A),
                          .trousers = rgb(0x5A5670),
                          .boots = rgb(0x45342C)};

constexpr Look PEDLAR = {.skin = rgb(0xC98F66),
                         .hair = rgb(0x2E2A33),
                         .eyes = rgb(0x6B4A2A),
                         .shirt = rgb(0xC8433A),
                         .scarf = rgb(0xF4E3B0),
                         .trousers = rgb(0x3F6B4A),
                         .boots = rgb(0x3A2C26),
                         .cropped = true};

constexpr Colour LASHES = rgb(0x30202A);
constexpr int EYE_SIDE = 32;
constexpr int LIMB_SIDES = 5;
constexpr float HIP_Y = -10.5f, KNEE_Y = -6, ANKLE_Y = -1.8f;

struct Side {
    std::string prefix;
    float sign;
};
const Side SIDES[] = {{"l_", 1}, {"r_", -1}};

// Clear around the lashes, so that it suits every skin.
Picture closed_eye() {
    Picture eye(EYE_SIDE, EYE_SIDE);
    fill_ellipse(eye, {2, 10, 28, 15}, LASHES);
    fill_ellipse(eye, {0, 3, 32, 17}, CLEAR);
    return eye;
}

void add_hair(MeshGroup& group, const Look& look) {
    const Colour colour = look.hair;
    add_tube(group,
             {{{0, -29.2f, 0.3f}},
              {{0, -28.4f, 0.3f}, 3.3f, 3.2f},
              {{0, -26.8f, 0.3f}, 5, 4.7f},
              {{0, -25.4f, 0.3f}, 5.4f, 5.1f},
              {{0, -25.2f, 0}}},
             10, colour);
    if (look.cropped) {
        add_ball(group, {0, -24.4f, 1.5f}, {5.3f, 3.4f, 4.2f}, 8, colour);
    } else {
        add_ball(group, {0, -23.9f, 1.3f}, {5.5f, 4.4f, 4.5f}, 8, colour);
    }
    add_cone(group, {-1.6f, -26.8f, -3.3f}, {-0.4f, -24.2f, -5.2f}, 1.6f, colour);
    add_cone(group, {1.8f, -26.8f, -3.1f}, {3.5f, -24.2f, -4.2f}, 1.6f, colour);
    add_cone(group, {-3.4f, -26.3f, -2}, {-4.4f, -22.6f, -2.9f}, 1.3f, colour);
    add_cone(group, {0, -28.3f, 0}, {1.6f, -30, -0.8f}, 1, colour);
}

void add_pate(MeshGroup& group, const Look& look) {
    add_tube(group,
             {{{0, -28.9f, 0}}, {{0, -28.4f, 0}, 2.4f, 2.2f}, {{0, -27.2f, 0}, 4.1f, 3.8f}, {{0, -25.5f, 0}, 5, 4.6f}},
             10, look.skin);
}

void add_beard(MeshGroup& group, const Look& look) {
    add_tube(group,
             {{{0, -21.3f, -1}},
              {{0, -21.2f, -1}, 5.3f, 4},
              {{0, -19, -2.2f}, 4.6f, 3.6f},
              {{0, -16.6f, -3.6f}, 2.6f, 2},
              {{0, -14.8f, -4.4f}}},
             10, look.hair);
    for (const Side& side : SIDES) add_ball(group, {4.7f * side.sign, -22.4f, -0.8f}, {0.8f, 2, 1.4f}, 4, look.hair);
}

Limb chest(const Look& look) {
    MeshGroup group;
    add_tube(group,
             {{{0, -18.4f, 0}, 2, 1.6f},
              {{0, -16.8f, 0}, 3.2f, 2.3f},
              {{0, -12.4f, 0}, 2.9f, 2.3f},
              {{0, -9.4f, 0}, 3.7f, 3}},
             8, look.shirt);
    add_tube(group, {{{0, -12.9f, 0}, 3.05f, 2.45f}, {{0, -11.8f, 0}, 3.25f, 2.6f}}, 8, look.boots);
    add_tube(group, {{{0, -19, 0}, 2.4f, 2.4f}, {{0, -18, 0}, 3.3f, 3.1f}, {{0, -16.7f, -0.3f}, 2.4f, 2.2f}}, 8,
             look.scarf);
    return {"chest", "root", {0, -18.3f, 0}, {group}};
}

Limb scarf_end(const Look& look) {
    MeshGroup group;
    add_tube(group, {{{0.5f, -18.2f, 2.6f}, 0.7f, 0.4f}, {{1, -14, 3.4f}, 1.3f, 0.4f}, {{1.2f, -12.4f, 3.6f}}}, 4,
             look.scarf);
    return {"scarf", "chest", {1.2f, -12.4f, 3.6f}, {group}};
}

void add_arm(const Side& side, const Look& look, Figure& figure) {
    auto at = [&](float x, float y) { return Point3{x * side.sign, y, 0}; };
    MeshGroup sleeve, forearm;
    add_tube(sleeve, {{at(3, -17.8f)}, {at(3.4f, -16.7f), 1.25f, 1.25f}, {at(4, -13.5f), 1.2f, 1.2f}}, LIMB_SIDES,
             look.shirt);
    add_tube(forearm, {{at(3.9f, -14.2f), 0.8f, 0.8f}, {at(4.3f, -11.3f), 0.7f, 0.7f}}, LIMB_SIDES, look.skin);
    add_ball(forearm, at(4.35f, -10.7f), {1.15f, 1.3f, 1.2f}, LIMB_SIDES, look.skin);
    figure.limbs.push_back({side.prefix + "shoulder", "chest", at(3.3f, -16.8f)});
    figure.limbs.push_back({side.prefix + "arm", side.prefix + "shoulder", at(4, -13.8f), {sleeve}});
    figure.limbs.push_back({side.prefix + "hand", side.prefix + "arm", at(4.35f, -10.5f), {forearm}});
}

void add_leg(const Side& side, const Look& look, Figure& figure) {
    auto at = [&](float y, float z = 0) { return Point3{1.7f * side.sign, y, z}; };
    MeshGroup thigh, shin, foot;
    add_tube(thigh, {{at(HIP_Y), 1.4f, 1.5f}, {at(KNEE_Y), 1.35f, 1.4f}, {at(KNEE_Y + 1)}}, LIMB_SIDES, look.trousers);
    add_tube(shin, {{at(KNEE_Y), 1.25f, 1.3f}, {at(-4, 0), 1.1f, 1.1f}}, LIMB_SIDES, look.trousers);
    add_tube(shin, {{at(-4.4f)}, {at(-4.3f), 1.5f, 1.5f}, {at(-1.2f), 1.15f, 1.2f}}, LIMB_SIDES, look.boots);
    add_tube(foot, {{at(-2.4f, -0.3f)}, {at(-1.6f, -0.7f), 1.35f, 2}, {at(0, -0.8f), 1.5f, 2.3f}, {at(0, -0.8f)}},
             LIMB_SIDES, look.boots);
    figure.limbs.push_back({side.prefix + "hip", "root", at(HIP_Y)});
    figure.limbs.push_back({side.prefix + "leg", side.prefix + "hip", at(KNEE_Y), {thigh}});
    figure.limbs.push_back({side.prefix + "shin", side.prefix + "leg", at(ANKLE_Y), {shin}});
    figure.limbs.push_back({side.prefix + "foot", side.prefix + "shin", at(-0.6f, -2.6f), {foot}});
}

Figure person(const std::string& name, const Look& look) {
    Figure figure = {{0, -11, 0}, {chest(look), person_head(name, look), scarf_end(look)}};
    for (const Side& side : SIDES) {
        add_arm(side, look, figure);
        add_leg(side, look, figure);
    }
    return figure;
}

Pose standing(float phase) {
    float breath = std::sin(phase);
    Pose pose = {{{"chest", {breath, 0, 0}},
                  {"head", {-7 - 1.5f * breath, 0, 1.5f * std::cos(phase)}},
                  {"scarf", {3 + 3 * breath, 0, 0}}}};
    for (const Side& side : SIDES) pose.turns[side.prefix + "hand"] = {-12 - 4 * breath, 0, 0};
    return pose;
}

// Degrees, but for the bounce.
struct Gait {
    float stride, knee, arm_swing, elbow, lean, scarf, bounce;
};
constexpr Gait WALK = {.stride = 30, .knee = 45, .arm_swing = 28, .elbow = 20, .lean = 3, .scarf = 12, .bounce = 0};
constexpr Gait RUN = {.stride = 52, .knee = 95, .arm_swing = 55, .elbow = 80, .lean = 15, .scarf = 48, .bounce = 2.2f};

float drop(float length, float degrees) { return length * std::cos(degrees * PI / 180); }

Pose striding(const Gait& gait, float phase) {
    float twist = gait.arm_swing / 5 * std::sin(phase);
    Pose pose = {{{"chest", {gait.lean, -twist, 0}},
                  {"head", {-7 - gait.lean, twist, 0}},
                  {"scarf", {gait.scarf * (1 + 0.3f * std::sin(2 * phase)), 0, 0}}}};
    float longer_leg = 0;
    for (const Side& side : SIDES) {
        // The knee bends while its leg swings forward.
        float forward = side.sign * std::sin(phase), swinging = std::max(side.sign * std::cos(phase + 0.5f), 0.0f);
        float thigh = -gait.stride * forward - gait.lean / 2, knee = gait.knee * (0.1f + 0.9f * swinging);
        pose.turns[side.prefix + "leg"] = {thigh, 0, 0};
        pose.turns[side.prefix + "shin"] = {knee, 0, 0};
        pose.turns[side.prefix + "foot"] = {-0.3f * (thigh + knee), 0, 0};
        pose.turns[side.prefix + "arm"] = {gait.arm_swing * forward, 0, 0};
        pose.turns[side.prefix + "hand"] = {-gait.elbow, 0, 0};
        longer_leg = std::max(longer_leg, drop(KNEE_Y - HIP_Y, thigh) + drop(ANKLE_Y - KNEE_Y, thigh + knee));
    }
    pose.lift = longer_leg - (ANKLE_Y - HIP_Y) + gait.bounce * std::sin(phase) * std::sin(phase);
    return pose;
}

// Hand over hand, and the foot of the other side comes after.
Pose climbing(float phase) {
    Pose pose = {{{"chest", {4, 0, 3 * std::sin(phase)}}, {"head", {-20, 0, 0}}, {"scarf", {8, 0, 0}}}};
    for (const Side& side : SIDES) {
        float reach = side.sign * std::sin(phase);
        pose.turns[side.prefix + "arm"] = {-125 - 35 * reach, 0, 0};
        pose.turns[side.prefix + "hand"] = {-35 + 30 * reach, 0, 0};
        pose.turns[side.prefix + "leg"] = {-35 + 30 * reach, 0, 0};
        pose.turns[side.prefix + "shin"] = {45 - 35 * reach, 0, 0};
    }
    return pose;
}

}  // namespace

Pose person_in_saddle(float lean, float height) {
    Pose pose = {
        {{"chest", {lean, 0, 0}}, {"head", {-7 - lean, 0, 0}}, {"scarf", {3 * lean, 0, 0}}}, height - 10, {0, 0, 1.5f}};
    for (auto [prefix, side] : {std::pair<std::string, float>{"l_", 1}, {"r_", -1}}) {
        pose.turns[prefix + "leg"] = {-65, -48 * side, 0};
        pose.turns[prefix + "shin"] = {65, 0, 0};
        pose.turns[prefix + "arm"] = {-45, 0, 0};
        pose.turns[prefix + "hand"] = {-35, 0, 0};
    }
    return pose;
}

Picture open_eye(Colour iris) {
    Picture eye(EYE_SIDE, EYE_SIDE);
    fill_ellipse(eye, {3, 2, 26, 28}, LASHES);
    fill_ellipse(eye, {7, 11, 18, 17}, iris);
    fill_ellipse(eye, {11, 10, 10, 11}, LASHES);
    fill_ellipse(eye, {8, 6, 9, 8}, WHITE);
    return eye;
}

Limb person_head(const std::string& name, const Look& look) {
    MeshGroup group;
    add_tube(group,
             {{{0, -25.5f, 0}, 5, 4.6f}, {{0, -21.4f, 0}, 5, 4.6f}, {{0, -19.2f, -0.2f}, 3.4f, 3.4f}, {{0, -18.3f, 0}}},
             10, look.skin);
    if (look.bald) {
        add_pate(group, look);
    } else {
        add_hair(group, look);
    }
    if (look.bearded) add_beard(group, look);
    add_ball(group, {0, -20.5f, look.bearded ? -5.25f : -4.05f}, {0.7f, 0.35f, 0.35f}, 4, rgb(0xB0484A));
    // The eyes float a little, or a 16-bit depth buffer could not tell them from the face.
    MeshGroup right_eye = decal({-2.95f, -24.3f, -4.05f}, {-0.95f, -24.3f, -4.65f}, 2.9f, 0);
    MeshGroup left_eye = decal({0.95f, -24.3f, -4.65f}, {2.95f, -24.3f, -4.05f}, 2.9f, 0);
    return {"head", "chest", {0, -28, 0}, {right_eye, left_eye, group}, {name + "_eye.tim"}};
}

Figure person_figure(const std::string& name, const Look& look) { return person(name, look); }
Pose person_standing(float phase) { return standing(phase); }
Pose person_running(float phase) { return striding(RUN, phase); }

std::vector<ArchiveMember> person_files(const std::string& name, const Look& look) {
    std::vector<ArchiveMember> files = figure_files(name, person(name, look));
    files.push_back({name + "_eye.tex", encode_tex(open_eye(look.eyes))});
    return files;
}

void add_people(Game& game) {
    std::vector<ArchiveMember>& models = game.archives["data/field/char.lgp"];
    for (const auto& files :
         {person_files("aaaa", LEADER_LOOK), person_files("aagb", FRIEND_LOOK), person_files("gree", GREETER),
          person_files("pedl", PEDLAR), monster_files(), star_files()})
        models.insert(models.end(), files.begin(), files.end());

    const Figure anybody = person("", LEADER_LOOK);
    models.push_back({PERSON_STAND, figure_animation(anybody, PERSON_STAND_FRAMES, standing)});
    models.push_back({PERSON_WALK, figure_animation(anybody, PERSON_WALK_FRAMES, std::bind_front(striding, WALK))});
    models.push_back({PERSON_RUN, figure_animation(anybody, PERSON_RUN_FRAMES, std::bind_front(striding, RUN))});
    models.push_back({PERSON_CLIMB, figure_animation(anybody, PERSON_CLIMB_FRAMES, climbing)});

    for (const char* name : {"aa_eye2.tex", "aa_eye2r.tex", "gb_eye2.tex", "gb_eye2r.tex"})
        game.archives["data/field/flevel.lgp"].push_back({name, encode_tex(closed_eye())});
}

}  // namespace sample
