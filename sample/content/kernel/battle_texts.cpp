// The texts of the battle and its screens, which the program knows by their numbers.
#include "sample/content/kernel/kernel.h"

namespace sample {
namespace {

constexpr std::pair<int, const char*> TEXTS[] = {
    // The rewards screen
    {9, "EXP"},
    {16, "What the battle taught"},
    {19, "EXP"},
    {20, "AP"},
    {21, "Choose what to take along, up to 99 of a kind"},
    {22, "What the battle left behind"},
    {24, "WON"},
    {25, "MONEY"},
    {26, "TAKE ALL"},
    {27, "DONE"},
    {28, "TAKEN"},
    {29, "NO ITEMS"},
    {36, "LEARNED"},
    {37, "NEW ORB"},
    {43, "LV"},
    {44, "NEXT LEVEL"},
    // The menu's screens
    {10, "Type a name, then Escape and Enter"},
    {40, "Orb slots"},
    {41, "Growth"},
    {55, "Mix the colours of the windows"},
    {56, "How loud music and sounds are"},
    {57, "Normal: only keypad keys work, at once"},
    {58, "Where the hand starts in a turn"},
    {59, "Whether time runs while you choose"},
    {60, "How fast the gauges fill"},
    {61, "How long a battle's messages stay"},
    {62, "How fast people's words appear"},
    {63, "Whether the battle's view moves"},
    {64, "Which spells are listed first"},
    // The course of a battle
    {5, "All friends"},
    {6, "All foes"},
    {8, "The party has fallen"},
    {38, "{EA FF FF} has reached the limit!"},
    {50, "They never saw you coming!"},
    {51, "Ambushed from behind!"},
    {52, "You have them surrounded!"},
    {53, "Surrounded!"},
    {54, "There is no way out"},
    {81, "Luck is with {ED FF FF}!"},
    {122, "{ED FF FF} gets in first!"},
    // Thieving
    {47, "Made off with {EB FF FF}!"},
    {48, "Came away empty-handed"},
    {49, "There is nothing to take"},
    {82, "Got {EB FF FF} back"},
    {83, "It took {EB FF FF}!"},
    {84, "Got {EC FF FF} coins back"},
    {85, "It took {EC FF FF} coins!"},
    {86, "Whittled down to {EB FF FF}"},
    // What comes of a command
    {80, "That takes more than one"},
    {87, "{ED FF FF} can't copy that"},
    {88, "{ED FF FF} has nothing to echo"},
    {89, "It won't be coaxed"},
    {90, "{ED FF FF} {EF FF FF} does as it is told"},
    {91, "Not enough MP"},
    {92, "{ED FF FF} {EF FF FF} has run dry"},
    {115, "Learned {EE FF FF}!"},
    {119, "Out of reach"},
    {121, "Not again in this battle"},
    // Study
    {116, "{ED FF FF} {EF FF FF}  Level {EC FF FF}"},
    {117, "HP {EC FF FF}/{EC FF FF}  MP {EC FF FF}/{EC FF FF}"},
    {109, "Weak to {F0 FF FF}"},
    {118, "It gives nothing away"},
    // What follows an enemy's name
    {113, " (back row)"},
    {114, "HP {EC FF FF}/{EC FF FF}"},
    {127, "  "},
    // The first digit and the first letter
    {126, "0A"},
};

// From text 93 on, by the elements' bits.
constexpr int FIRST_ELEMENT = 93;
constexpr const char* ELEMENTS[] = {"fire",  "frost", "lightning", "earth",     "venom", "weight",
                                    "water", "wind",  "sunlight",  "healing",   "cuts",  "knocks",
                                    "stabs", "shots", "noise",     "the unseen"};

}  // namespace

void add_battle_texts(Kernel& kernel) {
    for (auto [id, text] : TEXTS) add_text(kernel, BATTLE_TEXTS, id, text);
    for (int bit = 0; bit < std::ssize(ELEMENTS); bit++)
        add_text(kernel, BATTLE_TEXTS, FIRST_ELEMENT + bit, ELEMENTS[bit]);
}

}  // namespace sample
