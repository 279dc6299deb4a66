// The two limits that are played on reels: three reels of symbols, and a slot for each technique that is known.
#pragma once

#include "battle/menu/windows.h"

constexpr int CHARACTER_OF_SLOTS = 2, CHARACTER_OF_REELS = 6;
constexpr int SOUND_REELS_SPIN = 467, SOUND_REELS_STOP = 483;

constexpr int REELS = 3, STEPS_OF_A_SYMBOL = 8;
constexpr int MOST_SLOTS = 10, STEPS_OF_A_SLOT_CELL = 4;
constexpr int STRIP_LENGTH = 16;

struct Reel {
    int counter = 0;  // the steps that it has turned in this battle
    bool stopped = false;
};

// A reel that was stopped rolls on to the next whole picture. Answers whether it has moved.
bool reel_turn(Reel& reel, int steps_of_a_picture);

// Whether the player stops a reel in this step. The first presses after a start don't count.
constexpr int REEL_STOP_WAIT = 10;
bool reel_stop_pressed(int& stop_wait);

// Both windows turn the same reels.
struct BattleMenuReels {
    std::array<Reel, MOST_SLOTS> reels;
    int count = 0;
    int next = 0;  // that a press stops
    int stop_wait = 0;

    bool assisted = false;  // the later reels are nudged towards a match; otherwise away from three of a kind
    std::array<int, REELS> nudges{}, pay_line{};

    std::array<int, MOST_SLOTS> techniques{};  // of the slots
};
inline BattleMenuReels btlmenu_reels;

BattleMenuWindowId bmenu_limit_window_of(int member);

// What stands in a row of the window, counted from the top.
constexpr int REEL_PAY_ROW = 1, SLOT_PAY_ROW = 2;
int bmenu_reel_symbol(int reel, int row);
int bmenu_slot_cell(int slot, int row);

void bmenu_reels_start();
void bmenu_reels_step();
void bmw_reels_update();

void bmenu_slots_start();
void bmenu_slots_step();
void bmw_slots_update();

void bmenu_reels_silence();  // before a window is closed over reels that still turn

// For the two windows themselves.
void bmenu_reels_spin(int count);
bool bmenu_reels_all_stopped();
void bmenu_reel_limit_commit();
