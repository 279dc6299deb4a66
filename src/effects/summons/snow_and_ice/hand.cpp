// The cold that gathers at the queen's hand, and the streaks in which she throws it.
#include "effects/kit/aim.h"
#include "effects/kit/spawning.h"
#include "effects/summons/snow_and_ice/scenes.h"

namespace snow_and_ice {
namespace {

constexpr int HAND_BONE = 47, MOST_SPARKLES = 500;

Xyz hand_point(const Show& show) { return show.local(eff_world_point(on_bone(SPECIAL_ROW, HAND_BONE), {0, 0, -500})); }

// It grows slowly, and then flies apart.
void glow(const Show& show) {
    eff_show(65, [=](Frame age) {
        const int gone = fading_out(50, 15)(age);
        const int size =
            age < 50 ? Ramp{{0, 128}, {50, 3072}}(age) : eff_mix(3072, 16384, eff_camscript_ease_a(gone, 960));
        eff_draw_model({.model = files.model(HAND_GLOW), .light = Fade{gone}},
                       show.billboard(hand_point(show), size, -500));
    });
}

// It brightens as it shrinks into the hand.
void burst(const Show& show) {
    eff_show(10, [=, angles = rand_angles()](Frame age) {
        constexpr Ramp FADE = {{0, 4096}, {8, 0}}, SIZE = {{0, 12288}, {10, 0}};
        eff_draw_model({.model = files.model(HAND_BURST), .light = Fade{FADE(age)}},
                       {.at = hand_point(show), .angles = angles, .scale = SIZE(age), .in = show.in});
    });
}

// Five sparkles to every eight steps of all streaks together.
struct SparkleShedder {
    Swarm<Puff> sparkles{MOST_SPARKLES};
    Drip drip;

    void step(Xyz at, const Space& in) {
        if (drip.due(160))
            sparkles.add({.look = files.sprite(SPARKLE), .at = at + rand_in_box(100), .scale = 8192, .in = in});
    }
};

struct Streak {
    Prop body;
    std::shared_ptr<SparkleShedder> shedder;

    bool run(int age) {
        if (!body.run(age)) return false;
        shedder->step(body.at, body.in);
        return true;
    }
};

Prop streak(const Show& show) {
    const Xyz velocity = -eff_turned({rand_from(1500, 500), 0, 0}, {rand_angle(), QUARTER_TURN, rand_about(512)});
    return {.look = files.model(STREAK),
            .at = {0, -3000, 1000},
            .velocity = velocity,
            .life = 15,
            .scale = rand_from(64, 192),
            .angles = Aim{{}, velocity}.angles(),
            .in = show.in};
}

}  // namespace

void gather_at_the_hand(const Show& show) {
    glow(show);
    eff_show(40, [=](Frame age) {
        if (age % 4 == 0) burst(show);
    });
}

void throw_streaks(const Show& show) {
    const Swarm<Streak> streaks;
    eff_show(30, [=, shedder = std::make_shared<SparkleShedder>()](Frame) {
        for (int n = 0; n < 4; n++) streaks.add({streak(show), shedder});
    });
}

}  // namespace snow_and_ice
