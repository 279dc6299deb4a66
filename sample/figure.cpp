#include "sample/figure.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "sample/formats/animation.h"
#include "sample/formats/hierarchy.h"
#include "sample/formats/rsd.h"

namespace sample {
namespace {

constexpr float PI = std::numbers::pi_v<float>, DEGREE = PI / 180;

Point3 operator+(Point3 a, Point3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
Point3 operator-(Point3 a, Point3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
Point3 operator*(Point3 a, float factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
Point3 cross(Point3 a, Point3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
float length(Point3 a) { return std::hypot(a.x, a.y, a.z); }
Point3 unit(Point3 a) { return a * (1 / length(a)); }

// A rotation, as the places to which it takes the three axes.
struct Turn {
    Point3 x = {1, 0, 0}, y = {0, 1, 0}, z = {0, 0, 1};
};

Point3 operator*(Point3 point, const Turn& turn) { return turn.x * point.x + turn.y * point.y + turn.z * point.z; }
Turn operator*(const Turn& first, const Turn& then) { return {first.x * then, first.y * then, first.z * then}; }
Turn inverse(const Turn& t) { return {{t.x.x, t.y.x, t.z.x}, {t.x.y, t.y.y, t.z.y}, {t.x.z, t.y.z, t.z.z}}; }

// About z, then x, then y: the order that the animations are written in.
Turn turn_by(Point3 degrees) {
    Point3 angle = degrees * DEGREE;
    Point3 c = {std::cos(angle.x), std::cos(angle.y), std::cos(angle.z)};
    Point3 s = {std::sin(angle.x), std::sin(angle.y), std::sin(angle.z)};
    return Turn{.x = {c.z, s.z, 0}, .y = {-s.z, c.z, 0}} * Turn{.y = {0, c.x, s.x}, .z = {0, -s.x, c.x}} *
           Turn{.x = {c.y, 0, -s.y}, .z = {s.y, 0, c.y}};
}

Point3 angles_of(const Turn& turn) {
    float level = std::hypot(turn.z.x, turn.z.z);
    float about_x = std::atan2(-turn.z.y, level);
    // Straight up or down, the other two turn about the same line.
    if (level < 1e-4f) return Point3{about_x, std::atan2(-turn.x.z, turn.x.x), 0} * (1 / DEGREE);
    return Point3{about_x, std::atan2(turn.z.x, turn.z.z), std::atan2(turn.x.y, turn.y.y)} * (1 / DEGREE);
}

// Takes -z to `direction`.
Turn aimed_along(Point3 direction) {
    Point3 z = unit(direction) * -1;
    Point3 x = std::abs(z.y) > 0.9f ? unit(cross(z, {0, 0, 1})) : unit(cross({0, 1, 0}, z));
    return {x, cross(z, x), z};
}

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

Keyframe keyframe_of(const Pose& pose, const Figure& figure) {
    Keyframe frame = {.root_translation = {figure.root.x, pose.lift - figure.root.y, figure.root.z}};
    for (const Limb& limb : figure.limbs) {
        Turn turn = joint_of(limb, figure).turn;
        if (pose.turns.contains(limb.name)) turn = turn * turn_by(pose.turns.at(limb.name));
        if (const Limb* parent = parent_of(limb, figure)) turn = turn * inverse(joint_of(*parent, figure).turn);
        frame.bone_rotations.push_back(angles_of(turn));
    }
    return frame;
}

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
    const uint32_t packed = 0xFF000000 | colour.r << 16 | colour.g << 8 | colour.b;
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

void add_cone(MeshGroup& group, Point3 base, Point3 tip, float radius, Colour colour) {
    const size_t first = group.vertices.size();
    add_tube(group, {{{0, -length(tip - base), 0}}, {{}, radius, radius}}, 4, colour);
    const Turn turn = turn_by({90, 0, 0}) * aimed_along(tip - base);
    for (MeshVertex& vertex : std::span(group.vertices).subspan(first)) {
        vertex.position = vertex.position * turn + base;
        vertex.normal = vertex.normal * turn;
    }
}

MeshGroup decal(Point3 top_left, Point3 top_right, float height, int texture) {
    const Point3 down = {0, height, 0};
    MeshGroup group = {.texture = texture};
    add_face(group, {top_left, top_left + down, top_right, top_right + down}, 0xFFFFFFFF);
    return group;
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
        keyframes.push_back(keyframe_of(pose(2 * PI * frame / frames), figure));
    return encode_animation(keyframes);
}

}  // namespace sample
