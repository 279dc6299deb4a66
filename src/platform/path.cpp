#include "platform/path.h"

#include <fnmatch.h>
#include <strings.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>

namespace {

namespace fs = std::filesystem;

thread_local std::string thread_folder;  // empty: the process's

std::string_view without_drive(std::string_view path) {
    bool has_drive = path.size() >= 2 && path[1] == ':' && ascii_lower(path[0]) >= 'a' && ascii_lower(path[0]) <= 'z';
    return has_drive ? path.substr(2) : path;
}

fs::file_status status_of(const fs::path& path) {
    std::error_code error;
    return fs::status(path, error);
}

// Sorted, so that nothing depends on the order in which the disk keeps them.
std::vector<std::string> names_in(const fs::path& folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        names.push_back(entry->path().filename());
    }
    std::sort(names.begin(), names.end());
    return names;
}

std::string spelling_on_disk(const fs::path& folder, const std::string& name) {
    if (fs::exists(status_of(folder / name))) return name;
    for (const std::string& other : names_in(folder)) {
        if (strcasecmp(other.c_str(), name.c_str()) == 0) return other;
    }
    return name;
}

// "*.*" stands for every name, also those without a dot; brackets mean nothing special.
std::string shell_pattern(std::string_view pattern) {
    if (pattern == "*.*") return "*";
    std::string escaped;
    for (char letter : pattern) {
        if (letter == '[') escaped += '\\';
        escaped += letter;
    }
    return escaped;
}

}  // namespace

PathParts path_split(std::string_view path) {
    path = without_drive(path);
    size_t name_start = path.find_last_of("/\\") + 1;  // 0 when there is none
    return {path.substr(0, name_start), path.substr(name_start)};
}

std::string path_resolve(std::string_view path) {
    std::string given(without_drive(path));
    std::replace(given.begin(), given.end(), '\\', '/');
    if (!given.starts_with('/')) given = (fs::path(path_folder()) / given).string();
    if (access(given.c_str(), F_OK) == 0) return given;

    fs::path found;
    for (const fs::path& part : fs::path(given)) found /= spelling_on_disk(found, part);
    return found;
}

std::string path_folder() {
    if (!thread_folder.empty()) return thread_folder;
    std::error_code error;
    return fs::current_path(error);
}

bool path_set_folder(std::string_view folder) {
    std::error_code error;
    fs::path found = fs::canonical(path_resolve(folder), error);
    if (error || !fs::is_directory(status_of(found))) return false;
    thread_folder = found;
    return true;
}

bool path_is_file(std::string_view path) { return fs::is_regular_file(status_of(path_resolve(path))); }

bool path_is_folder(std::string_view path) { return fs::is_directory(status_of(path_resolve(path))); }

bool path_is_writable(std::string_view path) {
    // The mode is looked at too, because the superuser may write whatever it says.
    constexpr fs::perms ANY_WRITE = fs::perms::owner_write | fs::perms::group_write | fs::perms::others_write;
    std::string found = path_resolve(path);
    return access(found.c_str(), W_OK) == 0 && (status_of(found).permissions() & ANY_WRITE) != fs::perms::none;
}

bool path_make_folder(std::string_view folder) {
    std::error_code error;
    fs::create_directories(path_resolve(folder), error);
    return path_is_folder(folder);
}

std::vector<std::string> path_list(std::string_view pattern, EntryKind kind) {
    PathParts parts = path_split(pattern);
    fs::path folder = path_resolve(parts.folder);
    std::string wanted = shell_pattern(parts.name);

    std::vector<std::string> names = names_in(folder);
    std::erase_if(names, [&](const std::string& name) {
        if (fnmatch(wanted.c_str(), name.c_str(), FNM_CASEFOLD) != 0) return true;
        EntryKind own = fs::is_directory(status_of(folder / name)) ? EntryKind::Folders : EntryKind::Files;
        return kind != EntryKind::Both && kind != own;
    });
    return names;
}
