// Execute buffers: vertices and a list of instructions in one block of bytes, run by IDirect3DDevice::Execute.
#pragma once

#include <span>
#include <vector>

#include "platform/video/ref.h"
#include "platform/video/types.h"

enum D3DOpcode : uint8_t {
    D3DOP_TRIANGLE = 3,         // D3DTriangle records
    D3DOP_STATETRANSFORM = 6,   // D3DState records: D3DTransformState, matrix handle
    D3DOP_STATELIGHT = 7,       // D3DState records: D3DLightState, value
    D3DOP_STATERENDER = 8,      // D3DState records: D3DRenderState, value
    D3DOP_PROCESSVERTICES = 9,  // D3DProcessVertices records
    D3DOP_EXIT = 11,
};

// Followed by `count` records of `size` bytes.
struct D3DInstruction {
    D3DOpcode opcode = D3DOP_EXIT;
    uint8_t size = 0;
    uint16_t count = 0;
};

struct D3DState {
    uint32_t state = 0;
    uint32_t value = 0;
};

enum : uint32_t {
    D3DPROCESSVERTICES_TRANSFORMLIGHT = 0,  // D3DVT_VERTEX
    D3DPROCESSVERTICES_TRANSFORM = 1,       // D3DVT_LVERTEX
    D3DPROCESSVERTICES_COPY = 2,            // D3DVT_TLVERTEX
};

// Makes `count` of the buffer's vertices, from `start`, the vertices from `dest` that triangles refer to.
struct D3DProcessVertices {
    uint32_t flags = 0;
    uint16_t start = 0;
    uint16_t dest = 0;
    uint32_t count = 0;
    uint32_t reserved = 0;
};

constexpr uint16_t D3DTRIFLAG_EDGEENABLETRIANGLE = 0x0700;

struct D3DTriangle {
    std::array<uint16_t, 3> vertices{};
    uint16_t flags = D3DTRIFLAG_EDGEENABLETRIANGLE;
};

static_assert(sizeof(D3DInstruction) == 4 && sizeof(D3DState) == 8);
static_assert(sizeof(D3DProcessVertices) == 16 && sizeof(D3DTriangle) == 8);

// Where things are in the buffer; offsets and the length count bytes.
struct D3DExecuteData {
    uint32_t vertex_offset = 0;
    uint32_t vertex_count = 0;
    uint32_t instruction_offset = 0;
    uint32_t instruction_length = 0;
};

enum : uint32_t { D3DEXECUTE_CLIPPED = 1, D3DEXECUTE_UNCLIPPED = 2 };

class IDirect3DExecuteBuffer : public RefCounted {
public:
    // The bytes start as 0, are aligned for vertices and never move. Nothing needs to be unlocked.
    std::span<uint8_t> Lock() { return bytes_; }
    DDResult SetExecuteData(const D3DExecuteData& data);

private:
    friend class IDirect3DDevice;
    explicit IDirect3DExecuteBuffer(size_t size) : bytes_(size) {}

    std::vector<uint8_t> bytes_;
    D3DExecuteData data_;
};
