#include "arena/overlays.h"

#include "arena/screen.h"
#include "arena/tasks.h"
#include "graphics/draw.h"
#include "model/packet.h"

namespace {

constexpr float FLASH_DEPTH = 0.1f;
constexpr int OPAQUE = 255;
constexpr BandAlphas SOLID = {OPAQUE, OPAQUE}, FADING_DOWN = {OPAQUE, 0}, FADING_UP = {0, OPAQUE};

// Over everything else. The packets' alphas last until they are changed, so they are put back for the effects.
void draw_black(GpuPacket auto packet, BandAlphas alphas, float depth) {
    gpu_packet_set_semi_transparent(true, packet);
    gpu_set_semi_trans_mode(GPU_MODE_ALPHA);
    gpu_use_alt_translucent_set(true);
    gpu_set_vertex_alphas(alphas.top, alphas.top, alphas.bottom, alphas.bottom);
    gpu_set_screen_depth(depth, 1);
    gpu_draw_primitive(packet);
    gpu_set_vertex_alphas(OPAQUE, OPAQUE, OPAQUE, OPAQUE);
}

// Two halves with soft edges, which part from the middle of the view. In the units of the 320x240 layout.
struct Curtains {
    static constexpr int FRAMES = 21, SPEED = 4, SOFT_EDGE = 33, MIDDLE = BTL_VIEW_HEIGHT / 2;

    bool run(int frame) const {
        if (frame == FRAMES) return false;
        const int upper_edge = MIDDLE - frame * SPEED, lower_edge = MIDDLE + frame * SPEED;
        band(upper_edge - MIDDLE, upper_edge - SOFT_EDGE, SOLID);
        band(upper_edge - SOFT_EDGE, upper_edge, FADING_DOWN);
        band(lower_edge, std::min(lower_edge + SOFT_EDGE, BTL_VIEW_HEIGHT), FADING_UP);
        band(lower_edge + SOFT_EDGE, BTL_VIEW_HEIGHT, SOLID);
        return true;
    }

    static void band(int top, int bottom, BandAlphas alphas) {
        if (bottom <= top) return;
        eff_band_draw(btl_screen.x, btl_screen.y + top * btl_pixel_scale, btl_screen.width,
                      (bottom - top) * btl_pixel_scale, alphas);
    }
};

struct Blackout {
    static constexpr int FRAMES = 15, STEP = 16;

    bool run(int frame) const {
        btl_blackout_level = frame < FRAMES ? frame * STEP : OPAQUE;
        eff_screen_darken(*btl_blackout_level);
        return true;
    }
};

}  // namespace

void eff_screen_quad(int red, int green, int blue, ScreenQuadMode mode, float depth) {
    POLY_F4 quad = {.colour = {}};
    gpu_packet_set_area(btl_screen.x, btl_screen.y, btl_screen.right + 1, btl_screen.bottom + 1, quad);
    if (mode == ScreenQuadMode::Veil) return draw_black(quad, {red, red}, depth);
    quad.colour = {uint8_t(red), uint8_t(green), uint8_t(blue), GPU_SEMI_TRANSPARENT};
    gpu_set_screen_depth(depth, 1);
    gpu_draw_primitive(quad);
}

void eff_screen_flash(int red, int green, int blue) {
    eff_screen_quad(red, green, blue, ScreenQuadMode::Add, FLASH_DEPTH);
}

void eff_screen_darken(int opacity) { eff_screen_quad(opacity, 0, 0, ScreenQuadMode::Veil, 0); }

void eff_band_draw(int x, int y, int width, int height, BandAlphas alphas) {
    POLY_G4 band;
    gpu_packet_set_area(x, y, x + width, y + height, band);
    draw_black(band, alphas, 0);
}

void eff_curtain_task_add() { eff_task_add_essential(Curtains{}, eff_second_pool); }
void eff_blackout_task_add() { eff_task_add_essential(Blackout{}, eff_second_pool); }
