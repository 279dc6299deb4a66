// The picture stands still, glows red, and sways in strips.
#include "arena/overlays.h"
#include "arena/screen.h"
#include "effects/kit/screen_picture.h"
#include "effects/summons/fire_dive/scenes.h"

namespace fire_dive {
namespace {

constexpr int STRIP_HEIGHT = 8, STRIP_WIDTH = ScreenPicture::WIDTH / 2;
constexpr float DEPTH = 0.1f;

void draw_strip(const ScreenPicture& picture, int left, int top, int age, int red) {
    // The last strip is cut short where the view's height is no multiple of eight.
    const int bottom = std::min(top + STRIP_HEIGHT, BTL_VIEW_HEIGHT);
    // The shift depends on the line alone, so neighbouring strips agree on their common edge and
    // no gaps open. A sine of 4096 gives 4 pixels, and 512 rounds. A wave is 64 lines long and
    // travels 8 lines a frame.
    const auto swayed = [&](int x, int y) { return Xyz(x + ((psx_sin((y + 8 * age) * 64) + 512) >> 10), y, 0); };
    const ScreenPicture::Tile strip = picture.tile(left, top, STRIP_WIDTH, bottom - top);
    const int right = left + STRIP_WIDTH;
    strip.draw(Pen::on_screen(strip.paint, {.depth = DEPTH}),
               {swayed(left, top), swayed(right, top), swayed(left, bottom), swayed(right, bottom)},
               {FULL_TINT + red, FULL_TINT, FULL_TINT});
}

}  // namespace

// The red peaks at age 5, and the flash and the strips take it from the same ramp.
void wobble_the_screen() {
    eff_show(10, [picture = ScreenPicture()](Frame age) {
        constexpr Ramp RED = {{0, 0}, {5, 127}, {10, 0}};
        if (age.at(0)) return;  // the picture is still being taken
        eff_screen_flash(RED(age), 0, 0);
        for (int top = 0; top < BTL_VIEW_HEIGHT; top += STRIP_HEIGHT)
            for (int left : {0, STRIP_WIDTH}) draw_strip(picture, left, top, age, RED(age));
    });
}

}  // namespace fire_dive
