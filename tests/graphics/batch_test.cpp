/*
 * Fills primitive batches and looks at what reaches a driver that only records. Primitives are
 * reserved in chunks from a pool that lasts one frame, and drawing a batch passes on its chunks
 * or, for screen quads, groups by palette row. The tests follow sizes, indices, palette loads and
 * texture coordinates along that path, and check that refused requests give null.
 */
#include "tests/graphics/recording_driver.h"
#include "tests/support/log.h"

namespace {

struct Batches : RecordingDriver {
    std::vector<int> drawn_chunk_sizes(SfxBatch& batch) {
        chunks.clear();
        d3d_sfx_batch_draw(&batch, ctx);
        std::vector<int> sizes;
        for (const SfxChunk& chunk : chunks) sizes.push_back(chunk.primitive_count);
        return sizes;
    }
};

TEST_F(Batches, ChunksFillUpAndLastOneFrame) {
    auto batch = make_batch(BatchKind::FlatQuad2d);
    // Three reservations of 10 share a chunk and the fourth needs a new one, which is drawn first.
    // In the older chunk the third reservation begins at vertex 2 * 10 * 4 = 80.
    for (int i = 0; i < 4; i++) d3d_sfx_batch_reserve(10, batch.get()).vertices[0].x = float(i);
    ASSERT_EQ(drawn_chunk_sizes(*batch), (std::vector{10, 30}));
    EXPECT_EQ(chunks[1].vertices[80].x, 2);

    gfx_frame_pools_reset(ctx);
    EXPECT_TRUE(drawn_chunk_sizes(*batch).empty());
    d3d_sfx_batch_reserve(5, batch.get());
    // Drops what was reserved but leaves the batch usable, as the next reservation shows.
    d3d_sfx_batch_clear(batch.get());
    EXPECT_TRUE(drawn_chunk_sizes(*batch).empty());
    d3d_sfx_batch_reserve(2, batch.get());
    EXPECT_EQ(drawn_chunk_sizes(*batch), (std::vector{2}));

    // A module switch trims the pool in mid-frame.
    d3d_sfx_pool_trim(*gfx.sfx_pool);
    EXPECT_TRUE(drawn_chunk_sizes(*batch).empty());
}

TEST_F(Batches, IndicesFollowKindAndWindingAtAnyLength) {
    const struct {
        BatchKind kind;
        uint32_t flags;
        int count;
        // The indices of the last primitive. Quad 511 starts at vertex 2044 and adds 2, 1, 0, 3,
        // 1, 2 to it; forward winding adds 0, 1, 2, 3, 2, 1. The large counts show that the
        // pattern goes on unchanged in long chunks.
        std::vector<int> last;
    } cases[] = {{BatchKind::FlatQuad2d, 0, 512, {2046, 2045, 2044, 2047, 2045, 2046}},
                 {BatchKind::FlatQuad2d, BATCH_FORWARD_WINDING, 600, {2396, 2397, 2398, 2399, 2398, 2397}},
                 {BatchKind::GouraudTriangle3d, 0, 2, {5, 4, 3}},
                 {BatchKind::FlatTriangle2d, BATCH_FORWARD_WINDING, 2, {3, 4, 5}},
                 {BatchKind::FlatLine, 0, 513, {1024, 1025}}};
    for (const auto& [kind, flags, count, last] : cases) {
        auto batch = make_batch(kind, flags);
        ASSERT_TRUE(d3d_sfx_batch_reserve(count, batch.get()));
        std::span<const uint16_t> indices = batch->chunks->indices;
        EXPECT_EQ(indices.size(), count * last.size());
        EXPECT_EQ(std::vector<int>(indices.end() - last.size(), indices.end()), last);
    }
}

TEST_F(Batches, WhatCannotBeMadeIsNullAndTakesNothing) {
    LogCapture log;
    EXPECT_FALSE(make_batch(BatchKind(16)) || make_batch(BatchKind(20)));
    EXPECT_EQ(make_batch(BatchKind::SpriteCell)->kind, BatchKind::SpriteCell);
    rsd_build_mode_set(false);
    EXPECT_FALSE(d3d_sfx_batch_create(BatchKind::TexturedQuad2d, rsd_options_init(), "absent.tim", ctx));
    EXPECT_TRUE(log.has("COULD NOT LOAD TEXTURE DATA FILE absent.TEX"));
    // Neither the refused batches nor the one whose texture failed may stay in the list. The
    // SpriteCell batch was a temporary and is gone by now.
    EXPECT_EQ(gfx.drawable_list.size(), 2u) << "only the scene's";

    EXPECT_FALSE(d3d_sfx_batch_reserve(1, nullptr) || d3d_sfx_batch_add_rect({}, nullptr) ||
                 d3d_sfx_quad_add({}, nullptr));
    // Indices have 16 bits and reach 65536 vertices, which is 16384 quads. One more would need
    // 65540.
    EXPECT_FALSE(d3d_sfx_batch_reserve(16385, make_batch(BatchKind::FlatQuad2d).get()));
}

// More than one palette row makes the choice per primitive unless a flag asks for one palette. If
// both flags are set, per primitive wins, even with a single row.
TEST_F(Batches, PaletteModeFollowsRowsAndFlags) {
    auto mode = [&](int rows, uint32_t flags) {
        return make_batch(BatchKind::TexturedQuad2d, flags, rows)->palette_mode;
    };
    EXPECT_EQ(mode(1, 0), PaletteMode::One);
    EXPECT_EQ(mode(3, 0), PaletteMode::PerPrimitive);
    EXPECT_EQ(mode(3, BATCH_ONE_PALETTE), PaletteMode::One);
    EXPECT_EQ(mode(1, BATCH_ONE_PALETTE | BATCH_PALETTE_PER_PRIMITIVE), PaletteMode::PerPrimitive);
}

TEST_F(Batches, RectanglesRunByPaletteRowAndAreShiftedOnce) {
    ctx.sprite_half_texel = true;
    auto batch = make_batch(BatchKind::TexturedQuad2d, 0, 4);
    for (int row : {1, 1, 2, 2, 2, 1}) {
        d3d_sfx_batch_add_rect(
            {.area = {100, 50, 10, 4}, .uv = d3d_sfx_batch_texels({4, 2, 8, 4}, batch.get()), .palette_row = row},
            batch.get());
        // Draws after each rectangle, so the first ones pass through six times. A half-texel shift
        // applied at each draw would add up and show in the coordinates below.
        d3d_sfx_batch_draw(batch.get(), ctx);
    }
    // Starts at primitive 2, the first with row 2, and takes three quads up to the change of row:
    // 12 vertices and 18 indices. The bottom left corner has u = (4 + 0.5) / 16 and v = (2 + 4 +
    // 0.5) / 8.
    PaletteRun run = d3d_sfx_chunk_run(2, *batch->chunks);
    EXPECT_EQ(std::tuple(run.row, run.count, run.vertices.size(), run.indices.size()), std::tuple(2, 3, 12u, 18u));
    const Vertex& bottom_left = run.vertices[1];
    EXPECT_EQ(std::tuple(bottom_left.x, bottom_left.y, bottom_left.u, bottom_left.v),
              std::tuple(100, 54, 4.5 / 16, 6.5 / 8));
}

TEST_F(Batches, ScreenQuadsGoThroughTheTemplateWithTheirPaletteRows) {
    auto batch = make_batch(BatchKind::TexturedQuad2d, 0, 6);
    d3d_sfx_quad_textured({0, 0, 1, 1}, {0, 0, 1, 1}, 6, 0, 1, batch.get());
    d3d_sfx_quad_textured_tinted({100, 50, 10, 4}, {4, 2, 8, 4}, 0x80112233, QUAD_MIRROR_U | 5, 0.5, 2, batch.get());
    gfx_draw_batch_drawable(batch.get(), ctx);

    ASSERT_EQ(groups.size(), 2u);
    ASSERT_EQ(groups[0].vertices.size(), 4u);
    // The quad added last is drawn first. Vertex 2 is its top right corner, and the mirroring
    // gives it the left edge's u, 4 / 16, in place of 12 / 16.
    const Vertex& v = groups[0].vertices[2];  // an opaque batch makes the alpha full
    EXPECT_EQ(std::tuple(v.x, v.y, v.z, v.w, v.colour, v.u, v.v), std::tuple(110, 50, 0.5, 2, 0xFF112233, 0.25, 0.25));
    EXPECT_EQ(batch->drawable->dp_groups[0].indices, (std::vector<uint16_t>{2, 1, 0, 3, 1, 2}));
    // A row has four colours, so row 5 begins at 20.
    EXPECT_EQ(palette_loads, (std::vector{20, 0})) << "there is no row 6";

    d3d_sfx_batch_reset(batch.get());
    gfx_draw_batch_drawable(batch.get(), ctx);
    EXPECT_EQ(groups.size(), 2u);
}

TEST_F(Batches, ARowInUseIsLoadedAgainOnlyAfterAWrite) {
    auto batch = make_batch(BatchKind::TexturedQuad2d, 0, 2);
    d3d_palette_select(1, &batch->state);
    d3d_palette_select(1, &batch->state);
    EXPECT_TRUE(d3d_sfx_batch_palette_write(0, 1, std::array{COLOUR_WHITE}, 4, batch.get()));
    d3d_palette_select(1, &batch->state);
    // Three selections make two loads of row 1, which begins at colour 4: the repeated one is
    // skipped, and the write makes the third load again.
    EXPECT_EQ(palette_loads, (std::vector{4, 4}));
}

}  // namespace
