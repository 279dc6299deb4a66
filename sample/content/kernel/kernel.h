// The sample game's static tables and texts, and the numbers by which the rest of it knows its people and things.
#pragma once

#include "sample/formats/kernel_records.h"

namespace sample {

enum CharacterId { MAREN, TOBRIK, ILSA, CORVIN, PELL, ODILE, HOLLIS, JUNIA, WICK };
constexpr const char* CHARACTER_NAMES[] = {"Maren", "Tobrik", "Ilsa",  "Corvin", "Pell",
                                           "Odile", "Hollis", "Junia", "Wick"};

enum AttackId { SPELL_MEND = 0, SPELL_KINDLE = 27, SPELL_RIME = 30, FIRST_LIMIT = 128 };
enum ItemId { ITEM_SALVE = 0, ITEM_DEWDROP = 3, ITEM_WAKEROOT = 7 };
enum ArmourId { ARMOUR_QUILTED, ARMOUR_SCALE };
enum AccessoryId { ACCESSORY_KNOT };
enum OrbId { ORB_HEARTH = 49, ORB_WINTER = 50, ORB_SPRING = 53 };

// Inventory ids. Each character's first weapon has that character's id.
constexpr int FIRST_WEAPON = 128, FIRST_ARMOUR = 256, FIRST_ACCESSORY = 288;

// The text blocks of descriptions; the names of the same things are eight blocks on.
enum Block { COMMANDS, ATTACKS, ITEMS, WEAPONS, ARMOURS, ACCESSORIES, ORBS, KEY_ITEMS, BATTLE_TEXTS = 16 };

// All texts go in through these two, which throw for an id that is given twice.
void add_text(Kernel& kernel, int block, int id, const std::string& text);
void describe(Kernel& kernel, Block block, int id, const std::string& name, const std::string& description);

void add_battle_texts(Kernel& kernel);
void add_things(Kernel& kernel);  // commands, spells, items, equipment, orbs
void add_party(Kernel& kernel);   // the characters, how they grow, and what a new game begins with

Kernel make_kernel();

}  // namespace sample
