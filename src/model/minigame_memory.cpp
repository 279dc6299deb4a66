#include "model/minigame_memory.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <vector>

#include "engine/memory.h"

namespace {

std::vector<char> text;  // with room for the closing 0
size_t written = 0;

}  // namespace

void* mg_alloc(size_t size) { return mem_alloc_counted(1, size); }
void mg_free(void* block) { mem_free(block); }

void mg_print_open(int /*x*/, int /*y*/, int width, int height, int /*background*/, int /*limit*/) {
    text.assign(size_t(width) * height + 1, 0);
    written = 0;
}

void mg_print(const char* format, ...) {
    if (text.empty()) return;
    va_list arguments;
    va_start(arguments, format);
    const int length = std::vsnprintf(&text[written], text.size() - written, format, arguments);
    va_end(arguments);
    written = std::min(written + std::max(length, 0), text.size() - 1);
}

std::string_view mg_print_text() { return {text.data(), written}; }
void mg_print_reset() { written = 0; }

void mg_print_close() {
    text = std::vector<char>();
    written = 0;
}
