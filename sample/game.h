// The sample game as a tree of files in memory. Each piece of content/ adds its share; pieces.cpp lists them.
#pragma once

#include <filesystem>
#include <functional>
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

// Any number of pieces may add to one archive.
void add_member(Game& game, const std::string& archive, const std::string& name, Bytes bytes);
void add_members(Game& game, const std::string& archive, std::vector<ArchiveMember> members);

// Makes the pieces on all cores, each into an empty Game, and adds those to `game` in the order of the list. So no
// piece sees another's work, and the bytes are the same every time. Throws for a file that two of them make.
using Piece = std::function<void(Game&)>;
void add_pieces(Game& game, const std::vector<Piece>& pieces);
// The same for piece(game, 0) to piece(game, count - 1).
void add_pieces(Game& game, size_t count, const std::function<void(Game&, size_t)>& piece);

Game make_game();

// Writes the files, and where it is missing a settings file that points at them; answers that file's path.
// Throws, before it writes anything, for an archive member that is there twice or whose name is too long to be found.
std::filesystem::path write_game(const Game& game, const std::filesystem::path& folder);

}  // namespace sample
