// The menus' fonts and window sheet. Places are in 320x240 units; for 640x480 the same is drawn at scale 2.
#include <algorithm>

#include "sample/content/menu/menu_pictures.h"
#include "sample/content/menu/sheet.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

constexpr int PAGE = SHEET_SIDE, PALETTE_ROWS = 16, PALETTE_SIZE = 32;

// The eight text colours; three more for orbs; two whites, the second for the big digits.
constexpr Colour INKS[PALETTE_ROWS] = {
    rgb(0x8890A0), rgb(0x6890FF), rgb(0xFF5850), rgb(0xFF90D8), rgb(0x70F080), rgb(0x68E8F0), rgb(0xFFE060), WHITE,
    rgb(0xA868F0), rgb(0xFF9838), rgb(0x30B898), WHITE,         WHITE,         WHITE,         WHITE,         WHITE};

Bytes encode_inked(const Picture& picture, int rows_per_ink) {
    return encode_tex_rows(quantise(picture, PALETTE_SIZE), PALETTE_ROWS, [=](Colour drawn, int row) {
        const Colour ink = INKS[row / rows_per_ink];
        if (drawn == INK_LIGHT) return mix(ink, WHITE, 0.6f);
        if (drawn == INK_DARK) return mix(ink, SHADOW, 0.5f);
        return drawn == INK ? ink : drawn;
    });
}

// `draw` answers a glyph's cell, a square of that side.
Picture font_sheet(int scale, auto draw) {
    constexpr int COLUMNS = 21, GLYPHS = 10 * COLUMNS;
    const int side = 12 * scale;
    Picture sheet(PAGE * scale, PAGE);
    for (int code = 0; code < GLYPHS; code++)
        draw_picture(sheet, {code % COLUMNS * side, code / COLUMNS * side}, draw(side, code));
    return sheet;
}

auto dots_of(int size, int top) {
    return [=](int side, int code) { return glyph_cell({side, side}, {0, top}, code, size); };
}

// A picture larger than a texture is cut into pages, lettered from "a" in reading order.
void add_sheet(Game& game, const std::string& name, const std::string& ending, const Picture& sheet, int rows_per_ink) {
    char letter = 'a';
    for (int y = 0; y < sheet.height; y += PAGE) {
        for (int x = 0; x < sheet.width; x += PAGE) {
            const std::string page = sheet.width > PAGE ? std::string{'_', letter++} : "";
            game.archives[MENU_ARCHIVE].push_back(
                {name + page + ending + ".tex", encode_inked(crop(sheet, {x, y, PAGE, PAGE}), rows_per_ink)});
        }
    }
}

}  // namespace

// "_h" is for the menus and "_l" for fields and battles, whose glyphs stand further apart and can be larger.
void add_menu_sheets(Game& game) {
    add_sheet(game, "usfont", "_h", font_sheet(2, dots_of(2, 5)), 2);
    add_sheet(game, "usfont", "_l", font_sheet(2, dots_of(3, 1)), 2);
    add_sheet(game, "usfont", "_h", font_sheet(1, dots_of(1, 3)), 2);
    add_sheet(game, "usfont", "_l", font_sheet(1, spread_glyph_cell), 2);
    const Picture window_sheets[] = {lay_out_cells(window_cells(1), 1), lay_out_cells(window_cells(2), 2)};
    for (const char* ending : {"_h", "_l"})
        for (const Picture& sheet : window_sheets) add_sheet(game, "btl_win", ending, sheet, 1);
}

}  // namespace sample
