// The three textures that every battle has loaded. Their pictures take their colours from the palette row.
#include "sample/effects/sheets.h"

#include <utility>

#include "sample/effects/page.h"
#include "sample/effects/recipes.h"

namespace sample {
namespace {

constexpr int SHEET_CELL = 32, SHEET_FRAMES = 8;
constexpr ArtStyle STRIP = {.texels = SHEET_CELL, .frames = SHEET_FRAMES};

ArtStyle strip_with(int count, float turn = 0) {
    ArtStyle style = STRIP;
    style.count = count;
    style.turn = turn;
    return style;
}

// std::exchange hands over the old `top` and then moves it on by a cell, so the order of the list
// is the layout: the fifth look lands at 4 * 32 = 128, where SPLINTER_STRIP of the header expects
// it.
void add_strips(Page& page, std::initializer_list<Art> looks) {
    int top = 0;
    for (const Art& look : looks) page.paint_strip({0, std::exchange(top, top + SHEET_CELL)}, look);
}

void add_rows(Page& page, int first, std::initializer_list<ColourRamp> rows) {
    for (const ColourRamp& colours : rows) page.palette_row(first++, colours);
}

// A ramp's place is its palette row, and the header's constants count on it: GOLD is third, hence
// GOLD_ROW = 2. The sixteen fill rows 0 to 15.
constexpr std::initializer_list<ColourRamp> GLITTER_ROWS = {LEAF,        MINT,    GOLD,  ROSE,   AZURE,     CYAN,
                                                            DUST,        AMBER,   VENOM, VIOLET, LIGHTNING, FIRE,
                                                            WHITE_LIGHT, MAGENTA, FROST, MIST};

// It has colours of its own, since the guns take the row that makes the glitter rose.
Picture muzzle_light() {
    constexpr int SIDE = 64;
    const std::vector<float> levels = look_levels(glow({.texels = SIDE, .gain = 0.6f}), 0);
    Picture picture(SIDE, SIDE);
    for (int n = 0; n < SIDE * SIDE; n++)
        if (levels[n] > 0.02f) picture.set(n % SIDE, n / SIDE, AMBER.at(levels[n]));
    return picture;
}

Page glitter_sheet() {
    constexpr int KICKED_UP_DUST_ROW = 8;
    Page page;
    add_strips(page,
               {star(STRIP), star(strip_with(6)), both(star(strip_with(4, 0.125f)), ring(STRIP), 0.5f),
                both(bubble(STRIP), star(STRIP), 0.6f), both(spark(strip_with(8)), glow(STRIP), 0.4f), smoke(STRIP)});
    // Six strips of 32 end at y = 192, so the light starts there, with the sparkle beside it from
    // x = 64.
    page.paint({0, 192}, muzzle_light(), 32);
    page.paint({CASTING_SPARKLE.x, CASTING_SPARKLE.y}, star({.texels = CASTING_SPARKLE.width}));
    add_rows(page, 0, GLITTER_ROWS);
    // This has to follow add_rows, since it replaces the VENOM just put in row 8.
    page.palette_row(KICKED_UP_DUST_ROW, {{0x000000, 0x403424, 0x8C7858, 0xE0D0B0}});
    page.palette_row(THIN_DUST_ROW, {{0x000000, 0x100808, 0x201810, 0x302418}});
    return page;
}

Page fire_and_smoke_sheet() {
    Page page;
    add_strips(page, {blast(STRIP), smoke(STRIP), flame(STRIP), arcs(STRIP), ring(STRIP), bubble(STRIP), glow(STRIP),
                      spark(STRIP)});
    add_rows(page, 0, GLITTER_ROWS);
    return page;
}

SpriteFrames add_mark(Page& page, const Art& art) {
    SpriteFrames frames;
    for (Rect cell : page.paint_frames(art)) frames.push_back({piece(cell)});
    return frames;
}

struct MarkSheet {
    Page page;
    std::vector<SpriteFrames> tables;
};

// The two cuts share their texels, and so can be twice as large as the bursts.
MarkSheet hit_mark_sheet() {
    constexpr int FIRST_MARK_ROW = 19;
    const auto burst = [](int count = 0, float turn = 0) {
        return ArtStyle{.texels = 24, .frames = SHEET_FRAMES, .count = count, .turn = turn};
    };
    Page page;
    add_strips(page, {star(strip_with(6)), spark(STRIP)});
    const SpriteFrames cut = add_mark(page, slash({.texels = 48, .frames = SHEET_FRAMES, .gain = 1.2f}));
    // The mirrored copy costs no texels. frame[0] is there because add_mark gives a frame exactly
    // one piece.
    SpriteFrames back_cut = cut;
    for (auto& frame : back_cut) frame[0].mirror_x = true;

    // Braced lists are evaluated from left to right, so the bursts are painted in this order,
    // after the cut. A mark's place in the list is its index in the tables.
    const std::vector<SpriteFrames> tables = {add_mark(page, star(burst(5, -0.25f))),
                                              add_mark(page, both(spark(burst(9)), star(burst()), 0.5f)),
                                              add_mark(page, both(ring(burst()), spark(burst(6)), 0.7f)),
                                              add_mark(page, blast(burst())),
                                              add_mark(page, arcs(burst())),
                                              cut,
                                              back_cut,
                                              add_mark(page, both(bubble(burst()), spark(burst(7)), 0.6f))};
    page.palette_row(0, AMBER);
    // Rows run from 19 to 26 in this order, which the spark rows of the header rely on: FIRE is
    // 20, CYAN 22, GOLD 24 and FROST 25.
    add_rows(page, FIRST_MARK_ROW, {LIGHTNING, FIRE, ROSE, CYAN, AMBER, GOLD, FROST, VENOM});
    return {page, tables};
}

}  // namespace

std::vector<SpriteFrames> hit_mark_tables() { return hit_mark_sheet().tables; }

SpriteFrames sheet_strip(int top, int palette_row, int every) {
    SpriteFrames frames;
    // It starts half a step in, so that a thinned strip is sampled evenly: cells 1, 3, 5, 7 for
    // `every` = 2, and 2, 6 for 4. `every` has to be at least 1, or the loop would not advance.
    for (int cell = every / 2; cell < SHEET_FRAMES; cell += every)
        frames.push_back({piece({cell * SHEET_CELL, top, SHEET_CELL, SHEET_CELL}, Anchor::Middle, 0, palette_row)});
    return frames;
}

void add_effect_sheets(Game& game) {
    game.files["data/battle/SEFFECT1.TEX"] = glitter_sheet().encode();
    game.files["data/battle/SEFFECT2.TEX"] = fire_and_smoke_sheet().encode();
    game.files["data/battle/SEFFECT3.TEX"] = hit_mark_sheet().page.encode();
}

}  // namespace sample
