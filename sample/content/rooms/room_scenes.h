// The rooms as the painter takes them.
#pragma once

#include "sample/painter.h"

namespace sample {

constexpr Triple SQUARE_LANTERN = {300, 100, 148};
constexpr Triple YARD_RICK = {-295, 0, 0};  // that with the ladder
constexpr float YARD_RICK_HEIGHT = 80;

Scene square_scene(bool door_open, bool at_dusk = false);
Scene wood_scene();
Scene fair_scene();
Scene yard_scene();

}  // namespace sample
