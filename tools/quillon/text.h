// The little text handling that batch files need. All of it is ASCII, whatever the host's locale.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Also true for an empty text.
bool patch_is_hex(std::string_view text);
// Of one to eight hexadecimal digits.
uint32_t patch_hex_to_int(std::string_view text);

size_t patch_count_char(std::string_view text, char character);
std::string patch_lower(std::string_view text);

// Removes every `part`, in either case, in one pass: what only the removal brings together stays.
std::string patch_remove(std::string_view text, std::string_view part);

// Empty fields count.
std::vector<std::string> patch_split(char delimiter, std::string_view text);
// At CR LF, LF or CR.
std::vector<std::string> patch_split_lines(std::string_view text);
