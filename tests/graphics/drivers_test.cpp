// The same small scenes through every driver, each compared with the Direct3D driver's picture.
// The pictures are saved as pictures/drivers_<scene>_<driver>.png in the build folder.

#include <algorithm>
#include <string>

#include "graphics/capture.h"
#include "tests/graphics/stage.h"

namespace {

struct Driver {
    const char* name;
    DriverType type;
    int blend_steps;  // how far a channel of a blended pixel may be off
};

constexpr Driver REFERENCE = {"direct3d", DriverType::Direct3D, 0};
constexpr Driver OTHER_DRIVERS[] = {
    {"software", DriverType::Software, 2},
    {"opengl", DriverType::OpenGL, 1},
};

using Scene = std::function<void(Stage&)>;

// Filtering and dithering are turned off because they would change single pixels in ways that the
// drivers need not share, and the comparison is pixel by pixel.
void plain_switches(EngineContext& ctx) {
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    gfx_set_render_state(STATE_DITHER, false, ctx);
}

void frame_2d(Stage& stage, const std::function<void()>& draw) {
    stage.frame({}, [&] { plain_switches(stage.ctx), draw(); });
}

// The largest difference of a channel, in its own steps.
int steps_between(uint16_t a, uint16_t b) {
    // Each channel is shifted down and masked before the subtraction, so a difference counts in
    // that channel's own steps. For 0xFC00 and 0xF800 red and blue are equal and green is 32
    // against 0, which gives 32.
    auto apart = [&](int shift, int mask) { return std::abs((a >> shift & mask) - (b >> shift & mask)); };
    return std::max({apart(11, 31), apart(5, 63), apart(0, 31)});
}

// Draws a scene with the reference driver and with the driver under test, and keeps both pictures
// for the checks. A test calls expect_within or expect_alike_but_for_edges first, and may then
// look at single pixels of the drawn picture.
class Drivers : public testing::TestWithParam<Driver> {
protected:
    VideoPicture expected, drawn;

    void draw_with_both(const std::string& name, const Scene& scene) {
        auto picture_of = [&](const Driver& driver) {
            // The stage lives only as long as this call, so the first driver is shut down before
            // the second one starts, and a scene cannot inherit any state of the stage before it.
            Stage stage({.driver = driver.type});
            // An empty picture stands for a driver that did not start. The size checks below turn
            // it into a failure before any pixel is read.
            if (!stage.started) return VideoPicture{};
            scene(stage);
            return stage.save("drivers_" + name + "_" + driver.name);
        };
        expected = picture_of(REFERENCE);
        drawn = picture_of(GetParam());
        ASSERT_EQ(drawn.pixels.size(), 640u * 480);
        ASSERT_EQ(expected.pixels.size(), drawn.pixels.size());
        // Two empty pictures would agree perfectly, so more than 1000 pixels must differ from the
        // ground colour.
        ASSERT_LT(std::ranges::count(expected.pixels, GROUND), 640 * 480 - 1000) << "the scene is empty";
    }

    void expect_within(int steps, const std::string& name, const Scene& scene) {
        // A failed ASSERT leaves only the function that it stands in. Without this wrapper the
        // loop would go on and read pictures that may be empty.
        ASSERT_NO_FATAL_FAILURE(draw_with_both(name, scene));
        for (int y = 0; y < 480; y++)
            for (int x = 0; x < 640; x++)
                ASSERT_LE(steps_between(drawn.at(x, y), expected.at(x, y)), steps) << x << ", " << y;
    }

    // Accepts a pixel if it or one of its eight neighbours lies on an edge, so an outline may be
    // off by a pixel or so. Edges are sought in the reference picture only, so stray pixels of the
    // tested driver cannot excuse themselves.
    bool beside_an_edge(int x, int y) const {
        for (int near_y = std::max(y - 1, 0); near_y <= std::min(y + 1, 479); near_y++)
            for (int near_x = std::max(x - 1, 0); near_x <= std::min(x + 1, 639); near_x++)
                if (on_an_edge(near_x, near_y)) return true;
        return false;
    }

    bool on_an_edge(int x, int y) const {
        uint16_t own = expected.at(x, y);
        // At the border of the screen the clamped neighbour is the pixel itself, which never
        // counts as an edge.
        return own != expected.at(std::max(x - 1, 0), y) || own != expected.at(std::min(x + 1, 639), y) ||
               own != expected.at(x, std::max(y - 1, 0)) || own != expected.at(x, std::min(y + 1, 479));
    }

    void expect_alike_but_for_edges(const std::string& name, const Scene& scene) {
        ASSERT_NO_FATAL_FAILURE(draw_with_both(name, scene));
        int different = 0;
        for (int y = 0; y < 480; y++) {
            for (int x = 0; x < 640; x++) {
                if (drawn.at(x, y) == expected.at(x, y)) continue;
                different++;
                ASSERT_TRUE(beside_an_edge(x, y)) << x << ", " << y;
            }
        }
        // A scene with many edges could hide a broad mistake, so at most 3072 pixels, one in a
        // hundred, may differ even there.
        EXPECT_LE(different, 640 * 480 / 100);
    }
};
INSTANTIATE_TEST_SUITE_P(, Drivers, testing::ValuesIn(OTHER_DRIVERS), [](auto& row) { return row.param.name; });

TEST_P(Drivers, OverlappingRectanglesAgreeInEveryPixel) {
    expect_within(0, "rectangles", [](Stage& stage) {
        auto flat = stage.batch(BatchKind::FlatQuad2d);
        stage.frame(
            [&] {
                plain_switches(stage.ctx);
                // The shapes include a strip one pixel wide, overlaps in both directions and a
                // square that ends exactly at the lower right corner, where a rounding difference
                // would show as a missing or extra row or column.
                stage.draw(flat.get(), {{.area = {10, 10, 101, 57}, .colour = 0xFFFF0000, .z = 0.5f},
                                        {.area = {50, 30, 200, 100}, .colour = 0xFF00FF00, .z = 0.75f},
                                        {.area = {90, 5, 1, 300}, .colour = 0xFF0000FF, .z = 0.25f},
                                        {.area = {200, 100, 33, 77}, .colour = 0xFF848284, .z = 0.75f},
                                        {.area = {600, 440, 40, 40}, .colour = 0xFFFFFF00}});
            },
            {});
    });
}

TEST_P(Drivers, PalettedSpritesAgreeInEveryPixel) {
    sample::IndexedPicture picture{32, 32, {}, {sample::CLEAR, rgb(0xFF0000), rgb(0x00FF00), rgb(0x0000FF)}};
    // The pattern shifts by two indices from row to row and by one more after every third row, so
    // a flipped or displaced picture does not match. Index 0 is clear and comes first, which is
    // why the ground shows at (10, 10).
    for (int i = 0; i < 32 * 32; i++) picture.indices.push_back((i % 32 + i / 32 * 2 + i / 96) % 4);
    const Bytes file = sample::encode_tex(picture, {.more_rows = {
                                                        {sample::CLEAR, rgb(0xFFFF00), rgb(0x00FFFF), sample::WHITE},
                                                        {sample::CLEAR, rgb(0x848284), rgb(0xFF0000), rgb(0x00FF00)},
                                                    }});
    expect_within(0, "sprites", [&](Stage& stage) {
        auto sprites = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, file);
        frame_2d(stage, [&] {
            stage.draw(sprites.get(), {tile(10, 10, 0), tile(51, 13, 1), tile(70, 30, 2), tile(608, 448, 1)});
        });
    });
    EXPECT_EQ(drawn.at(10, 10), GROUND);
    // This is column 1 of the tile at x 51, which has index 1, and in palette row 1 that is
    // yellow.
    EXPECT_EQ(drawn.at(52, 13), YELLOW);
}

TEST_P(Drivers, ColoursCanMoveWithinTheirPalette) {
    expect_within(0, "moved_colours", [](Stage& stage) {
        auto sprites = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, quarters_file());
        TextureObject* texture = sprites->state.texture.get();
        // Copies entries 1 to 3 of the palette to entries 2 to 4 of the same palette. The ranges
        // overlap, so a plain forward copy would repeat red, where entry 3 must become green. With
        // four entries to a row, entry 4 is the first of row 1, which turns blue.
        EXPECT_TRUE(d3d_texture_palette_write(1, 3, texture->texture_set->format.palette, 2, texture));
        frame_2d(stage, [&] { stage.draw(sprites.get(), {tile(0, 0, 0), tile(40, 0, 1)}); });
    });
    EXPECT_EQ(quarters_at(drawn, 0, 0), (Quarters{GROUND, RED, RED, GREEN}));
    EXPECT_EQ(quarters_at(drawn, 40, 0), (Quarters{BLUE, YELLOW, CYAN, RED}));
}

TEST_P(Drivers, AGouraudQuadAgreesWithinOneStep) {
    expect_within(1, "gouraud", [](Stage& stage) {
        auto shaded = stage.batch(BatchKind::GouraudQuad2d);
        frame_2d(stage, [&] {
            stage.draw(shaded.get(),
                       {{.area = {100, 50, 300, 200}, .colour = {0xFFFF0000, 0xFF00FF00, 0xFF0000FF, COLOUR_WHITE}}});
        });
    });
}

TEST_P(Drivers, HalfBlendingAgrees) {
    // Blended values are rounded differently by each driver, so the tolerance comes from the table
    // of drivers.
    expect_within(GetParam().blend_steps, "half", [](Stage& stage) {
        auto ground = stage.batch(BatchKind::FlatQuad2d), glass = stage.batch(BatchKind::FlatQuad2d, BlendMode::Half);
        frame_2d(stage, [&] {
            stage.draw(ground.get(), {{.area = {0, 0, 400, 60}, .colour = 0xFF844110},
                                      {.area = {0, 60, 400, 60}, .colour = COLOUR_WHITE}});
            // Each pane reaches from y 20 to 170 and so covers the coloured strip, the white strip
            // and the bare ground below them.
            stage.draw(glass.get(), {{.area = {20, 20, 100, 150}, .colour = 0x80C86428},
                                     {.area = {140, 20, 100, 150}, .colour = 0x80FFFFFF},
                                     {.area = {260, 20, 100, 150}, .colour = 0x80000000}});
        });
    });
}

// Each face has a colour of its own, so that the inner edges show too.
void cube_scene(Stage& stage) {
    constexpr uint32_t FACES[] = {0xFFFF0000, 0xFF00FF00, 0xFF0000FF, 0xFFFFFF00, 0xFF00FFFF, COLOUR_WHITE};
    Model cube = stage.cube(COLOUR_WHITE);
    std::vector<Vertex>& vertices = cube.drawable->dp_groups.at(0).vertices;
    // Splits the vertices into six equal runs, which relies on the faces following one another
    // with equally many vertices. With 24 vertices, numbers 0 to 3 get the first colour and 4 to 7
    // the second.
    for (size_t i = 0; i < vertices.size(); i++) vertices[i].colour = FACES[i * 6 / vertices.size()];
    stage.frame([&] { plain_switches(stage.ctx), stage.draw(cube, {120, 80, 500}, 35); }, {});
}

TEST_P(Drivers, ACubeAgreesButForItsEdges) { expect_alike_but_for_edges("cube", cube_scene); }

TEST_P(Drivers, ACubeInAFlatViewportAgreesButForItsEdges) {
    expect_alike_but_for_edges("flat_viewport", [](Stage& stage) {
        stage.frame({}, {});  // not every driver clears and presents what lies outside the viewport
        // The aspect height is in place before the viewport is set, so the cube keeps the scale of
        // a screen 480 high although the viewport has only 332 rows.
        stage.ctx.aspect_height = 480;
        gfx_set_viewport(0, 0, 640, 332, stage.ctx);
        cube_scene(stage);
    });
}

TEST_P(Drivers, ACaptureComesBackPixelForPixel) {
    expect_within(0, "capture", [](Stage& stage) {
        auto sprites = stage.batch(BatchKind::TexturedQuad2d, BlendMode::None, quarters_file());
        frame_2d(stage, [&] { stage.draw(sprites.get(), {tile(590, 430, 1), tile(608, 448, 0)}); });
        // The captured area runs to 649 across and 489 down, 9 pixels past the screen both ways,
        // so the part outside is compared too.
        auto captured =
            d3d_capture_batch_create(BatchKind::TexturedQuad2d, BlendMode::None, false,
                                     {CaptureSource::Back, 585, 425, 64, 64}, nullptr, *stage.ctx.gfx->sfx_pool);
        ASSERT_TRUE(captured);
        // What lay outside the screen is 0: black with some drivers, transparent with others.
        gfx_set_background_color({.alpha = 1}, stage.ctx);
        frame_2d(stage, [&] { stage.draw(captured.get(), {{.area = {20, 20, 64, 64}, .uv = WHOLE}}); });
    });
}

}  // namespace
