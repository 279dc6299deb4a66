// The script variables that the program itself knows, by their offsets in the SaveRecord. Scripts reach every byte of
// the banks, and several of the wider ones are not aligned, so all are copied in and out:
//
//     save_var_set(VAR_BATTLES_ENTERED, save_var(VAR_BATTLES_ENTERED) + 1);
#pragma once

#include <cstring>
#include <type_traits>

#include "state/save_record.h"

// A place outside the banks doesn't compile.
template <class Value>
struct SaveVar {
    size_t index;  // in SaveRecord::banks

    consteval SaveVar(size_t record_offset) : index(record_offset - offsetof(SaveRecord, banks)) {
        if (index > sizeof(SaveRecord::banks) - sizeof(Value)) throw "not in the banks";
    }
};

template <size_t SIZE>
using SaveBytes = SaveVar<std::array<uint8_t, SIZE>>;

template <class Value>
Value save_var(SaveVar<Value> var, const SaveRecord& record = save_record) {
    Value value;
    std::memcpy(&value, &record.banks[var.index], sizeof value);
    return value;
}

template <class Value>
void save_var_set(SaveVar<Value> var, std::type_identity_t<Value> value, SaveRecord& record = save_record) {
    std::memcpy(&record.banks[var.index], &value, sizeof value);
}

// The variable's bytes in place.
template <class Value>
std::span<uint8_t> save_var_bytes(SaveVar<Value> var, SaveRecord& record = save_record) {
    return std::span(record.banks).subspan(var.index, sizeof(Value));
}

// Story and field
constexpr SaveVar<uint16_t> VAR_STORY_PROGRESS = 0xBA0;
constexpr SaveBytes<4> VAR_PLAY_CLOCK = 0xBB0;  // hours, minutes, seconds, frames
constexpr SaveBytes<4> VAR_COUNTDOWN_CLOCK = 0xBB4;
constexpr SaveVar<uint8_t> VAR_COUNTDOWN_FLAGS = 0xBFF;
constexpr uint8_t COUNTDOWN_COUNTS_UP = 0x02;
constexpr SaveVar<Party> VAR_FIELD_PARTY = 0xCA9;
constexpr SaveVar<uint8_t> VAR_DISC = 0xEA0;
constexpr SaveVar<uint16_t> VAR_STEPS = 0xEA6;
constexpr SaveVar<uint8_t> VAR_FIELD_POINTER = 0xEBE;
constexpr SaveVar<uint8_t> VAR_ORBS_FULL = 0xEBF;
constexpr SaveBytes<24> VAR_LOCATION_NAME = 0xF08;

// Battle
constexpr SaveVar<uint8_t> VAR_JOIN_LEVEL = 0xBA2;
constexpr SaveVar<uint16_t> VAR_BATTLES_ENTERED = 0xBB8;
constexpr SaveVar<uint16_t> VAR_BATTLES_LEFT = 0xBBA;
constexpr SaveVar<uint32_t> VAR_SERIES_SCORE = 0xC10;
constexpr SaveVar<uint8_t> VAR_SERIES_STATE = 0xC14;
constexpr SaveVar<uint8_t> VAR_BATTLE_FLAGS = 0xC1A;
constexpr uint8_t BATTLE_FLAG_LORE_WORN = 0x80;  // a member has ORB_FLAG_LORE
constexpr SaveVar<uint32_t> VAR_AP_TOTAL = 0xEA2;
constexpr SaveVar<uint8_t> VAR_SWIRL_FLAGS = 0xF01;
constexpr uint8_t SWIRL_SILENT = 0x30;

// Menu
constexpr SaveVar<uint16_t> VAR_MENU_SHOWN = 0xBBC;
constexpr SaveVar<uint16_t> VAR_MENU_GREYED = 0xBBE;
constexpr SaveBytes<8> VAR_KEY_ITEMS = 0xBE0;
constexpr SaveVar<uint8_t> VAR_ORB_FLAGS = 0xBEB;
constexpr SaveVar<std::array<uint16_t, 5>> VAR_HP_FACTORS = 0xD14;
constexpr SaveBytes<8> VAR_PARTY_LEVELS = 0xD64;
constexpr SaveVar<uint8_t> VAR_EQUIPMENT_FLAGS = 0xE0F;
constexpr uint8_t EQUIPMENT_LOCKED = 0x01;
constexpr SaveVar<uint8_t> VAR_ITEM_FLAGS = 0xF00;
constexpr SaveVar<uint8_t> VAR_ORB_SET_CHECK = 0x100F;

// World map and mini-games
constexpr SaveVar<uint8_t> VAR_WORLD_MAP_FLAGS = 0xD25;
constexpr SaveBytes<128> VAR_WORLD_MAP_STATE = 0xF20;
constexpr SaveVar<uint16_t> VAR_COASTER_RESULT = 0xD02;
constexpr SaveVar<uint8_t> VAR_BIKE_MODE = 0xD13;
constexpr SaveBytes<4> VAR_BIKE_RESULTS = 0xE0B;
constexpr std::array<SaveVar<uint8_t>, 3> VAR_SNOWBOARD = {0xD6E, 0xE10, 0xE1F};
constexpr SaveBytes<29> VAR_ZANDREL = 0xDA0;
constexpr SaveBytes<7> VAR_ZANDREL_NAME = 0xDA0;
constexpr SaveBytes<3> VAR_SUBMARINE = 0xEFD;
