#include "platform/settings.h"

#include <strings.h>
#include <unistd.h>

#include <charconv>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <sstream>
#include <vector>

#include "platform/disk.h"

namespace {

constexpr std::string_view BYTES_PREFIX = "hex";

struct Line {
    std::string text;  // as it stands in the file
    std::string key;   // the last one opened
    std::string name;  // empty unless the line holds a value
    std::string value;
};
using Lines = std::vector<Line>;

std::mutex mutex;
std::optional<Lines> cache;

bool same_name(std::string_view a, std::string_view b) {
    return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}

std::string_view trimmed(std::string_view text) {
    constexpr const char* BLANKS = " \t\r";
    size_t first = text.find_first_not_of(BLANKS);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(BLANKS) - first + 1);
}

// A file that isn't there has no lines; one that can't be read gives nothing.
std::optional<Lines> read_lines() {
    std::ifstream file(settings_path());
    if (!file && access(settings_path().c_str(), F_OK) == 0) return std::nullopt;
    Lines lines;
    std::string key;
    for (std::string text; std::getline(file, text);) {
        std::string_view content = trimmed(text);
        if (content.starts_with('[') && content.ends_with(']')) key = content.substr(1, content.size() - 2);
        Line line{text, key};
        size_t equals = content.find('=');
        if (equals != content.npos && !content.starts_with('#')) {
            line.name = trimmed(content.substr(0, equals));
            line.value = trimmed(content.substr(equals + 1));
        }
        lines.push_back(line);
    }
    if (file.bad()) return std::nullopt;
    return lines;
}

bool write_lines(const Lines& lines) {
    std::string text;
    for (const Line& line : lines) text += line.text + '\n';
    return disk_replace(settings_path(), Bytes(text.begin(), text.end()));
}

// Makes it where it is missing. Two runs of the game may write at once.
DiskFile lock_settings_folder() {
    std::error_code error;
    const std::filesystem::path folder = std::filesystem::weakly_canonical(settings_path(), error).parent_path();
    std::filesystem::create_directories(folder, error);
    return disk_lock_folder(folder.string());
}

const Lines& cached_lines() {
    if (!cache) cache = read_lines().value_or(Lines{});
    return *cache;
}

auto holds(std::string_view key, std::string_view name) {
    return [=](const Line& line) { return same_name(line.name, name) && same_name(line.key, key); };
}

std::optional<std::string> get_value(std::string_view key, std::string_view name) {
    std::lock_guard lock(mutex);
    const Lines& lines = cached_lines();
    auto line = std::ranges::find_if(lines, holds(key, name));
    if (line == lines.end()) return std::nullopt;
    return line->value;
}

// Makes room after the key's last line that isn't blank, opening the key where it is missing.
Line& add_line(std::string_view key, Lines& lines) {
    auto last = std::find_if(lines.rbegin(), lines.rend(),
                             [&](const Line& line) { return same_name(line.key, key) && !trimmed(line.text).empty(); });
    if (last != lines.rend()) return *lines.emplace(last.base());
    if (!lines.empty()) lines.emplace_back();
    lines.push_back({std::string("[").append(key).append("]")});
    return lines.emplace_back();
}

bool set_value(std::string_view key, std::string_view name, const std::string& value) {
    std::lock_guard lock(mutex);
    const DiskFile folder_lock = lock_settings_folder();
    cache.reset();
    std::optional<Lines> lines = read_lines();  // afresh: the player may have edited the file meanwhile
    if (!lines) return false;
    auto found = std::ranges::find_if(*lines, holds(key, name));
    Line& line = found != lines->end() ? *found : add_line(key, *lines);
    line.text = std::string(name) + " = " + value;
    return write_lines(*lines);
}

template <class Number>
std::optional<Number> parse_number(std::string_view text, int base) {
    Number number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
    if (error != std::errc{} || end != text.data() + text.size()) return std::nullopt;
    return number;
}

}  // namespace

bool settings_key_exists(std::string_view key) {
    std::lock_guard lock(mutex);
    return std::ranges::any_of(cached_lines(), [&](const Line& line) { return same_name(line.key, key); });
}

std::optional<std::string> settings_text(std::string_view key, std::string_view name) {
    std::optional<std::string> value = get_value(key, name);
    if (!value || !value->starts_with('"')) return value;
    if (value->size() < 2 || !value->ends_with('"')) return std::nullopt;
    return value->substr(1, value->size() - 2);
}

std::optional<uint32_t> settings_number(std::string_view key, std::string_view name) {
    std::optional<std::string> value = get_value(key, name);
    if (!value) return std::nullopt;
    if (value->starts_with("0x")) return parse_number<uint32_t>(value->substr(2), 16);
    if (value->starts_with('-')) return parse_number<int32_t>(*value, 10);
    return parse_number<uint32_t>(*value, 10);
}

std::optional<Bytes> settings_bytes(std::string_view key, std::string_view name) {
    std::optional<std::string> value = get_value(key, name);
    if (!value) return std::nullopt;
    std::istringstream words(*value);
    std::string word;
    if (words >> word && word != BYTES_PREFIX) return std::nullopt;
    Bytes bytes;
    while (words >> word) {
        std::optional<uint8_t> byte = parse_number<uint8_t>(word, 16);
        if (!byte) return std::nullopt;
        bytes.push_back(*byte);
    }
    return bytes;
}

bool settings_set_text(std::string_view key, std::string_view name, std::string_view text) {
    return text.find('\n') == text.npos && set_value(key, name, std::string("\"").append(text).append("\""));
}

bool settings_set_number(std::string_view key, std::string_view name, uint32_t number) {
    return set_value(key, name, std::to_string(static_cast<int32_t>(number)));
}

bool settings_set_bytes(std::string_view key, std::string_view name, ByteView bytes) {
    constexpr const char* DIGITS = "0123456789abcdef";
    std::string value(BYTES_PREFIX);
    for (uint8_t byte : bytes) value += {' ', DIGITS[byte >> 4], DIGITS[byte & 15]};
    return set_value(key, name, value);
}

std::string settings_path() {
    auto variable = [](const char* name) { return std::string(std::getenv(name) ? std::getenv(name) : ""); };
    if (std::string path = variable(SETTINGS_VARIABLE); !path.empty()) return path;
    std::string folder = variable("XDG_CONFIG_HOME");
    if (folder.empty()) folder = variable("HOME") + "/.config";
    return folder + "/velmora/settings.ini";
}

void settings_reload() {
    std::lock_guard lock(mutex);
    cache.reset();
}

void settings_use_file(const std::string& path) {
    setenv(SETTINGS_VARIABLE, path.c_str(), true);
    settings_reload();
}
