// The world among stars and nebulae, and the sun that rises behind it.
#include "arena/camera/view.h"
#include "arena/screen.h"
#include "effects/kit/eased.h"
#include "effects/kit/pen.h"
#include "effects/summons/ray_from_space/scenes.h"
#include "engine/numbers.h"

namespace ray_from_space {
namespace {

// The keys at 109 and 110 bring full darkness within one frame. It stays until 200 and lifts over
// the 55 frames up to 255.
void draw_earth(const PsxMatrix& view, int age) {
    constexpr Ramp DARKNESS = {{109, 0}, {110, 4096}, {200, 4096}, {255, 0}};
    constexpr int SCALE = 3 * PSX_ONE;
    const Fade fade = {DARKNESS(age)};
    eff_draw_model({files.model(EARTH), fade}, {.scale = SCALE, .in = in_view(view)});
    // The air shares the earth's scale and fade, so the two stay together, but it creeps round by
    // 4 of 4096 a frame, one turn in 1024 frames.
    eff_draw_model({files.model(AIR), fade}, {.angles = {0, -4 * age, 0}, .scale = SCALE, .in = in_view(view)});
}

// They turn with the view, but keep their distance.
void draw_stars(PsxMatrix view) {
    // Only the translation is replaced, so the rotation of the view still turns the stars while
    // they stay 15000 away.
    eff_draw_model({files.model(STARS)}, {.scale = 1792, .in = in_view(psx_trans_matrix(view, {0, 0, 15000}))});
}

// How far what lies on the screen has slid, by the way in which the view looks.
Xyz slide_of(const PsxMatrix& view) {
    // Builds a turn about the x axis from the view's own m[4] and m[5], to take the tilt out
    // before the yaw is read.
    PsxMatrix unpitched = psx_matrix_identity();
    unpitched.m[4] = unpitched.m[8] = view.m[4];
    unpitched.m[7] = view.m[5];
    unpitched.m[5] = int16_t(-view.m[5]);
    // The factor is passed as a copy, because the product is written into the same matrix.
    psx_mul_matrix0(view, PsxMatrix(unpitched), unpitched);
    const int yaw = psx_atan2(unpitched.m[8], unpitched.m[2]);
    const int pitch = psx_atan2(view.m[5], eff_length({view.m[2], 0, view.m[6]}));
    // Two units of angle make one unit of slide. A full turn of 4096 gives 2048, which the
    // backdrop halves to 1024, just eight tiles, so its pattern fits when the yaw wraps.
    return {yaw >> 1, pitch >> 1, 0};
}

void draw_nebulae(const PsxMatrix& view) {
    // MARGIN is as wide as the largest nebula, so each can leave fully at the left or top before
    // it wraps. With x = 200 and a slide of 100 it lands at 100 - 128 = -28.
    constexpr int TILE = 128, TILE_TEXELS = 255, ROUND = 768, MARGIN = 128;
    constexpr struct { int x, y, side; } NEBULAE[] = {{200, 900, 96}, {800, 500, 128}, {500, 100, 64}};
    const Xyz slide = slide_of(view);

    const Pen backdrop = Pen::on_screen({.texture = files.texture(BACKDROP), .palette = 0x7888}, {.depth = 0.9999f});
    // Starts up to one tile outside the view, so no gap opens at the edge: a slide of 100 gives 50
    // - 128 = -78, then 50, 178 and so on.
    for (int y = modulo(slide.y / 2, TILE) - TILE; y < BTL_VIEW_HEIGHT; y += TILE)
        for (int x = modulo(slide.x / 2, TILE) - TILE; x < BTL_VIEW_WIDTH; x += TILE)
            backdrop.rectangle(x, y, TILE, TILE, FULL_TINT, {0, 0, TILE_TEXELS, TILE_TEXELS});
    for (int entry = FIRST_NEBULA; const auto& [x, y, side] : NEBULAE)
        Pen::on_screen({.texture = files.texture(entry++)}, {.depth = 0.999f})
            .rectangle(modulo(x - slide.x, ROUND) - MARGIN, modulo(y - slide.y, ROUND) - MARGIN, side, side, FULL_TINT);
}

// A disc through the world's middle, which slides out from behind it.
void add_rising_disc(const Show& show, int entry, int scale, int runs, int rise_frames, Xyz from, Xyz to) {
    eff_show(runs, [=](Frame frame) {
        Placement placement = show.billboard({}, scale);
        placement.nudge = eff_mix(from, to, eff_eased(frame, rise_frames, 384));
        eff_draw_model({files.model(entry)}, placement);
    });
}

void add_lens_flare(const Show& show) {
    // The tint holds for 3 frames and dims for 22, which fills the 25 runs.
    eff_show(25, [=](Frame frame) {
        constexpr struct { int sprite, distance; } SPOTS[] = {{0, 2000}, {1, 1500}, {3, 1000}, {2, 500}, {3, 200}};
        constexpr int SLANT = 640;
        Xyz centre = eff_point_to_camera(show.world({}));
        // Only the z of the vector back to the eye is used: it pulls the flare nearer, in front of
        // the discs, without shifting it sideways.
        centre += Xyz(-1700, -4500, eff_with_length(centre, -5000).z);
        for (const auto& [sprite, distance] : SPOTS) {
            // The spots shoot out of the centre in three frames, all along one slanted line: 2000
            // is reached by way of 666 and 1333.
            const int out = Ramp{{0, 0}, {3, distance}}(frame);
            eff_draw_sprite(
                {.look = files.sprite(FIRST_LENS + sprite), .tint = dimming(3, 22)(frame)},
                {.at = centre + Xyz(eff_sin(SLANT, out), eff_cos(SLANT, out), 0), .scale = 8192, .in = in_camera()});
        }
    });
}

}  // namespace

// Nothing else is seen while it spins, so the spin is not the camera's but only that of what is drawn here.
void show_space(const Show& show) {
    eff_show(550, [=](Frame frame) {
        // Four quarter turns of 45 frames each end at 4096, which is the same direction as 0, so
        // nothing jumps when the spin stops.
        constexpr Eased SPIN = {{20, 0}, {65, 1024, -511}, {110, 2048, 767}, {155, 3072, -1023}, {200, 4096, 767}};
        // The spin is the outermost factor, applied after the camera, so the world swings round
        // the eye and not round its own middle.
        const PsxMatrix view =
            psx_comp_matrix(eff_matrix({0, SPIN(frame), 0}), psx_comp_matrix(btl_camera_matrix, show.matrix));
        draw_earth(view, frame);
        draw_stars(view);
        draw_nebulae(view);
    });
}

// These 24 runs only start things, the last at frame 23; the discs and the flare run on as their
// own shows. Both discs end together, as 0 + 110 = 6 + 104.
void raise_sun(const Show& show) {
    eff_show(24, [=](Frame frame) {
        if (frame.at(0)) add_rising_disc(show, CORONA, 10240, 110, 30, {-400, -500, 0}, {-900, -1200, 0});
        if (frame.at(6)) add_rising_disc(show, SUN, 12288, 104, 60, {-1200, -3000, 0}, {-2450, -4500, 0});
        if (frame.at(23)) add_lens_flare(show);
    });
}

}  // namespace ray_from_space
