// The buggy, the seaplane, the airship in both its forms, the submarines and the warship.
#include "sample/content/world/machine.h"
#include "sample/content/world/places.h"
#include "sample/content/world/world.h"

namespace sample::world {
namespace {

constexpr uint32_t BRASS = 0xF0C050, TIMBER = 0xB87840, DECK = 0xF0D098, GLASS = 0xA8ECFF, IRON = 0x687080,
                   CANVAS = 0xFFF4DC;
// Paired parts are written once, with x times the side. In these models up is negative y and the
// front is negative z, as the buggy's lamps at z -21 show.
constexpr float SIDES[] = {-1, 1};

void add_wheel(Machine& machine, Point3 hub, float radius) {
    // A whole turn about the axle, so that the last frame leads on into the first. The hub is the
    // pivot and must be the centre of all that is added to this part.
    MeshGroup& wheel = machine.part(hub, {360, 0, 0});
    // The spokes lie 3.4 out from the middle of a tyre whose half width is 3.2, on the side away
    // from the body, so they are not buried in it.
    const Point3 half = {3.2f, 0, 0}, face = {hub.x > 0 ? 3.4f : -3.4f, 0, 0};
    // Pairs of a share of the axle's length and a radius. The tread is flat from 0.3 to 0.7, the
    // shoulders slope to 0.8 of the radius, and the zeros close both sides.
    add_spindle(wheel, hub - half, hub + half,
                {{0, 0}, {0, 0.8f * radius}, {0.3f, radius}, {0.7f, radius}, {1, 0.8f * radius}, {1, 0}}, 8,
                rgb(0x484050));
    // Two poles right across the hub, 0.7 of the radius each way, look like four spokes.
    for (Point3 spoke : {Point3{0, 0.7f, 0}, Point3{0, 0, 0.7f}})
        add_pole(wheel, hub + face - spoke * radius, hub + face + spoke * radius, 1.2f, BRASS);
}

Machine buggy() {
    Machine machine = {.bob = 0.5f, .frames = 12};
    MeshGroup& body = machine.body;
    add_hull(body, {0, -12, 0}, {13, 5, 26}, 0xF05838, 0xFF8058);
    add_ball(body, {0, -18, 2}, {9, 9, 11}, 8, rgb(GLASS));
    add_block(body, {-9, -29, -3}, {9, -27, 14}, CANVAS);
    add_block(body, {-8, -23, 15}, {8, -16, 23}, TIMBER);
    for (float side : SIDES) {
        add_ball(body, {6.5f * side, -17, -21}, {2.8f, 2.8f, 2.2f}, 6, rgb(0xFFF8A0));
        // The posts end at -28, inside the roof's -29 to -27, so no gap shows.
        add_pole(body, {8.5f * side, -16, 13}, {8.5f * side, -28, 13}, 0.9f, BRASS);
        // A hub is as high as its wheel's radius, 7 in front and 8.5 behind, so that both pairs
        // touch the ground at y = 0. Change the two together.
        add_wheel(machine, {14.5f * side, -7, -15}, 7);
        add_wheel(machine, {14.5f * side, -8.5f, 14}, 8.5f);
    }
    return machine;
}

// Parked, driving, nosing into the water, wading, and climbing out.
void add_buggy(Game& game) {
    // The buggy needs five animations, so it is put together here and not by add_machine. Their
    // order is what tells them apart.
    const Machine machine = buggy();
    const Figure figure = with_daylight(machine_figure(machine));
    auto driving = [&](float pitch, float roll) {
        return figure_animation(figure, machine.frames, [&](float phase) {
            Pose pose = machine_pose(machine, phase);
            // Set after machine_pose, whose own tilt it replaces, while the wheels go on turning.
            // The sine starts each animation level; 7 and -7 are the same rocking begun in
            // opposite directions.
            pose.tilt = {pitch * std::sin(phase), 0, roll * std::sin(phase)};
            return pose;
        });
    };
    // One frame in the plain pose, so the wheels stand still.
    const Bytes parked = figure_animation(figure, 1, [](float) { return Pose{}; });
    add_model(game, model_name(BUGGY), figure, {parked, driving(0, 0), driving(7, 0), driving(0, 3), driving(-7, 0)});
}

Machine seaplane() {
    Machine machine = {.bob = 0.5f, .frames = 15};
    MeshGroup& body = machine.body;
    add_hull(body, {0, -5, 2}, {9, 7, 33}, 0x2898A8, CANVAS);
    add_ball(body, {0, -13, -12}, {5.5f, 6, 8}, 6, rgb(GLASS));
    // A plate is an outline and a vector for its thickness: upwards for this wing, sideways for
    // the fin.
    add_plate(body, {{-40, -22, -4}, {-34, -22, -9}, {34, -22, -9}, {40, -22, -4}, {36, -22, 5}, {-36, -22, 5}},
              {0, 1.4f, 0}, rgb(0xFFD848));
    add_rod(body, {0, -26, -9}, {0, -26, 6}, 4, 2.5f, rgb(0xE85040));
    add_plate(body, {{0, -11, 22}, {0, -28, 32}, {0, -27, 37}, {0, -10, 35}}, {1, 0, 0}, rgb(0xE85040));
    add_plate(body, {{-14, -17, 35}, {0, -17, 27}, {14, -17, 35}, {0, -17, 37}}, {0, 0.8f, 0}, rgb(0xFFD848));
    for (float side : SIDES) {
        add_pole(body, {5 * side, -11, -2}, {14 * side, -22, -2}, 0.9f, TIMBER);
        // The outer struts carry the floats: both stand 29 out, and the struts end at the wing's
        // height, -22.
        add_pole(body, {29 * side, -3, -2}, {29 * side, -22, -2}, 0.9f, TIMBER);
        add_ball(body, {29 * side, -2, -2}, {3, 3, 11}, 6, rgb(0x2898A8));
    }
    // Blades of 11 round a hub at -26 sweep from -37 to -15, across the wing's height. The hub
    // therefore lies ahead of the wing's front edge, which is at z -9.
    add_propeller(machine, {0, -26, -12.5f}, 11, 0x805030);
    return machine;
}

// The airship and its tail screw are separate models; sharing this keeps their loops equally long.
constexpr int AIRSHIP_FRAMES = 15;

// In bands, each of its own colour.
void add_envelope(MeshGroup& group, Point3 nose, Point3 stern, float radius, uint32_t first, uint32_t second) {
    // Shares of the length and of the radius. Eight points make seven bands, and the widest place
    // is 0.38 of the way back.
    constexpr Girth OUTLINE[] = {{0, 0},         {0.06f, 0.5f},  {0.2f, 0.88f}, {0.38f, 1},
                                 {0.56f, 0.96f}, {0.74f, 0.76f}, {0.9f, 0.42f}, {1, 0}};
    for (size_t band = 0; band + 1 < std::size(OUTLINE); band++) {
        // Each band is a spindle of its own, because a spindle has one colour. Neighbours share a
        // point, so their open ends meet. Band 0 at the nose takes `second`, and so do 2, 4 and 6.
        const Girth from = OUTLINE[band], to = OUTLINE[band + 1];
        add_spindle(group, nose, stern, {{from.along, from.radius * radius}, {to.along, to.radius * radius}}, 10,
                    rgb(band % 2 ? first : second));
    }
}

// The second form has lost its tail screw, and has jets for its propellers.
Machine airship(bool second_form) {
    const uint32_t trim = second_form ? 0x4868E0 : 0xE85848;
    Machine machine = {.frames = AIRSHIP_FRAMES};
    MeshGroup& body = machine.body;
    add_hull(body, {0, -8, 0}, {10, 8, 33}, TIMBER, DECK);
    add_block(body, {-6, -23, 8}, {6, -16, 22}, trim);
    add_envelope(body, {0, -48, -52}, {0, -48, 50}, second_form ? 15 : 18, second_form ? 0xE0E8F8 : CANVAS, trim);
    add_plate(body, {{0, -58, 28}, {0, -72, 46}, {0, -70, 55}, {0, -48, 49}}, {1.2f, 0, 0}, rgb(BRASS));
    for (float side : SIDES) {
        add_plate(body, {{10 * side, -48, 28}, {26 * side, -48, 46}, {24 * side, -48, 55}, {0, -48, 49}}, {0, 1.2f, 0},
                  rgb(BRASS));
        for (float z : {-16, 16}) add_pole(body, {8 * side, -15, z}, {11 * side, -38, z}, 0.7f, 0x604028);
        add_plate(body, {{8 * side, -15, -8}, {36 * side, -27, 0}, {38 * side, -28, 10}, {8 * side, -15, 8}}, {0, 1, 0},
                  rgb(second_form ? 0xE0E8F8 : DECK));
        add_rod(body, {20 * side, -25, -8}, {20 * side, -25, 5}, 4, 3.4f, rgb(second_form ? IRON : BRASS));
        // A propeller turns behind its engine and just behind the wing, whose rear edge is at z
        // 8.8 where x is 20. The jet's small brass fan sits in front of the engine instead, whose
        // front end is at z -8.
        add_propeller(machine, {20 * side, -25, second_form ? -11.5f : 9}, second_form ? 5 : 11,
                      second_form ? BRASS : 0x805030);
    }
    return machine;
}

Machine airship_tail() {
    Machine machine = {.frames = AIRSHIP_FRAMES};
    // Uses the airship's own coordinates, so the two fit when they are shown at the same place.
    // The shaft starts at 28, within the hull's stern, and carries the screw at its far end.
    add_pole(machine.body, {0, -11, 28}, {0, -11, 40}, 1.4f, IRON);
    add_propeller(machine, {0, -11, 40}, 10, BRASS, 1);
    return machine;
}

// Afloat, it lies 16 deep.
Machine submarine(uint32_t colour) {
    Machine machine = {.frames = 16};
    MeshGroup& body = machine.body;
    // Radii here are in full units, not shares: 13 at the middle, so the hull's top there is at y
    // -28.
    add_spindle(body, {0, -15, -40}, {0, -15, 36}, {{0, 0}, {0.05f, 7}, {0.2f, 12}, {0.5f, 13}, {0.8f, 9}, {1, 2}}, 10,
                rgb(colour));
    // The first ring is a point at the height of the second and closes the tower's top. The foot,
    // at -26, lies inside the hull, so no gap shows.
    add_tube(body, {{{0, -38, -6}}, {{0, -38, -6}, 4.5f, 8}, {{0, -26, -5}, 6, 11}}, 8, rgb(0xE8E0D0));
    add_pole(body, {0, -38, -8}, {0, -49, -8}, 1, IRON);
    add_rod(body, {0, -49, -7}, {0, -49, -13}, 1.3f, 1.8f, rgb(BRASS), 4);
    add_plate(body, {{0, -22, 22}, {0, -33, 32}, {0, -32, 36}, {0, -1, 35}, {0, -8, 22}}, {1, 0, 0}, rgb(0xE85040));
    add_plate(body, {{-19, -15, 35}, {0, -15, 18}, {19, -15, 35}}, {0, 1, 0}, rgb(0xE85040));
    for (float side : SIDES) {
        // A porthole's centre is 10.3 out and 6 above the hull's axis, so 11.9 from it, where the
        // hull's radius is 12.1 to 12.7. About half of each ball stands out.
        for (float z : {-22, -10, 2}) add_ball(body, {10.3f * side, -21, z}, {2.4f, 2.6f, 2.8f}, 4, rgb(GLASS));
    }
    add_propeller(machine, {0, -15, 39}, 8, BRASS);
    return machine;
}

Machine warship() {
    Machine machine = {.bob = 0.8f, .frames = 48};
    MeshGroup& body = machine.body;
    add_hull(body, {0, -7, 0}, {19, 11, 68}, 0x506078, DECK);
    add_block(body, {-11, -31, -14}, {11, -18, 30}, CANVAS);
    add_block(body, {-8, -41, -12}, {8, -31, 0}, 0xD8E0E8);
    add_pole(body, {0, -41, -6}, {0, -68, -6}, 1, TIMBER);
    // The pivot is on the mast's line, as is the flag's front edge, so a swing about y leaves that
    // edge at the mast.
    add_plate(machine.part({0, -64, -6}, {}, {0, 25, 0}), {{0, -68, -6}, {0, -64, 10}, {0, -59, -6}}, {0.4f, 0, 0},
              rgb(0xE85040));
    // The tops lie 2 further back than the feet, so the funnels lean to the stern. They stand at
    // -31, on the roof of the deckhouse.
    for (float z : {9, 22})
        add_tube(body, {{{0, -50, z + 2}}, {{0, -50, z + 2}, 4, 4}, {{0, -31, z}, 4.5f, 4.5f}}, 8, rgb(0xE85040));
    for (float z : {-34, 44}) {
        add_ball(body, {0, -19, z}, {8, 7, 8}, 8, rgb(IRON));
        // Multiplying z by 1.5 points each barrel away from midships, whatever the sign: from -34
        // to -51 and from 44 to 66.
        add_pole(body, {0, -22, z}, {0, -27, z * 1.5f}, 1.5f, 0x404050);
    }
    return machine;
}

}  // namespace

void add_vehicles(Game& game) {
    add_buggy(game);
    add_machine(game, model_name(PLANE), seaplane());
    add_machine(game, model_name(AIRSHIP), airship(false));
    add_machine(game, model_name(AIRSHIP) + "b", airship(true));
    add_machine(game, model_name(AIRSHIP_TAIL), airship_tail());
    add_machine(game, model_name(SUBMARINE), submarine(0xFFC050));
    add_machine(game, model_name(OTHER_SUBMARINE), submarine(0x90A0B8));
    add_machine(game, model_name(WARSHIP), warship());
}

}  // namespace sample::world
