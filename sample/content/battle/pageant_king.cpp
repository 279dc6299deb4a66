// The mummers' king is a giant of wicker and cloth, with his arms spread wide.
#include "sample/content/battle/beasts.h"
#include "sample/content/battle/enemies.h"

namespace sample {
namespace {

constexpr Colour ROBE = rgb(0xB02840), ERMINE = rgb(0xF8F0E8), GOLD = rgb(0xF0C040), FACE = rgb(0xF0C098),
                 DARK = rgb(0x281C20);
constexpr Point3 WAIST = {0, -1000, 0}, NECK = {0, -1850, 0}, BROW = {0, -2400, 0};

std::vector<Limb> trunk() {
    MeshGroup robe, body, head, crown, beard;
    add_tube(robe, {{WAIST, 420, 360}, {{0, -220, 0}, 720, 600}}, 10, ROBE);
    add_tube(robe, {{{0, -220, 0}, 740, 620}, {{0, 0, 0}, 800, 680}}, 10, ERMINE);
    add_tube(body, {{{0, -1700, 0}, 560, 380}, {WAIST, 420, 360}}, 10, ROBE);
    add_tube(body, {{NECK - Point3{0, 60, 0}}, {NECK, 480, 360}, {{0, -1620, 0}, 660, 460}}, 10, ERMINE);
    add_ball(head, {0, -2170, 0}, {340, 360, 330}, 10, FACE);
    for (float side : {-1.0f, 1.0f}) add_ball(head, {125 * side, -2230, -290}, {42, 60, 35}, 6, DARK);
    add_tube(crown, {{BROW - Point3{0, 140, 0}, 300, 300}, {BROW, 280, 280}}, 10, GOLD);
    for (int point = 0; point < 6; point++) {
        const Point3 foot = BROW + Point3{250, -120, 0} * turn_by({0, 60 * float(point), 0});
        add_cone(crown, foot, foot - Point3{0, 280, 0}, 80, GOLD);
    }
    add_cone(beard, {0, -2020, -230}, {0, -1450, -520}, 210, ERMINE);
    return {{"robe", "root", {0, 0, 0}, {robe}},
            {"body", "root", NECK, {body}},
            {"head", "body", BROW, {head}},
            {"crown", "head", BROW - Point3{0, 400, 0}, {crown}},
            {"beard", "head", {0, -1450, -520}, {beard}}};
}

Point3 shoulder(float sign) { return {600 * sign, -1700, 0}; }
Point3 fingers(float sign) { return {2350 * sign, -1500, -250}; }

void add_arm(Figure& figure, const std::string& side, float sign) {
    const Point3 elbow = {1300 * sign, -1450, 0}, wrist = {2000 * sign, -1500, -200};
    MeshGroup arm, forearm, hand;
    add_rod(arm, shoulder(sign), elbow, 210, 180, ROBE, 8);
    add_rod(forearm, elbow, wrist, 180, 240, ROBE, 8);
    add_ball(hand, between(wrist, fingers(sign), 0.5f), {260, 200, 180}, 8, FACE);
    figure.limbs.push_back({side + "arm", side + "collar", elbow, {arm}});
    figure.limbs.push_back({side + "forearm", side + "arm", wrist, {forearm}});
    figure.limbs.push_back({side + "hand", side + "forearm", fingers(sign), {hand}});
}

// The upheaval crackles round parts 8 and 10 on his left, and 21 and 23 on his right: the shoulders and the wrists.
Figure king_figure() {
    Figure figure = {WAIST, trunk()};
    on_both_sides([&](const std::string& side, float sign) {
        figure.limbs.push_back({side + "collar", "body", shoulder(sign)});
    });
    add_arm(figure, "l_", 1);
    add_beast_marks(figure, {"body", "head", {0, -1450, -300}, {0, -2050, -380}, {0, -2800, 0}, {450, -300, -500}});
    add_arm(figure, "r_", -1);

    MeshGroup sceptre;
    const Point3 knob = fingers(-1) - Point3{0, 900, 0};
    add_rod(sceptre, fingers(-1) + Point3{0, 300, 0}, knob, 45, 45, GOLD);
    add_ball(sceptre, knob, {130, 130, 130}, 7, GOLD);
    figure.limbs.push_back({"sceptre", "r_hand", knob, {sceptre}});
    return figure;
}

Pose king_pose(float lean, float arms) {
    Pose pose = {{{"body", {lean, 0, 0}}}};
    turn_pair(pose, "arm", {0, 0, -arms});
    return pose;
}

}  // namespace

void add_pageant_king_model(Game& game) {
    const auto swaying = [](float phase) { return king_pose(2 * std::cos(phase), 6 * std::sin(phase)); };
    add_battle_model(game, enemy_stem(PAGEANT_KING),
                     enemy_model({.figure = scaled(king_figure(), 0.78f),
                                  .standing_frames = 30,
                                  .standing = swaying,
                                  .moving = swaying,
                                  .hurt = king_pose(-14, 18),
                                  .wound_up = king_pose(-8, 30),
                                  .struck = king_pose(16, -12),
                                  .rearing = king_pose(-6, 40),
                                  .header = {.shadow_width = 9000, .shadow_depth = 8000}}));
}

}  // namespace sample
