#include "world/encounters.h"

#include <algorithm>

#include "party/party.h"
#include "state/battle_words.h"
#include "state/played_game.h"
#include "state/world_words.h"
#include "world/entities/placing.h"
#include "world/files.h"
#include "world/mode.h"
#include "world/movement.h"
#include "world/music.h"
#include "world/random.h"
#include "world/saved_state.h"
#include "world/steps.h"
#include "world/track.h"

namespace {

constexpr int REGION_COUNT = 16, SETS_PER_REGION = 4;

// The file: battles by level, values of lure battles, and the sets.
constexpr int LEVEL_ROWS = 8, LURE_LINKS = 32;
constexpr size_t LURE_LINKS_AT = 32, SETS_AT = 160, SET_SIZE = 32;

struct Region {
    std::array<uint8_t, SETS_PER_REGION> types;  // that of each set; all others use the first
    int level_table_chance;                      // in its forests, in 256ths
};
constexpr Region REGIONS[REGION_COUNT] = {
    {{0, 9, 0, 17}, 0},    {{0, 0, 0, 17}, 0},   {{0, 9, 1, 17}, 32},   {{0, 20, 0, 17}, 0},
    {{0, 9, 8, 17}, 0},    {{0, 0, 25, 17}, 64}, {{0, 9, 19, 17}, 0},   {{0, 0, 1, 17}, 64},
    {{0, 0, 1, 17}, 255},  {{0, 9, 14, 17}, 0},  {{0, 9, 25, 17}, 128}, {{0, 10, 9, 17}, 0},
    {{0, 9, 25, 17}, 128}, {{0, 0, 8, 11}, 0},   {{0, 0, 8, 0}, 0},     {{0, 0, 1, 0}, 128},
};

// A battle's word has its weight above its id, and is weighed whole.
struct WmEncounterSet {
    bool on = false;
    int divisor = 0;
    std::array<uint16_t, 6> normal;
    std::array<uint16_t, 2> first_extra;
    std::array<uint16_t, 1> second_extra, third_extra;
    std::array<uint16_t, 4> lure;
};

constexpr int STEPS_PER_ROLL = 16, REGEN_STEPS = 8;
constexpr int NEUTRAL_RATE = 16, CERTAIN_DANGER = 0x10000;
constexpr uint8_t LEVEL_TABLE_ON = 0x01;

using Battle = std::optional<int>;

WmEncounterSet read_set(int region, int type) {
    const auto& types = REGIONS[region].types;
    const size_t index = (std::ranges::find(types, type) - types.begin()) % SETS_PER_REGION;
    ByteReader in(wm_files.encounters, SETS_AT + (region * SETS_PER_REGION + index) * SET_SIZE);
    WmEncounterSet set = {.on = (in.u8() & 1) != 0, .divisor = in.u8()};
    for (std::span<uint16_t> group : std::initializer_list<std::span<uint16_t>>{
             set.normal, set.first_extra, set.second_extra, set.third_extra, set.lure}) {
        for (uint16_t& word : group) word = in.u16();
    }
    return set;
}

Battle pick(std::span<const uint16_t> words, int drawn) {
    int sum = 0;
    for (uint16_t word : words) {
        sum += word;
        if (sum > drawn) return word & WM_BATTLE_ID;
    }
    return {};
}

int strengthened(int rate) { return rate > NEUTRAL_RATE ? 2 * rate : rate; }

// It grows on ground without battles too.
bool danger_strikes(const WmEncounterSet& set, int rate) {
    const int more = set.divisor == 0 ? 32767 : rate * 1024 / set.divisor;
    wm_encounters.accumulator = std::min(wm_encounters.accumulator + more, CERTAIN_DANGER);
    return wm_random() < wm_encounters.accumulator >> 8 && set.on;
}

int battle_by_level(int type) {
    ByteReader in(wm_files.encounters);
    int word = 0;
    for (int row = 0; row < LEVEL_ROWS; row++) {
        const int bound = in.u16();
        word = in.u16();
        if (bound >= party_char0_level()) break;
    }
    return (word & WM_BATTLE_ID) + (type == TERRAIN_JUNGLE);
}

void note_lure_value(int battle) {
    ByteReader in(wm_files.encounters, LURE_LINKS_AT);
    for (int row = 0; row < LURE_LINKS; row++) {
        const int id = in.u16(), value = in.u16();
        if (id == battle) return save_var_set(VAR_WM_LURE_VALUE, static_cast<uint8_t>(value));
    }
}

Battle lure_battle(const WmEncounterSet& set, const TerrainWord& ground, int model) {
    if (!ground.lure || btl_party_rates.special == 0 || !WALKERS.has(model)) return {};
    const Battle battle = pick(set.lure, wm_random() * 4096 / btl_party_rates.special);
    if (battle) note_lure_value(*battle);
    return battle;
}

Battle extra_battle(const WmEncounterSet& set) {
    const int shift = btl_party_rates.preemptive & HALVES_SPECIAL_CHANCES ? 9 : 8;
    const bool alone = std::ranges::count(save_record.party, NO_CHARACTER) >= PARTY_ROWS - 1;
    Battle battle = pick(set.first_extra, wm_random() << shift);
    if (!battle && !alone) battle = pick(set.second_extra, wm_random() << 8);
    return battle ? battle : pick(set.third_extra, wm_random() << shift);
}

Battle normal_battle(const WmEncounterSet& set) {
    const Battle first = pick(set.normal, wm_random() << 8);
    if (first != wm_encounters.last_battle) return first;
    return pick(set.normal, wm_random() << 8).value_or(*first);
}

uint32_t begin_battle(int battle, MusicIndex music, uint32_t flags) {
    wm_encounters.last_battle = battle;
    wm_music_enable(true);
    wm_music_play(music);
    return battle | flags;
}

}  // namespace

void wm_encounters_reset() {
    wm_encounters = {.last_battle = wm_encounters.last_battle};
    wm_encounter_delay_long();
}

void wm_encounter_delay_long() { wm_encounters.steps = -140; }

void wm_encounter_delay_short() { wm_encounters.steps = -30; }

void wm_encounter_step() {
    WmEntity* player = wm_entities.player;
    if (!player || played_game.encounters_off || wm_on(MapKind::Deep) || wm_track_busy() || !wm_movement.control)
        return;
    int& steps = wm_encounters.steps;
    if (!(WALKERS | ids(MODEL_BUGGY)).has(player->model) || !wm_encounters.enabled) {
        steps = 0;
        return;
    }
    if (player->ground.trigger != 0 || wm_flat_length(wm_entity_move(*player)) == 0) return;
    if (steps == REGEN_STEPS || steps == STEPS_PER_ROLL) party_regen_step();
    if (steps++ < STEPS_PER_ROLL) return;
    steps = 0;
    if (std::optional<uint32_t> word = wm_encounter_roll(player->ground, player->model)) {
        wm_entity_undo_move(*player);
        wm_leave_to_battle(*word);
    }
}

std::optional<uint32_t> wm_encounter_roll(const TerrainWord& ground, int model) {
    int type = ground.type;
    if (type == TERRAIN_HILLS) type = TERRAIN_MEADOW;
    if (type == TERRAIN_DUNES) type = TERRAIN_DESERT;
    const int region = std::min<int>(ground.region, REGION_COUNT - 1);
    const int rate = strengthened(btl_party_rates.encounter);
    const WmEncounterSet set = read_set(region, type);
    if (rate == 0 || !danger_strikes(set, rate)) return {};

    if (wm_random() < REGIONS[region].level_table_chance && FORESTS.has(type) &&
        save_var(VAR_WORLD_MAP_FLAGS) & LEVEL_TABLE_ON) {
        return begin_battle(battle_by_level(type), MUSIC_BATTLE, WM_BATTLE_ENDS_IN_FIELD);
    }

    wm_encounters.accumulator = 0;
    const Battle lured = lure_battle(set, ground, model);
    const bool preemptive = wm_random() < strengthened(btl_party_rates.preemptive & ~HALVES_SPECIAL_CHANCES);
    Battle battle = lured || preemptive ? lured : extra_battle(set);
    if (!battle) battle = normal_battle(set);
    if (!battle) return {};
    return begin_battle(*battle, lured ? MUSIC_LURE_BATTLE : MUSIC_BATTLE, preemptive ? +WM_BATTLE_PREEMPTIVE : 0);
}
