#include "menu/main_menu.h"

#include <algorithm>

#include "menu/main_screen.h"
#include "menu/save_screens.h"
#include "menu/screens/screens.h"
#include "menu/texts.h"
#include "menu/tutorial.h"
#include "party/party.h"
#include "state/request.h"
#include "state/world_words.h"
#include "ui/input.h"
#include "ui/layers.h"
#include "ui/message_box.h"
#include "ui/text.h"
#include "ui/window.h"

namespace {

constexpr ScreenCallbacks MAIN_SCREEN = {menu_main_enter, menu_main_update};
constexpr ScreenCallbacks SAVE_SCREEN = {[] { save_screen_enter(false); }, save_screen_update};
constexpr ScreenCallbacks SCREEN_13 = {[] { LIMITS_SCREEN.enter(); }, [](int frame) { ITEMS_SCREEN.update(frame); }};

// By MenuScreen. Nothing opens those from 11 on.
constexpr const ScreenCallbacks* SCREENS[] = {
    &MAIN_SCREEN,   &ITEMS_SCREEN,  &MAGIC_SCREEN,     &ORB_SCREEN,   &EQUIP_SCREEN, &STATUS_SCREEN, &LIST6_SCREEN,
    &LIMITS_SCREEN, &CONFIG_SCREEN, &FORMATION_SCREEN, &SAVE_SCREEN,  &EMPTY_SCREEN, &LIST12_SCREEN, &SCREEN_13,
    &ITEMS_SCREEN,  &EQUIP_SCREEN,  &ITEMS_SCREEN,     &ITEMS_SCREEN, &ITEMS_SCREEN, &ITEMS_SCREEN,  &ITEMS_SCREEN,
};

constexpr int TRANSITION_STEPS = 16;
constexpr float DEPTH_COMMANDS = 0.001f, DEPTH_FADE = 0.1f;

struct CommandWindow {
    CommandWindowState state = COMMAND_LIST;
    int transition = 0;  // 0 is full black
    int expansion = 0;
    int chosen_row = 0, previous_row = 0;  // -1 for the main screen
};

CommandWindow window;
bool initialised = false;
int frame_counter = 0;

// ---- The command window

bool fading_out() {
    return window.state == COMMAND_OPENING || window.state == COMMAND_SWITCHING || window.state == COMMAND_CLOSING;
}

void step_fade_out() {
    if (window.transition > 0) {
        bool closes_menu = window.state == COMMAND_CLOSING && main_screen.slide_state == SlideState::Out;
        if (--window.transition > 0 || !closes_menu) return;
        main_screen.slide_state = SlideState::Gone;
        window.state = COMMAND_LIST;
    } else if (window.state == COMMAND_CLOSING) {
        window.state = COMMAND_GROWING;
    } else {
        window.state = COMMAND_FADING_IN;
        SCREENS[menu_state.current_screen]->enter();
    }
}

// The other screens cover the whole picture, and so need no clearing.
void step_fade_in() {
    if (++window.transition < TRANSITION_STEPS - 1) return;
    bool to_list = window.state == COMMAND_GROWING;
    window.state = to_list ? COMMAND_LIST : COMMAND_COLLAPSED;
    menu_set_clear_screen(to_list || menu_state.current_screen == MENU_SCREEN_SAVE);
}

// In LO the names start further right than half of HI, where the hand would cover them.
void draw_command_name(const Layout& layout, int command, int y, int ink) {
    if (command < 0 || command >= MENU_COMMANDS) return;
    win_text(layout, at(layout, {508, 13 + y}, {262, 7 + y}), MENU_TEXTS.commands[command], ink, DEPTH_COMMANDS);
}

void draw_command_frame(const Layout& layout, int y, int height) {
    win_frame(layout, {at(layout, 476), y, at(layout, 164), height}, DEPTH_COMMANDS);
}

void draw_command_list(const Layout& layout) {
    int y = at(layout, 100) * (main_screen.slide - SLIDE_HOME) / SLIDE_HOME;
    for (int command = 0; command < MENU_COMMANDS; command++)
        if (menu_command_shown(command))
            draw_command_name(layout, command, y + at(layout, 26) * command,
                              menu_command_greyed(command) ? INK_GREY : INK_WHITE);
    draw_command_frame(layout, y, at(layout, 312));
}

// One name, in a window that is unfolded by some sixteenths of `growth`.
void draw_folded(const Layout& layout, int command, int sixteenths = 0, int growth = 0) {
    draw_command_name(layout, command, command * at(layout, 26) * sixteenths / TRANSITION_STEPS, INK_WHITE);
    draw_command_frame(layout, 0, at(layout, 51) + at(layout, growth) * sixteenths / TRANSITION_STEPS);
}

void draw_command_window(const Layout& layout, CommandWindowState state) {
    switch (state) {
    case COMMAND_LIST: return draw_command_list(layout);
    case COMMAND_COLLAPSED:
    case COMMAND_FADING_IN: return draw_folded(layout, window.chosen_row);
    case COMMAND_OPENING: return draw_folded(layout, window.chosen_row, window.transition, 286);
    case COMMAND_SWITCHING:
    case COMMAND_CLOSING: return draw_folded(layout, window.previous_row);
    case COMMAND_GROWING: return draw_folded(layout, window.previous_row, window.expansion++, 261);
    }
}

// ---- The driver

void open_menu(ByteView tutorial_script) {
    menu_input_repeat_set();
    window = {};
    menu_state.current_screen = menu_state.previous_screen = MENU_SCREEN_MAIN;
    initialised = true;
    menu_tutorial_running = !tutorial_script.empty();
    if (menu_tutorial_running)
        menu_tutorial_start(tutorial_script);
    else
        menu_msgbox_place(false);
    menu_state.orb_command_shown = menu_command_shown(MENU_COMMAND_ORBS);
    party_recompute_all();
    main_screen = {};
    frame_counter = 0;
    menu_main_enter();
}

void draw_tutorial_hint(const Layout& layout) {
    int width = win_text_width(layout, MENU_TEXTS.tutorial_hint);
    win_text(layout, at(layout, {66, 431}, {34, 216}), MENU_TEXTS.tutorial_hint, INK_GREEN, 0);
    win_frame(layout, at(layout, {53, 418, width + 27, 51}, {27, 209, width + 14, 26}), 0);
}

}  // namespace

void menu_main_frame(ByteView tutorial_script) {
    if (!initialised) open_menu(tutorial_script);
    menu_input_frame();
    if (menu_tutorial_running && frame_counter & 0x10) draw_tutorial_hint(menu_layout());
    menu_msgbox_draw(menu_layout());
    SCREENS[fading_out() ? menu_state.previous_screen : menu_state.current_screen]->update(frame_counter);
    frame_counter++;

    if (main_screen.slide_state != SlideState::Gone) return;
    menu_tutorial_running = initialised = false;
    if (tutorial_script.empty() && !wm_in_menu) app_mode_request = REQ_NONE;
    menu_state.leave_request = true;
}

void menu_main_reset() { initialised = false; }

MenuScreen menu_screen_switch(MenuScreen screen) {
    menu_state.previous_screen = menu_state.current_screen;
    menu_state.current_screen = screen;
    return menu_state.previous_screen;
}

void menu_screen_close() {
    menu_command_set_state(COMMAND_CLOSING, MENU_SCREEN_MAIN);
    menu_screen_switch(MENU_SCREEN_MAIN);
}

CommandWindowState menu_command_state() { return window.state; }

void menu_command_set_state(CommandWindowState state, MenuScreen screen) {
    window.state = state;
    window.previous_row = window.chosen_row;
    window.chosen_row = screen - 1;
    if (fading_out()) window.transition = TRANSITION_STEPS;
    if (state != COMMAND_CLOSING) return;
    main_screen.commands.row = std::clamp(window.previous_row, 0, MENU_COMMANDS - 1);
    window.expansion = 0;
}

void menu_command_window(const Layout& layout) {
    CommandWindowState drawn_as = window.state;
    if (fading_out())
        step_fade_out();
    else if (window.state == COMMAND_FADING_IN || window.state == COMMAND_GROWING)
        step_fade_in();
    draw_command_window(layout, drawn_as);

    bool at_rest = window.state == COMMAND_COLLAPSED || window.state == COMMAND_LIST;
    if (!at_rest || main_screen.slide_state == SlideState::Gone)
        menu_fade_overlay((255 - 16 * window.transition) & 0xFF, DEPTH_FADE);
}
