#include "field/script/party.h"

#include <algorithm>

#include "field/globals.h"
#include "party/party.h"
#include "state/save_vars.h"

namespace {

constexpr uint8_t KEEP_EMPTY = 254;

bool holds(const Party& party, uint8_t id) { return std::ranges::count(party, id) > 0; }

// Puts `id` in the first place that holds `old`.
bool replace_first(Party& party, uint8_t old, uint8_t id) {
    auto place = std::ranges::find(party, old);
    if (place != party.end()) *place = id;
    return place != party.end();
}

void change_party(const Party& party) {
    save_var_set(VAR_FIELD_PARTY, party);
    save_record.party = party_in_line(save_record.party, party);
    party_changed();
    if (FieldModel* leader = fld_entity_model(fld_party_entity(0))) fld.player_model = fld_model_index(*leader);
}

}  // namespace

Party fld_party() { return save_var(VAR_FIELD_PARTY); }

int fld_party_entity(int slot) {
    if (slot < 0 || slot >= PARTY_ROWS) return FIELD_NONE;
    size_t character = fld_party()[slot];
    return character < fld.member_entity.size() ? fld.member_entity[character] : FIELD_NONE;
}

void fld_party_add(int character) {
    Party party = fld_party();
    if (!holds(party, character)) {
        if (!replace_first(party, NO_CHARACTER, character)) party.back() = character;
        save_record.available_mask |= fld_character_bit(character);
    }
    change_party(party);
}

void fld_party_remove(int character) {
    Party party = fld_party();
    replace_first(party, character, NO_CHARACTER);
    change_party(party);
}

void fld_party_set(Party wanted) {
    const Party named = wanted;
    for (uint8_t id : fld_party()) {
        if (!holds(named, id)) replace_first(wanted, NO_CHARACTER, id);
    }
    std::ranges::replace(wanted, KEEP_EMPTY, NO_CHARACTER);
    for (uint8_t id : wanted) save_record.available_mask |= fld_character_bit(id);
    change_party(wanted);
}

void fld_available_set(int character, bool available) {
    if (available) {
        save_record.available_mask |= fld_character_bit(character);
    } else {
        save_record.available_mask &= ~fld_character_bit(character);
        std::ranges::replace(save_var_bytes(VAR_FIELD_PARTY), character, NO_CHARACTER);
    }
}
