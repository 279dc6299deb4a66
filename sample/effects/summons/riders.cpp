// The grey rider on his six-legged steed, once with the sword and once with the spear.
#include "sample/effects/folder.h"
#include "sample/effects/summons/wielding.h"

namespace sample {
namespace {

constexpr Colour PLATE = rgb(0xB8C0D0), CLOAK = rgb(0x903040);
constexpr Point3 UP = {0, -1, 0}, DOWN = {0, 1, 0};
const Pose BEHIND_THE_ORIGIN = {.shift = {0, 0, 330}};

// His legs don't move, and so need no bones.
Figure rider() {
    Figure figure = giant_figure({.height = 2000,
                                  .girth = 1.2f,
                                  .attire = MANTLE | PAULDRONS | HELM | RAM_HORNS,
                                  .skin = rgb(0x586078),
                                  .cloth = CLOAK,
                                  .trim = PLATE,
                                  .hair = CLOAK,
                                  .eyes = rgb(0xFFD040)});
    std::erase_if(figure.limbs, [](const Limb& limb) { return limb.name.find("leg") != std::string::npos; });
    MeshGroup& legs = shape_on(figure, "skirt");
    for (float s : {-1.0f, 1.0f}) {
        add_rod(legs, {120 * s, -940, 0}, {390 * s, -640, -280}, 130, 85, PLATE);
        add_rod(legs, {390 * s, -640, -280}, {400 * s, -160, -180}, 85, 60, PLATE);
    }
    add_spindle(shape_on(figure, "head"), {0, -1785, -35}, {0, -1640, -75}, {{0, 0}, {0.02f, 122}, {0.5f, 105}, {1, 0}},
                6, PLATE);
    add_grip(figure);
    return figure;
}

Figure mounted(Figure rider) {
    Figure figure = beast_figure({.back_height = 1400,
                                  .six_legs = true,
                                  .hide = rgb(0xC8C8D0),
                                  .belly = rgb(0x9090A8),
                                  .mane = rgb(0x4868A8),
                                  .feet = rgb(0x383848),
                                  .eyes = rgb(0xFF5040)});
    graft(figure, "body", std::move(rider), "man_", {0, -540, 100});
    return figure;
}

Pose leaning(float forward, float twist = 0) {
    return {{{"man_body", {forward, twist, 0}}, {"man_l_arm", {-40, 0, 0}}, {"man_l_forearm", {-45, 0, 0}}}};
}

Pose rearing(float share) {
    return between(Pose{},
                   paired({{"fore", {-50, 0, 0}},
                           {"fore_low", {80, 0, 0}},
                           {"mid", {-20, 0, 0}},
                           {"mid_low", {70, 0, 0}},
                           {"hind", {28, 0, 0}}}) +
                       Pose{.turns = {{"man_root", {18, 0, 0}}}, .lift = 300, .tilt = {-28, 0, 0}},
                   share);
}

Pose pawing(int frame) { return galloping(frame, 30, 3); }

BattleModel sword_rider_model() {
    Figure man = rider();
    const Point3 hand = limb_of(man, "grip").tip;
    add_sword(shape_on(man, "grip"), hand, UP, 1500, rgb(0xE0E8F8), rgb(0xD8A838));
    add_mark(man, "sword", "grip", hand + Point3{0, 0, 500});
    Figure figure = mounted(man);
    std::map<std::string, int> numbers = {{"man_sword", 18}};
    for (const auto& [leg, number] : {std::pair<std::string, int>("l_fore", 22),
                                      {"r_fore", 26},
                                      {"l_mid", 30},
                                      {"r_mid", 34},
                                      {"l_hind", 42},
                                      {"r_hind", 47}}) {
        figure.limbs.push_back({leg + "_hoof", leg + "_low", limb_of(figure, leg + "_low").tip});
        numbers[leg + "_hoof"] = number;
    }
    number_parts(figure, numbers);

    const std::vector<Swing> swings = {{110, {-0.6f, 0.5f, -0.4f}, {-0.3f, -0.3f, -1}, leaning(0)},
                                       {128, {-0.4f, -0.8f, -0.3f}, {0, -1, -0.5f}, leaning(0)},
                                       {144, {-0.4f, -0.8f, -0.3f}, {0, -1, -0.5f}, leaning(0)},
                                       {145, {-0.6f, 0.6f, -0.4f}, {-1, -0.1f, -0.5f}, leaning(0)},
                                       {166, {-0.7f, 0.5f, -0.4f}, {-0.8f, -0.7f, -0.4f}, leaning(5)},
                                       {185, {-0.7f, -0.6f, 0.1f}, {-0.3f, -1, 0.5f}, leaning(12)},
                                       {214, {-0.5f, -0.7f, 0.4f}, {-0.3f, -0.5f, 1}, leaning(5, 25)},
                                       {218, {-0.6f, -0.6f, -0.5f}, {-0.6f, -0.9f, -0.4f}, leaning(12)},
                                       {222, {0.1f, 0.2f, -0.95f}, {0.5f, 0.2f, -1}, leaning(22, -25)},
                                       {229, {0.5f, -0.2f, -0.7f}, {1, -0.2f, 0.2f}, leaning(12, -35)},
                                       {233, {-0.2f, -0.2f, -0.95f}, {-0.1f, -0.25f, -1}, leaning(15)},
                                       {237, {-0.95f, 0, 0.1f}, {-1, -0.1f, 0.4f}, leaning(10, 35)},
                                       {244, {-0.9f, 0, -0.2f}, {-1, 0, 0.1f}, leaning(5, 15)},
                                       {248, {-0.2f, -0.8f, -0.5f}, {-0.1f, -1, -0.3f}, leaning(8)},
                                       {252, {0.6f, 0, -0.75f}, {1, 0, -0.4f}, leaning(18, -30)},
                                       {262, {-0.6f, -0.6f, -0.2f}, {-0.4f, -1, -0.2f}, leaning(10)}};
    const Act whole = {{112, {.tilt = {0, 80, 0}}},
                       {128, rearing(1) + Pose{.tilt = {0, 80, 0}}},
                       {144, rearing(1) + Pose{.tilt = {0, 80, 0}}},
                       {145, {.lift = -620, .tilt = {0, 25, 0}}},
                       {164, {.lift = -620, .tilt = {0, 20, 0}}},
                       {174, rearing(0.8f) + Pose{.lift = -620}},
                       {203, {.lift = -500, .tilt = {12, 0, 0}}},
                       {204, {}}};
    return performing(figure, 84, 275, [&](int frame) {
        const Pose legs = frame < 169 ? pawing(frame) : galloping(frame, frame < 204 ? 16 : 8);
        return wielding(figure, UP, swings, frame, "man_") + legs + pose_at(whole, frame);
    });
}

// The spear itself is the show's.
BattleModel spear_rider_model() {
    Figure figure = mounted(rider());
    number_parts(figure, {{"man_grip", 8}});
    const Swing couched = {0, {-0.55f, 0.5f, -0.3f}, {-0.05f, -0.35f, -1}, leaning(0)};
    const std::vector<Swing> swings = {couched,
                                       {210, couched.hand, couched.way, couched.body},
                                       {238, {-0.7f, -0.5f, 0}, {0, -1, -0.45f}, leaning(-5)},
                                       {257, {-0.7f, 0.1f, 0.5f}, {0, -1, -0.1f}, leaning(-18, 25)},
                                       {262, {-0.25f, -0.95f, -0.1f}, {0, -1, -0.08f}, leaning(0, -10)}};
    const Act whole = {
        {100, {.lift = -500}}, {126, {}}, {158, {}}, {168, rearing(0.8f)}, {174, rearing(0.7f)}, {186, {}}, {254, {}},
        {262, rearing(0.5f)},  {276, {}}};
    return performing(figure, 99, 278, [&](int frame) {
        return wielding(figure, DOWN, swings, frame, "man_") + (frame < 130 ? galloping(frame, 10) : pawing(frame)) +
               pose_at(whole, frame) + BEHIND_THE_ORIGIN;
    });
}

}  // namespace

void rider_creatures(EffectFolder& folder) {
    folder.creature("SWORDMAN", sword_rider_model());
    folder.creature("SPEARMAN", spear_rider_model());
}

}  // namespace sample
