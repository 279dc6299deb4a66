// The pictures in the menu archive, for both screen sizes.
#pragma once

#include "sample/game.h"

namespace sample {

constexpr const char* MENU_ARCHIVE = "data/menu/menu_us.lgp";

void add_menu_sheets(Game& game);  // the fonts, and the sheet of frames, digits and icons
void add_battle_menu_pictures(Game& game);
void add_portraits(Game& game);
void add_load_picture(Game& game);

}  // namespace sample
