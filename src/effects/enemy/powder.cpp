// In a magenta haze a stream of grains sways over to each target, each with a sparkle that circles it.
#include "effects/enemy/shared/lights.h"
#include "effects/enemy/shared/line_of_fire.h"
#include "effects/kit/kit.h"

// Each target gets its own timeline, which launches grains from the attacker for about 30 frames,
// then sets off a flash with a shower of sparks, and posts the hit shortly before it ends. Grains
// and sparks go into swarms, where each runs by its own frame count. The start adds one sound and
// one colour wash for the whole attack, however many targets there are.
enum { FLASH, GRAIN, SPARKLE, SPARK };
EffectFiles powder_files("SPECIAL/KONA", {solid_model("HIKARI.RSD"), sprites("DOKU00.TIM", "DOKU1.SPT"),
                                          sheet_sprites(1, "JO_A.SPT"), sprites("DOKU02.TIM", "PINK.SPT")});

namespace {

EffectFiles& files = powder_files;

struct Grain {
    Xyz from, velocity;
    int picture, radius;
    int angle = rand_angle();

    bool run(int frame) const {
        const int pictures = files.sprite(GRAIN).frames();
        const Xyz at = from + velocity * frame, circling = eff_turned({radius, 0, 0}, {0, 0, angle + 256 * frame});
        eff_draw_sprite({files.sprite(GRAIN), picture}, eff_point_matrix(at, 8192));
        eff_draw_sprite({files.sprite(SPARKLE), frame % pictures}, eff_point_matrix(at + circling, 4096 + 10 * radius));
        return frame + 1 < 2 * pictures;
    }
};

Grain grain(const Aim& aim, int frame) {
    const int speed = eff_length((aim.to - aim.from).on_floor()) / 24;
    // A grain flies straight once launched; the stream sways because each grain leaves on a
    // different heading. The sine swings by up to 4096 / 16 = 256, a sixteenth of a turn, and at
    // 136 a frame makes one full swing in about 30 frames, the time in which grains are launched.
    const Xyz swaying = eff_turned({0, 0, speed}, {0, -psx_sin(136 * frame) / 16, 512}, Order::Zyx);
    // Grains leave on every second frame, so halving gives consecutive pictures: frame 10 takes
    // picture 5.
    return {aim.from, eff_turned(swaying, {0, eff_heading(aim), 0}), frame / 2, 320 + eff_sin(64 * frame, 320)};
}

// Each frame of age lowers the start by 50, so at age 10 it is 500 nearer the floor.
Puff falling_spark(Xyz heart, int age) {
    return {.look = files.sprite(SPARK),
            .at = heart + rand_on_ring(600, 50 * age + rand_from(-1000, 800)),
            .velocity = {0, 20, 0},
            .scale = 12288};
}

void dust(int attacker, int row) {
    constexpr int FLASH_FRAME = 48;
    const Aim aim = {eff_special_point(attacker, SPECIAL_MUZZLE), eff_hit_point(row)};
    eff_timeline(80, [=, grains = Swarm<Grain>(), sparks = Swarm<Puff>()](Frame frame) {
        if (frame.during(0, 30, 2)) grains.add(grain(aim, frame));
        if (frame.at(FLASH_FRAME)) {
            eff_growing_flash(files.model(FLASH), aim.to, {.life = 30, .scale_step = 300, .fade_step = 128});
            eff_sound_play(411, btl_actor_pan(row));
        }
        for (int n = 0; n < 2 && frame.during(FLASH_FRAME, FLASH_FRAME + 19); n++)
            sparks.add(falling_spark(aim.to, frame - FLASH_FRAME));
        if (frame.at(70)) eff_hit_post(row);
    });
}

}  // namespace

void eff_enemy111_start(const Cast& cast) {
    eff_fan_out(cast.targets, 4, [=](int row) { dust(cast.attacker, row); });
    eff_sound_play(286, btl_actor_pan(cast.attacker));
    eff_flash(100, MAGENTA_WASH, {{0, 0}, {16, 48}, {85, 48}, {101, 0}});
}
