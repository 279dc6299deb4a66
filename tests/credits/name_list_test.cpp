#include "credits/name_list.h"

#include <gtest/gtest.h>

#include "engine/lgp.h"
#include "graphics/draw.h"
#include "sample/formats/people.h"
#include "tests/support/screen.h"

namespace {

constexpr CreditsView LARGE = {0, 62, 640, 356, 0}, CENTRED = {160, 151, 320, 178, 1};

TEST(NameList, LinesAreCentredAndBadOnesMadeHarmless) {
    struct Case {
        sample::PeopleLine given;
        CreditsView view;
        int x, height, row;
        size_t codes;
    };
    const Case cases[] = {
        {{"AI", 1, 41}, LARGE, (640 - 41) / 2, 41, 1, 2},
        {{"AI", 1, 41}, CENTRED, (320 - 20) / 2, 20, 1, 2},
        {{"AI", 0, 40, 3}, CENTRED, (320 - 9) / 2, 20, 0, 2},
        {{"A|I"}, LARGE, 0, 0, 0, 3},
        {{"A?I"}, LARGE, (640 - 41) / 2, 0, 0, 3},  // a code without a glyph
        {{std::string(60, 'I'), 257, 9999}, LARGE, (640 - 48 * 11) / 2, 480, 0, 48},
        {{"", -1, -5}, LARGE, 320, 0, 0, 0},
        {{"A", 0, 7, 6}, LARGE, (640 - 138) / 2, 80, 1, 5},
        {{"A", 0, 7, -1}, CENTRED, (320 - 67) / 2, 40, 1, 5},
    };
    for (const Case& one : cases) {
        const CreditsLine line = credits_lines_layout(sample::encode_people({one.given}), one.view)[0];
        EXPECT_EQ(std::tuple(line.x, line.height, line.palette_row, line.text.size()),
                  std::tuple(one.x, one.height, one.row, one.codes))
            << "case " << &one - cases;
    }
}

TEST(NameList, AShortFileGivesItsWholeLines) {
    Bytes file = sample::encode_people({{"A", 0, 40}, {"B", 0, 40}});
    file.resize(127);
    const std::vector<CreditsLine> lines = credits_lines_layout(file, LARGE);
    ASSERT_EQ(lines.size(), 539u);
    EXPECT_EQ(std::tuple(lines[0].text.size(), lines[1].text.size(), lines[1].height), std::tuple(1u, 0u, 0));
}

TEST(NameList, EachStyleTakesItsFontCellAndSize) {
    struct Case {
        int style;
        CreditsView view;
        CreditsFontSlot font;
        float width, u, v;  // of the letter J, in the second column and row
    };
    const Case cases[] = {
        {0, LARGE, FONT_PLAIN, 32, 32, 40},    {1, LARGE, FONT_UB, 32, 32, 40},
        {2, LARGE, FONT_UA, 32, 32, 40},       {3, LARGE, FONT_SMALL, 16, 16, 20},
        {4, LARGE, FONT_SMALL, 16, 16, 148},   {2, CENTRED, FONT_SMALL, 16, 144, 20},
        {3, CENTRED, FONT_SMALL, 8, 136, 138}, {4, CENTRED, FONT_SMALL, 8, 136, 202},
        {5, CENTRED, FONT_SMALL, 8, 200, 138},
    };
    TestScreen screen;
    ASSERT_TRUE(lgp_open(build_path("sample-game/data/cd/cr_us.lgp"), LGP_CREDITS));
    const CreditsFonts fonts = credits_fonts_load();
    for (const Case& one : cases) {
        gfx_frame_pools_reset(screen.ctx);
        credits_draw_text({.style = one.style, .palette_row = 1, .text = {CREDITS_CODE_MIDDLE, 99, 9}}, 5, one.view,
                          fonts);
        ASSERT_TRUE(fonts[one.font]->chunks);
        const SfxChunk& chunk = *fonts[one.font]->chunks;
        const Vertex &first = chunk.vertices.front(), &last = chunk.vertices.back();
        EXPECT_EQ(std::tuple(first.x, first.y, last.x - first.x, first.u * 256, first.v * 256, chunk.palette_rows[0]),
                  std::tuple(320, one.view.y + 5, one.width, one.u, one.v, 1))
            << "case " << &one - cases;
    }
    lgp_close(LGP_CREDITS);
}

}  // namespace
