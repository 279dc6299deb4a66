#include <array>
#include <stdexcept>
#include <tuple>

#include "engine/lgp_format.h"
#include "tools/arcsmith/archive.h"
#include "tools/arcsmith/files.h"
#include "tools/arcsmith/message.h"
#include "tools/arcsmith/names.h"

namespace {

constexpr uint64_t MAX_ARCHIVE_SIZE = uint64_t{1} << 32;

// An entry in its place in the new archive.
struct Member {
    size_t bucket = 0;
    std::string_view name;
    std::string_view folder;
    const ArcEntry* entry = nullptr;
    size_t group_number = 0;
};

// Members that follow each other.
struct Run {
    size_t first = 0;
    size_t count = 0;
};

void put_u16(Bytes& out, size_t value) {
    out.push_back(static_cast<uint8_t>(value));
    out.push_back(static_cast<uint8_t>(value >> 8));
}

void put_u32(Bytes& out, uint64_t value) {
    put_u16(out, value);
    put_u16(out, value >> 16);
}

void put_text(Bytes& out, std::string_view text, size_t width) {
    size_t start = out.size();
    out.resize(start + width);
    std::ranges::copy(text, out.begin() + start);
}

std::vector<Member> sorted_members(const ArcTable& table) {
    std::vector<Member> members;
    for (const auto& [path, entry] : table) {
        std::string_view name = arc_name_of(path);
        std::string_view folder = arc_folder_of(path);
        if (name.empty() || name.size() > LGP_NAME_SIZE || folder.size() > LGP_FOLDER_SIZE) {
            throw lgp::Error(MESSAGE_INVALID_NAME, arc_widen(name));
        }
        members.push_back({arc_bucket(name), name, folder, &entry});
    }
    std::ranges::stable_sort(members, {},
                             [](const Member& member) { return std::tie(member.bucket, member.name, member.folder); });
    return members;
}

// Gives each name that occurs more than once a path group.
std::vector<Run> group_namesakes(std::vector<Member>& members) {
    std::vector<Run> groups;
    for (size_t index = 1; index < members.size(); index++) {
        Member& previous = members[index - 1];
        if (members[index].name != previous.name) continue;
        if (previous.group_number == 0) {
            groups.push_back({index - 1, 1});
            previous.group_number = groups.size();
        }
        groups.back().count++;
        members[index].group_number = groups.size();
    }
    return groups;
}

void put_lookup_table(Bytes& out, const std::vector<Member>& members) {
    std::array<Run, LGP_CELL_COUNT> cells;
    for (size_t index = 0; index < members.size(); index++) {
        Run& cell = cells[members[index].bucket];
        if (cell.count++ == 0) cell.first = index;
    }
    for (Run cell : cells) {
        put_u16(out, cell.count ? cell.first + 1 : 0);
        put_u16(out, cell.count);
    }
}

void put_path_table(Bytes& out, const std::vector<Member>& members, const std::vector<Run>& groups) {
    put_u16(out, groups.size());
    for (Run group : groups) {
        put_u16(out, group.count);
        for (size_t index = group.first; index < group.first + group.count; index++) {
            put_text(out, members[index].folder, LGP_FOLDER_SIZE);
            put_u16(out, index);
        }
    }
}

// Header and entries, for an archive whose lookup and path tables take `tables_size` bytes.
Bytes encode_contents(const std::vector<Member>& members, size_t tables_size) {
    Bytes out(LGP_MAKER_OFFSET);
    put_text(out, LGP_MAKER, LGP_MAKER_SIZE);
    put_u32(out, members.size());
    uint64_t record_at = LGP_HEADER_SIZE + LGP_ENTRY_SIZE * members.size() + tables_size;
    for (const Member& member : members) {
        put_text(out, member.name, LGP_NAME_SIZE);
        put_u32(out, record_at);
        out.push_back(LGP_ENTRY_FLAG);
        put_u16(out, member.group_number);
        record_at += LGP_RECORD_HEADER_SIZE + member.entry->size;
    }
    if (record_at + LGP_FOOTER.size() > MAX_ARCHIVE_SIZE) throw lgp::Error(MESSAGE_INVALID_SIZE);
    return out;
}

void write_records(OutputFile& file, const std::vector<Member>& members) {
    for (const Member& member : members) {
        Bytes header;
        put_text(header, member.name, LGP_NAME_SIZE);
        put_u32(header, member.entry->size);
        file.write(header);
        file.copy(member.entry->source, member.entry->offset, member.entry->size);
    }
}

}  // namespace

size_t arc_bucket(std::string_view name) {
    std::string start(name.substr(0, 2));
    std::optional<size_t> cell = lgp_cell(start);
    if (!cell || start != arc_lower(start)) throw std::out_of_range("");
    return *cell;
}

void arc_write(const ArcTable& table, const std::string& path) {
    if (table.size() > LGP_MAX_ENTRIES) throw lgp::Error(MESSAGE_INVALID_SIZE);
    std::vector<Member> members = sorted_members(table);
    std::vector<Run> groups = group_namesakes(members);
    Bytes tables;
    put_lookup_table(tables, members);
    put_path_table(tables, members, groups);
    Bytes contents = encode_contents(members, tables.size());

    OutputFile file = OutputFile::replace(path);
    file.write(contents);
    file.write(tables);
    write_records(file, members);
    file.write(Bytes(LGP_FOOTER.begin(), LGP_FOOTER.end()));
    file.finish();
}
