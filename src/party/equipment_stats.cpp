// What weapon, armour and accessory give a party member.
#include <algorithm>

#include "party/party.h"
#include "state/kernel.h"

namespace {

// An index among the accessories, as the character record holds it, not an inventory id.
constexpr int ACCESSORY_OF_ALL_STATS = 25;
constexpr std::array<int, STAT_COUNT> ALL_STATS_BONUS = {15, 15, 15, 15, 15, 10};

// The sums of the equipment wrap as bytes.
template <class Equipment>
void party_add_stat_bonuses(PartyBattleRecord& record, const Equipment& equipment) {
    // A stat id of STAT_COUNT or more adds nothing. As for wrapping, bonuses of 200 and 100 leave
    // 44.
    for (size_t index = 0; index < equipment.stat_ids.size(); index++)
        if (int stat = equipment.stat_ids[index]; stat < STAT_COUNT)
            record.stats[stat] += equipment.stat_amounts[index];
}

void party_or_defence_mask(PartyBattleRecord& record, int kind, uint16_t elements) {
    // Kinds 0, 1 and 2 go to entries 2, 1 and 0, and a higher kind guards against nothing. Armour
    // and accessory of the same kind share an entry, hence the OR.
    if (kind <= 2) record.guard_elements[2 - kind] |= elements;
}

// Numbers from 32 to 64 start again at bit 0, so 33 gives the same bit as 1. From 65 up the mask
// is empty.
uint32_t status_of_bit(int number) { return number < 65 ? 1u << number % 32 : 0; }

void add_weapon(PartyBattleRecord& record, const WeaponRecord& weapon) {
    record.weapon = weapon;
    party_add_stat_bonuses(record, weapon);
    record.attack_elements |= weapon.elements;
    record.attack_statuses |= status_of_bit(weapon.status_bit);
}

void add_armour(PartyBattleRecord& record, const ArmourRecord& armour) {
    party_add_stat_bonuses(record, armour);
    party_or_defence_mask(record, armour.defence_kind, armour.elements);
    record.guard_statuses |= status_of_bit(armour.status_bit);
}

// An accessory brings a whole mask of statuses, where armour names a single one by its number.
void add_accessory(PartyBattleRecord& record, const AccessoryRecord& accessory) {
    party_add_stat_bonuses(record, accessory);
    party_or_defence_mask(record, accessory.defence_kind, accessory.elements);
    record.guard_statuses |= accessory.guard_statuses;
}

}  // namespace

// Rebuilds the battle record of a row from the save record. HP and MP are copied too, so a value
// that stands only in the battle record is lost here. A row without a member keeps its record as
// it was.
void party_member_recompute(int row) {
    const CharacterRecord* character = save_party_member(row);
    if (!character) return;
    PartyBattleRecord& record = party_battle_records[row];
    record.hp = character->hp;
    record.max_hp = static_cast<int16_t>(character->base_max_hp);
    record.mp = character->mp;
    record.max_mp = static_cast<int16_t>(character->base_max_mp);

    // The add functions only add to these fields, so without clearing them each recompute would
    // count the equipment again.
    record.stats = {};
    record.attack_elements = 0;
    record.guard_elements = {};
    record.attack_statuses = record.guard_statuses = 0;
    add_weapon(record, kernel_weapon(character->weapon));
    add_armour(record, kernel_armour(character->armour));
    if (character->accessory != NO_ACCESSORY) add_accessory(record, kernel_accessory(character->accessory));

    // Until here the stats hold just the equipment's sum; now each becomes the capped total. A
    // base of 100, a bonus of 80 and equipment worth 90 make 270, stored as 255.
    for (int stat = 0; stat < STAT_COUNT; stat++) {
        int total = character->base_stats[stat] + character->stat_bonuses[stat] + record.stats[stat];
        if (character->accessory == ACCESSORY_OF_ALL_STATS) total += ALL_STATS_BONUS[stat];
        record.stats[stat] = std::min(total, 255);
    }
}

// An empty row and any other kind give 0.
int party_equip_byte(int row, int kind) {
    const CharacterRecord* character = save_party_member(row);
    if (character && kind == EQUIP_WEAPON_ATTACK) return kernel_weapon(character->weapon).attack;
    if (character && kind == EQUIP_ARMOUR_DEFENCE) return kernel_armour(character->armour).defence;
    return 0;
}
