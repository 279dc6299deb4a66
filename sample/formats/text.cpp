/*
 * Translates text to glyph bytes. `encode_glyphs` does the work and throws for what it can't
 * write; the two forms of `encode_text` add one end mark or fit the result to a fixed width.
 */
#include "sample/formats/text.h"

#include <sstream>
#include <stdexcept>
#include <string>

namespace sample {
namespace {

constexpr uint8_t END_MARK = 0xFF;

void append_hexadecimal(std::string_view digits, Bytes& out) {
    std::istringstream stream{std::string(digits)};
    // Read as a number, since a uint8_t would take a single character. The loop ends on any
    // failure, and `eof` tells the end of the digits from a wrong character.
    for (unsigned byte; stream >> std::hex >> byte;) out.push_back(byte);
    if (!stream.eof()) throw std::invalid_argument("not hexadecimal: " + std::string(digits));
}

}  // namespace

Bytes encode_glyphs(std::string_view text) {
    Bytes out;
    for (size_t at = 0; at < text.size(); at++) {
        if (text[at] < ' ' || text[at] > '~') throw std::invalid_argument("no such glyph in: " + std::string(text));
        if (text[at] != '{') {
            out.push_back(text[at] - ' ');
        } else if (text.substr(at).starts_with("{{")) {
            // Steps over the second brace, which is the one written.
            out.push_back(text[++at] - ' ');
        } else {
            size_t close = text.find('}', at);
            if (close == text.npos) throw std::invalid_argument("open brace in: " + std::string(text));
            append_hexadecimal(text.substr(at + 1, close - at - 1), out);
            at = close;
        }
    }
    return out;
}

Bytes encode_text(std::string_view text) {
    Bytes out = encode_glyphs(text);
    out.push_back(END_MARK);
    return out;
}

Bytes encode_text(std::string_view text, size_t width) {
    Bytes out = encode_glyphs(text);
    // A text of `width` glyphs or more is left without an end mark.
    out.resize(width, END_MARK);
    return out;
}

}  // namespace sample
