/*
 * Plays hits by frame number: a timeline compares each frame with the strikes, puts the attacker
 * in place, posts the listed hit and then shows it. The run for hits alone is built on the same
 * loop, and the placing functions are made to be handed to it.
 */
#include "effects/limits/shared/strike_run.h"

#include "arena/action.h"
#include "effects/events.h"
#include "effects/kit/actors.h"
#include "effects/kit/chance.h"
#include "effects/kit/timeline.h"

void eff_strike_run(int attacker, std::vector<Strike> strikes, BlowAction place, BlowAction show) {
    if (strikes.empty()) return;
    // The length comes from the last entry alone, so the strike with the latest hit must stand
    // last; the + 1 keeps that hit's own frame inside the run.
    eff_timeline(strikes.back().hit + 1, [=](Frame frame) {
        for (size_t n = 0; n < std::min(strikes.size(), btl_hit_results.size()); n++) {
            const Blow blow = {int(n), attacker, btl_hit_results[n].row};
            if (frame.at(strikes[n].placed) && place) place(blow);
            if (frame.at(strikes[n].hit) && eff_hit_listed(blow.number) && show) show(blow);
        }
    });
}

void eff_listed_hits(const std::vector<int>& frames, BlowAction show) {
    std::vector<Strike> strikes;
    for (int frame : frames) strikes.push_back({NOT_PLACED, frame});
    eff_strike_run(btl_attacker_row, std::move(strikes), {}, std::move(show));
}

std::vector<int> frames_apart(int first, int interval, int count) {
    std::vector<int> frames;
    for (int n = 0; n < count; n++) frames.push_back(first + n * interval);
    return frames;
}

void eff_appear_at_victim(const Blow& blow, int facing, int gap) {
    BattleActor& attacker = btl_actor(blow.attacker);
    attacker.position = eff_position(blow.victim).on_floor() + eff_on_ring(facing, eff_size(blow.victim) + gap);
    attacker.rotation = Xyz(0, facing, 0);
}

void eff_appear_round_victim(const Blow& blow) { eff_appear_at_victim(blow, rand_angle()); }
