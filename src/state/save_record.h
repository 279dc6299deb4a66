// The whole lasting state of a game in progress. A saved game holds these bytes as they are, so nothing here may move.
// The numbers of a loaded record can be anything: turn them into table indexes only through checked look-ups.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

#include "platform/bytes.h"

constexpr int CHARACTER_COUNT = 9;
constexpr int PARTY_ROWS = 3;
constexpr int EQUIPMENT_ORB_SLOTS = 8;
constexpr uint8_t NO_CHARACTER = 0xFF;
constexpr uint8_t NO_ACCESSORY = 0xFF;

// The six stats of a character, in the order of all records.
enum : int { STAT_STRENGTH, STAT_VITALITY, STAT_MAGIC, STAT_SPIRIT, STAT_DEXTERITY, STAT_LUCK };
constexpr int STAT_COUNT = 6;

// Inventory ids: items first, then each kind of equipment from its own start.
constexpr int INVENTORY_FIRST_WEAPON = 128;
constexpr int INVENTORY_FIRST_ARMOUR = 256;
constexpr int INVENTORY_FIRST_ACCESSORY = 288;

using InventorySlot = uint16_t;
constexpr InventorySlot INVENTORY_SLOT_EMPTY = 0xFFFF;
constexpr InventorySlot inventory_slot(int id, int count) { return (id & 0x1FF) | count << 9; }
constexpr int inventory_slot_id(InventorySlot slot) { return slot & 0x1FF; }
constexpr int inventory_slot_count(InventorySlot slot) { return slot >> 9; }

using OrbSlot = uint32_t;
constexpr OrbSlot ORB_SLOT_EMPTY = 0xFFFFFFFF;
constexpr int NO_ORB = 0xFF;
constexpr uint32_t ORB_AP_MASTERED = 0xFFFFFF;
constexpr OrbSlot orb_slot(int id, uint32_t ap) { return (id & 0xFF) | ap << 8; }
constexpr int orb_slot_id(OrbSlot slot) { return slot & 0xFF; }
constexpr uint32_t orb_slot_ap(OrbSlot slot) { return slot >> 8; }
constexpr bool orb_slot_mastered(OrbSlot slot) {
    return orb_slot_ap(slot) == ORB_AP_MASTERED && orb_slot_id(slot) != NO_ORB;
}

using Party = std::array<uint8_t, PARTY_ROWS>;  // character ids
using EquipmentOrbs = std::array<OrbSlot, EQUIPMENT_ORB_SLOTS>;

// What the slot lists show of a game; written just before a save.
struct SlotPreview {
    uint8_t level;
    Party party;
    std::array<uint8_t, 16> name;
    uint16_t hp, max_hp, mp, max_mp;
    uint32_t money;
    uint32_t play_time;
    std::array<uint8_t, 24> location_name;
    std::array<uint8_t, 8> spare;
};

constexpr uint8_t CHARACTER_GLOOM = 0x10, CHARACTER_WRATH = 0x20;  // in `status`: they outlast a battle
constexpr uint8_t CHARACTER_FRONT_ROW = 0x01;                      // in `flags`

struct CharacterRecord {
    uint8_t id;
    uint8_t level;
    std::array<uint8_t, STAT_COUNT> base_stats;
    std::array<uint8_t, STAT_COUNT> stat_bonuses;
    uint8_t limit_level;  // 1-4
    uint8_t limit_gauge;
    std::array<uint8_t, 12> name;  // game text; a name that fills it has no end mark
    uint8_t weapon, armour, accessory;
    uint8_t status;
    uint8_t flags;
    uint8_t exp_bar;          // 0-61
    uint16_t learned_limits;  // bit 3 * (limit level - 1) + slot
    uint16_t kill_count;
    std::array<uint16_t, 3> limit_uses;
    int16_t hp;
    uint16_t base_max_hp;
    int16_t mp;
    uint16_t base_max_mp;
    std::array<uint8_t, 4> spare;
    uint16_t max_hp, max_mp;  // with equipment and orbs
    uint32_t exp;
    EquipmentOrbs weapon_orbs, armour_orbs;
    uint32_t exp_to_next;
};

// The stash holds either 48 orbs or, in its first bytes, this. std::bit_cast turns the one into the other.
using OrbStash = std::array<OrbSlot, 48>;
struct MemberStash {
    Party party;
    uint8_t spare_1;
    uint8_t weapon, armour;
    std::array<uint8_t, 2> spare_2;
    EquipmentOrbs weapon_orbs, armour_orbs;
    std::array<OrbSlot, 3> first_orbs;  // of the inventory
    std::array<uint8_t, 108> rest;
};

struct SavedLocation {
    uint32_t module_kind;  // 0: field, 2: world map
    uint16_t next_mode;
    uint16_t map_id;
    uint16_t spare_1;
    int16_t x, y;
    uint16_t triangle;
    uint8_t direction;
    uint8_t encounter_cursor, encounter_offset;
    uint8_t spare_2;
};

using WindowColours = std::array<std::array<uint8_t, 3>, 4>;  // RGB: top left, top right, bottom left, bottom right

constexpr size_t SAVE_BANK_COUNT = 5;
constexpr size_t SAVE_BANK_SIZE = 256;

struct SaveRecord {
    SlotPreview preview;
    WindowColours window_colours;
    std::array<CharacterRecord, CHARACTER_COUNT> characters;
    Party party;
    uint8_t spare_1;
    std::array<InventorySlot, 320> items;
    std::array<OrbSlot, 200> orbs;
    OrbStash stash;
    std::array<uint8_t, 32> spare_2;
    uint32_t money;

    // The game clock's thread writes these four: hold app_clock_lock() to use them or to copy the whole record.
    uint32_t play_time, countdown_time;          // seconds
    uint32_t play_fraction, countdown_fraction;  // 1/65,536 s

    SavedLocation location;
    std::array<uint8_t, SAVE_BANK_COUNT * SAVE_BANK_SIZE> banks;  // the scripts' variables: see save_vars.h
    uint16_t locked_mask, available_mask;                         // a bit for each character
    std::array<uint8_t, 48> spare_3;
    uint8_t battle_speed, battle_message_speed;
    uint16_t options;
    std::array<uint8_t, 16> button_order;  // 0-15 in a new game; nothing reads it
    uint8_t field_message_speed;
    std::array<uint8_t, 7> spare_4;
};

static_assert(sizeof(SlotPreview) == 68 && offsetof(SlotPreview, location_name) == 0x24);
static_assert(sizeof(CharacterRecord) == 132 && offsetof(CharacterRecord, name) == 0x10);
static_assert(offsetof(CharacterRecord, hp) == 0x2C && offsetof(CharacterRecord, weapon_orbs) == 0x40);
static_assert(sizeof(MemberStash) == sizeof(OrbStash) && offsetof(MemberStash, first_orbs) == 0x48);
static_assert(offsetof(SaveRecord, characters) == 0x50 && offsetof(SaveRecord, party) == 0x4F4);
static_assert(offsetof(SaveRecord, orbs) == 0x778 && offsetof(SaveRecord, stash) == 0xA98);
static_assert(offsetof(SaveRecord, money) == 0xB78 && offsetof(SaveRecord, location.x) == 0xB96);
static_assert(offsetof(SaveRecord, banks) == 0xBA0 && offsetof(SaveRecord, battle_speed) == 0x10D4);
static_assert(offsetof(SaveRecord, field_message_speed) == 0x10E8 && sizeof(SaveRecord) == 4336);

// The game being played; all zero until one is begun or loaded.
inline SaveRecord save_record{};

inline std::span<uint8_t, sizeof(SaveRecord)> save_record_bytes(SaveRecord& record = save_record) {
    return std::span<uint8_t, sizeof(SaveRecord)>(reinterpret_cast<uint8_t*>(&record), sizeof record);
}

// Two guests have no records of their own and use those of others.
constexpr std::array<uint8_t, 11> CHARACTER_RECORD_OF_ID = {0, 1, 2, 3, 4, 5, 6, 7, 8, 6, 7};

// Null for an id that is nobody's.
inline CharacterRecord* save_character(int id, SaveRecord& record = save_record) {
    return id >= 0 && id < std::ssize(CHARACTER_RECORD_OF_ID) ? &record.characters[CHARACTER_RECORD_OF_ID[id]]
                                                              : nullptr;
}

// Null for an empty row.
inline CharacterRecord* save_party_member(int row, SaveRecord& record = save_record) {
    return row >= 0 && row < PARTY_ROWS ? save_character(record.party[row], record) : nullptr;
}
