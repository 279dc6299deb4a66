/*
 * Draws what comes out of the crag: a pair of glints, and comets that fly out one after another
 * and circle. Both entry points start a short show and return, so the shows work on their own copy
 * of `base`. A shot is a task that keeps its place, goal and direction in the crag's space, and
 * goes through `base` just to set its comet in the field. The courses therefore hold wherever the
 * crag stands and whichever way it faces.
 */
#include "effects/limits/rising_relief/shots.h"

#include "effects/kit/kit.h"
#include "effects/limits/rising_relief/crag.h"
#include "effects/limits/shared/comet.h"

// These are positions in the list below, models and sprites in one count, so the two must change
// together.
enum { SMOKE, GLINT, SHOT };
EffectFiles rising_relief_files("LIMIT2/LB69", {sprites("SMOKE_X.TIM", "SMOKE_X.SPT"), glow_model("FLASH_1.RSD", 400),
                                                glow_model("LB69_2.RSD", 100)});

namespace rising_relief {
namespace {

EffectFiles& files = rising_relief_files;

// A shot makes for its first goal, and from there turns towards its aim. Turns are the most in a frame.
struct Course {
    int launch;
    Xyz start, first_goal, aim, direction;
    int first_turn, speed, later_turn;
};

constexpr Course COURSES[] = {
    {0, {0, -200, -2200}, {-400, -2000, 1800}, {100, 0, 1100}, {-800, -200, -2300}, 174, 500, 98},
    {1, {400, -220, -2200}, {1000, -2300, 2400}, {-120, 0, 1400}, {800, -220, -2400}, 184, 520, 104},
    {5, {-300, -210, -2400}, {-600, -1100, 3500}, {-300, 0, 1700}, {-1200, -180, -2600}, 160, 540, 92},
    {7, {100, -230, -2260}, {-1600, -2610, 2420}, {1800, 0, -3000}, {860, -350, -3200}, 228, 595, 138},
    {9, {0, -234, -2400}, {2000, -1750, 2100}, {800, 0, 1300}, {1500, -340, -4300}, 204, 550, 114},
};

// It steers in the crag's space.
class Shot {
public:
    Shot(const Course& course, const PsxMatrix& base)
        : course_(course), base_(base), at_(course.start), goal_(course.first_goal), direction_(course.direction) {
        comet_.move_to(eff_transform(base_, at_));
    }

    bool run(int frame) {
        constexpr int REACH = 1200;
        const bool arrives = !arrived_ && eff_length(goal_ - at_) <= REACH;
        steer();
        // The new goal lies 1200 from here towards the aim, level with the shot, and then climbs 5
        // a frame. With 4096 to the circle, a speed of 500 and turns of 98 give a radius of about
        // 3300, so it wheels in wide arcs.
        if (arrives) goal_ = at_ + eff_with_length((course_.aim - at_).on_floor(), REACH);
        arrived_ |= arrives;
        if (arrived_) goal_.y -= 5;

        comet_.move_to(eff_transform(base_, at_));
        comet_.draw(Fade{fading_out(43, 12)(frame)}, Ramp{{43, 64}, {55, 4}}(frame));
        return frame < 55;
    }

private:
    void steer() {
        Xyz axis;
        direction_ = eff_with_length(direction_);
        const int angle = eff_vector_angle_axis(direction_, eff_with_length(goal_ - at_), axis);
        const int most = arrived_ ? course_.later_turn : course_.first_turn;
        // Without an axis there is nothing to turn about, and it flies straight on.
        if (axis != Xyz{}) direction_ = eff_rotate(eff_matrix_axis_angle(std::min(angle, most), axis), direction_);
        at_ += direction_.scaled(course_.speed);
    }

    Course course_;
    PsxMatrix base_;
    Xyz at_, goal_, direction_;
    bool arrived_ = false;
    Comet comet_ = {files.model(SHOT), 7045, files.sprite(SMOKE), 8000};
};

}  // namespace

void glint_in_hollows(const PsxMatrix& base) {
    eff_show(13, [=](Frame frame) {
        // Both branches give 3657 * 4 = 14628 on frame 4, the peak. After that it halves each
        // frame: 7314, 3657 and so on.
        const int scale = frame <= 4 ? 3657 * frame : 14628 >> (frame - 4);
        for (int side : {-1, 1})
            eff_draw_model(
                {files.model(GLINT)},
                eff_point_matrix(eff_transform(base, {side * HOLLOW.x, HOLLOW.y, HOLLOW.z}), scale, -scale / 8));
    });
}

void launch_shots(const PsxMatrix& base) {
    eff_show(13, [=](Frame frame) {
        // The show lasts 13 frames, so a course with a launch above 12 would never start.
        for (const Course& course : COURSES)
            if (frame.at(course.launch)) eff_task_add(Shot(course, base));
    });
}

}  // namespace rising_relief
