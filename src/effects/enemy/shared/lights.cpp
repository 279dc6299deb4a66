/*
 * Turns a few numbers into ready tasks of the effects kit: a flash that faces the eye, and a shake
 * of the camera's focus.
 */
#include "effects/enemy/shared/lights.h"

#include "effects/enemy/shared/line_of_fire.h"
#include "effects/kit/shake.h"
#include "effects/kit/timeline.h"

// With the default growth the last run has scale 2048 + 14 * 600 = 10448 and fade 3584.
void eff_growing_flash(ModelLook model, Xyz at, const FlashGrowth& growth) {
    eff_task_add(Prop{.look = model,
                      .at = at,
                      .life = growth.life,
                      .scale = growing(growth.scale, growth.scale_step),
                      .fade = growing(0, growth.fade_step),
                      .angles = TIPPED_FORWARD,
                      .facing = Facing::Eye});
}

// A shake comes to rest in one more run.
void eff_focus_shudder(int amplitude, int runs) { eff_shake({runs - 1, amplitude, Shaken::Focus}); }
