#include "effects/kit/chance.h"

#include "effects/space.h"
#include "engine/random.h"

int rand_below(int count) { return count > 0 ? eng_rand() % count : 0; }
int rand_from(int first, int count) { return first + rand_below(count); }
int rand_about(int reach) { return reach > 0 ? rand_from(-reach, 2 * reach) : 0; }
int rand_sign() { return rand_below(2) ? 1 : -1; }
int rand_angle() { return rand_below(PSX_TURN); }
Xyz rand_angles() { return {rand_angle(), rand_angle(), rand_angle()}; }
Xyz rand_tumble(int step) { return {step * rand_from(-7, 15), 0, step * rand_from(-7, 15)}; }
Xyz rand_in_box(Xyz reach) { return {rand_about(reach.x), rand_about(reach.y), rand_about(reach.z)}; }
Xyz rand_in_box(int reach) { return rand_in_box({reach, reach, reach}); }
Xyz rand_on_ring(int radius, int y) { return eff_on_ring(rand_angle(), radius, y); }

Xyz rand_on_ball(int radius) {
    const int height = rand_about(PSX_ONE);
    return rand_on_ring(psx_sqrt(PSX_ONE * PSX_ONE - height * height), height).scaled(radius);
}

Xyz eff_random_point_near(int height, int spread) {
    constexpr int LEAN = 400;
    const int length = height + 2 * rand_below(spread) - spread;
    return eff_turned({0, length, 0}, {rand_about(LEAN), 0, rand_about(LEAN)}, Order::Xyz);
}
