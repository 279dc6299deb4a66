// The two that stand upright: the strawman with its scythe, and the warden of the barrow on the moor.
#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/beasts.h"
#include "sample/content/battle/weapons.h"

namespace sample {
namespace {

// ---- The strawman

constexpr Colour STRAW = rgb(0xF0CC60), SACK = rgb(0xD8B888), COAT = rgb(0x9C4438), FELT = rgb(0x4C4460),
                 POST = rgb(0x7C5C3C);

// A bunch of stalks that stick out round a direction.
void add_straw(MeshGroup& group, Point3 base, Point3 way, float spread) {
    for (int stalk = 0; stalk < 6; stalk++) {
        const Point3 aside = Point3{std::cos(stalk * 1.05f), std::sin(stalk * 1.05f), 0} * aimed_along(way) * spread;
        add_cone(group, base + aside * 0.4f, base + way * (1 - 0.15f * float(stalk % 3)) + aside, 30, STRAW);
    }
}

Limb sack_head() {
    MeshGroup group, embers;
    add_ball(group, {0, -1070, 0}, {150, 150, 145}, 9, SACK);
    add_tube(group,
             {{{40, -1500, 170}},
              {{10, -1370, 50}, 62, 66},
              {{0, -1190, 10}, 135, 135},
              {{0, -1140, 0}, 290, 290},
              {{0, -1150, 0}}},
             9, FELT);
    add_tube(group, {{{0, -1235, 20}, 124, 126}, {{0, -1186, 10}, 146, 146}}, 9, COAT);
    add_straw(group, {0, -1080, 90}, {0, 150, 110}, 130);
    on_both_sides([&](const std::string&, float sign) {
        add_plate(embers, {{22 * sign, -1060, -152}, {112 * sign, -1110, -112}, {95 * sign, -1035, -125}}, {0, 0, 12},
                  rgb(0xFF7820));
        add_rod(group, {0, -985, -128}, {85 * sign, -1000, -104}, 11, 9, FELT, 4);
    });
    return {"head", "body", {0, -1200, 0}, {group, glowing(embers)}};
}

Figure strawman_figure() {
    MeshGroup post, body;
    add_rod(post, {0, -600, 0}, {0, -20, 0}, 42, 34, POST);
    add_tube(
        body,
        {{{0, -960, 0}}, {{0, -890, 0}, 170, 110}, {{0, -640, 0}, 125, 105}, {{0, -400, 0}, 200, 175}, {{0, -430, 0}}},
        8, COAT);
    add_tube(body, {{{0, -665, 0}, 138, 116}, {{0, -620, 0}, 142, 122}}, 8, SACK);
    add_ball(body, {-105, -500, -95}, {55, 55, 40}, 4, rgb(0x5880A8));
    add_straw(body, {0, -440, 0}, {0, 230, 0}, 220);
    add_straw(body, {0, -950, 0}, {0, 70, 0}, 190);

    Figure figure = {{0, -560, 0}, {{"post", "root", {}, {post}}, {"body", "root", {0, -930, 0}, {body}}, sack_head()}};
    on_both_sides([&](const std::string& side, float sign) {
        const Point3 shoulder = {140 * sign, -860, 0}, wrist = {440 * sign, -740, -120};
        MeshGroup arm;
        add_spindle(arm, shoulder, wrist, {{-0.2f, 0}, {0, 66}, {0.85f, 80}, {0.8f, 0}}, 6, COAT);
        add_straw(arm, between(shoulder, wrist, 0.75f), (wrist - shoulder) * 0.6f, 75);
        figure.limbs.push_back({side + "shoulder", "body", shoulder});
        figure.limbs.push_back({side + "arm", side + "shoulder", wrist, {arm}});
    });
    figure.limbs.push_back({"grip", "r_arm", {-440, -740, -120}});
    add_beast_marks(figure, {"body", "head", {0, -760, 0}, {0, -990, -140}, {0, -1450, 60}, {20, -10, 0}});
    return figure;
}

// The scythe's pitch is -90 when it stands upright.
Pose strawman_pose(Point3 body, Point3 arm, float scythe_pitch, Point3 shift = {}) {
    return {.turns = {{"body", body},
                      {"head", {body.x / 2, 0, 9}},
                      {"r_arm", arm},
                      {"l_arm", {0, 0, 14 + body.x}},
                      {"grip", {scythe_pitch, -arm.y, 0}}},
            .shift = shift};
}

// ---- The barrow warden

constexpr Colour STONE = rgb(0xC8B490), DARK_STONE = rgb(0x90785C), MOSS = rgb(0x68A840), ANTLER = rgb(0xF8F0E0),
                 WISP = rgb(0x70F8E8);

Limb warden_head() {
    MeshGroup group, eyes;
    add_rock(group, {0, -1760, -200}, {200, 210, 210}, 3, STONE, STONE);
    add_rock(group, {0, -1850, -290}, {215, 65, 160}, 4, DARK_STONE, MOSS);
    add_spindle(group, {0, -1660, -300}, {0, -1300, -440}, {{0, 0}, {0.1f, 130}, {0.5f, 95}, {1, 0}}, 5, MOSS);
    on_both_sides([&](const std::string&, float sign) {
        add_ball(eyes, {92 * sign, -1765, -372}, {52, 32, 44}, 5, WISP);
        const Point3 base = {130 * sign, -1880, -170}, fork = {340 * sign, -2030, -130},
                     bend = {450 * sign, -2200, -170};
        add_rod(group, base, fork, 46, 38, ANTLER, 5);
        add_rod(group, fork, bend, 38, 30, ANTLER, 5);
        add_cone(group, fork, {280 * sign, -2260, -300}, 38, ANTLER);
        add_cone(group, bend, {400 * sign, -2400, -240}, 34, ANTLER);
        add_cone(group, bend, {620 * sign, -2310, -20}, 32, ANTLER);
    });
    return {"head", "body", {0, -1950, -200}, {group, glowing(eyes)}};
}

Limb warden_body() {
    MeshGroup group, rune;
    add_rock(group, {0, -1010, 20}, {340, 260, 270}, 1, DARK_STONE, DARK_STONE);
    add_rock(group, {0, -1400, 40}, {520, 420, 390}, 2, STONE, MOSS);
    add_plate(rune, {{0, -1330, -390}, {105, -1190, -330}, {0, -1040, -290}, {-105, -1190, -330}}, {0, 0, 50}, WISP);
    for (int slab = -1; slab <= 1; slab++)
        add_rock(group, {240.f * float(slab), -1760 + 70.f * float(slab * slab), 260}, {95, 290, 110}, 20 + slab,
                 DARK_STONE, DARK_STONE);
    return {"body", "root", {0, -1650, -120}, {group, glowing(rune)}};
}

Figure warden_figure() {
    Figure figure = {{0, -850, 0}, {warden_body(), warden_head()}};
    on_both_sides([&](const std::string& side, float sign) {
        const int seed = sign > 0 ? 30 : 40;
        MeshGroup arm, fist, leg, band;
        add_rock(arm, {610 * sign, -1560, 0}, {260, 240, 260}, seed, STONE, MOSS);
        add_rock(arm, {710 * sign, -1220, 0}, {160, 270, 170}, seed + 1, DARK_STONE, DARK_STONE);
        add_rock(fist, {750 * sign, -820, -70}, {200, 290, 210}, seed + 2, STONE, STONE);
        add_rock(fist, {750 * sign, -480, -130}, {230, 210, 240}, seed + 3, DARK_STONE, STONE);
        add_ball(band, {740 * sign, -1030, -20}, {140, 60, 145}, 6, WISP);
        add_rock(leg, {260 * sign, -620, -20}, {200, 280, 220}, seed + 4, STONE, STONE);
        add_rock(leg, {300 * sign, -190, -50}, {240, 230, 300}, seed + 5, DARK_STONE, MOSS);
        figure.limbs.push_back({side + "shoulder", "body", {580 * sign, -1540, 0}});
        figure.limbs.push_back({side + "arm", side + "shoulder", {740 * sign, -1030, -20}, {arm, glowing(band)}});
        figure.limbs.push_back({side + "fist", side + "arm", {750 * sign, -480, -130}, {fist}});
        figure.limbs.push_back({side + "hip", "root", {240 * sign, -820, 0}});
        figure.limbs.push_back({side + "leg", side + "hip", {300 * sign, 0, -50}, {leg}});
    });
    add_beast_marks(figure, {"body", "head", {0, -1300, -100}, {0, -1660, -400}, {0, -2150, -200}, {300, -20, -50}});
    return figure;
}

Pose warden_pose(float lean, Point3 arms, float elbows, Point3 shift = {}) {
    Pose pose = {.turns = {{"body", {lean, 0, 0}}, {"head", {-lean / 3, 0, 0}}}, .shift = shift};
    turn_pair(pose, "arm", arms);
    turn_pair(pose, "fist", {elbows, 0, 0});
    return pose;
}

}  // namespace

Beast strawman() {
    const Figure figure = strawman_figure();
    return {.figure = figure,
            .standing_frames = 26,
            .standing =
                [](float phase) {
                    return strawman_pose({4, 0, 5 * std::sin(phase)}, {0, -25, 4 * std::sin(2 * phase)}, -58);
                },
            .moving =
                [](float phase) {
                    return strawman_pose({14, 0, 0}, {0, -25, 0}, -85, {0, -80 * std::sin(phase / 2), 0});
                },
            .hurt = strawman_pose({-28, 0, 10}, {0, 10, 25}, -80, {0, 0, 90}),
            .wound_up = strawman_pose({-14, 30, 0}, {0, 0, 55}, -115),
            .struck = strawman_pose({24, -30, 0}, {0, -45, 10}, -38, {0, 0, -120}),
            .rearing = strawman_pose({-16, 0, 0}, {0, -20, 60}, -70, {0, -160, 0}),
            .header = {.death_type = 3, .shadow_width = 3600, .shadow_depth = 3600, .camera_scale = 290},
            .manner = {.approach = Approach::Hop,
                       .reach = 900,
                       .trail_part = part_number(figure, "grip"),
                       .trail_length = BLADE_LENGTH,
                       .sound = SOUND_SWING},
            .held = scythe()};
}

Beast barrow_warden() {
    const Figure figure = scaled(warden_figure(), 0.88f);
    return {.figure = figure,
            .standing_frames = 32,
            .standing =
                [](float phase) {
                    const float breath = std::sin(phase);
                    return warden_pose(6 + 2.5f * breath, {-8 - 3 * breath, 0, -3}, -16 - 5 * breath,
                                       {0, 12 - 12 * std::cos(phase), 0});
                },
            .moving =
                [](float phase) {
                    Pose pose = warden_pose(16, {-10, 0, -8}, -35, {0, -40 * std::abs(std::cos(phase)), 0});
                    on_both_sides([&](const std::string& side, float sign) {
                        pose.turns[side + "leg"] = {32 * sign * std::sin(phase), 0, 0};
                        pose.turns[side + "arm"].x -= 25 * sign * std::sin(phase);
                    });
                    return pose;
                },
            .hurt = warden_pose(-12, {-15, 0, -18}, -40, {0, 0, 70}),
            .wound_up = warden_pose(-14, {-125, 0, 8}, -45),
            .struck = warden_pose(42, {-72, 0, 20}, -8, {0, 40, -150}),
            .rearing = warden_pose(-16, {-30, 0, -70}, -70),
            .header = {.death_type = 17, .size = 660, .shadow_width = 10000, .shadow_depth = 7200, .camera_scale = 330},
            .manner = {.reach = 1000, .hand = part_number(figure, "r_fist"), .sound = SOUND_SWING, .giant = true}};
}

}  // namespace sample
