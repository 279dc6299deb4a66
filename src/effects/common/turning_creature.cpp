// A creature steps up to the targets, turns about, and leaves them glittering.
#include "effects/common/glitter.h"
#include "effects/creature.h"
#include "effects/kit/kit.h"

void eff_limit57_start(const Cast& cast) {
    const int facing = eff_facing(cast.attacker);
    const Xyz place = eff_targets_centre(cast.targets) + Xyz(0, 0, facing == HALF_TURN ? 900 : -900);
    eff_timeline(51, [=](Frame frame) {
        if (frame.at(6)) eff_creature_show(place, facing + HALF_TURN);
        if (frame.at(21, 29, 37, 44, 50)) eff_sound_play(611, place);
        if (frame.at(36)) btl_actor(SPECIAL_ROW).rotation.y += HALF_TURN;
        if (frame.at(48)) eff_mixed_glitter(cast.targets, 8, 2);
        if (frame.at(50)) eff_creature_hide();
    });
}
