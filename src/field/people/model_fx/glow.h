// The gleam of things worth picking up: a light that waits, sweeps round the model, pauses and sweeps once more.
#pragma once

#include "field/people/models.h"

// The light's orbit and timing. Each coordinate is a sine of 4096, shifted right.
struct GlowPreset {
    int angle_step = 16;  // 256 is a full turn
    int hold = 100;       // frames between two pairs of sweeps
    int radius = 2048;
    int x_shift = 4, y_shift = 4, z_shift = 5;
    int z_offset = 0;

    bool operator==(const GlowPreset&) const = default;
};

// Models are known by the sizes of their parts.
struct PartSize {
    int vertices = 0, polygons = 0;
    bool operator==(const PartSize&) const = default;
};
GlowPreset fent_glow_preset(std::span<const PartSize> parts);

enum class GlowPhase { Wait, Sweep, Pause, SecondSweep };

struct Glow {
    GlowPreset preset;
    GlowPhase phase = GlowPhase::Wait;
    int angle = 0, counter = 0;
};

Glow fent_glow_set_up(const FieldModelRender& model);

// The first step lights the model from every point of the orbit; from then on those colours are only copied.
void fent_fx_glow_step(Glow& glow, FieldModelRender& model);
