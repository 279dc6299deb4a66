#include "effects/limits/lock_on/sights.h"

#include "arena/screen.h"
#include "effects/kit/kit.h"
#include "effects/kit/pen.h"

namespace {

constexpr int SCAN_FRAMES = 65, CLOSING = 5;

// Over a point of the field and moved by units of the screen, at the distance at which a texel is such a unit.
Placement on_glass(Xyz point, int right, int down, int scale) {
    constexpr int TEXEL = 8;
    const Xyz seen = eff_point_to_camera(point);
    const Xyz spot = seen.scaled(TEXEL * btl_projection_distance, seen.z);
    return {.at = spot + Xyz(right, down, 0) * TEXEL, .scale = scale, .in = in_camera()};
}

void draw_crosshair(const ScreenSpot& spot, int reach) {
    const Pen pen = Pen::on_screen();
    const int x = int(spot.x), y = int(spot.y);
    const auto line = [&](int left, int top, int right, int bottom) {
        left = std::max(left, 0), top = std::max(top, 0);
        right = std::min(right, BTL_VIEW_WIDTH - 1), bottom = std::min(bottom, BTL_VIEW_HEIGHT - 1);
        if (left <= right && top <= bottom) pen.rectangle(left, top, right - left + 1, bottom - top + 1, 255);
    };
    line(x, y - reach, x, y + reach);
    line(x - reach, y, x + reach, y);
}

void draw_corners(const ModelLook& corner, Xyz point, Frame frame) {
    if (frame.at(8, 10, 12)) return;
    const int open = std::max(CLOSING - frame, 0);
    for (int mirror : {0, MIRROR_X, MIRROR_Y, MIRROR_X | MIRROR_Y}) {
        Placement place =
            on_glass(point, (mirror & MIRROR_X ? -16 : 16) * open, (mirror & MIRROR_Y ? 12 : -12) * open, 512);
        place.mirror = mirror;
        eff_draw_model({corner}, place);
    }
}

// Its two halves curve in from opposite sides.
void draw_lock_mark(const SpriteLook& halves, Xyz point, Xyz from, int frame) {
    const int progress = std::min(frame, CLOSING) * PSX_ONE / CLOSING;
    const Xyz apart = from.scaled(PSX_ONE - progress) - Xyz(eff_sin(progress / 2, 50), 0, 0);
    for (int half : {0, 1}) {
        const Xyz own = half ? -apart : apart;
        eff_draw_sprite({halves, half}, on_glass(point, own.x, own.y, PSX_ONE - progress / 2));
    }
}

void lock_on(const SightsLook& look, Xyz point, int frames) {
    constexpr Ramp REACH = {{CLOSING, BTL_VIEW_WIDTH}, {2 * CLOSING, 16}};
    const Xyz mark_from = {rand_from(80, 40), rand_from(60, 30), 0};
    eff_show(frames, [=, cross = eff_world_point(in_camera(), {0, 0, 5000})](Frame frame) mutable {
        cross = eff_mix(cross, point, std::min<int>(frame, CLOSING) * PSX_ONE / CLOSING);
        const std::optional<ScreenSpot> spot = eff_project(cross);
        if (!spot) return;
        draw_crosshair(*spot, REACH(frame));
        if (frame < CLOSING) return;
        draw_corners(look.corner, point, {frame - CLOSING});
        draw_lock_mark(look.mark, point, mark_from, frame - CLOSING);
    });
}

}  // namespace

void eff_close_sights(const SightsLook& look, RowMask targets) {
    eff_show(SCAN_FRAMES + 1, [](Frame) {
        Pen::on_screen().rectangle(0, 0, BTL_VIEW_WIDTH, BTL_VIEW_HEIGHT, {192, 0, 0});
    });
    // All sights go out together.
    eff_fan_out(targets, CLOSING, [look, left = SCAN_FRAMES](int row) mutable {
        lock_on(look, eff_hit_point(row), left);
        left -= CLOSING;
    });
}
