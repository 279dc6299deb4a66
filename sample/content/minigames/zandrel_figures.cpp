// The birds, their riders and the moving scenery. The game makes all of them 4.755 times as large.
#include "sample/battle_figure.h"
#include "sample/content/battle/fighters.h"
#include "sample/content/minigames/zandrel_parts.h"
#include "sample/formats/tex.h"

namespace sample::race {
namespace {

using Members = std::vector<ArchiveMember>;
using Motion = std::function<Pose(float phase)>;

constexpr Point3 SUN = {0.2f, -0.92f, -0.33f};  // nearly overhead, since the birds run all ways
constexpr Colour GREY = rgb(0xA0A0A0), DARK_GREY = rgb(0x787878), LEATHER = rgb(0x784828);
constexpr float SIDES[] = {-1, 1};

void add_model(Members& members, const std::string& name, Figure figure) {
    bake_light(figure, SUN);
    std::ranges::move(figure_files(name, figure), std::back_inserter(members));
}

// ---- Birds and riders

// How a bird carries itself, in degrees. The animations are those of running, dashing, winning, standing, losing and
// being tired.
struct Carriage {
    int frames;
    float stride, neck, nod, wings, flap, hop;
    float riders_lean, riders_cheer;
};
constexpr Carriage CARRIAGES[] = {
    {24, 48, 16, 6, 12, 6, 2.5f, 18, 0}, {18, 62, 48, 4, 50, 22, 3, 42, 0}, {20, 0, -12, 10, 70, 38, 6, -6, 1},
    {20, 0, 0, 4, 0, 3, 0, 0, 0},        {20, 0, 78, 5, -6, 2, 0, 34, 0},   {18, 32, 62, 9, 24, 10, 1.2f, 26, 0},
};

// The game steps through a running animation at about its own pace, so one holds two strides.
float pace(const Carriage& carriage, float phase) { return carriage.stride > 0 ? 2 * phase : phase; }
float lift(const Carriage& carriage, float phase) { return carriage.hop * std::abs(std::sin(pace(carriage, phase))); }

std::string sided(float side, const std::string& limb) { return (side > 0 ? "l_" : "r_") + limb; }

Limb bird_body() {
    MeshGroup body;
    add_ball(body, {0, -23, 1}, {7.5f, 7, 12}, 8, GREY);
    add_ball(body, {0, -28.5f, 1.5f}, {5.5f, 2, 5.5f}, 6, LEATHER);
    for (float vane : {-1, 0, 1}) {
        const float top = -35 + 3 * vane * vane;
        add_plate(body, {{0, -25, 10}, {9 * vane - 4, top, 25}, {9 * vane + 4, top, 25}}, {0, 0.8f, 0},
                  vane ? GREY : DARK_GREY);
    }
    return {"body", "root", {0, -25, -8}, {body}};
}

Figure bird() {
    MeshGroup neck, head;
    add_rod(neck, {0, -24, -7}, {0, -40, -14}, 3.6f, 2, GREY);
    add_ball(head, {0, -42, -15}, {3.8f, 3.8f, 4.6f}, 6, GREY);
    add_cone(head, {0, -41.5f, -18}, {0, -39.5f, -29}, 2, HORN);
    add_plate(head, {{0, -45, -16}, {0, -50, -5}, {0, -43, -11}}, {0.8f, 0, 0}, DARK_GREY);
    for (float side : SIDES) add_ball(head, {3.1f * side, -43, -16.6f}, {1, 1.1f, 1.1f}, 4, BLACK);
    Figure figure = {{0, -22, 1},
                     {bird_body(), {"neck", "body", {0, -40, -14}, {neck}}, {"head", "neck", {0, -42, -20}, {head}}}};

    for (float side : SIDES) {
        const Point3 shoulder = {6.5f * side, -27, -4}, hip = {4 * side, -20, 1}, hock = {4 * side, -10, 4},
                     ankle = {4 * side, -0.6f, 1};
        MeshGroup wing, thigh, shank;
        add_plate(wing, {shoulder, {8.5f * side, -26, 13}, {9 * side, -19, 8}, {8 * side, -18, -1}}, {0.9f, 0, 0},
                  DARK_GREY);
        add_rod(thigh, hip, hock, 3.2f, 1.3f, GREY, 5);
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

Pose bird_pose(const Carriage& carriage, float phase) {
    const float step = pace(carriage, phase), neck = carriage.neck + carriage.nod * std::sin(2 * step);
    Pose pose = {{{"neck", {neck, 0, 0}}, {"head", {-std::min(neck, 50.0f) * 0.8f, 0, 0}}}, lift(carriage, phase)};
    for (float side : SIDES) {
        // The shank folds up while its leg swings forward.
        const float folded = std::max(side * std::cos(step), 0.0f);
        pose.turns[sided(side, "leg")] = {carriage.stride * (0.7f * folded - side * std::sin(step)), 0, 0};
        pose.turns[sided(side, "shin")] = {-1.6f * carriage.stride * folded, 0, 0};
        pose.turns[sided(side, "wing")] = {0, 0, -side * (carriage.wings + carriage.flap * std::sin(2 * step))};
    }
    return pose;
}

Pose rider_pose(const Carriage& carriage, float phase) {
    constexpr float SADDLE_HEIGHT = 30, PLACED_LOWER = 2.1f;
    Pose pose = person_in_saddle(carriage.riders_lean, SADDLE_HEIGHT + PLACED_LOWER + 1.2f * lift(carriage, phase));
    if (carriage.riders_cheer > 0) pose.turns["r_arm"] = {-150, 0, 25 + 20 * std::sin(2 * phase)};
    return pose;
}

void add_racer(Members& members, const std::string& name, const Figure& figure, std::string_view first_animation,
               int animations, Pose (*pose)(const Carriage&, float)) {
    add_model(members, name, figure);
    for (int number = 0; number < animations; number++) {
        const Carriage& carriage = CARRIAGES[number];
        members.push_back(
            {file_name(first_animation, number) + ".a",
             figure_animation(figure, carriage.frames, [&](float phase) { return pose(carriage, phase); })});
    }
}

void add_rider(Members& members, const std::string& name, const Look& look, std::string_view first_animation,
               int animations) {
    add_racer(members, name, person_figure(name, look), first_animation, animations, rider_pose);
    members.push_back({name + "_eye.tex", encode_tex(open_eye(look.eyes))});
}

// ---- Scenery

struct Piece {
    Figure figure;
    int frames = 1;
    Motion motion = [](float) { return Pose{}; };
};

Figure standing_still(const MeshGroup& shape) { return {{}, {{"all", "root", {0, -1, 0}, {shape}}}}; }

Piece starter() {
    constexpr Look LOOK = {rgb(0xE8B088), rgb(0xE4E4EA), rgb(0x4A6FA5), rgb(0xC83838), CREAM,
                           rgb(0x303048), INK,           false,         true,          true};
    Figure figure = person_figure("LA", LOOK);
    MeshGroup flag;
    add_rod(flag, {-4.4f, -12, 0}, {-4.4f, 3, 0}, 0.3f, 0.3f, LEATHER, 4);
    add_plate(flag, {{-4.4f, 3, 0}, {-13, 0, 0}, {-4.4f, -4, 0}}, {0, 0, 0.3f}, GOLD);
    std::ranges::find(figure.limbs, "r_hand", &Limb::name)->groups.push_back(flag);
    return {scaled(figure, 1.6f), 24, [](float phase) {
                Pose pose = person_standing(phase);
                pose.turns["r_arm"] = {0, 0, 135 + 30 * std::sin(phase)};
                return pose;
            }};
}

// It spans the track, which runs along x here.
Point3 on_the_arch(float share, float height = 130) {
    return {0, -height * std::sqrt(std::max(std::sin(180 * DEGREE * share), 0.0f)),
            150 * std::cos(180 * DEGREE * share)};
}

Piece arch() {
    constexpr int PIECES = 16;
    MeshGroup shape;
    for (int piece = 0; piece < PIECES; piece++)
        add_rod(shape, on_the_arch(float(piece) / PIECES), on_the_arch(float(piece + 1) / PIECES), 6, 6,
                piece % 2 ? CREAM : PLUMAGES[3]);
    add_plate(shape, {{0, -160, 0}, {0, -138, 26}, {0, -116, 0}, {0, -138, -26}}, {9, 0, 0}, GOLD);
    return {standing_still(shape)};
}

MeshGroup lights(float height, Colour colour) {
    constexpr int LIGHTS = 13;
    MeshGroup shape;
    for (int light = 1; light < LIGHTS; light++)
        add_ball(shape, on_the_arch(float(light) / LIGHTS, height), {4, 4, 4}, 4, colour);
    return glowing(shape);
}

Piece garland() {
    return {standing_still(lights(114, rgb(0xE0B040))), 30,
            [](float phase) { return Pose{.lift = 2 * std::sin(phase)}; }};
}

// It rises out of the ground when the first bird comes.
Piece hoop() {
    return {standing_still(lights(105, rgb(0x60B0E0))), 30,
            [](float phase) { return Pose{.lift = -115 * (1 + std::cos(phase / 2)) / 2}; }};
}

// The game places it by its hub, high above the ground.
Piece mill() {
    MeshGroup tower, sails;
    add_tube(tower, {{{0, -20, 0}, 38, 38}, {{0, 380, 0}, 85, 85}}, 8, CREAM);
    add_cone(tower, {0, -20, 0}, {0, -85, 0}, 50, PLUMAGES[3]);
    for (float degrees : {0, 90, 180, 270}) {
        const auto place = [turn = turn_by({0, 0, degrees})](float x, float y) { return Point3{x, y, -70} * turn; };
        add_rod(sails, place(0, 0), place(0, -170), 4, 3, LEATHER, 4);
        add_plate(sails, {place(3, -35), place(3, -170), place(48, -170), place(38, -35)}, {0, 0, 2}, WHITE);
    }
    return {
        {{}, {{"tower", "root", {0, -1, 0}, {tower}}, {"sails", "root", {0, 0, -70}, {sails}}}}, 60, [](float phase) {
            return Pose{{{"sails", {0, 0, phase / DEGREE / 4}}}};
        }};
}

Piece gem(Colour colour) {
    MeshGroup shape;
    for (float degrees : {0, 90, 180, 270}) {
        const Turn turn = turn_by({0, degrees, 0});
        for (float tip : {-45, 45})
            add_facet(shape, {Point3{0, tip, 0}, Point3{26, 0, 0} * turn, Point3{0, 0, 26} * turn},
                      Point3{30, tip, 30} * turn, colour);
    }
    return {standing_still(shape), 60, [](float phase) {
                return Pose{.lift = 8 * std::sin(phase), .tilt = {0, phase / DEGREE, 0}};
            }};
}

void add_scenery_models(Members& members) {
    const auto add = [&](const std::string& hierarchy, const std::string& animation, const Piece& piece) {
        add_model(members, hierarchy, piece.figure);
        members.push_back({animation + ".a", figure_animation(piece.figure, piece.frames, piece.motion)});
    };
    add("LA", "LJ", starter());
    members.push_back({"LA_eye.tex", encode_tex(open_eye(INK))});
    add("HR", "IA", arch());
    add("IB", "IE", garland());
    add("JO", "JQ", hoop());
    add("JR", "JT", hoop());
    add("KR", "KT", mill());
    for (int number = 0; number < 7; number++)
        add(file_name("GW", 3 * number), file_name("GY", 3 * number), gem(PLUMAGES[number % std::size(PLUMAGES)]));

    // The game has places for these too, which neither course passes.
    constexpr const char* UNSEEN[][2] = {{"EU", "EY"}, {"EZ", "FH"}, {"FI", "GJ"}, {"GK", "GV"}, {"IF", "IK"},
                                         {"IL", "IP"}, {"IQ", "IU"}, {"IV", "IX"}, {"IY", "JA"}, {"JB", "JE"},
                                         {"JF", "JK"}, {"JL", "JN"}, {"JU", "KD"}, {"KE", "KN"}, {"KO", "KQ"},
                                         {"KU", "KW"}, {"KX", "KZ"}, {"LK", "LO"}};
    for (auto [hierarchy, animation] : UNSEEN) add(hierarchy, animation, gem(GOLD));
}

}  // namespace

std::vector<ArchiveMember> figures() {
    // The game tints a jockey by his style, so his silks are grey.
    constexpr Look JOCKEY = {rgb(0xD8A888), rgb(0x484040), rgb(0x405070), GREY, CREAM, rgb(0xB8B8B8), INK, false, true};
    constexpr Look SHADOW = {rgb(0xB0A8C0), INK, rgb(0xC03040), rgb(0x383048), rgb(0xC03040), INK, INK};
    Members members;
    add_racer(members, "CD", bird(), "DB", 6, bird_pose);
    add_rider(members, "DH", JOCKEY, "DV", 5);
    add_rider(members, "EA", LEADER_LOOK, "EO", 6);
    add_rider(members, "MI", fighter_look(2), "MW", 6);
    add_rider(members, "NC", fighter_look(8), "NQ", 6);
    add_rider(members, "LP", SHADOW, "MD", 5);
    add_scenery_models(members);
    return members;
}

}  // namespace sample::race
