// What lies behind and over everything: the stars, the flare in the lens, and the white between two scenes.
#include "arena/camera/view.h"
#include "effects/enemy/swelling_sun/scenes.h"
#include "effects/kit/flash.h"
#include "effects/kit/pen.h"
#include "model/packet.h"

namespace swelling_sun {
namespace {

constexpr int FIRST_PALETTE = 0x7800, PALETTE_ROW = 64;

// It turns with the camera, but doesn't move with it. Its size is on the screen.
struct Star {
    Vec3 direction;
    int u, v, size, palette_row;
    int corner = 0;  // from its place
};

// Each of 200 stands four times, a quarter turn apart. The last two are clouds.
std::vector<Star> scatter_stars() {
    constexpr int SIZE = 16;
    std::vector<Star> stars;
    for (int n = 0; n < 200; n++) {
        const Xyz at = eff_turned({0, 0, rand_from(10000, 20000)}, {rand_angle(), rand_angle(), 0}, Order::Xyz);
        const int u = SIZE * rand_below(5), row = rand_from(1, 3);
        for (int turn = 0; turn < PSX_TURN; turn += QUARTER_TURN)
            stars.push_back({eff_turned(at, {0, turn, 0}).floats(), u, 0, SIZE, row, -SIZE / 2});
    }
    stars.push_back({{3000, 0, 3000}, 0, 16, 64, 30});
    stars.push_back({{-2000, 0, -2000}, 0, 128, 127, 31});
    return stars;
}

void draw_stars(const std::vector<Star>& stars) {
    const MATRIX camera = psx_matrix_to_float(btl_camera_matrix);
    for (const Star& star : stars) {
        const Vec3 seen = mat_rotate_col(camera, star.direction);
        const bool near_the_view = std::abs(seen.x) < 0.6f * seen.z && std::abs(seen.y) < 0.5f * seen.z;
        const std::optional<ScreenSpot> spot = near_the_view ? eff_project_from_camera(seen) : std::nullopt;
        if (!spot) continue;
        Pen::on_screen({.texture = files.texture(STARS), .palette = FIRST_PALETTE + PALETTE_ROW * star.palette_row},
                       *spot)
            .rectangle(star.corner, star.corner, star.size, star.size, FULL_TINT, {star.u, star.v});
    }
}

void draw_cosmos() {
    PsxMatrix round_the_eye = btl_camera_matrix;
    psx_trans_matrix(round_the_eye, {0, 0, 2000});
    eff_draw_model({files.model(COSMOS)}, {.scale = 24576, .in = in_view(round_the_eye)});
}

}  // namespace

void show_stars(int frames) {
    eff_timeline(frames, [stars = scatter_stars()](Frame) {
        if (!gpu_enabled()) return;
        draw_cosmos();
        draw_stars(stars);
    });
}

// Six lights on a line that runs out from the sun. Each picture has its own palette row.
void show_lens_flare() {
    eff_show(30, [reach = Xyz(), speed = Xyz(300, -300, -300)](Frame frame) mutable {
        constexpr int PICTURES[] = {3, 1, 2, 3, 1, 0};
        for (int n = 1; int picture : PICTURES) {
            eff_draw_sprite(
                {files.sprite(LENS).with_palette(PALETTE_ROW * picture), picture, eff_cos(34 * frame, FULL_TINT)},
                {.at = eff_point_to_camera({}) + reach.scaled(n++, 6), .scale = 12288, .in = in_camera()});
        }
        speed -= speed / 6;
        reach += speed;
    });
}

void white_flash(int frames) { eff_flash(frames, {{frames - 20, 255}, {frames, 0, Curve::Quickening}}); }

void white_pulse(int frames) {
    eff_flash(frames, {{0, 0}, {20, 255, Curve::Slowing}, {frames - 20, 255}, {frames, 0, Curve::Quickening}});
}

}  // namespace swelling_sun
