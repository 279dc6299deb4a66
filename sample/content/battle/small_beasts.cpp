// The creatures of the wood, and the frog.
#include "sample/content/battle/battlefield.h"
#include "sample/content/battle/beasts.h"
#include "sample/content/people/people.h"
#include "sample/formats/battle_script.h"

namespace sample {
namespace {

constexpr Colour IVORY = rgb(0xF8F0D8), PUPIL = rgb(0x201820);

float only_up(float value) { return std::max(value, 0.0f); }

// ---- The mossling

// Its face of every day, and below that the one with which it bites.
Picture mossling_faces() {
    const Picture face = mossling_face();
    Picture faces(face.width, 2 * face.height);
    for (int y : {0, face.height}) draw_picture(faces, {0, y}, face);
    fill_ellipse(faces, {12, 49, 40, 14}, rgb(0x801828));
    for (int x : {17, 27, 37}) fill_polygon(faces, {{x, 50}, {x + 10, 50}, {x + 5, 59}}, WHITE);
    return faces;
}

Pose mossling_pose(float lean, float cap, float lift, float kick = 0) {
    Pose pose = {{{"body", {lean, 0, 0}}, {"cap", {cap - 8, 0, 0}}}, lift};
    turn_pair(pose, "foot", {kick, 0, 0});
    return pose;
}

// ---- The duskmoth

constexpr Colour FUR = rgb(0xE8D8B8), WING = rgb(0x5868C8), WING_EDGE = rgb(0xF0A848);
constexpr Point3 THORAX = {0, -720, 0};

// The outline is the left wing's, seen from above.
Limb moth_wing(const std::string& name, float sign, const std::vector<Point>& outline, Point spot) {
    auto at = [&](Point point, float share) {
        return THORAX + Point3{sign * float(point.x), -40, float(point.y)} * share;
    };
    MeshGroup group;
    std::vector<Point3> rim;
    for (Point point : outline) rim.push_back(at(point, 1));
    add_plate(group, rim, {0, 14, 0}, WING);
    for (MeshVertex& vertex : group.vertices) {
        const float out = std::clamp(length(vertex.position - THORAX) / 330 - 1.1f, 0.0f, 1.0f);
        vertex.colour = vertex_colour(mix(WING, WING_EDGE, out));
        vertex.normal = {0, -1, 0};  // the underside is seen as often as the top
    }
    add_ball(group, at(spot, 1), {95, 26, 85}, 7, IVORY);
    add_ball(group, at(spot, 1), {55, 40, 50}, 6, PUPIL);
    return {name, "root", at(spot, 1), {group}};
}

Limb moth_head() {
    MeshGroup group, eyes;
    add_ball(group, {0, -780, -200}, {115, 105, 105}, 8, FUR);
    on_both_sides([&](const std::string&, float sign) {
        add_ball(eyes, {72 * sign, -790, -255}, {52, 62, 52}, 6, rgb(0xF04858));
        add_plate(
            group,
            {{30 * sign, -860, -230}, {70 * sign, -1040, -260}, {170 * sign, -1130, -420}, {110 * sign, -970, -360}},
            {12, 0, 0}, WING_EDGE);
    });
    add_cone(group, {0, -730, -270}, {0, -600, -370}, 24, PUPIL);
    return {"head", "root", {0, -780, -280}, {group, glowing(eyes)}};
}

Figure moth_figure() {
    MeshGroup thorax, tail;
    add_ball(thorax, THORAX, {135, 140, 170}, 8, mix(FUR, WING, 0.25f));
    add_spindle(thorax, {0, -740, -60}, {0, -765, -170}, {{0, 130}, {0.5f, 175}, {1, 90}}, 9, WHITE);
    for (float z : {-80.f, 0.f, 80.f})
        for (float sign : {-1.f, 1.f}) add_cone(thorax, {70 * sign, -630, z}, {130 * sign, -420, z - 90}, 22, PUPIL);
    const Point3 from = {0, -700, 100}, to = {0, -440, 540};
    constexpr float GIRTHS[] = {90, 128, 132, 108, 66, 0};
    for (int ring = 0; ring < 5; ring++)
        add_spindle(tail, from, to, {{ring / 5.f, GIRTHS[ring]}, {(ring + 1) / 5.f, GIRTHS[ring + 1]}}, 7,
                    ring % 2 ? WING : FUR);

    Figure figure = {THORAX, {{"thorax", "root", THORAX, {thorax}}, {"tail", "root", to, {tail}}, moth_head()}};
    on_both_sides([&](const std::string& side, float sign) {
        figure.limbs.push_back(moth_wing(
            side + "wing", sign, {{60, -90}, {400, -340}, {780, -380}, {760, -90}, {520, 90}, {60, 40}}, {480, -140}));
        figure.limbs.push_back(
            moth_wing(side + "vane", sign, {{60, 20}, {480, 100}, {600, 340}, {440, 580}, {200, 380}}, {360, 280}));
    });
    add_beast_marks(figure, {"thorax", "head", THORAX, {0, -700, -300}, {0, -1080, -250}, {120, -430, -60}});
    return figure;
}

// `beat` runs from -1, wings down, to 1.
Pose moth_pose(float beat, float pitch, Point3 shift = {}, float sting = 0) {
    Pose pose = {
        .turns = {{"tail", {-6 * beat - sting, 0, 0}}}, .lift = -35 * beat, .shift = shift, .tilt = {pitch - 14, 0, 0}};
    turn_pair(pose, "wing", {0, 0, -44 - 30 * beat});
    turn_pair(pose, "vane", {0, 0, -32 - 26 * beat});
    return pose;
}

// ---- The thornback

constexpr Colour HIDE = rgb(0x9A5C3C), BRISTLE = rgb(0x4A3028), THORN = rgb(0x88B848);

Limb boar_head() {
    MeshGroup group, eyes;
    add_spindle(group, {0, -490, -230}, {0, -340, -720}, {{0, 0}, {0.1f, 215}, {0.45f, 200}, {0.75f, 110}, {0.96f, 92}},
                8, HIDE);
    add_spindle(group, {0, -490, -230}, {0, -340, -720}, {{0.93f, 100}, {1.02f, 104}, {1.03f, 0}}, 8, rgb(0xE89888));
    on_both_sides([&](const std::string&, float sign) {
        add_rod(group, {80 * sign, -320, -590}, {175 * sign, -370, -690}, 36, 32, IVORY, 5);
        add_cone(group, {175 * sign, -365, -690}, {185 * sign, -590, -720}, 36, IVORY);
        add_plate(group, {{110 * sign, -620, -380}, {250 * sign, -780, -300}, {200 * sign, -540, -330}}, {0, 0, 26},
                  BRISTLE);
        add_ball(eyes, {128 * sign, -505, -520}, {32, 28, 36}, 5, rgb(0xFFD840));
        add_rod(group, {80 * sign, -530, -560}, {165 * sign, -560, -470}, 18, 22, BRISTLE, 4);
    });
    return {"head", "body", {0, -340, -720}, {group, glowing(eyes)}};
}

Figure boar_figure() {
    MeshGroup body, tail;
    add_spindle(body, {0, -420, 540}, {0, -490, -380},
                {{0, 0}, {0.08f, 165}, {0.3f, 235}, {0.72f, 285}, {0.92f, 230}, {1, 0}}, 9, HIDE);
    add_spindle(body, {0, -560, 420}, {0, -680, -330}, {{0, 0}, {0.25f, 130}, {0.8f, 165}, {1, 0}}, 6, BRISTLE);
    for (int thorn = 0; thorn < 13; thorn++) {
        const float aside = float(thorn % 3 - 1), z = -230 + 48.f * float(thorn);
        const Point3 base = {110 * aside, -730 + 0.22f * (z + 230) + 40 * std::abs(aside), z};
        add_cone(body, base, base + Point3{130 * aside, -290 + 9.f * float(thorn), 130}, 52, THORN);
    }
    add_cone(tail, {0, -480, 510}, {0, -620, 720}, 34, BRISTLE);

    Figure figure = {{0, -430, 150}, {{"body", "root", {0, -480, -260}, {body}}, boar_head()}};
    figure.limbs.push_back({"rump", "root", {0, -480, 510}});
    figure.limbs.push_back({"tail", "rump", {0, -620, 720}, {tail}});
    on_both_sides([&](const std::string& side, float sign) {
        for (auto [name, z] : {std::pair("fore", -170.f), {"hind", 340.f}}) {
            MeshGroup leg;
            add_rod(leg, {160 * sign, -380, z}, {170 * sign, -90, z + 15}, 105, 48, HIDE);
            add_tube(leg, {{{170 * sign, -95, z + 10}, 52, 54}, {{170 * sign, 0, z}, 62, 72}}, 6, BRISTLE);
            figure.limbs.push_back({side + name + "_top", "root", {160 * sign, -380, z}});
            figure.limbs.push_back({side + name, side + name + "_top", {170 * sign, 0, z}, {leg}});
        }
    });
    add_beast_marks(figure, {"body", "head", {0, -480, -100}, {0, -320, -730}, {0, -900, -250}, {170, -20, -170}});
    return figure;
}

Pose boar_pose(float pitch, float head, float fore, float hind, Point3 shift = {}) {
    Pose pose = {.turns = {{"head", {head, 0, 0}}}, .shift = shift, .tilt = {pitch, 0, 0}};
    turn_pair(pose, "fore", {fore - pitch, 0, 0});
    turn_pair(pose, "hind", {hind - pitch, 0, 0});
    return pose;
}

// ---- The frog

Figure frog_figure() {
    constexpr Colour SKIN = rgb(0x58B848), BELLY = rgb(0xF0E8A0);
    MeshGroup body, throat;
    add_spindle(body, {0, -80, 210}, {0, -300, -230},
                {{0, 0}, {0.12f, 110}, {0.45f, 165}, {0.78f, 145}, {0.94f, 85}, {1, 0}}, 8, SKIN);
    add_ball(throat, {0, -175, -95}, {125, 100, 115}, 7, BELLY);
    Figure figure = {{0, -170, 0}};
    on_both_sides([&](const std::string& side, float sign) {
        add_ball(body, {82 * sign, -385, -115}, {58, 62, 58}, 6, SKIN);
        add_ball(body, {94 * sign, -392, -140}, {46, 46, 44}, 6, IVORY);
        add_ball(body, {108 * sign, -394, -164}, {28, 26, 28}, 5, PUPIL);
        MeshGroup arm, leg;
        add_rod(arm, {120 * sign, -190, -90}, {150 * sign, -20, -150}, 36, 26, SKIN, 5);
        add_ball(arm, {150 * sign, -16, -180}, {50, 18, 60}, 5, BELLY);
        add_rod(leg, {120 * sign, -90, 150}, {215 * sign, -150, 10}, 72, 50, SKIN);
        add_rod(leg, {215 * sign, -150, 10}, {205 * sign, -25, 150}, 42, 28, SKIN, 5);
        add_ball(leg, {235 * sign, -16, 60}, {58, 18, 115}, 5, BELLY);
        figure.limbs.push_back({side + "arm", "root", {150 * sign, -20, -150}, {arm}});
        figure.limbs.push_back({side + "leg", "root", {205 * sign, -25, 150}, {leg}});
    });
    figure.limbs.push_back({"body", "root", {0, -300, -230}, {body}});
    figure.limbs.push_back({"throat", "root", {0, -175, -95}, {throat}});
    add_beast_marks(figure, {"body", "body", {0, -220, -40}, {0, -270, -230}, {0, -450, -110}, {200, -10, 60}});
    return figure;
}

Pose frog_pose(float pitch, float stretch, Point3 shift = {}) {
    Pose pose = {.shift = shift, .tilt = {pitch, 0, 0}};
    turn_pair(pose, "arm", {-50 * stretch, 0, 0});
    turn_pair(pose, "leg", {70 * stretch, 0, 0});
    return pose;
}

}  // namespace

Beast mossling() {
    Figure figure = scaled(mossling_figure(), 40);
    for (MeshVertex& corner : figure.limbs[0].groups[0].vertices) corner.v /= 2, corner.position.z -= 10;
    add_beast_marks(figure, {"body", "body", {0, -320, 0}, {0, -250, -200}, {0, -800, 0}, {128, -30, -50}});

    Pose struck = mossling_pose(42, 22, 50, 30);
    struck.shift.z = -260;
    Pose hurt = mossling_pose(-26, -22, 40, -25);
    hurt.shift.z = 110;
    return {.figure = figure,
            .standing_frames = 16,
            .standing =
                [](float phase) {
                    Pose pose = mossling_pose(3 * std::sin(2 * phase), 0, 30 * only_up(std::sin(2 * phase)));
                    pose.turns["body"].z = 6 * std::sin(phase);
                    pose.turns["cap"].z = 7 * std::sin(phase - 0.8f) + 5;
                    return pose;
                },
            .moving =
                [](float phase) {
                    return mossling_pose(10, -10 * std::sin(phase), 70 * only_up(std::sin(phase)),
                                         35 * only_up(std::sin(phase)));
                },
            .hurt = hurt,
            .wound_up = mossling_pose(-22, -12, 0),
            .struck = struck,
            .rearing = mossling_pose(-10, -16, 230, 40),
            .header = {.death_type = 0, .size = 320, .blend_lists = {encode_blend_list({{0, 128, 18}, {0, 0, 1}})}},
            .manner = {.approach = Approach::Hop, .reach = 330, .sound = SOUND_SWING, .pulls_face = true},
            .textures = {mossling_faces()}};
}

Beast duskmoth() {
    return {.figure = moth_figure(),
            .standing_frames = 21,
            .standing =
                [](float phase) {
                    return moth_pose(std::cos(3 * phase), 0, {0, 50 * std::sin(phase), 0});
                },
            .moving = [](float phase) { return moth_pose(std::cos(2 * phase), 24); },
            .hurt = moth_pose(-0.8f, -35, {0, -60, 180}),
            .wound_up = moth_pose(1, -20, {0, -300, 120}, -15),
            .struck = moth_pose(-0.6f, -45, {0, 60, -260}, 60),
            .rearing = moth_pose(0, -50, {0, -260, 0}),
            .header = {.death_type = 1, .size = 350, .shadow_width = 5000, .shadow_depth = 3600, .camera_scale = 280},
            .manner = {.reach = 380, .sound = SOUND_SWING}};
}

Beast thornback() {
    return {.figure = boar_figure(),
            .standing =
                [](float phase) {
                    Pose pose = boar_pose(std::sin(phase), 5 * std::sin(phase), 0, 0, {0, 6 - 6 * std::cos(phase), 0});
                    pose.turns["tail"] = {0, 35 * std::sin(3 * phase), 0};
                    pose.turns["r_fore"].x += 34 * only_up(std::sin(2 * phase)) * only_up(-std::sin(phase));
                    return pose;
                },
            .moving =
                [](float phase) {
                    const float stride = std::sin(phase);
                    return boar_pose(7 * std::cos(phase), 10, -45 * stride, 45 * stride, {0, -70 * only_up(stride), 0});
                },
            .hurt = boar_pose(-10, -24, -25, -15, {0, 0, 130}),
            .wound_up = boar_pose(8, 26, -25, -15, {0, 20, 120}),
            .struck = boar_pose(-16, -32, -30, 30, {0, -30, -260}),
            .rearing = boar_pose(-36, -12, -55, 0, {0, -70, 100}),
            .header = {.death_type = 2, .size = 520, .shadow_width = 4600, .shadow_depth = 8600, .camera_scale = 280},
            .manner = {.reach = 700, .sound = SOUND_SWING}};
}

Beast frog() {
    return {.figure = frog_figure(),
            .standing_frames = 14,
            .standing =
                [](float phase) {
                    Pose pose = frog_pose(2 * std::sin(phase), 0);
                    pose.turns["throat"] = {14 * only_up(std::sin(2 * phase)), 0, 0};
                    return pose;
                },
            .moving =
                [](float phase) {
                    return frog_pose(-10 * std::cos(phase), std::sin(phase / 2), {0, -130 * std::sin(phase / 2), 0});
                },
            .hurt = frog_pose(-35, 0.4f, {0, -50, 120}),
            .wound_up = frog_pose(14, 0, {0, 15, 50}),
            .struck = frog_pose(10, 1, {0, -280, -260}),
            .rearing = frog_pose(-35, 0.7f, {0, -70, 0}),
            .header = {.size = 240, .shadow_width = 3400, .shadow_depth = 3400},
            .manner = {.approach = Approach::Hop, .reach = 330, .sound = SOUND_SWING}};
}

}  // namespace sample
