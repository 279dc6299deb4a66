// The stage dims; rings of light run over the floor, motes rise from it, sparkles spiral down from above, and a column
// of light closes on the target.
#include "effects/kit/kit.h"

// Lights up the floor under the targets and posts their hits. The start function makes one swarm
// and hands it to a timeline for each target. The timeline adds rings and the column as tasks and
// the small lights to the swarm, so they can live on after its 36 frames. The enum gives positions
// in the file list below it, so the two must keep the same order.
enum { RING, COLUMN, LIGHT };
EffectFiles restoring_light_files("MAGIC/FULL", {glow_model("SONIC.RSD", 200).two_sided(),
                                                 glow_model("FULL_1.RSD", 200), picture("LIGHT.TIM")});

namespace {

EffectFiles& files = restoring_light_files;

// It may circle round the point that moves.
struct Glimmer {
    Xyz at, velocity;
    int drag = 0, life = 0;
    Ramp brightness;
    int radius = 0;
    Xyz angles = rand_angles();
    int scale = rand_from(1024, 1024);

    bool run(int age) {
        // The circling is worked out afresh from the age and is not written into the moving point,
        // so it adds to the flight without drift. At age 10 the offset has turned by 180, 690 and
        // 1200 from its random start. A radius of 0, as for a mote, leaves the light on its path.
        const Xyz out = eff_turned({radius, 0, 0}, angles + Xyz(18, 69, 120) * age);
        eff_draw_sprite_quad({files.texture(LIGHT), {-32, -32, 0, 0, 63, 63, 0x7888}, brightness(age)},
                             eff_point_matrix(at + out, scale));
        eff_fly(at, velocity, {}, drag);
        return age + 1 < life;
    }
};

Glimmer mote(Xyz ground) {
    return {ground + rand_on_ring(rand_below(1000)), {0, -rand_from(200, 200), 0}, 128, 15, dimming(10, 5)};
}

Glimmer sparkle(Xyz ground) {
    return {.at = ground + rand_on_ring(rand_from(500, 2500), -3000),
            .velocity = {0, rand_from(35, 50), 0},
            .life = 35,
            .brightness = {{0, 0}, {5, FULL_TINT}, {30, FULL_TINT}, {35, 0}},
            .radius = rand_from(10, 190)};
}

void restore(int row, const Swarm<Glimmer>& lights) {
    const Xyz ground = eff_hit_point(row).on_floor();
    const Prop ring = {.look = files.model(RING),
                       .at = ground,
                       .life = 15,
                       .scale = growing(128, 128),
                       .fade = fading_out(0, 15),
                       .facing = Facing::Floor};
    // Added at frame 25, it reaches full width and brightness at age 10, just as the hit is posted
    // in frame 35. The height has its own scale, so it stays at 2048 while the width closes to
    // nothing.
    const Prop column = {.look = files.model(COLUMN),
                         .at = ground,
                         .life = 50,
                         .scale = {{10, PSX_ONE}, {50, 0}},
                         .scale_y = 2048,
                         .fade = {{0, 4096}, {10, 0}, {30, 0}, {50, 4096}}};
    eff_timeline(36, [=](Frame frame) {
        if (frame.during(5, 30, 5)) eff_task_add(ring);
        for (int n = 0; n < 3; n++) {
            if (frame.during(10, 29)) lights.add(mote(ground));
            if (frame.during(15, 34)) lights.add(sparkle(ground));
        }
        if (frame.at(25)) eff_task_add(column);
        if (frame.at(35)) eff_hit_post(row);
    });
}

}  // namespace

void eff_magic51_start(const Cast& cast) {
    eff_stage_tint(0, 2048, 5, 75);
    eff_fan_out(cast.targets, 0, [lights = Swarm<Glimmer>(200)](int row) { restore(row, lights); });
    eff_sound_play(510, eff_sound_pan_targets(cast.targets));
}
