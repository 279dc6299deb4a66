// One run over the batch files in "Quillon_in", and its log.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

struct PatchRun {
    uintptr_t load_base = 0;  // what address 0 of a batch line means
    std::filesystem::path log_path;
    std::string file_name;  // of the batch file being applied
    std::vector<std::string> lines;
    uint32_t offset = 0;  // added to every address, with wrap-around
};

// Applies every batch file of the host whose executable lies in `base_folder`. Throws when the log can't be written.
void patch_main(const std::filesystem::path& base_folder, uintptr_t load_base);

// Adds the files below `folder` whose extension occurs anywhere in `filter`; "*.*" takes all.
// Hidden folders and links to folders are not searched.
void patch_find_files(const std::filesystem::path& folder, std::string_view filter, std::vector<std::string>& files);

// Appends one line. Throws when that fails.
void patch_log(const std::string& text, const std::filesystem::path& log_path);
