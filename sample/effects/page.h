// One texture of an effect, with a palette. Looks are painted at given places, or wherever there is room.
#pragma once

#include <bitset>
#include <map>

#include "sample/effects/pictures.h"
#include "sample/formats/bytes.h"
#include "sample/quantise.h"

namespace sample {

constexpr int PAGE_SIDE = 256;
constexpr int FIRST_PALETTE_ROW = 480;  // in video memory: the palette word 0x7800 is a page's row 0

// All calls throw when the page has no more room for texels or colours; eight ramps fit.
class Page {
public:
    void paint(Point at, const Art& look, int frame = 0);
    // All frames side by side, going on in the next row after `columns` of them.
    void paint_strip(Point at, const Art& look, int columns = 8);
    void paint(Point at, const Picture& picture, int colour_count = 64);
    // All frames, wherever there is room. It answers where each lies.
    std::vector<Rect> paint_frames(const Art& look);
    // Palette row `row` shows all looks in these colours. Rows that are not given are like row 0.
    void palette_row(int row, const ColourRamp& colours);

    // Paint at fixed places first: this keeps clear only of what is there already.
    Point find_room(int width, int height) const;
    Bytes encode() const;  // no larger than what was painted needs

private:
    static constexpr int BLOCK = 8, BLOCKS = PAGE_SIDE / BLOCK;

    int add_colours(const ColourRow& colours);
    int first_index(const ColourRamp& colours);
    void claim(Rect area);

    std::vector<uint8_t> indices_ = std::vector<uint8_t>(PAGE_SIDE * PAGE_SIDE);
    ColourRow palette_ = {CLEAR};
    std::vector<std::pair<ColourRamp, int>> ramps_;  // with the index at which each starts
    std::map<int, ColourRamp> rows_;
    std::array<std::bitset<BLOCKS>, BLOCKS> taken_;
    Point extent_ = {BLOCK, BLOCK};
};

}  // namespace sample
