#include "movie/target.h"

#include "engine/config.h"
#include "engine/log.h"
#include "graphics/d3d/device.h"
#include "graphics/draw.h"
#include "graphics/pixel_format.h"
#include "graphics/sw/driver.h"
#include "movie/movie.h"

namespace {

constexpr int PICTURE_WIDTH = 320, USUAL_HEIGHT = 224, FULL_HEIGHT = 240;
constexpr int TEXTURE_HEIGHT = 256;
constexpr float FARTHEST = 0.999999f;

struct Strip {
    int left, width;
};
constexpr Strip STRIPS[] = {{0, 256}, {256, 64}};

struct Placement {
    int x, y, scale;
};

Placement placement_of(int graphics_mode) {
    if (graphics_mode == GRAPHICS_MODE_HIGH) return {0, 0, 2};
    if (graphics_mode == GRAPHICS_MODE_CENTRED) return {160, 120, 1};
    return {0, 0, 1};
}

std::array<Vertex, 4> corners_of(Strip strip, const MovieTarget& target) {
    Placement place = placement_of(target.graphics_mode);
    auto corner = [&](int right, int bottom) {
        return Vertex{.x = static_cast<float>(place.x + (strip.left + right * strip.width) * place.scale),
                      .y = static_cast<float>(place.y + bottom * target.height * place.scale),
                      .z = FARTHEST,
                      .w = 1,
                      .colour = COLOUR_WHITE,
                      .specular = COLOUR_BLACK,
                      .u = static_cast<float>(right),
                      .v = static_cast<float>(bottom * target.height) / TEXTURE_HEIGHT};
    };
    return {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)};
}

bool check(DDResult result, const char* action) {
    if (result != DD_OK) movie_log("Failed to %s (0x%8.8X)\n", action, result);
    return result == DD_OK;
}

MoviePicture fit(const MoviePicture& picture, MovieTarget& target) {
    if (picture.width == PICTURE_WIDTH && picture.height == target.height) return picture;
    target.scaled.clear();
    for (int y = 0; y < target.height; y++) {
        const uint16_t* row = &picture.pixels[y * picture.height / target.height * picture.width];
        for (int x = 0; x < PICTURE_WIDTH; x++) target.scaled.push_back(row[x * picture.width / PICTURE_WIDTH]);
    }
    return {PICTURE_WIDTH, target.height, target.scaled};
}

bool upload(const MoviePicture& picture, Strip strip, IDirectDrawSurface& texture) {
    DDSurfaceDesc locked;
    if (!check(texture.Lock(nullptr, locked), "lock movie texture")) return false;
    PixelBlockSource from{strip.left, 0, PICTURE_WIDTH * 2, reinterpret_cast<const uint8_t*>(picture.pixels.data())};
    pixel_block_copy16(strip.width, picture.height, from, {0, 0, locked.pitch, locked.pixels});
    texture.Unlock();
    return true;
}

// Bilinear filtering stays off afterwards.
void draw_quads(MovieTarget& target, EngineContext& ctx) {
    IDirect3DDevice2* device = d3d_state(ctx).d3d_device2;
    gfx_set_render_state(STATE_ADDRESS_WRAP, false, ctx);
    gfx_set_render_state(STATE_BILINEAR, false, ctx);
    for (MovieQuad& quad : target.quads) {
        device->SetRenderState(D3DRENDERSTATE_TEXTUREHANDLE, quad.texture->GetHandle());
        d3d_report_error(device->DrawPrimitive(D3DPT_TRIANGLEFAN, D3DVT_TLVERTEX, quad.corners, 0));
    }
    gfx_set_render_state(STATE_ADDRESS_WRAP, true, ctx);
}

bool copy_to_software_frame(const MoviePicture& picture, const MovieTarget& target, EngineContext& ctx) {
    Placement place = placement_of(target.graphics_mode);
    SurfaceLock frame;
    // The mode is read at each opening, and may no longer be the one that the display was made for.
    if (!sw_frame_buffer_get(frame, ctx) || place.x + picture.width * place.scale > frame.width ||
        place.y + picture.height * place.scale > frame.height)
        return false;
    PixelBlockSource from{0, 0, picture.width * 2, reinterpret_cast<const uint8_t*>(picture.pixels.data())};
    auto copy = place.scale == 2 ? pixel_block_copy16_double : pixel_block_copy16;
    copy(picture.width, picture.height, from, {place.x, place.y, frame.pitch, frame.pixels});
    return true;
}

}  // namespace

std::unique_ptr<MovieTarget> movie_target_create(int movie_height, EngineContext& ctx) {
    auto target = std::make_unique<MovieTarget>();
    target->graphics_mode = app_graphics_mode();
    target->height = movie_height == FULL_HEIGHT ? FULL_HEIGHT : USUAL_HEIGHT;
    target->texture_path = ctx.driver_type != DriverType::Software;
    if (!target->texture_path) return target;

    if (!ctx.gfx || !d3d_state(ctx).ddraw2 || !d3d_state(ctx).d3d_device2) return nullptr;
    for (size_t i = 0; i < std::size(STRIPS); i++) {
        MovieQuad& quad = target->quads[i];
        DDSurfaceDesc desc{
            .caps = DDSCAPS_TEXTURE | DDSCAPS_SYSTEMMEMORY, .width = STRIPS[i].width, .height = TEXTURE_HEIGHT};
        if (!check(d3d_state(ctx).ddraw2->CreateSurface(desc, quad.texture), "create movie surface")) return nullptr;
        quad.corners = corners_of(STRIPS[i], *target);
    }
    return target;
}

bool movie_target_restore(MovieTarget& target) {
    for (MovieQuad& quad : target.quads) {
        bool lost = quad.texture && quad.texture->IsLost() == DDERR_SURFACELOST;
        if (lost && !check(quad.texture->Restore(), "restore movie surface")) return false;
    }
    return true;
}

bool movie_target_show(const MoviePicture& picture, MovieTarget& target, EngineContext& ctx) {
    MoviePicture fitted = fit(picture, target);
    if (!target.texture_path) return copy_to_software_frame(fitted, target, ctx);

    for (size_t i = 0; i < std::size(STRIPS); i++)
        if (!upload(fitted, STRIPS[i], *target.quads[i].texture)) return false;
    draw_quads(target, ctx);
    return true;
}
