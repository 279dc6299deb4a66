// How a group of polygons or a batch is drawn: switches, texture, shading and blending.
#pragma once

#include <cstdint>
#include <memory>

struct TextureObject;

// The switches of gfx_set_render_state, and the bit numbers of a RenderState's `values` and `change_mask`.
enum StateId : int {
    STATE_WIREFRAME = 0,
    STATE_TEXTURE = 1,
    STATE_BILINEAR = 2,
    STATE_PERSPECTIVE = 3,
    STATE_MODULATE = 4,
    STATE_WRAP_U = 5,
    STATE_WRAP_V = 6,
    STATE_COLOUR_KEY = 8,
    STATE_DITHER = 9,
    STATE_BLEND = 10,
    STATE_ALPHA_TEST = 11,
    STATE_ANTIALIAS = 12,
    STATE_CULL_CLOCKWISE = 13,  // off: counter-clockwise faces are culled
    STATE_NO_CULLING = 14,      // wins over STATE_CULL_CLOCKWISE
    STATE_DEPTH_TEST = 15,
    STATE_DEPTH_WRITE = 16,
    STATE_SHADE_MODE = 17,  // off: flat
    STATE_SPECULAR = 18,
    STATE_LIGHTING = 19,
    STATE_FOG = 20,
    STATE_ADDRESS_WRAP = 21,  // off: clamp
};
constexpr int STATE_ID_COUNT = 22;

template <class... Ids>
constexpr uint32_t state_bits(Ids... ids) {
    return ((uint32_t{1} << ids) | ...);
}

// Data files hold these numbers.
enum class BlendMode : int32_t {
    Half = 0,  // half of the new colour and half of the old
    Add = 1,
    Subtract = 2,  // by name only: the drivers brighten
    AddQuarter = 3,
    None = 4,
    Keep = 6,  // for plyp_set_blend_mode: the mode that the state has
};
constexpr int BLEND_MODE_COUNT = 5;

enum class BlendFactor : uint32_t {
    Zero = 1,
    One = 2,
    InverseSourceColour = 4,
    SourceAlpha = 5,
    InverseSourceAlpha = 6
};
enum class ShadeMode : uint32_t { Flat = 1, Gouraud = 2 };

struct RenderState {
    uint32_t driver_word = 1;
    bool compile_states = true;  // into the group's execute buffer
    uint32_t values = 0;
    uint32_t change_mask = 0xFFFFFFFF;  // the switches that applying this state writes
    int32_t texture_number = 0;
    std::shared_ptr<TextureObject> texture;
    uint32_t texture_words[3] = {};
    ShadeMode shade_mode = ShadeMode::Gouraud;
    uint32_t ambient = 0xFFFFFFFF;
    uint32_t surface_colour_handle = 0;  // 0: none
    BlendFactor source_factor = BlendFactor::One;
    BlendFactor destination_factor = BlendFactor::Zero;
    uint32_t alpha_reference = 0;
    BlendMode blend_mode = BlendMode::None;
    bool depth_sort = false;    // goes to the depth-sorted list while the context sorts
    bool polygon_sort = false;  // ... triangle by triangle
    int32_t blend_alpha = 0;
    uint32_t blend_word = 0;
    uint32_t spare_words[5] = {0, 2, 0, 0, 0};  // only carried from file to file

    bool has(StateId id) const { return values & state_bits(id); }
    bool changes(StateId id) const { return change_mask & state_bits(id); }
    // Gives the switch its value and makes applying the state write it.
    void set(StateId id, bool on) {
        change_mask |= state_bits(id);
        values = on ? values | state_bits(id) : values & ~state_bits(id);
    }
    bool translucent() const { return values & state_bits(STATE_MODULATE, STATE_BLEND); }
};

// The way to give any state a blend mode. With `apply_presets` the driver has the last word on alpha and factors.
// BlendMode::None leaves the device's blending as it is.
void plyp_set_blend_mode(bool apply_presets, BlendMode mode, RenderState& state);

// Makes palette row `row` of the state's texture the current one (row 0 when there is no such row), with its colour
// key.
void d3d_palette_select(int row, const RenderState* state);
