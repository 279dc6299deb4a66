// Every kind of vertex, for the device and for all that draws. Colours are 0xAARRGGBB.
#pragma once

#include <cstdint>

struct Vertex {
    float x = 0, y = 0, z = 0, w = 1;
    uint32_t colour = 0xFFFFFFFF;
    uint32_t specular = 0xFF000000;
    float u = 0, v = 0;
};
static_assert(sizeof(Vertex) == 32);
