// The yardstick: the scenes as one would write them for OpenGL, from vertex arrays that are filled once, and filtered
// as the Direct3D driver filters them.

#include "bench/graphics/scenes.h"
#include "platform/opengl.h"
#include "platform/settings.h"
#include "tests/support/files.h"
#include "tests/support/png.h"

namespace {

// `colours` are 0xAARRGGBB; null leaves the texels unset.
GLuint make_texture(const uint32_t* colours) {
    GLuint name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    // OpenGL's default minifying filter reads mipmaps, and level 0 is the one level uploaded here.
    // Without this line the texture would be incomplete and the quads would draw untextured.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    // On a little-endian machine 0xAARRGGBB lies in memory as blue, green, red, alpha, which is
    // what GL_BGRA with bytes reads.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, TEXTURE_SIDE, TEXTURE_SIDE, 0, GL_BGRA, GL_UNSIGNED_BYTE, colours);
    return name;
}

GLuint make_row_texture(int row, const SceneData& data) {
    std::vector<uint32_t> colours;
    // Each palette row gets a texture of its own, with the colours looked up beforehand: index 5
    // in row 2 reads entry 2 * 256 + 5 = 517. Index 0 becomes a texel with alpha 0, which the
    // alpha test drops.
    for (uint8_t index : data.indices) colours.push_back(index == 0 ? 0 : data.palette[row * PALETTE_COLOURS + index]);
    return make_texture(colours.data());
}

void add_quads(std::span<const ScreenRect> rects, std::vector<Vertex>& vertices) {
    for (const ScreenRect& rect : rects) {
        std::array<Vertex, 4> corners = gfx_rect_vertices(rect);
        // Two triangles that share the edge between corners 1 and 2. draw_frame counts on these
        // six vertices for each rectangle.
        for (int corner : {0, 1, 2, 3, 2, 1}) vertices.push_back(corners[corner]);
    }
}

// OpenGL keeps these addresses and reads through them at glDrawArrays, so the vector must not be
// empty, and must neither grow nor go away before the draw.
void point_at(const std::vector<Vertex>& vertices) {
    glVertexPointer(3, GL_FLOAT, sizeof(Vertex), &vertices[0].x);
    glColorPointer(GL_BGRA, GL_UNSIGNED_BYTE, sizeof(Vertex), &vertices[0].colour);
    glTexCoordPointer(2, GL_FLOAT, sizeof(Vertex), &vertices[0].u);
}

void draw(const std::vector<Vertex>& vertices, GLuint texture) {
    glBindTexture(GL_TEXTURE_2D, texture);
    point_at(vertices);
    glDrawArrays(GL_TRIANGLES, 0, GLsizei(vertices.size()));
}

void project_flat() {
    glLoadIdentity();
    // Top is 0, so y runs down as in the rectangles. Near 0 and far -1 turn z from 0 to 1 into the
    // same depth, so a tile at 0.999 lies almost at the back.
    glOrtho(0, SCREEN_WIDTH, SCREEN_HEIGHT, 0, 0, -1);
}

void project_in_depth() {
    // Half the screen scaled from the focal length to the near plane: 125 * 320 / 240 = 166.7
    // across and 125 * 240 / 240 = 125 down.
    constexpr double HALF_WIDTH = NEAR_PLANE * SCREEN_WIDTH / 2 / FOCAL_LENGTH;
    constexpr double HALF_HEIGHT = NEAR_PLANE * SCREEN_HEIGHT / 2 / FOCAL_LENGTH;
    glLoadIdentity();
    glFrustum(-HALF_WIDTH, HALF_WIDTH, -HALF_HEIGHT, HALF_HEIGHT, NEAR_PLANE, FAR_PLANE);
    // glFrustum looks along negative z with y up. The vertices have z ahead and y down, so both
    // axes are flipped.
    glScalef(1, -1, -1);
}

struct Arrays {
    std::array<GLuint, PALETTE_ROWS> rows;
    GLuint direct, captured;
    std::vector<Vertex> tiles, veils, sprites;
    // One entry for each six vertices of `sprites`, in the same order.
    std::vector<int> sprite_rows;
};

Arrays prepare(const SceneData& data) {
    // glCopyTexSubImage2D writes into storage that exists already, so the capture texture gets its
    // full size here, without texels.
    Arrays arrays = {.direct = make_texture(data.colours.data()), .captured = make_texture(nullptr)};
    for (int row = 0; row < PALETTE_ROWS; row++) arrays.rows[row] = make_row_texture(row, data);
    for (const auto& layer : data.tile_layers) add_quads(layer, arrays.tiles);
    add_quads(data.veils, arrays.veils);
    for (const auto& batch : data.sprite_batches) {
        add_quads(batch, arrays.sprites);
        for (const ScreenRect& sprite : batch) arrays.sprite_rows.push_back(sprite.palette_row);
    }

    glViewport(0, 0, SCREEN_WIDTH, SCREEN_HEIGHT);
    // The mode stays on the projection matrix, so the project functions can load theirs without
    // setting it again.
    glMatrixMode(GL_PROJECTION);
    for (GLenum array : {GL_VERTEX_ARRAY, GL_COLOR_ARRAY, GL_TEXTURE_COORD_ARRAY}) glEnableClientState(array);
    for (GLenum capability : {GL_TEXTURE_2D, GL_DEPTH_TEST, GL_ALPHA_TEST}) glEnable(capability);
    // The four tile layers share one depth. With the default GL_LESS, the second and later layers
    // would be rejected where an earlier one has drawn.
    glDepthFunc(GL_LEQUAL);
    glAlphaFunc(GL_GREATER, 0.25f);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    return arrays;
}

void draw_frame(int content, const Arrays& arrays, const SceneData& data) {
    // glClear obeys the depth mask, and the previous frame left it off. The depth buffer would
    // keep its old contents if the clear came first.
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    project_flat();
    if (content & TILES) draw(arrays.tiles, arrays.rows[0]);
    project_in_depth();
    if (content & TRIANGLES) draw(data.triangles, arrays.rows[0]);

    project_flat();
    glDepthMask(GL_FALSE);
    if (content & SPRITES) {
        point_at(arrays.sprites);
        // The sprites share one array, but the palette row changes from one to the next, so each
        // needs its own bind and draw: sprite 2 starts at vertex 12.
        for (int i = 0; i < std::ssize(arrays.sprite_rows); i++) {
            glBindTexture(GL_TEXTURE_2D, arrays.rows[arrays.sprite_rows[i]]);
            glDrawArrays(GL_TRIANGLES, i * 6, 6);
        }
    }
    glEnable(GL_BLEND);
    if (content & VEILS) draw(arrays.veils, arrays.direct);
    opengl_present();

    if (content & CAPTURE) {
        opengl_read_from(OpenGlBuffer::Back);
        glBindTexture(GL_TEXTURE_2D, arrays.captured);
        // OpenGL counts rows from the bottom, so the square starts at 480 - 256 = 224 to take the
        // upper left of the picture.
        glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, SCREEN_HEIGHT - CAPTURE_SIDE, CAPTURE_SIDE, CAPTURE_SIDE);
    }
    // Waits until the commands are carried out; otherwise the timing could end with work still
    // queued.
    glFinish();
}

}  // namespace

Timing time_with_plain_opengl(const Scene& scene, const SceneData& data, const std::string& picture) {
    TempFolder folder;
    settings_use_file(folder / "settings.ini");
    settings_set_text(KEY_WINDOW, "Display", scene.into_window ? "window" : "none");
    Timing timing = {};
    if (window_open({.width = SCREEN_WIDTH, .height = SCREEN_HEIGHT, .opengl = true}) && opengl_context_create() &&
        opengl_buffers_create()) {
        const Arrays arrays = prepare(data);
        int frame = 0;
        timing = bench_time(FRAMES, [&] {
            glClearColor(0, 0, background_blue(frame++), 1);
            draw_frame(scene.content, arrays, data);
        });
        Frame565 front = opengl_front_picture();
        save_picture(picture, front.width, front.height, std::span(front.pixels, front.width * front.height));
    }
    window_close();
    return timing;
}
