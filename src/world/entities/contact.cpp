#include "world/entities/contact.h"

#include <cstdlib>

#include "world/mode.h"

namespace {

// Eight rows of eight cells around an entity.
using ContactMask = std::array<uint8_t, 8>;
constexpr int CELL = 256, REACH = 4 * CELL;
constexpr int FIRST_INTANGIBLE = MODEL_GIANT_CLAM;

struct Shape {
    IdSet models;
    ContactMask mask;
};
constexpr Shape SHAPES[] = {
    {POLES, {}},
    {ids(MODEL_AIRSHIP, MODEL_BUGGY, MODEL_CANNON, MODEL_ROCK), {0, 0, 0x18, 0x3C, 0x3C, 0x18, 0, 0}},
    {ids(MODEL_PLANE, MODEL_SUBMARINE), {0, 0x18, 0x3C, 0x7E, 0x7E, 0x3C, 0x18, 0}},
    {ids(MODEL_WARSHIP, MODEL_FAIRGROUND), {0x18, 0x3C, 0x7E, 0xFF, 0xFF, 0x7E, 0x3C, 0x18}},
    {ids(MODEL_WALKING_GIANT, MODEL_FLYING_GIANT), {0x3C, 0x7E, 0xFF, 0xFF, 0xFF, 0xFF, 0x7E, 0x3C}},
};
constexpr ContactMask SMALLEST_MASK = {0, 0, 0, 0x18, 0x18, 0, 0, 0};

bool covers(const WmEntity& entity, int column, int row) {
    for (const Shape& shape : SHAPES) {
        if (shape.models.has(entity.model)) return shape.mask[row] >> column & 1;
    }
    return SMALLEST_MASK[row] >> column & 1;
}

bool wm_entity_touch_test(const WmEntity& a, const WmEntity& b) {
    if (&a == &b || a.airborne || b.airborne) return false;
    if (a.model >= FIRST_INTANGIBLE || b.model >= FIRST_INTANGIBLE || POLES.has(b.model)) return false;
    const WmVector way = wm_way(a.position, b.position);
    if (std::abs(way.x) >= REACH || std::abs(way.z) >= REACH) return false;
    const int column = (way.x + REACH) / CELL, row = (way.z + REACH) / CELL;
    return covers(a, column, row) || covers(b, 7 - column, 7 - row);
}

}  // namespace

bool wm_entity_contact(WmEntity& entity) {
    if (entity.model == MODEL_SUBMARINE && wm_on(MapKind::Main)) return false;
    for (WmEntity* other : wm_entities.listed) {
        if (!wm_entity_touch_test(entity, *other)) continue;
        entity.contact = other;
        return wm_flat_length(wm_way(entity.position, other->position)) <
               wm_flat_length(wm_way(entity.previous, other->position));
    }
    return false;
}
