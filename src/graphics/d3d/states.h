// A RenderState in the device's terms. Both ways of drawing start from this: one sets the states, the other compiles
// them.
#pragma once

#include <array>
#include <span>

#include "graphics/render_state.h"
#include "platform/video/d3d.h"

struct EngineContext;

struct DeviceStates {
    std::array<D3DState, 32> pairs;
    size_t count = 0;

    void add(uint32_t state, uint32_t value) { pairs[count++] = {state, value}; }
    std::span<const D3DState> all() const { return std::span(pairs).first(count); }
};

// For the switches in `mask`. If the state blends, it does so with the factors of `blending`.
DeviceStates d3d_render_states(const RenderState& state, uint32_t mask, const RenderState& blending,
                               const EngineContext& ctx);
DeviceStates d3d_light_states(const RenderState& state);
