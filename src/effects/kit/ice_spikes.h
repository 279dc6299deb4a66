// What the two crystals share: their shape, the spikes that come before them, and the darkened stage.
#pragma once

#include "effects/kit/shapes.h"

// A faceted ball, drawn out to two points.
EffectMesh ice_crystal_mesh(Rgb shade = {0, 6, 34}, Rgb lit = {22, 54, 96});

// Six waves rush in from six sides, and the view flashes until they have closed.
constexpr int SPIKES_CLOSED = 26;  // frames
void ice_spikes_close_in(ModelLook spike, Xyz heart, int size);

void ice_darken_until(int frame);
