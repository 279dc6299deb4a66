#include "world/terrain/draw.h"

#include <algorithm>
#include <cmath>

#include "graphics/lights.h"
#include "model/fixed.h"
#include "world/camera.h"
#include "world/light_zones.h"
#include "world/mode.h"
#include "world/track.h"
#include "world/view/textures.h"

namespace {

constexpr float BLOCKING_DEPTH = 5500;  // nearer ground may hide the player
constexpr int DEEP_FOG_DEPTH = 16000, FOG_BAND_DEPTH = 512, LAST_FOG_BAND = 253;
constexpr int MOST_DROP = 180;  // its square still fits a height

struct SeenVertex {
    Vec4 screen;
    float depth = 0;
    Vec3 normal;
    bool in_width = false, in_height = false;
};
using SeenTriangle = std::array<const SeenVertex*, 3>;

SeenVertex see(const MeshVertex& vertex, const WmVector& origin) {
    const Vec3 point = wm_view_point(psx_floats(origin + vertex.shown));
    const Vec4 screen = wm_project(point);
    // With a pixel to spare, since the drivers snap vertices differently.
    auto within = [](float pixel, int first, int count) { return pixel >= first - 1 && pixel <= first + count + 1; };
    return {screen, point.z, psx_floats(vertex.normal) * (1.0f / PSX_ONE),
            within(screen.x, wm_display.x, wm_display.width), within(screen.y, wm_display.y, wm_display.height)};
}

bool faces_the_camera(const SeenTriangle& corners) {
    const Vec4 &a = corners[0]->screen, &b = corners[1]->screen, &c = corners[2]->screen;
    return (b.x - a.x) * (c.y - a.y) >= (b.y - a.y) * (c.x - a.x);
}

bool can_be_seen(const SeenTriangle& corners) {
    return std::ranges::any_of(corners, &SeenVertex::in_width) &&
           std::ranges::any_of(corners, &SeenVertex::in_height) &&
           std::ranges::all_of(corners, [](const SeenVertex* corner) { return corner->screen.w > 0; }) &&
           faces_the_camera(corners);
}

float farthest(const SeenTriangle& corners) { return std::ranges::max(corners, {}, &SeenVertex::depth)->depth; }

// Seen from behind, the player stands as far below the picture's top as from its sides.
bool hides_the_player(const SeenTriangle& corners) {
    auto straddles = [&](float Vec4::*axis, int pixel) {
        const auto [least, most] =
            std::minmax({corners[0]->screen.*axis, corners[1]->screen.*axis, corners[2]->screen.*axis});
        return least <= pixel && pixel <= most;
    };
    return farthest(corners) <= BLOCKING_DEPTH && straddles(&Vec4::x, wm_display.centre_x()) &&
           straddles(&Vec4::y, wm_display.y + wm_display.width / 2);
}

// In the deep, red goes first and blue last.
uint32_t fog_colour(int band) {
    return colour_rgb(std::max(187 - 2 * band, 0), std::max(187 - band, 0), std::min(255, 511 - 2 * band));
}

uint32_t unlit_colour(const SeenVertex& corner, const SeenTriangle& corners) {
    if (!wm_on(MapKind::Deep)) return COLOUR_WHITE;
    const int beyond = static_cast<int>(std::lround(farthest(corners))) - DEEP_FOG_DEPTH;
    const int band = beyond <= 0 ? 0 : std::min((beyond / FOG_BAND_DEPTH + 1) * 16, LAST_FOG_BAND);
    return fog_colour(
        band + std::ranges::count_if(corners, [&](const SeenVertex* other) { return other->depth < corner.depth; }));
}

// The light is fixed to the camera, not to the world.
LightSet terrain_light() {
    const bool deep = wm_on(MapKind::Deep);
    const auto [red, green, blue] = wm_daylight.light;
    LightSet lights = light_set_build({deep ? Vec3{0, 1, 0} : Vec3{1, 1, 1}}, {colour_rgb(red, green, blue)},
                                      deep ? colour_rgb(32, 32, 32) : colour_rgb(64, 64, 64));
    light_set_prepare_transposed(mat_transpose(wm_camera.rotation), lights);
    return lights;
}

void write_triangle(const MeshTriangle& triangle, const SeenTriangle& corners, const LightSet& lights) {
    const TerrainTexture texture = wm_terrain_texture(triangle.texture);
    const Reservation room = d3d_sfx_batch_reserve(1, texture.batch);
    for (size_t i = 0; i < room.vertices.size(); i++) {
        Vertex& vertex = room.vertices[i];
        const uint32_t colour = unlit_colour(*corners[i], corners);
        vertex_place(corners[i]->screen, vertex);
        vertex.z = std::max(vertex.z, 0.0f);  // the software driver drops what reaches nearer than the near plane
        vertex.colour = d3d_light_colour(lights.prepared, {&corners[i]->normal, gfx_colour_from_bytes(colour), colour});
        vertex.u = uint8_t(triangle.u[i] - texture.origin_u) * texture.batch->reciprocal_width;
        vertex.v = uint8_t(triangle.v[i] - texture.origin_v) * texture.batch->reciprocal_height;
    }
}

}  // namespace

void wm_mesh_vertex_pass(WmMesh& mesh) {
    const WmVector origin = wm_from_focus(wm_mesh_origin(mesh.place));
    for (MeshVertex& vertex : mesh.vertices) {
        vertex.shown = vertex.position;
        const Vec3 point = wm_view_point(psx_floats(origin + vertex.position));
        const int beyond = static_cast<int>(std::lround(point.z)) / 4 - wm_camera.fog_distance;
        if (beyond <= 0) continue;
        const int aside = std::abs(static_cast<int>(std::lround(wm_project(point).x)) - wm_display.centre_x());
        const int drop = std::min(beyond / 64 + aside / 32, MOST_DROP);
        vertex.shown.y -= drop * drop;
    }
}

void wm_mesh_triangle_pass(const WmMesh& mesh) {
    const WmVector origin = wm_from_focus(wm_mesh_origin(mesh.place));
    std::vector<SeenVertex> seen;
    for (const MeshVertex& vertex : mesh.vertices) seen.push_back(see(vertex, origin));

    const LightSet lights = terrain_light();
    for (int number = 0; number < std::ssize(mesh.triangles); number++) {
        const MeshTriangle& triangle = mesh.triangles[number];
        const SeenTriangle corners = {&seen[triangle.vertices[0]], &seen[triangle.vertices[1]],
                                      &seen[triangle.vertices[2]]};
        if (!can_be_seen(corners)) continue;
        if (wm_track.highlight == TriangleRef{mesh.place, number}) wm_track.highlight.reset();
        if (hides_the_player(corners)) wm_camera.view_blocked = true;
        if (wm_mode.draw_enabled) write_triangle(triangle, corners, lights);
    }
}
