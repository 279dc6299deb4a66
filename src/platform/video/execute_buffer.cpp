/*
 * Runs a list of instructions out of a block of bytes. Execute walks it from the start, and each
 * instruction sets states, places vertices or draws triangles at once. Order counts: triangles
 * name vertices that an earlier instruction of the same run placed, with the matrices and lights
 * of that moment. SetExecuteData checks where the vertices and instructions lie, and Execute
 * relies on it. A failure ends the run but undoes nothing that came before.
 */
#include "platform/video/execute_buffer.h"

#include <cstring>

#include "platform/video/device_state.h"

namespace {

constexpr size_t MOST_VERTICES = 65536;  // what 16-bit indices reach

// Hands each record to `run`; false when the records are of another size or one is refused.
template <class Record, class Run>
bool for_each_record(const D3DInstruction& instruction, const uint8_t* records, Run run) {
    if (instruction.size != sizeof(Record)) return false;
    for (int i = 0; i < instruction.count; i++) {
        Record record;
        // Copied out because the instructions may start at any byte, so a record needn't be
        // aligned for its type.
        std::memcpy(&record, records + i * sizeof record, sizeof record);
        if (!run(record)) return false;
    }
    return true;
}

}  // namespace

DDResult IDirect3DExecuteBuffer::SetExecuteData(const D3DExecuteData& data) {
    // The sums are made in 64 bits; in 32 a huge count could wrap round and seem to fit.
    bool fits = data.vertex_offset + uint64_t(data.vertex_count) * sizeof(Vertex) <= bytes_.size() &&
                data.instruction_offset + uint64_t(data.instruction_length) <= bytes_.size();
    // Execute reads the vertices in place through a cast pointer, so they must be aligned, unlike
    // the instructions.
    if (!fits || data.vertex_offset % alignof(Vertex) != 0) return DDERR_INVALIDPARAMS;
    data_ = data;
    return DD_OK;
}

bool IDirect3DDevice::State::process(const D3DProcessVertices& order, std::span<const Vertex> vertices,
                                     const ViewportMapping& viewport) {
    constexpr D3DVertexType TYPES[] = {D3DVT_VERTEX, D3DVT_LVERTEX, D3DVT_TLVERTEX};
    size_t count = order.count;
    if (order.flags >= std::size(TYPES)) return false;
    // The second limit bounds how far `placed` can grow: with `dest` 65000, a count of 536 just
    // fits and 537 is refused.
    if (order.start + count > vertices.size() || order.dest + count > MOST_VERTICES) return false;
    place(TYPES[order.flags], vertices.subspan(order.start, count), order.dest, viewport);
    return true;
}

bool IDirect3DDevice::State::change(D3DOpcode opcode, D3DState record) {
    if (opcode == D3DOP_STATETRANSFORM) {
        // State 0 wraps round to a huge number here, so the one comparison below catches values on
        // both sides of the range.
        uint32_t which = record.state - D3DTRANSFORMSTATE_WORLD;
        auto found = matrices.find(record.value);
        if (which >= transforms.size() || found == matrices.end()) return false;
        // Takes a copy and notes the handle, by which SetMatrix finds this transform later.
        transforms[which] = {found->second, record.value};
        return true;
    }
    std::span<uint32_t> states = opcode == D3DOP_STATELIGHT ? std::span<uint32_t>(light) : render;
    if (record.state >= states.size()) return false;
    states[record.state] = record.value;
    return true;
}

Ref<IDirect3DExecuteBuffer> IDirect3DDevice::CreateExecuteBuffer(size_t size) {
    return new IDirect3DExecuteBuffer(size);
}

DDResult IDirect3DDevice::Execute(IDirect3DExecuteBuffer& buffer, IDirect3DViewport& viewport, uint32_t flags) {
    if (viewport.device_ != this) return DDERR_INVALIDPARAMS;
    const D3DExecuteData& data = buffer.data_;
    std::span vertices(reinterpret_cast<const Vertex*>(buffer.bytes_.data() + data.vertex_offset), data.vertex_count);
    State& state = *state_;
    // Triangles can't reach vertices left over from an earlier call.
    state.placed.clear();

    auto run = [&](const D3DInstruction& instruction, const uint8_t* records) {
        switch (instruction.opcode) {
        case D3DOP_STATETRANSFORM:
        case D3DOP_STATELIGHT:
        case D3DOP_STATERENDER:
            return for_each_record<D3DState>(instruction, records,
                                             [&](D3DState record) { return state.change(instruction.opcode, record); });
        case D3DOP_PROCESSVERTICES:
            return for_each_record<D3DProcessVertices>(instruction, records, [&](const D3DProcessVertices& order) {
                return state.process(order, vertices, viewport.mapping_);
            });
        case D3DOP_TRIANGLE: {
            // Made anew for each instruction, so that states changed since the last triangles take
            // effect.
            Assembler assembler = state.start_primitives(viewport.mapping_, !(flags & D3DEXECUTE_UNCLIPPED));
            return for_each_record<D3DTriangle>(instruction, records, [&](const D3DTriangle& triangle) {
                assembler.add_triangle(triangle.vertices[0], triangle.vertices[1], triangle.vertices[2]);
                return true;
            });
        }
        default: return false;
        }
    };

    auto rest = std::span(buffer.bytes_).subspan(data.instruction_offset, data.instruction_length);
    // Running out of instructions without D3DOP_EXIT is a failure, even if all of them ran.
    while (rest.size() >= sizeof(D3DInstruction)) {
        D3DInstruction instruction;
        std::memcpy(&instruction, rest.data(), sizeof instruction);
        if (instruction.opcode == D3DOP_EXIT) return DD_OK;
        // Two triangles take 4 + 8 * 2 = 20 bytes.
        size_t length = sizeof instruction + instruction.size * instruction.count;
        if (length > rest.size() || !run(instruction, rest.data() + sizeof instruction)) break;
        rest = rest.subspan(length);
    }
    return DDERR_INVALIDPARAMS;
}
