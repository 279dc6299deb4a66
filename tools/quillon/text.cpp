#include "tools/quillon/text.h"

#include <algorithm>
#include <charconv>

namespace {

char lower(char character) { return character >= 'A' && character <= 'Z' ? character + ('a' - 'A') : character; }

}  // namespace

bool patch_is_hex(std::string_view text) { return text.find_first_not_of("0123456789ABCDEFabcdef") == text.npos; }

uint32_t patch_hex_to_int(std::string_view text) {
    uint32_t value = 0;
    std::from_chars(text.data(), text.data() + text.size(), value, 16);
    return value;
}

size_t patch_count_char(std::string_view text, char character) { return std::ranges::count(text, character); }

std::string patch_lower(std::string_view text) {
    std::string lowered(text);
    std::ranges::transform(lowered, lowered.begin(), lower);
    return lowered;
}

std::string patch_remove(std::string_view text, std::string_view part) {
    std::string rest;
    while (!text.empty()) {
        bool found = std::ranges::equal(text.substr(0, part.size()), part, {}, lower, lower);
        if (!found) rest += text.front();
        text.remove_prefix(found ? part.size() : 1);
    }
    return rest;
}

std::vector<std::string> patch_split(char delimiter, std::string_view text) {
    std::vector<std::string> fields(1);
    for (char character : text) {
        if (character == delimiter) {
            fields.emplace_back();
        } else {
            fields.back() += character;
        }
    }
    return fields;
}

std::vector<std::string> patch_split_lines(std::string_view text) {
    std::vector<std::string> lines;
    while (!text.empty()) {
        text.remove_prefix(lines.emplace_back(text.substr(0, text.find_first_of("\r\n"))).size());
        if (text.starts_with('\r')) text.remove_prefix(1);
        if (text.starts_with('\n')) text.remove_prefix(1);
    }
    return lines;
}
