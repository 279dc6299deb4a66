// A picture in memory and the few ways to draw on it. Whatever falls outside the picture is dropped.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

namespace sample {

struct Colour {
    uint8_t r = 0, g = 0, b = 0, a = 255;
    bool operator==(const Colour&) const = default;
};

constexpr Colour CLEAR = {0, 0, 0, 0};
constexpr Colour BLACK = {0, 0, 0};
constexpr Colour WHITE = {255, 255, 255};

constexpr Colour rgb(uint32_t hex) {
    return {static_cast<uint8_t>(hex >> 16), static_cast<uint8_t>(hex >> 8), static_cast<uint8_t>(hex)};
}

// `share` runs from 0, all `from`, to 1, all `to`; beyond those it counts as the nearer.
Colour mix(Colour from, Colour to, float share);

struct Point {
    int x, y;
};

struct Rect {
    int x, y, width, height;
};

struct Picture {
    int width = 0, height = 0;
    std::vector<Colour> pixels;  // row after row

    Picture() = default;
    Picture(int width, int height, Colour ground = CLEAR);

    Colour at(int x, int y) const;  // CLEAR outside
    void set(int x, int y, Colour colour);
};

Picture picture_of(int width, int height, const std::function<Colour(int x, int y)>& colour_at);

// These replace pixels, so drawing with CLEAR cuts a hole.
void fill_rect(Picture& picture, Rect rect, Colour colour);
void fill_gradient(Picture& picture, Rect rect, Colour top, Colour bottom);
void fill_ellipse(Picture& picture, Rect bounds, Colour colour);
void fill_polygon(Picture& picture, const std::vector<Point>& corners, Colour colour);
void draw_frame(Picture& picture, Rect rect, Colour colour, int thickness = 1);
void draw_line(Picture& picture, Point from, Point to, Colour colour);

// Lays `source` over the picture as far as its alpha says, each pixel `scale` times as large.
void draw_picture(Picture& picture, Point at, const Picture& source, int scale = 1);

// One pixel, as far as `opacity` says; it gets no clearer than it was.
void blend_pixel(Picture& picture, int x, int y, Colour colour, float opacity);

Picture halve(const Picture& picture);  // each pixel the mean of four
Picture crop(const Picture& picture, Rect rect);

}  // namespace sample
