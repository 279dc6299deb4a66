// A skeleton with the animation that it plays and the place where it stands.
// Nothing advances a player by itself: its user sets `current_frame` and calls anm_draw_pose. What else it holds of
// range, loops, pause, timing and scale is never read.
#pragma once

#include "model/pose.h"
#include "platform/clock.h"

struct AnimPlayer {
    bool active = true;  // shown
    int first_frame = 0, end_frame = 0;
    int step = 1;
    bool loop_forever = true;
    int loops_left = 1, loop_count = 1;
    bool clamp_at_end = false;
    int current_frame = 0;
    bool paused = false;

    bool time_driven = true;
    int frames_per_second = 1;
    Ticks tick_period = 0, next_tick = 0;

    float scale = 1;
    Animation* animation = nullptr;  // its owner keeps it alive
    int animation_index = 0;
    AnimTransform transform;
    std::unique_ptr<Skeleton> skeleton;
};

std::unique_ptr<AnimPlayer> plyp_anim_player_create(int frames_per_second, std::unique_ptr<Skeleton> skeleton);
// All of its frames, for ever. The current frame stays.
void plyp_anim_player_set_animation(Animation& animation, AnimPlayer& player);
void plyp_anim_player_set_scale(float scale, AnimPlayer& player);
