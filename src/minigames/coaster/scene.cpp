// Track, scenery and objects, which fade to black with their distance.
#include <algorithm>

#include "graphics/instances.h"
#include "minigames/coaster/renderer.h"
#include "minigames/coaster/view.h"
#include "minigames/coaster/windows.h"

namespace {

// Up to 10410 colours are full, from 14300 on they are black, and halfway, at 12355, they are
// halved.
constexpr float FOG_START = 10410, FOG_END = 14300;

struct Corner {
    PsxSVector point;
    PsxColor colour;
    TexCoord uv = {};
};

float coaster_fog(float depth) { return std::clamp(1 - (depth - FOG_START) / (FOG_END - FOG_START), 0.0f, 1.0f); }

uint32_t coaster_fog_colour(const PsxColor& colour, float factor) {
    return colour_rgb(int(colour.r * factor), int(colour.g * factor), int(colour.b * factor));
}

float coaster_depth(const CoasterTransform& transform, const PsxSVector& point) {
    return mat_transform_row_z(transform.to_camera, psx_floats(point));
}

// Projected shapes lie before the eye and are projected here. Clipped ones reach behind it and go
// to the driver in camera space.
enum class Route { Unseen, Projected, Clipped };

// A corner that is only just behind the eye can't be projected either: it would be flung across the picture.
Route route_of(std::span<const PsxSVector> points, const CoasterTransform& transform) {
    bool visible = false, near = false;
    for (const PsxSVector& point : points) {
        const float depth = coaster_depth(transform, point);
        visible |= depth > 0;
        near |= depth < 0;
    }
    // One corner in front is enough to be seen, and one behind is then enough to need clipping.
    return !visible ? Route::Unseen : near ? Route::Clipped : Route::Projected;
}

// Gives the vertices to fill, or none when the batch has no room. The caller's loop then does
// nothing, and the shape is left out.
std::span<Vertex> room_in(const CoasterBatchPair& batches, Route route) {
    if (route == Route::Projected) return d3d_sfx_batch_reserve(1, batches.projected.get()).vertices;
    InstanceBlock* block = d3d_sfx_quad_alloc(batches.clipped.get());
    if (!block) return {};
    // The corners are put into camera space before they are stored, so the block's own matrix
    // mustn't move them again.
    block->matrix = mat_identity();
    // The block holds a quad's corners, of which a triangle's batch uses three.
    return std::span(block->quad->corners).first(batches.clipped->shape.vertices);
}

// The loop runs over the room, not over the corners, so the list must have as many corners as the
// batch's shape: three for triangles, four for the track.
void queue(std::initializer_list<Corner> corners, const CoasterTransform& transform, const CoasterBatchPair& batches,
           Route route) {
    const Corner* corner = corners.begin();
    for (Vertex& vertex : room_in(batches, route)) {
        const Vec3 seen = mat_transform_row(transform.to_camera, psx_floats(corner->point));
        const Vec4 at =
            route == Route::Projected ? coaster_project(transform, corner->point) : Vec4{seen.x, seen.y, seen.z, 0};
        // The fog goes by the depth in camera space on both routes. The projected z is another
        // measure and wouldn't fit FOG_START and FOG_END.
        const uint32_t colour = coaster_fog_colour(corner->colour, coaster_fog(seen.z));
        vertex = {at.x, at.y, at.z, at.w, colour, COLOUR_WHITE, corner->uv.u, corner->uv.v};
        corner++;
    }
}

void coaster_draw_triangle(const CoasterTriangle& triangle, const CoasterTransform& transform,
                           const CoasterRenderer& renderer) {
    const Route route = route_of(triangle.corners, transform);
    if (route == Route::Unseen) return;
    auto corner = [&](int index) { return Corner{triangle.corners[index], triangle.colours[index]}; };
    // Corners 1 and 2 change places, which reverses the winding that the data gives. Unswapped,
    // the triangle would face the other way and be culled where it should be seen.
    queue({corner(0), corner(2), corner(1)}, transform, triangle.translucent ? renderer.translucent : renderer.opaque,
          route);
}

// Two quads. A clipped piece has one for each side; a projected one has both on its upper side.
void coaster_draw_track_piece(const CoasterData& data, int first, const CoasterTransform& transform,
                              const CoasterBatchPair& track) {
    // The piece begins one point further on rail_b than on rail_a, so `first` must leave
    // COASTER_PIECE_POINTS + 1 more points on the rails.
    const int last = first + COASTER_PIECE_POINTS;
    const std::array points = {data.rail_a[first], data.rail_b[first + 1], data.rail_a[last], data.rail_b[last + 1]};
    const Route route = route_of(points, transform);
    if (route == Route::Unseen) return;
    auto corner = [&](int index, float u, float v) { return Corner{points[index], {255, 255, 255}, {u, v}}; };
    auto quad = [&](std::initializer_list<Corner> corners) { queue(corners, transform, track, route); };

    // The two quads cover the same area with the picture mirrored from one to the other.
    if (route == Route::Projected) quad({corner(0, 1, 0), corner(1, 1, 1), corner(2, 0, 0), corner(3, 0, 1)});
    quad({corner(0, 0, 0), corner(1, 0, 1), corner(2, 1, 0), corner(3, 1, 1)});
    // Here the middle corners are swapped as well, so this quad faces the other way and shows the
    // track's other side.
    if (route == Route::Clipped) quad({corner(0, 1, 0), corner(2, 0, 0), corner(1, 1, 1), corner(3, 0, 1)});
}

void coaster_draw_model(const CoasterState& state, const CoasterInstance& instance, const CoasterRenderer& renderer) {
    // Worked out once for the whole model. The index needs no test here for pool objects, since
    // coaster_spawn refuses a model outside the table.
    const CoasterTransform transform = coaster_transform(instance.to_camera, state.view);
    for (const CoasterTriangle& triangle : state.data->triangles_of(instance.model))
        coaster_draw_triangle(triangle, transform, renderer);
}

}  // namespace

void coaster_draw_scene(const CoasterState& state, const CoasterRenderer& renderer) {
    const CoasterData& data = *state.data;
    const CoasterTransform world = coaster_transform(state.camera, state.view);
    for (int piece : state.track.indexes) coaster_draw_track_piece(data, piece, world, renderer.track);
    // These indexes count from the start of the shared list, with the models' triangles included,
    // so nothing is added to them.
    for (int triangle : state.scenery.indexes) coaster_draw_triangle(data.triangles[triangle], world, renderer);
    if (state.shown_points) coaster_draw_model(state, state.shown_points->instance, renderer);
    // An object spawned into a slot that the update had already passed has no transform until the
    // next step, so it is left out until then.
    for (const CoasterObject& object : state.objects)
        if (object.in_use && object.placed) coaster_draw_model(state, object.instance, renderer);
}
