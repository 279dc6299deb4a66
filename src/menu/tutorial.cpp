#include "menu/tutorial.h"

#include <iterator>

#include "menu/main_menu.h"
#include "state/text.h"
#include "ui/input.h"
#include "ui/message_box.h"
#include "ui/text.h"

namespace {

// An op is one byte; its operands follow. Those that are neither here nor a button do nothing.
enum TutorialOp : uint8_t {
    OP_WAIT = 0,  // u16 frames
    OP_FIRST_BUTTON = 2,
    OP_MESSAGE = 16,  // a game text
    OP_END = 17,
    OP_MESSAGE_PLACE = 18,  // u16 x, y
};

constexpr Button BUTTON_OF_OP[] = {BUTTON_UP,        BUTTON_DOWN,   BUTTON_LEFT,    BUTTON_RIGHT,
                                   BUTTON_MENU,      BUTTON_CANCEL, BUTTON_SWITCH,  BUTTON_CONFIRM,
                                   BUTTON_PAGE_DOWN, BUTTON_TARGET, BUTTON_PAGE_UP, BUTTON_CAMERA};

// In steps of the main menu.
constexpr int FIRST_DELAY = 20, BUTTON_DELAY = 20, MESSAGE_DELAY = 80, PLACE_DELAY = 60;
constexpr int LONGEST_MESSAGE = 256;  // characters

struct Tutorial {
    Bytes script;
    size_t position = 0;
    int delay = 0;
    bool waits_for_message = false;
} tutorial;
WinPoint message_place;

ByteView rest_of_script() { return ByteView(tutorial.script).subspan(tutorial.position); }

// A script that is cut short reads as zeros, and ends at its next op.
uint8_t take_byte() { return rest_of_script().empty() ? 0 : tutorial.script[tutorial.position++]; }

uint16_t take_word() {
    const uint8_t low = take_byte();
    return uint16_t(low | take_byte() << 8);
}

void menu_tutorial_message() {
    tutorial.waits_for_message = true;
    menu_msgbox_place(true, message_place);
    menu_msgbox_show(rest_of_script(), INK_WHITE);

    auto at_end_mark = [] { return !rest_of_script().empty() && rest_of_script()[0] == TEXT_END; };
    for (int count = 0; count < LONGEST_MESSAGE && !at_end_mark(); count++)
        if (text_page_of_prefix(take_byte())) take_byte();
    if (at_end_mark()) take_byte();
}

uint32_t menu_tutorial_step() {
    if (tutorial.waits_for_message) {
        tutorial.waits_for_message = menu_msgbox_state() != MSGBOX_IDLE;
        return 0;
    }
    const uint8_t op = rest_of_script().empty() ? uint8_t(OP_END) : take_byte();
    if (op >= OP_FIRST_BUTTON && op < OP_FIRST_BUTTON + std::ssize(BUTTON_OF_OP)) {
        tutorial.delay = BUTTON_DELAY;
        return BUTTON_OF_OP[op - OP_FIRST_BUTTON];
    }
    switch (op) {
    case OP_WAIT: tutorial.delay = take_word(); break;
    case OP_MESSAGE:
        menu_tutorial_message();
        tutorial.delay = MESSAGE_DELAY;
        break;
    case OP_END:
        menu_msgbox_place(false);
        menu_tutorial_running = false;
        break;
    case OP_MESSAGE_PLACE:
        message_place.x = int16_t(take_word());
        message_place.y = int16_t(take_word());
        tutorial.delay = PLACE_DELAY;
        break;
    }
    return 0;
}

uint32_t menu_tutorial_tick() {
    if (tutorial.delay > 0) {
        tutorial.delay--;
        return 0;
    }
    // No screen listens during a transition, so a press would be lost.
    const CommandWindowState state = menu_command_state();
    return state == COMMAND_COLLAPSED || state == COMMAND_LIST ? menu_tutorial_step() : 0;
}

}  // namespace

void menu_tutorial_start(ByteView script) {
    tutorial = {.script = Bytes(script.begin(), script.end()), .delay = FIRST_DELAY};
}

void menu_input_frame() {
    if (menu_tutorial_running) input_override(menu_tutorial_tick());
    menu_buttons_pressed = input_pressed(ALL_BUTTONS);
    menu_buttons_held = input_held(ALL_BUTTONS);
}
