// The mummers, who play the enemy attacks' effect programs one after the other, for 20 HP a blow.
#include <algorithm>

#include "sample/content/battle/enemies.h"
#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {
using namespace deeds;

constexpr int PROGRAMS_OF_A_MUMMER = 16;

// By program. Those without a name need a stage or a cast of their own.
constexpr const char* NAMES[] = {
    // 0
    "Spit", "Splinters", "Nip", "Cuff", "Glare", "Hiss", "Lash", "Prod", "Snarl", "Sting", "Shards", "Kick", "Peck",
    "Claw", "Butt", "Swipe",
    // 16
    "Shriek", "Thump", "Bloom", "Pinch", "Scratch", "Shove", "Trip", "Leech Light", "Whip", "Jab", "Stare", "Rattle",
    "Clout", "Corkscrew", "Scorch", "Wallop",
    // 32
    "Tweak", "Crockery", "Snap", "Buffet", "Clatter", "Drub", "Fillip", "Gnash", "Hack", "Singe", "Dome Shot",
    "Ball Lightning", "Jolt", "Flare Up", "Knave Card", "Cup Card",
    // 48
    "Tower Card", "Coin Card", "Beast Card", "Star Card", "Well Card", "Sun Card", "Dice Card", "Thorn Card", "Lunge",
    "Dribble", "Chaff", "Maul", "Nudge", "Pelt", "Rake", "Slap",
    // 64
    "Smite", "Moth Light", "Grit", "Swat", "Auger", "Red Comet", "Exhaust", "Hot Breath", "Flood Tide", "Ebb Tide",
    "Water Jet", "Thrash", "Cinders", "Tussle", "Bonk", "Twinge",
    // 80
    "Whack", "Fountain", "Geyser", "Wrench", "Yank", "Bash", "Chop", "Stone Stare", "Drizzle", "Downpour", "Dig",
    "Elbow", "Flick", "Gouge", "Hurtle", "Potsherds",
    // 96
    "Blue Breath", "Long Breath", "Toadstool", "Jostle", "Knuckle", "Great Dome", "Larrup", "Whirligig", "Mangle",
    "Twin Rockets", "Eight Domes", "Rocket", "Sawdust", "Ember Comet", "Frost Comet", "Pink Powder",
    // 112
    "Sand Ribbon", "Pummel", "Glitter", "Ram", "Scuff", "Field Blast", "Sock", "Stomp", "Three Cuts", "Tackle",
    "Thwack", "Trounce", "Whomp", "Strafe", "Search Beams", "Flying Shield",
    // 128
    "Two Shields", "Flying Fist", "Two Fists", "Ash Breath", "Blue Tune", "Ground Spike", "Rock Burst", "Rock Spout",
    "Sky Bolt", "Green Tune", "Forge Breath", "Kiln Breath", "Fan of Beams", "Great Comet", "Long Ray", nullptr,
    // 144
    "Bright Guest", "Spray", "Cast Stone", nullptr, "Tinsel", nullptr, nullptr, nullptr, "Orb Shower", "Flat Beam",
    "Upheaval", "Big Shot", "Pale Beam", "Trapdoor"};

// These are made for a whole side.
constexpr int AT_ALL[] = {18, 23, 65, 71, 72, 73, 96, 97, 98, 106, 117, 125, 131, 132, 137, 138, 139, 140, 152, 154};

}  // namespace

Creature mummer(int number) {
    constexpr const char* PARTS[MUMMER_COUNT] = {"Herald", "Knight", "Doctor", "Gamester", "Dragon",
                                                 "Giant",  "Gunner", "Fool",   "Piper",    "King"};
    Enemy it = {.id = FIRST_MUMMER + number, .name = std::string("Mummer ") + PARTS[number], .level = 5, .hp = 2000};
    it.dexterity = 120;
    it.exp = it.ap = it.money = 5;

    int first = number * PROGRAMS_OF_A_MUMMER, end = std::min<int>(first + PROGRAMS_OF_A_MUMMER, std::size(NAMES));
    for (int program = first; program < end; program++) {
        int targets = std::ranges::count(AT_ALL, program) ? ALL_FOES : FOE;
        if (NAMES[program]) add_show(it, NAMES[program], deed(targets, TWENTY_TIMES, 1), program);
    }
    it.mind = {{AI_TURN, uses_all_in_turn(it)}};
    return {it, NONE, number % int(std::size(CHARACTER_NAMES)), 70.0f + 25 * number};
}

}  // namespace sample
