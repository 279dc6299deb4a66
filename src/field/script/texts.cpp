#include "field/script/texts.h"

#include "field/globals.h"
#include "field/script/script_block.h"
#include "field/script/variables.h"
#include "state/field_words.h"
#include "state/save_vars.h"
#include "state/text.h"
#include "ui/typing.h"

namespace {

uint8_t text_byte(uint32_t place) { return place < fld_script_block.size() ? fld_script_block[place] : TEXT_END; }

}  // namespace

TextPlace fld_text_place(int text) {
    uint16_t table = fld_script_header().text_table;
    if (table == 0) return {};
    ByteReader in(fld_script_block, table + 2 + 2 * text);
    uint16_t offset = in.u16();
    return in.ok() ? table + offset : fld_script_block.size();
}

DialogueHost fld_dialogue_host() {
    return {.texts = fld_script_block,
            .owner = fld.current_entity,
            .held = fld_pads[1].current,
            .pressed = fld_pads[1].pressed,
            .shorthands = true,
            .nobody_glyph = GLYPH_ELLIPSIS,
            .variable = [](int bank, int offset) -> uint16_t { return fld_var_get16(bank, offset); }};
}

uint16_t fld_msg_value(int window) { return msgwin_next_value(msgwin_print_states[window], fld_dialogue_host()); }

void fld_location_name_set(int text) {
    TextPlace place = fld_text_place(text);
    if (!place) return;
    std::span<uint8_t> name = save_var_bytes(VAR_LOCATION_NAME);
    size_t length = 0;
    for (uint8_t code; (code = text_byte((*place)++)) != TEXT_END;) {
        Bytes glyphs = {code};
        if (code >= CODE_FIRST_PUNCTUATION && code <= CODE_LAST_SHORTHAND)
            glyphs.assign(msgwin_shorthand(code).begin(), msgwin_shorthand(code).end());
        if (code >= CODE_FIRST_NAME && code < CODE_FIRST_PARTY_NAME)
            glyphs = msgwin_name_of(code - CODE_FIRST_NAME, fld_dialogue_host());
        if (length + glyphs.size() >= name.size()) break;
        for (uint8_t glyph : glyphs) name[length++] = glyph;
    }
    name[length] = TEXT_END;
}

void fld_text_to_char_name(int character, int text) {
    TextPlace place = fld_text_place(text);
    CharacterRecord* record = save_character(character);
    if (!place || !record) return;
    size_t length = 0;
    while (length < record->name.size() - 1 && text_byte(*place) != TEXT_END)
        record->name[length++] = text_byte((*place)++);
    record->name[length] = TEXT_END;
}
