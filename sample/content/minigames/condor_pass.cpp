// The plan of the paths, and the walk mesh that is laid over it.
#include "sample/content/minigames/condor_pass.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <stdexcept>

#include "sample/numbers.h"

namespace sample::pass {
namespace {

constexpr float HALF_PATH = 36, YARD_RADIUS = 84;
constexpr Point YARD = {288, 464};

// The grid has a corner at the mill.
constexpr int CELL = 32, GRID_LEFT = 16, COLUMNS = 15, ROWS = 32;
constexpr float MOST_PULL = CELL / 2;
constexpr int FIRST_MILL_REGION = 204;

Point grid_point(int column, int row) { return {GRID_LEFT + CELL * column, CELL * row}; }

// Towards the path's painted edge, but not so far that a triangle gets thin.
Point pulled_to_edge(Point corner) {
    const float x = float(corner.x), y = float(corner.y);
    const float pull = std::clamp(beyond_paths(x, y), -MOST_PULL, MOST_PULL);
    const float across = beyond_paths(x + 0.5f, y) - beyond_paths(x - 0.5f, y);
    const float down = beyond_paths(x, y + 0.5f) - beyond_paths(x, y - 0.5f);
    return {int(std::lround(x - pull * across)), int(std::lround(y - pull * down))};
}

// All its corners must reach the edge when they are pulled. Judged by its middle, many a triangle would hang on by a
// single edge, and a marcher who strays into such a tip may never find out again.
bool is_ground(const PassTriangle& triangle) {
    return std::ranges::all_of(triangle,
                               [](Point corner) { return beyond_paths(float(corner.x), float(corner.y)) < MOST_PULL; });
}

bool is_under_mill(const PassTriangle& triangle) {
    return std::ranges::all_of(triangle, [](Point corner) {
        return std::abs(corner.x - MILL.x) <= CELL && corner.y <= MILL.y && corner.y >= MILL.y - CELL;
    });
}

}  // namespace

const std::vector<Point>& waypoints(Way way) {
    static const std::vector<Point> LINES[WAYS] = {
        {{256, 1008}, {272, 928}, {240, 848}, {256, 752}, {208, 672}, {192, 592}, {224, 512}, YARD, MILL},
        {{80, 1008}, {112, 928}, {80, 832}, {112, 736}, {208, 672}, {192, 592}, {224, 512}, YARD, MILL},
        {{432, 1008}, {416, 912}, {448, 816}, {400, 720}, {368, 656}, {384, 576}, {352, 512}, YARD, MILL},
    };
    return LINES[way];
}

float distance_to_line(float x, float y, const std::vector<Point>& line) {
    float nearest = INFINITY;
    for (size_t i = 1; i < line.size(); i++) {
        const Point from = line[i - 1], to = line[i];
        nearest = std::min(nearest, distance_to_stroke(x - from.x, y - from.y, to.x - from.x, to.y - from.y));
    }
    return nearest;
}

float beyond_paths(float x, float y) {
    float beyond = std::hypot(x - YARD.x, y - YARD.y) - YARD_RADIUS;
    for (Way way : {MIDDLE_WAY, WEST_WAY, EAST_WAY})
        beyond = std::min(beyond, distance_to_line(x, y, waypoints(way)) - HALF_PATH);
    return beyond;
}

std::vector<PassTriangle> walk_mesh() {
    std::vector<PassTriangle> mesh, mill;
    std::set<std::pair<int, int>> on_border;
    for (int row = 0; row < ROWS; row++) {
        for (int column = 0; column < COLUMNS; column++) {
            const Point a = grid_point(column, row), b = grid_point(column + 1, row);
            const Point c = grid_point(column + 1, row + 1), d = grid_point(column, row + 1);
            for (const PassTriangle& triangle : {PassTriangle{a, b, d}, PassTriangle{c, d, b}}) {
                if (is_ground(triangle))
                    (is_under_mill(triangle) ? mill : mesh).push_back(triangle);
                else
                    for (Point corner : triangle) on_border.insert({corner.x, corner.y});
            }
        }
    }
    if (mill.size() != 4 || mesh.size() < FIRST_MILL_REGION) throw std::logic_error("the mill doesn't get its regions");
    mesh.insert(mesh.begin() + FIRST_MILL_REGION, mill.begin(), mill.end());

    for (PassTriangle& triangle : mesh)
        for (Point& corner : triangle)
            if (on_border.contains({corner.x, corner.y})) corner = pulled_to_edge(corner);
    return mesh;
}

}  // namespace sample::pass
