/*
 * Builds the talk script of one person as a tree of questions. Each branch function returns a
 * finished Script, and add_pedlar hangs them all under one opening question. What may happen only
 * once goes through `once`, which remembers it in a saved byte. The hamper's contents come from
 * two list functions, which `hamper` turns into script steps.
 */
#include "sample/content/rooms/pedlar.h"

#include "sample/content/kernel/kernel.h"
#include "sample/content/people/people.h"

namespace sample {
namespace {

// These reach `menu` as 6, 7 and 8. Its second argument depends on the screen: a character or
// THE_BIRD, the number of members, or the choice of wares.
enum Screen { NAME_SCREEN = 6, PARTY_SCREEN, SHOP_SCREEN };
constexpr int THE_BIRD = 100;

constexpr Operand KEY_ITEM_FLAGS = saved(1, 0x40);
constexpr int HAMPER_COINS = 12000, HAMPER_KEY_ITEMS = 5;

const std::string GANNET = speaker("Gannet");

// The flag is set ahead of the body, so the offer is used up as soon as it starts, whatever the
// player does in a screen that the body opens. Any value of `done` other than 0 leads to `again`.
Script once(Operand done, const Script& body, const Script& again) {
    return Script().if_u8(done, EQUALS, 0, Script().set_u8(done, 1).then(body), again);
}

Script wares(ScriptBlock& block) {
    return choose(block, highlight("Gannet") + "  Which basket?",
                  {{"Coats, mitts and squibs", Script().menu(SHOP_SCREEN, 0)},
                   {"Odds and ends", Script().menu(SHOP_SCREEN, 1)},
                   {"Herbs and orbs", Script().menu(SHOP_SCREEN, 2)},
                   {"None"}});
}

Script hamper(ScriptBlock& block) {
    Script giving = Script().money_add(HAMPER_COINS);
    for (Stock thing : hamper_things()) giving.item_add(thing.id, thing.count);
    for (uint32_t orb : hamper_orbs()) giving.orb_add(orb & 0xFF, orb >> 8);
    for (int bit = 0; bit < HAMPER_KEY_ITEMS; bit++) giving.bit_set(KEY_ITEM_FLAGS, bit);
    giving.sound(SOUND_COINS)
        .then(say(block,
                  GANNET + "Ordered for a wedding that is off.\nTake the " + highlight("hamper") + ", coins and all."))
        .then(orbs_left_over(block, GANNET));
    return once(HAMPER_GIVEN, giving, say(block, GANNET + "One wedding, one hamper."));
}

Script call_the_others(ScriptBlock& block) {
    Script calling =
        say(block, GANNET + "Free samples! {A9}There. All eight.\nSee " + highlight("Party") + " in the menu.");
    // Both ends are included, so the numbers from MAREN to WICK must stay one unbroken run, and
    // the spoken count must change with them.
    for (int character = MAREN; character <= WICK; character++) calling.available_set(character, true);
    calling.all_restore().sound(SOUND_FANFARE);
    return once(OTHERS_CALLED, calling, say(block, GANNET + "They are all behind my cart."));
}

Script company(ScriptBlock& block) {
    auto party_of = [](int members) { return Script().menu(PARTY_SCREEN, members); };
    Script pair = party_of(2).then(
        say(block, GANNET + "Two will do for me. But " + highlight("Party") + "\nin the menu wants three."));
    return choose(block, highlight("Gannet") + "  Who is coming?",
                  {{"Call the others", call_the_others(block)},
                   {"A party of two", pair},
                   {"A party of three", party_of(3)},
                   {"As we are"}});
}

Script names(ScriptBlock& block) {
    Script hollis =
        once(HOLLIS_NAMED, Script().menu(NAME_SCREEN, HOLLIS), say(block, GANNET + "He won't stand for it twice."));
    return choose(block, highlight("Gannet") + "  A new name for whom?",
                  {{"Me (" + name_of(HOLLIS) + " will copy it)", Script().menu(NAME_SCREEN, MAREN)},
                   {name_of(HOLLIS) + " (only once)", hollis},
                   {"The bird", Script().menu(NAME_SCREEN, THE_BIRD)},
                   {"Nobody"}});
}

}  // namespace

// Weapons, armour and accessories are numbered within their kind, so each needs the start of its
// kind added before it can stand in the same list as the plain items.
std::vector<Stock> hamper_things() {
    std::vector<Stock> things;
    for (int id : {0, 1, 2, 3, 4, 5, 6, 7, 8, 13, 14, 20}) things.push_back({id, 3});
    for (int id = ITEM_BEDROLL; id < ITEM_FIRST_TONIC + 6; id++) things.push_back({id, 2});
    for (int id : {ITEM_MARENS_MANUAL, ITEM_TOBRIKS_MANUAL, ITEM_WAYSTONE, ITEM_KEEPSAKE}) things.push_back({id, 1});
    for (int id : {WEAPON_EEL_SPEAR, WEAPON_RUSTY_HOOK, WEAPON_MAUL, WEAPON_MALLET, WEAPON_YEW_BOW, WEAPON_TOY_BOW})
        things.push_back({FIRST_WEAPON + id, 1});
    for (int id : {ARMOUR_OILSKIN, ARMOUR_PATCHWORK}) things.push_back({FIRST_ARMOUR + id, 1});
    for (int id = ACCESSORY_FIRST_CHARM; id < ACCESSORY_COUNT; id++) things.push_back({FIRST_ACCESSORY + id, 1});
    return things;
}

std::vector<uint32_t> hamper_orbs() {
    constexpr uint32_t SOME_SKILLS = 0x8124A9;
    // The orb goes into the low byte and `ap` into the 24 bits above it, and `hamper` takes them
    // apart again. SOME_SKILLS needs all 24: 0x8124A9 becomes 0x8124A900 plus the orb, and as the
    // result is unsigned, >> 8 gives 0x8124A9 back.
    const auto worn = [](int orb, int ap) { return uint32_t(orb | ap << 8); };  // nobody pays for a fresh one
    return {worn(ORB_DAWN, 80),         worn(ORB_THUNDER, 60),         mastered(ORB_SPRING),
            worn(ORB_WIDE, 90),         worn(ORB_STOUT_HEART, 150),    worn(ORB_PILFER, 40),
            worn(ORB_FIRST_SUMMON, 70), worn(ORB_LESSONS, SOME_SKILLS)};
}

// The model number is the count of people before this one is added, so the person must be pushed
// last: after three others he gets model 3. The floor must be there already, since his triangle is
// looked up in it.
void add_pedlar(ScriptBlock& block, FieldMap& map) {
    Script questions = choose(block, highlight("Gannet") + "  Pins, pots, potions!",
                              {{"Show me your wares", wares(block)},
                               {"What is in the hamper?", hamper(block)},
                               {"I want company", company(block)},
                               {"Do you sell names?", names(block)},
                               {"Just looking"}});
    // Maren stays in the party, since it is she who walks.
    Script start = Script().model_assign(map.people.size()).member_lock(MAREN);
    start.place_xyi(PEDLAR_X, PEDLAR_Y, triangle_at(map.floor, PEDLAR_X, PEDLAR_Y)).dir_set(SOUTH);
    block.entities.push_back({.start = start, .scripts = {{SCRIPT_TALK, conversation(questions)}}});
    map.people.push_back(room_person("pedlar", PEDLAR_HIERARCHY));
}

}  // namespace sample
