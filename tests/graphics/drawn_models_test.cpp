// Models and screen quads from their files to the pixels of the real driver.
#include "graphics/batch.h"
#include "tests/graphics/recording_driver.h"
#include "tests/support/screen.h"

namespace {

// Red is the top five bits of a 5-6-5 pixel and runs from 0 to 31, so half light is about 16 and a
// quarter about 8.
int red_of(uint16_t pixel) { return pixel >> 11; }

TEST(DrawnModels, InstancesOfALitBoxShowTheirFrontsAndHideEachOther) {
    TestScreen screen;
    EngineContext& ctx = screen.ctx;
    sample::MeshGroup box;
    sample::add_box(box, {-40, -40, -40}, {40, 40, 40}, 0xFFFF0000);
    write_file(screen.folder / "box.p", sample::encode_polygons({{box}}));
    auto model = plyp_load({}, false, screen.folder / "box.p");
    auto matrices = mat_set_create();
    gfx_set_transform(MatrixType::World, mat_identity(), matrices.get(), ctx);
    RsdLoadOptions options = rsd_options_init();
    options.flags = LOAD_VERTEX_LIGHTING;
    auto drawable = gfx_create_drawable(matrices.get(), nullptr, model.get(), options, ctx);

    // Full light on the front, half on the left, and a quarter everywhere.
    LightSet lights = light_set_build({{{0, 0, -1}, {-1, 0, 0}, {}}}, {COLOUR_WHITE, 0xFF404040, 0}, 0xFF404040);
    light_set_prepare_transposed(mat_identity(), lights);
    gfx_light_drawable(drawable.get(), &lights);
    screen.frame(
        [&] {
            // The far box comes first and overlaps the near one on the screen. Its front spans
            // about x 373 to 427 and the near box's left side about 411 to 468, so the pixel at
            // 422 shows which of them won.
            for (const Vec3& place : {Vec3{120, 0, 400}, {120, 0, 170}, {-120, 100, 200}})
                gfx_instance_list_add(drawable->instances).matrix = mat_translation(place);
            gfx_draw(drawable.get(), ctx);
        },
        {});

    VideoPicture picture = screen.save("lit_boxes");
    EXPECT_EQ(picture.at(560, 240), 0xF800);
    EXPECT_NEAR(red_of(picture.at(422, 240)), 16, 1) << "the near box's left, before the far box's front";
    EXPECT_NEAR(red_of(picture.at(150, 320)), 8, 1) << "the third box's top";
    EXPECT_EQ(picture.at(320, 100), 0);
}

TEST(DrawnModels, ABatchMayOutliveTheGraphics) {
    std::unique_ptr<SfxBatch> batch;
    {
        TestScreen first;
        batch = d3d_sfx_batch_create(BatchKind::FlatQuad3d, rsd_options_init_sprite(BlendMode::None), {}, first.ctx);
        // Two drawables are there from the start and the batch adds a third.
        ASSERT_EQ(first.ctx.gfx->drawable_list.size(), 3u);
    }
    TestScreen second;
    // The batch is destroyed while other graphics are running. It must not take anything out of
    // their list, which keeps its own two entries.
    batch.reset();
    EXPECT_EQ(second.ctx.gfx->drawable_list.size(), 2u);
}

}  // namespace
