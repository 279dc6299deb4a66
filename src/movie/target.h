// Where a movie's pictures are shown: on two textured quads, or with the software driver straight in its frame.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/context.h"
#include "platform/movie/movie_stream.h"
#include "platform/video/surface.h"

// A strip of the picture: the first has its left 256 columns, the second the other 64.
struct MovieQuad {
    Ref<IDirectDrawSurface> texture;  // in system memory, so it may outlive the graphics
    std::array<Vertex, 4> corners;    // clockwise from the top left
};

struct MovieTarget {
    int graphics_mode = 0;
    int height = 0;  // 224 or 240; the width is 320
    bool texture_path = false;
    std::array<MovieQuad, 2> quads;
    std::vector<uint16_t> scaled;  // the picture of a movie that has another size
};

// Null on failure.
std::unique_ptr<MovieTarget> movie_target_create(int movie_height, EngineContext& ctx);
bool movie_target_restore(MovieTarget& target);

bool movie_target_show(const MoviePicture& picture, MovieTarget& target, EngineContext& ctx);
