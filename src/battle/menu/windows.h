// The menu's windows: where each stands, how it opens and closes, and which one has the focus.
#pragma once

#include "ui/layout.h"

// Windows are updated and drawn in this order. The rules know some of the numbers.
enum BattleMenuWindowId : int {
    BMWIN_BASE = 0,
    BMWIN_COMMAND = 1,
    BMWIN_LEFT_COMMAND = 2,
    BMWIN_RIGHT_COMMAND = 3,
    BMWIN_ENEMY_SKILL = 4,
    BMWIN_ITEM = 5,
    BMWIN_MAGIC = 6,
    BMWIN_SUMMON = 7,
    BMWIN_YES_NO = 9,
    BMWIN_CONTROLLED = 19,
    BMWIN_MONEY = 20,
    BMWIN_PREVIEW = 21,
    BMWIN_LIMIT = 24,
    BMWIN_LIMIT_REELS = 26,
    BMWIN_LIMIT_SLOTS = 27,
    BMWIN_SERIES_PROMPT = 28,
    BMWIN_IDS,
};

enum BattleMenuWindowState { BMW_CLOSED, BMW_OPENING, BMW_OPEN, BMW_CLOSING };

struct BattleMenuWindow {
    BattleMenuWindowState state = BMW_CLOSED;
    WinRect area;
    WinPoint shown_size;           // of the part in its middle that is seen
    std::array<WinRect, 2> panes;  // its frames, from its corner; an empty one is none
    float depth = 0;
};
inline std::array<BattleMenuWindow, BMWIN_IDS> btlmenu_windows;

// The focus is a window's id or one of these. The base window never has it.
constexpr int FOCUS_NONE = -1, FOCUS_TARGET = 0;
inline int btlmenu_window_selector = FOCUS_NONE;

inline bool btlmenu_input_taken = false;  // somebody has acted on this step's buttons
inline uint32_t btlmenu_frame = 0;        // counts the steps, for all that blinks

void bmenu_windows_reset();  // all closed, and in their places for the present layout
void bmenu_window_open(BattleMenuWindowId id);
void bmenu_window_focus(BattleMenuWindowId id);  // and open it
void bmenu_window_close(BattleMenuWindowId id);
void bmenu_window_leave(BattleMenuWindowId id);  // close it and go back to the command window

// All that belong to somebody's turn, which leaves the base window and the prompts.
void bmenu_turn_windows_close();

inline bool bmenu_is_open(BattleMenuWindowId id) { return btlmenu_windows[id].state == BMW_OPEN; }
inline bool bmenu_is_closed(BattleMenuWindowId id) { return btlmenu_windows[id].state == BMW_CLOSED; }
inline bool bmenu_has_input(BattleMenuWindowId id) { return btlmenu_window_selector == id && !btlmenu_input_taken; }

// For a press of confirm: takes the input, sounds as the entry is possible or not, and answers which.
bool bmenu_accept(bool possible);

bool bmenu_hidden();                        // the player holds the button that leaves only the base window
bool bmenu_is_seen(BattleMenuWindowId id);  // neither closed nor hidden
bool bmenu_list_open();                     // one of the four that are as wide as the screen
bool bmenu_wide_window_open();              // such a list, or reels
WinRect bmenu_shown_area(BattleMenuWindowId id);

// The two halves of a step. What runs by itself comes before the buttons are read, also in a pause.
void bmenu_windows_run();
void bmenu_windows_update();
