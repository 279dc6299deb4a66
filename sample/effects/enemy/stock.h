// The shapes and tables that several of the enemies' attacks have, in colours of their own. What is shot points along
// -y.
#pragma once

#include "sample/effects/figures.h"
#include "sample/effects/lights.h"
#include "sample/effects/sheets.h"
#include "sample/effects/signs.h"

namespace sample {

constexpr float FULL_TURN = 6.2831853f;
constexpr int MODEL_SCALE = 25;  // nearly all of their models load with it

// ---- Shapes

Form lying(Form upright);  // from the x-y plane onto the floor
// A cone of streaks round the y axis. It is widest and dark at `wide_y`, and narrow and bright at y = 0.
Form skirt(float narrow, float wide, float wide_y, const ColourRamp& colours, float gain);
// A jagged ribbon of lightning, seen from every side, along `course` (0 to 1).
Form jagged(const std::function<Triple(float)>& course, float swerve, float width, const ColourRamp& colours, int seed);
Form electric_ring(float radius, const ColourRamp& colours, int seed = 0);

// `stem` with 1 to `count` behind it.
void add_models(EffectFolder& folder, const std::string& stem, int count, const std::function<Form(int)>& shape);
void add_rocks(EffectFolder& folder, const std::string& stem, int count, const FormStyle& style);
// TAMA1, TAMA2 and the tail MOTO.
void add_shot_ball(EffectFolder& folder, float radius, const ColourRamp& colours, int tail_scale = MODEL_SCALE);
// The ring WA, the shell SINDOM1 and its light HIKARI.
void add_dome(EffectFolder& folder, const ColourRamp& colours, int shell_scale = MODEL_SCALE);

// ---- Looks

Art flicker(int texels, const ColourRamp& colours, float gain = 0.8f);  // two frames of a glare
Art fragments(const ColourRamp& colours, int frames = 7);
Art fireball(const ColourRamp& colours, float gain = 0.7f, int texels = 48);  // eight frames
Art mottled_stone(int texels);

// Lightning that hangs down from its place. It grows over the first frames of its table, and then has four pictures.
void add_hanging_bolts(EffectFolder& folder, const std::string& table, const std::string& page, ArtStyle style,
                       int growing_frames);
// A table that is longer than its look: each picture is shown `hold` times, and they start over when they have run out.
void add_long_table(EffectFolder& folder, const std::string& table, const std::string& page, const Art& look,
                    int frames, int hold = 1);

}  // namespace sample
