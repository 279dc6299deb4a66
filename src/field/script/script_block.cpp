#include "field/script/script_block.h"

namespace {

constexpr size_t HEADER_SIZE = 32;
constexpr size_t ENTITY_RECORD_SIZE = 8;
constexpr size_t MUSIC_ENTRY_SIZE = 4;
constexpr size_t MUSIC_ID_PLACE = 4;
constexpr size_t SCRIPTS_PER_ENTITY = 32;

size_t music_table(const FieldScriptHeader& header) { return HEADER_SIZE + ENTITY_RECORD_SIZE * header.entity_count; }

}  // namespace

FieldScriptHeader fld_script_header() {
    ByteReader in(fld_script_block, 2);
    return {in.u8(), in.u8(), in.u16(), in.u16(), in.s16()};
}

uint16_t fld_script_offset(int entity, int script) {
    FieldScriptHeader header = fld_script_header();
    size_t table = music_table(header) + MUSIC_ENTRY_SIZE * header.music_count;
    return fld_script_word(table + 2 * (SCRIPTS_PER_ENTITY * entity + script));
}

std::optional<int> fld_music_of_block(int block) {
    FieldScriptHeader header = fld_script_header();
    if (block >= header.music_count) return {};
    ByteReader in(fld_script_block, music_table(header) + MUSIC_ENTRY_SIZE * block);
    in.seek(in.u32() + MUSIC_ID_PLACE);
    int id = in.u8() - 1;
    return in.ok() ? std::optional(id) : std::nullopt;
}
