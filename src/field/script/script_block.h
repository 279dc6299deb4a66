// The loaded map's script block: byte code, the entities' script tables, music blocks and texts. Places in it are kept
// as offsets, never as pointers, since the file can be loaded anew under running scripts.
#pragma once

#include <optional>

#include "platform/bytes.h"

inline ByteView fld_script_block;  // empty while no map is loaded

// Outside the block these read 0, which as an opcode is a return.
inline uint8_t fld_script_byte(size_t offset) {
    return offset < fld_script_block.size() ? fld_script_block[offset] : 0;
}
inline uint16_t fld_script_word(size_t offset) { return fld_script_byte(offset) | fld_script_byte(offset + 1) << 8; }

struct FieldScriptHeader {
    uint8_t entity_count = 0;
    uint8_t model_count = 0;
    uint16_t text_table = 0;  // 0: none
    uint16_t music_count = 0;
    int16_t scale = 0;
};
FieldScriptHeader fld_script_header();

uint16_t fld_script_offset(int entity, int script);
std::optional<int> fld_music_of_block(int block);
