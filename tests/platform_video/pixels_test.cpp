// Which pixels a triangle covers, and what colour they get.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>

#include "tests/platform_video/stage.h"
#include "tests/support/png.h"

namespace {

using Row = std::vector<uint16_t>;

// The top-left rule by edge functions, which are exact for corners on the grid of 1/256 pixel.
bool covers(std::array<Vertex, 3> corners, int x, int y) {
    auto side = [](const Vertex& a, const Vertex& b, double px, double py) {
        return (double(b.x) - a.x) * (py - a.y) - (double(b.y) - a.y) * (px - a.x);
    };
    if (side(corners[0], corners[1], corners[2].x, corners[2].y) < 0) std::swap(corners[1], corners[2]);
    for (int i = 0; i < 3; i++) {
        const Vertex &a = corners[i], &b = corners[(i + 1) % 3];
        bool top_or_left = b.y < a.y || (b.y == a.y && b.x > a.x);
        double distance = side(a, b, x, y);
        if (distance < 0 || (distance == 0 && !top_or_left)) return false;
    }
    return true;
}

TEST(Pixels, TrianglesFollowTheTopLeftRule) {
    Stage stage;
    constexpr int SIDE = 40;
    stage.viewport->SetViewport2({.width = SIDE, .height = SIDE});
    std::mt19937 random(1);
    for (int round = 0; round < 150; round++) {
        // Whole coordinates put many centres exactly on an edge; far ones strain the precision.
        int steps = round % 3 == 0 ? 256 : 1, reach = round % 5 == 0 ? 8000 : 30;
        auto place = [&](int range) { return float(int(random() % (2 * range * steps)) - range * steps) / steps + 20; };
        std::array corners{at(place(20), place(20)), at(place(30), place(30)), at(place(reach), place(reach))};
        stage.clear();
        stage.triangles({corners.begin(), corners.end()});
        VideoPicture picture = stage.show();
        for (int y = 0; y <= SIDE; y++) {
            for (int x = 0; x <= SIDE; x++) {
                bool expected = x < SIDE && y < SIDE && covers(corners, x, y);
                ASSERT_EQ(picture.at(x, y) != 0, expected) << "round " << round << " at " << x << ", " << y;
            }
        }
    }
}

TEST(Pixels, BlendPairsGiveTheComputedColours) {
    struct Case {
        D3DBlend source, dest;
        double (*result)(double source, double alpha, double dest);
    };
    const Case cases[] = {
        {D3DBLEND_SRCALPHA, D3DBLEND_INVSRCALPHA, [](double s, double a, double d) { return s * a + d * (1 - a); }},
        {D3DBLEND_ONE, D3DBLEND_ONE, [](double s, double, double d) { return s + d; }},
        {D3DBLEND_INVSRCCOLOR, D3DBLEND_ONE, [](double s, double, double d) { return s * (1 - s / 255) + d; }},
        {D3DBLEND_SRCALPHA, D3DBLEND_ONE, [](double s, double a, double d) { return s * a + d; }},
        {D3DBLEND_ZERO, D3DBLEND_INVSRCCOLOR, [](double s, double, double d) { return d * (1 - s / 255); }},
        {D3DBLEND_ONE, D3DBLEND_ZERO, [](double s, double, double) { return s; }},
    };
    Stage stage;
    stage.quad(at(0, 0, 0xFF42CB18), at(320, 240));  // 5-6-5 holds this colour exactly
    int x = 0;
    for (const Case& pair : cases) {
        for (uint32_t alpha : {0, 64, 128, 255}) {
            stage.blend(pair.source, pair.dest);
            stage.quad(at(x, 0, alpha << 24 | 0xCC6432), at(x + 1, 1));
            auto channel = [&](int s, int d) { return std::min(255, int(pair.result(s, alpha / 255.0, d) + 0.5)); };
            EXPECT_EQ(stage.show().at(x++, 0), pack_565(channel(0xCC, 0x42), channel(0x64, 0xCB), channel(0x32, 0x18)))
                << pair.source << " and " << pair.dest << ", alpha " << alpha;
        }
    }
}

TEST(Pixels, APictureAtItsOwnSizeIsCopiedExactly) {
    Stage stage;
    stage.set(D3DRENDERSTATE_DITHERENABLE);
    std::mt19937 random(2);
    for (int width : {256, 100}) {
        Row pixels(width * 77);
        for (uint16_t& pixel : pixels) pixel = uint16_t(random());
        auto texture = stage.texture(width, pixels);
        for (uint32_t filter : {D3DFILTER_NEAREST, D3DFILTER_LINEAR}) {
            stage.clear();
            stage.set(D3DRENDERSTATE_TEXTUREMAG, filter);
            stage.quad(at(3, 5, WHITE, -1, 0), at(3 + width, 5 + 2 * 77, WHITE, 0, 2));
            VideoPicture picture = stage.show();
            for (int i = 0; i < 2 * 77 * width; i++) {
                ASSERT_EQ(picture.at(3 + i % width, 5 + i / width), pixels[i % pixels.size()]) << width << ": " << i;
            }
        }
    }
}

TEST(Pixels, MagnifiedTexelsFollowFilterAddressAndKey) {
    constexpr uint16_t GROUND = GREEN_565, R = RED_565, B = BLUE_565;
    const uint16_t Q1 = pack_565(191, 0, 64), Q2 = pack_565(128, 0, 128), Q3 = pack_565(64, 0, 191);
    struct Case {
        const char* what;
        Row texels;
        uint32_t filter, address;
        bool keyed;
        Row expected;
    };
    const Case cases[] = {
        {"nearest", {R, B}, D3DFILTER_NEAREST, D3DTADDRESS_WRAP, false, {R, R, R, R, B, B, B, B}},
        {"wrapped", {R, B}, D3DFILTER_LINEAR, D3DTADDRESS_WRAP, false, {R, Q1, Q2, Q3, B, Q3, Q2, Q1}},
        {"clamped", {R, B}, D3DFILTER_LINEAR, D3DTADDRESS_CLAMP, false, {R, Q1, Q2, Q3, B, B, B, B}},
        {"key off",
         {R, 0},
         D3DFILTER_LINEAR,
         D3DTADDRESS_CLAMP,
         false,
         {R, uint16_t(Q1 & R), uint16_t(Q2 & R), uint16_t(Q3 & R), 0, 0, 0, 0}},
        {"key", {R, 0}, D3DFILTER_NEAREST, D3DTADDRESS_WRAP, true, {R, R, R, R, GROUND, GROUND, GROUND, GROUND}},
        {"no dark fringe",
         {R, 0},
         D3DFILTER_LINEAR,
         D3DTADDRESS_WRAP,
         true,
         {R, R, R, GROUND, GROUND, GROUND, GROUND, R}},
    };
    Stage stage;
    for (const Case& test : cases) {
        stage.set(D3DRENDERSTATE_TEXTUREHANDLE, 0);
        stage.quad(at(0, 0, GREEN), at(32, 32));
        stage.set(D3DRENDERSTATE_TEXTUREMAG, test.filter);
        stage.set(D3DRENDERSTATE_TEXTUREADDRESS, test.address);
        stage.set(D3DRENDERSTATE_COLORKEYENABLE, test.keyed);
        auto lying = stage.texture(2, test.texels);
        stage.quad(at(0, 0), at(8, 1, WHITE, 1, 0));
        auto standing = stage.texture(1, test.texels);
        stage.quad(at(20, 0), at(21, 8, WHITE, 0, 1));
        VideoPicture picture = stage.show();
        EXPECT_EQ(row_of(picture, 0, 8), test.expected) << test.what;
        for (int y = 0; y < 8; y++) EXPECT_EQ(picture.at(20, y), test.expected[y]) << test.what << ", row " << y;
    }
}

TEST(Pixels, QueuedTrianglesKeepThePaletteAndTexelsTheyWereDrawnWith) {
    Stage stage;
    stage.set(D3DRENDERSTATE_COLORKEYENABLE);
    auto texture = stage.texture<uint8_t>(2, {0, 1});
    auto palette = stage.palette(*texture, {{255, 0, 0}, {255, 0, 0}});  // the key is the index, not the colour
    auto draw = [&](float x) { stage.quad(at(x, 0), at(x + 2, 1, WHITE, 1, 0)); };
    draw(0);
    PaletteEntry blue{0, 0, 255};
    palette->SetEntries(1, {&blue, 1});
    draw(2);
    DDSurfaceDesc locked;
    texture->Lock(nullptr, locked);
    std::swap(locked.pixels[0], locked.pixels[1]);
    texture->Unlock();
    draw(4);
    texture = nullptr;
    draw(6);
    EXPECT_EQ(row_of(stage.show(), 0, 8), (Row{0, RED_565, 0, BLUE_565, BLUE_565, 0, WHITE_565, WHITE_565}));
    EXPECT_EQ(palette->SetEntries(256, {&blue, 1}), DDERR_INVALIDPARAMS);
}

TEST(Pixels, AlphaIsTheTexturesWhereItHasOne) {
    Stage stage;
    stage.blend(D3DBLEND_SRCALPHA, D3DBLEND_ZERO);
    auto without = stage.texture<uint16_t>(1, {WHITE_565});
    stage.quad(at(0, 0, 0x80FF8000), at(1, 1));
    auto with = stage.texture<uint32_t>(2, {0x40FFFFFF, 0x41FFFF00});
    stage.quad(at(1, 0, 0x80FF8000), at(2, 1));
    stage.set(D3DRENDERSTATE_BLENDENABLE, false);
    stage.set(D3DRENDERSTATE_ALPHATESTENABLE);
    stage.set(D3DRENDERSTATE_ALPHAFUNC, D3DCMP_GREATER);
    stage.set(D3DRENDERSTATE_ALPHAREF, 0x40);
    stage.quad(at(2, 0), at(4, 1, WHITE, 1, 0));
    EXPECT_EQ(row_of(stage.show(), 0, 4), (Row{pack_565(128, 64, 0), pack_565(64, 32, 0), 0, RED_565 | GREEN_565}));
}

TEST(Pixels, ShadingSpecularAndDither) {
    Stage stage;
    std::vector<Vertex> corners{at(100, 0, RED), at(0, 100, GREEN), at(0, 0, BLUE)};
    stage.triangles(corners);
    EXPECT_EQ(stage.show().at(20, 40), pack_565(51, 102, 102));

    stage.set(D3DRENDERSTATE_SHADEMODE, D3DSHADE_FLAT);
    corners[0].specular = 0xFF800080;
    stage.triangles(corners);
    EXPECT_EQ(stage.show().at(20, 40), RED_565);
    stage.set(D3DRENDERSTATE_SPECULARENABLE);
    stage.triangles(corners);
    EXPECT_EQ(stage.show().at(20, 40), pack_565(255, 0, 128));

    // A quarter of the way from one level of blue to the next.
    stage.set(D3DRENDERSTATE_DITHERENABLE);
    stage.quad(at(200, 0, 0xFF000012), at(204, 4));
    VideoPicture picture = stage.show();
    EXPECT_EQ(std::ranges::count(picture.pixels, 2), 12);
    EXPECT_EQ(std::ranges::count(picture.pixels, 3), 4);
}

TEST(Pixels, DepthPassesWhenLessOrEqual) {
    Stage stage;
    stage.set(D3DRENDERSTATE_ZENABLE);
    auto draw = [&](float z, uint32_t colour) {
        stage.quad({0, 0, z, 1, colour}, at(4, 4));
        return stage.show().at(1, 1);
    };
    EXPECT_EQ(draw(0.5f, RED), RED_565);
    EXPECT_EQ(draw(std::nextafter(0.5f, 1.0f), GREEN), RED_565);
    EXPECT_EQ(draw(0.5f, BLUE), BLUE_565);

    stage.set(D3DRENDERSTATE_ZWRITEENABLE, false);
    EXPECT_EQ(draw(0.1f, GREEN), GREEN_565);
    stage.set(D3DRENDERSTATE_ZWRITEENABLE);
    auto keyed_out = stage.texture<uint16_t>(1, {0});
    stage.set(D3DRENDERSTATE_COLORKEYENABLE);
    draw(0.1f, RED);
    keyed_out = nullptr;
    EXPECT_EQ(draw(0.4f, WHITE), WHITE_565) << "neither of the two left its depth";

    stage.clear(D3DCLEAR_TARGET);
    EXPECT_EQ(draw(0.9f, RED), 0);
    draw(0.4f, GREEN);
    stage.clear(D3DCLEAR_ZBUFFER);
    EXPECT_EQ(stage.show().at(1, 1), GREEN_565);
    EXPECT_EQ(draw(1, RED), RED_565);
}

// Two halves that follow each other are drawn as one, if that can't be seen. Scales from a quarter to four times the
// texture's size, whole and odd ones, upright and mirrored, some a trifle too wide, some with halves of two colours.
TEST(Pixels, ARectangleIsTheSameInOnePieceAndInHalves) {
    constexpr int WIDTH = 48;
    Stage stage;
    std::mt19937 random(4);
    auto between = [&](int from, int to) { return from + int(random() % (to - from)); };
    Row pixels(WIDTH * 32);
    for (uint16_t& pixel : pixels) pixel = random() % 8 ? uint16_t(random()) : 0;
    auto texture = stage.texture(WIDTH, pixels);
    stage.set(D3DRENDERSTATE_COLORKEYENABLE);
    for (int round = 0; round < 400; round++) {
        const float width = between(1, 100) + (round % 4 == 1 ? 0.0019f : 0), height = between(1, 100);
        const float x = between(-20, 210), y = between(-20, 130);
        const float scale = round % 2 ? float(1 << between(0, 5)) / 4 : between(1, 100) / 25.0f;
        const float u = between(0, 32) / 32.0f, v = between(0, 32) / 32.0f;
        const float across = (round % 3 ? width : -width) / scale / WIDTH, down = height / scale / 32;
        const uint32_t colour = round % 5 ? WHITE : RED;
        const Vertex a = at(x, y, colour, u, v), b = at(x + width, y, colour, u + across, v),
                     c = at(x, y + height, colour, u, v + down),
                     d = at(x + width, y + height, colour, u + across, v + down);
        const std::vector<Vertex> first_half = {a, b, c};
        std::vector<Vertex> second_half = {d, c, b};
        if (round % 11 == 0)
            for (Vertex& vertex : second_half) vertex.colour = GREEN;
        std::vector<Vertex> both = first_half;
        both.insert(both.end(), second_half.begin(), second_half.end());
        const std::vector<Vertex> something_else = {at(319, 239), at(320, 239), at(319, 240)};
        stage.set(D3DRENDERSTATE_TEXTUREMAG, round % 7 ? D3DFILTER_LINEAR : D3DFILTER_NEAREST);

        stage.clear();
        stage.triangles(both);
        stage.triangles(something_else);
        const VideoPicture whole = stage.show();
        stage.clear();
        stage.triangles(first_half);
        stage.triangles(something_else);
        stage.triangles(second_half);
        ASSERT_TRUE(stage.show().pixels == whole.pixels) << "round " << round;
    }
}

// Every state at random, on more triangles than the queue holds.
VideoPicture draw_mixed_scene() {
    Stage stage(640, 480);
    std::mt19937 random(3);
    auto number = [&](float from, float to) { return from + (to - from) * float(random() % 10000) / 10000; };
    auto noise = [&]<class Pixel>(Pixel) {
        std::vector<Pixel> pixels(48 * 32);
        for (Pixel& pixel : pixels) pixel = random() % 4 ? Pixel(random()) : 0;
        return pixels;
    };
    Ref<IDirectDrawSurface> textures[] = {stage.texture(32, noise(uint8_t())), stage.texture(48, noise(uint16_t())),
                                          stage.texture(16, noise(uint32_t())), nullptr};
    std::vector<PaletteEntry> entries(256);
    for (PaletteEntry& entry : entries) entry = {uint8_t(random()), uint8_t(random()), uint8_t(random())};
    stage.palette(*textures[0], entries);

    const D3DBlend factors[] = {D3DBLEND_ZERO, D3DBLEND_ONE, D3DBLEND_INVSRCCOLOR, D3DBLEND_SRCALPHA,
                                D3DBLEND_INVSRCALPHA};
    for (int batch = 0; batch < 200; batch++) {
        stage.blend(factors[batch % 5], factors[random() % 5]);
        for (D3DRenderState state :
             {D3DRENDERSTATE_BLENDENABLE, D3DRENDERSTATE_COLORKEYENABLE, D3DRENDERSTATE_DITHERENABLE,
              D3DRENDERSTATE_SPECULARENABLE, D3DRENDERSTATE_TEXTUREPERSPECTIVE, D3DRENDERSTATE_ZENABLE}) {
            stage.set(state, random() % 2);
        }
        stage.set(D3DRENDERSTATE_TEXTUREMAG, random() % 2 ? D3DFILTER_LINEAR : D3DFILTER_NEAREST);
        stage.set(D3DRENDERSTATE_TEXTUREADDRESS, random() % 2 ? D3DTADDRESS_WRAP : D3DTADDRESS_CLAMP);
        IDirectDrawSurface* texture = textures[random() % 4];
        stage.set(D3DRENDERSTATE_TEXTUREHANDLE, texture ? texture->GetHandle() : 0);
        std::vector<Vertex> vertices;
        for (int triangle = 0; triangle < 100; triangle++) {
            float x = number(0, 640), y = number(0, 480), size = triangle == 0 ? 200 : 10;
            for (int corner = 0; corner < 3; corner++) {
                vertices.push_back({x + number(-size, size), y + number(-size, size), number(0, 1), number(0.1f, 1),
                                    uint32_t(random()), uint32_t(random()) & 0x3F3F3F, number(-1, 2), number(-1, 2)});
            }
        }
        stage.triangles(vertices);
    }
    return stage.show();
}

TEST(Pixels, ThePictureIsTheSameForAnyThreadCountAndVectorWidth) {
    video_set_thread_count(1);
    VideoPicture alone = draw_mixed_scene();
    save_picture("video_mixed", alone.width, alone.height, alone.pixels);
    EXPECT_LT(std::ranges::count(alone.pixels, 0), 640 * 480 / 4);

    video_set_thread_count(4);
    EXPECT_TRUE(draw_mixed_scene().pixels == alone.pixels);
    video_allow_wide_vectors(false);
    EXPECT_TRUE(draw_mixed_scene().pixels == alone.pixels);
}

}  // namespace
