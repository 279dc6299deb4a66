// A wavy thread of light lies along the floor from the caster to each target, and burns down like a fuse. When it has
// reached the target, that sparkles.
#include "effects/kit/kit.h"
#include "effects/kit/trail.h"

enum { SPARK };
EffectFiles floor_tube_files("BLUE/FUSE", {sprites("SPARK.TIM", "SPARK.SPT")});

namespace {

// LIT is the frame in which the near end starts to burn.
constexpr int RADIUS = 26, MOST_PIECES = 32, LIT = 11;

std::vector<TubePoint> wavy_way(Xyz from, Xyz to, int size) {
    // `aside` is the way turned by a quarter on the floor; the random sign decides to which side
    // the first bend goes.
    const Xyz way = (to - from).on_floor(), aside = Xyz(way.z, 0, -way.x) * rand_sign();
    const int step = rand_from(200, 140), swing = rand_from(size / 3, size / 3), turn = PSX_TURN / rand_from(16, 12);
    std::vector<TubePoint> points;
    // With a distance of 1000 and a step of 250 this gives 6 points, at 0 to 1250, the last one a
    // step past the goal. There are 33 points at most, one more than pieces.
    for (int n = 0; n <= std::min(eff_length(way) / step + 1, MOST_PIECES); n++) {
        const Xyz along = eff_with_length(way, step * n) + eff_with_length(aside).scaled(eff_sin(turn * n, swing));
        // Lifted by its radius, the tube rests on the floor instead of sinking into it. Its colour
        // stays black until lay_fuse() sets it.
        points.push_back({from.with_y(-RADIUS) + along, RADIUS, 0});
    }
    return points;
}

void draw_sputter(Xyz at) {
    const Pen pen({at});
    for (int n = 0; n < 40; n++) {
        const Xyz v = {rand_about(2048), -rand_below(2048), rand_about(2048)};
        const int length = rand_from(400, 180);
        // A thin sliver: a dim far tip, a bright corner at the middle, and a third corner at right
        // angles to the ray, an eighth of its length away. The random numbers are drawn anew at
        // each call, which makes it sputter.
        pen.triangle({eff_with_length(v, length), {10, 3, 2}},
                     {eff_with_length({-v.y - v.z, v.x - v.z, v.x + v.y}, length / 8),
                      {rand_below(64), rand_below(32), rand_below(32)}},
                     {{}, {36, 14, 14}});
    }
}

Puff spark(Xyz heart, int size) {
    const int scale = rand_from(2048, 4096) * size / 300;
    return {.look = floor_tube_files.sprite(SPARK),
            .at = heart + rand_in_box(size),
            .life = 12,
            .scale = scale,
            .push = -scale / 8};
}

void lay_fuse(Xyz from, int row) {
    const Xyz heart = eff_hit_point(row);
    const int size = eff_capped_size(row, 224, 1266);
    std::vector<TubePoint> points = wavy_way(from, heart, size);
    // One point burns away per frame. With 6 points this is frame 16, and frame 15 still draws the
    // last two points, so the rest of the thread is never empty where front() is used.
    const int burnt_down = LIT + int(points.size()) - 1;
    eff_timeline(burnt_down + 18, [=](Frame frame) mutable {
        if (frame < burnt_down) {
            // The thread glows up to its full 48 in frame 8, before the burning starts. The lambda
            // recolours its own copy of the points, hence `mutable`.
            for (TubePoint& point : points) point.colour = std::min(6 * frame, 48);
            const std::span left = std::span(points).subspan(std::max(frame - LIT, 0));
            eff_draw_tube(left, 4);
            if (frame >= LIT) draw_sputter(left.front().at);
        }
        if (frame.at(burnt_down)) eff_sound_play(250, heart);
        // Two sparks in each of four frames, 8 in all.
        for (int n = 0; frame.during(burnt_down + 1, burnt_down + 4) && n < 2; n++) eff_task_add(spark(heart, size));
        if (frame.at(burnt_down + 10)) eff_hit_post(row);
    });
}

}  // namespace

void eff_eskill01_start(const Cast& cast) {
    eff_fan_out(cast.targets, 1, [from = eff_hit_point(cast.attacker)](int row) { lay_fuse(from, row); });
    eff_sound_play(278, eff_sound_pan_targets(cast.targets));
}
