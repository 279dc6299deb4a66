#include "effects/fades.h"

#include <algorithm>

#include "arena/overlays.h"
#include "arena/stage_motion.h"
#include "arena/tasks.h"

namespace {

constexpr int FRACTION = 1 << 16;  // both tasks count in such parts

struct ScreenFlash {
    int level = 0, rate = 0;

    bool run(int) {
        level += rate;
        if (level <= 0) return false;
        if (level >= FRACTION) {
            level = FRACTION - 1;
            rate = 0;
        }
        eff_screen_flash(grey(), grey(), grey());
        return true;
    }
    int grey() const { return level >> 8; }
};

struct StageFade {
    int64_t from = 0, step = 0;
    int frames = 1;

    bool run(int frame) {
        eff_stage_fade_level = int((from + step * (frame + 1)) / FRACTION);
        return frame + 1 < frames;
    }
};

TaskHandle<ScreenFlash> flash;
TaskHandle<StageFade> stage_fade;

void set_stage_colour(Rgb colour) {
    const auto channel = [](int value) { return uint8_t(std::clamp(value, 0, 255)); };
    eff_stage_fade_colour = {channel(colour.r), channel(colour.g), channel(colour.b)};
}

}  // namespace

void eff_flash_fade_start(int frames) {
    if (!flash) flash = eff_task_add_essential(ScreenFlash{});
    *flash.get() = {.rate = std::max(FRACTION / std::max(frames, 1), 1)};
}

void eff_flash_fade_back(int frames) {
    if (flash) flash->rate = -std::max(flash->level / std::max(frames, 1), 1);
}

int eff_flash_level() { return flash ? flash->grey() : 0; }

void eff_stage_fade(int level, int frames) {
    if (stage_fade) return;
    frames = std::max(frames, 1);
    const int64_t from = int64_t{eff_stage_fade_level} * FRACTION;
    stage_fade = eff_task_add_essential(StageFade{from, (int64_t{level} * FRACTION - from) / frames, frames});
}

void eff_stage_fade(int level, int frames, Rgb colour) {
    set_stage_colour(colour);
    eff_stage_fade(level, frames);
}

void eff_stage_fade_set(int level, Rgb colour) {
    set_stage_colour(colour);
    eff_stage_fade_level = level;
}
