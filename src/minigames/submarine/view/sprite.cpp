#include "minigames/submarine/view/sprite.h"

#include <algorithm>

namespace {

constexpr int PAGE = 256;

// The part of a run of texels that lies on the first or the second page.
struct Stretch {
    int offset, texel, length;
};

Stretch on_page(int page, int first, int length) {
    const int from = std::max(first, page * PAGE), to = std::min(first + length, (page + 1) * PAGE);
    return {from - first, from - page * PAGE, to - from};
}

}  // namespace

SubScreenPoint submarine_screen_centre(int graphics_mode) {
    constexpr SubScreenPoint CENTRES[] = {{160, 135}, {320, 255}, {320, 270}};
    return CENTRES[std::clamp<int>(graphics_mode, GRAPHICS_MODE_LOW, GRAPHICS_MODE_HIGH)];
}

void submarine_draw_sprite(const SubHudSprite& sprite, const SubSheet& sheet, const CornerColours& colours) {
    const int mode = app_graphics_mode();
    const SubScreenPoint centre = submarine_screen_centre(mode);
    auto queue = [&](const SubBatch& batch, int x, int y, Stretch across, Stretch down) {
        if (across.length <= 0 || down.length <= 0) return;
        const FloatRect area = {centre.x + x + across.offset, centre.y + y + down.offset, across.length, down.length};
        const TexRect uv = d3d_sfx_batch_texels({across.texel, down.texel, across.length, down.length}, batch.get());
        d3d_sfx_batch_add_rect({area, uv, colours, sprite.depth, 0.5f, sprite.palette}, batch.get());
    };

    if (mode != GRAPHICS_MODE_HIGH)
        return queue(sheet.small, sprite.x >> 1, sprite.y >> 1, {0, sprite.u, sprite.width},
                     {0, sprite.v, sprite.height});
    for (int page = 0; page < 4; page++)
        queue(sheet.pages[page], sprite.x, sprite.y, on_page(page % 2, 2 * sprite.u, 2 * sprite.width),
              on_page(page / 2, 2 * sprite.v, 2 * sprite.height));
}

void submarine_flush_sheet(const SubSheet& sheet, EngineContext& ctx) {
    d3d_sfx_batch_draw(sheet.small.get(), ctx);
    for (const SubBatch& page : sheet.pages) d3d_sfx_batch_draw(page.get(), ctx);
}
