// A giant hammer swings down on the targets, or one of three other things drops on them. Dust spreads from the blow.
#include "effects/kit/aim.h"
#include "effects/kit/kit.h"

// The values index the list below. DUST is a sprite, the others are solid models.
enum { DUST, HAMMER, ANVIL, PUMPKIN, BARREL };
EffectFiles falling_objects_files("LIMIT2/LB72", {sprites("mirvex_1.tim", "mirvex1.spt"), solid_model("hanmer.rsd", 50),
                                                  solid_model("mirvex_2.rsd", 75), solid_model("pudgo.rsd"),
                                                  solid_model("morrh.rsd")});

namespace {

EffectFiles& files = falling_objects_files;

// Shared by all four limits. The hit comes shortly after the visible blow, which is at frame 6 for
// the drops and 14 for the hammer.
constexpr int RUNS = 26, HIT_FRAME = 16;

// Dust starts at a distance from `nearest` to `nearest + width`; `speed` is the least speed
// outwards, to which `spread` adds up to 32.
struct DustRing {
    int nearest, width;  // where it starts, from the middle
    int scale, speed;
};

void spread(const DustRing& ring, Xyz centre, const SpriteLook& look, int life) {
    eff_show(4, [=](Frame) {
        for (int n = 0; n < 12; n++) {
            // One angle serves for both place and velocity, so each puff flies straight away from
            // the middle. Twelve in each of 4 frames make 48.
            const int angle = rand_angle();
            eff_task_add(Puff{.look = look,
                              .at = centre + eff_on_ring(angle, rand_from(ring.nearest, ring.width)),
                              .velocity = eff_on_ring(angle, rand_from(ring.speed, 32)),
                              .life = life,
                              .scale = ring.scale});
        }
    });
}

void drop(const Cast& cast, int entry, int scale, DustRing ring) {
    const Xyz centre = eff_targets_centre(cast.targets);
    eff_sound_play(133, centre);
    eff_timeline(RUNS, [=, turn = rand_angle()](Frame frame) {
        // The object falls 583 a frame, lands in frame 6 and lies there until the end. Its random
        // turn is drawn once, so it does not spin on the way.
        constexpr Ramp HEIGHT = {{0, -3500}, {6, -2}};
        eff_draw_model({files.model(entry)},
                       {.at = centre.with_y(HEIGHT(frame)), .angles = {0, turn, 0}, .scale = scale});
        if (frame.at(6)) {
            spread(ring, centre, files.sprite(DUST), 12);
            eff_sound_play(166, centre);
        }
        if (frame.at(HIT_FRAME)) eff_hit_all(cast.targets);
    });
}

}  // namespace

void eff_limit72_start(const Cast& cast) { drop(cast, ANVIL, 6631, {1700, 1000, 14815, 211}); }
void eff_limit74_start(const Cast& cast) { drop(cast, PUMPKIN, 4388, {1400, 1000, 14815, 211}); }
void eff_limit75_start(const Cast& cast) { drop(cast, BARREL, 4608, {900, 600, 10532, 150}); }

// The hammer grows upright on the attacker's side of the targets, and turns about the end of its handle.
void eff_limit73_start(const Cast& cast) {
    const Xyz centre = eff_targets_centre(cast.targets);
    // The space stands at the targets' centre, a quarter turn on from the direction to the
    // attacker, so the hammer can use the same place and swing wherever he stands.
    const Space side =
        inside({.at = centre, .angles = {0, Aim{centre, eff_hit_point(cast.attacker)}.facing() + 1024, 0}});
    eff_sound_play(164, centre);
    eff_timeline(RUNS, [=](Frame frame) {
        // Full size is reached at frame 8. After two frames of rest the hammer swings a quarter
        // turn from 10 to 14, and the dust leaves as the swing ends.
        constexpr Ramp SIZE = {{0, 0}, {8, 9432}}, SWING = {{10, 0}, {14, -1024}};
        eff_draw_model({files.model(HAMMER)},
                       {.at = {1993, -1440, 0}, .angles = {0, 0, SWING(frame)}, .scale = SIZE(frame), .in = side});
        if (frame.at(14)) spread({317, 632, 14815, 116}, centre, strip(files.texture(DUST), {.v = 32}), 8);
        if (frame.at(HIT_FRAME)) eff_hit_all(cast.targets);
    });
}
