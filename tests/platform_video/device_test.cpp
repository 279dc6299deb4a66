// From vertices to the screen: transforms, viewports, clipping, culling, lines and execute buffers.
#include <gtest/gtest.h>

#include <algorithm>
#include <limits>

#include "tests/platform_video/stage.h"
#include "tests/support/png.h"

namespace {

Vertex in_space(float x, float y, float z, float u = 0, float v = 0) { return {x, y, z, 0, WHITE, 0, u, v}; }

std::vector<Vertex> square(float radius, float z) {
    Vertex a = in_space(-radius, radius, z), b = in_space(radius, radius, z);
    Vertex c = in_space(radius, -radius, z), d = in_space(-radius, -radius, z);
    return {a, b, c, a, c, d};
}

std::array<float, 16> scaled_and_moved(float scale, float x, float y, float z) {
    return {scale, 0, 0, 0, 0, scale, 0, 0, 0, 0, scale, 0, x, y, z, 1};
}

TEST(Device, PointsGoThroughWorldViewProjectionAndClipRectangle) {
    Stage stage;
    stage.device->SetTransform(D3DTRANSFORMSTATE_WORLD, scaled_and_moved(1, 1, 0.5f, 0));
    stage.device->SetTransform(D3DTRANSFORMSTATE_VIEW, scaled_and_moved(2, 0, 0, 8));
    stage.device->SetTransform(D3DTRANSFORMSTATE_PROJECTION, PROJECTION);
    stage.viewport->SetViewport2({.x = 20, .y = 10, .width = 200, .height = 100, .clip_y = 0.5f, .clip_height = 1});
    stage.triangles(square(1, 1), D3DVT_LVERTEX);  // x from 0 to 0.4, y from -0.1 to 0.3
    EXPECT_EQ(drawn_area(stage.show()), (DDRect{120, 30, 160, 70}));

    stage.triangles(square(1000, 1), D3DVT_LVERTEX);
    EXPECT_EQ(drawn_area(stage.show()), (DDRect{20, 10, 220, 110}));
    stage.triangles(square(1000, 1), D3DVT_LVERTEX, D3DDP_DONOTCLIP);
    EXPECT_EQ(std::ranges::count(stage.show().pixels, WHITE_565), 320 * 240);
    stage.clear();
    EXPECT_EQ(drawn_area(stage.show()), DDRect{}) << "a clear reaches outside the viewport";
}

TEST(Device, AFloorFromBehindTheEyeIsCutAndKeepsItsPerspective) {
    Stage stage;
    stage.device->SetTransform(D3DTRANSFORMSTATE_PROJECTION, PROJECTION);
    stage.set(D3DRENDERSTATE_TEXTUREPERSPECTIVE);
    auto stripes = stage.texture<uint16_t>(1, {RED_565, BLUE_565});  // each one unit of z deep
    constexpr float HEIGHT = 0.7525f;
    auto corner = [](float x, float z) { return in_space(x, -HEIGHT, z, 0, z / 2); };
    stage.triangles(
        {corner(-900, -50), corner(-900, 500), corner(900, 500), corner(-900, -50), corner(900, 500), corner(900, -50)},
        D3DVT_LVERTEX);
    VideoPicture picture = stage.show();
    save_picture("video_floor", picture.width, picture.height, picture.pixels);

    EXPECT_EQ(drawn_area(picture), (DDRect{0, 121, 320, 211}));  // the near plane is at row 210.3
    for (int y = 121; y < 211; y++) {
        int z = int(120 * HEIGHT / float(y - 120));
        EXPECT_EQ(row_of(picture, y, 320), std::vector<uint16_t>(320, z % 2 ? BLUE_565 : RED_565)) << "row " << y;
    }

    stage.clear();
    for (float z : {-5.0f, 0.9f, 101.0f}) stage.triangles(square(1, z), D3DVT_LVERTEX);
    EXPECT_EQ(drawn_area(stage.show()), DDRect{});
}

TEST(Device, BadPrimitivesAreDroppedAndTheRestIsDrawn) {
    constexpr float INFINITE = std::numeric_limits<float>::infinity(),
                    NO_NUMBER = std::numeric_limits<float>::quiet_NaN();
    Stage stage;
    auto texture = stage.texture<uint16_t>(3, {WHITE_565, WHITE_565, WHITE_565});
    const Vertex vertices[] = {at(0, 0),
                               at(10, 0),
                               at(0, 10, WHITE, 1e30f, -1e30f),
                               {99, 99, 0, -1, WHITE},
                               {99, 99, 0, 0, WHITE},
                               at(NO_NUMBER, 99),
                               at(99, INFINITE)};
    const uint16_t indices[] = {0, 1, 3, 0, 1, 4, 0, 1, 5, 0, 1, 6, 0, 1, 7, 65535, 0, 1, 0, 1, 2, 1, 2};
    EXPECT_EQ(stage.device->DrawIndexedPrimitive(D3DPT_TRIANGLELIST, D3DVT_TLVERTEX, vertices, indices, 0), DD_OK);
    stage.device->DrawIndexedPrimitive(D3DPT_LINELIST, D3DVT_TLVERTEX, vertices, {{0, 3, 0, 5, 0, 7}}, 0);
    EXPECT_EQ(drawn_area(stage.show()), (DDRect{0, 0, 10, 10}));

    stage.quad(at(-1e9f, 20), at(1e9f, 1e9f));
    EXPECT_EQ(std::ranges::count(stage.show().pixels, WHITE_565), 55 + 320 * 220) << "far is not bad";
}

TEST(Device, CullingDropsTheNamedWinding) {
    Stage stage;
    for (auto [mode, expected] : {std::pair{D3DCULL_CCW, DDRect{0, 0, 10, 10}}, {D3DCULL_CW, {20, 0, 30, 10}}}) {
        stage.clear();
        stage.set(D3DRENDERSTATE_CULLMODE, mode);
        stage.triangles({at(0, 0), at(10, 0), at(0, 10), at(20, 0), at(20, 10), at(30, 0)});
        EXPECT_EQ(drawn_area(stage.show()), expected);
    }
}

TEST(Device, LinesAreOnePixelWideAndLeaveOutTheirEnd) {
    Stage stage;
    for (auto [dx, dy] : {std::pair{20, 0}, {-20, 7}, {3, 20}, {0, -20}, {20, 20}, {-20, -20}, {-20, 20}}) {
        stage.clear();
        Vertex ends[] = {at(50, 50), at(50 + dx, 50 + dy)};
        stage.device->DrawPrimitive(D3DPT_LINELIST, D3DVT_TLVERTEX, ends, 0);
        VideoPicture picture = stage.show();
        EXPECT_EQ(std::ranges::count(picture.pixels, WHITE_565), 20) << dx << ", " << dy;
        EXPECT_EQ(picture.at(50, 50), WHITE_565);
        EXPECT_EQ(picture.at(50 + dx, 50 + dy), 0);
    }

    stage.clear();
    stage.set(D3DRENDERSTATE_FILLMODE, D3DFILL_WIREFRAME);
    stage.triangles({at(10, 10), at(30, 10), at(10, 30)});
    EXPECT_EQ(std::ranges::count(stage.show().pixels, WHITE_565), 60);

    stage.clear();
    stage.device->SetTransform(D3DTRANSFORMSTATE_PROJECTION, PROJECTION);
    Vertex through_the_eye[] = {in_space(0.5f, 0, 4), in_space(0.5f, 0, -4)};
    stage.device->DrawPrimitive(D3DPT_LINELIST, D3DVT_LVERTEX, through_the_eye, 0);
    EXPECT_EQ(drawn_area(stage.show()), (DDRect{180, 120, 240, 121}));
}

TEST(Device, VerticesWithNormalsTakeTheAmbientColour) {
    Stage stage;
    stage.device->SetLightState(D3DLIGHTSTATE_AMBIENT, 0xFFFF8040);
    stage.triangles(square(1, 0.5f), D3DVT_VERTEX);
    EXPECT_EQ(stage.show().at(9, 9), pack_565(255, 128, 64));

    stage.background->SetMaterial({.ambient = {0.5f, 1, 0}, .emissive = {0, 0, 1}});
    stage.device->SetLightState(D3DLIGHTSTATE_MATERIAL, stage.background->GetHandle());
    stage.triangles(square(1, 0.5f), D3DVT_VERTEX);
    EXPECT_EQ(stage.show().at(9, 9), pack_565(128, 128, 255));
}

TEST(Device, ExecuteBuffersCarryStatesAndFollowTheirMatrices) {
    Stage stage;
    stage.viewport->SetViewport({.width = 320, .height = 240, .scale_x = 100, .scale_y = 50});
    D3DHandle world = stage.device->CreateMatrix();
    Ref<IDirect3DExecuteBuffer> buffer = stage.device->CreateExecuteBuffer(400);
    uint32_t size = 0;
    auto put = [&](const auto&... records) {
        ((std::memcpy(&buffer->Lock()[size], &records, sizeof records), size += sizeof records), ...);
    };
    for (const Vertex& vertex : square(1, 0.5f)) put(vertex);
    const uint32_t vertex_bytes = size;
    put(D3DInstruction{D3DOP_STATERENDER, 8, 1}, D3DState{D3DRENDERSTATE_CULLMODE, D3DCULL_CCW});
    put(D3DInstruction{D3DOP_STATELIGHT, 8, 1}, D3DState{D3DLIGHTSTATE_AMBIENT, GREEN});
    put(D3DInstruction{D3DOP_STATETRANSFORM, 8, 1}, D3DState{D3DTRANSFORMSTATE_WORLD, world});
    put(D3DInstruction{D3DOP_PROCESSVERTICES, 16, 1}, D3DProcessVertices{D3DPROCESSVERTICES_TRANSFORMLIGHT, 0, 0, 6});
    put(D3DInstruction{D3DOP_TRIANGLE, 8, 0});
    put(D3DInstruction{D3DOP_TRIANGLE, 8, 2}, D3DTriangle{{0, 1, 2}}, D3DTriangle{{3, 4, 5}}, D3DInstruction{});
    auto execute = [&](uint32_t vertex_count, uint32_t length) {
        EXPECT_EQ(buffer->SetExecuteData({0, vertex_count, vertex_bytes, length}), DD_OK);
        return stage.device->Execute(*buffer, *stage.viewport, D3DEXECUTE_CLIPPED);
    };

    EXPECT_EQ(execute(6, size - vertex_bytes), DD_OK);
    EXPECT_EQ(drawn_area(stage.show()), (DDRect{60, 70, 260, 170}));
    EXPECT_EQ(stage.show().at(160, 120), GREEN_565);
    EXPECT_EQ(stage.device->GetRenderState(D3DRENDERSTATE_CULLMODE), D3DCULL_CCW);

    stage.clear();
    stage.device->SetMatrix(world, scaled_and_moved(0.5f, 0, 1, 0));
    stage.triangles(square(1, 0.5f), D3DVT_LVERTEX);
    EXPECT_EQ(drawn_area(stage.show()), (DDRect{110, 45, 210, 95}));

    EXPECT_EQ(execute(5, size - vertex_bytes), DDERR_INVALIDPARAMS);
    EXPECT_EQ(execute(6, size - vertex_bytes - 8), DDERR_INVALIDPARAMS);
    EXPECT_EQ(buffer->SetExecuteData({0, 13, 0, 0}), DDERR_INVALIDPARAMS);
    stage.device->DeleteMatrix(world);
    EXPECT_EQ(execute(6, size - vertex_bytes), DDERR_INVALIDPARAMS);
}

}  // namespace
