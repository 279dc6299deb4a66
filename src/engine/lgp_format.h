// The layout of an LGP archive, shared by the game's reader and by arcsmith. Numbers are little-endian.
//
//   header        u16 0, maker[10], u32 entry count
//   entries       {name[20], u32 record offset, u8 flag, u16 path group (1-based; 0: the name is unique)}, by cell
//   lookup table  900 cells {u16 first entry (1-based; 0: empty), u16 count}
//   path table    u16 group count; a group is u16 count, then {folder[128], u16 entry index (0-based)}
//   records       {name[20], u32 size, data}
//   footer
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string_view>

constexpr std::string_view LGP_MAKER = "ORRINDALES";
constexpr std::string_view LGP_FOOTER = "VELMORA CHRONO";

constexpr size_t LGP_MAKER_OFFSET = 2;
constexpr size_t LGP_MAKER_SIZE = 10;
constexpr size_t LGP_COUNT_OFFSET = 12;
constexpr size_t LGP_HEADER_SIZE = 16;

constexpr size_t LGP_NAME_SIZE = 20;
constexpr size_t LGP_ENTRY_SIZE = 27;
constexpr uint8_t LGP_ENTRY_FLAG = 0x0E;
constexpr size_t LGP_MAX_ENTRIES = 0xFFFF;

constexpr size_t LGP_GRID_SIDE = 30;
constexpr size_t LGP_CELL_COUNT = LGP_GRID_SIDE * LGP_GRID_SIDE;
constexpr size_t LGP_CELL_SIZE = 4;
constexpr size_t LGP_LOOKUP_SIZE = LGP_CELL_COUNT * LGP_CELL_SIZE;

constexpr size_t LGP_FOLDER_SIZE = 128;
constexpr size_t LGP_PATH_ENTRY_SIZE = LGP_FOLDER_SIZE + 2;

constexpr size_t LGP_RECORD_HEADER_SIZE = LGP_NAME_SIZE + 4;

// Digits and the two signs share the numbers of the first letters.
constexpr std::optional<size_t> lgp_character_number(char character) {
    if (character >= 'a' && character <= 'z') return character - 'a';
    if (character >= 'A' && character <= 'Z') return character - 'A';
    if (character >= '0' && character <= '9') return character - '0';
    if (character == '_') return 10;
    if (character == '-') return 11;
    return std::nullopt;
}

// The lookup cell of a name (no folder, either case), from its first two characters. None when it can't be stored.
constexpr std::optional<size_t> lgp_cell(std::string_view name) {
    if (name.empty()) return std::nullopt;
    std::optional<size_t> row = lgp_character_number(name[0]);
    if (!row) return std::nullopt;
    if (name.size() == 1 || name[1] == '.') return *row * LGP_GRID_SIDE;
    std::optional<size_t> second = lgp_character_number(name[1]);
    if (!second) return std::nullopt;
    return *row * LGP_GRID_SIDE + *second + 1;
}
