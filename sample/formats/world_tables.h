// Encoders of the world map's small tables.
#pragma once

#include <map>
#include <string>

#include "sample/formats/bytes.h"

namespace sample {

Bytes encode_arctangents();                                       // "atn.tbl"
Bytes encode_world_texts(const std::vector<std::string>& texts);  // "mes"

// "wm.ta", with all 22 runs alike.
Bytes encode_texture_animations(int frames, int ticks_per_frame);

// "field.tbl": where each location, from 1 to 64, leads. Both its rows are the same.
struct WorldExit {
    int map = 0, x = 0, y = 0, triangle = 0, direction = 0;
};
Bytes encode_world_exits(const std::map<int, WorldExit>& locations);

struct WeightedBattle {
    int battle = 0;
    int weight = 0;  // in 64ths, 63 at most
};

struct WorldEncounterSet {
    int divisor = 0;  // the higher, the fewer battles; 0: hardly a step without
    bool on = false;
    std::vector<WeightedBattle> normal = {};       // up to six
    std::vector<WeightedBattle> first_extra = {};  // two
    WeightedBattle second_extra = {}, third_extra = {};
    std::vector<WeightedBattle> lure = {};  // four
};

// "enc_w.bin"
struct WorldEncounters {
    std::vector<std::pair<int, int>> by_level;              // up to eight: the highest level, and its battle
    std::vector<std::pair<int, int>> lure_values;           // a battle, and what the script then reads
    std::map<std::pair<int, int>, WorldEncounterSet> sets;  // by region, and which of its four
};
Bytes encode_world_encounters(const WorldEncounters& encounters);

}  // namespace sample
