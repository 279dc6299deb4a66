#include "tools/arcsmith/names.h"

#include <algorithm>
#include <filesystem>

std::optional<std::string> arc_narrow(const std::string& utf8) {
    try {
        std::string narrow;
        for (char16_t unit : std::filesystem::path(utf8).u16string()) narrow += static_cast<char>(unit);
        return narrow;
    } catch (const std::filesystem::filesystem_error&) {
        return std::nullopt;
    }
}

std::string arc_widen(std::string_view entry_path) {
    std::u16string wide;
    for (unsigned char byte : entry_path) wide += byte;
    return std::filesystem::path(wide).string();
}

std::string arc_lower(std::string text) {
    for (char& character : text) {
        if (character >= 'A' && character <= 'Z') character += 'a' - 'A';
    }
    return text;
}

std::string arc_forward_slashes(std::string path) {
    std::ranges::replace(path, '\\', '/');
    return path;
}

std::string_view arc_name_of(std::string_view entry_path) { return entry_path.substr(entry_path.rfind('/') + 1); }

std::string_view arc_folder_of(std::string_view entry_path) {
    size_t slash = entry_path.rfind('/');
    return entry_path.substr(0, slash == entry_path.npos ? 0 : slash);
}
