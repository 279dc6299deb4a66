// The inside of a device, shared by its drawing calls and its execute buffers.
#pragma once

#include <map>

#include "platform/video/geometry.h"

struct IDirect3DDevice::State {
    struct Transform {
        DeviceMatrix matrix{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
        D3DHandle follows = 0;
    };

    Ref<IDirectDrawSurface> target;
    std::vector<Ref<IDirect3DViewport>> viewports;
    IDirect3DViewport* current_viewport = nullptr;
    bool in_scene = false;

    std::array<uint32_t, D3DRENDERSTATE_COUNT> render{};
    std::array<uint32_t, D3DLIGHTSTATE_COUNT> light{};
    std::array<Transform, 3> transforms;  // world, view, projection
    std::map<D3DHandle, DeviceMatrix> matrices;
    D3DHandle last_matrix = 0;

    std::vector<PlacedVertex> placed;  // the vertices of the running call

    // Fills `placed` from `first` on, making it longer if need be.
    void place(D3DVertexType type, std::span<const Vertex> vertices, size_t first, const ViewportMapping& viewport);

    // Hands the render states to the target's rasteriser, for primitives made of `placed`.
    Assembler start_primitives(const ViewportMapping& viewport, bool clip_to_viewport);

    // Both of these for a drawing call; nothing without a current viewport.
    std::optional<Assembler> start_call(D3DVertexType type, std::span<const Vertex> vertices, uint32_t flags);

    // Each runs one record of an execute buffer; false when it makes no sense.
    bool process(const D3DProcessVertices& order, std::span<const Vertex> vertices, const ViewportMapping& viewport);
    bool change(D3DOpcode opcode, D3DState record);
};
