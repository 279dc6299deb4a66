// What several of the strikes show.
#include "effects/kit/pen.h"
#include "effects/limits/seven_strikes/seven_strikes.h"
#include "effects/limits/shared/light_blade.h"
#include "effects/script_tasks.h"

namespace seven_strikes {

void show_impact(Entry entry, Xyz at, int scale, int palette_row) {
    eff_task_add(Puff{.look = files.sprite(entry).with_palette(64 * palette_row),
                      .at = at,
                      .life = 8,
                      .scale = scale,
                      .push = -(scale >> 3)});
}

void kick_up_dust(int attacker, int foot) {
    const Xyz at = eff_part_point(attacker, foot);
    eff_splash_spawn(at, PSX_ONE, PSX_ONE);
    // The second splash strays sideways but only downwards, by less than 30, because with_y
    // replaces the height that the box gave.
    eff_splash_spawn(at + rand_in_box(50).with_y(rand_below(30)), PSX_ONE, PSX_ONE);
}

void draw_glow_disc(const Placement& place, int radius, int sides, Rgb centre, Rgb rim) {
    const auto on_rim = [&](int side) {
        // Multiplying before dividing puts the corner for side == sides on exactly one whole turn,
        // which closes the fan without a gap.
        const int angle = PSX_TURN * side / sides;
        return Corner{{eff_cos(angle, radius), eff_sin(angle, radius), 0}, rim};
    };
    const Pen pen(place);
    for (int side = 0; side < sides; side++) pen.triangle({{}, centre}, on_rim(side + 1), on_rim(side));
}

// Upwards is negative y, so a point on the floor (y 0) is lifted to -10 while one at -300 stays.
// The life is one more than last_frame because frames count from 0.
Prop swelling(Entry entry, Xyz at, int size, int kept, int fades_from, int last_frame) {
    return {.look = files.model(entry),
            .at = at.with_y(std::min(at.y, -10)),
            .life = last_frame + 1,
            .scale = damped(size, size, kept),
            .fade = fading_out(fades_from, last_frame - fades_from)};
}

void add_blade(Xyz root, const BladeKind& kind) {
    const Xyz way = eff_with_length(rand_in_box(2048));
    // The lambda keeps its own running distance between frames. The curl pushes the tip sideways,
    // and setting the length again afterwards turns that push into a change of direction, so the
    // blade's length follows speed alone.
    const auto move = [kind, distance = kind.distance](LightBlade& blade) mutable {
        blade.twist(rand_from(30, 60), blade.tip - blade.root);
        distance += kind.speed;
        blade.tip = blade.root + eff_with_length(blade.tip + blade.across.scaled(kind.curl) - blade.root, distance);
    };
    LightBlade blade = {.root = root,
                        .tip = root + way.scaled(kind.distance),
                        .across = eff_any_right_angle_to(way),
                        .width = kind.width,
                        .widening = kind.width,
                        .last_frame = kind.last_frame,
                        .colour = {128, 128, 160},
                        .move = move};
    // Turning the blade about its own length gives its flat side a random facing; without this,
    // blades with the same direction would all lie alike.
    blade.twist(rand_angle(), way);
    eff_task_add(std::move(blade));
}

}  // namespace seven_strikes
