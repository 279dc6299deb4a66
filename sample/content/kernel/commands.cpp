// The battle's commands.
#include "sample/content/battle/battlefield.h"
#include "sample/content/kernel/deeds.h"
#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {
using namespace deeds;

// What choosing the command opens.
enum MenuType {
    AT_TARGET,
    SPELL_LIST,
    SUMMON_LIST,
    ITEM_LIST,
    SKILL_LIST,
    THROW_LIST,
    LIMIT_LIST,
    AT_TARGET_IN_REACH,
    TWO_SPELLS,
    TWO_SUMMONS,
    TWO_ITEMS,
    COIN_COUNT,
};

// The targets are left to the weapon, or to what is chosen from the list.
constexpr int AS_USED = 0xFF;

constexpr struct {
    int id;
    const char *name, *description;
    MenuType menu;
    int targets;
    int camera = NEVER;
} COMMAND_LIST[] = {
    {1, "Attack", "Strike with the weapon", AT_TARGET_IN_REACH, AS_USED},
    {2, "Magic", "Cast a spell", SPELL_LIST, AS_USED},
    {3, "Summon", "Call for help", SUMMON_LIST, AS_USED},
    {4, "Item", "Use something from the pack", ITEM_LIST, AS_USED},
    {5, "Pilfer", "Take what a foe carries", AT_TARGET_IN_REACH, AS_USED, CAMERA_BLOW},
    {6, "Study", "Find out a foe's weak points", AT_TARGET, FOE},
    {7, "Strew", "Pelt all foes with coins", COIN_COUNT, ALL_FOES, CAMERA_ITEM},
    {8, "Hurl", "Throw a spare weapon", THROW_LIST, FOE, CAMERA_ITEM},
    {9, "Pare", "A light cut; what it fells is yours", AT_TARGET_IN_REACH, AS_USED},
    {10, "Risk", "A great blow, or none at all", AT_TARGET_IN_REACH, AS_USED},
    {11, "Coax", "Talk a foe into taking orders", AT_TARGET, FOE | ONLY},
    {12, "Echo", "Do what was done last", AT_TARGET, SELF},
    {13, "Skill", "Use what a foe has taught", SKILL_LIST, AS_USED},
    {14, "Wide", "", AT_TARGET, SELF},  // these two are only labels in the lists of spells
    {15, "Hail", "", AT_TARGET, SELF},
    {17, "Filch", "Strike, and take what it carries", AT_TARGET_IN_REACH, AS_USED},
    {18, "Shift", "Step forward or back", AT_TARGET, SELF},
    {19, "Guard", "Halves the harm of blows", AT_TARGET, SELF},
    {20, "Limit", "Give it everything", LIMIT_LIST, AS_USED},
    {21, "Duet", "Cast two spells", TWO_SPELLS, AS_USED},
    {22, "Chorus", "Call two helpers", TWO_SUMMONS, AS_USED},
    {23, "Delve", "Use two things from the pack", TWO_ITEMS, AS_USED},
    {24, "Sweep", "Strike all foes", AT_TARGET, ALL_FOES},
    {25, "Twice", "Strike two times", AT_TARGET_IN_REACH, AS_USED},
    {26, "Reap", "Fell all foes that it hits", AT_TARGET, ALL_FOES},
    {27, "Flurry", "Four blows, wherever they fall", AT_TARGET, ALL_FOES | AT_RANDOM, CAMERA_WHOLE_FIELD},
};

}  // namespace

void add_commands(Kernel& kernel) {
    for (const auto& command : COMMAND_LIST) {
        describe(kernel, COMMANDS, command.id, command.name, command.description);
        kernel.commands[command.id] = {command.menu, command.targets, command.camera};
    }
}

}  // namespace sample
