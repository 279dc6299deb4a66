// The sample game's static tables and texts, and the numbers by which the rest of it knows its people and things.
#pragma once

#include "sample/formats/kernel_records.h"

namespace sample {

enum CharacterId { MAREN, TOBRIK, ILSA, CORVIN, PELL, ODILE, HOLLIS, JUNIA, WICK };
constexpr const char* CHARACTER_NAMES[] = {"Maren", "Tobrik", "Ilsa",  "Corvin", "Pell",
                                           "Odile", "Hollis", "Junia", "Wick"};

enum AttackId { SPELL_MEND = 0, SPELL_RECALL = 8, SPELL_KINDLE = 27, SPELL_RIME = 30 };
constexpr int FIRST_SUMMON_ATTACK = 56, FIRST_SKILL_ATTACK = 72, FIRST_ABILITY = 96, FIRST_LIMIT = 128;

enum ItemId {
    ITEM_SALVE = 0,
    ITEM_DEWDROP = 3,
    ITEM_WAKEROOT = 7,
    ITEM_RALLY_HORN = 9,
    ITEM_STAR_STONE = 40,
    BATTLE_ITEM_COUNT = 70,  // the others are for the menu
    ITEM_BEDROLL = 70,
    ITEM_FIRST_TONIC = 71,  // one for each stat
    ITEM_MARENS_MANUAL = 87,
    ITEM_TOBRIKS_MANUAL = 88,
    ITEM_WAYSTONE = 98,
    ITEM_KEEPSAKE = 99,  // no shop takes it
};

// A weapon's id says what kind it is, and so which icon it has and how it flies when thrown.
constexpr int FIRST_WEAPON_OF[] = {0, 16, 114, 73, 87, 101, 62, 74, 48};
constexpr int WEAPON_EEL_SPEAR = 1, WEAPON_RUSTY_HOOK = 2, WEAPON_MAUL = 17, WEAPON_MALLET = 19;
constexpr int WEAPON_YEW_BOW = 115, WEAPON_TOY_BOW = 117;
constexpr int WEAPONS_TO_THROW[] = {3, 18, 32, 49, 63, 75, 88, 102, 116};  // one of each kind

enum ArmourId { ARMOUR_QUILTED, ARMOUR_SCALE, ARMOUR_OILSKIN, ARMOUR_PATCHWORK };
enum AccessoryId { ACCESSORY_KNOT, ACCESSORY_FIRST_CHARM = 8, ACCESSORY_COUNT = 12 };  // charms keep things off

enum OrbId {
    ORB_STOUT_HEART = 0,
    ORB_DEEP_WELL = 1,
    ORB_SOFT_STEP = 7,
    ORB_LONG_ARM = 11,
    ORB_BREADTH = 12,
    ORB_RIPOSTE = 13,
    ORB_SWEEP = 14,
    ORB_FLURRY = 15,
    ORB_SHELTER = 16,
    ORB_DUET = 19,
    ORB_CHORUS,
    ORB_RUMMAGE,
    ORB_WIDE = 23,  // the supports
    ORB_RETORT,
    ORB_ANSWER,
    ORB_FERVOUR,
    ORB_SIPHON,
    ORB_LEECH,
    ORB_TEMPER,
    ORB_TAINT,
    ORB_HEAD_START,
    ORB_LAST_WORD,
    ORB_FOLLOW_UP,
    ORB_LIGHT_FINGERS,
    ORB_HAIL,
    ORB_PILFER = 36,  // the commands
    ORB_STUDY,
    ORB_HURL,
    ORB_WHITTLE,
    ORB_GAMBLE,
    ORB_COAX,
    ORB_ECHO,
    ORB_LESSONS = 44,
    ORB_ALL_COMMANDS = 48,
    ORB_HEARTH = 49,  // magic
    ORB_WINTER,
    ORB_QUARRY,
    ORB_THUNDER,
    ORB_SPRING,
    ORB_DAWN,
    ORB_HOURS,
    ORB_ALL_MAGIC = 73,
    ORB_FIRST_SUMMON = 74,
    ORB_ALL_SUMMONS = 90,
};
constexpr uint32_t mastered(int orb) { return orb | 0xFFFFFF00; }  // on ORB_LESSONS: with every skill learned

// Every id that has an orb.
std::vector<int> orb_ids();

// Inventory ids.
constexpr int FIRST_WEAPON = 128, FIRST_ARMOUR = 256, FIRST_ACCESSORY = 288;

// The text blocks of descriptions; the names of the same things are eight blocks on.
enum Block { COMMANDS, ATTACKS, ITEMS, WEAPONS, ARMOURS, ACCESSORIES, ORBS, KEY_ITEMS, BATTLE_TEXTS = 16 };

// All texts go in through these two, which throw for an id that is given twice.
void add_text(Kernel& kernel, int block, int id, const std::string& text);
void describe(Kernel& kernel, Block block, int id, const std::string& name, const std::string& description);

void add_battle_texts(Kernel& kernel);
void add_commands(Kernel& kernel);
void add_spells(Kernel& kernel);  // with the summons and the enemy skills
void add_limits(Kernel& kernel);  // who has which, their names, and the abilities that they lead to
void add_items(Kernel& kernel);
void add_equipment(Kernel& kernel);
void add_orbs(Kernel& kernel);
void add_party(Kernel& kernel);  // the characters, how they grow, and what a new game begins with

Kernel make_kernel();

}  // namespace sample
