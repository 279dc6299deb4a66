#include "sample/sheet.h"

#include <algorithm>
#include <cmath>

#include "sample/font.h"

namespace sample {

void Sheet::ring(Rect bounds, Colour colour) {
    Sheet alone(scale, bounds.width, bounds.height);
    alone.oval({0, 0, bounds.width, bounds.height}, colour);
    alone.oval({1, 1, bounds.width - 2, bounds.height - 2}, CLEAR);
    put({bounds.x, bounds.y}, alone.picture);
}

void Sheet::plate(Rect area, Colour rim, Colour top, Colour bottom) {
    const auto [x, y, width, height] = area;
    box({x + 1, y, width - 2, height}, rim);
    box({x, y + 1, width, height - 2}, rim);
    wash({x + 1, y + 1, width - 2, height - 2}, top, bottom);
}

void Sheet::line(float x0, float y0, float x1, float y1, Colour colour) {
    draw_line(picture, {int(x0 * scale), int(y0 * scale)}, {int(x1 * scale), int(y1 * scale)}, colour);
}

void Sheet::shape(const std::vector<SheetPoint>& corners, Colour colour) {
    std::vector<Point> points;
    for (SheetPoint spot : corners)
        points.push_back({int(std::lround(spot.x * scale)), int(std::lround(spot.y * scale))});
    fill_polygon(picture, points, colour);
}

void Sheet::stroke(const std::vector<SheetPoint>& path, float width, Colour colour) {
    const int size = std::max(1, int(std::lround(width * scale)));
    for (size_t i = 1; i < path.size(); i++) {
        const SheetPoint from = path[i - 1], to = path[i];
        const int steps = 1 + int(std::max(std::abs(to.x - from.x), std::abs(to.y - from.y)) * scale);
        for (int step = 0; step <= steps; step++) {
            auto pixel = [&](float a, float b) {
                return int(std::lround(std::lerp(a, b, float(step) / steps) * scale - size / 2.0f));
            };
            fill_ellipse(picture, {pixel(from.x, to.x), pixel(from.y, to.y), size, size}, colour);
        }
    }
}

void Sheet::star(SheetPoint middle, float radius, Colour colour, int points, float waist) {
    std::vector<SheetPoint> corners;
    for (int i = 0; i < 2 * points; i++) {
        const float angle = 3.1416f * i / points, reach = i % 2 ? radius * waist : radius;
        corners.push_back({middle.x + reach * std::sin(angle), middle.y - reach * std::cos(angle)});
    }
    shape(corners, colour);
}

void Sheet::text(Point at, std::string_view words, Colour colour, int size) {
    draw_text(picture, pixel(at), words, colour, size * scale);
}

void Sheet::text_centred(Point top_middle, std::string_view words, Colour colour) {
    text({top_middle.x - text_width(words) / 2, top_middle.y}, words, colour);
}

void Sheet::small_letter(Point at, std::string_view dots, Colour colour, int height) {
    const int width = int(dots.size()) / height;
    for (int i = 0; i < std::ssize(dots); i++)
        if (dots[i] == '#') box({at.x + i % width, at.y + i / width, 1, 1}, colour);
}

}  // namespace sample
