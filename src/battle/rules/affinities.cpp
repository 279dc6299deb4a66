#include "battle/rules/affinities.h"

#include "battle/rules/actors.h"
#include "battle/rules/scene_file.h"

namespace {

constexpr int FIRST_STATUS_ID = 32;

struct AffinityMasks {
    std::array<uint32_t, AFFINITY_COUNT> elements{};
    std::array<Statuses, AFFINITY_COUNT> statuses{};
};

AffinityMasks own_affinities(int row) {
    AffinityMasks masks;
    if (btl_member(row)) std::ranges::copy(party_battle_records[row].guard_elements, &masks.elements[AFFINITY_HALF]);
    const EnemyRecord* enemy = btl_enemy_record(row);
    for (size_t index = 0; enemy && index < enemy->affinity_ids.size(); index++) {
        int id = enemy->affinity_ids[index], affinity = enemy->affinities[index];
        if (id >= 2 * FIRST_STATUS_ID || affinity >= AFFINITY_COUNT) continue;
        (id < FIRST_STATUS_ID ? masks.elements : masks.statuses)[affinity] |= 1u << id % FIRST_STATUS_ID;
    }
    return masks;
}

}  // namespace

Statuses btl_status_guard_mask(int target, const Onset& onset) {
    constexpr Statuses SPEEDS = STATUS_QUICK | STATUS_SLUGGISH;
    Statuses guarded = btl_timing(target).guarded;
    if (btl_timing(target).transformed) guarded |= STATUS_MUDDLED | STATUS_FROG | STATUS_FRENZY;
    if (onset.meets_wards && btl_has(target, STATUS_STEADFAST)) guarded |= ~(STATUS_STEADFAST | STATUS_CAPTIVE);
    if (onset.meets_wards && btl_has(target, STATUS_DEATHLESS)) guarded |= STATUS_FALLEN;
    if (btl_has(target, STATUS_UNTOUCHED)) guarded |= ~STATUS_CAPTIVE;
    if (guarded & SPEEDS) guarded |= SPEEDS;
    if (onset.revives && row_is_member(target)) guarded &= ~STATUS_FALLEN;
    if (btl_record(target).flags & ACTOR_UNDYING) guarded |= STATUS_FALLEN;
    if (guarded & STATUS_FALLEN) guarded |= STATUS_DOOMED;
    return guarded;
}

unsigned btl_affinity_masks(int target, const Onset& onset, bool with_nullified_statuses) {
    auto [elements, statuses] = own_affinities(target);
    Statuses& nullified = statuses[AFFINITY_NULLIFY];
    nullified |= btl_status_guard_mask(target, onset);
    if (onset.meets_wards && btl_has(target, STATUS_WARDED)) {
        elements[AFFINITY_ABSORB] |= ELEMENTS_OF_NATURE;
        elements[AFFINITY_NULLIFY] |= ELEMENTS_OF_FORCE;
    }
    elements[AFFINITY_ABSORB] |= btl_record(target).absorbed_elements;
    elements[AFFINITY_NULLIFY] |= btl_record(target).ignored_elements;
    if (elements[AFFINITY_NULLIFY] & ELEMENT_VENOM || nullified & STATUS_VENOM) {
        elements[AFFINITY_NULLIFY] |= ELEMENT_VENOM;
        nullified |= STATUS_VENOM;
    }
    if (!with_nullified_statuses || onset.statuses & ~nullified) nullified = 0;

    unsigned met = 0;
    for (int affinity = 0; affinity < AFFINITY_COUNT; affinity++)
        if (elements[affinity] & onset.elements || statuses[affinity] & onset.statuses) met |= 1u << affinity;
    return met;
}

Affinity btl_affinity_class(int target, uint16_t elements) {
    unsigned met = btl_affinity_masks(target, {.elements = elements});
    return met ? static_cast<Affinity>(std::countr_zero(met)) : AFFINITY_NONE;
}

void btl_affinity_classes_scan(uint16_t rows, uint16_t elements) {
    btl_state.scan_result = 0;
    for (int row : RowsOf{ALL_ROWS}) {
        Affinity affinity = row_in(rows, row) ? btl_affinity_class(row, elements) : AFFINITY_NONE;
        btl_record(row).affinity = affinity;
        if (affinity != AFFINITY_NONE) btl_state.scan_result |= row_bit(row);
    }
}
