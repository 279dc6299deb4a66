// The comet, and the galaxy and planets that it passes.
#include "effects/enemy/shared/line_of_fire.h"
#include "effects/enemy/swelling_sun/scenes.h"
#include "effects/kit/morph.h"

namespace swelling_sun {
namespace {

constexpr Xyz TURNED_ROUND = {0, 2048, 0}, RING_TILT = {0, 0, 256};
constexpr int ICE_FRAMES = 95;

Prop body(int entry, Xyz at, int life, int scale, Xyz angles = TURNED_ROUND) {
    return {.look = files.model(entry), .at = at, .life = life, .scale = scale, .angles = angles, .order = Order::Zyx};
}

// It bursts when the comet passes, and the light stays as long as that does.
struct IceBlock {
    Xyz at;
    // The three kinds of ice must have consecutive numbers from ICE on. The choice is made once,
    // with the block, so it doesn't change shape between frames.
    int bursts_at, entry = ICE + rand_below(3);

    bool run(int frame) const {
        if (frame < bursts_at)
            eff_draw_model({files.model(entry)}, {.at = at, .scale = 5888});
        else
            eff_draw_model({files.model(ICE_BURST)},
                           eff_point_matrix(at, damped(0, 1024, 3072)(frame - bursts_at), -500));
        return frame + 1 < ICE_FRAMES;
    }
};

// The comet strikes its own -z side. That is pushed in, and a wall rises round the dent.
Xyz dented(Xyz own) {
    // The angle is 0 in the middle of the struck side and 2048 on the far side. A point in the
    // middle is drawn in to 1900/4096 of its distance, one at 330 is pushed out by about a tenth
    // to form the wall, and at 620 the surface is back at its own distance.
    constexpr Ramp RADIUS = {{0, 1900}, {330, 4500, Curve::Smooth}, {620, 4096, Curve::Smooth}};
    return own.scaled(RADIUS(psx_atan2(eff_length({own.x, own.y, 0}), -own.z)));
}

}  // namespace

// Two shells turn against each other. The model's tail lies along +z.
bool Comet::run(int frame) const {
    // The share stays just short of the whole: with a life of 95 the last frame, 94, gives 4052 of
    // 4096.
    const int share = frame * PSX_ONE / life;
    const Xyz size = eff_mix(Xyz(from.x, from.y, from.z), Xyz(to.x, to.y, to.z), share);
    for (const auto& [spin, shell] : {std::pair(32, size), {-32, size - size / 3}}) {
        // The half turn about x brings the tail from +z to -z, so that it trails behind the
        // flight. The second shell has two thirds of the size and the opposite spin.
        eff_draw_model({files.model(COMET), Brightness{32}}, {.angles = {2048, 0, spin * frame},
                                                              .scale = {shell.x, shell.y, shell.z},
                                                              .in = eff_line_of_fire(at + velocity * frame, velocity)});
    }
    return frame + 1 < life;
}

void show_galaxy() {
    eff_show(135, [](Frame frame) {
        constexpr Ramp SCALE = {{0, 0}, {90, 24576}};
        eff_draw_model({files.model(GALAXY)},
                       {.angles = {0, -8 * frame, 2048},
                        .scale = SCALE(frame),
                        .in = inside({.at = {0, 0, -20000}, .angles = {256 - 3 * frame, 0, 2 * frame}})});
    });
}

void show_impact_flash(int frames, int scale, bool fades) {
    // Without `fades` the ramp stays at 0, and the flash keeps its full light until it disappears.
    eff_task_add(Prop{.look = files.model(FLASH),
                      .life = frames,
                      .scale = {{0, 0}, {frames, scale, Curve::Slowing}},
                      .fade = {{0, 0}, {frames, fades ? PSX_ONE : 0, Curve::Slowing}},
                      .facing = Facing::Eye});
}

void show_ringed_planet() {
    // The rings and the planet have the same place, size, tilt and life, which keeps them fitted
    // together.
    for (int entry : {ITS_RINGS, RINGED_PLANET}) eff_task_add(body(entry, {}, 48, 8192, TURNED_ROUND + RING_TILT));
}

void show_ice_field() {
    // The positions are turned by the same 22.5 degrees as the rings. The numbers below can
    // therefore be given as if the rings lay level.
    const auto tilted = [](Xyz at) { return eff_turned(at, RING_TILT); };
    eff_task_add(body(NEAR_RINGS, tilted({2000, 0, 2000}), ICE_FRAMES, 20224, TURNED_ROUND + RING_TILT));
    const Swarm<IceBlock> blocks;
    // The blocks stand in a row along x, from -580 to 3450, and burst in that order. The first
    // goes in frame 45 and the last in frame 91, still within ICE_FRAMES.
    for (int n = 0; n < 32; n++)
        blocks.add({tilted({130 * n - 580, rand_about(500), rand_from(1000, 5000)}), 45 + 3 * n / 2});

    constexpr Scale SIZE = {20224, 20224, 32256};
    const Aim flight = {tilted({-16492, 0, -4461}), tilted({25600, 0, 16000})};
    // Equal sizes at both ends keep the comet from growing here.
    eff_task_add(Comet{flight.from, flight.step(ICE_FRAMES), ICE_FRAMES, SIZE, SIZE});
}

// It grows as it comes nearer, is struck in frame 70, and goes on swelling.
void show_giant() {
    constexpr int STRUCK = 70, FRAMES = 139;
    Prop giant = body(GIANT, {}, FRAMES, 0);
    // The swelling continues at 128 a frame, from 16384 to 25216 at the end.
    giant.scale = {{0, 0}, {STRUCK, 16384}, {FRAMES, 16384 + 128 * (FRAMES - STRUCK)}};
    eff_task_add(giant);
    eff_show(STRUCK + 8, [](Frame frame) {
        if (frame < STRUCK) return;
        // What is missing from the full dent halves with each frame: the share is 2048 in frame
        // 70, 3072 in frame 71 and 4080 in frame 77, the last that is shown.
        const int share = PSX_ONE - (PSX_ONE >> (frame - STRUCK + 1));
        eff_morph(files.model(GIANT), [=](Xyz own) { return eff_mix(own, dented(own), share); });
    });
}

void add_streak() {
    constexpr int FRAMES = 45, WIDTH = 32512;
    // Only the length changes. It peaks in frame 22 and shrinks back to 0, while the fade is set
    // to end one frame after the streak's life.
    eff_task_add(
        Prop{.look = files.model(STREAK),
             .life = FRAMES,
             .scale = {{0, 0}, {FRAMES / 2, rand_from(24576, 7936), Curve::Slowing}, {FRAMES, 0, Curve::Quickening}},
             .scale_y = WIDTH,
             .scale_z = WIDTH,
             .fade = {{0, 0}, {FRAMES + 1, PSX_ONE, Curve::Slowing}},
             .angles = {rand_about(512), 0, rand_angle()},
             .order = Order::Zyx,
             .facing = Facing::Eye});
}

// The sun is as large from any distance. The meteor is moved for the second shot.
void show_inner_system() {
    constexpr int FRAMES = 118;
    eff_task_add(body(FAR_HOME, {-1800, 0, 8000}, FRAMES, 16384));
    eff_task_add(body(RED_PLANET, {1800, -600, 12000}, FRAMES, 16384));
    eff_show(FRAMES, [](Frame frame) {
        // Only the direction to the origin is taken from the camera's view. The depth is always
        // 20000, so coming nearer doesn't enlarge the sun.
        const Xyz sun = eff_point_to_camera({});
        eff_draw_sprite({files.sprite(FAR_SUN)}, {.at = {sun.x, sun.y, 20000}, .scale = 12288, .in = in_camera()});
        eff_draw_sprite({files.sprite(FAR_SCORCHED)}, eff_point_matrix({1500, 600, 2000}, 8192));
        // Frame 90 is where the camera's path cuts to its second shot of these planets. If that
        // shot is moved, this number must follow, or the meteor will jump in plain sight.
        eff_draw_model({files.model(METEOR)}, {.at = frame < 90 ? Xyz(-200, 400, 15000) : Xyz(-200, 900, 16000),
                                               .angles = {0, 2048, -128},
                                               .order = Order::Zyx});
    });
}

void show_home() { eff_task_add(body(HOME, {0, 0, 3500}, 119, 2048, {0, 3072, 0})); }

}  // namespace swelling_sun
