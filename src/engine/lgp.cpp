#include "engine/lgp.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <ranges>

#include "engine/file.h"
#include "engine/lgp_format.h"
#include "engine/log.h"
#include "platform/disk.h"
#include "platform/path.h"

namespace {

// A name in lower case, padded with zeros. A stored name that fills it equals none that can be asked for.
using NameKey = std::array<char, 16>;

struct LgpTocEntry {
    NameKey name;
    uint32_t record;
    uint16_t path_group;  // from 1; 0: no other file has this name
};

struct LgpCell {
    uint16_t first;  // from 1; 0: empty
    uint16_t count;
};

struct LgpPathEntry {
    std::string folder;
    uint16_t entry;
};

struct LgpArchive {
    DiskFile file;
    uint64_t size = 0;
    std::vector<LgpTocEntry> entries;
    std::vector<LgpCell> cells;
    std::vector<std::vector<LgpPathEntry>> path_groups;
};

struct RecordHead {
    std::string name;
    uint32_t size;
};

std::array<LgpArchive, LGP_SLOT_COUNT> archives;
thread_local std::string folder_prefix;  // empty: off

bool is_slot(int slot) { return slot >= 0 && slot < LGP_SLOT_COUNT; }

const LgpArchive* open_archive(int slot) {
    return is_slot(slot) && archives[slot].file.is_open() ? &archives[slot] : nullptr;
}

template <class Letters>
NameKey name_key(const Letters& name) {
    NameKey key{};
    for (size_t i = 0; i < std::min(name.size(), key.size()) && name[i] != 0; i++) key[i] = ascii_lower(name[i]);
    return key;
}

// The `size` bytes at `position`, which moves on. Nothing when the archive ends before them.
std::optional<Bytes> read_table(const LgpArchive& archive, uint64_t& position, uint64_t size) {
    if (position + size > archive.size) return std::nullopt;
    Bytes bytes(size);
    if (disk_read_at(archive.file, position, bytes) != std::ssize(bytes)) return std::nullopt;
    position += size;
    return bytes;
}

std::optional<uint16_t> read_count(const LgpArchive& archive, uint64_t& position) {
    std::optional<Bytes> bytes = read_table(archive, position, 2);
    if (!bytes) return std::nullopt;
    return ByteReader(*bytes).u16();
}

bool read_entries(LgpArchive& archive, uint64_t& position) {
    std::optional<Bytes> header = read_table(archive, position, LGP_HEADER_SIZE);
    if (!header) return false;
    uint64_t count = ByteReader(*header, LGP_COUNT_OFFSET).u32();
    std::optional<Bytes> table = read_table(archive, position, count * LGP_ENTRY_SIZE);
    if (!table) return false;

    ByteReader reader(*table);
    archive.entries.resize(count);
    for (LgpTocEntry& entry : archive.entries) {
        entry.name = name_key(reader.bytes(LGP_NAME_SIZE));
        entry.record = reader.u32();
        reader.skip(1);
        entry.path_group = reader.u16();
    }
    return true;
}

// A cell or a path that nobody uses may hold any numbers. Here and below, none that lead out of the entries are kept.
bool read_cells(LgpArchive& archive, uint64_t& position) {
    std::optional<Bytes> table = read_table(archive, position, LGP_LOOKUP_SIZE);
    if (!table) return false;

    ByteReader reader(*table);
    archive.cells.resize(LGP_CELL_COUNT);
    for (LgpCell& cell : archive.cells) {
        cell = {reader.u16(), reader.u16()};
        if (cell.first > archive.entries.size()) cell.first = 0;
        if (cell.first != 0) cell.count = std::min<size_t>(cell.count, archive.entries.size() + 1 - cell.first);
    }
    return true;
}

bool read_path_groups(LgpArchive& archive, uint64_t& position) {
    std::optional<uint16_t> group_count = read_count(archive, position);
    if (!group_count) return false;
    archive.path_groups.resize(*group_count);
    for (std::vector<LgpPathEntry>& group : archive.path_groups) {
        std::optional<uint16_t> count = read_count(archive, position);
        if (!count) return false;
        std::optional<Bytes> table = read_table(archive, position, *count * LGP_PATH_ENTRY_SIZE);
        if (!table) return false;
        for (ByteReader reader(*table); reader.remaining() > 0;) {
            group.push_back({reader.text(LGP_FOLDER_SIZE), reader.u16()});
            if (group.back().entry >= archive.entries.size()) group.pop_back();
        }
    }
    return true;
}

// Nothing for a record that doesn't lie whole inside the archive.
std::optional<RecordHead> read_record_head(const LgpArchive& archive, uint64_t record) {
    std::optional<Bytes> bytes = read_table(archive, record, LGP_RECORD_HEADER_SIZE);
    if (!bytes) return std::nullopt;
    ByteReader reader(*bytes);
    RecordHead head{reader.text(LGP_NAME_SIZE), reader.u32()};
    if (record + head.size > archive.size) return std::nullopt;
    return head;
}

// An archive that is cut short mostly ends inside a record. An entry that nobody uses may point anywhere, so the last
// record that bears its entry's name tells. The others are checked when they are used.
bool is_cut_short(const LgpArchive& archive) {
    for (const LgpTocEntry& entry : std::views::reverse(archive.entries)) {
        uint64_t position = entry.record;
        std::optional<Bytes> head = read_table(archive, position, LGP_RECORD_HEADER_SIZE);
        if (!head || entry.name == NameKey{}) continue;
        ByteReader reader(*head);
        if (name_key(reader.bytes(LGP_NAME_SIZE)) == entry.name) return position + reader.u32() > archive.size;
    }
    return false;
}

std::optional<RecordHead> record_head(uint32_t record, int slot) {
    const LgpArchive* archive = open_archive(slot);
    if (!archive || record == 0) return std::nullopt;
    std::optional<RecordHead> head = read_record_head(*archive, record);
    if (!head) eng_log("ERROR: DAMAGED RECORD AT %u IN ARCHIVE %d \n", record, slot);
    return head;
}

std::string folder_to_match(std::string_view given) {
    std::string folder = folder_prefix + std::string(given);
    if (folder.empty()) folder = path_folder() + '/';
    if (path_is_separator(folder.front())) folder.erase(0, 1);
    if (!folder.empty() && path_is_separator(folder.back())) folder.pop_back();
    return folder;
}

// The file of that folder, or else the one that was stored without a folder.
const LgpPathEntry* find_in_group(const std::vector<LgpPathEntry>& group, std::string_view folder) {
    const LgpPathEntry* without_folder = nullptr;
    for (const LgpPathEntry& path : group) {
        if (names_equal(path.folder, folder)) return &path;
        if (path.folder.empty() && !without_folder) without_folder = &path;
    }
    return without_folder;
}

}  // namespace

bool lgp_open(const std::string& path, int slot) {
    if (!lgp_close(slot)) return false;
    LgpArchive archive{.file = disk_open(path, DiskMode::Read)};
    if (!archive.file.is_open()) return false;
    archive.size = std::max<int64_t>(disk_size(archive.file), 0);

    uint64_t position = 0;
    if (!read_entries(archive, position) || !read_cells(archive, position) || !read_path_groups(archive, position) ||
        is_cut_short(archive)) {
        eng_log("ERROR: DAMAGED ARCHIVE %s \n", path.c_str());
        return false;
    }
    archives[slot] = std::move(archive);
    return true;
}

bool lgp_close(int slot) {
    if (!is_slot(slot)) return false;
    archives[slot] = {};
    return true;
}

void lgp_close_all() {
    for (int slot = 0; slot < LGP_SLOT_COUNT; slot++) lgp_close(slot);
}

void lgp_set_dir_override(std::string_view folder) {
    folder_prefix = folder;
    if (folder.empty() || !path_is_separator(folder.back())) folder_prefix += '/';
}

void lgp_clear_dir_override() { folder_prefix.clear(); }

uint32_t lgp_find(std::string_view path, int slot) {
    const LgpArchive* archive = open_archive(slot);
    PathParts parts = path_split(path);
    std::optional<size_t> cell_number = lgp_cell(parts.name);
    if (!archive || !cell_number || parts.name.size() >= sizeof(NameKey)) return 0;
    LgpCell cell = archive->cells[*cell_number];
    if (cell.first == 0) return 0;

    NameKey key = name_key(parts.name);
    for (const LgpTocEntry& entry : std::span(archive->entries).subspan(cell.first - 1, cell.count)) {
        if (std::memcmp(entry.name.data(), key.data(), key.size()) != 0) continue;
        if (entry.path_group == 0) return entry.record;
        if (entry.path_group > archive->path_groups.size()) continue;
        const auto& group = archive->path_groups[entry.path_group - 1];
        if (const LgpPathEntry* found = find_in_group(group, folder_to_match(parts.folder))) {
            return archive->entries[found->entry].record;
        }
    }
    return 0;
}

uint32_t lgp_file_size(uint32_t record, int slot) {
    std::optional<RecordHead> head = record_head(record, slot);
    return head ? head->size : 0;
}

bool lgp_read_at(uint32_t record, int slot, std::span<uint8_t> out, uint32_t from) {
    std::optional<RecordHead> head = record_head(record, slot);
    if (!head) return false;
    size_t there = std::min<size_t>(out.size(), head->size - std::min(from, head->size));
    int64_t count = disk_read_at(archives[slot].file, record + LGP_RECORD_HEADER_SIZE + from, out.first(there));
    if (count == std::ssize(out)) return true;
    std::ranges::fill(out.subspan(std::max<int64_t>(count, 0)), 0);
    eng_log("ERROR: COULD NOT READ FROM FILE %s\n", head->name.c_str());
    return false;
}

std::optional<Bytes> lgp_load(std::string_view path, int slot) {
    uint32_t record = lgp_find(path, slot);
    std::optional<RecordHead> head = record_head(record, slot);
    if (!head) return std::nullopt;
    Bytes bytes(head->size);
    if (!lgp_read_at(record, slot, bytes)) return std::nullopt;
    return bytes;
}
