// Changing a drawable's colours, texture coordinates and palettes at run time: fades, flashes, tints, scrolling.
// All need a drawable made with GROUP_RECORDS_VERTICES; what starts from the base colours needs LOAD_VERTEX_LIGHTING.
#pragma once

#include <array>
#include <cstdint>

#include "graphics/matrix.h"
#include "graphics/vertex.h"

struct Drawable;
struct RenderState;

// `amount` is the top byte of MeshEffect::colour. Any other number leaves the colours alone.
enum class MeshEffectKind : uint8_t {
    None = 0,
    SetAlpha = 1,  // to the amount
    SetColour = 5,
    DarkenOpaque = 8,  // base x amount / 255, truncated, with alpha 255
    Fade = 9,          // from the colour (amount 0) to the base (amount 255)
    Darken = 10,       // from black to the base
    // These three work on the palette row of a group whose texture has a palette, and only on groups 0 to 15.
    PaletteFade = 11,
    PaletteDarken = 12,
    PaletteTint = 13,  // base x colour / 255
    Restore = 15,      // the base colours
    ColourFunction = 16,
    VertexFunction = 17,
    BaseFunction = 18,
};

enum class UvOperation : uint8_t { None, Restore, Scroll };
enum class VOperation : uint8_t { None, Restore, Mirror };  // Mirror: v = v_scroll - the model's v
enum class DepthMode : uint8_t { Projected, Biased, Fixed };

struct MeshEffect {
    MeshEffectKind kind = MeshEffectKind::None;
    bool use_callback = false;  // a deferred group calls `callback` with its matrix before it is drawn
    UvOperation uv_operation = UvOperation::None;
    VOperation v_operation = VOperation::None;
    bool select_palette = false;  // `palette_number` of `state`
    bool apply_state = false;
    bool use_offset = false;  // instances only, as is the depth mode
    DepthMode depth_mode = DepthMode::Projected;

    uint32_t colour = 0;  // colour_argb(amount, red, green, blue)
    void (*callback)(const MATRIX& matrix) = nullptr;
    void (*colour_function)(uint32_t& colour, const MeshEffect& effect) = nullptr;
    void (*vertex_function)(Vertex& vertex, uint32_t& colour) = nullptr;
    void (*base_function)(uint32_t& base, Vertex& vertex, uint32_t& colour) = nullptr;
    Vec3 offset = {};
    float depth = 0;
    float u_scroll = 0, v_scroll = 0;
    int palette_number = 0;
    RenderState* state = nullptr;
    std::array<uint8_t, 16> palette_rows = {};  // by group

    uint8_t amount() const { return colour_alpha(colour); }
    void set_amount(int amount) { colour = colour_with_alpha(colour, amount); }
    bool needs_projection() const { return use_offset || depth_mode != DepthMode::Projected; }
};

// Switches all operations off and clears the state and the palette rows; colour, functions and values stay.
void d3d_mesh_effect_init(MeshEffectKind kind, MeshEffect& effect);
// To every group, now. The drawable keeps a copy, which its deferred groups apply again when their turn comes.
void d3d_mesh_effect_apply(const MeshEffect& effect, Drawable* drawable);
void d3d_mesh_effect_group(int group, Drawable& drawable, const MeshEffect& effect);

// On every group; nothing for null.
void d3d_mesh_colour_set_all(uint32_t colour, Drawable* drawable);
void d3d_mesh_colours_restore(Drawable* drawable);
void d3d_mesh_colours_save(Drawable* drawable);  // the current colours become the base
void d3d_mesh_modulate_all(uint32_t colour, Drawable* drawable);
void d3d_mesh_add_colour_all(const FloatColour& unit, Drawable* drawable);
// Group 0 only: green and red of each base colour become its blue, masked by the green of `value`.
void d3d_mesh_base_grey(uint32_t value, Drawable* drawable);
