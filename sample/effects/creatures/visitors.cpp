// The four creatures that spells and skills bring along, and the folders of their programs.
#include "sample/effects/figures.h"
#include "sample/effects/folder.h"
#include "sample/effects/summons/creature.h"

namespace sample {
namespace {

using namespace sfx;

constexpr Colour DARK = rgb(0x181020), BONE = rgb(0xE8E0C8);

void add_eyes(MeshGroup& group, Point3 left, Point3 radii, Colour colour) {
    for (float sign : {-1.0f, 1.0f}) add_ball(group, {left.x * sign, left.y, left.z}, radii, 5, colour);
}

// "l_wing" and "r_wing", whose outline is given for the left one, from its root.
void add_wings(Figure& figure, const std::vector<Point3>& outline, Colour colour) {
    on_both_sides([&](const std::string& side, float sign) {
        std::vector<Point3> own = outline;
        for (Point3& point : own) point.x *= sign;
        MeshGroup wing;
        add_plate(wing, own, {0, 0, 20}, colour);
        figure.limbs.push_back({side + "root", "body", own.front()});
        figure.limbs.push_back({side + "wing", side + "root", own[2], {wing}});
    });
}

// It floats. The scythe reaches out level in front of it, and the whole body swings it.
BattleModel hooded_reaper() {
    constexpr Colour ROBE = rgb(0x685098);
    constexpr Point3 NECK = {0, -720, 0}, HEEL = {0, -560, -760};
    MeshGroup body, eyes, snath, blade;
    add_tube(
        body,
        {{{0, -800, 0}}, {{0, -720, 0}, 230, 170}, {{0, -350, 0}, 250, 220}, {{0, 50, 60}, 330, 280}, {{0, 330, 260}}},
        9, ROBE);
    add_tube(body, {{{0, -1260, 130}}, {{0, -1080, 30}, 160, 170}, {{0, -900, 10}, 195, 190}, {{0, -740, 0}, 150, 150}},
             9, ROBE);
    add_ball(body, {0, -920, -100}, {120, 135, 120}, 7, BONE);
    add_eyes(eyes, {48, -940, -205}, {30, 34, 20}, rgb(0xFF2820));
    for (float sign : {-1.0f, 1.0f}) {
        add_rod(snath, {200 * sign, -690, 0}, {30 * sign, -590, -260 - 70 * sign}, 85, 70, ROBE);
        add_ball(snath, {0, -575, -310 - 70 * sign}, {50, 50, 50}, 5, BONE);
    }
    add_rod(snath, {0, -590, 380}, HEEL, 32, 32, rgb(0xB88850));
    add_plate(blade, {{-50, -560, -640}, {-50, -560, -920}, {300, -560, -940}, {620, -560, -620}, {270, -560, -720}},
              {0, 70, 0}, rgb(0xE0E8F8));
    Figure figure = {{0, -300, 0},
                     {{"body", "root", NECK, {body, glowing(eyes)}},
                      {"snath", "body", HEEL, {snath}},
                      {"blade", "snath", HEEL + Point3{470, 0, 0}, {glowing(blade)}}}};
    number_parts(figure, {{"blade", 6}});

    const auto holding = [](float turn, float raised, float roll) {
        return Pose{{{"body", {0, turn, 0}}, {"snath", {-raised, 0, roll}}}};
    };
    const Act act = {{40, holding(0, 75, 0)},
                     {53, holding(95, 30, -25)},
                     {60, holding(-85, -12, -25)},
                     {72, holding(-95, -8, -10)},
                     {88, holding(0, 70, 0)}};
    return performing(figure, 31, 100,
                      [&](int frame) { return pose_at(act, frame) + Pose{.lift = 35 * swing(frame, 30)}; });
}

// It flutters, lifts its fork and jabs it down.
BattleModel small_imp() {
    constexpr Colour SKIN = rgb(0xD83830);
    MeshGroup body, arm;
    add_ball(body, {0, -260, 0}, {140, 170, 120}, 8, SKIN);
    add_ball(body, {0, -520, -20}, {170, 150, 150}, 8, SKIN);
    add_eyes(body, {65, -535, -150}, {38, 30, 22}, rgb(0xFFF060));
    add_cone(body, {0, -180, 80}, {0, -380, 400}, 35, SKIN);
    for (float sign : {-1.0f, 1.0f}) {
        add_cone(body, {95 * sign, -620, -20}, {160 * sign, -790, -20}, 45, BONE);
        add_rod(body, {70 * sign, -160, 0}, {95 * sign, -10, -30}, 48, 36, SKIN);
    }
    add_rod(arm, {-110, -360, 0}, {-250, -300, -120}, 40, 34, SKIN);
    add_rod(arm, {-250, -40, -120}, {-250, -700, -120}, 16, 16, DARK);
    for (float aside : {-70.0f, 0.0f, 70.0f})
        add_cone(arm, {-250 + aside / 2, -680, -120}, {-250 + aside, -880, -120}, 26, rgb(0xF0D060));
    Figure figure = {{0, -160, 0},
                     {{"body", "root", {0, -370, 0}, {body}}, {"arm", "body", {-250, -300, -120}, {arm}}}};
    add_wings(figure, {{50, -370, 100}, {240, -620, 170}, {470, -520, 220}, {340, -400, 190}, {320, -250, 180}},
              rgb(0x582868));

    const Act act = {{4, {}},
                     {14, {{{"arm", {-45, 0, 0}}}, 130}},
                     {18, {{{"arm", {130, 0, 0}}, {"body", {22, 0, 0}}}}},
                     {34, {{{"arm", {120, 0, 0}}}}},
                     {44, {}}};
    return performing(figure, 1, 48, [&](int frame) {
        return pose_at(act, frame) + paired({{"wing", {0, 30 * swing(frame, 5), 0}}});
    });
}

BattleModel figure_of_light() {
    constexpr Colour GOWN = rgb(0xFFF8E0), GLEAM = rgb(0xFFE070);
    MeshGroup body, halo;
    add_tube(body,
             {{{0, -560, 0}}, {{0, -520, 0}, 95, 70}, {{0, -360, 0}, 70, 60}, {{0, 20, 0}, 190, 170}, {{0, 40, 0}}}, 9,
             GOWN);
    add_ball(body, {0, -640, -10}, {90, 95, 90}, 8, rgb(0xFFD8B0));
    add_ball(body, {0, -665, 25}, {105, 100, 95}, 8, GLEAM);
    for (float sign : {-1.0f, 1.0f}) add_rod(body, {80 * sign, -500, 0}, {230 * sign, -370, -140}, 34, 26, GOWN);
    add_tube(halo,
             {{{0, -840, 0}, 125, 125}, {{0, -820, 0}, 150, 150}, {{0, -800, 0}, 125, 125}, {{0, -840, 0}, 124, 124}},
             10, GLEAM);
    Figure figure = {{0, -300, 0}, {{"body", "root", {0, -520, 0}, {body, glowing(halo)}}}};
    add_wings(
        figure,
        {{40, -470, 70}, {260, -820, 130}, {640, -900, 190}, {540, -620, 170}, {400, -420, 140}, {220, -280, 110}},
        rgb(0xE8F4FF));
    bake_light(figure, SUN_ON_PARTY);
    const auto hovering = [](float phase) {
        return paired({{"wing", {0, 28 * std::sin(phase), 10 * std::cos(phase)}}});
    };
    return {.bones = figure_bones(figure), .animations = {cycle_clip(figure, 14, hovering)}};
}

// A ball of fur with long ears.
BattleModel round_hopper() {
    constexpr Colour FUR = rgb(0xF0D8A8), PINK = rgb(0xF08898);
    MeshGroup body;
    add_ball(body, {0, -270, 0}, {290, 260, 280}, 10, FUR);
    add_ball(body, {0, -170, 290}, {85, 85, 85}, 6, WHITE);
    add_ball(body, {0, -270, -280}, {36, 28, 24}, 5, PINK);
    add_eyes(body, {105, -350, -240}, {34, 48, 26}, DARK);
    add_eyes(body, {150, -40, -150}, {85, 45, 140}, WHITE);
    Figure figure = {{0, -270, 0}, {{"body", "root", {0, -480, 0}, {body}}}};
    on_both_sides([&](const std::string& side, float sign) {
        MeshGroup ear;
        add_ball(ear, {130 * sign, -720, 0}, {70, 240, 40}, 6, FUR);
        add_ball(ear, {130 * sign, -720, -22}, {40, 180, 26}, 5, PINK);
        figure.limbs.push_back({side + "ear", "body", {130 * sign, -940, 0}, {ear}});
    });
    bake_light(figure, SUN_ON_PARTY);
    const auto wiggling = [](float phase) {
        return paired({{"ear", {16 * std::sin(phase), 0, 12 + 12 * std::cos(phase)}}});
    };
    return {.bones = figure_bones(figure), .animations = {cycle_clip(figure, 10, wiggling)}};
}

// A glove whose finger points to the upper left corner.
float hand_level(float x, float y) {
    const float finger = std::hypot(std::max(-0.8f - x, 0.0f) * 1.5f, y + 0.62f) / 0.25f + (x > 0.3f);
    const float fist = std::hypot((x - 0.22f) / 0.52f, (y + 0.1f) / 0.8f), inside = std::min(finger, fist);
    if (x > 0.66f && x < 0.86f && std::abs(y + 0.1f) < 0.62f) return 0.4f;
    return inside > 1 ? 0 : inside > 0.8f ? 0.08f : 0.95f;
}

}  // namespace

void visiting_creatures(EffectFolder& folder) {
    folder.creature("REAPER", hooded_reaper());
    folder.creature("IMP", small_imp());
    folder.creature("SERAPH", figure_of_light());
    folder.creature("HOPPER", round_hopper());
}

void hopper(EffectFolder& folder) {
    folder.sprites("STAR", {"STAR"}, {{.texels = 80, .colours = GOLD, .gain = 0.8f}, [](const Texel& t) {
                                          const float edge =
                                              0.92f - 0.52f * std::acos(std::cos(5 * (t.angle() + 1.5708f))) / 3.1416f;
                                          return ramp(edge, edge - 0.12f, t.radius);
                                      }});
    folder.sprites("SMOKE_1", {"SMOKE"}, smoke({.texels = 40, .frames = 12, .colours = DUST, .gain = 1.1f}));
    folder.sound(415, rise(72, 0.25));
    folder.sound(414, warble(84, 1.8) + sparkle(88, 1.2));
    folder.sound(417, pop(70, 0.2) + later(0.2, cry(88, 0.25)));
    folder.sound(153, pop(58, 0.15) + rise(67, 0.2));
    folder.sound(425, rise(64, 0.7) + later(0.9, fall(88, 0.8)));
}

void reaper(EffectFolder& folder) {
    folder.sprites("SMOKE_1", {"SMOKE"}, smoke({.texels = 56, .frames = 12, .colours = VIOLET}));
}

void light_figure(EffectFolder& folder) {
    folder.sprites("MOTE", {"MOTE"}, star({.texels = 112, .colours = GOLD, .gain = 1.1f}));
    folder.model("LIGHT_1", 100,
                 turned(column({.radius = 700, .height = 3800, .colours = GOLD, .gain = 0.65f}), {180, 0, 0}));
    folder.sound(423, rise(60, 1.8) + later(1.6, chime(72, 2) + sparkle(79, 2.6)));
}

void roulette(EffectFolder& folder) {
    const auto hand = [](const Texel& t) { return hand_level(t.x, t.y); };
    const auto shadow = [](const Texel& t) {
        return hand_level(t.x, t.y) == 0 && hand_level(t.x - 0.1f, t.y - 0.2f) > 0 ? 0.05f : 0;
    };
    folder.page("GLOVE").paint({0, 0}, {{.texels = 48, .height = 32, .colours = STEEL}, hand});
    folder.page("GLOVE").paint({0, 33}, {{.texels = 48, .height = 31, .colours = STEEL}, shadow});
}

}  // namespace sample
