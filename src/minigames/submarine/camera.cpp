// The camera behind the craft: its five views, the glides between them, and the shake.
#include "minigames/submarine/helm.h"
#include "minigames/submarine/rules.h"

namespace {

// The first four presets are the ones the key steps through. The fifth is reached only by free
// look, and the first two let the camera lag behind the craft.
constexpr int VIEWS = 4, FREE_LOOK = 4, LAGGING_VIEWS = 2;

// Indexed by the camera's view, with free look last, so the order matters. Each setting holds
// angles, distance and projection distance. Angles count 4096 to a turn: -341 is about 30 degrees.
constexpr SubCameraPreset PRESETS[] = {
    {{{-341}, 256, 128}, true, false, 16, 4, 512},    // far behind
    {{{-170}, 128, 144}, true, false, 16, 4, 512},    // close behind
    {{{-910}, 128, 80}, false, true, 16, 4, 512},     // from above
    {{{-113}, 0, 144}, false, false, 64, 48, 512},    // from the craft itself
    {{{-967}, 2048, 128}, false, true, 16, 4, 4096},  // free look
};

constexpr uint32_t NEXT_VIEW = BUTTON_TARGET, LOOK_FREELY = BUTTON_PAGE_DOWN;
constexpr SubAngles SWING_PER_LEAN = {4, 8, 2};

void submarine_camera_transition_start(SubCamera& camera, const SubCameraPreset& preset) {
    // The picture mustn't jump when the craft's pitch begins or ceases to count.
    SubCameraSetting from = camera.now;
    // The matrix takes in the rotation's pitch only when the preset doesn't keep its own. If that
    // pitch is 100 and the new preset stops counting it, the starting pitch rises by 100 and the
    // sum stays the same. This needs the old preset, so it must come before the new one is stored.
    from.angles.pitch += (int(preset.keeps_pitch) - int(camera.preset.keeps_pitch)) * camera.rotation.pitch;

    const SubAngles &old = from.angles, &to = preset.setting.angles;
    const SubAngles turn = {submarine_turn_between(old.pitch, to.pitch),
                            submarine_turn_between(old.heading, to.heading), submarine_turn_between(old.roll, to.roll)};
    // A glide that is still running is replaced, and the new one starts from wherever the camera
    // has got to. At 256 of 4096 a step it takes 16 steps.
    camera.transition = {.from = from, .to = preset.setting, .turn = turn, .rate = 256};
    camera.preset = preset;
}

// While a key is held the camera stands until the craft is `slack` away, and then turns along. Afterwards it catches
// up.
int lagging(int angle, int steered, int craft, bool key_held, int slack, int rate) {
    const int behind = submarine_turn_between(angle, craft);
    if (key_held) return std::abs(behind) >= slack ? steered : angle;
    // The step isn't shortened near the goal, so the angle may swing about the craft's by less
    // than one rate. It rests only when both are equal.
    return submarine_wrap_angle(angle + rate * sign_of(behind));
}

}  // namespace

void submarine_camera_init(SubCamera& camera) {
    constexpr int TILT = 512, FAR_OFF = 2048;
    camera.preset = PRESETS[camera.view];
    camera.now = camera.preset.setting;
    // The opening glide comes in from a distance of 2048 with the pitch 45 degrees off, and goes
    // once round the craft in 128 steps. It reads the preset's setting, which must be in place
    // before.
    camera.transition = {.from = {{camera.now.angles.pitch - TILT}, FAR_OFF, FAR_OFF},
                         .to = camera.now,
                         .turn = {TILT, PSX_TURN},
                         .rate = 32};
}

void submarine_camera_follow(SubState& state, uint32_t held) {
    SubAngles& rotation = state.camera.rotation;
    const SubAngles steered = submarine_steered(rotation, held), &craft = state.player.angles;
    // The views from above and from the craft, and free look, follow the keys at once.
    if (state.camera.view >= LAGGING_VIEWS || state.camera.free_look) {
        rotation = steered;
        return;
    }
    // Pitch and heading lag separately, so a held turning key doesn't stop the pitch from catching
    // up. The slack is about 11 degrees for pitch and 22.5 for heading.
    const bool pitching = held & (BUTTON_UP | BUTTON_DOWN), turning = held & (BUTTON_LEFT | BUTTON_RIGHT);
    rotation.pitch = lagging(rotation.pitch, steered.pitch, craft.pitch, pitching, 128, SUB_PITCH_RATE);
    rotation.heading = lagging(rotation.heading, steered.heading, craft.heading, turning, 256, SUB_HEADING_RATE);
}

void submarine_camera_choose(SubCamera& camera, uint32_t pressed) {
    if (!(pressed & (NEXT_VIEW | LOOK_FREELY))) return;
    if (pressed & NEXT_VIEW) camera.view = (camera.view + 1) % VIEWS;
    // The view's number survives free look, so pressing the key again returns to the same view.
    // With both keys pressed the next view wins and free look ends.
    camera.free_look = !(pressed & NEXT_VIEW) && !camera.free_look;
    submarine_camera_transition_start(camera, PRESETS[camera.free_look ? FREE_LOOK : camera.view]);
}

// Once round the craft, and far away.
void submarine_start_end_camera(SubCamera& camera) {
    constexpr int PITCH = -512;
    const SubAngles& angles = camera.now.angles;
    camera.transition = {.from = camera.now,
                         .to = {{PITCH, angles.heading, angles.roll}, 10240, 512},
                         .turn = {PITCH - angles.pitch, PSX_TURN},
                         .rate = 16};
}

void submarine_camera_transition_step(SubState& state) {
    SubCamera& camera = state.camera;
    if (!camera.transition) return;
    // Takes a fiftieth away at each step of a glide. Below 50 the division yields zero, so the
    // plane never reaches the camera.
    if (state.is_over()) camera.far_plane -= camera.far_plane / 50;  // the dark closes in

    auto& [from, to, turn, progress, rate] = *camera.transition;
    // The last step stores the target itself, which also drops the extra turn from the heading.
    // The names above refer into the transition, so nothing may use them after the reset.
    if (progress >= PSX_ONE) {
        camera.now = to;
        camera.transition.reset();
        return;
    }
    // The share is out of 4096. Halfway from a distance of 256 to 10240, 2048 * 9984 >> 12 adds
    // 4992 and gives 5248.
    auto part = [share = progress](int whole) { return share * whole >> 12; };
    camera.now = {{from.angles.pitch + part(turn.pitch), from.angles.heading + part(turn.heading),
                   from.angles.roll + part(turn.roll)},
                  from.distance + part(to.distance - from.distance),
                  from.projection_distance + part(to.projection_distance - from.projection_distance)};
    progress += rate;
}

void submarine_camera_update(SubState& state) {
    SubCamera& camera = state.camera;
    const SubAngles &set = camera.now.angles, &rotation = camera.rotation, &lean = state.player.lean;
    // The angles are negated because the world is turned against the camera.
    camera.matrix = submarine_camera_matrix(
        {-set.pitch - lean.pitch * SWING_PER_LEAN.pitch - (camera.preset.keeps_pitch ? 0 : rotation.pitch),
         -set.heading - lean.heading * SWING_PER_LEAN.heading - rotation.heading,
         -set.roll - lean.roll * SWING_PER_LEAN.roll - rotation.roll});
    // The craft's place is turned by the finished rotation and then subtracted, which puts the
    // craft straight ahead at the chosen distance. The rotation must therefore be set first.
    const PsxVector craft = psx_apply_matrix_lv(camera.matrix, submarine_units(state.player.place));
    psx_trans_matrix(camera.matrix, PsxVector{0, 0, camera.now.distance} - craft);

    // Kept together with the matrix, so that they match the moment it was made for.
    camera.shown_place = state.player.place;
    camera.shown_angles = state.player.angles;
    camera.shown_shake = state.shake.offset;
}

void submarine_shake_step(SubShake& shake) {
    auto swing = [&](int& phase, int rate) {
        phase = (phase + rate) % PSX_TURN;
        // The amplitude carries eight fractional bits: 2560 swings ten units to either side. The
        // two axes have different rates, so the picture doesn't just shake along one line.
        return int16_t(shake.amplitude * psx_sin(phase) / PSX_ONE >> 8);
    };
    shake.offset = {swing(shake.phase_x, 1651), swing(shake.phase_y, 1571)};
    // The decay is added, so it has to be negative for the shake to die down. The amplitude stops
    // at zero.
    shake.amplitude = std::max(shake.amplitude + shake.decay, 0);
}
