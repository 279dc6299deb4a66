// Collects the engine's log lines for as long as it lives. One at a time; the test program must link the engine.
#pragma once

#include <mutex>
#include <string>
#include <utility>

#include "engine/log.h"

class LogCapture {
public:
    LogCapture() {
        eng_log_listen([this](std::string_view line) {
            std::lock_guard lock(mutex_);
            text_ += line;
        });
    }
    LogCapture(const LogCapture&) = delete;
    ~LogCapture() { eng_log_listen(nullptr); }

    std::string text() const {
        std::lock_guard lock(mutex_);
        return text_;
    }
    bool has(std::string_view part) const { return text().find(part) != std::string::npos; }

    // What was logged since the last time.
    std::string take() {
        std::lock_guard lock(mutex_);
        return std::exchange(text_, {});
    }

private:
    mutable std::mutex mutex_;
    std::string text_;
};
