#include "sample/content/battle/stance.h"

#include "sample/battle_figure.h"

namespace sample {
namespace {

void place_leg(const Figure& figure, Pose& pose, const std::string& side, float sign, Point3 ankle) {
    reach_for(figure, pose, side + "shin", ankle, {0.2f * sign, -0.1f, -1});
    const float toe_down = std::min(0.4f * (-ankle.y - ANKLE_HEIGHT), 60.0f);
    turn_limb_to(figure, pose, side + "foot", turn_by({toe_down, -12 * sign, 0}));
}

void place_arms(const Figure& figure, Pose& pose, const Stance& stance) {
    const Turn aim = turn_by(stance.aim);
    reach_for(figure, pose, "r_forearm", stance.hand + stance.sink, {-0.7f, 0.5f, 0.5f});
    turn_limb_to(figure, pose, GRIP, aim);
    const Point3 on_weapon = limb_placed(figure, pose, GRIP).joint + Point3{0, 0, -stance.spacing} * aim;
    reach_for(figure, pose, "l_forearm", between(stance.free_hand + stance.sink, on_weapon, stance.hold),
              {0.7f, 0.6f, 0.4f});
}

}  // namespace

Stance between(const Stance& from, const Stance& to, float share) {
    Stance stance;
    for (Point3 Stance::*field :
         {&Stance::sink, &Stance::hips, &Stance::chest, &Stance::head, &Stance::hand, &Stance::aim, &Stance::free_hand,
          &Stance::left_foot, &Stance::right_foot, &Stance::spin, &Stance::travel})
        stance.*field = between(from.*field, to.*field, share);
    for (float Stance::*field : {&Stance::hold, &Stance::spacing, &Stance::wind})
        stance.*field = between(from.*field, to.*field, share);
    return stance;
}

Pose pose_of(const Stance& stance, const Figure& figure) {
    Pose pose = {.turns = {{"belly", stance.chest * 0.5f},
                           {"chest", stance.chest * 0.5f},
                           {"scarf", {stance.wind, 0, 0}},
                           {"hair", {stance.wind / 4, 0, 0}}},
                 .shift = stance.sink,
                 .tilt = stance.hips};
    turn_limb_to(figure, pose, "head", turn_by(stance.head));
    place_arms(figure, pose, stance);
    place_leg(figure, pose, "l_", 1, stance.left_foot);
    place_leg(figure, pose, "r_", -1, stance.right_foot);

    const Turn spin = turn_by(stance.spin);
    pose.tilt = angles_of(turn_by(stance.hips) * spin);
    pose.shift = (figure.root + stance.sink) * spin + stance.travel - figure.root;
    return pose;
}

std::vector<Pose> poses_of(const std::vector<Stance>& stances, const Figure& figure) {
    std::vector<Pose> poses;
    for (const Stance& stance : stances) poses.push_back(pose_of(stance, figure));
    return poses;
}

}  // namespace sample
