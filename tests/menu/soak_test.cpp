// Random presses go through all screens, and nothing may appear or vanish but as the rules say.
// VELMORA_SOAK=n makes the runs n times as long.
#include <gtest/gtest.h>

#include <cstring>
#include <map>
#include <random>
#include <set>

#include "menu/input_config.h"
#include "menu/main_menu.h"
#include "menu/main_screen.h"
#include "menu/screens/config.h"
#include "menu/screens/equip.h"
#include "menu/screens/formation.h"
#include "menu/screens/items.h"
#include "menu/screens/limits.h"
#include "menu/screens/magic.h"
#include "menu/screens/name_entry.h"
#include "menu/screens/orb_exchange.h"
#include "menu/screens/orbs.h"
#include "menu/screens/screens.h"
#include "menu/screens/shop.h"
#include "menu/screens/status.h"
#include "party/inventory.h"
#include "party/party.h"
#include "state/kernel.h"
#include "state/save_vars.h"
#include "tests/menu/sitting.h"

namespace {

// The main menu's screens go by their numbers.
enum { SHOP = 20, NAME_ENTRY, FIELD_FORMATION, EXCHANGE };
using Place = std::pair<int, int>;  // a screen and its state

// The keys are the places that `soak` visits, in rising order. NothingAppearsOrVanishes demands
// that each state from 0 up to the count less one is reached, so a count written as a plain number
// must grow with its screen. The orb screen has one fewer here because place_now reports its
// exchange state under EXCHANGE, with the focus as the state.
const std::map<int, int> STATE_COUNTS = {{MENU_SCREEN_ITEMS, ITEM_STATES},
                                         {MENU_SCREEN_MAGIC, MAGIC_STATES},
                                         {MENU_SCREEN_ORBS, ORB_STATES - 1},
                                         {EXCHANGE, 3},
                                         {MENU_SCREEN_EQUIP, 2},
                                         {MENU_SCREEN_STATUS, STATUS_PAGES},
                                         {MENU_SCREEN_LIMITS, LIMIT_STATES},
                                         {MENU_SCREEN_CONFIG, CONFIG_STATES},
                                         {MENU_SCREEN_FORMATION, 3},
                                         {FIELD_FORMATION, 3},
                                         {SHOP, SHOP_STATES},
                                         {NAME_ENTRY, 2}};

// The shop, the name entry and the field's formation screen are told by their `entered` flags,
// which are asked first. A screen of the main menu counts only while the command list is
// collapsed. In any other command state the place is the main menu with state 0, which has no row
// in STATE_COUNTS.
Place place_now() {
    // 0 is the party, 1 the reserve and 2 the detail, which wins whatever `in_reserve` says.
    const int formation_state = formation_screen.showing_detail ? 2 : formation_screen.in_reserve;
    if (shop_screen.visit.entered) return {SHOP, shop_screen.state};
    if (name_entry_screen.visit.entered) return {NAME_ENTRY, name_entry_screen.on_commands};
    if (formation_screen.visit.entered) return {FIELD_FORMATION, formation_state};
    const int screen = menu_command_state() == COMMAND_COLLAPSED ? menu_state.current_screen : MENU_SCREEN_MAIN;
    switch (screen) {
    case MENU_SCREEN_ITEMS: return {screen, item_screen.state};
    case MENU_SCREEN_MAGIC: return {screen, magic_screen.state};
    case MENU_SCREEN_ORBS:
        return orb_screen.state == ORB_STATE_EXCHANGE ? Place(EXCHANGE, int(orb_exchange.focus))
                                                      : Place(screen, orb_screen.state);
    case MENU_SCREEN_EQUIP: return {screen, equip_screen.choosing};
    case MENU_SCREEN_STATUS: return {screen, status_screen.page};
    case MENU_SCREEN_LIMITS: return {screen, limit_screen.state};
    case MENU_SCREEN_CONFIG: return {screen, config_screen.state};
    case MENU_SCREEN_FORMATION: return {screen, formation_state};
    default: return {MENU_SCREEN_MAIN, 0};
    }
}

// ---- The ledger

// How many more there are of each thing, carried or worn, and of each orb word.
struct Change {
    // Keyed by inventory id, so that a thing worn and the same thing carried meet under one
    // number.
    std::map<int, int> things;
    std::map<OrbSlot, int> orbs;
    int64_t money = 0;

    // Everything in the old record counts as -1 and everything in the new one as +1, so what
    // merely moved cancels out. Taking off weapon 5 gives -1 for the character and +1 for the
    // inventory, both under id 133, and the entry goes. Empty orb slots are counted like words and
    // must be dropped, or each orb bought would also look like a lost blank.
    Change(const SaveRecord& before, const SaveRecord& after) {
        count(before, -1);
        count(after, 1);
        orbs.erase(ORB_SLOT_EMPTY);
        std::erase_if(things, [](auto entry) { return entry.second == 0; });
        std::erase_if(orbs, [](auto entry) { return entry.second == 0; });
    }
    bool none() const { return things.empty() && orbs.empty() && money == 0; }

private:
    void count(const SaveRecord& record, int sign) {
        // Widened before the sign is applied, since a negative factor on an unsigned 32-bit amount
        // would wrap round.
        money += sign * int64_t{record.money};
        // The low nine bits of a slot are the id and the bits above them the quantity: 3 of id 5
        // are 3 * 512 + 5 = 1541.
        for (InventorySlot slot : record.items)
            if (slot != INVENTORY_SLOT_EMPTY) things[slot & 0x1FF] += sign * (slot >> 9);
        // The whole word is the key, with its AP. An orb whose AP changed therefore shows as one
        // word lost and another gained, which no rule below allows.
        for (OrbSlot orb : record.orbs) orbs[orb] += sign;
        for (const CharacterRecord& character : record.characters) {
            // Weapons start at id 128, armour at 256 and accessories at 288, as they do in the
            // inventory.
            things[128 + character.weapon] += sign;
            things[256 + character.armour] += sign;
            if (character.accessory != NO_ACCESSORY) things[288 + character.accessory] += sign;
            for (OrbSlot orb : character.weapon_orbs) orbs[orb] += sign;
            for (OrbSlot orb : character.armour_orbs) orbs[orb] += sign;
        }
    }
};

// `place` is where the step began.
bool is_by_the_rules(const Change& change, Place place, const SaveRecord& before) {
    // Income stops at the largest amount that the record can hold. With 30000 of room left, a sale
    // worth 50000 must bring exactly 30000.
    auto earned = [&](int64_t value) { return change.money == std::min<int64_t>(value, UINT32_MAX - before.money); };
    // One kind of thing changed and no orb did: it was bought, sold or used up, and the place
    // tells which.
    if (change.orbs.empty() && change.things.size() == 1) {
        auto [id, more] = *change.things.begin();
        int64_t price = shop_price({id});
        if (place == Place(SHOP, SHOP_STATE_BUY_QUANTITY)) return more > 0 && change.money == -price * more;
        // The price is halved before it is multiplied, so three things at a price of 5 bring 2 * 3
        // = 6 and not 7.
        if (place == Place(SHOP, SHOP_STATE_SELL_QUANTITY)) return more < 0 && earned(price / 2 * -more);
        // A used item must have changed some byte of the characters. Ids 6 and 70 are let off, as
        // they may be spent without any effect.
        bool had_effect = std::memcmp(&before.characters, &save_record.characters, sizeof before.characters) != 0;
        bool for_all = id == 6 || id == 70;
        return place == Place(MENU_SCREEN_ITEMS, ITEM_STATE_TARGET) && more == -1 && !change.money &&
               (had_effect || for_all);
    }
    // From here on only orbs may differ. Money that changed by itself, several kinds of things at
    // once, or things together with orbs are refused.
    if (!change.things.empty() || change.orbs.empty()) return false;

    // Changing gear may lose orbs, but only if the stock has no empty slot after the step, and it
    // may never add one or touch the money. Several words may go at once, so this comes before the
    // limit to a single word.
    if (place == Place(MENU_SCREEN_EQUIP, true))
        return !change.money && !std::ranges::count(save_record.orbs, ORB_SLOT_EMPTY) &&
               std::ranges::all_of(change.orbs, [](auto entry) { return entry.second < 0; });
    if (change.orbs.size() > 1) return false;
    auto [orb, more] = *change.orbs.begin();
    int64_t price = shop_price({orb_slot_id(orb), true}), ap = orb_slot_ap(orb);
    // Orbs are bought singly, straight from the list, and start with no AP.
    if (place == Place(SHOP, SHOP_STATE_BUY_LIST)) return more == 1 && ap == 0 && change.money == -price;
    // A price of 1 is asked first, so even a mastered orb of that price brings 1. Otherwise a
    // mastered one brings 70 times its price, and any other its AP: 1500 AP bring 1500.
    if (place == Place(SHOP, SHOP_STATE_SELL_ORBS))
        return more == -1 && earned(price == 1 ? 1 : ap == ORB_AP_MASTERED ? 70 * price : ap);
    // The remaining way to lose an orb is the first answer to the orb screen's question. The place
    // is from before the step, but the cursor is read after it.
    return place == Place(MENU_SCREEN_ORBS, ORB_STATE_QUESTION) && orb_screen.cursors[ORB_STATE_QUESTION].row == 0 &&
           more == -1 && !change.money;
}

// Checks the record as it is after the step. While a formation screen is open, an available
// character must stand exactly once in party and reserve together, so one who is lost or doubled
// in an exchange is noticed. Elsewhere the reserve is not looked at, and the party may hold a
// character once at most.
bool company_is_sound(Place place) {
    for (int row = 0; row < PARTY_ROWS; row++)
        if (const CharacterRecord* it = save_party_member(row))
            if (it->hp < 0 || it->hp > it->max_hp || it->mp < 0 || it->mp > it->max_mp) return false;
    bool choosing = place.first == MENU_SCREEN_FORMATION || place.first == FIELD_FORMATION;
    for (int id : party_available_characters()) {
        int seen = std::ranges::count(save_record.party, id);
        if (choosing ? seen + std::ranges::count(formation_screen.reserve, id) != 1 : seen > 1) return false;
    }
    return true;
}

// ---- The player

struct MenuSoak : testing::Test {
    Sitting menu{GRAPHICS_MODE_LOW};
    const int length = std::getenv("VELMORA_SOAK") ? std::atoi(std::getenv("VELMORA_SOAK")) : 1;
    std::mt19937 random;
    // Gathered over all seeds of a test, since a single walk need not reach each state.
    std::set<Place> reached;
    // Off for random records, which do not obey the rules to begin with.
    bool keeps_ledger = true;
    int drawn_one_in = 400;

    // `count` must be above 0, as it is a divisor.
    int any(int count) { return random() % count; }
    template <class Value>
    Value any_of(std::initializer_list<Value> values) {
        return values.begin()[any(values.size())];
    }

    // Of the 17 entries Confirm has four, and Down and Right outnumber Up and Left three to two,
    // so walks tend to go deeper. The last entry stands for five rarer choices, of which Pause,
    // Escape and Enter share one, so each of these three comes up once in 255 calls. The inner
    // choices are drawn even if they are not used.
    uint32_t any_button() {
        return any_of({Confirm, Confirm, Confirm, Confirm, Cancel, Cancel, Up, Up, Down, Down, Down, Left, Left, Right,
                       Right, Right, any_of({PageUp, PageDown, Menu, Switch, any_of({Pause, Escape, Enter})})});
    }

    void step(uint32_t buttons, const std::vector<uint8_t>& keys, int number) {
        static SaveRecord before;
        before = save_record;
        // Taken before the step, because the press may lead to another screen, and the rules ask
        // where it was made.
        const Place place = place_now();
        reached.insert(place);
        // A number is drawn whether or not the step is, so another `drawn_one_in` leaves the
        // sequence of presses as it was.
        menu.drawing = any(drawn_one_in) == 0;
        menu.step(buttons, keys);
        menu.drawing = false;
        // A record that is the same byte for byte needs no counting.
        if (!keeps_ledger || std::memcmp(&before, &save_record, sizeof before) == 0) return;
        const Change change(before, save_record);
        ASSERT_TRUE(change.none() || is_by_the_rules(change, place, before))
            << "step " << number << " in screen " << place.first << ", state " << place.second;
        ASSERT_TRUE(company_is_sound(place)) << "step " << number;
    }

    // Steps are counted, not presses, and the limit is looked at between presses, so a long one
    // may run past it.
    void wander(int steps) {
        for (int number = 0; number < steps && !menu.left() && !HasFatalFailure();) {
            uint32_t buttons = any_button() | (any(12) == 0 ? any_button() : 0);
            // A count and a value: one time in 15 a single key from 2 to 58, otherwise no key.
            std::vector<uint8_t> keys(any(15) == 0, 2 + any(57));
            // One press in 25 may be held, for 1 to 40 steps, to bring in the key repeat; the
            // others last one step.
            for (int held = any(25) == 0 ? any(40) : 0; held >= 0; held--) step(buttons, keys, number++);
            // All is let go, so that the next press is a new one even with the same button.
            step(0, {}, number++);
        }
    }

    // Exchanges a member for an empty place or the other way round, as a player would.
    void mend_party() {
        // One call moves one member, and `leave` calls again before each further try. With one
        // member where three are required, two calls are needed. Nothing is done while a pick is
        // pending or the detail is shown, since Confirm would then mean something else.
        FormationScreen& screen = formation_screen;
        auto is_free = [](int id, bool somebody) {
            return save_character(id) ? somebody && !(save_record.locked_mask >> id & 1) : !somebody;
        };
        int members = std::ranges::count_if(save_record.party, [](int id) { return save_character(id); });
        if (members == screen.required || screen.picked || screen.showing_detail) return;
        bool too_many = members > screen.required;
        // With too many members this finds one who is not locked, and below an empty reserve cell;
        // with too few, an empty row and somebody in the reserve. A search without a result gives
        // the size of the list, which the assertion catches.
        screen.party_row = std::ranges::find_if(save_record.party, [&](int id) { return is_free(id, too_many); }) -
                           save_record.party.begin();
        screen.reserve_cell = std::ranges::find_if(screen.reserve, [&](int id) { return is_free(id, !too_many); }) -
                              screen.reserve.begin();
        ASSERT_TRUE(screen.party_row < PARTY_ROWS && screen.reserve_cell < CHARACTER_COUNT);
        // The cursors are set directly, but both picks go through real presses, the party's first.
        for (bool in_reserve : {false, true}) {
            screen.in_reserve = in_reserve;
            menu.press({Confirm});
        }
    }

    // Each try gives one Cancel, or the keys that end a name entry. The formation screens get
    // their required number of members first.
    void leave() {
        menu.settle();
        for (int tries = 0; tries < 12 && !menu.left(); tries++) {
            const int screen = place_now().first;
            if (screen == MENU_SCREEN_FORMATION || screen == FIELD_FORMATION) mend_party();
            screen == NAME_ENTRY ? menu.type({30}).press({Escape, Enter}) : menu.press({Cancel});
        }
        ASSERT_TRUE(menu.left()) << "stuck in screen " << place_now().first << ", state " << place_now().second;
    }

    // Opening the name entry for character 6 or 7 replaces a record; the ledger begins after that.
    void visit(int screen) {
        // Bound anew, and the backup taken from that, so that no changed key is carried over from
        // an earlier visit.
        input_bind_defaults();
        keymap_backup = input_button_map();
        int row = any(PARTY_ROWS);
        // Sets all bits but that of the save command, for whose screen there is no row in
        // STATE_COUNTS.
        save_var_set(VAR_MENU_SHOWN, ~(1 << MENU_COMMAND_SAVE));
        // An empty party row cannot open a member's screen, so the main menu is opened instead.
        // The orb exchange has no entry of its own and is reached by presses from the orb screen,
        // followed by up to eight steps to the right.
        if (screen == SHOP)
            menu.visit(shop_frame, any_of({0, 1, 1, 2, 8}));
        else if (screen == NAME_ENTRY)
            menu.visit(name_entry_frame, any_of({0, 1, 6, 7, 100}));
        else if (screen == FIELD_FORMATION)
            menu.visit(formation_frame, any(10));
        else if (!save_party_member(row))
            menu.open_main_menu();
        else if (screen == EXCHANGE)
            menu.open(MENU_SCREEN_ORBS, row)
                .press({Left, Down, Confirm, any_of({Up, Down}), Confirm, Confirm})
                .press(Presses(any(9), Right));
        else
            menu.open(MenuScreen(screen), row);
        wander(250);
        if (!HasFatalFailure()) leave();
    }

    // The generator starts afresh with each seed, so the seed in a failure's trace is enough to
    // find the walk again. `prepare` runs once per seed, and each visit goes on with the record
    // that the one before it left.
    void soak(int seeds, const std::function<void(int seed)>& prepare) {
        for (int seed = 0; seed < seeds * length; seed++) {
            SCOPED_TRACE("seed " + std::to_string(seed));
            random.seed(seed);
            prepare(seed);
            for (auto [screen, states] : STATE_COUNTS) ASSERT_NO_FATAL_FAILURE(visit(screen));
        }
    }

    // Ids that leave 1 when divided by 5 get 98, so one more still fits; the rest stand at 99.
    // Every third orb is mastered, the others have their index as AP, and the money is near enough
    // to its limit for sales to reach it.
    static void fill_to_the_ceilings() {
        for (int id = 0; id < INVENTORY_IDS; id++) save_record.items[id] = inventory_slot(id, 99 - (id % 5 == 1));
        for (int index = 0; index < 200; index++)
            save_record.orbs[index] = orb_slot(index % 57, index % 3 ? index : ORB_AP_MASTERED);
        save_record.money = UINT32_MAX - 30000;
    }
};

// Seeds go in threes: the lone character's game, the well-filled one, and the well-filled one
// raised to its ceilings. HP become 0, 40 or 80, so that there is somebody to heal. Three random
// numbers joined by "and" leave a bit set one time in eight, so that few characters are locked.
TEST_F(MenuSoak, NothingAppearsOrVanishes) {
    soak(90, [&](int seed) {
        menu.load(seed % 3 ? GAME_WELL_FILLED : GAME_ALONE);
        if (seed % 3 == 2) fill_to_the_ceilings();
        for (CharacterRecord& character : save_record.characters) character.hp = any(3) * 40;
        save_record.locked_mask = random() & random() & random();
    });
    for (auto [screen, states] : STATE_COUNTS)
        for (int state = 0; state < states; state++)
            EXPECT_TRUE(reached.contains({screen, state})) << screen << ", " << state;
}

// Passes if nothing crashes and each screen can still be left.
TEST_F(MenuSoak, RandomRecordsAndEmptyTablesDoNoHarm) {
    keeps_ledger = false;
    drawn_one_in = 12;
    soak(8, [&](int seed) {
        // Loaded again for each seed, because seeds 2 and 6 empty the tables.
        ASSERT_TRUE(kernel_load());
        if (seed % 4 == 2) kernel_data = {};
        if (seed % 4 == 3) text_reset();
        for (uint8_t& byte : save_record_bytes()) byte = random();
        // Brings the random ids down to 0 to 12.
        for (uint8_t& id : save_record.party) id %= 13;
    });
}

}  // namespace
