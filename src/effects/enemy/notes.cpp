// Notes spin from the attacker to the targets. The stage goes deep blue or green behind a rainbow that is fixed on the
// screen, and the targets flash and sparkle.
#include "effects/enemy/shared/lights.h"
#include "effects/enemy/shared/line_of_fire.h"
#include "effects/enemy/shared/particles.h"
#include "effects/kit/debris.h"
#include "effects/kit/kit.h"

constexpr int NOTE_KINDS = 7;
enum { FLASH, RAINBOW, NOTES, SPARKLES = NOTES + NOTE_KINDS };  // all the rest are sparkles

EffectFiles blue_notes_files("SPECIAL/DAIONPA", {glow_model("HIKARI.RSD"), glow_model("NIZI.RSD").two_sided(),
                                                 sprites("JAM00.TIM", "ONPA1.SPT"), sprites("JAM00.TIM", "ONPA2.SPT"),
                                                 sprites("JAM00.TIM", "ONPA3.SPT"), sprites("JAM00.TIM", "ONPA4.SPT"),
                                                 sprites("JAM00.TIM", "ONPA5.SPT"), sprites("JAM00.TIM", "ONPA6.SPT"),
                                                 sprites("JAM00.TIM", "ONPA7.SPT"), sprites("JAM00.TIM", "HIKARI1.SPT"),
                                                 sprites("JAM00.TIM", "HIKARI2.SPT"),
                                                 sprites("JAM00.TIM", "HIKARI3.SPT"), sprites("JAM01.TIM", "BAKU1.SPT"),
                                                 sprites("JAM01.TIM", "BAKU2.SPT"), sprites("JAM01.TIM", "BAKU3.SPT")});
EffectFiles green_notes_files(
    "SPECIAL/JAMMER2",
    {glow_model("HIKARI.RSD"), glow_model("NIZI.RSD").two_sided(), sprites("JAMMA00.TIM", "ONPA1.SPT"),
     sprites("JAMMA00.TIM", "ONPA2.SPT"), sprites("JAMMA00.TIM", "ONPA3.SPT"), sprites("JAMMA00.TIM", "ONPA4.SPT"),
     sprites("JAMMA00.TIM", "ONPA5.SPT"), sprites("JAMMA00.TIM", "ONPA6.SPT"), sprites("JAMMA00.TIM", "ONPA7.SPT"),
     sprites("JAMMA01.TIM", "HIKARI1.SPT"), sprites("JAMMA01.TIM", "HIKARI2.SPT"),
     sprites("JAMMA01.TIM", "HIKARI3.SPT"), sprites("JAMMA03.TIM", "BAKU1.SPT"), sprites("JAMMA03.TIM", "BAKU2.SPT"),
     sprites("JAMMA03.TIM", "BAKU3.SPT"), sprites("JAMMA03.TIM", "BAKU4.SPT"), sprites("JAMMA03.TIM", "BAKU5.SPT"),
     sprites("JAMMA03.TIM", "BAKU6.SPT"), sprites("JAMMA03.TIM", "BAKU7.SPT")});

namespace {

struct Tune {
    EffectFiles& files;
    int source;
    Rgb stage;
    int rainbow_fade;                // at its brightest
    int first_sound, rainbow_sound;  // 0: none
};
const Tune BLUE = {blue_notes_files, SPECIAL_MOUTH, {0, 0, 32}, 2048, 280, 246};
const Tune GREEN = {green_notes_files, SPECIAL_MUZZLE, {0, 32, 0}, 0, 286, 0};

Puff note(const Tune& tune, const Aim& aim) {
    const Xyz aside = eff_turned({100, 0, 0}, {0, eff_heading(aim), rand_angle()});
    return eff_tumble_sprite_task(tune.files.sprite(NOTES + rand_below(NOTE_KINDS)), aim.from, aim.step(15) + aside);
}

Prop rainbow(const Tune& tune) {
    return {.look = tune.files.model(RAINBOW),
            .at = {0, -400, 8000},
            .life = 30,
            .scale = 6144,
            .scale_y = growing(8192, 300),
            .fade = {{0, 4096}, {8, tune.rainbow_fade}, {23, tune.rainbow_fade}, {31, 4096}},
            .angles = {1056, 0, 0},
            .spin = {0, 32, 0},
            .order = Order::Xyz,
            .in = in_camera()};
}

Puff sparkle(const Tune& tune, int row) {
    const int kinds = int(tune.files.entries.size()) - SPARKLES;
    return eff_drifting_sparkle(tune.files.sprite(SPARKLES + rand_below(kinds)), eff_hit_point(row));
}

void start(const Tune& tune, const Cast& cast) {
    const Aim aim = {eff_special_point(cast.attacker, tune.source), eff_targets_centre(cast.targets)};
    eff_sound_play(tune.first_sound, btl_actor_pan(cast.attacker));
    eff_timeline(70, [=, &tune, sprites = Swarm<Puff>()](Frame frame) {
        for (int n = 0; n < 2 && frame < 20; n++) sprites.add(note(tune, aim));
        if (frame.at(30)) {
            eff_task_add(rainbow(tune));
            eff_stage_fade(4096, 10, tune.stage);
            if (tune.rainbow_sound) eff_sound_play(tune.rainbow_sound);
        }
        for (int row : RowsOf{cast.targets}) {
            if (frame.at(54)) eff_growing_flash(tune.files.model(FLASH), eff_hit_point(row));
            for (int n = 0; n < 2 && frame.during(57, 63); n++) sprites.add(sparkle(tune, row));
        }
        if (frame.at(54)) eff_sound_play(393);
        if (frame.at(60)) eff_hit_all(cast.targets);
        if (frame.at(69)) eff_stage_fade(0, 10);
    });
}

}  // namespace

void eff_enemy132_start(const Cast& cast) { start(BLUE, cast); }
void eff_enemy137_start(const Cast& cast) { start(GREEN, cast); }
