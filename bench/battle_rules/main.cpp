// The rules alone: a minute of battle against six should take under 10 ms, and an idle frame should allocate nothing.
#include "bench/allocations.h"
#include "bench/timing.h"
#include "sample/content/battle/battles.h"
#include "state/save_record.h"
#include "tests/battle/driver/random_player.h"

namespace {

// That is 15 frames a second.
constexpr int FRAMES_OF_A_MINUTE = 900;

}  // namespace

int main() {
    if (!load_sample_new_game()) return 1;
    save_record.party = {3, 4, 5};
    save_record.battle_speed = 0;
    // Battles change the save record, so this copy is put back before each one to give them all
    // the same start.
    const SaveRecord before = save_record;
    BattleDriver driver;
    driver.keeps_what_is_shown = false;

    Dice dice(1);
    driver.choose = [&](int actor) { return random_turn(actor, dice); };
    bench_print("a minute of battle, with its set-up", bench_time(50, [&] {
                    // Fights one battle after another until the minute is full: if the first ends
                    // after 400 frames, the next may take at most 500.
                    for (int frames = 0; frames < FRAMES_OF_A_MINUTE; frames += driver.frame_count) {
                        save_record = before;
                        driver.begin(sample::BATTLE_STRAW_CROWD);
                        driver.fight(FRAMES_OF_A_MINUTE - frames);
                    }
                }));

    save_record = before;
    driver.choose = [](int) { return Turn{}; };
    driver.begin(sample::BATTLE_STRAW_CROWD);
    // An untimed minute goes first, so that allocations made only at the start of a battle are
    // over before the count begins.
    driver.frames(FRAMES_OF_A_MINUTE);
    size_t earlier = allocations;
    bench_print("a minute of idle frames", bench_time(1, [&] { driver.frames(FRAMES_OF_A_MINUTE); }));
    std::printf("allocations in them: %zu\n", allocations - earlier - 1);  // one is the timer's
}
