#include "engine/lgp_format.h"
#include "tools/arcsmith/archive.h"
#include "tools/arcsmith/files.h"
#include "tools/arcsmith/message.h"
#include "tools/arcsmith/names.h"

namespace {

// The folders of one path group, by entry index.
using PathGroup = std::map<size_t, std::string>;

void require_bytes(ByteView file, uint64_t end, uint64_t reported_offset) {
    if (end > file.size()) throw lgp::Error(MESSAGE_INVALID_DATA, reported_offset);
}

size_t read_entry_count(ByteView file) {
    if (file.size() < LGP_HEADER_SIZE) throw lgp::Error(MESSAGE_INVALID_SIZE);
    ByteReader reader(file, LGP_MAKER_OFFSET);
    if (reader.text(LGP_MAKER_SIZE) != LGP_MAKER) throw lgp::Error(MESSAGE_INVALID_DATA, uint64_t{0});
    size_t count = reader.u32();
    if (count > LGP_MAX_ENTRIES) throw lgp::Error(MESSAGE_INVALID_DATA, LGP_COUNT_OFFSET);
    return count;
}

std::vector<PathGroup> read_path_groups(ByteView file, size_t table_at) {
    require_bytes(file, table_at + 4, table_at + 2);
    ByteReader reader(file, table_at);
    std::vector<PathGroup> groups(reader.u16());
    for (PathGroup& group : groups) {
        size_t paths_at = reader.position() + 2;
        size_t count = reader.u16();
        require_bytes(file, paths_at + LGP_PATH_ENTRY_SIZE * std::max<size_t>(count, 1), paths_at);
        for (size_t i = 0; i < count; i++) {
            std::string folder = reader.text(LGP_FOLDER_SIZE);
            group.emplace(reader.u16(), std::move(folder));
        }
    }
    return groups;
}

size_t entry_position(size_t index) { return LGP_HEADER_SIZE + LGP_ENTRY_SIZE * index; }

// With its '/', or nothing for an entry outside any group.
std::string folder_of_entry(const std::vector<PathGroup>& groups, size_t group_number, size_t index) {
    if (group_number == 0) return "";
    if (group_number > groups.size()) throw lgp::Error(MESSAGE_INVALID_PATH_INDEX, entry_position(index));
    const PathGroup& group = groups[group_number - 1];
    auto found = group.find(index);
    if (found == group.end()) throw lgp::Error(MESSAGE_PATH_NOT_FOUND, entry_position(index));
    return found->second + '/';
}

ArcEntry read_record(ByteView file, uint64_t record_at, const std::string& source) {
    uint64_t data_at = record_at + LGP_RECORD_HEADER_SIZE;
    uint32_t size = ByteReader(file, record_at + LGP_NAME_SIZE).u32();
    require_bytes(file, data_at + size, record_at);
    return {source, data_at, size};
}

}  // namespace

ArcTable arc_read(const std::string& path) {
    MappedFile mapped(path);
    ByteView file = mapped.bytes();
    size_t count = read_entry_count(file);
    std::vector<PathGroup> groups = read_path_groups(file, entry_position(count) + LGP_LOOKUP_SIZE);

    ArcTable table;
    ByteReader entries(file, LGP_HEADER_SIZE);
    for (size_t index = 0; index < count; index++) {
        std::string name = entries.text(LGP_NAME_SIZE);
        uint32_t record_at = entries.u32();
        entries.skip(sizeof LGP_ENTRY_FLAG);
        std::string folder = folder_of_entry(groups, entries.u16(), index);
        table.emplace(arc_lower(folder + name), read_record(file, record_at, path));
    }
    return table;
}
