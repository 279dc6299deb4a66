#include "effects/kit/stage_tint.h"

#include "effects/fades.h"
#include "effects/kit/timeline.h"

bool StageTint::run(int frame) const {
    const bool goes_on = frame + 1 < (runs > 0 ? runs : level.keys[level.key_count - 1].frame + 1);
    eff_stage_fade_set(goes_on ? std::max(level(frame), 0) : 0, goes_on ? colour : Rgb{});
    return goes_on;
}

void eff_stage_tint(const StageTint& tint) { eff_task_add_essential(tint); }

void eff_stage_tint(Rgb colour, int level, int frames, int back_at) {
    eff_stage_fade(level, frames, colour);
    eff_after(back_at, [=] { eff_stage_fade(0, frames); });
}

void eff_stage_tint_until_alone(Rgb colour, int level, int frames) {
    eff_stage_fade(level, frames, colour);
    eff_when_alone([=] { eff_stage_fade(0, frames); });
}
