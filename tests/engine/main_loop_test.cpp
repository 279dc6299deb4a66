#include "engine/main_loop.h"

#include <gtest/gtest.h>

#include "engine/random.h"
#include "engine/window_proc.h"
#include "platform/path.h"
#include "platform/settings.h"
#include "tests/support/files.h"

namespace {

std::string calls;

template <char LETTER>
void note(EngineContext&) {
    calls += LETTER;
}

struct MainLoop : testing::Test {
    TempFolder folder;
    EngineContext* ctx;

    void SetUp() override {
        path_set_folder(folder.path().string());
        settings_use_file(folder / "settings.ini");
        settings_set_text(KEY_WINDOW, "Display", "none");
        clock_use_virtual();
        calls.clear();
        ctx = eng_context_create();
        ctx->on_init = [](EngineContext&) { return true; };
        ctx->on_exit = note<'x'>;
        ctx->graphics_hooks.present = note<'p'>;
    }
    int run() {
        return eng_win_main([] { return true; });
    }
    bool asks_to_quit(std::initializer_list<WindowMessage> messages) {
        ctx->quit_requested = false;
        for (const WindowMessage& message : messages) eng_window_proc(message);
        return ctx->quit_requested;
    }
};

TEST_F(MainLoop, ASwitchHappensAtTheTopOfTheNextFrame) {
    static constexpr ModuleCallbacks SECOND = {
        [](EngineContext& ctx) { calls += eng_request_module({}, ctx) ? '!' : 'B'; }, note<'E'>,
        [](EngineContext&) {
            calls += 'F';
            window_send({WM_CLOSE});
        }};
    ctx->module = {note<'b'>, note<'e'>, [](EngineContext& ctx) {
                       calls += 'f';
                       EXPECT_TRUE(eng_request_module(SECOND, ctx));
                       EXPECT_FALSE(eng_request_module({}, ctx));
                       ctx.present_enabled = !ctx.present_enabled;
                   }};
    ctx->present_enabled = false;
    ctx->graphics_hooks.trim_frame_pools = note<'t'>;
    ctx->graphics_hooks.release_texture_cache = note<'c'>;
    EXPECT_EQ(run(), 0);
    EXPECT_EQ(calls, "bfpetBFpEcx");
    EXPECT_EQ(eng_context_get(), nullptr);
}

TEST_F(MainLoop, WhileMinimisedModulesSwitchButFramesAndTheQuitDialogWait) {
    ctx->on_quit_dialog = note<'q'>;
    ctx->module.frame = [](EngineContext& ctx) {
        eng_request_module({note<'B'>, nullptr, eng_request_quit}, ctx);
        window_post({WM_SIZE, SIZE_MINIMIZED});
    };
    timer_start_once(100, [] {
        eng_context_get()->quit_requested = true;
        window_post({WM_PAINT});
    });
    timer_start_once(200, [] {
        calls += 'r';
        window_post({WM_SIZE, SIZE_RESTORED});
    });
    EXPECT_EQ(run(), 0);
    EXPECT_EQ(calls, "pBrqpx");
}

TEST_F(MainLoop, ALostSurfaceHoldsFramesBackButNotPresents) {
    ctx->graphics_hooks.surfaces_check = [](EngineContext& ctx) { return ctx.loop_count > 2; };
    ctx->module.frame = eng_request_quit;
    ctx->random_seed = 1;
    EXPECT_EQ(run(), 0);
    EXPECT_EQ(calls, "pppx");
    EXPECT_EQ(eng_rand(), 41);
}

TEST_F(MainLoop, AFailedStartIsTakenDownAndIsNoSuccess) {
    ctx->on_init = [](EngineContext&) { return false; };
    ctx->module = {note<'b'>, note<'e'>, note<'f'>};
    EXPECT_NE(run(), 0);
    EXPECT_EQ(calls, "x");
    EXPECT_NE(eng_win_main([] { return false; }), 0);
}

TEST_F(MainLoop, CtrlQCountsOnlyWithControlDownAsQGoesDown) {
    constexpr WindowMessage CTRL{WM_KEYDOWN, VK_CONTROL}, CTRL_UP{WM_KEYUP, VK_CONTROL};
    constexpr WindowMessage Q{WM_KEYDOWN, VK_Q}, Q_UP{WM_KEYUP, VK_Q}, FOCUS_LOST{WM_ACTIVATEAPP, 0};
    EXPECT_FALSE(asks_to_quit({CTRL, Q}));
    EXPECT_TRUE(asks_to_quit({CTRL_UP, Q, Q_UP}));
    EXPECT_FALSE(asks_to_quit({CTRL, CTRL_UP, Q, Q_UP}));
    EXPECT_FALSE(asks_to_quit({CTRL, FOCUS_LOST, Q, Q_UP}));
    ctx->on_may_quit = [](EngineContext&) { return false; };
    EXPECT_FALSE(asks_to_quit({CTRL, Q, Q_UP, CTRL_UP}));
}

TEST_F(MainLoop, TheFrameRateIsThatOfTheLastWholeSecond) {
    ctx->rate_sample_start = clock_ticks();
    for (int frame = 0; frame < 60; frame++) {
        clock_sleep_ms(40);
        ctx->frames_counted++;
        eng_frame_rate_sample(*ctx);
    }
    EXPECT_EQ(std::pair(ctx->frames_per_second, ctx->frames_counted), std::pair(25.0, 10.0));
}

}  // namespace
