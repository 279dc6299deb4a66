// The spear in the rider's hand, on its way up, through the clouds and down again, and what it does where it lands.
#include "effects/kit/bones.h"
#include "effects/kit/scales.h"
#include "effects/kit/trail.h"
#include "effects/summons/shared/drifting.h"
#include "effects/summons/spear_rider/scenes.h"

namespace spear_rider {
namespace {

constexpr int HAND = 8;
// The ends of the spear in its own space, with the point towards positive y, which is down when it
// is not turned.
constexpr Xyz BUTT = {0, -2515, 0}, POINT = {0, 2681, 0};
// Counted from wield_spear's start at the director's frame 100: it is thrown at 262, meets the
// clouds as open_sky starts at 280, is gone at 315 and falls from 360.
constexpr int THROWN = 162, AT_THE_CLOUDS = 180, GONE = 215, FALLING = 260, OVER = 295;

int eased(int age, int frames, int ease) { return eff_camscript_ease_c(age * PSX_ONE / frames, ease); }

// The tilt is nearly half a turn, so that the spear's positive y leads almost straight up. It
// grows from its own size towards three times that as it nears the eye.
Placement rising(Xyz hand, int age) {
    constexpr Xyz TILT = {1995, 0, 0};
    constexpr int FRAMES = AT_THE_CLOUDS - THROWN;
    return {.at = hand + eff_turned({0, 30000, 0}, TILT).scaled(eased(age, FRAMES, -896)),
            .angles = TILT,
            .scale = PSX_ONE + 2 * eased(age, FRAMES, -640)};
}

// It shrinks towards its point, and so seems to fly much further than it does.
Placement piercing(int age) {
    constexpr Xyz TILT = {1344, 0, 0};
    constexpr int FRAMES = GONE - AT_THE_CLOUDS;
    const int scale = eff_capped_scale(eff_mix(15 * PSX_ONE, PSX_ONE / 8, eased(age, FRAMES, 1279)));
    // The last term makes up for the shrinking: whatever the scale, the point lies at the mixed
    // value plus 2681, and so travels evenly from -4319 towards 7931. Without it the point would
    // be drawn back towards the spear's origin.
    const int along = eff_mix(-7000, 5250, eased(age, FRAMES, 511)) + POINT.scaled(PSX_ONE - scale).y;
    return {.at = Xyz(0, SKY_HEIGHT, 0) + eff_turned({0, along, 0}, TILT), .angles = TILT, .scale = scale};
}

// It drops 3000 a frame. After five frames the point is at -2700 + 2681 = -19, just above the
// floor, where it stays. That is frame 365, when strike is called.
Placement falling(int age) { return {.at = TARGET.with_y(Ramp{{0, -17700}, {5, -2700}}(age))}; }

Prop wind_ring(const Show& show, Xyz at, int size) {
    return {.look = files.model(WIND),
            .at = at,
            .velocity = {0, -50, 0},
            .life = 10,
            .scale = {{0, size}, {10, size * 3 / 2}},
            .fade = {{0, 4096}, {5, 0}, {10, 4096}},
            .angles = {0, rand_angle(), 0},
            .spin = {0, 128, 0},
            .in = show.in};
}

// It slows down on its way out, and rises ever faster.
Drifting fire(const Show& show, int direction) {
    return {{.look = files.sprite(FIRE),
             .at = TARGET,
             .velocity = eff_on_ring(direction, rand_from(200, 200)),
             .gravity = {0, -15, 0},
             .scale = 16384,
             .push = -512,
             .in = show.in},
            level_speed_kept(3584)};
}

}  // namespace

void wield_spear(const Show& show) {
    eff_show(OVER, [=, trail = Trail(2), hand = Xyz()](Frame frame) mutable {
        // For these 45 frames it is out of sight and leaves no trail.
        if (frame.during(GONE, FALLING - 1)) return;
        // The spear jumps to a new place at these frames, and an old trail would be drawn right
        // across the gap.
        if (frame.at(THROWN, AT_THE_CLOUDS, FALLING)) trail = Trail(2);
        const PsxMatrix grip = eff_bone_in_world(SPECIAL_ROW, HAND);
        // Kept from this one frame, so that the flight does not follow the hand. It must be set
        // before rising reads it below.
        if (frame.at(THROWN)) hand = show.local(grip.translation());

        Placement spear = frame < THROWN          ? Placement{}
                          : frame < AT_THE_CLOUDS ? rising(hand, frame - THROWN)
                          : frame < GONE          ? piercing(frame - AT_THE_CLOUDS)
                                                  : falling(frame - FALLING);
        // Until the throw the spear lies unturned in the bone's space. From then on its places are
        // in the show's, which is why the hand was converted.
        spear.in = frame < THROWN ? in_frame(grip) : show.in;
        eff_draw_model({files.model(SPEAR)}, spear);
        eff_draw_model({files.model(SPEAR_GLOW)}, spear);
        // Taken in the world, so that the trail holds whichever space the spear is in.
        trail.add(eff_world_point(inside(spear), BUTT), eff_world_point(inside(spear), POINT));
        trail.draw(Pen({}), {128, 0, 64});
    });
}

// They last ten frames from 355, and so have faded as the spear lands.
void add_wind_rings(const Show& show) {
    eff_task_add(wind_ring(show, {-200, 0, 3200}, 768));
    eff_task_add(wind_ring(show, {200, -200, 3400}, 1024));
    eff_task_add(wind_ring(show, {-250, -400, 3500}, 1280));
    eff_task_add(wind_ring(show, {50, -600, 3600}, 1024));
}

void strike(const Show& show, Xyz hit_point) {
    eff_task_add(Prop{.look = files.model(RING),
                      .at = TARGET,
                      .life = 15,
                      .scale = {{0, 0}, {15, 3 * PSX_ONE, Curve::Slowing}},
                      .fade = fading_out(5, 10),
                      .in = show.in});
    eff_task_add(Prop{.look = files.model(FLASH),
                      .at = hit_point,
                      .life = 10,
                      .scale = {{0, 0}, {5, 16384}},
                      .fade = fading_out(5, 5),
                      .facing = Facing::Eye});
    constexpr int FIRES = 20;
    // The circle is cut into 20 parts of about 204, and each fire takes a random direction within
    // its own: n = 1 gives 204 and up to 204 more. So they go out on all sides without an even
    // pattern.
    for (int n = 0; n < FIRES; n++) eff_task_add(fire(show, rand_from(n * PSX_TURN / FIRES, 204)));
}

}  // namespace spear_rider
