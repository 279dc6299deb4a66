// Three balls swell at the attacker among bubbles and streaks. After a flash, sixteen orbs fly out and burst round the
// targets.
#include "effects/enemy/shared/particles.h"
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"

enum { BUBBLE, SPARK, STREAK, ORB, FLASH, RING, BALL };
EffectFiles orb_barrage_files("weapon/weapon3", {sprites("AWA_1.TIM", "AWA_1.SPT"), sprites("EXP_1.TIM", "EXP_1.SPT"),
                                                 sprites("LINE_1.TIM", "LINE_1.SPT"),
                                                 sprites("TAMA_1.TIM", "TAMA_1.SPT"), glow_model("FLASH_1.rsd", 150),
                                                 glow_model("RING_1.rsd", 75), glow_model("W_BALL.rsd", 75)});

namespace {

EffectFiles& files = orb_barrage_files;

constexpr int FIRST_STREAK = 20, FIRST_SHOT = 64, SCALE_CAP = 0x7000;

Bubble bubble(Xyz muzzle, int reach) {
    const int angle = rand_angle();
    return {files.sprite(BUBBLE), muzzle + eff_on_ring(angle, rand_from(reach / 3 * 2, 100), rand_about(200)),
            eff_on_ring(angle, rand_from(90, 90), -rand_from(26, 20)), 1228 * rand_from(3328, 1536) / PSX_ONE};
}

// It tumbles ever more slowly.
struct SwellingBall {
    Xyz at;
    Ramp scale = {{0, 0}, {rand_from(28, 14), 5324 * rand_from(2816, 2304) / PSX_ONE}};
    int turn = rand_angle();
    Xyz angles = {turn, 0, turn / 2}, spin = {rand_from(64, 128), 0, rand_from(32, 96)};

    bool run(int frame) {
        eff_draw_model({files.model(BALL), Brightness{dimming(36, 8)(frame)}},
                       {.at = at, .angles = angles, .scale = scale(frame), .order = Order::Xyz});
        angles += spin;
        spin = {std::max(spin.x - 1, 1), 0, std::max(spin.z - 1, 1)};
        return frame + 1 < 45;
    }
};

void swell_balls(const Aim& aim) {
    for (int n = 0; n < 3; n++) {
        const Xyz aside = eff_on_ring(1024 - n * rand_from(512, 1024), rand_about(280) + 70 * n, -rand_from(80, 160));
        eff_task_add(Delayed<SwellingBall>{rand_below(6), {aim.from + aim.velocity(240) + aside}});
    }
}

// It grows ever longer from the muzzle, wherever that is now, while it widens and narrows again.
struct Streak {
    std::shared_ptr<const Aim> aim;
    Xyz direction = {rand_about(2048), rand_about(2048), rand_below(2048)};
    int step = 6080 * rand_from(2560, 2560) / PSX_ONE / 5;

    bool run(int frame) const {
        constexpr int GROWTH = PSX_ONE + PSX_ONE / 32;
        const int width = frame <= 5 ? step * frame : std::max(damped(5 * step, -step, GROWTH)(frame - 5), 0);
        const int length = std::min(damped(0, step, GROWTH)(frame), SCALE_CAP);
        eff_draw_sprite({files.sprite(STREAK)}, {.scale = {width, length, width},
                                                 .in = Aim{aim->from, aim->from + direction}.space({0, 1, 0})});
        return frame + 1 < 11;
    }
};

int streaks_in(int frame) { return frame < 0 || frame > 26 ? 0 : std::min(frame, 26 - frame) / 4 + 1; }

void flash(Xyz at) {
    eff_show(7, [=](Frame frame) {
        const int scale = std::min(damped(2730, 2730, PSX_ONE + PSX_ONE / 8)(frame), SCALE_CAP);
        eff_draw_model({files.model(FLASH), Fade{fading_out(1, 5)(frame)}}, eff_point_matrix(at, scale, -scale / 16));
    });
}

Prop muzzle_ring(const Aim& aim) {
    return {.look = files.model(RING),
            .life = 11,
            .scale = damped(1565, 1565, PSX_ONE + PSX_ONE / 16),
            .fade = fading_out(4, 6),
            .in = aim.space()};
}

// The orb is its last five places, each a third larger than the one before.
void shoot_orb(const Aim& aim) {
    constexpr int FLIGHT = 8, TRAIL = 5;
    eff_show(12, [=](Frame frame) {
        int scale = 3200;
        for (int then = std::max(frame + 1 - TRAIL, 0); then <= frame; then++, scale += scale / 3) {
            const Xyz at = aim.from + aim.step(FLIGHT) * std::clamp(then - 1, 0, FLIGHT);
            eff_draw_sprite({files.sprite(ORB)}, eff_point_matrix(at, scale, -scale / 16));
        }
        for (int n = 0; n < 3 && frame.at(11); n++)
            eff_task_add(eff_late_spark(files.sprite(SPARK), aim.to + rand_in_box(600), 12480));
    });
}

}  // namespace

void eff_enemy152_start(const Cast& cast) {
    const auto aim = std::make_shared<Aim>(Aim{.to = eff_targets_centre(cast.targets)});
    eff_stage_tint({.level = {{20, 0}, {60, 2048}, {122, 2048}, {130, 0}}});
    eff_timeline(121, [=, bubbles = Swarm<Bubble>(), streaks = Swarm<Streak>()](Frame frame) {
        if (frame < FIRST_SHOT) aim->from = eff_special_point(cast.attacker, SPECIAL_MUZZLE);
        for (int n = frame < 20 ? 3 : frame < 30 ? 2 : 1; n > 0 && frame.during(6, 40); n--)
            bubbles.add(bubble(aim->from, eff_size(cast.attacker) + 256));
        if (frame.at(14)) swell_balls(*aim);
        for (int n = streaks_in(frame - FIRST_STREAK); n > 0; n--) streaks.add({aim});
        if (frame.at(60)) flash(aim->from);
        if (frame.during(FIRST_SHOT, 94, 4)) eff_task_add(muzzle_ring(*aim));
        if (frame.during(FIRST_SHOT, 94, 2))
            shoot_orb({aim->from, (aim->to + rand_in_box({2200, 0, 1100})).with_y(-rand_from(150, 700))});

        if (frame.at(6)) eff_sound_play_on(1, 463, eff_sound_pan_at(aim->from));
        if (frame.at(20)) eff_sound_play_on(2, 535, eff_sound_pan_at(aim->from));
        if (frame.at(44)) eff_sound_play_on(1, 120, eff_sound_pan_at(aim->from));
        if (frame.at(120)) eff_hit_all(cast.targets);
    });
}
