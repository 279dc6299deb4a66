// Drawing the groups of drawables and the chunks of batches, vertex by vertex.

#include "graphics/draw.h"
#include "graphics/gl/state.h"

namespace {

// How vertices are sent.
struct Drawer {
    bool gouraud = false;  // else a primitive has the colour of its first vertex
    bool textured = false;
    const MATRIX* to_screen = nullptr;  // null: they are in pixels already
};

// glVertex3f takes whatever colour and texture coordinates are current, so both have to be set
// before it. Without gouraud only the first corner sets a colour and the later ones inherit it,
// which keeps the primitive in one colour under either shade model.
void send_vertex(const Vertex& vertex, const Vec3& at, bool is_first, const Drawer& drawer) {
    uint32_t colour = vertex.colour;
    if (is_first || drawer.gouraud)
        glColor4ub(colour_red(colour), colour_green(colour), colour_blue(colour), colour_alpha(colour));
    if (drawer.textured) glTexCoord2f(vertex.u, vertex.v);
    glVertex3f(at.x, at.y, at.z);
}

// Nothing behind the eye.
std::optional<Vec3> screen_place(const Vertex& vertex, const Drawer& drawer) {
    if (!drawer.to_screen) return vertex_position(vertex);
    Vec4 projected;
    if (!mat_project_divide(mat_transform_row4(*drawer.to_screen, vertex_position(vertex)), projected)) return {};
    return Vec3{projected.x, projected.y, projected.z};
}

// All three corners are placed before any is sent. GL_TRIANGLES groups vertices by threes, so a
// triangle given up halfway would shift the corners of all that follow. Nothing is clipped: one
// corner that cannot be projected drops the whole triangle.
void send_triangle(std::span<const Vertex> vertices, const uint16_t* corners, const Drawer& drawer) {
    std::optional<Vec3> places[3];
    for (int i = 0; i < 3; i++) {
        // An index past the end leaves its place empty, just as a failed projection does, and the
        // next line drops the triangle.
        if (corners[i] < vertices.size()) places[i] = screen_place(vertices[corners[i]], drawer);
        if (!places[i]) return;
    }
    for (int i = 0; i < 3; i++) send_vertex(vertices[corners[i]], *places[i], i == 0, drawer);
}

void draw_triangles(std::span<const Vertex> vertices, std::span<const uint16_t> indices, const Drawer& drawer) {
    glBegin(GL_TRIANGLES);
    // One or two indices left over at the end are ignored: of 8, triangles start at 0 and 3.
    // Adding to i instead of subtracting from the unsigned size keeps an empty list from wrapping
    // round.
    for (size_t i = 0; i + 3 <= indices.size(); i += 3) send_triangle(vertices, &indices[i], drawer);
    glEnd();
}

// Only screen quads can do without a world matrix.
void gl_draw_group(const GroupDraw& group, EngineContext& ctx) {
    if (!group.geometry || !group.drawable.enabled || !(group.world || group.is_quad)) return;
    const CurrentSwitches& switches = gl_switches(ctx);
    // A group's own texture counts only while some texture is current. A group whose state has
    // none is then drawn untextured, and a group without a state keeps the current one.
    TextureObject* texture = switches.texture && group.state ? group.state->texture.get() : switches.texture.get();
    // This has to happen before glBegin, because the first use of a palette row creates its
    // texture, which OpenGL does not allow between glBegin and glEnd.
    gl_texture_use(texture);

    MATRIX to_screen;
    if (group.world) to_screen = mat_model_to_screen(*group.world);
    draw_triangles(group.geometry->vertices, group.geometry->indices,
                   {switches.gouraud, texture != nullptr, group.world ? &to_screen : nullptr});
}

void gl_draw_drawable(Drawable* drawable, EngineContext& ctx) {
    gfx_walk_drawable(drawable, {.draw = gl_draw_group}, ctx);
}

void gl_draw_drawable_group(const DeferredItem& item, EngineContext& ctx) {
    // The state goes first, as gl_draw_group reads the current texture and the shading from the
    // switches.
    gfx_apply_state_block(item.state, ctx);
    gl_draw_group(gfx_deferred_group(item), ctx);
}

void gl_prim_setup(Drawable& drawable, SfxChunk&, EngineContext& ctx) {
    RenderState* state = drawable.own_state(0);
    if (!state) return;
    gl_apply_render_state(*state, ctx);
    // Applying the state binds a texture only when a sampling bit changes, so it is bound here in
    // any case. A state without a texture switches texturing off.
    gl_texture_use(state->texture.get());
}

void gl_prim_setup_3d(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    // Setup and drawing are separate entries of the table, so the matrix waits in GlState until
    // drawer_for picks it up. A 3-D chunk must therefore be drawn before the next 3-D setup
    // replaces it.
    gl_state(ctx).batch_to_screen = mat_model_to_screen(chunk.batch->world());
    gl_prim_setup(drawable, chunk, ctx);
}

Drawer drawer_for(const SfxChunk& chunk, const EngineContext& ctx) {
    const BatchShape& shape = chunk.batch->shape;
    return {gl_switches(ctx).gouraud, shape.textured, shape.is_3d ? &gl_state(ctx).batch_to_screen : nullptr};
}

void gl_prim_draw(Drawable&, SfxChunk& chunk, EngineContext& ctx) {
    draw_triangles(chunk.vertices, chunk.indices, drawer_for(chunk, ctx));
}

// No texture of this driver has a Palette, so its batches look unpaletted: the texture set has to tell.
void gl_prim_draw_textured(Drawable& drawable, SfxChunk& chunk, EngineContext& ctx) {
    const TextureObject* texture = gl_switches(ctx).texture.get();
    if (!texture) return;
    if (!chunk.batch->shape.is_3d) d3d_sfx_chunk_half_texel(chunk, ctx);
    if (!texture->texture_set->format.paletted) return gl_prim_draw(drawable, chunk, ctx);

    // Each run is a stretch of primitives drawn from one palette row. With runs of 4 and 6 among
    // 10 primitives, `first` goes 0, 4, 10 and the loop ends.
    for (int first = 0; first < chunk.primitive_count;) {
        PaletteRun run = d3d_sfx_chunk_run(first, chunk);
        // The row is chosen before the setup, whose gl_texture_use binds the texture that belongs
        // to the row chosen last.
        d3d_palette_select(run.row, drawable.own_state(0));
        gl_prim_setup(drawable, chunk, ctx);
        draw_triangles(run.vertices, run.indices, drawer_for(chunk, ctx));
        first += run.count;
    }
}

void gl_prim_draw_lines(Drawable&, SfxChunk& chunk, EngineContext&) {
    // For OpenGL a whole coordinate lies between two pixels, and a line there could take either.
    // From the very centre Mesa loses the first pixel of a line that runs down.
    constexpr Vec3 INTO_THE_PIXEL = {0.375f, 0.375f, 0};
    const Drawer drawer = {.gouraud = chunk.batch->shape.gouraud};
    glBegin(GL_LINES);
    for (size_t i = 0; i < chunk.indices.size(); i++) {
        const Vertex& vertex = chunk.vertices[chunk.indices[i]];
        // Indices come in pairs, so each even one starts a line and gives it its colour when
        // shading is flat. A vertex at x 10 is sent as 10.375.
        send_vertex(vertex, vertex_position(vertex) + INTO_THE_PIXEL, i % 2 == 0, drawer);
    }
    glEnd();
}

}  // namespace

void gl_drawing_ops_fill(DriverOps& ops) {
    ops.draw_drawable = gl_draw_drawable;
    ops.draw_drawable_group = gl_draw_drawable_group;
    ops.draw_object = [](SfxBatch* batch, EngineContext& ctx) {
        if (batch) gl_draw_drawable(batch->drawable.get(), ctx);
    };

    // Flat, gouraud, textured and paletted batches share one setup because the render state
    // carries their differences. The 3-D one only adds the matrix, and lines, which are in pixels,
    // do without it.
    ops.prim_setup_flat_2d = ops.prim_setup_gouraud_2d = ops.prim_setup_textured_2d = gl_prim_setup;
    ops.prim_setup_palette_2d = ops.prim_setup_multipalette_2d = gl_prim_setup;
    ops.prim_setup_flat_3d = ops.prim_setup_gouraud_3d = ops.prim_setup_textured_3d = gl_prim_setup_3d;
    ops.prim_setup_palette_3d = ops.prim_setup_multipalette_3d = gl_prim_setup_3d;
    ops.prim_setup_line_flat = ops.prim_setup_line_gouraud = gl_prim_setup;

    ops.prim_draw_flat_2d = ops.prim_draw_gouraud_2d = gl_prim_draw;
    ops.prim_draw_flat_3d = ops.prim_draw_gouraud_3d = gl_prim_draw;
    ops.prim_draw_textured_2d = ops.prim_draw_palette_2d = gl_prim_draw_textured;
    ops.prim_draw_textured_3d = ops.prim_draw_palette_3d = gl_prim_draw_textured;
    ops.prim_draw_line_flat = ops.prim_draw_line_gouraud = gl_prim_draw_lines;
}
