// The limits of Pell and Odile.
#include "sample/content/battle/limits/acts.h"

namespace sample {
namespace {

// ---- Pell

// He leaps at the target from frame `from` on, while the show runs.
Bytes pouncing(int from, int landing, int reach) {
    BattleScript script = limit_gathered().start_effect().run_to_focus_after(from, reach, landing - from);
    return hopping_home(script.play(FIRST_LIMIT_ANIMATION));
}

void gravel_ring(Routine& he) { he.whirl(4, 26, 3).leap(32, 58, 1700).hold(64).kick(66, 68).hold(74).rest(80); }
void grass_snake(Routine& he) { he.crouch(8).call(16).hold(32).toss(38, 42).hold(84).raise(92).hold(122).rest(130); }
void glasshouse(Routine& he) { he.whirl(4, 22, 2).leap(28, 60, 3000).hold(76).raise(80).hold(90).rest(96); }

void firecracker(Routine& he) {
    he.crouch(10).hold(14).raise(20).hold(32).point(40, -30).hold(52).swing(66, 70).hold(78);
    he.reach(84, crouched(guarding(he.style.ready), 120)).hold(106).rest(114);
}

// The program puts him far before each victim; the swoop through it is the animation's.
void swallow_flight(Routine& he) {
    const auto flying = [&](float height, float ahead, float lean) {
        Stance stance = in_the_air(he.style.struck, height, -ahead);
        stance.spin.x = lean;
        return stance;
    };
    he.whirl(6, 42, 4).crouch(48, 150).hold(53).reach(69, flying(6000, 0, 0));
    for (int start = 70; start < 238; start += 28) {
        he.reach(start, flying(2200, 0, 85))
            .reach(start + 6, flying(800, 2500, 80))
            .reach(start + 10, flying(350, 4000, 65));
        he.reach(start + 16, flying(1400, 6200, 35)).reach(start + 27, flying(6000, 8000, 10));
    }
    he.reach(240, in_the_air(he.style.ready, 3600)).crouch(246, 150).rest(252);
}

// He stands well clear of each victim, and flings himself at it.
void dust_up(Routine& he) {
    he.whirl(4, 22, 3).crouch(29, 140).travel.z = -1300;
    he.reach(31, he.style.struck)
        .kick(33, 35)
        .thrust(38, 41)
        .slash(43, 46)
        .kick(49, 52)
        .swing(54, 57)
        .slash(60, 63, -1);
    he.kick(65, 68).hold(72).travel.z = 0;
    he.reach(75, in_the_air(he.style.ready, 300, -600)).rest(79);
}

void rocket_night(Routine& he) {
    he.whirl(6, 40, 4).call(50).toss(57, 61).hold(92).call(97).toss(100, 103).hold(124).raise(130).swing(136, 140);
    he.hold(158).rest(168);
}

// ---- Odile

// Her script has the hit, since the show posts none.
Bytes dashing_through() {
    constexpr int BEYOND = -1700;
    BattleScript script = limit_gathered().start_effect().hit_after(27).run_to_focus_after(12, BEYOND, 21);
    return hopping_home(script.play(FIRST_LIMIT_ANIMATION));
}

void ribbons(Routine& her) { her.crouch(8, 130).run(12, 23, 0).slash(24, 28).hold(42).rest(48); }
void quick_march(Routine& her) {
    her.raise(10).hold(24).recoil(28).recoil(36).recoil(44).stamp(54, 58).hold(64).rest(72);
}
void evening_peal(Routine& her) { her.raise(8).recoil(14).recoil(22).swing(28, 31).call(40).hold(74).rest(82); }
void ringing_rings(Routine& her) { her.crouch(3).whirl(6, 26, 2).raise(32).hold(36).rest(42); }

// From the second blow on the program holds her in the air.
void bell_metal(Routine& her) {
    her.crouch(12).run(15, 23, 0).swing(31, 36).hold(39);
    for (int blow : {50, 66, 89, 109})
        her.reach(blow - 7, in_the_air(her.style.wound_up, 0))
            .hold(blow - 3)
            .reach(blow, in_the_air(her.style.struck, 0));
    her.hold(113).reach(118, in_the_air(her.style.ready, 200)).hold(121).crouch(123).rest(130).hold(136);
}

void great_orrery(Routine& her) {
    her.crouch(8).raise(20).hold(128).swing(135, 140).recoil(171, 3).hold(232).rest(244);
}

}  // namespace

LimitActs pell_limits() {
    return {
        {28, 0, pouncing(32, 58, 350), gravel_ring}, {29, 1, limit_in_place(), grass_snake},
        {30, 2, pouncing(28, 60, 200), glasshouse},  {31, 3, limit_in_place(), firecracker},
        {32, 4, limit_in_place(), swallow_flight},   {33, 5, limit_roaming(), dust_up},
        {34, 6, limit_in_place(), rocket_night},
    };
}

LimitActs odile_limits() {
    return {
        {35, 0, dashing_through(), ribbons},      {36, 1, limit_in_place(), quick_march},
        {37, 2, dashing_through(), ribbons},      {38, 3, limit_in_place(), evening_peal},
        {39, 4, limit_in_place(), ringing_rings}, {40, 5, limit_in_place(), bell_metal},
        {41, 6, limit_in_place(), great_orrery},
    };
}

}  // namespace sample
