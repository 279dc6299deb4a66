// The battle menu's own textures: the reels' symbols, the series' handicaps, and the pattern behind the coins.
// They are drawn at scale 4 and halved for each layout, which smooths their edges.
#include <cmath>

#include "sample/content/menu/menu_pictures.h"
#include "sample/content/menu/sheet.h"
#include "sample/font.h"
#include "sample/formats/tex.h"

namespace sample {
namespace {

// A cell is 128 pixels wide as drawn, 64 after one halving and 32 after two, so a unit is one
// pixel in the smaller layout.
constexpr int SCALE = 4, CELL = 32, SYMBOL_HEIGHT = 48;
constexpr Colour PAPER = rgb(0xF4E8C8), NIGHT = rgb(0x283058), SKIN = rgb(0xF0B888);

void add_texture(Game& game, const std::string& name, const Picture& picture, int palette_rows) {
    const IndexedPicture indexed = quantise(picture, 128, false);
    TexOptions options;
    // The other rows are copies of the picture's own palette, so every row gives the same colours.
    // The count includes the first row and must be at least 1.
    options.more_rows.assign(palette_rows - 1, indexed.palette);
    game.archives[MENU_ARCHIVE].push_back({name + ".tex", encode_tex(indexed, options)});
}

// The reels

void lamp(Sheet& reel) {
    // The glow goes first, because the lamp stands in front of it.
    reel.star({16, 26}, 15, rgb(0xFFD878), 10, 0.7f);
    reel.stroke({{12, 14}, {13, 10}, {16, 9}, {19, 10}, {20, 14}}, 1.2f, SLATE);
    reel.shape({{9, 18}, {23, 18}, {21, 34}, {11, 34}}, SLATE);
    reel.shape({{11, 19}, {21, 19}, {19.5, 33}, {12.5, 33}}, CREAM);
    reel.oval({14, 24, 4, 8}, rgb(0xFF8830));
    reel.shape({{16, 12}, {25, 19}, {7, 19}}, CRIMSON);
    reel.box({9, 34, 14, 3}, CRIMSON);
}

void bell(Sheet& reel) {
    reel.oval({14, 10, 4, 5}, DARK_BRASS);
    reel.oval({13, 32, 6, 6}, SLATE);
    reel.oval({8, 13, 16, 18}, BRASS);
    reel.shape({{8, 22}, {24, 22}, {25, 28}, {29, 33}, {3, 33}, {7, 28}}, BRASS);
    reel.stroke({{4, 33}, {28, 33}}, 2, DARK_BRASS);
    reel.stroke({{13, 17}, {11.5, 21}, {11, 27}}, 1.5, CREAM);
}

void kettle(Sheet& reel) {
    reel.stroke({{11, 22}, {11, 14}, {14, 11}, {21, 11}, {24, 14}, {24, 22}}, 1.8f, DARK_OAK);
    reel.shape({{9, 31}, {4, 28}, {2, 19}, {5, 20}, {9, 25}}, SEA);
    reel.oval({7, 18, 22, 19}, SEA);
    reel.box({10, 34, 16, 3}, NIGHT);
    reel.oval({12, 17, 12, 4}, SKY);
    reel.oval({16, 15, 4, 3}, BRASS);
    reel.stroke({{12.5, 24}, {11, 28}}, 1.5, SKY);
}

void leaf(Sheet& reel) {
    reel.shape({{26, 9}, {28, 19}, {25, 29}, {18, 34}, {9, 33}, {6, 25}, {9, 17}, {16, 12}}, MOSS);
    // The shaded half reuses the leaf's edge from tip to base, and the midrib is then drawn near
    // its closing line.
    reel.shape({{26, 9}, {28, 19}, {25, 29}, {18, 34}, {9, 33}}, DARK_MOSS);
    reel.stroke({{24, 12}, {9, 33}, {6, 39}}, 1.2f, DARK_OAK);
    // Each vein starts 3 units right of the last and 5 higher, from (10, 24) to (16, 14).
    for (int i = 0; i < 3; i++)
        reel.stroke({{10 + 3 * i, 24 - 5 * i}, {12 + 3.5 * i, 29 - 5 * i}, {18 + 3 * i, 30 - 5 * i}}, 0.6f, CREAM);
}

void moon(Sheet& reel) {
    reel.oval({2, 10, 28, 28}, NIGHT);
    reel.oval({5, 14, 20, 20}, CREAM);
    // A disc in the colour of the sky covers most of the moon and leaves a crescent at the left
    // and below. It must stay NIGHT and inside the first disc, or its edge would show.
    reel.oval({11, 13, 16, 17}, NIGHT);
    reel.star({21, 21}, 3.5, WHITE);
}

// Hollis in his straw hat, across all three reels.
Picture face() {
    Sheet face(SCALE, 3 * CELL, SYMBOL_HEIGHT);
    face.box({0, 0, 3 * CELL, SYMBOL_HEIGHT}, SKY);
    for (int x : {14, 72}) face.oval({x, 20, 10, 13}, mix(SKIN, OAK, 0.4f));
    face.oval({19, 6, 58, 41}, SKIN);
    face.oval({2, 6, 92, 11}, DARK_BRASS);
    face.oval({2, 4, 92, 11}, BRASS);
    // The hat's crown begins four units above the sheet, so only its lower part shows.
    face.oval({28, -4, 40, 14}, BRASS);
    face.stroke({{30, 7}, {48, 9}, {66, 7}}, 2, CRIMSON);
    for (int x : {25, 60}) {
        face.oval({x - 1, 29, 12, 7}, mix(SKIN, CRIMSON, 0.35f));
        face.oval({x + 1, 19, 9, 8}, WHITE);
        face.oval({x + 4, 21, 4, 5}, SHADOW);
    }
    face.oval({36, 31, 24, 12}, WINE);
    face.oval({38, 31, 20, 7}, WHITE);
    // Skin over the top of the mouth and teeth bends them into a grin. The nose must follow,
    // because this oval starts at y 27 and the nose ends at 32.
    face.oval({34, 27, 28, 8}, SKIN);
    face.oval({43, 24, 10, 8}, mix(SKIN, OAK, 0.5f));
    return face.picture;
}

void add_reels(Game& game) {
    // 128 by 144 units are 512 by 576 pixels, and 256 by 288 once halved.
    Sheet all(SCALE, 4 * CELL, 3 * SYMBOL_HEIGHT);
    all.put({0, 0}, face());
    // The face holds cells 0 to 2. Cell 3 is column 0 of the second row, and the fifth symbol
    // lands in cell 7, column 1 of the third. The order of the list decides each symbol's place.
    int cell = 3;
    for (auto draw : {lamp, bell, kettle, leaf, moon}) {
        Sheet reel(SCALE, CELL, SYMBOL_HEIGHT);
        reel.box({0, 0, CELL, SYMBOL_HEIGHT}, PAPER);
        draw(reel);
        all.put({cell % 3 * CELL, cell / 3 * SYMBOL_HEIGHT}, reel.picture);
        cell++;
    }
    // Lines on the last unit of each reel, x 31, 63 and 95. They come after the pictures, so that
    // they divide the face as well.
    for (int reel = 1; reel <= 3; reel++) all.box({reel * CELL - 1, 0, 1, 3 * SYMBOL_HEIGHT}, DARK_OAK);

    constexpr int ROWS = 3;
    const Picture large = halve(all.picture);
    add_texture(game, "pomfy2a", crop(large, {0, 0, 256, 256}), ROWS);
    // The first page holds 256 of the 288 rows, and this one the last 32.
    add_texture(game, "pomfy2b", crop(large, {0, 256, 256, 32}), ROWS);
    // Starting at -64 moves the picture down: its 144 rows stand at 64 to 207 of the texture.
    add_texture(game, "pomfy2", crop(halve(large), {0, -64, 128, 256}), ROWS);
}

// The handicaps

void label(Sheet& sign, std::string_view text, int y, int dot, Colour colour) {
    // The whole word's shadow goes before its letters, so no shadow falls on a neighbour. Both
    // passes start from the same centred x. The row y is in units, but dot and drop are in pixels.
    for (auto [drop, ink] : {std::pair{2, SHADOW}, {0, colour}}) {
        int x = (sign.picture.width - text_width(text, dot)) / 2;
        for (char letter : text) {
            draw_rounded_glyph(sign.picture, {x + drop, y * SCALE + drop}, letter - ' ', ink, dot);
            x += (font_glyph(letter - ' ').width + 1) * dot;
        }
    }
}

void orb(Sheet& sign, Point at, int size, Colour colour) {
    sign.oval({at.x, at.y, size, size}, mix(colour, SHADOW, 0.45f));
    // A unit smaller, so that shade remains at the right and below. The glint's place and size are
    // rounded down: at size 18 it is 6 wide and 3 in from the left and top.
    sign.oval({at.x, at.y, size - 1, size - 1}, colour);
    sign.oval({at.x + size / 5, at.y + size / 6, size / 3, size / 3}, mix(colour, WHITE, 0.7f));
}

void strike_out(Sheet& sign) {
    // The wider stroke leaves 0.75 of a unit of dark on either side of the red.
    sign.stroke({{6, 26}, {26, 6}}, 3.5, SHADOW);
    sign.stroke({{6, 26}, {26, 6}}, 2, CRIMSON);
}

// At one and a half times the sign's scale, a 16-unit icon takes 24 of the sign's 32 units, so {4,
// 4} is the middle.
void thing(Sheet& sign, ThingKind kind, Point at) { sign.put(at, thing_icon(SCALE * 3 / 2, kind)); }

void boot(Sheet& sign) {
    sign.shape({{10, 4}, {17, 4}, {17, 12}, {24, 15}, {24, 19}, {10, 19}}, OAK);
    sign.box({9, 4, 9, 3}, CREAM);
    sign.box({10, 18, 14, 2}, DARK_OAK);
}

void frog(Sheet& sign) {
    sign.oval({4, 12, 24, 14}, MOSS);
    for (int x : {7, 17}) {
        sign.oval({x, 7, 8, 9}, MOSS);
        sign.oval({x + 1, 8, 6, 6}, WHITE);
        sign.oval({x + 3, 10, 3, 3}, SHADOW);
    }
    sign.stroke({{9, 19}, {16, 22}, {23, 19}}, 1, DARK_MOSS);
}

void small_figure(Sheet& sign) {
    sign.shape({{16, 14}, {10, 8}, {14, 8}, {14, 4}, {18, 4}, {18, 8}, {22, 8}}, SKY);
    sign.oval({14, 16, 4, 4}, SKIN);
    sign.shape({{16, 19}, {20, 27}, {12, 27}}, CRIMSON);
}

void drop(Sheet& sign) {
    constexpr Colour VENOM = rgb(0xA0D838);
    sign.shape({{16, 4}, {23, 17}, {9, 17}}, VENOM);
    sign.oval({8, 13, 16, 15}, VENOM);
    for (int x : {12, 17}) sign.oval({x, 18, 3, 4}, SHADOW);
}

void hourglass(Sheet& sign) {
    sign.shape({{9, 6}, {23, 6}, {17, 16}, {23, 26}, {9, 26}, {15, 16}}, SKY);
    sign.shape({{16, 19}, {22, 26}, {10, 26}}, BRASS);
    for (int y : {4, 26}) sign.box({7, y, 18, 2}, OAK);
}

void heart(Sheet& sign) {
    // The discs overlap from x 15 to 17, and the triangle below joins them to a point.
    for (int x : {5, 15}) sign.oval({x, 7, 12, 12}, CRIMSON);
    sign.shape({{6, 16}, {26, 16}, {16, 27}}, CRIMSON);
    sign.box({15, 11, 2, 9}, WHITE);
    sign.box({12, 14, 8, 2}, WHITE);
}

// Codes 0 to 4 are one orb each, 16 to 21 are words, and the rest have a case of their own. The
// code must be from 0 to 23, because others would index outside ORBS or WORDS.
void draw_handicap(Sheet& sign, int code) {
    constexpr Colour ORBS[] = {rgb(0x70F080), rgb(0x30B898), rgb(0x68E8F0), rgb(0xFF9838), rgb(0xA868F0)};
    constexpr std::pair<const char*, const char*> WORDS[] = {{"LV", "-5"},  {"LV", "-10"}, {"HP", "1/2"},
                                                             {"MP", "1/2"}, {"HM", "1/2"}, {"MP", "0"}};
    constexpr int FIRST_OF_WORDS = 16;
    // The marks go by range, so a code moved into or out of these groups gains or loses its mark.
    const bool taken_away = code <= 7, halved = code >= 8 && code <= 11;
    switch (code) {
    case 5:
        for (int i = 0; i < 4; i++) orb(sign, {5 + 11 * (i % 2), 5 + 11 * (i / 2)}, 11, ORBS[i + 1]);
        break;
    case 6: thing(sign, ThingKind::Accessory, {4, 4}); break;
    case 7: thing(sign, ThingKind::Item, {5, 4}); break;
    case 8: thing(sign, ThingKind::Armour, {4, 0}); break;
    case 9: thing(sign, ThingKind::Sword, {5, 1}); break;
    case 10: boot(sign); break;
    case 11: thing(sign, ThingKind::Bow, {4, 0}); break;
    case 12: small_figure(sign); break;
    case 13: drop(sign); break;
    case 14: frog(sign); break;
    case 15: hourglass(sign); break;
    case 22: sign.star({16, 17}, 12, BRASS); break;
    case 23: heart(sign); break;
    default:
        // std::ssize is signed, like code. Code 18 isn't below 5, so it takes WORDS[18 - 16],
        // which puts HP above 1/2.
        if (code < std::ssize(ORBS)) {
            orb(sign, {7, 7}, 18, ORBS[code]);
        } else {
            label(sign, WORDS[code - FIRST_OF_WORDS].first, 5, 6, SKY);
            label(sign, WORDS[code - FIRST_OF_WORDS].second, 17, 6, WHITE);
        }
    }
    // The marks come last, since they must lie on the picture.
    if (taken_away) strike_out(sign);
    if (halved) label(sign, "1/2", 21, 4, WHITE);
}

void add_handicaps(Game& game) {
    constexpr int HANDICAPS = 24, COLUMNS = 5, ROWS = 14;
    Sheet all(SCALE, COLUMNS * CELL, COLUMNS * CELL);
    for (int code = 0; code < HANDICAPS; code++) {
        Sheet sign(SCALE, CELL, CELL);
        // The border is one unit, which is still a whole pixel after two halvings.
        sign.box({0, 0, CELL, CELL}, DARK_BRASS);
        sign.box({1, 1, CELL - 2, CELL - 2}, NIGHT);
        draw_handicap(sign, code);
        // Filled row by row: code 7 stands in column 2 of row 1, at (64, 32).
        all.put({code % COLUMNS * CELL, code / COLUMNS * CELL}, sign.picture);
    }
    const Picture large = halve(all.picture);
    // Halved, a sign is 64 pixels and the whole is 320 square. The pages take four by four signs,
    // then the fifth column, then the fifth row. None of the three takes the corner where those
    // two meet, the place of code 24, so one more sign would be lost in this layout.
    add_texture(game, "coloa", crop(large, {0, 0, 256, 256}), ROWS);
    add_texture(game, "colob", crop(large, {256, 0, 64, 256}), ROWS);
    add_texture(game, "coloc", crop(large, {0, 256, 256, 64}), ROWS);
    add_texture(game, "colo", crop(halve(large), {0, 0, 256, 256}), ROWS);
}

// Dim, since numbers stand on it.
void add_coins(Game& game) {
    Sheet pattern(SCALE, 64, 32);
    pattern.box({0, 0, 64, 32}, rgb(0x181c48));
    // The second row is shifted by 16, half the distance between coins. No coin reaches an edge,
    // so copies laid side by side would cut none.
    for (Point at : {Point{2, 1}, {34, 1}, {18, 17}, {50, 17}}) {
        pattern.oval({at.x, at.y, 13, 13}, rgb(0x383048));
        pattern.oval({at.x + 1, at.y + 1, 11, 11}, rgb(0x484048));
        // The hole has the ground's colour and sits in the middle: 5 + 3 + 5 is the coin's 13.
        pattern.box({at.x + 5, at.y + 5, 3, 3}, rgb(0x181c48));
    }
    const Picture large = halve(pattern.picture);
    add_texture(game, "zeni_h", large, 1);
    add_texture(game, "zeni", halve(large), 1);
}

}  // namespace

void add_battle_menu_pictures(Game& game) {
    add_reels(game);
    add_handicaps(game);
    add_coins(game);
}

}  // namespace sample
