// What stands about in the world and on the floor of the sea, and the giants that roam there.
#include "sample/content/world/machine.h"
#include "sample/content/world/places.h"
#include "sample/content/world/world.h"

namespace sample::world {
namespace {

// Builds the models of the landmarks, the sunken things and the giants from simple solids, and
// hands them to the game under their model names. Each function returns a machine: a body that
// stays rigid, and in some of them parts that move about a pivot over the given number of frames.
// Up is negative y and the ground is at 0, so many bases reach a little below it, to positive y,
// and leave no gap on uneven ground. Fronts look towards negative z. Balls, tubes, rods, cones and
// plates take a colour through rgb(), while poles, blocks and hulls take the plain number.
constexpr uint32_t STONE = 0xC0B8B0, IRON = 0x606878, TIMBER = 0xB87840, RED = 0xE85040, CREAM = 0xFFF4DC,
                   GOLD = 0xF0C050;

// Turns a point that lies radius along z about the upright axis and keeps the middle's height: 0
// degrees round {0, 4, 0} at 28 gives {0, 4, 28}. With an empty middle the result is a bare
// direction, as the fins and the jellyfish's arms use it.
Point3 round_about(Point3 middle, float radius, float degrees) {
    return middle + Point3{0, 0, radius} * turn_by({0, degrees, 0});
}

// The size stretches the height of the base and the reach of the barrel, but not their thickness.
Machine cannon(float size) {
    Machine machine = {.frames = 90};
    // Rings run from the top down. The first has no radius and the same height as the second,
    // which closes the top with a flat lid.
    add_tube(machine.body, {{{0, -14 * size, 0}}, {{0, -14 * size, 0}, 20, 20}, {{0, 6, 0}, 25, 25}}, 8, rgb(STONE));
    const Point3 pivot = {0, -14 * size - 6, 0};
    MeshGroup& gun = machine.part(pivot, {}, {0, 20, 0});
    add_ball(gun, pivot, {11, 9, 11}, 6, rgb(TIMBER));
    // Only the muzzle's offset is scaled. At size 1 the pivot is at -20 and the muzzle at {0, -34,
    // -34}; at size 2 they are at -34 and {0, -62, -68}.
    add_rod(gun, pivot + Point3{0, -3, 10}, pivot + Point3{0, -14, -34} * size, 6, 4, rgb(IRON));
    return machine;
}

Machine eyrie() {
    Machine machine = {.frames = 60};
    // The middle of the top lies at -62 and its rim at -64, so the nest is a shallow hollow.
    add_tube(machine.body, {{{0, -62, 0}}, {{0, -64, 0}, 17, 17}, {{0, -56, 0}, 10, 10}, {{0, 8, 0}, 17, 17}}, 6,
             rgb(STONE));
    add_ball(machine.body, {0, -74, 0}, {8, 12, 9}, 6, rgb(0x886040));
    add_ball(machine.body, {0, -89, -3}, {5, 5, 5}, 6, rgb(CREAM));
    add_cone(machine.body, {0, -89, -6}, {0, -86, -15}, 2.5f, rgb(GOLD));
    // The side mirrors the x of each corner and also the sign of the swing, so both wings beat up
    // and down together.
    for (float side : {-1, 1}) {
        add_plate(machine.part({6 * side, -80, 2}, {}, {0, 0, 16 * side}),
                  {{6 * side, -82, 2}, {40 * side, -96, 4}, {30 * side, -74, 4}, {6 * side, -68, 2}}, {0, 0, 1.5f},
                  rgb(0x886040));
    }
    return machine;
}

Machine big_wheel() {
    constexpr uint32_t CARS[] = {RED, GOLD, 0x48A8E8, 0x68C858};
    const Point3 hub = {0, -62, 0};
    Machine machine = {.frames = 120};
    add_tube(machine.body, {{{42, -40, 22}}, {{42, -18, 22}, 22, 22}}, 8, rgb(RED));
    add_tube(machine.body, {{{42, -18, 22}, 18, 18}, {{42, 4, 22}, 18, 18}}, 8, rgb(CREAM));
    // leg / 2 picks front or back and leg % 2 left or right: leg 0 stands at -24, -14 and leg 3 at
    // 24, 14.
    for (int leg = 0; leg < 4; leg++)
        add_pole(machine.body, hub + Point3{0, 0, leg / 2 ? 5.f : -5.f},
                 {leg % 2 ? 24.f : -24.f, 4, leg / 2 ? 14.f : -14.f}, 2, TIMBER);
    // Half a turn is enough for a loop without a jump: it brings each spoke to the place of the
    // one four further on, and the four car colours repeat at just that distance.
    MeshGroup& wheel = machine.part(hub, {0, 0, 180});
    auto rim = [&](int spoke) { return hub + Point3{48, 0, 0} * turn_by({0, 0, 45.0f * spoke}); };
    for (int spoke = 0; spoke < 8; spoke++) {
        add_pole(wheel, hub, rim(spoke), 1.1f, CREAM);
        // Spoke 8 is at 360 degrees, the same place as spoke 0, so the last pole closes the rim.
        add_pole(wheel, rim(spoke), rim(spoke + 1), 1.4f, CREAM);
        add_ball(wheel, rim(spoke), {7, 7, 7}, 5, rgb(CARS[spoke % 4]));
    }
    return machine;
}

Machine rocket() {
    Machine machine;
    add_spindle(machine.body, {0, -6, 0}, {0, -84, 0}, {{0, 7}, {0.3f, 13}, {0.7f, 13}, {1, 9}}, 8, rgb(CREAM));
    // Starts at the height and radius where the hull ends, -84 and 9. Change both together or a
    // step will show.
    add_spindle(machine.body, {0, -84, 0}, {0, -112, 0}, {{0, 9}, {0.5f, 5.5f}, {1, 0}}, 8, rgb(RED));
    for (float degrees : {0, 120, 240}) {
        // The corners lie in one upright plane through the rocket's axis, so the plate's direction
        // is taken 90 degrees further round, square to the fin.
        add_plate(machine.body,
                  {round_about({0, -42, 0}, 12, degrees), round_about({0, 4, 0}, 28, degrees),
                   round_about({0, -8, 0}, 7, degrees)},
                  round_about({}, 1.5f, degrees + 90), rgb(RED));
    }
    return machine;
}

Machine gantry() {
    Machine machine;
    for (int leg = 0; leg < 4; leg++) {
        add_pole(machine.body, round_about({0, 6, 0}, 18, 90 * leg), round_about({0, -96, 0}, 8, 90 * leg), 1.8f,
                 TIMBER);
        // The brace ends a quarter turn further on than it starts, at the next leg. For the last
        // leg that is 360 degrees, back at the first.
        add_pole(machine.body, round_about({0, -10, 0}, 16, 90 * leg), round_about({0, -70, 0}, 10, 90 * leg + 90),
                 1.2f, TIMBER);
    }
    // The platform reaches out to x 34 but only to -12 on the other side, because the rocket is
    // set a little to the east of it.
    add_block(machine.body, {-12, -100, -12}, {34, -96, 12}, IRON);
    return machine;
}

Machine dome() {
    Machine machine;
    // The radius grows by 65, 53, 32 and 10 on the way down, which rounds the outline.
    add_tube(machine.body,
             {{{0, -170, 0}},
              {{0, -155, 0}, 65, 65},
              {{0, -115, 0}, 118, 118},
              {{0, -60, 0}, 150, 150},
              {{0, 0, 0}, 160, 160}},
             14, rgb(0x88E8FF));
    return machine;
}

Machine menhir() {
    Machine machine;
    add_tube(machine.body, {{{2, -70, 0}}, {{1, -62, 0}, 11, 8}, {{0, -24, 0}, 18, 13}, {{0, 8, 0}, 16, 12}}, 5,
             rgb(STONE));
    // A boulder centred at ground level, so its lower half is buried.
    add_ball(machine.body, {20, 0, -10}, {12, 10, 10}, 5, rgb(0xA0A890));
    return machine;
}

Machine pole(uint32_t colour) {
    Machine machine = {.frames = 20};
    add_pole(machine.body, {0, 4, 0}, {0, -44, 0}, 1.4f, TIMBER);
    // Two corners lie on the mast, where the pivot is, so that edge stays put while the tip waves.
    add_plate(machine.part({0, -38, 0}, {}, {0, 25, 0}), {{0, -44, 0}, {22, -37, 4}, {0, -28, 0}}, {0, 0, 1},
              rgb(colour));
    return machine;
}

Machine stone_walker() {
    Machine machine = {.frames = 16};
    add_ball(machine.body, {0, -76, 0}, {30, 32, 22}, 6, rgb(STONE));
    add_ball(machine.body, {0, -112, -8}, {13, 13, 13}, 5, rgb(0xA0A890));
    add_ball(machine.body, {0, -113, -19}, {6, 3, 3}, 4, rgb(0x60FFE0));
    for (float side : {-1, 1}) {
        // The swing has the side's sign, so one leg goes forward as the other goes back. The arms
        // below take the opposite sign and move against the leg on their own side.
        add_rod(machine.part({15 * side, -52, 0}, {}, {22 * side, 0, 0}), {15 * side, -52, 0}, {17 * side, -6, 0}, 9,
                12, rgb(0x988C88), 5);
        add_rod(machine.part({32 * side, -94, 0}, {}, {-20 * side, 0, 0}), {32 * side, -94, 0}, {42 * side, -44, -4}, 7,
                11, rgb(0x988C88), 5);
    }
    return machine;
}

Machine sky_ray() {
    Machine machine = {.bob = 5, .frames = 48};
    add_ball(machine.body, {0, -20, 0}, {18, 10, 44}, 8, rgb(0x7868C8));
    add_cone(machine.body, {0, -20, 36}, {0, -26, 120}, 4, rgb(0x7868C8));
    for (float side : {-1, 1}) {
        add_plate(machine.part({12 * side, -20, 0}, {}, {0, 0, 22 * side}),
                  {{10 * side, -20, -34}, {92 * side, -20, 14}, {10 * side, -20, 30}}, {0, 4, 0}, rgb(0xA898F0));
        add_ball(machine.body, {9 * side, -25, -33}, {3, 3, 3}, 4, rgb(GOLD));
    }
    return machine;
}

Machine sand_crab() {
    Machine machine = {.bob = 1, .frames = 20};
    add_ball(machine.body, {0, -32, 0}, {38, 17, 28}, 8, rgb(0xE87048));
    for (float side : {-1, 1}) {
        add_rod(machine.body, {10 * side, -42, -20}, {12 * side, -58, -24}, 2, 3.5f, rgb(CREAM), 4);
        add_ball(machine.body, {34 * side, -34, -40}, {11, 9, 17}, 5, rgb(RED));
        // The three legs of a side move as one part. Both sides turn the same way about the
        // upright axis, which carries one side forward and the other back.
        MeshGroup& legs = machine.part({30 * side, -30, 0}, {}, {0, 14, 0});
        // The feet are spread 1.6 times as wide as the joints: 18 becomes 28.8.
        for (float z : {-14, 2, 18}) add_cone(legs, {32 * side, -32, z}, {62 * side, 2, 1.6f * z}, 5, rgb(0xC85838));
    }
    return machine;
}

Machine wreck() {
    Machine machine;
    add_hull(machine.body, {0, -10, 0}, {30, 24, 96}, 0x687068, 0x98A088);
    add_block(machine.body, {-18, -54, 34}, {18, -34, 66}, 0x788070);
    add_pole(machine.body, {0, -34, -30}, {26, -112, -38}, 3, 0x887860);
    add_pole(machine.body, {-14, -100, -36}, {50, -78, -36}, 2, 0x887860);
    add_pole(machine.body, {0, -34, 14}, {-8, -66, 16}, 3, 0x887860);
    // The two upper corners follow the slanting yard above, so the sail must be moved along with
    // it.
    add_plate(machine.body, {{-10, -98, -35}, {44, -80, -35}, {30, -56, -30}, {12, -70, -30}, {-8, -60, -30}},
              {0, 0, 1}, rgb(0xB0C8B8));
    return machine;
}

Machine sunken_arch() {
    Machine machine;
    for (float x : {-32, 32}) add_tube(machine.body, {{{x, -64, 0}, 8, 8}, {{x, 12, 0}, 11, 11}}, 6, rgb(0xA0C0C0));
    // Its underside is at -64, exactly where the columns end.
    add_block(machine.body, {-48, -78, -11}, {48, -64, 11}, 0x90B0B8);
    return machine;
}

Machine giant_clam() {
    Machine machine = {.frames = 80};
    add_hull(machine.body, {0, -4, 0}, {32, 9, 28}, 0x9880B8, 0xF0B8C8);
    add_ball(machine.body, {0, -19, -4}, {8, 8, 8}, 6, WHITE);
    // The hinge is at the back, at z 26, so the lid opens towards the front and shows the pearl.
    add_ball(machine.part({0, -13, 26}, {}, {14, 0, 0}), {0, -36, 8}, {32, 9, 26}, 8, rgb(0x9880B8));
    return machine;
}

Machine sunken_bell() {
    Machine machine;
    // The axis runs 14 sideways over a height of 58, which leans the bell, and its mouth lies 6
    // below the ground.
    add_spindle(machine.body, {0, 6, 0}, {14, -52, 0}, {{0, 32}, {0.25f, 23}, {0.8f, 17}, {1, 0}}, 8, rgb(0x78B898));
    return machine;
}

Machine jellyfish() {
    Machine machine = {.bob = 6, .frames = 48};
    // The last ring shrinks to a point at -56, a little above the rim at -52, and so closes the
    // bell from below with a hollow.
    add_tube(machine.body, {{{0, -84, 0}}, {{0, -76, 0}, 26, 26}, {{0, -52, 0}, 42, 42}, {{0, -56, 0}}}, 10,
             rgb(0xF098E0));
    for (int arm = 0; arm < 6; arm++) {
        const Point3 shoulder = round_about({0, -54, 0}, 24, 60 * arm);
        // The swing's axis is at right angles to the arm's own direction, so each arm moves in and
        // out from the middle and not sideways.
        add_cone(machine.part(shoulder, {}, round_about({}, 16, 60 * arm + 90)), shoulder,
                 round_about({0, 14, 0}, 30, 60 * arm), 5, rgb(0xC0A8FF));
    }
    return machine;
}

}  // namespace

void add_landmarks(Game& game) {
    // The poles take three model numbers in a row from FIRST_POLE, so those numbers must stay free
    // for them.
    const std::pair<int, Machine> models[] = {{CANNON, cannon(1)},
                                              {LONG_CANNON, cannon(2)},
                                              {EYRIE, eyrie()},
                                              {BIG_WHEEL, big_wheel()},
                                              {ROCKET, rocket()},
                                              {GANTRY, gantry()},
                                              {DOME, dome()},
                                              {MENHIR, menhir()},
                                              {FIRST_POLE, pole(RED)},
                                              {FIRST_POLE + 1, pole(GOLD)},
                                              {FIRST_POLE + 2, pole(0x3878F0)},
                                              {STONE_WALKER, stone_walker()},
                                              {SKY_RAY, sky_ray()},
                                              {SAND_CRAB, sand_crab()},
                                              {WRECK, wreck()},
                                              {SUNKEN_ARCH, sunken_arch()},
                                              {GIANT_CLAM, giant_clam()},
                                              {SUNKEN_BELL, sunken_bell()},
                                              {JELLYFISH, jellyfish()}};
    for (const auto& [model, machine] : models) add_machine(game, model_name(model), machine);
}

}  // namespace sample::world
