#include "sample/formats/lgp.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <map>
#include <stdexcept>

namespace sample {
namespace {

constexpr size_t NAME_WIDTH = 20;
constexpr size_t FOLDER_WIDTH = 128;
constexpr size_t GRID_SIDE = 30;

struct File {
    std::string folder;
    std::string name;
    Bytes data;
};

struct Cell {
    size_t first = 0;
    size_t count = 0;
};

// All files of one name, by cell and lower-case name: the order of the table of contents.
using Namesakes = std::map<std::pair<size_t, std::string>, std::vector<File>>;

size_t number_of(char character, const std::string& name) {
    for (std::string_view row : {"abcdefghijklmnopqrstuvwxyz", "0123456789_-"}) {
        if (size_t at = row.find(character); at != row.npos) return at;
    }
    throw std::invalid_argument("an archive can't hold the name " + name);
}

size_t cell_of(const std::string& name) {
    size_t column = name.size() < 2 || name[1] == '.' ? 0 : number_of(name[1], name) + 1;
    return GRID_SIDE * number_of(name[0], name) + column;
}

Namesakes sort_members(std::vector<ArchiveMember> members) {
    Namesakes sorted;
    for (ArchiveMember& member : members) {
        size_t name_at = member.path.rfind('/') + 1;
        File file{member.path.substr(0, name_at ? name_at - 1 : 0), member.path.substr(name_at),
                  std::move(member.data)};
        if (file.name.size() > NAME_WIDTH || file.folder.size() > FOLDER_WIDTH) {
            throw std::invalid_argument("too long for an archive: " + member.path);
        }
        std::string key = file.name;
        for (char& character : key) character = static_cast<char>(std::tolower(static_cast<uint8_t>(character)));
        sorted[{cell_of(key), key}].push_back(std::move(file));
    }
    for (auto& [key, files] : sorted) std::ranges::stable_sort(files, {}, &File::folder);
    return sorted;
}

}  // namespace

Bytes encode_lgp(std::vector<ArchiveMember> members) {
    Writer out;
    out.u16(0).text("ORRINDALES").u32(members.size());

    Namesakes sorted = sort_members(std::move(members));
    std::vector<std::pair<size_t, const File*>> records;  // with the place where each one's offset goes
    std::array<Cell, GRID_SIDE * GRID_SIDE> cells;
    Writer groups;
    size_t group_count = 0;
    for (const auto& [key, files] : sorted) {
        size_t group = files.size() > 1 ? ++group_count : 0;
        if (group) groups.u16(files.size());
        for (const File& file : files) {
            Cell& cell = cells[key.first];
            if (cell.count++ == 0) cell.first = records.size() + 1;
            if (group) groups.text(file.folder, FOLDER_WIDTH).u16(records.size());
            out.text(file.name, NAME_WIDTH);
            records.emplace_back(out.size(), &file);
            out.u32(0).u8(14).u16(group);
        }
    }
    for (Cell cell : cells) out.u16(cell.first).u16(cell.count);
    out.u16(group_count).append(groups.bytes);
    for (auto [offset_at, file] : records) {
        put_u32(out.bytes, offset_at, out.size());
        out.text(file->name, NAME_WIDTH).u32(file->data.size()).append(file->data);
    }
    out.text("VELMORA CHRONO");
    return std::move(out.bytes);
}

}  // namespace sample
