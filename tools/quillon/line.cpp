#include "tools/quillon/line.h"

#include <optional>

#include "tools/quillon/memory.h"
#include "tools/quillon/text.h"

namespace {

constexpr size_t MAX_HEX_DIGITS = 8;
constexpr size_t MAX_COUNT_DIGITS = 7;

// Removed from every line, in this order. The last is the UTF-8 byte-order mark.
constexpr std::string_view FILLERS[] = {" ", ",", "#", "$", "0x", "0X", "\xEF\xBB\xBF"};

struct Complaint {
    const char* text;
    const char* opening = " (";  // between the line number and the file name
};

// None when the line was carried out.
using Outcome = std::optional<Complaint>;

// What can be wrong with a hexadecimal number.
struct NumberComplaints {
    Complaint illegal;
    Complaint too_long;
    Complaint missing;
};

constexpr Complaint ILLEGAL_VALUE = {"Value contains an illegal character."};
constexpr NumberComplaints OFFSET = {ILLEGAL_VALUE, {"Value is too long."}, {"Value not detected."}};
constexpr NumberComplaints ADDRESS = {
    {"Address contains an illegal character."}, {"Address is too big."}, {"Address is missing.", "("}};
constexpr NumberComplaints FIRST_ADDRESS = {
    {"Address 1 contains an illegal character."}, {"Address 1 is too big."}, {"Address 1 is missing.", "("}};
constexpr NumberComplaints LAST_ADDRESS = {
    {"Address 2 contains an illegal character."}, {"Address 2 is too big."}, {"Address 2 is missing.", "("}};

bool holds(std::string_view text, char character) { return text.find(character) != text.npos; }

Outcome check_number(std::string_view digits, const NumberComplaints& complaints) {
    if (!patch_is_hex(digits)) return complaints.illegal;
    if (digits.size() > MAX_HEX_DIGITS) return complaints.too_long;
    if (digits.empty()) return complaints.missing;
    return std::nullopt;
}

uint32_t address_of(const PatchRun& run, std::string_view digits) { return patch_hex_to_int(digits) + run.offset; }

Outcome set_offset(PatchRun& run, std::string_view line) {
    std::string digits = patch_remove(patch_remove(line, "-"), "+");
    if (Outcome complaint = check_number(digits, OFFSET)) return complaint;
    uint32_t value = patch_hex_to_int(digits);
    run.offset = holds(line, '+') ? value : -value;
    return std::nullopt;
}

Outcome unprotect(const PatchRun& run, std::string_view line) {
    std::vector<std::string> fields = patch_split(':', patch_remove(patch_remove(line, "["), "]"));
    if (Outcome complaint = check_number(fields[0], FIRST_ADDRESS)) return complaint;
    if (Outcome complaint = check_number(fields[1], LAST_ADDRESS)) return complaint;
    uint32_t first = address_of(run, fields[0]);
    uint32_t last = address_of(run, fields[1]);
    if (static_cast<int32_t>(last) < static_cast<int32_t>(first)) {
        return Complaint{"Address 1 is greater than address 2.", "("};
    }
    if (!patch_unprotect_range(run.load_base + first, run.load_base + last)) {
        return Complaint{"Could not change permissions."};
    }
    return std::nullopt;
}

Outcome parse_repeated_byte(std::string_view value, std::vector<uint8_t>& bytes) {
    std::vector<std::string> fields = patch_split(':', value);
    const std::string& byte = fields[0];
    const std::string& digits = fields[1];
    if (!patch_is_hex(byte)) return ILLEGAL_VALUE;
    if (digits.empty()) return Complaint{"Bytes-to-repeat value is missing."};
    if (digits.size() > MAX_COUNT_DIGITS) return Complaint{"Bytes-to-repeat value is too big."};
    if (digits.find_first_not_of("0123456789") != digits.npos) {
        return Complaint{"Bytes-to-repeat value contains an illegal character."};
    }
    size_t count = std::stoul(digits);
    if (count == 0) return Complaint{"Bytes-to-repeat value is zero."};
    if (byte.size() != 2) return Complaint{"Value is not 1 byte."};
    bytes.assign(count, static_cast<uint8_t>(patch_hex_to_int(byte)));
    return std::nullopt;
}

Outcome parse_bytes(std::string_view value, std::vector<uint8_t>& bytes) {
    if (value.empty()) return Complaint{"Value is missing."};
    if (holds(value, ':')) return parse_repeated_byte(value, bytes);
    if (!patch_is_hex(value)) return ILLEGAL_VALUE;
    if (value.size() % 2 != 0) return Complaint{"Value has an uneven byte count."};
    for (size_t at = 0; at < value.size(); at += 2) {
        bytes.push_back(static_cast<uint8_t>(patch_hex_to_int(value.substr(at, 2))));
    }
    return std::nullopt;
}

Outcome write_bytes(const PatchRun& run, std::string_view line) {
    std::vector<std::string> fields = patch_split('=', line);
    if (Outcome complaint = check_number(fields[0], ADDRESS)) return complaint;
    std::vector<uint8_t> bytes;
    if (Outcome complaint = parse_bytes(fields[1], bytes)) return complaint;
    if (!patch_write_memory(run.load_base + address_of(run, fields[0]), bytes)) {
        return Complaint{"Could not write to memory."};
    }
    return std::nullopt;
}

Outcome carry_out(PatchRun& run, std::string_view line) {
    if (line.empty() || holds(line, '{')) return std::nullopt;
    if (holds(line, '+') || holds(line, '-')) return set_offset(run, line);
    size_t equals = patch_count_char(line, '=');
    size_t colons = patch_count_char(line, ':');
    bool is_range = holds(line, '[');
    if (is_range && colons == 1 && equals <= 1) return unprotect(run, line);
    if (!is_range && equals == 1 && colons <= 1) return write_bytes(run, line);
    return Complaint{"Incorrect format."};
}

}  // namespace

void patch_apply_line(PatchRun& run, size_t index) {
    std::string& line = run.lines[index];
    for (std::string_view filler : FILLERS) line = patch_remove(line, filler);
    if (Outcome complaint = carry_out(run, line)) {
        patch_log("Line " + std::to_string(index + 1) + complaint->opening + run.file_name + "): " + complaint->text,
                  run.log_path);
    }
}
