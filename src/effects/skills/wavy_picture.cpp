// A picture shimmers into the darkened view, line by line as if through hot air, stands still, and shimmers away.
// Meanwhile a light spins round the first target and throws sparks.
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"
#include "effects/kit/scales.h"

enum { PICTURE, GLOW };
EffectFiles wavy_picture_files("BLUE/HAZE", {packet_picture("SUN.TIM"), glow_model("LIGHT1.RSD", 50)});

namespace {

constexpr int SIDE = 166, LEFT = 77;

// Each line is two high, and so overlaps the next.
void draw_picture(int frame) {
    constexpr Ramp TINT = {{0, 0}, {16, FULL_TINT}, {58, FULL_TINT}, {70, 8}};
    const int swing = frame <= 20 ? eff_cos(51 * frame, 128) : frame >= 50 ? eff_sin(51 * (frame - 50), 256) : 0;
    const Pen pen = Pen::on_screen({.texture = wavy_picture_files.texture(PICTURE)});
    for (int line = 0; line < SIDE; line++)
        pen.rectangle(LEFT + eff_sin(128 * frame + 32 * line, swing), line, SIDE, 2, TINT(frame), {0, line});
}

Prop glow(Xyz heart, int size) {
    return {.look = wavy_picture_files.model(GLOW),
            .at = heart,
            .life = 25,
            .scale = eff_scale_for(size, 800),
            .fade = {{0, 4096}, {8, 0}, {16, 0}, {24, 4096}},
            .spin = {132, 48, -82},
            .order = Order::Xyz};
}

Puff spark(Xyz heart, int size) {
    const int scale = rand_from(2048, 4096) * size / 350;
    return {.look = strip(shared_sheet(1), {.v = 32, .palette = 0x7847}),
            .at = heart + rand_in_box(size),
            .scale = scale,
            .push = -scale / 16};
}

}  // namespace

void eff_eskill07_start(const Cast& cast) {
    const int row = cast.first_target();
    if (row == NO_ACTOR) return;
    eff_stage_tint({.level = {{0, 0}, {12, 3072}, {62, 3072}, {70, 0}}});
    eff_timeline(71, [=, heart = eff_hit_point(row), size = eff_capped_size(row, 384, 1900)](Frame frame) {
        draw_picture(frame);
        if (frame.at(21)) eff_task_add(glow(heart, size));
        for (int n = 0; frame.during(21, 40) && n < 4; n++) eff_task_add(spark(heart, size));
        if (frame.at(55)) eff_hit_post(row);
    });
    eff_sound_play(361, eff_sound_pan_targets(cast.targets));
}
