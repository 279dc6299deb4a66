// The game's static tables, and the loading of the three files in "kernel/" that hold them, the texts, the glyph widths
// and a new game's party. Main thread only.
#pragma once

#include <functional>
#include <string>

#include "platform/bytes.h"
#include "state/kernel_records.h"

struct KernelData {
    std::array<CommandRecord, 32> commands;
    std::array<AttackRecord, 256> attacks;
    BattleTables battle;
    std::array<ItemRecord, 128> items;
    std::array<WeaponRecord, 128> weapons;
    std::array<ArmourRecord, 32> armours;
    std::array<AccessoryRecord, 32> accessories;
    std::array<OrbRecord, 256> orbs;
};
inline KernelData kernel_data{};

// Bits 0-4: a glyph's advance; bits 5-7: its left bearing.
inline std::array<uint8_t, 1348> menu_glyph_widths{};

// What the characters are called as a new game begins, by id.
inline std::array<std::array<uint8_t, 12>, CHARACTER_COUNT> kernel_character_names{};

// Also overwrites the SaveRecord's characters, party and inventories with a new game's. A file that is missing or
// damaged is reported to the player here and the next main mode becomes QUIT.
bool kernel_load();

// Only a new game's part of the SaveRecord. A failure is reported likewise.
bool kernel_reload_characters();

// A link in a file's chain of {u16 packed length, u16 unpacked length, u16 id, gzip member}, unpacked.
struct KernelSection {
    int id;
    Bytes bytes;
};

using SectionTaker = std::function<void(const KernelSection&)>;

// Walks on past a bad section, so that the log names them all, but then answers false.
bool kernel_sections_walk(const std::string& path, const SectionTaker& take);

// Ids come from saved games and scripts, so an id outside its table gives a record of zeros.
template <class Record, size_t COUNT>
const Record& kernel_record(const std::array<Record, COUNT>& table, int id) {
    static constexpr Record NONE{};
    return id >= 0 && id < std::ssize(table) ? table[id] : NONE;
}

inline const CommandRecord& kernel_command(int id) { return kernel_record(kernel_data.commands, id); }
inline const AttackRecord& kernel_attack(int id) { return kernel_record(kernel_data.attacks, id); }
inline const ItemRecord& kernel_item(int id) { return kernel_record(kernel_data.items, id); }
inline const WeaponRecord& kernel_weapon(int id) { return kernel_record(kernel_data.weapons, id); }
inline const ArmourRecord& kernel_armour(int id) { return kernel_record(kernel_data.armours, id); }
inline const AccessoryRecord& kernel_accessory(int id) { return kernel_record(kernel_data.accessories, id); }
inline const OrbRecord& kernel_orb(int id) { return kernel_record(kernel_data.orbs, id); }
inline const GrowthRecord& kernel_growth(int character) { return kernel_record(kernel_data.battle.growth, character); }
inline const GrowthCurve& kernel_curve(int number) { return kernel_record(kernel_data.battle.curves, number); }

// The condition byte of a spell, summon, enemy skill or item, by its TextKind (0, 1, 2, 4). -1 when it has none.
int kernel_record_byte(int kind, int index);
