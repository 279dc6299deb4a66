// Encoder of "people.bin", the ending's list of names.
#pragma once

#include <string>

#include "sample/formats/bytes.h"

namespace sample {

// A glyph's code is its place here. In a text, '|' moves the pen to the middle of the screen.
constexpr std::string_view CREDITS_GLYPHS = "ABCDEFGHIJKLMNOPQRSTUVWXYZ -.,'";

constexpr int PEOPLE_LINES = 539;

struct PeopleLine {
    std::string text = "";
    int palette_row = 0;
    int height = 0;
    int style = 0;
};

Bytes encode_people(std::vector<PeopleLine> lines);  // filled up with empty ones

}  // namespace sample
