// From the arguments to an operation, and from whatever it throws to the exit status.
#include <fnmatch.h>

#include "tools/arcsmith/files.h"
#include "tools/arcsmith/message.h"
#include "tools/arcsmith/names.h"
#include "tools/arcsmith/operations.h"

namespace {

constexpr std::string_view BANNER = "arcsmith.exe v0.7.0\n";
constexpr int EXIT_ERROR = -1;

struct Operation {
    std::string_view option;
    MessageId announcement;
    void (*run)(const ArcCommand&);
};

constexpr Operation OPERATIONS[] = {
    {"d", MESSAGE_DUMPING, arc_dump},
    {"e", MESSAGE_ENCODING, arc_encode},
    {"r", MESSAGE_REWRITING, arc_rewrite},
};

// With all its UTF-8 bytes.
std::string first_character(const std::string& text) {
    size_t size = 1;
    while (size < text.size() && (text[size] & 0xC0) == 0x80) size++;
    return text.substr(0, size);
}

const Operation& find_operation(const std::string& word) {
    std::string option = first_character(word);
    for (const Operation& operation : OPERATIONS) {
        if (operation.option == option) return operation;
    }
    Message(MESSAGE_UNKNOWN_OPTION, option).print();
    throw Message(MESSAGE_USAGE);
}

// Only '*' and '?' are wildcards.
std::string first_match(const std::string& folder, const std::string& pattern) {
    std::string escaped;
    for (char character : pattern) {
        if (character == '[') escaped += '\\';
        escaped += character;
    }
    for (const std::filesystem::directory_entry& item : arc_list_folder(folder.empty() ? "." : folder)) {
        std::string name = item.path().filename();
        std::error_code unreadable;
        if (fnmatch(escaped.c_str(), name.c_str(), 0) == 0 && item.is_regular_file(unreadable)) return name;
    }
    arc_throw_system_error(ENOENT);
}

void run(const std::vector<std::string>& arguments) {
    if (arguments.size() < 3 || arguments[2].empty()) throw Message(MESSAGE_USAGE);
    std::string folder = arc_forward_slashes(arguments[2]);
    if (!folder.ends_with('/')) folder += '/';

    const std::string& typed = arguments[1];
    std::string typed_place = typed.substr(0, typed.find_last_of("/\\") + 1);
    std::string place = arc_forward_slashes(typed_place);
    std::string name = typed.substr(place.size());
    if (typed.find('*') != typed.npos) name = first_match(place, name);

    const Operation& operation = find_operation(arguments[0]);
    Message(operation.announcement, typed_place + name).print();
    operation.run({place + name, folder, {arguments.begin() + 3, arguments.end()}});
}

}  // namespace

int arc_main(const std::vector<std::string>& arguments) {
    arc_print(BANNER);
    try {
        run(arguments);
        Message(MESSAGE_SUCCESS).print();
        return 0;
    } catch (const Message& error) {
        error.print();
    } catch (const Incomplete&) {
    } catch (...) {
        Message(MESSAGE_UNHANDLED).print();
    }
    return EXIT_ERROR;
}
