/*
 * Turns a machine into a figure with a body and moving parts, works out its pose at each phase,
 * and stores models with their animations in the world's archive. Figure and pose are tied
 * together only by the part names, which both make from a part's place in the list. Light is
 * worked into the colours before the files are made. The helpers for shapes write straight into
 * the mesh group or machine they are given.
 */
#include "sample/content/world/machine.h"

#include "sample/content/world/world.h"

namespace sample::world {
namespace {

std::string part_name(size_t number) { return "p" + std::to_string(number); }

}  // namespace

Figure machine_figure(const Machine& machine) {
    Figure figure = {{}, {{"b", "root", {}, {machine.body}}}};
    for (size_t i = 0; i < machine.parts.size(); i++) {
        const Machine::Part& part = machine.parts[i];
        // The pose turns "p0" but never "atp0", which carries no shape and only holds the pivot.
        figure.limbs.push_back({"at" + part_name(i), "root", part.pivot});
        figure.limbs.push_back({part_name(i), "at" + part_name(i), part.pivot, {part.shape}});
    }
    return figure;
}

Pose machine_pose(const Machine& machine, float phase) {
    Pose pose = {.lift = machine.bob * std::sin(phase)};
    for (size_t i = 0; i < machine.parts.size(); i++) {
        // The phase is an angle, and a full turn of it is one cycle. Swing is back at 0 by then,
        // but spin ends where it began only if it is a whole number of turns.
        pose.turns[part_name(i)] =
            machine.parts[i].spin * (phase / (360 * DEGREE)) + machine.parts[i].swing * std::sin(phase);
    }
    return pose;
}

Figure with_daylight(Figure figure) {
    const Point3 sun = unit({-0.35f, -0.85f, -0.25f});
    for (Limb& limb : figure.limbs) {
        for (MeshGroup& group : limb.groups) {
            for (MeshVertex& vertex : group.vertices) {
                // A face towards the sun keeps its full colour, and one turned away keeps 0.4 of
                // it. The result replaces the colour, so a second call would darken the figure
                // again.
                vertex.colour =
                    vertex_colour(mix(rgb(0x181828), rgb(vertex.colour), 0.7f + 0.3f * dot(vertex.normal, sun)));
            }
        }
    }
    return figure;
}

// Numbers below 10 get a leading zero: 3 gives "w03" and 14 gives "w14".
std::string model_name(int model) { return (model < 10 ? "w0" : "w") + std::to_string(model); }

void add_model(Game& game, const std::string& name, const Figure& figure, const std::vector<Bytes>& animations) {
    add_members(game, WORLD_ARCHIVE, figure_files(name, figure));
    for (size_t i = 0; i < animations.size(); i++)
        add_member(game, WORLD_ARCHIVE, name + "_" + std::to_string(i) + ".a", animations[i]);
}

void add_machine(Game& game, const std::string& name, const Machine& machine) {
    const Figure figure = with_daylight(machine_figure(machine));
    add_model(game, name, figure, {figure_animation(figure, machine.frames, std::bind_front(machine_pose, machine))});
}

void add_block(MeshGroup& group, Point3 low, Point3 high, uint32_t colour) {
    add_box(group, low, high, 0xFF000000 | colour);
}

void add_pole(MeshGroup& group, Point3 from, Point3 to, float radius, uint32_t colour) {
    add_spindle(group, from, to, {{0, radius}, {1, radius}}, 4, rgb(colour));
}

void add_hull(MeshGroup& group, Point3 middle, Point3 half_size, uint32_t colour, uint32_t deck_colour) {
    auto ring = [&](float level, float share) {
        // The length shrinks half as fast as the width: a share of 0.4 leaves 0.4 of the width but
        // 0.7 of the length.
        return Ring{middle + Point3{0, level * half_size.y, 0}, share * half_size.x, (0.5f + share / 2) * half_size.z};
    };
    add_tube(group, {{middle - Point3{0, half_size.y, 0}}, ring(-1, 1)}, 10, rgb(deck_colour));
    add_tube(group, {ring(-1, 1), ring(0.2f, 0.9f), ring(1, 0.4f), {middle + Point3{0, half_size.y, 0}}}, 10,
             rgb(colour));
}

void add_propeller(Machine& machine, Point3 hub, float radius, uint32_t colour, int turns) {
    // This refers into the machine's list of parts, so no other part may be added while the blades
    // are being made.
    MeshGroup& blades = machine.part(hub, {0, 0, 360.0f * turns});
    for (int blade = 0; blade < 3; blade++) {
        const Turn turn = turn_by({0, 0, 120.0f * blade});
        add_plate(
            blades,
            {hub, hub + Point3{-0.22f, 0.8f, 0.1f} * turn * radius, hub + Point3{0.22f, 1, -0.1f} * turn * radius},
            {0, 0, 0.3f}, rgb(colour));
    }
}

}  // namespace sample::world
