// Turning render states and blend modes into OpenGL's state.

#include "graphics/blend.h"
#include "graphics/gl/state.h"

namespace {

void gl_switch(GLenum capability, bool on) { on ? glEnable(capability) : glDisable(capability); }

// The new texture decides the colour key switch, but only as a default: this runs before the loop
// in gl_apply_render_state, where a change of STATE_COLOUR_KEY in the same block overrides it.
void apply_texture(const RenderState& state, CurrentSwitches& switches) {
    switches.texture = state.texture;
    if (state.texture && state.has(STATE_TEXTURE)) switches.on[STATE_COLOUR_KEY] = d3d_texture_keyed(*state.texture);
}

// In OpenGL these belong to a texture, so the one that is going to be drawn has to be bound first.
void apply_sampling(const RenderState& state, const CurrentSwitches& switches) {
    if (!switches.texture || !(state.change_mask & state_bits(STATE_BILINEAR, STATE_WRAP_U, STATE_WRAP_V))) return;
    gl_texture_use(switches.texture.get());
    if (state.changes(STATE_BILINEAR)) gl_bilinear_filter(state.has(STATE_BILINEAR));
    if (state.changes(STATE_WRAP_U)) gl_wrap_or_clamp(GL_TEXTURE_WRAP_S, state.has(STATE_WRAP_U));
    if (state.changes(STATE_WRAP_V)) gl_wrap_or_clamp(GL_TEXTURE_WRAP_T, state.has(STATE_WRAP_V));
}

// No culling wins over a direction given in the same block. Turning it off enables nothing by
// itself: culling comes back with a change of STATE_CULL_CLOCKWISE, whose value only picks the
// face that is dropped.
void apply_culling(const RenderState& state, CurrentSwitches& switches) {
    if (state.changes(STATE_NO_CULLING) && state.has(STATE_NO_CULLING)) {
        switches.on[STATE_NO_CULLING] = true;
        glDisable(GL_CULL_FACE);
    } else if (state.changes(STATE_CULL_CLOCKWISE)) {
        switches.on[STATE_CULL_CLOCKWISE] = state.has(STATE_CULL_CLOCKWISE);
        glEnable(GL_CULL_FACE);
        glCullFace(state.has(STATE_CULL_CLOCKWISE) ? GL_FRONT : GL_BACK);
    }
}

// An override replaces the mode only of states that blend, so opaque ones stay opaque.
BlendMode blend_mode_of(const RenderState& state, const EngineContext& ctx) {
    if (!state.has(STATE_BLEND)) return BlendMode::None;
    return ctx.gfx->blend_override ? ctx.gfx->blend_override->blend_mode : state.blend_mode;
}

}  // namespace

// The records are static, so callers own nothing and the pointers stay good. Modes other than Half
// and AddQuarter get the alpha 255.
const BlendRecord* gl_get_blend_mode(BlendMode mode, EngineContext&) {
    static constexpr BlendRecord HALF = {.alpha = 128}, QUARTER = {.alpha = 64}, FULL = {.alpha = 255};
    return mode == BlendMode::Half ? &HALF : mode == BlendMode::AddQuarter ? &QUARTER : &FULL;
}

// Blending is never off: colour keys are texels of alpha 0, which the alpha test keeps out of the depth buffer too.
void gl_apply_preset_state(BlendMode mode, EngineContext& ctx) {
    gl_switches(ctx).blend_mode = mode;
    // The range test relies on Half being the first blend mode and None the last. A value outside
    // is noted in the switches but leaves OpenGL as it was.
    if (mode < BlendMode::Half || mode > BlendMode::None) return;
    // By alpha, a source of alpha 128 mixes about half and half with the picture, and one of 255
    // replaces it. The other modes add source and picture at full strength.
    bool by_alpha = mode == BlendMode::Half || mode == BlendMode::None;
    glEnable(GL_BLEND);
    glBlendFunc(by_alpha ? GL_SRC_ALPHA : GL_ONE, by_alpha ? GL_ONE_MINUS_SRC_ALPHA : GL_ONE);
    gl_switch(GL_ALPHA_TEST, mode == BlendMode::None);
    glAlphaFunc(GL_GREATER, 0);
}

// Only states in the change mask are touched; the rest keep what an earlier block set. The texture
// comes first because apply_sampling binds the one that the switches name.
void gl_apply_render_state(RenderState& state, EngineContext& ctx) {
    CurrentSwitches& switches = gl_switches(ctx);
    if (state.changes(STATE_TEXTURE)) apply_texture(state, switches);
    for (StateId id : {STATE_DITHER, STATE_PERSPECTIVE, STATE_DEPTH_TEST, STATE_DEPTH_WRITE, STATE_COLOUR_KEY,
                       STATE_WRAP_U, STATE_WRAP_V}) {
        if (state.changes(id)) switches.on[id] = state.has(id);
    }
    apply_sampling(state, switches);
    apply_culling(state, switches);
    if (state.changes(STATE_DITHER)) gl_switch(GL_DITHER, state.has(STATE_DITHER));
    if (state.changes(STATE_PERSPECTIVE)) gl_perspective_correction(state.has(STATE_PERSPECTIVE));
    if (state.changes(STATE_DEPTH_TEST)) gl_switch(GL_DEPTH_TEST, state.has(STATE_DEPTH_TEST));
    if (state.changes(STATE_DEPTH_WRITE)) glDepthMask(state.has(STATE_DEPTH_WRITE));
    if (state.changes(STATE_BLEND)) gl_apply_preset_state(blend_mode_of(state, ctx), ctx);
    if (state.changes(STATE_SHADE_MODE)) {
        // Drawing reads this switch to decide whether each vertex sends its colour, so it has to
        // agree with the shade model set below.
        switches.gouraud = state.has(STATE_SHADE_MODE) && state.shade_mode != ShadeMode::Flat;
        glShadeModel(switches.gouraud ? GL_SMOOTH : GL_FLAT);
    }
}
