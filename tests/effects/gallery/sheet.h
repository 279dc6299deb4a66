// Pictures side by side with their labels, for a person to look at.
#pragma once

#include <string>

#include "platform/video/control.h"

struct ContactSheet {
    std::vector<std::pair<std::string, VideoPicture>> cells;  // all of one size

    // As build/pictures/effects/<name>.png
    void save(const std::string& name, int columns = 4) const;
};
