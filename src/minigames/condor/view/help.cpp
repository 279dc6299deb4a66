// The help picture. It becomes a texture, since not every driver has a surface to copy it to.
#include "engine/lgp.h"
#include "graphics/capture.h"
#include "graphics/draw.h"
#include "graphics/state.h"
#include "minigames/condor/view/view.h"
#include "model/tim.h"

namespace {

// From five bits each of blue, green and red to 5-6-5.
uint16_t condor_colour16(uint16_t colour) {
    // Green moves into a field of six bits whose lowest bit stays 0, so a full 31 becomes 62. The
    // top bit of the source is dropped: 0x001F, full red, gives 0xF800.
    return uint16_t((colour & 31) << 11 | (colour >> 5 & 31) << 6 | (colour >> 10 & 31));
}

}  // namespace

// False when the picture is missing, is not 8 bits per pixel or has no palette, and also when the
// texture cannot be made.
bool condor_help_load(const std::string& name, CondorTextures& textures, EngineContext& ctx) {
    const std::unique_ptr<TimImage> image = tim_load(file_in_archive(LGP_CONDOR), name);
    if (!image || image->bits_per_pixel != 8 || !image->palettes) return false;

    std::array<uint16_t, 256> palette;
    ByteReader colours(image->palettes->data);
    // Only the first 256 colours are taken, as many as an 8-bit pixel can name.
    for (uint16_t& colour : palette) colour = condor_colour16(colours.u16());
    std::vector<uint16_t> pixels(size_t(image->width) * image->height);
    for (size_t i = 0; i < pixels.size(); i++) pixels[i] = palette[image->image.data[i]];

    CaptureSpec spec = {.source = CaptureSource::Image,
                        .width = image->padded_width,
                        .height = image->padded_height,
                        .image = d3d_pixel_format_from_desc(PIXELS_RGB_565)};
    // The texture has the padded size, while the pixels handed over have the picture's own. The
    // pitch is in bytes, so a width of 320 gives 640.
    spec.image.width = image->width;
    spec.image.height = image->height;
    spec.image.pitch = image->width * int(sizeof(uint16_t));
    spec.image.pixels = reinterpret_cast<uint8_t*>(pixels.data());
    textures.help =
        d3d_capture_batch_create(BatchKind::TexturedQuad2d, BlendMode::None, false, spec, nullptr, *ctx.gfx->sfx_pool);
    textures.help_size = {image->width, image->height};
    return textures.help != nullptr;
}

// Needs a help texture that has been loaded. A picture larger than the port is cut at the right
// and the bottom, not shrunk: the rectangle and its texels have the same size.
void condor_help_draw(const CondorView& view, EngineContext& ctx) {
    SfxBatch* batch = view.textures.help.get();
    const PictureArea& port = view.display.port;
    const int width = std::min(view.textures.help_size.x, port.width);
    const int height = std::min(view.textures.help_size.y, port.height);
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    d3d_sfx_batch_add_rect({{port.x, port.y, width, height}, d3d_sfx_batch_texels({0, 0, width, height}, batch)},
                           batch);
    d3d_sfx_batch_draw(batch, ctx);
}
