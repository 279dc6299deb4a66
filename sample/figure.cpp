#include "sample/figure.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "sample/formats/hierarchy.h"
#include "sample/formats/rsd.h"
#include "sample/numbers.h"

namespace sample {
namespace {

// Where a limb starts and how it lies, at rest.
struct Joint {
    Point3 place;
    Turn turn;
};

const Limb* parent_of(const Limb& limb, const Figure& figure) {
    auto parent = std::ranges::find(figure.limbs, limb.parent, &Limb::name);
    return parent == figure.limbs.end() ? nullptr : &*parent;
}

Joint joint_of(const Limb& limb, const Figure& figure) {
    const Limb* parent = parent_of(limb, figure);
    Point3 place = parent ? parent->tip : figure.root;
    return {place, aimed_along(limb.tip - place)};
}

Mesh mesh_in_joint(const Limb& limb, const Joint& joint) {
    Mesh mesh = {limb.groups};
    for (MeshGroup& group : mesh.groups) {
        for (MeshVertex& vertex : group.vertices) {
            vertex.position = (vertex.position - joint.place) * inverse(joint.turn);
            vertex.normal = vertex.normal * inverse(joint.turn);
        }
    }
    return mesh;
}

Point3 root_of(const Figure& figure, const Pose& pose) { return figure.root + pose.shift - Point3{0, pose.lift, 0}; }

// Its corners' normals collect those of the triangles around them.
void add_smooth_triangle(MeshGroup& group, uint16_t a, uint16_t b, uint16_t c) {
    if (a == b || b == c || c == a) return;
    auto& vertices = group.vertices;
    Point3 normal = cross(vertices[c].position - vertices[a].position, vertices[b].position - vertices[a].position);
    for (uint16_t corner : {a, b, c}) vertices[corner].normal = vertices[corner].normal + normal;
    group.triangles.push_back({a, b, c});
}

}  // namespace

void add_tube(MeshGroup& group, const std::vector<Ring>& rings, int sides, Colour colour) {
    const size_t first = group.vertices.size();
    const uint32_t packed = vertex_colour(colour);
    std::vector<uint16_t> above;
    for (const Ring& ring : rings) {
        std::vector<uint16_t> corners;
        for (int side = 0; side < sides; side++) {
            float angle = 2 * PI * side / sides;
            Point3 offset = {std::sin(angle) * ring.radius_x, 0, -std::cos(angle) * ring.radius_z};
            if (side == 0 || ring.radius_x > 0)
                group.vertices.push_back({.position = ring.centre + offset, .colour = packed, .normal = {}});
            corners.push_back(uint16_t(group.vertices.size() - 1));
        }
        for (int left = 0; left < std::ssize(above); left++) {
            int right = (left + 1) % sides;
            add_smooth_triangle(group, above[left], above[right], corners[left]);
            add_smooth_triangle(group, corners[left], above[right], corners[right]);
        }
        above = corners;
    }
    for (MeshVertex& vertex : std::span(group.vertices).subspan(first)) vertex.normal = unit(vertex.normal);
}

void add_ball(MeshGroup& group, Point3 centre, Point3 radii, int sides, Colour colour) {
    const int bands = (sides + 1) / 2;
    std::vector<Ring> rings;
    for (int band = 0; band <= bands; band++) {
        float angle = PI * band / bands, girth = band % bands == 0 ? 0 : std::sin(angle);
        rings.push_back({centre - Point3{0, radii.y * std::cos(angle), 0}, radii.x * girth, radii.z * girth});
    }
    add_tube(group, rings, sides, colour);
}

void add_spindle(MeshGroup& group, Point3 from, Point3 to, const std::vector<Girth>& girths, int sides, Colour colour) {
    const size_t first = group.vertices.size();
    std::vector<Ring> rings;
    for (const Girth& girth : girths)
        rings.insert(rings.begin(), {{0, -girth.along * length(to - from), 0}, girth.radius, girth.radius});
    add_tube(group, rings, sides, colour);
    place_from(group, first, turn_by({90, 0, 0}) * aimed_along(to - from), from);
}

void add_cone(MeshGroup& group, Point3 base, Point3 tip, float radius, Colour colour) {
    add_spindle(group, base, tip, {{0, radius}, {1, 0}}, 4, colour);
}

void add_rod(MeshGroup& group, Point3 from, Point3 to, float from_radius, float to_radius, Colour colour, int sides) {
    const float cap = 0.6f / length(to - from);
    add_spindle(group, from, to, {{-cap * from_radius, 0}, {0, from_radius}, {1, to_radius}, {1 + cap * to_radius, 0}},
                sides, colour);
}

void add_facet(MeshGroup& group, std::array<Point3, 3> corners, Point3 outward, Colour colour) {
    Point3 normal = unit(cross(corners[2] - corners[0], corners[1] - corners[0]));
    if (dot(normal, outward) < 0) {
        std::swap(corners[1], corners[2]);
        normal = normal * -1;
    }
    const uint16_t first = uint16_t(group.vertices.size());
    for (Point3 corner : corners)
        group.vertices.push_back({.position = corner, .colour = vertex_colour(colour), .normal = normal});
    group.triangles.push_back({first, uint16_t(first + 1), uint16_t(first + 2)});
}

void add_plate(MeshGroup& group, const std::vector<Point3>& outline, Point3 bulge, Colour colour) {
    Point3 middle;
    for (Point3 corner : outline) middle = middle + corner * (1.0f / float(outline.size()));
    for (Point3 side : {bulge, bulge * -1})
        for (size_t i = 0; i < outline.size(); i++)
            add_facet(group, {middle + side, outline[i], outline[(i + 1) % outline.size()]}, side, colour);
}

void place_from(MeshGroup& group, size_t first, const Turn& turn, Point3 shift) {
    for (MeshVertex& vertex : std::span(group.vertices).subspan(first)) {
        vertex.position = vertex.position * turn + shift;
        vertex.normal = vertex.normal * turn;
    }
}

MeshGroup decal(Point3 top_left, Point3 top_right, float height, int texture) {
    const Point3 down = {0, height, 0};
    MeshGroup group = {.texture = texture};
    add_face(group, {top_left, top_left + down, top_right, top_right + down}, 0xFFFFFFFF);
    return group;
}

const Limb& limb_named(const std::string& name, const Figure& figure) {
    auto limb = std::ranges::find(figure.limbs, name, &Limb::name);
    if (limb == figure.limbs.end()) throw std::invalid_argument("the figure has no limb " + name);
    return *limb;
}

Placed limb_placed(const Figure& figure, const Pose& pose, const std::string& name) {
    if (name == "root") return {root_of(figure, pose), root_of(figure, pose), turn_by(pose.tilt)};
    const Limb& limb = limb_named(name, figure);
    const Limb* parent = parent_of(limb, figure);
    const Placed above = limb_placed(figure, pose, limb.parent);
    const Turn turn = pose.turns.contains(name) ? turn_by(pose.turns.at(name)) * above.turn : above.turn;
    return {above.tip, above.tip + (limb.tip - (parent ? parent->tip : figure.root)) * turn, turn};
}

void turn_limb_to(const Figure& figure, Pose& pose, const std::string& name, const Turn& turn) {
    pose.turns[name] = angles_of(turn * inverse(limb_placed(figure, pose, limb_named(name, figure).parent).turn));
}

void reach_for(const Figure& figure, Pose& pose, const std::string& name, Point3 goal, Point3 bend) {
    const Limb &lower = limb_named(name, figure), &upper = limb_named(lower.parent, figure);
    const Point3 upper_at_rest = upper.tip - joint_of(upper, figure).place, lower_at_rest = lower.tip - upper.tip;
    const Point3 start = limb_placed(figure, pose, upper.parent).tip, way = unit(goal - start);

    // The two limbs and the way to the goal are the sides of a triangle.
    const float a = length(upper_at_rest), b = length(lower_at_rest);
    const float span = std::clamp(length(goal - start), std::abs(a - b) + 0.01f * a, 0.999f * (a + b));
    const float along = (a * a - b * b + span * span) / (2 * span);
    const Point3 to_middle = way * along + unit(bend - way * dot(bend, way)) * std::sqrt(a * a - along * along);

    const Turn upper_turn = turn_between(upper_at_rest, to_middle);
    turn_limb_to(figure, pose, upper.name, upper_turn);
    pose.turns[name] = angles_of(turn_between(lower_at_rest, (way * span - to_middle) * inverse(upper_turn)));
}

Keyframe figure_keyframe(const Figure& figure, const Pose& pose) {
    const Point3 root = root_of(figure, pose);
    Keyframe frame = {.root_rotation = pose.tilt, .root_translation = {root.x, -root.y, root.z}};
    for (const Limb& limb : figure.limbs) {
        Turn turn = joint_of(limb, figure).turn;
        if (pose.turns.contains(limb.name)) turn = turn * turn_by(pose.turns.at(limb.name));
        if (const Limb* parent = parent_of(limb, figure)) turn = turn * inverse(joint_of(*parent, figure).turn);
        frame.bone_rotations.push_back(angles_of(turn));
    }
    return frame;
}

std::vector<BattleBone> figure_bones(const Figure& figure) {
    std::vector<BattleBone> bones;
    for (const Limb& limb : figure.limbs) {
        const Limb* parent = parent_of(limb, figure);
        const Joint joint = joint_of(limb, figure);
        bones.push_back({parent ? int(parent - figure.limbs.data()) : -1, length(limb.tip - joint.place),
                         mesh_in_joint(limb, joint)});
    }
    return bones;
}

std::vector<ArchiveMember> figure_files(const std::string& name, const Figure& figure) {
    std::vector<ArchiveMember> files;
    std::vector<HierarchyBone> bones;
    for (const Limb& limb : figure.limbs) {
        const Joint joint = joint_of(limb, figure);
        bones.push_back({limb.name, limb.parent, length(limb.tip - joint.place)});
        if (limb.groups.empty()) continue;
        std::string model = name + "_" + limb.name;
        bones.back().models = {model};
        files.push_back({model + ".rsd", encode_rsd(model, limb.textures)});
        files.push_back({model + ".p", encode_polygons(mesh_in_joint(limb, joint))});
    }
    files.push_back({name + ".hrc", encode_hierarchy(name, bones)});
    return files;
}

Bytes figure_animation(const Figure& figure, int frames, const std::function<Pose(float phase)>& pose) {
    std::vector<Keyframe> keyframes;
    for (int frame = 0; frame < frames; frame++)
        keyframes.push_back(figure_keyframe(figure, pose(2 * PI * frame / frames)));
    return encode_animation(keyframes);
}

}  // namespace sample
