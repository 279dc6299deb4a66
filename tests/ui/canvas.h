// The drawing library on a headless screen with the sample game's pictures, and what it has put into its batches.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "tests/support/screen.h"
#include "ui/layout.h"

using Quads = std::vector<std::string>;

class MenuCanvas {
public:
    explicit MenuCanvas(GraphicsMode mode, DriverType driver = DriverType::Direct3D);
    ~MenuCanvas();

    // What `draw` leaves in the batches, oldest first in each, as "batch x,y wxh", then for a textured quad
    // "from u,v wxh row n", then the corners' colours unless they are white, then "z depth" unless that is 0.
    Quads quads(const std::function<void()>& draw);

    TempFolder folder;
    std::optional<TestScreen> screen;
};
