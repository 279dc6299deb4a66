/*
 * Finds, adds and renumbers the limbs of a figure, and plays it through a function from frame to
 * pose to get a battle model. Limbs are grafted and marked first and numbered last, since
 * numbering reorders them. Poses are summed by limb name, and performing samples them once per
 * frame.
 */
#include "sample/effects/summons/creature.h"

#include <stdexcept>

namespace sample {
namespace {

constexpr int LONGEST_ANIMATION = 120;  // an actor counts the frames that it has played in a byte

}  // namespace

// Part numbers start at 1, the list at 0.
Limb& limb_of(Figure& figure, const std::string& name) { return figure.limbs[part_number(figure, name) - 1]; }

MeshGroup& shape_on(Figure& figure, const std::string& limb) { return limb_of(figure, limb).groups.emplace_back(); }

void graft(Figure& figure, const std::string& parent, Figure other, const std::string& prefix, Point3 shift) {
    // This shapeless limb stands in for the other figure's root, so that limbs whose parent is
    // "root" find it under the prefixed name.
    figure.limbs.push_back({prefix + "root", parent, other.root + shift});
    for (Limb& limb : other.limbs) {
        for (MeshGroup& group : limb.groups) group = scaled(std::move(group), 1, shift);
        figure.limbs.push_back({prefix + limb.name, prefix + limb.parent, limb.tip + shift, std::move(limb.groups)});
    }
}

void number_parts(Figure& figure, const std::map<std::string, int>& numbers) {
    size_t count = figure.limbs.size();
    // The highest number sets the least size: 20 limbs with one numbered 47 give 47 bones, 27 of
    // them spare.
    for (const auto& [name, number] : numbers) count = std::max(count, size_t(number));
    if (count > MOST_BONES) throw std::length_error("a creature has " + std::to_string(count) + " bones");

    std::vector<Limb> ordered(count);
    // Copied before the erasure, as limb_of searches figure.limbs. Each number must be used once;
    // 0 makes at() throw.
    for (const auto& [name, number] : numbers) ordered.at(number - 1) = limb_of(figure, name);
    std::erase_if(figure.limbs, [&](const Limb& limb) { return numbers.contains(limb.name); });
    for (size_t next = 0; Limb & place : ordered) {
        if (!place.name.empty()) continue;
        place =
            next < figure.limbs.size() ? figure.limbs[next] : Limb{"spare" + std::to_string(next), "root", figure.root};
        next++;
    }
    figure.limbs = std::move(ordered);
}

Pose operator+(Pose first, const Pose& second) {
    for (const auto& [name, turn] : second.turns) first.turns[name] = first.turns[name] + turn;
    return {first.turns, first.lift + second.lift, first.shift + second.shift, first.tilt + second.tilt};
}

Pose paired(const std::map<std::string, Point3>& left_turns) {
    Pose pose;
    for (const auto& [name, turn] : left_turns) turn_pair(pose, name, turn);
    return pose;
}

Pose pose_at(const Act& act, int frame) {
    // The act must be sorted and not empty. Between keys 150 and 170, frame 155 has a share of
    // 0.25, eased to about 0.16.
    const auto next = std::ranges::upper_bound(act, frame, {}, &KeyPosture<Pose>::frame);
    if (next == act.begin()) return next->posture;
    const KeyPosture<Pose>& last = next[-1];
    if (next == act.end()) return last.posture;
    const float share = float(frame - last.frame) / float(next->frame - last.frame);
    return between(last.posture, next->posture, share * share * (3 - 2 * share));
}

float swing(int frame, float period, float lag) { return std::sin((float(frame) / period - lag) * 360 * DEGREE); }

BattleModel performing(Figure figure, int entrance, int last, const std::function<Pose(int frame)>& pose) {
    bake_light(figure);
    BattleModel model = {.bones = figure_bones(figure)};
    for (int frame = entrance + 1; frame <= last; frame++) {
        if ((frame - entrance - 1) % LONGEST_ANIMATION == 0) model.animations.emplace_back();
        model.animations.back().push_back(figure_keyframe(figure, pose(frame)));
    }
    // The held pose is an animation of one frame. It needs `last` to be greater than `entrance`,
    // or there is no frame to repeat.
    model.animations.push_back({model.animations.back().back()});
    return model;
}

}  // namespace sample
