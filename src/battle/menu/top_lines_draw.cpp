// The lines and the countdown are drawn with the battlefield, into the scene's batches.
#include <algorithm>

#include "battle/menu/commands.h"
#include "battle/menu/textures.h"
#include "battle/menu/top_lines.h"
#include "state/game_clock.h"
#include "ui/text.h"
#include "ui/window.h"

namespace {

constexpr WinRect TOP_LINE = {32, 16, 576, 48}, CAPTION_LINE = {0, 284, 640, 48};
constexpr float DEPTH_FRAME = 0.0101f, DEPTH_CLOCK = 0.1f;
constexpr uint32_t HIGHLIGHT_COLOUR = 0x90700000;
constexpr uint8_t CODE_HIGHLIGHT = 0xF8;  // with a byte that means nothing here
constexpr int MOST_CODES = 256;

struct Line {
    std::vector<Glyph> glyphs;
    bool highlighted = false;
};

Line line_of(ByteView text) {
    Line line;
    ByteReader reader(text);
    for (int count = 0; count < MOST_CODES && reader.remaining() > 0; count++) {
        const uint8_t code = reader.u8();
        if (code == TEXT_END) break;
        const uint8_t page = uint8_t(text_page_of_prefix(code));
        const uint8_t last_byte = page || code == CODE_HIGHLIGHT ? reader.u8() : code;
        if (code == CODE_HIGHLIGHT)
            line.highlighted = true;
        else
            line.glyphs.push_back({page, last_byte});
    }
    return line;
}

// In the middle; what is too long loses both ends.
void draw_glyphs(const Layout& layout, WinRect rect, const std::vector<Glyph>& glyphs) {
    int width = 0;
    for (Glyph glyph : glyphs)
        width += (text_glyph_width(glyph).bearing + text_glyph_width(glyph).advance) * layout.scale;
    int pen = rect.width / 2 - width / 2;
    for (Glyph glyph : glyphs) {
        const auto [bearing, advance] = text_glyph_width(glyph);
        const int x = pen + bearing * layout.scale;
        pen = x + advance * layout.scale;
        if (x < 0 || pen > rect.width) continue;
        win_glyph_cell(layout, rect.corner() + WinPoint(x, 6 * layout.scale), glyph, layout.substitutes_glyphs,
                       INK_WHITE, 0);
    }
}

void draw_line(SceneWindowBatches batches, WinRect place, ByteView text) {
    const Layout layout = bmenu_scene_layout(batches);
    const WinRect rect = at(menu_layout(), place), interior = win_interior(layout, rect);
    const Line line = line_of(text);
    const PackedColours colours = win_colours();
    draw_glyphs(layout, rect, line.glyphs);
    win_border(layout, rect, DEPTH_FRAME);
    win_quad(layout, interior, {colours[0], colours[1], colours[2], colours[3]}, DEPTH_FRAME, batches[SCENE_INTERIOR]);
    if (line.highlighted) win_quad(layout, interior, HIGHLIGHT_COLOUR, DEPTH_FRAME, batches[SCENE_HIGHLIGHT]);
}

}  // namespace

void bmenu_top_texts(SceneWindowBatches batches) {
    const std::optional<GameText> top_line = bmenu_top_line_take();
    // A pause keeps the picture of the frame before btl_paused follows app_paused, and the lines are not to be in it.
    if (app_paused || btl_paused) return;
    if (top_line) draw_line(batches, TOP_LINE, *top_line);
    if (save_record.options & OPTION_CAPTION) draw_line(batches, CAPTION_LINE, bmenu_caption());
}

void bmenu_countdown_draw(SceneWindowBatches batches, int x, int y, uint32_t seconds) {
    constexpr uint32_t LONGEST = 99 * 60 + 59;
    constexpr PieceLook LOOK = {DEPTH_CLOCK, 12};
    if (btl_paused) return;  // it is still in the batch

    const Layout layout = bmenu_scene_layout(batches);
    const WinPoint corner = at(menu_layout(), WinPoint(2 * x, y), WinPoint(x, y - 8));
    const int digit_width = layout.clock_digit.texels.width, colon_width = layout.clock_colon.texels.width;
    const int shown = int(std::min(seconds, LONGEST));
    const int digits[] = {shown / 600, shown / 60 % 10, shown % 60 / 10, shown % 10};
    for (int i = 0; i < 4; i++) {
        const Piece digit =
            piece_move(layout.clock_digit, {digits[i] % 5 * digit_width, digits[i] / 5 * 24 * layout.scale});
        win_piece(layout, corner + WinPoint(i * digit_width + i / 2 * colon_width, 0), digit, LOOK);
    }
    const Piece colon = piece_move(layout.clock_colon, {seconds % 2 ? colon_width : 0, 0});
    win_piece(layout, corner + WinPoint(2 * digit_width, 0), colon, LOOK);
}
