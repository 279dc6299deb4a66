// The field's words that other modules read or write too.
#pragma once

#include <array>
#include <cstdint>

// The buttons as scripts and dialogue windows see them. The two sets are kept equal.
struct PadWords {
    uint32_t current = 0, previous = 0, pressed = 0, released = 0;
};
inline std::array<PadWords, 2> fld_pads;

inline int16_t fld_current_map_id = 0;
