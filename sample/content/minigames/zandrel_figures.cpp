// The birds, their riders and the moving scenery. The game makes all of them 4.755 times as large.
#include "sample/battle_figure.h"
#include "sample/content/battle/fighters.h"
#include "sample/content/minigames/zandrel_parts.h"
#include "sample/content/people/bird.h"
#include "sample/formats/tex.h"

namespace sample::race {
namespace {

using Members = std::vector<ArchiveMember>;
using Motion = std::function<Pose(float phase)>;

constexpr Point3 SUN = {0.2f, -0.92f, -0.33f};  // nearly overhead, since the birds run all ways
constexpr Colour GREY = rgb(0xA0A0A0), DARK_GREY = rgb(0x787878), LEATHER = rgb(0x784828);

void add_model(Members& members, const std::string& name, Figure figure) {
    bake_light(figure, SUN);
    std::ranges::move(figure_files(name, figure), std::back_inserter(members));
}

// ---- Birds and riders

// The animations are those of running, dashing, winning, standing, losing and being tired.
struct Carriage {
    int frames;
    BirdGait gait;
    float riders_lean, riders_cheer;
};
constexpr Carriage CARRIAGES[] = {
    {24, BIRD_RUNNING, 18, 0},      {18, {62, 48, 4, 50, 22, 3}, 42, 0}, {20, {0, -12, 10, 70, 38, 6}, -6, 1},
    {20, {0, 0, 4, 0, 3, 0}, 0, 0}, {20, {0, 78, 5, -6, 2, 0}, 34, 0},   {18, {32, 62, 9, 24, 10, 1.2f}, 26, 0},
};

Pose racer_pose(const Carriage& carriage, float phase) { return bird_pose(carriage.gait, phase); }

Pose rider_pose(const Carriage& carriage, float phase) {
    constexpr float SADDLE_HEIGHT = 30, PLACED_LOWER = 2.1f;
    Pose pose =
        person_in_saddle(carriage.riders_lean, SADDLE_HEIGHT + PLACED_LOWER + 1.2f * bird_lift(carriage.gait, phase));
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

constexpr float ARCH_HEIGHT = 235;  // the camera that circles the winner passes below

// It spans the track, which runs along x here.
Point3 on_the_arch(float share, float height = ARCH_HEIGHT) {
    return {0, -height * std::pow(std::max(std::sin(180 * DEGREE * share), 0.0f), 0.25f),
            150 * std::cos(180 * DEGREE * share)};
}

Piece arch() {
    constexpr int PIECES = 16;
    MeshGroup shape;
    for (int piece = 0; piece < PIECES; piece++)
        add_rod(shape, on_the_arch(float(piece) / PIECES), on_the_arch(float(piece + 1) / PIECES), 6, 6,
                piece % 2 ? CREAM : PLUMAGES[3]);
    add_plate(
        shape,
        {{0, -ARCH_HEIGHT - 30, 0}, {0, -ARCH_HEIGHT - 8, 26}, {0, 14 - ARCH_HEIGHT, 0}, {0, -ARCH_HEIGHT - 8, -26}},
        {9, 0, 0}, GOLD);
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
    return {standing_still(lights(ARCH_HEIGHT - 16, rgb(0xE0B040))), 30,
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
    add_racer(members, "CD", bird_figure(GREY, DARK_GREY), "DB", 6, racer_pose);
    add_rider(members, "DH", JOCKEY, "DV", 5);
    add_rider(members, "EA", LEADER_LOOK, "EO", 6);
    add_rider(members, "MI", fighter_look(2), "MW", 6);
    add_rider(members, "NC", fighter_look(8), "NQ", 6);
    add_rider(members, "LP", SHADOW, "MD", 5);
    add_scenery_models(members);
    return members;
}

}  // namespace sample::race
