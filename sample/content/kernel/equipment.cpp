// Weapons, armour and accessories.
#include "sample/content/battle/battlefield.h"
#include "sample/content/kernel/deeds.h"
#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {
using namespace deeds;

constexpr SlotKinds NO_SLOTS = {}, ONE_SLOT = {5}, LINKED_PAIR = {6, 7}, TWO_PAIRS = {6, 7, 6, 7};
constexpr SlotKinds FOUR_PAIRS = {6, 7, 6, 7, 6, 7, 6, 7}, BARREN_SLOTS = {2, 3, 1, 1, 1};

// How each character's weapons hurt, and what is seen where they hit. Bow, sling and bell reach everybody.
constexpr struct {
    int element, mark;
} WEAPON_KINDS[] = {
    {CUT, 0},     // the hook: a cut
    {KNOCK, 44},  // the hammer: a great burst
    {SHOT, 37},   // the bow: a star
    {STAB, 9},    // the knife: a red cut
    {SHOT, 43},   // the sling: a burst
    {NOISE, 49},  // the bell: a ring
    {STAB, 33},   // the fork: three cuts at once, for its three points
    {CUT, 18},    // the shears: two
    {KNOCK, 55},  // the lamp pole: a flame
};

struct WeaponRow {
    int id;
    CharacterId owner;
    const char *name, *description;
    int attack;
    SlotKinds slots;
    int ap_growth = 1;
    int model = 0;
    int formula = BLOW;
};

constexpr WeaponRow special(int kind, CharacterId owner, const char* name, const char* description) {
    return {WEAPONS_TO_THROW[kind], owner, name, description, 24, ONE_SLOT, 1, 0, SPECIAL_BLOW + kind};
}

constexpr WeaponRow WEAPON_LIST[] = {
    {FIRST_WEAPON_OF[MAREN], MAREN, "Ferry Hook", "Has pulled many a boat ashore", 18, LINKED_PAIR},
    {FIRST_WEAPON_OF[TOBRIK], TOBRIK, "Mill Hammer", "Made for dressing millstones", 20, LINKED_PAIR},
    {FIRST_WEAPON_OF[ILSA], ILSA, "Ash Bow", "Light and true", 15, LINKED_PAIR},
    {FIRST_WEAPON_OF[CORVIN], CORVIN, "Quill Knife", "Sharper than it needs to be", 16, FOUR_PAIRS},
    {FIRST_WEAPON_OF[PELL], PELL, "Sling", "Any pebble will do", 14, FOUR_PAIRS},
    {FIRST_WEAPON_OF[ODILE], ODILE, "Hand Bell", "Rings in the bones", 12, FOUR_PAIRS},
    {FIRST_WEAPON_OF[HOLLIS], HOLLIS, "Hay Fork", "Three good points", 19, FOUR_PAIRS},
    {FIRST_WEAPON_OF[JUNIA], JUNIA, "Shears", "For wool, as a rule", 17, FOUR_PAIRS},
    {FIRST_WEAPON_OF[WICK], WICK, "Lamp Pole", "Still warm at the tip", 13, FOUR_PAIRS},

    {WEAPON_EEL_SPEAR, MAREN, "Eel Spear", "Orbs grow twice as fast on it", 27, TWO_PAIRS, 2, 1},
    {WEAPON_RUSTY_HOOK, MAREN, "Rusty Hook", "Blunt, but orbs thrive on it", 9, ONE_SLOT, 3},
    {WEAPON_MAUL, TOBRIK, "Post Maul", "Heavy; orbs don't grow on it", 34, BARREN_SLOTS, 0},
    {WEAPON_MALLET, TOBRIK, "Cobbler's Mallet", "Better than nothing", 8, NO_SLOTS},
    {33, TOBRIK, "Smith's Mitt", "For a firm grip on the hammer", 26, TWO_PAIRS},
    {WEAPON_YEW_BOW, ILSA, "Yew Bow", "Draws hard, shoots far", 25, ONE_SLOT},
    {WEAPON_TOY_BOW, ILSA, "Toy Bow", "Has seen many a fair", 6, TWO_PAIRS},

    // What these two hold when they are named anew.
    {HOLLIS, HOLLIS, "Billhook", "Has laid many a hedge", 12, LINKED_PAIR},
    {JUNIA, JUNIA, "Reed Cutter", "Thin with whetting", 11, LINKED_PAIR},

    // Spare ones of every kind, each with a way of its own.
    special(0, MAREN, "Spite Hook", "Feeds on its bearer's ailments"),
    special(1, TOBRIK, "Last Resort", "Strongest near the end"),
    special(2, TOBRIK, "Mourning Glove", "Avenges fallen friends"),
    special(3, WICK, "Measuring Rod", "As strong as the foes are"),
    special(4, HOLLIS, "Hale Pike", "As strong as its bearer's HP"),
    special(5, CORVIN, "Wit's Edge", "As strong as its bearer's MP"),
    special(6, PELL, "Orb Sling", "No orb is old enough for it"),
    special(7, ODILE, "Tally Bell", "Remembers every foe it felled"),
    special(8, ILSA, "Taut Bow", "As strong as the limit gauge"),
};

void add_weapon(Kernel& kernel, const WeaponRow& row) {
    const auto [element, mark] = WEAPON_KINDS[row.owner];
    describe(kernel, WEAPONS, row.id, row.name, row.description);
    kernel.weapons[row.id] = {.targets = element & (SHOT | NOISE) ? FOE : FOE | IN_REACH,
                              .formula = row.formula,
                              .attack = row.attack,
                              .ap_growth = row.ap_growth,
                              .model = row.model,
                              .camera = CAMERA_BLOW,
                              .characters = 1 << row.owner,
                              .elements = element,
                              .slots = row.slots,
                              .impact_presentations = weapon_sounds(row.owner),
                              .impact_effect = mark,
                              .restrictions = NOT_IN_BATTLE | NOT_IN_MENU};
}

enum Guard { SOAKS_UP, SHUTS_OUT, HALVES };
enum Stat { STRENGTH, STAMINA, WIT, WILL, SPEED, LUCK };

template <class Record>
struct Wear {
    const char *name, *description;
    Record record;
};

// The menus show an armour's magic defence, but only the will that it gives keeps spells off.
constexpr Wear<Armour> ARMOUR_LIST[] = {
    {"Quilted Coat", "Keeps out wind and small teeth", {.defence = 8, .slots = ONE_SLOT}},
    {"Scale Coat",
     "Tin scales on leather",
     {.defence = 14, .magic_defence = 2, .slots = LINKED_PAIR, .bonus = {WILL, 2}}},
    {"Oilskin",
     "Halves water and frost",
     {.defence_kind = HALVES, .defence = 11, .evade = 10, .magic_evade = 5, .elements = WATER | FROST}},
    {"Patchwork Cape",
     "Has a pocket for every orb",
     {.defence = 5, .magic_defence = 12, .slots = FOUR_PAIRS, .bonus = {WILL, 12}}},
};

constexpr Wear<Accessory> ACCESSORY_LIST[ACCESSORY_COUNT] = {
    {"Sailor's Knot", "Lends might", {.bonus = {STRENGTH, 10}}},
    {"Swift's Feather", "Keeps its wearer quick", {.auto_status_kind = 0}},
    {"Boar's Tusk", "Keeps its wearer in a frenzy", {.auto_status_kind = 1}},
    {"Black Ribbon", "Much luck, but a short life", {.bonus = {LUCK, 30}, .auto_status_kind = 2}},
    {"Silver Locket", "Throws spells back", {.auto_status_kind = 3}},
    {"Thief's Mitten", "Makes pilfering easy", {.auto_status_kind = 4}},
    {"Shepherd's Pipe", "Makes coaxing easy", {.auto_status_kind = 5}},
    {"Horse Brass", "Guards at the start of a battle", {.auto_status_kind = 6}},
    {"Ember Bead", "Turns fire into health", {.defence_kind = SOAKS_UP, .elements = FIRE}},
    {"Glass Acorn", "Shuts out lightning and earth", {.defence_kind = SHUTS_OUT, .elements = LIGHTNING | EARTH}},
    {"Toadstone", "Keeps off venom and frogs", {.statuses = VENOM | FROG | SMALL}},
    {"Rowan Cross", "Keeps off most ailments", {.bonus = {WILL, 5}, .statuses = AILMENTS}},
};

template <class Record, size_t COUNT>
void add_wear(Kernel& kernel, Block block, const Wear<Record> (&list)[COUNT], std::array<Record, 32>& table) {
    for (size_t id = 0; id < COUNT; id++) {
        describe(kernel, block, id, list[id].name, list[id].description);
        table[id] = list[id].record;
        table[id].characters = EVERYBODY;
        table[id].restrictions = NOT_IN_BATTLE | NOT_IN_MENU | NOT_THROWN;
    }
}

}  // namespace

void add_equipment(Kernel& kernel) {
    for (const WeaponRow& row : WEAPON_LIST) add_weapon(kernel, row);
    add_wear(kernel, ARMOURS, ARMOUR_LIST, kernel.armours);
    add_wear(kernel, ACCESSORIES, ACCESSORY_LIST, kernel.accessories);
}

}  // namespace sample
