#include "battle/script/animation_step.h"

#include "arena/actor.h"
#include "arena/files/model.h"
#include "battle/show/show.h"
#include "effects/dispatch.h"
#include "engine/log.h"

namespace {

constexpr int FIRST_LIMIT_ANIMATION = 44;

bool bas_is_extra_anim(int row, int number) {
    return row_is_member(row) && number >= FIRST_LIMIT_ANIMATION &&
           number < FIRST_LIMIT_ANIMATION + LIMIT_BODY_ANIMATIONS;
}

void log_missing(int number, const B3dModel& model) {
    const int count = int(model.animations.size());
    if (number >= count)
        eng_log("ANM ERROR: TOTAL ANIMATIONS %d CURRENT ANIMATION %d \n", count, number);
    else
        eng_log("ANM ERROR: ANIMATION == 0: TOTAL ANIMATIONS %d CURRENT ANIMATION %d \n", count, number);
}

// A summoner keeps his last frame for as long as his script waits for the summon's files.
bool holds_for_loader(int row) {
    bool& waiting = btl_show.scripts.waits_for_loader;
    if (!eff_preload_is_summon || !waiting || row != eff_preload_row) return false;
    if (!eff_loader_busy) eff_preload_is_summon = waiting = false;
    return eff_loader_busy;
}

}  // namespace

void btl_anim_step(int row, bool advance) {
    BattleActor& actor = btl_actor(row);
    ActorAnimation& shown = actor.animation;
    if (!actor.model) return;
    if (actor.model->skeleton) actor.bone_count = int(actor.model->skeleton->bones.size());
    shown.index = -1;
    if (shown.number < 0) return;

    shown.limit = bas_is_extra_anim(row, shown.number);
    const int index = shown.limit ? shown.number - FIRST_LIMIT_ANIMATION : shown.number;
    const Animation* animation = b3d_animation(shown.limit, index, actor.model);
    if (!animation) {
        if (!shown.limit) log_missing(index, *actor.model);
        actor.script.resume = true;
        return;
    }

    const int last_frame = animation->frame_count() - 1;
    shown.index = index;
    shown.frame = shown.next_frame;
    if (shown.limit)
        shown.next_frame++;
    else if (advance && holds_for_loader(row))
        shown.frame = shown.next_frame = last_frame;
    else if (advance)
        shown.next_frame++;

    actor.script.resume = shown.next_frame > last_frame;
    shown.next_frame = std::min(shown.next_frame, last_frame);
}
