// From a body (bodies.h) to a summoned creature that acts in time with its show.
//
//     Figure figure = giant_figure({.height = 1900, .skin = rgb(0xB0D8F8)});
//     add_mark(figure, "palm", "r_forearm", {-420, -1000, 0});
//     number_parts(figure, {{"palm", 47}});
//     const Act act = {{40, {}}, {150, raised}, {170, thrown}};
//     folder.creature("FROST", performing(figure, 39, 200, [&](int frame) { return pose_at(act, frame); }));
#pragma once

#include "sample/content/battle/beasts.h"

namespace sample {

Limb& limb_of(Figure& figure, const std::string& name);
// A fresh group of that limb, for ornaments. It holds until the figure is next changed.
MeshGroup& shape_on(Figure& figure, const std::string& limb);

// Sets another figure, such as a rider, on a limb. It is moved by `shift`, and its limbs' names get the prefix.
void graft(Figure& figure, const std::string& parent, Figure other, const std::string& prefix, Point3 shift);

// Gives limbs the numbers by which a program knows their joints, with spare bones where there are too few. A mark
// (add_mark) has the figure's own axes; any other limb runs along its -z.
void number_parts(Figure& figure, const std::map<std::string, int>& numbers);

Pose operator+(Pose first, const Pose& second);  // all angles and shifts add up
// For both sides, as turn_pair: paired({{"wing", {0, 0, -40}}})
Pose paired(const std::map<std::string, Point3>& left_turns);

// Poses by the director's frame, eased from each to the next. Before and after them it stands still.
using Act = std::vector<KeyPosture<Pose>>;
Pose pose_at(const Act& act, int frame);
float swing(int frame, float period, float lag = 0);  // from -1 to 1; `lag` in periods

// Lit and animated. `entrance` is the frame in which the director asks for it; it keeps the pose of frame `last`.
BattleModel performing(Figure figure, int entrance, int last, const std::function<Pose(int frame)>& pose);

}  // namespace sample
