// Everything arcsmith says. A Message is printed as a notice, or thrown to end the run.
#pragma once

#include <cerrno>
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>

// Ids below 16,000 are errno values.
enum MessageId : uint32_t {
    MESSAGE_SUCCESS = 0,
    MESSAGE_DUMPING = 0x6FFF0003,
    MESSAGE_ENCODING = 0x6FFF0004,
    MESSAGE_REWRITING = 0x6FFF0005,
    MESSAGE_USAGE = 0xEFFF0001,
    MESSAGE_UNKNOWN_OPTION = 0xEFFF0002,
    MESSAGE_INVALID_SIZE = 0xEFFF0006,
    MESSAGE_INVALID_DATA = 0xEFFF0007,
    MESSAGE_UNHANDLED = 0xEFFF0008,
    MESSAGE_ERROR_WRITING = 0xEFFF0009,
    MESSAGE_ERROR_READING = 0xEFFF000A,
    MESSAGE_FILE_NOT_FOUND = 0xEFFF000B,
    MESSAGE_INVALID_NAME = 0xEFFF000E,
    MESSAGE_INVALID_PATH_INDEX = 0xEFFF000F,
    MESSAGE_PATH_NOT_FOUND = 0xEFFF0010,
};

class Message {
public:
    using Insert = std::variant<std::string, uint64_t>;

    explicit Message(uint32_t id, const Insert& insert = {});

    void print() const;
    const std::string& text() const { return text_; }

private:
    std::string text_;
};

namespace lgp {

// Something that the archive format does not allow.
struct Error : Message {
    using Message::Message;
};

}  // namespace lgp

[[noreturn]] void arc_throw_system_error(int code = errno);

// Shows the text at once, wherever standard output leads.
void arc_print(std::string_view text);
