// The battle's menu in the whole game, by keys alone.
#include "sample/content/rooms/yard.h"

#include "battle/menu/series.h"
#include "battle/rules/actors.h"
#include "battle/rules/items.h"
#include "battle/rules/queues.h"
#include "party/inventory.h"
#include "party/party.h"
#include "sample/content/kernel/kernel.h"
#include "sample/formats/save.h"
#include "sound/sound.h"
#include "state/battle_words.h"
#include "state/field_words.h"
#include "state/game_clock.h"
#include "state/kernel.h"
#include "state/played_game.h"
#include "state/save_vars.h"
#include "tests/road/fight_steps.h"
#include "tests/road/menu_steps.h"
#include "tests/road/yard_steps.h"
#include "ui/message_box.h"

namespace {

using namespace sample;

int carried(int id) {
    const InventorySlot slot = inv_item_find(InventorySlot(id));
    return slot == INVENTORY_SLOT_EMPTY ? 0 : inventory_slot_count(slot);
}

Road& fight_one_straw_man(Road& road) { return ask_nessa(road, {NESSA_BOUT, BOUTS_STRAW, 1}).mode(MAIN_MODE_BATTLE); }

TEST(BattleMenu, EveryCommonCommandWinsTheBarrelsFight) {
    Road road(GRAPHICS_MODE_LOW);
    read_page(talk(walk_up_to_berrit(road), COMPANY));
    talk_is_over(read_page(read_page(road)));
    read_page(talk(road, FIGHT)).mode(MAIN_MODE_BATTLE);

    until_turn_of(road, 1).press(Left);
    until_focus(road, BMWIN_LEFT_COMMAND).press(Confirm).until([] { return btl_record(1).flags & ACTOR_BACK_ROW; });
    until_turn_of(road, 0).press(Right);
    until_focus(road, BMWIN_RIGHT_COMMAND).press(Confirm).until([] { return btl_record(0).flags & ACTOR_DEFENDING; });
    take_target(take_entry(take_command(road, 1, COMMAND_ITEM), BMWIN_ITEM, ITEM_SALVE));
    take_target(take_entry(take_command(road, 0, COMMAND_MAGIC), BMWIN_MAGIC, SPELL_KINDLE));
    road.until([] { return is_hurt(FIRST_ENEMY_ROW) && btl_record(0).mp < btl_record(0).max_mp; });
    road.check([] { return btl_items.entries[0].count == 4; });

    arrive(fight_on_by_blows(road), MAP_SQUARE).check([] { return save_record.money > 250; }).play();
}

TEST(BattleMenu, APauseStopsGaugesClockAndSoundAndThenThePartyRuns) {
    Road road(GRAPHICS_MODE_LOW);
    std::vector<int> commands;
    auto times = [] {
        const auto lock = app_clock_lock();
        return std::tuple(btl_timing(0).gauge, btl_timing(FIRST_ENEMY_ROW).gauge, save_record.play_time,
                          save_record.play_fraction);
    };
    decltype(times()) before;

    until_fight_begins(read_page(talk(walk_up_to_berrit(road), FIGHT)));
    road.then([&] { snd_command_listen([&](const SoundRequest& request) { commands.push_back(request.op); }); });
    road.press(Pause).frames(2).then([&] { before = times(); }).frames(30).then([&] {
        EXPECT_EQ(times(), before);
        EXPECT_EQ(commands, std::vector<int>{SOUND_PAUSE_ALL});
    });
    road.press(Pause).frames(3).then([&] {
        EXPECT_GT(std::get<0>(times()), std::get<0>(before));
        EXPECT_NE(std::get<3>(times()), std::get<3>(before));
        EXPECT_EQ(commands.at(1), SOUND_RESUME_ALL);
    });
    run_away(road).check([] { return btl_flags & BATTLE_WAS_LEFT; });
    arrive(road, MAP_SQUARE).play();
}

TEST(Yard, WickCastsTwoSpellsAndTheCompanyStaysBehind) {
    Road road(GRAPHICS_MODE_LOW);
    fight_one_straw_man(take_company_and_supplies(walk_to_nessa(road), ODILE_AND_WICK));
    take_command(road, 2, COMMAND_DUET);
    for (int spell : {SPELL_KINDLE, SPELL_RIME}) take_target(take_entry(road, BMWIN_MAGIC, spell));
    road.until([] {
        const auto& spells = party_battle_records[2].abilities;
        auto cost = [&](int id) { return std::ranges::find(spells, id, &PartyAbility::id)->cost; };
        return is_hurt(FIRST_ENEMY_ROW) &&
               btl_record(2).max_mp - btl_record(2).mp > std::max(cost(SPELL_KINDLE), cost(SPELL_RIME));
    });
    talk_is_over(arrive(run_away(road), MAP_YARD));
    road.check([] { return save_record.characters[WICK].mp == save_record.characters[WICK].max_mp; });
    road.check([] { return played_game.battle_options == 0 && !played_game.battle_no_game_over; });

    road.hold_until(Up | Cancel, [] { return fld_current_map_id == MAP_SQUARE; });
    arrive(road, MAP_SQUARE)
        .then([] {
            EXPECT_EQ(save_record.party, Party({MAREN, NO_CHARACTER, NO_CHARACTER}));
        })
        .play();
}

TEST(Yard, PellThrowsAWeaponScattersCoinsAndCoaxes) {
    constexpr int WEAPON = FIRST_WEAPON + WEAPONS_TO_THROW[0];
    Road road(GRAPHICS_MODE_LOW);
    uint32_t hp = 0;
    auto until_the_straw_man_is_hit = [&] {
        road.then([&] { hp = btl_record(FIRST_ENEMY_ROW).hp; }).until([&] {
            return btl_record(FIRST_ENEMY_ROW).hp < hp;
        });
    };
    take_company_and_supplies(walk_to_nessa(road), CORVIN_AND_PELL).then([] {  // or coaxing is a matter of luck
        const auto pipe =
            std::ranges::find(kernel_data.accessories, ACCESSORY_COAX, &AccessoryRecord::auto_status_kind);
        save_record.characters[PELL].accessory = uint8_t(pipe - kernel_data.accessories.begin());
    });
    fight_one_straw_man(road);
    take_target(take_entry(take_command(road, 2, COMMAND_HURL), BMWIN_ITEM, WEAPON));
    until_the_straw_man_is_hit();

    until_turn_of(road, 2).until([] { return btlmenu_frame % 128 == 64; });
    until_focus(take_command(road, 2, COMMAND_SCATTER), BMWIN_MONEY).press(Down, 10).press(Confirm);
    take_target(road);
    until_the_straw_man_is_hit();

    take_target(take_command(road, 2, COMMAND_COAX));
    road.press_until(Menu, [] { return bmenu_is_open(BMWIN_CONTROLLED); }).picture("yard-coaxed").press(Confirm);
    road.until(bmenu_choosing_target).then([&] { hp = btl_record(btlmenu_choice.pick.target.actor).hp; });
    take_target(road).until([&] { return btl_record(btlmenu_choice.pick.target.actor).hp < hp; });
    run_away(road).then([] {
        EXPECT_EQ(carried(WEAPON), 8);
        EXPECT_EQ(save_record.money, 100000);
    });
    road.play();
}

TEST(Yard, TheRallyHornOpensAllThreeLimitWindows) {
    const struct {
        NessasPair pair;
        int member;
        BattleMenuWindowId window;
    } limits[] = {{TOBRIK_AND_ILSA, 1, BMWIN_LIMIT},
                  {TOBRIK_AND_ILSA, 2, BMWIN_LIMIT_SLOTS},
                  {HOLLIS_AND_JUNIA, 1, BMWIN_LIMIT_REELS}};
    for (auto [pair, member, window] : limits) {
        Road road(GRAPHICS_MODE_LOW);
        fight_one_straw_man(take_company_and_supplies(walk_to_nessa(road), pair));
        take_target(take_entry(take_command(road, 0, COMMAND_ITEM), BMWIN_ITEM, ITEM_RALLY_HORN));
        road.until([member = member] { return row_in(btl_turns.limit_ready, member); });
        until_focus(take_command(road, member, COMMAND_LIMIT), window).picture("yard-limit-" + std::to_string(window));
        road.press_until(Confirm, [window = window] { return !bmenu_is_open(window); });
        road.until([member = member] { return !row_in(btl_turns.limit_ready, member); }).play();
    }
}

TEST(Yard, ASeriesOfTwoBoutsLeavesItsPoints) {
    Road road(GRAPHICS_MODE_LOW);
    uint32_t points = 0;
    auto until_asked = [&] {
        road.press_until(
            Confirm, [] { return bmenu_is_open(BMWIN_SERIES_PROMPT) && btlmenu_series.phase == SeriesPhase::Choice; });
    };
    talk_is_over(read_page(ask_nessa(walk_to_nessa(road), {NESSA_COMPANY, ODILE_AND_WICK})));
    read_page(ask_nessa(road, {NESSA_BOUT, BOUTS_SERIES})).mode(MAIN_MODE_BATTLE);
    until_asked();
    road.check([] { return btl_masks.taking_part == row_bit(0) && btl_formation.setup.stage == 37; });
    road.press_until(Confirm, [] { return btlmenu_series.phase == SeriesPhase::Result; }).picture("yard-handicap");
    road.then([&] { points = series_cell(0).points; });
    until_asked();
    road.press(Right).press(Confirm);
    read_page(arrive(road, MAP_YARD), "yard-points").then([&] {
        EXPECT_GT(points, 0);
        EXPECT_EQ(save_var(VAR_SERIES_SCORE), points);
        EXPECT_EQ(save_var(VAR_SERIES_STATE), 2);
        EXPECT_EQ(save_record.party, Party({MAREN, ODILE, WICK}));
    });
    road.play();
}

TEST(Yard, AListOfThreePagesAndTheClock) {
    Road road;
    walk_to_nessa(road).picture("yard");
    ask_nessa(road, {NESSA_MUMMERS, NESSA_MORE, NESSA_MORE, PLAY_NEVER_MIND}, "yard-mummers");
    read_page(ask_nessa(talk_is_over(road), {NESSA_BOUT, BOUTS_RULES, 0})).mode(MAIN_MODE_BATTLE);
    until_turn_of(road, 0).press(Target | Assist).frames(2).picture("yard-clock").press(Pause).frames(4);
    road.picture("yard-paused").then([] {
        const auto lock = app_clock_lock();
        EXPECT_TRUE(btl_entry_flags & BATTLE_TIMED);
        EXPECT_NEAR(save_record.countdown_time, 50, 9);
    });
    road.press(Pause).then([] {
        const auto lock = app_clock_lock();
        save_record.countdown_time = 1;
    });
    talk_is_over(read_page(arrive(road, MAP_YARD), "yard-time-out")).play();
}

TEST(Yard, InTheBoutOfLimitsTheFoeWaitsAndTheFirstLimitWins) {
    Road road(GRAPHICS_MODE_LOW);
    read_page(ask_nessa(walk_to_nessa(road), {NESSA_BOUT, BOUTS_RULES, 2}), "yard-limits-only").mode(MAIN_MODE_BATTLE);
    until_turn_of(road, 0).frames(900).check([] { return bmenu_is_open(BMWIN_COMMAND); });
    take_target(take_entry(take_command(road, 0, COMMAND_LIMIT), BMWIN_LIMIT, 0));
    arrive(fight_on_by_blows(road), MAP_YARD).check([] { return !(btl_flags & BATTLE_WAS_LEFT); }).play();
}

TEST(Yard, TheLadderLetsGoAtBothEndsAndTheMenuStaysShutOnIt) {
    auto height = [] { return fld_player().position.z >> FIELD_UNIT_SHIFT; };
    auto on_top = [=] { return height() == 80 && !fld.menu_lock; };
    auto on_the_ground = [=] { return height() == 0 && !fld.menu_lock; };
    Road road;
    walk_to_nessa(road).hold_until(Left | Cancel, [] { return fld_player_place().x < -200; });
    road.hold_until(Down, [] { return fld_player_place().y < -84; });
    road.hold_until(Left, [] { return fld_player_place().x < -312; });  // past it, and back
    road.hold_until(Right, [] { return fld_player_place().x > -240; });
    road.hold_until(Left, [] { return fld_player_place().x < -290; });

    road.hold_until(Up, [=] { return height() > 40; }).press(Menu).frames(10).picture("yard-ladder");
    road.check([] { return app_next_mode == MAIN_MODE_FIELD; });
    road.hold_until(Down, on_the_ground).hold(Down, 20).check(on_the_ground);
    road.hold_until(Up, on_top).hold(Up, 20).check(on_top).hold(Left, 20).hold(Right, 20).check(on_top);
    road.hold(Down, 1).picture("yard-rick").hold_until(Down, on_the_ground).hold(Down, 20).check(on_the_ground).play();
}

TEST(Yard, TheMenuExplainsOrbsAndLeavesThemWhereTheyWere) {
    const struct {
        GraphicsMode mode;
        std::function<void()> prepare;
    } newcomers[] = {
        {GRAPHICS_MODE_CENTRED, [] { save_record.orbs.fill(mastered(ORB_STOUT_HEART)); }},  // no room for a gift
        {GRAPHICS_MODE_HIGH,
         [] {  // without an orb, and last in the party
             save_record.orbs.fill(ORB_SLOT_EMPTY);
             save_record.characters[MAREN].weapon_orbs.fill(ORB_SLOT_EMPTY);
             save_record.party = {NO_CHARACTER, TOBRIK, MAREN};
             party_changed();
         }},
        {GRAPHICS_MODE_LOW, [] {}},
    };
    for (const auto& [mode, prepare] : newcomers) {
        Road road(mode);
        std::vector<OrbSlot> before;
        auto orbs = [] {
            std::vector<OrbSlot> all(save_record.orbs.begin(), save_record.orbs.end());
            for (const CharacterRecord& character : save_record.characters)
                for (const auto& worn : {character.weapon_orbs, character.armour_orbs})
                    all.insert(all.end(), worn.begin(), worn.end());
            return all;
        };
        ask_nessa(walk_to_nessa(road).then(prepare), {NESSA_LESSON});
        road.press_until(Confirm, [] { return app_next_mode == MAIN_MODE_MENU; }).then([&] { before = orbs(); });
        for (int line = 1; line <= 8; line++) {
            road.until([] { return menu_msgbox_state() == MSGBOX_SHOWN; });
            road.picture(picture_name("yard-lesson-" + std::to_string(line), mode));
            if (line == 5) road.then([&] { EXPECT_EQ(save_record.characters[MAREN].weapon_orbs[0], before[0]); });
            road.press_until(Confirm, [] { return menu_msgbox_state() != MSGBOX_SHOWN; });
        }
        talk_is_over(arrive(road, MAP_YARD)).then([&] { EXPECT_EQ(orbs(), before); }).play();
    }
}

TEST(Yard, AGameThatWasSavedInTheOldYardGoesOnInTheNewOne) {
    Road road(GRAPHICS_MODE_LOW);
    const SavedGame old = {.group = make_kernel().new_game, .map = MAP_OLD_YARD, .x = -208, .y = -211, .triangle = 50};
    road.put_file("save/save00.vmr", encode_save_file({old}));
    continue_from_the_title(road, MAP_YARD).hold(Down | Cancel, 8);
    talk_is_over(read_page(ask_nessa(road, {NESSA_SUPPLIES}))).play();
}

}  // namespace
