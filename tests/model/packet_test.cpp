/*
 * Draws console-style primitive packets and checks which vertices they turn into, which render set
 * receives them and what finally shows on the screen. The fixture binds two textured batches to
 * the opaque set and fills the four vertex slots; a test then draws packets and collects the
 * vertices with take(), which also empties the batches. Settings, slots and bindings are global,
 * and some settings are used up by the next packet, so the order of calls matters. The scene test
 * goes through a real frame instead and compares pixels.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "graphics/draw.h"
#include "graphics/state.h"
#include "model/projection.h"
#include "model/render_flags.h"
#include "model/render_sets.h"
#include "sample/formats/tex.h"
#include "tests/support/screen.h"

namespace {

// Packets are read by byte offset, so a member that grew or was padded would shift everything
// after it.
static_assert(sizeof(POLY_F3) == 20 && sizeof(POLY_FT3) == 32 && sizeof(POLY_F4) == 24 && sizeof(POLY_FT4) == 40);
static_assert(sizeof(POLY_G3) == 28 && sizeof(POLY_GT3) == 40 && sizeof(POLY_G4) == 36 && sizeof(POLY_GT4) == 52);
static_assert(sizeof(LINE_G3) == 28 && sizeof(TILE) == 16 && sizeof(SPRT) == 20 && sizeof(SPRT_8) == 16);

constexpr uint16_t RED = 0xF800, GREEN = 0x07E0, BLUE = 0x001F;
constexpr int FIRST_PALETTE_ROW = 480;

struct Packets : testing::Test {
    // The screen comes before the batches, because building them writes a file to its folder and
    // uses its context.
    TestScreen screen{{.mode = GRAPHICS_MODE_LOW}};
    std::unique_ptr<SfxBatch> triangles = textured(BatchKind::GouraudTexturedTriangle2d);
    std::unique_ptr<SfxBatch> quads = textured(BatchKind::GouraudTexturedQuad2d);

    Packets() {
        gpu_create_render_sets(nullptr, *screen.ctx.gfx->sfx_pool);
        // Some kinds share a batch: nothing binds PolyFT4 itself, yet flat textured quads are
        // drawn into the opaque set through these bindings.
        for (GpuKind kind : {GpuKind::PolyFT3, GpuKind::PolyGT3})
            gpu_bind_texture(kind, GPU_SET_OPAQUE, triangles.get());
        for (GpuKind kind : {GpuKind::Sprite8, GpuKind::PolyGT4}) gpu_bind_texture(kind, GPU_SET_OPAQUE, quads.get());
        // With w at 2, slot 1 projects to x 20/2 = 10, y 8/2 = 4 and depth 1/2, and its stored w
        // is 1/2.
        for (int slot = 0; slot < 4; slot++) psx_set_vertex_slot(slot, {20.0f * slot, 8, 1, 2});
        gpu_set_vertex_alphas(255, 255, 255, 255);
        gfx_frame_pools_reset(screen.ctx);
    }
    // The sets point at the batches, so they are freed here, before the members are destroyed.
    ~Packets() override { gpu_free_render_sets(); }

    // 32 x 32 texels: white with a red top left quarter, and all blue in the second palette row.
    std::unique_ptr<SfxBatch> textured(BatchKind kind) {
        sample::Picture picture(32, 32, sample::WHITE);
        fill_rect(picture, {0, 0, 16, 16}, sample::rgb(0xFF0000));
        write_file(screen.folder / "cell.TEX",
                   encode_tex(quantise(picture), {.more_rows = {sample::ColourRow(256, sample::rgb(0x0000FF))},
                                                  .colour_key = false,
                                                  .palette_origin = {0, FIRST_PALETTE_ROW}}));
        RsdLoadOptions options = rsd_options_init_sprite(BlendMode::None);
        options.batch_flags |= BATCH_FORWARD_WINDING;
        // The texture is asked for as .tim, though only cell.TEX exists, and the loader finds it
        // by that name.
        return d3d_sfx_batch_create(kind, options, screen.folder / "cell.tim", screen.ctx);
    }

    struct Drawn {
        // Stays -1 when nothing was drawn.
        int set = -1;
        std::vector<Vertex> vertices;
    };

    // What the sets have been given since the last call.
    static Drawn take() {
        Drawn drawn;
        for (int index = 0; index < GPU_SET_COUNT; index++) {
            if (!gpu_render_set(index)) continue;
            for (SfxBatch* batch : gpu_render_set(index)->batches) {
                if (!batch || !batch->chunks || batch->frame_stamp == 0) continue;
                // The vertices are copied before the batch is cleared. If several batches were
                // filled, the last one found wins, so tests draw one packet between calls.
                drawn = {index, {batch->chunks->vertices.begin(), batch->chunks->vertices.end()}};
                d3d_sfx_batch_clear(batch);
            }
        }
        return drawn;
    }
};

// Every byte of the packet holds its own offset, so each number drawn tells where it was read.
TEST_F(Packets, EveryKindIsReadAtItsOffsets) {
    struct Case {
        int code, vertices;
        int point, colour, texel;  // the offsets that the last vertex comes from
        int across = 0, down = 0;  // and how far it lies from there
        bool from_slots = true;
    };
    // A little-endian 16-bit number read at an offset: at 12 the bytes are 12 and 13, which makes
    // 12 + 13 * 256 = 3340.
    constexpr auto word = [](int offset) { return offset + (offset + 1) * 256; };
    const Case cases[] = {
        {0x20, 3, 16, 4, 0},
        {0x25, 3, 24, 4, 28},
        {0x28, 4, 20, 4, 0},
        {0x2C, 4, 32, 4, 36},
        {0x30, 3, 24, 20, 0},
        {0x34, 3, 32, 28, 36},
        {0x38, 4, 32, 28, 0},
        {0x3C, 4, 44, 40, 48},
        {0x40, 2, 12, 4, 0},
        {0x50, 2, 16, 12, 0},
        {0x58, 4, 24, 20, 0},
        {0x68, 3, 8, 4, 0, 0, 1},
        {0x60, 4, 8, 4, 0, word(12), word(14), false},
        {0x64, 4, 8, 4, 12, word(16), word(18), false},
        {0x70, 4, 8, 4, 0, 8, 8, false},
        {0x74, 4, 8, 4, 12, 8, 8, false},
        {0x78, 4, 8, 4, 0, 16, 16, false},
        {0x7C, 4, 8, 4, 12, 16, 16, false},
    };
    uint8_t* packet = gpu_packet_buffer();
    std::iota(packet, packet + 64, 0);
    for (int code = 0; code < 256; code += 4) {
        SCOPED_TRACE(code);
        // The two lowest bits of a code don't select the kind, so 0x25 stands for the whole group
        // from 0x24 to 0x27.
        const Case* known = std::ranges::find(cases, code / 4, [](const Case& one) { return one.code / 4; });
        // Byte 7 is the code itself, so it alone doesn't hold its offset.
        packet[7] = uint8_t(known == std::end(cases) ? code : known->code);
        // The depth switches one packet to flat screen coordinates. The second draw comes without
        // it and takes its corners from the vertex slots.
        gpu_set_screen_depth(0.25f, 3);
        gpu_draw_primitive(packet);
        const std::vector<Vertex> flat = take().vertices;
        gpu_draw_primitive(packet);
        const std::vector<Vertex> spatial = take().vertices;
        if (known == std::end(cases)) {
            // An unknown code draws nothing but still uses up the screen mode, so it can't leak
            // into the next packet.
            EXPECT_TRUE(flat.empty() && spatial.empty() && !gpu_draw_settings.screen_mode);
            continue;
        }

        const Case& one = *known;
        ASSERT_EQ(std::ssize(flat), one.vertices);
        const Vertex& last = flat.back();
        EXPECT_EQ(std::tuple(last.x, last.y, last.z, last.w),
                  std::tuple(word(one.point) + one.across, word(one.point + 2) + one.down, 0.25f, 3));
        // Textured packets count 128 as full brightness, so their colours are doubled.
        const int scale = one.texel ? 2 : 1;
        EXPECT_EQ(last.colour, colour_rgb(one.colour * scale, (one.colour + 1) * scale, (one.colour + 2) * scale));
        if (one.texel) {
            EXPECT_EQ(std::tuple(last.u * 32, last.v * 32),
                      std::tuple(one.texel + one.across, one.texel + 1 + one.down));
        }
        // Rectangles and sprites have no form that uses the slots, so without a screen depth they
        // draw nothing.
        ASSERT_EQ(std::ssize(spatial), one.from_slots ? one.vertices : 0);
        if (one.from_slots) {
            // The dot is built round slot 0, so its second vertex lies one pixel to the right of x
            // 0.
            EXPECT_EQ(std::tuple(spatial[1].x, spatial[1].y, spatial[1].z, spatial[1].w),
                      std::tuple(one.code == 0x68 ? 1 : 10, 4, 0.5f, 0.5f));
        }
    }
}

TEST_F(Packets, SettingsChooseSetAndAlphaForOnePacket) {
    struct Case {
        void (*prepare)();
        bool semi_transparent;
        int set, alpha;
    };
    // The cases build on each other. The overlay choice, the semi-transparency mode and the
    // alternate set last for one packet, while the alpha of 99 and the enabled switch stay until
    // changed. So after the hidden packet the mode is additive again, where 99 isn't used, and the
    // 99 first shows two cases on.
    const Case cases[] = {
        {[] { gpu_use_overlay_set(true); }, false, GPU_SET_OVERLAY, 255},
        {[] {}, false, GPU_SET_OPAQUE, 255},
        {[] { gpu_set_semi_trans_mode(GPU_MODE_ADD_QUARTER); }, true, GPU_SET_ADD, 64},
        {[] { gpu_set_semi_trans_mode(GPU_MODE_HIDDEN); }, true, -1, 0},
        {[] { gpu_set_translucency_alpha(99); }, true, GPU_SET_ADD, 255},
        {[] { gpu_set_semi_trans_mode(0), gpu_use_alt_translucent_set(true); }, true, GPU_SET_ALTERNATE, 99},
        {[] { gpu_set_semi_trans_mode(0); }, true, GPU_SET_ALPHA, 99},
        {[] { gpu_set_enabled(false); }, false, -1, 0},
        {[] { gpu_set_enabled(true), psx_set_vertex_slot(3, {}); }, false, GPU_SET_OPAQUE, 255},
        {[] {
             // A w of 0 marks a corner that can't be projected. In slot 3 it doesn't matter to a
             // triangle, but in slot 2 it drops the packet.
             psx_set_vertex_slot(2, {1, 1, 1, 0});
         },
         false, -1, 0},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(&one - cases);
        POLY_G3 triangle;
        gpu_packet_set_semi_transparent(one.semi_transparent, triangle);
        one.prepare();
        gpu_draw_primitive(triangle);
        const Drawn drawn = take();
        ASSERT_EQ(drawn.set, one.set);
        for (const Vertex& vertex : drawn.vertices) EXPECT_EQ(colour_alpha(vertex.colour), one.alpha);
    }
}

TEST_F(Packets, OnlyShadedQuadsTakeFourAlphasAndFourDepths) {
    gpu_set_vertex_alphas(128, 64, 32, 16);
    gpu_set_screen_depth4(0.1f, 1, 0.2f, 2, 0.3f, 3, 0.4f, 4);
    const auto last_of = [](auto packet) {
        // Screen mode lasts for one packet, so it is set again before each.
        gpu_set_screen_mode(true);
        gpu_draw_primitive(packet);
        const Vertex last = take().vertices.at(3);
        return std::tuple(int{colour_alpha(last.colour)}, last.z);
    };
    // The flat quad takes the first depth for every corner and full alpha, and leaves the four
    // depths waiting. The first shaded quad uses them up, so the second is back at 0.1, but the
    // four alphas stay.
    EXPECT_EQ(last_of(POLY_F4{}), std::tuple(255, 0.1f));
    EXPECT_EQ(last_of(POLY_G4{}), std::tuple(16, 0.4f));
    EXPECT_EQ(last_of(POLY_G4{}), std::tuple(16, 0.1f));
}

TEST_F(Packets, BindingsFollowTheAlternateSetAndCanBeTakenBack) {
    gpu_use_alt_translucent_set(true);
    // With the alternate set on, number 2 means that set, while GPU_SET_ADD is still the ordinary
    // one.
    gpu_bind_texture(GpuKind::PolyFT4, 2, quads.get());
    gpu_bind_texture(GpuKind::PolyF4, GPU_SET_ADD, quads.get());
    // Binding null changes nothing; the quads are still there below.
    gpu_bind_texture(GpuKind::PolyFT4, 2, nullptr);
    gpu_use_alt_translucent_set(false);
    gpu_bind_texture(GpuKind::PolyFT4, 2, triangles.get());
    const GpuRenderSet& alternate = *gpu_render_set(GPU_SET_ALTERNATE);
    EXPECT_EQ(alternate.batches[GPU_BATCH_FT4], quads.get());
    EXPECT_NE(alternate.batches[GPU_BATCH_F4], quads.get());

    // The sets hold plain pointers, so the batch has to be unbound everywhere before it is
    // destroyed. The opaque set had it too, and the packet then finds no batch to go to.
    gpu_unbind_texture(quads.get());
    quads.reset();
    gpu_draw_primitive(POLY_FT4{});
    EXPECT_EQ(take().set, -1);
}

TEST_F(Packets, ASceneOfPacketsReachesTheScreen) {
    mat_view_set({}, screen.ctx);
    psx_set_fov_reference(240);
    psx_set_geom_screen(200);
    const auto flat = [](auto packet, float z = 0.5f) {
        gpu_set_screen_depth(z, 1);
        gpu_draw_primitive(packet);
    };
    const auto scene = [&] {
        PsxMatrix place = psx_matrix_identity();
        psx_geom_matrix() = psx_trans_matrix(psx_rotate_matrix_x(500, place), {0, 60, 400});
        psx_gte_set_transform();
        // This fills the slots with the four projected corners, which the next packet uses since
        // it is drawn without a screen depth.
        psx_rot_average4_slots({-150, -90, 0}, {150, -90, 0}, {-150, 90, 0}, {150, 90, 0});
        gpu_draw_primitive(POLY_G4{.corners = {{{{255, 0, 0}}, {{255, 255, 0}}, {{0, 0, 255}}, {{0, 255, 0}}}}});

        flat(TILE{.colour = {255, 0, 0}, .corners = {{{{10, 10}}}}, .width = 60, .height = 40});
        // Added to the red tile beneath it, this gives red plus green at (25, 25).
        flat(TILE_16{.colour = {0, 255, 0, GPU_SEMI_TRANSPARENT}, .corners = {{{{20, 20}}}}}, 0.4f);
        flat(POLY_F3{.colour = {0, 255, 0}, .corners = {{{{90, 10}}, {{90, 50}}, {{130, 10}}}}});  // wound backwards
        flat(LINE_F2{.colour = {0, 0, 255}, .corners = {{{{10, 60}}, {{300, 60}}}}});
        flat(SPRT{.corners = {{{{150, 10}}}}, .width = 32, .height = 32});
        // The palette's row sits above the lowest six bits, so this picks the second row, the blue
        // one.
        flat(SPRT_16{.corners = {{{{200, 10}, 0, 0, (FIRST_PALETTE_ROW + 1) << 6}}}});
        POLY_FT4 tinted = {.colour = {0, 128, 0}};
        gpu_packet_set_area(240, 10, 280, 50, tinted);
        // Starting at texel 17 stays clear of the red quarter, so the white texels show the tint
        // alone.
        gpu_packet_set_texels(17, 17, 31, 31, tinted);
        flat(tinted);
        gpu_use_overlay_set(true);
        flat(TILE{.colour = {0, 0, 255}, .corners = {{{{60, 30}}}}, .width = 20, .height = 10}, 0.1f);

        // The overlay goes first and the opaque set covers it whatever the depths: at (65, 35) the
        // red tile hides the blue one although 0.1 is nearer than 0.5, and past its edge, at (75,
        // 35), the blue shows.
        gpu_flush_render_sets(GpuFlushPhase::Overlay);
        gpu_flush_render_sets(GpuFlushPhase::Opaque);
        d3d_sfx_batch_draw(quads.get(), screen.ctx);
    };
    // Translucent packets are drawn last, in the 2D pass, since they blend with what is already
    // there.
    screen.frame(scene, [] { gpu_flush_render_sets(GpuFlushPhase::Translucent); });

    const VideoPicture shown = screen.save("packets");
    const std::tuple<int, int, uint16_t> spots[] = {
        {12, 12, RED},     {25, 25, RED | GREEN}, {95, 15, GREEN},  {100, 60, BLUE}, {155, 15, RED},
        {175, 35, 0xFFFF}, {205, 15, BLUE},       {260, 30, GREEN}, {65, 35, RED},   {75, 35, BLUE},
    };
    for (auto [x, y, colour] : spots) EXPECT_EQ(shown.at(x, y), colour) << x << ", " << y;
    // The tilted quad has blended colours, so it is enough that something was drawn here.
    EXPECT_NE(shown.at(160, 150), 0);
}

TEST_F(Packets, RenderFlagsReachTheDrawable) {
    gfx_batch_set_flags(RENDER_BLIT | RENDER_QUARTER_BLEND, quads.get());
    // The argument is the mask of flags to keep, so ~RENDER_BLIT removes just that one.
    gfx_batch_clear_flags(~RENDER_BLIT, quads.get());
    EXPECT_EQ(quads->drawable->render_flags, RENDER_QUARTER_BLEND);
}

}  // namespace
