// The two actions, their camera and their dust.
#include "arena/camera/view.h"
#include "effects/enemy/burrowers/burrowers.h"
#include "effects/enemy/shared/particles.h"
#include "effects/kit/camera_path.h"
#include "effects/kit/held.h"

enum { SMOKE };
EffectFiles burrowers_files("weapon/weapon1", {sprites("smoke_1.tim", "smoke_1.spt").darkened()});

namespace burrowers {
namespace {

using namespace camera_tracks;

// clang-format off
const CameraPath CAMERA = {
    focus.set({0, 0, -5000}), eye.set({-15000, -5000, 3000}), focus.wait(10), eye.wait(10),
    focus.move(28, {0, 0, 2500}), eye.wait(28),
    focus.set({0, 0, 2500}), eye.set({-1000, -4000, -3000}),
    focus.move(45, {0, -3500, 2500}), eye.move(45, {-1000, -4000, -5000})};
// clang-format on

// Where the two burrows begin.
void dust_at_the_far_ends(const Dust& dust, int puffs) {
    for (int x : {2500, -2500})
        for (int n = 0; n < puffs; n++) add_dust(dust, Xyz(x, 0, -3500) + rand_on_ring(rand_from(500, 500)), 4096);
}

}  // namespace

void add_dust(const Dust& dust, Xyz at, int scale_range) {
    dust.add({.look = burrowers_files.sprite(SMOKE), .at = at, .scale = rand_from(6144, scale_range), .push = -1000});
}

}  // namespace burrowers

// They stay buried when it is over.
void eff_enemy151_start(const Cast&) {
    using namespace burrowers;
    eff_timeline(47, [dust = Dust()](Frame frame) {
        if (frame.at(0)) {
            sink(dust);
            eff_sound_play(632);
        }
        if (frame < 40) dust_at_the_far_ends(dust, 1);
    });
}

// The fight goes on from the formation's camera placement 1, whichever it had before.
void eff_enemy150_start(const Cast& cast) {
    using namespace burrowers;
    eff_camscript_start(CAMERA, {.frame = psx_matrix_identity(), .actor = cast.attacker});
    const Held screen;
    screen.take_screen();
    eff_timeline(85, [screen, floor = capture_floor(), dust = Dust()](Frame frame) {
        if (frame.at(1)) eff_sound_play(332);
        if (frame.during(1, 10)) dust_at_the_far_ends(dust, 2);
        if (frame.at(11)) heave_ground(floor, dust);
        if (frame.at(39)) {
            rise(dust);
            eff_sound_play(338);
        }
        if (frame.at(84)) bcam_placement = 1;
    });
}
