// What the files of the window and the input devices share about SDL. Not for use outside this layer.
#pragma once

#include <SDL.h>

#include <cstdint>
#include <functional>

struct Frame565;

// Whether the settings ask for a run without display. Such a run ignores real input devices too.
bool host_runs_unseen();

SDL_Window* host_window();  // null while there is none, and in an unseen run that doesn't use OpenGL

// The largest part of an area that has the shape of the game's picture, centred.
SDL_Rect host_picture_area(int width, int height);
SDL_Point host_picture_point(int window_x, int window_y);  // in the game's pixels
uint32_t host_picture_size();                              // as a message carries it

// The next picture is drawn even if it repeats the last one.
void host_forget_picture();

// Waits until the next picture may be shown.
void host_pace_frame();
// Whether it then also waits for the display, so that it doesn't tear. In a window the desktop sees to that.
bool host_waits_for_display();
const std::function<void(const Frame565&)>& host_frame_watcher();  // empty while nobody watches

// Turns the events that wait into window messages and device states.
void host_pump_events();
void host_drop_messages();

uint8_t host_scan_code(SDL_Scancode key);  // 0 for a key that has none
