// Opening the archives that the game can't do without. A failure is reported to the player and makes the next
// mode QUIT.
#pragma once

#include <string>

#include "engine/lgp.h"

bool app_data_folder_found();
bool app_open_archive(const std::string& path, LgpSlot slot);

// Those that stay open for the whole run.
bool app_open_menu_and_battle_archives();
bool app_open_field_archives();
