// The engine log (APP.LOG and the debugger output), and the sentence for failures that end the program. Thread-safe.
#pragma once

#include <cstdint>
#include <functional>
#include <source_location>
#include <string>
#include <string_view>

struct EngineContext;

[[gnu::format(printf, 1, 2)]] std::string eng_format(const char* format, ...);

// Lines bring their own "\n". They are written only as far as the context's two switches say.
void d3d_log_line(std::string_view text);
[[gnu::format(printf, 1, 2)]] void eng_log(const char* format, ...);

// Creates or empties the log file. The path is made absolute here, since loaders change folder.
bool d3d_log_open(const std::string& path);
void d3d_log_close();

bool eng_log_enabled(const EngineContext& ctx);
void eng_set_log_enabled(bool on, EngineContext& ctx);

// The listener hears every line, whatever the switches say and also without a context. Null removes it.
void eng_log_listen(std::function<void(std::string_view line)> listener);

// Logs caption and text; shows them only in a window and while the log goes to its file. Answers the button.
int eng_message_box(const std::string& text, const std::string& caption);

// For what a person must hear of because the program can't go on: the sentence goes to the log, to stderr and into a
// message box, and the run will end with a non-zero status. Ending the run is left to the caller.
void eng_report_failure(const std::string& sentence, const std::string& caption = "Velmora");
bool eng_failure_reported();

// True for result 0; any other is reported with its text and the caller's place.
bool d3d_report_error(uint32_t result, std::source_location where = std::source_location::current());
const char* d3d_error_text(uint32_t result);
