#include "graphics/pixel_format.h"

#include <gtest/gtest.h>

#include <map>

#include "graphics/frame_stats.h"

namespace {

constexpr PixelFormatDesc ARGB_1555 = {false, 16, 0x7C00, 0x03E0, 0x001F, 0x8000};

TEST(PixelFormat, ColoursAreRoundedAndAlphaIsTruncated) {
    const struct {
        PixelFormatDesc layout;
        uint32_t colour, pixel, colour_again;
    } cases[] = {
        {PIXELS_RGB_565, 0xFF808080, 0x8410, 0xFF838183}, {PIXELS_RGB_565, 0x00FFFFFF, 0xFFFF, 0xFFFFFFFF},
        {PIXELS_RGB_565, 0xFF040205, 0x0001, 0xFF000008}, {ARGB_1555, 0xFEFF0000, 0x7C00, 0x00FF0000},
        {ARGB_1555, 0xFF0000FF, 0x801F, 0xFF0000FF},      {PIXELS_RGBA_BYTES, 0x80112233, 0x80332211, 0x80112233},
    };
    for (auto [layout, colour, pixel, colour_again] : cases) {
        TextureFormat format = d3d_pixel_format_from_desc(layout);
        EXPECT_EQ(d3d_pixel_from_argb(colour, format), pixel) << std::hex << colour;
        EXPECT_EQ(d3d_pixel_to_argb(pixel, format), colour_again) << std::hex << colour;
    }
}

TEST(PixelFormat, AnIndexBeyondThePaletteIsRed) {
    TextureFormat format = d3d_pixel_format_from_desc(PIXELS_PALETTED_8);
    format.palette = {1, 2, 3, 4, 5};
    format.palette_row_length = 3;
    EXPECT_EQ(d3d_palette_pixel_to_argb(1, 1, format), 5u);
    EXPECT_EQ(d3d_palette_pixel_to_argb(2, 1, format), 0xFFFF0000);
    EXPECT_EQ(d3d_palette_pixel_to_argb(0, -1, format), 0xFFFF0000);
}

TEST(PixelFormat, ChannelTablesCarryFullAlphaAndForgiveAnOvershoot) {
    ChannelTables tables = d3d_channel_tables_build(d3d_pixel_format_from_desc(ARGB_1555));
    EXPECT_EQ(d3d_pixel_from_tables(0x80FF00, tables), 0xC3E0u);
    EXPECT_EQ(tables.red[-2], 0x8000u);
    EXPECT_EQ(tables.blue[257], 0x801Fu);
}

TEST(PixelFormat, BlocksAreCopiedAndDoubled) {
    const uint16_t source[2][3] = {{1, 2, 3}, {4, 5, 6}};
    PixelBlockSource from = {1, 1, sizeof source[0], reinterpret_cast<const uint8_t*>(source)};
    using Row = std::array<uint16_t, 5>;
    std::array<Row, 3> target{};
    auto* base = reinterpret_cast<uint8_t*>(target.data());
    pixel_block_copy16(2, 1, from, {3, 0, sizeof(Row), base});
    pixel_block_copy16_double(2, 1, from, {1, 1, sizeof(Row), base});
    EXPECT_EQ(target, (std::array<Row, 3>{{{0, 0, 0, 5, 6}, {0, 5, 5, 6, 6}, {0, 5, 5, 6, 6}}}));
}

TEST(FrameStats, LinesKeepTheirPlacesAndAResetKeepsTheSwitch) {
    FrameStats stats{.polygons = 10, .m3 = {4, 100}, .culled = {1, 2, 0, 0}, .e = 50};
    std::map<int, std::string> lines;
    auto collect = [&](int, int y, const std::string& text) { lines[y] = text; };
    frame_stats_draw(0, 100, collect, stats);
    EXPECT_EQ(lines[100], "G 0 P 10 V 0 M3 4 25 M43 0 0 M4 0 0 MR 0 0 MS 0 0 S2 0 S3 0     ");
    EXPECT_EQ(lines[120], "C 0 E 50 RL 0 PA 5 P 0 F 0 A 0 GDI 0     ");
    EXPECT_FALSE(lines.contains(140));
    EXPECT_EQ(lines[180], "WC 1 BF 2 WC 0 HC 0 TC 3 DR 7   SWT 1  D 0     ");

    stats.enabled = false;
    frame_stats_reset(stats);
    lines.clear();
    frame_stats_draw(0, 0, collect, stats);
    EXPECT_TRUE(lines.empty());
    EXPECT_EQ(stats.polygons, 0);
}

}  // namespace
