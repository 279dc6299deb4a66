#include "arena/files/model_header.h"

#include "arena/files/names.h"

namespace {

constexpr size_t HEADER_SIZE = 104;
constexpr int PARTY_SCRIPTS = 74, ENEMY_SCRIPTS = 32, CREATURE_SCRIPTS = 8;
constexpr size_t REACH_OF_A_POSITION = 256;

constexpr uint8_t FLAG_ATTACHMENT = 0x80, FLAG_NEVER_TURNS = 0x40, DEATH_TYPE_BITS = 0x3F;

void read_header(ByteReader& in, ModelData& data) {
    ModelHeader& header = data.header;
    header.number = in.s16();
    const uint8_t flags = in.u8();
    header.has_attachment = flags & FLAG_ATTACHMENT;
    header.never_turns = flags & FLAG_NEVER_TURNS;
    header.death_type = flags & DEATH_TYPE_BITS;
    in.skip(1);
    header.size = in.s16();
    header.shadow = {in.s16(), in.s16(), in.s16()};
    header.icon_height = in.s16();
    in.skip(2);  // a height that nothing goes by
    header.marker_height = in.s16();
    for (uint8_t& part : header.special_parts) part = in.u8();
    in.skip(2);
    for (uint32_t& offset : data.blend_list_offsets) offset = in.u32();
    header.framing.scale = {in.u16(), in.u16(), in.u16()};
    in.skip(2);
    for (CameraOffsets& offsets : header.framing.offsets) offsets = {psx_read_short(in), psx_read_short(in)};
    header.framing.focus_height = in.s16();
    in.seek(HEADER_SIZE);
}

// The block begins with its tables, so nothing can lie at offset 0.
ByteView bytes_from(uint32_t offset, const Bytes& block) {
    if (offset == 0 || offset >= block.size()) return {};
    return ByteView(block).subspan(offset, std::min(block.size() - offset, REACH_OF_A_POSITION));
}

}  // namespace

ModelData b3d_data_parse(Bytes block, DataBlockKind kind, std::string_view name) {
    ModelData data = {.block = std::move(block)};
    ByteReader in(data.block);
    if (kind != DataBlockKind::Creature) read_header(in, data);
    data.script_offsets.resize(kind == DataBlockKind::Party   ? PARTY_SCRIPTS
                               : kind == DataBlockKind::Enemy ? ENEMY_SCRIPTS
                                                              : CREATURE_SCRIPTS);
    for (uint32_t& offset : data.script_offsets) offset = in.u32();
    if (in.ok()) return data;
    b3d_log_unusable(name);
    return {};
}

ByteView b3d_script(const ModelData& data, int index) {
    return size_t(index) < data.script_offsets.size() ? bytes_from(data.script_offsets[index], data.block) : ByteView{};
}

ByteView b3d_blend_list(const ModelData& data, int index) {
    return bytes_from(data.blend_list_offsets[size_t(index) < BLEND_LIST_COUNT ? index : 0], data.block);
}
