#include "sample/formats/people.h"

namespace sample {

Bytes encode_people(std::vector<PeopleLine> lines) {
    constexpr size_t TEXT_BYTES = 48;
    constexpr uint8_t MIDDLE = 48, END = 127;
    lines.resize(PEOPLE_LINES);
    Writer out;
    for (const PeopleLine& line : lines) {
        Bytes codes;
        for (char letter : line.text) codes.push_back(letter == '|' ? MIDDLE : uint8_t(CREDITS_GLYPHS.find(letter)));
        codes.resize(TEXT_BYTES, END);
        out.u32(line.style).u32(line.palette_row).u32(0).append(codes).u32(line.height);
    }
    return out.bytes;
}

}  // namespace sample
