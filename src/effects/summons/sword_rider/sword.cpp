// The light on the rider: the sword's glow, its afterimages and its trail, and the glints at the hooves.
#include "effects/kit/blade_trail.h"
#include "effects/kit/bones.h"
#include "effects/kit/shapes.h"
#include "effects/summons/sword_rider/scenes.h"

namespace sword_rider {
namespace {

constexpr int SWORD = 18;
constexpr Xyz HILT = {0, -100, -500}, TIP = {0, -1500, -500};
constexpr int SLASH_FRAMES = 9;
constexpr BladeTrailLook BLUE_ARC = {.colour = {0, 128, 255},
                                     .width = HILT.y - TIP.y,
                                     .dims_in = SLASH_FRAMES * BladeTrail::STEPS,
                                     .hangs_for = 6 * BladeTrail::STEPS};

const EffectMesh& glow_mesh() {
    static const EffectMesh mesh = reshaped(mesh_lathe({{0, TIP.y - 120, 0},
                                                        {95, TIP.y + 200, {30, 80, 150}},
                                                        {115, HILT.y - 350, {20, 60, 140}},
                                                        {90, HILT.y - 40, {10, 30, 90}},
                                                        {0, HILT.y + 40, 0}},
                                                       6),
                                            [](Xyz at) { return Xyz(at.x / 2, at.y, at.z + HILT.z); });
    return mesh;
}

void add_afterimage(const PsxMatrix& sword, int number) {
    eff_show(std::min(SLASH_FRAMES, 15 - number), [=](Frame frame) {
        eff_draw_mesh(glow_mesh(), {.fade = fading_out(0, SLASH_FRAMES)(frame)}, {.in = in_frame(sword)});
    });
}

}  // namespace

void draw_sword_glow(int pulse) {
    eff_draw_mesh(glow_mesh(), {.fade = 1024 + eff_sin(pulse % 5 * PSX_TURN / 5, 1024)},
                  {.in = in_frame(eff_bone_in_world(SPECIAL_ROW, SWORD))});
}

void add_hoof_glints() {
    constexpr int HOOVES[] = {22, 26, 30, 34, 42, 47};
    for (int n = 0; n < 3; n++)
        eff_task_add(Puff{.look = files.sprite(GLINT).with_palette(0),
                          .at = eff_part_point(SPECIAL_ROW, HOOVES[rand_below(std::size(HOOVES))]) + rand_in_box(200),
                          .scale = rand_from(4096, 4096)});
}

void slash() {
    eff_show(SLASH_FRAMES, [trail = BladeTrail(BLUE_ARC)](Frame frame) mutable {
        const PsxMatrix sword = eff_bone_in_world(SPECIAL_ROW, SWORD);
        add_afterimage(sword, frame);
        trail.follow({eff_transform(sword, HILT), eff_transform(sword, TIP)});
    });
}

}  // namespace sword_rider
