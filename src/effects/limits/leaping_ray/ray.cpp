/*
 * Draws the smoke at the weapon's muzzle and then the ray, as tasks that run on by themselves once
 * started. For its first frames the ray widens along the weapon while rings spread from the
 * muzzle. After that GroundPoint moves the spot where it lands by one step a frame, and the ray is
 * aimed and stretched from the muzzle to that spot, which throws up hits and smoke. The ray's
 * placement is shared with the streaks beside it, so it has to be brought up to date before they
 * are drawn.
 */
#include "effects/limits/leaping_ray/ray.h"

#include "effects/kit/aim.h"
#include "effects/kit/axial.h"
#include "effects/kit/camera_path.h"
#include "effects/kit/crowd.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"
#include "effects/limits/shared/weapon.h"

namespace leaping_ray {
namespace {

EffectFiles& files = leaping_ray_files;
constexpr int RAY_LENGTH = 12500, RAY_WIDTH = 3328;
// After the opening 100 frames are left: up to 90 for the legs, and the rest for running on past
// the last target.
constexpr int OPENING = 15, RAY_FRAMES = 115;

// The point at which the ray meets the ground. On each leg it goes straight to a target, and then bends to the next.
class GroundPoint {
public:
    // Three targets give legs of 30 frames, 15 straight and 15 turning. Two give 45, split into 22
    // and 23, the odd frame going to the turn. The mask must not be empty, as the first row is
    // read and the count divides.
    explicit GroundPoint(RowMask targets)
        : ahead_(RowsOf{targets}.begin()),
          leg_frames_(90 / eff_mask_count(targets)),
          turn_frames_(leg_frames_ - leg_frames_ / 2),
          at_(eff_hit_point(*ahead_).on_floor() + rand_in_box({1000, 0, 1000})) {}

    // A new leg fixes its straight step so that the target is reached in half the leg, then moves
    // ahead_ on to the next row. While turning, kept falls with frames_left_, so the old step
    // gives way to one that is aimed afresh each frame. Once no row is left, frames_left_ no
    // longer counts down, so ahead_ is not read past its end.
    Xyz step() {
        if (frames_left_ == 0) {
            straight_ = towards_next(leg_frames_ / 2);
            ++ahead_;
            frames_left_ = leg_frames_;
        }
        const bool turning = frames_left_ <= turn_frames_;
        if (turning && ahead_.mask == 0) return at_ += straight_;  // the last leg never ends
        const int kept = turning ? eff_camscript_ease_c(frames_left_ * PSX_ONE / turn_frames_, 304) : PSX_ONE;
        frames_left_--;
        return at_ += turning ? eff_mix(towards_next(turn_frames_), straight_, kept) : straight_;
    }

private:
    Xyz towards_next(int frames) const { return (eff_hit_point(*ahead_).on_floor() - at_) / frames; }

    // The constructor fills the members in this order, and each one may need those before it:
    // turn_frames_ reads leg_frames_, and at_ reads ahead_.
    decltype(RowsOf{0}.begin()) ahead_;
    int leg_frames_, turn_frames_, frames_left_ = 0;
    Xyz at_, straight_;
};

// A white line beside the ray, which is drawn out twice.
struct Streak {
    // Points at the Ray's own placement, so the line follows the ray as it swings. The Ray must
    // therefore stay where it is in memory while streaks live.
    const Placement* ray;
    // The start is drawn after the length, because its range depends on it.
    int x = rand_about(1500), length = rand_from(500, 1500), start = rand_from(1000, RAY_LENGTH - length - 1000);

    // With a length of 900 it draws nothing, 300, then 600 from the start; then nothing, 300, and
    // 600 again, now growing back from the far end.
    bool run(int frame) const {
        const int drawn = length * (frame % 3) / 3, from = frame < 3 ? start : start + length - drawn;
        if (drawn > 0) Pen(*ray, {.blend = Blend::Opaque}).line({{x, from, 0}, 255}, {{x, from + drawn, 0}, 255});
        return frame < 5;
    }
};

Prop opening_ring(int attacker) {
    return {.look = files.model(RING),
            .at = {0, 0, -MUZZLE},
            .life = 10,
            .scale = {{0, 0}, {10, 12288}},
            .fade = fading_out(0, 10),
            .in = on_weapon(attacker)};
}

void scorch(const Swarm<Puff>& puffs, Xyz spot) {
    // Each hit has its own third of the circle, and each smoke puff below its own half, so they
    // cannot all bunch up on one side.
    for (int n = 0; n < 3; n++)
        puffs.add({.look = files.sprite(HIT),
                   .at = spot + eff_on_ring(rand_from(n * PSX_TURN / 3, PSX_TURN / 3), 1000),
                   .scale = 20480});
    for (int n = 0; n < 2; n++)
        puffs.add({.look = files.sprite(SMOKE),
                   .at = spot + eff_on_ring(rand_from(n * PSX_TURN / 2, HALF_TURN), rand_from(500, 700)),
                   .velocity = {0, -rand_from(50, 50), 0},
                   .scale = rand_from(16384, 8192)});
}

struct Ray {
    int attacker;
    GroundPoint ground;
    Placement place = {};
    Crowd<Streak> streaks{};
    Swarm<Puff> puffs{};

    // Rings start on frames 0, 5 and 10. The width grows from 0 to 3106 on frame 14, and is full
    // from frame 15 on.
    bool run(int frame) {
        Aim aim = {eff_weapon_point(attacker, MUZZLE), eff_weapon_point(attacker, RAY_LENGTH)};
        if (frame < OPENING) {
            if (frame % 5 == 0) eff_task_add(opening_ring(attacker));
            place.scale = {frame * RAY_WIDTH / OPENING, RAY_WIDTH, RAY_WIDTH};
        } else {
            aim.to = ground.step();
            scorch(puffs, aim.to);
            place.scale = {RAY_WIDTH, aim.scale_for(RAY_LENGTH), RAY_WIDTH};
        }
        place.in = eff_axial_space(aim.from, aim.to - aim.from);
        eff_draw_model({files.model(RAY)}, place);
        // Streaks last six frames, so those added on frame 107 are gone before the ray ends after
        // frame 114.
        for (int n = 0; frame < 108 && n < 5; n++) streaks.add({&place});
        streaks.run();
        return frame + 1 < RAY_FRAMES;
    }
};

}  // namespace

// The puffs of a frame are strung out along the way that the muzzle has come.
void stream_smoke(int attacker) {
    eff_show(35, [attacker, smoke = Swarm<Puff>(), last = eff_weapon_point(attacker, MUZZLE)](Frame) mutable {
        const Xyz now = eff_weapon_point(attacker, MUZZLE), before = last;
        // The four puffs stand at the muzzle and at one, two and three quarters of the way back to
        // the earlier point.
        for (int n = 0; n < 4; n++) {
            last = eff_mix(now, before, n * PSX_ONE / 4);
            smoke.add({.look = files.sprite(MUZZLE_SMOKE),
                       .at = last,
                       .velocity = rand_on_ring(rand_from(50, 100)),
                       .gravity = {0, -10, 0},
                       .drag = 1536,
                       .scale = rand_from(2048, 2048)});
        }
    });
}

void fire_ray(const Cast& cast) {
    eff_task_add(Ray{cast.attacker, GroundPoint(cast.targets)});
    // The flash stays where the muzzle was at this call, while the ray looks the muzzle up on
    // every frame. It grows for 3 frames and fades for 5, which makes up its life of 8.
    eff_task_add(Prop{.look = files.model(FLASH),
                      .at = eff_weapon_point(cast.attacker, MUZZLE),
                      .life = 8,
                      .scale = {{0, 0}, {3, 8192}},
                      .fade = fading_out(3, 5),
                      .facing = Facing::Eye});
}

}  // namespace leaping_ray
