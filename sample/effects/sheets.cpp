// The three textures that every battle has loaded. Their pictures take their colours from the palette row.
#include "sample/effects/sheets.h"

#include <utility>

#include "sample/effects/page.h"
#include "sample/effects/recipes.h"

namespace sample {
namespace {

constexpr ArtStyle STRIP = {.texels = SHEET_CELL, .frames = SHEET_FRAMES};

ArtStyle strip_with(int count, float turn = 0) {
    ArtStyle style = STRIP;
    style.count = count;
    style.turn = turn;
    return style;
}

// A strip that is two looks in one.
Art both(const Art& first, const Art& second, float share) {
    return {first.style, [=](const Texel& t) { return first.level(t) + share * second.level(t); }};
}

void add_strips(Page& page, std::initializer_list<Art> looks) {
    int top = 0;
    for (const Art& look : looks) page.paint_strip({0, std::exchange(top, top + SHEET_CELL)}, look);
}

void add_rows(Page& page, int first, std::initializer_list<ColourRamp> rows) {
    for (const ColourRamp& colours : rows) page.palette_row(first++, colours);
}

constexpr std::initializer_list<ColourRamp> GLITTER_ROWS = {LEAF,        MINT,    GOLD,  ROSE,   AZURE,     CYAN,
                                                            DUST,        AMBER,   VENOM, VIOLET, LIGHTNING, FIRE,
                                                            WHITE_LIGHT, MAGENTA, FROST, MIST};

Page glitter_sheet() {
    Page page;
    add_strips(page,
               {star(STRIP), star(strip_with(6)), both(star(strip_with(4, 0.125f)), ring(STRIP), 0.5f),
                both(bubble(STRIP), star(STRIP), 0.6f), both(spark(strip_with(8)), glow(STRIP), 0.4f), smoke(STRIP)});
    page.paint({0, 192}, glow({.texels = 64}));
    page.paint({CASTING_SPARKLE.x, CASTING_SPARKLE.y}, star({.texels = CASTING_SPARKLE.width}));
    add_rows(page, 0, GLITTER_ROWS);
    return page;
}

Page fire_and_smoke_sheet() {
    Page page;
    add_strips(page, {blast(STRIP), smoke(STRIP), flame(STRIP), arcs(STRIP), ring(STRIP), bubble(STRIP), glow(STRIP),
                      spark(STRIP)});
    add_rows(page, 0, GLITTER_ROWS);
    return page;
}

Page hit_mark_sheet() {
    constexpr int FIRST_MARK_ROW = 19;
    const auto mark = [](int count = 0, float turn = 0) {
        return ArtStyle{.texels = hit_mark_cell(0, 0).width, .frames = SHEET_FRAMES, .count = count, .turn = turn};
    };
    const Art marks[HIT_MARK_COUNT] = {star(mark(5, -0.25f)),
                                       both(spark(mark(9)), star(mark()), 0.5f),
                                       both(ring(mark()), spark(mark(6)), 0.7f),
                                       blast(mark()),
                                       arcs(mark()),
                                       slash(mark()),
                                       slash(mark(0, 0.3f)),
                                       both(bubble(mark()), spark(mark(7)), 0.6f)};
    Page page;
    add_strips(page, {smoke(STRIP), spark(STRIP)});
    for (int number = 0; number < HIT_MARK_COUNT; number++) {
        for (int frame = 0; frame < SHEET_FRAMES; frame++) {
            const Rect cell = hit_mark_cell(number, frame);
            page.paint({cell.x, cell.y}, marks[number], frame);
        }
    }
    page.palette_row(0, AMBER);
    add_rows(page, FIRST_MARK_ROW, {LIGHTNING, FIRE, ROSE, CYAN, AMBER, GOLD, FROST, VENOM});
    return page;
}

}  // namespace

void add_effect_sheets(Game& game) {
    game.files["data/battle/SEFFECT1.TEX"] = glitter_sheet().encode();
    game.files["data/battle/SEFFECT2.TEX"] = fire_and_smoke_sheet().encode();
    game.files["data/battle/SEFFECT3.TEX"] = hit_mark_sheet().encode();
}

}  // namespace sample
