// What is particular to the software driver. drivers_test.cpp has what it shares with the others.

#include <algorithm>
#include <limits>
#include <random>

#include "graphics/sw/driver.h"
#include "tests/graphics/stage.h"

namespace {

using enum BatchKind;
using enum BlendMode;

// A Stage on the software driver. Its two show functions render one frame and hand back the
// picture, and draw_vertices brings raw vertices to a batch where rectangles won't do. The base's
// destructor fails on any ERROR in the log, so a test that provokes one has to take it out first.
struct SoftwareStage : Stage {
    SoftwareStage() : Stage({.driver = DriverType::Software}) {}

    VideoPicture show(const std::function<void()>& draw_2d) {
        frame({}, draw_2d);
        return picture();
    }
    VideoPicture show(SfxBatch* batch, std::initializer_list<ScreenRect> rects) {
        return show([&] { draw(batch, rects); });
    }

    // Copies the vertices as they stand, so winding, depth and the fourth value are the caller's
    // own. Room is reserved in whole primitives, 2048 vertices of a quad batch making 512, so the
    // span must hold a multiple of the shape's vertex count; a remainder would be copied without
    // room for it.
    void draw_vertices(SfxBatch* batch, std::span<const Vertex> vertices) {
        gfx_set_blend_mode(None, ctx);
        d3d_sfx_batch_clear(batch);
        Reservation room = d3d_sfx_batch_reserve(int(vertices.size()) / batch->shape.vertices, batch);
        std::ranges::copy(vertices, room.vertices.begin());
        d3d_sfx_batch_draw(batch, ctx);
    }

    std::unique_ptr<SfxBatch> sprites(const Bytes& file, uint32_t render_flags, BlendMode mode = None) {
        return batch(TexturedQuad2d, mode, file, render_flags);
    }
};

// 32 x 32 and keyed; no shift of a texel goes unseen.
Bytes pattern_file() {
    // 251 colours, index 0 being the clear one. Neighbours in a row differ by 7 and those in a
    // column by 224 modulo 251. As 7 and 251 have no common factor, an index comes back only after
    // 251 texels.
    sample::IndexedPicture picture{32, 32, {}, {sample::CLEAR}};
    // The product is cut to 24 bits. It stays within an int: 250 x 0x3B9F17 is 976,837,750.
    for (int i = 1; i < 251; i++) picture.palette.push_back(rgb(i * 0x3B9F17 & 0xFFFFFF));
    for (int i = 0; i < 32 * 32; i++) picture.indices.push_back(i * 7 % 251);
    return sample::encode_tex(picture);
}

// Green on the magenta ground. Halving rounds down, so that a sum falls one short of white.
constexpr uint16_t NOTHING = GROUND, HALVED = 15 << 11 | 31 << 5 | 15, ADDED = 30 << 11 | 62 << 5 | 30;
// A quarter of green over three quarters of the ground: 31 x 3/4 = 23.25 gives 23, and 63 / 4 =
// 15.75 gives 16.
constexpr uint16_t QUARTER = 23 << 11 | 16 << 5 | 23;

// Sixteen cases in five blend modes. NOTHING equals the ground, so it stands for a combination
// that must leave the picture untouched, not for a colour that is drawn.
TEST(SoftwareSpans, EachCombinationHasItsRoutineOrNone) {
    const Bytes none, paletted = encode_tex(sample::Picture(8, 8, rgb(0x00FF00)));
    const Bytes direct = sample::encode_tex16(sample::Picture(8, 8, rgb(0x00FF00)));
    const struct {
        BatchKind kind;
        const Bytes& texture;
        bool depth, key;
        uint32_t flags;
        uint16_t opaque, half, additive;
    } cases[] = {
        {FlatQuad2d, none, true, false, 0, GREEN, HALVED, ADDED},
        {FlatQuad2d, none, true, false, RENDER_VERTEX_ALPHA, GREEN, QUARTER, ADDED},
        {GouraudQuad2d, none, true, false, RENDER_VERTEX_ALPHA, GREEN, HALVED, ADDED},
        {GouraudQuad2d, none, true, false, RENDER_AVERAGE_COLOUR | RENDER_VERTEX_ALPHA, GREEN, HALVED, ADDED},
        {GouraudQuad2d, none, true, false, RENDER_AVERAGE_COLOUR | RENDER_EDGE_GOURAUD, GREEN, NOTHING, NOTHING},
        {FlatQuad2d, none, false, false, 0, GREEN, NOTHING, NOTHING},
        {GouraudQuad2d, none, false, false, RENDER_AVERAGE_COLOUR, GREEN, NOTHING, NOTHING},
        {GouraudQuad2d, none, false, false, 0, NOTHING, NOTHING, NOTHING},
        {TexturedQuad2d, paletted, true, true, 0, GREEN, HALVED, ADDED},
        {TexturedQuad2d, paletted, true, false, RENDER_QUARTER_BLEND, GREEN, NOTHING, ADDED},
        {TexturedQuad2d, paletted, false, true, 0, GREEN, NOTHING, NOTHING},
        {TexturedQuad2d, paletted, false, true, RENDER_BLIT, GREEN, HALVED, ADDED},
        {TexturedQuad2d, direct, true, false, 0, GREEN, HALVED, ADDED},
        {TexturedQuad2d, direct, false, true, 0, NOTHING, NOTHING, NOTHING},
        // The quarter tables also stand in for those of the sum: 3/4 x (1/4 + 1/4).
        {TexturedQuad2d, direct, true, true, RENDER_QUARTER_BLEND, GREEN, QUARTER, 6 << 11 | 12 << 5 | 6},
        {TexturedQuad2d, direct, true, false, RENDER_QUARTER_BLEND, GREEN, QUARTER, 6 << 11 | 12 << 5 | 6},
    };
    SoftwareStage stage;
    for (const auto& c : cases) {
        for (BlendMode mode : {Half, Add, Subtract, AddQuarter, None}) {
            auto batch = stage.batch(c.kind, mode, c.texture, c.flags);
            // The key and the depth test are set after the batch is made, as Stage::batch has no
            // parameter for them. Untextured batches have no texture here, hence the check.
            if (batch->state.texture) batch->state.texture->texture_set->color_key = c.key;
            batch->state.set(STATE_DEPTH_TEST, c.depth);
            // Textures take no notice of the vertices' colour.
            uint32_t colour = c.texture.empty() ? 0x4000FF00 : 0x40102030;
            // The vertex alpha 0x40 is 64 of 255, about a quarter. That is why the flat batch with
            // RENDER_VERTEX_ALPHA gives QUARTER in Half mode where the one without it gives
            // HALVED. Pixel (3, 3) lies well inside the 8 x 8 area.
            uint16_t pixel = stage.show(batch.get(), {{.area = {0, 0, 8, 8}, .uv = WHOLE, .colour = colour}}).at(3, 3);
            // Subtract and AddQuarter have no column of their own: they are expected to look just
            // like Add.
            uint16_t expected = mode == None ? c.opaque : mode == Half ? c.half : c.additive;
            // The pointer difference is the index of the case in the table.
            EXPECT_EQ(pixel, expected) << "case " << &c - cases << ", mode " << int(mode);
        }
    }
}

// Pixel (70, 20) lies far from the left edge and near the green corner, so full interpolation
// would show much green. The mean of pure red, green and blue is 255 / 3 = 0x55 in each channel.
// The left edge runs from red at y = 0 to blue at y = 100; a fifth of the way down it has 204 =
// 0xCC of red and 51 = 0x33 of blue, with no green at all.
TEST(SoftwareSpans, TheCheaperShadingsTakeTheMeanOrTheLeftEdge) {
    const Vertex corners[] = {{0, 100, 0, 1, 0xFF0000FF}, {100, 0, 0, 1, 0xFF00FF00}, {0, 0, 0, 1, 0xFFFF0000}};
    SoftwareStage stage;
    auto pixel_with = [&](uint32_t flags) {
        auto batch = stage.batch(GouraudTriangle2d, None, {}, flags);
        return stage.show([&] { stage.draw_vertices(batch.get(), corners); }).at(70, 20);
    };
    EXPECT_EQ(pixel_with(RENDER_AVERAGE_COLOUR), d3d_pixel_from_rgb_table(0x555555, stage.ctx));
    EXPECT_EQ(pixel_with(RENDER_EDGE_GOURAUD), d3d_pixel_from_rgb_table(0xCC0033, stage.ctx));
}

// The last rectangle lies behind the others at 0.5, so it shows only where no depth was written.
// The front one holds although STATE_DEPTH_WRITE was off, and the glass one is covered although it
// was on. In the sprite only the clear quarter lets cyan through; its coloured quarters do write
// depth.
TEST(SoftwareSpans, OpaquePixelsAlwaysWriteDepthAndBlendedOrKeyedOnesNever) {
    SoftwareStage stage;
    auto front = stage.batch(FlatQuad2d), glass = stage.batch(FlatQuad2d, Half), back = stage.batch(FlatQuad2d);
    auto keyed = stage.sprites(quarters_file(), 0);
    VideoPicture picture = stage.show([&] {
        gfx_set_render_state(STATE_DEPTH_WRITE, false, stage.ctx);
        stage.draw(front.get(), {{.area = {40, 0, 10, 10}}});
        gfx_set_render_state(STATE_DEPTH_WRITE, true, stage.ctx);
        stage.draw(glass.get(), {{.area = {60, 0, 10, 10}}});
        stage.draw(keyed.get(), {tile(0, 0)});
        stage.draw(back.get(), {{.area = {0, 0, 100, 100}, .colour = 0xFF00FFFF, .z = 0.5f}});
    });
    EXPECT_EQ(picture.at(45, 5), WHITE);
    EXPECT_EQ(picture.at(65, 5), CYAN);
    EXPECT_EQ(quarters_at(picture, 0, 0), (Quarters{CYAN, RED, GREEN, BLUE}));
}

// Half blending makes the count exact: a pixel left out stays magenta, and one covered twice has
// its red halved twice, 31 to 15 to 7. Only a single cover gives HALVED.
TEST(SoftwareSpans, TrianglesThatShareEdgesCoverEachPixelOnceAlsoWhenClipped) {
    SoftwareStage stage;
    auto fan = stage.batch(FlatTriangle2d, Half);
    // All six points lie outside the screen and the polygon encloses it, so every triangle is
    // clipped. They go down the left side and up the right, the winding that is not culled.
    const std::pair<float, float> rim[] = {{-90, -40}, {-33, 301}, {-7, 555}, {700, 491}, {901, -7}, {333, -71}};
    std::vector<Vertex> vertices;
    for (size_t i = 0; i < std::size(rim); i++) {
        // Triangle i joins point i, the next one and a shared centre off the pixel grid. The
        // modulo closes the ring: the sixth triangle ends at the first point.
        for (auto [x, y] : {rim[i], rim[(i + 1) % std::size(rim)], {301.7f, 203.2f}})
            vertices.push_back({x, y, 0, 1, 0xFF00FF00});
    }
    VideoPicture picture = stage.show([&] { stage.draw_vertices(fan.get(), vertices); });
    EXPECT_EQ(std::ranges::count(picture.pixels, HALVED), 640 * 480);
    EXPECT_EQ(stage.ctx.gfx->frame_stats.pixels_drawn, 640 * 480);
    gfx_sw_frame_counter_reset(stage.ctx);
    EXPECT_EQ(gfx_sw_frame_counter_get(stage.ctx), 0u);
}

TEST(SoftwareSpans, ATintMultipliesThePaletteRowForEachPrimitive) {
    SoftwareStage stage;
    // The options are filled in by hand because Stage::batch can't set texture_load_flags.
    RsdLoadOptions options = rsd_options_init_sprite(None);
    options.ready_texture = stage.texture_set(quarters_file());
    options.texture_load_flags = PALETTE_FLOAT_COPY;
    options.render_flags = RENDER_TINT_PALETTE;
    auto batch = d3d_sfx_batch_create(TexturedQuad2d, options, "", stage.ctx);
    ScreenRect tinted = tile(0, 0, 1);
    tinted.colour = 0xFF00FFFF;
    // Cyan takes the red out of row 1: white turns cyan, yellow green, cyan stays and red turns
    // black. The second tile uses the same row without a tint and must not inherit it. The file
    // has two rows, so row 9 is out of range and falls back to row 0; wrapping would have given
    // row 1.
    VideoPicture picture = stage.show(batch.get(), {tinted, tile(40, 0, 1), tile(80, 0, 9)});
    EXPECT_EQ(quarters_at(picture, 0, 0), (Quarters{CYAN, GREEN, CYAN, 0}));
    EXPECT_EQ(quarters_at(picture, 40, 0), ROW_1);
    EXPECT_EQ(quarters_at(picture, 80, 0), ROW_0);
}

// Draws each rectangle once as a blit and once as plain triangles, and compares the whole frames,
// so that a pixel put in the wrong place fails as much as a wrong colour.
TEST(SoftwareBlits, DrawWhatTrianglesDraw) {
    const struct {
        uint32_t flag;
        ScreenRect rect;
    } cases[] = {
        {RENDER_BLIT, {{101, 51, 23, 7}, {0.25f, 0.5f, 31 / 32.f, 23 / 32.f}}},
        {RENDER_BLIT, {{95, 47, 32, 32}, WHOLE}},                      // cut at the left and the top
        {RENDER_BLIT, {{290, 143, 32, 32}, WHOLE}},                    // at the right and the bottom
        {RENDER_BLIT, {{120, 60, 32, 32}, {0.5f, 0.5f, 1.5f, 1.5f}}},  // over the texture's edge
        {RENDER_BLIT_DOUBLED, {{94, 46, 64, 64}, WHOLE}},
        {RENDER_BLIT_DOUBLED, {{120, 60, 64, 64}, {-0.5f, 0, 0.5f, 1}}},
        {RENDER_BLIT_SCALED, {{75, 45, 128, 16}, WHOLE}},
        {RENDER_BLIT_SCALED, {{120, 60, 32, 32}, {1, 1, 0, 0}}},
    };
    SoftwareStage stage;
    stage.frame({}, {});
    // Columns 100 to 299 and rows 50 to 149. The second case thus loses 5 columns and 3 rows, and
    // the doubled one at (94, 46) loses 6 and 4, which is 3 and 2 texels. The first scaled one
    // loses 25 columns at four pixels a texel, so that it starts inside a texel.
    gfx_set_viewport(100, 50, 200, 100, stage.ctx);
    auto triangles = stage.sprites(pattern_file(), 0);
    for (const auto& c : cases) {
        VideoPicture blitted = stage.show(stage.sprites(pattern_file(), c.flag).get(), {c.rect});
        // Without this, two empty pictures would agree. The smallest case is the third: 10 columns
        // by 7 rows are left, 70 pixels, of which one is keyed.
        EXPECT_GT(drawn_pixels(blitted), 50) << &c - cases;
        EXPECT_TRUE(blitted.pixels == stage.show(triangles.get(), {c.rect}).pixels) << &c - cases;
    }
}

TEST(SoftwareBlits, GoByTheFirstCornerAndTheirOwnDepthFlag) {
    SoftwareStage stage;
    auto wall = stage.batch(FlatQuad2d);
    // The wall covers rows 16 and below at depth 0.25 and is drawn first, so that its depth is
    // there when the sprite comes at 0.5. With the depth test the sprite's lower quarters stay
    // hidden; with RENDER_BLIT_NO_DEPTH they show, and the result is the plain ROW_0.
    auto over_wall = [&](uint32_t flags, const ScreenRect& rect) {
        auto batch = stage.sprites(quarters_file(), flags);
        return stage.show([&] {
            stage.draw(wall.get(), {{.area = {0, 16, 64, 64}, .z = 0.25f}});
            stage.draw(batch.get(), {rect});
        });
    };
    const ScreenRect rounded = {.area = {-0.4f, -0.4f, 32, 32}, .z = 0.5f};  // its far corner has no texel
    EXPECT_EQ(quarters_at(over_wall(RENDER_BLIT, rounded), 0, 0), (Quarters{GROUND, RED, WHITE, WHITE}));
    EXPECT_EQ(quarters_at(over_wall(RENDER_BLIT | RENDER_BLIT_NO_DEPTH, rounded), 0, 0), ROW_0);
    // One pixel is less than a doubled texel, so nothing is drawn. Row 1 has no key and its index
    // 0 is white, so a drawn texel would show.
    EXPECT_EQ(over_wall(RENDER_BLIT_DOUBLED, {.area = {0, 0, 1, 8}, .palette_row = 1}).at(0, 0), GROUND);
}

// Both ends count, so a line has one pixel more than its longer extent: from x = 20 to 60 makes
// 41, and from y = 60 to 20 makes 41 as well, with x = 25 halfway.
TEST(SoftwareLines, ReachBothEndsAndStayInTheViewport) {
    const struct {
        float x0, y0, x1, y1;
        int pixels, x, y;  // how many, and one of them
    } cases[] = {
        {20, 20, 20, 20, 1, 20, 20},      {50, 20, 30, 20, 21, 30, 20},     {20, 50, 20, 30, 21, 20, 50},
        {50, 20, 30, 40, 21, 30, 40},     {20, 20, 60, 30, 41, 60, 30},     {30, 60, 20, 20, 41, 25, 40},
        {-50, 20, 500, 20, 100, 109, 20}, {20, -50, 20, 500, 100, 20, 109}, {0, 0, 300, 300, 100, 109, 109},
        {-40, 0, 40, 40, 31, 10, 25},  // passes the top's line before it comes in from the left
        {-10, 20, 20, -10, 0, 0, 0},   // passes the corner outside
        {110, 20, 110, 50, 0, 0, 0},
    };
    SoftwareStage stage;
    stage.frame({}, {});
    // Columns and rows 10 to 109, so a line right across has 100 pixels and one at x = 110 is just
    // outside. The line from (-40, 0) to (40, 40) reaches y = 10 at x = -20, still outside, and
    // comes in at (10, 25); from there to x = 40 are 31 pixels.
    gfx_set_viewport(10, 10, 100, 100, stage.ctx);
    auto lines = stage.batch(FlatLine);
    for (const auto& c : cases) {
        // Depth, the fourth value and the colour are left to the defaults of Vertex, which must
        // draw white for the check below.
        const Vertex ends[] = {{c.x0, c.y0}, {c.x1, c.y1}};
        VideoPicture picture = stage.show([&] { stage.draw_vertices(lines.get(), ends); });
        EXPECT_EQ(drawn_pixels(picture), c.pixels) << &c - cases;
        EXPECT_EQ(picture.at(c.x, c.y), c.pixels ? WHITE : GROUND) << &c - cases;
    }
}

// The ends keep their own colours exactly. Of the blend modes only Add draws lines; Half, Subtract
// and AddQuarter leave the ground as it is.
TEST(SoftwareLines, AreShadedAndEitherOpaqueOrAdded) {
    SoftwareStage stage;
    auto line_in = [&](BlendMode mode, float far_depth = 0) {
        const Vertex ends[] = {{0, 5, 0, 1, 0xFF00FF00}, {100, 5, far_depth, 1, 0xFF0000FF}};
        return stage.show([&] { stage.draw_vertices(stage.batch(GouraudLine, mode).get(), ends); });
    };
    EXPECT_EQ(line_in(None).at(0, 5), GREEN);
    EXPECT_EQ(line_in(None).at(100, 5), BLUE);
    EXPECT_EQ(line_in(Add).at(0, 5), ADDED);
    for (BlendMode mode : {Half, Subtract, AddQuarter}) EXPECT_EQ(drawn_pixels(line_in(mode)), 0);
    // A depth of 1 at the far end drops the whole line, the near part at depth 0 included.
    EXPECT_EQ(drawn_pixels(line_in(None, 1)), 0);
}

TEST(SoftwarePipeline, CullsUnlessToldNotToAndDropsWhatItCannotTake) {
    SoftwareStage stage;
    auto batch = stage.batch(FlatTriangle2d);
    auto pixels_of = [&](std::vector<Vertex> vertices) {
        return drawn_pixels(stage.show([&] { stage.draw_vertices(batch.get(), vertices); }));
    };
    // Rows of 4, 3, 2 and 1 pixels make 10; the slanted edge does not take in the pixels that
    // start on it.
    EXPECT_EQ(pixels_of({{0, 4}, {4, 0}, {0, 0}}), 10);
    // One corner at depth 1, or in the next line with a fourth value of 0, drops the triangle
    // instead of cutting it. The third variant has the opposite winding and is culled.
    EXPECT_EQ(pixels_of({{0, 4}, {4, 0, 1}, {0, 0}}), 0);
    EXPECT_EQ(pixels_of({{0, 4}, {4, 0, 0, 0}, {0, 0}}), 0);
    EXPECT_EQ(pixels_of({{0, 0}, {4, 0}, {0, 4}}), 0);
    gfx_set_render_state(STATE_NO_CULLING, true, stage.ctx);  // outlasts the passes' own states
    EXPECT_EQ(pixels_of({{0, 0}, {4, 0}, {0, 4}}), 10);
    // Uncut this would be 5 + 4 + 3 + 2 + 1 pixels. The column at x = -1 takes 5 of them away.
    EXPECT_EQ(pixels_of({{-1, 0}, {4, 0}, {-1, 5}}), 10);

    auto quads = stage.batch(FlatQuad2d);
    // 512 quads, all but the last with their corners on one point and so without pixels. The last
    // is 2 x 2, so that 4 pixels prove that even the final vertices of a full batch are drawn.
    std::vector<Vertex> many(2048);
    std::ranges::copy(gfx_rect_vertices({.area = {0, 0, 2, 2}}), many.end() - 4);
    EXPECT_EQ(drawn_pixels(stage.show([&] { stage.draw_vertices(quads.get(), many); })), 4);
    // One quad more. The 2 x 2 rectangle is still in its old place, so 0 pixels mean that the
    // whole draw is refused, not just the surplus.
    many.resize(2052);
    EXPECT_EQ(drawn_pixels(stage.show([&] { stage.draw_vertices(quads.get(), many); })), 0);
    // The text is taken rather than read, because ~Stage fails on an ERROR that is still in the
    // log.
    EXPECT_TRUE(stage.log.take().ends_with("ERROR: SW VERTEX OVERFLOW \n"));
}

// The eye looks along z; at distance z a unit is 240 / z pixels.
TEST(SoftwarePipeline, CutsModelsAtTheNearAndFarPlanes) {
    SoftwareStage stage;
    Model cube = stage.cube(COLOUR_WHITE);
    for (float z : {130.0f, 80.0f}) {  // the front face is before the near plane, or behind the eye
        // Eye and cube move together, so both positions must give the same picture.
        for (float eye : {0.0f, -1000.0f}) {
            mat_view_set(mat_translation({0, 0, -eye}), stage.ctx);
            stage.frame([&] { stage.draw(cube, {200, 0, z + eye}); }, {});
            // The visible side of the cube lies at x = 100 and ends at z + 100. For z = 130 that
            // is 320 + 24000 / 230 = 424, for z = 80 it is 453. Towards the eye the side is cut at
            // column 512 in both cases, 192 from the middle, which is a distance of 24000 / 192 =
            // 125.
            int far_edge = 320 + int(100 * 240 / (z + 100));
            VideoPicture picture = stage.picture();
            for (int x : {far_edge - 2, 514}) EXPECT_EQ(picture.at(x, 240), GROUND) << z << " " << x;
            for (int x : {far_edge + 2, 510}) EXPECT_EQ(picture.at(x, 240), WHITE) << z << " " << x;
        }
    }
    // The loop leaves the eye at -1000, so the view has to be reset before the far plane is tried.
    mat_view_set(mat_identity(), stage.ctx);
    stage.ctx.far_plane = 405;
    mat_projection_rebuild(stage.ctx);
    // The side at x = 300 reaches from z = 300 to 500. Uncut it would extend to column 320 + 72000
    // / 500 = 464; the far plane ends it near column 500 instead.
    stage.frame([&] { stage.draw(cube, {400, 0, 400}); }, {});
    EXPECT_EQ(stage.picture().at(498, 240), GROUND);
    EXPECT_EQ(stage.picture().at(502, 240), WHITE);
}

TEST(SoftwarePipeline, DefersTranslucentGroupsAndAdjustsInstances) {
    SoftwareStage stage;
    RsdLoadOptions halves = rsd_options_init();
    halves.blend_mode = Half;
    Model glass = stage.cube(0xFF00FF00, halves), red = stage.cube(0xFFFF0000), unclipped = stage.cube(COLOUR_WHITE);
    Model blue = stage.cube(0xFF0000FF);
    // Of the two cubes without clipping only the blue one, which has a fixed depth, is expected in
    // the picture. The white one would have its front face at columns 20 to 140, and column 80
    // must stay ground.
    unclipped.drawable->clip = blue.drawable->clip = false;
    blue.drawable->instances.active = true;
    stage.frame(
        [&] {
            stage.draw(glass, {0, 0, 500});
            stage.draw(red, {400, 0, 500});
            stage.draw(unclipped, {-400, 0, 500});
            InstanceBlock& block = gfx_instance_list_add(blue.drawable->instances);
            block.kind = InstanceKind::MatrixAndEffect;
            block.matrix = mat_translation({0, 0, 2000});
            // The offset puts the blue cube's front face at x 1500 to 1700 and z 1900, which is
            // columns 509 to 534. That lies within the red face, columns 500 to 620 at z 400. Blue
            // wins at 520 only because its depth is fixed at 0; at 560 red is alone.
            block.effect = {.use_offset = true, .depth_mode = DepthMode::Fixed, .offset = {1600, 0, 0}, .depth = 0};
            gfx_draw(blue.drawable.get(), stage.ctx);
        },
        {});
    VideoPicture picture = stage.picture();
    EXPECT_EQ(picture.at(320, 240), HALVED);
    EXPECT_EQ(picture.at(520, 240), BLUE);
    EXPECT_EQ(picture.at(560, 240), RED);
    EXPECT_EQ(picture.at(80, 240), GROUND);
}

// Mostly a test for the sanitizers.
TEST(SoftwarePipeline, NoCoordinatesLeadOutsideTheViewport) {
    using Limits = std::numeric_limits<float>;
    // Values at which a conversion to int or a comparison goes astray: NaN and infinity, numbers
    // just below or above the screen's bounds, the largest float below 2^31, and some beyond the
    // range of an int.
    const float wild[] = {Limits::quiet_NaN(),
                          Limits::infinity(),
                          Limits::max(),
                          Limits::denorm_min(),
                          0,
                          1,
                          0.999999f,
                          640,
                          640.9f,
                          480,
                          1e7f,
                          2147483520.0f,
                          4e9f,
                          1e20f};
    // A fixed seed, so that a failure can be repeated.
    std::mt19937 random(1);
    auto number = [&](float from, float to) {
        // One number in six is a wild one with either sign. The others are from + k / 4096 of the
        // range, with k up to 4095, so the upper bound itself is not reached.
        if (random() % 6 == 0) return wild[random() % std::size(wild)] * (random() % 2 ? 1 : -1);
        return from + (to - from) * float(random() % 4096) / 4096;
    };
    SoftwareStage stage;
    const Bytes odd = encode_tex(sunset(24)), direct = sample::encode_tex16(sunset(24));
    const std::unique_ptr<SfxBatch> batches[] = {stage.batch(GouraudTriangle2d),
                                                 stage.batch(GouraudTriangle3d),
                                                 stage.batch(GouraudLine),
                                                 stage.batch(TexturedQuad3d, Add, direct),
                                                 stage.sprites(odd, RENDER_EXACT_TEXTURE),
                                                 stage.sprites(odd, RENDER_BLIT),
                                                 stage.sprites(odd, RENDER_BLIT_DOUBLED),
                                                 stage.sprites(odd, RENDER_BLIT_SCALED)};
    auto draw_wildly = [&] {
        // Random corners wind either way; with culling on, many of the triangles would never get
        // as far as the rasteriser.
        gfx_set_render_state(STATE_NO_CULLING, true, stage.ctx);
        for (int i = 0; i < 8000; i++) {
            SfxBatch* batch = batches[i % std::size(batches)].get();
            std::vector<Vertex> vertices(batch->shape.vertices);
            // Every third primitive is ten times as large. There are eight batches, and 8 and 3
            // share no factor, so each batch gets both sizes.
            float size = i % 3 ? 40 : 400, x = number(-50, 650), y = number(-50, 500);
            for (Vertex& vertex : vertices) {
                vertex = {x + number(-size, size),
                          y + number(-size, size),
                          number(0, batch->shape.is_3d ? 900 : 1),
                          number(1, 2),
                          uint32_t(random()),
                          0,
                          number(0, 1),
                          number(0, 1)};
            }
            stage.draw_vertices(batch, vertices);
        }
    };
    gfx_set_viewport(-20, 400, 700, 300, stage.ctx);  // reaches beyond the frame
    stage.show(draw_wildly);

    // The first round drew in rows 400 to 479, outside the next rectangle, where the last check
    // allows only ground.
    gfx_clear(true, true, false, stage.ctx);
    gfx_set_viewport(101, 51, 199, 99, stage.ctx);
    stage.show(draw_wildly);
    // Presenting shows the viewport's rectangle, so it is widened first; otherwise pixels that had
    // strayed would not reach the picture.
    gfx_set_viewport(0, 0, 640, 480, stage.ctx);
    gfx_present(stage.ctx);
    VideoPicture picture = stage.picture();
    EXPECT_GT(drawn_pixels(picture), 10000);
    // Paints over the permitted rectangle, columns 101 to 299 and rows 51 to 149. Whatever still
    // differs from the ground was drawn outside it. The count before this makes sure that there
    // was something to paint over.
    for (int y = 51; y < 150; y++) std::fill_n(&picture.pixels[y * 640 + 101], 199, GROUND);
    EXPECT_EQ(drawn_pixels(picture), 0);
}

// The first rectangle lies almost at the far end and must still cover the previous frame's red at
// depth 0. Within a frame the order holds as usual: the white at 0.5 stays behind the red.
TEST(SoftwareFrame, EveryFrameLiesInFrontOfTheOnesBefore) {
    SoftwareStage stage;
    gfx_set_viewport(0, 0, 4, 4, stage.ctx);
    auto flat = stage.batch(FlatQuad2d);
    for (int frame = 0; frame < 600; frame++) {
        // Brings in columns 4 to 7, which no earlier frame has touched, after 550 frames on the
        // first four.
        if (frame == 550) gfx_set_viewport(0, 0, 8, 4, stage.ctx);
        VideoPicture picture = stage.show(flat.get(), {{.area = {0, 0, 8, 4}, .z = 0.999999f},
                                                       {.area = {0, 0, 8, 2}, .colour = 0xFFFF0000, .z = 0},
                                                       {.area = {0, 0, 8, 2}, .z = 0.5f}});
        // The last column inside the viewport, 3 at first and 7 after the change.
        int x = stage.ctx.viewport_right;
        ASSERT_EQ(picture.at(x, 1), RED) << frame;
        ASSERT_EQ(picture.at(x, 3), WHITE) << frame;
    }
}

TEST(SoftwareFrame, NoDepthReachesIntoTheFramesThatFollow) {
    const struct {
        BatchKind kind;
        std::vector<Vertex> vertices;
    } cases[] = {
        // Where its cut corner is snapped to, the sliver's depth is below 0.
        {FlatTriangle2d, {{100, 11, 0.95f}, {100, 10, 0.05f}, {-100, 10.9f, 0.05f}}},
        // In the highest slice, which the first frame has, a depth of 1 would wrap around to the lowest.
        {TexturedQuad2d, {{0, 0, 1}, {0, 32, 1}, {32, 0, 1}, {32, 32, 1}}},
    };
    for (const auto& c : cases) {
        // A new stage for each case, so that the case's vertices are drawn in the very first
        // frame.
        SoftwareStage stage;
        gfx_set_viewport(0, 0, 200, 50, stage.ctx);  // another rectangle: the next clear is a real one
        auto first = stage.batch(c.kind, None, c.kind == TexturedQuad2d ? quarters_file() : Bytes{}, RENDER_BLIT);
        auto wall = stage.batch(FlatQuad2d);
        EXPECT_NE(stage.show([&] { stage.draw_vertices(first.get(), c.vertices); }).at(20, 10), GROUND);
        VideoPicture next = stage.show(wall.get(), {{.area = {0, 0, 200, 50}, .z = 0.9f}});
        // The wall at 0.9 must cover all 10,000 pixels. A single depth left too near by the first
        // frame would leave a hole.
        EXPECT_EQ(std::ranges::count(next.pixels, WHITE), 200 * 50) << &c - cases;
    }
}

TEST(SoftwareFrame, ClearsAndPresentsExactlyTheirRectangles) {
    SoftwareStage stage;
    auto yellow_pixels = [&] {
        gfx_present(stage.ctx);
        return std::ranges::count(stage.picture().pixels, YELLOW);
    };
    gfx_set_background_color({.green = 1, .red = 1, .alpha = 1}, stage.ctx);
    gfx_set_viewport(3, 5, 7, 9, stage.ctx);
    // The clears reach further than the viewport, as the strip at column 637 turns out yellow
    // below. It is the present that shows only 7 x 9 pixels here.
    gfx_clear_all(stage.ctx);
    EXPECT_EQ(yellow_pixels(), 7 * 9);
    gfx_clear(true, true, false, stage.ctx);
    EXPECT_EQ(yellow_pixels(), 7 * 9);

    gfx_set_partial_present(true, stage.ctx);
    gfx_set_present_rect(0, 100, 100, 50, 50, stage.ctx);
    gfx_set_present_rect(1, 637, 0, 5, 5, stage.ctx);
    stage.ctx.gfx->present_rects[1].enabled = true;
    // Rectangle 0 is not enabled and adds nothing. Rectangle 1 begins at column 637, so only 3 of
    // its 5 columns are on the screen. The 63 pixels shown before remain.
    EXPECT_EQ(yellow_pixels(), 7 * 9 + 3 * 5);
}

}  // namespace
