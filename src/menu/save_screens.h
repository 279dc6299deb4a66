// The save screen, and the load screen that is the game's title. Both lead from a file to one of its slots, and only
// one of them is ever open, so they share their state.
#pragma once

#include "menu/save_file.h"
#include "ui/layers.h"
#include "ui/list_cursor.h"

enum class SaveStage {
    Start,  // the title's New Game or Continue
    Files,
    Checking,  // lists the slots, one in each step
    Checked,
    Slots,
    Question,  // before saving
    Working,   // writing or loading
};

enum StartChoice : int { START_NEW_GAME, START_CONTINUE };

struct SaveScreen {
    SavePurpose purpose = SavePurpose::Load;
    bool in_main_menu = false;  // whose command window fades it; otherwise it does that itself
    FadePhase fade = FadePhase::In;
    SaveStage stage = SaveStage::Start;
    int delay = 0;     // steps before the stage goes on
    int progress = 0;  // the slot that is checked next
    bool bar_shown = false;
    bool any_file = false;
    bool new_game = false;
    ListCursor start, files, slots, question;

    bool saving() const { return purpose == SavePurpose::Save; }
    int file() const { return files.row * files.visible_columns + files.column; }
};
inline SaveScreen save_screen;

// As a screen of the main menu.
void save_screen_enter(bool from_field);
void save_screen_update(int frame);

// On their own: one step each. They raise the leave request when they have faded out.
void save_screen_frame();
bool save_load_screen_frame();  // true once a new game has been chosen
void save_screens_reset();      // the next step of either opens it afresh

void save_screen_draw(const SaveScreen& screen, int frame);
