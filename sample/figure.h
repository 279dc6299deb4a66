// Jointed figures. A figure is modelled as it stands at rest, all in one space: x right, y down, looking along -z.
// The bones' own spaces, and the angles that the files want, are worked out here.
#pragma once

#include <functional>
#include <map>
#include <string>

#include "sample/formats/battle_model.h"
#include "sample/picture.h"
#include "sample/space.h"

namespace sample {

constexpr uint32_t vertex_colour(Colour colour) { return 0xFF000000 | colour.r << 16 | colour.g << 8 | colour.b; }

// A level ellipse. One without radii is a point, and closes a shape.
struct Ring {
    Point3 centre;
    float radius_x = 0, radius_z = 0;
};

// Smooth shapes. The rings go from top to bottom.
void add_tube(MeshGroup& group, const std::vector<Ring>& rings, int sides, Colour colour);
void add_ball(MeshGroup& group, Point3 centre, Point3 radii, int sides, Colour colour);
void add_cone(MeshGroup& group, Point3 base, Point3 tip, float radius, Colour colour);

// Round about any line. `along` runs from 0 at `from` to 1 at `to`; a rod has blunt ends.
struct Girth {
    float along, radius;
};
void add_spindle(MeshGroup& group, Point3 from, Point3 to, const std::vector<Girth>& girths, int sides, Colour colour);
void add_rod(MeshGroup& group, Point3 from, Point3 to, float from_radius, float to_radius, Colour colour,
             int sides = 6);

// Flat shapes. A plate is sharp at its outline and stands out by `bulge` on either side of its middle.
void add_facet(MeshGroup& group, std::array<Point3, 3> corners, Point3 outward, Colour colour);
void add_plate(MeshGroup& group, const std::vector<Point3>& outline, Point3 bulge, Colour colour);

// Turns all that was added from vertex `first` on about the origin, and moves it.
void place_from(MeshGroup& group, size_t first, const Turn& turn, Point3 shift);

// A face that shows a whole texture, upright and `height` high, between two points of its upper edge.
MeshGroup decal(Point3 top_left, Point3 top_right, float height, int texture);

// A limb runs from its parent's tip, or from the figure's root, to its own tip.
// One without length only marks a place, and its -z is the figure's.
struct Limb {
    std::string name;    // short: the names of its files must fit an archive's 15 letters
    std::string parent;  // an earlier limb, or "root"
    Point3 tip;
    std::vector<MeshGroup> groups = {};
    std::vector<std::string> textures = {};
};

struct Figure {
    Point3 root;
    std::vector<Limb> limbs;
};

const Limb& limb_named(const std::string& name, const Figure& figure);  // or it throws

// Degrees about x, y and z by which limbs turn at their joints, taking their children along.
// A positive x swings a hanging limb back, and leans an upright one forward.
struct Pose {
    std::map<std::string, Point3> turns = {};
    float lift = 0;
    Point3 shift = {};  // of the root, which takes the whole figure along
    Point3 tilt = {};
};

// Where a pose takes a limb, and how far it is turned from its rest, all in the figure's space.
struct Placed {
    Point3 joint, tip;
    Turn turn;
};
Placed limb_placed(const Figure& figure, const Pose& pose, const std::string& name);

// Posing by the outcome, once the limbs further up are posed. Reaching bends a limb and its parent until the tip is as
// near to the goal as it gets; the joint between them points towards `bend`.
void turn_limb_to(const Figure& figure, Pose& pose, const std::string& name, const Turn& turn);
void reach_for(const Figure& figure, Pose& pose, const std::string& name, Point3 goal, Point3 bend);

Keyframe figure_keyframe(const Figure& figure, const Pose& pose);
std::vector<BattleBone> figure_bones(const Figure& figure);

// "<name>.hrc", and a description and a mesh for each limb that has a shape.
std::vector<ArchiveMember> figure_files(const std::string& name, const Figure& figure);

// One cycle; `pose` is asked for phases from 0 up to 2 pi.
Bytes figure_animation(const Figure& figure, int frames, const std::function<Pose(float phase)>& pose);

}  // namespace sample
