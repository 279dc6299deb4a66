// The ray comes down as a pillar, and the field goes up: a dome of fire in a shell, rings, splinters and bursts.
#include "effects/kit/eased.h"
#include "effects/kit/pen.h"
#include "effects/kit/spawning.h"
#include "effects/summons/ray_from_space/scenes.h"

namespace ray_from_space {
namespace {

// Builds the blast out of short tasks that run side by side and share no changing state.
// strike_the_ground shows the pillar and sprays bombs over a widening circle; explode, started one
// frame later, adds a glow, a double shell, the dome, five rings and a spray of splinters. The
// shell and the dome last longest, and their 89 frames from frame 666 reach the show's last frame,
// 755.
constexpr int EXPLOSION_FRAMES = 89, SPRAY_FRAMES = 30;
constexpr Ramp SPRAY_RATE = {{0, 2560}, {SPRAY_FRAMES, 512}};

// Its sixteen frames fill its picture, four in a row.
struct Bomb {
    Placement placement;

    bool run(int age) const {
        constexpr int SIDE = 64;
        // Age 6 gives column 2 and row 1, so the texels start at 128, 64.
        eff_draw_sprite_quad({files.texture(BOMB), {-SIDE / 2, -SIDE / 2, age % 4 * SIDE, age / 4 * SIDE, SIDE, SIDE}},
                             placement);
        // True up to age 14, so the frame at age 15 is still drawn and is the last.
        return age < 15;
    }
};

// Flies straight along the z axis of a space of its own, which is turned at random, so one plain
// velocity serves for all directions.
Prop splinter(const Show& show) {
    return {.look = files.model(SPLINTER),
            .at = {0, 0, 2000},
            .velocity = {0, 0, rand_from(800, 200)},
            .life = 15,
            .scale_z = Ramp{{0, 0}, {15, 4096}},
            .fade = fading_out(10, 5),
            .in = inside({.angles = {rand_below(1024), rand_angle(), 0}, .in = show.in})};
}

// Rings of fire are thrown up, those in the middle hardest, and go dark as they come down again.
class FireDome {
public:
    explicit FireDome(const Space& in) : in_(in) {
        // Up is negative. The middle ring starts at -160000, and ring 32, a quarter turn on, at 0,
        // so the rim never leaves the ground.
        for (int ring = 0; ring <= RINGS; ring++) rings_[ring].speed = -eff_cos(32 * ring, 160000);
    }

    bool run(int age) {
        for (int number = 0; Ring & ring : rings_) {
            // Held at 0, the ground, however fast the ring falls by then. The height changes
            // before the speed, so the first step uses the full launch speed.
            ring.height = std::min(ring.height + ring.speed, 0);
            // The pull is also stronger towards the middle, which brings the rings that were
            // thrown hardest down again sooner.
            ring.speed += 1500 + eff_mix(0, 5000, eff_camscript_ease_a(psx_cos(32 * number++), -960));
        }
        const Pen pen({.scale = Ramp{{0, 4096}, {EXPLOSION_FRAMES, 12288}}(age), .in = in_},
                      {.texture = files.texture(DOME)});
        for (int ring = 0; ring < RINGS; ring++)
            for (int side = 0; side < SIDES; side++)
                pen.quad(corner(ring, side), corner(ring, side + 1), corner(ring + 1, side),
                         corner(ring + 1, side + 1));
        return age + 1 < EXPLOSION_FRAMES;
    }

private:
    static constexpr int RINGS = 32, SIDES = 16, BRIGHT_FROM = 500;
    struct Ring {
        int height = 0, speed = 0;  // in 1024ths
    };

    // The picture runs round one half, and back round the other.
    Corner corner(int ring, int side) const {
        const int y = rings_[ring].height >> 10;
        // Tint follows height: 250 up is half bright, and on the ground it is dark. Across the
        // picture, sides 4 and 12 both give 127, and sides 0 and 16 both give 0, so the ends meet
        // without a seam.
        return {eff_on_ring(-PSX_TURN * side / SIDES + HALF_TURN, std::min(256 * ring, 8128), y),
                FULL_TINT * std::min(-y, BRIGHT_FROM) / BRIGHT_FROM, std::min(side, SIDES - side) * 255 / 8,
                std::min(8 * ring, 254)};
    }

    Space in_;
    std::array<Ring, RINGS + 1> rings_;
};

void swell_shell(const Show& show) {
    eff_show(EXPLOSION_FRAMES, [=](Frame frame) {
        const int outer = 2 * eff_eased(frame, EXPLOSION_FRAMES, -640);
        // The inner shell keeps to 15/16 of the outer one: 3840 when that is 4096.
        for (int scale : {outer, outer * 15 / 16})
            eff_draw_model({files.model(SHOCK_SHELL)}, {.scale = scale, .in = show.in});
    });
}

void add_ring(const Show& show, int height, int size) {
    eff_show(15, [=, turn = rand_angle()](Frame frame) {
        const int scale = Eased{{0, 0}, {15, size, -640}}(frame);
        eff_draw_model({files.model(SHOCK_RING), Fade{fading_out(10, 5)(frame)}},
                       {.at = {0, height, 0}, .angles = {0, turn, 0}, .scale = {scale, PSX_ONE, scale}, .in = show.in});
    });
}

}  // namespace

void strike_the_ground(const Show& show) {
    eff_show(15, [=](Frame frame) {
        eff_draw_model({files.model(PILLAR)}, show.billboard({}, {Ramp{{0, 28672}, {15, 0}}(frame), 16384, 28672}));
        eff_draw_model({files.model(GLOW)}, show.billboard({}, 512));
    });
    eff_show(SPRAY_FRAMES, [=, bombs = Swarm<Bomb>()](Frame frame) {
        constexpr int MAGNIFIED = 4;
        for (int n = eff_due_at_rate(SPRAY_RATE(frame), frame); n > 0; n--)
            bombs.add({show.billboard(rand_on_ring(10000 * frame / SPRAY_FRAMES), MAGNIFIED * rand_from(4096, 1536))});
    });
}

void explode(const Show& show) {
    eff_task_add(Prop{.look = files.model(GLOW),
                      .life = 15,
                      .scale = {{0, 0}, {15, 4096}},
                      .fade = fading_out(5, 10),
                      .facing = Facing::Eye,
                      .in = show.in});
    swell_shell(show);
    eff_task_add(FireDome(show.in));
    // The higher a ring, the smaller it grows: 28672 at height -5000, then 16384, 10240, 7168 and
    // 5632 at -13000.
    for (int n = 0; n < 5; n++) add_ring(show, -5000 - 2000 * n, PSX_ONE + (6 * PSX_ONE >> n));
    eff_show(SPRAY_FRAMES, [=, splinters = Swarm<Prop>()](Frame frame) {
        for (int n = eff_due_at_rate(SPRAY_RATE(frame), frame); n > 0; n--) splinters.add(splinter(show));
    });
}

}  // namespace ray_from_space
