/*
 * Writes text pixel by pixel into the locked back surface. The public call locks the surface,
 * fetches its picture, has draw_line fill it and unlocks again. draw_line cuts the text box to the
 * picture and asks is_ink for each remaining pixel whether it belongs to a glyph or to the
 * background.
 */
#include "graphics/debug_text.h"

#include <algorithm>
#include <cstring>

#include "graphics/draw.h"
#include "graphics/pixel_format.h"

namespace {

constexpr uint32_t INK = 0xFFFFFF00, PAPER = 0xFF0000FF;
constexpr int GLYPH_COLUMNS = 5, GLYPH_ROWS = 7;
constexpr int CELL_WIDTH = 6, CELL_HEIGHT = 16;  // a dot is two pixels high, and the rest is margin

// From ' ' to '~'. The bits are the dots row by row, the top left one highest.
constexpr uint64_t GLYPHS[] = {
    0x000000000, 0x108421004, 0x294000000, 0x295F57D4A, 0x11F4717C4, 0x672222273, 0x32544564D, 0x108000000, 0x088842082,
    0x208210888, 0x009575480, 0x0084F9080, 0x000001088, 0x0000F0000, 0x000000004, 0x042222210, 0x3A33AE62E, 0x11842108E,
    0x3A213221F, 0x3A213062E, 0x08CA97C42, 0x7E1E0862E, 0x1910F462E, 0x7C2211084, 0x3A317462E, 0x3A317844C, 0x000400080,
    0x000401088, 0x088882082, 0x001E07800, 0x410411110, 0x3A2111004, 0x3A37ADE0E, 0x3A31FC631, 0x7A31F463E, 0x3A308422E,
    0x7A318C63E, 0x7E10F421F, 0x7E10F4210, 0x3A30BC62E, 0x4631FC631, 0x38842108E, 0x1C210862E, 0x4654C5251, 0x42108421F,
    0x4775AC631, 0x4739ACE71, 0x3A318C62E, 0x7A31F4210, 0x3A318D64D, 0x7A31F5251, 0x3A307062E, 0x7C8421084, 0x46318C62E,
    0x46318A944, 0x4631AD771, 0x462A22A31, 0x462A21084, 0x7C222221F, 0x39084210E, 0x420820821, 0x38421084E, 0x115100000,
    0x00000001F, 0x208000000, 0x000E0BE2F, 0x421E8C63E, 0x000E8420E, 0x042F8C62F, 0x000E8FE0E, 0x191E42108, 0x01F18BC2E,
    0x421E8C631, 0x100421084, 0x08021084C, 0x4212A6292, 0x210842104, 0x001EAD6B5, 0x001E8C631, 0x000E8C62E, 0x001E8FA10,
    0x000F8BC21, 0x0016C4210, 0x000F8383E, 0x211E42106, 0x00118C62F, 0x00118A944, 0x00118D6AA, 0x001151151, 0x00118BC2E,
    0x001F1111F, 0x190882106, 0x108421084, 0x608411098, 0x0008A8800,
};

bool is_ink(char character, int x, int y) {
    // The sixth column is the gap between characters. Without the top and bottom rows, 14 pixel
    // rows remain for 7 rows of dots.
    if (x >= GLYPH_COLUMNS || y == 0 || y == CELL_HEIGHT - 1) return false;
    // Anything outside the table is shown as a question mark, which also keeps the index in range.
    uint64_t dots = GLYPHS[(character >= ' ' && character <= '~' ? character : '?') - ' '];
    // For x = 4 and y = 3 this is dot 1 * 5 + 4 = 9, found by shifting right by 34 - 9 = 25.
    int dot = (y - 1) / 2 * GLYPH_COLUMNS + x;
    return dots >> (GLYPH_COLUMNS * GLYPH_ROWS - 1 - dot) & 1;
}

void draw_line(int64_t left, int64_t top, std::string_view text, const TextureFormat& screen) {
    uint32_t ink = d3d_pixel_from_argb(INK, screen), paper = d3d_pixel_from_argb(PAPER, screen);
    int64_t right = std::min<int64_t>(left + std::ssize(text) * CELL_WIDTH, screen.width);
    int64_t bottom = std::min<int64_t>(top + CELL_HEIGHT, screen.height);
    // Starting at 0 but counting from left and top keeps clipped text in place: with left at -8,
    // the first visible pixel is column 2 of the second character. Empty text gives an empty
    // range.
    for (int64_t y = std::max<int64_t>(top, 0); y < bottom; y++) {
        for (int64_t x = std::max<int64_t>(left, 0); x < right; x++) {
            uint32_t pixel = is_ink(text[(x - left) / CELL_WIDTH], (x - left) % CELL_WIDTH, y - top) ? ink : paper;
            // Copies just the first bytes of the value, which on a little-endian machine are the
            // low ones, so one path serves all pixel sizes.
            std::memcpy(screen.pixels + y * screen.pitch + x * screen.bytes_per_pixel, &pixel, screen.bytes_per_pixel);
        }
    }
}

}  // namespace

bool app_debug_text_out(int x, int y, std::string_view text, EngineContext& ctx) {
    if (!gfx_lock_surface(SurfaceIndex::Back)) return false;
    TextureFormat screen = gfx_locked_picture(ctx);
    // A locked surface may still have no pixels. It is unlocked all the same, and the caller gets
    // false.
    if (screen.pixels) draw_line(x, y, text, screen);
    gfx_unlock_surface(SurfaceIndex::Back);
    return screen.pixels != nullptr;
}
