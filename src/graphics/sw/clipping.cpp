// Cutting triangles at the near and far planes, in space, and at the sides of the viewport, on the screen.

#include <cmath>

#include "graphics/load_options.h"
#include "graphics/sw/pipeline.h"

namespace {

constexpr float FAR_MARGIN = 5;  // keeps the depth of a cut vertex below 1

// A plane adds one corner to a convex polygon, but rounding may bend one: four planes can then make 13 of 3.
template <class Corner>
struct ClipPolygon {
    std::array<Corner, 13> corners;
    int count = 0;

    // No check of the room: the size above must cover every plane that a caller cuts at.
    void add(const Corner& corner) { corners[count++] = corner; }
    std::span<Corner> all() { return std::span(corners).first(count); }
};

// Walks the edges in turn and adds a crossing before the corner it leads to, which keeps the
// winding. If only B of the triangle ABC is outside, the result is the cut on AB, the cut on BC, C
// and A. If all are outside, nothing is left.
template <class Corner>
void clip_polygon(ClipPolygon<Corner>& polygon, auto inside, auto intersection) {
    ClipPolygon<Corner> kept;
    for (int i = 0; i < polygon.count; i++) {
        const Corner &from = polygon.corners[i], &to = polygon.corners[(i + 1) % polygon.count];
        if (inside(from) != inside(to)) kept.add(intersection(from, to));
        if (inside(to)) kept.add(to);
    }
    polygon = kept;
}

// Five corners give the triangles 0 1 2, 2 3 0 and 3 4 0, all wound like the polygon. Fewer than
// three corners draw nothing.
template <class Corner>
void for_each_fan_triangle(const ClipPolygon<Corner>& polygon, auto draw) {
    const auto& corners = polygon.corners;
    if (polygon.count >= 3) draw(corners[0], corners[1], corners[2]);
    for (int i = 3; i < polygon.count; i++) draw(corners[i - 1], corners[i], corners[0]);
}

// On the screen

struct ScreenPlane {
    uint32_t code;
    // Pointers to members let one function cut at all four sides: `across` is the coordinate that
    // the plane limits, `along` the other one.
    float SwVertex::*across, SwVertex::*along;
    int PixelRect::*bound;
    bool is_lower_bound;
};

constexpr ScreenPlane SCREEN_PLANES[] = {
    {CLIP_LEFT, &SwVertex::x, &SwVertex::y, &PixelRect::left, true},
    {CLIP_RIGHT, &SwVertex::x, &SwVertex::y, &PixelRect::right, false},
    {CLIP_TOP, &SwVertex::y, &SwVertex::x, &PixelRect::top, true},
    {CLIP_BOTTOM, &SwVertex::y, &SwVertex::x, &PixelRect::bottom, false},
};

// The new corners get only a position, and a code that says that they are not finished.
void clip_at_screen_plane(const ScreenPlane& plane, const PixelRect& view, ClipPolygon<SwVertex>& polygon) {
    const float bound = float(view.*plane.bound);
    // Corners that were visible from the start count as inside whatever rounding says. Those made
    // by an earlier plane carry its code and are measured.
    auto inside = [&](const SwVertex& corner) {
        return corner.visible() ||
               (plane.is_lower_bound ? corner.*plane.across >= bound : corner.*plane.across <= bound);
    };
    clip_polygon(polygon, inside, [&](const SwVertex& from, const SwVertex& to) {
        double across = double{to.*plane.across} - from.*plane.across;
        double along = double{to.*plane.along} - from.*plane.along;
        // From (-10, 0) to (30, 20) with the bound at 0, `across` is 40 and `along` 20, so the cut
        // moves 10 * 20 / 40 = 5 and lands on (0, 5).
        double moved = across == 0 ? 0 : (double{bound} - from.*plane.across) * along / across;
        SwVertex cut = {.clip = plane.code};
        // Set to the bound itself, not worked out, so the new corner lies exactly on the plane.
        cut.*plane.across = bound;
        cut.*plane.along = float(from.*plane.along + moved);
        return cut;
    });
}

// Snaps a corner to a pixel and gives it the values that the whole triangle has there.
void finish_corner(const Gradient& gradient, const SwVertex& p0, const SwDriver& sw, SwVertex& corner) {
    // The render flags count for textured triangles only; others take the pixel by rounding down.
    const uint32_t flags = sw.type_data.type == TriangleType::Textured ? sw.type_data.render_flags : 0;
    // With the half added, 3.7 goes to pixel 4, without it to 3.
    const double rounding = flags & (RENDER_EXACT_TEXTURE | RENDER_ROUND_POSITIONS) ? 0.5 : 0;
    corner.pixel_x = std::clamp(sw_floor(corner.x + rounding), sw.view.left, sw.view.right);
    corner.pixel_y = std::clamp(sw_floor(corner.y + rounding), sw.view.top, sw.view.bottom);

    const bool exact = flags & RENDER_EXACT_TEXTURE;
    // Normally the values are taken at the snapped pixel, so that they agree with where drawing
    // begins; exact texturing takes them at the true position. Either way this must precede the
    // lines below that overwrite x and y.
    const double dx = (exact ? double{corner.x} : corner.pixel_x) - p0.x;
    const double dy = (exact ? double{corner.y} : corner.pixel_y) - p0.y;
    for (int a = 0; a < ATTR_COUNT; a++) {
        // A value of 10 at `p0`, with gradients 0.5 and 3, becomes 10 + 4 * 0.5 + 2 * 3 = 18 four
        // pixels right and two down.
        float value = float(p0.values[a] + dx * gradient.dx[a] + dy * gradient.dy[a]);
        // Attributes from ATTR_R on are colours and held to 0..255, because the snapped pixel can
        // lie outside the triangle. NaN fails the comparison and becomes 0.
        corner.values[a] = a < ATTR_R ? value : value >= 0 ? std::min(value, 255.0f) : 0;
    }
    corner.values[ATTR_Z] = zbuf_within_slice(corner.values[ATTR_Z]);  // the pixel may lie beside a sliver
    corner.x = float(corner.pixel_x);
    corner.y = float(corner.pixel_y);
    corner.color = p0.color;
    corner.clip = 0;
}

void clip_on_screen(const SwVertex& p0, const SwVertex& p1, const SwVertex& p2, SwDriver& sw) {
    ClipPolygon<SwVertex> polygon = {{p0, p1, p2}, 3};
    // A cut lies between two existing corners, so a plane that no original corner is beyond can't
    // be crossed later and is skipped.
    for (const ScreenPlane& plane : SCREEN_PLANES)
        if ((p0.clip | p1.clip | p2.clip) & plane.code) clip_at_screen_plane(plane, sw.view, polygon);

    // Taken from the uncut triangle: the new corners have no values yet, and one gradient keeps
    // the pieces seamless.
    const Gradient gradient = sw_gradient(p0, p1, p2);
    for (SwVertex& corner : polygon.all())
        if (!corner.visible()) finish_corner(gradient, p0, sw, corner);
    for_each_fan_triangle(polygon, [&](auto& a, auto& b, auto& c) { sw_draw_triangle(a, b, c, sw); });
}

// In space

struct SpaceCorner {
    SwVertex vertex;
    Vec3 position;       // through the world matrix
    float distance = 0;  // along the line of sight
};

// Both depth planes use this; `bound` is a distance along the line of sight, not a depth value.
void clip_at_distance(float bound, bool is_lower_bound, ClipPolygon<SpaceCorner>& polygon) {
    auto inside = [&](const SpaceCorner& corner) {
        return corner.vertex.visible() || (is_lower_bound ? corner.distance >= bound : corner.distance <= bound);
    };
    clip_polygon(polygon, inside, [&](const SpaceCorner& from, const SpaceCorner& to) {
        // Between distances 2 and 10 a bound of 4 gives t = 0.25. The cut then stores the bound
        // itself as its distance, so rounding can't put it back outside.
        float t = to.distance == from.distance ? 0 : (bound - from.distance) / (to.distance - from.distance);
        SpaceCorner cut = {from.vertex, from.position + (to.position - from.position) * t, bound};
        // Depth isn't mixed here, since it isn't linear in distance; `project` sets it anew.
        for (int a = ATTR_U; a < ATTR_COUNT; a++)
            cut.vertex.values[a] += (to.vertex.values[a] - from.vertex.values[a]) * t;
        // Marks the corner as still to be projected, whichever plane made it.
        cut.vertex.clip = CLIP_NEAR;
        return cut;
    });
}

// False if the corner can't be divided, as when it is behind the eye. Only the position and depth
// are renewed; texture and colour values stay as the cut left them.
bool project(SpaceCorner& corner, const EngineContext& ctx) {
    Vec4 screen;
    if (!mat_project_divide(mat_transform_row4(ctx.gfx->device_matrix, corner.position), screen)) return false;
    sw_vertex_place(screen.x, screen.y, sw_driver(ctx).view, corner.vertex);
    corner.vertex.values[ATTR_Z] = zbuf_within_slice(screen.z * Z_RESOLUTION);
    return true;
}

// Starts again from each vertex's `source`, because screen positions near or behind the eye are no
// use for cutting. It needs the driver's world matrix to be the one for these vertices.
void clip_in_space(const SwVertex& p0, const SwVertex& p1, const SwVertex& p2, EngineContext& ctx) {
    const MATRIX view = ctx.gfx->scene_matrices.view.value_or(mat_identity());
    ClipPolygon<SpaceCorner> polygon;
    for (const SwVertex* vertex : {&p0, &p1, &p2}) {
        Vec3 position = mat_transform_row(sw_driver(ctx).world_matrix, vertex_position(*vertex->source));
        polygon.add({*vertex, position, mat_transform_row_z(view, position)});
    }
    const uint32_t codes = p0.clip | p1.clip | p2.clip;
    clip_at_distance(ctx.near_plane, true, polygon);
    // The far cut is left out when any corner has CLIP_EYE.
    if (codes & CLIP_FAR && !(codes & CLIP_EYE)) clip_at_distance(ctx.far_plane - FAR_MARGIN, false, polygon);

    // Uncut visible corners keep their screen position. One corner that fails to project drops the
    // whole triangle.
    for (SpaceCorner& corner : polygon.all())
        if (!corner.vertex.visible() && !project(corner, ctx)) return;
    // The pieces go back through sw_clip_triangle for culling and the sides of the view. Passing
    // false stops a piece that still has a depth code from coming here again.
    for_each_fan_triangle(
        polygon, [&](auto& a, auto& b, auto& c) { sw_clip_triangle(false, a.vertex, b.vertex, c.vertex, ctx); });
}

}  // namespace

// Decides between dropping a triangle, cutting it in space and cutting it on the screen. Only
// transformed vertices can be cut in space; others with a depth code aren't drawn.
void sw_clip_triangle(bool transformed, const SwVertex& p0, const SwVertex& p1, const SwVertex& p2,
                      EngineContext& ctx) {
    // Drops a triangle only if all corners are beyond one common plane. Left, left and top, left
    // shares a bit; left, top, right doesn't and goes on, as it may cross the view.
    if (p0.clip & p1.clip & p2.clip) return;
    // Must come before the facing test, which needs usable screen positions for all three corners.
    if ((p0.clip | p1.clip | p2.clip) & CLIP_DEPTH) {
        if (transformed) clip_in_space(p0, p1, p2, ctx);
    } else if (sw_faces_viewer(p0, p1, p2)) {
        clip_on_screen(p0, p1, p2, sw_driver(ctx));
    } else if (sw_switches(ctx).on[STATE_NO_CULLING]) {
        // Swapping the ends turns the winding round, so a back face reaches the drawing code wound
        // like a front one.
        clip_on_screen(p2, p1, p0, sw_driver(ctx));
    }
}
