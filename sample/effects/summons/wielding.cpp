#include "sample/effects/summons/wielding.h"

namespace sample {

Point3 add_grip(Figure& figure) {
    const Point3 hand = limb_of(figure, "r_forearm").tip;
    figure.limbs.push_back({"grip", "r_forearm", hand});
    return hand;
}

void add_sword(MeshGroup& group, Point3 hand, Point3 way, float length, Colour steel, Colour trim) {
    const Point3 edge = cross(way, {1, 0, 0}) * (0.05f * length), guard = hand + way * (0.07f * length);
    const Point3 shoulder = hand + way * (0.86f * length);
    add_plate(group, {guard - edge, shoulder - edge, hand + way * length, shoulder + edge, guard + edge},
              {0.022f * length, 0, 0}, steel);
    add_rod(group, guard - edge * 2.6f, guard + edge * 2.6f, 0.02f * length, 0.02f * length, trim, 4);
    add_rod(group, hand - way * (0.09f * length), guard, 0.02f * length, 0.015f * length, trim, 4);
}

Pose wielding(const Figure& figure, Point3 own_way, const std::vector<Swing>& swings, int frame,
              const std::string& prefix) {
    const auto next = std::min(std::ranges::upper_bound(swings, frame, {}, &Swing::frame), swings.end() - 1);
    const Swing &to = *next, &from = next == swings.begin() ? to : next[-1];
    const float gone = std::clamp(float(frame - from.frame) / float(std::max(to.frame - from.frame, 1)), 0.0f, 1.0f);
    const float share = between(gone, gone * gone * (3 - 2 * gone), 0.6f);

    Pose pose = between(from.body, to.body, share);
    const Placed arm = limb_placed(figure, pose, prefix + "r_arm");
    const Point3 hand = between(from.hand, to.hand, share) * (2 * length(arm.tip - arm.joint));
    reach_for(figure, pose, prefix + "r_forearm", arm.joint + hand, {-0.7f, 0.6f, 0.5f});
    turn_limb_to(figure, pose, prefix + "grip", turn_between(own_way, between(unit(from.way), unit(to.way), share)));
    return pose;
}

}  // namespace sample
