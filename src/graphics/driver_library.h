// A graphics driver in a library of its own. The library exports
//
//     extern "C" DriverOps* new_dll_graphics_driver(EngineContext& ctx);
//
// which answers a table from `ctx.services->driver_ops_alloc`, with every operation filled, or null.
#pragma once

#include <string>

#include "engine/context.h"
#include "engine/memory.h"
#include "graphics/driver.h"
#include "graphics/lights.h"
#include "graphics/texture.h"
#include "graphics/walk.h"

// Sets the context's driver. For DriverType::Library that loads `path`, and false says that it can't be used.
bool gfx_driver_select(DriverType type, const std::string& path, EngineContext& ctx);

// For the start and the end of the graphics.
bool gfx_library_ops_fill(EngineContext& ctx);
void gfx_library_release(EngineContext& ctx);

// All of the engine that a library can call. The order is fixed.
struct EngineServices {
    decltype(&::mem_free) mem_free;
    decltype(&::mem_alloc) mem_alloc;
    decltype(&::mem_alloc_counted) mem_alloc_counted;
    TextureFormat (*texture_format_alloc)();
    decltype(&eng_texture_format_add) texture_format_add;
    decltype(&eng_context_get) context_get;
    void (*driver_ops_free)(DriverOps* ops);
    DriverOps* (*driver_ops_alloc)();

    decltype(&d3d_pixel_format_from_masks) pixel_format_from_masks;
    decltype(&d3d_pixel_format_from_desc) pixel_format_from_desc;
    uint32_t (*pixel_from_bytes)(uint8_t red, uint8_t green, uint8_t blue, const EngineContext& ctx);
    decltype(&d3d_pixel_from_argb) pixel_from_argb;
    decltype(&d3d_pixel_from_tables) pixel_from_tables;
    decltype(&d3d_pixel_from_rgb_table) pixel_from_rgb_table;
    decltype(&d3d_pixel_to_argb) pixel_to_argb;
    decltype(&d3d_palette_pixel_to_argb) palette_pixel_to_argb;

    decltype(&d3d_texture_palette_free) texture_palette_free;
    decltype(&d3d_texture_palette_create) texture_palette_create;
    decltype(&d3d_texset_convert_pixels) texset_convert_pixels;
    void (*texture_release)(std::shared_ptr<TextureObject>& texture);
    decltype(&d3d_texture_alloc) texture_alloc;

    decltype(&::palette_entries_from_colours) palette_entries_from_colours;
    decltype(&::palette_floats_from_colours) palette_floats_from_colours;
    decltype(&::palette_pixels_from_colours) palette_pixels_from_colours;
    decltype(&::palette_remap) palette_remap;
    void (*palette_free)(std::unique_ptr<Palette>& palette);
    decltype(&::palette_create) palette_create;
    decltype(DriverOps::write_palette) store_palette_entries;
    bool (*select_palette_row)(int row, TextureObject* texture);
    decltype(&d3d_palette_row_restore) palette_row_restore;
    decltype(&d3d_palette_row_scale) palette_row_scale;
    decltype(&d3d_palette_row_blend) palette_row_blend;
    decltype(&d3d_pal_row_convert) palette_row_convert;

    decltype(&d3d_deferred_add) deferred_add;
    decltype(&d3d_dp_drawable_load_group) drawable_load_group;
    decltype(&d3d_light_drawable) light_drawable;
};
