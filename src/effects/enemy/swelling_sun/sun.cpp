// The sun, from its first bulge to the nova.
#include "arena/overlays.h"
#include "arena/screen.h"
#include "effects/enemy/swelling_sun/scenes.h"
#include "effects/kit/morph.h"
#include "effects/kit/pen.h"

namespace swelling_sun {
namespace {

// Where the comet went in, a bulge grows ever higher and wider.
Xyz bulging(Xyz own, int progress) {
    // This is a direction from the sun's centre. Only the angle between it and a vertex counts
    // here. The reach grows from 150 to 480 units of the 4096 in a turn, so at last the bulge
    // spans about 42 degrees to each side.
    constexpr Xyz WOUND = {550, -700, 400};
    Xyz axis;
    const int apart = eff_vector_angle_axis(own, WOUND, axis), reach = eff_mix(150, 480, progress);
    // PSX_ONE at the wound itself, falling to 0 at the reach. At 240 of a reach of 480 it is 2048.
    // Without the lower bound, vertices farther off would go negative and be pushed inwards.
    const int within = std::max(PSX_ONE - apart * PSX_ONE / reach, 0);
    // The vertex moves along its own radius only. At the wound, full progress adds half, so the
    // sun is there one and a half times as high.
    return own.scaled(PSX_ONE + eff_mix(0, progress / 2, eff_curve(Curve::Smooth, within)));
}

// Two skins roll against each other.
void draw_swollen_sun(Xyz at, int scale, int frame) {
    // Both share the tilt about x, so the skins part only about y, by 48 units a frame.
    for (int spin : {16, -32})
        eff_draw_model({files.model(SWOLLEN_SUN)}, {.at = at, .angles = {32 * frame, spin * frame, 0}, .scale = scale});
}

// From where its rim meets the floor.
Puff spark(Xyz sun, int scale) {
    // One angle serves both place and velocity, so a spark flies straight out from the sun's foot.
    // The ring widens with the sun: 4596 at scale 8192.
    const int angle = rand_about(1024);
    return {.look = files.sprite(SPARK),
            .at = sun.on_floor() + eff_on_ring(angle, scale / 2 + 500),
            .velocity = eff_on_ring(angle, 200),
            .gravity = {0, -50, 0},
            .life = 20,
            .playing = still(0)};
}

// The velocity is cut by one frame's drag beforehand: with a drag of 512, an eighth, 800 starts as
// 700. The brightness reaches 0 at 20, which is also the life, so no rock vanishes while still
// lit.
Prop rock(Xyz at, Xyz velocity, int drag, int scale) {
    return {.look = files.model(ROCKS + rand_below(3)),
            .at = at,
            .velocity = velocity.scaled(PSX_ONE - drag),
            .drag = drag,
            .life = 20,
            .scale = scale,
            .brightness = {{12, FULL_TINT}, {20, 0, Curve::Quickening}},
            .spin = {-256, 100, 20}};
}

// Up is negative y, so these leave the floor upwards.
Prop lifted_rock() {
    return rock({rand_about(3000), 0, rand_from(-1000, 4000)}, {0, -rand_from(500, 1500), 0}, 512,
                rand_from(2048, 14336));
}

// The speed along z stays positive, 381 to 780 before the drag is taken off, so they all fly the
// same way.
Prop blown_rock() {
    return rock({rand_about(5000), rand_from(-500, 500), rand_from(-2000, 2000)},
                {0, -rand_from(50, 200), 780 - rand_below(400)}, 256, rand_from(1024, 11264));
}

// ---- The nova has its middle higher on the screen than the camera has.

constexpr int NOVA_FRAMES = 70, NOVA_Y = 90, CAMERA_Y = 120;
// Counted in frames of the nova, not in a speck's age, so that pictures and specks go out
// together.
constexpr Ramp NOVA_LEVEL = {{60, FULL_TINT}, {NOVA_FRAMES, 0, Curve::Quickening}};

// The height must grow with the distance to stay 30 lines up on the screen. With a projection
// distance of 300, something 6000 away is raised by 600. The lower bound of 1 avoids a division by
// zero.
Placement in_the_nova(int distance, int roll, Scale scale) {
    return {.at = {0, (NOVA_Y - CAMERA_Y) * distance / std::max(btl_projection_distance, 1), distance},
            .angles = {0, 0, roll},
            .scale = scale,
            .in = in_camera()};
}

// It flies at the eye.
struct Speck {
    // The nova's frame at its birth, which turns its age back into a place on NOVA_LEVEL.
    int born;
    int x = rand_about(1500), y = rand_about(1500);

    bool run(int age) const {
        // At age 19 this is 600, and at age 20 it would be 0 and the division below would fail.
        // The life in the return line and this speed belong together.
        const int z = 12000 - 600 * age;
        if (age > 0) {
            // The projection is done by hand, round the nova's middle instead of the camera's.
            const Xyz at = Xyz(x, y, 0).scaled(btl_projection_distance, z) + Xyz(BTL_VIEW_WIDTH / 2, NOVA_Y, 0);
            Pen::on_screen().dot({at, NOVA_LEVEL(born + age)});
        }
        // A speck also ends with the nova: one born in frame 60 has its last run at age 9, in
        // frame 69.
        return age + 1 < 20 && born + age + 1 < NOVA_FRAMES;
    }
};

}  // namespace

void show_bulging_sun() {
    constexpr int FRAMES = 20;
    eff_show(FRAMES, [](Frame frame) {
        // Counting from frame + 1 shows a small bulge at once, 204 of 4096, and the full one in
        // frame 19.
        eff_morph(files.model(SUN), [=](Xyz own) { return bulging(own, (frame + 1) * PSX_ONE / FRAMES); });
        eff_draw_model({files.model(SUN)}, {.angles = {0, -1024, 0}, .scale = 16384});
        eff_draw_model({files.model(SUN_HALO)}, {.angles = {0, 2048, 0}, .scale = 15360});
    });
}

void show_swelling_sun() {
    eff_show(364, [](Frame frame) {
        // It keeps its size up to frame 24, then grows by 18 a frame, to 6614 in frame 363.
        const int scale = 512 + 18 * std::max(frame - 24, 0);
        draw_swollen_sun({}, scale, frame);
        for (int n = 0; n < 2; n++) {
            eff_draw_model({files.model(CORONA + n), Brightness{64}},
                           eff_point_matrix({}, scale * 31 / 32, 0, {0, 0, (n ? -16 : 16) * frame}));
        }
    });
}

// A line of light, a ring, and six frames of a burst, of which one is white and one dark.
void show_ignition() {
    eff_show(16, [](Frame frame) {
        // Indexed by frame - 10. The gap at 1 is frame 11, filled by the white flash below, and
        // the gap at 4 is frame 14, which stays dark.
        constexpr int NONE = -1, BURST_MODELS[] = {0, NONE, 1, 2, NONE, 3};
        if (frame < 8) {
            // The line lengthens along a sine while its height shrinks from 32 along a cosine, so
            // it would be flat in frame 8, when it stops.
            const Scale line = {psx_sin(128 * frame), eff_cos(128 * frame, 32), 0};
            eff_draw_model({files.model(FLASH)}, eff_point_matrix({}, line, -1000));
        }
        if (frame.during(2, 9))
            eff_draw_model({files.model(SUN_RING)}, eff_point_matrix({}, 3 * psx_sin(128 * (frame - 2)), -1000));
        if (frame.at(11)) eff_screen_flash(255, 255, 255);
        if (frame >= 10 && BURST_MODELS[frame - 10] != NONE)
            eff_draw_model({files.model(BURSTS + BURST_MODELS[frame - 10])}, eff_point_matrix({}, 32512));
    });
}

// Rocks rise from the field, and then they are blown over the party.
void show_sun_over_the_party() {
    eff_show(240, [sparks = Swarm<Puff>()](Frame frame) {
        constexpr Xyz SUN_AT = {0, -4000, -8000};
        const int scale = 8192 + 64 * frame;
        draw_swollen_sun(SUN_AT, scale, frame);
        for (int n = 0; n < 3; n++) sparks.add(spark(SUN_AT, scale));
        // The last rock comes in frame 218 and lives 20 frames, so none outlasts the scene. Frame
        // 140 is 1537 of the timeline, where shake_party begins to push the party back.
        if (frame.during(0, 219, 2)) eff_task_add(frame < 140 ? lifted_rock() : blown_rock());
    });
}

void show_nova() {
    eff_show(NOVA_FRAMES, [specks = Swarm<Speck>()](Frame frame) {
        const int level = NOVA_LEVEL(frame);
        eff_draw_sprite({files.sprite(NOVA_FLARE), 0, level}, in_the_nova(6000, 0, PSX_ONE));
        for (int spin : {8, -8})
            eff_draw_sprite({files.sprite(NOVA_RING), 0, level}, in_the_nova(6000, spin * frame, 6144));
        eff_draw_model({files.model(NOVA_CORE), Brightness{level}},
                       in_the_nova(4000, 4 * frame, {12288, 12288, 32512}));
        // A speck is given only its birth frame and draws its own random place.
        for (int n = 0; n < 8; n++) specks.add({frame});
    });
}

}  // namespace swelling_sun
