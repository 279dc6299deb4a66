// In a magenta haze a band of sand twists from the attacker to the targets, with rings streaming along it. Beads and
// hearts leap up round each target.
#include "effects/enemy/shared/lights.h"
#include "effects/enemy/shared/line_of_fire.h"
#include "effects/kit/kit.h"

// One timeline serves all the targets: it sends out the band at frame 0, feeds rings along it,
// sets off a charm round each target at frame 48 and hits them together on its last frame. Band
// and rings share one level aim, from the attacker's mouth to a point at the same height over the
// middle of the targets. The trinkets of all the charms go into one bounded swarm.
enum { BAND, FLASH, RING, BEAD, HEART };
EffectFiles sand_band_files("SPECIAL/PINK",
                            {glow_model("SUNA2.RSD"), glow_model("HIKARI.RSD"), sprites("PINK00.TIM", "MARU.SPT"),
                             sprites("TAMA.TIM", "TAMA.SPT"), sprites("PINK00.TIM", "HEART.SPT")});

namespace {

EffectFiles& files = sand_band_files;

constexpr int BAND_LENGTH = 2133, FLASH_FRAME = 48, MOST_TRINKETS = 150;

Prop band(const Aim& level) {
    return {.look = files.model(BAND),
            .at = level.from,
            .life = 45,
            .scale = growing(6656, 260),
            .scale_y = level.scale_for(BAND_LENGTH),
            .brightness = {{0, 0}, {8, FULL_TINT}, {38, FULL_TINT}, {46, 0}},
            .angles = {0, eff_heading(level) - 1024, 1024},
            .spin = {-128, 0, 0}};
}

// It winds round the band. The later it is, the wider they all spread.
struct Ring {
    Aim level;
    int born;
    int radius = rand_below(800), angle = rand_angle();

    bool run(int age) const {
        // With radius 400, a ring born at 10 and aged 10 is 200 * 456 / 256 = 356 out, while one
        // born at 20 is 434 out at the same age.
        const int spread = radius * age / 20 * (256 + 10 * (born + age)) / 256;
        // The turn of 128 a frame matches the band's spin, so the rings keep pace with it.
        const Xyz aside = eff_turned({spread, 0, 0}, {0, eff_heading(level), angle - 128 * age});
        if (age > 0) {
            eff_draw_sprite({.look = files.sprite(RING), .tint = dimming(17, 8)(age)},
                            eff_point_matrix(level.from + level.step(20) * age + aside, 2048 + 64 * age));
        }
        // A ring covers the aim in 20 frames, so its last run, at age 24, is a fifth beyond the
        // end.
        return age + 1 < 25;
    }
};

// One that leaps at 150 loses 10 a frame, tops out after 15 frames and is about back where it
// started when its 30 frames are over.
Puff trinket(Xyz under) {
    const bool is_heart = rand_below(2);
    return {.look = files.sprite(is_heart ? HEART : BEAD),
            .at = under.with_y(-rand_below(100)),
            .velocity = rand_on_ring(60, -rand_from(150, 50)),
            .gravity = {0, 10, 0},
            .life = 30,
            .playing = still(0),
            .scale = is_heart ? 4096 : 2048,
            .brightness = dimming(22, 8)};
}

void charm(const Swarm<Puff>& trinkets, Xyz heart) {
    eff_growing_flash(files.model(FLASH), heart, {.life = 40, .scale_step = 240, .fade_step = 100});
    eff_show(20, [=](Frame) {
        if (!trinkets.add(trinket(heart))) eff_sound_play(6);
    });
}

}  // namespace

void eff_enemy112_start(const Cast& cast) {
    const Xyz mouth = eff_special_point(cast.attacker, SPECIAL_MOUTH);
    const Aim level = {mouth, Xyz(eff_targets_centre(cast.targets)).with_y(mouth.y)};
    eff_sound_play(287, btl_actor_pan(cast.attacker));
    eff_flash(110, MAGENTA_WASH, {{0, 0}, {16, 64}, {95, 64}, {111, 0}});
    // Trinkets live longer than the 20 frames in which a charm adds them, so none makes room for
    // another: eight targets ask for 160, more than the bound.
    eff_timeline(81, [=, rings = Swarm<Ring>(), trinkets = Swarm<Puff>(MOST_TRINKETS)](Frame frame) {
        if (frame.at(0)) eff_task_add(band(level));
        for (int n = 0; n < 4 && frame.during(1, 24); n++) rings.add({level, frame});
        if (frame.at(FLASH_FRAME)) {
            for (int row : RowsOf{cast.targets}) charm(trinkets, eff_hit_point(row));
            eff_sound_play(411);
        }
        if (frame.at(80)) eff_hit_all(cast.targets);
    });
}
