// Reader of LGP archives. Up to 18 are open at once, each in a numbered slot.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "platform/bytes.h"

enum LgpSlot : int {
    LGP_FIELD_MODELS = 0,
    LGP_FIELD_MAPS = 1,
    LGP_BATTLE = 2,
    LGP_MAGIC = 3,
    LGP_MENU = 4,
    LGP_WORLD = 5,
    LGP_CONDOR = 6,
    LGP_ZANDREL = 7,
    LGP_BIKE = 8,
    LGP_COASTER = 9,
    LGP_SNOWBOARD = 10,
    LGP_MIDI = 11,
    LGP_MOVIE_CAMERAS = 14,
    LGP_CREDITS = 15,
    LGP_END_SCREEN = 16,
    LGP_SUBMARINE = 17,
    LGP_SLOT_COUNT = 18,
};

// Closes what the slot held. A damaged archive is refused.
bool lgp_open(const std::string& path, int slot);
bool lgp_close(int slot);
void lgp_close_all();

// The folder that names are looked up in, for all slots of this thread. It only matters for names that occur twice.
void lgp_set_dir_override(std::string_view folder);
void lgp_clear_dir_override();

// The offset of the file's record, by which the calls below know it; 0 when it isn't there.
uint32_t lgp_find(std::string_view path, int slot);
uint32_t lgp_file_size(uint32_t record, int slot);

// Fills `out` from byte `from` of the file. What lies past the file's end is zeroed and makes the answer false.
bool lgp_read_at(uint32_t record, int slot, std::span<uint8_t> out, uint32_t from = 0);

// Find, size and read in one, without a log line for a file that isn't there.
std::optional<Bytes> lgp_load(std::string_view path, int slot);
