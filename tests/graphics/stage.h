// A screen with a magenta ground, and the sprites and cubes that the drivers' tests put on it.
#pragma once

#include <gtest/gtest.h>

#include "graphics/draw.h"
#include "graphics/state.h"
#include "sample/formats/polygons.h"
#include "sample/formats/tex.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"
#include "tests/support/screen.h"

using sample::rgb;

// Pixels of 5:6:5 bits: red in the top five, green in the middle six, blue in the low five.
constexpr uint16_t RED = 0xF800, GREEN = 0x07E0, BLUE = 0x001F, YELLOW = 0xFFE0, CYAN = 0x07FF, WHITE = 0xFFFF;
// Full red and blue without green. None of the test colours equals it, so a pixel of this value
// counts as not drawn.
constexpr uint16_t GROUND = 0xF81F;

// 32 x 32 in four quarters: index 0 top left, 1 top right, 2 bottom left, 3 bottom right. Only row 0 is keyed.
inline Bytes quarters_file() {
    sample::IndexedPicture picture{32, 32, {}, {sample::CLEAR, rgb(0xFF0000), rgb(0x00FF00), rgb(0x0000FF)}};
    // The column's half gives 0 or 1 and the row's half 0 or 2, as 512 texels are 16 rows. Texel
    // 528, at column 16 of row 16, gets 1 + 2 = 3.
    for (int i = 0; i < 32 * 32; i++) picture.indices.push_back(i % 32 / 16 + i / 512 * 2);
    return sample::encode_tex(
        picture, {.more_rows = {{sample::WHITE, rgb(0xFFFF00), rgb(0x00FFFF), rgb(0xFF0000)}}, .row_keys = {1, 0}});
}

using Quarters = std::array<uint16_t, 4>;
inline Quarters quarters_at(const VideoPicture& picture, int x, int y) {
    // The four pixels that meet in the middle, so that a shift by one shows.
    return {picture.at(x + 15, y + 15), picture.at(x + 16, y + 15), picture.at(x + 15, y + 16),
            picture.at(x + 16, y + 16)};
}
// What quarters_at finds for either palette row on an empty ground. The first entry of row 0 is
// keyed, so the ground shows there.
constexpr Quarters ROW_0 = {GROUND, RED, GREEN, BLUE}, ROW_1 = {WHITE, YELLOW, CYAN, RED};

inline sample::Picture sunset(int size) {
    sample::Picture picture(size, size);
    fill_gradient(picture, {0, 0, size, size}, rgb(0x2040C0), rgb(0xFF9030));
    fill_ellipse(picture, {size / 4, size / 4, size / 2, size / 2}, rgb(0xFFF080));
    draw_frame(picture, {0, 0, size, size}, sample::WHITE, 2);
    return picture;
}

// The drawable is made from plain pointers to the other two. Members are destroyed in reverse
// order, so it has to stay last to go before what it points to.
struct Model {
    std::unique_ptr<PolygonModel> mesh;
    std::unique_ptr<MatrixSet> matrices;
    std::unique_ptr<Drawable> drawable;
};

// The log is a member and so begins after the base has started the screen: messages of the start
// are not in it.
struct Stage : TestScreen {
    LogCapture log;

    explicit Stage(const ScreenSetup& setup = {}) : TestScreen(setup) {
        gfx_set_background_color({.blue = 1, .red = 1, .alpha = 1}, ctx);
    }
    // Runs before the base is torn down, so it judges what was logged during the test and not the
    // shutdown.
    ~Stage() { EXPECT_FALSE(log.has("ERROR")) << log.text(); }

    // Each call overwrites the same file, so the picture has to be read at once.
    std::shared_ptr<TextureSet> texture_set(const Bytes& file) {
        write_file(folder / "picture.tex", file);
        return d3d_texset_read({}, folder / "picture.tex");
    }

    // Empty bytes mean no texture. Then no file is written and ready_texture stays unset.
    std::unique_ptr<SfxBatch> batch(BatchKind kind, BlendMode mode = BlendMode::None, const Bytes& texture = {},
                                    uint32_t render_flags = 0) {
        RsdLoadOptions options = rsd_options_init_sprite(mode);
        options.render_flags = render_flags;
        if (!texture.empty()) options.ready_texture = texture_set(texture);
        return d3d_sfx_batch_create(kind, options, "", ctx);
    }

    // 200 units wide, around the origin.
    Model cube(uint32_t colour, RsdLoadOptions options = rsd_options_init(), const Bytes& texture = {}) {
        // Index -1 marks a group without a texture; 0 is the single one bound below.
        sample::MeshGroup group{.texture = texture.empty() ? -1 : 0};
        add_box(group, {-100, -100, -100}, {100, 100, 100}, colour);
        write_file(folder / "cube.p", sample::encode_polygons({{group}}));
        Model model{plyp_load({}, false, folder / "cube.p"), mat_set_create(options.matrix_count)};
        plyp_apply_blend_mode(options, *model.mesh);
        if (!texture.empty()) plyp_bind_textures(options, {{texture_set(texture)}}, *model.mesh, ctx);
        gfx_set_transform(MatrixType::World, mat_identity(), model.matrices.get(), ctx);
        model.drawable = gfx_create_drawable(model.matrices.get(), nullptr, model.mesh.get(), options, ctx);
        return model;
    }

    void draw(Model& model, const Vec3& place, float turn = 0) {
        MATRIX world = mat_mul(mat_rotation_y(turn), mat_rotation_x(turn));
        // The place is set after both rotations, so that a turn spins the model where it stands
        // and does not swing it around the origin.
        mat_set_translation(place, world);
        gfx_set_transform(MatrixType::World, world, model.matrices.get(), ctx);
        gfx_draw(model.drawable.get(), ctx);
    }

    void draw(SfxBatch* batch, std::initializer_list<ScreenRect> rects) {
        gfx_set_blend_mode(BlendMode::None, ctx);
        for (const ScreenRect& rect : rects) d3d_sfx_batch_add_rect(rect, batch);
        d3d_sfx_batch_draw(batch, ctx);
    }
};

constexpr TexRect WHOLE = {0, 0, 1, 1};
inline ScreenRect tile(int x, int y, int row = 0) { return {.area = {x, y, 32, 32}, .uv = WHOLE, .palette_row = row}; }

// Something drawn in the ground's own magenta is not counted.
inline int drawn_pixels(const VideoPicture& picture) { return drawn_pixels(picture, GROUND); }
