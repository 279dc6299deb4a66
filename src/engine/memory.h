// Raw blocks, for what can't own its memory by value, such as an outside driver library. Failures are logged with the
// caller's place. With tracking on, blocks get guard bytes and are listed, which finds overruns, double frees and
// leaks. Thread-safe.
#pragma once

#include <cstddef>
#include <source_location>

// Who asked. `file` must outlive the block.
struct MemCaller {
    const char* file;
    int line;

    MemCaller(const char* file, int line) : file(file), line(line) {}
    MemCaller(std::source_location where) : MemCaller(where.file_name(), where.line()) {}
};

void* mem_alloc(size_t size, MemCaller caller = std::source_location::current());
void* mem_alloc_counted(size_t count, size_t size, MemCaller caller = std::source_location::current());  // zeroed
void* mem_dup(size_t size, const void* source, MemCaller caller = std::source_location::current());
char* mem_strdup(const char* text, MemCaller caller = std::source_location::current());
void mem_free(void* block, MemCaller caller = std::source_location::current());

// Best set before the first block: one made without tracking is unknown to it and won't be freed while it is on.
void mem_set_tracking(bool on);

// These log only while tracking is on.
void mem_report();
void mem_report_usage();
