// A ball of fire swells over the middle of the field, wherever the targets stand, and a ring runs out from it that
// throws up rocks and smoke. The electric one is announced by eight domes.
#include "effects/enemy/shared/lights.h"
#include "effects/kit/kit.h"

// Sets off a blast at a fixed point over the field, in a fiery and an electric variant. A
// FieldBlast holds what differs: the files, the number of fragment shapes and a function that
// throws the shocks. The two entry points run the timelines and call go_off, which starts the
// swelling ball and the spreading ring side by side; the ball calls the shock function back in its
// early frames. Both file lists begin with the same entries, so the shared code uses one set of
// numbers for either.
constexpr int FIRE_COUNT = 8, ROCK_COUNT = 4, SHOCK_COUNT = 7;
enum { RING, RING_SHADOW, HEAT, FIRES, ROCKS = FIRES + FIRE_COUNT, FLARE = ROCKS + ROCK_COUNT, FRAGMENTS, SMOKE };
enum { SHOCKS = SMOKE + 1 };                                                             // of the fiery one
enum { DOME = SMOKE + 1, DOME_SHELL, DOME_GLOW, DOME_SPARKS, BOLTS = DOME_SPARKS + 2 };  // of the electric one

// The shared entries go in front and take the numbers 0 to 17, so a variant's own entries start at
// 18, which is SMOKE + 1. An entry added here needs its enumerator before SMOKE, or both variants'
// own numbers go wrong.
static std::vector<FolderEntry> blast_entries(std::vector<FolderEntry> own) {
    own.insert(own.begin(),
               {glow_model("WA.RSD"), glow_model("KAGE.RSD"), glow_model("NETU1.RSD"), glow_model("UCHI1.RSD"),
                glow_model("UCHI2.RSD"), glow_model("UCHI3.RSD"), glow_model("UCHI4.RSD"), glow_model("UCHI5.RSD"),
                glow_model("UCHI6.RSD"), glow_model("UCHI7.RSD"), glow_model("UCHI8.RSD"), solid_model("IWA1.RSD"),
                solid_model("IWA2.RSD"), solid_model("IWA3.RSD"), solid_model("IWA4.RSD"),
                sprites("BREATH03.TIM", "HIKARI1.SPT"), sprites("BREATH03.TIM", "HAHEN1.SPT"),
                sprites("BREATH03.TIM", "KEMU1.SPT")});
    return own;
}

EffectFiles fiery_blast_files("SPECIAL/SAIKYO",
                              blast_entries({sprites("breath02.tim", "onpa1.spt"), sprites("breath02.tim", "onpa2.spt"),
                                             sprites("breath02.tim", "onpa3.spt"), sprites("breath02.tim", "onpa4.spt"),
                                             sprites("breath02.tim", "onpa5.spt"), sprites("breath02.tim", "onpa6.spt"),
                                             sprites("breath02.tim", "onpa7.spt")}));
EffectFiles electric_blast_files(
    "special/s_bless",
    blast_entries({glow_model("DOMU.RSD"), glow_model("DOSOTO.RSD"), sprites("BREATH02.TIM", "HIKARI2.SPT"),
                   sprites("BREATH02.TIM", "ELEC1.SPT"), sprites("BREATH02.TIM", "ELEC2.SPT"),
                   sprites("BREATH02.TIM", "ELEC3.SPT"), sprites("BREATH02.TIM", "ELEC4.SPT")}));

namespace {

constexpr Xyz HEART = {0, -1200, 0};
// It is the size of HOURS as well as the limit in swell, so throw_bolt is never called with a
// frame beyond its table.
constexpr int SHOCK_FRAMES = 12;

struct FieldBlast {
    EffectFiles& files;
    // A fragment shows one still frame of its sprite, picked below this number.
    int fragment_kinds;
    void (*shock)(int frame);
};

// Four a frame for 12 frames make 48 puffs. Each flies out at 400 a frame in a random direction,
// and its dimming, from 4 over 8 frames, ends with its life of 12.
void throw_shocks(int) {
    for (int n = 0; n < 4; n++) {
        eff_task_add_second(Puff{.look = fiery_blast_files.sprite(SHOCKS + rand_below(SHOCK_COUNT)),
                                 .at = HEART,
                                 .velocity = rand_on_ball(400),
                                 .life = 12,
                                 .playing = still(0),
                                 .scale = 5120,
                                 .brightness = dimming(4, 8),
                                 .spin = {0, 0, 256}});
    }
}

void throw_bolt(int frame) {
    // A shuffled clock face: each of the twelve directions comes up once, and successive bolts
    // rarely lie side by side. A step of 340 is about a twelfth of 4096, so hour 3 points at 1020,
    // give or take the random part.
    constexpr int HOURS[SHOCK_FRAMES] = {2, 8, 5, 0, 3, 10, 1, 4, 6, 11, 7, 9};
    eff_task_add_second(Puff{.look = electric_blast_files.sprite(BOLTS + rand_below(2)),
                             .at = HEART,
                             .scale = 12288,
                             .angles = {0, 0, 340 * HOURS[frame] + rand_about(100)}});
}

const FieldBlast FIERY = {fiery_blast_files, 16, throw_shocks};
const FieldBlast ELECTRIC = {electric_blast_files, 7, throw_bolt};

void swell(const FieldBlast& blast) {
    constexpr int FRAMES = 30;
    eff_show(FRAMES, [&blast](Frame frame) {
        // The level stays at 16 up to frame 15 and then drops by one a frame. At 16 the heat has a
        // fade of 4096 - 2048 = 2048, half seen, and the fire a brightness of 128; at the last
        // frame, 29, the level is 2.
        constexpr Ramp LEVEL = {{15, 16}, {FRAMES, 1}};
        const int level = LEVEL(frame);
        const Placement place = {.at = HEART, .scale = 1024 * frame};
        eff_draw_model({blast.files.model(HEAT), Fade{PSX_ONE - 128 * level}}, place);
        // The eight fire models are shown in turn, one a frame, as an animation that repeats.
        eff_draw_model({blast.files.model(FIRES + frame % FIRE_COUNT), Brightness{8 * level}}, place);
        eff_draw_sprite({.look = blast.files.sprite(FLARE), .tint = 8 * level}, eff_point_matrix(HEART, 8192));
        if (frame < SHOCK_FRAMES) blast.shock(frame);
    });
    eff_focus_shudder(-32, FRAMES);
}

Puff rising_fragment(const FieldBlast& blast, Xyz at) {
    return {.look = blast.files.sprite(FRAGMENTS),
            .at = at,
            .velocity = {0, -300, 0},
            .life = 15,
            .playing = still(rand_below(blast.fragment_kinds)),
            .scale = 8192,
            .brightness = dimming(0, 16)};
}

Prop rising_rock(const FieldBlast& blast, Xyz at) {
    return {.look = blast.files.model(ROCKS + rand_below(ROCK_COUNT)),
            .at = at,
            .velocity = {0, -400, 0},
            .life = 15,
            .brightness = dimming(0, 16),
            .angles = {0, 0, rand_angle()},
            .spin = {0, 0, 256}};
}

// The ring's scale and the radius for debris both grow in proportion to the frame, so rocks,
// fragments and smoke spring up further out as it spreads: at 240 in frame 1, at 4560 in frame 19.
// Change the factors together.
void spread_ring(const FieldBlast& blast) {
    eff_show(20, [&blast, dust = Swarm<Puff>()](Frame frame) {
        // A fade, so the rings stay all but full.
        const Fade fade = {128 - 6 * frame};
        const Xyz turn = {0, 64 * frame, 0};
        eff_draw_model({blast.files.model(RING), fade}, {.at = HEART, .angles = turn, .scale = 2000 * frame});
        eff_draw_model({blast.files.model(RING_SHADOW), fade}, {.angles = turn, .scale = 800 * frame});

        const int radius = 240 * frame;
        dust.add(rising_fragment(blast, rand_on_ring(radius)));
        if (frame % 2 == 0) eff_task_add(rising_rock(blast, rand_on_ring(radius)));
        for (int n = 0; n < 3; n++)
            dust.add({.look = blast.files.sprite(SMOKE), .at = rand_on_ring(radius), .scale = 12288});
    });
}

void go_off(const FieldBlast& blast) {
    swell(blast);
    spread_ring(blast);
    eff_sound_play(356);
}

void raise_dome(Xyz at) {
    constexpr int FRAMES = 28;
    EffectFiles& files = electric_blast_files;
    // Taken by reference, so the closure doesn't copy the file set. The set is global and outlives
    // the dome.
    eff_show(FRAMES, [=, &files](Frame frame) {
        for (int entry : {DOME, DOME_SHELL}) {
            eff_draw_model({files.model(entry), Brightness{dimming(20, 8)(frame)}},
                           {.at = at, .angles = {0, 64 * frame, 0}, .scale = 600 * frame});
        }
        eff_draw_sprite({files.sprite(DOME_GLOW)}, eff_point_matrix(at, frame % 2 ? 5120 : 4096));
    });
    // The middle of its sixteen frames is played twice.
    const auto crackle = [=, look = files.sprite(DOME_SPARKS + rand_below(2))](Frame frame) {
        // Frames 0 to 13 are followed by 2 to 15: at 14 it jumps back to 14 - 12 = 2, and at 27 it
        // reaches 15. That fills the 28 frames of the dome exactly.
        eff_draw_sprite({look, frame < 14 ? frame : frame - 12}, eff_point_matrix(at, 8192));
    };
    eff_show(FRAMES, crackle, eff_second_pool);
}

}  // namespace

void eff_enemy117_start(const Cast& cast) {
    eff_stage_tint({}, 4096, 16, 28);
    eff_timeline(50, [=](Frame frame) {
        if (frame.at(0)) go_off(FIERY);
        // It peaks 16 frames later, at about 28, when the ball of 30 frames is nearly over.
        if (frame.at(12)) eff_flash(32, {255, 64, 0}, {{0, 0}, {16, 240}, {17, 240}, {33, 0}});
        if (frame.at(40)) eff_hit_all(cast.targets);
    });
}

void eff_enemy106_start(const Cast& cast) {
    eff_stage_tint({}, 4096, 16, 48);
    eff_sound_play(371);
    eff_timeline(70, [=](Frame frame) {
        // One dome a frame for eight frames, at random points on the floor, as y stays 0.
        if (frame < 8) raise_dome(rand_in_box({3000, 0, 3000}));
        // The first dome starts to dim now, after 20 frames of its own. The hit at 60 comes 40
        // frames after the blast, as in the fiery variant.
        if (frame.at(20)) go_off(ELECTRIC);
        if (frame.at(60)) eff_hit_all(cast.targets);
    });
}
