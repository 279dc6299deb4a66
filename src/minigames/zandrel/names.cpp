#include "minigames/zandrel/names.h"

namespace {

constexpr const char* NAMES[ZAN_NAME_COUNT] = {
    "Pippin", "Tansy",  "Bobbin", "Dandle", "Nutmeg", "Sorrel", "Wicket", "Puddle", "Thrum",
    "Marrow", "Fennel", "Jinks",  "Cobble", "Dimity", "Rascal", "Tuffet", "Quince", "Skiff",
    "Burdy",  "Mallow", "Noodle", "Gusto",  "Hobnob", "Trifle", "Dapple", "Yarrow", "Waffle",
    "Midge",  "Button", "Clover", "Fidget", "Pickle", "Romp",   "Sprig",  "Toddy",  "Vetch",
    "Whisk",  "Acorn",  "Bumble", "Caper",  "Doodle", "Frolic", "Gambol", "Humbug", "Lark"};

// They promise no item: what a prize is worth is the script's business.
constexpr const char* PRIZE_LABELS[] = {
    "Grand Cup",  "Gold Cup",   "Silver Cup", "Copper Cup", "Gold Plume", "Silver Plume", "Star Shield", "Moon Shield",
    "Oak Wreath", "Bay Wreath", "Ivy Wreath", "Gold Medal", "Tin Medal",  "Clay Medal",   "Red Sash",    "Blue Sash",
    "Green Sash", "White Sash", "Rosette",    "Cockade",    "Red Ribbon", "Blue Ribbon",  "Pink Ribbon", "Paper Hat"};

}  // namespace

GameText zan_name(int number) { return text_from_ascii(NAMES[number]); }
GameText zan_mirror_name() { return text_from_ascii("Shadow"); }
GameText zan_prize_label(int prize) { return text_from_ascii(PRIZE_LABELS[prize]); }
