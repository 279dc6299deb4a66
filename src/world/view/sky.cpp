#include "world/view/sky.h"

#include <algorithm>

#include "engine/numbers.h"
#include "world/camera.h"
#include "world/light_zones.h"
#include "world/mode.h"
#include "world/view/sprites.h"
#include "world/view/textures.h"

namespace {

constexpr float SKY_DEPTH = 0.999f;
constexpr int HORIZON_DISTANCE = 16384, HORIZON_OVERLAP = 26;
constexpr int BELOW_HORIZON = 24;  // seen at the sides, where the ground may end lower than in the middle
constexpr int BAND_WIDTH = 256, BAND_HEIGHT = 64, BAND_PIVOT_Y = 40;
constexpr int SPRITE_WIDTH = 144, SPRITE_HEIGHT = 64;
constexpr int HALF_PICTURE = 160, HALF_SKY = 200;  // wider, so that its ends stay outside in a bank
constexpr int TURN_PER_TEXEL = 10000;              // times the fog distance
constexpr uint32_t CLOUD_COLOUR = 0x807F7F7F;

struct Sky {
    int band_offset = 0;
    int band_angle = 0;  // of the camera, as far as the offset has followed it
    bool sprite = false;
} sky;

// In 320 x 240 units, like all places here.
int horizon_y() {
    const Vec4 screen = wm_project(wm_view_point(psx_floats(wm_ahead(-HORIZON_DISTANCE, -wm_camera.angle))));
    return float_to_int((screen.y - wm_display.y) / wm_display.scale) + HORIZON_OVERLAP;
}

// The area is counted from a pivot in the middle of the picture's width, about which it turns as the camera banks.
void draw_banked(const FloatRect& area, int pivot_y, const WmSprite& sprite) {
    auto corner = [&](float x, float y) {
        const Vec3 point = (wm_banked({x, y, 0}) + Vec3{HALF_PICTURE, float(pivot_y), 0}) * wm_display.scale;
        return Vec3{wm_display.x + point.x, wm_display.y + point.y, SKY_DEPTH};
    };
    const float right = area.x + area.width, bottom = area.y + area.height;
    wm_quad_draw({corner(area.x, area.y), corner(area.x, bottom), corner(right, area.y), corner(right, bottom)},
                 sprite);
}

void draw_gradient(int horizon) {
    auto packed = [](const Rgb& colour) { return colour_rgb(colour[0], colour[1], colour[2]); };
    const uint32_t top = packed(wm_daylight.sky_top), low = packed(wm_daylight.sky_horizon);
    const int height = horizon + 40;
    if (height <= 0) return;
    draw_banked({-HALF_SKY, -height, 2 * HALF_SKY, height}, horizon, {wm_textures.sky.get(), {}, {top, low, top, low}});
    draw_banked({-HALF_SKY, 0, 2 * HALF_SKY, BELOW_HORIZON}, horizon,
                {wm_textures.sky.get(), {}, {low, low, low, low}});
}

// What a step's division leaves over is carried to the next.
void turn_band() {
    const int fog = std::max(wm_camera.fog_distance, 1);
    const int texels = modulo_signed(wm_camera.angle - sky.band_angle, PSX_TURN) * fog / TURN_PER_TEXEL;
    sky.band_offset = modulo(sky.band_offset - texels, BAND_WIDTH);
    sky.band_angle = modulo(sky.band_angle + texels * TURN_PER_TEXEL / fog, PSX_TURN);
}

void draw_band(int bottom) {
    for (int start = sky.band_offset - 96 - 2 * BAND_WIDTH; start < HALF_SKY; start += BAND_WIDTH) {
        const int left = std::max(start, -HALF_SKY), width = std::min(start + BAND_WIDTH, HALF_SKY) - left;
        if (width <= 0) continue;
        draw_banked({left, bottom - BAND_HEIGHT, width, BAND_HEIGHT}, BAND_PIVOT_Y,
                    {wm_textures.sky_band.get(), {left - start, 0, width, BAND_HEIGHT}, CLOUD_COLOUR});
    }
}

// It stands in the north.
void draw_sprite(int band_bottom) {
    SfxBatch* batch = wm_textures.sky_sprite.get();
    const int left =
        modulo_signed(-wm_camera.angle, PSX_TURN) * (wm_camera.fog_distance - 500) / TURN_PER_TEXEL - SPRITE_WIDTH / 2;
    if (!batch || left + SPRITE_WIDTH <= -HALF_PICTURE || left >= HALF_PICTURE) return;
    draw_banked({left, band_bottom - 48 - SPRITE_HEIGHT, SPRITE_WIDTH, SPRITE_HEIGHT}, BAND_PIVOT_Y,
                {batch, {0, 0, 1 / batch->reciprocal_width, 1 / batch->reciprocal_height}, CLOUD_COLOUR});
}

}  // namespace

void wm_sky_reset() { sky = {}; }

void wm_sky_sprite_set(bool on) { sky.sprite = on; }

void wm_sky_frame() {
    if (!wm_mode.opening_done) return;
    const int horizon = horizon_y(), band_bottom = horizon - 44 - (wm_camera.fog_distance >> 8);
    draw_gradient(horizon);
    turn_band();
    draw_band(band_bottom);
    if (sky.sprite) draw_sprite(band_bottom);
}

int wm_sky_band_offset() { return sky.band_offset; }
