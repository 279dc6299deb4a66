// The two creatures that limits bring without a folder of their own: a toadstool maiden and a wooden soldier.
#include "sample/content/battle/beasts.h"
#include "sample/effects/folder.h"

namespace sample {
namespace {

constexpr Colour CREAM = rgb(0xF8ECD0), DARK = rgb(0x281C20);

// Legs and arms, hanging from a body that reaches from `hip` to `shoulder`.
void add_limbs(Figure& figure, Point3 hip, Point3 shoulder, float girth, Colour legs, Colour arms) {
    on_both_sides([&](const std::string& side, float sign) {
        const Point3 top = {hip.x * sign, hip.y, 0}, foot = {top.x, -girth, 0};
        MeshGroup leg;
        add_rod(leg, top, foot, girth, 0.8f * girth, legs);
        add_ball(leg, foot + Point3{0, 0, -girth}, {1.2f * girth, girth, 2.1f * girth}, 7, DARK);
        figure.limbs.push_back({side + "hip", "root", top});
        figure.limbs.push_back({side + "leg", side + "hip", foot, {leg}});

        const Point3 joint = {shoulder.x * sign, shoulder.y, 0}, hand = {1.35f * joint.x, hip.y, 0};
        MeshGroup arm;
        add_rod(arm, joint, hand, girth, 0.7f * girth, arms);
        add_ball(arm, hand, {girth, girth, girth}, 6, CREAM);
        figure.limbs.push_back({side + "collar", "body", joint});
        figure.limbs.push_back({side + "arm", side + "collar", hand, {arm}});
    });
}

void add_head(MeshGroup& group, float y, float radius) {
    add_ball(group, {0, y, 0}, {radius, radius, radius}, 9, CREAM);
    for (float sign : {-1.0f, 1.0f})
        add_ball(group, {0.4f * radius * sign, y, -0.86f * radius}, Point3{0.14f, 0.22f, 0.12f} * radius, 5, DARK);
}

Pose stepping(float phase, float stride) {
    const float swing = stride * std::sin(phase);
    return {{{"l_leg", {swing, 0, 0}}, {"r_leg", {-swing, 0, 0}}, {"l_arm", {-swing, 0, 0}}, {"r_arm", {swing, 0, 0}}}};
}

BattleModel toadstool_maiden() {
    MeshGroup body;
    add_tube(body, {{{0, -720, 0}, 90, 80}, {{0, -540, 0}, 130, 120}, {{0, -290, 0}, 300, 290}, {{0, -290, 0}}}, 10,
             rgb(0x78C888));
    add_head(body, -850, 160);
    add_tube(body,
             {{{0, -1200, 0}},
              {{0, -1160, 0}, 230, 230},
              {{0, -1050, 0}, 400, 400},
              {{0, -930, 0}, 450, 450},
              {{0, -960, 0}}},
             12, rgb(0xE05878));
    for (int spot = 0; spot < 7; spot++)
        add_ball(body, Point3{0, -1100, 310} * turn_by({0, 51.4f * float(spot), 0}), {65, 40, 65}, 6, WHITE);
    Figure figure = {{0, -340, 0}, {{"body", "root", {0, -680, 0}, {body}}}};
    add_limbs(figure, {100, -340, 0}, {130, -680, 0}, 45, CREAM, CREAM);
    bake_light(figure, SUN_ON_PARTY);

    const auto dancing = [](float phase) {
        Pose pose = stepping(phase, 28);
        turn_pair(pose, "arm", {0, 0, -60 - 25 * std::cos(2 * phase)});
        pose.turns["body"] = {0, 0, 9 * std::sin(phase)};
        pose.lift = 70 * std::abs(std::sin(phase));
        return pose;
    };
    return {.bones = figure_bones(figure), .animations = {cycle_clip(figure, 15, dancing)}};
}

// Its program turns it by half a turn more than an actor, so it is made to look along +z.
// It stands for 21 frames, marches for 13, winds up, and strikes in its frame 55.
BattleModel wooden_soldier() {
    constexpr Colour COAT = rgb(0xC83838), TRIM = rgb(0xF0C850);
    MeshGroup body, sabre;
    add_tube(body, {{{0, -1080, 0}}, {{0, -1060, 0}, 200, 150}, {{0, -600, 0}, 170, 140}, {{0, -600, 0}}}, 9, COAT);
    add_tube(body, {{{0, -720, 0}, 186, 152}, {{0, -660, 0}, 184, 152}}, 9, TRIM);
    add_head(body, -1200, 150);
    add_tube(body, {{{0, -1620, 0}}, {{0, -1610, 0}, 185, 185}, {{0, -1290, 0}, 155, 155}}, 9, rgb(0x283060));
    add_cone(body, {0, -1560, -150}, {0, -1820, -120}, 45, TRIM);
    Figure figure = {{0, -620, 0}, {{"body", "root", {0, -1020, 0}, {body}}}};
    add_limbs(figure, {95, -620, 0}, {230, -1020, 0}, 65, CREAM, COAT);
    add_plate(sabre, {{-310, -660, -40}, {-310, -690, -800}, {-310, -640, -980}, {-310, -580, -40}}, {16, 0, 0},
              rgb(0xD8E4F0));
    figure.limbs.push_back({"sabre", "r_arm", {-310, -620, -980}, {sabre}});
    bake_light(figure, SUN_ON_PARTY);

    const auto arm_at = [](float raised, float lean) {
        return Pose{{{"r_arm", {-raised, 0, 0}}, {"body", {lean, 0, 0}}}};
    };
    std::vector<Pose> poses = through_keys<Pose>({{0, arm_at(0, 0)}, {9, arm_at(80, -4)}, {21, arm_at(0, 0)}});
    for (int frame = 0; frame < 15; frame++) poses.push_back(stepping(36 * DEGREE * float(frame), 32));
    std::ranges::copy(
        through_keys<Pose>({{0, arm_at(0, 0)}, {15, arm_at(150, -14)}, {19, arm_at(-10, 22)}, {34, arm_at(0, 0)}}),
        std::back_inserter(poses));
    Keyframes act;
    for (Pose& pose : poses) {
        pose.tilt = {0, 180, 0};
        act.push_back(figure_keyframe(figure, pose));
    }
    return {.bones = figure_bones(figure), .animations = {act, {act.back()}}};
}

}  // namespace

void limit_creatures(EffectFolder& folder) {
    folder.creature("TURNER", toadstool_maiden());
    folder.creature("STRIDER", wooden_soldier());
}

}  // namespace sample
