/*
 * Starts and stops the whole graphics system under various settings, and checks what it logs,
 * shows and leaves behind. Settings go in through the adjust function of a TestScreen, which is
 * applied before the start; the test then looks at started, at the log and at the picture. Where
 * shutdown messages matter, the LogCapture is declared before the screen, so that it outlives it.
 * The last test does the same with a driver loaded from a shared library.
 */
#include "graphics/startup.h"

#include <gtest/gtest.h>

#include "graphics/blend.h"
#include "graphics/d3d/caps_report.h"
#include "graphics/d3d/device.h"
#include "graphics/draw.h"
#include "graphics/driver_library.h"
#include "sample/formats/tex.h"
#include "tests/support/log.h"
#include "tests/support/screen.h"

namespace {

// Each search begins where the last part was found, not behind it, so parts may overlap, and a
// part given twice in a row would match one place twice. A failed ASSERT leaves only this
// function; the calling test goes on.
void expect_in_order(const std::string& text, std::initializer_list<const char*> parts) {
    size_t at = 0;
    for (const char* part : parts) {
        at = text.find(part, at);
        ASSERT_NE(at, std::string::npos) << part << " in\n" << text;
    }
}

TEST(GraphicsStart, LogsItsStepsAndLeavesNothingBehind) {
    LogCapture log;
    // Declared outside the block, so that the batch outlives the engine that made it. Its release
    // after the shutdown must do no harm.
    std::unique_ptr<SfxBatch> held_too_long;
    {
        TestScreen screen;
        ASSERT_TRUE(screen.started);
        EXPECT_EQ(screen.ctx.gfx->render_caps, RENDER_CAPS_GOURAUD_ALPHA);
        // Red 0xFF becomes 31 and green 0x80 becomes 32 of 63: 0xF800 + 0x0400.
        EXPECT_EQ(d3d_pixel_from_rgb_table(0xFF8000, screen.ctx), 0xFC00u);
        write_file(screen.folder / "a.tex", sample::encode_tex(sample::Picture(8, 8)));
        RsdLoadOptions options = rsd_options_init_sprite(BlendMode::Add);
        options.folder = screen.folder.path();
        // Asks for a.tim although only a.tex was written; the texture must be found all the same.
        held_too_long = d3d_sfx_batch_create(BatchKind::TexturedQuad2d, options, "a.tim", screen.ctx);
        ASSERT_TRUE(held_too_long);
    }
    held_too_long.reset();
    expect_in_order(log.text(), {"INITIALIZE DD/D3D START \n", "DIRECT DRAW 2 \n", "DD MODE: W 640 H 480 ",
                                 "DISPLAY MODE MATCH \n", "EXCLUSIVE MODE \n", "32-BIT Z BUFFER CREATED IN HW \n",
                                 "HAL \nHEL \nTEXTURE FORMATS: \n  PALETTE 1 BITS 8 RGBA 0:0:0:0 \n",
                                 "  PALETTE 0 BITS 16 RGBA 5:6:5:0 \n", "INITIALIZE D3D 2 \n",
                                 "VIEWPORT 2 INITIALIZE \n", "LOCK UNLOCK TEST \n", "MATRIX INITIALIZE \n",
                                 "INITIALIZE DD/D3D END \n", "UNINITIALIZE DD \nEND UNINITIALIZE DD \n"});
    EXPECT_FALSE(log.has("ERROR") || log.has("NOT FOUND")) << log.text();
    EXPECT_TRUE(video_front_buffer().pixels.empty());
}

TEST(GraphicsStart, ShowsAClearedColourInEverySetUp) {
    const std::function<void(EngineContext&)> set_ups[] = {
        [](EngineContext&) {},
        [](EngineContext& ctx) { ctx.fullscreen = false; },
        [](EngineContext& ctx) { ctx.use_draw_primitive = false; },
        [](EngineContext& ctx) { ctx.buffer_count = 7; },
        [](EngineContext& ctx) { ctx.use_primary_display = false; },
        [](EngineContext& ctx) { ctx.system_memory_surfaces = true; },
    };
    for (const auto& set_up : set_ups) {
        SCOPED_TRACE(&set_up - set_ups);
        LogCapture log;
        {
            TestScreen screen({.adjust = set_up});
            ASSERT_TRUE(screen.started);
            gfx_set_viewport(10, 20, 300, 200, screen.ctx);  // a clear ignores it
            gfx_set_background_color({.green = 1, .red = 1, .alpha = 1}, screen.ctx);
            screen.frame({}, {});
            // All 640 x 480 pixels, not just the 300 x 200 of the viewport.
            EXPECT_EQ(screen.picture().pixels, std::vector<uint16_t>(640 * 480, 0xFFE0));
        }
        // Checked after the block, so that messages from the shutdown count too.
        EXPECT_FALSE(log.has("ERROR")) << log.text();
    }
}

// Each function spoils one thing before the start. In the first only the width changes, so the
// sentence names 800 with the usual height of 480. The null present hook shows that a failed start
// leaves no driver operations installed.
TEST(GraphicsStart, AFailureEndsWithItsSentence) {
    const struct {
        std::function<void(EngineContext&)> spoil;
        const char* sentence;
    } cases[] = {
        {[](EngineContext& ctx) { ctx.display_width = 800; }, "the display has no mode of 800 x 480 in 16 bits."},
        {[](EngineContext& ctx) { ctx.use_emulated_device = true; }, "there is no suitable 3-D device."},
        {[](EngineContext& ctx) { ctx.driver_type = DriverType(4); }, "there is no such driver."},
        {[](EngineContext& ctx) { ctx.driver_type = DriverType::Library; }, "the outside driver offers no operations."},
        {[](EngineContext& ctx) { ctx.fullscreen = false, ctx.client_width = 0; }, "the back buffer can't be locked."},
    };
    for (const auto& [spoil, sentence] : cases) {
        LogCapture log;
        TestScreen screen({.adjust = spoil});
        EXPECT_FALSE(screen.started);
        EXPECT_EQ(screen.ctx.graphics_hooks.present, nullptr);
        EXPECT_TRUE(log.has(sentence)) << log.text();
    }
}

TEST(GraphicsStart, VerboseCapsListWhatIsThereAndWhatIsNot) {
    LogCapture log;
    TestScreen screen({.adjust = [](EngineContext& ctx) { ctx.verbose_caps = true; }});
    expect_in_order(log.text(), {"HAL \nDRIVER CAPS\n", "  X  DDCAPS_NOHARDWARE \n", "DD FRONT SURFACE \n  3DDEVICE \n",
                                 "DD BACK SURFACE \n", "D3D DEVICE \n  RGB COLOR MODEL \n", "TRIANGLE:\n MISC:\n",
                                 " SOURCE BLEND:\n  D3DPBLENDCAPS_ZERO \n", "  BITS R: 16 Z: 32 \n"});
    // The long listing must not leave the log switched on.
    EXPECT_FALSE(eng_log_enabled(screen.ctx));

    // Without a wish the deepest buffer on offer is taken. A wish for 24 bits is met if it can be,
    // and otherwise gives way to what there is, here 8.
    EXPECT_EQ(d3d_depth_choose(DDBD_24 | DDBD_32), 32);
    EXPECT_EQ(d3d_depth_choose(DDBD_24 | DDBD_32, 24), 24);
    EXPECT_EQ(d3d_depth_choose(DDBD_8, 24), 8);
}

TEST(GraphicsStart, APoorerDeviceGetsThePoorerBlendRecords) {
    TestScreen screen;
    // A reference into the live device description. The change below takes effect without a
    // restart, as the record is chosen anew at each call.
    uint32_t& sources = d3d_state(screen.ctx).hal_device_desc.triangle_caps.source_blend;
    EXPECT_EQ(gfx_get_blend_record(BlendMode::Add, screen.ctx)->alpha, 255);
    sources = D3DPBLENDCAPS_SRCALPHA;
    // With source alpha as the only factor left, Add falls back to a record with half the alpha,
    // while Subtract has none to fall back on.
    EXPECT_EQ(gfx_get_blend_record(BlendMode::Add, screen.ctx)->alpha, 128);
    EXPECT_FALSE(gfx_get_blend_record(BlendMode::Subtract, screen.ctx));
    EXPECT_FALSE(gfx_get_blend_record(BlendMode::None, screen.ctx));
}

TEST(OutsideDriver, IsLoadedAndReachesTheEngineThroughItsServices) {
    auto select = [](EngineContext& ctx) {
        // A library that can't be loaded is reported by the result, and must not prevent the next
        // choice from succeeding.
        EXPECT_FALSE(gfx_driver_select(DriverType::Library, "/no/such/driver.so", ctx));
        EXPECT_TRUE(gfx_driver_select(DriverType::Library, build_path("tests/bin/libtiny_driver.so"), ctx));
    };
    TestScreen screen({.adjust = select});
    ASSERT_TRUE(screen.started);
    EXPECT_EQ(eng_surface(0), nullptr);

    write_file(screen.folder / "a.tex", sample::encode_tex(sample::Picture(8, 8, sample::rgb(0x00FF00))));
    auto texture = d3d_texture_make({}, d3d_texset_load({}, screen.folder / "a.tex"), screen.ctx);
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->palette->screen_pixels[1], 0x07E0u);

    // Shut down by hand, because the title is read while the screen still exists and its last word
    // comes only with the shutdown.
    eng_graphics_uninit(screen.ctx);
    // The loaded driver leaves its trace in the window title, one word for each call, so this
    // checks their order as well as their number.
    EXPECT_EQ(screen.ctx.window_title, "init flip flip shutdown");
}

}  // namespace
