// Stretches of the road through the menus, for any test that needs a game under way or a screen open.
#pragma once

#include <string>

#include "menu/main_screen.h"
#include "menu/save_screens.h"
#include "state/request.h"
#include "tests/road/road.h"

// From the start of the program
Road& to_start_choice(Road& road);  // the title has faded in
Road& begin_new_game(Road& road);
Road& continue_game(Road& road, int slot);  // of the first file; the sample's slot 1 has a party of three

// From the field
Road& raise_request(Road& road, ModeRequest request, int argument = 0);  // as a script would
Road& open_main_menu(Road& road);

// In the main menu
Road& choose_command(Road& road, MenuCommand command);
Road& until_screen_open(Road& road);
Road& until_main_screen(Road& road);
Road& until_menu_ended(Road& road);
Road& until_back_in_field(Road& road);  // includes the one above

Road& until_stage(Road& road, SaveStage stage);  // of the save or load screen, and ready for buttons

// The effects played since the last of these two steps. Start with forget_sounds.
Road& expect_sounds(Road& road, std::vector<int> effects, std::source_location = std::source_location::current());
Road& forget_sounds(Road& road);

// For tests that run in both layouts: "name-hi" or "name-lo".
std::string picture_name(const std::string& name, GraphicsMode mode);
