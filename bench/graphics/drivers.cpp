// The scenes through the game's drawing calls.

#include "bench/graphics/scenes.h"
#include "graphics/capture.h"
#include "graphics/draw.h"
#include "graphics/state.h"
#include "platform/opengl.h"
#include "tests/support/screen.h"

namespace {

// Describes a square texture but leaves its pixels to the caller. The format is assigned as a
// whole, so the size and the pitch have to be filled in after it. A row takes TEXTURE_SIDE bytes
// with a palette and twice that in 565.
std::shared_ptr<TextureSet> blank_set(const PixelFormatDesc& pixels) {
    auto set = d3d_texset_alloc();
    set->min_color_bits = 4;
    set->max_color_bits = set->max_alpha_bits = 8;
    set->source_depth = set->min_bits_per_pixel = pixels.bits_per_pixel;
    set->max_bits_per_pixel = 32;
    set->format = d3d_pixel_format_from_desc(pixels);
    set->format.width = set->format.height = TEXTURE_SIDE;
    set->format.pitch = TEXTURE_SIDE * set->format.bytes_per_pixel;
    return set;
}

// The pixels are indices of one byte each, and the palette is split into PALETTE_ROWS rows of
// PALETTE_COLOURS entries.
std::shared_ptr<TextureSet> paletted_set(const SceneData& data) {
    auto set = blank_set(PIXELS_PALETTED_8);
    set->color_key = true;
    set->palette_count = PALETTE_ROWS;
    set->entries_per_palette = set->format.palette_row_length = PALETTE_COLOURS;
    set->format.palette = data.palette;
    set->pixels = data.indices;
    return set;
}

std::shared_ptr<TextureSet> direct_set(const SceneData& data) {
    auto set = blank_set(PIXELS_RGB_565);
    for (uint32_t colour : data.colours) {
        uint32_t pixel = d3d_pixel_from_argb(colour, set->format);
        // Stores the low byte first, so a pixel of 0x1234 becomes 0x34, 0x12.
        set->pixels.insert(set->pixels.end(), {static_cast<uint8_t>(pixel), static_cast<uint8_t>(pixel >> 8)});
    }
    return set;
}

// Hands a finished texture set to the new batch. Callers build a set for each batch, so none is
// shared.
std::unique_ptr<SfxBatch> make_batch(BatchKind kind, BlendMode mode, uint32_t render_flags,
                                     std::shared_ptr<TextureSet> set, EngineContext& ctx) {
    RsdLoadOptions options = rsd_options_init_sprite(mode);
    options.render_flags = render_flags;
    options.ready_texture = std::move(set);
    return d3d_sfx_batch_create(kind, options, "", ctx);
}

// Draws all the rectangles with one call. The batch is used again for each layer, so it must be
// emptied first.
void draw_rects(std::span<const ScreenRect> rects, SfxBatch* batch, EngineContext& ctx) {
    d3d_sfx_batch_clear(batch);
    for (const ScreenRect& rect : rects) d3d_sfx_batch_add_rect(rect, batch);
    d3d_sfx_batch_draw(batch, ctx);
}

// Splits the list into pieces that fit a batch: with room for 300, 750 vertices go out as 300, 300
// and 150. BATCH_VERTICES must be a multiple of three, or a triangle would be cut in two and too
// few places reserved.
void draw_triangles(std::span<const Vertex> vertices, SfxBatch* batch, EngineContext& ctx) {
    while (!vertices.empty()) {
        size_t count = std::min(vertices.size(), BATCH_VERTICES);
        d3d_sfx_batch_clear(batch);
        std::ranges::copy(vertices.first(count), d3d_sfx_batch_reserve(int(count / 3), batch).vertices.begin());
        d3d_sfx_batch_draw(batch, ctx);
        vertices = vertices.subspan(count);
    }
}

std::unique_ptr<SfxBatch> capture_corner(EngineContext& ctx) {
    const CaptureSpec spec = {.source = CaptureSource::Back, .width = CAPTURE_SIDE, .height = CAPTURE_SIDE};
    return d3d_capture_batch_create(BatchKind::TexturedQuad2d, BlendMode::None, false, spec, nullptr,
                                    *ctx.gfx->sfx_pool);
}

}  // namespace

Timing time_with_driver(DriverType driver, const Scene& scene, const SceneData& data, const std::string& picture) {
    TestScreen screen({.driver = driver, .present_to_window = scene.into_window});
    // The zero times tell the caller that the driver did not start.
    if (!screen.started) return {};
    EngineContext& ctx = screen.ctx;
    mat_projection_set(FIELD_OF_VIEW, NEAR_PLANE, FAR_PLANE, 0, 0, SCREEN_WIDTH, SCREEN_HEIGHT, ctx);

    using enum BatchKind;
    // Batches are made once, before the timing. They are declared after the screen and so
    // destroyed before it, while its context still exists.
    auto tiles = make_batch(TexturedQuad2d, BlendMode::None, RENDER_BLIT_DOUBLED, paletted_set(data), ctx);
    auto triangles = make_batch(GouraudTexturedTriangle3d, BlendMode::None, 0, paletted_set(data), ctx);
    auto veils = make_batch(TexturedQuad2d, BlendMode::Half, 0, direct_set(data), ctx);
    auto sprites = make_batch(TexturedQuad2d, BlendMode::None, RENDER_BLIT, paletted_set(data), ctx);
    // Kept outside the frame, so each capture lives until the next replaces it, and freeing the
    // old one is part of the time.
    std::unique_ptr<SfxBatch> captured;

    // The scene's content is a set of flags; each flag adds one kind of drawing, and a scene may
    // have several.
    auto draw_3d = [&] {
        if (scene.content & TILES)
            for (const auto& layer : data.tile_layers) draw_rects(layer, tiles.get(), ctx);
        if (scene.content & TRIANGLES) draw_triangles(data.triangles, triangles.get(), ctx);
    };
    auto draw_2d = [&] {
        gfx_set_blend_mode(BlendMode::None, ctx);
        if (scene.content & SPRITES)
            for (const auto& batch : data.sprite_batches) draw_rects(batch, sprites.get(), ctx);
        if (scene.content & VEILS) draw_rects(data.veils, veils.get(), ctx);
    };
    int frame = 0;
    Timing timing = bench_time(FRAMES, [&] {
        // The background changes with the frame number, so successive frames are not identical.
        gfx_set_background_color({.blue = background_blue(frame++), .alpha = 1}, ctx);
        screen.frame(draw_3d, draw_2d);
        // Comes after the frame, so it copies a finished picture from the back buffer.
        if (scene.content & CAPTURE) captured = capture_corner(ctx);
        // OpenGL queues its work; without this wait the time would cover only the calls.
        if (driver == DriverType::OpenGL) glFinish();
    });
    // Saved after the timing, so that the last frame can be compared by eye between drivers.
    screen.save(picture);
    return timing;
}
