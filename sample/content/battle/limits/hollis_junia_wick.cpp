// The limits of Hollis, Junia and Wick, and the orbs that Junia's shapes throw.
#include "sample/content/battle/limits/acts.h"
#include "sample/content/battle/moves.h"
#include "sample/content/battle/scripts.h"

namespace sample {
namespace {

// ---- Hollis. What his reels bring has no animations of its own, and is cast like a spell.

void knucklebones(Routine& he) { he.swing(5, 9).hold(16).crouch(24, 130).hold(48).raise(54).hold(57).rest(62); }

// ---- Junia

// She fades away as she whirls.
Bytes changing_into(int shape) {
    return limit_gathered()
        .start_effect()
        .fade_out()
        .play(FIRST_LIMIT_ANIMATION)
        .change_shape(shape, HAS_CHANGED_SHAPE);
}

void vanishing(Routine& her) { her.whirl(1, 15, 3); }

// They leave in frame 25.
Bytes throwing_orbs() {
    BattleScript script =
        limit_announced().start_effect().play(MOVE_CAST_BEGIN).play(MOVE_CAST_HOLD).play(MOVE_CAST_HOLD);
    return script.play(MOVE_CAST_RELEASE).face_by_layout().end();
}

// ---- Wick

void two_lamps(Routine& he) { he.raise(10).swing(18, 22).hold(26).leap(30, 55, 1300).hold(66); }
void rain_globe(Routine& he) { he.whirl(6, 42, 3).raise(50).hold(55).point(60).hold(98).recoil(100, 2).rest(110); }
void ground_swell(Routine& he) {
    he.raise(12).hold(22).stamp(28, 32).hold(54).call(84).toss(86, 88).hold(102).rest(112);
}
void will_o_wisp(Routine& he) { he.point(16, 35).hold(62).raise(76).hold(92).rest(100); }
void last_candle(Routine& he) { he.raise(14).hold(30).point(40).recoil(86, 4).recoil(124, 4).hold(174).rest(184); }

// The program puts him well clear of each victim, and he springs at it.
void strike_from_all_sides(Routine& he, int count) {
    constexpr std::pair<int, int> PLACED_AND_HIT[] = {{20, 21},   {24, 26},   {31, 35},   {39, 42},   {47, 53},
                                                      {57, 59},   {64, 70},   {80, 84},   {88, 92},   {96, 104},
                                                      {113, 115}, {120, 126}, {136, 140}, {144, 148}, {152, 160}};
    he.whirl(2, 14, 2).crouch(18);
    for (int n = 0; n < count; n++) {
        const auto [placed, hit] = PLACED_AND_HIT[n];
        const Style& style = n % 3 == 1 ? style_of(FightingStyle::Thrust) : he.style;
        he.hold(placed - 1).reach(placed, style.wound_up);
        if (hit - placed > 3) he.reach(hit - 2, in_the_air(style.wound_up, 110 * float(hit - placed), -600));
        Stance struck = style.struck;
        struck.travel.z = -900;
        he.reach(hit, struck);
    }
    const int last = PLACED_AND_HIT[count - 1].second;
    he.hold(last + 8).reach(last + 11, in_the_air(he.style.ready, 200, -450)).rest(last + 14);
}

}  // namespace

LimitActs hollis_limits() { return {{42, 0, limit_in_place(), knucklebones}}; }

LimitActs junia_limits() {
    LimitActs acts;
    for (int shape = 0; shape < 4; shape++) acts.push_back({45 + shape, shape, changing_into(shape), vanishing});
    for (auto [id, place] : {std::pair(62, 4), {63, 5}, {64, 6}, {66, 8}, {68, 10}, {68, 12}})
        acts.push_back({id, place, throwing_orbs()});
    return acts;
}

LimitActs wick_limits() {
    return {
        {49, 0, limit_up_close(700), two_lamps},
        {50, 1, limit_in_place(), rain_globe},
        {51, 2, limit_in_place(), ground_swell},
        {52, 3, limit_roaming(), [](Routine& he) { strike_from_all_sides(he, 10); }},
        {53, 4, limit_in_place(), will_o_wisp},
        {54, 5, limit_roaming(), [](Routine& he) { strike_from_all_sides(he, 15); }},
        {55, 6, limit_in_place(), last_candle},
    };
}

}  // namespace sample
