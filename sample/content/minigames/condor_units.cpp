// The units' figures of merit, who hurts whom, and the seven stages.
#include <algorithm>

#include "sample/content/minigames/condor_pass.h"

namespace sample::pass {
namespace {

// Builds the complete set of rules that the battle runs on. Constant tables give the figures and
// the pairs of rivals, and small functions add what follows a pattern: animations by kind of unit,
// damage percentages from the pairs, and the waves of each stage from its number. One function
// gathers it all, copying a unit's figures first and then choosing its animations by the kind
// found in them. Paths come from the shared waypoints, so enemies start where the painted ways do.
enum Kind { FIGHTS = 1, SHOOTS, ROLLS, LOBS, HEALS, LAYS_BOMBS, MARCHES };
enum Animation { STAND, WALK, STRIKE, HIT, RELOAD = 5, WORK, STRIKE_EFFECT };
enum TargetMode { HURRIES_ON, NEAREST, MOST_DAMAGED, FAVOURED };

// The game knows these pairs too: its ring shows them.
constexpr Description DESCRIPTIONS[] = {
    {GUARD, "Guard", "Cheap, and\nholds his own\nagainst all."},
    {PIKEMAN, "Pikeman", "", TUSKER, BRUTE},
    {MAULER, "Mauler", "", BRUTE, RAIDER},
    {ARCHER, "Archer", "", RAIDER, TUSKER},
    {CHUTE, "Chute", "Rolls a stone\ndown the path.\nCan't move."},
    {ROCKSLIDE, "Rockslide", "Rolls three\nstones, far.\nCan't move."},
    {SLING, "Sling", "Lobs a rock\nat one spot.\nCan't move."},
    {FIREPOT, "Firepot", "Lobs fire over\na wide patch.\nCan't move."},
    {HERBALIST, "Herbalist", "Send her to\na friend, and\nshe heals him."},
    {SAPPER, "Sapper", "Lays a bomb.\nThen take him\naway from it."},
    {CHIEF, "Chief"},
    {RAIDER, "Raider"},
    {TUSKER, "Tusker"},
    {BRUTE, "Brute"},
};

// The figures are filled in by position, so their order must follow the fields of PassUnitType.
// Values left off at the end of a row keep their defaults.
struct Row {
    Type type;
    PassUnitType figures;
};
constexpr int WIDE = 20, DEEP = 18;  // an arrow flies 16 above the ground, so a body must be deeper than that

// clang-format off
const Row ROWS[] = {
    //          price  hp attack kind    range sight period     reloads
    {GUARD,     {400, 120, 22, FIGHTS,      1, 4,  8, WIDE, DEEP}},
    {PIKEMAN,   {520, 140, 24, FIGHTS,      1, 4,  8, WIDE, DEEP}},
    {MAULER,    {520, 140, 24, FIGHTS,      1, 4, 10, WIDE, DEEP}},
    {ARCHER,    {560,  80, 12, SHOOTS,      5, 4,  8, WIDE, DEEP, 28, 2}},
    {CHUTE,     {480, 100, 20, ROLLS,       6, 2,  8, WIDE, DEEP, 20, 6}},
    {ROCKSLIDE, {760, 120, 22, ROLLS,       8, 2,  8, WIDE, DEEP, 24, 6}},
    {SLING,     {540,  90, 44, LOBS,        7, 2,  8, WIDE, DEEP, 14, 4}},
    {FIREPOT,   {800, 100, 36, LOBS,        8, 2,  8, WIDE, DEEP, 14, 4}},
    {HERBALIST, {440,  70,  8, HEALS,       1, 2,  6, WIDE, DEEP, 14}},
    {SAPPER,    {460,  50, 60, LAYS_BOMBS,  1, 4,  6, WIDE, DEEP}},
    {CHIEF,     {  0, 250, 42, MARCHES,     0, 3, 14, 24,   20}},
    {RAIDER,    {  0,  80, 18, MARCHES,     0, 3, 10, WIDE, DEEP}},
    {TUSKER,    {  0, 110, 20, MARCHES,     0, 2, 12, WIDE, DEEP}},
    {BRUTE,     {  0, 100, 22, MARCHES,     0, 3, 12, WIDE, DEEP}},
};
// clang-format on

// A strike's effect stays on its first frame during a duel's reply, so that one shows nothing.
std::map<int, PassAnimation> person_animations() {
    PassAnimation walk = {.loops = true};
    // The frames from FIRST_STRIDE up to the one before WINDING_UP are the strides: 2 to 7, six
    // frames of 6 each, 36 for a full cycle.
    for (int frame = FIRST_STRIDE; frame < WINDING_UP; frame++) walk.frames.push_back({frame, 6});
    return {{STAND, {{{STANDING, 30}, {BREATHING, 30}}, true}},
            {WALK, walk},
            {STRIKE, {{{STANDING, 2}, {WINDING_UP, 13}, {STRIKING, 11}}}},
            {HIT, {{{REELING, 14}, {STANDING, 0}}}},
            {STRIKE_EFFECT, {{{NOTHING, 17}, {SPARK, 9}}}}};
}

// There is no WALK here, as these units can't move. RELOAD begins with the frame on which STRIKE
// ends, so the engine doesn't jump between the two.
std::map<int, PassAnimation> engine_animations() {
    return {{STAND, {{{LOADED, 60}}, true}},
            {STRIKE, {{{LOADED, 8}, {LETTING_GO, 5}, {LET_GO, 0}}}},
            {HIT, {{{SHAKEN, 12}, {EMPTY, 0}}}},
            {RELOAD, {{{LET_GO, 20}, {EMPTY, 0}}}}};
}

void add_damage(PassRules& rules) {
    for (auto& row : rules.damage_percents) row.fill(100);
    for (const Description& unit : DESCRIPTIONS) {
        if (!unit.beats) continue;
        // The first index deals the blow and the second takes it. From the pikeman's entry, he
        // deals 200 to a tusker and gets 50 back, while a brute deals him 200 and gets 50. Pairs
        // that aren't named, such as pikeman and raider, stay at 100.
        rules.damage_percents[unit.type][unit.beats] = rules.damage_percents[unit.fears][unit.type] = 200;
        rules.damage_percents[unit.type][unit.fears] = rules.damage_percents[unit.beats][unit.type] = 50;
    }
}

// Each way has its usual kind of enemy, and the later stages mix them more. Every fourth looks neither left nor right.
std::vector<PassWave> waves(int stage) {
    constexpr Type USUAL[WAYS] = {BRUTE, TUSKER, RAIDER};
    constexpr TargetMode MODES[WAYS] = {MOST_DAMAGED, NEAREST, FAVOURED};
    std::vector<PassWave> list;
    int time = 0;
    // The number is raised before the time is, so the pause depends on the enemy to come: 3 within
    // a group of three, and 14 less the stage before a new group. Stage 0 gives 0, 3, 6, 20, 23,
    // 26, 40, 43, 46. The count is a multiple of three, so the Chief follows after a long pause,
    // at 60.
    for (int number = 0; number < 9 + 6 * stage; number++, time += number % WAYS ? 3 : 14 - stage) {
        const Way way = Way(number % WAYS);
        // The first three groups keep to their usual ways. From then on the group's number shifts
        // the kind: group 3 shifts by a full round and looks usual, while enemy 12, in group 4, is
        // a tusker on the middle way. Stage 0 ends before this starts.
        const int kind = (way + (number / WAYS >= 3 ? number / WAYS : 0)) % WAYS;
        list.push_back({USUAL[kind], waypoints(way)[0], way, time, number % 4 == 3 ? HURRIES_ON : MODES[kind]});
    }
    const Way chiefs_way = Way(stage % WAYS);
    list.push_back({CHIEF, waypoints(chiefs_way)[0], chiefs_way, time, NEAREST});
    return list;
}

}  // namespace

std::span<const Description> descriptions() { return DESCRIPTIONS; }
// The type must have a description. BOMB, PROJECTILE and the markers have none, and there is no
// check for them.
const char* name_of(Type type) { return std::ranges::find(DESCRIPTIONS, type, &Description::type)->name; }

PassRules rules() {
    PassRules rules = {.heal_amount = 20};
    for (const Row& row : ROWS) {
        PassUnitType& type = rules.types[row.type] = row.figures;
        type.animations = type.kind == ROLLS || type.kind == LOBS ? engine_animations() : person_animations();
    }
    // Added after the loop, which assigns each unit's whole set of animations and would wipe these
    // out. The herbalist's work repeats; the sapper's runs once.
    rules.types[HERBALIST].animations[WORK] = {{{STOOPING, 20}, {RAISING, 20}}, true};
    rules.types[SAPPER].animations[WORK] = {{{RAISING, 14}, {STOOPING, 20}}};
    rules.types[BOMB] = {.width = 24, .depth = 16, .animations = {{STAND, {{{0, 12}, {1, 12}}, true}}}};
    rules.types[0] = {.width = WIDE, .depth = DEEP};
    rules.types[PROJECTILE] = {.width = 12, .depth = 8};

    // Eleven routes that repeat the three ways in turn, so route 5 is the eastern one. The waves
    // use a way's own number as its route, which holds because the first three are in the order of
    // the enum.
    for (int route = 0; route <= 10; route++) rules.routes.push_back(waypoints(Way(route % WAYS)));
    for (int stage = 0; stage < std::ssize(rules.stages); stage++) rules.stages[stage] = waves(stage);
    add_damage(rules);
    return rules;
}

}  // namespace sample::pass
