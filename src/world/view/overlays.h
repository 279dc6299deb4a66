// What is laid over the whole picture: the fade to black, and two sheets of driving snow.
#pragma once

void wm_overlays_reset();  // leaves the picture black
void wm_overlays_frame();

void wm_fade_out(int speed);
void wm_fade_in(int speed);
bool wm_fade_done();
int wm_fade_level();  // 255 is black
void wm_fade_draw();

void wm_overlays_flash_snow();

// The next two frames of a fade are an opaque grey.
void wm_flash_on();
void wm_flash_off();
void wm_flash_strong_on();
void wm_flash_strong_off();  // ends only a strong one
