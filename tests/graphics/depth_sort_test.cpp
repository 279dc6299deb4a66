/*
 * Checks the queue that puts primitives in order from far to near. Batches and drawables marked
 * for sorting put quads, groups or single triangles into it, and gfx_depth_sort_end_frame hands
 * them over in order. Each test therefore makes that call before it reads the recorder's sorted
 * list.
 */
#include "tests/graphics/recording_driver.h"

namespace {

struct DepthSort : RecordingDriver {
    DepthSort() { ctx.depth_sort_enabled = true; }
};

TEST_F(DepthSort, PrimitivesComeFarToNearAndOnlyFromWithinTheRange) {
    auto batch = make_batch(BatchKind::FlatQuad2d);
    batch->state.depth_sort = true;
    // The range includes 0 but not 1, so 1.0 and -0.01 are dropped and five of the seven remain.
    // The depths that lie only 0.0002 apart must still come out in order.
    for (float z : {0.5f, 0.0f, 1.0f, 0.5002f, -0.01f, 0.999f, 0.4998f}) d3d_sfx_batch_add_rect({.z = z}, batch.get());
    d3d_sfx_batch_draw(batch.get(), ctx);
    gfx_depth_sort_end_frame(ctx);

    std::vector<float> depths;
    for (const DepthSortItem& item : sorted) depths.push_back(item.primitive[0].z);
    EXPECT_EQ(depths, (std::vector{0.999f, 0.5002f, 0.5f, 0.4998f, 0.0f}));
    EXPECT_TRUE(chunks.empty());

    // The batch is still marked for sorting, but with the context's switch off it goes out as an
    // ordinary chunk.
    ctx.depth_sort_enabled = false;
    d3d_sfx_batch_draw(batch.get(), ctx);
    EXPECT_EQ(chunks.size(), 1u);
}

TEST_F(DepthSort, ASortedGroupIsQueuedWholeAndNotDeferred) {
    RsdLoadOptions options = rsd_options_init();
    options.flags = LOAD_DEPTH_SORT;
    make_drawable({{square(0, COLOUR_WHITE, 0)}}, options);
    for (float z : {10, 50, -10}) {
        matrices.world = mat_translation({0, 0, z});
        gfx_draw(drawable.get(), ctx);
    }
    gfx_depth_sort_end_frame(ctx);
    EXPECT_TRUE(gfx.deferred_list.empty() && groups.empty());
    ASSERT_EQ(sorted.size(), 2u);
    EXPECT_EQ(std::pair(sorted[0].world[3][2], sorted[1].world[3][2]), std::pair(50.0f, 10.0f));
}

TEST_F(DepthSort, OnlyTrianglesThatFaceTheEyeFromBeforeItAreQueued) {
    RsdLoadOptions options = rsd_options_init();
    options.flags = LOAD_DEPTH_SORT | LOAD_POLYGON_SORT;
    sample::MeshGroup box, torn = square(20);
    sample::add_box(box, {-50, -50, 100}, {50, 50, 200}, 0xFF123456);
    // A corner behind the eye costs the square only the triangle that uses it. With the two
    // triangles of the box's front, the other faces being turned away, that makes 3.
    torn.vertices[0].position.z = -1;
    gfx_draw(&make_drawable({{torn, box}}, options), ctx);
    gfx_depth_sort_end_frame(ctx);

    ASSERT_EQ(sorted.size(), 3u) << "the front of the box, then half of the square";
    EXPECT_EQ(sorted[0].kind, DepthSortKind::GroupTriangle);
    EXPECT_EQ(sorted[0].vertices[0].colour, 0xFF123456);
    // A corner at x -50 and depth 100 lands at 320 - 240 * 50 / 100 = 200. After projection w
    // holds the reciprocal of the depth, hence 1 / 20 for the square.
    EXPECT_NEAR(sorted[0].vertices[0].x, 200, 0.01);
    EXPECT_NEAR(sorted[2].vertices[0].w, 1.0 / 20, 1e-6);
}

TEST_F(DepthSort, QuadsInSpaceAreProjectedAndCulled) {
    auto batch = make_batch(BatchKind::FlatQuad3d);
    batch->state.depth_sort = true;
    // The second quad is the first turned by half a circle, so it shows its back and is not
    // queued.
    for (const MATRIX& turn : {mat_identity(), mat_rotation_y(180)}) {
        InstanceBlock* block = d3d_sfx_quad_alloc(batch.get());
        block->quad->corners = gfx_rect_vertices({.area = {0, 0, 50, 50}});
        block->matrix = mat_mul(turn, mat_translation({0, 0, 100}));
    }
    gfx_draw_batch_drawable(batch.get(), ctx);
    gfx_depth_sort_end_frame(ctx);
    ASSERT_EQ(sorted.size(), 1u);
    EXPECT_NEAR(sorted[0].vertices[3].x, 440, 0.01);
}

}  // namespace
