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
    {21, "Choose what to take along"},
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
    // What follows an enemy's name
    {113, " (back row)"},
    {114, "HP {EC FF FF}/{EC FF FF}"},
    {127, "  "},
    // The first digit and the first letter
    {126, "0A"},
};

}  // namespace

void add_battle_texts(Kernel& kernel) {
    for (auto [id, text] : TEXTS) add_text(kernel, BATTLE_TEXTS, id, text);
}

}  // namespace sample
