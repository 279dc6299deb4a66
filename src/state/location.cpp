#include "state/location.h"

#include "state/field_words.h"
#include "state/modes.h"
#include "state/played_game.h"
#include "state/save_vars.h"
#include "state/world_words.h"

namespace {

constexpr uint32_t SAVED_IN_FIELD = 0, SAVED_ON_WORLD_MAP = WM_FROM_LOADED_GAME;
constexpr uint16_t FIRST_MAP = 116;

void store(MainMode mode, uint16_t map_id, const FieldPlace& place, const EncounterState& encounter) {
    SavedLocation& saved = save_record.location;
    saved.module_kind = mode == MAIN_MODE_WORLD_MAP ? SAVED_ON_WORLD_MAP : SAVED_IN_FIELD;
    saved.next_mode = mode;
    saved.map_id = map_id;
    saved.x = place.x;
    saved.y = place.y;
    saved.triangle = place.triangle;
    saved.direction = place.direction;
    saved.encounter_cursor = encounter.cursor;
    saved.encounter_offset = encounter.offset;
}

}  // namespace

void app_location_store(const FieldPlace& player) {
    MainMode mode = app_next_mode == MAIN_MODE_WORLD_MAP ? MAIN_MODE_WORLD_MAP : MAIN_MODE_FIELD;
    store(mode, fld_current_map_id, player, played_game.encounter);
}

void app_location_restore() {
    const SavedLocation& saved = save_record.location;
    wm_entry.kind = static_cast<WorldMapEntryKind>(saved.module_kind);
    app_next_mode = saved.next_mode == MAIN_MODE_WORLD_MAP ? MAIN_MODE_WORLD_MAP : MAIN_MODE_FIELD;
    fld_current_map_id = static_cast<int16_t>(saved.map_id);
    played_game.place = {saved.x, saved.y, static_cast<int16_t>(saved.triangle), saved.direction};
    played_game.encounter.cursor = saved.encounter_cursor;
    played_game.encounter.offset = saved.encounter_offset;
}

void app_location_new_game() {
    save_var_set(VAR_DISC, 1);
    store(MAIN_MODE_FIELD, FIRST_MAP, {}, {});
}
