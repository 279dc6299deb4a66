#include "app/archives.h"

#include "engine/config.h"
#include "engine/log.h"
#include "platform/path.h"
#include "platform/settings.h"
#include "state/modes.h"

namespace {

bool fail(const std::string& sentence) {
    eng_report_failure(sentence);
    app_next_mode = MAIN_MODE_QUIT;
    return false;
}

}  // namespace

bool app_data_folder_found() {
    return path_is_folder(app_paths.data_path) ||
           fail("The game's data folder " + app_paths.data_path + " is missing. DataPath in " + settings_path() +
                " must say where it is.");
}

bool app_open_archive(const std::string& path, LgpSlot slot) {
    return lgp_open(path, slot) || fail("Failed to load: " + path);
}

bool app_open_menu_and_battle_archives() {
    const std::string& data = app_paths.data_path;
    return app_open_archive(data + "menu/menu_us.lgp", LGP_MENU) &&
           app_open_archive(data + "battle/battle.lgp", LGP_BATTLE) &&
           app_open_archive(data + "battle/magic.lgp", LGP_MAGIC);
}

bool app_open_field_archives() {
    const std::string& disc = app_paths.disc_data_path;
    return app_open_archive(disc + "field/char.lgp", LGP_FIELD_MODELS) &&
           app_open_archive(disc + "field/flevel.lgp", LGP_FIELD_MAPS) &&
           app_open_archive(app_minigame_dir() + "zandrel.lgp", LGP_ZANDREL) &&
           app_open_archive(app_minigame_dir() + "condor.lgp", LGP_CONDOR) &&
           app_open_archive(disc + "wm/world_us.lgp", LGP_WORLD) &&
           app_open_archive(app_paths.data_path + "cd/moviecam.lgp", LGP_MOVIE_CAMERAS);
}
