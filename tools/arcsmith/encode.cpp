// Operations e and r: files join the entries that the archive already has, and the archive is written anew.
#include <unistd.h>

#include <set>

#include "tools/arcsmith/archive.h"
#include "tools/arcsmith/files.h"
#include "tools/arcsmith/message.h"
#include "tools/arcsmith/names.h"
#include "tools/arcsmith/operations.h"

namespace {

struct Packing {
    std::string folder;
    std::optional<FileId> archive;
    std::optional<MappedFile> archive_file;
    ArcTable stored;                        // what the archive had
    ArcTable added;                         // what it gains
    ArcTable repeats;                       // new paths to what it has under the bare name
    std::map<std::string, FileId> claimed;  // the file that each entry path of this run came from
};

std::optional<FileInfo> usable_source(const std::string& path) {
    try {
        FileInfo info = arc_readable_file(path);
        if (info.size > 0 && info.size <= UINT32_MAX) return info;
        return std::nullopt;
    } catch (const Message&) {
        return std::nullopt;
    }
}

// A file at the top is "name" or "/name" in an archive, depending on whether it has namesakes.
bool is_stored(const Packing& packing, const std::string& path) {
    if (!arc_folder_of(path).empty()) return packing.stored.contains(path);
    std::string name(arc_name_of(path));
    return packing.stored.contains(name) || packing.stored.contains('/' + name);
}

// A unique name is stored without its folder, so packing a folder again meets its files under new paths.
bool repeats_stored_entry(const Packing& packing, const std::string& path, const ArcEntry& entry) {
    auto stored = packing.stored.find(std::string(arc_name_of(path)));
    if (stored == packing.stored.end() || stored->second.size != entry.size) return false;
    ByteView stored_bytes = ByteReader(packing.archive_file->bytes(), stored->second.offset).bytes(entry.size);
    return std::ranges::equal(stored_bytes, MappedFile(entry.source).bytes());
}

// `path` is the file's, relative to the folder; `shown` is what messages call it.
void arc_add_file(Packing& packing, const std::string& path, const std::string& shown) {
    std::string source = path.starts_with('/') ? path : packing.folder + path;
    std::optional<FileInfo> info = usable_source(source);
    std::optional<std::string> narrow = arc_narrow(path);
    if (!info || !narrow) return Message(MESSAGE_ERROR_READING, shown).print();
    if (info->id == packing.archive) return;

    std::string entry_path = arc_forward_slashes(arc_lower(*narrow));
    bool taken = packing.claimed.emplace(entry_path, info->id).first->second != info->id;
    bool cut_short = entry_path.find('\0') != entry_path.npos;
    if (taken || cut_short) return Message(MESSAGE_INVALID_NAME, shown).print();
    if (is_stored(packing, entry_path)) return;

    ArcEntry entry{source, 0, static_cast<uint32_t>(info->size)};
    ArcTable& table = repeats_stored_entry(packing, entry_path, entry) ? packing.repeats : packing.added;
    table.emplace(std::move(entry_path), std::move(entry));
}

void arc_add_folder(Packing& packing, const std::string& prefix) {
    std::optional<std::string> narrow = arc_narrow(prefix);
    if (!narrow) return Message(MESSAGE_ERROR_READING, prefix).print();
    // Cut to 8 bits, the name is no longer that of this folder.
    if (arc_widen(*narrow) != prefix) arc_throw_system_error(ENOENT);

    for (const std::filesystem::directory_entry& item : arc_list_folder(packing.folder + prefix)) {
        std::string path = prefix + item.path().filename().string();
        std::error_code unreadable;  // arc_add_file reports it
        if (!item.is_symlink(unreadable) && item.is_directory(unreadable)) {
            arc_add_folder(packing, path + '/');
        } else {
            arc_add_file(packing, path, path);
        }
    }
}

// Once a name is shared, the game tells its files apart by folder, and the bare entry no longer stands for the repeats.
void add_repeats_of_shared_names(Packing& packing) {
    if (packing.repeats.empty()) return;
    std::multiset<std::string_view> names;
    for (const auto& [path, entry] : packing.stored) names.insert(arc_name_of(path));
    for (const auto& [path, entry] : packing.added) names.insert(arc_name_of(path));
    for (const auto& [path, entry] : packing.repeats) {
        if (names.count(arc_name_of(path)) > 1) packing.added.emplace(path, entry);
    }
}

ArcTable collect(const ArcCommand& command) {
    Packing packing{command.folder};
    if (std::optional<FileInfo> archive = arc_find_file(command.archive)) {
        packing.archive = archive->id;
        packing.stored = arc_read(command.archive);
        packing.archive_file.emplace(command.archive);
    }
    if (access(command.folder.c_str(), X_OK) == -1) arc_throw_system_error();
    if (command.files.empty()) arc_add_folder(packing, "");
    for (const std::string& file : command.files) arc_add_file(packing, arc_forward_slashes(file), file);
    add_repeats_of_shared_names(packing);
    packing.stored.merge(packing.added);
    return std::move(packing.stored);
}

}  // namespace

void arc_encode(const ArcCommand& command) { arc_write(collect(command), command.archive); }

void arc_rewrite(const ArcCommand& command) { arc_write(arc_read(command.archive), command.archive); }
