// What only the OpenGL driver does, or does its own way. drivers_test.cpp compares it with the others.

#include "platform/opengl.h"

#include "graphics/capture.h"
#include "tests/graphics/stage.h"

namespace {

// Starts a stage with the OpenGL driver for each test. The reference to the context is bound to
// the stage, so the stage must be declared first.
class OpenGl : public testing::Test {
protected:
    Stage stage{{.driver = DriverType::OpenGL}};
    EngineContext& ctx = stage.ctx;

    void SetUp() override { ASSERT_TRUE(stage.started) << stage.log.text(); }

    VideoPicture draw(SfxBatch* batch, std::initializer_list<ScreenRect> rects) {
        stage.frame({}, [&] { stage.draw(batch, rects); });
        return stage.picture();
    }

    std::unique_ptr<SfxBatch> capture(const CaptureSpec& spec) {
        return d3d_capture_batch_create(BatchKind::TexturedQuad2d, BlendMode::None, false, spec, nullptr,
                                        *ctx.gfx->sfx_pool);
    }
};

TEST_F(OpenGl, StartsWithA565ScreenAndNoSurface) {
    // In 5-6-5 the red 0xFF becomes 31 and the green 0x80 becomes 32, which gives 0xF800 + 0x0400.
    EXPECT_EQ(d3d_pixel_from_rgb_table(0xFF8000, ctx), 0xFC00u);
    EXPECT_FALSE(gfx_lock_surface(SurfaceIndex::Back));
    EXPECT_TRUE(gfx_begin_scene(RenderPass::Scene3d, ctx));
    // A scene is already open, so a second start is refused.
    EXPECT_FALSE(gfx_begin_scene(RenderPass::Scene3d, ctx));
}

TEST(OpenGlStart, FailsWithoutItsWindow) {
    // Declared before the screen, so that it is already listening when the start fails.
    LogCapture log;
    TestScreen screen({.adjust = [](EngineContext& ctx) { ctx.driver_type = DriverType::OpenGL; }});
    EXPECT_FALSE(screen.started);
    EXPECT_TRUE(log.has("GL INIT: 20 \nERROR: GetDC\n  there is no window")) << log.text();
    EXPECT_TRUE(log.has("the driver did not start."));
}

TEST_F(OpenGl, WrittenColoursShowInEveryRowThatTheyReach) {
    auto batch = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, quarters_file());
    VideoPicture picture = draw(batch.get(), {tile(0, 0, 0), tile(40, 0, 1), tile(80, 0, 9)});
    EXPECT_EQ(quarters_at(picture, 40, 0), ROW_1);
    EXPECT_EQ(quarters_at(picture, 80, 0), ROW_0);  // there is no row 9

    const uint32_t colours[] = {0, 0xFF00FF00, 0xFF0000FF};
    // Starts at colour 1 and asks for 99, but only two are left. They go to entries 3 and 4, the
    // last of row 0 and the first of row 1.
    EXPECT_TRUE(d3d_texture_palette_write(1, 99, colours, 3, batch->state.texture.get()));
    // Two rows of four end at entry 7, so a write that starts at 8 is refused.
    EXPECT_FALSE(d3d_texture_palette_write(0, 3, colours, 8, batch->state.texture.get()));
    picture = draw(batch.get(), {tile(0, 0, 0), tile(40, 0, 1)});
    EXPECT_EQ(quarters_at(picture, 0, 0), (Quarters{GROUND, RED, GREEN, GREEN}));
    EXPECT_EQ(quarters_at(picture, 40, 0), (Quarters{BLUE, YELLOW, CYAN, RED}));
}

TEST_F(OpenGl, ScreenQuadsAndBatchesInSpaceHaveTheirRows) {
    auto quads = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, quarters_file());
    auto in_space = stage.batch(BatchKind::TexturedQuad3d, BlendMode::None, quarters_file());
    stage.frame({}, [&] {
        // The two quads go into one batch with different rows, so the row must be kept for each
        // quad and not for the batch.
        d3d_sfx_quad_add(tile(0, 0, 1), quads.get());
        d3d_sfx_quad_add(tile(40, 0, 0), quads.get());
        gfx_draw_batch_drawable(quads.get(), ctx);
        stage.draw(in_space.get(), {{.area = {-50, -50, 100, 100}, .uv = WHOLE, .z = 500, .palette_row = 1}});
    });
    VideoPicture picture = stage.picture();
    EXPECT_EQ(quarters_at(picture, 0, 0), ROW_1);
    EXPECT_EQ(quarters_at(picture, 40, 0), ROW_0);
    EXPECT_EQ(quarters_at(picture, 320 - 16, 240 - 16), ROW_1);
}

TEST_F(OpenGl, AChunkGetsItsHalfTexelOnce) {
    ctx.sprite_half_texel = true;
    auto batch = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, quarters_file());
    stage.frame({}, [&] {
        stage.draw(batch.get(), {tile(0, 0)});
        // The same chunk is drawn a second time in the frame. The shift is written into its
        // vertices, so adding it again would give 1 / 32 where half a texel of a 32 wide texture
        // is expected.
        d3d_sfx_batch_draw(batch.get(), ctx);
    });
    EXPECT_EQ(batch->chunks->vertices[0].u, 0.5f / 32);
}

TEST_F(OpenGl, BlendModesAddInFullOrGoByAlpha) {
    gfx_set_background_color({.blue = 0.25f, .alpha = 1}, ctx);
    // The colour's red alone is 0xC000 and the background's blue is 8. Half mixes by the alpha of
    // 0x7F to about 12 and 4, which is 0x6004. Add, Subtract and AddQuarter all give the full sum
    // of 0xC008 with this driver, and None ignores the background.
    const std::pair<BlendMode, uint16_t> cases[] = {{BlendMode::Half, 0x6004},
                                                    {BlendMode::Add, 0xC008},
                                                    {BlendMode::Subtract, 0xC008},
                                                    {BlendMode::AddQuarter, 0xC008},
                                                    {BlendMode::None, 0xC000}};
    for (auto [mode, expected] : cases) {
        auto batch = stage.batch(BatchKind::FlatQuad2d, mode);
        EXPECT_EQ(draw(batch.get(), {{.area = {0, 0, 8, 8}, .colour = 0x7FC40000}}).at(4, 4), expected) << int(mode);
    }
    // The override replaces the batch's own mode, so Half now gives the full sum as well.
    gfx_override_blend_mode(BlendMode::Add, ctx);
    auto half = stage.batch(BatchKind::FlatQuad2d, BlendMode::Half);
    EXPECT_EQ(draw(half.get(), {{.area = {0, 0, 8, 8}, .colour = 0x7FC40000}}).at(4, 4), 0xC008);
}

TEST_F(OpenGl, AStateFiltersItsOwnTextureAndNotTheOneBefore) {
    auto crisp = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, quarters_file());
    auto smooth = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, quarters_file());
    smooth->state.set(STATE_BILINEAR, true);
    smooth->state.set(STATE_WRAP_U, false);
    // In the second frame the smooth batch is drawn after the crisp one, so a filter set on the
    // wrong texture would show in either order.
    for (int frame = 0; frame < 2; frame++) {
        stage.frame({}, [&] {
            stage.draw(smooth.get(), {{.area = {0, 0, 256, 256}, .uv = WHOLE, .palette_row = 1}});
            stage.draw(crisp.get(), {{.area = {300, 0, 256, 256}, .uv = WHOLE, .palette_row = 1}});
        });
    }
    VideoPicture picture = stage.picture();
    // Each texel covers 8 pixels, and column 127 is the last before the middle. Unfiltered it is
    // pure white, while filtering mixes in the quarter beside it.
    EXPECT_EQ(picture.at(300 + 127, 60), WHITE);
    EXPECT_NE(picture.at(127, 60), WHITE);
    EXPECT_EQ(picture.at(0, 60), WHITE);  // clamped across
    EXPECT_NE(picture.at(60, 0), WHITE);  // still wrapping downwards
}

TEST_F(OpenGl, ATriangleWithACornerBehindTheEyeIsDroppedWhole) {
    auto batch = stage.batch(BatchKind::FlatQuad3d);
    auto pixels_with_last_corner_at = [&](float z) {
        stage.frame({}, [&] {
            // Only one of the rectangle's two triangles uses corner 3. Moving it behind the eye
            // must remove that triangle entirely, without clipping, and leave about half of the
            // pixels.
            d3d_sfx_batch_add_rect({.area = {-50, -50, 100, 100}, .z = 500}, batch.get()).vertices[3].z = z;
            d3d_sfx_batch_draw(batch.get(), ctx);
        });
        return drawn_pixels(stage.picture());
    };
    int whole = pixels_with_last_corner_at(500);
    // Makes sure that there is something to halve, since two empty pictures would pass the
    // comparison below.
    ASSERT_GT(whole, 1000);
    EXPECT_NEAR(pixels_with_last_corner_at(-10), whole / 2, whole / 20);
}

TEST_F(OpenGl, TranslucentModelsWaitForTheOpaqueOnes) {
    RsdLoadOptions glassy = rsd_options_init();
    glassy.blend_mode = BlendMode::Add;
    Model glass = stage.cube(0xFF00FF00, glassy), solid = stage.cube(0xFFFF0000);
    stage.frame([&] { stage.draw(glass, {0, 0, 500}), stage.draw(solid, {0, 0, 900}); }, {});
    // Yellow is the glass's green added to the red behind it. The glass was asked for first, so it
    // must have waited until the solid cube was drawn.
    EXPECT_EQ(stage.picture().at(320, 240), YELLOW);
}

TEST_F(OpenGl, ALineHasItsFirstPixelAndNotItsLast) {
    auto lines = stage.batch(BatchKind::FlatLine);
    stage.frame({}, [&] {
        // The second end of each line is given no colour, yet the last pixel has the full colour
        // of the first end. The lengths of 20 and 10 pixels make up the 30 counted below.
        const Vertex ends[] = {{10, 20, 0, 1, 0xFFFF0000}, {30, 20}, {50, 60, 0, 1, 0xFF00FF00}, {50, 70}};
        std::ranges::copy(ends, d3d_sfx_batch_reserve(2, lines.get()).vertices.begin());
        d3d_sfx_batch_draw(lines.get(), ctx);
    });
    VideoPicture picture = stage.picture();
    EXPECT_EQ((Quarters{picture.at(10, 20), picture.at(29, 20), picture.at(50, 60), picture.at(50, 69)}),
              (Quarters{RED, RED, GREEN, GREEN}));
    EXPECT_EQ(drawn_pixels(picture), 30);
}

TEST_F(OpenGl, CapturesStepChooseTheirBufferAndKeyBlack) {
    auto flat = stage.batch(BatchKind::FlatQuad2d);
    // This frame is presented and becomes the front buffer. The clear that follows turns only the
    // back buffer blue, so a capture shows which of the two it read.
    draw(flat.get(),
         {{.area = {602, 442, 1, 1}, .colour = 0xFF00FF00}, {.area = {604, 440, 1, 1}, .colour = COLOUR_BLACK}});
    gfx_set_background_color({.blue = 1, .alpha = 1}, ctx);
    gfx_clear_all(ctx);
    auto back = capture({CaptureSource::Back, -8, -8, 32, 32});
    // With a step of 2 the texel (1, 1) comes from (602, 442), which is green, and (2, 0) from the
    // black pixel at (604, 440), which the key makes clear. Only 40 pixels remain to the right and
    // below, so texels from 20 on lie outside the screen and are clear too.
    auto keyed = capture({CaptureSource::Front, 600, 440, 32, 32, 2, 2, true});
    auto opaque = capture({CaptureSource::Front, 600, 440, 32, 32, 2, 2});

    gfx_set_background_color({.red = 1, .alpha = 1}, ctx);
    VideoPicture picture = draw(keyed.get(), {tile(0, 0)});
    EXPECT_EQ((Quarters{picture.at(1, 1), picture.at(2, 0), picture.at(19, 19), picture.at(20, 19)}),
              (Quarters{GREEN, RED, GROUND, RED}));
    EXPECT_EQ(picture.at(19, 20), RED);
    EXPECT_EQ(draw(opaque.get(), {tile(0, 0)}).at(2, 0), 0);
    picture = draw(back.get(), {tile(0, 0)});
    // The capture began at (-8, -8), so its first 8 rows and columns are clear and the blue begins
    // at (8, 8).
    EXPECT_EQ((Quarters{picture.at(7, 8), picture.at(8, 7), picture.at(8, 8), picture.at(31, 31)}),
              (Quarters{RED, RED, BLUE, BLUE}));
}

TEST_F(OpenGl, AWatcherSeesEachFrameUpright) {
    auto flat = stage.batch(BatchKind::FlatQuad2d);
    std::vector<uint16_t> corners;
    // The first pixel of a frame must be the top left one, where the small square is drawn. A
    // picture handed over bottom row first would give the ground colour.
    window_watch_frames([&](const Frame565& frame) { corners.push_back(frame.pixels[0]); });
    for (uint32_t colour : {0xFFFF0000, 0xFF00FF00}) draw(flat.get(), {{.area = {0, 0, 1, 1}, .colour = colour}});
    // The watcher refers to the local list of corners, so it is removed before that list goes
    // away.
    window_watch_frames(nullptr);
    EXPECT_EQ(corners, (std::vector{RED, GREEN}));
}

TEST_F(OpenGl, EveryRowOfATextureGoesWithIt) {
    auto batch = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, quarters_file());
    GLuint first_row = batch->state.texture->handle;
    // Drawing with row 1 switches the texture to another handle, so the one for row 0 has to be
    // read beforehand.
    draw(batch.get(), {tile(0, 0, 1)});
    GLuint second_row = batch->state.texture->handle;
    ASSERT_TRUE(glIsTexture(first_row) && glIsTexture(second_row) && first_row != second_row);
    batch.reset();
    stage.frame({}, {});
    // The texture object shows one handle at a time, but both must be gone once the batch is
    // destroyed and another frame has passed.
    EXPECT_FALSE(glIsTexture(first_row) || glIsTexture(second_row));
}

}  // namespace
