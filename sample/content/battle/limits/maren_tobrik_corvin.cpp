// The limits of Maren, Tobrik and Corvin, and the spells of Junia's shapes.
#include "sample/content/battle/limits/acts.h"
#include "sample/content/battle/moves.h"

namespace sample {
namespace {

constexpr int HOOK_REACH = 700, HAMMER_REACH = 450;

// For a show that is at its targets from the start: the camera must be there first.
Bytes once_in_view() { return limit_in_place(limit_gathered().play(MOVE_STAND)); }

// ---- Maren

// The hook glows over her head, goes round, and comes down in frame 26.
void last_light(Routine& her) {
    her.raise(8).hold(15).whirl(17, 22, 1).swing(24, 26).hold(28).slash(30, 36, -1).hold(40).swing(43, 46);
}

void ferry_mark(Routine& her) {
    her.swing(3, 5).hold(9).slash(12, 16, -1).hold(20).slash(23, 27).hold(40).thrust(43, 46);
}

void skimming_stone(Routine& her) { her.raise(10).hold(20).swing(26, 29).hold(36).rest(40); }

// The sheet stands on the back of the hook, so that is rolled to trail behind.
void high_water(Routine& her) {
    her.crouch(14).hold(26).point(35, -30).hold(50);
    const size_t swing_begins = her.keys.size();
    her.whirl(55, 70, 2);
    for (size_t n = swing_begins; n < her.keys.size(); n++) {
        her.keys[n].posture.aim.z = -65;
        her.keys[n].posture.travel.y = -35.f * float(n - swing_begins);
    }
    her.swing(76, 79).hold(84);
}

void harbour_fires(Routine& her) { her.whirl(2, 20, 2).crouch(24).raise(28).hold(38).swing(40, 42).hold(54).rest(60); }

void waterspout(Routine& her) { her.crouch(10).raise(23).hold(31).whirl(33, 45, 2).point(50, -45).hold(92).rest(98); }

// The show stops her three times, for 42, 50 and 25 frames, and moves her from victim to victim.
void long_crossing(Routine& her) {
    her.crouch(8).raise(17).hold(19).crouch(25).run(26, 30, 0);
    constexpr int BLOWS[] = {33, 38, 44, 53, 59, 65, 73, 79, 84, 90, 99, 105, 111, 119};
    for (int n = 0; n < std::ssize(BLOWS); n++) {
        if (n % 3 == 0) her.swing(BLOWS[n] - 2, BLOWS[n]);
        if (n % 3 != 0) her.slash(BLOWS[n] - 2, BLOWS[n] + 1, n % 3 == 1 ? 1 : -1);
    }
    Stance poised = in_the_air(her.style.wound_up, 1100);
    poised.aim.x = -215;
    her.crouch(128, 140).reach(141, poised).hold(146).reach(149, in_the_air(her.style.wound_up, 700));
    her.reach(151, crouched(her.style.struck, 60)).hold(163);
}

Bytes dashing() {
    BattleScript script = limit_gathered().start_effect().play(FIRST_LIMIT_ANIMATION);
    return script.move_home(0, RETURN_FRAMES).play(MOVE_RETURN).go_home().face_by_layout().end();
}

// ---- Tobrik

void aimed_shot(Routine& him) { him.point(3).recoil(22, 3).hold(32).rest(40); }
void flour_blast(Routine& him) { him.raise(14).hold(30).swing(37, 40).hold(58).rest(66); }
void send_packing(Routine& him) { him.crouch(5).thrust(12, 15).hold(36); }
void dead_reckoning(Routine& him) { him.point(14).hold(78).raise(87).hold(116).rest(124); }

void hailstones(Routine& him) {
    him.point(5);
    for (int shot : {8, 10, 12, 14, 16, 18, 22, 24, 26, 28, 30, 32, 35, 37, 39, 41, 43, 45}) him.recoil(shot);
    him.rest(54);
}

// The show lifts him from frame 53 on, stops him for 65 frames in frame 131, and sets him down in what is then 142.
void millrace(Routine& him) {
    him.reach(0, gesturing(him.style.ready, {180, -470, -70}, {})).hold(14).point(26, -20).hold(34);
    him.crouch(46, 150).hold(53).reach(58, in_the_air(weapon_raised(him.style.ready), 0));
    him.point(78, 62).recoil(84, 2).hold(133);
    him.reach(138, in_the_air(him.style.ready, 0)).crouch(143, 160).hold(147).rest(153);
}

// ---- Corvin

Stance hands_cupped(Stance stance) {
    stance.hand = {-130, -600, -250};
    stance.free_hand = {130, -600, -250};
    stance.aim = {-80, 0, -30};
    stance.chest = stance.head = {10, 0, 0};
    return stance;
}

void kind_letter(Routine& him) { him.reach(10, hands_cupped(him.style.ready)).hold(47).call(53).hold(82).rest(90); }
void full_stop(Routine& him) { him.call(3).hold(19).thrust(23, 25).thrust(28, 30).hold(36).rest(42); }
void clean_page(Routine& him) { him.whirl(2, 14, 1).call(20).hold(38).rest(45); }
void three_strokes(Routine& him) {
    him.raise(16).hold(49).slash(53, 55).slash(56, 57, -1).swing(58, 59).hold(82).rest(90);
}
void stirring_tale(Routine& him) { him.toss(10, 16).hold(20).call(26).hold(58).crouch(65).raise(70).hold(78).rest(85); }

void happy_ending(Routine& him) {
    him.reach(10, kneeling(him.style.ready)).hold(46).call(56).hold(92).raise(97).hold(104).rest(111);
}

void soft_rain(Routine& him) {
    const Stance feeling_for_rain = gesturing(him.style.ready, {20, -600, -250}, {4, 10, 0});
    him.reach(0, feeling_for_rain).hold(30).call(40).hold(58).reach(64, feeling_for_rain).hold(80);
    him.reach(92, kneeling(him.style.ready)).hold(104).call(130).hold(156).rest(165);
}

// ---- Junia's shapes have no animations of their own for these

Bytes conjuring(int holds) {
    BattleScript script = limit_announced().start_effect().play(MOVE_CAST_BEGIN);
    for (int n = 0; n < holds; n++) script.play(MOVE_CAST_HOLD);
    return script.play(MOVE_CAST_RELEASE).face_by_layout().end();
}

}  // namespace

// A script that a second half runs again starts the show at once.
LimitActs maren_limits() {
    return {
        {0, 0, limit_up_close(HOOK_REACH), last_light},
        {1, 1, limit_up_close(HOOK_REACH), ferry_mark},
        {2, 2, limit_in_place(limit_announced()), skimming_stone},
        {79, 2, {}, [](Routine& her) { her.point(3).hold(10).rest(15); }},
        {3, 3, limit_up_close(HOOK_REACH), high_water},
        {4, 4, limit_in_place(), harbour_fires},
        {5, 5, limit_in_place(limit_announced()), waterspout},
        {77, 5, {}, [](Routine& her) { her.raise(4).swing(9, 12).hold(18).rest(24); }},
        {6, 6, dashing(), long_crossing},
    };
}

LimitActs tobrik_limits() {
    return {
        {7, 0, limit_in_place(), aimed_shot},      {8, 1, limit_in_place(), flour_blast},
        {9, 2, limit_in_place(), aimed_shot},      {10, 3, limit_up_close(HAMMER_REACH), send_packing},
        {11, 4, limit_in_place(), dead_reckoning}, {12, 5, once_in_view(), hailstones},
        {13, 6, limit_in_place(), millrace},
    };
}

LimitActs corvin_limits() {
    return {
        {14, 0, limit_in_place(), kind_letter},   {15, 1, once_in_view(), full_stop},
        {16, 2, once_in_view(), clean_page},      {17, 3, limit_in_place(), three_strokes},
        {18, 4, limit_in_place(), stirring_tale}, {19, 5, limit_in_place(), happy_ending},
        {20, 6, limit_in_place(), soft_rain},
    };
}

// The crag's is over before its first half is, so that the second comes in time.
LimitActs junia_shape_spells() { return {{65, 7, conjuring(6)}, {67, 9, conjuring(2)}, {69, 11, conjuring(1)}}; }

}  // namespace sample
