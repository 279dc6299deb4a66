#include "sample/picture.h"

#include <algorithm>
#include <cmath>

namespace sample {
namespace {

bool is_inside(const Picture& picture, int x, int y) {
    return x >= 0 && y >= 0 && x < picture.width && y < picture.height;
}

int between(int from, int to, float share) { return std::lround(from + (to - from) * share); }

Colour laid_over(Colour below, Colour above) {
    if (above.a == 0) return below;
    int alpha = between(below.a, 255, above.a / 255.0f);
    Colour result = mix(below, above, static_cast<float>(above.a) / alpha);
    result.a = alpha;
    return result;
}

}  // namespace

Colour mix(Colour from, Colour to, float share) {
    auto channel = [&](uint8_t Colour::*part) -> uint8_t {
        return between(from.*part, to.*part, std::clamp(share, 0.0f, 1.0f));
    };
    return {channel(&Colour::r), channel(&Colour::g), channel(&Colour::b), channel(&Colour::a)};
}

Picture::Picture(int width, int height, Colour ground) : width(width), height(height), pixels(width * height, ground) {}

Colour Picture::at(int x, int y) const { return is_inside(*this, x, y) ? pixels[y * width + x] : CLEAR; }

void Picture::set(int x, int y, Colour colour) {
    if (is_inside(*this, x, y)) pixels[y * width + x] = colour;
}

Picture picture_of(int width, int height, const std::function<Colour(int x, int y)>& colour_at) {
    Picture picture(width, height);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) picture.set(x, y, colour_at(x, y));
    }
    return picture;
}

void fill_rect(Picture& picture, Rect rect, Colour colour) {
    for (int y = rect.y; y < rect.y + rect.height; y++) {
        for (int x = rect.x; x < rect.x + rect.width; x++) picture.set(x, y, colour);
    }
}

void fill_gradient(Picture& picture, Rect rect, Colour top, Colour bottom) {
    for (int row = 0; row < rect.height; row++) {
        float share = static_cast<float>(row) / std::max(rect.height - 1, 1);
        fill_rect(picture, {rect.x, rect.y + row, rect.width, 1}, mix(top, bottom, share));
    }
}

void fill_ellipse(Picture& picture, Rect bounds, Colour colour) {
    for (int row = 0; row < bounds.height; row++) {
        float height = (2 * row + 1.0f) / bounds.height - 1;  // of the row's middle, from -1 to 1
        int margin = std::lround(bounds.width * (1 - std::sqrt(1 - height * height)) / 2);
        fill_rect(picture, {bounds.x + margin, bounds.y + row, bounds.width - 2 * margin, 1}, colour);
    }
}

void fill_polygon(Picture& picture, const std::vector<Point>& corners, Colour colour) {
    std::vector<int> crossings;
    for (int y = 0; y < picture.height; y++) {
        crossings.clear();
        for (size_t corner = 0; corner < corners.size(); corner++) {
            Point a = corners[corner], b = corners[(corner + 1) % corners.size()];
            if ((a.y <= y) != (b.y <= y)) crossings.push_back(between(a.x, b.x, (y + 0.5f - a.y) / (b.y - a.y)));
        }
        std::ranges::sort(crossings);
        for (size_t i = 0; i < crossings.size(); i += 2) {
            fill_rect(picture, {crossings[i], y, crossings[i + 1] - crossings[i], 1}, colour);
        }
    }
}

void draw_frame(Picture& picture, Rect rect, Colour colour, int thickness) {
    fill_rect(picture, {rect.x, rect.y, rect.width, thickness}, colour);
    fill_rect(picture, {rect.x, rect.y + rect.height - thickness, rect.width, thickness}, colour);
    fill_rect(picture, {rect.x, rect.y, thickness, rect.height}, colour);
    fill_rect(picture, {rect.x + rect.width - thickness, rect.y, thickness, rect.height}, colour);
}

void draw_line(Picture& picture, Point from, Point to, Colour colour) {
    int steps = std::max({std::abs(to.x - from.x), std::abs(to.y - from.y), 1});
    for (int step = 0; step <= steps; step++) {
        float share = static_cast<float>(step) / steps;
        picture.set(between(from.x, to.x, share), between(from.y, to.y, share), colour);
    }
}

void draw_picture(Picture& picture, Point at, const Picture& source, int scale) {
    for (int y = 0; y < source.height * scale; y++) {
        for (int x = 0; x < source.width * scale; x++) {
            picture.set(at.x + x, at.y + y, laid_over(picture.at(at.x + x, at.y + y), source.at(x / scale, y / scale)));
        }
    }
}

void blend_pixel(Picture& picture, int x, int y, Colour colour, float opacity) {
    if (opacity > 0) picture.set(x, y, mix(picture.at(x, y), colour, std::min(opacity, 1.0f)));
}

Picture halve(const Picture& picture) {
    Picture half(picture.width / 2, picture.height / 2);
    const auto pair = [&](int x, int y) { return mix(picture.at(x, y), picture.at(x + 1, y), 0.5f); };
    for (int y = 0; y < half.height; y++)
        for (int x = 0; x < half.width; x++) half.set(x, y, mix(pair(2 * x, 2 * y), pair(2 * x, 2 * y + 1), 0.5f));
    return half;
}

Picture crop(const Picture& picture, Rect rect) {
    Picture part(rect.width, rect.height);
    draw_picture(part, {-rect.x, -rect.y}, picture);
    return part;
}

}  // namespace sample
