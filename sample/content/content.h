// The pieces of the sample game, which pieces.cpp puts together.
#pragma once

#include "sample/game.h"

namespace sample {

// The archives that several pieces add to. The menu's is in menu/menu_pictures.h.
constexpr const char* BATTLE_ARCHIVE = "data/battle/battle.lgp";
constexpr const char* MAGIC_ARCHIVE = "data/battle/magic.lgp";
constexpr const char* FIELD_MAPS_ARCHIVE = "data/field/flevel.lgp";
constexpr const char* FIELD_MODELS_ARCHIVE = "data/field/char.lgp";

// What the program won't start without, empty until another piece fills it.
void add_required_files(Game& game);
void add_credits(Game& game);  // the opening and the ending
void add_end_screen(Game& game);
void add_kernel(Game& game);
void add_player_files(Game& game);
void add_splashes(Game& game);

// The text of a settings file for the game in that folder.
std::string settings_for(const std::filesystem::path& folder);

}  // namespace sample
