// The iron hall and its show.
#include "sample/effects/summons/bodies.h"
#include "sample/effects/summons/frames.h"

namespace sample {
namespace {

using namespace sfx;

constexpr Colour WALL = rgb(0xB8B4B0), IRON = rgb(0x586078), ROOF = rgb(0xB03838), GILT = rgb(0xE8B848);
constexpr Point3 FOOT = {4000, 0, -3000};

// With battlements and a pointed roof. `foot` is the middle of its underside.
void add_tower(MeshGroup& group, Point3 foot, float radius, float height, float roof) {
    const auto ring = [&](float up, float share) {
        return Ring{foot - Point3{0, up, 0}, radius * share, radius * share};
    };
    const float ledge = height - 0.3f * radius;
    add_tube(group, {ring(height, 0), ring(height, 1.15f), ring(ledge, 1.15f), ring(ledge - 0.15f * radius, 1)}, 8,
             IRON);
    add_tube(group, {ring(ledge, 1), ring(0, 1.05f), ring(-0.5f * radius, 0)}, 8, WALL);
    for (int n = 0; n < 8; n++) {
        const Point3 merlon = foot + Point3{radius * std::sin(45 * DEGREE * float(n)), -height,
                                            radius * std::cos(45 * DEGREE * float(n))};
        add_rod(group, merlon, merlon - Point3{0, 0.2f * radius, 0}, 0.2f * radius, 0.2f * radius, WALL, 4);
    }
    if (roof > 0) add_tube(group, {ring(height + roof, 0), ring(height, 0.85f)}, 8, ROOF);
}

Figure keep_figure() {
    MeshGroup walls, windows;
    add_tower(walls, {0, -1500, 0}, 2000, 3900, 0);
    add_tower(walls, {0, -5400, 300}, 900, 1200, 1300);
    add_tube(walls, {{{0, -2300, 0}, 2130, 2130}, {{0, -1900, 0}, 2160, 2160}}, 8, GILT);
    add_plate(walls,
              {{-520, -2300, -2100}, {-520, -3000, -2080}, {0, -3400, -2080}, {520, -3000, -2080}, {520, -2300, -2100}},
              {0, 0, 60}, rgb(0x282028));
    for (float x : {-330.0f, -110.0f, 110.0f, 330.0f})
        add_rod(walls, {x, -2300, -2160}, {x, -3100, -2140}, 35, 35, GILT, 4);
    for (float s : {-1.0f, 1.0f}) {
        add_tower(walls, {2250 * s, -2900, -200}, 700, 2300, 1200);
        for (float y : {-3700.0f, -4450.0f}) add_ball(windows, {2300 * s, y, -860}, {90, 200, 90}, 5, rgb(0xFFD860));
        add_ball(windows, {1150 * s, -4200, -1620}, {120, 280, 120}, 5, rgb(0xFFD860));
    }

    // A bay with two lenses, under a visor that opens.
    MeshGroup bay, lenses, visor;
    add_spindle(bay, {0, -4200, -1700}, {0, -4200, -2380}, {{0, 820}, {0.7f, 640}, {1, 480}, {1, 0}}, 8, IRON);
    for (float x : {-200.0f, 200.0f}) add_ball(lenses, {x, -4200, -2390}, {150, 150, 110}, 8, rgb(0x80E8FF));
    add_plate(visor,
              {{-620, -4720, -2350}, {620, -4720, -2350}, {480, -4080, -2600}, {0, -3900, -2680}, {-480, -4080, -2600}},
              {0, 0, 90}, GILT);
    Figure figure = {{0, -2500, 0},
                     {{"body", "root", {0, -4720, -2350}, {walls, glowing(windows), bay, glowing(lenses)}},
                      {"visor", "body", {0, -3900, -2680}, {visor}}}};
    add_legs(figure, "root", {"fore", {1900, -2600, -900}, {4100, -3700, -2100}, FOOT, 900, IRON, GILT, true});
    add_legs(figure, "root",
             {"hind", {1500, -2200, 1200}, {3300, -2900, 2300}, {3500, 0, 3100}, 700, IRON, GILT, true});
    return figure;
}

BattleModel iron_keep() {
    const Figure figure = keep_figure();
    // Where the left feet are, how far the walls have sunk, and how far the visor is open.
    const auto stance = [&](Point3 fore, Point3 hind, float sunk, float visor) {
        Pose pose = {.turns = {{"visor", {-visor, 0, 0}}}, .lift = -sunk};
        on_both_sides([&](const std::string& side, float sign) {
            reach_for(figure, pose, side + "fore_low", on_side(fore, sign), {sign, -1, -0.3f});
            reach_for(figure, pose, side + "hind_low", on_side(hind, sign), {sign, -1, 0.3f});
        });
        return pose;
    };
    constexpr Point3 HIND = {3500, 0, 3100};
    const Pose folded = stance({1500, 1200, -1500}, {1200, 1000, 1500}, 0, 0);
    const Pose crouched = stance({3100, 0, -1500}, HIND, 0, 0), planted = stance(FOOT, HIND, 0, 0);
    const Act act = {{84, folded},
                     {100, crouched},
                     {150, crouched},
                     {172, stance({4200, -3000, -3600}, HIND, -400, 0)},
                     {175, stance({4200, -3100, -3600}, HIND, -400, 0)},
                     {179, stance(FOOT, HIND, 250, 0)},
                     {187, planted},
                     {190, planted},
                     {196, stance(FOOT, HIND, 0, 95)}};
    return performing(figure, 43, 197, [&](int frame) { return pose_at(act, frame); });
}

// It grows until it covers the whole view.
Art wall_of_fire() {
    return {{.texels = 128, .height = 68, .frames = 12, .colours = EMBER, .to_the_edge = true}, [](const Texel& t) {
                const float reach = 0.25f + 2 * t.phase, zoom = 5 / (0.6f + t.phase);
                const float lumps = rough_noise(zoom * t.x + 30, 0.53f * zoom * t.y + 30);
                return ramp(reach, 0.3f * reach, std::hypot(t.x, 0.53f * (t.y - 0.4f)) + 0.3f * (0.5f - lumps)) *
                       (0.35f + 0.75f * lumps);
            }};
}

void add_sounds(EffectFolder& folder) {
    folder.sound(526, later(1.5, shatter(44, 1.5)) + quake(30, 5.3));
    folder.sound(527, later(2.6, rise(36, 2.6)));
    folder.sound(528, clang(38, 1.4));
    folder.sound(529, quake(34, 3));
    folder.sound(530, later(1.3, hiss(52, 3)));
    folder.sound(531, rise(44, 1.4));
    folder.sound(532, later(1.6, clang(42, 1) + boom(34, 1.2)));
    folder.sound(533, later(2.3, hiss(78, 0.7)) + later(2.9, rise(72, 1.1)));
    folder.sound(534, zap(86, 1));
    folder.sound(536, later(2, boom(40, 1.7)) + later(3.6, boom(32, 1.4)) + later(0.3, crackle(70, 1.8)));
}

}  // namespace

void iron_keep_creature(EffectFolder& folder) { folder.creature("IRONKEEP", iron_keep()); }

void scorching_beams(EffectFolder& folder) {
    folder.model("FLASH_1", 400, rays({.radius = 1500, .colours = GOLD}));
    folder.model("EXP_1", 200, dome({.radius = 2200, .height = 1500, .colours = FIRE, .gain = 1.15f}));
    folder.sprites("SMOKE_1", {"KEEP_0"},
                   smoke({.texels = 48, .frames = 16, .colours = MIST, .anchor = Anchor::Low, .gain = 0.6f}));
    for (int frame = 0; frame < 12; frame++)
        add_single_frames(folder, {frame == 0 ? "EXP_1A" : "EXP_" + std::to_string(frame + 1)},
                          "KEEP_" + std::to_string(frame / 4 + 1), wall_of_fire(), frame);
    add_sounds(folder);
}

}  // namespace sample
