// The main menu: the driver that runs whichever of its screens is current, and the command window that they all show.
#pragma once

#include <cstdint>

#include "menu/module.h"
#include "platform/bytes.h"
#include "ui/layout.h"

// One logic step. With a script, the menu plays it as a tutorial.
void menu_main_frame(ByteView tutorial_script);
void menu_main_reset();  // the next step opens the menu afresh
void menu_main_close();  // for a screen that has just closed itself: the whole menu follows

MenuScreen menu_screen_switch(MenuScreen screen);  // answers the one that was current
void menu_screen_close();                          // starts the fade back to the main screen

enum CommandWindowState : int {
    COMMAND_COLLAPSED,  // an open screen has the input
    COMMAND_LIST,       // the main screen has it
    COMMAND_OPENING,
    COMMAND_FADING_IN,
    COMMAND_SWITCHING,
    COMMAND_CLOSING,
    COMMAND_GROWING,
};
CommandWindowState menu_command_state();

// Goes with menu_screen_switch. A screen hands over to another with COMMAND_SWITCHING.
void menu_command_set_state(CommandWindowState state, MenuScreen screen);

// Steps and draws the window, and fades between screens. Every screen calls it once in each step.
void menu_command_window(const Layout& layout);
