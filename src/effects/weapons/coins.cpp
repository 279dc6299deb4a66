// A flurry of coins, two at a time, shared out evenly among the targets.
#include "effects/kit/rounds.h"
#include "effects/weapons/throw.h"

namespace {

constexpr int MOST_COINS = 24, COINS_A_FRAME = 2, HIT = 25;

constexpr FlightPath COIN = {.pace_divisor = 4,
                             .steps = {{0, 0}, {4, 4}},
                             .turning = Turning::LiesFlat,
                             .fade = fading_out(6, 4),
                             .life = 11,
                             .scale = 3276};

}  // namespace

std::vector<std::vector<int>> eff_coin_throws(RowMask targets) {
    const int count = eff_mask_count(targets);
    std::vector<std::vector<int>> frames;
    ShuffledRounds rounds(targets);
    for (int left = count > 0 ? MOST_COINS / count : 0; left > 0; left -= COINS_A_FRAME)
        for (int turn = 0; turn < count; turn++) frames.emplace_back(std::min(left, COINS_A_FRAME), rounds.next());
    return frames;
}

void eff_weapon_fixed_start(const Cast& cast) {
    const ThrownLook coin = eff_thrown_look(ThrownSet::Stars, COIN_VARIANT);
    eff_timeline(31, [=, throws = eff_coin_throws(cast.targets)](Frame frame) {
        if (frame < std::ssize(throws)) {
            for (int row : throws[frame]) {
                const Xyz aim = eff_hit_point(row) + rand_in_box(eff_capped_size(row, 0, 1200));
                eff_task_add(flight_to(aim, cast.attacker, coin, COIN));
            }
        }
        if (frame.at(HIT)) eff_hit_all(cast.targets);
    });
    eff_sound_play(672);
}
