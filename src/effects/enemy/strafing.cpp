// The first enemy's two guns rake the field from one side to the other. Where the line of fire crosses the ring in
// which the party stands it tears off splinters in stars of light; before that it marks a wall. Nobody is hit.
#include "effects/enemy/strafing.h"

#include "effects/common/gun_fire.h"
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"

enum { MARK };
EffectFiles strafing_files("MAGIC/HITMARK", {sheet_sprites(3, "STRAFE.SPT")});

namespace {

constexpr int FRAMES = 45;
constexpr Xyz GUNS = {0, -1000, -4500}, RING_CENTRE = {0, 0, 1700};
constexpr int RING_RADIUS = 3000;
constexpr int WALL_X = -3300, WALL_NEAR_Z = -3500, WALL_FAR_Z = 700;

struct Splinter {
    static constexpr int LIFE = 15;
    Xyz at, velocity;
    Xyz spin = rand_in_box(512);

    bool run(int age) {
        // The splinter starts at full brightness and is down to a fifteenth in its last frame, at
        // age 14.
        const Rgb grey = FULL_TINT * (LIFE - age) / LIFE;
        Pen({at, spin * age}).triangle({{0, -50, 0}, grey}, {{-50, 50, 0}, grey}, {{50, 50, 0}, grey});
        at += velocity;
        // Only x and z are cut to three quarters. y is read before the scaling and gains 200 a
        // frame, so the splinter slows down sideways while it falls faster.
        velocity = velocity.scaled(3072).with_y(velocity.y + 200);
        return age + 1 < LIFE;
    }
};

void mark(Xyz at, int scale) {
    eff_task_add(Puff{.look = strafing_files.sprite(MARK).with_palette(1536),
                      .at = at,
                      .life = 4,
                      .playing = {.first = 4},
                      .scale = scale,
                      .push = -scale / 128});
}

// It lies flat against the ring.
void draw_star(Xyz at) {
    constexpr int POINTS = 8;
    const Pen pen({.in = eff_line_of_fire(at, (at - RING_CENTRE).on_floor())});
    std::array<Corner, POINTS> rim;
    for (int n = 0; n < POINTS; n++) {
        const int radius = rand_from(1000, 500);
        // 512 is an eighth of a turn. The corners lie at random distances, and y reaches twice as
        // far as x, so the star is taller than it is wide. The rim is black and the middle is
        // full, which makes the light fade outwards.
        rim[n] = {{eff_sin(512 * n, radius), eff_cos(512 * n, 2 * radius), 0}, 0};
    }
    for (int n = 0; n < POINTS; n++) pen.triangle(rim[n], rim[(n + 1) % POINTS], {{}, FULL_TINT});
}

struct Sweep {
    // A strike adds 20 splinters at each of two points, and each lives for 15 frames, so at most 2
    // * 20 * 15 = 600 are alive at once. Raise this along with either number.
    Swarm<Splinter> splinters{600};
    bool has_struck = false;

    void strike(const std::array<Xyz, 2>& points, Xyz direction, bool with_stars) {
        for (Xyz at : points) {
            for (int n = 0; n < 20; n++) splinters.add({at, eff_turned(direction, rand_in_box({896, 896, 0})) / 8});
            mark(at, PSX_ONE);
            if (with_stars) draw_star(at);
        }
        // `exchange` sets the flag and returns its old value, so only the first strike makes this
        // sound. From then on the flag also silences miss().
        if (!std::exchange(has_struck, true)) eff_sound_play_on(2, 551, eff_sound_pan_at(points[0]));
    }

    void miss(Xyz direction) const {
        // The direction is stretched until x reaches the wall. (-2896, 0, 2896) meets it at about
        // z = -1200, and a mark is left. Fire towards +x is stretched backwards, to a z behind the
        // guns, and the range check below drops it.
        const Xyz at = GUNS + direction.scaled(WALL_X - GUNS.x, direction.x);
        if (at.z > WALL_NEAR_Z && at.z < WALL_FAR_Z) mark(at, 4 * PSX_ONE);
        if (!has_struck) eff_sound_play_on(1, 487, eff_sound_pan_at(at));
    }

    bool run(int frame) {
        // The angle goes from -768 in frame 0 to 483 in frame 44.
        const Xyz direction = eff_on_ring(frame * 1280 / FRAMES - 768, PSX_ONE, rand_about(256));
        if (const auto points = eff_enemy125_ray_circle(direction))
            strike(*points, direction, frame % 2 == 0);
        else
            miss(direction);
        return frame + 1 < FRAMES;
    }
};

}  // namespace

std::optional<std::array<Xyz, 2>> eff_enemy125_ray_circle(Xyz direction) {
    const Xyz to_centre = RING_CENTRE - GUNS;
    // This is how far along the shot the ring's centre is passed, measured on the ground; height
    // plays no part. Straight ahead, (0, 0, 4096), it is 6200. Half the chord is then 3000, so the
    // shot enters after 3200, at z = -1300, and leaves after 9200, at z = 4700.
    const int nearest = (direction.x * to_centre.x + direction.z * to_centre.z) / PSX_ONE;
    const int half_chord_squared =
        RING_RADIUS * RING_RADIUS + nearest * nearest - to_centre.x * to_centre.x - to_centre.z * to_centre.z;
    // A negative square means that the shot passes the ring, and it must be caught before the
    // root. At exactly 0 the shot touches the ring, and both points are the same.
    if (half_chord_squared < 0) return {};
    const int half_chord = psx_sqrt(half_chord_squared);
    return std::array{GUNS + direction.scaled(nearest - half_chord), GUNS + direction.scaled(nearest + half_chord)};
}

void eff_enemy125_start(const Cast&) {
    eff_task_add_essential(Sweep{});
    for (int bone : {19, 35}) eff_mgun_fire(FIRST_ENEMY_ROW, bone, 1500, 0, FRAMES);
}
