// Three flames leap from the target's body.
#include "effects/kit/kit.h"

enum { FLAME, FLAME_PAGE_2 };
EffectFiles flames_files("MAGIC/FIRE",
                         {sprites("FIRE00.TIM", "FI_A01.SPT", {FLAME, FLAME_PAGE_2}), picture("FIRE01.TIM")});

namespace {

void burn(int row) {
    eff_timeline(5, [row, part = 0](Frame frame) mutable {
        if (frame.at(0)) eff_hit_post(row);
        if (frame.during(0, 4, 2)) {
            part = (part + rand_from(1, 16)) % eff_part_count(row);
            eff_task_add(Puff{.look = flames_files.sprite(FLAME),
                              .at = eff_part_point(row, part),
                              .life = 14,
                              .push = -eff_size(row)});
        }
    });
}

}  // namespace

void eff_magic27_start(const Cast& cast) {
    eff_fan_out(cast.targets, 0, burn);
    eff_sound_play(9, eff_sound_pan_targets(cast.targets));
}
