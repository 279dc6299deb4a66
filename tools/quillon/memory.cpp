#include "tools/quillon/memory.h"

#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <cinttypes>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <string>
#include <vector>

namespace {

// Whole pages of one protection.
struct Region {
    uintptr_t start = 0;
    uintptr_t end = 0;
    int protection = PROT_NONE;
};

// A line of the maps file begins "00400000-00452000 r-xp".
Region parse_region(const std::string& line) {
    Region region;
    char flags[4] = "---";
    std::sscanf(line.c_str(), "%" SCNxPTR "-%" SCNxPTR " %3s", &region.start, &region.end, flags);
    if (flags[0] == 'r') region.protection |= PROT_READ;
    if (flags[1] == 'w') region.protection |= PROT_WRITE;
    if (flags[2] == 'x') region.protection |= PROT_EXEC;
    return region;
}

// The pages that hold the bytes from `first` to `last`. Empty unless all of them are mapped.
std::vector<Region> regions_of(uintptr_t first, uintptr_t last) {
    if (last < first) return {};
    uintptr_t page_size = sysconf(_SC_PAGESIZE);
    uintptr_t next = first - first % page_size;
    uintptr_t end = last - last % page_size + page_size;
    std::vector<Region> regions;
    std::ifstream maps("/proc/self/maps");
    for (std::string line; std::getline(maps, line);) {
        Region mapped = parse_region(line);
        if (mapped.end <= next) continue;
        if (mapped.start > next) break;
        regions.push_back({next, std::min(mapped.end, end), mapped.protection});
        if (mapped.end >= end) return regions;
        next = mapped.end;
    }
    return {};
}

bool protect(const Region& region, int protection) {
    return mprotect(reinterpret_cast<void*>(region.start), region.end - region.start, protection) == 0;
}

void restore(const std::vector<Region>& regions) {
    for (const Region& region : regions) protect(region, region.protection);
}

bool allow(const std::vector<Region>& regions, int access) {
    for (const Region& region : regions) {
        if (protect(region, region.protection | access)) continue;
        restore(regions);
        return false;
    }
    return !regions.empty();
}

}  // namespace

bool patch_unprotect_range(uintptr_t first, uintptr_t last) {
    return allow(regions_of(first, last), PROT_READ | PROT_WRITE | PROT_EXEC);
}

bool patch_write_memory(uintptr_t address, std::span<const uint8_t> bytes) {
    std::vector<Region> regions = regions_of(address, address + bytes.size() - 1);
    if (!allow(regions, PROT_READ | PROT_WRITE)) return false;
    std::memcpy(reinterpret_cast<void*>(address), bytes.data(), bytes.size());
    restore(regions);
    return true;
}
