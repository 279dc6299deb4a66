// What an installation is, whatever its game: settings, and the files that the start opens.
#include "sample/content/content.h"

namespace sample {
namespace {

constexpr const char* REQUIRED_ARCHIVES[] = {
    "data/menu/menu_us.lgp",     "data/battle/battle.lgp",   "data/battle/magic.lgp", "data/cd/moviecam.lgp",
    "data/cd/cr_us.lgp",         "data/midi/midi.lgp",       "data/field/char.lgp",   "data/field/flevel.lgp",
    "data/minigame/zandrel.lgp", "data/minigame/condor.lgp", "data/wm/world_us.lgp",
};

constexpr const char* SETTINGS_AFTER_PATHS = R"(FullInstall = 1
Sound = "ON"
Midi = "ON"
# The log is written when a setting KVT_DEBUG has the same text.
DebugWord = "QUILTRAVENDUSKY"

[Software\Orrindale\Velmora\1.00\Graphics]
DD_GUID = hex 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00
# 0 software, 1 Direct3D, 2 OpenGL, 3 the library named by DriverPath
Driver = 1
# 0 320x240, 1 320x240 in the middle of 640x480, 2 640x480
Mode = 2
# the sum of 1 pictures in main memory, 2 textures cached with their colours, 16 (with 2) sprites half a texel off
Options = 0

[Software\Orrindale\Velmora\1.00\Sound]
Sound_GUID = hex 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00
Options = 0
SFXVolume = 100

[Software\Orrindale\Velmora\1.00\Midi]
MIDI_DeviceID = 0
MIDI_data = "GENERAL_MIDI"
Options = 0
MusicVolume = 100

[Window]
# "window", "fullscreen" or "none"
Display = "window"
)";

std::string path_setting(const std::string& name, const std::filesystem::path& folder) {
    return name + " = \"" + (folder / "").string() + "\"\n";
}

}  // namespace

void add_required_files(Game& game) {
    for (const char* archive : REQUIRED_ARCHIVES) game.archives.try_emplace(archive);
}

std::string settings_for(const std::filesystem::path& folder) {
    return "[Software\\Orrindale\\Velmora]\n" + path_setting("AppPath", folder) +
           path_setting("DataPath", folder / "data") + path_setting("MoviePath", folder / "data/movies") +
           SETTINGS_AFTER_PATHS;
}

}  // namespace sample
