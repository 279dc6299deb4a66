// The objects that fly about for a while and can't be harmed.
#include "engine/numbers.h"
#include "engine/random.h"
#include "minigames/coaster/kinds.h"
#include "minigames/coaster/objects.h"
#include "minigames/coaster/sounds.h"

namespace {

// From -reach to reach - 1, so 30 gives -30 to 29. The reach must be above 0, or the remainder
// would divide by zero.
int either_way(int reach) { return eng_rand() % (2 * reach) - reach; }

void launch(CoasterObject& object, int life, const PsxVector& velocity) {
    object.life = life;
    object.velocity = velocity;
}

// Gravity changes the speed before the move, and positive y is down. The life is counted down
// before the test, so a life of 100 gives 100 steps, the first included. It must start above 0, or
// the count would pass 0 without ending.
Fate fly(CoasterObject& object, const PsxSVector& spin, int gravity = 0) {
    object.velocity.y += gravity;
    const PsxVector &at = object.position, &by = object.velocity;
    object.position = {wrap32(int64_t{at.x} + by.x), wrap32(int64_t{at.y} + by.y), wrap32(int64_t{at.z} + by.z)};
    coaster_turn(object, spin.x, spin.y, spin.z);
    return --object.life == 0 ? Fate::Ends : Fate::Stays;
}

}  // namespace

Fate coaster_obj_debris(CoasterState&, CoasterObject& object) {
    if (object.first) launch(object, 100, {either_way(30), either_way(30), either_way(30)});
    return fly(object, {10, 400, 200});
}

// A fountain, always in the same place.
Fate coaster_obj_burst(CoasterState& state, CoasterObject& object) {
    enum { DROPS = 3 };
    constexpr PsxVector SPOUT = {13382, -10000, 8395};
    coaster_play_effect(state.sounds, COASTER_EFFECT_BURST);
    // The count comes from the ride's data. A negative one spawns nothing, and a huge one is cut
    // to COASTER_MOST_PIECES, so the loop stays short.
    for (int drop = 0; drop < std::min(object.parameters[DROPS], COASTER_MOST_PIECES); drop++)
        coaster_spawn(state, SPOUT, OBJ_SPRAY, MODEL_DROP);
    return Fate::Ends;
}

Fate coaster_obj_spray(CoasterState&, CoasterObject& object) {
    if (object.first) launch(object, 100, {either_way(30), -(eng_rand() % 200), either_way(30)});
    return fly(object, {10, 400, 200}, 1);
}

Fate coaster_obj_drop(CoasterState&, CoasterObject& object) {
    if (object.first) {
        // x and z take their random numbers before y does. Another order would give other throws
        // from the same sequence. The upward speed lies between 40 and 79.
        const int x = either_way(40), z = either_way(40);
        launch(object, 200, {x, -(eng_rand() % 40) - 40, z});
    }
    return fly(object, {480, 40, 610}, 1);
}

// Lies still for a moment before it is thrown up.
Fate coaster_obj_ring(CoasterState&, CoasterObject& object) {
    constexpr int RESTING_STEPS = 20, THROW = -60;
    if (object.first) launch(object, 200, {});
    // The speed is set afresh from the age: -60 at age 21, -59 at 22, and 0 at 81, after which the
    // ring falls. The resting steps count towards its life of 200.
    if (object.age > RESTING_STEPS) object.velocity.y = THROW + object.age - RESTING_STEPS - 1;
    return fly(object, {});
}

Fate coaster_obj_smoke(CoasterState& state, CoasterObject& object) {
    if (object.first) launch(object, 20, {});
    // One spark in each of its 20 steps, as far as the pool has room. The smoke itself has no
    // speed and stays where it is.
    coaster_spawn(state, object.position, OBJ_SPARK, MODEL_DROP);
    return fly(object, {});
}

Fate coaster_obj_spark(CoasterState&, CoasterObject& object) {
    if (object.first) launch(object, 50, {either_way(10), either_way(20), either_way(10)});
    return fly(object, {10, 100, 20});
}

Fate coaster_obj_chip(CoasterState&, CoasterObject& object) {
    if (object.first) launch(object, 50, {either_way(100), either_way(100), either_way(100)});
    return fly(object, {0, 300, 0});
}
