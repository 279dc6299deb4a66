// Flares and lines converge on the attacker, which pelts the targets' ground until it smokes. Then one great shot
// pushes the smoke aside, and the view goes white.
#include "effects/enemy/shared/line_of_fire.h"
#include "effects/kit/flash.h"
#include "effects/kit/kit.h"
#include "effects/kit/over_floor.h"

// Builds up a barrage and ends it with one great shot. The entry point reads the attacker's muzzle
// and the targets' centre once, then drives a timeline of 90 frames: lights gather, bullets fly,
// dust and smoke rise, and at SHOT_FRAME shoot sends the shot. Smoke is told when it is added how
// long it has until then, and moves out of the way by itself. The enumerators number the file
// list, so an entry that is added or moved shifts those after it.
enum { RING, FLARE, GLOW, LINE, BULLETS, SHOT = BULLETS + 6, LAUNCH = SHOT + 3, TRAIL = LAUNCH + 2 };
enum { SMOKES = TRAIL + 1, DUST = SMOKES + 2, SHOT_LIGHT };
EffectFiles great_shot_files("weapon/dia_u", {glow_model("senkou2.rsd"),
                                              glow_model("hikari.rsd"),
                                              glow_model("hikari1.rsd"),
                                              glow_model("line.rsd"),
                                              glow_model("gan1.rsd"),
                                              glow_model("gan2.rsd"),
                                              glow_model("gan3.rsd"),
                                              glow_model("gan4.rsd"),
                                              glow_model("gan5.rsd"),
                                              glow_model("gan6.rsd"),
                                              glow_model("tama1.rsd"),
                                              glow_model("tama2.rsd"),
                                              glow_model("moto.rsd", 50),
                                              glow_model("hado1.rsd"),
                                              glow_model("hado.rsd"),
                                              glow_model("soto.rsd"),
                                              sprites("kemu1.tim", "kemu1.spt"),
                                              sprites("kemu2.tim", "kemu2.spt"),
                                              sprites("baku1.tim", "baku1.spt"),
                                              sprites("kou.tim", "kou.spt")});

namespace {

EffectFiles& files = great_shot_files;

// The smoke counts down to SHOT_FRAME, so moving it also moves the moment at which the smoke
// parts. The barrage, the flash and the hit have frames of their own and don't follow.
constexpr int SHOT_FRAME = 60, IN_FRONT = -1000;

// A quarter of a sine.
constexpr Ramp easing_to(int value, int frames) { return {{0, 0}, {frames, value, Curve::Slowing}}; }

void glow(Xyz at) {
    eff_show(80, [=](Frame frame) {
        // The glow is strongest near frame 41, where 25 * 41 is about a quarter turn, and is
        // almost gone by 80. Its size grows all the while, as 12 * 79 = 948 stays below a quarter
        // turn.
        eff_draw_model({files.model(GLOW), Fade{PSX_ONE - psx_sin(25 * frame)}},
                       eff_over_floor(eff_point_matrix(at, 6 * psx_sin(12 * frame), IN_FRONT), 300));
    });
}

Prop converging_flare(Xyz to) {
    // It starts 4000 away, in a random direction round +z. A fifteenth of the way back per frame
    // brings it to the muzzle as its life of 15 ends.
    const Xyz away = eff_turned({0, 0, 4000}, {rand_about(800), rand_about(800), 0}, Order::Xyz);
    return {.look = files.model(FLARE),
            .at = to + away,
            .velocity = -away / 15,
            .life = 15,
            .scale = easing_to(2048, 15),
            .angles = TIPPED_FORWARD,
            .facing = Facing::Eye,
            .push = IN_FRONT};
}

Prop converging_line(Xyz to) {
    // It moves along z in a space that is centred on the target point and tilted at random, so it
    // comes in from any side of that cone: 15 * 533 = 7995 of the 8000. The fade brings it out
    // mostly towards the end.
    return {.look = files.model(LINE),
            .at = {0, 0, 8000},
            .velocity = {0, 0, -533},
            .life = 15,
            .scale = 24576,
            .scale_y = 12288,
            .scale_z = 12288,
            .fade = {{0, 4096}, {15, 0, Curve::Quickening}},
            .angles = {1024, 0, 0},
            .in = inside({.at = to, .angles = {rand_about(800), 0, rand_angle()}, .order = Order::Zyx})};
}

Prop flash_ring(Xyz at) {
    return {.look = files.model(RING),
            .at = at,
            .life = 20,
            .scale = easing_to(24576, 20),
            .fade = easing_to(4096, 20),
            .angles = TIPPED_FORWARD,
            .facing = Facing::Eye,
            .push = IN_FRONT};
}

// Three models that lie along z.
struct Bullet {
    Xyz at, velocity;
    // Either the first three bullet models or the last three; the three of a set are drawn
    // together.
    int first_entry = BULLETS + 3 * rand_below(2);

    bool run(int frame) {
        // The bullet grows longer in flight, from its plain length at frame 0 to almost twice that
        // at frame 7, where 128 * 7 = 896 is near a quarter turn.
        const Placement place = {.scale = {PSX_ONE, PSX_ONE, PSX_ONE + psx_sin(128 * frame)},
                                 .in = eff_line_of_fire(at, velocity)};
        for (int n = 0; n < 3; n++) eff_draw_model({files.model(first_entry + n)}, place);
        at += velocity;
        // It ends after eight frames, or sooner once it is under the floor, since y grows
        // downwards. The move comes after the drawing, so a place below the floor is never drawn.
        return frame + 1 < 8 && at.y <= 0;
    }
};

// From a ring round the muzzle to one on the floor round the targets.
Bullet bullet(Xyz muzzle, Xyz centre) {
    // One angle serves both ends, which keeps the paths in order from the upright ring of 600 to
    // the flat one of 2000. At a quarter turn a bullet leaves 600 below the muzzle and lands 2000
    // towards -z from the centre.
    const int angle = rand_angle();
    const Aim aim = {muzzle + Xyz(eff_cos(angle, 600), eff_sin(angle, 600), 0),
                     centre + Xyz(eff_cos(angle, 2000), 0, -eff_sin(angle, 2000))};
    return {aim.from, aim.velocity(1000)};
}

Xyz thrown_up(int most) { return eff_turned({0, -rand_below(most), 0}, {rand_about(1024), rand_angle(), 0}); }

Puff dust(Xyz centre) {
    // The speed is 7/32 of the distance, so outer puffs move faster and the cloud widens evenly
    // until the drag slows it.
    const Xyz away = thrown_up(1200);
    const SpriteLook look = files.sprite(DUST);
    return {.look = rand_below(2) ? look.with_palette(64) : look,
            .at = centre + away,
            .velocity = away.scaled(7, 32),
            .drag = PSX_ONE / 8,
            .scale = 10240};
}

struct Smoke {
    Xyz centre;
    int pushed_from;  // its own frame in which the shot leaves
    // Members are initialised in the order of their declaration: at needs centre, and velocity
    // needs at. Reordering them would read a value that isn't set yet.
    Xyz at = centre + thrown_up(1500), velocity = (at - centre) / 4;
    SpriteLook look = files.sprite(SMOKES + rand_below(2));
    int level = 12;

    bool run(int frame) {
        eff_draw_sprite({look, frame / 2, 10 * level}, eff_point_matrix(at, 16384));
        velocity -= velocity / 8;
        at += velocity;
        // From the shot on the smoke darkens by one level a frame and is over after twelve at the
        // latest. Added at frame 45 it has pushed_from 15, and the level reaches 0 in its frame
        // 26. The level is tested first, so it isn't pushed in the frame that ends it.
        if (frame >= pushed_from && (--level == 0 || !give_way())) return false;
        return frame + 1 < look.frames();
    }

    // Out of a tube along z. False when it is right on its axis.
    bool give_way() {
        constexpr int TUBE_RADIUS = 2000;
        const Xyz outwards = {at.x - centre.x, at.y + 1000, 0};
        const int distance = eff_length(outwards);
        // A fifth of the missing distance per frame: at 1000 from the axis it moves out by (2000 -
        // 1000) / 5 = 200. The max stops smoke beyond the tube from being pulled back in.
        at += eff_with_length(outwards, std::max(TUBE_RADIUS - distance, 0) / 5);
        return distance > 0;
    }
};

// It is left unseen for three frames, until the shot is out of it.
Prop trail_ring(Xyz at, Xyz direction) {
    return {.look = files.model(TRAIL),
            .life = 20,
            .scale = growing(24576, -600),
            .fade = {{2, 4096}, {3, 950}, {20, 4096, Curve::Slowing}},
            .angles = TIPPED_FORWARD,
            .in = eff_line_of_fire(at, direction)};
}

void shoot(const Aim& aim) {
    // The + 0 turns the enumerator into an int. Without it the list would mix an enum with an int,
    // and the loop wouldn't compile.
    for (int entry : {LAUNCH + 0, LAUNCH + 1}) {
        eff_task_add(Prop{.look = files.model(entry),
                          .life = 20,
                          .scale = growing(24576, -450),
                          .scale_y = Ramp{{0, 0}, {6, 10800}},
                          .fade = easing_to(2048, 20),
                          .angles = TIPPED_FORWARD,
                          .in = eff_line_of_fire(aim)});
    }
    eff_show(6, [=, velocity = aim.velocity(1200)](Frame frame) {
        const Xyz at = aim.from + velocity * frame;
        for (int n = 0; n < 3; n++) {
            eff_draw_model({files.model(SHOT + n), Brightness{eff_cos(51 * frame, FULL_TINT)}},
                           {.angles = TIPPED_FORWARD, .scale = 18432, .in = eff_line_of_fire(at, velocity)});
        }
        eff_draw_sprite({files.sprite(SHOT_LIGHT), frame % 2, eff_sin(51 * frame, FULL_TINT)},
                        eff_point_matrix(at, 16384));
        // The ring is set one step ahead of the shot. As it stays hidden for three frames, the
        // shot is about two steps, or 2400, past it when it appears.
        eff_task_add(trail_ring(at + velocity, velocity));
    });
}

}  // namespace

void eff_enemy155_start(const Cast& cast) {
    const Xyz muzzle = eff_special_point(cast.attacker, SPECIAL_MUZZLE), centre = eff_targets_centre(cast.targets);
    const Swarm<Prop> lights;
    const Swarm<Bullet> bullets;
    const Swarm<Smoke> smoke;
    eff_stage_fade(3584, 20, {});
    eff_timeline(90, [=](Frame frame) {
        const int pan = eff_sound_pan_at(eff_position(cast.attacker));
        if (frame.at(0)) {
            glow(muzzle);
            eff_sound_play_on(1, 680, pan);
        }
        if (frame < 20) lights.add(converging_flare(muzzle));
        for (int n = 0; n < 4 && frame.during(10, 24); n++) lights.add(converging_line(muzzle));

        if (frame.at(30)) eff_sound_play_on(2, 302, pan);
        for (int n = 0; n < 4 && frame.during(30, 59); n++) bullets.add(bullet(muzzle, centre));
        for (int n = 0; n < 3 && frame.during(35, 49); n++) eff_task_add_second(dust(centre));
        // The difference is the smoke's own frame at which the shot leaves: 20 for smoke added at
        // 40. Smoke must be added before SHOT_FRAME for this to stay positive.
        for (int n = 0; n < 3 && frame.during(40, 54); n++) smoke.add({centre, SHOT_FRAME - frame});

        if (frame.during(SHOT_FRAME, 70, 5)) lights.add(flash_ring(muzzle));
        if (frame.at(SHOT_FRAME)) shoot({muzzle, centre.with_y(-800)});
        if (frame.at(70)) {
            // The white climbs along a quarter sine, so it is already at about 221 of 255 when the
            // hit comes ten frames later.
            eff_flash(30, {{0, 0}, {15, 255, Curve::Slowing}, {30, 0, Curve::Quickening}});
            eff_sound_play_on(1, 374, pan);
        }
        if (frame.at(80)) {
            eff_sound_play_on(2, 0);
            eff_hit_all(cast.targets);
        }
        // The frames run from 0 to 89, so this is the last one in which the stage can be told to
        // brighten again. With 90 the condition would never hold and the stage would stay dark.
        if (frame.at(89)) eff_stage_fade(0, 10);
    });
}
