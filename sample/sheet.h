// A picture that is drawn once for each size of the screen. Places are in 320x240 units, whatever the scale.
#pragma once

#include <string_view>

#include "sample/picture.h"

namespace sample {

// A place between the units.
struct SheetPoint {
    float x, y;

    constexpr SheetPoint(auto across, auto down) : x(float(across)), y(float(down)) {}
};

constexpr int SMALL_LETTER_HEIGHT = 5;

struct Sheet {
    int scale;  // pixels to a unit
    Picture picture;

    Sheet(int scale, int width, int height, Colour ground = CLEAR)
        : scale(scale), picture(width * scale, height * scale, ground) {}

    Point pixel(Point at) const { return {at.x * scale, at.y * scale}; }
    Rect pixels(Rect r) const { return {r.x * scale, r.y * scale, r.width * scale, r.height * scale}; }

    void put(Point at, const Picture& piece) { draw_picture(picture, pixel(at), piece); }
    void box(Rect rect, Colour colour) { fill_rect(picture, pixels(rect), colour); }
    void wash(Rect rect, Colour top, Colour bottom) { fill_gradient(picture, pixels(rect), top, bottom); }
    void oval(Rect rect, Colour colour) { fill_ellipse(picture, pixels(rect), colour); }
    void frame(Rect rect, Colour colour) { draw_frame(picture, pixels(rect), colour, scale); }
    void ring(Rect bounds, Colour colour);
    void plate(Rect area, Colour rim, Colour top, Colour bottom);      // without its corners
    void line(float x0, float y0, float x1, float y1, Colour colour);  // one pixel wide at any scale
    void shape(const std::vector<SheetPoint>& corners, Colour colour);
    void stroke(const std::vector<SheetPoint>& path, float width, Colour colour);
    void star(SheetPoint middle, float radius, Colour colour, int points = 5, float waist = 0.45f);

    // In the dot font, with dots of `size` units.
    void text(Point at, std::string_view words, Colour colour, int size = 1);
    void text_centred(Point top_middle, std::string_view words, Colour colour);
    // For where that font is too high. The rows follow each other, and '#' is a dot.
    void small_letter(Point at, std::string_view dots, Colour colour, int height = SMALL_LETTER_HEIGHT);
};

}  // namespace sample
