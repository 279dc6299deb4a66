#include "effects/kit/particles.h"

#include <algorithm>

namespace {

void move_on(auto& particle) {
    if (eff_fly(particle.at, particle.velocity, particle.gravity, particle.drag, particle.bounce))
        particle.spin = particle.spin.scaled(particle.bounce.grip);
    particle.angles += particle.spin;
}

int value_or(const std::optional<Ramp>& ramp, int frame, int usual) { return ramp ? (*ramp)(frame) : usual; }

int frame_shown(const Playing& playing, int age) {
    const int frame = playing.first + (playing.hold > 0 ? age / playing.hold : 0);
    return playing.loop > 0 ? frame % playing.loop : frame;
}

}  // namespace

bool eff_fly(Xyz& at, Xyz& velocity, Xyz gravity, int drag, Bounce bounce) {
    at += velocity;
    velocity += gravity - velocity.scaled(drag);
    if (bounce.rebound == 0 || at.y <= 0) return false;
    at.y = -at.y;
    velocity = velocity.scaled(bounce.grip).with_y(-velocity.scaled(bounce.rebound).y);
    return true;
}

bool Puff::run(int frame) {
    const int size = scale(frame);
    eff_draw_sprite({look, frame_shown(playing, frame), tint.scaled(brightness(frame), FULL_TINT)},
                    {.at = at,
                     .angles = angles,
                     .scale = {size, value_or(scale_y, frame, size), size},
                     .facing = facing,
                     .push = push,
                     .mirror = mirror,
                     .in = in});
    move_on(*this);
    return frame + 1 < (life > 0 ? life : (look.frames() - playing.first) * playing.hold);
}

bool Prop::run(int frame) {
    ModelLight light = Fade{fade(frame)};
    light.alpha = std::min(light.alpha, ModelLight(Brightness{brightness(frame)}).alpha);
    const int size = scale(frame);
    eff_draw_model({.model = fading && light.alpha < ModelLight{}.alpha ? fading : look, .light = light},
                   {.at = at,
                    .angles = angles,
                    .scale = {size, value_or(scale_y, frame, size), value_or(scale_z, frame, size)},
                    .order = order,
                    .facing = facing,
                    .push = push,
                    .mirror = mirror,
                    .in = in});
    move_on(*this);
    return frame + 1 < life;
}
