// Opcodes for the dialogue windows.
#include "field/script/ops/op.h"
#include "field/script/texts.h"
#include "ui/dialogue.h"
#include "ui/window.h"

namespace {

constexpr int WINDOW_CORNERS = 4;

// The first operand of all these is the window.
MessageWindow* this_window() { return element(MessageWindows, arg(0)); }

int window_owner() { return this_window() ? msgwin_print_states[arg(0)].owner : FIELD_NONE; }

}  // namespace

Turn fop_message() {
    return next_when(!this_window() || msgwin_message_step(arg(0), fld_text_place(arg(1)), fld_dialogue_host()));
}

Turn fop_ask() {
    if (!this_window()) return next();
    int cursor = arg(4);
    bool closed = msgwin_choice_step(arg(0), fld_text_place(arg(1)), arg(2), arg(3), cursor, fld_dialogue_host());
    store(4, cursor);
    fld.control_lock = closed ? fld.control_lock_saved : 1;
    return next_when(closed);
}

Turn fop_window() {
    if (this_window()) msgwin_define(arg(0), signed_arg(1), signed_arg(2), signed_arg(3), signed_arg(4));
    return next();
}

Turn fop_window_close() {
    if (window_owner() == FIELD_NONE) return next();
    msgwin_request_close(arg(0));
    msgwin_message_step(arg(0), fld_text_place(0), fld_dialogue_host());
    return again();
}

Turn fop_window_close_wait() { return next_when(!this_window() || msgwin_request_close(arg(0))); }

Turn fop_window_resize() {
    if (window_owner() == FIELD_NONE) return fop_window();
    return window_owner() == fld.current_entity ? fop_window_close() : again();
}

Turn fop_window_reset() {
    if (this_window()) msgwin_init(arg(0), FIELD_WINDOW_HEIGHT);
    return next();
}

Turn fop_window_move() {
    if (MessageWindow* window = this_window()) {
        window->x += signed_arg(1);
        window->y += signed_arg(2);
    }
    return next();
}

Turn fop_window_flags() {
    if (MessageWindow* window = this_window()) {
        window->style = arg(1);
        window->options = arg(2);
    }
    return next();
}

Turn fop_window_rows() {
    if (MessageWindow* window = this_window())
        window->height = signed_arg(1) * MESSAGE_LINE_HEIGHT + MESSAGE_FRAME_HEIGHT;
    return next();
}

Turn fop_window_mode() {
    if (MessageWindow* window = this_window()) {
        window->extra_kind = static_cast<MessageExtra>(arg(1));
        window->extra_x = arg(2);
        window->extra_y = arg(3);
    }
    return next();
}

Turn fop_window_number() {
    if (MessageWindow* window = this_window()) {
        window->number = long_arg(1);
        window->number_digits = arg(3);
    }
    return next();
}

// The variable isn't read now: selector 2 is only kept, as its bank.
Turn fop_msg_var() {
    if (!this_window()) return next();
    if (MessageVariable* slot = element(msgwin_print_states[arg(0)].variables, arg(1))) {
        *slot = {static_cast<uint8_t>(bank_id(2)), static_cast<uint16_t>(arg(2))};
    }
    return next();
}

Turn fop_window_colour_get() {
    if (arg(0) >= WINDOW_CORNERS) return next();
    CornerColour colour = win_corner_colour(arg(0));
    for (int channel = 0; channel < 3; channel++) store(1 + channel, colour[channel]);
    return next();
}

Turn fop_window_colour_set() {
    CornerColour colour;
    for (int channel = 0; channel < 3; channel++) colour[channel] = arg(1 + channel);
    if (arg(0) < WINDOW_CORNERS) win_corner_colour(arg(0)) = colour;
    return next();
}

Turn fop_map_name() {
    fld_location_name_set(arg(0));
    return next();
}
