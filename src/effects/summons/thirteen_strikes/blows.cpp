// What each strike does to the targets. Most land with sparks, a shape of light on each target and a flash; three cast
// spells.
#include "effects/summons/thirteen_strikes/strike.h"

namespace thirteen_strikes {
namespace {

// It swells, spins about its own y and fades.
struct Impact {
    int entry, life;
    int roll = 0;
    int spin = 8192, size = 4096;
    int size_ease = 767, fade_ease = 928;
};

void add_impact(const Show& show, const Impact& impact, Xyz at) {
    const Space space = inside({.at = at, .angles = {0, 0, impact.roll}, .in = show.in});
    eff_show(impact.life, [=](Frame frame) {
        const auto up_to = [&](int most, int ease) { return Eased{{0, 0}, {impact.life, most, ease}}(frame); };
        eff_draw_model(
            {files.model(impact.entry), Fade{up_to(4096, impact.fade_ease)}},
            {.angles = {0, up_to(impact.spin, 767), 0}, .scale = up_to(impact.size, impact.size_ease), .in = space});
    });
}

// The sparks fly on in the direction of the blow.
void land(const Strike& strike, std::initializer_list<Impact> impacts) {
    const Xyz weapon = strike.world_point(strike.plan().weapon_bone);
    for (int row : RowsOf{strike.show.cast.targets}) {
        const Xyz at = eff_hit_point(row);
        for (int n = 0; n < 3; n++)
            eff_task_add(Puff{.look = files.sprite(SPARK),
                              .at = at,
                              .velocity = eff_turned(eff_with_length(at - weapon, 256), rand_in_box(256)),
                              .drag = 256,
                              .scale = 24576});
        for (const Impact& impact : impacts) add_impact(strike.show, impact, strike.show.local(at));
    }
}

void plain_blow(const Strike& strike, Frame age, std::initializer_list<Impact> impacts) {
    if (age.at(strike.plan().hit + 1)) eff_flash_fade_back(7);
    if (!age.at(strike.plan().hit)) return;
    land(strike, impacts);
    eff_flash_fade_start(1);
}

void add_fireball(const Show& show, Xyz at) {
    eff_show(20, [=, tilt = inside({.at = at, .angles = rand_angles(), .in = show.in})](Frame frame) {
        eff_draw_model({files.model(FIREBALL), Fade{fading_out(10, 10)(frame)}},
                       {.angles = {0, 32 * frame, 0}, .scale = 2 * eff_eased(frame, 20, 1023), .in = tilt});
    });
}

// A ring of sprites, drawn four times as deep as it is.
void add_fire_wave(const Show& show) {
    constexpr int FRAMES = 16, SPRITES = 16;
    eff_show(FRAMES, [=, tilt = Xyz(512, 1024, rand_about(256))](Frame frame) {
        const int radius = Eased{{0, 0}, {FRAMES - 1, 5000, 1023}}(frame);
        const int middle = eff_point_to_camera(show.world({})).z;
        for (int n = 0; n < SPRITES; n++) {
            Xyz at = eff_point_to_camera(show.world(eff_turned(eff_on_ring(n * PSX_TURN / SPRITES, radius), tilt)));
            at.z = middle + 4 * (at.z - middle);
            if (at.z > 0 && at.z <= INT16_MAX)
                eff_draw_sprite({files.sprite(BOMB), frame}, {.at = at, .scale = 8192, .in = in_camera()});
        }
    });
}

void add_glow(const Show& show, Xyz at, const Eased& scale, int runs, int push) {
    eff_show(runs, [=](Frame frame) { eff_draw_model({files.model(GLOW)}, show.billboard(at, scale(frame), push)); });
}

void add_rock(const Show& show) {
    constexpr int FRAMES = 30;
    const Xyz from = Xyz(0, -3000, 2000) + rand_in_box({4000, 0, 4000});
    const Xyz way = Xyz(0, 3000, -2000).scaled(rand_from(5120, 1024));
    const Eased size = {{0, rand_from(8192, 4096)}, {FRAMES, 0, -480}};
    eff_show(FRAMES, [=, angles = rand_angles(), spin = rand_in_box(2) * 16](Frame frame) {
        eff_draw_model({files.model(ROCK)}, {.at = from + way.scaled(eff_eased(frame, FRAMES, 480)),
                                             .angles = angles + spin * frame,
                                             .scale = size(frame),
                                             .in = show.in});
    });
}

// They flare up, and are drawn out into one line.
void add_glaring_eyes(const Show& show) {
    eff_show(25, [=](Frame frame) {
        constexpr Eased WIDTH = {{0, 0}, {5, 1024, 496}, {25, 32768, -496}};
        constexpr Eased HEIGHT = {{0, 0}, {5, 1024, 496}, {25, 0, 1279}};
        for (int x : {-150, 150})
            eff_draw_model({.model = files.model(GLOW), .fixed_depth = 0},
                           show.billboard({x, -4300, -5000}, {WIDTH(frame), HEIGHT(frame), 1024}));
    });
}

// A cut down the whole screen, which gapes until all is white.
void add_gash() {
    eff_timeline(24, [](Frame frame) {
        constexpr Eased WIDTH = {{0, 0}, {4, 512}, {8, 512}, {23, 6144, 1023}}, HEIGHT = {{0, 0}, {4, 512}};
        if (frame.at(19)) eff_flash_fade_start(4);
        if (frame.at(23)) return eff_flash_fade_back(5);
        eff_draw_model(
            {files.model(GASH)},
            {.at = {0, -120, 512}, .scale = {WIDTH(frame), HEIGHT(frame), HEIGHT(frame)}, .in = in_camera()});
    });
}

}  // namespace

void star_blow(const Strike& strike, Frame age) { plain_blow(strike, age, {{STAR, 10}}); }
void long_star_blow(const Strike& strike, Frame age) { plain_blow(strike, age, {{STAR, 20}}); }
void slow_star_blow(const Strike& strike, Frame age) {
    plain_blow(strike, age, {{.entry = STAR, .life = 10, .size_ease = 0}});
}

void ring_blow(const Strike& strike, Frame age) { plain_blow(strike, age, {{RING, 12, 1024, 0}}); }
void crossed_rings(const Strike& strike, Frame age) {
    plain_blow(strike, age, {{RING, 12, 512, 0}, {RING, 12, 1536, 0}});
}

void crescent_blow(const Strike& strike, Frame age) { plain_blow(strike, age, {{CRESCENT, 10, 512}}); }
void still_crescent_blow(const Strike& strike, Frame age) {
    plain_blow(strike, age, {{.entry = CRESCENT, .life = 10, .spin = 0, .fade_ease = 416}});
}
void crossed_crescents(const Strike& strike, Frame age) {
    plain_blow(strike, age, {{CRESCENT, 10, 512, 4096}, {CRESCENT, 10, 1536, 4096}});
}

void whirling_blow(const Strike& strike, Frame age) {
    plain_blow(strike, age,
               {{.entry = CRESCENT, .life = 10, .spin = 4096, .fade_ease = 0},
                {.entry = CRESCENT, .life = 10, .roll = 1024, .spin = 4096, .fade_ease = 0}});
    if (age.at(strike.plan().hit))
        add_impact(strike.show, {.entry = RING, .life = 12, .spin = 4096, .size = 8192}, {0, -500, 0});
}

void fire_blast(const Strike& strike, Frame age) {
    constexpr Xyz FIREBALLS[] = {{0, 0, 0}, {1000, 2000, 0}, {0, 2000, -500}, {0, -1000, 1000}};
    const Show& show = strike.show;
    for (int n = 0; age.during(26, 30) && n < 5; n++) {
        const Xyz hand = show.local(strike.world_point(HAND));
        eff_task_add(Puff{.look = files.sprite(BOMB),
                          .at = hand,
                          .velocity = eff_turned(-hand / 16, rand_in_box(32)),
                          .in = show.in});
    }
    if (age.during(41, 50, 3)) add_fireball(show, FIREBALLS[(age - 41) / 3]);
    if (age.during(41, 51, 5)) add_fire_wave(show);
}

void ice_blast(const Strike& strike, Frame age) {
    if (age.at(30)) add_glow(strike.show, {}, {{0, 12288}, {10, 256, 511}, {20, 0}}, 20, -1000);
    if (!age.at(40)) return;
    eff_show(20, [in = strike.show.in](Frame frame) {
        eff_draw_model({files.model(frame < 10 ? ICE : ICE_FADING), Fade{fading_out(10, 10)(frame)}},
                       {.scale = Eased{{0, 0}, {20, 5120, 752}}(frame), .in = in});
    });
}

// It goes on after the figure has left.
void rock_fall(const Strike& strike, Frame age) {
    if (!age.at(71)) return;
    eff_show(36, [show = strike.show](Frame frame) {
        if (frame < 10) add_rock(show);
        if (frame.during(31, 35, 2))
            add_glow(show, rand_in_box({3000, 0, 3000}), {{0, 0}, {5, rand_from(2048, 2048), 511}, {10, 0, -511}}, 10,
                     -500);
    });
}

void last_blow(const Strike& strike, Frame age) {
    if (age.at(53)) add_glaring_eyes(strike.show);
    if (age.at(110)) add_gash();
    if (age.at(strike.plan().hit)) land(strike, {{RING, 12, 1024, 0, 8192}});
}

}  // namespace thirteen_strikes
