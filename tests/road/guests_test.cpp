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

// Whom the warden has in its hand, or null.
const BattleActor* held() {
    const auto found =
        std::ranges::find_if(btl_actors, [](const BattleActor& actor) { return actor.ride.has_value(); });
    return found == btl_actors.end() ? nullptr : &*found;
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
    arrive(road, sample::MAP_YARD).check([&] { return !cheered && save_record.money <= money; }).play();
}

TEST(Guests, TheRagingWardenShakesSomebodyWhoThenStandsAtHomeAgain) {
    constexpr int WARDEN = FIRST_ENEMY_ROW, WARDENS_HP = 900;
    Road road(GRAPHICS_MODE_LOW);
    const BattleActor* victim = nullptr;
    meet(take_company_and_supplies(walk_to_nessa(road), TOBRIK_AND_ILSA), THE_CHAIN).patience(20000);
    road.press_until(Confirm, [] {
        const BattleStatusRecord& warden = btl_record(WARDEN);
        return warden.max_hp == WARDENS_HP && warden.hp < WARDENS_HP / 2;
    });
    road.until([&] { return (victim = held()); }).check([] { return btl_actor(WARDEN).scale > PSX_ONE; });
    film(road.patience(100), "guests-warden", 3).until([&] { return !victim->ride; }).frames(1).then([&] {
        EXPECT_EQ(victim->position, victim->home);
        EXPECT_EQ(victim->rotation.z, 0);
    });
    road.play();
}

}  // namespace
