/*
 * Draws the limit gauge, the experience bar and the experience number for the menu screens. Both
 * bars go through one helper, which fills a shaded strip and lays the frame sprite over the pen's
 * corner, and they differ in inset, length and colour.
 */
#include "menu/screens/limit_gauge.h"

#include "party/levels.h"
#include "ui/character_block.h"
#include "ui/sprites.h"
#include "ui/widgets.h"

namespace {

uint32_t limit_bar_colour(const CharacterRecord& character, int frame) {
    constexpr uint8_t GAUGE_FULL = 0xFF;
    constexpr uint32_t FULL_COLOURS[] = {0x90000080, 0x90800080, 0x90800000, 0x90804000,
                                         0x90808000, 0x90408000, 0x90008000, 0x90008080};
    // A full gauge comes before any status and runs through eight colours, two frames each, so the
    // cycle takes 16 frames. Gloom is tested before Wrath and wins if both are set.
    if (character.limit_gauge == GAUGE_FULL) return FULL_COLOURS[frame >> 1 & 7];
    if (character.status & CHARACTER_GLOOM) return 0x90000080;
    return character.status & CHARACTER_WRATH ? 0x90800000 : 0x90802050;
}

void draw_bar(const MenuPen& pen, int inset, int length, uint32_t colour) {
    win_shaded_bar(pen.layout, pen.rect({inset, 0, length, 12}), colour, pen.depth);
    pen.at_depth(pen.depth + 0.001f).sprite({}, SPRITE_BAR_FRAME);
}

}  // namespace

void limit_gauge_draw(const MenuPen& pen, const CharacterRecord& character, int frame) {
    // The value is scaled to the frame's inner length and rounded down: 128 gives 58, and a full
    // 255 gives 115.
    draw_bar(pen, 4, character.limit_gauge * 116 / 256, limit_bar_colour(character, frame));
}

void exp_bar_draw(const MenuPen& pen, const CharacterRecord& character) {
    // The bar is capped at FULL_EXP_BAR and drawn two wide for each step, so a larger value can't
    // run out of the frame.
    draw_bar(pen, 2, 2 * std::min<int>(character.exp_bar, FULL_EXP_BAR), EXP_BAR_COLOUR);
}

void exp_number_draw(const MenuPen& pen, Spot spot, uint32_t points) {
    pen.number(spot, points, 10);
    pen.sprite(spot + Spot(121, 2), SPRITE_POINTS_MARK);
}
