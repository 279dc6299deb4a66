// Surfaces: locks, copies, showing, loss and lifetime.
#include <gtest/gtest.h>

#include "tests/platform_video/stage.h"

namespace {

uint16_t first_pixel(IDirectDrawSurface& surface, DDRect rect) {
    DDSurfaceDesc locked;
    EXPECT_EQ(surface.Lock(&rect, locked), DD_OK);
    uint16_t pixel;
    std::memcpy(&pixel, locked.pixels, sizeof pixel);
    surface.Unlock();
    return pixel;
}

TEST(Surface, ALockSeesWhatWasDrawnAndAFlipLeavesItThere) {
    Stage stage;
    stage.background->SetMaterial({.diffuse = {0, 0, 1}});
    stage.clear();
    stage.quad(at(10, 20, RED), at(11, 21));
    EXPECT_EQ(first_pixel(*stage.back, {10, 20, 12, 22}), RED_565);
    EXPECT_EQ(video_front_buffer().at(10, 20), 0);
    EXPECT_EQ(stage.show().at(10, 20), RED_565);
    EXPECT_EQ(first_pixel(*stage.back, {11, 20, 12, 22}), BLUE_565);

    DDSurfaceDesc locked;
    for (DDRect bad : {DDRect{-1, 0, 5, 5}, {0, 0, 321, 5}, {0, 0, 5, 241}, {5, 5, 5, 9}}) {
        EXPECT_EQ(stage.back->Lock(&bad, locked), DDERR_INVALIDRECT);
    }
}

TEST(Surface, BlitsCopyStretchAndMayOverlap) {
    Stage stage;
    auto source = stage.texture<uint16_t>(3, {1, 2, 3, 4, 5, 6});
    DDRect right_part{1, 0, 3, 2}, doubled{0, 0, 4, 4}, first_rows{0, 0, 8, 3};
    EXPECT_EQ(stage.back->Blt(&doubled, *source, &right_part), DD_OK);
    EXPECT_EQ(stage.back->BltFast(4, 0, *source, nullptr), DD_OK);
    EXPECT_EQ(stage.back->BltFast(0, 1, *stage.back, &first_rows), DD_OK);
    VideoPicture picture = stage.show();
    EXPECT_EQ(row_of(picture, 2, 8), (std::vector<uint16_t>{2, 2, 3, 3, 4, 5, 6, 0}));
    EXPECT_EQ(row_of(picture, 3, 8), (std::vector<uint16_t>{5, 5, 6, 6, 0, 0, 0, 0}));

    EXPECT_EQ(stage.back->BltFast(318, 0, *source, nullptr), DDERR_INVALIDRECT);
    EXPECT_EQ(stage.back->BltFast(0, 0, *stage.texture<uint8_t>(1, {1}), nullptr), DDERR_INVALIDPIXELFORMAT);
}

TEST(Surface, LoadReplacesThePixelsAndKeepsThePalette) {
    Stage stage;
    auto source = stage.texture<uint8_t>(1, {1});
    auto texture = stage.texture<uint8_t>(1, {0});
    stage.palette(*texture, {{255, 0, 0}, {0, 255, 0}});
    stage.quad(at(0, 0), at(1, 1));
    EXPECT_EQ(texture->Load(*source), DD_OK);
    stage.quad(at(1, 0), at(2, 1));
    EXPECT_EQ(row_of(stage.show(), 0, 2), (std::vector{RED_565, GREEN_565}));
    EXPECT_EQ(texture->Load(*stage.texture<uint8_t>(2, {0, 0})), DDERR_INVALIDPARAMS);
}

TEST(Surface, AWindowShowsTheBlitWhereverItStands) {
    Stage stage;
    stage.quad(at(1, 2), at(3, 4));
    stage.ddraw->RestoreDisplayMode();
    Ref<IDirectDrawSurface> window;
    stage.ddraw->CreateSurface({.caps = DDSCAPS_PRIMARYSURFACE}, window);
    window->SetClipper(stage.ddraw->CreateClipper());
    DDRect on_the_desktop{900, -30, 900 + 320, 210};
    EXPECT_EQ(window->Blt(&on_the_desktop, *stage.back, nullptr), DD_OK);
    EXPECT_EQ(video_front_buffer().width, 320);
    EXPECT_EQ(drawn_area(video_front_buffer()), (DDRect{1, 2, 3, 4}));
}

TEST(Surface, LostSurfacesRefuseWorkUntilRestored) {
    Stage stage;
    Ref<IDirectDrawSurface> in_system_memory;
    stage.ddraw->CreateSurface({.caps = DDSCAPS_SYSTEMMEMORY, .width = 4, .height = 4}, in_system_memory);
    video_lose_surfaces();
    DDSurfaceDesc locked;
    EXPECT_EQ(stage.back->Lock(nullptr, locked), DDERR_SURFACELOST);
    EXPECT_EQ(stage.front->Flip(), DDERR_SURFACELOST);
    EXPECT_EQ(in_system_memory->IsLost(), DD_OK);
    stage.front->Restore();
    EXPECT_EQ(stage.front->Flip(), DD_OK);
}

TEST(Surface, WhatTheDisplayCannotDoIsRefused) {
    Stage stage;
    Ref<IDirectDrawSurface> made;
    for (DDSurfaceDesc desc : {DDSurfaceDesc{.width = 0, .height = 4},
                               {.width = 4, .height = 4097},
                               {.width = 4, .height = 4, .format = {DDPF_RGB, 24}},
                               {.caps = DDSCAPS_ZBUFFER, .width = 4, .height = 4, .zbuffer_depth = 16}}) {
        EXPECT_NE(stage.ddraw->CreateSurface(desc, made), DD_OK);
    }
    EXPECT_EQ(stage.ddraw->SetDisplayMode(640, 480, 32), DDERR_INVALIDMODE);
    EXPECT_EQ(stage.device->SetRenderTarget(*stage.zbuffer), DDERR_INVALIDPARAMS);
}

TEST(Surface, ObjectsMayGoInAnyOrder) {
    Stage stage;
    stage.quad(at(0, 0), at(9, 9));
    EXPECT_EQ(stage.zbuffer.Release(), 1u) << "the back buffer holds it";
    EXPECT_EQ(stage.front.Release(), 0u);
    EXPECT_TRUE(video_front_buffer().pixels.empty());
    EXPECT_EQ(stage.device.Release(), 0u);
    EXPECT_EQ(stage.viewport->Clear({0, 0, 1, 1}, D3DCLEAR_TARGET), DDERR_INVALIDPARAMS);
    EXPECT_EQ(first_pixel(*stage.back, {1, 1, 2, 2}), WHITE_565);
    EXPECT_EQ(stage.back.Release(), 0u);
}

}  // namespace
