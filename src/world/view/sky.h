// Behind the ground: a gradient down to the horizon, a band of clouds that turns with the camera, and a sprite.
#pragma once

void wm_sky_reset();
void wm_sky_sprite_set(bool on);
void wm_sky_frame();

int wm_sky_band_offset();  // in texels
