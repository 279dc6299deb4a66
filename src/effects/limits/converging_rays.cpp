// Streaks and motes rush in on every target from around and above, and two flashes follow.
#include "effects/kit/axial.h"
#include "effects/kit/kit.h"

// The order is that of the file list; both sprites use the same picture.
enum { STREAKS, MOTES };
EffectFiles converging_rays_files("LIMIT/LB15",
                                  {sprites("LB15.TIM", "KOUKASEN.SPT"), sprites("LB15.TIM", "RYUUSHI.SPT")});

namespace {

constexpr int FLIGHT = 5, SHARED_AMONG_TARGETS = 14;

struct Rushing {
    int look;
    Xyz goal;
    // One step of the flight, pointing away from the goal. The tilt covers only the upper half
    // turn, so nothing comes from below.
    Xyz step_back = eff_turned({rand_from(500, 500), 0, 0}, {0, rand_angle(), -rand_below(2048)});
    int scale = rand_from(4096, 4096), picture = rand_below(3);

    bool run(int frame) const {
        // Five steps away at frame 0 and one step away at frame 4, the last.
        const Xyz at = goal + step_back * (FLIGHT - frame);
        // A mote is dark by frame 4. A streak would be dark at 5, so it still has a third of its
        // tint in its last frame.
        const Ramp tint = {{0, 0}, {2, FULL_TINT}, {look == STREAKS ? FLIGHT : FLIGHT - 1, 0}};
        eff_draw_sprite({converging_rays_files.sprite(look), picture, tint(frame)},
                        look == STREAKS ? Placement{.scale = scale, .in = eff_axial_space(at, step_back)}
                                        : eff_point_matrix(at, scale));
        return frame + 1 < FLIGHT;
    }
};

}  // namespace

void eff_limit15_start(const Cast& cast) {
    // Without targets the division below would be by zero.
    if (!cast.targets) return;
    const int each = SHARED_AMONG_TARGETS / eff_mask_count(cast.targets);
    // An interval of 0 starts all targets in one frame, and they share one swarm. A single target
    // adds 28 lights a frame, each living 5 frames: 140 at once, within the 170.
    eff_fan_out(cast.targets, 0, [each, lights = Swarm<Rushing>(170)](int row) {
        eff_show(15, [=, goal = eff_hit_point(row)](Frame) {
            // Odd numbers are streaks and even ones motes, in equal parts.
            for (int n = 0; n < 2 * each; n++) lights.add({n % 2 ? STREAKS : MOTES, goal});
        });
    });
    eff_timeline(36, [=](Frame frame) {
        if (frame.at(0)) eff_sound_play(577, eff_sound_pan_targets(cast.targets));
        // The streams have run their 15 frames, 0 to 14, when the hit falls.
        if (frame.at(15)) eff_hit_all(cast.targets);
        if (frame.at(25, 30)) {
            eff_flash_fade_start(1);
            eff_sound_play(393);
        }
        if (frame.at(26)) eff_flash_fade_back(5);
        if (frame.at(31)) eff_flash_fade_back(10);
    });
}
