#include "engine/memory.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <mutex>
#include <vector>

#include "engine/log.h"

namespace {

constexpr size_t GUARD_SIZE = 16;
constexpr uint8_t FIRST_GUARD_BYTE = 77;

struct MemBlockTrack {
    uint8_t* block;  // the caller's part, between the guards
    size_t count;
    size_t size;
    MemCaller caller;
};

std::mutex memory_mutex;
bool tracking = false;
std::vector<MemBlockTrack> tracked;

uint8_t* allocate_tracked(size_t count, size_t size, MemCaller caller) {
    size_t bytes = count * size;
    auto* start = static_cast<uint8_t*>(std::calloc(1, bytes + 2 * GUARD_SIZE));
    if (!start) return nullptr;
    uint8_t* block = start + GUARD_SIZE;
    for (size_t i = 0; i < GUARD_SIZE; i++) start[i] = block[bytes + i] = FIRST_GUARD_BYTE + i;
    tracked.push_back({block, count, size, caller});
    return block;
}

void* allocate(size_t count, size_t size, bool zeroed, MemCaller caller) {
    std::lock_guard lock(memory_mutex);
    void* block = nullptr;
    if (size == 0 || count <= (PTRDIFF_MAX - 2 * GUARD_SIZE) / size) {
        if (tracking) {
            block = allocate_tracked(count, size, caller);
        } else {
            block = zeroed ? std::calloc(count, size) : std::malloc(count * size);
        }
    }
    if (!block) {
        eng_log("MEMORY ERROR: COULD NOT ALLOCATE MEMORY IN FILE %s LINE %d SIZE %zu * %zu \n", caller.file,
                caller.line, count, size);
    }
    return block;
}

// Reports the first guard byte that has changed.
void check_guards(const MemBlockTrack& track, MemCaller caller) {
    auto intact = [&](const char* name, const uint8_t* guard, size_t i) {
        if (guard[i] == FIRST_GUARD_BYTE + i) return true;
        eng_log("MEMORY ERROR: MEMORY %s CORRUPTED %zu %d :MEMORY POINTER %p IN FILE %s LINE %d \n", name, i, guard[i],
                static_cast<void*>(track.block), caller.file, caller.line);
        return false;
    };
    for (size_t i = 0; i < GUARD_SIZE; i++) {
        if (!intact("HEADER", track.block - GUARD_SIZE, i)) return;
        if (!intact("FOOTER", track.block + track.count * track.size, i)) return;
    }
}

void log_usage() {
    size_t bytes = 0;
    for (const MemBlockTrack& track : tracked) bytes += track.count * track.size;
    eng_log("  HEAP USAGE %zu \n", bytes);
}

}  // namespace

void* mem_alloc(size_t size, MemCaller caller) { return allocate(1, size, false, caller); }

void* mem_alloc_counted(size_t count, size_t size, MemCaller caller) { return allocate(count, size, true, caller); }

void* mem_dup(size_t size, const void* source, MemCaller caller) {
    void* block = mem_alloc(size, caller);
    if (block && size > 0) std::memcpy(block, source, size);
    return block;
}

char* mem_strdup(const char* text, MemCaller caller) {
    return static_cast<char*>(mem_dup(std::strlen(text) + 1, text, caller));
}

void mem_free(void* block, MemCaller caller) {
    if (!block) return;
    std::lock_guard lock(memory_mutex);
    // Looked for also when tracking has been switched off since: a tracked block doesn't begin where its owner thinks.
    auto track = std::ranges::find(tracked, block, &MemBlockTrack::block);
    if (track != tracked.end()) {
        check_guards(*track, caller);
        std::free(track->block - GUARD_SIZE);
        tracked.erase(track);
    } else if (tracking) {
        eng_log("MEMORY ERROR: TRIED TO FREE UNALLOCATED MEMORY POINTER %p IN FILE %s LINE %d \n", block, caller.file,
                caller.line);
    } else {
        std::free(block);
    }
}

void mem_set_tracking(bool on) {
    std::lock_guard lock(memory_mutex);
    tracking = on;
}

void mem_report() {
    std::lock_guard lock(memory_mutex);
    if (!tracking) return;
    eng_log("HEAP START \n");
    for (const MemBlockTrack& track : tracked) {
        eng_log("  MEMORY BLOCK: FILE %s LINE %d PTR 0x%zx SIZE %zu * %zu \n", track.caller.file, track.caller.line,
                reinterpret_cast<uintptr_t>(track.block), track.count, track.size);
    }
    log_usage();
    eng_log("HEAP END \n");
}

void mem_report_usage() {
    std::lock_guard lock(memory_mutex);
    if (tracking) log_usage();
}
