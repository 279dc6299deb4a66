// What tests and benchmarks need of the video layer beside the calls that the game makes.
#pragma once

#include <cstdint>
#include <vector>

struct VideoPicture {
    int width = 0;
    int height = 0;
    std::vector<uint16_t> pixels;  // 5-6-5, row after row without gaps

    uint16_t at(int x, int y) const { return pixels[y * width + x]; }
};

// A copy of the newest primary surface, which is what the window shows; empty when there is none.
VideoPicture video_front_buffer();

// How many threads draw, the caller's included; 0, as at first, is as many as there is work for, up to 8.
void video_set_thread_count(int count);

// Off: draw with the instructions that every processor has, even where there are wider ones. On at first.
void video_allow_wide_vectors(bool allow);

// Every surface that is not in system memory answers DDERR_SURFACELOST until it is restored.
void video_lose_surfaces();
