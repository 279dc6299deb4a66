// Ilsa's seven strikes. Each is an action of its own that leaves her by the target; one more script takes her home.
#include "sample/content/battle/limits/acts.h"

namespace sample {
namespace {

constexpr int HOMEWARD_PLACE = 11;

// Her first frames take her to the target, if she is not there yet.
Bytes strike(int stage, int reach) {
    BattleScript script = BattleScript().preload_effect().face_focus().run_to_focus(reach, 2).show_name();
    return script.start_effect().start_limit_stage(stage).play(FIRST_LIMIT_ANIMATION).end();
}

Stance with_both_hands(Point3 hand, float lean, float depth) {
    return {
        .sink = {0, depth, 0}, .hips = {}, .chest = {lean, 0, 0}, .hand = hand, .hold = 1, .spacing = 0, .wind = 25};
}

const Stance SEIZING = with_both_hands({-30, -520, -340}, 30, 130),
             OVERHEAD = with_both_hands({-30, -990, -60}, -8, 10);

void quick_hands(Routine& her) { her.slash(1, 5).thrust(7, 9).slash(10, 12, -1).hold(16).rest(21); }

// Backwards over her hips, with the left leg stretched out.
void cartwheel(Routine& her) {
    constexpr Point3 HIPS = {0, -500, 0};
    constexpr int FIRST = 10, LAST = 19;
    her.crouch(8, 160);
    for (int frame = FIRST; frame < LAST; frame++) {
        const float share = float(frame - FIRST) / (LAST - FIRST);
        Stance stance = in_the_air(her.style.ready, 1800 * share * (1 - share));
        stance.left_foot = {70, -330, -400};
        stance.spin.x = -360 * share;
        stance.travel = stance.travel + HIPS - HIPS * turn_by(stance.spin);
        her.reach(frame, stance);
    }
    her.spin.x = -360;
    her.crouch(LAST, 140).rest(26);
}

// Round the right foot; the left one passes in front at frame 6.
void low_sweep(Routine& her) {
    Stance low = crouched(her.style.ready, 230);
    low.right_foot = {0, -ANKLE_HEIGHT, 0};
    low.left_foot = {470, -130, 0};
    for (int frame = 0; frame <= 13; frame++) her.reach(frame, spun(low, 30 * float(frame) - 90));
    her.spin.y = 360;
    her.rest(17);
}

void throw_down(Routine& her) {
    her.reach(1, with_both_hands({-30, -720, -340}, 10, 40)).reach(14, OVERHEAD).hold(28);
    her.reach(34, with_both_hands({-30, -940, 130}, -24, 60)).reach(37, in_the_air(OVERHEAD, 300));
    her.reach(42, with_both_hands({-30, -420, -400}, 50, 220)).hold(47).rest(53);
}

void wellspring(Routine& her) {
    const Stance rising = weapon_raised(her.style.ready);
    her.crouch(7, 200).hold(9).reach(12, in_the_air(rising, 620)).reach(14, in_the_air(rising, 520));
    her.crouch(16, 150).hold(20).rest(26);
}

// The program lifts her and brings her down. The target turns as her bow does about z.
void stooping_hawk(Routine& her) {
    her.reach(7, SEIZING).hold(9).reach(18, OVERHEAD).hold(24).reach(29, crouched(OVERHEAD, 170));
    Stance aloft = in_the_air(OVERHEAD, 0);
    for (int frame = 31; frame <= 43; frame++, aloft.aim.z += 60) her.reach(frame, aloft);
    her.reach(44, in_the_air(OVERHEAD, 0)).reach(46, in_the_air(SEIZING, 0)).hold(56).crouch(58, 190).rest(66);
}

// Time stands still for 14 frames after 68, so the lunge at 84 to 86 is here 70 to 72.
void break_of_day(Routine& her) {
    const Stance drawn_back = crouched(style_of(FightingStyle::Thrust).wound_up, 90);
    her.raise(8).reach(14, drawn_back).hold(60).thrust(68, 71).hold(73);
    her.reach(77, in_the_air(weapon_raised(her.style.ready), 500)).crouch(82, 170).rest(87);
}

}  // namespace

LimitActs ilsa_limits() {
    return {
        {21, 0, strike(0, 350), quick_hands},   {22, 1, strike(1, 300), cartwheel},
        {23, 2, strike(2, 250), low_sweep},     {24, 3, strike(3, 300), throw_down},
        {25, 4, strike(4, 350), wellspring},    {26, 5, strike(5, 200), stooping_hawk},
        {27, 6, strike(6, 1300), break_of_day}, {21, HOMEWARD_PLACE, hopping_home(BattleScript())},
    };
}

}  // namespace sample
