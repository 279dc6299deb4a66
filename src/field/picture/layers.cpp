#include "field/picture/layers.h"

#include <algorithm>

#include "field/map_settings.h"
#include "field/picture/camera.h"
#include "field/picture/display.h"
#include "field/picture/pages.h"
#include "field/picture/palettes.h"
#include "field/script/scroll.h"
#include "graphics/scene_matrices.h"
#include "model/projection.h"
#include "state/field_words.h"

namespace {

// A view position is the point of a layer that lies in the picture's lower right corner. The windows reach from there
// up and to the left, one tile further than the picture.
constexpr int WINDOW_WIDTH = 336, MOVING_WINDOW_WIDTH = 352, WINDOW_HEIGHT = 256;

constexpr int FARTHEST_DEPTH = 4095;
constexpr float BACK_Z = 0.9997f, FARTHEST_LOWER_Z = 0.9998f;

FieldBackground background;
ScreenPoint applied_offset;

bool in_window(int place, int view, int extent) { return place > view - extent && place < view; }

// One period towards the window.
int wrapped(int place, int view, int extent, int period) {
    return place <= view - extent ? place + period : place >= view ? place - period : place;
}

bool switched_on(const BgTile& tile) {
    if (tile.parameter == 0) return true;
    return tile.parameter < fld.bg_group_state.size() && tile.mask & fld.bg_group_state[tile.parameter];
}

// The last spare palette is half clear, which the software driver can't draw.
bool driver_can_draw(const BgTile& tile) {
    return !fld_cpu_renderer || tile.palette != fld_file.palettes.row_count + 1;
}

void add_tile(int x, int y, float z, const BgTile& tile, ScreenPoint view) {
    fbg_list_add(x + FIELD_PICTURE_WIDTH - view.x, y + FIELD_PICTURE_HEIGHT - view.y, z, tile);
}

void draw_fixed_layer(BgLayerId layer, ScreenPoint view) {
    bool back = layer == BG_LAYER_BACK;
    int top_shift = view.y < (back ? 7 : 9) ? std::max(fld_map_settings.tile_setting, 0) : 0;
    for (const BgTile& tile : background.layers[layer].tiles) {
        if (!in_window(tile.x, view.x, WINDOW_WIDTH) || !in_window(tile.y, view.y, WINDOW_HEIGHT)) continue;
        if (back || (switched_on(tile) && driver_can_draw(tile)))
            add_tile(tile.x, tile.y - top_shift, back ? BACK_Z : tile.z, tile, view);
    }
}

void draw_moving_layer(BgLayerId layer, ScreenPoint view, ScreenPoint size, int depth) {
    const std::vector<BgTile>& tiles = background.layers[layer].tiles;
    if (tiles.empty()) return;
    bool lower = layer == BG_LAYER_LOWER;
    float z = lower && depth >= FARTHEST_DEPTH ? FARTHEST_LOWER_Z : fbg_depth_to_z(depth);
    for (const BgTile& tile : tiles) {
        int x = wrapped(tile.x, view.x, MOVING_WINDOW_WIDTH, size.x);
        int y = wrapped(tile.y, view.y, WINDOW_HEIGHT, size.y);
        if (switched_on(tile) && (lower || (in_window(x, view.x, MOVING_WINDOW_WIDTH) && driver_can_draw(tile))))
            add_tile(x, y, z, tile, view);
    }
}

void apply_offset(ScreenPoint offset) {
    applied_offset = offset;
    psx_apply_projection_offset(offset.x * fld_display.scale, offset.y * fld_display.scale);
}

}  // namespace

bool fbg_load(EngineContext& ctx) {
    fbg_free();
    apply_offset({});
    const FieldPaletteBlock& palettes = fld_file.palettes;
    std::optional<FieldBackground> read =
        fbg_section_load(fld_file.sections[FIELD_SECTION_BACKGROUND], fld_current_map_id, palettes.row_count);
    if (!read || !fbg_pages_build(*read, fbg_palettes_build(palettes, fld_current_map_id), ctx)) {
        fbg_free();
        return false;
    }
    background = std::move(*read);
    fbg_spare_palettes_restore();
    return true;
}

void fbg_free() {
    fbg_pages_free();
    background = {};
}

bool fbg_has_direct_colours() { return background.colour_mode == BG_COLOURS_DIRECT; }

void fbg_projection_sync() {
    if (fld_view.bg_offset != applied_offset) apply_offset(fld_view.bg_offset);
}

void fbg_layers_draw(ScreenPoint view) {
    draw_moving_layer(BG_LAYER_LOWER, fld_view.layer_pos[1], fld_file.triggers.layer2.size, fld.layer2.depth);
    draw_fixed_layer(BG_LAYER_BACK, view);
    draw_fixed_layer(BG_LAYER_COVER, view);
    draw_moving_layer(BG_LAYER_UPPER, fld_view.layer_pos[2], fld_file.triggers.layer3.size, fld.layer3.depth);
    fbg_lists_submit();
}

void fbg_opaque_pages_draw(EngineContext& ctx) {
    fbg_pages_draw({0, BG_FIRST_BLENDED_PAGE}, ctx);
    fbg_pages_draw({BG_FIRST_DIRECT_PAGE, BG_FIRST_DIRECT_BLENDED_PAGE}, ctx);
}

void fbg_blended_pages_draw(EngineContext& ctx) {
    fbg_pages_draw({BG_FIRST_BLENDED_PAGE, BG_FIRST_DIRECT_PAGE}, ctx);
    fbg_pages_draw({BG_FIRST_DIRECT_BLENDED_PAGE, BG_PAGE_COUNT}, ctx);
}

float fbg_depth_to_z(int depth) {
    const float word = static_cast<float>(depth);
    if (depth < 1) return 0.0001f;
    if (word <= fld_map_settings.near_distance / 4) return word / 1000;
    if (depth >= FARTHEST_DEPTH) return 0.9999f;

    const PsxMatrix camera = fld_camera_matrix();
    Vec3 point;
    PsxSVector whole;
    psx_screen_to_world(0, 0, depth, camera, point, whole);
    Vec4 clip, projected;
    bool seen = mat_project_point(psx_matrix_to_float_transposed(camera), point, clip, projected);
    return seen && projected.z >= 0 && projected.z <= 1 ? projected.z : word / 4096;
}

void fld_bg_palette_write(int first, std::span<const uint32_t> colours, int palette) {
    if (fbg_has_direct_colours()) return;
    for (int page = 0; page < BG_FIRST_DIRECT_PAGE; page++) {
        if (std::ranges::any_of(background.layers, [&](const BgLayer& layer) { return layer.pages.has(page); }))
            fbg_page_palette_write(page, palette * BG_PALETTE_COLOURS + first, colours);
    }
}
