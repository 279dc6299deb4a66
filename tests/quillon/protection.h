// What the system says about a page of this process.
#pragma once

#include <cinttypes>
#include <cstdio>
#include <fstream>
#include <string>

// Such as "r-x"; empty where nothing is mapped.
inline std::string protection_at(const volatile void* place) {
    auto address = reinterpret_cast<uintptr_t>(place);
    std::ifstream maps("/proc/self/maps");
    for (std::string line; std::getline(maps, line);) {
        uintptr_t start = 0, end = 0;
        std::sscanf(line.c_str(), "%" SCNxPTR "-%" SCNxPTR, &start, &end);
        if (address >= start && address < end) return line.substr(line.find(' ') + 1, 3);
    }
    return "";
}
