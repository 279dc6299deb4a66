// The captured screen, cut into tiles that fly off one by one. At rest they make up the whole picture.
#pragma once

#include <functional>

#include "effects/kit/screen_picture.h"

struct FlyingTile {
    static constexpr int SIDE = 8;
    static constexpr int ZOOM = 4;  // they start this many projection distances away

    int x = 0, y = 0;  // of its corner in the picture
    Xyz velocity = {}, spin = {};
    Xyz offset = {}, angles = {};

    void draw(const ScreenPicture& picture) const;
    void move(int gravity);  // its flight towards the eye slows down
};

// `launch` gives each its velocity and spin.
std::vector<FlyingTile> eff_cut_tiles(const std::function<void(FlyingTile& tile, int column, int row)>& launch);
