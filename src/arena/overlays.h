// What covers the whole view: flashes, the veil, the black-out and the opening curtains.
#pragma once

#include <optional>

// For this frame only.
enum class ScreenQuadMode { Add, Veil };  // a veil is black, and `red` its opacity
void eff_screen_quad(int red, int green, int blue, ScreenQuadMode mode, float depth);
void eff_screen_flash(int red, int green, int blue);
void eff_screen_darken(int opacity);

// A black band in the device's pixels, whose opacity runs from its top to its bottom.
struct BandAlphas {
    int top = 255, bottom = 255;
};
void eff_band_draw(int x, int y, int width, int height, BandAlphas alphas);

// Tasks of the second pool. The curtains open in 21 frames. The black-out closes in 15 and stays until the fight ends.
void eff_curtain_task_add();
void eff_blackout_task_add();

// The black-out's opacity while it runs; the battle menu dims its own area as much.
inline std::optional<int> btl_blackout_level;
