// Drops fountain from the attacker, always towards +z, without a sound.
#include "effects/enemy/shared/particles.h"
#include "effects/kit/kit.h"

enum { DROP };
EffectFiles drop_spray_files("SPECIAL/MAGEND", {sprites("CHI_1.TIM", "CHI_1.SPT").darkened()});

namespace {

constexpr int FRAMES = 56;

struct Drop {
    std::shared_ptr<const bool> dried_up;
    Xyz at;
    Xyz velocity = eff_turned({0, 0, 100}, {rand_from(350, 500), rand_about(250), 0});

    bool run(int) {
        eff_draw_sprite({drop_spray_files.sprite(DROP)}, eff_point_matrix(at, 512));
        velocity.y += 3;
        at += velocity;
        return at.y <= 0 && !*dried_up;
    }
};

}  // namespace

// Each target has its spray, but the first that is over ends the drops of all.
void eff_enemy145_start(const Cast& cast) {
    const auto dried_up = std::make_shared<bool>(false);
    const Swarm<Drop> drops;
    eff_fan_out(cast.targets, 4, [=](int row) {
        eff_timeline(FRAMES, [=](Frame frame) {
            if (frame.at(FRAMES - 1)) {
                eff_hit_post(row);
                *dried_up = true;
            }
            drops.add({dried_up, eff_hit_point(cast.attacker) + rand_in_box(100)});
        });
    });
}
