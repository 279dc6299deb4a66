// Who takes part in a battle. Every actor has one of ten rows; a set of actors is a mask with bit n for row n.
#pragma once

#include <array>
#include <bit>
#include <concepts>
#include <cstdint>

constexpr int BATTLE_ROWS = 10;
constexpr int SPECIAL_ROW = 3;  // behind the party's three: summoned creatures, and the formation's own script
constexpr int FIRST_ENEMY_ROW = 4;
constexpr int ENEMY_SLOT_COUNT = 6;
constexpr int NO_ACTOR = -1;

using RowMask = uint16_t;
constexpr RowMask MEMBER_ROWS = 0x0007, PARTY_SIDE = 0x000F, ENEMY_SIDE = 0x03F0, ALL_ROWS = 0x03FF;

constexpr bool row_is_valid(int row) { return row >= 0 && row < BATTLE_ROWS; }
constexpr bool row_is_member(int row) { return row >= 0 && row < SPECIAL_ROW; }
constexpr bool row_is_enemy(int row) { return row >= FIRST_ENEMY_ROW && row < BATTLE_ROWS; }
constexpr RowMask row_bit(int row) { return row_is_valid(row) ? 1 << row : 0; }
constexpr bool row_in(RowMask mask, int row) { return mask & row_bit(row); }

// The rows of a mask, lowest first: for (int row : RowsOf{mask}).
struct RowsOf {
    unsigned mask;

    RowsOf(std::integral auto rows) : mask(rows & ALL_ROWS) {}
    RowsOf begin() const { return *this; }
    RowsOf end() const { return 0; }
    int operator*() const { return std::countr_zero(mask); }
    void operator++() { mask &= mask - 1; }
    bool operator==(const RowsOf&) const = default;
};

enum : int { NEAR_FLANK, MIDDLE_GROUP, FAR_FLANK, GROUP_COUNT };

// The rules bring these up to date after every action.
struct PresenceMasks {
    RowMask taking_part = 0;    // members who stand, and enemies that act or can be aimed at
    RowMask out_of_action = 0;  // fallen, or a captive who is away
    RowMask targetable = 0;     // also members who have fallen
    RowMask reachable = 0;      // targetable, and not covered by an enemy in front
    RowMask acting = 0;         // those whose script takes their turns
    RowMask stone = 0;

    // The field from one end to the other; the last group is empty unless one side surrounds the other.
    std::array<RowMask, GROUP_COUNT> groups{};
    int closed_flanks = 0;  // of a surrounded party: at 2 it can't run
};
inline PresenceMasks btl_masks;
