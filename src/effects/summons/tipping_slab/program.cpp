// The ground bulges and bursts, and a delver climbs out. It gets its claws under the floor on which the targets stand,
// heaves it up as one slab and throws it over.
#include "effects/kit/shake.h"
#include "effects/kit/shapes.h"
#include "effects/summons/tipping_slab/scenes.h"

EffectFiles tipping_slab_files("SUMMON/DELVER",
                               {glow_model("GROUND_3.RSD", 200), sheet_sprites(1, "KEMU_1.SPT"),
                                sprites("DELVER.TIM", "SMOKE_1.SPT")},
                               {{332, 333, 334}, {329, 330, 331}, {335, 336, 337}, {338, 339, 340}});

namespace {

using namespace camera_tracks;
using namespace tipping_slab;

constexpr Xyz CHEST = {0, -1000, 0}, OVER_THE_HINGE = {0, -1000, 5000};

// clang-format off
CameraPath path(const CameraPath& the_burst, const CameraPath& close_ups, const CameraPath& the_throw, Xyz far_off) {
    return eff_path_joined({
        {eye.set({0, -1000, -10000}), focus.set({0, 0, 0}), eye.wait(13), focus.wait(13)},
        the_burst,
        {focus.set(CHEST), eye.wait(20), focus.wait(20),
         eye.move(10, {2000, -1000, 4000}), focus.move(10, {0, 0, 0}), eye.wait(5), focus.wait(5),
         focus.set(CHEST)},
        close_ups,
        {eye.set({-6000, 0, 4000}), eye.wait(35), focus.wait(35),
         eye.set({0, 0, 13000}), focus.set(OVER_THE_HINGE)},
        the_throw,
        {focus.set({0, -800, 5000}), eye.wait(5), focus.wait(20), eye.move(15, far_off), eye.wait(20), focus.wait(20)}});
}

const CameraPath PATH_A = path(
    {eye.move_relative(20, {-2500, -200, 4000}), focus.move(20, CHEST), eye.wait(10), focus.wait(10),
     eye.set({5000, -3000, 10000})},
    {eye.set({0, -1000, -2000}), eye.wait(10), focus.wait(10),
     eye.set({0, -1000, 2000}),  eye.wait(10), focus.wait(10)},
    {eye.wait(15), focus.wait(15),
     eye.set({-5000, 0, 4000}), eye.wait(10), focus.wait(10),
     eye.set({0, -1000, 13000})},
    {0, -4000, 20000});

const CameraPath PATH_B = path(
    {eye.set({-3000, -6000, 3000}), focus.set({0, -500, 0}), eye.move(30, {-3500, -4000, 4500}), focus.wait(30),
     eye.set({-4000, -3000, 10000})},
    {eye.set({0, -1000, -3000}), eye.move(10, {0, -1000, -2000}), focus.wait(10),
     eye.set({0, -1000, 2500}),  eye.move(10, {0, -1000, 2000}),  focus.wait(10)},
    {eye.move(15, {1000, 0, 10000}), focus.wait(15),
     eye.set({1000, 0, 10000}), eye.move(10, {2000, -2000, 16000}), focus.wait(10),
     eye.set({2000, -2000, 16000})},
    {3000, -3000, 20000});
// clang-format on

const ShowPlan PLAN = {.runs = 205,
                       .stand_off = 3000,
                       .paths = {PATH_A, PATH_B},
                       .entrance = {19},
                       .exit_frame = 134,
                       .hit_frame = 184,
                       .sounds = {{4, 1, 164}, {19, 0, 134}, {134, 2}, {164, 3}}};

// The floor is captured once, for the patch and the slab alike.
SharedSoil capture_floor(const Show& show) {
    const EffectMesh chunk = mesh_lathe({{0, -160}, {220, 0}, {0, 260}}, 3);
    return std::make_shared<const Soil>(show.world({0, 0, 1500}), 3800, std::vector{chunk});
}

void tremble(int runs, const Ramp& amplitude) { eff_shake({runs, amplitude, Shaken::EyeAndFocus}); }

}  // namespace

void eff_summon04_start(const Cast& cast) {
    const Show show(PLAN, cast);
    const RowMask riders = eff_with_those_on_their_spots(cast.targets);
    show.held.actors(riders, HOLD_PLACE | HOLD_ANGLES);
    show.direct([=, soil = SharedSoil()](Frame frame) mutable {
        if (frame.at(3)) soil = capture_floor(show);
        if (frame.at(4)) {
            burst_the_ground(show, soil);
            tremble(10, 10);
        }
        if (frame.at(74)) tremble(35, 10);
        if (frame.at(99)) tip_the_slab(show, soil, riders & ENEMY_SIDE);
        if (frame.at(164)) {
            show.held.give_back(riders);
            tremble(17, growing(100, -6));
        }
    });
}
