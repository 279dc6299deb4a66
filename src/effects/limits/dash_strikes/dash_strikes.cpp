// The stage turns red and an aura rises round the attacker, who then dashes from victim to victim and strikes fifteen
// times. Each blow gives the stage another colour, and the last is wound up in the dark.
#include "arena/action.h"
#include "effects/actor_tasks.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"
#include "effects/limits/dash_strikes/lights.h"
#include "effects/limits/shared/strike_run.h"

EffectFiles dash_strikes_files("LIMIT/LB06", {glow_model("RING_1.RSD", 100), glow_model("RING_2.RSD", 50),
                                              glow_model("LINE_1.RSD"), glow_model("FLASH_1.RSD"),
                                              glow_model("FLASH_2.RSD", 100).two_sided(), glow_model("LINE_2.RSD", 200),
                                              glow_model("AIR_2.RSD").two_sided(), glow_model("SONIC_1.RSD", 50),
                                              glow_model("LINE_3.RSD", 200), glow_model("LINE_4.RSD", 200).two_sided(),
                                              sprites("LBVI00.TIM", "HIT_1.SPT"), sprites("LBVI01.TIM", "SMOKE_1.SPT"),
                                              sprites("LIGHT_1.TIM", "LIGHT_1.SPT"), packet_picture("LBVI01.TIM")});

namespace dash_strikes {
namespace {

constexpr int UPRIGHT = -1;  // in place of a tilt: the ring stands across the blow

// What one blow looks like. A `shock_scale` of 0 means no shock wave.
struct Step {
    Strike frames;
    int trail_frames;
    int ring_scale, ring_tilt;
    int glints, streak_pairs;
    int shock_scale;
    Rgb stage;
};

// A blow's number is its index here. Ring scales rise by 256 a blow up to the last, which jumps to
// 12288. The frame numbers count from the start of the limit, and the timelines below use fixed
// frames that fit them, so a change to a row's frames has to be checked against those too.
constexpr Step STEPS[] = {
    {{74, 75}, 5, 6144, 1024, 3, 0, 0, {32, 96, 96}},
    {{79, 80}, 6, 6400, 512, 3, 0, 0, {96, 96, 16}},
    {{85, 86}, 6, 6656, UPRIGHT, 3, 4, 0, {96, 16, 96}},
    {{91, 95}, 8, 6912, 1024, 3, 5, 0, {96, 64, 8}},
    {{99, 101}, 6, 7168, 0, 4, 6, 16384, {32, 32, 96}},
    {{105, 107}, 7, 7424, 512, 4, 7, 24576, {32, 96, 32}},
    {{112, 115}, 8, 7680, UPRIGHT, 4, 8, 32512, {64, 16, 32}},
    {{120, 121}, 5, 7936, 1024, 4, 9, 32512, {32, 64, 16}},
    {{125, 126}, 6, 8192, -512, 5, 10, 32512, {32, 16, 64}},
    {{131, 132}, 6, 8448, UPRIGHT, 5, 11, 32512, {32, 16, 8}},
    {{137, 141}, 8, 8704, 0, 5, 12, 32512, {8, 32, 16}},
    {{145, 147}, 6, 8960, 1024, 5, 12, 32512, {8, 16, 32}},
    {{151, 153}, 7, 9216, 512, 5, 12, 32512, {16, 0, 8}},
    {{158, 161}, 11, 9472, -512, 5, 12, 32512, {0, 0, 0}},
    {{169, 243}, 92, 12288, 0, 7, 0, 0, {0, 0, 0}},
};
// Counted from 0, so the flashes begin with the sixth blow.
constexpr int LAST = std::ssize(STEPS) - 1, FIRST_WITH_FLASH = 5;

void sound(int attacker, int channel, int id) {
    // The pan follows where the attacker is at that moment, not where it began.
    eff_sound_play_on(channel, id, eff_sound_pan_at(eff_position(attacker)));
}

// The attacker always comes from the side on which it stood at first.
int facing_towards(int victim, Xyz origin) { return eff_position(victim).z < origin.z ? 0 : HALF_TURN; }

// The trail has to last from the appearance to the hit. For the last blow its 92 frames cover the
// long wind-up from 169 to 243.
void appear(const Blow& blow, Xyz origin) {
    eff_appear_at_victim(blow, facing_towards(blow.victim, origin));
    eff_bone_trail_start(blow.attacker, WEAPON_BONE, 800, {32, 128, 32}, 4, STEPS[blow.number].trail_frames);
    kick_up_dust(eff_special_point(blow.attacker, SPECIAL_FOOT_A), 4, 200, -100);
}

void strike(const Blow& blow) {
    const Step& step = STEPS[blow.number];
    const Xyz point = eff_hit_point(blow.victim);
    const bool is_last = blow.number == LAST;
    // UPRIGHT is compared for equality, so real tilts may be negative, as -512 is. A tilted ring
    // also turns with the attacker's facing; an upright one has fixed angles.
    const Xyz tilted = step.ring_tilt == UPRIGHT ? Xyz(1024, 0, 0) : Xyz(0, eff_facing(blow.attacker), step.ring_tilt);

    // Glints are 2048 larger than the ring, except on the last blow, whose ring scale is already
    // far larger.
    glint_on(blow.victim, step.glints, is_last ? step.ring_scale : step.ring_scale + 2048);
    // The last blow has rings of its own and ignores the tilt and the streaks of its row.
    if (is_last)
        open_last_rings(point, step.ring_scale);
    else
        open_ring(point, tilted, step.ring_scale, 2 * step.streak_pairs);
    if (step.shock_scale) spread_shock(SHOCK_RING, point.on_floor(), step.shock_scale);
    if (blow.number >= FIRST_WITH_FLASH) flash_at(point);
    // Set at once rather than faded, so the colour changes with the blow.
    eff_stage_fade_set(PSX_ONE, step.stage);
    sound(blow.attacker, 1, is_last ? 645 : 316);
    sound(blow.attacker, 2, is_last ? 554 : 27);
}

// A quarter of the way to the first victim.
Xyz dash_stride(Xyz origin) {
    // With no results there is nobody to run to, and a stride of zero leaves the attacker in
    // place.
    if (btl_hit_results.empty()) return {};
    const int victim = btl_hit_results[0].row;
    // The goal is not the victim itself but a spot beside it, its size and STRIKING_GAP away, on
    // the attacker's original side.
    const Xyz goal =
        eff_position(victim) + eff_on_ring(facing_towards(victim, origin), eff_size(victim) + STRIKING_GAP);
    // Only the floor part counts, so the dash keeps its height.
    return (goal - origin).on_floor() / 4;
}

void gather_strength(Frame frame, int attacker, Xyz stride) {
    if (frame.at(0)) {
        eff_stage_fade(PSX_ONE, 10, {96, 0, 0});
        raise_aura(eff_hit_point(attacker).on_floor());
        sound(attacker, 1, 654);
    }
    if (frame.at(20)) {
        gather_flash_above(attacker);
        sound(attacker, 2, 392);
    }
    if (frame.at(30)) sound(attacker, 1, 0);
    // Three strides of a quarter each cover three quarters of the way. The first blow, from frame
    // 74, then puts the attacker at its victim.
    if (frame.during(69, 71)) {
        btl_actor(attacker).position = eff_position(attacker) + stride;
        kick_up_dust(eff_position(attacker), 2, 200, -100);
    }
    if (frame.at(69)) sound(attacker, 1, 26);
}

// Fills the time between 169 and 243, the two frames of the last row of STEPS.
void wind_up_last_blow(Frame frame, int attacker) {
    if (frame.at(169)) shine_from_afar();
    if (frame.at(171)) {
        burst_air(eff_hit_point(attacker).on_floor());
        sound(attacker, 1, 48);
    }
    if (frame.during(171, 180)) kick_up_dust(eff_special_point(attacker, SPECIAL_FOOT_A), 1, 100, 100);
    if (frame.at(185)) {
        gather_flash_behind(attacker);
        sound(attacker, 1, 577);
    }
    if (frame.at(219)) sound(attacker, 1, 393);
}

void start(int attacker) {
    // Taken before the attacker moves; the blows need it later to tell which side it came from.
    const Xyz origin = eff_position(attacker);
    std::vector<Strike> strikes;
    // In the order of STEPS, so that a blow's number finds its own row.
    for (const Step& step : STEPS) strikes.push_back(step.frames);
    eff_strike_run(
        attacker, strikes, [=](const Blow& blow) { appear(blow, origin); }, strike);

    const Held held;
    held.take_screen();
    eff_timeline(280, [=, stride = dash_stride(origin)](Frame frame) {
        // Each freeze has its release in the next line: 18 to 60, 185 to 235 and 245 to 270. The
        // first ends before the dash at 69, and the second before the last hit at 243.
        if (frame.at(18, 185, 245)) held.freeze(row_bit(attacker));
        if (frame.at(60, 235, 270)) held.give_back(row_bit(attacker));
        gather_strength(frame, attacker, stride);
        // Read from the table, so it moves with the second to last blow, which also turns the
        // stage black.
        if (frame.at(STEPS[LAST - 1].frames.hit)) held.hide_stage(STAGE_HIDE_SCENERY);
        wind_up_last_blow(frame, attacker);
        if (frame.at(250)) white_out();
        // Brings back the scenery and clears the fade that the last blow set, after the white-out
        // at 250.
        if (frame.at(265)) {
            held.show_stage(STAGE_HIDE_SCENERY);
            eff_stage_fade_set(0, {});
        }
    });
}

}  // namespace
}  // namespace dash_strikes

void eff_limit06_start(const Cast& cast) { dash_strikes::start(cast.attacker); }
