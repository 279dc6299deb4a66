/*
 * Leads the player from the question whether to go on to the handicap of the next bout.
 * bmw_series_open loads that bout's cells, bmw_series_update takes the confirm button through the
 * phases, and series_step turns and stops the reels during the roulette. All work on
 * btlmenu_series, whose `bout` chooses the reel and goes up when a handicap is accepted.
 */
#include "battle/menu/series.h"

#include <algorithm>
#include <cstdlib>

#include "arena/sounds.h"
#include "battle/menu/prompt.h"
#include "battle/rules/prompts.h"
#include "state/save_vars.h"
#include "ui/input.h"

namespace {

// A set has the first cells of all bouts, then the second ones, then the third.
void load_cells(SeriesState& series, int bout) {
    constexpr size_t SET_SIZE = CELLS_OF_A_BOUT * SERIES_HANDICAPS;
    const bool has_table = series.table.size() >= SERIES_SETS * SET_SIZE;
    for (int i = 0; i < CELLS_OF_A_BOUT; i++) {
        // Cell 1 of bout 3 in set 2 is word 2 * 21 + 1 * 7 + 3 = 52. Its top byte is the code, the
        // rest the points. A table that is too short gives code 0 and no points.
        const uint32_t word = has_table ? series.table[series.set * SET_SIZE + i * SERIES_HANDICAPS + bout] : 0;
        series.cells[bout][i] = {int(word >> 24), word & 0xFFFFFF};
    }
}

void accept_handicap(SeriesState& series) {
    btl_prompt_answer_set(true);
    bmenu_window_close(BMWIN_SERIES_PROMPT);
    btlmenu_window_selector = FOCUS_NONE;
    // Stores the count from before this acceptance, in place of the count plus one that
    // series_step writes during the question.
    save_var_set(VAR_SERIES_STATE, series.bout++);
    series.phase = SeriesPhase::Accepted;
}

void confirm(SeriesState& series) {
    switch (series.phase) {
    case SeriesPhase::Introduction: series.phase = SeriesPhase::Choice; break;
    case SeriesPhase::Choice:
        if (btlmenu_answer_cursor.column != 0) return btl_prompt_answer_set(false);  // it stays open until the end
        series.stop_wait = REEL_STOP_WAIT;
        series.phase = SeriesPhase::Announcement;
        break;
    case SeriesPhase::Announcement:
        btl_sfx_play_ch4(SOUND_REELS_SPIN);
        series.phase = SeriesPhase::Roulette;
        break;
    case SeriesPhase::Roulette:
        if (series.reels[series_reel_in_play()].stopped) series.phase = SeriesPhase::Result;
        break;
    case SeriesPhase::Result: accept_handicap(series); break;
    case SeriesPhase::Accepted: break;
    }
}

}  // namespace

// After the seventh acceptance `bout` is 7, which would lie past the last reel.
int series_reel_in_play() { return std::min(btlmenu_series.bout, SERIES_HANDICAPS - 1); }

SeriesCell series_cell(int reel, int row) {
    const int cells_turned = btlmenu_series.reels[reel].counter / STEPS_OF_A_SERIES_CELL;
    // The remainder can be negative, and abs brings it back to 0 to 2. In the pay row, 0 cells
    // turned give cell 1, and 3 turned give -2 and so cell 2.
    return btlmenu_series.cells[reel][std::abs((row - 1 - cells_turned) % CELLS_OF_A_BOUT)];
}

void bmw_series_open() {
    btlmenu_answer_cursor = TWO_ANSWERS;
    bmenu_turn_windows_close();
    btlmenu_series.phase = SeriesPhase::Introduction;
    load_cells(btlmenu_series, series_reel_in_play());
}

void bmw_series_update() {
    if (!bmenu_has_input(BMWIN_SERIES_PROMPT)) return;
    if (btlmenu_series.phase == SeriesPhase::Choice) win_list_step(btlmenu_answer_cursor);
    if (menu_key_pressed_only(BUTTON_CONFIRM)) confirm(btlmenu_series);
}

void series_step() {
    SeriesState& series = btlmenu_series;
    if (series.phase == SeriesPhase::Choice) save_var_set(VAR_SERIES_STATE, series.bout + 1);
    if (series.phase != SeriesPhase::Roulette) return;
    const int last = series_reel_in_play();
    for (int i = 0; i <= last; i++) reel_turn(series.reels[i], STEPS_OF_A_SERIES_CELL);
    if (!reel_stop_pressed(series.stop_wait)) return;
    series.reels[last].stopped = true;
    btl_sfx_play_ch4(SOUND_REELS_STOP);
}
