// The list of all programs, and the actions that reach them. Each family has its part in its folder's list.cpp.
#pragma once

#include "effects/program.h"
#include "graphics/render_state.h"

// Kinds of the list's own, beside the commands.
constexpr int KIND_MAGIC_ON_SEVERAL = 0x100;  // goes before the spell's own row when the action has several results
constexpr int KIND_LIMIT_STAGE = 0x101;       // one strike of limit 21, started by the attacker's script

struct ActionIds {
    int kind;
    std::vector<int> ids;
};

// For the rows: {magic(27), item(53), enemy(30, 41, 45)}
namespace action_ids {
ActionIds magic(auto... ids) { return {COMMAND_MAGIC, {ids...}}; }
ActionIds magic_on_several(auto... ids) { return {KIND_MAGIC_ON_SEVERAL, {ids...}}; }
ActionIds summon(auto... ids) { return {COMMAND_SUMMON, {ids...}}; }
ActionIds item(auto... ids) { return {COMMAND_ITEM, {ids...}}; }
ActionIds skill(auto... ids) { return {COMMAND_SKILL, {ids...}}; }
ActionIds limit(auto... ids) { return {COMMAND_LIMIT, {ids...}}; }
ActionIds limit_stage(auto... stages) { return {KIND_LIMIT_STAGE, {stages...}}; }  // from 0
ActionIds enemy(auto... ids) { return {COMMAND_ENEMY_ATTACK, {ids...}}; }
ActionIds weapons(int first, int last);
inline ActionIds coins() { return {COMMAND_SCATTER, {0}}; }  // whatever the action's id
}  // namespace action_ids

// A battle model of the folder "LIMIT", which the program shows in row 3.
struct CreatureFile {
    const char* name = nullptr;
    BlendMode blend = BlendMode::Keep;
};

struct EffectProgram {
    const char* name;  // of its file, or of its variant; the gallery's tables and sheets go by it
    std::vector<ActionIds> actions;
    EffectStart* start;
    EffectFiles* files = nullptr;
    CreatureFile creature = {};
    void (*make_room)() = nullptr;  // before its files are loaded
};
using EffectPrograms = std::vector<EffectProgram>;

// The last is "plain_hit", which has all the ids that the others leave.
const EffectPrograms& eff_programs();

// Null for a kind or an id that shows nothing.
const EffectProgram* eff_program_find(int kind, int id, bool several_results = false);
