// The movie player: one movie at a time, drawn once per game frame. For the main thread only.
// With the OpenGL driver nothing is shown, and every movie has ended as soon as it is started.
#pragma once

#include <functional>
#include <memory>
#include <string>

class MovieStream;  // platform/movie/movie_stream.h

// The player's own log: a hook that writes nothing.
[[gnu::format(printf, 1, 2)]] void movie_log(const char* format, ...);

void movie_system_init();
void movie_system_shutdown();

// Closes the movie before it. A looping movie never ends.
bool movie_create(const std::string& path, bool loop);
void movie_close();  // at any time, also after the graphics have gone

// Plays, with the first frame decoded. Without an open movie it sets "ended", so that nobody waits for ever.
bool AMStart();

// Draws the current frame into the back buffer, inside the caller's scene, then waits until the next one is due.
// True when both were done; always false on the software driver.
bool AMBlt();

bool movie_stop();

// While the window is in the background. A paused movie still counts as playing.
void movie_pause();
void movie_resume();
bool movie_is_paused();
bool movie_restore_surface();

int movie_current_frame();  // from 0; 0 when not playing
bool movie_is_stopped();
bool movie_has_ended();  // until movie_stop, or the next AMBlt of a playing movie
bool movie_is_open();

// Tests put a stream of their own under the player; its null means "can't be opened". An empty opener is FFmpeg again.
using MovieOpener = std::function<std::unique_ptr<MovieStream>(const std::string& path)>;
void movie_set_opener(MovieOpener opener);
