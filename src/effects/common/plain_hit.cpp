// For every action that has no program: the hits alone. The targets' reactions bring mark and sound.
#include "effects/events.h"
#include "effects/kit/timeline.h"
#include "effects/summon.h"

void eff_plain_hit_start(const Cast& cast) {
    eff_fan_out(cast.targets, 4, eff_hit_post);
    if (cast.kind == COMMAND_SUMMON) eff_summon_return_start();
}
