// Blows flash all over the first target, and the last one bursts in red streaks.
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"
#include "effects/kit/scales.h"

enum { IMPACT, BLOW };
EffectFiles punches_files("BLUE/FISTS", {sprites("IMPACT.TIM", "IMPACT.SPT"), sprites("BLOW.TIM", "BLOW.SPT")});

namespace {

constexpr int HIT = 9;

Puff blow(Xyz heart, int size) {
    const int scale = rand_from(2048, 4096) * size / 400, half_height = -heart.y / 2;
    return {.look = punches_files.sprite(BLOW),
            .at = heart + Xyz(rand_about(size), half_height - rand_below(3 * half_height), rand_about(size)),
            .life = 2,
            .playing = still(0),
            .scale = growing(scale, -scale / 2)};
}

struct Streak {
    Xyz from, line, velocity;

    bool run(int age) const {
        const int strength = PSX_ONE - 512 * age;
        Pen({from + velocity * age})
            .line({{}, Rgb(80, 20, 28).scaled(strength)}, {line, Rgb(240, 80, 96).scaled(strength)});
        return age < 8;
    }
};

// Those of one frame lean the same way.
void burst(const Swarm<Streak>& streaks, Xyz heart, int size) {
    const Xyz lean = rand_in_box(size);
    const int pace = size / 8 + 55;
    for (int n = 0; n < 18; n++) {
        const Xyz way = eff_with_length(lean + rand_in_box(size)), line = way.scaled(rand_from(size / 10 + 140, 32));
        const Xyz velocity = way.scaled(rand_from(pace, 31) + (way.x + way.y + way.z < 0 ? pace / 2 : 0));
        streaks.add({heart + Xyz(line.y, velocity.z, line.x), line, velocity});
    }
}

}  // namespace

void eff_eskill17_start(const Cast& cast) {
    const int row = cast.first_target();
    if (row == NO_ACTOR) return;
    const Xyz heart = eff_hit_point(row);
    const int size = eff_capped_size(row, 224, 1266), scale = eff_scale_for(size, 350);
    eff_timeline(25, [=, streaks = Swarm<Streak>()](Frame frame) {
        if (frame.during(1, 7)) eff_task_add(blow(heart, size));
        if (frame.during(8, 10)) burst(streaks, heart, size);
        if (frame.at(2, 5, HIT)) eff_flash_fade_start(1);
        if (frame.at(3, 6, HIT + 1)) eff_flash_fade_back(frame < HIT ? 1 : 4);
        if (frame.at(HIT)) {
            eff_task_add(Puff{
                .look = punches_files.sprite(IMPACT), .at = heart, .life = 12, .scale = scale, .push = -scale / 4});
            eff_hit_post(row);
        }
    });
    eff_sound_play(158, eff_sound_pan_targets(cast.targets));
}
