/*
 * Builds two starting records at compile time and copies the matching one over the character's
 * saved record.
 */
#include "menu/character_templates.h"

#include "state/save_record.h"
#include "state/text.h"

namespace {

// The id also serves as the weapon number. Current, base and maximum values all start out equal,
// and as bytes they end at 255.
constexpr CharacterRecord beginner(uint8_t id, std::array<uint8_t, STAT_COUNT> stats, uint8_t hp, uint8_t mp) {
    CharacterRecord record = {.id = id, .level = 1, .base_stats = stats, .limit_level = 1};
    record.weapon = id;
    record.accessory = NO_ACCESSORY;
    record.flags = CHARACTER_FRONT_ROW;
    record.learned_limits = 1;
    record.hp = record.base_max_hp = record.max_hp = hp;
    record.mp = record.base_max_mp = record.max_mp = mp;
    record.name.fill(TEXT_END);
    record.weapon_orbs.fill(ORB_SLOT_EMPTY);
    record.armour_orbs.fill(ORB_SLOT_EMPTY);
    return record;
}

constexpr CharacterRecord CHARACTER_TEMPLATES[] = {beginner(6, {16, 14, 10, 10, 10, 14}, 158, 22),
                                                   beginner(7, {14, 12, 12, 12, 14, 12}, 152, 25)};

}  // namespace

void name_entry_template(int character) {
    // The lookup also guards the array: only 6 and 7 find a record, so no other number is used as
    // an index.
    for (const CharacterRecord& record : CHARACTER_TEMPLATES)
        if (record.id == character) save_record.characters[character] = record;
}
