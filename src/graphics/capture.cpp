/*
 * Copies a rectangle of pixels into a new texture set, from an image, from a locked screen surface
 * or, under OpenGL, by reading the pixels back. Each way starts with a blank set that has the
 * source's pixel layout but the rectangle's size, and then fills it. The batch maker runs the same
 * capture and hands the set on as a ready texture, so no texture name is needed. A size out of
 * range, a surface that can't be locked or a source without pixels ends in null.
 */
#include "graphics/capture.h"

#include <algorithm>

#include "graphics/draw.h"
#include "graphics/gl/driver.h"
#include "graphics/state.h"
#include "platform/opengl.h"

namespace {

// `out` starts as zeros, which stay wherever the area leaves the source.
void d3d_capture_copy(const CaptureSpec& spec, const TextureFormat& source, uint8_t* out) {
    // Only two zeros mean a plain copy. With step_x 2 and step_y 0, each row of the result repeats
    // source row spec.y.
    bool plain = spec.step_x == 0 && spec.step_y == 0;
    int64_t step_x = plain ? 1 : spec.step_x;
    int64_t step_y = plain ? 1 : spec.step_y;
    int64_t size = source.bytes_per_pixel;

    for (int row = 0; row < spec.height; row++, out += spec.width * size) {
        int64_t y = spec.y + row * step_y;
        if (y < 0 || y >= source.height) continue;
        const uint8_t* line = source.pixels + y * source.pitch;
        if (step_x == 1) {
            // Clips the row to the source. With x = -2, a width of 8 and a source 100 wide, pixels
            // 0 to 5 go to columns 2 to 7.
            int64_t left = std::max(spec.x, 0);
            int64_t right = std::min<int64_t>(int64_t{spec.x} + spec.width, source.width);
            if (left < right) std::copy(line + left * size, line + right * size, out + (left - spec.x) * size);
            continue;
        }
        for (int column = 0; column < spec.width; column++) {
            int64_t x = spec.x + column * step_x;
            if (x >= 0 && x < source.width) std::copy_n(line + x * size, size, out + column * size);
        }
    }
}

std::shared_ptr<TextureSet> blank_set(const TextureFormat& source, const CaptureSpec& spec) {
    auto set = d3d_texset_alloc();
    set->color_key = set->keep_black = spec.keep_black;
    set->min_color_bits = 4;
    set->max_color_bits = 8;
    set->min_bits_per_pixel = 16;
    set->max_bits_per_pixel = 32;
    set->source_depth = source.bits_per_pixel;
    set->format = source;
    set->format.width = spec.width;
    set->format.height = spec.height;
    set->format.pitch = spec.width * source.bytes_per_pixel;
    set->format.pixels = nullptr;
    // Comes after the new size and pitch are set, since the byte count is asked of the set itself.
    // The added bytes are zeros, as d3d_capture_copy needs.
    set->pixels.resize(d3d_texset_pixel_bytes(*set));
    return set;
}

std::shared_ptr<TextureSet> capture_from(const TextureFormat& source, const CaptureSpec& spec) {
    if (!source.pixels || source.bytes_per_pixel < 1) return nullptr;
    auto set = blank_set(source, spec);
    d3d_capture_copy(spec, source, set->pixels.data());
    return set;
}

std::shared_ptr<TextureSet> d3d_capture_texture_gl(const CaptureSpec& spec, const EngineContext& ctx) {
    auto set = blank_set(d3d_pixel_format_from_desc(PIXELS_RGBA_BYTES), spec);
    // OpenGL delivers the lowest row first.
    set->bottom_up = true;
    OpenGlBuffer buffer = spec.source == CaptureSource::Front ? OpenGlBuffer::Front : OpenGlBuffer::Back;
    gl_read_pixels(spec.x, spec.y, spec.width, spec.height, spec.step_x, spec.step_y, buffer, set->pixels.data(), ctx);
    return set;
}

}  // namespace

std::shared_ptr<TextureSet> d3d_capture_texture(const CaptureSpec& spec) {
    if (spec.width < 1 || spec.width > TEXTURE_MAX_SIDE || spec.height < 1 || spec.height > TEXTURE_MAX_SIDE)
        return nullptr;
    if (spec.source == CaptureSource::Image) return capture_from(spec.image, spec);
    const EngineContext& ctx = *eng_context_get();
    if (ctx.driver_type == DriverType::OpenGL) return d3d_capture_texture_gl(spec, ctx);

    SurfaceIndex surface = spec.source == CaptureSource::Front ? SurfaceIndex::Front : SurfaceIndex::Back;
    if (!gfx_lock_surface(surface)) return nullptr;
    // A failed copy comes back as null rather than leaving early, so the surface is unlocked
    // either way.
    auto set = capture_from(gfx_locked_picture(ctx), spec);
    gfx_unlock_surface(surface);
    return set;
}

std::unique_ptr<SfxBatch> d3d_capture_batch_create(BatchKind kind, BlendMode blend_mode, bool forward_winding,
                                                   const CaptureSpec& spec, InstancePool* instance_pool,
                                                   SfxPool& pool) {
    RsdLoadOptions options = rsd_options_init_sprite(blend_mode);
    options.flags |= PREFER_SCREEN_FORMAT;
    if (forward_winding) options.batch_flags |= BATCH_FORWARD_WINDING;
    options.instance_pool = instance_pool;
    options.ready_texture = d3d_capture_texture(spec);
    return options.ready_texture ? d3d_sfx_batch_create(true, kind, options, {}, pool) : nullptr;
}
