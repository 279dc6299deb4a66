/*
 * Changes and lists folders, and implements FolderScope. For loose files the scope saves the
 * current folder through dir_change and goes back to it at the end; for an archive it sets and
 * clears an override in the lgp code instead.
 */
#include "engine/folder.h"

#include "engine/file.h"
#include "engine/lgp.h"
#include "engine/log.h"

bool dir_change(std::string_view folder, std::string* saved) {
    // Cleared first, so that after an empty name `saved` is empty too. FolderScope's destructor
    // then passes that empty name back, which changes nothing.
    if (saved) saved->clear();
    if (folder.empty()) return false;
    if (saved) {
        *saved = path_folder();
        // Without a known way back the folder isn't changed at all.
        if (saved->empty()) {
            eng_log("ERROR: COULD NOT GET CURRENT DIRECTORY \n");
            return false;
        }
    }
    if (path_set_folder(folder)) return true;
    eng_log("ERROR: COULD NOT CHANGE TO DIRECTORY %s \n", std::string(folder).c_str());
    return false;
}

std::vector<std::string> dir_list(EntryKind kind, std::string_view pattern) { return path_list(pattern, kind); }

size_t dir_count(EntryKind kind, std::string_view pattern) { return dir_list(kind, pattern).size(); }

void dir_list_sort(std::vector<std::string>& names) {
    // Names that differ only in case count as equal, and std::ranges::sort leaves their order
    // open.
    std::ranges::sort(names, [](const std::string& a, const std::string& b) {
        return std::ranges::lexicographical_compare(a, b, {}, ascii_lower, ascii_lower);
    });
}

FolderScope::FolderScope(const FileOpenOptions& options, std::string_view folder) : in_archive_(options.in_archive) {
    if (!in_archive_) {
        dir_change(folder, &saved_);
    } else if (!folder.empty()) {
        lgp_set_dir_override(folder);
    }
}

// An archive's folders don't nest: leaving one leaves them all.
FolderScope::~FolderScope() {
    if (in_archive_) {
        lgp_clear_dir_override();
    } else {
        dir_change(saved_);
    }
}
