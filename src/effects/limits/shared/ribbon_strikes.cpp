#include "effects/limits/shared/ribbon_strikes.h"

#include "arena/actor.h"
#include "effects/actor_tasks.h"

namespace {

// A ribbon lasts until the next placing, so there is one row more than there are strikes.
constexpr Strike STRIKES[] = {{20, 21},   {24, 26},   {31, 35},   {39, 42},  {47, 53},   {57, 59},
                              {64, 70},   {80, 84},   {88, 92},   {96, 104}, {113, 115}, {120, 126},
                              {136, 140}, {144, 148}, {152, 160}, {169, 169}};

void appear(const Blow& blow) {
    eff_appear_round_victim(blow);
    eff_bone_trail_start(blow.attacker, btl_actor_special_part(blow.attacker, SPECIAL_WEAPON_A), 200, {32, 128, 32}, 4,
                         STRIKES[blow.number + 1].placed - STRIKES[blow.number].placed);
}

}  // namespace

void eff_ribbon_strikes(int attacker, int count, BlowAction show) {
    eff_strike_run(attacker, {STRIKES, STRIKES + count}, appear, std::move(show));
}
