// The window in which the world's script speaks and asks: the first of the dialogue windows.
#pragma once

void wm_msg_init();
void wm_msg_update();  // once an update

void wm_msg_rect(int x, int y, int width, int height);
void wm_msg_style(int frame_flags, int behaviour);

// Both do nothing while the window is open.
void wm_msg_show(int text);
void wm_msg_ask(int text, int first_row, int last_row);

void wm_msg_close();
bool wm_msg_busy();
int wm_msg_result();  // the chosen row; -1 while the window is open
