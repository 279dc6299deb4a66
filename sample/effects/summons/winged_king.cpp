// The last boss: a winged king with a serpent's train, who floats. His show breaks up the meshes of his container.
#include "sample/content/battle/enemies.h"
#include "sample/effects/folder.h"
#include "sample/effects/summons/bodies.h"
#include "sample/effects/summons/loose_files.h"
#include "sample/formats/battle_container.h"

namespace sample {
namespace {

using namespace sfx;

constexpr int SCALE = 200;
constexpr int DEATH_UNSEEN = 19;  // a boss's type of death for which the battle shows nothing
constexpr Colour ROBE = rgb(0x382868), GILT = rgb(0xE8B840), WINGS = rgb(0x584890), TIPS = rgb(0xE05878);

// An eye in a ring of gold.
Picture emblem() {
    Picture picture(32, 32, ROBE);
    fill_ellipse(picture, {1, 1, 30, 30}, GILT);
    fill_ellipse(picture, {4, 4, 24, 24}, rgb(0x201030));
    fill_ellipse(picture, {6, 11, 20, 10}, rgb(0xF8E8D8));
    fill_ellipse(picture, {12, 11, 8, 10}, rgb(0xD82848));
    return picture;
}

Figure king_figure() {
    Figure figure = giant_figure({.height = 1350,
                                  .girth = 1.45f,
                                  .attire = GOWN | MANTLE | PAULDRONS | CROWN | BEARD,
                                  .skin = rgb(0xC0C8D0),
                                  .cloth = ROBE,
                                  .trim = GILT,
                                  .hair = rgb(0xF0F0F8),
                                  .eyes = rgb(0xFF4060)});

    shape_on(figure, "skirt") = decal({-130, -520, -290}, {130, -520, -290}, 260, 0);
    add_wings(figure, "body", {{110, -1000, 130}, 1350, WINGS, TIPS});
    add_chain(
        figure,
        {"train",
         "root",
         {{0, -380, 380}, {260, -260, 760}, {560, -420, 1080}, {640, -800, 1400}, {420, -1200, 1700}, {0, -1400, 1950}},
         220,
         40,
         ROBE,
         GILT,
         TIPS});
    add_beast_marks(figure, {"body", "head", {0, -760, -100}, {0, -1190, -90}, {0, -1480, 0}, {120, 0, 0}});
    return scaled(figure, 1.3f);
}

Pose king_pose(float lean, Point3 arms, float wings) {
    return paired({{"arm", arms}, {"forearm", {-40, 0, 0}}, {"wing", {0, -28, wings}}}) +
           Pose{.turns = {{"body", {lean, 0, 0}}}, .lift = 60};
}

Beast king() {
    const auto floating = [](float phase) {
        return king_pose(3, {-15, 0, -22}, -12 + 9 * std::sin(phase)) +
               Pose{.turns = {{"train1", {0, 12 * std::cos(phase), 0}}}, .lift = 30 * std::cos(phase)};
    };
    return {.figure = king_figure(),
            .standing_frames = 28,
            .standing = floating,
            .moving = floating,
            .hurt = king_pose(-16, {-30, 0, -45}, 10),
            .wound_up = king_pose(-10, {-140, 0, -20}, -30),
            .struck = king_pose(25, {-60, 0, 0}, 15),
            .rearing = king_pose(-14, {-40, 0, -80}, -28),
            .header = {.number = 1,
                       .death_type = DEATH_UNSEEN,
                       .size = 750,
                       .shadow_width = 8000,
                       .shadow_depth = 9000,
                       .camera_scale = 330},
            .manner = {.approach = Approach::Hop, .reach = 700, .sound = SOUND_SWING},
            .textures = {emblem()}};
}

}  // namespace

void add_winged_king(Game& game) {
    const BattleModel model = enemy_model(king());
    add_battle_model(game, enemy_stem(WINGED_KING), model);
    game.files["data/battle/" + enemy_stem(WINGED_KING) + ".DAT"] = encode_container(model);
}

void boss_breakup(EffectFolder& folder) {
    folder.model("CIRCLE1", SCALE, glow_disc({.radius = 700, .colours = ROSE}));
    folder.model("LINE", SCALE, surface(2, 1, LIGHTNING, [](float u, float v) {
                     return SurfacePoint{{(2 * u - 1) * (60 + 800 * v), -2200 * v, 0}, u == 0.5f ? 0.85f * (1 - v) : 0};
                 }));
    folder.page("ENEMY331").paint({0, 0}, emblem());
    folder.sound(730, roar(33, 3) + later(4, rise(40, 4)) + later(8.5, quake(28, 5)));
    folder.sound(731, later(13.3, boom(31, 3) + hiss(67, 6) + roar(38, 12)) + later(20, rise(40, 33)));
}

}  // namespace sample
