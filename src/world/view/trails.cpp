/*
 * Decides which particles an entity gives off and hands them to wm_particle_spawn. One path starts
 * from movement: wm_entity_trail gathers a Mover and runs the trail that TRAILS lists for its
 * model, which looks at the ground and the animation's frame. The other starts from the script,
 * directly or through two timed emitters that wm_emitters_step counts down. That step also
 * advances the update counter by which the trails vary their particles, so it should run once an
 * update.
 */
#include "world/view/trails.h"

#include <algorithm>

#include "model/fixed.h"
#include "world/camera.h"
#include "world/entities/model_lists.h"
#include "world/entities/placing.h"
#include "world/mode.h"
#include "world/random.h"
#include "world/view/particles.h"

namespace {

constexpr IdSet WET_GROUND = SHALLOW_WATER | ids(TERRAIN_SEA, TERRAIN_MARSH);
constexpr IdSet LOOSE_GROUND = ids(0, 8, 9, 10, 16, 20, 24), SAND = ids(TERRAIN_DESERT, TERRAIN_DUNES, 28);

// The script's own numbers, counted from 1. Numbers in the range of the signs are particle kinds
// instead and are handled by the default case of wm_effect_scripted.
enum ScriptedEffect {
    EFFECT_BURST = 1,
    EFFECT_DEBRIS,
    EFFECT_SMOKE,
    EFFECT_PULSING_GLOW,
    EFFECT_STEADY_GLOW,
    EFFECT_RING
};

// A period of 0 marks a slot that is idle. The countdown is in updates.
struct TimedEmitter {
    uint8_t model = 0, effect = 0, period = 0, countdown = 0;
};

std::array<TimedEmitter, 2> emitters;
uint32_t updates = 0;  // picks among kinds that are alike

// An entity in the middle of its update.
struct Mover {
    // A reference, so a Mover must not outlive the call that made it.
    const WmEntity& entity;
    WmVector move;
    int type, frame, heading;

    bool on_snow() const { return type == TERRAIN_SNOW && !wm_on(MapKind::Small); }

    // The particle starts from where the entity stood before its move. The offset and the velocity
    // are both turned by the heading, but aside turns the offset alone.
    void leave(int kind, const WmVector& offset, const WmVector& velocity = {}, int aside = 0) const {
        wm_particle_spawn(kind, {entity.previous, offset, velocity, heading}, heading + aside, heading);
    }

    // The foot is found from the animation's frame.
    void leave_footprint(int first_kind, int second_kind, int reach, int first_side) const {
        // The offset points ahead by reach and is then turned by a quarter to one side, so reach
        // is the distance of the foot from the middle. Walkers call this at frames 1 and 8, birds
        // at 1 and 13, which fall on different sides of the limit of 8.
        leave(frame < 8 ? first_kind : second_kind, {0, 0, reach}, {}, frame < 8 ? first_side : -first_side);
    }
};

void airship_jets(const Mover& m) {
    // The flicker steps through three kinds that must follow each other in the list of particles,
    // and the vapour through six.
    const int bank = wm_camera.bank, flicker = updates % 3;
    const std::pair<int, WmVector> jets[] = {
        {4 * bank >= 197 ? PARTICLE_LEFT_JET : PARTICLE_RIGHT_JET, {300, 400 - std::max(bank, 0), -90}},
        {4 * bank <= -200 ? PARTICLE_RIGHT_JET : PARTICLE_LEFT_JET, {-300, 400 + std::min(bank, 0), -90}},
        {PARTICLE_STERN_JET, {0, 300, -300}}};
    // In flight the ship is drawn at the focus, which is where its move began.
    for (const auto& [jet, offset] : jets) {
        for (int kind : {jet + flicker, int(PARTICLE_VAPOUR + updates % 6)}) m.leave(kind, offset, {}, 4 * bank);
    }
}

void airship_trail(const Mover& m) {
    const WmEntity& ship = m.entity;
    if (wm_airship_second_form() && wm_camera.takeoff >= 0 && wm_flat_length(m.move) > 100) airship_jets(m);
    const WmVector half = {m.move.x / 2, 50, m.move.z / 2};
    if (!WET_GROUND.has(m.type) || ship.position.y - ship.ground_y >= 1000 || m.frame % 3 != 0 ||
        wm_flat_length(half) < 26)
        return;
    // Four halves are twice the move: with a move of 100 along x, half is 50 and the spray starts
    // 200 behind. It lies at the height of the ground, not of the ship.
    const WmVector behind = {ship.previous.x - 4 * half.x, ship.ground_y, ship.previous.z - 4 * half.z};
    const Emitter spray = {.base = behind, .velocity = half, .direction = m.heading};
    // Half a turn sends the velocity backwards, and the 256 more or less spreads the two sprays
    // apart.
    wm_particle_spawn(PARTICLE_SPRAY_LEFT, spray, 0, HALF_TURN - 256);
    wm_particle_spawn(PARTICLE_SPRAY_RIGHT, spray, 0, HALF_TURN + 256);
}

void bird_trail(const Mover& m) {
    const bool treading = m.frame == 1 || m.frame == 13, kicking = m.frame == 2 || m.frame == 14;
    if (kicking && LOOSE_GROUND.has(m.type)) {
        // The clod starts one move behind the previous position. Its velocity is the move itself,
        // which the half turn given to the spawn reverses, so that it flies backwards.
        const Emitter clod = {.base = m.entity.previous + WmVector{-m.move.x, 100, -m.move.z},
                              .velocity = {m.move.x, 100, m.move.z},
                              .fall_rate = 50};
        wm_particle_spawn(m.type == TERRAIN_SNOW ? PARTICLE_SNOW_CLOD : PARTICLE_CLOD, clod, 0, HALF_TURN);
    }
    if (treading && m.on_snow()) m.leave_footprint(PARTICLE_BIRD_FOOTPRINT, PARTICLE_BIRD_FOOTPRINT, 120, QUARTER_TURN);
    if (treading && WET_GROUND.has(m.type)) m.leave(PARTICLE_SPLASH, {0, 0, -100});
    if (FORESTS.has(m.type) && m.frame % 3 == 0) m.leave(PARTICLE_LEAVES, {0, 300, 0});
}

void walker_trail(const Mover& m) {
    if (FORESTS.has(m.type) && m.frame % 3 == 0) m.leave(PARTICLE_LEAVES, {0, 300, 0});
    if (m.frame != 1 && m.frame != 8) return;
    if (m.on_snow()) m.leave_footprint(PARTICLE_RIGHT_FOOTPRINT, PARTICLE_LEFT_FOOTPRINT, 40, -QUARTER_TURN);
    if (m.type == TERRAIN_MARSH) {
        // The move is already in the world's directions, so it is turned by half a turn and not by
        // the heading.
        wm_particle_spawn(PARTICLE_RIPPLE, {m.entity.previous, {}, {m.move.x, 0, m.move.z}, m.heading}, 0, HALF_TURN);
    }
}

void buggy_trail(const Mover& m) {
    if (m.frame % 3 != 0) return;
    if (FORESTS.has(m.type)) return m.leave(PARTICLE_MANY_LEAVES, {0, 300, 0});
    // The wheel's place is turned by the heading first and tilted afterwards. As the result is
    // complete, the spawn below gets no angles; passing the heading there would turn it twice.
    const MATRIX tilt =
        mat_mul(wm_rotation(Axis::Z, wm_entities.buggy_roll), wm_rotation(Axis::X, wm_entities.buggy_pitch));
    for (int side : {150, -150}) {
        const PsxVector wheel =
            psx_truncate(mat_rotate_col(tilt, psx_floats(wm_turn_vector({side, 100, -300}, m.heading))));
        wm_particle_spawn(m.type == TERRAIN_FORD ? PARTICLE_WHEEL_SPLASH : PARTICLE_WHEEL_DUST,
                          {m.entity.previous, {wheel.x, wheel.y, wheel.z}, {0, 20, 0}, m.heading, 10});
    }
}

void boat_trail(const Mover& m) {
    // The model leaves a wake just while it isn't flying. The player must exist here, since the
    // pointer is followed unchecked.
    if (wm_entities.player->airborne || m.frame % 3 != 0) return;
    for (int side : {400, -500}) m.leave(PARTICLE_BOAT_WAKE, {side, 0, 0});
}

void submarine_trail(const Mover& m) {
    if (wm_on(MapKind::Deep) && m.frame % 8 == 0) m.leave(PARTICLE_BUBBLES, {0, 200, -400}, {0, 50, 0});
    // One of four wake kinds in every update, in turn; they have to be consecutive.
    if (wm_on(MapKind::Main)) m.leave(PARTICLE_SUBMARINE_WAKE + updates % 4, {0, 240, -500});
}

void deep_giant_trail(const Mover& m) {
    if (m.frame % 16 != 0) return;
    for (int side : {600, -600}) m.leave(PARTICLE_BUBBLES, {side, 1000, -400}, {0, 50, 0});
}

void warship_trail(const Mover& m) {
    if (m.frame % 4 == 0) m.leave(PARTICLE_SHIP_WAKE, {0, 0, -700});
}

// The search doesn't stop at a match, so a model that stands in two sets would run both trails.
constexpr std::pair<IdSet, void (*)(const Mover&)> TRAILS[] = {
    {ids(MODEL_AIRSHIP), airship_trail},
    {BIRDS, bird_trail},
    {WALKERS, walker_trail},
    {ids(MODEL_BUGGY), buggy_trail},
    {ids(MODEL_PLANE), boat_trail},
    {ids(MODEL_SUBMARINE), submarine_trail},
    {ids(MODEL_DEEP_GIANT), deep_giant_trail},
    {ids(MODEL_WARSHIP), warship_trail},
};

void burst(const WmVector& base) {
    for (int eighth = 0; eighth < 8; eighth++) {
        const int angle = -eighth * PSX_TURN / 8;
        // Offset and velocity share one angle, so the eight pieces fly straight outwards. Piece 2
        // is turned by -2 * PSX_TURN / 8, a quarter turn, and has the kind PARTICLE_FIRST_BURST +
        // 2.
        wm_particle_spawn(PARTICLE_FIRST_BURST + eighth, {base, {0, 0, 500}, {0, 0, 30}}, angle, angle);
    }
}

void ring(const WmVector& base) {
    wm_particle_spawn(PARTICLE_GROWING_RING, {.base = base, .velocity = {0, 50, 0}});
    // A particle has no size of its own, and the reset is told just the kind.
    wm_particle_size_reset(PARTICLE_GROWING_RING);
}

void sign(const WmEntity& entity, int kind) {
    const WmVector overhead = {0, wm_camera.view_mode == VIEW_ABOVE ? 600 : 300, -200};
    wm_particle_spawn(kind, {entity.previous, overhead, {0, kind == PARTICLE_RISING_SIGN ? 50 : 0, 0}},
                      entity.shown_dir);
}

}  // namespace

void wm_trails_reset() {
    emitters = {};
    updates = 0;
}

void wm_entity_trail(const WmEntity& entity) {
    const Mover mover = {entity, wm_entity_move(entity), entity.ground.type, entity.anim_frame, entity.heading()};
    // Sand blows round the party's feet even while they stand.
    if (WALKERS.has(entity.model) && SAND.has(mover.type) && (mover.frame == 1 || mover.frame == 8)) {
        mover.leave(PARTICLE_DUST, {}, {0, 20, 0});
    }
    for (const auto& [models, trail] : TRAILS) {
        // Checked here and not at the top, because the dust above has to come from a standing
        // walker too.
        if (entity.moved && models.has(entity.model)) trail(mover);
    }
}

void wm_effect_board(const WmEntity& airship) { ring(airship.position); }

void wm_effect_scripted(const WmEntity& entity, int effect) {
    const WmVector& base = entity.previous;
    const int facing = entity.shown_dir;
    switch (effect) {
    case EFFECT_BURST: return burst(base);
    case EFFECT_DEBRIS: {
        const int angle = 16 * wm_random();
        return wm_particle_spawn(PARTICLE_DEBRIS, {base, {0, 0, 500}, {psx_cos(angle) >> 6, 120, 0}, 0, 20}, angle);
    }
    case EFFECT_SMOKE:
        return wm_particle_spawn(PARTICLE_SMOKE, {base, {0, 300, -1000}, {0, 20, -10}, 0, 1}, facing,
                                 facing + 8 * wm_random() - QUARTER_TURN);
    case EFFECT_PULSING_GLOW:
        wm_particle_spawn(PARTICLE_PULSING_GLOW, {base, {30, 400, 500}}, facing);
        return wm_particle_size_reset(PARTICLE_PULSING_GLOW);
    case EFFECT_STEADY_GLOW: return wm_particle_spawn(PARTICLE_STEADY_GLOW, {base, {30, 400, 500}}, facing);
    case EFFECT_RING: return ring(base);
    default:
        // The effect's number is passed on as the particle's kind. Numbers outside the range do
        // nothing.
        if (effect >= PARTICLE_FIRST_SIGN && effect <= PARTICLE_RISING_SIGN) sign(entity, effect);
    }
}

void wm_emitter_set(int slot, int model, int effect, int period) {
    // Model, effect and period are kept in a byte each and must fit in 0 to 255. The countdown
    // starts at 0, so the effect comes at the very next step. Slots out of range are ignored.
    if (slot >= 0 && slot < std::ssize(emitters)) emitters[slot] = {uint8_t(model), uint8_t(effect), uint8_t(period)};
}

void wm_emitters_step() {
    updates++;
    for (TimedEmitter& emitter : emitters) {
        // With a period of 3 the countdown passes two updates at 3 and 2, and at 1 the effect
        // comes again, every third update. The countdown may wrap below 0 here, but it is set
        // again before its next use.
        if (emitter.period == 0 || emitter.countdown-- > 1) continue;
        const WmEntity* entity = wm_entity_with(emitter.model);
        // The slot stays idle even if such an entity appears later, until wm_emitter_set fills it
        // again.
        if (!entity) emitter.period = 0;
        emitter.countdown = emitter.period;
        if (entity) wm_effect_scripted(*entity, emitter.effect);
    }
}
