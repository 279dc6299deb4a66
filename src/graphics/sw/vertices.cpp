// From source vertices to screen vertices with clip codes, and from index lists to triangles.

#include <cmath>

#include "engine/log.h"
#include "graphics/sw/pipeline.h"

namespace {

SwVertex convert(const Vertex& source, const Vec4& screen, bool before_eye, const SwDriver& sw) {
    const SpanTexture& texture = sw.span.texture;
    SwVertex vertex = {.color = source.colour,
                       .values = {screen.z * Z_RESOLUTION, source.u * float(texture.width),
                                  source.v * float(texture.height), float(colour_red(source.colour)),
                                  float(colour_green(source.colour)), float(colour_blue(source.colour))},
                       .source = &source};
    // The eye test comes first because convert_transformed may not have projected the point. After
    // it, signbit sends even -0 to CLIP_NEAR, and a depth of exactly 1 is CLIP_FAR, since it would
    // scale to Z_RESOLUTION, one past the end of the slice.
    if (!before_eye)
        vertex.clip = CLIP_EYE;
    else if (std::signbit(screen.z))
        vertex.clip = CLIP_NEAR;
    else if (!(screen.z < 1))
        vertex.clip = CLIP_FAR;
    else
        sw_vertex_place(screen.x, screen.y, sw.view, vertex);
    return vertex;
}

SwVertex convert_transformed(const Vertex& source, const SwDriver& sw) {
    Vec4 position = mat_transform_row4(sw.screen_matrix, vertex_position(source)), screen;
    // w is tested first, so mat_project_divide runs only for points before the eye.
    bool before_eye = position.w > 0 && mat_project_divide(position, screen);
    return convert(source, screen, before_eye, sw);
}

SwVertex convert_screen(const Vertex& source, const SwDriver& sw) {
    return convert(source, {source.x, source.y, source.z}, source.w > 0, sw);
}

}  // namespace

void sw_world_matrix_set(const MATRIX& world, EngineContext& ctx) {
    SwDriver& sw = sw_driver(ctx);
    sw.world_matrix = world;
    // Kept as one product, so that each vertex needs a single transform. A new device_matrix has
    // no effect on it until it is worked out again.
    sw.screen_matrix = mat_mul(world, ctx.gfx->device_matrix);
}

// The lines just right of and below the viewport are inside: spans stop short of them.
void sw_vertex_place(float x, float y, const PixelRect& view, SwVertex& vertex) {
    vertex.pixel_x = sw_floor(x);
    vertex.pixel_y = sw_floor(y);
    vertex.clip = (vertex.pixel_x < view.left ? CLIP_LEFT : 0) | (vertex.pixel_x > view.right ? CLIP_RIGHT : 0) |
                  (vertex.pixel_y < view.top ? CLIP_TOP : 0) | (vertex.pixel_y > view.bottom ? CLIP_BOTTOM : 0);
    // A visible vertex takes its whole-pixel position, 12.7 becoming 12, so that sw_gradient
    // measures between the same corners as find_edges. A clipped one keeps its fraction.
    vertex.x = vertex.visible() ? float(vertex.pixel_x) : x;
    vertex.y = vertex.visible() ? float(vertex.pixel_y) : y;
}

bool sw_vertices_convert(bool transformed, std::span<const Vertex> sources, SwDriver& sw) {
    if (sources.size() > SW_MAXIMUM_VERTICES) {
        d3d_log_line("ERROR: SW VERTEX OVERFLOW \n");
        return false;
    }
    // A bit survives only if every vertex has it, which puts them all beyond the same limit. One
    // vertex off to the left and one to the right give 0, as a triangle may still cross the view.
    // With no vertices the ones remain, and the answer is false.
    uint32_t and_clip = ~0u;
    SwVertex* out = sw.vertices.data();
    for (const Vertex& source : sources) {
        *out = transformed ? convert_transformed(source, sw) : convert_screen(source, sw);
        and_clip &= out++->clip;
    }
    return and_clip == 0;
}

bool sw_faces_viewer(const SwVertex& p0, const SwVertex& p1, const SwVertex& p2) {
    // True for corners that run clockwise on the screen: (0, 0), (10, 0), (0, 10) compare 0 >
    // -100. Corners in one line compare equal and give false.
    return (double{p0.y} - p1.y) * (double{p2.x} - p1.x) > (double{p0.x} - p1.x) * (double{p2.y} - p1.y);
}

void sw_draw_triangles(bool transformed, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                       EngineContext& ctx) {
    SwDriver& sw = sw_driver(ctx);
    if (!sw_vertices_convert(transformed, vertices, sw) || !sw.type_data.draw_function) return;
    const bool no_culling = sw_switches(ctx).on[STATE_NO_CULLING];
    // Which vertex leads a reversed triangle, and so gives a flat one its colour, depends on this.
    const bool all_visible =
        no_culling && std::ranges::all_of(std::span(sw.vertices).first(vertices.size()), &SwVertex::visible);

    // Leftover indices at the end are ignored: 7 of them make 2 triangles.
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const SwVertex &p0 = sw.vertices[indices[i]], &p1 = sw.vertices[indices[i + 1]],
                       &p2 = sw.vertices[indices[i + 2]];
        // One clipped corner is enough to take this path. Further down, both reversed calls
        // restore the clockwise order that find_edges needs, but the first keeps p0 in front and
        // the second puts p2 there.
        if (p0.clip | p1.clip | p2.clip)
            sw_clip_triangle(transformed, p0, p1, p2, ctx);
        else if (sw_faces_viewer(p0, p1, p2))
            sw_draw_triangle(p0, p1, p2, sw);
        else if (all_visible)
            sw_draw_triangle(p0, p2, p1, sw);
        else if (no_culling)
            sw_draw_triangle(p2, p1, p0, sw);
    }
}
