#include "field/picture/pages.h"

#include <algorithm>

#include "engine/log.h"
#include "field/picture/display.h"
#include "field/picture/layers.h"
#include "field/script/fade.h"
#include "graphics/state.h"

namespace {

constexpr int SMALL_TILE = 16, LARGE_TILE = 32;
constexpr size_t MOST_QUADS_A_RESERVATION = 512;  // the software driver takes no more at once

// Takes back most of the half texel by which some devices need their sprites shifted.
constexpr float TEXEL_BIAS = -7.0f / 4096;

struct BgQuadEntry {
    float x, y, z, u, v;
    uint8_t palette;
};

struct Page {
    std::unique_ptr<SfxBatch> batch;  // null: not in use
    int tile_texels = SMALL_TILE;
    std::vector<BgQuadEntry> quads;
};
std::array<Page, BG_PAGE_COUNT> pages;

// A page's number says how it is blended.
BlendMode page_blend_mode(int page) {
    constexpr std::pair<int, BlendMode> GROUP_ENDS[] = {
        {BG_FIRST_BLENDED_PAGE, BlendMode::None},        {24, BlendMode::Add}, {BG_FIRST_DIRECT_PAGE, BlendMode::Half},
        {BG_FIRST_DIRECT_BLENDED_PAGE, BlendMode::None}, {40, BlendMode::Add}, {BG_PAGE_COUNT, BlendMode::Half},
    };
    return std::ranges::find_if(GROUP_ENDS, [&](auto group) { return page < group.first; })->second;
}

RsdLoadOptions page_options(int page) {
    RsdLoadOptions options = rsd_options_init_sprite(page_blend_mode(page));
    if (page < BG_FIRST_BLENDED_PAGE) options.flags |= LOAD_KEEP_BLACK;
    if (page >= BG_FIRST_DIRECT_PAGE) options.flags |= LOAD_KEEP_BLACK | PREFER_SCREEN_FORMAT;
    options.render_flags |= fld_display.scale == 2 ? RENDER_BLIT_DOUBLED : RENDER_BLIT;
    return options;
}

std::shared_ptr<TextureSet> page_texture_set(int page, Bytes pixels) {
    int bits = page < BG_FIRST_DIRECT_PAGE ? 8 : 16;
    std::shared_ptr<TextureSet> set = d3d_texset_alloc();
    set->color_key = true;
    set->semi_transparent = page_blend_mode(page) != BlendMode::None;
    set->min_color_bits = 4;
    set->max_color_bits = set->max_alpha_bits = 8;
    set->min_bits_per_pixel = bits;
    set->max_bits_per_pixel = 32;
    set->format.width = set->format.height = BG_PAGE_SIDE;
    set->format.pitch = BG_PAGE_SIDE * bits / 8;
    set->pixels = std::move(pixels);
    return set;
}

void fbg_page_format8(const std::vector<uint32_t>& palettes, std::span<const uint8_t> keys, TextureSet& set) {
    set.skip_range_search = true;
    set.palette_count = static_cast<int>(palettes.size()) / BG_PALETTE_COLOURS;
    set.entries_per_palette = set.format.palette_row_length = BG_PALETTE_COLOURS;
    set.source_depth = set.format.palette_bits = 8;
    d3d_pixel_format_from_masks(8, 0, 0, 0, 0, set.format);
    set.format.paletted = true;
    set.format.palette = palettes;
    set.palette_key_flags.assign(set.palette_count, 1);
    std::ranges::copy(keys.first(set.palette_count - BG_SPARE_PALETTES), set.palette_key_flags.begin());
}

void fbg_page_format16(const TextureFormat& screen, TextureSet& set) {
    set.keep_black = true;
    if (screen.green.bits == 5) {
        fbg_pages_to_555(set.pixels);
        d3d_pixel_format_from_masks(16, 0x7C00, 0x03E0, 0x001F, 0x8000, set.format);
    } else {
        d3d_pixel_format_from_masks(16, 0xF800, 0x07E0, 0x001F, 0, set.format);
    }
}

void write_quads(std::span<const BgQuadEntry> quads, const Page& page, float bias) {
    float size = static_cast<float>(page.tile_texels * fld_display.scale);
    float extent = static_cast<float>(page.tile_texels) / BG_PAGE_SIDE;
    uint32_t colour = d3d_sfx_batch_colour(fld_fade_colour, page.batch.get());
    Reservation room = d3d_sfx_batch_reserve(static_cast<int>(quads.size()), page.batch.get());
    for (size_t i = 0; i < room.palette_rows.size(); i++) {
        const BgQuadEntry& quad = quads[i];
        std::array<Vertex, 4> corners = gfx_rect_vertices({.area = {quad.x, quad.y, size, size},
                                                           .uv = {quad.u, quad.v, quad.u + extent, quad.v + extent},
                                                           .colour = colour,
                                                           .z = quad.z});
        for (Vertex& left : std::span(corners).first(2)) {
            left.u += bias;
            left.v += bias;
        }
        std::ranges::copy(corners, &room.vertices[4 * i]);
        room.palette_rows[i] = quad.palette;
    }
}

}  // namespace

void fbg_pages_to_555(std::span<uint8_t> pixels) {
    constexpr int BLACK_565 = 0x0821, BLACK_555 = 0x0403;
    for (size_t at = 0; at + 1 < pixels.size(); at += 2) {
        int texel = pixels[at] | pixels[at + 1] << 8;
        if (texel == 0) continue;
        // Green loses its lowest bit, which must not leave a clear texel behind.
        texel = texel == BLACK_565 ? BLACK_555 : std::max((texel & 0xFFC0) >> 1 | (texel & 0x1F), 1);
        pixels[at] = static_cast<uint8_t>(texel);
        pixels[at + 1] = static_cast<uint8_t>(texel >> 8);
    }
}

bool fbg_pages_build(FieldBackground& background, const std::vector<uint32_t>& palettes, EngineContext& ctx) {
    for (int number = 0; number < BG_PAGE_COUNT; number++) {
        BgTexturePage& source = background.pages[number];
        if (source.pixels.empty()) continue;
        RsdLoadOptions options = page_options(number);
        options.ready_texture = page_texture_set(number, std::move(source.pixels));
        if (number < BG_FIRST_DIRECT_PAGE)
            fbg_page_format8(palettes, background.colour_keys, *options.ready_texture);
        else
            fbg_page_format16(ctx.gfx->screen_format, *options.ready_texture);

        pages[number] = {d3d_sfx_batch_create(BatchKind::TexturedQuad2d, options, "", ctx),
                         source.large_tiles ? LARGE_TILE : SMALL_TILE};
        if (!pages[number].batch) {
            eng_log("ERROR: PAGE %d OF THE FIELD BACKGROUND COULD NOT BE MADE\n", number);
            return false;
        }
    }
    return true;
}

void fbg_pages_free() { pages = {}; }

void fbg_list_add(int x, int y, float z, const BgTile& tile) {
    const FieldDisplay& display = fld_display;
    pages[tile.page].quads.push_back({static_cast<float>(display.origin.x + x * display.scale),
                                      static_cast<float>(display.origin.y + y * display.scale), z, tile.u, tile.v,
                                      static_cast<uint8_t>(tile.palette)});
}

void fbg_lists_submit() {
    float bias = eng_context_get()->sprite_half_texel ? TEXEL_BIAS : 0;
    for (Page& page : pages) {
        // From the end, since a batch draws its latest reservation first.
        for (std::span rest(page.quads); page.batch && !rest.empty();) {
            size_t count = std::min(rest.size(), MOST_QUADS_A_RESERVATION);
            write_quads(rest.last(count), page, bias);
            rest = rest.first(rest.size() - count);
        }
        page.quads.clear();
    }
}

void fbg_pages_draw(BgPageRange range, EngineContext& ctx) {
    for (int page = range.first; page < range.end; page++) d3d_sfx_batch_draw(pages[page].batch.get(), ctx);
}

void fbg_pages_frame_reset() {
    for (Page& page : pages) d3d_sfx_batch_reset(page.batch.get());
}

void fbg_page_palette_write(int page, int destination, std::span<const uint32_t> colours) {
    d3d_sfx_batch_palette_write(0, static_cast<int>(colours.size()), colours, destination, pages[page].batch.get());
}
