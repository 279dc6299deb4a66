// A root as tall as a tree with a bud of thorns, which goes down through the floor and comes up again.
#include "sample/content/battle/beasts.h"
#include "sample/content/battle/enemies.h"
#include "sample/formats/battle_container.h"

namespace sample {
namespace {

constexpr int JOINTS = 6;
constexpr float JOINT_LENGTH = 640, HEIGHT = JOINTS * JOINT_LENGTH;
constexpr Colour BARK = rgb(0x98603C), PALE_BARK = rgb(0xC89860), THORN = rgb(0xF0E0B8), BUD = rgb(0xD83858);

std::string joint_name(int joint) { return "j" + std::to_string(joint); }

Limb joint(int number) {
    const float foot = -JOINT_LENGTH * float(number), head = foot - JOINT_LENGTH, girth = 320 - 28 * float(number);
    MeshGroup group;
    add_tube(group,
             {{{0, head - 60, 0}},
              {{0, head, 0}, 0.75f * girth, 0.75f * girth},
              {{0, foot - 200, 0}, girth, girth},
              {{0, foot, 0}, 0.8f * girth, 0.8f * girth}},
             8, number % 2 ? PALE_BARK : BARK);
    for (int thorn = 0; thorn < 4; thorn++) {
        const Point3 out = Point3{girth, 0, 0} * turn_by({0, 90 * float(thorn) + 45 * float(number), 0}),
                     at = {0, foot - 220, 0};
        add_cone(group, at + out * 0.8f, at + out * 1.7f + Point3{0, -150, 0}, 70, THORN);
        if (number == JOINTS - 1)
            add_cone(group, Point3{0, head, 0} + out * 0.7f, Point3{0, head - 620, 0} + out * 1.3f, 110, BUD);
    }
    return {joint_name(number), number ? joint_name(number - 1) : "root", {0, head, 0}, {group}};
}

// Each joint bends by so many degrees, and a wave runs up through them.
Pose swaying(float bend, float phase = 0, float wave = 0) {
    Pose pose;
    for (int n = 1; n < JOINTS; n++)
        pose.turns[joint_name(n)] = {bend + wave * std::sin(phase - float(n)), 0, wave * std::cos(phase - float(n))};
    return pose;
}

}  // namespace

// Its attacks draw it from the container while it is in the floor, and know no textures.
void add_giant_root_model(Game& game) {
    Figure figure = {{0, 0, 0}, {}};
    for (int n = 0; n < JOINTS; n++) figure.limbs.push_back(joint(n));
    add_beast_marks(
        figure,
        {joint_name(2), joint_name(JOINTS - 1), {0, -1300, 0}, {0, -HEIGHT, 0}, {0, -HEIGHT - 500, 0}, {300, 0, 0}});

    const BattleModel model = enemy_model({.figure = figure,
                                           .standing_frames = 28,
                                           .standing = [](float phase) { return swaying(2, phase, 8); },
                                           .moving = [](float phase) { return swaying(4, phase, 12); },
                                           .hurt = swaying(-9),
                                           .wound_up = swaying(-12),
                                           .struck = swaying(22),
                                           .rearing = swaying(-5)});
    add_battle_model(game, enemy_stem(GIANT_ROOT), model);
    game.files["data/battle/" + enemy_stem(GIANT_ROOT) + ".DAT"] = encode_container(model);
}

}  // namespace sample
