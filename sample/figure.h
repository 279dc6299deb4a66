// Jointed figures. A figure is modelled as it stands at rest, all in one space: x right, y down, looking along -z.
// The bones' own spaces, and the angles that the files want, are worked out here.
#pragma once

#include <functional>
#include <map>
#include <string>

#include "sample/formats/lgp.h"
#include "sample/formats/polygons.h"
#include "sample/picture.h"

namespace sample {

// A level ellipse. One without radii is a point, and closes a shape.
struct Ring {
    Point3 centre;
    float radius_x = 0, radius_z = 0;
};

// Smooth shapes. The rings go from top to bottom.
void add_tube(MeshGroup& group, const std::vector<Ring>& rings, int sides, Colour colour);
void add_ball(MeshGroup& group, Point3 centre, Point3 radii, int sides, Colour colour);
void add_cone(MeshGroup& group, Point3 base, Point3 tip, float radius, Colour colour);

// A face that shows a whole texture, upright and `height` high, between two points of its upper edge.
MeshGroup decal(Point3 top_left, Point3 top_right, float height, int texture);

// A limb runs from its parent's tip, or from the figure's root, to its own tip.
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

// Degrees about x, y and z by which limbs turn at their joints, taking their children along.
// A positive x swings a hanging limb back, and leans an upright one forward.
struct Pose {
    std::map<std::string, Point3> turns = {};
    float lift = 0;
};

// "<name>.hrc", and a description and a mesh for each limb that has a shape.
std::vector<ArchiveMember> figure_files(const std::string& name, const Figure& figure);

// One cycle; `pose` is asked for phases from 0 up to 2 pi.
Bytes figure_animation(const Figure& figure, int frames, const std::function<Pose(float phase)>& pose);

}  // namespace sample
