/*
 * Translates a `RenderState` into pairs of device state and value, and sets them on the device
 * when there is a second-generation one. A change mask decides which pairs are produced, while the
 * state's own bits decide their values. Switching a single state goes through the same translation
 * where it can; without that device it draws a prepared state-block drawable instead. Blend modes
 * are matched against the device's capabilities, and the texture and preset helpers at the end
 * hand over to the general state-block code.
 */
#include "graphics/d3d/states.h"

#include "graphics/blend.h"
#include "graphics/d3d/caps_report.h"
#include "graphics/d3d/device.h"
#include "graphics/d3d/driver.h"
#include "graphics/draw.h"

namespace {

// One way to get a blend mode. It is usable only if the device offers both the source and the
// destination factor.
struct BlendCandidate {
    BlendMode mode;
    BlendRecord record;
};

using enum BlendFactor;

// For each mode the best comes first.
constexpr BlendCandidate BLEND_CANDIDATES[] = {
    {BlendMode::Half, {1, true, 128, SourceAlpha, InverseSourceAlpha}},
    {BlendMode::Half, {1, true, 128, SourceAlpha, SourceAlpha}},
    {BlendMode::Add, {1, false, 255, One, One}},
    {BlendMode::Add, {1, false, 128, SourceAlpha, One}},
    {BlendMode::Add, {1, true, 128, SourceAlpha, InverseSourceAlpha}},
    {BlendMode::Subtract, {1, false, 255, InverseSourceColour, One}},
    {BlendMode::AddQuarter, {1, false, 64, SourceAlpha, One}},
};

// Factors are numbered from 1 in the order of their capability bits.
bool device_has(BlendFactor factor, uint32_t blend_caps) { return blend_caps >> (static_cast<int>(factor) - 1) & 1; }

// What gfx_set_render_state can switch as a state with that one bit would.
constexpr uint32_t PLAIN_SWITCHES =
    state_bits(STATE_WIREFRAME, STATE_BILINEAR, STATE_PERSPECTIVE, STATE_WRAP_U, STATE_WRAP_V, STATE_COLOUR_KEY,
               STATE_DITHER, STATE_BLEND, STATE_ANTIALIAS, STATE_CULL_CLOCKWISE, STATE_NO_CULLING, STATE_DEPTH_TEST,
               STATE_DEPTH_WRITE, STATE_SPECULAR);

// The pairs are set in list order, so if a device state occurs twice the later value holds.
void set_render_states(const DeviceStates& states, IDirect3DDevice2& device) {
    for (auto [state, value] : states.all()) device.SetRenderState(static_cast<D3DRenderState>(state), value);
}

}  // namespace

// With a full mask this adds at most 25 pairs. `DeviceStates::add` checks no bound, so whatever is
// added here must keep the total within its 32.
DeviceStates d3d_render_states(const RenderState& state, uint32_t mask, const RenderState& blending,
                               const EngineContext& ctx) {
    DeviceStates out;
    // The mask says whether a pair is produced, the state what its value is. A bit in the mask
    // that the state lacks therefore switches the feature off, while a bit outside the mask leaves
    // the device as it is.
    auto changes = [&](StateId id) { return (mask & state_bits(id)) != 0; };
    auto add_switch = [&](StateId id, D3DRenderState device_state) {
        if (changes(id)) out.add(device_state, state.has(id));
    };

    if (changes(STATE_WIREFRAME)) {
        out.add(D3DRENDERSTATE_FILLMODE, state.has(STATE_WIREFRAME) ? D3DFILL_WIREFRAME : D3DFILL_SOLID);
    }
    if (changes(STATE_TEXTURE)) {
        // A state that asks for a texture but holds none is treated like one without: no colour
        // key, and handle 0, which means no texture to the device.
        const TextureObject* texture = state.has(STATE_TEXTURE) ? state.texture.get() : nullptr;
        out.add(D3DRENDERSTATE_COLORKEYENABLE, texture && d3d_texture_keyed(*texture));
        out.add(D3DRENDERSTATE_TEXTUREHANDLE, texture ? texture->handle : 0);
    }
    add_switch(STATE_DITHER, D3DRENDERSTATE_DITHERENABLE);
    if (changes(STATE_BILINEAR)) {
        // An emulated device gets nearest filtering even if bilinear is asked for.
        uint32_t filter = state.has(STATE_BILINEAR) && !ctx.use_emulated_device ? D3DFILTER_LINEAR : D3DFILTER_NEAREST;
        out.add(D3DRENDERSTATE_TEXTUREMAG, filter);
        out.add(D3DRENDERSTATE_TEXTUREMIN, filter);
    }
    add_switch(STATE_PERSPECTIVE, D3DRENDERSTATE_TEXTUREPERSPECTIVE);
    // No culling goes before a direction. If it is only switched off, no pair comes from here
    // unless the mask also has `STATE_CULL_CLOCKWISE`, because the direction to return to would be
    // unknown.
    if (changes(STATE_NO_CULLING) && state.has(STATE_NO_CULLING)) {
        out.add(D3DRENDERSTATE_CULLMODE, D3DCULL_NONE);
    } else if (changes(STATE_CULL_CLOCKWISE)) {
        out.add(D3DRENDERSTATE_CULLMODE, state.has(STATE_CULL_CLOCKWISE) ? D3DCULL_CW : D3DCULL_CCW);
    }
    add_switch(STATE_DEPTH_TEST, D3DRENDERSTATE_ZENABLE);
    // The comparison is set along with the test, even when the test goes off. LESSEQUAL lets later
    // geometry at the same depth draw over earlier.
    if (changes(STATE_DEPTH_TEST)) out.add(D3DRENDERSTATE_ZFUNC, D3DCMP_LESSEQUAL);
    add_switch(STATE_DEPTH_WRITE, D3DRENDERSTATE_ZWRITEENABLE);
    add_switch(STATE_COLOUR_KEY, D3DRENDERSTATE_COLORKEYENABLE);  // after the texture's own key, so that it wins
    if (changes(STATE_BLEND)) {
        bool on = state.has(STATE_BLEND);
        out.add(D3DRENDERSTATE_BLENDENABLE, on);
        // With blending off the factors are One and Zero, which write the source unchanged. The
        // casts rely on `BlendFactor` having the device's own numbering.
        out.add(D3DRENDERSTATE_SRCBLEND, static_cast<uint32_t>(on ? blending.source_factor : One));
        out.add(D3DRENDERSTATE_DESTBLEND, static_cast<uint32_t>(on ? blending.destination_factor : Zero));
    }
    if (changes(STATE_MODULATE)) out.add(D3DRENDERSTATE_TEXTUREMAPBLEND, D3DTBLEND_MODULATE);
    if (changes(STATE_ALPHA_TEST)) {
        out.add(D3DRENDERSTATE_ALPHATESTENABLE, state.has(STATE_ALPHA_TEST));
        // The comparison is strict, so a pixel whose alpha equals the reference is dropped. When
        // the test is off, ALWAYS lets everything through.
        out.add(D3DRENDERSTATE_ALPHAFUNC, state.has(STATE_ALPHA_TEST) ? D3DCMP_GREATER : D3DCMP_ALWAYS);
        out.add(D3DRENDERSTATE_ALPHAREF, state.alpha_reference);
    }
    add_switch(STATE_ANTIALIAS, D3DRENDERSTATE_ANTIALIAS);
    add_switch(STATE_FOG, D3DRENDERSTATE_FOGENABLE);
    add_switch(STATE_SPECULAR, D3DRENDERSTATE_SPECULARENABLE);
    if (changes(STATE_SHADE_MODE)) {
        ShadeMode mode = state.has(STATE_SHADE_MODE) ? state.shade_mode : ShadeMode::Flat;
        out.add(D3DRENDERSTATE_SHADEMODE, static_cast<uint32_t>(mode));
    }
    add_switch(STATE_WRAP_U, D3DRENDERSTATE_WRAPU);
    add_switch(STATE_WRAP_V, D3DRENDERSTATE_WRAPV);
    return out;
}

// There is no mask here and both pairs are always produced, so the caller has to check
// `STATE_LIGHTING` first. With lighting off the material handle is 0, meaning no material.
DeviceStates d3d_light_states(const RenderState& state) {
    DeviceStates out;
    out.add(D3DLIGHTSTATE_MATERIAL, state.has(STATE_LIGHTING) ? state.surface_colour_handle : 0);
    out.add(D3DLIGHTSTATE_AMBIENT, state.ambient);
    return out;
}

// Returns the first candidate whose two factors the device supports, or null if none fits or flat
// alpha is missing. If the device has SourceAlpha but not One as a source, and One as a
// destination, Add skips its first record and gets the second, with 128 instead of 255. The
// pointer leads into the constant table, so it stays valid and is not to be freed.
const BlendRecord* d3d_get_blend_mode(BlendMode mode, EngineContext& ctx) {
    const D3dState& d3d = d3d_state(ctx);
    if (!(d3d.hal_alpha_caps & ALPHA_FLAT)) return nullptr;
    const D3DPrimCaps& caps = d3d.hal_device_desc.triangle_caps;
    for (const auto& [candidate_mode, record] : BLEND_CANDIDATES) {
        if (candidate_mode == mode && device_has(record.source, caps.source_blend) &&
            device_has(record.destination, caps.dest_blend)) {
            return &record;
        }
    }
    return nullptr;
}

// Ids out of range are ignored, and so are those with no branch below, such as the texture or the
// alpha test, which need more than a bit.
void d3d_set_render_state(StateId id, bool on, EngineContext& ctx) {
    if (id < 0 || id >= STATE_ID_COUNT) return;
    IDirect3DDevice2* device = d3d_state(ctx).d3d_device2;
    if (!device) {
        D3dStateBlocks* blocks = ctx.gfx->state_blocks.get();
        // Without the second device there is no call to set a state, so a drawable prepared for
        // this id and value is run through the execute-buffer walk. Before the blocks exist,
        // nothing happens.
        if (blocks) d3d_draw_drawable_any((on ? blocks->on : blocks->off)[id].drawable.get(), ctx);
    } else if (id == STATE_ADDRESS_WRAP) {
        device->SetRenderState(D3DRENDERSTATE_TEXTUREADDRESS, on ? D3DTADDRESS_WRAP : D3DTADDRESS_CLAMP);
    } else if (id == STATE_BLEND && on) {
        device->SetRenderState(D3DRENDERSTATE_BLENDENABLE, true);  // with the factors as they are
    } else if (state_bits(id) & PLAIN_SWITCHES) {
        // The mask starts empty so that only the bits set below reach the device. Blending gets
        // here only to be switched off, so the factors of this otherwise empty state are never
        // used.
        RenderState state{.change_mask = 0};
        state.set(id, on);
        // Puts the culling direction into the mask as well. Switching no culling off then gives
        // D3DCULL_CCW, where otherwise no pair would be produced; switching it on still gives
        // D3DCULL_NONE, as that is checked first.
        if (id == STATE_NO_CULLING) state.set(STATE_CULL_CLOCKWISE, false);
        set_render_states(d3d_render_states(state, state.change_mask, state, ctx), *device);
    }
}

void d3d_dp_apply_render_state(RenderState& state, EngineContext& ctx) {
    IDirect3DDevice2* device = d3d_state(ctx).d3d_device2;
    if (!device) return;
    // The override lends only its factors. Whether blending is on still depends on the state
    // itself.
    const RenderState& blending = ctx.gfx->blend_override ? *ctx.gfx->blend_override : state;
    set_render_states(d3d_render_states(state, state.change_mask, blending, ctx), *device);
    if (state.changes(STATE_LIGHTING)) {
        DeviceStates lights = d3d_light_states(state);
        for (auto [light_state, value] : lights.all()) {
            device->SetLightState(static_cast<D3DLightState>(light_state), value);
        }
    }
}

// The block is applied only if the texture has a surface that is intact or could be restored.
// Otherwise the device keeps its earlier states.
void d3d_apply_prim_state_textured(RenderState& state, EngineContext& ctx) {
    if (state.texture && state.texture->surface && d3d_restore_state_texture(state, ctx)) {
        gfx_apply_state_block(&state, ctx);
    }
}

void d3d_apply_preset_state(BlendMode preset, EngineContext& ctx) {
    auto index = static_cast<size_t>(preset);
    // The preset is an index, and one beyond the list is ignored. A negative value turns into a
    // huge `size_t` and is ignored too.
    if (index < ctx.gfx->blend_presets.size()) gfx_apply_state_block(&ctx.gfx->blend_presets[index], ctx);
}
