/*
 * Loads a graphics driver from a shared library and copies its operations into the engine's driver
 * table. Selection comes first and keeps the library with its entry point; the start of the
 * graphics then calls that entry, which reaches the engine through a table of services. The
 * library must stay loaded until release, because the copied operations point into it.
 */
#include "graphics/driver_library.h"

#include "graphics/draw.h"
#include "graphics/state.h"
#include "platform/library.h"

namespace {

constexpr const char* ENTRY_NAME = "new_dll_graphics_driver";
using DriverEntry = DriverOps* (*)(EngineContext&);

// The choice is made before the graphics exist, and so is kept outside their state.
struct DriverSelection {
    SharedLibrary library;
    DriverEntry entry = nullptr;
};
DriverSelection selection;

uint32_t pixel_from_bytes(uint8_t red, uint8_t green, uint8_t blue, const EngineContext& ctx) {
    // Keeps the top `bits` bits of the byte. With 5 bits and shift 11, 255 becomes 8160, then 31,
    // then 0xF800.
    auto place = [](uint32_t byte, const PixelChannel& channel) { return byte << channel.bits >> 8 << channel.shift; };
    const TextureFormat& screen = ctx.gfx->screen_format;
    return place(red, screen.red) | place(green, screen.green) | place(blue, screen.blue);
}

// Filled by position, so the order must match EngineServices; two swapped entries of the same type
// would still compile.
constexpr EngineServices SERVICES = {
    mem_free,
    mem_alloc,
    mem_alloc_counted,
    [] { return TextureFormat{}; },
    eng_texture_format_add,
    eng_context_get,
    [](DriverOps* ops) { delete ops; },
    [] { return new DriverOps; },

    d3d_pixel_format_from_masks,
    d3d_pixel_format_from_desc,
    pixel_from_bytes,
    d3d_pixel_from_argb,
    d3d_pixel_from_tables,
    d3d_pixel_from_rgb_table,
    d3d_pixel_to_argb,
    d3d_palette_pixel_to_argb,

    d3d_texture_palette_free,
    d3d_texture_palette_create,
    d3d_texset_convert_pixels,
    [](std::shared_ptr<TextureObject>& texture) { texture.reset(); },
    d3d_texture_alloc,

    palette_entries_from_colours,
    palette_floats_from_colours,
    palette_pixels_from_colours,
    palette_remap,
    [](std::unique_ptr<Palette>& palette) { palette.reset(); },
    palette_create,
    gfx_store_palette_entries,
    gfx_select_palette_row,
    d3d_palette_row_restore,
    d3d_palette_row_scale,
    d3d_palette_row_blend,
    d3d_pal_row_convert,

    d3d_deferred_add,
    d3d_dp_drawable_load_group,
    d3d_light_drawable,
};

}  // namespace

bool gfx_driver_select(DriverType type, const std::string& path, EngineContext& ctx) {
    ctx.driver_type = type;
    selection = {};
    if (type != DriverType::Library) return true;

    ctx.driver_path = path;
    SharedLibrary library = library_load(path);
    auto entry = reinterpret_cast<DriverEntry>(library_symbol(library, ENTRY_NAME));
    // Without the entry point the selection stays empty, and gfx_library_ops_fill then fails too.
    if (entry) selection = {std::move(library), entry};
    return entry != nullptr;
}

bool gfx_library_ops_fill(EngineContext& ctx) {
    // Set before the entry runs, as the library allocates its table through these services. The
    // table is copied, then deleted here.
    ctx.services = &SERVICES;
    std::unique_ptr<DriverOps> ops(selection.entry ? selection.entry(ctx) : nullptr);
    if (ops) ctx.gfx->driver_ops = *ops;
    return ops != nullptr;
}

void gfx_library_release(EngineContext& ctx) {
    selection = {};
    ctx.driver_path.clear();
}
