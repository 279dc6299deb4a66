#include "world/saved_state.h"

#include <algorithm>
#include <numeric>

#include "state/game_clock.h"
#include "state/played_game.h"
#include "state/request.h"
#include "state/text.h"
#include "world/camera.h"
#include "world/currents.h"
#include "world/drift.h"
#include "world/entities/boarding.h"
#include "world/entities/placing.h"
#include "world/errors.h"
#include "world/files.h"
#include "world/mode.h"
#include "world/random.h"
#include "world/terrain/move_fan.h"
#include "world/view/mini_map.h"

namespace {

// Two words: x (19 bits), model id (5), facing / 16 (8); and z (18), y (14).
struct WmSavedPosition {
    uint32_t first, second;

    int model() const { return first >> 19 & 31; }
};

// Vehicles that are never on one map share a slot.
constexpr IdSet SLOT_MODELS[] = {WALKERS,
                                 ids(MODEL_WILD_BIRD),
                                 ids(MODEL_PLANE, MODEL_TAME_BIRD),
                                 ids(MODEL_AIRSHIP, MODEL_BUGGY),
                                 ids(MODEL_SUBMARINE),
                                 ids(MODEL_WALKING_GIANT, MODEL_FLYING_GIANT, MODEL_SAND_GIANT)};
using SavedPositions = std::array<WmSavedPosition, std::size(SLOT_MODELS)>;
using SavedPoles = std::array<uint32_t, POLE_COUNT>;  // x and z as 16 bits each; 0: not planted

// In VAR_WORLD_MAP_STATE, whose bytes add up to 0.
constexpr SaveVar<uint8_t> VAR_LATE_STORY_FLAGS = 0xF26;
constexpr SaveVar<uint16_t> VAR_SLIDE_FRAMES = 0xF56;
constexpr SaveVar<SavedPositions> VAR_POSITIONS = 0xF58;
constexpr SaveVar<SavedPoles> VAR_POLES = 0xF88;
constexpr SaveVar<uint32_t> VAR_CURRENTS = 0xF94;
constexpr SaveVar<uint16_t> VAR_VIEW = 0xF98;  // camera angle (12 bits), view mode (2), mini-map mode (2)
constexpr SaveVar<uint8_t> VAR_MID_STORY_FLAGS = 0xF9A, VAR_NEXT_POLE = 0xF9B;
constexpr SaveVar<uint8_t> VAR_PLAYER_MODEL = 0xF9D, VAR_MAP_KIND = 0xF9E, VAR_CHECK_BYTE = 0xF9F;

constexpr int AIRSHIP_WITH_BIRD = 43;
constexpr uint16_t GREYED_OFF_THE_WORLD_MAP = 0x300;  // the menu's commands for changing the party and for saving
constexpr uint8_t COUNTDOWN_ON = 1;
constexpr int ENTRY_AFTER_LEVEL_BATTLE = 0x2100;
constexpr int FIRST_MEMBER_CODE = 32, MEMBER_NAMED_FIRST = 6, EMPTY_ROW_BIT = 31;

uint8_t block_sum() {
    std::span<uint8_t> block = save_var_bytes(VAR_WORLD_MAP_STATE);
    return std::accumulate(block.begin(), block.end(), uint8_t{0});
}

void wm_positions_store() {
    SavedPositions saved = save_var(VAR_POSITIONS);
    for (const WmEntity* entity : wm_entities.listed) {
        for (size_t slot = 0; slot < saved.size() && !entity->hidden; slot++) {
            if (!SLOT_MODELS[slot].has(entity->model)) continue;
            const auto [x, y, z] = entity->position;
            saved[slot] = {x | uint32_t{entity->model} << 19 | uint32_t(entity->facing_dir >> 4) << 24, z | uint32_t(y)
                                                                                                                << 18};
        }
    }
    save_var_set(VAR_POSITIONS, saved);
}

void store_poles() {
    SavedPoles poles{};
    for (int i = 0; i < POLE_COUNT; i++) {
        const WmEntity* pole = wm_entity_with(MODEL_FIRST_POLE + i);
        if (pole) poles[i] = (pole->position.x & 0xFFFF) | uint32_t(pole->position.z) << 16;
    }
    save_var_set(VAR_POLES, poles);
    save_var_set(VAR_NEXT_POLE, wm_drift_counter_get());
}

// They outlast only a battle.
void restore_poles(bool after_battle) {
    wm_drift_reset(save_var(VAR_NEXT_POLE));
    if (!after_battle) save_var_set(VAR_POLES, {});
    const SavedPoles poles = save_var(VAR_POLES);
    for (int i = 0; i < POLE_COUNT; i++) {
        WmEntity* pole = poles[i] != 0 ? wm_entity_create(MODEL_FIRST_POLE + i) : nullptr;
        if (pole) wm_entity_set_position({int(poles[i] & 0xFFFF), 0, int(poles[i] >> 16)}, *pole);
    }
}

ViewMode saved_view_mode() { return static_cast<ViewMode>(save_var(VAR_VIEW) >> 12 & 3); }

void restore_view(const WorldMapEntry& entry) {
    const int word = save_var(VAR_VIEW);
    const ViewMode mode = saved_view_mode();
    wm_view_mode_set(mode == VIEW_FLIGHT ? VIEW_ABOVE : mode);
    if (entry.kind != WM_FROM_FIELD || entry.location == 0) wm_camera_angle_set(word % PSX_TURN);
    wm_map_mode_set(word >> 14);
}

uint32_t members_of(const Party& party) {
    uint32_t members = 0;
    for (uint8_t id : party) members |= 1u << id % 32;
    return members;
}

std::array<int, 2> codes_of(uint32_t members) {
    std::vector<int> codes;
    for (int id = 0; id < 32; id++) {
        if (members >> id & 1)
            codes.insert(id == MEMBER_NAMED_FIRST ? codes.begin() : codes.end(), FIRST_MEMBER_CODE + id);
    }
    codes.resize(2);
    return {codes[0], codes[1]};
}

// In the scripts' copy of the party, those who stay keep their rows.
PartyChanges wm_party_sync() {
    Party copy = save_var(VAR_FIELD_PARTY);
    const uint32_t before = members_of(copy), after = members_of(save_record.party);
    const uint32_t joined = after & ~before, left = before & ~after;
    std::ranges::replace_if(
        copy, [&](uint8_t id) { return left >> id % 32 & 1; }, NO_CHARACTER);
    for (int id = 0; id < EMPTY_ROW_BIT; id++) {
        auto row = std::ranges::find(copy, NO_CHARACTER);
        if (joined >> id & 1 && row != copy.end()) *row = id;
    }
    save_var_set(VAR_FIELD_PARTY, copy);
    return {codes_of(joined), codes_of(left)};
}

void board_model(int model) {
    if (wm_entity_find(model)) wm_board();
}

}  // namespace

void wm_state_restore(const WorldMapEntry& entry) {
    if (block_sum() != 0) wm_error(WM_ERR_BAD_SAVE_SUM);
    wm_handover = {entry.kind, entry.location};
    wm_entity_pool_reset();
    restore_view(entry);
    wm_party_sync();
    {
        auto lock = app_clock_lock();
        wm_random_seed(save_record.play_time);
    }
    wm_currents_unpack(save_var(VAR_CURRENTS));
    wm_fan.slide_frames = save_var(VAR_SLIDE_FRAMES);
    if (wm_on(MapKind::Small)) {
        restore_poles(entry.kind == WM_FROM_BATTLE);
    } else {
        save_var_set(VAR_MENU_GREYED, save_var(VAR_MENU_GREYED) & ~GREYED_OFF_THE_WORLD_MAP);
    }
    save_var_set(VAR_COUNTDOWN_FLAGS, 0);
}

void wm_state_restore_vehicle() {
    const int model = save_var(VAR_PLAYER_MODEL);
    if (model == AIRSHIP_WITH_BIRD) {
        board_model(MODEL_TAME_BIRD);
        board_model(MODEL_AIRSHIP);
    } else if (!WALKERS.has(model)) {
        board_model(model);
        // As a boat, a plane that was aloft could neither move nor be left.
        if (wm_player_model() == MODEL_PLANE && saved_view_mode() == VIEW_FLIGHT) wm_take_off();
    }
    if (const WmEntity* player = wm_entities.player) wm_angle_offset_set(player->heading());
}

void wm_position_restore(WmEntity& entity) {
    const SavedPositions saved = save_var(VAR_POSITIONS);
    // Whoever leads the party now stands where its leader stood.
    const bool walks = WALKERS.has(entity.model) && WALKERS.has(saved[0].model());
    const auto slot = walks ? saved.begin() : std::ranges::find(saved, entity.model, &WmSavedPosition::model);
    if (slot == saved.end()) return;
    entity.position = entity.previous = wm_wrap_position(
        {int(slot->first & 0x7FFFF), static_cast<int32_t>(slot->second) >> 18, int(slot->second & 0x3FFFF)});
    wm_entity_turn_at_once(slot->first >> 24 << 4, entity);
}

void wm_state_store() {
    if (wm_camera.view_mode == VIEW_ABOVE && !wm_on(MapKind::Small)) wm_camera_angle_set(0);
    save_var_set(VAR_VIEW, modulo(wm_camera.angle, PSX_TURN) | wm_camera.view_mode << 12 | wm_map_mode() << 14);
    const bool bird_aboard = wm_player_model() == MODEL_AIRSHIP && BIRDS.has(wm_vehicle_stack_top());
    save_var_set(VAR_PLAYER_MODEL, bird_aboard ? AIRSHIP_WITH_BIRD : wm_player_model());
    wm_positions_store();
    save_var_set(VAR_MAP_KIND, static_cast<uint8_t>(wm_mode.map_kind));
    save_var_set(VAR_CURRENTS, wm_currents_pack());
    save_var_set(VAR_SLIDE_FRAMES, wm_fan.slide_frames);
    if (wm_on(MapKind::Small)) store_poles();
    save_var_set(VAR_CHECK_BYTE, save_var(VAR_CHECK_BYTE) - block_sum());
}

void wm_state_store_out() {
    wm_entry = {static_cast<WorldMapEntryKind>(wm_handover.kind), wm_handover.argument};
    played_game.world_battle = wm_handover.battle_word | (wm_handover.countdown ? +WM_BATTLE_COUNTDOWN : 0);
    save_var_set(VAR_MENU_GREYED, save_var(VAR_MENU_GREYED) | GREYED_OFF_THE_WORLD_MAP);
    wm_state_store();
}

void wm_exit_set(int entry) {
    wm_handover.kind = EXIT_TO_FIELD;
    wm_handover.argument = entry;
    if (const FieldEntry* row = wm_field_entry(entry)) {
        app_mode_request_arg = row->map;
        played_game.place = row->place;
    }
}

void wm_exit_flags_set(uint32_t battle_word) {
    if (battle_word & WM_BATTLE_ENDS_IN_FIELD) wm_exit_set(ENTRY_AFTER_LEVEL_BATTLE);
    wm_handover.kind = EXIT_TO_BATTLE;
    wm_handover.battle_word = battle_word;
}

void wm_countdown_start(int seconds) {
    auto lock = app_clock_lock();
    save_record.countdown_time = seconds;
    wm_handover.countdown = true;
    save_var_set(VAR_COUNTDOWN_FLAGS, COUNTDOWN_ON);
}

void wm_location_name_store(int text) {
    const int names = ByteReader(wm_files.texts).u16();  // what comes after the texts that are counted is no name
    const std::optional<uint32_t> place = text < names ? wm_mes_text(text) : std::nullopt;
    if (!place) return;
    ByteReader in(wm_files.texts, *place);
    for (uint8_t& glyph : save_var_bytes(VAR_LOCATION_NAME)) {
        glyph = in.has(1) ? in.u8() : TEXT_END;
        if (glyph == TEXT_END) break;
    }
}

MapKind wm_saved_map_kind() {
    const auto kind = static_cast<MapKind>(save_var(VAR_MAP_KIND));
    return kind == MapKind::Deep || kind == MapKind::Small ? kind : MapKind::Main;
}

int wm_story_variant() {
    const int progress = save_var(VAR_STORY_PROGRESS);
    if (progress < 1000) return 0;
    if (progress < 1580) return 1 + (save_var(VAR_BATTLE_FLAGS) & 1) + 2 * (save_var(VAR_MID_STORY_FLAGS) & 1);
    return 5 + 2 * (save_var(VAR_LATE_STORY_FLAGS) >> 4 & 1) + (progress >= 1620);
}

bool wm_story_mid() { return save_var(VAR_STORY_PROGRESS) >= 1000 && save_var(VAR_STORY_PROGRESS) < 1200; }

int wm_party_model() {
    constexpr uint8_t CHARACTER_OF_WALKER[] = {0, 2, 8};
    const Party party = save_var(VAR_FIELD_PARTY);
    const uint8_t* leader = std::ranges::find_first_of(CHARACTER_OF_WALKER, party);
    return static_cast<int>((leader - CHARACTER_OF_WALKER) % std::size(CHARACTER_OF_WALKER));
}

void wm_party_model_update() {
    const PartyChanges changes = wm_party_sync();
    if (wm_on(MapKind::Deep)) return;
    wm_party_changes = changes;
    std::vector<uint8_t>& riders = wm_boarding.riders;
    if (riders.empty() && !wm_entities.player) return;
    uint8_t& model = riders.empty() ? wm_entities.player->model : riders.front();
    if (WALKERS.has(model)) model = wm_party_model();
}
