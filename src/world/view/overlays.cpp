#include "world/view/overlays.h"

#include <algorithm>

#include "model/fixed.h"
#include "state/game_clock.h"
#include "world/view/sprites.h"
#include "world/view/textures.h"

namespace {

constexpr int BLACK = 255, THICKEST_SNOW = 128, SNOW_SPEED = 16, SNOW_FRAMES = 100, FLASH_FRAMES = 2;
constexpr FloatRect WHOLE_PICTURE = {0, 0, 320, 240};
constexpr int SHEET_TEXELS = 256;

struct WmFade {
    int level = 0, step = 0;
};

WmFade fade, snow;
int snow_frames = 0;  // until it thins again

struct Flash {
    int frames = 0;
    bool strong = false;
} flash;

void move(WmFade& channel, int change, int top) {
    channel.level = std::clamp(channel.level + change, 0, top);
    if (channel.level == 0 || channel.level == top) channel.step = 0;
}

// The darker, the faster.
void step_fade() {
    if (fade.step == 0) return;
    const int change = (fade.level + 128) * fade.step >> 8;
    move(fade, change != 0 ? change : 1, BLACK);
}

// The sheets sway and fall, the near one twice as fast.
void draw_snow() {
    const int clock = app_clock_ticks() % PSX_TURN;
    const FloatRect sheets[] = {{psx_sin(clock * 16) >> 3, -(clock << 3) % SHEET_TEXELS, SHEET_TEXELS, SHEET_TEXELS},
                                {psx_cos(clock * 16) >> 4, -(clock << 2) % SHEET_TEXELS, SHEET_TEXELS, SHEET_TEXELS}};
    const uint32_t colour = colour_argb(0x80, snow.level, snow.level, snow.level);
    for (size_t i = 0; i < std::size(sheets); i++)
        wm_rect_draw(WHOLE_PICTURE, 0, {wm_textures.snow[i].get(), sheets[i], colour});
}

}  // namespace

void wm_overlays_reset() {
    fade = {BLACK};
    snow = {};
    snow_frames = 0;
}

void wm_overlays_frame() {
    step_fade();
    wm_fade_draw();
    if (snow.step != 0) move(snow, snow.step, THICKEST_SNOW);
    if (snow.level > 0) draw_snow();
    if (snow_frames > 0 && --snow_frames == 0) snow.step = -SNOW_SPEED;
}

void wm_fade_out(int speed) { fade.step = fade.level < BLACK ? speed : 0; }

void wm_fade_in(int speed) { fade.step = fade.level > 0 ? -speed : 0; }

bool wm_fade_done() { return fade.step == 0; }

int wm_fade_level() { return fade.level; }

void wm_fade_draw() {
    const bool flashes = flash.frames > 0;
    if (flashes) flash.frames--;  // seen or not, or a later fade would begin with it
    if (fade.level == 0) return;
    const uint32_t colour = flashes ? colour_rgb(fade.level, fade.level, fade.level) : colour_argb(fade.level, 0, 0, 0);
    wm_rect_draw(WHOLE_PICTURE, 0, {wm_textures.fade.get(), {}, colour});
}

void wm_overlays_flash_snow() {
    snow.step = SNOW_SPEED;
    snow_frames = SNOW_FRAMES;
}

void wm_flash_on() { flash.frames = FLASH_FRAMES; }

void wm_flash_off() { flash = {}; }

void wm_flash_strong_on() { flash = {FLASH_FRAMES, true}; }

void wm_flash_strong_off() {
    if (flash.strong) wm_flash_off();
}
