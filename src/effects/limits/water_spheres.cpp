// A sphere of water swells over a disc at each target's feet, while cyan lines rush in; it bursts in two rings of
// splashes.
#include "effects/kit/kit.h"
#include "effects/limits/shared/rushing_lines.h"

enum { SPHERE, DISC, SPLASH };
EffectFiles water_spheres_files("LIMIT2/LB50", {glow_model("SUIKYU.RSD"), glow_model("JIMEN.RSD"),
                                                sprites("SHISUI.TIM", "SHISUI.SPT")});

namespace {

EffectFiles& files = water_spheres_files;

void splash(Xyz at) {
    const Swarm<Puff> drops;
    for (int tilt : {-512, 512})
        for (int angle = 0; angle < PSX_TURN; angle += 256)
            drops.add({.look = files.sprite(SPLASH),
                       .at = at,
                       .velocity = eff_turned(eff_on_ring(angle, 200), {0, 0, tilt}),
                       .life = 15,
                       .playing = still(0),
                       .scale = 2048,
                       .brightness = dimming(0, 16)});
}

void swell(int row) {
    const Xyz heart = eff_hit_point(row);
    for (int entry : {SPHERE, DISC})
        eff_task_add(Prop{.look = files.model(entry),
                          .at = heart.with_y(-3),
                          .life = 40,
                          .scale = growing(0, std::min(eff_size(row) / 2, 800)),
                          .fade = growing(0, 100)});
    eff_show(40, [=, lines = Swarm<RushingLine>()](Frame frame) {
        for (int n = 0; frame < 20 && n <= (20 - frame) / 4; n++)
            lines.add({heart, {rand_angle(), rand_angle(), 0}, 6000, {0, 128, 128}});
        if (frame.at(35)) splash(heart);
    });
}

}  // namespace

void eff_limit50_start(const Cast& cast) {
    eff_timeline(110, [=](Frame frame) {
        if (frame.at(60)) {
            for (int row : RowsOf{cast.targets}) swell(row);
            eff_sound_play(304);
        }
        if (frame.at(100)) {
            eff_hit_all(cast.targets);
            eff_sound_play(108);
        }
    });
}
