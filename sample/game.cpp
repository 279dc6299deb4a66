#include "sample/game.h"

#include <fstream>

#include "sample/content/content.h"
#include "sample/content/menu/menu_pictures.h"
#include "sample/content/opening/movies.h"
#include "sample/content/people/people.h"
#include "sample/content/rooms/room_pictures.h"
#include "sample/content/rooms/rooms.h"
#include "sample/content/sound/songs.h"

namespace sample {
namespace {

namespace fs = std::filesystem;

// The format holds names of 20 characters, but the game never finds the longer ones.
constexpr size_t LONGEST_FINDABLE_NAME = 15;

void check_member_names(const Game& game) {
    for (const auto& [archive, members] : game.archives) {
        for (const ArchiveMember& member : members) {
            if (fs::path(member.path).filename().string().size() <= LONGEST_FINDABLE_NAME) continue;
            throw std::invalid_argument("the game can't find " + member.path + " in " + archive +
                                        ": a name has at most 15 characters");
        }
    }
}

void write_bytes(const fs::path& path, const Bytes& bytes) {
    fs::create_directories(path.parent_path());
    if (fs::is_symlink(path)) fs::remove(path);  // an older sample's: writing through it would spoil its target
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    file.close();
    if (!file) throw std::runtime_error("can't write " + path.string());
}

void write_if_missing(const fs::path& path, const Bytes& bytes) {
    if (!fs::exists(path)) write_bytes(path, bytes);
}

void write_link(const fs::path& path, const fs::path& target) {
    fs::create_directories(path.parent_path());
    fs::remove(path);
    fs::create_symlink(target.lexically_relative(path.parent_path()), path);
}

}  // namespace

Game make_game() {
    Game game;
    add_required_files(game);
    add_kernel(game);
    add_player_files(game);
    add_sounds(game);
    add_songs(game);
    add_movies(game);
    add_splashes(game);
    add_credits(game);
    add_end_screen(game);
    add_people(game);
    add_rooms(game);
    add_hand_pictures(game);
    add_menu_sheets(game);
    add_battle_menu_pictures(game);
    add_portraits(game);
    add_load_picture(game);
    return game;
}

fs::path write_game(const Game& game, const fs::path& folder) {
    check_member_names(game);
    fs::create_directories(folder);
    fs::path root = fs::canonical(folder);
    for (const auto& [name, bytes] : game.files) write_bytes(root / name, bytes);
    for (const auto& [name, members] : game.archives) write_bytes(root / name, encode_lgp(members));
    for (const auto& [name, target] : game.links) write_link(root / name, root / target);
    for (const auto& [name, bytes] : game.player_files) write_if_missing(root / name, bytes);

    fs::path settings = root / "settings.ini";
    write_if_missing(settings, bytes_of(settings_for(root)));
    return settings;
}

}  // namespace sample
