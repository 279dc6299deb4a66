#include "world/script/statements.h"

#include <algorithm>

#include "world/camera.h"
#include "world/chaser.h"
#include "world/encounters.h"
#include "world/entities/boarding.h"
#include "world/entities/model_lists.h"
#include "world/entities/placing.h"
#include "world/errors.h"
#include "world/light_zones.h"
#include "world/messages.h"
#include "world/movement.h"
#include "world/music.h"
#include "world/saved_state.h"
#include "world/script/calls.h"
#include "world/script/machine.h"
#include "world/script/values.h"
#include "world/steps.h"
#include "world/terrain/streaming.h"
#include "world/track.h"
#include "world/view/mini_map.h"
#include "world/view/overlays.h"
#include "world/view/sky.h"
#include "world/view/trails.h"

namespace {

using enum WmStatement;

constexpr int FIRST_SUBMARINE_TINT = 5;

// What a statement works with. The operands are in the order in which they were pushed.
struct Call {
    WmEntity& focus;
    std::array<int32_t, 4> operands{};

    // Apart from a battle's word, no operand means more than 16 bits.
    int operator[](int n) const { return static_cast<int16_t>(operands[n]); }
    int direction(int n) const { return (operands[n] & 0xFF) << 4; }
    Rgb colour() const { return {uint8_t(operands[0]), uint8_t(operands[1]), uint8_t(operands[2])}; }
};

// ---- Entities

void create(const Call& c) {
    const uint8_t model = c[0];
    if (!wm_entity_find(model) && wm_entity_create(model)) wm_call_entity(model, FUNCTION_START);
}

void make_player(const Call& c) {
    wm_entities.player = &c.focus;
    wm_angle_offset_set(c.focus.facing_dir);
}

void face(const Call& c) {
    wm_entity_face(c.direction(0), c.focus);
    if (&c.focus == wm_entities.player) wm_angle_offset_set(c.focus.facing_dir);
}

void face_entity(const Call& c) {
    const WmEntity* other = wm_entity_with(c[0]);
    if (other)
        c.focus.facing_dir = modulo(wm_direction_to(c.focus.position, other->position) + c.direction(1), PSX_TURN);
}

void face_zone(const Call& c) {
    wm_zone_select(c[0]);
    wm_entity_turn_at_once(wm_zone_direction(c.focus.position), c.focus);
}

bool is_point(int number) { return number >= 0 && number < std::ssize(wm_script.points); }

void remember_point(const Call& c) {
    if (is_point(c[0])) wm_script.points[c[0]] = {c.focus.position.x, 0, c.focus.position.z};
}

void face_point(const Call& c) {
    if (is_point(c[0])) wm_entity_face(wm_direction_to(c.focus.position, wm_script.points[c[0]]), c.focus);
}

WmVector in_mesh(const WmVector& position, const Call& c) {
    return wm_wrap_position(wm_mesh_origin({c[0], c[1]}) + wm_local_position(position));
}

WmVector within_its_mesh(const WmVector& position, const Call& c) {
    return wm_mesh_origin(wm_mesh_of(position)) + wm_local_position({c[0], position.y, c[1]});
}

void put(const WmVector& position, WmEntity& entity) {
    entity.position = position;
    entity.moved |= wm_flat_length(wm_entity_move(entity)) != 0;
}

void put_at_entity(const Call& c) {
    const WmEntity* other = wm_entity_with(c[0]);
    if (!other) return;
    c.focus.position = other->position;
    c.focus.previous = other->previous;
    c.focus.moved = true;
}

void animate(const Call& c) {
    c.focus.forced_anim = c[0];
    c.focus.holds_last_frame = c[1] == 0;
    c.focus.anim_frame = 0;
}

void board(const Call& c) {
    if (&c.focus != wm_entities.player && !c.focus.refuses_calls) wm_board_step(true);
}

void step_out(const Call&) {
    if (WmEntity* rider = wm_entities.player ? wm_vehicle_leave(*wm_entities.player) : nullptr)
        wm_entities.player = rider;
}

void put_into(const Call& c) {
    wm_vehicle_stack_push(c.focus.model);
    wm_entity_unlink(c.focus);
    WmEntity* vehicle = wm_entity_find(c[0]);
    if (!vehicle) vehicle = wm_entity_create(c[0]);
    if (!vehicle) return;
    vehicle->stored = &c.focus;
    vehicle->changed = true;
}

// A count of 0 lasts 256 updates.
WmTurn move_and_wait(WmEntity& focus) {
    WmCall& call = wm_script.running->call;
    if (!wm_script.wait_ended) {
        wm_entity_move_by(wm_ahead(focus.speed * (focus.fast ? 16 : 1), focus.move_dir), focus);
        focus.height_offset -= focus.sink_step;
        focus.position.y = static_cast<int16_t>(focus.position.y + focus.climb_step);
        wm_script.wait_ended = --call.wait_count == 0;
        if (wm_script.wait_ended) return WmTurn::GoOn;
    }
    call.pc--;
    return WmTurn::Yield;
}

// ---- Light zones

void select_zone(const Call& c) {
    WmLightZone* zone = wm_zone_select(c[0]);
    if (zone && c[1] != -1) zone->active = c[1] != 0;
}

// Before the first has been selected, what is set goes nowhere.
WmLightZone& zone() {
    static WmLightZone nowhere;
    return wm_zone_selected() ? *wm_zone_selected() : nowhere;
}

void set_zone_mesh(const Call& c) {
    if (c[0] >= 0 && c[0] < MESH_COLUMNS && c[1] >= 0 && c[1] < MESH_ROWS)
        zone().position = in_mesh(zone().position, c);
}

// ---- The rest

void start_battle(const Call& c) {
    wm_music_enable(true);
    wm_music_play(MUSIC_BATTLE);
    wm_leave_to_battle(c.operands[0]);
}

void wm_modes_unpack(const Call& c) {
    wm_view_mode_set(static_cast<ViewMode>(c[0] & 3));
    wm_map_mode_set(c[0] >> 2 & 3);
}

// It then stays, whatever is boarded.
void play_music(const Call& c) {
    wm_music_enable(true);
    wm_music_play(c[0]);
    wm_music_enable(c[0] == MUSIC_NONE);
}

struct Statement {
    WmStatement word;
    int operand_count;
    void (*run)(const Call&);
};

#define DO(...) []([[maybe_unused]] const Call& c) { __VA_ARGS__; }
// clang-format off
constexpr Statement STATEMENTS[] = {
    {Create, 1, create},
    {MakePlayer, 0, make_player},
    {Remove, 0, DO(wm_entity_free(&c.focus))},
    {Focus, 1, DO(wm_entity_find(c[0]))},
    {Show, 0, DO(c.focus.hidden = false)},
    {Hide, 0, DO(c.focus.hidden = true)},
    {BecomeModel, 1, DO(c.focus.model = c[0])},
    {AcceptCalls, 1, DO(c.focus.refuses_calls = c[0] == 0)},
    {Animate, 2, animate},
    {BirdLevel, 1, DO(wm_walk_level_set(c[0]); wm_model_tint(MODEL_TAME_BIRD, c[0]))},
    {SubmarineTint, 1, DO(wm_model_tint(MODEL_SUBMARINE, FIRST_SUBMARINE_TINT + c[0]))},
    {Mesh, 2, DO(put(in_mesh(c.focus.position, c), c.focus))},
    {Local, 2, DO(put(within_its_mesh(c.focus.position, c), c.focus))},
    {Height, 1, DO(c.focus.position.y = c[0]; c.focus.airborne = true)},
    {HeightOffset, 1, DO(c.focus.height_offset = c[0])},
    {PutAt, 1, put_at_entity},
    {UndoMove, 0, DO(wm_entity_undo_move(c.focus))},
    {Face, 1, face},
    {FaceEntity, 2, face_entity},
    {FaceZone, 1, face_zone},
    {RememberPoint, 1, remember_point},
    {FacePoint, 1, face_point},
    {Speed, 1, DO(c.focus.speed = c[0]; c.focus.fast = false)},
    {FastSpeed, 1, DO(c.focus.speed = c[0]; c.focus.fast = true)},
    {MoveDirection, 1, DO(c.focus.move_dir = c.direction(0))},
    {SinkStep, 1, DO(c.focus.sink_step = c[0])},
    {ClimbStep, 1, DO(c.focus.climb_step = c[0]; c.focus.airborne = true)},
    {WaitCount, 1, DO(wm_script.running->call.wait_count = c[0])},
    {Control, 1, DO(wm_control_set(c[0], ControlReason::Script))},
    {Encounters, 1, DO(wm_encounters.enabled = c[0])},
    {Board, 0, board},
    {PlaneSwitch, 1, DO(wm_boarding.plane_switch = c[0])},
    {PutInto, 1, put_into},
    {AskToLeave, 0, DO(wm_leave_step())},
    {StepOut, 0, step_out},
    {Alight, 0, DO(wm_player_place(wm_boarding.left_at))},
    {View, 1, wm_modes_unpack},
    {Orbit, 1, DO(wm_orbit_mode_set(c[0]))},
    {OrbitAngleStep, 1, DO(wm_camera.angle_delta = c[0])},
    {OrbitPitchStep, 1, DO(wm_camera.pitch_delta = c[0])},
    {OrbitDistanceStep, 1, DO(wm_camera.distance_delta = c[0])},
    {CameraTurnTo, 1, DO(wm_camera.target_angle = c.direction(0))},
    {CameraAngle, 1, DO(wm_camera_angle_set(c.direction(0)))},
    {Shake, 1, DO(wm_camera.shaking = c[0])},
    {Zone, 2, select_zone},
    {ZoneMesh, 2, set_zone_mesh},
    {ZoneLocal, 2, DO(zone().position = within_its_mesh(zone().position, c))},
    {ZoneSize, 2, DO(zone().fade_width = c[0]; zone().radius = c[1])},
    {ZoneLight, 3, DO(zone().light = c.colour())},
    {ZoneSkyTop, 3, DO(zone().sky_top = c.colour())},
    {ZoneSkyHorizon, 3, DO(zone().sky_horizon = c.colour())},
    {Window, 4, DO(wm_msg_rect(c[0], c[1], c[2], c[3]))},
    {WindowStyle, 2, DO(wm_msg_style(c[0], c[1]))},
    {Say, 1, DO(wm_msg_show(c[0]))},
    {Ask, 3, DO(wm_msg_ask(c[0], c[1], c[2]))},
    {Chaser, 0, DO(wm_chaser_start())},
    {SearchTrack, 0, DO(wm_track_arm())},
    {TrackPlace, 1, DO(wm_track_place(c[0]))},
    {RunOff, 0, DO(c.focus.refuses_calls = true; wm_track_mode_set(TRACK_WILD_BIRD))},
    {FadeOut, 2, DO(wm_fade_out(c[0]))},
    {FadeIn, 2, DO(wm_fade_in(c[0]))},
    {SwapLevel, 1, DO(wm_swap_level_set(c[0]))},
    {SkySprite, 1, DO(wm_sky_sprite_set(c[0]))},
    {Effect, 1, DO(wm_effect_scripted(c.focus, c[0]))},
    {Emitter, 3, DO(wm_emitter_set(c[0], c.focus.model, c[1], c[2]))},
    {StopEmitter, 1, DO(wm_emitter_set(c[0], 0, 0, 0))},
    {Sound, 1, DO(wm_sound_play(c[0]))},
    {Music, 1, play_music},
    {MusicVolume, 1, DO(wm_music_volume(c[0]))},
    {Battle, 1, start_battle},
    {Leave, 2, DO(wm_leave_to_field(c[0] << 8 | c[1]))},
    {GoUp, 0, DO(wm_go_up())},
    {Reenter, 1, DO(wm_reenter_at(c[0]))},
    {Countdown, 1, DO(wm_countdown_start(c.operands[0]))},
};
// clang-format on
#undef DO

bool callee_is_busy() {
    const WmEntity* callee = wm_entity_with(wm_script.running->callee);
    return callee && callee->call.pc != 0 && callee->call.priority > 0;
}

bool window_is_closing() {
    wm_msg_close();
    return wm_msg_busy();
}

// These stay on their word for as long as something holds.
constexpr std::pair<WmStatement, bool (*)()> WAITS[] = {
    {WaitForAnswer, [] { return wm_msg_result() < 0; }},
    {CloseWindow, window_is_closing},
    {WaitForWindow, wm_msg_busy},
    {WaitForCallee, callee_is_busy},
    {WaitForSearch, [] { return !wm_track_search_over(); }},
    {WaitForTrack, wm_track_busy},
};

}  // namespace

WmTurn wm_script_statement(WmStatement word) {
    if (!wm_entities.focus) {
        wm_error(WM_ERR_NO_FOCUS);
        return WmTurn::GoOn;
    }
    if (word == MoveAndWait) return move_and_wait(*wm_entities.focus);
    for (const auto& [code, holds] : WAITS) {
        if (code != word || !holds() || wm_script.exiting) continue;
        wm_script.running->call.pc--;
        return WmTurn::Yield;
    }
    if (const Statement* statement = std::ranges::find(STATEMENTS, word, &Statement::word);
        statement != std::end(STATEMENTS)) {
        Call call = {*wm_entities.focus};
        for (int n = statement->operand_count; n-- > 0;) call.operands[n] = wm_value_pop();
        statement->run(call);
    }
    return WmTurn::GoOn;
}
