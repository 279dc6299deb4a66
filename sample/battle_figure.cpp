/*
 * Tools for building the sample's battle models: they scale and light meshes, turn hues, shape
 * rocks and make keyframes from poses. Functions that take a group or figure by value return a
 * changed copy, while those that take a reference write in place. Baking multiplies light into the
 * vertex colours, so it belongs once to each mesh. Groups that should keep their colours go
 * through glowing first, which empties their normals and so makes the baking pass over them.
 */
#include "sample/battle_figure.h"

#include <stdexcept>

#include "sample/shading.h"

namespace sample {
namespace {

constexpr size_t MOST_GROUP_VERTICES = 2048;  // the software driver's limit
constexpr Point3 SUNLIGHT = {0.52f, 0.46f, 0.34f}, FROM_SKY = {0.66f, 0.7f, 0.78f}, FROM_GROUND = {0.44f, 0.45f, 0.46f};

Colour colour_of(Point3 channels) {
    // Light can exceed 1 and a turned hue can leave the range, and converting such a float to a
    // byte is undefined without the clamp. Alpha is not carried over.
    auto byte = [](float value) { return uint8_t(std::clamp(value, 0.0f, 255.0f)); };
    return {byte(channels.x), byte(channels.y), byte(channels.z)};
}

void bake_vertex(MeshVertex& vertex, Point3 sun) {
    if (length(vertex.normal) == 0) return;
    // Up is negative y: a normal of -1 takes the sky's light, one of 1 the ground's. The sun
    // counts fully when faced, a fifth at right angles, and nothing from a cosine of -0.25. Facing
    // a sun straight above, red 200 becomes about 200 * (0.66 + 0.52) = 236, and 240 is cut off at
    // 255.
    const Point3 light = between(FROM_SKY, FROM_GROUND, (vertex.normal.y + 1) / 2) +
                         SUNLIGHT * std::max(0.8f * dot(vertex.normal, sun) + 0.2f, 0.0f);
    const Colour own = rgb(vertex.colour);
    vertex.colour = vertex_colour(colour_of({own.r * light.x, own.g * light.y, own.b * light.z}));
}

bool can_join(const MeshGroup& a, const MeshGroup& b) {
    return a.texture == b.texture && a.blend_mode == b.blend_mode && a.gouraud == b.gouraud &&
           a.two_sided == b.two_sided && a.vertices.size() + b.vertices.size() <= MOST_GROUP_VERTICES;
}

void join(MeshGroup& group, const MeshGroup& more) {
    const size_t first = group.vertices.size();
    group.vertices.insert(group.vertices.end(), more.vertices.begin(), more.vertices.end());
    for (auto triangle : more.triangles) {
        // The added vertices follow those already there, so corner 5 becomes 105 in a group that
        // had 100. can_join's limit keeps the sum within 16 bits.
        for (uint16_t& corner : triangle) corner += uint16_t(first);
        group.triangles.push_back(triangle);
    }
}

void turn_hue(Mesh& mesh, float degrees) {
    for (MeshGroup& group : mesh.groups)
        for (MeshVertex& vertex : group.vertices)
            vertex.colour = vertex_colour(hue_turned(rgb(vertex.colour), degrees));
}

}  // namespace

MeshGroup scaled(MeshGroup group, float factor, Point3 shift) {
    for (MeshVertex& vertex : group.vertices) vertex.position = vertex.position * factor + shift;
    return group;
}

Figure scaled(Figure figure, float factor) {
    figure.root = figure.root * factor;
    for (Limb& limb : figure.limbs) {
        limb.tip = limb.tip * factor;
        for (MeshGroup& group : limb.groups) group = scaled(std::move(group), factor);
    }
    return figure;
}

MeshGroup glowing(MeshGroup group) {
    for (MeshVertex& vertex : group.vertices) vertex.normal = {};
    return group;
}

void bake_light(std::vector<MeshGroup>& groups, Point3 sun) {
    std::vector<MeshGroup> joined;
    for (MeshGroup& group : groups) {
        if (group.triangles.empty()) continue;
        // Not every driver shades a texture by its vertices, so textures keep their own light.
        if (group.texture < 0)
            for (MeshVertex& vertex : group.vertices) bake_vertex(vertex, sun);
        // Joining with the last group alone keeps the triangles in their order: groups of kinds A,
        // A, B, A become A, B, A.
        if (!joined.empty() && can_join(joined.back(), group)) {
            join(joined.back(), group);
        } else {
            joined.push_back(std::move(group));
        }
    }
    groups = std::move(joined);
}

void bake_light(Figure& figure, Point3 sun) {
    for (Limb& limb : figure.limbs) bake_light(limb.groups, sun);
}

Colour hue_turned(Colour colour, float degrees) {
    // Returns early because the way through floats cuts off fractions and could change a channel
    // by one.
    if (degrees == 0) return colour;
    const Point3 grey = unit(Point3{1, 1, 1}), own = {float(colour.r), float(colour.g), float(colour.b)};
    // Turns the colour around the grey axis: the grey part stays and the rest revolves, so greys
    // keep their colour. At 120 degrees pure red becomes pure green.
    const Point3 plain = grey * dot(grey, own);
    Colour turned =
        colour_of(plain + (own - plain) * std::cos(degrees * DEGREE) + cross(grey, own) * std::sin(degrees * DEGREE));
    turned.a = colour.a;
    return turned;
}

void turn_hue(BattleModel& model, float degrees) {
    for (BattleBone& bone : model.bones) turn_hue(bone.mesh, degrees);
    for (Mesh& weapon : model.weapons) turn_hue(weapon, degrees);
    for (Picture& texture : model.textures)
        for (Colour& pixel : texture.pixels) pixel = hue_turned(pixel, degrees);
}

void add_rock(MeshGroup& group, Point3 centre, Point3 radii, int seed, Colour colour, Colour top) {
    MeshGroup ball;
    add_ball(ball, {}, radii, 7, colour);
    Dice dice = {seed};
    // The ball still lies around the origin here, so scaling a position moves the vertex in or out
    // along its radius. The centre is added afterwards for that reason.
    for (MeshVertex& vertex : ball.vertices) vertex.position = vertex.position * dice.between(0.84f, 1.12f);
    for (const auto& [a, b, c] : ball.triangles) {
        const MeshVertex &first = ball.vertices[a], &second = ball.vertices[b], &third = ball.vertices[c];
        const Point3 outward = unit(first.normal + second.normal + third.normal);
        // The limit for the top colour is rolled anew for each facet, which makes its edge ragged.
        // Facets steeper than the limit keep the main colour.
        add_facet(group, {centre + first.position, centre + second.position, centre + third.position}, outward,
                  mix(outward.y < -dice.between(0.5f, 0.95f) ? top : colour, BLACK, dice.between(0, 0.1f)));
    }
}

// Adds two limbs, the mark hanging from its helper, so the part numbers of limbs added later move
// up by two.
void add_mark(Figure& figure, const std::string& name, const std::string& parent, Point3 place) {
    figure.limbs.push_back({"to_" + name, parent, place});
    figure.limbs.push_back({name, "to_" + name, place});
}

// Counts from 1 in the order of the limbs. The subtraction holds because limb_named returns a
// reference into the figure's own vector.
int part_number(const Figure& figure, const std::string& name) {
    return int(&limb_named(name, figure) - figure.limbs.data()) + 1;
}

Keyframes cycle_clip(const Figure& figure, int frames, const std::function<Pose(float phase)>& pose) {
    Keyframes clip;
    for (const Pose& each : cycle_of(frames, pose)) clip.push_back(figure_keyframe(figure, each));
    return clip;
}

Keyframe held_keyframe(const Figure& figure, const Pose& pose, const std::string& grip) {
    const Placed hand = limb_placed(figure, pose, grip);
    // The keyframe's y runs against the figure's, so that one coordinate changes its sign.
    return {.root_rotation = angles_of(hand.turn), .root_translation = {hand.joint.x, -hand.joint.y, hand.joint.z}};
}

Pose between(const Pose& from, const Pose& to, float share) {
    Pose pose = {.lift = between(from.lift, to.lift, share),
                 .shift = between(from.shift, to.shift, share),
                 .tilt = between(from.tilt, to.tilt, share)};
    // Limbs named in one pose alone fade out or in, as the missing turn counts as none. Where both
    // name a limb the parts add up: with a share of 0.25, turns of 40 and 80 give 30 + 20 = 50.
    for (const auto& [name, turn] : from.turns) pose.turns[name] = turn * (1 - share);
    for (const auto& [name, turn] : to.turns) pose.turns[name] = pose.turns[name] + turn * share;
    return pose;
}

}  // namespace sample
