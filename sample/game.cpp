#include "sample/game.h"

#include <fstream>
#include <set>

#include "sample/content/content.h"
#include "sample/jobs.h"

namespace sample {
namespace {

namespace fs = std::filesystem;

// The format holds names of 20 characters, but the game never finds the longer ones.
constexpr size_t LONGEST_FINDABLE_NAME = 15;

void check_member_names(const std::string& archive, const std::vector<ArchiveMember>& members) {
    std::set<std::string> seen;
    for (const ArchiveMember& member : members) {
        const std::string what = member.path + " in " + archive;
        if (fs::path(member.path).filename().string().size() > LONGEST_FINDABLE_NAME)
            throw std::invalid_argument("the game can't find " + what + ": a name has at most 15 characters");
        std::string key = member.path;
        for (char& letter : key) letter = char(std::tolower(uint8_t(letter)));
        if (!seen.insert(key).second) throw std::invalid_argument(what + " is given twice");
    }
}

void take_over(auto& files, auto& more) {
    files.merge(more);
    if (!more.empty()) throw std::invalid_argument(more.begin()->first + " is given twice");
}

void write_bytes(const fs::path& path, const Bytes& bytes) {
    fs::create_directories(path.parent_path());
    // Written under another name: a game that runs keeps the old file, and half a file never counts as a whole one.
    const fs::path draft = path.string() + ".new";
    std::ofstream file(draft, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    file.close();
    if (!file) {
        fs::remove(draft);
        throw std::runtime_error("can't write " + path.string());
    }
    fs::rename(draft, path);
}

// A machine that dies soon after the first start leaves empty files.
void write_if_missing(const fs::path& path, const Bytes& bytes) {
    if (!fs::exists(path) || fs::is_empty(path)) write_bytes(path, bytes);
}

// A memory stick may know no links.
void write_link(const fs::path& path, const fs::path& target, const Bytes& otherwise) {
    fs::create_directories(path.parent_path());
    fs::remove(path);
    std::error_code error;
    fs::create_symlink(target.lexically_relative(path.parent_path()), path, error);
    if (error) write_bytes(path, otherwise);
}

}  // namespace

void add_member(Game& game, const std::string& archive, const std::string& name, Bytes bytes) {
    game.archives[archive].push_back({name, std::move(bytes)});
}

void add_members(Game& game, const std::string& archive, std::vector<ArchiveMember> members) {
    std::ranges::move(members, std::back_inserter(game.archives[archive]));
}

void add_pieces(Game& game, size_t count, const std::function<void(Game&, size_t)>& piece) {
    std::vector<Game> shares(count);
    in_parallel(count, [&](size_t number) { piece(shares[number], number); });
    for (Game& share : shares) {
        take_over(game.files, share.files);
        take_over(game.links, share.links);
        take_over(game.player_files, share.player_files);
        for (auto& [archive, members] : share.archives) add_members(game, archive, std::move(members));
    }
}

void add_pieces(Game& game, const std::vector<Piece>& pieces) {
    add_pieces(game, pieces.size(), [&](Game& share, size_t number) { pieces[number](share); });
}

fs::path write_game(const Game& game, const fs::path& folder) {
    for (const auto& [archive, members] : game.archives) check_member_names(archive, members);
    fs::create_directories(folder);
    fs::path root = fs::canonical(folder);
    for (const auto& [name, bytes] : game.files) write_bytes(root / name, bytes);
    for (const auto& [name, members] : game.archives) write_bytes(root / name, encode_lgp(members));
    for (const auto& [name, target] : game.links) write_link(root / name, root / target, game.files.at(target));
    for (const auto& [name, bytes] : game.player_files) write_if_missing(root / name, bytes);

    fs::path settings = root / "settings.ini";
    write_if_missing(settings, bytes_of(settings_for(root)));
    return settings;
}

}  // namespace sample
