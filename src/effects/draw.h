// Drawing models and sprites. It lasts for one frame, and does nothing in a frame that is not drawn or for a file that
// is missing. How something blends is its entry's matter (program.h).
//
//     eff_draw_model({.model = files.model(RING), .light = Fade{512 * frame}}, {.at = point, .scale = 2048});
//     eff_draw_sprite({.look = files.sprite(FLAME), .frame = frame}, eff_point_matrix(point));
#pragma once

#include "effects/kit/placement.h"
#include "effects/program.h"

struct RsdModel;
struct SfxBatch;

// The two ways to say how much of a model's own colours is seen, and how much of the far colour.
struct Brightness {
    int level;  // 128 is full, 0 gone
};
struct Fade {
    int level;  // 0 is full, 4096 gone
};
struct ModelLight {
    int alpha = 255;

    constexpr ModelLight() = default;
    ModelLight(Brightness brightness);
    ModelLight(Fade fade);
};

struct EffectModelDraw {
    ModelLook model = {};
    ModelLight light = {};
    Rgb far_colour = {};
    bool palette_to_far_colour = false;  // for the software driver, which else tints the palette by that colour
    int scroll_u = 0, scroll_v = 0;      // in 256ths of the texture; only the low byte counts
    bool second_texture = false;         // without one the model keeps its own
    int palette = 0;                     // the texture's row x 64

    EffectTexture texture = {};             // in place of the model's, such as a capture
    std::optional<Xyz> offset = {};         // added to its vertices
    std::optional<float> fixed_depth = {};  // from 0 (near) to 1 (far): 0.999 lies behind everything
    std::optional<float> depth_bias = {};
    std::optional<float> mirror_v = {};  // v becomes this less the model's v
};
void eff_draw_model(const EffectModelDraw& draw, const Placement& placement);
// A quarter, four times: as it is, mirrored along either of two axes, and along both.
void eff_draw_model_mirrored(const EffectModelDraw& draw, Placement placement, int mirror_a, int mirror_b);

// Sprites lie in their x-y plane, and are seen from both sides.
struct EffectSpriteDraw {
    SpriteLook look = {};
    int frame = 0;  // beyond a table's end: its last
    Rgb tint = FULL_TINT;
};
void eff_draw_sprite(const EffectSpriteDraw& draw, const Placement& placement);

struct EffectQuadDraw {
    EffectTexture texture = {};
    TextureCell cell = {};
    Rgb tint = FULL_TINT;
};
void eff_draw_sprite_quad(const EffectQuadDraw& draw, const Placement& placement);

// What lies behind a look in this frame, or null. Don't keep it.
RsdModel* eff_model_of(const ModelLook& look);
SfxBatch* eff_batch_of(const EffectTexture& texture, bool for_packets);

// A tint as the device takes it.
uint32_t eff_device_tint(Rgb tint, int alpha);
