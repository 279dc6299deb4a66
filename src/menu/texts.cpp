#include "menu/texts.h"

#include <string>

namespace {

constexpr auto text = text_from_ascii;

// Numbers count from 1 and take two places.
template <size_t COUNT>
std::array<GameText, COUNT> numbered(const std::string& stem) {
    std::array<GameText, COUNT> names;
    for (size_t number = 1; number <= COUNT; number++)
        names[number - 1] = text(stem + (number < 10 ? " " : "") + std::to_string(number));
    return names;
}

}  // namespace

const MenuTexts MENU_TEXTS = {
    // The command window has room for nine glyphs.
    .commands = {text("Items"), text("Magic"), text("Orbs"), text("Equip"), text("Status"), text("Order"),
                 text("Limits"), text("Config"), text("Party"), text("Save"), text("Quit")},
    .time = text("Time"),
    .money = text("Coin"),
    .next_level = text("Next level"),
    .limit_level = text("Limit Lv"),
    .tutorial_hint = text("Tutorial"),
    .placeholder_title = text("Vacant"),

    .quit_question = {text("Quit the game?"), text("Unsaved progress"), text("will be lost.")},
    .quit_yes = text("Yes"),
    .quit_no = text("No"),

    .new_game = text("New Game"),
    .continue_game = text("Continue"),
    .save_title = text("Save your game"),
    .save_caption = text("Save"),
    .load_title = text("Choose a game"),
    .load_caption = text("Load"),
    .file_names = numbered<10>("SAVE"),  // as wide as the hand's steps in the file grid
    .slot_names = numbered<15>("Slot "),
    .checking = text("Checking..."),
    .empty_slot = text("Empty"),
    .level = text("Level"),
    .save_question = text("Save in this slot?"),
    .replace_question = text("Save over this slot?"),
    .yes = text("Yes"),
    .no = text("No"),
    .saving = text("Saving..."),
    .loading = text("Loading..."),
    .saved = text("The game has been saved."),
    .write_failed = text("The game could not be saved."),
    .no_file = text("There is no such file."),
    .invalid_file = text("This file cannot be used."),
    .no_memory = text("There is not enough memory."),
    .damaged_data = text("This saved game is damaged."),

    .level_up = text("Level up"),
    .orb_grew = text("grew!"),
};
