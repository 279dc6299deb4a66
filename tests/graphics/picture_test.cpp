// Whole scenes through the Direct3D driver. The pictures are saved as pictures/d3d_*.png in the build folder.

#include <gtest/gtest.h>

#include <algorithm>

#include "graphics/capture.h"
#include "graphics/d3d/execute_buffers.h"
#include "tests/graphics/stage.h"
#include "tests/support/pixels.h"

namespace {

class Palettes : public testing::TestWithParam<bool> {
protected:
    Stage stage{{.texture_cache = GetParam()}};
    std::unique_ptr<SfxBatch> batch = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, quarters_file());

    VideoPicture draw_rows() {
        stage.frame({}, [&] { stage.draw(batch.get(), {tile(0, 0, 0), tile(40, 0, 1), tile(80, 0, 9)}); });
        return stage.picture();
    }
};
INSTANTIATE_TEST_SUITE_P(TextureCache, Palettes, testing::Bool());

TEST_P(Palettes, EachPrimitiveHasItsRowAndThatRowsKey) {
    VideoPicture picture = draw_rows();
    EXPECT_EQ(quarters_at(picture, 0, 0), ROW_0);
    EXPECT_EQ(quarters_at(picture, 40, 0), ROW_1);
    EXPECT_EQ(quarters_at(picture, 80, 0), ROW_0);  // there is no row 9

    stage.log.take();
    EXPECT_EQ(draw_rows().pixels, picture.pixels);
    EXPECT_FALSE(stage.log.has("TEXTURE LOADED"));
}

TEST_P(Palettes, ARowThatIsNotThereIsNotLoaded) {
    VideoPicture picture = draw_rows();
    for (int row : {-1, 2}) EXPECT_FALSE(gfx_select_palette_row(row, batch->state.texture.get()));
    d3d_palette_select(-2, &batch->state);
    EXPECT_EQ(batch->state.texture->palette_index, 0);
    EXPECT_EQ(draw_rows().pixels, picture.pixels);
}

TEST_P(Palettes, WrittenColoursShowAndSurviveALossOfAllSurfaces) {
    draw_rows();
    const uint32_t colours[] = {0xFF00FF00, 0xFFFFFFFF};
    EXPECT_TRUE(d3d_texture_palette_write(0, 2, colours, 3, batch->state.texture.get()));  // across the two rows
    VideoPicture picture = draw_rows();
    EXPECT_EQ(quarters_at(picture, 0, 0), (Quarters{GROUND, RED, GREEN, GREEN}));
    d3d_texture_palette_write(0, 1, colours, 5, batch->state.texture.get());
    picture = draw_rows();
    EXPECT_EQ(quarters_at(picture, 40, 0), (Quarters{WHITE, GREEN, CYAN, RED}));

    video_lose_surfaces();
    EXPECT_TRUE(stage.ctx.graphics_hooks.surfaces_check(stage.ctx));
    EXPECT_EQ(draw_rows().pixels, picture.pixels);
}

TEST(Picture, SpritesOfEveryKind) {
    Stage stage;
    sample::Picture ring(32, 32);
    fill_ellipse(ring, {0, 0, 32, 32}, sample::BLACK);
    fill_ellipse(ring, {8, 8, 16, 16}, rgb(0x00FFFF));
    auto direct = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, sample::encode_tex16(ring));
    auto dithered = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, encode_tex(quantise(sunset(128), 16)));
    auto paletted = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, quarters_file());
    auto shaded = stage.batch(BatchKind::GouraudQuad2d);
    auto lines = stage.batch(BatchKind::FlatLine);
    auto in_space = stage.batch(BatchKind::TexturedQuad3d, BlendMode::None, quarters_file());

    stage.frame(
        [&] {
            d3d_sfx_batch_set_matrix(false, mat_translation({0, 100, 240}), in_space.get());  // a unit is a pixel
            stage.draw(in_space.get(), {tile(0, 0, 1)});
        },
        [&] {
            stage.draw(direct.get(), {tile(20, 20), {.area = {60, 20, 128, 128}, .uv = WHOLE}});
            stage.draw(dithered.get(), {{.area = {200, 20, 128, 128}, .uv = WHOLE}});
            stage.draw(shaded.get(),
                       {{.area = {340, 20, 128, 128}, .colour = {0xFFFF0000, 0xFF00FF00, 0xFF0000FF, 0}}});
            d3d_sfx_quad_textured({20, 200, 32, 32}, {0, 0, 32, 32}, 1, 0, 1, paletted.get());
            d3d_sfx_quad_textured({60, 200, 32, 32}, {0, 0, 32, 32}, 0, 0, 1, paletted.get());
            gfx_draw_batch_drawable(paletted.get(), stage.ctx);
            const Vertex ends[] = {{20, 180, 0, 1, 0xFFFFFF00}, {600, 180, 0, 1, 0xFF000000}};
            std::ranges::copy(ends, d3d_sfx_batch_reserve(1, lines.get()).vertices.begin());
            d3d_sfx_batch_draw(lines.get(), stage.ctx);
        });

    VideoPicture picture = stage.save("d3d_sprites");
    EXPECT_EQ(picture.at(20, 20), GROUND);
    EXPECT_LE(picture.at(24, 36), 0x20);  // black, but not the key
    EXPECT_EQ(picture.at(36, 36), CYAN);
    EXPECT_EQ(picture.at(340, 20), RED);
    EXPECT_EQ(picture.at(590, 180), YELLOW);
    EXPECT_EQ(quarters_at(picture, 20, 200), ROW_1);
    EXPECT_EQ(quarters_at(picture, 60, 200), ROW_0);
    EXPECT_EQ(picture.at(320 + 24, 340 + 8), YELLOW);
}

TEST(Picture, EachBlendModeGivesTheComputedColour) {
    using Blend = double (*)(double source, double ground);
    const struct {
        BlendMode mode;
        Blend blend;
    } cases[] = {
        {BlendMode::Half, [](double s, double g) { return (s * 128 + g * 127) / 255; }},
        {BlendMode::Add, [](double s, double g) { return s + g; }},
        {BlendMode::Subtract, [](double s, double g) { return s * (255 - s) / 255 + g; }},
        {BlendMode::AddQuarter, [](double s, double g) { return s * 64 / 255 + g; }},
        {BlendMode::None, [](double s, double) { return s; }},
    };
    constexpr int SOURCE[] = {200, 100, 40}, UNDER[] = {132, 65, 16};
    Stage stage;
    auto ground = stage.batch(BatchKind::FlatQuad2d);
    stage.frame({}, [&] {
        stage.draw(ground.get(), {{.area = {0, 0, 640, 60}, .colour = colour_rgb(UNDER[0], UNDER[1], UNDER[2])}});
        for (auto [mode, blend] : cases) {
            auto batch = stage.batch(BatchKind::FlatQuad2d, mode);
            uint32_t colour = colour_argb(batch->state.blend_alpha, SOURCE[0], SOURCE[1], SOURCE[2]);
            stage.draw(batch.get(), {{.area = {100 * int(mode), 10, 80, 100}, .colour = colour}});
        }
    });

    VideoPicture picture = stage.save("d3d_blends");
    for (auto [mode, blend] : cases) {
        uint16_t pixel = picture.at(100 * int(mode) + 5, 20);
        const int shown[] = {pixel_red(pixel), pixel_green(pixel), pixel_blue(pixel)};
        for (int c = 0; c < 3; c++) {
            EXPECT_NEAR(shown[c] + 3, std::min(blend(SOURCE[c], UNDER[c]), 255.0), 5) << int(mode) << " " << c;
        }
    }
}

TEST(Picture, AnOpaqueBatchTakesTheBlendingOfItsPass) {
    Stage stage;
    auto batch = stage.batch(BatchKind::FlatQuad2d);
    auto square_at = [&](int x) {
        d3d_sfx_batch_add_rect({.area = {x, 0, 10, 10}, .colour = 0xFF00FF00}, batch.get());
        d3d_sfx_batch_draw(batch.get(), stage.ctx);
        d3d_sfx_batch_clear(batch.get());
    };
    stage.frame([&] { square_at(0); },
                [&] {
                    square_at(10);
                    gfx_set_blend_mode(BlendMode::None, stage.ctx);
                    square_at(20);
                });
    VideoPicture picture = stage.picture();
    EXPECT_EQ(std::tuple(picture.at(5, 5), picture.at(15, 5), picture.at(25, 5)), std::tuple(GREEN, WHITE, GREEN));
}

TEST(Picture, ScreenQuadsKeepTheirTextureButBlendOnlyInThe2dPass) {
    Stage stage;
    auto adding = stage.batch(BatchKind::TexturedQuad2d, BlendMode::Add, quarters_file());
    auto opaque = stage.batch(BatchKind::FlatQuad2d);
    auto quad_into = [&](int x, SfxBatch* batch) {
        d3d_sfx_batch_reset(batch);
        d3d_sfx_quad_textured_tinted({x, 0, 32, 32}, {0, 0, 32, 32}, 0xFF00FF00, 0, 0.5, 1, batch);
        gfx_draw_batch_drawable(batch, stage.ctx);
    };
    stage.frame([&] { quad_into(0, adding.get()), quad_into(40, opaque.get()); }, [&] { quad_into(80, adding.get()); });
    VideoPicture picture = stage.picture();
    EXPECT_EQ(quarters_at(picture, 0, 0), (Quarters{GROUND, 0, GREEN, 0}));
    EXPECT_EQ(picture.at(50, 10), GREEN) << "blending has been left on";
    EXPECT_EQ(quarters_at(picture, 80, 0), (Quarters{GROUND, GROUND, WHITE, GROUND}));
}

// The eye looks along z; at distance z a unit is 240 / z pixels.
VideoPicture mixed_scene(const char* name) {
    Stage stage;
    Model crate = stage.cube(COLOUR_WHITE, rsd_options_init(), encode_tex(sunset(64)));
    Model red = stage.cube(0xFFFF0000), green = stage.cube(0xFF00FF00);
    RsdLoadOptions adding = rsd_options_init();
    adding.blend_mode = BlendMode::Add;
    Model glass = stage.cube(0xFF00FF00, adding);
    auto sprites = stage.batch(BatchKind::TexturedQuad2d, BlendMode::Half, quarters_file());
    stage.frame(
        [&] {
            stage.draw(glass, {-100, 0, 700});  // first, but deferred
            stage.draw(red, {0, 0, 1000});
            stage.draw(green, {100, 0, 1200});  // later, but behind
            stage.draw(crate, {-420, -250, 600}, 30);
            stage.draw(crate, {-350, 250, 500}, -50);
            stage.draw(crate, {200, 0, 130});  // reaches through the near plane
        },
        [&] {
            stage.draw(sprites.get(), {{.area = {250, 330, 128, 128}, .uv = WHOLE, .colour = 0x80FFFFFF}});
        });
    return stage.save(name);
}

TEST(Picture, CubesHideBlendAndClip) {
    VideoPicture picture = mixed_scene("d3d_cubes");
    EXPECT_EQ(picture.at(335, 240), RED);
    EXPECT_EQ(picture.at(355, 240), GREEN);
    EXPECT_EQ(picture.at(305, 240), YELLOW);
    // The side of the nearest crate runs from its far edge (x 424) to the near plane (x 512).
    EXPECT_EQ(picture.at(420, 240), GROUND);
    EXPECT_EQ(picture.at(425, 240), WHITE);
    EXPECT_NE(picture.at(510, 240), GROUND);
    EXPECT_EQ(picture.at(514, 240), GROUND);
}

TEST(Picture, IsTheSameForEveryThreadCount) {
    video_set_thread_count(1);
    VideoPicture alone = mixed_scene("d3d_cubes_1_thread");
    video_set_thread_count(4);
    EXPECT_TRUE(mixed_scene("d3d_cubes_4_threads").pixels == alone.pixels);
}

TEST(Picture, AFlatViewportShowsLessInsteadOfSquashing) {
    Stage stage;
    Model red = stage.cube(0xFFFF0000);
    stage.ctx.aspect_height = 480;
    gfx_set_viewport(0, 0, 640, 332, stage.ctx);
    stage.frame([&] { stage.draw(red, {0, 0, 340}), stage.draw(red, {-250, 200, 340}); }, {});
    VideoPicture picture = stage.save("d3d_flat_viewport");
    EXPECT_EQ(picture.at(418, 166 - 98), RED);
    EXPECT_EQ(picture.at(422, 166), GROUND);
    EXPECT_EQ(picture.at(320, 166 - 102), GROUND);
    EXPECT_EQ(picture.at(70, 331), RED);
    EXPECT_EQ(picture.at(70, 332), GROUND);
}

TEST(Picture, InstancesAreDrawnSortedOrWithTheirOwnDepth) {
    Stage stage({.adjust = [](EngineContext& ctx) { ctx.depth_sort_enabled = true; }});
    RsdLoadOptions halves = rsd_options_init();
    halves.blend_mode = BlendMode::Half;
    Model white = stage.cube(COLOUR_WHITE, halves), black = stage.cube(COLOUR_BLACK, halves);
    Model red = stage.cube(0xFFFF0000), green = stage.cube(0xFF00FF00);
    green.drawable->instances.active = true;
    stage.frame(
        [&] {
            stage.draw(white, {0, 0, 500});
            stage.draw(black, {0, 0, 900});
            stage.draw(red, {400, 0, 500});
            InstanceBlock& block = gfx_instance_list_add(green.drawable->instances);
            block.kind = InstanceKind::MatrixAndEffect;
            block.matrix = mat_translation({1600, 0, 2000});
            block.effect = {.depth_mode = DepthMode::Fixed, .depth = 0};
            gfx_draw(green.drawable.get(), stage.ctx);
        },
        {});
    VideoPicture picture = stage.save("d3d_sorted");
    EXPECT_NEAR(picture.at(320, 240) >> 11, 23, 1);  // white over black over the ground
    EXPECT_EQ(picture.at(520, 240), GREEN);
    EXPECT_EQ(picture.at(560, 240), RED);
}

TEST(Picture, ASecondBeginLeavesTheSceneOpenAndAFlushDrawsWhatIsRegistered) {
    Stage stage;
    Model red = stage.cube(0xFFFF0000);
    stage.frame(
        [&] {
            EXPECT_FALSE(gfx_begin_scene(RenderPass::Scene3d, stage.ctx));
            stage.draw(red, {0, 0, 500});
        },
        {});
    VideoPicture drawn = stage.picture();
    EXPECT_EQ(drawn.at(320, 240), RED);

    gfx_clear_all(stage.ctx);
    d3d_drawable_list_add(*red.drawable, stage.ctx);
    gfx_flush_deferred(stage.ctx);
    gfx_present(stage.ctx);
    EXPECT_TRUE(stage.picture().pixels == drawn.pixels);
}

TEST(Capture, ComesBackPixelForPixel) {
    Stage stage;
    auto picture = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, sample::encode_tex16(sunset(128)));
    stage.frame({}, [&] { stage.draw(picture.get(), {{.area = {540, 400, 100, 80}, .uv = WHOLE}}); });
    VideoPicture before = stage.picture();

    auto capture = [&](CaptureSpec spec) {
        return d3d_capture_batch_create(BatchKind::TexturedQuad2d, BlendMode::None, false, spec, nullptr,
                                        *stage.ctx.gfx->sfx_pool);
    };
    auto plain = capture({CaptureSource::Back, 530, 390, 128, 128});
    auto halved = capture({CaptureSource::Front, 530, 390, 64, 64, 2, 2, true});
    ASSERT_TRUE(plain && halved);
    stage.frame({}, [&] {
        stage.draw(plain.get(), {{.area = {0, 0, 128, 128}, .uv = WHOLE}});
        stage.draw(halved.get(), {{.area = {200, 0, 64, 64}, .uv = WHOLE}});
    });

    VideoPicture after = stage.save("d3d_capture");
    for (int y = 0; y < 128; y++) {
        for (int x = 0; x < 128; x++) {
            bool on_screen = 530 + x < 640 && 390 + y < 480;
            uint16_t source = on_screen ? before.at(530 + x, 390 + y) : 0;
            ASSERT_EQ(after.at(x, y), source) << x << " " << y;
            if (x % 2 || y % 2) continue;
            ASSERT_EQ(after.at(200 + x / 2, y / 2), on_screen ? source : GROUND) << x << " " << y;
        }
    }
}

TEST(Capture, StepsThroughAnImageOfAnyPixelSize) {
    uint32_t pixels[3][4] = {{1, 2, 3, 4}, {5, 6, 7, 8}, {9, 10, 11, 12}};
    CaptureSpec spec{CaptureSource::Image, -1, 0, 4, 2, 2, 2, false, d3d_pixel_format_from_desc(PIXELS_RGBA_BYTES)};
    spec.image.width = 4;
    spec.image.height = 3;
    spec.image.pitch = sizeof pixels[0];
    spec.image.pixels = reinterpret_cast<uint8_t*>(pixels);
    sample::Writer expected;
    for (int pixel : {0, 2, 4, 0, 0, 10, 12, 0}) expected.u32(pixel);
    EXPECT_EQ(d3d_capture_texture(spec)->pixels, expected.bytes);
}

TEST(ExecuteBuffers, DrawWhatDrawPrimitiveDraws) {
    auto scene = [](bool draw_primitive) {
        Stage stage({.adjust = [&](EngineContext& ctx) { ctx.use_draw_primitive = draw_primitive; }});
        // Buffers get no states and no matrices from the scene, so the model brings its own.
        Model cube = stage.cube(0xFF00FF00);
        gfx_set_transform(MatrixType::Projection, *stage.ctx.gfx->scene_matrices.projection, cube.matrices.get(),
                          stage.ctx);
        cube.drawable = gfx_create_drawable(cube.matrices.get(), nullptr, cube.mesh.get(), {}, stage.ctx);
        auto quads = stage.batch(BatchKind::FlatQuad2d, BlendMode::Add);
        stage.frame(
            [&] {
                stage.draw(cube, {-200, 0, 500}, 30);
            },
            [&] {
                d3d_sfx_quad_flat({200, 220, 200, 40}, 0xFFFF0000, 0, quads.get());
                d3d_sfx_quad_flat({400, 20, 40, 40}, 0xFF00FF00, 0, quads.get());
                gfx_draw_batch_drawable(quads.get(), stage.ctx);
                // Reserved primitives need the second device.
                if (!draw_primitive) stage.draw(quads.get(), {{.area = {0, 0, 640, 480}}});
            });
        return stage.save(draw_primitive ? "d3d_primitives" : "d3d_execute_buffers");
    };
    VideoPicture picture = scene(false);
    EXPECT_EQ(picture.at(220, 240), YELLOW);
    EXPECT_EQ(picture.at(410, 30), WHITE);
    EXPECT_TRUE(picture.pixels == scene(true).pixels);
}

TEST(ExecuteBuffers, AreAlignedBeforeTheirTriangles) {
    TestScreen screen;
    RenderState state{.change_mask = 0};
    state.set(STATE_DEPTH_TEST, true);
    state.set(STATE_TEXTURE, true);  // never compiled
    Bytes bytes = d3d_eb_compile(nullptr, &state, nullptr, nullptr, screen.ctx).bytes;
    ASSERT_EQ(bytes.size(), 28u);
    EXPECT_EQ(Bytes(bytes.begin(), bytes.begin() + 4), (Bytes{8, 8, 2, 0}));
    EXPECT_EQ(Bytes(bytes.begin() + 20, bytes.end()), (Bytes{3, 8, 0, 0, 11, 0, 0, 0}));
}

}  // namespace
