// What the party can do and own.
#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {

enum Targets { SELF = 0, ONE_FRIEND = 0x01, ONE_FOE = 0x03, OR_ALL = 0x0C, AS_WEAPON = 0xFF };
enum Formula { MAGICAL = 0x22, SHARE_OF_MAXIMUM = 0x24, RESTORING = 0x25, TWENTY_TIMES = 0x26 };
enum Element { FIRE = 0x001, ICE = 0x002, HEALING = 0x200 };
enum Restriction { NOT_IN_BATTLE = 0x02, NOT_IN_MENU = 0x04, NOT_THROWN = 0x08 };
enum MenuType { AT_TARGET, SPELL_LIST, SUMMON_LIST, ITEM_LIST, SKILL_LIST, LIMIT_LIST = 6, IN_REACH };

constexpr int ON_MP = 0xFFFE;
constexpr int ON_THE_FALLEN = 0xF6FF;
constexpr int SURELY_REMOVES = 0x7F;
constexpr int STATUS_FALLEN = 0x1;
constexpr int MAGIC_ORB = 9;
constexpr SlotKinds LINKED_PAIR = {6, 7};

void add_commands(Kernel& kernel) {
    auto add = [&](int id, const char* name, const char* description, MenuType menu, int targets) {
        describe(kernel, COMMANDS, id, name, description);
        kernel.commands[id] = {.menu_type = menu, .targets = targets};
    };
    add(1, "Attack", "Strike with the weapon", IN_REACH, AS_WEAPON);
    add(2, "Magic", "Cast a spell", SPELL_LIST, SELF);
    add(3, "Summon", "Call for help", SUMMON_LIST, SELF);
    add(4, "Item", "Use something from the pack", ITEM_LIST, SELF);
    add(13, "Skill", "Use what a foe has taught", SKILL_LIST, SELF);
    add(18, "Change", "Step forward or back", AT_TARGET, SELF);
    add(19, "Defend", "Take half the harm", AT_TARGET, SELF);
    add(20, "Limit", "Give it everything", LIMIT_LIST, SELF);
}

void add_spells(Kernel& kernel) {
    auto add = [&](AttackId id, const char* name, const char* description, int mp_cost, Effect effect) {
        describe(kernel, ATTACKS, id, name, description);
        effect.presentation = id;
        kernel.attacks[id] = {.mp_cost = mp_cost, .effect = effect};
    };
    add(SPELL_MEND, "Mend", "Closes wounds", 5,
        {.targets = ONE_FRIEND | OR_ALL, .formula = RESTORING, .power = 5, .elements = HEALING});
    add(SPELL_KINDLE, "Kindle", "Sets a foe alight", 4,
        {.targets = ONE_FOE | OR_ALL, .formula = MAGICAL, .power = 8, .elements = FIRE});
    add(SPELL_RIME, "Rime", "Coats a foe in frost", 4,
        {.targets = ONE_FOE | OR_ALL, .formula = MAGICAL, .power = 8, .elements = ICE});
    describe(kernel, ATTACKS, FIRST_LIMIT, "Last Light", "One blow with all that is left");
}

void add_items(Kernel& kernel) {
    for (Item& item : kernel.items) item.restrictions = NOT_IN_BATTLE | NOT_IN_MENU | NOT_THROWN;
    auto add = [&](ItemId id, const char* name, const char* description, Effect effect) {
        describe(kernel, ITEMS, id, name, description);
        effect.targets = ONE_FRIEND;
        effect.presentation = id;
        effect.elements = HEALING;
        kernel.items[id] = {.restrictions = NOT_THROWN, .effect = effect};
    };
    add(ITEM_SALVE, "Salve", "Restores 100 HP", {.formula = TWENTY_TIMES, .power = 5});
    add(ITEM_DEWDROP, "Dewdrop", "Restores 100 MP", {.formula = TWENTY_TIMES, .power = 5, .special_flags = ON_MP});
    add(ITEM_WAKEROOT, "Wakeroot", "Brings a fallen friend round",
        {.formula = SHARE_OF_MAXIMUM,
         .power = 8,
         .status_change = SURELY_REMOVES,
         .statuses = STATUS_FALLEN,
         .special_flags = ON_THE_FALLEN});
}

void add_weapons(Kernel& kernel) {
    auto add = [&](CharacterId owner, const char* name, const char* description, int attack) {
        describe(kernel, WEAPONS, owner, name, description);
        kernel.weapons[owner] = {.attack = attack,
                                 .characters = 1 << owner,
                                 .slots = LINKED_PAIR,
                                 .restrictions = NOT_IN_BATTLE | NOT_IN_MENU};
    };
    add(MAREN, "Ferry Hook", "Has pulled many a boat ashore", 18);
    add(TOBRIK, "Mill Hammer", "Made for dressing millstones", 20);
    add(ILSA, "Ash Bow", "Light and true", 15);
    add(CORVIN, "Quill Knife", "Sharper than it needs to be", 16);
    add(PELL, "Sling", "Any pebble will do", 14);
    add(ODILE, "Hand Bell", "Rings in the bones", 12);
    add(HOLLIS, "Hay Fork", "Three good points", 19);
    add(JUNIA, "Shears", "For wool, as a rule", 17);
    add(WICK, "Lamp Pole", "Still warm at the tip", 13);
}

void add_wear(Kernel& kernel) {
    constexpr int ONLY_WORN = NOT_IN_BATTLE | NOT_IN_MENU | NOT_THROWN;
    auto add = [&](ArmourId id, const char* name, const char* description, int defence, SlotKinds slots) {
        describe(kernel, ARMOURS, id, name, description);
        kernel.armours[id] = {.defence = defence, .slots = slots, .characters = EVERYBODY, .restrictions = ONLY_WORN};
    };
    add(ARMOUR_QUILTED, "Quilted Coat", "Keeps out wind and small teeth", 8, {5});
    add(ARMOUR_SCALE, "Scale Coat", "Tin scales on leather", 14, LINKED_PAIR);

    describe(kernel, ACCESSORIES, ACCESSORY_KNOT, "Sailor's Knot", "Lends strength");
    kernel.accessories[ACCESSORY_KNOT] = {.bonus = {0, 10}, .characters = EVERYBODY, .restrictions = ONLY_WORN};
}

void add_orbs(Kernel& kernel) {
    auto add = [&](OrbId id, const char* name, const char* description, AttackId spell, int element) {
        describe(kernel, ORBS, id, name, description);
        Orb& orb = kernel.orbs[id] = {.stat_row = 11, .element = element, .kind = MAGIC_ORB};
        orb.ap_levels[0] = 20;
        orb.data[0] = spell;
    };
    add(ORB_HEARTH, "Hearth", "Holds the spell Kindle", SPELL_KINDLE, 0);
    add(ORB_WINTER, "Winter", "Holds the spell Rime", SPELL_RIME, 1);
    add(ORB_SPRING, "Spring", "Holds the spell Mend", SPELL_MEND, 9);
}

}  // namespace

void add_things(Kernel& kernel) {
    add_commands(kernel);
    add_spells(kernel);
    add_items(kernel);
    add_weapons(kernel);
    add_wear(kernel);
    add_orbs(kernel);
}

}  // namespace sample
