// The main menu's first screen: the party, the time, the place, and the choice of a command. For the main menu itself.
#pragma once

#include "ui/list_cursor.h"

enum class SlideState { In, Still, Out, Gone };
enum class Selection { Command, Member, Order };

constexpr int SLIDE_HOME = 10, SLIDE_AWAY = 70;
constexpr int NO_PICK = -1;

struct MainScreen {
    SlideState slide_state = SlideState::In;
    int slide = SLIDE_AWAY;

    Selection selection = Selection::Command;
    ListCursor commands, members, order;
    int first_pick = NO_PICK;  // the row that is to change places
};
inline MainScreen main_screen;

enum MenuCommand : int {
    MENU_COMMAND_ITEMS,
    MENU_COMMAND_MAGIC,
    MENU_COMMAND_ORBS,
    MENU_COMMAND_EQUIP,
    MENU_COMMAND_STATUS,
    MENU_COMMAND_ORDER,
    MENU_COMMAND_LIMITS,
    MENU_COMMAND_CONFIG,
    MENU_COMMAND_FORMATION,
    MENU_COMMAND_SAVE,
    MENU_COMMAND_QUIT,
};

// As the story has set them. A hidden command still takes its row.
bool menu_command_shown(int command);
bool menu_command_greyed(int command);

void menu_main_enter();
void menu_main_update(int frame);
void menu_main_draw(int frame);
