#include "effects/kit/sprite_cloud.h"

#include "effects/kit/scales.h"

namespace {

// It is pushed towards the eye by its size, also while that changes.
struct CloudPuff {
    Puff puff;

    bool run(int age) {
        puff.push = -puff.scale(age) / 4;
        return puff.run(age);
    }
};

}  // namespace

void sprite_cloud_fill(const CloudBox& box, SpriteLook look, const SpriteCloud& cloud, int usual_scale) {
    eff_show(cloud.last_frame + 1, [=, puffs = Swarm<CloudPuff>()](Frame frame) {
        for (int n = 0; frame >= cloud.first_frame && n < cloud.a_frame; n++) {
            const int scale = usual_scale * rand_from(2048, 4096) / PSX_ONE;
            puffs.add({{.look = look,
                        .at = box.foot + Xyz(rand_about(box.reach), -rand_below(box.height), rand_about(box.reach)),
                        .life = cloud.life,
                        .playing = cloud.swells ? still(0) : Playing{},
                        .scale = cloud.swells ? Ramp{{0, 0}, {6, scale}, {7, scale}, {13, 0}} : scale,
                        .tint = cloud.tint}});
        }
    });
}

void sprite_cloud_round(int row, SpriteLook look, const SpriteCloud& cloud) {
    const Xyz heart = eff_hit_point(row);
    const int reach = eff_capped_size(row, 224, 1266);
    sprite_cloud_fill({heart.on_floor(), reach, -2 * heart.y}, look, cloud, eff_scale_for(reach, 450));
}
