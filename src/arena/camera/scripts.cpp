// Running the camera scripts.
#include "arena/camera/scripts.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/camera/commands.h"
#include "arena/camera/moves.h"
#include "arena/overlays.h"
#include "arena/sounds.h"
#include "engine/log.h"
#include "state/battle_formation.h"

namespace {

constexpr int THUNDER_SOUND = 268, LIGHTNING_GREY = 250;

// One frame of one script.
struct Run {
    CameraPoint kind;
    BattleCameraStream& stream;
    const BattleCameraStream& focus;  // of the same shot
    ByteView script;
    ByteReader in = {};  // the command's operands
    bool frame_ended = false;
    bool has_looped = false;

    bool is_eye() const { return kind == CameraPoint::Eye; }
};

void stay_here(Run& run) {
    run.stream.cursor--;
    run.frame_ended = true;
}

void wait(Run& run) {
    if (run.stream.wait == 0) return;
    run.stream.wait--;
    stay_here(run);
}

// A second round in one frame would be followed by a third.
void loop(Run& run) {
    if (run.stream.wait != 0 || ByteReader(run.script, run.stream.cursor).u8() != BCAM_LOOP_MARK) return;
    run.stream.cursor = 0;
    run.stream.broken = std::exchange(run.has_looped, true);
}

void move_to_point(Run& run) {
    const PsxSVector to = psx_read_short(run.in);
    bcam_move_start(run.stream, to, run.in.s8());
}

// The first of a model's own two shots is taken from the ground, however high the actor is.
void move_to_own_shot(Run& run) {
    const int shot = run.in.s8();
    const BattleActor& target = btl_actor(bcam_target);
    const CameraOffsets& offsets = entry_or_first(target.framing.offsets, shot);
    const PsxSVector &offset = run.is_eye() ? offsets.eye : offsets.focus, &at = target.position;
    bcam_move_start(run.stream, psx_short(at.x + offset.x, (shot == 0 ? 0 : at.y) + offset.y, at.z + offset.z),
                    run.in.s8());
}

enum class Who { Named, Attacker, Target, Listed };

ActorAim read_aim(Who who, Run& run) {
    const int row = who == Who::Named      ? run.in.s8()
                    : who == Who::Listed   ? btl_hit_list_row(run.in.s8())
                    : who == Who::Attacker ? btl_attacker_row
                                           : bcam_target;
    return {run.kind, row, run.in.s8(), psx_long(psx_read_short(run.in)), who == Who::Target || who == Who::Listed};
}

template <Who who>
void set_at_actor(Run& run) {
    run.stream.point = bcam_actor_point(read_aim(who, run), run.stream);
    run.frame_ended = true;
}

template <Who who>
void move_to_actor(Run& run) {
    PsxSVector to = bcam_actor_point(read_aim(who, run), run.stream);
    if (!run.is_eye() && who == Who::Listed) bcam_ground_focus = true;
    if (!run.is_eye() && bcam_ground_focus) to.y = 0;
    bcam_move_start(run.stream, to, run.in.u8());
}

template <Who who>
void follow_actor(Run& run) {
    const ActorAim aim = read_aim(who, run);
    bcam_follow_start(run.stream, aim, run.in.s8());
}

void set_beside(int row, Run& run) {
    const int doublings = run.in.s8(), angle = run.in.s16(), height = run.in.s16();
    run.stream.point = bcam_point_beside(row, doublings, angle, run.focus.point.y - height);
}

void orbit(Run& run) {
    ByteReader& in = run.in;
    bcam_orbit_start(run.stream, run.focus, {in.s16(), in.s16(), in.s16(), in.s16(), in.s16(), in.s16()});
}

void lightning(Run&) {
    btl_sfx_play_centre(THUNDER_SOUND);
    eff_screen_flash(LIGHTNING_GREY, LIGHTNING_GREY, LIGHTNING_GREY);
}

void hold(Run& run) {
    const uint8_t index = run.in.u8();
    btl_hold_bytes[index] = run.in.u8();
    btl_hold_flag_update();
}

void set_point(Run& run) { run.stream.point = psx_read_short(run.in); }

template <bool BattleCameraStream::*flag, bool on>
void set_flag(Run& run) {
    run.stream.*flag = on;
}

struct Command {
    uint8_t byte;
    size_t operand_bytes;
    void (*run)(Run&);
};

constexpr size_t POINT = 6, OFFSET = 1 + POINT;

constexpr Command SHARED_COMMANDS[] = {
    {BCAM_WAIT, 0, wait},
    {BCAM_WAIT_SET, 1, [](Run& run) { run.stream.wait = uint16_t(run.in.s8()); }},
    {BCAM_LOOP, 0, loop},
    {BCAM_STOP, 0, stay_here},
    {BCAM_CHOOSE_PLACEMENT, 1, [](Run& run) { bcam_placement = run.in.s8(); }},
    {BCAM_TARGET_CREATURE, 1, [](Run& run) { bcam_target = run.in.u8() ? SPECIAL_ROW : bcam_target; }},
    {BCAM_TARGET_ALL, 0, [](Run&) { bcam_target = SEVERAL_TARGETS; }},
    {BCAM_FROM_VIEW, 0, [](Run& run) { run.stream.point = run.is_eye() ? bcam_eye : bcam_focus; }},
    {BCAM_SET_PLACEMENT, 0, [](Run& run) { run.stream.point = bcam_placement_point(run.kind); }},
    {BCAM_MOVE_TO_PLACEMENT, 1,
     [](Run& run) { bcam_move_start(run.stream, bcam_placement_point(run.kind), run.in.s8()); }},
    {BCAM_MOVE_TO_POINT, POINT + 1, move_to_point},
    {BCAM_MOVE_TO_OWN_SHOT, 2, move_to_own_shot},
    {BCAM_MOVE_TO_ACTOR, 1 + OFFSET + 1, move_to_actor<Who::Named>},
    {BCAM_MOVE_TO_ATTACKER, OFFSET + 1, move_to_actor<Who::Attacker>},
    {BCAM_MOVE_TO_TARGET, OFFSET + 1, move_to_actor<Who::Target>},
    {BCAM_MOVE_TO_LISTED, 1 + OFFSET + 1, move_to_actor<Who::Listed>},
};

constexpr Command EYE_COMMANDS[] = {
    {EYE_SOUND, 2, [](Run& run) { btl_sfx_play_centre(run.in.u16()); }},
    {EYE_LIGHTNING, 0, lightning},
    {EYE_HOLD, 2, hold},
    {EYE_EASED, 0, set_flag<&BattleCameraStream::linear, false>},
    {EYE_LINEAR, 0, set_flag<&BattleCameraStream::linear, true>},
    {EYE_ROTATE, 0, set_flag<&BattleCameraStream::rotate, true>},
    {EYE_NO_ROTATE, 0, set_flag<&BattleCameraStream::rotate, false>},
    {EYE_SET_POINT, POINT, set_point},
    {EYE_SET_ACTOR, 1 + OFFSET, set_at_actor<Who::Named>},
    {EYE_SET_ATTACKER, OFFSET, set_at_actor<Who::Attacker>},
    {EYE_SET_TARGET, OFFSET, set_at_actor<Who::Target>},
    {EYE_FOLLOW_ACTOR, 1 + OFFSET + 1, follow_actor<Who::Named>},
    {EYE_FOLLOW_ATTACKER, OFFSET + 1, follow_actor<Who::Attacker>},
    {EYE_FOLLOW_TARGET, OFFSET + 1, follow_actor<Who::Target>},
    {EYE_BESIDE_ATTACKER, 5, [](Run& run) { set_beside(btl_attacker_row, run); }},
    {EYE_BESIDE_TARGET, 5, [](Run& run) { set_beside(bcam_target, run); }},
    {EYE_ORBIT, 12, orbit},
};

constexpr Command FOCUS_COMMANDS[] = {
    {FOCUS_EASED, 0, set_flag<&BattleCameraStream::linear, false>},
    {FOCUS_LINEAR, 0, set_flag<&BattleCameraStream::linear, true>},
    {FOCUS_SET_POINT, POINT, set_point},
    {FOCUS_SET_ACTOR, 1 + OFFSET, set_at_actor<Who::Named>},
    {FOCUS_SET_ATTACKER, OFFSET, set_at_actor<Who::Attacker>},
    {FOCUS_SET_TARGET, OFFSET, set_at_actor<Who::Target>},
    {FOCUS_FOLLOW_ACTOR, 1 + OFFSET + 1, follow_actor<Who::Named>},
    {FOCUS_FOLLOW_ATTACKER, OFFSET + 1, follow_actor<Who::Attacker>},
    {FOCUS_FOLLOW_TARGET, OFFSET + 1, follow_actor<Who::Target>},
};

// A byte that is no command ends the frame.
const Command& command_of(uint8_t byte, const Run& run) {
    using Table = std::span<const Command>;
    static constexpr Command NONE = {0, 0, [](Run& ended) { ended.frame_ended = true; }};
    for (Table table : {Table(SHARED_COMMANDS), run.is_eye() ? Table(EYE_COMMANDS) : Table(FOCUS_COMMANDS)})
        if (auto found = std::ranges::find(table, byte, &Command::byte); found != table.end()) return *found;
    return NONE;
}

void run_command(Run& run) {
    ByteReader in(run.script, run.stream.cursor);
    const Command& command = command_of(in.u8(), run);
    run.in = ByteReader(in.bytes(command.operand_bytes));
    run.stream.cursor = in.position();
    if (in.ok())
        command.run(run);
    else
        run.stream.broken = true;
}

// The script can no longer let go of the fight, if it was holding that up.
void give_up(int selector) {
    btl_hold_bytes[0] = 0;
    btl_hold_flag_update();
    CameraScriptFile& file = btl_camera_script_data;
    if (!file.reported.insert(selector).second) return;
    eng_log("ERROR: CAMERA SCRIPT %d OF %s IS MISSING OR DAMAGED\n", selector, file.name.c_str());
}

void run_script(CameraPoint kind, BattleCameraStream& stream, int number, int selector) {
    if (stream.restart) {
        stream = {.point = stream.point, .restart = false};
        if (kind == CameraPoint::Focus) bcam_ground_focus = false;
    }
    if (stream.broken) return;
    Run run = {kind, stream, bcam_focus_streams[number], bcam_script(kind, number, selector)};
    while (!run.frame_ended && !stream.broken) run_command(run);
    if (stream.broken) give_up(selector);
}

}  // namespace

void bcam_position_script_run(int stream, int selector) {
    run_script(CameraPoint::Eye, bcam_position_streams[stream], stream, selector);
}

void bcam_focus_script_run(int stream, int selector) {
    run_script(CameraPoint::Focus, bcam_focus_streams[stream], stream, selector);
}

PsxSVector bcam_placement_point(CameraPoint kind) {
    const CameraPlacement& placement = entry_or_first(btl_formation.cameras, bcam_placement);
    const auto [x, y, z] = kind == CameraPoint::Eye ? placement.eye : placement.focus;
    return {x, y, z};
}
