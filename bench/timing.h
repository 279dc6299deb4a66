// What every benchmark does: run something many times, print the median and the worst run.
#pragma once

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

// Large blocks are mapped outside the heap and missing from uordblks, so hblkhd is added.
inline double megabytes_in_use() { return (mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6; }

struct Timing {
    double median_ms;
    double worst_ms;
};

// `runs` must be at least 1, as the last line reads from the sorted times. With an even number the
// median is the upper of the middle two: the 101st of 200.
template <class Work>
Timing bench_time(int runs, Work&& work) {
    using Clock = std::chrono::steady_clock;
    std::vector<double> times;
    times.reserve(runs);
    for (int run = 0; run < runs; run++) {
        auto start = Clock::now();
        work();
        times.push_back(std::chrono::duration<double, std::milli>(Clock::now() - start).count());
    }
    std::sort(times.begin(), times.end());
    return {times[times.size() / 2], times.back()};
}

inline void bench_print(const char* what, Timing timing) {
    std::printf("%-56s median %9.3f ms   worst %9.3f ms\n", what, timing.median_ms, timing.worst_ms);
}
