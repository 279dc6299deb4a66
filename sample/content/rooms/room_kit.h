// What the sample's rooms have in common: their people, and the turns of phrase of their scripts.
#pragma once

#include "sample/content/rooms/rooms.h"
#include "sample/formats/field_script.h"

namespace sample {

// Lit by the rooms' sun and sky.
FieldPerson room_person(const std::string& name, const std::string& hierarchy);

// Every room begins with these entities and, the director aside, with their models.
enum { ENTITY_DIRECTOR, ENTITY_LEADER, ENTITY_FRIEND };
void add_party_entities(ScriptBlock& block, FieldMap& map, const std::string& place_name);

constexpr int CALL_LEVEL = 5;
constexpr int SOUND_FANFARE = 384, SOUND_COINS = 451;
constexpr const char* NEXT_PAGE = "{E8}";

// A window at the bottom of the screen that fits the lines of the text's first page.
Script say(ScriptBlock& block, const std::string& words);

// Asks, and runs the script of the chosen answer. Throws when all that doesn't fit one page of a window.
struct Answer {
    std::string words;
    Script script = {};
};
Script choose(ScriptBlock& block, const std::string& question, const std::vector<Answer>& answers);

// A talk script: the player stands still and can't open the menu until `body` is over.
Script conversation(const Script& body);

// The speaker's name in colour, and a new line.
std::string speaker(const std::string& name);
std::string highlight(const std::string& words);

}  // namespace sample
