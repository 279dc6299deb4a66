// The fifth strike: a fountain springs up before the attacker and throws a curling spout into the air, while a chain of
// flashes climbs over the target.
#include "effects/kit/shapes.h"
#include "effects/limits/seven_strikes/seven_strikes.h"
#include "effects/script_tasks.h"

namespace seven_strikes {
namespace {

constexpr int SPOUT_KEYS = 13, SPOUT_REACH = 450;

// A rope of water with a thick head, upright.
EffectMesh straight_spout() {
    constexpr int RINGS = 21;
    std::vector<OutlinePoint> outline;
    for (int ring = 0; ring <= RINGS; ring++) {
        const int along = PSX_ONE * ring / RINGS;
        // The radius is 0 on the first and last ring, which closes both ends. The inner sine bends
        // the outer one so that its peak comes a third of the way from the top: ring 7 has 125 +
        // 14 + 16 = 155. The 16 on odd rings makes ridges.
        const int radius = ring % RINGS ? eff_sin(psx_sin(along / 4) / 2, 125) + 14 + 16 * (ring % 2) : 0;
        outline.push_back({radius, eff_mix(-SPOUT_REACH, SPOUT_REACH, along)});
    }
    return sunlit(triangulated(mesh_lathe(outline, 14)), {10, 70, 190}, {170, 235, 255});
}

// It curls over more with every key, and wriggles.
Xyz curled(Xyz at, int key) {
    // 652 is about 4096 / 2 pi, which makes the arc as long as the straight rope, so bending does
    // not stretch it. Key 0 has a radius of 3260, and key 12 one of 250 with 1170 of angle to
    // either side of the middle, which stays in place.
    const int bend = 90 * (key + 1), radius = SPOUT_REACH * 652 / bend, angle = bend * at.y / SPOUT_REACH;
    return {at.x + eff_sin(5 * at.y + 400 * key, 45), eff_sin(angle, radius - at.z),
            radius - eff_cos(angle, radius - at.z)};
}

// Built once and left unchanged; each frame bends a fresh copy.
const EffectMesh SPOUT = straight_spout();

struct Spout {
    Xyz at, velocity;
    int gravity, scale, facing;
    int tilt = 0, tilt_speed = 5;

    bool run(int frame) {
        const int fade = fading_out(14, 6)(frame);
        // The spout is opaque until its fade begins, and is then added to the picture so that it
        // can grow faint. After key 12 it keeps its last shape.
        eff_draw_mesh(reshaped(SPOUT, [=](Xyz own) { return curled(own, std::min(frame, SPOUT_KEYS - 1)); }),
                      {.blend = fade == 0 ? Blend::Opaque : Blend::Add, .fade = fade, .front_only = true},
                      {.at = at, .angles = {tilt, facing + 2048, 0}, .scale = scale});
        eff_fly(at, velocity, {0, gravity, 0});
        // Once it falls, its speed is cut to a quarter each frame, so the water hangs in the air
        // and does not drop.
        if (velocity.y > 0) velocity.y >>= 2;
        gravity += gravity / 14;
        // The tilt speeds up: it reaches 5 after frame 8, 15 after frame 9 and 30 after frame 10.
        if (frame > 7) tilt += std::exchange(tilt_speed, tilt_speed + 5);
        return frame < 20;
    }
};

struct Droplet {
    Xyz at;
    int speed, gravity, scale;
    int delay = rand_below(4);

    bool run(int age) {
        // The wait counts towards the age, so a droplet that starts late lives shorter, and those
        // born together fade together.
        if (age < delay) return true;
        eff_draw_sprite({.look = files.sprite(DROPLET), .tint = dimming(2, 8)(age)},
                        eff_point_matrix(at, scale, -(scale >> 3)));
        at.y += speed;
        speed += gravity;
        if (speed > 0) speed >>= 1;
        gravity += gravity >> 5;
        return age < 10;
    }
};

Droplet droplet(Xyz source, int size) {
    // Sizes are in 256ths: at 256 the speed is 470 and the gravity 58. Speed is negated below
    // because upwards is negative.
    const int speed = size * 470 / 256, gravity = size * 58 / 256;
    return {source + rand_in_box(size * 580 / 256).with_y(-rand_below(size * 300 / 256)), -rand_from(speed, speed / 4),
            rand_from(gravity, gravity / 4), size * rand_from(1792, 1280) >> 9};
}

void spring_up(int attacker, Xyz source, int size) {
    const Xyz hips = eff_part_point(attacker, HIPS);
    // A twentieth of the way to the hips each frame carries the spout from the source to above the
    // attacker during its 20 frames. Only the sideways part is kept; the rise depends on size.
    eff_task_add(Spout{source.with_y(-size * 400 / 256), ((hips - source) / 20).with_y(-size * 480 / 256),
                       size * 60 / 256, 16 * size, eff_facing(attacker)});
    const int height = size * PSX_ONE / 750;
    Prop fountain = swelling(FOUNTAIN, source, height / 3, SEVEN_EIGHTHS, 14, 20);
    // The fountain's height gets its own ramp, apart from the widening that swelling set up.
    fountain.scale_y = growing(height, -height / 24);
    eff_task_add(fountain);
    eff_task_add(swelling(SPLASH, source, size * PSX_ONE / 1350, SEVEN_EIGHTHS, 14, 20));
    eff_sound_play(406, hips);
}

// Only x and z follow the target. The heights are fixed, so the chain climbs to -2000 whatever the
// target's size.
void climb_with_flashes(int target, Frame frame) {
    constexpr std::pair<int, int> HEIGHTS[] = {{9, -200},   {10, -600},  {12, -900},
                                               {15, -1100}, {16, -1500}, {18, -2000}};
    for (const auto& [due, height] : HEIGHTS)
        if (frame.at(due))
            eff_wink(files.model(FLASH), (eff_hit_point(target) + rand_in_box(250)).with_y(height),
                     rand_from(3328, 1024) * 2457 / PSX_ONE);
}

}  // namespace

void wellspring(int attacker, int target) {
    // The lower limit keeps the water visible for a small attacker. The droplets have a lower
    // ceiling of their own, 1266.
    const int size = std::clamp(eff_size(attacker) + 50, 256, 1600);
    eff_timeline(24, [=, spray = Swarm<Droplet>()](Frame frame) {
        const Xyz source = (eff_part_point(attacker, HIPS) + eff_ahead(attacker, size * 300 / 256)).on_floor();
        if (frame.at(10)) spring_up(attacker, source, size);
        for (int n = 0; n < 18 && frame.during(10, 13); n++)
            spray.add(droplet(source, std::clamp(eff_size(attacker), 256, 1266)));
        climb_with_flashes(target, frame);
        if (frame.at(10, 16)) {
            eff_weapon_flash_start(attacker);
            kick_up_dust(attacker, KICKING_FOOT);
        }
        if (frame.at(11)) eff_hit_post(target);
    });
}

}  // namespace seven_strikes
