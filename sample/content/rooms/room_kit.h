// What the sample's rooms have in common: their people, and the turns of phrase of their scripts.
#pragma once

#include "sample/content/rooms/rooms.h"
#include "sample/formats/field_script.h"
#include "sample/formats/text.h"

namespace sample {

// Lit by the rooms' sun and sky.
FieldPerson room_person(const std::string& name, const std::string& hierarchy);

// Every room begins with these entities and, the director aside, with their models.
enum { ENTITY_DIRECTOR, ENTITY_LEADER, ENTITY_FRIEND };
void add_party_entities(ScriptBlock& block, FieldMap& map, const std::string& place_name);

// All that the rooms and the booths remember in the saved game; the next free byte is 0x4F. 0x30 is the tallyman's, and
// what the game itself reads or writes is named where it is used.
constexpr Operand HAS_BEEN_HERE = saved(2, 0x20), GIFTS = saved(2, 0x21), MARKS_SWITCHED_ON = saved(2, 0x23);
constexpr Operand HAMPER_GIVEN = saved(2, 0x31), HOLLIS_NAMED = saved(2, 0x32), OTHERS_CALLED = saved(2, 0x33);
constexpr Operand CAME_FROM_ISLAND = saved(2, 0x34);  // into Hushwood: the island's script sets it
constexpr Operand HAS_COMPANY = saved(2, 0x38), HAS_ORBS = saved(2, 0x39);
constexpr Operand OWN_PARTY[] = {saved(2, 0x3A), saved(2, 0x3B), saved(2, 0x3C)};  // while there is company
constexpr Operand ONLOOKERS[] = {saved(2, 0x3D), saved(2, 0x3E), saved(2, 0x3F)};  // while Maren is alone with Nessa
constexpr Operand GAME_PLAYED = saved(2, 0x40);  // the mini-game that the player has gone into; 0 for none
constexpr Operand RIDE_WON = saved(2, 0x41);
constexpr Operand OWN_MONEY_LOW = wide(saved(2, 0x48)), OWN_MONEY_HIGH = wide(saved(2, 0x4A));
constexpr Operand STAR_TAKEN = saved(2, 0x4C), HAS_WIDE = saved(2, 0x4D), KING_FELLED = saved(2, 0x4E);

constexpr int CALL_LEVEL = 5;
constexpr int TALKING_DISTANCE = 75;
constexpr int SOUND_FANFARE = 384, SOUND_COINS = 451;

// A window at the bottom of the screen that fits the lines of the text's first page. Throws for too wide a line.
Script say(ScriptBlock& block, const std::string& words);

// Asks, and runs the script of the chosen answer. Throws when all that doesn't fit one page of a window.
struct Answer {
    std::string words;
    Script script = {};
};
Script choose(ScriptBlock& block, const std::string& question, const std::vector<Answer>& answers);

// For right after orbs were given: the giver says so when there was no room for all.
Script orbs_left_over(ScriptBlock& block, const std::string& speaker);

// A talk script: the player stands still and can't open the menu until `body` is over.
Script conversation(const Script& body);

// A fight after a talk. The talk's window is kept out of the picture that the swirl takes, and what is said afterwards
// waits until there is a room to see.
Script fight_after_talk(int battle);

// What the player calls one of the party.
std::string name_of(int character);

// The speaker's name in colour, and a new line.
std::string speaker(const std::string& name);
std::string highlight(const std::string& words);

}  // namespace sample
