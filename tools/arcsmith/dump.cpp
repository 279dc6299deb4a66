// Operation d: entries become files below a folder.
#include <cctype>

#include "tools/arcsmith/archive.h"
#include "tools/arcsmith/files.h"
#include "tools/arcsmith/message.h"
#include "tools/arcsmith/names.h"
#include "tools/arcsmith/operations.h"

namespace {

struct Dump {
    ArcTable table;
    FileId archive;
    std::string folder;
    bool complete = true;
};

// Where a name leads below the folder. None when it would leave the folder or names no file.
std::optional<std::string> output_path(const std::string& name) {
    std::string path = arc_forward_slashes(name);
    path.erase(0, path.find_first_not_of('/'));
    bool has_drive = path.size() >= 2 && std::isalpha(static_cast<uint8_t>(path[0])) && path[1] == ':';
    bool climbs = ('/' + path + '/').find("/../") != path.npos;
    bool nameless = arc_name_of(path).empty() || arc_name_of(path) == ".";
    if (has_drive || climbs || nameless) return std::nullopt;
    return path;
}

// An archive may hold both a file `a` and a file `a/b`, which a folder can't.
bool is_blocked(const std::filesystem::path& path) {
    std::error_code error;
    return is_directory(path, error) || error == std::errc::not_a_directory;
}

void extract(Dump& dump, const ArcEntry& entry, const std::string& name) {
    std::optional<std::string> relative = output_path(name);
    if (!relative) return Message(MESSAGE_INVALID_NAME, name).print();
    std::string path = dump.folder + *relative;
    if (is_blocked(path)) {
        dump.complete = false;
        return Message(MESSAGE_ERROR_WRITING, name).print();
    }
    std::optional<FileInfo> present = arc_find_file(path);
    if (present && present->id == dump.archive) throw Message(MESSAGE_ERROR_WRITING, name);

    OutputFile file = OutputFile::create(path);
    file.copy(entry.source, entry.offset, entry.size);
    file.finish();
}

void arc_extract_all(Dump& dump) {
    size_t ordinal = 0;
    for (const auto& [path, entry] : dump.table) {
        arc_print('\r' + std::to_string(++ordinal) + " / " + std::to_string(dump.table.size()));
        extract(dump, entry, arc_widen(path));
    }
    arc_print("\n");
}

void arc_extract_one(Dump& dump, const std::string& name) {
    std::optional<std::string> path = arc_narrow(arc_forward_slashes(name));
    auto found = path ? dump.table.find(*path) : dump.table.end();
    if (found == dump.table.end()) return Message(MESSAGE_FILE_NOT_FOUND, name).print();
    extract(dump, found->second, name);
}

}  // namespace

void arc_dump(const ArcCommand& command) {
    Dump dump{arc_read(command.archive), arc_readable_file(command.archive).id, command.folder};
    arc_make_folder(command.folder);
    if (command.files.empty()) arc_extract_all(dump);
    for (const std::string& name : command.files) arc_extract_one(dump, name);
    if (!dump.complete) throw Incomplete();
}
