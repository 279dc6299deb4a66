#include "arena/fades.h"

#include "arena/actor.h"
#include "arena/placement.h"
#include "arena/tasks.h"

namespace {

// The tint fades with the actor, so that what it is mixed toward ends as black.
struct Fade {
    int row = 0;
    int frames = 1;
    bool out = false;
    PsxColor tint_step = {};

    bool run(int frame) const {
        BattleActor& actor = btl_actor(row);
        actor.look.frozen = frame < frames;
        if (frame < frames)
            step(actor);
        else
            finish(actor);
        return frame < frames;
    }

    void step(BattleActor& actor) const {
        const int sign = out ? 1 : -1;
        actor.fade_level += sign * (PSX_ONE / frames);
        actor.tint.r -= sign * tint_step.r;
        actor.tint.g -= sign * tint_step.g;
        actor.tint.b -= sign * tint_step.b;
    }

    void finish(BattleActor& actor) const {
        actor.fade_level = 0;
        if (out) {
            actor.flags.hidden = true;
        } else {
            actor.flags.blended = false;
            actor.requests.update_look = true;
        }
    }
};

void start_fade(int row, bool out) {
    BattleActor& actor = btl_actor(row);
    const int frames = std::max(btl_shared_wait, 1);
    const PsxColor step = {uint8_t(actor.tint.r / frames), uint8_t(actor.tint.g / frames),
                           uint8_t(actor.tint.b / frames)};
    actor.fade_level = out ? 0 : PSX_ONE;
    eff_task_add_essential(Fade{row, frames, out, step}, eff_small_pool);
    btl_actor_hide(row);
}

}  // namespace

void btl_actor_fades_start(int row) {
    BattleActor& actor = btl_actor(row);
    if (std::exchange(actor.requests.fade_out, false)) start_fade(row, true);
    if (std::exchange(actor.requests.fade_in, false)) {
        start_fade(row, false);
        if (!row_is_enemy(row) || btl_enemy_placement(row).shown) actor.flags.hidden = false;
    }
}
