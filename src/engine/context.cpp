#include "engine/context.h"

#include <memory>
#include <new>

#include "engine/log.h"

namespace {

constexpr const char* LOG_FILE = "APP.LOG";

std::unique_ptr<EngineContext> context;

}  // namespace

EngineContext* eng_context_create() {
    context.reset(new (std::nothrow) EngineContext);
    if (!context) return nullptr;
    context->on_exit = eng_request_quit;
    d3d_log_open(LOG_FILE);
    return context.get();
}

EngineContext* eng_context_get() { return context.get(); }

void eng_context_destroy() {
    if (!context) return;
    d3d_log_close();
    context.reset();
}

void eng_request_quit(EngineContext& ctx) { ctx.quit = true; }
