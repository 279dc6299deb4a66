// An orb grows at the attacker in swirling smoke, bursts in a ring, and lets out a laser that turns into an unbroken
// stream. It has its own camera, and always fires along +z.
#include "effects/kit/camera_path.h"
#include "effects/kit/flash.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/shake.h"

enum { LASER, SEGMENT, ORB, RING, SPARK, PLASMA, BURST, SMOKE, EMBER, LATE_EMBER };
EffectFiles charged_laser_files("SPECIAL/LASBOSS1",
                                {mixed_model("LEZER_1.RSD", 50), mixed_model("LEZER_2.RSD"), glow_model("LIGHT_1.RSD"),
                                 glow_model("SENKOU.RSD", 50), sprites("SMOKE3.TIM", "HIKARI1.SPT"),
                                 sprites("PLAZMA_1.TIM", "PLAZMA_1.SPT"), sprites("PLAZMA_2.TIM", "PLAZMA_2.SPT"),
                                 sprites("SMOKE3.TIM", "SMOKE2.SPT"), sprites("SMOKE1.TIM", "SMOKE1.SPT"),
                                 sprites("SMOKE2.TIM", "SMOKE1B.SPT")});

namespace {

using namespace camera_tracks;

EffectFiles& files = charged_laser_files;

// clang-format off
const CameraPath CAMERA = {
    focus.set({0, -1000, -1000}), eye.set({0, -2000, 6000}), focus.wait(40), eye.wait(40),
    eye.set({4000, -2000, 12000}), focus.wait(45), eye.wait(45),
    focus.move(10, {0, -1000, 2000}), eye.move_relative(10, {8000, -1000, 6000}), focus.wait(34), eye.wait(34),
    focus.set({0, -500, 1000}), eye.set({8000, -1000, 1000}), focus.wait(80), eye.wait(80)};
// clang-format on

constexpr Xyz ALONG_Z = {1024, 2048, 0};
constexpr int BURST_FRAME = 70, LASER_FRAME = 110, FIRST_STREAM = 130, LAST_STREAM = 189;

struct Swirl {
    Xyz centre;
    int radius, scale;
    int angle = rand_about(1024);

    bool run(int frame) const {
        const int height = growing(-400, -50, -40)(frame);
        const Xyz at = centre.on_floor() + eff_on_ring(angle - 64 * frame, radius + 40 * frame, height);
        eff_draw_sprite({files.sprite(SMOKE), frame}, eff_point_matrix(at, scale));
        return frame + 1 < files.sprite(SMOKE).frames();
    }
};

// Its six frames lie in two tables.
struct Ember {
    Xyz at, velocity;

    bool run(int frame) {
        const bool late = frame >= 2;
        eff_draw_sprite({files.sprite(late ? LATE_EMBER : EMBER), late ? frame - 2 : frame},
                        eff_point_matrix(at, 8192));
        eff_fly(at, velocity, {0, -50, 0});
        return frame + 1 < 6;
    }
};

void add_plasma(Xyz at, int angle) {
    eff_task_add(Puff{.look = files.sprite(PLASMA), .at = at, .scale = 12288, .angles = {0, 0, angle}});
}

Puff converging_spark(Xyz to) {
    constexpr int FLIGHT = 10;
    const Xyz velocity = eff_turned({0, 0, -300}, {rand_about(800), rand_about(800), 0}, Order::Zyx);
    return {.look = files.sprite(SPARK),
            .at = to - velocity * FLIGHT,
            .velocity = velocity,
            .life = FLIGHT,
            .playing = still(0)};
}

void grow_orb(Xyz at) {
    eff_show(LASER_FRAME, [=](Frame frame) {
        constexpr Ramp SIZE = {{0, 0}, {BURST_FRAME, 5600}, {LASER_FRAME, 4000}};
        eff_draw_model({files.model(ORB)}, eff_point_matrix(at, SIZE(frame), -400));
        if (frame >= 60) return;
        for (int n = 0; n < 2; n++) eff_task_add(converging_spark(at));
        if (rand_below(4) != 0) return;
        const Xyz rim = at + eff_turned({SIZE(frame) / 5 + 200, 0, 0}, {0, 0, rand_angle()});
        add_plasma(rim, 2048 + rand_about(400));
        eff_task_add(Puff{.look = files.sprite(BURST), .at = rim, .scale = 8192});
    });
}

// The flash goes from white through red.
void burst(Xyz at) {
    constexpr Ramp PALE = {{0, 240}, {20, 0}};
    eff_flash(60, growing(240, -4), PALE, PALE);
    eff_task_add(Prop{.look = files.model(RING), .at = at, .life = 60, .scale = 24576, .spin = {256, 256, 0}});
    eff_sound_play_on(1, 386);
    eff_sound_play_on(2, 577);
}

// Embers fly up from the floor beside its tip.
void let_out_laser(Xyz from, const Swarm<Ember>& embers) {
    eff_show(20, [=](Frame frame) {
        eff_draw_model({files.model(LASER)}, {.at = from, .angles = ALONG_Z, .scale = {6144, 1600 * frame, 6144}});
        if (frame >= 15) return;
        eff_show(10, [=, z = from.z + 800 * frame](Frame age) {
            if (age % 2 == 0)
                embers.add({{2000, -rand_below(400), z + rand_about(400)}, {100, -400, -rand_from(400, 200)}});
        });
    });
}

// Two segments move on by their own length in ten frames, and then start over.
void draw_stream(Xyz from, int frame) {
    constexpr int LENGTH = 6995, STEP = 698;
    constexpr Ramp WIDTH = {{169, 12288}, {LAST_STREAM, 288}};
    for (int behind : {0, LENGTH}) {
        eff_draw_model({files.model(SEGMENT)}, {.at = from + Xyz(0, 0, STEP * (frame % 10) - behind),
                                                .angles = ALONG_Z,
                                                .scale = {WIDTH(frame), 20480, WIDTH(frame)}});
    }
}

void crackle_along_stream(Xyz from, const Swarm<Ember>& embers) {
    if (rand_below(2) == 0) add_plasma({1000, from.y + rand_about(500), rand_about(2000)}, -1024 + rand_about(512));
    for (int n = 0; n < 3; n++)
        embers.add({{rand_from(1600, 600), -rand_below(400), rand_from(-1000, 4000)}, {0, -200, rand_from(400, 100)}});
}

}  // namespace

void eff_enemy142_start(const Cast& cast) {
    const Xyz mouth = eff_special_point(cast.attacker, SPECIAL_MOUTH_B);
    const Held screen;
    screen.take_screen();
    eff_timeline(200, [=, screen = screen, swirls = Swarm<Swirl>(), embers = Swarm<Ember>()](Frame frame) {
        if (frame.at(0)) {
            grow_orb(mouth);
            eff_sound_play_on(1, 317);
        }
        if (frame < 40) swirls.add({mouth, rand_from(500, 1000), 12288});
        for (int n = 0; n < 2 && frame.during(40, 69); n++) swirls.add({mouth, rand_from(1000, 3000), 16384});
        if (frame.at(BURST_FRAME)) burst(mouth);
        if (frame.at(LASER_FRAME)) let_out_laser(mouth, embers);
        if (frame.at(FIRST_STREAM)) eff_sound_play_on(3, 318);
        if (frame.during(FIRST_STREAM, LAST_STREAM)) {
            draw_stream(mouth, frame);
            crackle_along_stream(mouth, embers);
        }
        if (frame.at(180)) eff_hit_all(cast.targets);
        if (frame.at(199)) eff_sound_play_on(1, 0);
    });
    eff_camscript_start(CAMERA, {.frame = psx_matrix_identity(), .actor = cast.attacker});
    eff_shake({BURST_FRAME, {{0, 0}, {BURST_FRAME, 35}}, Shaken::EyeAndFocus});
}
