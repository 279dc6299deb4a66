// The menu's own texts. Those of items, orbs and the battle come with the kernel data.
#pragma once

#include <array>

#include "state/text.h"

constexpr int MENU_COMMANDS = 11;

struct MenuTexts {
    // Main menu
    std::array<GameText, MENU_COMMANDS> commands;
    GameText time, money, next_level, limit_level, tutorial_hint;
    GameText placeholder_title;

    // Quit dialog
    std::array<GameText, 3> quit_question;
    GameText quit_yes, quit_no;

    // Save and load screens
    GameText new_game, continue_game;
    GameText save_title, save_caption, load_title, load_caption;
    std::array<GameText, 10> file_names;
    std::array<GameText, 15> slot_names;
    GameText checking, empty_slot, level, save_question, replace_question, yes, no, saving, loading;
    GameText saved, write_failed, no_file, invalid_file, no_memory, damaged_data;

    // Rewards screen
    GameText level_up, orb_grew;
};

extern const MenuTexts MENU_TEXTS;
