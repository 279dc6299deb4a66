#include "battle/script/moves.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/tasks.h"
#include "battle/show/show.h"

namespace {

constexpr int SHORT_HOPS = 4, SHORT_HOP_FRAMES = 5, LONG_HOP_FRAMES = 8;
constexpr std::array<std::array<int, LONG_HOP_FRAMES>, 8> BAS_HOP_ARCS = {{
    {-50, -100, 0, 100, 50},
    {-100, -200, 0, 200, 100},
    {-200, -300, 0, 300, 200},
    {-300, -500, 0, 500, 300},
    {-50, -50, -50, -25, 25, 50, 50, 50},
    {-100, -100, -100, -50, 50, 100, 100, 100},
    {-150, -150, -150, -75, 75, 150, 150, 150},
    {-200, -200, -200, -100, 100, 200, 200, 200},
}};

int scaled(int length, int scale) { return int(int64_t{length} * scale >> 12); }

void shift(int row, const PsxVector& step) {
    PsxSVector& position = btl_actor(row).position;
    position = psx_short(position.x + step.x, position.y + step.y, position.z + step.z);
}

// Somebody to walk up to: one actor, or the average of several.
struct Goal {
    PsxSVector position = {};
    int facing = 0, size = 0, scale = 0;
};

PsxSVector point_before(int row, const Goal& goal, int distance) {
    const int angle = bas_approach_angle(goal.facing);
    const int reach = scaled(distance, btl_actor(row).scale) + scaled(goal.size, goal.scale);
    return psx_short(goal.position.x - scaled(psx_sin(angle), reach), 0,
                     goal.position.z + scaled(psx_cos(angle), reach));
}

Goal goal_at(const PsxSVector& destination) {
    const BattleActor& focus = btl_actor(btl_focus_row);
    if (!btl_multi_target) return {destination, focus.direction, focus.size, focus.scale};
    Goal sum = {destination};
    for (int row : RowsOf{btl_target_mask}) {
        sum.facing += btl_actors[row].home_facing;
        sum.size += btl_actors[row].size;
        sum.scale += btl_actors[row].scale;
    }
    const int count = std::popcount(btl_target_mask);
    return {destination, bas_share(sum.facing, count), bas_share(sum.size, count), bas_share(sum.scale, count)};
}

// What all approaches have in common: their way over the ground.
struct Course {
    int row = 0, focus = btl_focus_row, frames = 1;
    PsxVector step = {};

    explicit Course(const Approach& approach) : row(approach.row), frames(std::max(approach.frames, 1)) {
        if (row == focus) return;
        const PsxSVector from = btl_actor(row).position;
        const PsxSVector to = point_before(row, goal_at(approach.destination), approach.distance);
        step = {(to.x - from.x) / frames, 0, (to.z - from.z) / frames};
    }
    void advance(int y_step) const { shift(row, {step.x, y_step, step.z}); }
    int height() const { return btl_actor(row).position.y; }
    int focus_scale() const { return btl_actor(focus).scale; }
};

struct Walk {
    Course course;
    int delay = btl_show.scripts.move_delay;
    int y_step = 0;

    bool run(int frame) {
        // Only an enemy climbs or dives to the height of its victim.
        if (frame == 0 && row_is_enemy(course.row) && !btl_multi_target) {
            const int goal = scaled(btl_actor(course.focus).position.y, course.focus_scale());
            y_step = (goal - scaled(course.height(), btl_actor(course.row).scale)) / course.frames;
        }
        if (frame < delay) return true;
        btl_show.scripts.move_delay = 0;
        if (frame == delay + course.frames) return false;
        course.advance(y_step);
        return true;
    }
};

struct Hop {
    Course course;
    int arc = 0;

    bool run(int frame) {
        if (frame < course.frames) course.advance(BAS_HOP_ARCS[arc][frame]);
        return frame < course.frames;
    }
};

// Both of these rest for a frame at their start and at their top.
struct Leap {
    Course course;
    int rise_a_frame = 0, rise_frames = 0, landing_height = 0;
    int fall_step = 0;

    bool run(int frame) {
        const int top = rise_frames + 1;
        if (frame > top + course.frames) return false;
        if (frame > top)
            course.advance(-fall_step);
        else if (frame == top)
            fall_step = scaled(course.height() - landing_height, course.focus_scale()) / course.frames;
        else if (frame > 0)
            shift(course.row, {0, rise_a_frame, 0});
        return true;
    }
};

struct Jump {
    Course course;
    int peak_height = 0, fall_frames = 1, landing_height = 0;
    int y_step = 0;

    bool run(int frame) {
        const int top = course.frames + 1;
        if (frame > top + fall_frames) return false;
        if (frame == 0)
            y_step = (peak_height - course.height()) / course.frames;
        else if (frame < top)
            course.advance(y_step);
        else if (frame == top)
            y_step = scaled(peak_height - landing_height, course.focus_scale()) / fall_frames;
        else
            shift(course.row, {0, -y_step, 0});
        return true;
    }
};

struct Slide {
    int row = 0, frames = 0, delay = 0;
    PsxVector step = {};
    int turn = 0;

    bool run(int frame) {
        if (frame == delay + frames) return false;
        if (frame < delay) return true;
        shift(row, step);
        btl_actor(row).rotation.y += turn;
        return true;
    }
};

template <class Move>
void start(const Move& move) {
    eff_task_add_essential(move, eff_small_pool);
}

}  // namespace

PsxSVector bas_point_before(int row, int other, int facing, int distance) {
    const BattleActor& actor = btl_actor(other);
    return point_before(row, {actor.position, facing, actor.size, actor.scale}, distance);
}

void bas_walk_start(const Approach& approach) { start(Walk{Course(approach)}); }

void bas_hop_start(Approach approach, int arc) {
    if (arc >= std::ssize(BAS_HOP_ARCS)) arc = 0;
    approach.frames = arc < SHORT_HOPS ? SHORT_HOP_FRAMES : LONG_HOP_FRAMES;
    start(Hop{Course(approach), arc});
}

void bas_leap_start(const Approach& approach, int rise_a_frame, int rise_frames, int landing_height) {
    start(Leap{Course(approach), rise_a_frame, std::max(rise_frames, 0), landing_height});
}

void bas_jump_start(const Approach& approach, int peak_height, int fall_frames, int landing_height) {
    start(Jump{Course(approach), peak_height, std::max(fall_frames, 1), landing_height});
}

void bas_move_home_start(int row, int frames, int delay) {
    Slide slide = {row, std::max(frames, 1), delay};
    const PsxSVector from = btl_actor(row).position, to = btl_actor(row).home;
    if (row != btl_focus_row)
        slide.step = {(to.x - from.x) / slide.frames, (to.y - from.y) / slide.frames, (to.z - from.z) / slide.frames};
    start(slide);
}

void bas_slide_start(int row, const PsxVector& step, int frames) {
    start(Slide{.row = row, .frames = frames, .step = step});
}

void bas_turn_start(int row, int step, int frames) { start(Slide{.row = row, .frames = frames, .turn = step}); }
