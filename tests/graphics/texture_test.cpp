#include "graphics/texture.h"

#include <gtest/gtest.h>

#include "graphics/d3d/device.h"
#include "graphics/draw.h"
#include "graphics/texture_cache.h"
#include "sample/formats/tex.h"
#include "tests/support/log.h"
#include "tests/support/screen.h"

namespace {

using sample::rgb;

// 4 x 2, two rows of four colours, of which only the first is keyed.
Bytes paletted_file() {
    sample::IndexedPicture picture{4, 2, {0, 1, 2, 3, 3, 2, 1, 0}, {sample::CLEAR, rgb(0xFF0000), rgb(0), rgb(0xFF)}};
    return sample::encode_tex(
        picture, {.more_rows = {{rgb(1), rgb(2), rgb(3), rgb(4)}}, .row_keys = {1, 0}, .palette_origin = {16, 480}});
}

Bytes direct_file() { return sample::encode_tex16(sample::Picture(4, 2, rgb(0x00FF00))); }

struct Textures : testing::Test {
    TestScreen screen;
    EngineContext& ctx = screen.ctx;
    LogCapture log;

    std::shared_ptr<TextureSet> load(ByteView file, const char* name = "a.tex") {
        write_file(screen.folder / name, file);
        return d3d_texset_load({}, screen.folder / name);
    }
};

TEST_F(Textures, FilesAreReadAndWrittenBackByteForByte) {
    auto set = load(paletted_file());
    ASSERT_TRUE(set);
    EXPECT_EQ(set->format.palette[1], 0xFFFF0000);
    EXPECT_EQ(set->palette_key_flags, (Bytes{1, 0}));
    EXPECT_EQ(set->palette_y, 480);
    set.reset();

    for (const Bytes& file : {paletted_file(), direct_file()}) {
        ASSERT_TRUE(d3d_texset_save(screen.folder / "copy.tex", *load(file)));
        EXPECT_EQ(read_file(screen.folder / "copy.tex"), file);
    }

    set = load(paletted_file());
    set->format.palette.clear();
    EXPECT_FALSE(d3d_texset_save(screen.folder / "copy.tex", *set));
    EXPECT_TRUE(log.has("ERROR: COULD NOT SAVE TEXTURE DATA TO FILE " + screen.folder / "copy.tex NO PALETTE.\n"));
}

TEST_F(Textures, DamagedFilesAreRefusedWithTheReason) {
    const struct {
        Bytes (*file)();
        size_t offset;
        int64_t word;
        const char* reason;
    } cases[] = {
        {paletted_file, 0, 2, "COULD NOT LOAD TEXTURE DATA FILE"},
        {paletted_file, 60, -4, "IMPOSSIBLE SIZE"},
        {paletted_file, 64, 0x40000000, "IMPOSSIBLE SIZE"},
        {paletted_file, 64, 3, "CUT SHORT"},
        {paletted_file, 88, 0x7FFFFFFF, "CUT SHORT"},
        {paletted_file, 52, 0, "IMPOSSIBLE PALETTE"},
        {paletted_file, 48, -1, "IMPOSSIBLE PALETTE"},
        {paletted_file, 48, 3, "CUT SHORT"},
        {direct_file, 104, 5, "IMPOSSIBLE PIXEL SIZE"},
        {direct_file, 128, 0, "IMPOSSIBLE COLOUR MASKS"},
        {direct_file, 124, 0xF80000, "IMPOSSIBLE COLOUR MASKS"},
    };
    for (auto [make, offset, word, reason] : cases) {
        Bytes file = make();
        sample::put_u32(file, offset, word);
        log.take();
        EXPECT_FALSE(load(file)) << offset;
        EXPECT_TRUE(log.has(reason)) << offset << ": " << log.text();
    }
    Bytes whole = paletted_file();
    for (size_t length : {size_t{100}, size_t{240}, whole.size() - 1}) {
        log.take();
        EXPECT_FALSE(load(ByteView(whole).first(length)));
        EXPECT_TRUE(log.has("a.tex IS DAMAGED: CUT SHORT\n"));
    }
}

// Bites under the sanitizers.
TEST_F(Textures, NoWordOfTheHeaderCanDoHarm) {
    for (const Bytes& whole : {paletted_file(), direct_file()}) {
        for (size_t offset = 0; offset < 236; offset += 4) {
            for (int64_t word : {0, 1, 3, 255, -1, INT32_MAX, INT32_MIN}) {
                Bytes file = whole;
                sample::put_u32(file, offset, word);
                log.take();
                auto set = load(file);
                EXPECT_NE(set != nullptr, log.has("COULD NOT LOAD")) << offset;
                for (bool cached : {false, true}) {
                    ctx.texture_cache_enabled = cached;
                    RenderState state{.texture = d3d_texture_make({}, set, ctx)};
                    d3d_palette_select(1, &state);
                }
            }
        }
    }
}

TEST_F(Textures, AFileIsSharedForAsLongAsItsSetOrItsTextureIsHeld) {
    auto set = load(paletted_file());
    auto texture = d3d_texture_make({}, set, ctx);
    ASSERT_TRUE(texture);
    EXPECT_EQ(d3d_texture_make({}, set, ctx), texture);

    set.reset();
    EXPECT_EQ(load(direct_file()), texture->texture_set);
    texture.reset();
    EXPECT_FALSE(load(direct_file())->format.paletted);
}

TEST_F(Textures, TheFormatFollowsTheSetsLimitsAndTheOptions) {
    ctx.gfx->texture_formats.clear();
    for (PixelFormatDesc desc : {{false, 16, 0xF00, 0xF0, 0xF, 0xF000},
                                 PIXELS_RGBA_BYTES,
                                 PIXELS_RGB_565,
                                 PixelFormatDesc{false, 16, 0x7C00, 0x3E0, 0x1F, 0x8000},
                                 PIXELS_PALETTED_8}) {
        eng_texture_format_add(d3d_pixel_format_from_desc(desc), ctx);
    }
    const struct {
        bool paletted;
        int min_alpha, min_bits;
        bool skip_range, cached;
        uint32_t flags;
        int bits, alpha;  // of the choice; -1: none
    } cases[] = {
        {false, 0, 16, false, false, 0, 16, 0},
        {false, 4, 16, false, false, 0, 16, 4},
        {false, 4, 16, false, false, PREFER_SCREEN_FORMAT, 16, 0},
        {true, 0, 8, false, false, 0, 8, 0},
        {true, 1, 8, false, false, PREFER_IN_RANGE, 16, 1},
        {true, 0, 8, true, true, PREFER_PALETTED, 16, 0},
        {false, 0, 64, false, false, 0, 32, 8},
        {false, 0, 64, true, false, 0, -1, -1},
    };
    for (const auto& each : cases) {
        auto set = load(each.paletted ? paletted_file() : direct_file());
        set->min_alpha_bits = each.min_alpha;
        set->min_bits_per_pixel = each.min_bits;
        set->skip_range_search = each.skip_range;
        ctx.texture_cache_enabled = each.cached;
        RsdLoadOptions options{.flags = each.flags};
        const TextureFormat* format = texture_format_find(&options, *set, ctx);
        EXPECT_EQ(format ? format->bits_per_pixel : -1, each.bits) << &each - cases;
        EXPECT_EQ(format ? format->alpha.bits : -1, each.alpha) << &each - cases;
    }
}

TEST(TextureConversion, BlackStaysClearOfTheKeyUnlessItIsTheKey) {
    const struct {
        uint32_t colour;
        bool keyed, keep_black;
        PixelFormatDesc target;
        uint32_t pixel;
    } cases[] = {
        {0xFF000000, true, false, PIXELS_RGB_565, 1},
        {0xFF000000, true, true, PIXELS_RGB_565, 0},
        {0xFF000000, false, false, PIXELS_RGB_565, 0},
        {0x00000000, true, false, PIXELS_RGB_565, 0},
        {0xFF000000, false, false, PIXELS_RGBA_BYTES, 0xFF010101},
        {0xFE102030, false, false, PIXELS_RGBA_BYTES, 0x40302010},  // takes the blend alpha
    };
    for (const auto& each : cases) {
        TextureSet set;
        d3d_pixel_format_from_masks(32, 0xFF0000, 0xFF00, 0xFF, 0xFF000000, set.format);
        set.format.width = set.format.height = 1;
        set.pixels = sample::Writer().u32(each.colour).bytes;
        set.color_key = each.keyed;
        set.keep_black = each.keep_black;
        set.blend_alpha = 0x40;
        uint32_t pixel = 0;
        d3d_texset_convert_pixels(set, d3d_pixel_format_from_desc(each.target), reinterpret_cast<uint8_t*>(&pixel));
        EXPECT_EQ(pixel, each.pixel) << &each - cases;
    }
}

TEST_F(Textures, ColourEffectsAndWritesStopAtTheEndOfAShortLastRow) {
    std::vector<uint32_t> colours(40, 0x80C86400);
    auto palette = palette_create(PALETTE_FLOAT_COPY | PALETTE_SAVED_COPY, 8, 16, 40, colours);
    ASSERT_EQ(palette->palette_count, 3);
    d3d_palette_row_scale(0.5f, 2, *palette);
    d3d_palette_row_scale(0, 3, *palette);
    d3d_palette_row_blend(0.25f, 0.75f, {.blue = 200}, 0, *palette);
    d3d_palette_row_modulate({.green = 255, .red = 51}, 1, *palette);
    EXPECT_EQ(colours[15], 0x80321996);
    EXPECT_EQ(colours[31], 0x80286400);
    EXPECT_EQ(colours[39], 0x80643200);
    d3d_palette_row_restore(2, *palette);
    EXPECT_EQ(colours[32], 0x80C86400);

    const uint32_t written[] = {1, 2, 3, 4, 5, 6};
    EXPECT_TRUE(gfx_store_palette_entries(2, 500, written, 37, palette.get(), nullptr));
    EXPECT_EQ(palette->entries[36], (PaletteEntry{0xC8, 0x64, 0}));
    EXPECT_EQ(palette->entries[39], (PaletteEntry{0, 0, 5}));
    EXPECT_EQ(palette->entries[40], PaletteEntry{});
}

TEST_F(Textures, TheCacheGivesUpOneLargeSurfaceBeforeSeveralSmallOnes) {
    TextureSet set, other;
    auto cache = [&](const TextureSet& owner, int row, int kilobytes) {
        Ref<IDirectDrawSurface> surface;
        d3d_state(ctx).ddraw->CreateSurface({DDSCAPS_TEXTURE, 512, kilobytes}, surface);
        texc_insert(owner, row, *surface);
    };
    auto cached_rows = [&] {
        std::string rows;
        for (int row = 0; row < 4; row++) rows += texc_lookup(set, row) ? 'x' : '-';
        return rows;
    };
    for (auto [row, kilobytes] : {std::pair{0, 512}, {1, 64}, {2, 256}, {3, 128}}) cache(set, row, kilobytes);
    cache(other, 0, 64);

    EXPECT_TRUE(texc_free_space(200 * 1024));
    EXPECT_EQ(cached_rows(), "xx-x");
    EXPECT_TRUE(texc_free_space(150 * 1024));
    EXPECT_EQ(cached_rows(), "x---");
    EXPECT_FALSE(texc_free_space(1));  // row 0 is the one in use
    texc_release_texture_set(set);
    EXPECT_EQ(cached_rows(), "----");
    EXPECT_TRUE(texc_lookup(other, 0));
}

}  // namespace
