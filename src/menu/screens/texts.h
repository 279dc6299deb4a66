// The screens' own words. Most have little room: look at the pictures of the tests after a change.
#pragma once

#include <string_view>

namespace words {

using Label = std::string_view;

// ---- Shared

constexpr Label YES_NO[] = {"Yes", "No"};
constexpr Label STATS[] = {"Might", "Stamina", "Wit", "Will", "Speed", "Luck", "Max HP", "Max MP"};
constexpr Label VALUES[] = {"Attack", "Accuracy", "Defence", "Dodge", "Magic", "Mag. def.", "Mag. dodge"};
constexpr Label GEAR_VALUES[] = {"Weapon", "Accuracy", "Armour", "Lightness", "Magic", "Ward", "Mag. dodge"};  // alone
constexpr Label ELEMENTS[] = {"Fire", "Frost", "Lightning", "Earth", "Venom", "Weight", "Water", "Wind", "Sunlight"};
constexpr Label EQUIPMENT[] = {"Wpn", "Arm", "Acc"};
constexpr Label GROWTHS[] = {"None", "Normal", "Double", "Triple", "Normal"};  // the last for any other byte
constexpr Label LIMIT_LEVEL = "Limit Lv";

// ---- Items

constexpr Label ITEM_COMMANDS[] = {"Use", "Sort", "Key"};
constexpr Label ITEM_ORDERS[] = {"By hand", "Field", "Battle", "Throwing", "Kind", "Ledger", "Most", "Fewest"};

struct ManualAnswers {
    Label learned, not_ready, not_mine;
};
constexpr ManualAnswers MANUAL_ANSWERS[] = {
    {"So that is how it's done.", "This can't help me now.", "This wasn't written for me."},
    {"Ha! Simple, once you know.", "Too many long words, as yet.", "No pictures? Not for me."},
    {"I see it now. Stand back.", "I am not steady enough yet.", "That is somebody else's."},
    {"A fine last chapter.", "One doesn't skip to the end.", "Not my kind of reading."},
    {"Easy! Watch this!", "I'll get to it. Later.", "Boring. Whose is it?"},
    {"It rings true.", "The time has not come.", "It does not speak to me."},
    {"", "", "I never held with books."},
    {"I was afraid it would say that.", "I dare not, not yet.", "This is not about me."},
    {"Now it's all lit up.", "It is still dark to me.", "I can't make this out."},
};
constexpr int READS_NO_MANUALS = 6;

// ---- Magic

constexpr Label MAGIC_COMMANDS[] = {"Magic", "Summon", "Skill"};
constexpr Label SUPPORTS[] = {"Wide", "Hail", "MP drain", "HP drain", "Spare", "Pilfer", "Blow", "Power"};
constexpr Label SUPPORT_CAPTION = "Added by orbs", NO_SUPPORT = "Nothing", TOO_LITTLE_MP = "Not enough MP.";

// ---- Orbs

constexpr Label ORB_COMMANDS[] = {"Check", "Order"};
constexpr Label ORB_ARRANGEMENTS[] = {"Sort", "Swap", "Clear", "Discard"};
constexpr Label ORB_DISCARD_QUESTION = "Throw this orb away?", ORBS_LOCKED = "These orbs stay where they are.";
constexpr Label ORB_AP = "AP", ORB_NEXT_LEVEL = "Next level", ORB_MASTERED = "Mastered";
constexpr Label ORB_GIVES = "Gives", ORB_CHANGES = "Changes";

// What orbs 0-16 give, by id.
constexpr Label ORB_GIFTS[] = {"Max HP",        "Max MP",       "Speed",     "Wit",       "Luck",         "Experience",
                               "More coins",    "Fewer foes",   "More foes", "Rare foes", "First strike", "Long reach",
                               "All goes wide", "Counter blow", "Sweep",     "Twice",     "Cover"};

// ---- Status

constexpr Label STATUS_PAGES[] = {"Elements", "Statuses"};
constexpr Label ELEMENT_ROWS[] = {"Deals", "Half", "Stops", "Soaks"}, STATUS_ROWS[] = {"Deals", "Stops"};

// ---- Limits

constexpr Label LIMIT_COMMANDS[] = {"Set", "Check"};
constexpr Label LIMIT_LEVELS[] = {"Level 1", "Level 2", "Level 3", "Level 4"};
constexpr Label LIMIT_SET_HELP = "Choose the level to fight at.", LIMIT_CHECK_HELP = "Choose the level to read about.";
constexpr Label LIMIT_QUESTION[] = {"Setting a level empties", "the limit gauge.", "Set this one?"};
constexpr Label LIMIT_IS_SET = "The limit level has been set.";

// ---- Configuration

constexpr Label CONFIG_ROWS[] = {"Window colour", "Sound",        "Controls",    "Battle cursor", "Battle time",
                                 "Battle speed",  "Battle texts", "Field texts", "Camera",        "Spell order"};
constexpr Label CONTROL_MODES[] = {"Normal", "Custom"}, CURSOR_MODES[] = {"Top", "Last used"};
constexpr Label TIME_MODES[] = {"Runs", "Waits at times", "Waits"}, CAMERA_MODES[] = {"Moving", "Fixed"};
constexpr Label SPELL_GROUPS[] = {"Heal", "Harm", "Meddle"};
constexpr Label VOLUMES = "Volumes", NO_VOLUME = "Not available", FAST = "Fast", SLOW = "Slow";
constexpr Label KEY_DEVICES[] = {"Keyboard", "Joystick"};
constexpr Label KEY_BUTTONS[] = {"Confirm", "Cancel", "Menu",  "Switch", "Page up", "Page down", "Camera",
                                 "Target",  "Assist", "Pause", "Up",     "Down",    "Left",      "Right"};
constexpr Label KEY_PROMPTS[] = {"Choose what to change.", "Cancel keeps these and goes back."};
constexpr Label KEY_WAITING[] = {"Press the new key.", "Press the new button, or Escape."};

// ---- Formation

constexpr Label FORMATION_TITLE = "Party", FORMATION_HELP = "Cancel when all is as it should be.";
constexpr Label FORMATION_COUNTS[] = {"Nobody can go.", "One goes. Swap friends for gaps.",
                                      "Two go. Swap a friend for a gap.", "Three go. Pick a place, then a friend."};
constexpr Label FORMATION_SPLITS[] = {"The company splits into three.", "The company splits into two."};

// ---- Names

constexpr Label NAME_COMMANDS[] = {"Space", "Delete", "Done", "Default"};

// ---- Shops

constexpr Label SHOP_NAMES[] = {"General Store", "Outfitter", "Odds and Ends", "Herbalist"};
constexpr Label SHOP_COMMANDS[] = {"Buy", "Sell", "Go"}, SHOP_SELL_KINDS[] = {"Items", "Orbs"};
constexpr Label SHOP_WELCOME = "Come in, have a look.", SHOP_WHAT_TO_BUY = "Up to 99 of each, 200 orbs in all.";
constexpr Label SHOP_HOW_MANY_TO_BUY = "How many would you like?",
                SHOP_WHAT_TO_SELL = "Sell what? An orb goes at once.";
constexpr Label SHOP_HOW_MANY_TO_SELL = "How many can you spare?";
constexpr Label SHOP_MONEY = "Coin", SHOP_HELD = "Carried", SHOP_WORN = "Worn", SHOP_QUANTITY = "Count";
constexpr Label SHOP_TOTAL = "Total", SHOP_AFTER = "Money after", SHOP_PRICE = "Price", SHOP_MASTERED = "If mastered";
constexpr Label SHOP_COMPARED[] = {"At", "Df"};

}  // namespace words
