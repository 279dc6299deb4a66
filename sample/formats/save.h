// Encoders of the player's own files: saved games and the key map.
#pragma once

#include "sample/formats/kernel_records.h"

namespace sample {

using WindowColour = std::array<uint8_t, 3>;

// A game saved in a field, with the script variables that the start of every game sets.
struct SavedGame {
    NewGame group;  // characters, party, inventories and money; the first row must hold somebody
    int map = 0;
    int x = 0, y = 0, triangle = 0;
    std::string location_name;
    int play_time = 0;                           // seconds
    int available = 0;                           // a bit for each character, besides those of the party
    std::map<int, int> variables{};              // further bytes, by their offsets in the saved game
    std::array<WindowColour, 4> window_colours;  // top left, top right, bottom left, bottom right
};

// The games fill the first of the file's 15 slots.
Bytes encode_save_file(const std::vector<SavedGame>& games);

// For each of three rows, the source of each button bit.
using KeyMap = std::array<std::array<int, 25>, 3>;
Bytes encode_key_map(const KeyMap& map);

}  // namespace sample
