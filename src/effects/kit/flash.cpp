#include "effects/kit/flash.h"

#include <algorithm>

#include "arena/overlays.h"
#include "effects/kit/timeline.h"

void eff_flash(int runs, const Ramp& red, const Ramp& green, const Ramp& blue) {
    eff_show(runs, [=](Frame frame) {
        const auto level = [&](const Ramp& ramp) { return std::clamp(ramp(frame), 0, 255); };
        eff_screen_flash(level(red), level(green), level(blue));
    });
}

void eff_flash(int runs, Rgb colour, const Ramp& level) {
    eff_show(runs, [=](Frame frame) {
        const Rgb added = colour.scaled(level(frame), 255);
        eff_screen_flash(added.r, added.g, added.b);
    });
}
