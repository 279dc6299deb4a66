// A creature appears beside the attacker, strides towards the targets and strikes them, with a row of glints.
#include "effects/common/glitter.h"
#include "effects/common/hit_marks.h"
#include "effects/creature.h"
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"

namespace {

constexpr int STAR_OFFSETS[] = {-200, -110, -20, 70, 160, 250};
constexpr int LATEST_STAR = 3;
constexpr int HIT_STYLE = 41;

// Each shows for two frames, from the first in which its coin comes up.
void add_stars(const Space& creature) {
    for (int x : STAR_OFFSETS) {
        int wait = 0;
        while (wait < LATEST_STAR && rand_below(2) == 0) wait++;
        eff_show(wait + 2, [=, cell = rand_from(1, 6)](Frame frame) {
            if (frame >= wait)
                eff_draw_sprite({glitter_strip(32, 0x7A87), cell}, {.at = {x, -50, -110}, .in = creature});
        });
    }
}

void strike(RowMask targets) {
    for (int row : RowsOf{targets}) {
        eff_hit_post(row);
        eff_hitmark_show(row, HIT_STYLE | rand_below(2) * HITMARK_MIRROR);
    }
}

}  // namespace

void eff_limit58_start(const Cast& cast) {
    const Aim aim = {eff_hit_point(cast.attacker).on_floor(), eff_targets_centre(cast.targets)};
    const int bearing = aim.facing() + HALF_TURN;  // its model looks along +z

    eff_timeline(76, [=](Frame frame) {
        const Xyz place = eff_position(SPECIAL_ROW);
        if (frame.at(4)) eff_creature_show(aim.from + aim.velocity(330), bearing);
        if (frame.during(26, 38)) btl_actor(SPECIAL_ROW).position = place + aim.velocity(45);
        if (frame.at(28, 33, 38)) eff_sound_play(204, place);
        if (frame.at(58)) {
            add_stars(inside({.at = place.on_floor(), .angles = {0, bearing, 0}, .scale = 4 * PSX_ONE}));
            eff_sound_play(454, place);
        }
        if (frame.at(60)) strike(cast.targets);
        if (frame.at(70)) eff_creature_hide();
    });
}
