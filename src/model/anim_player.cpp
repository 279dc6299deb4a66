/*
 * Sets up animation players and changes what they play and how large; the player owns its skeleton
 * but only points to its animation.
 */
#include "model/anim_player.h"

std::unique_ptr<AnimPlayer> plyp_anim_player_create(int frames_per_second, std::unique_ptr<Skeleton> skeleton) {
    auto player = std::make_unique<AnimPlayer>();
    // At least 1, since the tick period is divided by it.
    player->frames_per_second = std::max(frames_per_second, 1);
    player->tick_period = TICKS_PER_SECOND / player->frames_per_second;
    player->next_tick = clock_ticks() + player->tick_period;
    player->skeleton = std::move(skeleton);
    return player;
}

void plyp_anim_player_set_animation(Animation& animation, AnimPlayer& player) {
    player.animation = &animation;
    player.first_frame = 0;
    player.end_frame = animation.frame_count();
    player.loop_forever = true;
    player.loops_left = player.loop_count = 1;
}

void plyp_anim_player_set_scale(float scale, AnimPlayer& player) {
    AnimTransform& transform = player.transform;
    transform.scale = scale;
    // The flag is set only for a scale other than 1; the remaining flags are kept.
    transform.flags = scale == 1 ? transform.flags & ~TRANSFORM_SCALED : transform.flags | TRANSFORM_SCALED;
}
