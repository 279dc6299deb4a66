// The sample game's movies: the two logos, one clip under every other name that the game asks for, and the field
// movies' camera files.
#pragma once

#include "sample/formats/avi.h"
#include "sample/game.h"

namespace sample {

constexpr int CLIP_FRAMES = 30;

// A star that lights up over the sea, 320 pixels wide and two seconds long.
Clip make_star_clip(int height, bool with_sound);

void add_movies(Game& game);

}  // namespace sample
