/*
 * Picks units out of the table by their offset from a point. The searches that return a
 * CondorFound share one loop, find, and differ only in the slots and the test they hand to it.
 * condor_place_is_clear goes its own way, because find leaves out the dying and they still take up
 * room.
 */
#include "minigames/condor/search.h"

#include <climits>

namespace {

CondorFound find(const CondorState& state, CondorPoint centre, CondorSlots slots, auto matches) {
    CondorFound found;
    int best = INT_MAX;
    for (int slot = slots.first; slot < slots.end; slot++) {
        const CondorUnit& unit = state.units[slot];
        const CondorPoint way = unit.place - centre;
        if (!unit.alive() || !matches(unit, way)) continue;
        found.slots.push_back(slot);
        // The smaller axis alone decides, so an offset of (3, 40) counts as 3 and beats (10, 10).
        if (const int distance = std::min(std::abs(way.x), std::abs(way.y)); distance < best) {
            best = distance;
            found.nearest = slot;
        }
    }
    return found;
}

}  // namespace

bool condor_in_contact(const CondorBox& box, const CondorUnit& other) {
    const CondorPoint way = other.place - box.place;
    // Each side adds half its width, but only one depth counts, that of whichever stands lower.
    // Boxes 28 and 20 wide touch up to 24 apart, the limit included.
    return std::abs(way.x) <= (box.width + other.width) / 2 && way.y >= -box.depth && way.y <= other.depth;
}

CondorFound condor_find_contacts(const CondorState& state, const CondorBox& box, CondorSlots slots) {
    return find(state, box.place, slots,
                [&](const CondorUnit& unit, CondorPoint) { return condor_in_contact(box, unit); });
}

CondorFound condor_find_in_box(const CondorState& state, const CondorBox& box, CondorSlots slots) {
    return find(state, box.place, slots, [&](const CondorUnit& unit, CondorPoint way) {
        // Widths are added whole here, not halved, and the unit's own depth plays no part.
        return std::abs(way.x) <= box.width + unit.width && std::abs(way.y) <= box.depth;
    });
}

CondorFound condor_unit_at_cursor(const CondorState& state, CondorPoint cursor) {
    // The area is lopsided: 12 to either side, 9 up and 13 down from the cursor.
    return find(state, cursor, CONDOR_FIGHTER_SLOTS,
                [](const CondorUnit&, CondorPoint way) { return std::abs(way.x) < 13 && way.y > -10 && way.y < 14; });
}

bool condor_place_is_clear(const CondorState& state, CondorPoint place) {
    const CondorBox room = {place, 28, 22};
    // The last enemy slot has never been looked at.
    return std::ranges::none_of(std::span(state.units).first(CONDOR_FIGHTER_SLOTS.end - 1),
                                [&](const CondorUnit& unit) { return unit.in_use && condor_in_contact(room, unit); });
}
