// Encoder of game text: a glyph is its ASCII code less 32, and 0xFF ends the text.
#pragma once

#include "sample/formats/bytes.h"

namespace sample {

constexpr uint8_t ELLIPSIS_GLYPH = 0xA9;

constexpr const char* NEXT_PAGE = "{E8}";                          // in a window's text
constexpr int window_height(int lines) { return 16 * lines + 9; }  // with its frame

// Braces hold bytes in hexadecimal, for codes and for glyphs outside ASCII: "Got {EB FF FF}!", "Well{A9}".
// "{{" is the brace itself.
Bytes encode_glyphs(std::string_view text);  // without the end mark
Bytes encode_text(std::string_view text);
Bytes encode_text(std::string_view text, size_t width);  // a field: cut, or filled up with end marks

}  // namespace sample
