// What a figure needs for the battle, where a person is 1,000 high, there are no lights, and a second has 15 frames.
//
//     Figure figure = scaled(small_figure(), 40);
//     bake_light(figure);
//     BattleModel model = {.bones = figure_bones(figure), .animations = {cycle_clip(figure, 20, breathing)}};
#pragma once

#include <algorithm>

#include "sample/figure.h"

namespace sample {

MeshGroup scaled(MeshGroup group, float factor, Point3 shift = {});
Figure scaled(Figure figure, float factor);

// Ways to the sun. It stands on the side from which the camera mostly looks, and enemies are turned about.
constexpr Point3 SUN_ON_PARTY = {0.55f, -0.77f, -0.32f}, SUN_ON_ENEMIES = {-0.5f, -0.72f, -0.48f};

// Takes the normals away, so that baking leaves the colours as they are.
MeshGroup glowing(MeshGroup group);

// Puts sun and sky into the vertex colours, and joins a mesh's plain groups, as far as every driver can draw them.
void bake_light(std::vector<MeshGroup>& groups, Point3 sun);
void bake_light(Figure& figure, Point3 sun = SUN_ON_ENEMIES);

// Round the circle of colours; greys stay.
Colour hue_turned(Colour colour, float degrees);
void turn_hue(BattleModel& model, float degrees);

// A ball with flat faces and dents that `seed` chooses. The faces that look up get the colour `top`.
void add_rock(MeshGroup& group, Point3 centre, Point3 radii, int seed, Colour colour, Colour top);

// Two limbs without shape, so that the joint of the one called `name` lies at `place` and goes along with `parent`.
void add_mark(Figure& figure, const std::string& name, const std::string& parent, Point3 place);

// The number by which scripts and effects know a limb's joint.
int part_number(const Figure& figure, const std::string& name);

// One for each frame, with phases from 0 up to 2 pi.
auto cycle_of(int frames, const auto& posture) {
    std::vector<decltype(posture(0.0f))> postures;
    for (int frame = 0; frame < frames; frame++)
        postures.push_back(posture(360 * DEGREE * float(frame) / float(frames)));
    return postures;
}
Keyframes cycle_clip(const Figure& figure, int frames, const std::function<Pose(float phase)>& pose);

// The frame of a weapon's animation in which it is held at a limb's joint, and turned as that limb is.
Keyframe held_keyframe(const Figure& figure, const Pose& pose, const std::string& grip);

constexpr float between(float from, float to, float share) { return from + (to - from) * share; }
constexpr Point3 between(Point3 from, Point3 to, float share) { return from + (to - from) * share; }
Pose between(const Pose& from, const Pose& to, float share);

template <class Posture>
struct KeyPosture {
    int frame;
    Posture posture;
};

// Frames 1 to that of the last key, eased from key to key. The first key, at 0, is where the animation before ended.
template <class Posture>
std::vector<Posture> through_keys(const std::vector<KeyPosture<Posture>>& keys) {
    std::vector<Posture> frames;
    for (size_t i = 1; i < keys.size(); i++) {
        const int count = keys[i].frame - keys[i - 1].frame;
        for (int step = 1; step <= count; step++) {
            const float share = float(step) / float(count);
            frames.push_back(between(keys[i - 1].posture, keys[i].posture, ease(share)));
        }
    }
    return frames;
}

}  // namespace sample
