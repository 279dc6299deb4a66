/*
 * Turns vertices into triangles for the rasteriser. The place functions give each vertex a point
 * in homogeneous screen coordinates, with the viewport already applied, and note the planes it
 * lies outside. Assembler drops a primitive that is unusable or out of sight, cuts one that
 * crosses a plane and projects the result. Culling comes after that, on the screen, and lines
 * become pairs of triangles. The lists used for cutting are static, so two threads must not cut
 * polygons at the same time.
 */
#include "platform/video/geometry.h"

#include <algorithm>
#include <cmath>

#include "platform/video/rasteriser.h"

namespace {

using Point = std::array<double, 4>;

// The sides of the viewport are the rasteriser's scissor. Geometry is cut only far outside, a little before the end
// of the guard band to leave room for the width of a line.
constexpr double SIDE = RASTER_GUARD_BAND - 2;
// Keeps w above 0, so that dividing by it gives a finite number.
constexpr double SMALLEST_W = 1e-9;

// The value is both the bit in `outside` and the place in `distances`, and cuts are made in this
// order. The eye plane comes before the sides, whose distances mean what they should only when w
// is positive.
enum ClipPlane { PLANE_NEAR, PLANE_EYE, PLANE_FAR, PLANE_LEFT, PLANE_RIGHT, PLANE_TOP, PLANE_BOTTOM, PLANE_COUNT };
constexpr uint32_t SIDE_PLANES = 1 << PLANE_LEFT | 1 << PLANE_RIGHT | 1 << PLANE_TOP | 1 << PLANE_BOTTOM;

// Negative outside a plane.
std::array<double, PLANE_COUNT> distances(const Point& point) {
    // The sides are tested without dividing: x / w <= SIDE is the same as SIDE * w - x >= 0 while
    // w is positive.
    auto [x, y, z, w] = point;
    return {z, w - SMALLEST_W, w - z, SIDE * w + x, SIDE * w - x, SIDE * w + y, SIDE * w - y};
}

// One bit for each plane: a point that is only too far left gives 1 << 3 = 8, and 0 means that
// nothing has to be cut.
uint32_t planes_outside(const Point& point) {
    auto distance = distances(point);
    uint32_t outside = 0;
#pragma GCC unroll PLANE_COUNT
    for (int plane = 0; plane < PLANE_COUNT; plane++) outside |= uint32_t(distance[plane] < 0) << plane;
    return outside;
}

// The limits only catch what rounding leaves outside a plane after a cut.
void project(PlacedVertex& vertex) {
    // `screen.w` receives 1 / w and not w. The point (200, 100, 1, 2) becomes x 100, y 50, z 0.5
    // and w 0.5.
    auto [x, y, z, w] = vertex.point;
    double reciprocal = w > 0 ? 1 / w : 1 / SMALLEST_W;
    vertex.screen.x = float(std::clamp(x * reciprocal, -SIDE, SIDE));
    vertex.screen.y = float(std::clamp(y * reciprocal, -SIDE, SIDE));
    vertex.screen.z = float(z * reciprocal);
    vertex.screen.w = float(reciprocal);
}

uint32_t mix_colours(uint32_t from, uint32_t to, double part) {
    uint32_t mixed = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        // Each byte is mixed by itself and rounded to the nearest: halfway from 0 to 255 is 127.5,
        // which gives 128.
        mixed |= uint32_t(std::lerp(from >> shift & 0xFF, to >> shift & 0xFF, part) + 0.5) << shift;
    }
    return mixed;
}

// Always from the inside out, so that two triangles that share an edge get the very same new vertex.
PlacedVertex cut_edge(const PlacedVertex& inside, const PlacedVertex& outside, int plane) {
    double within = distances(inside.point)[plane], beyond = distances(outside.point)[plane];
    // `beyond` is negative, so the divisor is positive and the part lies between 0 and 1:
    // distances of 3 and -1 put the cut at 3 / 4 of the way. Callers must pass the ends in the
    // right order.
    double part = within / (within - beyond);
    PlacedVertex cut;
    for (int i = 0; i < 4; i++) cut.point[i] = std::lerp(inside.point[i], outside.point[i], part);
    cut.screen.colour = mix_colours(inside.screen.colour, outside.screen.colour, part);
    cut.screen.specular = mix_colours(inside.screen.specular, outside.screen.specular, part);
    cut.screen.u = float(std::lerp(inside.screen.u, outside.screen.u, part));
    cut.screen.v = float(std::lerp(inside.screen.v, outside.screen.v, part));
    return cut;
}

bool is_inside(const PlacedVertex& vertex, int plane) { return distances(vertex.point)[plane] >= 0; }

// A cut through the near plane can land anywhere on the screen, so the sides are always tried.
bool must_try(uint32_t outside, int plane) { return (outside | SIDE_PLANES) >> plane & 1; }

// Cuts by one plane after another, each taking what the last one left. An edge that crosses the
// plane adds a vertex at the crossing, and vertices outside are left out, so the order round the
// polygon stays. A polygon with nothing inside ends up empty, which later steps accept. Projection
// waits until the end because the cuts need the undivided points.
void clip_polygon(std::vector<PlacedVertex>& polygon, uint32_t outside) {
    static std::vector<PlacedVertex> kept;
    for (int plane = 0; plane < PLANE_COUNT; plane++) {
        if (!must_try(outside, plane)) continue;
        kept.clear();
        for (size_t i = 0; i < polygon.size(); i++) {
            // These refer into `polygon`, which stays untouched until the swap; new vertices go to
            // `kept`.
            const PlacedVertex &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
            bool from_inside = is_inside(from, plane);
            if (from_inside) kept.push_back(from);
            if (from_inside == is_inside(to, plane)) continue;
            kept.push_back(from_inside ? cut_edge(from, to, plane) : cut_edge(to, from, plane));
        }
        polygon.swap(kept);
    }
    for (PlacedVertex& vertex : polygon) project(vertex);
}

bool clip_line(PlacedVertex& a, PlacedVertex& b, uint32_t outside) {
    for (int plane = 0; plane < PLANE_COUNT; plane++) {
        if (!must_try(outside, plane)) continue;
        bool a_inside = is_inside(a, plane), b_inside = is_inside(b, plane);
        // After this at least one end is inside, so at most one of the two cuts below is made, and
        // it starts from an end that is inside.
        if (!a_inside && !b_inside) return false;
        if (!a_inside) a = cut_edge(b, a, plane);
        if (!b_inside) b = cut_edge(a, b, plane);
    }
    project(a);
    project(b);
    return true;
}

Vertex with_colours_of(Vertex vertex, const Vertex& model) {
    vertex.colour = model.colour;
    vertex.specular = model.specular;
    return vertex;
}

// A line is a strip one pixel wide across its main direction. It has its first pixel and not its last.
void draw_line(Rasteriser& rasteriser, const Vertex& from, const Vertex& to) {
    constexpr float SUBPIXEL = 1.0f / 256;
    // A line at exactly 45 degrees counts as flat, so its width is measured up and down.
    bool steep = std::abs(to.y - from.y) > std::abs(to.x - from.x);
    // The fill rule favours the left and top end; a nudge makes that the other one.
    float along = (steep ? to.y < from.y : to.x < from.x) ? SUBPIXEL : 0;
    // A line from (10, 20) to (14, 20) becomes the strip from x 10 to 14 and y 19.5 to 20.5. Drawn
    // the other way, the whole strip moves right by 1 / 256.
    auto corner = [&](Vertex vertex, float across) {
        vertex.x += steep ? across : along;
        vertex.y += steep ? along : across;
        return vertex;
    };
    rasteriser.add_triangle(corner(from, -0.5f), corner(to, -0.5f), corner(to, 0.5f));
    rasteriser.add_triangle(corner(from, -0.5f), corner(to, 0.5f), corner(from, 0.5f));
}

// Positive when clockwise on the screen.
double twice_area(const Vertex& a, const Vertex& b, const Vertex& c) {
    // With y running down, (0, 0), (10, 0), (0, 10) is clockwise and gives 10 * 10 - 0 = 100. The
    // conversion to double comes before the subtraction to keep its precision.
    return (double(b.x) - a.x) * (double(c.y) - a.y) - (double(c.x) - a.x) * (double(b.y) - a.y);
}

bool is_culled(uint32_t cull_mode, double area) {
    // An area of exactly 0 is culled by neither mode, so a triangle seen edge-on still shows its
    // lines in wireframe.
    return (cull_mode == D3DCULL_CW && area > 0) || (cull_mode == D3DCULL_CCW && area < 0);
}

// `polygon` is convex and on the screen.
void draw_polygon(const Assembler& assembler, std::span<const Vertex> polygon) {
    double area = 0;
    // The sum over the whole polygon decides, so a sliver left by a cut can't turn the sign by its
    // rounding.
    for (size_t i = 2; i < polygon.size(); i++) area += twice_area(polygon[0], polygon[i - 1], polygon[i]);
    if (is_culled(assembler.cull_mode, area)) return;

    if (assembler.wireframe) {
        // The remainder closes the outline from the last corner to the first. Edges made by
        // cutting are drawn too, though they lie on a clipping plane.
        for (size_t i = 0; i < polygon.size(); i++) {
            draw_line(assembler.rasteriser, polygon[i], polygon[(i + 1) % polygon.size()]);
        }
        return;
    }
    for (size_t i = 2; i < polygon.size(); i++)
        assembler.rasteriser.add_triangle(polygon[0], polygon[i - 1], polygon[i]);
}

// Points are rows, so `left` is the transform that acts first. Sums are made in double, even where
// the matrices are float.
template <class Left, class Right>
ScreenTransform multiply(const Left& left, const Right& right) {
    ScreenTransform product{};
    for (int row = 0; row < 16; row += 4) {
        for (int k = 0; k < 4; k++) {
            for (int column = 0; column < 4; column++)
                product[row + column] += double(left[row + k]) * right[4 * k + column];
        }
    }
    return product;
}

}  // namespace

ScreenTransform screen_transform(const DeviceMatrix& world, const DeviceMatrix& view, const DeviceMatrix& projection,
                                 const ViewportMapping& viewport) {
    // Scales stand on the diagonal at 0, 5 and 10, offsets at 12 to 14. The offset is multiplied
    // by w and so survives the later division: with scale and offset 320, x = -w lands on 0 and x
    // = w on 640.
    ScreenTransform to_screen{};
    for (int axis = 0; axis < 3; axis++) {
        to_screen[5 * axis] = viewport.scale[axis];
        to_screen[12 + axis] = viewport.offset[axis];
    }
    to_screen[15] = 1;
    return multiply(multiply(multiply(world, view), projection), to_screen);
}

PlacedVertex place_model_vertex(const Vertex& vertex, const ScreenTransform& transform) {
    PlacedVertex placed{vertex};
    Point& point = placed.point;
    for (int i = 0; i < 4; i++) {
        point[i] =
            vertex.x * transform[i] + vertex.y * transform[4 + i] + vertex.z * transform[8 + i] + transform[12 + i];
    }
    // One sum tests all the numbers, since an infinity or a NaN among them makes it not finite.
    // Returning early leaves `outside` as it was made, and primitives with such a vertex are
    // dropped.
    if (!std::isfinite(point[0] + point[1] + point[2] + point[3] + vertex.u + vertex.v)) return placed;
    placed.outside = planes_outside(point);
    if (!placed.outside) project(placed);
    return placed;
}

// Screen vertices aren't cut by depth: the rasteriser limits it to 0 to 1.
PlacedVertex place_screen_vertex(const Vertex& vertex) {
    PlacedVertex placed{vertex};
    // The first number is widened so that the sum is made in double, where large but finite floats
    // can't overflow.
    bool finite = std::isfinite(double(vertex.x) + vertex.y + vertex.z + vertex.w + vertex.u + vertex.v);
    if (!finite || vertex.w <= 0) return placed;
    // The vertex brings 1 / w, so the projection is undone to give the cuts a point to work on: x
    // 100 with w 0.5 becomes 200 with w 2. If nothing needs cutting, the screen position is used
    // just as it was given.
    double w = 1 / double(vertex.w);
    placed.point = {vertex.x * w, vertex.y * w, vertex.z * w, w};
    placed.outside = planes_outside(placed.point) & SIDE_PLANES;
    return placed;
}

void Assembler::add_line(size_t first, size_t second) const {
    if (std::max(first, second) >= vertices.size()) return;
    // Copies, because colouring and cutting change the ends while other primitives may share these
    // vertices.
    PlacedVertex a = vertices[first], b = vertices[second];
    uint32_t outside = a.outside | b.outside;
    if (outside & PlacedVertex::UNUSABLE) return;
    // Done before the cut, so that new ends are mixed from two equal colours and keep it.
    if (flat) b.screen = with_colours_of(b.screen, a.screen);
    if (!outside || clip_line(a, b, outside)) draw_line(rasteriser, a.screen, b.screen);
}

void Assembler::add_triangle(size_t first, size_t second, size_t third) const {
    if (std::max({first, second, third}) >= vertices.size()) return;
    const PlacedVertex &a = vertices[first], &b = vertices[second], &c = vertices[third];
    uint32_t outside = a.outside | b.outside | c.outside;
    // A bit common to all three means that the triangle lies wholly beyond one plane. Corners
    // outside different planes may still span the screen, so those go on to be cut.
    if ((outside & PlacedVertex::UNUSABLE) || (a.outside & b.outside & c.outside)) return;

    // The colour comes from the first corner as it was before cutting, since a cut may remove that
    // corner from the polygon.
    auto shaded = [&](const Vertex& vertex) { return flat ? with_colours_of(vertex, a.screen) : vertex; };
    if (!outside) {
        draw_polygon(*this, std::array{a.screen, shaded(b.screen), shaded(c.screen)});
        return;
    }
    // The lists outlive the call, since a frame cuts hundreds of triangles and shouldn't allocate for each.
    static std::vector<PlacedVertex> polygon;
    static std::vector<Vertex> corners;
    polygon = {a, b, c};
    clip_polygon(polygon, outside);
    corners.clear();
    // Flat colours are put on after the cut and replace whatever was mixed at the new corners.
    for (const PlacedVertex& vertex : polygon) corners.push_back(shaded(vertex.screen));
    draw_polygon(*this, corners);
}
