#include "tools/arcsmith/message.h"

#include <algorithm>
#include <cinttypes>
#include <cstdio>
#include <cstring>

namespace {

constexpr uint32_t SYSTEM_ID_LIMIT = 16000;

struct TableRow {
    uint32_t id;
    std::string_view text;
};

// No operation shows the rows whose ids have no name.
constexpr TableRow MESSAGE_TABLE[] = {
    {MESSAGE_DUMPING, "Dumping %1..."},
    {MESSAGE_ENCODING, "Encoding %1..."},
    {MESSAGE_REWRITING, "Rewriting %1..."},
    {MESSAGE_USAGE, "Usage: arcsmith.exe d|e|r lgp folder [files...]"},
    {MESSAGE_UNKNOWN_OPTION, "Option '%1!c!' not recognized."},
    {MESSAGE_INVALID_SIZE, "Invalid size."},
    {MESSAGE_INVALID_DATA, "Invalid data @ %1!#x!."},
    {MESSAGE_UNHANDLED, "Unhandled exception."},
    {MESSAGE_ERROR_WRITING, "Error writing %1"},
    {MESSAGE_ERROR_READING, "Error reading %1"},
    {MESSAGE_FILE_NOT_FOUND, "File %1 not found"},
    {0xEFFF000C, "Decompression failed: %1!S!"},
    {0xEFFF000D, "Compression failed: %1!S!"},
    {MESSAGE_INVALID_NAME, "'%1' is not a valid lgp filename."},
    {MESSAGE_INVALID_PATH_INDEX, "Invalid path index for toc entry @ %1!#x!."},
    {MESSAGE_PATH_NOT_FOUND, "Path not found for toc entry @ %1!#x!."},
    {0xEFFF0011, "End brace missing @ %1!#x!."},
    {0xEFFF0012, "Missing function argument(s) @ %1!#x!."},
    {0xEFFF0013, "Invalid function @ %1!#x!."},
    {0xEFFF0014, "Incorrect escape sequence @ %1!#x!."},
    {0xEFFF0015, "Incorrect UTF-8 sequence @ %1!#x!."},
    {0xEFFF0016, "Invalid character @ %1!#x!."},
    {0xEFFF0017, "Invalid opcode @ %1!#x!."},
    {0xEFFF0018, "Closing brace not found @ line %1!u!."},
    {0xEFFF0019, "Invalid function @ line %1!u!."},
    {0xEFFF001A, "Missing function argument(s) @ line %1!u!."},
};

std::string insert_text(const Message::Insert& insert, std::string_view marker) {
    if (const std::string* text = std::get_if<std::string>(&insert)) return *text;
    char digits[24];
    std::snprintf(digits, sizeof digits, marker == "%1!#x!" ? "%#" PRIx64 : "%" PRIu64, std::get<uint64_t>(insert));
    return digits;
}

// The marker is "%1", or "%1!format!".
std::string fill_in(std::string text, const Message::Insert& insert) {
    size_t start = text.find("%1");
    if (start == text.npos) return text;
    size_t end = start + 2;
    if (text[end] == '!') end = text.find('!', end + 1) + 1;
    return text.replace(start, end - start, insert_text(insert, text.substr(start, end - start)));
}

std::string format_message(uint32_t id, const Message::Insert& insert) {
    if (id < SYSTEM_ID_LIMIT) return std::string(std::strerror(static_cast<int>(id))) + "\r\n";
    const TableRow* row = std::ranges::find(MESSAGE_TABLE, id, &TableRow::id);
    if (row == std::end(MESSAGE_TABLE)) return "FormatMessage failure";
    return fill_in(std::string(row->text), insert) + "\r\n";
}

}  // namespace

Message::Message(uint32_t id, const Insert& insert) : text_(format_message(id, insert)) {}

void Message::print() const { arc_print(text_); }

void arc_throw_system_error(int code) { throw Message(static_cast<uint32_t>(code)); }

void arc_print(std::string_view text) {
    std::fwrite(text.data(), 1, text.size(), stdout);
    std::fflush(stdout);
}
