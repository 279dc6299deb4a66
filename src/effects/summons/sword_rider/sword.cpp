// The light on the rider: the sword's glow, its afterimages and its trail, and the glints at the hooves.
#include "effects/kit/bones.h"
#include "effects/kit/shapes.h"
#include "effects/kit/trail.h"
#include "effects/summons/sword_rider/scenes.h"

namespace sword_rider {
namespace {

constexpr int SWORD = 18;
constexpr Xyz HILT = {0, -100, -500}, TIP = {0, -1500, -500};
constexpr int SLASH_FRAMES = 9, STEPS = 4;  // of the trail in each frame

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

// Between two frames the blade would cut the corner, so it is pushed out to its arc.
Trail::Edge on_its_arc(Xyz hilt, Xyz tip) {
    const Xyz lack = hilt + eff_with_length(tip - hilt, HILT.y - TIP.y) - tip;
    return {hilt + lack, tip + lack * 2};
}

// Each piece dims until the slash is over. Then the whole arc hangs as it is for six frames.
struct TrailPiece {
    Trail::Edge older, newer;
    int number, head_start;  // in steps

    bool run(int frame) const {
        constexpr int ALL = SLASH_FRAMES * STEPS, GONE = 60;
        constexpr Rgb BLUE = {0, 128, 255};
        const int age = head_start + STEPS * frame, dimmed = std::min(age, ALL - number);
        const Rgb old_colour = BLUE.scaled(ALL - dimmed - 1, ALL), new_colour = BLUE.scaled(ALL - dimmed, ALL);
        Pen({}).quad({older.a, old_colour}, {older.b, old_colour}, {newer.a, new_colour}, {newer.b, new_colour});
        return number + age + STEPS < GONE;
    }
};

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
    eff_show(SLASH_FRAMES, [last = Trail::Edge(), pieces = Swarm<TrailPiece>()](Frame frame) mutable {
        const PsxMatrix sword = eff_bone_in_world(SPECIAL_ROW, SWORD);
        add_afterimage(sword, frame);

        const Trail::Edge from = last, to = {eff_transform(sword, HILT), eff_transform(sword, TIP)};
        if (frame.at(0)) last = to;
        for (int step = 1; frame > 0 && step <= STEPS; step++) {
            const int share = step * PSX_ONE / STEPS;
            const Trail::Edge edge = on_its_arc(eff_mix(from.a, to.a, share), eff_mix(from.b, to.b, share));
            pieces.add({std::exchange(last, edge), edge, STEPS * frame + step - 1, STEPS - step});
        }
    });
}

}  // namespace sword_rider
