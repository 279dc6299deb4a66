// All that spins: the two limits' reels and the series' roulette. The windows' clips cut them.
#include "battle/menu/draw.h"
#include "battle/menu/series.h"
#include "battle/menu/texts.h"
#include "battle/menu/textures.h"
#include "state/save_vars.h"
#include "ui/widgets.h"

namespace {

constexpr float DEPTH = 0.401f;
constexpr int MIDDLE = 320, REEL_WIDTH = 64, SYMBOL_HEIGHT = 96;

// Darkens the top and bottom of that many reels in the window's middle, and answers their left edge.
int shade_reels(const Layout& layout, int count) {
    // Centred on x 320: one reel starts at 288, three at 224 and ten at 0.
    const int left = MIDDLE - count * REEL_WIDTH / 2;
    win_edge_fade(layout, at(layout, WinRect(left, 354, count * REEL_WIDTH, 100)));
    return left;
}

// Symbol 0 has a picture for each reel, and the others follow, three to a row.
void draw_symbol(const Layout& layout, WinPoint place, int reel, int symbol) {
    // Cells 0 to 2 hold symbol 0, one for each reel. Symbol 1 then takes cell 3, the first of the
    // second row, and symbol 4 takes cell 6.
    const int cell = symbol == 0 ? reel : REELS - 1 + symbol;
    const WinRect texels = {cell % REELS * REEL_WIDTH, cell / REELS * SYMBOL_HEIGHT, REEL_WIDTH, SYMBOL_HEIGHT};
    bmenu_picture_draw(layout, at(layout, place), bmenu_reel_picture,
                       win_rect_move(at(layout, texels), {0, at(layout, 0, 64)}), symbol == 0 ? 1 : 2, DEPTH);
}

// The pictures lie five to a row. At 640x480 column 4 starts at 4 * 64 = 256, just where a new
// page begins, so no cell crosses from `main` to `right`.
void draw_handicap(const Layout& layout, WinPoint place, int code) {
    constexpr uint8_t PALETTES[SERIES_HANDICAP_CODES] = {2,  3,  4,  5, 6, 7, 9, 8, 9, 9, 8, 0,
                                                         13, 10, 11, 9, 0, 0, 0, 0, 0, 0, 1, 12};
    // The code comes from the top byte of a table word and can be as high as 255. Without this
    // check it would read past PALETTES.
    if (code >= SERIES_HANDICAP_CODES) return;
    const WinRect texels = {code % 5 * REEL_WIDTH, code / 5 * REEL_WIDTH, REEL_WIDTH, REEL_WIDTH};
    bmenu_picture_draw(layout, at(layout, place), bmenu_series_picture, at(layout, texels), PALETTES[code], DEPTH);
}

void draw_roulette(const Layout& layout) {
    const int count = series_reel_in_play() + 1, left = shade_reels(layout, count);
    for (int reel = 0; reel < count; reel++) {
        // Each step moves the cells down by 8: counter 11 gives 3 * 64 / 8 = 24. At the eighth
        // step this falls back to 0 while series_cell moves on by one, so the motion doesn't jump.
        const int turned =
            btlmenu_series.reels[reel].counter % STEPS_OF_A_SERIES_CELL * REEL_WIDTH / STEPS_OF_A_SERIES_CELL;
        // Row 0 starts above the shaded band, which begins at 354. It is needed late in a cell's
        // turn: after 6 steps its lower edge is at 244 + 48 + 64 = 356.
        for (int row = 0; row < 4; row++)
            draw_handicap(layout, {left + REEL_WIDTH * reel, 244 + REEL_WIDTH * row + turned},
                          series_cell(reel, row).code);
    }
}

void draw_series_choice(const BattleMenuPen& pen) {
    pen.text({32, 364}, BMENU_TEXTS.series_question);
    for (int answer : {0, 1}) pen.text({92 + SERIES_ANSWER_SPACING * answer, 404}, BMENU_TEXTS.series_answers[answer]);
    pen.text({352, 372}, BMENU_TEXTS.series_points, INK_CYAN);
    pen.number({480, 404}, save_var(VAR_SERIES_SCORE), 10);
}

}  // namespace

void bmenu_contents_reels(const Layout& layout) {
    // These reels stand 8 further left than shade_reels would put them, so the edge is worked out
    // here.
    const int left = MIDDLE - REELS * REEL_WIDTH / 2 - 8;
    win_edge_fade(layout, at(layout, WinRect(left, 354, REELS * REEL_WIDTH, 100)));
    for (int reel = 0; reel < REELS; reel++) {
        // A step is 12 pixels. When nothing is turned, the pay row stands at 260 + 96 = 356.
        const int turned = btlmenu_reels.reels[reel].counter % STEPS_OF_A_SYMBOL * SYMBOL_HEIGHT / STEPS_OF_A_SYMBOL;
        for (int row = 0; row < 3; row++)
            draw_symbol(layout, {left + REEL_WIDTH * reel, 260 + SYMBOL_HEIGHT * row + turned}, reel,
                        bmenu_reel_symbol(reel, row));
    }
}

void bmenu_contents_slots(const Layout& layout) {
    const BattleMenuPen pen = {layout, DEPTH};
    const int left = shade_reels(layout, btlmenu_reels.count);
    for (int slot = 0; slot < btlmenu_reels.count; slot++) {
        // While it spins the cells seem to move at half their speed.
        const auto [counter, stopped] = btlmenu_reels.reels[slot];
        // A cell is 32 high and lasts 4 steps. At counter 12 a stopped slot is drawn at 0, with
        // its pay row at 388, while a spinning one would be at 16.
        const int turned = stopped ? 8 * (counter % 4) : 4 * (counter % 8);
        for (int row = 0; row < 5; row++)
            pen.sprite({left + REEL_WIDTH * slot, 324 + 32 * row + turned},
                       {224 - 32 * bmenu_slot_cell(slot, row), 64, 32, 16}, 11);
    }
}

void bmenu_contents_series(const Layout& layout) {
    const BattleMenuPen pen = {layout, DEPTH};
    const int flashing = btlmenu_frame % (INK_WHITE + 1);
    auto announce = [&](int y, std::string_view words) {
        pen.text({MIDDLE - pen.width(text_from_ascii(words)) / 2, y}, words, flashing);
    };
    const int drawn = series_cell(series_reel_in_play()).code;
    switch (btlmenu_series.phase) {
    case SeriesPhase::Introduction: return announce(372, BMENU_TEXTS.series_introduction);
    case SeriesPhase::Choice: return draw_series_choice(pen);
    case SeriesPhase::Announcement: return announce(392, BMENU_TEXTS.series_announcement);
    case SeriesPhase::Roulette: return draw_roulette(layout);
    case SeriesPhase::Result:
        // A code beyond the names leaves out this line, but the one below it still appears.
        if (drawn < SERIES_HANDICAP_CODES) pen.text({170, 372}, BMENU_TEXTS.handicaps[drawn], flashing);
        return pen.text({274, 404}, BMENU_TEXTS.series_result);
    case SeriesPhase::Accepted: return;
    }
}
