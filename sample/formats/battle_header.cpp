#include "sample/formats/battle_header.h"

#include <stdexcept>

namespace sample {
namespace {

constexpr int FLAG_ARMED = 0x80;
constexpr size_t BLEND_LISTS = 8, BLEND_LIST_TABLE = 36;
const Bytes EMPTY_BLEND_LIST = {0xFF};
constexpr size_t LONGEST_SCRIPT = 256;

// The game keeps its place in a script in 8 bits, so it would begin a longer one again and again.
void append_scripts(Writer& out, size_t table, const std::vector<Bytes>& scripts) {
    for (const Bytes& script : scripts)
        if (script.size() > LONGEST_SCRIPT) throw std::length_error("a battle script is too long");
    append_listed(out, table, scripts);
}

}  // namespace

Bytes encode_model_header(const ModelHeader& header) {
    Writer out;
    out.u16(header.number).u8((header.armed ? FLAG_ARMED : 0) | header.death_type).u8(0).u16(header.size);
    out.u16(header.shadow_width).u16(header.shadow_depth).u16(header.shadow_offset);
    out.u16(header.icon_height).u16(0).u16(header.marker_height);
    out.append(header.special_parts).fill(2).fill(4 * BLEND_LISTS);
    out.u16(header.camera_scale).u16(header.camera_scale).u16(header.camera_scale).u16(0);
    for (const CameraOffsets& offsets : header.camera_offsets) {
        put_short_point(out, offsets.eye);
        put_short_point(out, offsets.focus);
    }
    out.u16(header.focus_height).fill(2);

    const size_t script_table = out.size();
    out.fill(4 * header.scripts.size());
    append_scripts(out, script_table, header.scripts);

    std::vector<Bytes> blend_lists = header.blend_lists;
    blend_lists.resize(BLEND_LISTS, EMPTY_BLEND_LIST);
    append_listed(out, BLEND_LIST_TABLE, blend_lists);
    return out.bytes;
}

Bytes encode_creature_data(std::vector<Bytes> scripts) {
    scripts.resize(CREATURE_SCRIPTS, Bytes(scripts.at(0)));
    Writer out;
    out.fill(4 * CREATURE_SCRIPTS);
    append_scripts(out, 0, scripts);
    return out.bytes;
}

}  // namespace sample
