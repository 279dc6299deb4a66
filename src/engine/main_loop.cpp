#include "engine/main_loop.h"

#include <cstdlib>

#include "engine/log.h"
#include "engine/random.h"
#include "engine/window_proc.h"

namespace {

void call(ContextCallback callback, EngineContext& ctx) {
    if (callback) callback(ctx);
}

bool can_draw(EngineContext& ctx) { return !ctx.minimised && eng_surfaces_check(ctx); }

void offer_quit_dialog(EngineContext& ctx) {
    if (can_draw(ctx)) {
        call(ctx.on_quit_dialog, ctx);
        ctx.quit_requested = false;
    }
    if (ctx.minimised && !ctx.quit) window_wait_message();
}

void run_frame(EngineContext& ctx) {
    Ticks start = clock_ticks();
    ctx.loop_count += 1;
    eng_switch_module(ctx);
    if (can_draw(ctx) && ctx.module.frame) {
        ctx.module.frame(ctx);
        ctx.frames_counted += 1;
    }
    if (!ctx.minimised && ctx.present_enabled) call(ctx.graphics_hooks.present, ctx);
    if (ctx.minimised && !ctx.quit) window_wait_message();
    if (ctx.graphics_hooks.note_frame_time) ctx.graphics_hooks.note_frame_time(clock_ticks() - start, ctx);
}

void run_loop(EngineContext& ctx) {
    while (!ctx.quit) {
        if (eng_pump_message()) continue;
        if (ctx.quit_requested)
            offer_quit_dialog(ctx);
        else
            run_frame(ctx);
    }
}

// Answers the exit code. A start that fails half-way is taken down by the same steps as a whole run.
int run(EngineContext& ctx) {
    eng_srand(ctx.random_seed ? ctx.random_seed : static_cast<uint32_t>(clock_calendar()));
    bool started = eng_window_create(ctx);
    if (started) {
        run_loop(ctx);
        call(ctx.module.end, ctx);
    }
    call(ctx.graphics_hooks.release_texture_cache, ctx);
    call(ctx.on_exit, ctx);
    window_close();
    return started ? ctx.exit_code : EXIT_FAILURE;
}

}  // namespace

int eng_win_main(bool (*setup)()) {
    int status = EXIT_FAILURE;
    if (setup()) {
        EngineContext* ctx = eng_context_get() ? eng_context_get() : eng_context_create();
        if (ctx) status = run(*ctx);
    }
    eng_context_destroy();
    return status == 0 && eng_failure_reported() ? EXIT_FAILURE : status;
}

bool eng_request_module(const ModuleCallbacks& module, EngineContext& ctx) {
    if (ctx.module_switch_pending) return false;
    ctx.pending_module = module;
    ctx.module_switch_pending = true;
    return true;
}

void eng_switch_module(EngineContext& ctx) {
    if (!ctx.module_switch_pending) return;
    call(ctx.module.end, ctx);
    ctx.module = ctx.pending_module;
    call(ctx.graphics_hooks.trim_frame_pools, ctx);
    call(ctx.module.begin, ctx);
    ctx.module_switch_pending = false;
}

bool eng_pump_message() {
    std::optional<WindowMessage> message = window_next_message();
    if (message) window_send(*message);
    return message.has_value();
}

bool eng_surfaces_check(EngineContext& ctx) {
    auto check = ctx.graphics_hooks.surfaces_check;
    return ctx.driver_type != DriverType::Direct3D || !check || check(ctx);
}

void eng_frame_rate_sample(EngineContext& ctx) {
    Ticks now = clock_ticks();
    if (now - ctx.rate_sample_start < TICKS_PER_SECOND) return;
    ctx.frames_per_second = ctx.frames_counted;
    ctx.frames_counted = 0;
    ctx.rate_sample_start = now;
}
