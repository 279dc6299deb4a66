// Nessa's guests who do something that nobody else does.
#include "arena/action.h"
#include "arena/actor.h"
#include "sample/content/battle/battlefield.h"
#include "tests/road/fight_steps.h"
#include "tests/road/yard_steps.h"

namespace {

enum Guest { THE_THIEF, THE_CHAIN = 3 };

Road& meet(Road& road, Guest guest) {
    return until_fight_begins(read_page(ask_nessa(road, {NESSA_BOUT, BOUTS_GUESTS, guest})));
}

// The page of rewards would wait for a button.
TEST(Guests, TheThiefMakesOffAndNobodyCheersOrGetsAnything) {
    Road road(GRAPHICS_MODE_LOW);
    uint32_t money = 0;
    bool cheered = false;
    meet(walk_to_nessa(road), THE_THIEF).then([&] { money = save_record.money; });
    film(road.until([] { return btl_actor(FIRST_ENEMY_ROW).script.index == sample::ENEMY_MAKES_OFF; }), "guests-thief",
         3);
    road.until([&] {
        cheered |= btl_battle_over;
        return app_next_mode != MAIN_MODE_BATTLE;
    });
    arrive(road, sample::MAP_YARD).check([&] { return !cheered && save_record.money < money; }).play();
}

}  // namespace
