// A context with running graphics, unseen and on the virtual clock, for as long as the object lives.
// One at a time; the test program must link the graphics.
//
//     TestScreen screen;
//     auto batch = d3d_sfx_batch_create(...);
//     screen.frame({}, [&] { ...fill and draw the batch... });
//     EXPECT_EQ(screen.save("name").at(10, 10), 0xF800);
#pragma once

#include <functional>
#include <string_view>

#include "engine/config.h"
#include "engine/context.h"
#include "platform/video/control.h"
#include "tests/support/files.h"

struct ScreenSetup {
    GraphicsMode mode = GRAPHICS_MODE_HIGH;
    DriverType driver = DriverType::Direct3D;
    bool texture_cache = false;
    // The choices above are written to the settings, where the modules look. By default that is a file of the screen's
    // own; off, it is the one that the test has chosen, such as that of a sample installation.
    bool own_settings = true;
    // Pictures go all the way into a window in memory. OpenGL has a window in any case, and wherever there is one
    // each present takes a sixtieth of a virtual second.
    bool present_to_window = false;
    std::function<void(EngineContext&)> adjust;  // last changes before the graphics start
};

class TestScreen {
public:
    explicit TestScreen(const ScreenSetup& setup = {});
    TestScreen(const TestScreen&) = delete;
    ~TestScreen();

    // One frame in the modules' order: resets, a clear, the 3-D pass, what it deferred, the 2-D pass, the present.
    // Either function may be empty. The 2-D pass starts with blending on, as in the game.
    void frame(const std::function<void()>& draw_3d, const std::function<void()>& draw_2d);

    // One turn of the main loop for a module's own frame function.
    void module_frame(ContextCallback frame);

    // What was presented last. `save` also writes it to pictures/<name>.png below the build folder.
    VideoPicture picture() const;
    VideoPicture save(std::string_view name) const;

    TempFolder folder;  // free for the test's files
    EngineContext& ctx;
    bool started = false;
};
