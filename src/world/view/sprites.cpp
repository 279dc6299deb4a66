/*
 * Turns four corners into a quad of a batch, with the texels and colours of a WmSprite. Points of
 * the view and upright rectangles are first brought to pixels, and both then go through
 * wm_quad_draw, which alone reserves room in the batch and heeds draw_enabled.
 */
#include "world/view/sprites.h"

#include <algorithm>

#include "world/camera.h"
#include "world/mode.h"

void wm_quad_draw(const QuadCorners& corners, const WmSprite& sprite) {
    if (!wm_mode.draw_enabled) return;
    const Reservation quad = d3d_sfx_batch_add_rect(
        {.uv = d3d_sfx_batch_texels(sprite.texels, sprite.batch), .colour = sprite.colours}, sprite.batch);
    if (!quad) return;
    for (size_t i = 0; i < corners.size(); i++)
        vertex_place({corners[i].x, corners[i].y, corners[i].z, 1}, quad.vertices[i]);
    // Keeps one winding for both sides. Down (0, 10) and across (10, 0) compare 100 < 0, so
    // nothing changes; a mirrored across of (-10, 0) gives -100 < 0, and the second and third
    // vertices change places.
    const Vec3 down = corners[1] - corners[0], across = corners[2] - corners[0];
    if (across.x * down.y < across.y * down.x) std::swap(quad.vertices[1], quad.vertices[2]);
}

void wm_view_quad_draw(const QuadCorners& corners, const WmSprite& sprite) {
    const Vec4 nearest = wm_project(std::ranges::min(corners, {}, &Vec3::z));
    // A nearest corner at depth 1 or beyond drops the quad as well.
    if (nearest.z <= 0 || nearest.z >= 1) return;
    QuadCorners on_screen;
    for (size_t i = 0; i < corners.size(); i++) {
        const Vec4 pixel = wm_project(corners[i]);
        on_screen[i] = {pixel.x, pixel.y, nearest.z};
    }
    wm_quad_draw(on_screen, sprite);
}

void wm_rect_draw(const FloatRect& area, float depth, const WmSprite& sprite) {
    const float left = wm_display.x + area.x * wm_display.scale, right = left + area.width * wm_display.scale;
    const float top = wm_display.y + area.y * wm_display.scale, bottom = top + area.height * wm_display.scale;
    wm_quad_draw({{{left, top, depth}, {left, bottom, depth}, {right, top, depth}, {right, bottom, depth}}}, sprite);
}
