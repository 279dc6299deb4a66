// On a black stage a sphere of light gathers over the attacker, and sends a shock wave at the targets. A column of fire
// stands over them, with rings, rocks and smoke.
#include "effects/limits/star_sphere/star_sphere.h"

#include "effects/kit/flash.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/kit/shake.h"

using namespace star_sphere;

// The order must match `Entry` in the header. The wave skins and the explosion models have to stay
// eight in a row, and the rocks four, because they are picked by adding a number to the first of
// them.
EffectFiles star_sphere_files("LIMIT3/LB41", {glow_model("STER.RSD"),
                                              glow_model("P_N1.RSD"),
                                              glow_model("P_N2.RSD"),
                                              glow_model("KOU1.RSD"),
                                              glow_model("SENKOU1.RSD"),
                                              glow_model("HADO.RSD"),
                                              glow_model("HADO1.RSD"),
                                              glow_model("HADO2.RSD"),
                                              glow_model("HADO3.RSD"),
                                              glow_model("HADO4.RSD"),
                                              glow_model("HADO5.RSD"),
                                              glow_model("HADO6.RSD"),
                                              glow_model("HADO7.RSD"),
                                              glow_model("HADO8.RSD"),
                                              glow_model("WA.RSD", 100),
                                              glow_model("IWA1.RSD"),
                                              glow_model("IWA2.RSD"),
                                              glow_model("ISI1.RSD"),
                                              glow_model("ISI4.RSD"),
                                              glow_model("BAKU1.RSD"),
                                              glow_model("BAKU2.RSD"),
                                              glow_model("BAKU3.RSD"),
                                              glow_model("BAKU4.RSD"),
                                              glow_model("BAKU5.RSD"),
                                              glow_model("BAKU6.RSD"),
                                              glow_model("BAKU7.RSD"),
                                              glow_model("BAKU8.RSD"),
                                              glow_model("HIKARI.RSD"),
                                              sprites("NIVRA02.TIM", "TAMA.SPT"),
                                              sheet_sprites(3, "JO_A.SPT"),
                                              sprites("NIVRA02.TIM", "KOU.SPT"),
                                              sprites("NIVRA02.TIM", "KEMU.SPT")});

namespace {

EffectFiles& files = star_sphere_files;

void send_wave(const Space& aimed) {
    eff_show(30, [=](Frame frame) {
        // The wave stays half faded until frame 22. The last key lies one past the final frame,
        // 29, so it is nearly gone when it ends.
        constexpr Ramp FADE = {{22, 2048}, {30, 4096}};
        // It narrows from 20480 to 3080 in frame 29. The length along y, which `aimed` lays
        // towards the targets, stays the same.
        const int width = 20480 - 600 * frame;
        // One fixed model and one of eight skins in turn. The plus makes an int of the enumerator,
        // as the items of a braced list in a loop must have one type.
        for (int entry : {+WAVE, FIRST_WAVE_SKIN + frame % CYCLE_LENGTH})
            eff_draw_model({files.model(entry), Fade{FADE(frame)}}, {.scale = {width, 16384, width}, .in = aimed});
    });
}

Prop rock(Xyz at) {
    // Kinds 0 and 1 are the large models and are drawn at half size, 2 and 3 the small ones at
    // double. In ten frames at 400 each climbs about 4000.
    const int kind = rand_below(4);
    return {.look = files.model(FIRST_ROCK + kind),
            .at = at,
            .velocity = {0, -400, 0},
            .life = 10,
            .scale = kind < 2 ? 2048 : 8192,
            .angles = {0, 0, rand_angle()},
            .spin = {0, 0, 256}};
}

void explode(Xyz centre) {
    // Green and blue are gone by frame 24, while red falls by 4 a frame and lasts all 60. The
    // flash therefore starts white and turns red: in frame 12 it is 192, 120, 120.
    constexpr Ramp GREEN_AND_BLUE = {{0, 240}, {24, 0}};
    eff_flash(60, growing(240, -4), GREEN_AND_BLUE, GREEN_AND_BLUE);
    eff_shake({.runs = 60, .amplitude = -64, .what = Shaken::Focus});
    eff_show(60, [=](Frame frame) {
        // The rim widens beside the column, from 400 to 4530 in frame 59, so that rocks and smoke
        // come up further and further out.
        const int width = 4096 + 400 * frame, rim = 400 + 70 * frame;
        for (int entry : {+COLUMN, FIRST_EXPLOSION + frame % CYCLE_LENGTH})
            eff_draw_model({files.model(entry), Fade{68 * frame}}, {.at = centre, .scale = {width, 32512, width}});
        // A rock lives for ten frames, so with the last one made in frame 49 none outlives the
        // explosion.
        if (frame < 50) eff_task_add(rock(centre + rand_on_ring(rim)));
        for (int n = 0; n < 4; n++)
            eff_task_add_second(
                Puff{.look = files.sprite(SMOKE), .at = centre + rand_on_ring(rim), .scale = 16384, .tint = 64});
    });
}

// The cone and the rings are gone after half their time.
Prop spreading(int entry, int growth, const Space& in) {
    return {.look = files.model(entry), .life = 30, .scale = growing(0, growth), .fade = fading_out(0, 16), .in = in};
}

}  // namespace

void eff_limit41_start(const Cast& cast) {
    // Both points are read once, and all later stages use them: the sphere, the wave and the
    // explosion stay in line even if an actor moves in the meantime.
    const Xyz source = eff_top_point(cast.attacker) - Xyz(0, 1000, 0), centre = eff_targets_centre(cast.targets);
    // In this space what reaches up lies level, and points at the targets.
    const Space aimed =
        inside({.at = source, .angles = {-1024, psx_atan2(centre.x - source.x, centre.z - source.z), 0}});
    const auto play = [=](int channel, int sound) { eff_sound_play_on(channel, sound, eff_sound_pan_at(source)); };
    const Held held;
    held.take_screen();
    eff_stage_fade(4096, 16, 0);
    play(1, 296);
    play(2, 426);
    // A plain [=] copies only what the body uses, and the body never mentions `held`. Naming it
    // here keeps a copy until the 250 frames are over.
    eff_timeline(250, [=, held = held](Frame frame) {
        // These starts fit the lengths in gathering.cpp. The stars last 120 frames and end as the
        // wave leaves at 140; the sphere, with 150, and the orbs, with 120 from frame 50, end as
        // the explosion begins at 170. A change to one start or length needs the others moved as
        // well.
        if (frame.at(20)) {
            spin_stars(source);
            swell_sphere(source);
        }
        if (frame.at(50)) circle_orbs(source);
        if (frame.at(135)) eff_task_add(spreading(CONE, 1500, aimed));
        // The wave has 30 frames, so it is spent just when the explosion takes over at the
        // targets.
        if (frame.at(140)) {
            send_wave(aimed);
            play(1, 386);
        }
        if (frame.at(170)) {
            explode(centre);
            play(1, 525);
            play(2, 602);
        }
        // Six rings, in frames 170, 175 and so on to 195, each lying 10 above the ground.
        if (frame.during(170, 195, 5)) eff_task_add(spreading(RING, 2000, inside({.at = centre.with_y(-10)})));
        // The explosion's 60 frames from 170 are over by now, so the hits come out as it clears.
        if (frame.at(230)) eff_hit_all(cast.targets);
        // Asked for in the last frame of this timeline; the stage takes 12 more frames to come
        // back.
        if (frame.at(249)) eff_stage_fade(0, 12);
    });
}
