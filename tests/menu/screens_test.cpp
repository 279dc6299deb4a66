// The screens by their buttons: {possessions, presses => record, sounds}. All begin with the well-filled game, whose
// party is characters 0, 3 and 5.
#include "menu/screens/screens.h"

#include <gtest/gtest.h>

#include "menu/main_menu.h"
#include "menu/screens/config.h"
#include "menu/screens/items.h"
#include "menu/screens/name_entry.h"
#include "menu/screens/orb_exchange.h"
#include "menu/screens/orbs.h"
#include "party/inventory.h"
#include "party/party.h"
#include "platform/devices.h"
#include "sample/content/kernel/kernel.h"
#include "state/kernel.h"
#include "state/save_vars.h"
#include "tests/menu/sitting.h"
#include "tests/support/log.h"

namespace {

constexpr uint8_t NOBODY = NO_CHARACTER;
constexpr uint8_t KEY_BACKSPACE = 14, KEY_SHIFT = 42, KEY_SPACE = 57, KEY_A = 30, KEY_Z = 44, KEY_1 = 2,
                  KEY_EQUALS = 13;

Presses operator+(Presses first, const Presses& more) {
    first.insert(first.end(), more.begin(), more.end());
    return first;
}

struct Screens : testing::Test {
    Sitting menu{GRAPHICS_MODE_LOW};
    std::array<CharacterRecord, CHARACTER_COUNT>& characters = save_record.characters;

    static void carry(const std::vector<InventorySlot>& slots) {
        save_record.items.fill(INVENTORY_SLOT_EMPTY);
        std::ranges::copy(slots, save_record.items.begin());
    }
    // Without those of the hand's moves.
    Sounds verdicts() {
        Sounds sounds = menu.take_sounds();
        std::erase(sounds, MENU_SOUND_CURSOR);
        return sounds;
    }
};

TEST_F(Screens, TheLastOfAnItemLeadsBackToTheList) {
    carry({inventory_slot(0, 2), inventory_slot(8, 1)});
    characters[3].hp = 1;
    menu.open(MENU_SCREEN_ITEMS).press({Confirm, Confirm, Down, Confirm});
    EXPECT_EQ(item_screen.state, ITEM_STATE_TARGET);
    menu.press({Confirm, Confirm, Down, Confirm});
    EXPECT_EQ(menu.take_sounds(), (Sounds{1, 3, 1, 263, 263, 3, 1, 3}));
    EXPECT_EQ(std::tuple(item_screen.state, characters[3].hp), std::tuple(ITEM_STATE_LIST, 201));
}

TEST_F(Screens, ItemsAreMovedByHandAndTheStorysItemClosesTheMenu) {
    carry({inventory_slot(0, 2), inventory_slot(98, 1)});
    menu.open(MENU_SCREEN_ITEMS).press({Cancel, Right, Confirm, Confirm, Confirm, Down, Confirm, Confirm, Confirm});
    EXPECT_EQ(save_record.items[0], inventory_slot(98, 1));

    save_var_set(VAR_ITEM_FLAGS, 2);
    menu.press({Cancel, Left, Confirm, Confirm});
    EXPECT_TRUE(menu.left());
    EXPECT_EQ(std::tuple(save_var(VAR_ITEM_FLAGS), inv_item_count(98)), std::tuple(3, 1));
}

TEST_F(Screens, AGuestIsToldThatAManualIsNotTheirs) {
    carry({inventory_slot(87, 1)});
    save_record.party[0] = 10;
    menu.open(MENU_SCREEN_ITEMS).press({Confirm, Confirm});
    EXPECT_EQ(verdicts(), Sounds{3});
}

TEST_F(Screens, OnlyAWideSpellIsCastOnAll) {
    save_var_set(VAR_ORB_FLAGS, 0);
    for (int id : {0, 3, 5}) characters[id].hp = 1;
    menu.open(MENU_SCREEN_MAGIC).press({Down, Confirm, Up, Confirm, Confirm, Right, Confirm});
    EXPECT_EQ(verdicts(), (Sounds{3, 263}));
    EXPECT_EQ(std::tuple(characters[0].hp > 1, characters[3].hp), std::tuple(true, 1));
    menu.press({Cancel, Cancel, PageUp, Confirm, Confirm, Right, Confirm});
    EXPECT_TRUE(characters[3].hp > 1 && characters[5].hp > 1);
}

TEST_F(Screens, OrbsAreSetAndTakenOut) {
    EquipmentOrbs& worn = characters[0].weapon_orbs;
    const OrbSlot was_worn = worn[0], listed = save_record.orbs[1];
    menu.open(MENU_SCREEN_ORBS).press({Confirm, Down, Confirm});
    EXPECT_EQ(std::tuple(worn[0], save_record.orbs[1]), std::tuple(listed, was_worn));
    EXPECT_EQ(party_battle_records[0].abilities[3].id, 33);
    menu.press({Menu, Menu, Right, Right, Confirm, Menu});
    EXPECT_EQ(verdicts(), (Sounds{447, 447, 3, 3, 3}));

    std::ranges::replace(save_record.orbs, ORB_SLOT_EMPTY, listed);
    menu.press({Left, Menu});
    save_var_set(VAR_EQUIPMENT_FLAGS, EQUIPMENT_LOCKED);
    menu.press({Confirm, Left, Left, Down, Confirm});
    EXPECT_EQ(verdicts(), (Sounds{3, 3, 3}));
    EXPECT_NE(worn[1], ORB_SLOT_EMPTY);
}

TEST_F(Screens, TheCheckPassesOverPlacesWithoutACommand) {
    menu.open(MENU_SCREEN_ORBS, 1).press({Left, Confirm, Right, Down});
    EXPECT_EQ(orb_screen.checked_command().id, 13);
    menu.press({Cancel, PageUp, Confirm, Down, Down});
    EXPECT_EQ(orb_screen.checked_command().id, 4);
}

const Presses TO_EXCHANGE = {Left, Down, Confirm, Down, Confirm};

// Character 0 has two slots on the weapon and one on the armour, as has character 1.
TEST_F(Screens, OrbsAreExchanged) {
    using Orbs = std::array<int, 7>;  // those six, and the first of the list; 0: none
    const std::tuple<Presses, Orbs, Sounds> cases[] = {
        {{Confirm, Down, Down, Right, Confirm}, {5, 2, 3, 4, 1, 6, 7}, {}},
        {{Confirm, Right, Right, Confirm}, {1, 2, 3, 4, 5, 6, 7}, {3}},
        {Presses{Confirm} + Presses(8, Right) + Presses{Confirm}, {7, 2, 3, 4, 5, 6, 1}, {}},
        {{Confirm, Menu, Right, Confirm}, {2, 0, 3, 4, 5, 6, 7}, {447}},  // what is held has been taken out
        {{Left, Up, Confirm, Down, Confirm, Down, Down, Confirm}, {4, 5, 6, 1, 2, 3, 7}, {3}},
        {{Left, Confirm, Down, Down, Down, Down, Confirm}, {6, 2, 3, 4, 5, 1, 7}, {}},
    };
    for (const auto& [presses, after, sounds] : cases) {
        menu.load(GAME_WELL_FILLED);
        auto &a = characters[0], &b = characters[1];
        OrbSlot* places[] = {&a.weapon_orbs[0], &a.weapon_orbs[1], &a.armour_orbs[0],   &b.weapon_orbs[0],
                             &b.weapon_orbs[1], &b.armour_orbs[0], &save_record.orbs[0]};
        for (int index = 0; index < 7; index++) *places[index] = index + 1;
        menu.open(MENU_SCREEN_ORBS).press(TO_EXCHANGE + presses);
        Orbs found;
        std::ranges::transform(places, found.begin(), [](OrbSlot* orb) { return *orb == ORB_SLOT_EMPTY ? 0 : *orb; });
        EXPECT_EQ(found, after);
        EXPECT_EQ(verdicts(), sounds);
    }
}

TEST_F(Screens, TheExchangeRemembersItsPlaceWhileThatIsThere) {
    menu.open(MENU_SCREEN_ORBS).press(TO_EXCHANGE + Presses(12, Down) + Presses{Left, Cancel, Confirm});
    EXPECT_EQ(std::tuple(orb_exchange.windows.list_row(), orb_exchange.focus), std::tuple(6, ExchangeFocus::Lines));
    save_record.available_mask = 0x3F;
    menu.press({Cancel, Confirm});
    EXPECT_EQ(std::tuple(orb_exchange.windows.list_row(), orb_exchange.focus), std::tuple(0, ExchangeFocus::Slots));
    save_record.available_mask = 0;
    menu.press({Cancel, Confirm});
    EXPECT_EQ(std::tuple(orb_screen.state, menu.take_sounds().back()), std::tuple(ORB_STATE_ARRANGE, 3));
}

TEST_F(Screens, AfterANewWeaponTheWayOutLeadsByTheOrbs) {
    menu.open(MENU_SCREEN_EQUIP).press({Up, Confirm, Confirm, Cancel});
    EXPECT_EQ(std::tuple(characters[0].accessory, menu_state.current_screen), std::tuple(8, MENU_SCREEN_MAIN));
    menu.open(MENU_SCREEN_EQUIP, 1).press({PageUp, Confirm, Confirm, Cancel});
    EXPECT_EQ(std::tuple(characters[0].weapon, menu_state.current_screen, orb_screen.member),
              std::tuple(1, MENU_SCREEN_ORBS, 0));
}

TEST_F(Screens, SettingALimitLevelEmptiesTheGauge) {
    characters[0].limit_gauge = 200;
    menu.open(MENU_SCREEN_LIMITS).press({Confirm, Down, Confirm, Up, Right, Confirm, Confirm});
    EXPECT_EQ(std::tuple(characters[0].limit_level, characters[0].limit_gauge, verdicts()),
              std::tuple(1, 200, Sounds{3}));
    menu.press({Confirm, Up, Confirm});
    EXPECT_EQ(std::tuple(characters[0].limit_level, characters[0].limit_gauge, party_battle_records[0].limits.ids[0]),
              std::tuple(2, 0, 2));
}

// Shop 0 begins with armour 1 for 400.
TEST_F(Screens, BuyingStopsAtMoneyAndRoom) {
    struct Case {
        uint32_t money;
        int held, worn;
        Presses presses;
        int bought;
    };
    const Case cases[] = {
        {1300, 0, 0, Presses(5, Right), 3},
        {399, 0, 0, {}, 0},
        {99999, 97, 2, {}, 0},
        {99999, 87, 1, {Up}, 1},  // ten more would just reach the limit
        {99999, 86, 1, {Up, Right, Right}, 12},
        {99999, 0, 0, {Up, Up, Left, Down, Down, Right}, 2},
    };
    for (const Case& test : cases) {
        save_record.money = test.money;
        carry(test.held ? std::vector{inventory_slot(257, test.held)} : std::vector<InventorySlot>{});
        for (int id : {0, 1}) characters[id].armour = id < test.worn;
        menu.visit(shop_frame, 0).press(Presses{Confirm, Confirm} + test.presses + Presses(test.bought > 0, Confirm));
        EXPECT_EQ(std::tuple(inv_item_count(257), save_record.money, verdicts()),
                  std::tuple(test.held + test.bought, test.money - 400 * test.bought, Sounds{test.bought ? 264 : 3}))
            << &test - cases;
    }

    save_record.items.fill(inventory_slot(1, 1));
    save_record.orbs.fill(orb_slot(1, 1));
    menu.visit(shop_frame, 2).press({Confirm, Confirm, Down, Down, Down, Confirm});
    EXPECT_EQ(verdicts(), (Sounds{3, 3}));
}

TEST_F(Screens, SellingPaysForWhatIsHandedOver) {
    const std::tuple<std::vector<InventorySlot>, Presses, uint32_t> items[] = {
        {{inventory_slot(0, 3)}, {Confirm, Up, Right, Right, Right, Confirm}, 75},
        {{inventory_slot(0, 1), inventory_slot(0, 5)}, {Right, Confirm, Right, Right, Confirm}, 25},
        {{inventory_slot(330, 1)}, {Confirm, Confirm}, 0},
        {{inventory_slot(99, 1)}, {Confirm, Confirm}, 0},
    };
    for (const auto& [slots, presses, paid] : items) {
        save_record.money = 0;
        carry(slots);
        menu.visit(shop_frame, 0).press(Presses{Right, Confirm, Confirm} + presses);
        EXPECT_EQ(save_record.money, paid);
        EXPECT_EQ(save_record.items[0] == INVENTORY_SLOT_EMPTY, slots[0] != inventory_slot(99, 1));
    }

    for (auto [orb, paid] : {std::pair{orb_slot(49, ORB_AP_MASTERED), 42000u},
                             {orb_slot(49, 250), 250},
                             {orb_slot(44, 0x8000), 1},
                             {orb_slot(200, ORB_AP_MASTERED), 1}}) {
        save_record.money = 0;
        save_record.orbs[0] = orb;
        menu.visit(shop_frame, 0).press({Right, Confirm, Right, Confirm, Confirm, Confirm});
        EXPECT_EQ(std::tuple(save_record.money, verdicts()), std::tuple(paid, Sounds{264, 3}));
    }
}

TEST_F(Screens, ARequestForNothingGoesBackToTheField) {
    LogCapture log;
    for (auto [frame, argument] :
         {std::pair{&shop_frame, 80}, {shop_frame, -1}, {name_entry_frame, 10}, {name_entry_frame, -1}}) {
        EXPECT_TRUE(menu.visit(frame, argument).left());
        EXPECT_NE(log.take().find(std::to_string(argument)), std::string::npos);
    }
}

TEST_F(Screens, ThePartyIsLeftOnlyWhenItIsAsAskedOrAsItCanBe) {
    const Presses second_out = {Down, Confirm, Right, Down, Down, Confirm};
    struct Case {
        int argument;
        Party party;
        uint16_t available, locked;
        Presses presses;
        std::optional<Party> after;  // none: it can't be left so
    };
    const Case cases[] = {
        {0, {0, 3, 5}, 0x1FF, 0, {Confirm, Right, Right, Confirm}, {{2, 3, 5}}},
        {0, {0, 3, 5}, 0x1FF, 0, second_out, std::nullopt},
        {2, {0, 3, 5}, 0x1FF, 0, {}, std::nullopt},
        {8, {0, 3, 5}, 0x1FF, 0, second_out, {{0, NOBODY, 5}}},
        {0, {0, 3, 5}, 0x1FF, 0x003, {Confirm, Down, Confirm, Right, Confirm, Cancel}, {{0, 3, 5}}},
        {0, {0, NOBODY, NOBODY}, 0x003, 0x8000, {Down, Confirm, Right, Confirm}, {{0, 1, NOBODY}}},
        {3, {0, NOBODY, NOBODY}, 0x003, 0x002, {}, {{0, NOBODY, NOBODY}}},
        {1, {0, 3, NOBODY}, 0x1FF, 0x009, {}, {{0, 3, NOBODY}}},
        {40, {0, 3, 5}, 0x1FF, 0, {}, {{0, 3, 5}}},
    };
    for (const Case& test : cases) {
        save_record.party = test.party;
        save_record.available_mask = test.available;
        save_record.locked_mask = test.locked;
        menu.visit(formation_frame, test.argument).press(test.presses + Presses{Cancel});
        EXPECT_EQ(menu.left() ? std::optional(save_record.party) : std::nullopt, test.after) << &test - cases;
    }
}

TEST_F(Screens, ANewMemberFromTheMainMenuGetsRecordLimitsAndPortrait) {
    menu.open(MENU_SCREEN_FORMATION).press({Down, Confirm, Right, Confirm, Cancel});
    EXPECT_EQ(std::tuple(menu_state.current_screen, party_battle_records[1].hp, party_battle_records[1].limits.ids[0]),
              std::tuple(MENU_SCREEN_MAIN, characters[1].hp, 7));
    EXPECT_TRUE(menu_portrait_batches[1] && !menu_portrait_batches[PORTRAIT_FIRST_CHARACTER]);
}

TEST_F(Screens, NamesAreTypedOrPicked) {
    using Keys = std::vector<std::vector<uint8_t>>;
    const std::tuple<int, Keys, Presses, const char*> cases[] = {
        {0, {{KEY_SPACE}, {KEY_SHIFT, KEY_Z}, {KEY_SHIFT, KEY_1}, {KEY_SHIFT, KEY_EQUALS}, {KEY_1}}, {}, "Maren Z+1"},
        {4, Keys(7, {KEY_A}), {Right, Confirm}, "Pellaaaab"},
        {4, Keys(7, {KEY_A}), {Cancel, Cancel}, "Pellaaa"},
        {100, Keys(3, {KEY_Z}), {}, "Tansyz"},
        {2, Keys(9, {KEY_BACKSPACE}), Presses{Escape, Enter, Left} + Presses(10, Right) + Presses{Down, Confirm},
         "Ilsa"},
    };
    for (const auto& [owner, keys, presses, name] : cases) {
        menu.visit(name_entry_frame, owner);
        for (const auto& together : keys) menu.type(together);
        ASSERT_FALSE(menu.press(presses).left());
        EXPECT_TRUE(menu.press({Escape, Enter}).left());
        const GameText expected = text_from_ascii(name);
        const uint8_t* stored = owner == 100 ? save_var_bytes(VAR_ZANDREL_NAME).data() : characters[owner].name.data();
        EXPECT_EQ(GameText(stored, stored + expected.size()), expected) << name;
    }
    EXPECT_EQ(party_char_name(6), party_char_name(0));
}

TEST_F(Screens, WhoeverIsNamedAnewJoinsAtTheOthersLevelAndTheKeysComeBack) {
    input_bind(0, BUTTON_CONFIRM, KEY_A);
    menu.visit(name_entry_frame, 7).type({KEY_A}).press({Escape, Enter});
    const CharacterRecord& named = characters[7];
    EXPECT_EQ(party_char_name(7), text_from_ascii("Juniaa"));
    EXPECT_EQ(std::tuple(named.level, named.weapon, named.weapon_orbs[0], named.hp),
              std::tuple(6, 7, ORB_SLOT_EMPTY, named.base_max_hp));
    EXPECT_EQ(input_button_map()[0][5], KEY_A);

    characters[3].weapon_orbs[0] = orb_slot(sample::ORB_STOUT_HEART, 0);
    EXPECT_FALSE(
        menu.visit(name_entry_frame, 3).press(Presses(8, Cancel)).type({KEY_SPACE}).press({Escape, Enter}).left());
    EXPECT_TRUE(menu.type({KEY_A}).press({Escape, Enter}).left());
    EXPECT_GT(characters[3].hp, characters[3].base_max_hp);
    EXPECT_EQ(characters[3].hp, characters[3].max_hp);
}

TEST_F(Screens, TheDataSayWhatSomebodyIsCalledAtFirst) {
    for (auto [in_data, offered] : {std::pair{"Zoe", "Zoe"}, {"Old Lady Fox", "Old Lady"}, {"", "Junia"}}) {
        std::array<uint8_t, 12>& name = kernel_character_names[7];
        name.fill(NAME_GLYPH_SPACE);
        std::ranges::transform(std::string_view(in_data), name.begin(), [](char letter) { return letter - ' '; });
        menu.visit(name_entry_frame, 7).press({Escape, Enter});
        EXPECT_EQ(party_char_name(7), text_from_ascii(offered));
        menu.visit(name_entry_frame, 7).press({Confirm, Escape, Down, Enter, Up, Enter});
        EXPECT_EQ(party_char_name(7), text_from_ascii(offered)) << "by its own command";
    }
}

TEST_F(Screens, AControllersButtonForCancelAndEscapeRubsOutALetterAndLeavesTheHand) {
    input_bind(1, BUTTON_ESCAPE, input_button_map()[0][6]);
    menu.visit(name_entry_frame, 4).press({Cancel});
    EXPECT_EQ(std::tuple(name_entry_screen.name.glyphs.size(), name_entry_screen.on_commands), std::tuple(3, false));
}

TEST_F(Screens, OptionsStayInTheirRangesAndLeaveOtherBitsAlone) {
    const std::tuple<ConfigRow, uint16_t, Presses, uint16_t> cases[] = {
        {CONFIG_CURSOR, 0x4001, {Right, Right}, 0x4011}, {CONFIG_TIME_MODE, 0x0040, {Right, Right}, 0x0080},
        {CONFIG_CAMERA, 0x0100, {Left, Left}, 0x0000},   {CONFIG_SPELL_ORDER, 0xFFFF, {Right, Left}, 0xF3FF},
        {CONFIG_VOLUMES, 0x0001, {Right, Left}, 0x0001},
    };
    for (const auto& [row, before, presses, after] : cases) {
        save_record.options = before;
        menu.open(MENU_SCREEN_CONFIG).press(Presses(row, Down) + presses);
        EXPECT_EQ(save_record.options, after) << row;
    }

    menu.open(MENU_SCREEN_CONFIG).press(Presses(CONFIG_FIELD_TEXT_SPEED, Down));
    for (int step = 0; step < 200; step++) menu.step(Right);
    menu.press({Left});
    EXPECT_EQ(std::tuple(save_record.field_message_speed, save_record.battle_speed), std::tuple(254, 128));
}

TEST_F(Screens, ANewSpellOrderHoldsAtOnce) {
    menu.open(MENU_SCREEN_CONFIG).press(Presses(CONFIG_SPELL_ORDER, Down) + Presses{Right, Right});
    EXPECT_EQ(party_battle_records[0].abilities[0].id, sample::SPELL_KINDLE);
}

TEST_F(Screens, TwoButtonsExchangeTheirKeysAndAWaitForTheJoystickCanBeEnded) {
    const ButtonMap keypad = input_button_map();
    menu.open(MENU_SCREEN_CONFIG).press({Down, Down, Right, Confirm, Confirm, Cancel});
    EXPECT_EQ(std::tuple(config_screen.state, input_button_map()), std::tuple(CONFIG_STATE_KEYS, keypad));
    for (uint32_t way_out : {Cancel, Escape}) {
        menu.press({Right, Confirm, way_out});
        EXPECT_FALSE(config_screen.waiting_for_key);
    }

    menu.step(Cancel);  // and held on, although it is now the key that confirms
    menu.step(Confirm);
    EXPECT_EQ(config_screen.state, CONFIG_STATE_ROWS);
    ButtonMap exchanged = keypad;
    std::swap(exchanged[0][5], exchanged[0][6]);
    EXPECT_EQ(input_button_map(), exchanged);
    menu.settle().press({Left});
    EXPECT_EQ(input_button_map(), keypad);
    menu.press({Right});
    EXPECT_EQ(input_button_map(), exchanged);
}

TEST_F(Screens, AWaitForAKeyCanBeEndedFromAnotherDevice) {
    menu.open(MENU_SCREEN_CONFIG).press({Down, Down, Right, Confirm});
    const ButtonMap before = config_screen.keys;
    input_bind(1, BUTTON_CANCEL, SOURCE_MOUSE_BUTTON);
    menu.press({Confirm});
    EXPECT_TRUE(config_screen.waiting_for_key);
    mouse_feed(MOUSE_BUTTON_0, DEVICE_DOWN);
    menu.step();
    mouse_feed(MOUSE_BUTTON_0, 0);
    EXPECT_FALSE(config_screen.waiting_for_key);
    EXPECT_EQ(std::tuple(config_screen.state, config_screen.keys), std::tuple(CONFIG_STATE_KEYS, before));
}

}  // namespace
