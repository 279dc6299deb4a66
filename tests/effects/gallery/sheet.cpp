/*
 * Lays pictures of one size out in a grid and saves it as a single picture. save() works out the
 * place of each cell, and put() copies the picture there and then draws its label over the top
 * left corner.
 */
#include "tests/effects/gallery/sheet.h"

#include "sample/font.h"
#include "sample/formats/tex.h"
#include "tests/support/png.h"

namespace {

constexpr int GAP = 2;

void put(const VideoPicture& picture, const std::string& label, int left, int top, VideoPicture& sheet) {
    const auto row_at = [&](int y) { return sheet.pixels.begin() + (top + y) * sheet.width + left; };
    for (int y = 0; y < picture.height; y++)
        std::copy_n(picture.pixels.begin() + y * picture.width, picture.width, row_at(y));

    // A long label is cut at the picture's width, so it doesn't run into the next cell.
    sample::Picture tag(std::min(sample::text_width(label) + 4, picture.width), sample::FONT_HEIGHT + 4, sample::BLACK);
    sample::draw_text(tag, {2, 2}, label, sample::WHITE);
    for (int y = 0; y < tag.height; y++)
        for (int x = 0; x < tag.width; x++) row_at(y)[x] = sample::pixel_565(tag.at(x, y));
}

}  // namespace

void ContactSheet::save(const std::string& name, int columns) const {
    if (cells.empty()) return;
    const int width = cells[0].second.width + GAP, height = cells[0].second.height + GAP;
    // Rounds the number of rows up: 13 cells in 4 columns give (13 + 3) / 4 = 4 rows.
    VideoPicture sheet = {columns * width, (int(cells.size()) + columns - 1) / columns * height};
    sheet.pixels.resize(size_t(sheet.width * sheet.height));
    for (int n = 0; const auto& [label, picture] : cells) {
        put(picture, label, n % columns * width, n / columns * height, sheet);
        n++;
    }
    save_picture("effects/" + name, sheet.width, sheet.height, sheet.pixels);
}
