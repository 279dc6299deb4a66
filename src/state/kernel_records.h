// The records of the game's static tables, byte for byte as "kernel/kernel.bin" holds them.
#pragma once

#include "state/save_record.h"

using OrbSlotKinds = std::array<uint8_t, EQUIPMENT_ORB_SLOTS>;  // 0: no slot; 2, 3 and 6, 7: a linked pair

struct CommandRecord {
    uint8_t menu_type;
    uint8_t target_flags;  // 0xFF: the weapon's
    uint16_t spare;
    uint16_t camera_single, camera_several;
};

constexpr int ELEMENT_COUNT = 16;

// What an attack and an item have in common.
struct ActionEffect {
    uint8_t target_flags;
    uint8_t presentation;
    uint8_t formula;
    uint8_t power;
    uint8_t condition;      // 0xFF: none; see kernel_record_byte
    uint8_t status_change;  // bits 6-7: inflict, remove, toggle, none; bits 0-5: the chance in 64ths
    uint8_t added_effect;   // 0xFF: none
    uint8_t added_effect_parameter;
    int32_t statuses;   // negative: a random one
    uint16_t elements;  // 0xFFFF: none
    uint16_t special_flags;
};

// Also the layout of the enemies' attacks and of limits.
struct AttackRecord {
    uint8_t accuracy;
    uint8_t impact_effect;  // 0xFF: none
    uint8_t hurt_reaction;
    uint8_t spare;
    uint16_t mp_cost;
    uint16_t impact_presentation;
    uint16_t camera_single, camera_several;
    ActionEffect effect;
};

struct ItemRecord {
    std::array<uint8_t, 8> spare;
    uint16_t camera;
    uint16_t restrictions;
    ActionEffect effect;
};

struct WeaponRecord {
    uint8_t target_flags;
    uint8_t presentation;
    uint8_t formula;
    uint8_t spare_1;
    uint8_t attack;
    uint8_t status_bit;  // which status it inflicts
    uint8_t ap_growth;
    uint8_t critical_bonus;
    uint8_t accuracy;
    uint8_t model;  // low half: among its owner's weapons; high half: which of his own models goes with it
    uint8_t spare_2;
    uint8_t impact_presentations_high;  // bit k is bit 8 of impact_presentations[k]
    uint16_t camera;
    uint16_t character_mask;
    uint16_t elements;
    uint16_t spare_3;
    std::array<uint8_t, 4> stat_ids, stat_amounts;
    OrbSlotKinds slot_kinds;
    std::array<uint8_t, 3> impact_presentations;  // hit, critical, miss
    uint8_t impact_effect;
    uint16_t special_flags;
    uint16_t restrictions;
};

struct ArmourRecord {
    uint8_t spare_1;
    uint8_t defence_kind;  // how well it guards against `elements`
    uint8_t defence, magic_defence;
    uint8_t evade, magic_evade;
    uint8_t status_bit;  // which status it guards against
    std::array<uint8_t, 2> spare_2;
    OrbSlotKinds slot_kinds;
    uint8_t ap_growth;
    uint16_t character_mask;
    uint16_t elements;
    uint16_t spare_3;
    std::array<uint8_t, 4> stat_ids, stat_amounts;
    uint16_t restrictions;
    uint16_t spare_4;
};

struct AccessoryRecord {
    std::array<uint8_t, 2> stat_ids, stat_amounts;
    uint8_t defence_kind;
    uint8_t auto_status_kind;
    uint16_t elements;
    uint32_t guard_statuses;
    uint16_t character_mask;
    uint16_t restrictions;
};

struct OrbRecord {
    std::array<uint16_t, 4> ap_levels;  // in hundreds of AP, for levels 2-5; 0xFFFF: no such level
    uint8_t stat_row;                   // 0xFF: none
    std::array<uint8_t, 3> statuses;    // 24 bits, lowest first
    uint8_t element;
    uint8_t kind_byte;  // low half: the kind; high half: its sub-type
    std::array<uint8_t, 6> data;
};

struct GrowthRecord {
    std::array<uint8_t, STAT_COUNT> stat_curves;
    uint8_t hp_curve, mp_curve, exp_curve;
    uint8_t spare_1;
    int8_t join_rule;
    uint8_t spare_2;
    std::array<uint8_t, 12> limit_ids;                      // id + 128, three for each limit level; 0xFF: none
    std::array<uint16_t, 2> kill_thresholds;                // teach slot 0 of levels 2 and 3; 0xFFFF: never
    std::array<std::array<uint16_t, 2>, 3> use_thresholds;  // teach slots 1 and 2 of levels 1-3
    std::array<uint32_t, 4> limit_rates;
};

struct GrowthBand {
    uint8_t gradient;
    int8_t base;
};
using GrowthCurve = std::array<GrowthBand, 8>;

struct BattleTables {
    std::array<GrowthRecord, CHARACTER_COUNT> growth;
    std::array<uint8_t, 12> stat_gains, hp_gains, mp_gains;
    std::array<GrowthCurve, 64> curves;
    std::array<uint8_t, 2048> character_scripts;
    std::array<uint8_t, 256> random;
    std::array<uint8_t, 64> scene_block_index;
    std::array<uint8_t, 54> magic_layout;
    std::array<uint8_t, 2> spare;
};

static_assert(sizeof(CommandRecord) == 8 && sizeof(AttackRecord) == 28 && sizeof(ItemRecord) == 28);
static_assert(offsetof(AttackRecord, effect.condition) == 16 && offsetof(ItemRecord, effect.statuses) == 20);
static_assert(sizeof(WeaponRecord) == 44 && offsetof(WeaponRecord, slot_kinds) == 28);
static_assert(sizeof(ArmourRecord) == 36 && offsetof(ArmourRecord, slot_kinds) == 9);
static_assert(sizeof(AccessoryRecord) == 16 && sizeof(OrbRecord) == 20 && sizeof(GrowthRecord) == 56);
static_assert(offsetof(BattleTables, curves) == 540 && offsetof(BattleTables, character_scripts) == 1564);
static_assert(offsetof(BattleTables, random) == 3612 && offsetof(BattleTables, magic_layout) == 3932);
