#include "field/walking/geometry.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/numbers.h"

namespace {

constexpr double RADIANS_PER_DIRECTION = 2 * std::numbers::pi / 256;

const auto FLD_SINE_TABLE = [] {
    std::array<int16_t, 256> table;
    for (int k = 0; k < 256; k++) table[k] = static_cast<int16_t>(std::sin(k * RADIANS_PER_DIRECTION) * 4096);
    return table;
}();

// The direction whose sine is k / 128, up to an eighth of a turn.
const auto FLD_ASIN_TABLE = [] {
    std::array<int16_t, 129> table;
    for (int k = 0; k <= 128; k++) table[k] = std::min(std::lround(std::asin(k / 128.0) / RADIANS_PER_DIRECTION), 32L);
    return table;
}();

int signed_asin(int sine) { return sine < 0 ? -FLD_ASIN_TABLE[-sine] : FLD_ASIN_TABLE[sine]; }

Wide3 edge_of(const WalkTriangle& triangle, int k) {
    return wide(triangle.corners[(k + 1) % 3]) - wide(triangle.corners[k]);
}

// The first edge that has the point on its outer side, or -1.
int edge_crossed(const WalkTriangle& triangle, int x, int y) {
    for (int k = 0; k < 3; k++) {
        Wide3 edge = edge_of(triangle, k);
        if (edge.y * (x - triangle.corners[k].x) - edge.x * (y - triangle.corners[k].y) < 0) return k;
    }
    return -1;
}

bool can_enter(int triangle) {
    if (triangle < 0 || triangle >= std::ssize(fld_file.walkmesh)) return false;
    size_t byte = triangle / 8;
    return byte >= fld.triangle_blocks.size() || !(fld.triangle_blocks[byte] >> triangle % 8 & 1);
}

bool between(int64_t value, int a, int b) { return value >= std::min(a, b) && value <= std::max(a, b); }

}  // namespace

int fld_dir_sin(int direction) { return FLD_SINE_TABLE[direction & 255]; }

int fld_dir_cos(int direction) { return FLD_SINE_TABLE[(direction + 64) & 255]; }

Bearing fent_direction_to(Point32 from, Point32 to) {
    int64_t dx = to.x - from.x, dy = to.y - from.y;
    int distance = float_to_int(std::sqrt(dx * dx + dy * dy));
    if (distance == 0) return {0, 0};
    int ux = dx * 4096 / distance / 32, uy = dy * 4096 / distance / 32;

    // The smaller component says more exactly how far the direction lies from the nearest axis.
    int direction = ux * ux <= uy * uy ? (uy <= 0 ? signed_asin(ux) : 128 - signed_asin(ux))
                                       : (ux > 0 ? 64 + signed_asin(uy) : 192 - signed_asin(uy));
    return {static_cast<uint8_t>(direction), distance};
}

int fld_interp_linear(int start, int end, int steps, int step) {
    if (steps == 0) return end;
    int64_t way = int64_t{end} - start;
    return wrap32(start + (std::abs(way) > 0x7FFFF ? way / steps * step : way * step / steps));
}

int fld_interp_smooth(int start, int end, int steps, int step) {
    if (steps == 0) return end;
    int cosine = fld_dir_cos(step * 4096 / steps / 32 - 128);
    return wrap32(start + (cosine + 4096) * (int64_t{end} - start) / 8192);
}

Wide3 fld_triangle_normal(const WalkTriangle& triangle) {
    Wide3 a = edge_of(triangle, 0), b = edge_of(triangle, 1);
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

int fld_plane_z_at(const WalkTriangle& triangle, int x, int y) {
    Wide3 normal = fld_triangle_normal(triangle);
    int64_t height = dot(normal, wide(triangle.corners[0]) - Wide3{x, y, 0});
    return wrap32(normal.z != 0 ? height / normal.z : -height);
}

std::optional<uint16_t> fwalk_triangle(uint16_t number, int x, int y) {
    const std::vector<WalkTriangle>& floor = fld_file.walkmesh;
    if (number < floor.size()) return number;
    auto lies_under = [=](const WalkTriangle& triangle) {
        return edge_crossed(triangle, x, y) < 0 && fld_triangle_normal(triangle).z != 0;
    };
    auto found = std::ranges::find_if(floor, lies_under);
    return found != floor.end() ? std::optional<uint16_t>(found - floor.begin()) : std::nullopt;
}

int fwalk_locate(uint16_t& triangle, Point32& point, Point32 motion) {
    const std::vector<WalkTriangle>& floor = fld_file.walkmesh;
    if (floor.empty()) return WALK_SIDE_STEP;
    int x = point.x / 4096, y = point.y / 4096;
    triangle = fwalk_triangle(triangle, x, y).value_or(0);

    int side = 0;
    for (size_t steps = 1;; steps++) {
        int edge = edge_crossed(floor[triangle], x, y);
        if (edge < 0) break;
        int neighbour = floor[triangle].neighbours[edge];
        if (!can_enter(neighbour) || steps >= floor.size()) {  // more steps than triangles: they lead in a circle
            side = dot(edge_of(floor[triangle], edge), {motion.x, motion.y, 0}) < 0 ? -WALK_SIDE_STEP : WALK_SIDE_STEP;
            break;
        }
        triangle = neighbour;
    }
    point.z = fld_plane_z_at(floor[triangle], x, y);
    return side;
}

ClosestPoint fld_segment_closest(const FieldSegment& segment, Point32 point) {
    Wide3 from = wide(segment.from), along = wide(segment.to) - from;
    if (dot(along, along) == 0) return {{}, -1};

    int64_t part = dot(wide(point) - from, along) * 256 / dot(along, along);
    Wide3 closest = {from.x + (part * along.x >> 8), from.y + (part * along.y >> 8), from.z + (part * along.z >> 8)};
    bool beside = between(closest.x, segment.from.x, segment.to.x) && between(closest.y, segment.from.y, segment.to.y);
    Wide3 gap = closest - wide(point);
    return {{wrap32(closest.x), wrap32(closest.y), wrap32(closest.z)}, beside ? dot(gap, gap) : -1};
}
