#include "field/walking/encounters.h"

#include "field/file.h"
#include "field/request.h"
#include "party/party.h"
#include "state/battle_words.h"
#include "state/played_game.h"
#include "state/save_vars.h"

namespace {

// The words of an encounter table.
enum { TABLE_RATE = 0, FIRST_ORDINARY = 1, LAST_ORDINARY = 6, FIRST_SPECIAL = 7, NEVER_HALVED = 9, LAST_SPECIAL = 10 };

int formation_of(uint16_t entry) { return entry & 0x3FF; }

// In 64ths. It has a sign, and the sums are bytes: a chance of 32 or more always hits, unless it makes the sum 64.
int chance_of(uint16_t entry) { return static_cast<int16_t>(entry) >> 10; }

uint8_t fld_random_next_enc() {
    if (++played_game.encounter.cursor == 0) played_game.encounter.offset += 13;
    return FIELD_RANDOM_TABLE[played_game.encounter.cursor] - played_game.encounter.offset;
}

int draw_64th() { return FIELD_RANDOM_TABLE[++fld.formation_index] / 4; }

void count_step() {
    std::span<uint8_t> steps = save_var_bytes(VAR_STEPS);
    if (++steps[0] == 0 && steps[1] < 255) steps[1]++;
}

std::optional<int> draw_special(const FieldEncounterTable& table) {
    int draw = draw_64th();
    uint8_t sum = 0;
    for (int i = FIRST_SPECIAL; i <= LAST_SPECIAL; i++) {
        bool halved = btl_party_rates.preemptive & HALVES_SPECIAL_CHANCES && i != NEVER_HALVED;
        sum += chance_of(table[i]) >> halved;
        if (draw >= sum) continue;
        if (i < NEVER_HALVED) played_game.encounter.battle_state = 0;
        return formation_of(table[i]);
    }
    return {};
}

// Nothing stands for the last entry, which takes what the others leave.
std::optional<int> draw_ordinary(const FieldEncounterTable& table) {
    int draw = draw_64th();
    uint8_t sum = 0;
    for (int i = FIRST_ORDINARY; i < LAST_ORDINARY; i++) {
        sum += chance_of(table[i]);
        if (draw < sum) return formation_of(table[i]);
    }
    return {};
}

int choose_formation(const FieldEncounterTable& table) {
    if (std::optional<int> special = draw_special(table)) return *special;
    int fallback = formation_of(table[LAST_ORDINARY]);
    int formation = draw_ordinary(table).value_or(fallback);
    if (formation != fld.last_formation) return fld.last_formation = formation;

    // The same twice in a row gets one more draw.
    std::optional<int> second = draw_ordinary(table);
    if (second) fld.last_formation = *second;
    return second.value_or(fallback);
}

}  // namespace

void fld_encounter_check() {
    played_game.encounter.step_phase += 32;
    if (played_game.encounter.step_phase != 0) return;
    party_regen_step();
    count_step();

    const FieldEncounterTable& table = fld_file.encounters[fld.encounter_table ? 1 : 0];
    if (!(table[TABLE_RATE] & 1) || fld.movie_active || played_game.encounters_off) return;
    if (int rate = table[TABLE_RATE] >> 8) played_game.encounter.danger += fld_player().move_speed / rate;

    bool first_strike = fld_random_next_enc() < (btl_party_rates.preemptive & ~HALVES_SPECIAL_CHANCES);
    played_game.encounter.battle_state = first_strike ? ENCOUNTER_PREEMPTIVE : 0;
    if (fld_random_next_enc() >= played_game.encounter.danger * btl_party_rates.encounter >> 12) return;
    if (fld_request_pending()) return;

    played_game.encounter.random_battle = true;
    fld_request_raise(REQ_BATTLE, choose_formation(table));
}
