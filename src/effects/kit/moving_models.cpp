#include "effects/kit/moving_models.h"

#include "effects/kit/kit.h"
#include "effects/kit/shake.h"

namespace {

void tear_up_floor(const ModelTrail& ball, Xyz ground, int frame) {
    const Xyz thrown = rand_on_ring(120, -rand_from(50, 300));
    eff_task_add(eff_debris_sprite_task(DEBRIS_LARGE, ball.debris, rand_below(7), ground, thrown));
    if (frame % 3 == 0 && ball.dust) ball.dust(ground + rand_in_box({2000, 0, 2000}));
}

}  // namespace

void GlaringBall::draw(Xyz at, const Space& in, int frame, int level) const {
    for (const ModelLook& model : models)
        eff_draw_model({model, Brightness{16 * level}}, {.angles = {-1024, 0, 0}, .scale = scale, .in = in});
    eff_draw_sprite({glare, frame % 2, 20 * level}, eff_point_matrix(at, glare_scale));
}

void eff_model_trail_task(const ModelTrail& ball) {
    eff_timeline(20, [=](Frame frame) {
        int& level = *ball.level;
        const Xyz at = ball.at + ball.velocity * frame, next = at + ball.velocity;
        PsxMatrix place = ball.orientation;
        GlaringBall{ball.models, ball.glare, 12288, 16384}.draw(at, in_frame(psx_trans_matrix(place, at)), frame,
                                                                level);
        if (frame % 2 == 0 && ball.trail) ball.trail(next);
        if (next.y < 0) tear_up_floor(ball, next.on_floor(), frame);
        if (frame > 12) level--;
    });
}

void eff_growing_model_task(const GrowingModel& blast) {
    constexpr int FRAMES = 30, SKINS = 10;
    eff_show(FRAMES, [=](Frame frame) {
        const int level = blast.level - std::max(frame - 15, 0);
        const Placement place = {.at = blast.at, .scale = 1024 * frame};
        eff_draw_model({blast.core, Fade{PSX_ONE - 128 * level}}, place);
        eff_draw_model({{blast.first_skin.files, blast.first_skin.entry + frame % SKINS}, Brightness{8 * level}},
                       place);
        eff_draw_sprite({.look = blast.glare, .tint = 8 * level}, eff_point_matrix(blast.at, 8192));
    });
    eff_shake({FRAMES - 1, -32, Shaken::Focus});
}

void eff_spiral_model_task(const SpiralModel& spiral) {
    eff_timeline(30, [=](Frame frame) {
        const int angle = spiral.angle + (spiral.backwards ? -64 : 64) * frame;
        const Xyz at = spiral.centre + eff_on_ring(angle, spiral.radius, 133 * frame);
        eff_draw_model({spiral.model}, {.at = at, .angles = {256 * frame, 512 * frame, 0}});
        if (frame.at(29) && spiral.landed) spiral.landed(at);
    });
}

void eff_glow_model_task(const GlowModel& light) {
    eff_timeline(ENDLESS, [=, brightness = light.brightness](Frame frame) mutable {
        const Xyz at = light.at + light.velocity * std::min<int>(frame, 20);
        eff_draw_model({.model = light.model, .light = Brightness{brightness}, .palette = frame % 5 * 192},
                       {.at = at, .angles = {0, 128 * frame, 0}, .scale = 12288});
        if (frame < 20) brightness += 6;
        if (frame.during(20, 49) && light.ring) light.ring(at, rand_angle());
        if (frame.during(38, 42, 2))
            eff_orbit_sprite_task(light.circling, at - Xyz(0, 500, 0), light.velocity * -2, (frame - 38) / 2 + 5,
                                  light.sparks);
        return frame <= 50 || (brightness -= 6) > 0;
    });
}

void eff_whirl_model_task(ModelLook first, ModelLook second, Xyz at) {
    for (const ModelLook& model : {first, second}) {
        eff_task_add(Prop{.look = model,
                          .at = at.on_floor(),
                          .life = 45,
                          .scale = {{0, 0}, {15, 5376}, {45, 9472}},
                          .scale_y = Ramp{{15, 5376}, {45, 9472}},
                          .brightness = {{0, 0}, {15, FULL_TINT}, {45, 0}},
                          .spin = {0, 128, 0}});
    }
}
