// The sheets of the display. The game knows where each sprite lies: src/minigames/condor/view/sprites.h.
#include "sample/content/minigames/condor_pass.h"
#include "sample/font.h"
#include "sample/formats/tex.h"

namespace sample::pass {
namespace {

// Draws the display's text, panels, lamps and pointers at either size and packs them as tex files.
// Each drawing function lays out a sheet in units of the small size, and the sheet's scale turns
// these into pixels. The finished sheets are cut into pages of 256 pixels, and each page is
// reduced to 16 colours of its own. Eight palette rows then recolour the same pixels for other
// states, which works by comparing exact colours, so the named constants used in the drawing
// matter as much as the shapes.
constexpr int SHEET = 256;
constexpr Colour RIM = rgb(0xC8DCFF), LAMP = rgb(0x70F070), WARNING = rgb(0xF03828);

// The palette rows that differ from the first.
enum { ROW_UNLIT = 1, ROW_SLOW = 2, ROW_ENEMY = 3, ROW_HEALING = 4, PALETTE_ROWS = 8 };

// Recolours one palette entry for a row. The outline and the clear colour stay as they are in each
// row. Row 2 changes nothing but LAMP, row 3 turns the navy and the rim to reds, and rows 5 to 7
// repeat row 0. A shade that is merely close to LAMP, NAVY or RIM isn't recognised, so what should
// change with the row must be painted in exactly that constant.
Colour in_row(Colour colour, int row) {
    if (row == 0 || colour == CLEAR || colour == INK) return colour;
    if (row == ROW_UNLIT) return rgb(0x586078);
    if (row == ROW_SLOW && colour == LAMP) return rgb(0x385040);
    if (row == ROW_ENEMY) return colour == NAVY ? rgb(0x500810) : colour == RIM ? THEIR_RED : colour;
    return row == ROW_HEALING ? LAMP : colour;
}

// Called once for each page, so the limit of 16 colours holds for a page and not for the whole
// sheet. Colours added to a drawing count against it.
Bytes encode_sheet(const Picture& picture) {
    return encode_tex_rows(quantise(picture, 16, false), PALETTE_ROWS, in_row);
}

// The game draws these half translucent.
void panel(Sheet& sheet, Rect rect) { sheet.plate(rect, RIM, NAVY, NAVY); }

void add_panels(Sheet& sheet) {
    for (Rect rect : {Rect{0, 0, 96, 48},
                      {96, 0, 64, 16},
                      {0, 48, 96, 64},
                      {96, 72, 96, 36},
                      {0, 114, 104, 22},
                      {0, 144, 256, 24},
                      {0, 200, 112, 30}})
        panel(sheet, rect);
    shadowed_text(sheet, {8, 21}, "HP", WHITE);
    shadowed_text(sheet, {4, 205}, "Purse", WHITE);
    shadowed_text(sheet, {4, 217}, "Price", WHITE);

    // The type's panel lies in two halves side by side.
    Sheet whole(sheet.scale, 96, 64);
    // Painted in one piece and cut afterwards, so that the rim runs around the outside only and
    // not along the cut. The cut at row 32 passes between "Health" at 23 and "Attack" at 36; a
    // label moved across it would be split.
    panel(whole, {0, 0, 96, 64});
    for (auto [y, label] : {std::pair{23, "Health"}, {36, "Attack"}, {49, "Reach"}})
        shadowed_text(whole, {8, y}, label, WHITE);
    const int scale = sheet.scale;
    // These copies work in pixels, so the scale is multiplied in by hand. The lower half goes to
    // the right of the upper one: "Attack" ends up at 104, 172.
    for (int half : {0, 1})
        draw_picture(sheet.picture, {96 * half * scale, 168 * scale},
                     crop(whole.picture, {0, 32 * half * scale, 96 * scale, 32 * scale}));
}

Sheet panels_and_lamps(int scale) {
    Sheet sheet(scale, SHEET, SHEET);
    add_panels(sheet);

    // Walking, fighting, tending; the menu's cursor; a lamp of the speed.
    rimmed_shape(sheet, {{135, 122}, {139, 122}, {139, 128}, {143, 130}, {143, 132}, {135, 132}}, OUR_BLUE);
    rimmed_shape(sheet, {{159, 121}, {158, 125}, {152, 131}, {150, 133}, {148, 131}, {150, 129}, {155, 122}}, GOLD);
    rimmed_shape(sheet,
                 {{167, 122},
                  {171, 122},
                  {171, 125},
                  {174, 125},
                  {174, 129},
                  {171, 129},
                  {171, 132},
                  {167, 132},
                  {167, 129},
                  {164, 129},
                  {164, 125},
                  {167, 125}},
                 LAMP);
    rimmed_shape(sheet, {{213, 122}, {222, 127}, {213, 132}}, GOLD);
    sheet.box({240, 120, 16, 7}, INK);
    // The lamp must be exactly LAMP, since that is the colour the slow row darkens. The green
    // cross and the confirm button share it and darken in that row as well.
    sheet.box({241, 121, 14, 5}, LAMP);
    shadowed_text_centred(sheet, {224, 87}, "Fast", PAPER);
    shadowed_text_centred(sheet, {224, 97}, "Slow", PAPER);

    // Cancel and confirm, up and pressed.
    for (int pressed : {0, 1}) {
        // The pressed pair is the same drawing 18 lower.
        const int y = 170 + 18 * pressed;
        rimmed_oval(sheet, {226, y, 12, 11}, WARNING);
        shadowed_text(sheet, {230, y + 1}, "x", PAPER);
        rimmed_oval(sheet, {242, y, 12, 11}, LAMP);
        rimmed_shape(sheet, {{244, y + 5}, {247, y + 6}, {251, y + 2}, {252, y + 3}, {247, y + 9}}, PAPER);
    }
    return sheet;
}

void add_battle_frame(Sheet& sheet) {
    // Three nested boxes, each a unit smaller on every side. The last one clears the inside again
    // and leaves a hollow frame, whose opening is 6 wide like the red bar beside it.
    sheet.box({3, 17, 10, 100}, INK);
    sheet.box({4, 18, 8, 98}, RIM);
    sheet.box({5, 19, 6, 96}, CLEAR);
    sheet.box({21, 16, 6, 32}, WARNING);
    sheet.box({22, 16, 1, 32}, THEIR_RED);
    shadowed_text(sheet, {33, 23}, "ours", OUR_BLUE);
    shadowed_text(sheet, {42, 32}, "foes", THEIR_RED);
    rimmed_oval(sheet, {34, 1, 12, 12}, GOLD);
    shadowed_text(sheet, {49, 4}, "Mill!", GOLD);
}

// Pointers have their tip at (4, 32) of their cell.
Sheet pointers(int scale) {
    Sheet sheet(scale, SHEET, SHEET);
    add_battle_frame(sheet);
    rimmed_shape(sheet, {{36, 79}, {37, 63}, {41, 68}, {48, 59}, {52, 62}, {45, 71}, {51, 73}}, PAPER);
    rimmed_oval(sheet, {81, 65, 12, 12}, WARNING);
    sheet.box({84, 70, 6, 2}, PAPER);
    rimmed_shape(sheet, {{35, 86}, {37, 86}, {37, 111}, {35, 111}}, PAPER);
    rimmed_shape(sheet, {{37, 86}, {47, 91}, {37, 96}}, GOLD);
    for (int bob = 0; bob < 3; bob++) {
        // The arrow sits one unit lower in each cell of 32: its tip is at 38, 71 and 104, which is
        // 22, 23 and 24 below the tops of the cells.
        const int y = 16 + 32 * bob + 22 + bob;
        rimmed_shape(sheet, {{112, y}, {119, y + 7}, {105, y + 7}}, GOLD);
    }
    for (auto [row, words] : {std::pair{0, "Attack"}, {2, "Heal"}, {3, "Go here"}, {4, "Stay"}})
        shadowed_text(sheet, {145, 16 * row + 6}, words, GOLD);
    for (auto [row, words] : {std::pair{0, "Bomb"}, {2, "Dismiss"}, {3, "Move"}, {5, "Turn"}})
        shadowed_text(sheet, {194, 16 * row + 4}, words, PAPER);
    shadowed_text_centred(sheet, {24, 132}, "PAUSE", GOLD);
    return sheet;
}

Sheet messages(int scale) {
    // The number is the message's row, 16 units high, and not a running count. Rows left out stay
    // blank, and moving a message means changing its number.
    constexpr std::pair<int, const char*> MESSAGES[] = {
        {0, "has met the enemy. Have a look?"},
        {1, "Here they come. Hold the pass!"},
        {2, "The pass is held. Victory!"},
        {3, "has arrived. New orders?"},
        {4, "Left and right aim.  Enter: shoot there."},
        {7, "The mill is lost.  Enter: go on."},
        {10, "has felled an enemy. New orders?"},
        {12, "Enter: buy a unit.  Backspace: to battle."},
        {13, "Shall the battle begin?"},
    };
    Sheet sheet(scale, SHEET, SHEET);
    for (auto [row, words] : MESSAGES) shadowed_text_centred(sheet, {SHEET / 2, 16 * row + 1}, words, PAPER);
    shadowed_text(sheet, {2, 228}, "Yes", PAPER);
    shadowed_text(sheet, {42, 230}, "Not yet", PAPER);
    return sheet;
}

Sheet names_and_digits(int scale) {
    Sheet sheet(scale, SHEET, SHEET);
    // Placed by the type's number, six to a column, whatever the order of the descriptions: RAIDER
    // is 17 and goes to 128, 116. That is the lowest row there can be, and it must stay above 128,
    // because at twice the size only the upper two pages of this sheet are written.
    for (const Description& unit : descriptions())
        shadowed_text(sheet, {64 * (unit.type / 6), 36 + 16 * (unit.type % 6)}, unit.name, GOLD);
    for (int digit = 0; digit < 10; digit++) {
        shadowed_text(sheet, {129 + 8 * digit, 4}, std::to_string(digit), GOLD);
        shadowed_text(sheet, {129 + 8 * digit, 16}, std::to_string(digit), PAPER);
    }
    // The signs continue the row of pale digits in the same steps of 8, so glyph 12 lies at 225.
    for (auto [glyph, sign] : {std::pair{12, "/"}, {13, "-"}, {14, "-"}})
        shadowed_text(sheet, {129 + 8 * glyph, 16}, sign, PAPER);
    rimmed_oval(sheet, {219, 26, 5, 5}, GOLD);
    return sheet;
}

// The game has this one in the small size only. The two columns stand under the previews.
Picture captions() {
    Sheet sheet(1, SHEET, SHEET);
    for (const Description& unit : descriptions()) {
        if (unit.type >= CHIEF) continue;
        // Closes the gap in the type numbers between FIREPOT and HERBALIST. GUARD gets cell 0,
        // FIREPOT 7, HERBALIST 8 and SAPPER 9, and cells run down in columns of four, so SAPPER's
        // text starts at 160, 32. BOMB would fall on FIREPOT's cell, but it has no description.
        const int cell = unit.type > FIREPOT ? unit.type - HERBALIST + 8 : unit.type - GUARD;
        const int x = 80 * (cell / 4), y = 32 * (cell % 4);
        std::string_view lines = unit.caption;
        for (int line = 0; !lines.empty(); line++) {
            const std::string_view words = lines.substr(0, lines.find('\n'));
            shadowed_text(sheet, {x + 1, y + 9 * line}, words, PAPER);
            // The last line has no line break after it, so the step past the break is limited to
            // what is left. An empty caption never enters the loop.
            lines.remove_prefix(std::min(words.size() + 1, lines.size()));
        }
        // A zero type means that the unit has no pair. The units that do have one leave their
        // caption empty, as both would be written in the same place.
        if (!unit.beats) continue;
        shadowed_text_centred(sheet, {x + 19, y + 5}, "beats", LAMP);
        shadowed_text_centred(sheet, {x + 19, y + 15}, name_of(unit.beats), PAPER);
        shadowed_text_centred(sheet, {x + 62, y + 5}, "fears", THEIR_RED);
        shadowed_text_centred(sheet, {x + 62, y + 15}, name_of(unit.fears), PAPER);
    }
    return sheet.picture;
}

}  // namespace

void rimmed_oval(Sheet& sheet, Rect rect, Colour colour) {
    const auto [x, y, width, height] = sheet.pixels(rect);
    // The rim is one pixel wide at either scale, because the rectangle has been turned into pixels
    // before it grows.
    fill_ellipse(sheet.picture, {x - 1, y - 1, width + 2, height + 2}, INK);
    fill_ellipse(sheet.picture, {x, y, width, height}, colour);
}

void rimmed_shape(Sheet& sheet, std::vector<Point> corners, Colour colour) {
    // Four dark copies, each a pixel off to one side, make the rim. The unshifted one must come
    // last to cover their middle.
    for (Point shift : {Point{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {0, 0}}) {
        std::vector<Point> pixels = corners;
        for (Point& corner : pixels) corner = {corner.x * sheet.scale + shift.x, corner.y * sheet.scale + shift.y};
        fill_polygon(sheet.picture, pixels, shift.x || shift.y ? INK : colour);
    }
}

void shadowed_text(Sheet& sheet, Point at, std::string_view words, Colour colour) {
    const int scale = sheet.scale;
    const auto [x, y] = sheet.pixel(at);
    // The sides get a rim of one pixel, while the shadow below moves by a whole unit and so grows
    // with the scale. The words themselves come last, on top of the dark copies.
    for (Point shift : {Point{-1, 0}, {1, 0}, {0, scale}, {scale, scale}, {0, 0}})
        draw_text(sheet.picture, {x + shift.x, y + shift.y}, words, shift.x || shift.y ? INK : colour, scale);
}

void shadowed_text_centred(Sheet& sheet, Point top_middle, std::string_view words, Colour colour) {
    shadowed_text(sheet, {top_middle.x - text_width(words) / 2, top_middle.y}, words, colour);
}

// At twice the size a sheet is cut into pages "a" to "d".
std::vector<ArchiveMember> sheets(int scale) {
    struct Drawn {
        std::string name;
        Sheet sheet;
        int pages;
    };
    std::vector<ArchiveMember> files;
    for (const Drawn& drawn : {Drawn{"eunit00", panels_and_lamps(scale), 4},
                               {"eunit01", pointers(scale), 4},
                               {"emes00", messages(scale), 4},
                               {"emes01", names_and_digits(scale), 2}}) {
        // Pages go left to right and then down, so "c" is the lower left quarter. The small size
        // makes one file without a letter. A sheet with two pages keeps only its upper half.
        for (int page = 0; page < (scale == 1 ? 1 : drawn.pages); page++) {
            const std::string letter = scale == 1 ? "" : std::string(1, char('a' + page));
            files.push_back(
                {drawn.name + letter + ".tex",
                 encode_sheet(crop(drawn.sheet.picture, {page % 2 * SHEET, page / 2 * SHEET, SHEET, SHEET}))});
        }
    }
    if (scale == 1) files.push_back({"emes08.tex", encode_sheet(captions())});
    return files;
}

}  // namespace sample::pass
