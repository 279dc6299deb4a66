// The turns of phrase of the world's scripts.
#pragma once

#include <string>

#include "sample/content/world/places.h"
#include "sample/formats/world_script.h"

namespace sample::world {

enum Compass { TO_SOUTH = 0, TO_EAST = 64, TO_NORTH = 128, TO_WEST = 192 };

// One file serves all three maps.
struct Texts {
    std::vector<std::string> all;
    int add(std::string words);
};

// The player stands still until the window has closed.
Code say(Texts& texts, const std::string& words);

struct Choice {
    std::string words;
    Code code = {};
};
Code choose(Texts& texts, const std::string& question, const std::vector<Choice>& choices);

// These act on the focus.
Code put(Spot spot, int facing);
Code put_unless_saved(Spot spot, int facing);

// An idle function that makes its entity go round in a circle.
Code circling(int speed, int frames_between_turns);

// The colours are red, green and blue. No light is brighter than the plain one, which is 255.
Code light_zone(int number, Spot spot, int radius, std::vector<Value> light, std::vector<Value> top,
                std::vector<Value> horizon);

Value on_foot();
Code fade_and_reenter(int entry);

// Creates the party's walker as the player.
Code party_on_foot();

// Calls the code from each mesh that the door lies in.
void add_door(Script& script, const Door& door, const Code& code);

// A model that the main function has created stands there.
void add_sight(Script& script, int model, Spot spot, int facing = TO_SOUTH);

void add_island_script(Script& script, Texts& texts);

}  // namespace sample::world
