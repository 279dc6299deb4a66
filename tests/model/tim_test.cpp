#include "model/tim.h"

#include "graphics/texture.h"
#include "sample/formats/tim.h"
#include "tests/model/model_files.h"

namespace {

constexpr uint16_t RED = 0x1F, GREEN = 0x3E0, SEMI = 0x8000;

class Tim : public ModelFiles {
protected:
    std::unique_ptr<TimImage> load(const sample::Tim& tim) {
        write("a.tim", sample::encode_tim(tim));
        return tim_load_file("a.tim");
    }

    // Green but for the first colours.
    static std::vector<uint16_t> palette(std::vector<uint16_t> first, size_t size = 16) {
        first.resize(size, GREEN);
        return first;
    }
};

TEST_F(Tim, SizesAndPagesFollowTheMode) {
    for (auto [bits, page] : {std::pair(4, 26), {8, 13}, {16, 6}, {24, 0}}) {
        auto tim = load({bits, 20, std::vector<uint32_t>(60), palette({}, 512), {640, 256}});
        EXPECT_EQ(std::tie(tim->bits_per_pixel, tim->width, tim->height, tim->padded_width, tim->padded_height,
                           tim->texture_page),
                  std::tuple(bits, 20, 3, 32, 4, page));
        EXPECT_EQ(tim->palette_count, bits == 4 ? 32 : bits == 8 ? 2 : 0);
    }
}

TEST_F(Tim, TheTransparentColourMovesToIndexZero) {
    auto tim = load({4, 8, {0, 1, 2, 3, 4, 5, 6, 7}, palette({RED, SEMI, SEMI | RED, 0x421, GREEN, 0, 0})});
    auto unmoved = tim_to_texture_set(*tim, "a");
    EXPECT_EQ(unmoved->pixels, (Bytes{0, 1, 2, 3, 4, 5, 6, 7}));

    tim->move_transparent = true;
    tim->conversion_flags = TIM_DARKEN | TIM_LOG_PALETTE;
    tim->threshold_colour = 0x080808;
    auto set = tim_to_texture_set(*tim, "a");
    EXPECT_EQ(set->pixels, (Bytes{5, 1, 2, 3, 4, 0, 0, 7}));
    set->format.palette.resize(6);
    EXPECT_EQ(set->format.palette,
              (std::vector<uint32_t>{0, 0xFF000000, 0xFEFF0000, 0xFF000000, 0xFF00FF00, 0xFFFF0000}));
    EXPECT_EQ(std::tie(set->color_key, set->semi_transparent, set->min_alpha_bits, set->source_depth),
              std::tuple(true, true, 4, 4));
    EXPECT_TRUE(log.has("TIM FILE a \nP 000 RGBA  0  0  0  0 \nP 001 RGBA  1  1  1 FF \n"));
}

TEST_F(Tim, RegionsAreCutAndPaddedWithOnePalette) {
    std::vector<uint32_t> pixels(8 * 4);
    for (uint32_t i = 0; i < pixels.size(); i++) pixels[i] = i;
    auto tim = load({8, 8, pixels, palette({0}, 512)});
    tim->single_palette = 1;
    auto plain = tim_to_texture(2, 1, 3, 100, *tim, "a");
    EXPECT_EQ(plain->pixels, (Bytes{10, 11, 12, 0, 18, 19, 20, 0, 26, 27, 28, 0, 0, 0, 0, 0}));
    EXPECT_EQ(std::pair(plain->format.palette.size(), plain->color_key), std::pair(size_t{256}, false));
    tim->conversion_flags = TIM_REPEAT_LAST_COLUMN | TIM_REPEAT_LAST_ROW;
    EXPECT_EQ(tim_to_texture(2, 1, 3, 100, *tim, "a")->pixels,
              (Bytes{10, 11, 12, 12, 18, 19, 20, 20, 26, 27, 28, 28, 26, 27, 28, 28}));

    EXPECT_FALSE(tim_to_texture(8, 0, 1, 1, *tim, "a"));
    EXPECT_FALSE(tim_to_texture(0, -1, 1, 1, *tim, "a"));
    tim->single_palette = 2;
    EXPECT_FALSE(tim_to_texture_set(*tim, "a"));
    EXPECT_FALSE(tim_to_texture_set(*load({8, 8, pixels}), "a")) << "no palette";
    EXPECT_FALSE(tim_to_texture_set(*load({16}), "a")) << "no pixels";
}

TEST_F(Tim, ATextureWithOneOfManyPalettesCanBeSavedAndLoaded) {
    auto tim = load({4, 4, std::vector<uint32_t>(16), palette({RED}, 32 * 16)});
    tim->single_palette = 31;
    ASSERT_TRUE(d3d_texset_save("a.tex", *tim_to_texture_set(*tim, "a")));
    auto set = d3d_texset_load({}, "a.tex");
    ASSERT_TRUE(set);
    EXPECT_EQ(std::pair(set->palette_count, set->format.palette.size()), std::pair(32, size_t{16}));
}

TEST_F(Tim, DirectColoursKeepTheirLayout) {
    auto set = tim_to_texture(2, 0, 1, 2, *load({16, 3, {1, 0, RED, 1, 1, GREEN}}), "a");
    EXPECT_EQ(set->pixels, (Bytes{0x1F, 0, 0xE0, 3}));
    EXPECT_EQ(std::tie(set->color_key, set->semi_transparent, set->format.red.mask), std::tuple(true, false, RED));
    set = tim_to_texture(1, 1, 1, 1, *load({24, 2, {0, 0, 0, 0x030201}}), "a");
    EXPECT_EQ(set->pixels, (Bytes{1, 2, 3}));
    EXPECT_EQ(set->format.blue.mask, 0xFF0000u);
}

TEST_F(Tim, DamagedFilesAreRefused) {
    const sample::Bytes good = sample::encode_tim({4, 4, std::vector<uint32_t>(8), palette({})});
    constexpr size_t PALETTES = 8, IMAGE = 52;
    const std::tuple<size_t, uint32_t, const char*> cases[] = {
        {0, 0x11, "ERROR: FILE a.tim IS NOT A TIM FILE \n"},
        {0, 0x110, "ERROR: INCORRECT TIM VERSION FOR FILE a.tim \n"},
        {4, 8 + 4, ""},
        {PALETTES, 12, ""},
        {PALETTES, 0xFFFFFFFF, ""},
        {IMAGE, 0x7FFFFFFF, ""},
        {IMAGE, 14, ""},
        {IMAGE + 8, 0xFFFFFFFF, ""},
    };
    for (auto [at, value, message] : cases) {
        sample::Bytes damaged = good;
        sample::put_u32(damaged, at, value);
        write("a.tim", damaged);
        EXPECT_FALSE(tim_load_file("a.tim")) << at << " " << value;
        EXPECT_EQ(log.take(), message);
    }
    for (size_t length = 0; length <= good.size(); length++) {
        write("a.tim", std::span(good).first(length));
        EXPECT_EQ(tim_load_file("a.tim") != nullptr, length == good.size()) << length;
    }
}

}  // namespace
