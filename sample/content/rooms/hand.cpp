// The picture of the field's marks, in eight cells: the hand that points at the player, and an arrow in four steps.
#include "sample/content/rooms/room_pictures.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

// The field chooses row 0 for the hand, 9 for exits and 4 for other spots.
constexpr int PALETTE_ROWS = 10, EXIT_ROW = 9, SPOT_ROW = 4;

// The letters of the drawings, in the order of the palette: clear, outline, shade, body, shine.
constexpr std::string_view INKS = " #-o*";
const ColourRow GLOVE = {CLEAR, rgb(0x302838), rgb(0xB0A8C0), rgb(0xF0ECE8), WHITE};
const ColourRow EXIT = {CLEAR, rgb(0x482010), rgb(0xD86820), rgb(0xFFB030), rgb(0xFFF0B0)};
const ColourRow SPOT = {CLEAR, rgb(0x103038), rgb(0x209078), rgb(0x50D8A0), rgb(0xD0FFE8)};

using Drawing = std::vector<std::string_view>;

// clang-format off
// The player's head fills the lower left of the hand's cell, so the hand keeps to the upper right and points from there.
const Drawing SMALL_HAND = {
    "     ### ",
    "    #**o#",
    "   #*ooo#",
    "   #ooo-#",
    "  #*#o-# ",
    " #*# ##  ",
    "#o#      ",
    " #       ",
};

const Drawing LARGE_HAND = {
    "          ##   ",
    "         #**#  ",
    "      ###o#**# ",
    "     #**ooo#*o#",
    "    #*oooooo#-#",
    "   #*ooooooo-# ",
    "  #*o#oooooo-# ",
    "  #o#*ooooo--# ",
    "   #*oo#o#o-#  ",
    "  #*oo#o-#--#  ",
    " #*oo-#--###   ",
    "#*oo-# ##      ",
    "#oo-#          ",
    " ###           ",
};

const Drawing ARROW = {
    "     #####     ",
    "     #*o-#     ",
    "     #*o-#     ",
    "  ####*o-####  ",
    "  #****ooo--#  ",
    "   #*oooo--#   ",
    "    #*oo--#    ",
    "     #*o-#     ",
    "      #o#      ",
    "       #       ",
};
// clang-format on

void stamp(IndexedPicture& picture, const Drawing& drawing, Point at, int scale) {
    for (int y = 0; y < std::ssize(drawing) * scale; y++) {
        std::string_view row = drawing[y / scale];
        for (int x = 0; x < std::ssize(row) * scale; x++)
            picture.indices[(at.y + y) * picture.width + at.x + x] = static_cast<uint8_t>(INKS.find(row[x / scale]));
    }
}

Bytes marks_texture(int scale) {
    const int cell = 16 * scale;
    IndexedPicture picture = {8 * cell, cell, std::vector<uint8_t>(8 * cell * cell), GLOVE};
    picture.palette.resize(16, BLACK);
    const Drawing& hand = scale == 1 ? SMALL_HAND : LARGE_HAND;
    stamp(picture, hand, {cell - 1 - static_cast<int>(hand[0].size()), 0}, 1);
    int left = 0;
    for (int drop : {0, 1, 3, 1}) stamp(picture, ARROW, {left += cell, drop * scale}, scale);

    TexOptions options = {.more_rows = std::vector(PALETTE_ROWS - 1, GLOVE)};
    options.more_rows[EXIT_ROW - 1] = EXIT;
    options.more_rows[SPOT_ROW - 1] = SPOT;
    return encode_tex(picture, options);
}

}  // namespace

void add_hand_pictures(Game& game) {
    auto& archive = game.archives["data/field/flevel.lgp"];
    archive.push_back({"hand.tex", marks_texture(1)});
    archive.push_back({"hand_1.tex", marks_texture(2)});
}

}  // namespace sample
