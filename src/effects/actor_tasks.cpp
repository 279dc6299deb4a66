#include "effects/actor_tasks.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/hooks.h"
#include "arena/placement.h"
#include "arena/tasks.h"

namespace {

constexpr int SCALE_FRAMES = 16, SMALL_STEP = 128;
constexpr int SCRIPT_HURT = 5, SCRIPT_AFTER_CHANGE = 16;
constexpr int FIRST_CASTING_SCRIPT = 29, LAST_CASTING_SCRIPT = 33;

struct ActorScaling {
    int row = 0, step = 0;

    bool run(int frame) const {
        btl_actor(row).scale += step;
        return frame + 1 < SCALE_FRAMES;
    }
};

void change_enemy(int row) {
    BattleActor& actor = btl_actor(row);
    if (!actor.look.frog) actor.script.finished = true;
    btl_enemy_actor_setup(row);
    btl_actor_anim_script_start(row);
}

// A member who has cast the change on himself goes on from his new shape's script.
void change_member(int row) {
    ActorScript& script = btl_actor(row).script;
    btl_party_actor_setup(row);
    if (row == btl_attacker_row && script.index >= FIRST_CASTING_SCRIPT && script.index <= LAST_CASTING_SCRIPT) {
        script.finished = false;
        script.index = SCRIPT_AFTER_CHANGE;
    }
    btl_run_script(row);
}

}  // namespace

void eff_actor_scale_start(int row, int step) { eff_task_add_essential(ActorScaling{row, step}, eff_second_pool); }

void eff_actor_small_update(int row) {
    ActorLook& look = btl_actor(row).look;
    const bool small = look.statuses & STATUS_SMALL;
    if (std::exchange(look.small, small) != small) eff_actor_scale_start(row, small ? -SMALL_STEP : SMALL_STEP);
}

void eff_actor_transform_update(int row) {
    BattleActor& actor = btl_actor(row);
    const bool frog = actor.look.statuses & STATUS_FROG;
    if (std::exchange(actor.look.frog, frog) == frog) return;
    if (frog) actor.script.index = SCRIPT_HURT;
    actor.requests.restart_script = true;
    if (row_is_enemy(row))
        change_enemy(row);
    else
        change_member(row);
}
