// A winged figure of light dips over the targets in a shower of sparkles.
#include "effects/creatures/visit.h"

namespace {

constexpr int OWN_COLOURS = 0x78C7, OTHER_COLOURS = 0x7947;

SpriteLook sparkle_look(int palette) { return strip(shared_sheet(1), {.v = 64, .palette = palette}); }
int sparkle_scale() { return 8874 * rand_from(2560, 3072) / PSX_ONE; }

struct HoppingSparkle {
    int palette;
    Hop hop;
    int scale = sparkle_scale();

    bool run(int age) {
        eff_draw_sprite({sparkle_look(palette), age / 2}, eff_point_matrix(hop.at, scale, -scale / 16));
        hop.step();
        return age < 13 && hop.at.y <= 0;
    }
};

Puff sinking_sparkle(Xyz from, int reach, int palette) {
    const int scale = sparkle_scale();
    return {.look = sparkle_look(palette),
            .at = from + Xyz(rand_about(reach), rand_from(-300, 100), rand_about(reach)),
            .velocity = {0, rand_from(reach / 6, 100), 0},
            .drag = 512,
            .life = 10,
            .scale = scale,
            .push = -scale / 16};
}

void sprinkle(const Cast& cast, int palette) {
    const Xyz centre = visit_point(cast.targets);
    const bool one = eff_mask_count(cast.targets) == 1;
    visit_start({.leaves = 32, .rises = 33, .is_risen = 47, .hit = 40, .frames = 45}, cast);
    eff_show(29, [=, hopping = Swarm<HoppingSparkle>()](Frame frame) {
        for (int n = 0; one && frame >= 18 && n < 2; n++)
            eff_task_add(sinking_sparkle(centre, eff_capped_size(cast.first_target(), 224, 950), palette));
        for (int n = 0; !one && frame.during(18, 21) && n < 16; n++)
            hopping.add({palette, visit_hop(centre, rand_angle())});
    });
    eff_sound_play(382, eff_sound_pan_targets(cast.targets));
}

}  // namespace

void eff_magic07_start(const Cast& cast) { sprinkle(cast, OWN_COLOURS); }
void eff_enemy144_start(const Cast& cast) { sprinkle(cast, OTHER_COLOURS); }
