// Sparks shoot out of the target on all sides, and curl upwards as they slow down.
#include "effects/common/glitter.h"
#include "effects/kit/kit.h"

namespace {

// It twinkles twice before it dies.
constexpr int CELLS[] = {0, 1, 2, 3, 4, 5, 4, 3, 4, 5, 4, 3, 4, 5, 6, 7, 0};
constexpr int UPWARDS = -QUARTER_TURN;

struct Spark {
    Xyz at, heading;
    int speed = 0;  // in sixteenths
    int spin = 0, scale = 0;

    bool run(int frame) {
        eff_draw_sprite({glitter_strip(64, 0x7947), CELLS[frame]}, eff_point_matrix(at, scale));
        at += eff_turned({speed, 0, 0}, heading) >> 4;
        speed -= speed >> 3;
        heading += {spin, 0, (UPWARDS - heading.z) >> 2};
        return frame + 1 < std::ssize(CELLS);
    }
};

}  // namespace

void eff_item15_start(const Cast& cast) {
    const int targets = eff_mask_count(cast.targets), each_frame = targets == 1 ? 6 : 3;
    const Swarm<Spark> sparks;
    eff_fan_out(cast.targets, targets < 4 ? 0 : 10, [=](int row) {
        const Xyz heart = eff_hit_point(row);
        eff_sound_play(139, heart);
        eff_timeline(11, [=](Frame frame) {
            if (frame.at(10)) return eff_hit_post(row);
            for (int n = 0, yaw = rand_angle(); n < each_frame; n++, yaw += PSX_TURN / each_frame)
                sparks.add({heart, {0, yaw, 0}, 16 * rand_from(100, 400), rand_about(50), rand_from(4096, 8192)});
        });
    });
}
