// Names of files and folders. The game's data spell them with either separator, drive letters and in any letter case.
#pragma once

#include <string>
#include <string_view>
#include <vector>

constexpr char ascii_lower(char letter) { return letter >= 'A' && letter <= 'Z' ? letter - 'A' + 'a' : letter; }
constexpr bool path_is_separator(char letter) { return letter == '/' || letter == '\\'; }

struct PathParts {
    std::string_view folder;  // without the drive, with its last separator
    std::string_view name;    // with the extension
};
PathParts path_split(std::string_view path);

// The absolute name on this system. Each part is spelled as on the disk; from the first that isn't there, as given.
std::string path_resolve(std::string_view path);

// Where this thread's relative names are found. A thread begins in the process's folder, which is never changed.
std::string path_folder();
bool path_set_folder(std::string_view folder);

bool path_is_file(std::string_view path);
bool path_is_folder(std::string_view path);
bool path_is_writable(std::string_view path);

// Also makes the folders on the way. True when it is there afterwards.
bool path_make_folder(std::string_view folder);

enum class EntryKind { Files, Folders, Both };

// The names that match the pattern's last part, in which "*" and "?" are wild. Never "." or "..".
std::vector<std::string> path_list(std::string_view pattern, EntryKind kind);
