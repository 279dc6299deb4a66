#include "engine/log.h"

#include <atomic>
#include <cstdarg>
#include <cstdio>
#include <mutex>

#include "engine/context.h"
#include "platform/disk.h"
#include "platform/path.h"
#include "platform/window.h"

namespace {

std::recursive_mutex log_mutex;  // a listener may log
std::string log_path;            // empty: there is no log file
std::function<void(std::string_view)> log_listener;
std::atomic<bool> failure_reported = false;

std::string format_list(const char* format, va_list arguments) {
    va_list measured;
    va_copy(measured, arguments);
    int length = std::vsnprintf(nullptr, 0, format, measured);
    va_end(measured);
    std::string text(std::max(length, 0), '\0');
    std::vsnprintf(text.data(), text.size() + 1, format, arguments);
    return text;
}

// Answers whether the line went to the debugger output, which is stderr. The file is opened for each line, so that it
// is whole however the program ends.
bool write_line(std::string_view text) {
    std::lock_guard lock(log_mutex);
    if (log_listener) log_listener(text);
    const EngineContext* ctx = eng_context_get();
    if (!ctx) return false;
    if (ctx->log_to_file && !log_path.empty()) disk_append(log_path, text);
    bool to_debugger = ctx->log_to_debugger || (ctx->log_to_file && log_path.empty());
    if (to_debugger) std::fprintf(stderr, "%.*s", static_cast<int>(text.size()), text.data());
    return to_debugger;
}

}  // namespace

std::string eng_format(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    std::string text = format_list(format, arguments);
    va_end(arguments);
    return text;
}

void d3d_log_line(std::string_view text) { write_line(text); }

void eng_log(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    write_line(format_list(format, arguments));
    va_end(arguments);
}

bool d3d_log_open(const std::string& path) {
    std::lock_guard lock(log_mutex);
    bool made = disk_open(path, DiskMode::Create).is_open();
    log_path = made ? path_resolve(path) : "";
    return made;
}

void d3d_log_close() {
    std::lock_guard lock(log_mutex);
    log_path.clear();
}

bool eng_log_enabled(const EngineContext& ctx) {
    std::lock_guard lock(log_mutex);
    return ctx.log_to_file;
}

void eng_set_log_enabled(bool on, EngineContext& ctx) {
    std::lock_guard lock(log_mutex);
    ctx.log_to_file = ctx.log_to_debugger = on;
}

void eng_log_listen(std::function<void(std::string_view line)> listener) {
    std::lock_guard lock(log_mutex);
    log_listener = std::move(listener);
}

int eng_message_box(const std::string& text, const std::string& caption) {
    eng_log("%s\n", caption.c_str());
    eng_log("  %s\n", text.c_str());
    const EngineContext* ctx = eng_context_get();
    if (!ctx) return MESSAGE_BOX_CANCEL;
    if (ctx->fullscreen || !eng_log_enabled(*ctx)) return MESSAGE_BOX_OK;
    return window_message_box(text, caption);
}

void eng_report_failure(const std::string& sentence, const std::string& caption) {
    failure_reported = true;
    std::string line = sentence.ends_with('\n') ? sentence : sentence + '\n';
    if (!write_line(line)) std::fputs(line.c_str(), stderr);
    line.pop_back();
    window_message_box(line, caption);
}

bool eng_failure_reported() { return failure_reported; }

bool d3d_report_error(uint32_t result, std::source_location where) {
    if (result == 0) return true;
    eng_message_box(eng_format("ERROR: %X %s in FILE %s LINE %d \n", result, d3d_error_text(result), where.file_name(),
                               static_cast<int>(where.line())),
                    "DD ERROR");
    return false;
}
