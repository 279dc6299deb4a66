// Counts every allocation of the program. For one file of a benchmark only.
#pragma once

#include <atomic>
#include <cstdlib>

inline std::atomic<size_t> allocations = 0;

[[gnu::noinline]] void* operator new(size_t size) {
    allocations++;
    return std::malloc(size);
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }
