// The world's files: small tables and the script from its archive, and the terrain from loose files.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "platform/bytes.h"
#include "state/played_game.h"
#include "world/kinds.h"

constexpr int TANGENT_ONE = 256;
constexpr size_t ANIMATED_TEXTURE_COUNT = 22;

struct TextureAnimation {
    uint8_t frame_count = 0, ticks_per_frame = 0;
};

// Where a leave puts the player.
struct FieldEntry {
    FieldPlace place;
    int16_t map = 0;
};

struct WmFiles {
    std::vector<TextureAnimation> texture_animations;
    Bytes script;
    Bytes texts;       // empty without the file
    Bytes encounters;  // likewise
    std::array<FieldEntry, 128> field_entries;
    std::array<int16_t, 512> arctangents{};  // the angle of each tangent, in steps of 1 / TANGENT_ONE
};
inline WmFiles wm_files;

// False, after a sentence that names the file, when the map can't be played. What a short file lacks reads as zeros.
bool wm_files_load(MapKind kind);

std::string wm_disk_path(MapKind kind, const char* extension);

// As much of it as is there.
Bytes wm_read_disk(const std::string& path, size_t offset, size_t length);

// Where a text begins in `texts`, also one that the file doesn't count. Nothing for a number beyond its table.
std::optional<uint32_t> wm_mes_text(int text);

// An entry word is a location from 1 to 64 in its high byte, and one of that location's two rows in bit 0.
const FieldEntry* wm_field_entry(int entry);
