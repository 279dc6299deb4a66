// Gannet the pedlar, who stands in the square and opens every screen that a script can ask for.
#pragma once

#include "sample/content/rooms/room_kit.h"
#include "sample/formats/kernel_records.h"

namespace sample {

constexpr int PEDLAR_X = 150, PEDLAR_Y = 130;
void add_pedlar(ScriptBlock& block, FieldMap& map);  // after the room's other people

// What he gives away once: something for every rule of the menu's screens.
std::vector<Stock> hamper_things();
std::vector<uint32_t> hamper_orbs();

}  // namespace sample
