/*
 * Runs each dialogue window as a state machine that moves on by one step per call. A closed window
 * is opened by msgwin_message_step, grows to its full size, prints, waits or scrolls as the text
 * demands, and shrinks until release makes it idle again. Opening, printing and scrolling move on
 * only in the turn of the entity that owns the window, but waits and pauses answer to whoever
 * calls. msgwin_choice_step moves a cursor over the finished text and leaves the rest to
 * msgwin_message_step. The window's state and its print state change together.
 */
#include "ui/dialogue.h"

#include <algorithm>

#include "engine/input.h"
#include "sound/sound.h"
#include "state/text.h"
#include "ui/typing.h"

namespace {

constexpr int LEAST_SIZE = 8;
constexpr int MARGIN = 8, RIGHT_LIMIT = 312, BOTTOM_LIMIT = 224;
constexpr int SCROLL_STEP = 2;
constexpr int CURSOR_EFFECT = 1;

bool confirm_pressed(const DialogueHost& host) { return host.pressed & BUTTON_CONFIRM; }

void new_page(MessageWindow& window, MessagePrintState& print) {
    window.text_length = window.glyph_count = window.text_scroll = window.line_count = print.first_line = 0;
    window.text[0] = TEXT_END;
    print.speed_boost = 1;
    window.state = MESSAGE_PRINTING;
}

void open(MessageWindow& window, MessagePrintState& print, uint32_t text_place, uint8_t owner) {
    new_page(window, print);
    // After new_page, which leaves the window printing. The other order would skip the growing.
    window.state = MESSAGE_OPENING;
    window.shown_width = std::max(window.width / 4, LEAST_SIZE);
    window.shown_height = std::max(window.height / 4, LEAST_SIZE);
    window.cursor_on = false;
    print.owner = owner;
    print.source = text_place;
    print.insert.clear();
    print.budget = print.var_cursor = 0;
}

void grow(MessageWindow& window) {
    // The upper limit comes last so that the size lands exactly on the full one, which the test
    // below needs. A height of 73 starts at 18 and goes 36, 54, 72, 73.
    auto grown = [](int shown, int full) { return std::min(std::max(shown + full / 4, LEAST_SIZE), full); };
    window.shown_width = grown(window.shown_width, window.width);
    window.shown_height = grown(window.shown_height, window.height);
    if (window.shown_width == window.width && window.shown_height == window.height) window.state = MESSAGE_PRINTING;
}

void release(MessageWindow& window, MessagePrintState& print) {
    window.state = MESSAGE_IDLE;
    window.glyph_count = 0;
    print.owner = MESSAGE_NO_OWNER;
}

// True when the window has closed.
bool shrink(MessageWindow& window, MessagePrintState& print, const DialogueHost& host) {
    // Set before the owner is checked: anyone's turn can start the closing, but only the owner's
    // turn shrinks the window.
    window.state = MESSAGE_CLOSING;
    if (print.owner != host.owner) return false;
    // A width of 304 goes 228, 152, 76, 0 and a height of 73 goes 55, 37, 19, 1, so both are small
    // enough at the fourth step. A side that is done early returns to 8 while the other goes on.
    // The least step of 1 keeps a side below 4 moving.
    auto shrunk = [](int shown, int full) { return shown < LEAST_SIZE ? LEAST_SIZE : shown - std::max(full / 4, 1); };
    window.shown_width = shrunk(window.shown_width, window.width);
    window.shown_height = shrunk(window.shown_height, window.height);
    if (window.shown_width > LEAST_SIZE || window.shown_height > LEAST_SIZE) return false;
    release(window, print);
    return true;
}

// The states that only the owner's turn moves on.
void step_as_owner(MessageWindow& window, MessagePrintState& print, const DialogueHost& host) {
    switch (window.state) {
    case MESSAGE_OPENING: return grow(window);
    case MESSAGE_PRINTING: return msgwin_print(window, print, host);
    case MESSAGE_NEW_PAGE: return new_page(window, print);
    case MESSAGE_WAITS_FOR_PAGE:
        if (confirm_pressed(host)) new_page(window, print);
        return;
    case MESSAGE_SCROLLING_LINE:
        // The scroll counts down from 0, and MESSAGE_PAGE_FULL has already taken the first step to
        // -2. Without that step, 0 would pass for a finished line. Seven turns lead to -16, and
        // the next one resumes printing.
        if (window.text_scroll % MESSAGE_LINE_HEIGHT != 0) {
            window.text_scroll -= SCROLL_STEP;
        } else {
            window.state = MESSAGE_PRINTING;
        }
        return;
    case MESSAGE_SCROLLING_PAGE:
        if (window.text_scroll + print.page_scroll_target > 0) {
            // At least a pixel, or the page would stand still as soon as confirm is let go.
            window.text_scroll -= std::max(print.speed_boost / 4, 1);
            // After the scroll, so a faster pace shows from the next turn on.
            msgwin_boost_step(print, host);
        } else {
            window.state = MESSAGE_NEW_PAGE;
        }
        return;
    default: return;
    }
}

void move_cursor(MessageWindow& window, int first_row, int last_row, int& cursor, const DialogueHost& host) {
    auto move = [&](int by, bool has_room) {
        if (has_room) snd_command(SOUND_EFFECT_CHANNEL_5, CURSOR_EFFECT);
        cursor += by;
    };
    if (host.pressed & BUTTON_UP) move(-1, cursor > first_row);
    if (host.pressed & BUTTON_DOWN) move(1, cursor < last_row);
    // Undoes a step past either end, which made no sound, and also brings in a cursor that came
    // from outside the rows.
    cursor = std::min(std::max(cursor, first_row), last_row);
    window.cursor_on = true;
    window.cursor_x = 5;
    window.cursor_y = cursor * MESSAGE_LINE_HEIGHT + 6;
    if (confirm_pressed(host)) snd_command(SOUND_EFFECT_CHANNEL_5, CURSOR_EFFECT);
}

}  // namespace

void msgwin_init(int number, int height) {
    MessageWindow& window = MessageWindows[number];
    // Only the window's number survives; members not listed here return to their defaults.
    window = {.x = MARGIN,
              .y = 149,
              .width = 304,
              .height = static_cast<int16_t>(height),
              .shown_width = 1,
              .shown_height = 1,
              .number = window.number,
              .number_digits = 6};
    if (number == 1) window.y = MARGIN;
    msgwin_print_states[number] = {};
}

void msgwin_setup_all(int height) {
    for (int number = 0; number < MESSAGE_WINDOW_COUNT; number++) msgwin_init(number, height);
}

void msgwin_close_all() {
    for (int number = 0; number < MESSAGE_WINDOW_COUNT; number++) {
        release(MessageWindows[number], msgwin_print_states[number]);
        // Opening a window doesn't reset the pause, so it is cleared here. The windows vanish at
        // once, without shrinking.
        msgwin_print_states[number].pause_frames = 0;
    }
}

bool msgwin_any_open() {
    return std::ranges::any_of(MessageWindows,
                               [](const MessageWindow& window) { return window.state != MESSAGE_IDLE; });
}

bool msgwin_request_close(int number) {
    constexpr MessageState CLOSABLE[] = {MESSAGE_PRINTING,       MESSAGE_PAGE_FULL,       MESSAGE_ENDED,
                                         MESSAGE_SCROLLING_LINE, MESSAGE_WAITS_TO_SCROLL, MESSAGE_WAITS_TO_GO_ON};
    MessageState& state = MessageWindows[number].state;
    if (std::ranges::count(CLOSABLE, state)) state = MESSAGE_CLOSING;
    // True doesn't promise that the window is closing: an idle or paused one is left as it is and
    // also gives true. The shrinking itself is up to later calls of msgwin_message_step.
    return state != MESSAGE_OPENING;
}

void msgwin_define(int number, int x, int y, int width, int height) {
    MessageWindow& window = MessageWindows[number];
    // The right limit wins over the margin: x = 250 with a width of 100 becomes 212, but a width
    // of 310 gives 2.
    window.x = std::min(std::max(x, MARGIN), RIGHT_LIMIT - width);
    window.y = std::min(std::max(y, MARGIN), BOTTOM_LIMIT - height);
    window.width = width;
    window.height = height;
}

bool msgwin_message_step(int number, TextPlace text, const DialogueHost& host) {
    MessageWindow& window = MessageWindows[number];
    MessagePrintState& print = msgwin_print_states[number];
    switch (window.state) {
    case MESSAGE_IDLE:
        if (text && print.owner == MESSAGE_NO_OWNER) open(window, print, *text, host.owner);
        // Without a text, an idle window counts as closed. With one the answer is false, even if
        // another owner still holds the window.
        return !text;
    case MESSAGE_ENDED:
        return confirm_pressed(host) && !(window.options & MESSAGE_STAYS_OPEN) && shrink(window, print, host);
    case MESSAGE_CLOSING: return shrink(window, print, host);
    case MESSAGE_PAUSED:
        // A pause of 3 takes three calls to count down, and the fourth resumes printing.
        if (print.pause_frames == 0) {
            window.state = MESSAGE_PRINTING;
        } else {
            print.pause_frames--;
        }
        break;
    case MESSAGE_PAGE_FULL:
        // Whatever the line count says now: the layout doesn't count an empty last line.
        if (!confirm_pressed(host)) break;
        window.state = MESSAGE_SCROLLING_LINE;
        window.text_scroll -= SCROLL_STEP;
        print.first_line++;
        break;
    case MESSAGE_WAITS_TO_SCROLL:
        if (!confirm_pressed(host)) break;
        window.state = MESSAGE_SCROLLING_PAGE;
        window.text_scroll -= SCROLL_STEP;
        // The scroll is negative, so the page is gone once it reaches minus this: with a line
        // count of 3, at -65.
        print.page_scroll_target = (window.line_count + 1) * MESSAGE_LINE_HEIGHT + 1;
        break;
    case MESSAGE_WAITS_TO_GO_ON:
        if (confirm_pressed(host)) window.state = MESSAGE_PRINTING;
        break;
    default:
        if (print.owner == host.owner) step_as_owner(window, print, host);
    }
    return false;
}

bool msgwin_choice_step(int number, TextPlace text, int first_row, int last_row, int& cursor,
                        const DialogueHost& host) {
    MessageWindow& window = MessageWindows[number];
    // Taken before this call can start the closing, so the cursor is still shown in the frame of
    // the confirm and blinks from the next one.
    bool closing = window.state == MESSAGE_CLOSING;
    if (window.state == MESSAGE_ENDED && (host.answers_close || !(window.options & MESSAGE_STAYS_OPEN))) {
        move_cursor(window, first_row, last_row, cursor, host);
        // Has to precede msgwin_message_step, which then finds the window closing and no longer
        // asks whether it stays open. That is how answers_close takes effect.
        if (confirm_pressed(host)) window.state = MESSAGE_CLOSING;
    }
    bool closed = msgwin_message_step(number, text, host);
    if (closing || closed) window.cursor_on = !closed && !window.cursor_on;  // it blinks while the window closes
    return closed;
}
