/*
 * Creates, fills and clears the depth buffer, counting skip_counter down in place of most repeated
 * clears; zbuf_slice_start turns that count into the offset of the slice in use.
 */
#include "graphics/sw/zbuffer.h"

#include <algorithm>
#include <utility>

ZBuffer zbuf_create(int width, int height) {
    ZBuffer buffer = {width, std::vector<uint32_t>(size_t(width) * height)};
    zbuf_fill(buffer);
    return buffer;
}

void zbuf_fill(ZBuffer& buffer) { std::ranges::fill(buffer.values, Z_CLEAR_VALUE); }

void zbuf_clear_rect(const PixelRect& rect, ZBuffer& buffer) {
    // The exchange stores the new rectangle even when it differs, which forces a real clear. That
    // sets the counter to 255, so the next 255 clears of the same rectangle only lower it.
    if (std::exchange(buffer.last_clear, rect) == rect && buffer.skip_counter > 0) {
        buffer.skip_counter--;
        return;
    }
    for (int y = rect.top; y < rect.bottom; y++)
        std::fill_n(buffer.values.data() + y * buffer.width + rect.left, rect.width(), Z_CLEAR_VALUE);
    buffer.skip_counter = Z_CLEAR_INTERVAL - 1;
}

uint32_t zbuf_slice_start(const ZBuffer& buffer) { return buffer.skip_counter * Z_RESOLUTION; }
