/*
 * Queues the list's sprites as textured quads in the batches of their sheets, then draws the
 * batches. The drawing order is therefore that of the sheets, translucent ones in the first pass,
 * and not that of the list. Where a sheet has doubled pages, a sprite's rectangle is cut along
 * their edges, and each piece goes into the batch of its own page.
 */
#include "graphics/draw.h"
#include "minigames/condor/view/view.h"

namespace {

void add_quad(const CondorPlacedSprite& placed, const FloatRect& area, const FloatRect& texels, SfxBatch* batch) {
    d3d_sfx_batch_add_rect({.area = area,
                            .uv = d3d_sfx_batch_texels(texels, batch),
                            .colour = placed.colour,
                            .z = placed.sprite.depth,
                            .palette_row = placed.sprite.palette_row},
                           batch);
}

void condor_sprite_draw(const CondorPlacedSprite& placed, const CondorView& view) {
    const auto& [sheet_id, size, texel, row, depth] = placed.sprite;
    const CondorSheetPages& sheet = view.textures.sheets[sheet_id];
    const FloatRect area = view.display.area(placed.place, size);
    if (!sheet.doubled) return add_quad(placed, area, {texel.x, texel.y, size.x, size.y}, sheet.pages[0].get());

    // The pages lie two abreast, so page 3 starts at 256, 256. A sheet with only two pages covers
    // just the upper 256 rows, and its sprites must end above row 128 of the 320x240 sheet.
    for (int page = 0; page < std::ssize(sheet.pages); page++) {
        const CondorPoint origin = {page % 2 * CONDOR_PAGE_SIDE, page / 2 * CONDOR_PAGE_SIDE};
        // Texel and size are doubled because the sprites are measured on the 320x240 sheet. Sheets
        // are doubled only at scale 2, where a texel of the page is one pixel, so the offset can
        // be added to the area unscaled.
        if (const auto part = condor_part_on_page(texel + texel, size + size, origin))
            add_quad(placed, {area.x + part->offset.x, area.y + part->offset.y, part->size.x, part->size.y},
                     part->texels, sheet.pages[page].get());
    }
}

void draw_sheets(bool translucent, const CondorView& view, EngineContext& ctx) {
    gfx_set_render_pass(translucent ? RenderPass::Overlay2d : RenderPass::Scene3d, ctx);
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    for (const CondorSheetPages& sheet : view.textures.sheets)
        if (sheet.translucent == translucent)
            for (const CondorBatch& page : sheet.pages) d3d_sfx_batch_draw(page.get(), ctx);
}

}  // namespace

std::optional<CondorPagePart> condor_part_on_page(CondorPoint corner, CondorPoint size, CondorPoint page_origin) {
    auto on_page = [&](CondorPoint point) {
        point = point - page_origin;
        return CondorPoint{std::clamp(point.x, 0, CONDOR_PAGE_SIDE), std::clamp(point.y, 0, CONDOR_PAGE_SIDE)};
    };
    // Both corners are clamped to the page, and what is left between them is the part. A rectangle
    // of 512x32 at 0, 0 gives the page at 256, 0 a first corner of 0, 0, a part of 256x32 and an
    // offset of 256, 0.
    const CondorPoint first = on_page(corner), part = on_page(corner + size) - first;
    // A rectangle that misses the page has both corners clamped to the same edge.
    if (part.x == 0 || part.y == 0) return {};
    return CondorPagePart{first + page_origin - corner, part, {first.x, first.y, part.x, part.y}};
}

// The panels come first, so that they don't dim the lettering that has their depth.
void condor_sprites_draw(const CondorSpriteList& sprites, const CondorView& view, EngineContext& ctx) {
    for (const CondorPlacedSprite& placed : sprites) condor_sprite_draw(placed, view);
    draw_sheets(true, view, ctx);
    draw_sheets(false, view, ctx);
}
