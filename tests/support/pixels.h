// Counting and measuring in what was shown.
#pragma once

#include <algorithm>
#include <functional>
#include <numeric>

#include "platform/video/control.h"

// A pixel's channels, from 0 to 255.
constexpr int pixel_red(uint16_t pixel) { return pixel >> 11 << 3; }
constexpr int pixel_green(uint16_t pixel) { return (pixel >> 5 & 63) << 2; }
constexpr int pixel_blue(uint16_t pixel) { return (pixel & 31) << 3; }

inline int drawn_pixels(const VideoPicture& picture, uint16_t ground) {
    return int(picture.pixels.size() - std::ranges::count(picture.pixels, ground));
}
inline int lit_pixels(const VideoPicture& picture) { return drawn_pixels(picture, 0); }

// Of two pictures of one size: in their first rows, or in all.
inline int pixels_apart(const VideoPicture& a, const VideoPicture& b, int rows) {
    return std::inner_product(a.pixels.begin(), a.pixels.begin() + rows * a.width, b.pixels.begin(), 0, std::plus(),
                              std::not_equal_to());
}
inline int pixels_apart(const VideoPicture& a, const VideoPicture& b) { return pixels_apart(a, b, a.height); }

// The outermost pixels that are not the ground's.
struct DrawnExtent {
    int left = 640, right = -1, top = 480, bottom = -1;
};
inline DrawnExtent drawn_extent(const VideoPicture& picture, uint16_t ground) {
    DrawnExtent all;
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++)
            if (picture.at(x, y) != ground)
                all = {std::min(all.left, x), std::max(all.right, x), std::min(all.top, y), y};
    return all;
}
