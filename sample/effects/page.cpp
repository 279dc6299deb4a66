#include "sample/effects/page.h"

#include <bit>
#include <stdexcept>

#include "sample/formats/tex.h"

namespace sample {
namespace {

constexpr int PALETTE_SIZE = 256;
constexpr int LEVELS = 31;  // of a ramp, above the clear one

ColourRow shades_of(const ColourRamp& colours) {
    ColourRow shades;
    for (int level = 1; level <= LEVELS; level++) shades.push_back(colours.at(float(level) / LEVELS));
    return shades;
}

}  // namespace

int Page::add_colours(const ColourRow& colours) {
    if (palette_.size() + colours.size() > PALETTE_SIZE) throw std::length_error("too many colours on one page");
    palette_.insert(palette_.end(), colours.begin(), colours.end());
    return int(palette_.size() - colours.size());
}

int Page::first_index(const ColourRamp& colours) {
    for (const auto& [known, first] : ramps_)
        if (known == colours) return first;
    return ramps_.emplace_back(colours, add_colours(shades_of(colours))).second;
}

void Page::claim(Rect area) {
    const int right = area.x + area.width, bottom = area.y + area.height;
    if (area.x < 0 || area.y < 0 || right > PAGE_SIDE || bottom > PAGE_SIDE)
        throw std::out_of_range("painted outside the page");
    for (int row = area.y / BLOCK; row * BLOCK < bottom; row++)
        for (int column = area.x / BLOCK; column * BLOCK < right; column++) taken_[row].set(column);
    extent_ = {std::max(extent_.x, right), std::max(extent_.y, bottom)};
}

void Page::paint(Point at, const Art& look, int frame) {
    const int width = look.style.texels, height = look.style.rows(), first = first_index(look.style.colours);
    claim({at.x, at.y, width, height});
    const std::vector<float> levels = look_levels(look, frame);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            const int level = int(std::clamp(levels[y * width + x], 0.0f, 1.0f) * LEVELS + 0.5f);
            const bool clear = level == 0 && !look.style.to_the_edge;
            indices_[(at.y + y) * PAGE_SIDE + at.x + x] = uint8_t(clear ? 0 : first + std::max(level - 1, 0));
        }
    }
}

void Page::paint_strip(Point at, const Art& look, int columns) {
    for (int frame = 0; frame < look.style.frames; frame++)
        paint({at.x + frame % columns * look.style.texels, at.y + frame / columns * look.style.rows()}, look, frame);
}

void Page::paint(Point at, const Picture& picture, int colour_count) {
    claim({at.x, at.y, picture.width, picture.height});
    const IndexedPicture reduced = quantise(picture, colour_count);
    const int first = add_colours({reduced.palette.begin() + 1, reduced.palette.end()});
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            const int index = reduced.indices[y * picture.width + x];
            indices_[(at.y + y) * PAGE_SIDE + at.x + x] = uint8_t(index ? first + index - 1 : 0);
        }
    }
}

std::vector<Rect> Page::paint_frames(const Art& look) {
    std::vector<Rect> cells;
    for (int frame = 0; frame < look.style.frames; frame++) {
        const Point at = find_room(look.style.texels, look.style.rows());
        paint(at, look, frame);
        cells.push_back({at.x, at.y, look.style.texels, look.style.rows()});
    }
    return cells;
}

void Page::palette_row(int row, const ColourRamp& colours) { rows_.insert_or_assign(row, colours); }

Point Page::find_room(int width, int height) const {
    const int across = (width + BLOCK - 1) / BLOCK, down = (height + BLOCK - 1) / BLOCK;
    const std::bitset<BLOCKS> wanted((uint64_t{1} << across) - 1);
    for (int row = 0; row + down <= BLOCKS; row++) {
        std::bitset<BLOCKS> taken;
        for (int below = 0; below < down; below++) taken |= taken_[row + below];
        for (int column = 0; column + across <= BLOCKS; column++)
            if ((taken & wanted << column).none()) return {column * BLOCK, row * BLOCK};
    }
    throw std::length_error("no room on the page");
}

Bytes Page::encode() const {
    IndexedPicture picture = {int(std::bit_ceil(unsigned(extent_.x))), int(std::bit_ceil(unsigned(extent_.y)))};
    for (int y = 0; y < picture.height; y++) {
        const auto row = indices_.begin() + y * PAGE_SIDE;
        picture.indices.insert(picture.indices.end(), row, row + picture.width);
    }

    std::vector<ColourRow> rows(rows_.empty() ? 1 : rows_.rbegin()->first + 1, palette_);
    for (const auto& [row, colours] : rows_)
        for (const auto& ramp : ramps_) std::ranges::copy(shades_of(colours), rows[row].begin() + ramp.second);
    picture.palette = rows.front();
    picture.palette.resize(PALETTE_SIZE, BLACK);
    return encode_tex(picture, {.more_rows = {rows.begin() + 1, rows.end()}, .palette_origin = {0, FIRST_PALETTE_ROW}});
}

}  // namespace sample
