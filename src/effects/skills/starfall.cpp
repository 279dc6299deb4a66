// A light flares and the battle vanishes. Two stars turn far off, rocks tumble past, a sign drifts away, and ever more
// streaks rush at the eye, until that picture shatters and falls, and the battle is back. It is all in camera space.
#include "effects/kit/flying_tiles.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"

enum { SIGN, FIRST_ROCK, FLARE = FIRST_ROCK + 3, STAR };
EffectFiles starfall_files("BLUE/SKYFALL",
                           {mixed_model("SIGN.RSD", 75), mixed_model("ROCK_1.RSD", 100), mixed_model("ROCK_2.RSD", 100),
                            mixed_model("ROCK_3.RSD", 100), glow_model("LIGHT.RSD"), mixed_model("STAR.RSD", 1000)},
                           {{295, 296}});

namespace {

EffectFiles& files = starfall_files;

constexpr int VANISHES = 23, SHATTERS = 225, HIT = 250, FRAMES = 256;
constexpr Xyz SOURCE = {0, -1100, 20000};

struct Passer {
    int frame, entry, life;
    Xyz at, velocity;
    Xyz angles, spin;
    int scale, brightness = FULL_TINT;
};
constexpr Passer PASSERS[] = {
    {24, STAR, SHATTERS - 23, {0, -1140, 19400}, {}, {0, 0, 256}, {0, 6, 4}, 3686, 48},
    {24, STAR, SHATTERS - 23, {0, -1120, 19100}, {}, {}, {0, 4, 3}, 3481, 48},
    {34, FIRST_ROCK, 65, {-1300, 100, 2000}, {63, -11, -34}, {}, {32, 24, 0}, 512},
    {35, FIRST_ROCK + 1, 65, {-1300, -100, 2200}, {52, 3, -64}, {}, {20, 38, 0}, 500},
    {37, FIRST_ROCK + 2, 65, {1300, 80, 1800}, {-39, -4, -22}, {}, {28, 36, 0}, 409},
};

void send_past(const Passer& passer) {
    eff_task_add(Prop{.look = files.model(passer.entry),
                      .at = passer.at,
                      .velocity = passer.velocity,
                      .life = passer.life,
                      .scale = passer.scale,
                      .brightness = passer.brightness,
                      .angles = passer.angles,
                      .spin = passer.spin,
                      .order = Order::Xyz,
                      .in = in_camera()});
}

void draw_sign(int age) {
    eff_draw_model({files.model(SIGN)}, {.at = {std::min(2 * age - 200, 0), -40 - 3 * age, 512 + 80 * age},
                                         .angles = {1024, 17 * std::min(age, 60) - 1024, 0},
                                         .scale = 2912,
                                         .in = in_camera()});
}

struct Streak {
    static constexpr int UNSEEN_FRAMES = 9;
    int born;
    int tail;  // the 4096ths of its way back to the source
    Xyz velocity =
        eff_with_length({rand_about(2730), rand_about(2730), -rand_below(4096)}, born * 3 / 2 + rand_from(100, 170));
    Rgb colour = {rand_from(72, 64), rand_from(74, 64), rand_from(68, 64)};
    Xyz at = SOURCE;

    bool is_in_view() const {
        const auto spot = eff_project_from_camera(at.floats());
        return spot && spot->x > -40 && spot->x < 360 && spot->y > -40 && spot->y < 200;
    }

    bool run(int age) {
        if (age == 0) return true;  // it sets out in the next frame
        const bool seen = age > UNSEEN_FRAMES;
        if (seen && !is_in_view()) return false;
        if (seen) Pen({.in = in_camera()}).line({at, colour}, {eff_mix(at, SOURCE, tail), {4, 3, 1}});
        at += velocity;
        if (seen) {
            velocity.z += velocity.z / 4 - (born + age) / 2;
            tail += tail / 32 + (born + age) / 2;
        }
        return born + age < SHATTERS;
    }
};

// They come thicker and longer.
void send_streaks(const Swarm<Streak>& streaks, int frame) {
    struct Phase {
        int last_frame, count, tail;
    };
    for (const Phase& phase : {Phase{29, 0, 0}, {99, 7, 1}, {139, 10, 4}, {159, 14, 8}, {215, 18, 17}}) {
        if (frame > phase.last_frame) continue;
        for (int n = 0; n < phase.count; n++) streaks.add({frame, phase.tail * frame});
        return;
    }
}

void shatter() {
    std::array<Xyz, 15> spins;
    for (int reach = 72; Xyz & spin : spins) spin = rand_in_box(std::exchange(reach, reach + 48));
    const auto launch = [&](FlyingTile& tile, int column, int row) {
        const Xyz across = {2 * column - column / 2 - 30, 2 * row - 48 - rand_below(4), 0};
        tile.velocity = across * FlyingTile::ZOOM - Xyz(0, 0, 2 * (32 - row) * rand_below(5));
        tile.spin = spins[rand_below(int(spins.size()))];
    };
    eff_show(FRAMES - SHATTERS, [picture = ScreenPicture(), tiles = eff_cut_tiles(launch)](Frame frame) mutable {
        if (frame.at(0)) return;  // the picture is of this frame
        for (FlyingTile& tile : tiles) {
            tile.draw(picture);
            tile.move(5 * FlyingTile::ZOOM);
        }
    });
}

}  // namespace

void eff_eskill23_start(const Cast& cast) {
    eff_task_add(Prop{.look = files.model(FLARE),
                      .at = {-170, -130, 512},
                      .life = 50,
                      .scale = {{0, 0}, {20, 3260}, {31, 3260}, {51, 0}},
                      .in = in_camera()});
    eff_timeline(FRAMES, [=, held = Held(), streaks = Swarm<Streak>(300)](Frame frame) {
        if (frame.at(VANISHES)) {
            held.hide_stage(STAGE_HIDE_SCENERY);
            held.suspend(ALL_ROWS);
            held.hide(ALL_ROWS);
        }
        for (const Passer& passer : PASSERS)
            if (frame.at(passer.frame)) send_past(passer);
        send_streaks(streaks, frame);
        if (frame.during(90, SHATTERS)) draw_sign(frame - 90);
        if (frame.at(SHATTERS)) {
            held.give_back();
            shatter();
        }
        if (frame.at(HIT)) eff_hit_all(cast.targets);
    });
    eff_sound_play_list(0);
}
