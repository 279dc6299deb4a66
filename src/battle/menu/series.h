// Between the bouts of a series: the question whether to go on, and the roulette that draws the next one's handicap.
#pragma once

#include <vector>

#include "battle/menu/reels.h"

constexpr int SERIES_HANDICAPS = 7;  // eight bouts
constexpr int CELLS_OF_A_BOUT = 3, SERIES_SETS = 128;
constexpr int STEPS_OF_A_SERIES_CELL = 8, SERIES_PAY_ROW = 2;

enum class SeriesPhase { Introduction, Choice, Announcement, Roulette, Result, Accepted };

// The numbers are those of the series' table.
enum SeriesHandicap : int {
    SERIES_NO_ORBS_OF_A_COLOUR = 0,  // five of them
    SERIES_NO_ORBS = 5,
    SERIES_NO_ACCESSORY,
    SERIES_NO_ITEMS,
    SERIES_HALF_DEFENCE,
    SERIES_HALF_ATTACK,
    SERIES_HALF_SPEED,
    SERIES_HALF_AIM,
    SERIES_SMALL,
    SERIES_VENOM,
    SERIES_FROG,
    SERIES_TIME_TAKES_HP,
    SERIES_FIVE_LEVELS,
    SERIES_TEN_LEVELS,
    SERIES_HALF_HP,
    SERIES_HALF_MP,
    SERIES_HALF_HP_AND_MP,
    SERIES_NO_MP,
    SERIES_NO_HANDICAP,
    SERIES_HEAL,
    SERIES_HANDICAP_CODES,
};

struct SeriesCell {
    int code = 0;  // a SeriesHandicap, unless the table is at fault
    uint32_t points = 0;
};

struct SeriesState {
    std::vector<uint32_t> table;
    int set = 0;   // of the table: the play time chooses it
    int bout = 0;  // how many handicaps have been accepted
    SeriesPhase phase = SeriesPhase::Introduction;
    std::array<Reel, SERIES_HANDICAPS> reels;  // one for each, and the earlier ones stay as they stopped
    std::array<std::array<SeriesCell, CELLS_OF_A_BOUT>, SERIES_HANDICAPS> cells;
    int stop_wait = 0;
};
inline SeriesState btlmenu_series;

int series_reel_in_play();
SeriesCell series_cell(int reel, int row = SERIES_PAY_ROW);

void bmw_series_open();
void bmw_series_update();
void series_step();

// Adds the accepted cell's points, and does to the member what it says.
void series_bout_apply();
