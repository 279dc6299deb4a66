/*
 * Lifts a round patch of the floor into a bell, carries the fighters up on it, then breaks it into
 * shards and lets them fall. One task owns the whole course: it copies the floor's picture and
 * everyone's place when it is made, morphs a flat mesh towards a raised one, and swaps that mesh
 * for shards after 30 frames. The two meshes and the morphed one share their vertex order, which
 * both the morph and the search for a fighter's height rely on. From the break on, each fighter
 * falls in a timeline of its own, which may outlast the shards.
 */
#include "effects/limits/heaving_ground/mound.h"

#include "effects/kit/clods.h"
#include "effects/kit/ground_picture.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/morph.h"
#include "effects/kit/shapes.h"
#include "effects/kit/shards.h"

namespace {

constexpr int RADIUS = 2550, HEIGHT = 1947, RISE_FRAMES = 30, SHARD_FRAMES = 20;

const EffectMesh FLAT = triangulated(mesh_disc(RADIUS, 16, 4));

// A bell with lumps, which leans to one side. Its rim stays where it is.
Xyz raised(Xyz flat) {
    // How far out the vertex is, from 0 at the centre to 4096 at the rim. The lumps come from a
    // sine over the place, so the shape is the same each time.
    const int out = std::min(eff_length(flat) * PSX_ONE / RADIUS, PSX_ONE), lump = psx_sin(5 * flat.x + 3 * flat.z);
    if (out > 4000) return flat;
    // At the centre the share is full and the lump counts for nothing; its weight grows outwards,
    // to at most 409 of 4096 halfway. The clamp to 0 keeps a hollow from sinking below the floor.
    const int share = PSX_ONE - eff_curve(Curve::Smooth, out) + lump * out / (5 * PSX_ONE);
    return flat + Xyz(211 * lump / PSX_ONE, -HEIGHT, 600).scaled(std::max(share, 0));
}
// Must stay below FLAT, which it is built from: globals in one file are set up in the order they
// are written.
const EffectMesh RAISED = reshaped(FLAT, raised);

void tumble_off(Shard& shard) {
    shard.velocity = eff_random_point_near(-200, 100);
    shard.gravity = {0, 20, 0};
    shard.bounce = {PSX_ONE};
    shard.spin = {400, 0, 200};
}

void drop(const Held& held, int row, bool is_target) {
    // The speed starts at -40, so a fighter is tossed up a little, 40 + 30 + 20 + 10 units, before
    // he falls. The ground is his place before the mound moved him.
    eff_timeline(ENDLESS, [=, ground = held.place(row).y, speed = growing(-40, 10)](Frame frame) {
        int16_t& y = btl_actor(row).position.y;
        // Down is positive, so the smaller value is the higher one and nobody falls past his
        // ground. A flier who was pulled well below his old height is back there at once.
        y = int16_t(std::min(y + speed(frame), ground));
        if (y < ground) return true;
        held.keep(row_bit(row));
        if (is_target) {
            eff_hit_post(row);
            eff_sound_play(329, btl_actor_pan(row));
        }
        return false;
    });
}

struct Mound {
    Xyz origin;
    RowMask targets;
    SpriteLook smoke;
    // Members are set up in this order, and the mesh needs the floor picture and the origin above
    // it.
    GroundPicture floor = {origin, RADIUS}, fading_floor = {origin, RADIUS, Blend::Half};
    EffectMesh mesh = floor.mapped(FLAT, {.at = origin});
    std::optional<Shards> shards = {};
    Held held = {};
    Swarm<Puff> plumes = Swarm<Puff>();

    // Everybody takes the height of the nearest vertex; so fliers are pulled down.
    void carry(int row) const {
        // Measured from the place where the fighter first stood, not from where he is now. The
        // search uses the flat mesh, and the height is then read from the same vertex of the
        // moving one. It is used as a world height, so the origin must lie at height 0.
        const Xyz spot = (held.place(row) - origin).on_floor();
        const auto nearest = std::ranges::min_element(FLAT.vertices, {}, [&](Xyz at) { return eff_length(at - spot); });
        btl_actor(row).position.y = int16_t(mesh.vertices[nearest - FLAT.vertices.begin()].y);
    }

    void rise(int frame) {
        eff_draw_mesh(slope_shaded(mesh), {.texture = floor.texture(), .front_only = true}, {.at = origin});
        // Drawn first and morphed after, so the first frame shows flat floor. The last step is 29
        // * 4096 / 30 = 3959, just short of the full shape.
        eff_morph(mesh, FLAT.vertices, RAISED.vertices, frame * PSX_ONE / RISE_FRAMES);
        for (int n = 0; n < 3; n++)
            plumes.add({.look = smoke,
                        .at = origin + mesh.vertices[rand_below(int(mesh.vertices.size()))] - Xyz(0, 400, 0),
                        .velocity = {0, -100, 0},
                        .scale = 8192});
        for (int row : RowsOf{ALL_ROWS}) carry(row);
    }

    void shatter() {
        const ShardLook look = {.life = SHARD_FRAMES, .draw = {.texture = fading_floor.texture()}};
        shards.emplace(sunlit(mesh, 30, FULL_TINT), look, Placement{.at = origin}, tumble_off);
        // Everybody drops, but only the targets are hit on landing.
        for (int row : RowsOf{ALL_ROWS}) drop(held, row, row_in(targets, row));
        eff_sound_play(338);
    }

    // The shards are shaded, and mixed into the picture: added to a bright floor they would be white.
    bool scatter(int frame) {
        // The grey stays at 255 up to frame 4, then falls by 16 a frame to 0 on frame 20. The fade
        // begins only when the grey is below FULL_TINT.
        const int grey = std::min(16 * (SHARD_FRAMES - frame), 255);
        shards->look.draw.fade = std::max(FULL_TINT - grey, 0) * PSX_ONE / FULL_TINT;
        shards->look.draw.alpha = grey;
        return shards->run(frame);
    }

    bool run(int age) {
        // The first run does nothing but stay alive, which leaves one frame between taking the
        // picture and covering the floor. On frame 30 shatter() makes the shards and scatter()
        // draws them in the same run.
        const int frame = age - 1;
        if (frame == 0) eff_sound_play(428);
        if (frame >= 0 && frame < RISE_FRAMES) rise(frame);
        if (frame == RISE_FRAMES) shatter();
        return !shards || scatter(frame - RISE_FRAMES);
    }
};

}  // namespace

void eff_heave_ground(Xyz origin, RowMask targets, const SpriteLook& smoke) {
    eff_task_add_essential(Mound{origin, targets, smoke});
}
