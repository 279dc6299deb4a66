/*
 * Bubble draws itself and then moves on, once a frame, while the two makers only fill in a Puff
 * with a random place, size or delay for others to run.
 */
#include "effects/enemy/shared/particles.h"

#include "effects/kit/chance.h"

bool Bubble::run(int frame) {
    constexpr int LIFE = 17;
    constexpr Ramp TINT = {{10, FULL_TINT}, {16, 2}};
    eff_draw_sprite({.look = look, .tint = TINT(frame)}, eff_point_matrix(at, scale, -scale / 8));
    at += velocity;
    // x and z lose an eighth, but y gains one: -80 becomes -90.
    velocity -= (velocity >> 3).with_y(-(velocity.y >> 3));
    return frame + 1 < LIFE;
}

Delayed<Puff> eff_late_spark(SpriteLook look, Xyz at, int usual_scale, Rgb tint) {
    const int scale = usual_scale * rand_from(3072, 2560) / PSX_ONE;
    return {rand_below(6), {.look = look, .at = at, .life = 16, .scale = scale, .tint = tint, .push = -scale / 8}};
}

Puff eff_drifting_sparkle(SpriteLook look, Xyz near) {
    return {.look = look, .at = near + rand_in_box(600), .velocity = rand_on_ball(60), .scale = 6144};
}
