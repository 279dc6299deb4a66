// The painted map, and the line above which new units must stand.
#include "graphics/draw.h"
#include "minigames/condor/cursor.h"
#include "minigames/condor/panels.h"
#include "minigames/condor/view/view.h"

namespace {

// Draws the map one tile at a time, each cut to the part that lies in the view, and dims it to the
// state's brightness. With Direct3D the tiles themselves are coloured, while the software driver
// gets a black veil over the whole view. The deploy line is a separate call that draws a strip one
// unit high over the picture.
constexpr float MAP_DEPTH = 0.98f, LINE_DEPTH = 0.2f;

void draw_tile(int tile, CondorPoint view_corner, uint32_t colour, const CondorView& view, EngineContext& ctx) {
    // Tiles are numbered row by row: with two in a row, tile 3 would be column 1, row 1.
    const CondorPoint origin = {tile % CONDOR_MAP_TILES.x * CONDOR_PAGE_SIDE,
                                tile / CONDOR_MAP_TILES.x * CONDOR_PAGE_SIDE};
    const std::optional<CondorPagePart> part = condor_part_on_page(view_corner, CONDOR_VIEW_SIZE, origin);
    if (!part) return;
    SfxBatch* batch = view.textures.map[tile].get();
    d3d_sfx_batch_add_rect({.area = view.display.area(part->offset, part->size),
                            .uv = d3d_sfx_batch_texels(part->texels, batch),
                            .colour = colour,
                            .z = MAP_DEPTH},
                           batch);
    d3d_sfx_batch_draw(batch, ctx);
}

}  // namespace

void condor_map_draw(const CondorState& state, const CondorView& view, EngineContext& ctx) {
    // Brightness 128 and above means full colour: 100 gives 200, while 128 gives 256 and is cut to
    // 255.
    const int level = std::min(2 * condor_map_brightness(state), 255);
    for (StateId id : {STATE_BILINEAR, STATE_DITHER}) gfx_set_render_state(id, false, ctx);
    for (int tile = 0; tile < std::ssize(view.textures.map); tile++)
        draw_tile(tile, state.view, colour_rgb(level, level, level), view, ctx);
    if (!view.display.software || level == 255) return;

    // The software driver's blits take no colour.
    SfxBatch* shade = view.textures.shade.get();
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    // The veil's opacity is what the level lacks: level 200 gives an alpha of 55.
    d3d_sfx_batch_add_rect(
        {.area = view.display.area({}, CONDOR_VIEW_SIZE), .colour = colour_argb(255 - level, 0, 0, 0)}, shade);
    d3d_sfx_batch_draw(shade, ctx);
    d3d_sfx_batch_clear(shade);
}

void condor_deploy_line_draw(const CondorState& state, const CondorView& view, EngineContext& ctx) {
    const int y = condor_deploy_limit(state) - state.view.y;
    // limit_hint is both the switch and the strength of the red, so the line gets darker as the
    // value falls and is gone at 0.
    if (state.limit_hint <= 0 || y < 1 || y >= CONDOR_VIEW_SIZE.y) return;
    SfxBatch* glow = view.textures.glow.get();
    gfx_set_render_pass(RenderPass::Overlay2d, ctx);
    d3d_sfx_batch_add_rect({.area = view.display.area({0, y}, {CONDOR_VIEW_SIZE.x, 1}),
                            .colour = colour_rgb(state.limit_hint, 0, 0),
                            .z = LINE_DEPTH},
                           glow);
    d3d_sfx_batch_draw(glow, ctx);
}
