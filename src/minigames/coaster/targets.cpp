// The objects that are shot at, and the two that only follow a path: rockets and the cart.
#include "engine/numbers.h"
#include "engine/random.h"
#include "minigames/coaster/kinds.h"
#include "minigames/coaster/objects.h"
#include "minigames/coaster/ride.h"
#include "minigames/coaster/shooting.h"
#include "minigames/coaster/sounds.h"

using enum Fate;

namespace {

// The sum is formed in 64 bits and then wrapped, since overflow of a signed 32-bit sum is
// undefined.
void add(int32_t& value, int64_t more) { value = wrap32(value + more); }

// An index beyond the paths yields an empty path, so callers need no check of their own. It is
// static because a reference to it is returned.
const CoasterPath& path_of(const CoasterState& state, const CoasterObject& object) {
    static const CoasterPath none;
    return object.path < state.data->paths.size() ? state.data->paths[object.path] : none;
}

// Five points make 4 * 65536 = 262144. An empty path gives -65536, which `advance` relies on to
// end an object without a path.
int32_t length_of(const CoasterPath& path) { return (int32_t(path.size()) - 1) * COASTER_POINT; }

void put_on_path(CoasterState& state, CoasterObject& object) {
    const std::optional<PsxVector> point = coaster_path_point(path_of(state, object), object.path_position);
    if (!point) return coaster_skip(state, CoasterFault::Path);
    object.position = *point;
}

void play_spawn_sound(CoasterState& state, const CoasterObject& object) {
    if (int effect = object.parameters[P_SPAWN_SOUND]) coaster_play_effect(state.sounds, effect);
}

// An object without its path is left out.
void start_path(CoasterState& state, CoasterObject& object) {
    put_on_path(state, object);
    if (path_of(state, object).empty()) object.life = 0;
}

void start_path_aloud(CoasterState& state, CoasterObject& object) {
    play_spawn_sound(state, object);
    start_path(state, object);
}

// A path of one point or none has no length to divide by, hence the 0. With a length of 262144,
// position 270000 becomes 7856.
int32_t wrapped(int32_t position, int32_t length) { return length > 0 ? position % length : 0; }

// Without looping, an object lives up to and including the last point, and its life ends beyond
// it. Since an empty path has a negative length, even a looping object ends there.
void advance(CoasterObject& object, const CoasterPath& path, bool loops) {
    add(object.path_position, object.path_speed);
    if (loops) object.path_position = wrapped(object.path_position, length_of(path));
    if (object.path_position > length_of(path)) object.life = 0;
}

bool loops(const CoasterObject& object) { return object.parameters[P_LOOPS] == 1; }

// Strict: block 12 is past once the counter shows 13.
bool is_past(const CoasterState& state, int32_t block) { return block < state.block_counter; }

bool has_ended(const CoasterState& state, const CoasterObject& object) {
    return object.life == 0 || is_past(state, object.parameters[P_LAST_BLOCK]);
}

// What is destroyed is seen for this one step more.
Fate take_hit(CoasterState& state, CoasterObject& object) {
    if (object.hit) coaster_object_hit(state, object);
    return Stays;
}

// The model looks along -z.
void face_along_path(CoasterObject& object, const CoasterPath& path) {
    const int32_t ahead = wrapped(wrap32(int64_t{object.path_position} + COASTER_POINT), length_of(path));
    const PsxVector from = object.position, to = coaster_path_point(path, ahead).value_or(from);
    const int64_t x = to.x - from.x, y = to.y - from.y, z = to.z - from.z;
    // The pitch sets the climb against the level distance. The quarter turn matches the model's
    // own direction: heading along -z, both parts of the yaw cancel to 0.
    object.angles = psx_short(psx_atan2(y, psx_sqrt(wrap32(x * x + z * z))), -psx_atan2(z, x) - QUARTER_TURN, 0);
}

}  // namespace

// Moves first, then checks for the end, then places the object, so a position beyond the path is
// not looked up. The hit comes last because sparks and pieces are spawned at the object's
// position, which must be this step's.
Fate coaster_obj_path(CoasterState& state, CoasterObject& object) {
    enum { SPIN_X = 3, SPIN_Y, SPIN_Z };
    if (object.first) start_path_aloud(state, object);
    advance(object, path_of(state, object), loops(object));
    if (has_ended(state, object)) return Ends;
    put_on_path(state, object);
    if (object.kind == OBJ_PATH_FACING) {
        face_along_path(object, path_of(state, object));
    } else {
        coaster_turn(object, object.parameters[SPIN_X], object.parameters[SPIN_Y], object.parameters[SPIN_Z]);
    }
    return take_hit(state, object);
}

// Leans over by a chance angle.
Fate coaster_obj_sway(CoasterState& state, CoasterObject& object) {
    enum { MOST_TILT = 3, SPIN };
    constexpr int TILT_STEP = 5;
    if (object.first) {
        start_path_aloud(state, object);
        const int64_t most = object.parameters[MOST_TILT], chance = eng_rand();
        // With `most` at 100 and a remainder of 30, the goal is 60 - 101 = -41. A `most` of 0
        // would divide by zero, so it means no lean.
        object.tilt_goal = most == 0 ? 0 : wrap32(chance % most * 2 - most - 1);
    }
    advance(object, path_of(state, object), false);
    if (object.tilt < object.tilt_goal) object.tilt += TILT_STEP;
    // Both tests run in the same step, which lets the tilt settle on the multiple of 5 at or below
    // the goal. For a goal of 7 it rises to 5; from then on each step goes to 10 and back to 5.
    if (object.tilt > object.tilt_goal) object.tilt -= TILT_STEP;
    object.angles.x = int16_t(object.tilt);
    coaster_turn(object, 0, object.parameters[SPIN], 0);
    if (has_ended(state, object)) return Ends;
    put_on_path(state, object);
    return take_hit(state, object);
}

// Hangs still until a block, and then falls: y runs down.
Fate coaster_obj_riser(CoasterState& state, CoasterObject& object) {
    enum { START_BLOCK = 3 };
    if (object.first) start_path_aloud(state, object);
    // The speed grows by 4 a step, so it falls 4, then 8, then 12: 220 in ten steps.
    if (is_past(state, object.parameters[START_BLOCK])) object.velocity.y += 4;
    if (has_ended(state, object)) return Ends;
    object.position.y += object.velocity.y;
    // Height 0 is the ground. The object is still shown in this step, and has_ended removes it in
    // the next.
    if (object.position.y > 0) object.life = 0;
    return take_hit(state, object);
}

// One that shatters flashes at every hit, but is harmed only from a car that all but stands.
Fate coaster_obj_spinner(CoasterState& state, CoasterObject& object) {
    enum { ANGLE_X = 3, ANGLE_Y, ANGLE_Z, SPIN_X, SPIN_Y, SPIN_Z };
    constexpr int32_t HARMLESS_SPEED = 16405;
    // A reference, because P_FLASH is also changed here: it carries the flash from one step to the
    // next.
    CoasterParameters& parameters = object.parameters;
    const bool shatters = parameters[P_REACTION] == HIT_SHATTER;
    if (object.first) {
        start_path_aloud(state, object);
        coaster_turn(object, parameters[ANGLE_X], parameters[ANGLE_Y], parameters[ANGLE_Z]);
    }
    advance(object, path_of(state, object), loops(object));
    coaster_turn(object, parameters[SPIN_X], parameters[SPIN_Y], parameters[SPIN_Z]);
    if (shatters) {
        // Without a flash this is the spinner's own model, with one the model after it. P_FLASH
        // may start with any value from the data, hence the range check. Only the instance changes
        // its look; the hit points still come from `object.model`.
        const int64_t look = int64_t{MODEL_SPINNER} + parameters[P_FLASH];
        if (look >= 0 && look < COASTER_MODELS) {
            object.instance.model = int(look);
        } else {
            coaster_skip(state, CoasterFault::Model);
        }
    }
    // Cleared after its use above and before a hit sets it below. So a hit shows its second look
    // in exactly the following step, unless another hit renews it.
    if (parameters[P_FLASH] == 1) parameters[P_FLASH] = 0;
    if (has_ended(state, object)) return Ends;
    put_on_path(state, object);
    if (shatters && object.hit) parameters[P_FLASH] = 1;
    return shatters && state.speed >= HARMLESS_SPEED ? Stays : take_hit(state, object);
}

// Swings up for some steps once a block is past.
Fate coaster_obj_turner(CoasterState& state, CoasterObject& object) {
    enum { ANGLE_X = 3, ANGLE_Y, START_BLOCK, TURN, STEPS };
    const CoasterParameters& parameters = object.parameters;
    if (object.first) {
        start_path(state, object);
        coaster_turn(object, parameters[ANGLE_X], parameters[ANGLE_Y], 0);
    }
    // The count runs only once the block is past, thanks to the order of the two tests. With TURN
    // at 20 and STEPS at 30 it swings by 600 in all.
    if (is_past(state, parameters[START_BLOCK]) && object.count++ < parameters[STEPS])
        coaster_turn(object, parameters[TURN], 0, 0);
    return has_ended(state, object) ? Ends : take_hit(state, object);
}

// CLIMB doubles as the current speed and is used up. With CLIMB 100 and SLOWING 10 it rises 100,
// 90 and so on down to 0, 550 in all, and bursts in the eleventh step when the climb turns
// negative. Without take_hit, shots do nothing to it.
Fate coaster_obj_rocket(CoasterState& state, CoasterObject& object) {
    enum { CLIMB = 3, SLOWING };
    constexpr int STARS = 20;
    if (object.first) start_path(state, object);
    if (has_ended(state, object)) return Ends;
    add(object.position.y, -int64_t{object.parameters[CLIMB]});
    add(object.parameters[CLIMB], -int64_t{object.parameters[SLOWING]});
    if (object.parameters[CLIMB] >= 0) return Stays;

    coaster_play_effect(state.sounds, COASTER_EFFECT_ROCKET);
    for (int star = 0; star < STARS; star++)
        coaster_spawn(state, object.position, OBJ_DEBRIS, MODEL_FIREWORK + eng_rand() % 3);
    object.life = 0;
    return Stays;
}

// Leaps out of the water and falls back.
Fate coaster_obj_jumper(CoasterState& state, CoasterObject& object) {
    enum { DROPS = 3 };
    constexpr int LEAP = -70, LAST_SPEED = 80, SPLASH_STEP = 5;
    if (object.first) {
        coaster_play_effect(state.sounds, COASTER_EFFECT_JUMP);
        start_path(state, object);
        object.velocity.y = LEAP;
    }
    // Raised before use, so the first step moves by -69. The splash comes in the fifth step, at
    // -65, and the leap ends in the 150th, at 80, by then 825 below its start.
    const int speed = ++object.velocity.y;
    if (speed == LEAP + SPLASH_STEP) {
        const PsxVector at = object.position;
        // The number comes from the data, so it is capped; a negative one spawns no drops.
        for (int drop = 0; drop < std::min(object.parameters[DROPS], COASTER_MOST_PIECES); drop++) {
            const int z = eng_rand() % 100 - 50, x = eng_rand() % 100 - 50;
            coaster_spawn(state, {at.x + x, at.y + 500, at.z + z}, OBJ_DROP, MODEL_DROP);
        }
        coaster_spawn(state, at, OBJ_RING, MODEL_RING);
    }
    if (speed < 0) coaster_turn(object, 0, 20, 0);
    if (speed == LAST_SPEED) object.life = 0;
    object.position.y += speed;
    return has_ended(state, object) ? Ends : take_hit(state, object);
}

// Sets off once a block is past, and stops short of its path's last stretch.
Fate coaster_obj_delayed_path(CoasterState& state, CoasterObject& object) {
    enum { START_BLOCK = 3 };
    const CoasterPath& path = path_of(state, object);
    if (object.first) {
        play_spawn_sound(state, object);
        // Called only for a missing path, to have the fault logged and the life ended. Otherwise
        // the object is placed further down.
        if (path.empty()) start_path(state, object);
    }
    // Not `advance`, which would end the object at the path's end. This one stays where it stopped
    // until its last block is past.
    if (is_past(state, object.parameters[START_BLOCK])) add(object.path_position, object.path_speed);
    if (has_ended(state, object)) return Ends;
    take_hit(state, object);
    // On a path of five points it moves while below 196608, one point short of the end.
    if (object.path_position < length_of(path) - COASTER_POINT) {
        put_on_path(state, object);
        // Undoes the tilt that a hit above may have given, so a tilt lasts only once the object
        // has stopped moving.
        object.angles = {};
    }
    return Stays;
}

// Flies at the car from where it was spawned. It is worth nothing, and costs points when it arrives.
Fate coaster_obj_homing(CoasterState& state, CoasterObject& object) {
    constexpr int FLIGHT_SHIFT = 7, PENALTY = 5;
    constexpr uint32_t LEAD = 0x2FFFD;
    // Its parameters were taken over from the last spawn entry, so the reaction and the points of
    // some other target must be overwritten.
    if (object.first) {
        object.parameters[P_REACTION] = HIT_SPARKS;
        object.parameters[P_POINTS] = 0;
        object.origin = object.position;
    }
    if (object.life == 0) return Ends;
    // The goal is just under three rail points ahead of the car and is found anew each step, so
    // the path bends with the ride. The age gives the share of the way flown: 64 of 128 steps is
    // half. Without a rail frame it stays in place, but its age still counts.
    if (auto goal = coaster_rail_frame(state, state.ride_position + LEAD, COASTER_EYE_HEIGHT)) {
        auto flown = [&](int from, int to) { return from + ((to - from) * object.age >> FLIGHT_SHIFT); };
        const PsxVector &from = object.origin, &to = goal->point;
        object.position = {flown(from.x, to.x), flown(from.y, to.y), flown(from.z, to.z)};
    }
    if (object.age > 1 << FLIGHT_SHIFT) {
        // The score does not drop below 0: 12 becomes 7, and 3 becomes 0.
        state.score = std::max(state.score, PENALTY) - PENALTY;
        object.life = 0;
    }
    return take_hit(state, object);
}

// Does not move; it waits to be shot or for its last block to pass.
Fate coaster_obj_timed(CoasterState& state, CoasterObject& object) {
    return has_ended(state, object) ? Ends : take_hit(state, object);
}

// It runs ahead of the eye, whatever its path position: that only says when it ends.
Fate coaster_obj_cart(CoasterState& state, CoasterObject& object) {
    constexpr uint32_t LEAD = 0x3FFFC;
    constexpr int HEIGHT = 10;
    if (object.first) play_spawn_sound(state, object);
    // The rail serves here as the path whose end, or the last block, finishes the cart.
    advance(object, state.data->rail_a, loops(object));
    if (has_ended(state, object)) return Ends;
    // Just under four rail points ahead, which is further than the goal of the homing objects. If
    // the rail gives no frame, the cart keeps its last place and angles.
    if (auto frame = coaster_rail_frame(state, state.ride_position + LEAD, HEIGHT)) {
        object.position = frame->point;
        object.angles = frame->angles;
    }
    return Stays;
}
