// Between the names of files (UTF-8) and entry paths (one byte a character, lower case, '/' between the parts).
#pragma once

#include <optional>
#include <string>
#include <string_view>

// Keeps the low 8 bits of each UTF-16 unit. None for invalid UTF-8.
std::optional<std::string> arc_narrow(const std::string& utf8);
std::string arc_widen(std::string_view entry_path);

// Changes A-Z only.
std::string arc_lower(std::string text);
std::string arc_forward_slashes(std::string path);

// The parts after and before the last '/'.
std::string_view arc_name_of(std::string_view entry_path);
std::string_view arc_folder_of(std::string_view entry_path);
