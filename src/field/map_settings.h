// What single maps need drawn or run a little differently from the rest.
#pragma once

#include <array>

#include "field/globals.h"

struct FieldMapPresentation {
    float near_distance = 50;
    std::array<int, FIELD_MAX_MODELS> model_y_offsets{}, model_z_offsets{};
    std::array<bool, FIELD_MAX_MODELS> model_hidden{};
    int scroll_setting = 0;     // moves layer 1 down while a script scrolls
    int tile_setting = 0;       // the top shift of the back and cover layers
    int logic_only_model = -1;  // its animation stands in frames that aren't drawn
    bool animation_hold = false;
    bool line_lock = false;                            // lines aren't checked while the control is locked
    std::array<float, 4> clear_colour = {0, 0, 0, 1};  // blue, green, red, alpha
};

FieldMapPresentation fld_map_presentation(int map);

// Those of the running map.
inline FieldMapPresentation fld_map_settings;

// Reads "flevel.siz", which says how large each map's file is when unpacked.
void fld_map_sizes_load();
size_t fld_map_file_capacity(int map);  // that size and a margin
