// The fairground, and what a booth is made of. Each booth is a file of content/minigames and a row in fair.cpp.
#pragma once

#include "sample/content/people/people.h"
#include "sample/content/rooms/room_kit.h"

namespace sample {

constexpr int MAP_FAIR = 121;

// The booths stand in a row from left to right, in the order of their games.
enum class FairGame { Race = 1, Condor = 3, Submarine = 4, Coaster = 5 };
constexpr FairGame FAIR_GAMES[] = {FairGame::Race, FairGame::Condor, FairGame::Submarine, FairGame::Coaster};
constexpr int BOOTH_X[] = {-335, -185, 185, 335};

// What an attendant's scripts are written with.
struct Attendant {
    ScriptBlock& block;
    std::string name;
    Script start_game;  // nothing behind it runs: the room starts afresh, and then comes the booth's `result`

    Script say(const std::string& words) const;  // two lines a page; NEXT_PAGE begins the next
    Script choose(const std::string& question, const std::vector<Answer>& answers) const;
};

struct Booth {
    FairGame game;
    std::string name;
    Look look;
    Script (*talk)(const Attendant&);    // tells the keys, sets the variables, starts the game
    Script (*result)(const Attendant&);  // when the player is back
};

std::vector<FloorTriangle> fair_floor();
Place fair_arrival();               // from the square
Place before_booth(FairGame game);  // near enough to talk
FieldMap fair_room();
void add_attendants(Game& game);  // their models

}  // namespace sample
