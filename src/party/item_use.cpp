/*
 * Carries out what an item does in the menu and takes it from the inventory if it worked. item_use
 * hands the id to take_effect, which picks the effect, and the ItemOutcome that comes back decides
 * whether one is used up. Healing reads the battle records and goes through the party functions,
 * while moods, stat bonuses and limits are written to the save record. The rest answers the menu's
 * questions about restrictions and key items.
 */
#include "party/item_use.h"

#include "party/inventory.h"
#include "party/levels.h"
#include "party/party.h"
#include "state/save_vars.h"

namespace {

using enum ItemOutcome;

constexpr int FEAST = 6, REVIVER = 7, WRATH_BRINGER = 13, GLOOM_BRINGER = 14, REST = 70;
constexpr int FIRST_TONIC = 71, FIRST_MANUAL = 87;

// A 0 means that the item leaves those points alone.
struct Restorative {
    int hp, mp;
};
constexpr Restorative RESTORATIVES[] = {{100, 0}, {500, 0},        {ALL_POINTS, 0},
                                        {0, 100}, {0, ALL_POINTS}, {ALL_POINTS, ALL_POINTS}};  // by id

// Indexed by the distance from FIRST_MANUAL: id 93 is entry 6 and teaches character 7.
constexpr std::array LIMIT_MANUAL_CHARACTER = {0, 1, 2, 3, 4, 5, 7, 8};
constexpr int LAST_LIMIT_SLOT = 9;

constexpr uint16_t SAVE_COMMAND_BIT = 1 << 9;
constexpr uint8_t STORY_ITEM_USED = 0x01, STORY_ITEM_ALLOWED = 0x02;

// Only points that the gift restores count, so an HP item is refused at full HP however low the MP
// is.
bool lacks(const PartyBattleRecord& member, Restorative gift) {
    return (gift.hp && member.hp != member.max_hp) || (gift.mp && member.mp != member.max_mp);
}

ItemOutcome restore(int row, Restorative gift) {
    const PartyBattleRecord& member = party_battle_records[row];
    // A fallen member is refused here, even for MP; only revive takes one with 0 HP.
    if (member.hp == 0 || !lacks(member, gift)) return Refused;
    party_hp_add(row, gift.hp);
    party_mp_add(row, gift.mp);
    return Used;
}

// It is also used up when only a fallen member lacks anything.
ItemOutcome restore_party() {
    ItemOutcome outcome = Refused;
    for (int row = 0; row < PARTY_ROWS; row++) {
        const PartyBattleRecord* member = party_battle_record(row);
        if (!member || !lacks(*member, {ALL_POINTS, ALL_POINTS})) continue;
        restore(row, {ALL_POINTS, ALL_POINTS});
        outcome = Used;
    }
    return outcome;
}

ItemOutcome revive(int row) {
    if (party_battle_records[row].hp != 0) return Refused;
    // A quarter, rounded down: a maximum of 314 gives 78.
    party_hp_add(row, party_battle_records[row].max_hp / 4);
    return Used;
}

// Each mood first undoes the other.
ItemOutcome change_mood(CharacterRecord& member, uint8_t mood, uint8_t opposite) {
    // If the opposite mood is there, only that is cleared, so going from one mood to the other
    // takes two items. Otherwise the check below has made sure that the mood is not set yet, and
    // the XOR sets it.
    bool undoes = member.status & opposite;
    if (member.status & mood && (mood == CHARACTER_WRATH || !undoes)) return Refused;
    member.status ^= undoes ? opposite : mood;
    return Used;
}

ItemOutcome raise_stat(uint8_t& bonus) {
    // One more would wrap the byte to 0.
    if (bonus == UINT8_MAX) return Refused;
    bonus++;
    party_recompute_all();
    return Used;
}

// The last limit comes only after all the others. A second manual answers NotReady, because
// item_limits_all_learned is false once the last one is known.
ItemOutcome study(int row, int meant_for) {
    if (save_record.party[row] != meant_for) return WrongCharacter;
    if (!item_limits_all_learned(meant_for)) return NotReady;
    save_party_member(row)->learned_limits |= 1 << LAST_LIMIT_SLOT;
    return Learned;
}

ItemOutcome take_effect(int id, int row) {
    // Stands before the member lookup because these items need no valid row.
    if (item_takes_whole_party(id)) return restore_party();
    CharacterRecord* member = save_party_member(row);
    if (!member) return Refused;
    if (id < std::ssize(RESTORATIVES)) return restore(row, RESTORATIVES[id]);
    if (id == REVIVER) return revive(row);
    if (id == WRATH_BRINGER) return change_mood(*member, CHARACTER_WRATH, CHARACTER_GLOOM);
    if (id == GLOOM_BRINGER) return change_mood(*member, CHARACTER_GLOOM, CHARACTER_WRATH);
    // An id below FIRST_TONIC turns into a huge unsigned number, so one comparison checks both
    // ends. Id 73 gives stat 2.
    if (size_t stat = id - FIRST_TONIC; stat < STAT_COUNT) return raise_stat(member->stat_bonuses[stat]);
    if (size_t manual = id - FIRST_MANUAL; manual < LIMIT_MANUAL_CHARACTER.size())
        return study(row, LIMIT_MANUAL_CHARACTER[manual]);
    return Nothing;
}

}  // namespace

void item_story_use() { save_var_set(VAR_ITEM_FLAGS, save_var(VAR_ITEM_FLAGS) | STORY_ITEM_USED); }

// Overwrites only these fields of two records; their base stats and equipment stay.
void item_records_reset() {
    for (int id : {6, 7}) {
        CharacterRecord& record = save_record.characters[id];
        record.id = id;
        record.level = record.limit_level = 1;
        record.limit_gauge = UINT8_MAX;
        record.exp = 0xFFFFFF;
    }
    party_recompute_all();
}

uint16_t item_menu_flags(int id) {
    // The two bits work in opposite ways: one forbids its item when set, the other when clear.
    bool forbidden = (id == REST && save_var(VAR_MENU_GREYED) & SAVE_COMMAND_BIT) ||
                     (id == ITEM_OF_THE_STORY && !(save_var(VAR_ITEM_FLAGS) & STORY_ITEM_ALLOWED));
    return inv_item_flags(id) | (forbidden ? ITEM_NOT_IN_MENU : 0);
}

bool item_takes_whole_party(int id) { return id == FEAST || id == REST; }

// Checks neither the menu flags nor whether the item is held; the caller must have done so.
ItemOutcome item_use(int id, int row) {
    ItemOutcome outcome = take_effect(id, row);
    if (outcome == Used || outcome == Learned) inv_item_remove(inventory_slot(id, 1));
    return outcome;
}

bool item_limits_all_learned(int character) {
    uint16_t all_but_last = 0;
    // Slots without a limit are left out, so a character with fewer limits can still complete the
    // set. The comparison below is exact: an extra bit, such as the last limit's, makes it false.
    for (int slot = 0; slot < LAST_LIMIT_SLOT; slot++)
        if (btl_char_limit_of(character, slot) != NO_LIMIT) all_but_last |= 1 << slot;
    const CharacterRecord* record = save_character(character);
    return record && record->learned_limits == all_but_last;
}

std::vector<int> item_key_list_build() {
    const auto flags = save_var(VAR_KEY_ITEMS);
    std::vector<int> held;
    for (int id = 0; id < 8 * std::ssize(flags); id++)
        if (flags[id / 8] >> id % 8 & 1) held.push_back(id);
    return held;
}
