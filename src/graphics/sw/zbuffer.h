// The depth buffer. It is really cleared only now and then: each frame in between draws into the next lower slice of
// the 32-bit range, so that whatever earlier frames left lies behind it.
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

// Right and bottom are exclusive.
struct PixelRect {
    int left = 0, top = 0, right = 0, bottom = 0;

    int width() const { return right - left; }
    int height() const { return bottom - top; }
    bool operator==(const PixelRect&) const = default;
};

constexpr uint32_t Z_RESOLUTION = 1 << 24;  // the size of a slice: depths 0 to 1 are scaled to it
constexpr uint32_t Z_CLEAR_VALUE = 0xFFFFFFFF;
constexpr int Z_CLEAR_INTERVAL = Z_CLEAR_VALUE / Z_RESOLUTION + 1;

// For scaled depths that no clip code has checked. One outside its slice would hide what later frames draw there.
inline float zbuf_within_slice(float depth) { return std::clamp(depth, 0.0f, float(Z_RESOLUTION - 1)); }

struct ZBuffer {
    int width = 0;
    std::vector<uint32_t> values;
    int skip_counter = 0;  // clears left before the next real one, and the number of the slice in use
    PixelRect last_clear;
};

ZBuffer zbuf_create(int width, int height);
void zbuf_fill(ZBuffer& buffer);
void zbuf_clear_rect(const PixelRect& rect, ZBuffer& buffer);  // `rect` lies inside the buffer
uint32_t zbuf_slice_start(const ZBuffer& buffer);
