// The configuration screen: the options of the saved game, the windows' colours, the volumes and the keys.
#pragma once

#include "engine/config.h"
#include "engine/input.h"
#include "menu/screens/pen.h"
#include "ui/window.h"

enum ConfigState : int {
    CONFIG_STATE_ROWS,
    CONFIG_STATE_COLOUR_CORNER,
    CONFIG_STATE_COLOUR_EDIT,
    CONFIG_STATE_KEYS,
    CONFIG_STATE_VOLUME,
    CONFIG_STATES,
};

enum ConfigRow : int {
    CONFIG_COLOURS,
    CONFIG_VOLUMES,
    CONFIG_CONTROLS,
    CONFIG_CURSOR,
    CONFIG_TIME_MODE,
    CONFIG_BATTLE_SPEED,
    CONFIG_BATTLE_TEXT_SPEED,
    CONFIG_FIELD_TEXT_SPEED,
    CONFIG_CAMERA,
    CONFIG_SPELL_ORDER,
    CONFIG_ROWS,
};

struct ConfigScreen {
    ConfigState state = CONFIG_STATE_ROWS;
    std::array<ListCursor, CONFIG_STATES> cursors{};
    Volumes volumes{};
    WindowColours colours{};  // they become the windows' when the panel is left

    ButtonMap keys{};  // likewise
    bool waiting_for_key = false;
    int prompt_frames = 0;

    ListCursor& cursor() { return cursors[state]; }
};
inline ConfigScreen config_screen;

constexpr Area CONFIG_HELP_BAR = {0, 0, 640, 51}, CONFIG_WINDOW = {{0, 51, 640, 429}, {0, 26, 320, 214}};

int config_value(ConfigRow row);  // of a row that has one. What lies beyond its range counts as the highest
void config_screen_draw(int frame);

// A value of 0-255 that moves in every step in which left or right is held.
void config_slider_step(uint8_t& value, int frame);
void config_slider_draw(const MenuPen& pen, Spot spot, int value, int most = 255);

// config_colours.cpp
void config_colours_open();
void config_colours_step(int frame);
void config_colours_draw(const MenuPen& pen, int frame);  // the sample, and the panel while that is open

// config_keys.cpp
void keycfg_open();
void keycfg_step();
void keycfg_draw(const MenuPen& pen);
