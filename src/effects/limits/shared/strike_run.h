// A run of strikes: one for each entry of the target list, in its order. A strike beyond the list's end moves nobody,
// posts nothing and shows nothing.
//
//     eff_strike_run(cast.attacker, {{20, 21}, {24, 26}}, eff_appear_round_victim, [](const Blow& blow) { ... });
//     eff_listed_hits(frames_apart(40, 4, 10), [](const Blow& blow) { ... });
#pragma once

#include <functional>
#include <vector>

#include "effects/point.h"

// The frames in which the attacker is put before its victim, and in which the hit is posted.
struct Strike {
    int placed, hit;
};
constexpr int NOT_PLACED = -1;

struct Blow {
    int number;  // in the target list
    int attacker, victim;
};
using BlowAction = std::function<void(const Blow& blow)>;

// One essential task, which ends with the last strike's frame. `show` follows the hit; either may be empty.
void eff_strike_run(int attacker, std::vector<Strike> strikes, BlowAction place, BlowAction show);

// The hits alone, for an attacker that stays where it is.
void eff_listed_hits(const std::vector<int>& frames, BlowAction show = {});
std::vector<int> frames_apart(int first, int interval, int count);

// Ways of placing. The attacker stands on the ground, `gap` clear of the victim, and looks along `facing`, which is at
// the victim. It is not put back: its script takes it home.
constexpr int STRIKING_GAP = 1500;
void eff_appear_at_victim(const Blow& blow, int facing, int gap = STRIKING_GAP);
void eff_appear_round_victim(const Blow& blow);  // from any side
