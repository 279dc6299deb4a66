/*
 * Turns the held buttons into a moving sight, shots and a charge, and settles what a shot does to
 * an object and to the score. coaster_input runs before the objects in a step and leaves
 * `guns.firing`, without which the hit test fails at once. A hit costs the object strength
 * according to the charge, and one that is destroyed is recorded in `state.points`.
 * coaster_points_model turns that record into `shown_points` from the next step on. The hit test
 * and the muzzles are worked out in screen pixels, so both need an instance whose matrix is up to
 * date.
 */
#include "minigames/coaster/shooting.h"

#include <algorithm>

#include "engine/input.h"
#include "engine/numbers.h"
#include "engine/random.h"
#include "minigames/coaster/objects.h"
#include "minigames/coaster/sounds.h"
#include "minigames/coaster/view.h"

namespace {

constexpr int SIGHT_STEP = 10, LEAST_CHARGE = 8, CHARGE_PER_DAMAGE = 32, BEAM_PICTURES = 3;

constexpr int POINTS_STEPS = 100, POINTS_BLINKING_STEPS = 50;
constexpr PsxSVector POINTS_SPIN = {5, 40, 0};
constexpr PsxMatrix POINTS_PLACE = {{PSX_ONE / 8, 0, 0, 0, PSX_ONE / 8, 0, 0, 0, PSX_ONE / 8}, {130, 0, 400}};

struct Wreck {
    CoasterReaction reaction;
    int pieces = 0, kind = 0, first_model = 0;
};

// HIT_TILT is left out because it wrecks nothing; coaster_object_destroyed handles it apart.
// HIT_QUIET has no pieces, so the spawning loop does not run for it.
constexpr Wreck WRECKS[] = {
    {HIT_SPARKS, 3, OBJ_SPARK, MODEL_SPARK},
    {HIT_CHIPS, 3, OBJ_CHIP, MODEL_CHIP},
    {HIT_QUIET},
    {HIT_SHATTER, 100, OBJ_CHIP, MODEL_SPARK},
};

void coaster_object_destroyed(CoasterState& state, CoasterObject& object) {
    const CoasterParameters& parameters = object.parameters;
    const Wreck* wreck = std::ranges::find(WRECKS, parameters[P_REACTION], &Wreck::reaction);
    const bool tilts = parameters[P_REACTION] == HIT_TILT;
    // An object whose reaction is neither in the table nor a tilt survives, and pays no points.
    if (!tilts && wreck == std::end(WRECKS)) return;

    state.score = wrap32(int64_t{state.score} + parameters[P_POINTS]);
    if (tilts) return coaster_turn(object, parameters[P_TILT], 0, 0);  // it stays, and pays for every further hit

    coaster_play_effect(state.sounds, parameters[P_DESTROY_SOUND]);
    object.life = 0;
    for (int piece = 0; piece < wreck->pieces; piece++)
        coaster_spawn(state, object.position, wreck->kind, wreck->first_model + eng_rand() % 3);
    // Replaces whatever was still being shown, and starts the spin again from zero.
    state.points = {
        .model = object.model, .value = int16_t(parameters[P_POINTS]), .timer = POINTS_STEPS, .visible = true};
}

}  // namespace

void coaster_input(CoasterState& state, uint32_t buttons_held) {
    CoasterGuns& guns = state.guns;
    auto held = [=](Button button) { return (buttons_held & button) != 0; };
    // Opposite buttons cancel out. The sight may stand on the border itself, 0 or 320.
    guns.sight_x = std::clamp(guns.sight_x + SIGHT_STEP * (held(BUTTON_RIGHT) - held(BUTTON_LEFT)), 0, 320);
    guns.sight_y = std::clamp(guns.sight_y + SIGHT_STEP * (held(BUTTON_DOWN) - held(BUTTON_UP)), 0, 240);

    // While the button is held, `reloading` flips each step: fire, reload, fire. It is left alone
    // when the button is up, so letting go right after a shot costs the next press its first step.
    guns.firing = held(BUTTON_CONFIRM) && !guns.reloading;
    if (guns.firing) guns.beam_picture = (guns.beam_picture + 1) % BEAM_PICTURES;
    if (held(BUTTON_CONFIRM)) guns.reloading = guns.firing;

    coaster_beam_sound(state.sounds, held(BUTTON_CONFIRM) ? guns.charge : 0);
    // Holding for 120 steps takes a full charge from 128 down to 8, and it recovers at the same
    // pace.
    guns.charge = std::clamp(guns.charge + (held(BUTTON_CONFIRM) ? -1 : 1), LEAST_CHARGE, COASTER_FULL_CHARGE);
}

// The sight hits if it lies strictly inside the box around the model's projected hit points. With
// pixels from x 100 to 140, a sight at 140 misses. A model without hit points cannot be hit.
bool coaster_hit_test(const CoasterState& state, const CoasterObject& object) {
    if (!state.guns.firing || !coaster_frustum_test(object.instance.to_camera.translation())) return false;
    const CoasterTransform transform = coaster_transform(object.instance.to_camera, state.view);
    const PsxPoint sight = coaster_sight_pixel(state);
    bool left = false, right = false, above = false, below = false;
    for (const PsxSVector& point : state.data->models[object.model].hit_points) {
        const PsxPoint pixel = coaster_pixel(transform, point);
        left |= pixel.x < sight.x;
        right |= pixel.x > sight.x;
        above |= pixel.y < sight.y;
        below |= pixel.y > sight.y;
    }
    return left && right && above && below;
}

// The guns' tips are the second corners of the cart's first two triangles.
void coaster_cart_update(CoasterState& state, const CoasterObject& cart) {
    const std::span<const CoasterTriangle> triangles = state.data->triangles_of(MODEL_CART);
    // The loop below reads one triangle for each muzzle, so a shorter list must stop here. The
    // muzzles then keep their last place.
    if (triangles.size() < state.guns.muzzles.size()) return coaster_skip(state, CoasterFault::Triangle);
    const CoasterTransform transform = coaster_transform(cart.instance.to_camera, state.view);
    for (size_t gun = 0; gun < state.guns.muzzles.size(); gun++)
        state.guns.muzzles[gun] = coaster_pixel(transform, triangles[gun].corners[1]);
}

void coaster_object_hit(CoasterState& state, CoasterObject& object) {
    int32_t& strength = object.parameters[P_STRENGTH];
    // A charge of 100 takes off 3, and one below 64 takes off 1. As only a strength below 0
    // destroys, a strength of 3 withstands three hits of 1 and goes at the fourth.
    strength = wrap32(int64_t{strength} - std::max(state.guns.charge / CHARGE_PER_DAMAGE, 1));
    if (strength < 0) return coaster_object_destroyed(state, object);
    coaster_spawn(state, object.position, OBJ_SPARK, MODEL_SPARK);
}

void coaster_points_model(CoasterState& state) {
    CoasterPoints& points = state.points;
    state.shown_points.reset();
    if (points.model == 0 || points.model == MODEL_SPINNER) return;

    points.spin =
        psx_short(points.spin.x + POINTS_SPIN.x, points.spin.y + POINTS_SPIN.y, points.spin.z + POINTS_SPIN.z);
    if (points.visible) {
        PsxMatrix turn;
        psx_rot_matrix_yxz(points.spin, turn);
        state.shown_points = {{points.model, psx_comp_matrix(turn, POINTS_PLACE)}, points.value};
    }
    // The first 50 steps show it steadily. From the step in which the timer reaches 49, `visible`
    // flips every step until the model is cleared at 0.
    if (--points.timer < POINTS_BLINKING_STEPS) points.visible = !points.visible;
    if (points.timer == 0) points.model = 0;
}
