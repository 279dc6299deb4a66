#include <gtest/gtest.h>

#include <set>

#include "sample/font.h"
#include "sample/formats/text.h"
#include "tests/support/png.h"

namespace sample {
namespace {

std::string dots_of(const Picture& picture) {
    std::string dots;
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) dots += picture.at(x, y) == CLEAR ? '.' : '#';
        dots += ' ';
    }
    return dots;
}

TEST(Picture, DrawsShapesAndDropsWhatIsOutside) {
    auto drawn = [](auto draw) {
        Picture picture(4, 4);
        draw(picture);
        return dots_of(picture);
    };
    EXPECT_EQ(drawn([](Picture& p) { draw_frame(p, {-1, 1, 4, 9}, WHITE); }), ".... ###. ..#. ..#. ");
    EXPECT_EQ(drawn([](Picture& p) { fill_ellipse(p, {0, 0, 4, 4}, WHITE); }), ".##. #### #### .##. ");
    EXPECT_EQ(drawn([](Picture& p) { draw_line(p, {3, 0}, {-1, 4}, WHITE); }), "...# ..#. .#.. #... ");
    EXPECT_EQ(drawn([](Picture& p) { fill_polygon(p, {{0, 0}, {4, 4}, {0, 4}}, WHITE); }), "#... ##.. ###. #### ");

    Picture ground(1, 1, BLACK);
    draw_picture(ground, {0, 0}, Picture(1, 1, {255, 0, 0, 51}));
    EXPECT_EQ(ground.at(0, 0), (Colour{51, 0, 0}));
}

TEST(Font, EveryGlyphHasAShapeOfItsOwn) {
    Picture sheet(640, 200, rgb(0x102060));
    std::set<std::string> shapes;
    for (int i = 0; i < 96; i++) {
        uint8_t code = i < 95 ? i : ELLIPSIS_GLYPH;
        ASSERT_GT(font_glyph(code).width, 0) << i;
        Picture glyph(FONT_MAX_WIDTH, FONT_HEIGHT);
        draw_glyph(glyph, {0, 0}, code, WHITE);
        EXPECT_TRUE(shapes.insert(dots_of(glyph)).second) << i;
        draw_picture(sheet, {16 + i % 32 * 19, 10 + i / 32 * 30}, glyph, 3);
    }
    EXPECT_EQ(text_width("Hi", 2), 14);

    draw_text(sheet, {16, 115}, "The quick brown fox jumps over the lazy dog{A9}", WHITE, 2);
    draw_text(sheet, {16, 140}, "\"Pack my box, Maren: 12 jugs (or 340)?\" Giggly puppy!", WHITE, 2);
    std::vector<uint16_t> pixels;
    for (Colour colour : sheet.pixels) pixels.push_back(colour.r >> 3 << 11 | colour.g >> 2 << 5 | colour.b >> 3);
    save_picture("font", sheet.width, sheet.height, pixels);
}

}  // namespace
}  // namespace sample
