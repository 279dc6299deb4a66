// The menu's screens as a player reaches them, by keys alone.
#include "menu/screens/config.h"
#include "menu/screens/formation.h"
#include "menu/screens/name_entry.h"
#include "menu/screens/shop.h"
#include "party/inventory.h"
#include "party/party.h"
#include "sample/content/kernel/kernel.h"
#include "sample/content/rooms/pedlar.h"
#include "tests/road/menu_steps.h"
#include "tests/road/rooms.h"
#include "ui/message_box.h"

namespace {

constexpr uint8_t KEY_ESCAPE = 1, KEY_BACKSPACE = 14, KEY_ENTER = 28, KEY_A = 30, KEY_J = 36;
enum PedlarsAnswer { WARES, HAMPER, WHO_COMES, NAMES };

Road& walk_up_to_the_pedlar(Road& road) {
    arrive(skip_to_new_game(road), sample::MAP_SQUARE);
    road.until([] { return MessageWindows[1].state == MESSAGE_ENDED; }).press(Confirm);
    return road.hold_until(Right, [] { return fld_player_place().x >= sample::PEDLAR_X; }).hold(Up, 30);
}

// He asks twice.
Road& ask_for(Road& road, PedlarsAnswer topic, int answer) {
    talk(road, topic).until([] { return MessageWindows[0].state != MESSAGE_ENDED; });
    road.until([] { return MessageWindows[0].state == MESSAGE_ENDED && MessageWindows[0].cursor_on; });
    return road.press(Down, answer).press(Confirm);
}

Road& until_running(Road& road, const MenuVisit& visit) {
    return road.until([&] { return visit.entered && visit.phase == FadePhase::Running; });
}

Road& open_for_the_leader(Road& road, MenuCommand command) {
    return until_screen_open(choose_command(until_main_screen(road), command).press(Confirm));
}

TEST(MenuScreens, ThePedlarTellsWhyOrbsStayBehind) {
    Road road;
    walk_up_to_the_pedlar(road).then([] { save_record.orbs.fill(orb_slot(0, 0)); });
    talk_is_over(read_page(read_page(talk(road, HAMPER)), "pedlar-no-room")).play();
}

TEST(MenuScreens, AnEveningWithThePedlarIsFoundAgainInASecondRun) {
    using namespace sample;
    Road road;
    Shared<SaveRecord> saved;
    CharacterRecord& maren = save_record.characters[MAREN];
    talk_is_over(read_page(talk(walk_up_to_the_pedlar(road), HAMPER, "pedlar")));

    // An orb for 600, and a salve back for 25.
    until_running(ask_for(road, WARES, 2), shop_screen.visit).press(Confirm).press(Down, 3).press(Confirm);
    road.picture("pedlar-shop").press(Cancel).press(Right).press(Confirm, 3).frames(12).press(Confirm).press(Cancel, 3);
    talk_is_over(until_back_in_field(road)).check([] { return save_record.money == 250 + 12000 - 600 + 25; });

    talk_is_over(read_page(ask_for(road, WHO_COMES, 0)));
    until_running(ask_for(road, WHO_COMES, 1), formation_screen.visit);
    road.press(Down).press(Confirm).press(Right, 2).press(Confirm).press(Cancel);
    talk_is_over(read_page(until_back_in_field(road), "pedlar-two"));

    until_running(ask_for(road, NAMES, 0), name_entry_screen.visit);
    road.key(KEY_BACKSPACE).key(KEY_A).key(KEY_ESCAPE).key(KEY_ENTER);
    talk_is_over(until_back_in_field(road)).then([&] { maren.hp = 20; });

    // The new weapon leads on to the orbs; the fourth in the list is the hamper's mastered Spring.
    open_for_the_leader(open_main_menu(road), MENU_COMMAND_EQUIP).press(Confirm, 2).press(Cancel);
    road.until([] { return menu_state.current_screen == MENU_SCREEN_ORBS; });
    until_screen_open(road).press(Right, 2).press(Confirm).press(Down, 3).press(Confirm).press(Cancel);
    open_for_the_leader(road, MENU_COMMAND_MAGIC).press(Confirm).press(Right).press(Confirm, 2);
    road.check([&] { return maren.hp == maren.max_hp; }).then([] { party_hp_sub(0, 150); }).press(Cancel, 3);
    until_screen_open(choose_command(until_main_screen(road), MENU_COMMAND_ITEMS)).press(Confirm, 2).press(Cancel, 3);
    open_for_the_leader(road, MENU_COMMAND_LIMITS).press(Confirm).press(Right).press(Confirm).press(Up).press(Confirm);
    road.until([] { return menu_msgbox_state() == MSGBOX_IDLE; }).press(Cancel);
    until_screen_open(choose_command(until_main_screen(road), MENU_COMMAND_FORMATION));
    road.press(Up).press(Confirm).press(Right).press(Confirm).picture("party-from-the-menu").press(Cancel);
    until_back_in_field(until_main_screen(road).press(Cancel));
    save_from_the_menu(road, MAP_SQUARE, "pedlar-menu").then([&] { *saved = save_record; }).play();

    continue_from_the_title(road, MAP_SQUARE).then([&] {
        EXPECT_EQ(save_record.party, (Party{MAREN, ILSA, TOBRIK}));
        EXPECT_EQ(party_char_name(MAREN), text_from_ascii("Marea"));
        EXPECT_EQ(std::tuple(maren.weapon, maren.max_hp - maren.hp, inv_item_count(ITEM_SALVE)),
                  std::tuple(WEAPON_EEL_SPEAR, 50, 6));
        EXPECT_TRUE(save_record.items == saved->items && save_record.orbs == saved->orbs);
        const PartyBattleRecord& record = party_battle_records[0];
        EXPECT_EQ(std::tuple(record.abilities[1].id, record.limits.ids[0]), std::tuple(1, 2));
    });
    road.play();
}

TEST(MenuScreens, ColoursVolumesAndKeysLastAcrossARestart) {
    Road road(GRAPHICS_MODE_LOW);
    Shared<CornerColour> mixed;
    until_screen_open(choose_command(open_main_menu(begin_new_game(road)), MENU_COMMAND_CONFIG));
    road.press(Confirm, 2).hold(Right, 40).press(Cancel, 2).then([&] { *mixed = win_corner_colour(0); });
    road.press(Down).press(Confirm).press(Down).press(Left, 3).press(Cancel);

    // J is to confirm, and the key that is pressed to say so must not begin another wait.
    road.press(Down).press(Confirm, 2).check([] { return config_screen.waiting_for_key; });
    road.key(KEY_J).check([] { return !config_screen.waiting_for_key; }).press(Cancel, 2);
    until_back_in_field(until_main_screen(road).press(Cancel));
    save_from_the_menu(road, sample::MAP_SQUARE, "menu-recoloured").play();

    continue_from_the_title(road, sample::MAP_SQUARE).then([&] {
        EXPECT_TRUE(win_corner_colour(0) == *mixed && (*mixed)[0] > 30);
        EXPECT_EQ(snd_get_effects_master(), 97);
    });
    open_main_menu(road).key(KEY_J).check([] { return menu_state.current_screen == MENU_SCREEN_ITEMS; }).play();
}

}  // namespace
