/*
 * Keeps the pool of objects and runs them once a step. The update first spawns what newly entered
 * blocks bring, then goes through the slots in order: behaviour, placing before the eye, and hit
 * test. Behaviours may spawn further objects during that pass. Slots of ended objects go on a
 * stack and are reused from its top. The in_use flags, the freed slots and the live count must
 * change together, or a slot would be handed out twice or lost.
 */
#include "minigames/coaster/objects.h"

#include "engine/numbers.h"
#include "minigames/coaster/kinds.h"
#include "minigames/coaster/shooting.h"

namespace {

constexpr int MOST_LIVE = COASTER_SLOTS - 1;

void coaster_despawn(CoasterState& state, int slot) {
    state.objects[slot].in_use = false;
    state.freed_slots.push_back(slot);
    state.live_count--;
}

// The table is one flat list, so the blocks must be taken in order, each moving the cursor on by
// its count. Going from block 2 to 4 brings the entries of blocks 2 and 3.
void coaster_spawn_due(CoasterState& state) {
    const CoasterData& data = *state.data;
    for (int block = state.last_block; block < std::min<int>(state.block_counter, data.spawn_counts.size()); block++) {
        for (int i = 0; i < data.spawn_counts[block] && state.spawn_cursor < data.spawns.size(); i++) {
            state.last_entry = data.spawns[state.spawn_cursor++];
            // The entry has no place, so the object starts at the origin. The cursor has moved on
            // already: in a full pool the entry is lost, not delayed.
            coaster_spawn(state, {}, state.last_entry.kind, state.last_entry.model);
        }
    }
    state.last_block = state.block_counter;
}

PsxMatrix coaster_object_rotation(const PsxSVector& angles) {
    const MATRIX rolled_and_pitched =
        mat_mul(mat_rotation_z(psx_degrees(angles.z)), mat_rotation_x(psx_degrees(angles.x)));
    return psx_matrix_from_float(mat_mul(rolled_and_pitched, mat_rotation_y(psx_degrees(angles.y))));
}

// Objects are seen from this step's eye, the scenery from that of the step before.
void place(const CoasterState& state, CoasterObject& object) {
    const PsxVector &at = object.position, &eye = state.ride_point;
    PsxMatrix own = coaster_object_rotation(object.angles), turn;
    // The differences are taken in 64 bits and then wrapped, as 32-bit ones could overflow.
    psx_trans_matrix(own,
                     {wrap32(int64_t{at.x} - eye.x), wrap32(int64_t{at.y} - eye.y), wrap32(int64_t{at.z} - eye.z)});
    object.instance.to_camera = psx_comp_matrix(own, psx_copy_rotation(state.camera, turn));
    object.placed = true;
}

}  // namespace

void coaster_spawn(CoasterState& state, const PsxVector& position, int kind, int model) {
    if (model < 0 || model >= COASTER_MODELS) return coaster_skip(state, CoasterFault::Model);
    if (state.live_count >= MOST_LIVE) return;

    // With no freed slots, the live ones are exactly those below live_count. Five live objects
    // fill 0 to 4 and the next gets 5. If slot 2 was freed, it is used first.
    int slot = state.live_count++;
    if (!state.freed_slots.empty()) {
        slot = state.freed_slots.back();
        state.freed_slots.pop_back();
    }
    // The whole slot is replaced, so nothing of its last object remains. A spawning object isn't
    // hit by this, since its own slot is still in use.
    state.objects[slot] = {.in_use = true,
                           .kind = kind,
                           .model = model,
                           .parameters = state.last_entry.parameters,
                           .position = position,
                           .path = state.last_entry.path,
                           .path_speed = state.last_entry.path_speed,
                           .instance = {model}};
}

// What is spawned into a higher slot has its first step in the same pass. The random numbers depend on that order.
void coaster_objects_update(CoasterState& state) {
    coaster_spawn_due(state);
    for (int slot = 0; slot < COASTER_SLOTS; slot++) {
        CoasterObject& object = state.objects[slot];
        if (!object.in_use) continue;
        // The age is 0 throughout the first step, in which the behaviour sees `first` and sets the
        // object up.
        if (!object.first) object.age++;
        if (coaster_behave(state, object) == Fate::Ends) {
            coaster_despawn(state, slot);
            continue;
        }
        object.first = false;
        place(state, object);
        if (object.kind == OBJ_CART) {
            coaster_cart_update(state, object);
        } else {
            object.hit = coaster_hit_test(state, object);
        }
    }
}

void coaster_turn(CoasterObject& object, int32_t x, int32_t y, int32_t z) {
    const PsxSVector by = psx_short(x, y, z);
    object.angles = psx_short(object.angles.x + by.x, object.angles.y + by.y, object.angles.z + by.z);
}
