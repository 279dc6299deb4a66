// The mini-games' raw memory and their text buffer. Their objects count on starting zero-filled: give every member of
// such a record the initial value 0, and own it by value or unique_ptr rather than through mg_alloc.
#pragma once

#include <cstddef>
#include <string_view>

void* mg_alloc(size_t size);  // zeroed; null on failure
void mg_free(void* block);

// Text for an area of the screen: it holds width x height characters, and drops what comes after them.
void mg_print_open(int x, int y, int width, int height, int background, int limit);
void mg_print(const char* format, ...) __attribute__((format(printf, 1, 2)));
std::string_view mg_print_text();
void mg_print_reset();
void mg_print_close();
