// The windows through which rooms and the world map speak.
#pragma once

#include <span>

#include "state/message_window.h"

// Message windows. A frame calls win_msg_draw_all, then win_msg_flush, then sets its own viewport again.
// Each open window is laid out as by win_msg_lay_out, also while drawing is off.
void win_msg_draw_all(std::span<MessageWindow> windows);
void win_msg_flush();
void win_msg_lay_out(MessageWindow& window);  // sets text_length, line_count and overflow; needs no graphics
void win_msg_set_y_offset(int pixels);

// Both requests hold for one frame.
void win_msg_set_dim(bool on, int alpha);  // dims the clocks; the alpha serves all dimming
void win_msg_enable_dim(bool on);          // dims the windows without a clock
