#include "sample/content/people/bird.h"

namespace sample {
namespace {

constexpr Colour LEATHER = rgb(0x784828), HORN = rgb(0xE09040), EYE = rgb(0x101010);
constexpr float SIDES[] = {-1, 1};

float pace(const BirdGait& gait, float phase) { return gait.stride > 0 ? 2 * phase : phase; }

std::string sided(float side, const std::string& limb) { return (side > 0 ? "l_" : "r_") + limb; }

Limb bird_body(Colour feathers, Colour plumes) {
    MeshGroup body;
    add_ball(body, {0, -23, 1}, {7.5f, 7, 12}, 8, feathers);
    add_ball(body, {0, -28.5f, 1.5f}, {5.5f, 2, 5.5f}, 6, LEATHER);
    for (float vane : {-1, 0, 1}) {
        const float top = -35 + 3 * vane * vane;
        add_plate(body, {{0, -25, 10}, {9 * vane - 4, top, 25}, {9 * vane + 4, top, 25}}, {0, 0.8f, 0},
                  vane ? feathers : plumes);
    }
    return {"body", "root", {0, -25, -8}, {body}};
}

}  // namespace

Figure bird_figure(Colour feathers, Colour plumes) {
    MeshGroup neck, head;
    add_rod(neck, {0, -24, -7}, {0, -40, -14}, 3.6f, 2, feathers);
    add_ball(head, {0, -42, -15}, {3.8f, 3.8f, 4.6f}, 6, feathers);
    add_cone(head, {0, -41.5f, -18}, {0, -39.5f, -29}, 2, HORN);
    add_plate(head, {{0, -45, -16}, {0, -50, -5}, {0, -43, -11}}, {0.8f, 0, 0}, plumes);
    for (float side : SIDES) add_ball(head, {3.1f * side, -43, -16.6f}, {1, 1.1f, 1.1f}, 4, EYE);
    Figure figure = {{0, -22, 1},
                     {bird_body(feathers, plumes),
                      {"neck", "body", {0, -40, -14}, {neck}},
                      {"head", "neck", {0, -42, -20}, {head}}}};

    for (float side : SIDES) {
        const Point3 shoulder = {6.5f * side, -27, -4}, hip = {4 * side, -20, 1}, hock = {4 * side, -10, 4},
                     ankle = {4 * side, -0.6f, 1};
        MeshGroup wing, thigh, shank;
        add_plate(wing, {shoulder, {8.5f * side, -26, 13}, {9 * side, -19, 8}, {8 * side, -18, -1}}, {0.9f, 0, 0},
                  plumes);
        add_rod(thigh, hip, hock, 3.2f, 1.3f, feathers, 5);
        add_rod(shank, hock, ankle, 1.1f, 0.9f, HORN, 4);
        add_plate(shank, {ankle + Point3{0, 0, 2}, ankle + Point3{-3, 0, -6}, ankle + Point3{3, 0, -6}}, {0, 0.7f, 0},
                  HORN);
        figure.limbs.insert(figure.limbs.end(),
                            {{sided(side, "side"), "root", shoulder},
                             {sided(side, "wing"), sided(side, "side"), {8.5f * side, -22, 8}, {wing}},
                             {sided(side, "hip"), "root", hip},
                             {sided(side, "leg"), sided(side, "hip"), hock, {thigh}},
                             {sided(side, "shin"), sided(side, "leg"), ankle, {shank}}});
    }
    return figure;
}

Pose bird_pose(const BirdGait& gait, float phase) {
    const float step = pace(gait, phase), neck = gait.neck + gait.nod * std::sin(2 * step);
    Pose pose = {{{"neck", {neck, 0, 0}}, {"head", {-std::min(neck, 50.0f) * 0.8f, 0, 0}}}, bird_lift(gait, phase)};
    for (float side : SIDES) {
        // The shank folds up while its leg swings forward.
        const float folded = std::max(side * std::cos(step), 0.0f);
        pose.turns[sided(side, "leg")] = {gait.stride * (0.7f * folded - side * std::sin(step)), 0, 0};
        pose.turns[sided(side, "shin")] = {-1.6f * gait.stride * folded, 0, 0};
        pose.turns[sided(side, "wing")] = {0, 0, -side * (gait.wings + gait.flap * std::sin(2 * step))};
    }
    return pose;
}

float bird_lift(const BirdGait& gait, float phase) { return gait.hop * std::abs(std::sin(pace(gait, phase))); }

}  // namespace sample
