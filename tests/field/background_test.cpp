// Tiles, layers and palettes, on pictures of a few one-coloured tiles.
#include "field/picture/background.h"

#include <random>

#include "field/map_settings.h"
#include "field/people/scene.h"
#include "field/picture/camera.h"
#include "field/picture/pages.h"
#include "field/script/fade.h"
#include "graphics/scene_matrices.h"
#include "model/projection.h"
#include "tests/field/backdrop.h"
#include "tests/support/log.h"

namespace {

using sample::Background, sample::Tile, sample::TileLayer;
using Rows = std::vector<std::vector<uint16_t>>;

// As palettes hold them, and as the screen does.
constexpr uint16_t RED = 0x001F, GREEN = 0x03E0, BLUE = 0x7C00;
constexpr uint16_t SHOWN_RED = 0xF800, SHOWN_GREEN = 0x07E0, SHOWN_BLUE = 0x001F, SHOWN_WHITE = 0xFFFF;

Rows rows_of(std::initializer_list<uint16_t> colours) {
    Rows rows;
    for (uint16_t colour : colours) rows.emplace_back(256, colour).front() = 0;
    return rows;
}

// The listed pages are all index 1, or all blue.
Background with_pages(std::initializer_list<int> numbers) {
    Background background = {.paletted = true};
    for (int number : numbers) {
        bool direct = number >= BG_FIRST_DIRECT_PAGE;
        background.pages[number].texel_bytes = direct ? 2 : 1;
        std::ranges::fill(background.pages[number].texels, direct ? SHOWN_BLUE : 1);
    }
    return background;
}

sample::FieldPictures sections_of(const Background& background, const Rows& rows = rows_of({RED, GREEN})) {
    return {sample::encode_palettes(rows), sample::encode_background(background)};
}

// ---- Reading

TEST(Background, TilesAreGroupedByPaletteOnlyInAPalettedPicture) {
    Background background;
    for (int palette : {2, 0, 2, 1})
        background.back.tiles.push_back({.x = int(background.back.tiles.size()), .palette = palette});
    for (auto [paletted, expected] : {std::pair{true, "1302"}, {false, "0123"}}) {
        background.paletted = paletted;
        auto read = fbg_section_load(sample::encode_background(background), 0, 4);
        std::string order;
        for (const BgTile& tile : read.value().layers[BG_LAYER_BACK].tiles) order += std::to_string(tile.x);
        EXPECT_EQ(order, expected);
    }
}

TEST(Background, ThreeMapsHaveCoverDepthsCorrected) {
    Background background;
    background.cover.tiles.assign(80, {.depth = 250, .z = 0.5});
    background.cover.tiles[9].depth = 251;
    background.cover.tiles[0].page = 99;  // being left out, it must not shift the numbers
    const struct {
        int map, tile;
        float z;
        int changed;
    } CASES[] = {{67, 9, 0.944f, 1}, {204, 33, 0.99529f, 9}, {117, 78, 0.97f, 1}, {116, 9, 0.5f, 0}};
    for (auto [map, tile, z, changed] : CASES) {
        auto tiles =
            fbg_section_load(sample::encode_background(background), map, 0).value().layers[BG_LAYER_COVER].tiles;
        EXPECT_EQ(tiles[tile - 1].z, z) << map;
        EXPECT_EQ(79 - std::ranges::count(tiles, 0.5f, &BgTile::z), changed) << map;
    }
    background.cover.tiles.resize(5);
    EXPECT_TRUE(fbg_section_load(sample::encode_background(background), 204, 0));
}

TEST(Background, TexelsKeepTheirColoursOnA555Display) {
    for (auto [before, after] :
         {std::pair{0, 0}, {0x0821, 0x0403}, {0xFFFF, 0x7FFF}, {0x07E0, 0x03E0}, {0xF800, 0x7C00}, {0x0020, 1}}) {
        Bytes texel = sample::Writer().u16(before).bytes;
        fbg_pages_to_555(texel);
        EXPECT_EQ(ByteReader(texel).u16(), after) << before;
    }
}

TEST(Palettes, TheClearColourMovesToTheFrontAndShortRowsReadOn) {
    auto block = fbg_palettes_load(sample::encode_palettes({{RED, 0, GREEN, 0}, {0x8000, 0x8001, 0x0800, 0x0C00}}));
    std::vector<uint32_t> colours = fbg_palettes_build(block.value(), 116);
    ASSERT_EQ(colours.size(), 4 * 256);
    EXPECT_EQ(std::vector(&colours[0], &colours[9]),
              std::vector<uint32_t>(
                  {0xFF000000, 0xFFFF0000, 0xFF00FF00, 0xFF000000, 0xFF010101, 0xFF080000, 0xFF000010, 0xFF000018, 0}));
    EXPECT_EQ(colours[2 * 256 + 5], 0xFF000000);
    EXPECT_EQ(colours[3 * 256 + 5], 0x80FFFFFF);

    for (int map : {120, 218}) {
        colours = fbg_palettes_build(*block, map);
        EXPECT_EQ(std::vector(&colours[6], &colours[8]), std::vector<uint32_t>({0xFF000001, 0xFF000018}));
    }
}

// ---- Drawing

TEST(Layers, ATileIsDrawnByTheRulesOfItsLayerAndPage) {
    constexpr auto BACK = &Background::back, COVER = &Background::cover, LOWER = &Background::lower,
                   UPPER = &Background::upper;
    const struct {
        const char* what;
        TileLayer Background::*layer;
        Tile tile;
        uint16_t expected;  // where a red back tile lies at (0, 0)
        std::function<void()> prepare = [] {};
    } CASES[] = {
        {"cover", COVER, {.palette = 1}, SHOWN_GREEN},
        {"cover behind the back", COVER, {.palette = 1, .z = 0.9999}, SHOWN_RED},
        {"group on", COVER, {.palette = 1, .parameter = 3, .mask = 6}, SHOWN_GREEN},
        {"group off", COVER, {.palette = 1, .parameter = 3, .mask = 3}, SHOWN_RED},
        {"no such group", COVER, {.palette = 1, .parameter = 200, .mask = 255}, SHOWN_RED},
        {"added", COVER, {.palette = 1, .blend_flag = 1, .blend_page = 20}, SHOWN_RED | SHOWN_GREEN},
        {"averaged", COVER, {.palette = 1, .blend_flag = 1, .blend_page = 24}, 0x7C00},
        {"direct", COVER, {.page = 32}, SHOWN_BLUE},
        {"direct, added", COVER, {.page = 39}, SHOWN_RED | SHOWN_BLUE},
        {"direct, averaged", COVER, {.page = 40}, 0x7810},
        {"blend flag 2", COVER, {.palette = 1, .blend_flag = 2, .blend_page = 20}, SHOWN_GREEN},
        {"page not in use", COVER, {.page = 5, .palette = 1}, SHOWN_RED},
        {"the back knows no groups or blending",
         BACK,
         {.palette = 1, .parameter = 9, .blend_flag = 1, .blend_page = 20},
         SHOWN_GREEN},
        {"last spare palette", COVER, {.palette = 3}, SHOWN_WHITE},
        {"... in software", COVER, {.palette = 3}, SHOWN_RED, [] { fld_cpu_renderer = true; }},
        {"... upper", UPPER, {.palette = 3}, SHOWN_RED, [] { fld_cpu_renderer = true; }},
        {"lower, farthest", LOWER, {.palette = 1}, SHOWN_RED},
        {"lower, brought forward", LOWER, {.palette = 1}, SHOWN_GREEN, [] { fld.layer2.depth = 5; }},
        {"lower, wrapped", LOWER, {.x = -600, .y = 500, .palette = 1}, SHOWN_GREEN, [] { fld.layer2.depth = 5; }},
        {"upper, wrapped", UPPER, {.x = 400, .y = -300, .palette = 1}, SHOWN_GREEN},
        {"upper, two periods off", UPPER, {.x = 800, .palette = 1}, SHOWN_RED},
        {"upper, farthest", UPPER, {.palette = 1}, SHOWN_RED, [] { fld.layer3.depth = 4095; }},
        {"faded", COVER, {.palette = 3}, SHOWN_BLUE, [] { fld_fade_colour = 0x800000FF; }},
    };
    fld.bg_group_state[3] = 4;
    fld_file.triggers.layer2.size = {600, 500};
    fld_file.triggers.layer3.size = {400, 300};
    for (const auto& [what, layer, tile, expected, prepare] : CASES) {
        Backdrop backdrop;
        Background background = with_pages({0, 20, 24, 32, 39, 40});
        background.back.tiles = {{}};
        (background.*layer).tiles.push_back(tile);
        ASSERT_TRUE(backdrop.load(sections_of(background)));
        prepare();
        backdrop.draw();
        EXPECT_EQ(backdrop.at(8, 8), expected) << what;
    }
}

TEST(Layers, TheTopShiftHoldsOnlyNearTheTop) {
    Backdrop backdrop;
    Background background = with_pages({0});
    background.back.tiles = {{.x = 0, .y = -100}};
    background.cover.tiles = {{.x = 16, .y = -100}};
    ASSERT_TRUE(backdrop.load(sections_of(background)));
    fld_map_settings.tile_setting = 4;
    for (auto [view, back_shift, cover_shift] : {std::tuple{6, 4, 4}, {7, 0, 4}, {8, 0, 4}, {9, 0, 0}}) {
        fld_view.layer_pos[0].y = view;
        backdrop.draw();
        for (auto [x, shift] : {std::pair{0, back_shift}, {16, cover_shift}}) {
            int top = 12 - view - shift;
            EXPECT_EQ(std::pair(backdrop.at(x, top - 1), backdrop.at(x, top)), std::pair(uint16_t{0}, SHOWN_RED))
                << view;
        }
    }
}

TEST(Layers, TheSoftwareDriverDrawsMoreTilesOfAPageThanItTakesAtOnce) {
    Backdrop backdrop({.mode = GRAPHICS_MODE_LOW, .driver = DriverType::Software});
    Background background = with_pages({BG_FIRST_DIRECT_PAGE});
    background.back.tiles.assign(600, {.page = BG_FIRST_DIRECT_PAGE});
    ASSERT_TRUE(backdrop.load(sections_of(background)));
    backdrop.draw();
    EXPECT_EQ(backdrop.at(8, 8), SHOWN_BLUE);
}

TEST(Layers, ADepthWordGivesTheDepthOfAModelFourTimesAsFarAway) {
    Backdrop backdrop({.adjust = [](EngineContext& ctx) { ctx.near_plane = 50, ctx.far_plane = 32000; }});
    fld_camera_record = {{4096, 0, 0, 0, -2896, -2896, 0, 2896, -2896}, {0, 0, 1200}};
    psx_set_geom_screen(500);
    for (auto [depth, z] : {std::pair{0, 0.0001}, {12, 0.012}, {300, 1.001565 * (1 - 50 / 1200.0)}, {4095, 0.9999}})
        EXPECT_NEAR(fbg_depth_to_z(depth), z, 0.00002) << depth;

    fld_view.bg_offset = {3, -1};
    fbg_projection_sync();
    EXPECT_EQ(std::pair(backdrop.screen.ctx.projection_offset_x, backdrop.screen.ctx.projection_offset_y),
              std::pair(6.f, -2.f));
}

TEST(Palettes, WritesReachThePagesOfTheLayersRangesAndOutlastAReload) {
    Background background = with_pages({0, 1, 2, 3, 15, 16});
    background.back.tiles = {{.x = 0, .page = 0}, {.x = 16, .page = 1}};
    background.cover = {{{.x = 32, .page = 2}, {.x = 80, .palette = 2}, {.x = 96, .palette = 3}}, 0, 1};
    background.upper = {{{.x = 48, .page = 3}}, 3, 4};
    background.lower.tiles = {{.x = 64, .blend_flag = 1, .blend_page = 16}};
    auto colours = [](Backdrop& backdrop) {
        backdrop.draw();
        constexpr std::pair<uint16_t, char> LETTERS[] = {
            {SHOWN_RED, 'r'}, {SHOWN_GREEN, 'g'}, {SHOWN_BLUE, 'b'}, {SHOWN_WHITE, 'w'}};
        std::string letters(7, '.');
        for (int tile = 0; tile < 7; tile++) {
            for (auto [colour, letter] : LETTERS)
                if (is_close(backdrop.at(16 * tile + 8, 8), colour)) letters[tile] = letter;
        }
        return letters;
    };

    using enum DriverType;
    for (auto [driver, cache] : {std::pair{Direct3D, false}, {Direct3D, true}, {Software, false}, {OpenGL, false}}) {
        SCOPED_TRACE(testing::Message() << int(driver) << " " << cache);
        Backdrop backdrop({GRAPHICS_MODE_LOW, driver, cache});
        std::string half_clear = driver == Direct3D ? "w" : ".";  // the last spare row
        ASSERT_TRUE(backdrop.load(sections_of(background)));
        EXPECT_EQ(colours(backdrop), "rrrrr." + half_clear);

        fbg_palette_rows_load(0, 1, std::array{BLUE});
        fbg_palette_rows_load(2, 0, std::array{RED, GREEN});
        fbg_palette_rows_load(3, 7, std::array{RED});  // not the colour that its tile has
        fbg_palette_rows_load(4, 1, std::array{RED});  // no such row
        EXPECT_EQ(colours(backdrop), "brrbbg" + half_clear);

        ASSERT_TRUE(fbg_load(backdrop.screen.ctx));
        EXPECT_EQ(colours(backdrop), "bbbbbg" + half_clear);
    }
}

TEST(Palettes, RowsRunOnButNotPastTheirEnds) {
    fld_file.palettes = fbg_palettes_load(sample::encode_palettes({{1, 2}, {3, 4}})).value();
    using Four = std::array<uint16_t, 4>;
    auto stored = [](int palette, int first) {
        Four out = {9, 9, 9, 9};
        fbg_palette_rows_store(palette, first, out);
        return out;
    };
    fbg_palette_rows_load(1, 1, Four{5, 6, 7, 8});
    fbg_palette_rows_load(3, 254, Four{5, 6, 7, 8});
    EXPECT_EQ(stored(0, 1), (Four{2, 3, 5, 9}));
    EXPECT_EQ(stored(2, 0), (Four{0, 0, 0, 0}));
    EXPECT_EQ(stored(3, 253), (Four{0, 5, 6, 9}));
    EXPECT_EQ(stored(4, 0), (Four{9, 9, 9, 9}));
}

// ---- Damage

Background small_picture() {
    Background background = with_pages({0});
    for (TileLayer* layer : {&background.back, &background.cover, &background.lower, &background.upper})
        layer->tiles = {{}, {.x = 16, .palette = 1}};
    return background;
}

TEST(DamagedPicture, ASectionThatIsCutShortIsRefused) {
    Backdrop backdrop;
    LogCapture log;
    constexpr size_t END_TAG = 3;
    for (auto section : {&sample::FieldPictures::palettes, &sample::FieldPictures::background}) {
        sample::FieldPictures cut = sections_of(small_picture());
        Bytes& bytes = cut.*section;
        for (size_t size = bytes.size() - END_TAG - 1; !bytes.empty(); size -= size > 1100 ? 499 : 1) {
            bytes = Bytes(bytes.begin(), bytes.begin() + size);
            ASSERT_FALSE(backdrop.load(cut)) << size;
            ASSERT_NE(log.take().find("CUT SHORT"), std::string::npos) << size;
        }
    }

    constexpr size_t BACK_TILE_COUNT = 44;
    sample::FieldPictures boasting = sections_of(small_picture());
    sample::put_u16(boasting.background, BACK_TILE_COUNT, 65535);
    EXPECT_FALSE(backdrop.load(boasting));
    EXPECT_TRUE(log.has("CUT SHORT"));
}

TEST(DamagedPicture, WhatIsUnknownIsLeftOutWithOneLineForEachKind) {
    Backdrop backdrop;
    LogCapture log;
    Background background = with_pages({0, 1, 26});
    background.pages[1].texel_bytes = 2;
    background.pages[26].texel_bytes = 1;
    background.back.tiles = {{.palette = 19}};
    background.cover.tiles = {
        {.page = 42}, {.blend_flag = 1, .blend_page = 65535}, {.palette = 22}, {.page = 1}, {.page = 26}};
    Rows rows(25, rows_of({RED})[0]);
    rows[19][1] = GREEN;

    ASSERT_TRUE(backdrop.load(sections_of(background, rows)));
    EXPECT_EQ(log.text(),
              "FIELD PALETTES: ONLY 20 OF 25 ARE USED\n"
              "FIELD BACKGROUND: 2 PAGES HAVE THE WRONG PIXEL SIZE\n"
              "FIELD BACKGROUND: 2 TILES NAME AN UNKNOWN PAGE\n"
              "FIELD BACKGROUND: 1 TILES NAME AN UNKNOWN PALETTE\n");
    backdrop.draw();
    EXPECT_EQ(backdrop.at(8, 8), SHOWN_GREEN);
}

TEST(DamagedPicture, TheMostTilesThatALayerCanHaveAreAllDrawnInTheirOrder) {
    Backdrop backdrop;
    Background background = with_pages({0});
    background.back.tiles.resize(65535);
    background.back.tiles.front().x = 16;
    background.back.tiles.back().palette = 1;
    ASSERT_TRUE(backdrop.load(sections_of(background)));
    backdrop.draw();
    EXPECT_EQ(backdrop.at(24, 8), SHOWN_RED);
    EXPECT_EQ(backdrop.at(8, 8), SHOWN_GREEN);
}

TEST(DamagedPicture, RandomBytesAreRefusedWithALineOrDrawn) {
    Backdrop backdrop;
    LogCapture log;
    const sample::FieldPictures sound = sections_of(small_picture());
    constexpr size_t BEFORE_THE_TEXELS = 570, PALETTE_HEADER = 12;
    std::mt19937 random(10);
    int drawn = 0;
    for (int round = 0; round < 400; round++) {
        sample::FieldPictures damaged = sound;
        for (int i = 0; i < round % 40; i++) damaged.background[random() % BEFORE_THE_TEXELS] = random();
        if (round % 5 == 0) damaged.palettes[random() % PALETTE_HEADER] = random();
        if (round % 50 == 0) std::ranges::generate(damaged.background, random);
        log.take();
        if (!backdrop.load(damaged)) {
            EXPECT_TRUE(log.has("ERROR")) << round;
            continue;
        }
        fbg_palette_rows_load(random() % 24, random() % 256, std::vector(256, RED));
        backdrop.draw();
        drawn++;
    }
    EXPECT_GT(drawn, 100);
}

}  // namespace
