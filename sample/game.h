// The sample game as a tree of files in memory. Each file of content/ adds its part; game.cpp lists them.
#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "sample/formats/lgp.h"

namespace sample {

// Paths are relative to the game's folder: "data/kernel/kernel.bin", "data/menu/menu_us.lgp", "save/save00.vmr".
struct Game {
    std::map<std::string, Bytes> files;
    std::map<std::string, std::vector<ArchiveMember>> archives;
    std::map<std::string, std::string> links;   // a further name for one of `files`
    std::map<std::string, Bytes> player_files;  // written only where they are missing
};

Game make_game();

// Writes the files, and where it is missing a settings file that points at them; answers that file's path.
// Throws, before it writes anything, for an archive member whose name is too long for the game to find.
std::filesystem::path write_game(const Game& game, const std::filesystem::path& folder);

}  // namespace sample
