/*
 * Runs one dialogue window for the world's script. wm_msg_ask stores the question and makes the
 * first step with the text; wm_msg_update then steps the window once an update until it is idle,
 * and wm_msg_result gives the row. A plain message is a question whose rows are both 0.
 */
#include "world/messages.h"

#include "state/field_words.h"
#include "ui/dialogue.h"
#include "ui/input.h"
#include "ui/message_window.h"
#include "world/files.h"

namespace {

constexpr int WINDOW = 0, WINDOW_HEIGHT = 73;
constexpr uint8_t NOBODY_GLYPH = 0xD2;

// The cursor starts on the last answer.
struct Question {
    int first_row = 0, last_row = 0;  // both 0: a plain message
    int cursor = 0;
} question;

void step_window(TextPlace text) {
    const DialogueHost host = {.texts = wm_files.texts,
                               .held = fld_pads[0].current,
                               .pressed = fld_pads[0].pressed,
                               .answers_close = true,
                               .nobody_glyph = NOBODY_GLYPH};
    if (question.first_row != 0 || question.last_row != 0) {
        msgwin_choice_step(WINDOW, text, question.first_row, question.last_row, question.cursor, host);
    } else {
        msgwin_message_step(WINDOW, text, host);
    }
}

}  // namespace

void wm_msg_init() {
    msgwin_setup_all(WINDOW_HEIGHT);
    win_msg_enable_dim(false);  // a room may have faded out without a window to dim
    question = {};
}

void wm_msg_update() {
    if (!wm_msg_busy()) return;
    // The world's buttons are copied into the field's pads, which the dialogue code reads through
    // its host. `pressed` has to be worked out before `current` is overwritten, or nothing would
    // ever count as newly pressed.
    const uint32_t held = menu_held_mask();
    for (PadWords& pad : fld_pads) {
        pad.pressed = held & ~pad.current;
        pad.current = held;
    }
    // Only the first step, in wm_msg_ask, is given a text.
    step_window({});
    // Typing goes on from the layout, so that can't be left to the drawing.
    if (wm_msg_busy()) win_msg_lay_out(MessageWindows[WINDOW]);
}

void wm_msg_rect(int x, int y, int width, int height) { msgwin_define(WINDOW, x, y, width, height); }

void wm_msg_style(int frame_flags, int behaviour) {
    MessageWindows[WINDOW].style = static_cast<uint8_t>(frame_flags);
    MessageWindows[WINDOW].options = static_cast<int16_t>(behaviour);
}

void wm_msg_show(int text) { wm_msg_ask(text, 0, 0); }

void wm_msg_ask(int text, int first_row, int last_row) {
    if (wm_msg_busy()) return;
    question.first_row = first_row;
    question.last_row = last_row;
    step_window(wm_mes_text(text));
}

void wm_msg_close() { msgwin_request_close(WINDOW); }

bool wm_msg_busy() { return MessageWindows[WINDOW].state != MESSAGE_IDLE; }

// wm_msg_ask leaves the cursor alone, so after a plain message this still gives the row of the
// question before it, or 0 if there was none.
int wm_msg_result() { return wm_msg_busy() ? -1 : question.cursor; }
