#include "effects/kit/camera_path.h"

#include "arena/actor.h"
#include "arena/camera/view.h"
#include "arena/screen.h"
#include "effects/kit/shake.h"

namespace {

int bent(int progress, int times) {
    for (; times > 0; times--) progress = psx_sin(progress / 4);
    return progress;
}

// Below 0 the curve is bent the other way.
int bent_and_mixed(int progress, int times, int weight) {
    const int curve = times > 0 ? bent(progress, times) : PSX_ONE - bent(PSX_ONE - progress, -times);
    return (curve * weight + progress * (256 - weight)) >> 8;
}

// Rounded down, as the paths were made for.
Xyz share_of(Xyz whole, int share) {
    const auto part = [&](int value) { return int(int64_t{value} * share >> 12); };
    return {part(whole.x), part(whole.y), part(whole.z)};
}

Xyz anchor_of(const CameraPathTrack& track, const CameraPathOptions& options) {
    const auto [actor, part] = *track.attached;
    if (options.anchor) return options.anchor(actor, part);
    const int row = actor == DEFAULT_ACTOR ? options.actor : actor;
    return part == ACTOR_BASE ? btl_actor(row).position : eff_actor_part_position(row, part);
}

// The same in the path's own frame, where that makes a difference.
Xyz anchored_origin(const CameraPathTrack& track, const CameraPathOptions& options) {
    return options.anchored && options.frame && track.attached
               ? eff_untransform(*options.frame, anchor_of(track, options))
               : Xyz{};
}

void begin_swing(CameraPathTrack& track, const CameraPathTrack& other, const CameraPathOptions& options) {
    const int other_frames = options.swings_by_own_count ? track.frames : other.frames;
    const Xyz other_end = other.command.opcode == CPS_MOVE ? other.at + other.velocity * other_frames : other.at;
    track.from = track.at;
    track.velocity = (track.command.to - track.at) / track.frames;
    track.progress = eff_length(other.at - track.at);
    track.progress_step = (eff_length(track.command.to - other_end) - track.progress) / track.frames;
}

void begin_motion(int frames, CameraPathTrack& track, const CameraPathTrack& other, const CameraPathOptions& options) {
    const Xyz way = track.command.to - track.at;
    track.frames = frames;
    switch (track.command.opcode) {
    case CPS_MOVE: track.velocity = way / frames; break;
    case CPS_MOVE_RELATIVE: begin_swing(track, other, options); break;
    case CPS_ACCEL: track.from = (way - track.velocity * frames).scaled(2, frames * frames); break;
    default:
        // An acceleration that follows takes the whole way for the speed.
        track.velocity = way;
        track.from = track.at;
        track.progress = 0;
        track.progress_step = PSX_ONE / frames;
    }
}

void begin(const PathCommand& command, CameraPathTrack& track, const CameraPathTrack& other,
           const CameraPathOptions& options) {
    const int count = command.count >= 0 ? command.count : entry_or_first(options.variables, -command.count);
    track.command = command;
    switch (command.opcode) {
    case CPS_WAIT:
    case CPS_WAIT_HIDDEN: track.frames = std::max(count, 0); break;
    case CPS_SET: track.at = command.to; break;
    case CPS_ATTACH:
        track.attached = {command.first, command.second};
        track.at -= anchored_origin(track, options);
        break;
    case CPS_DETACH:
        track.at += anchored_origin(track, options);
        track.attached.reset();
        break;
    case CPS_SET_PROJECTION: btl_projection_distance = command.first; break;
    default: begin_motion(std::max(count, 1), track, other, options);
    }
}

void step_eased(CameraPathTrack& track, const CameraPathOptions& options) {
    const PathCommand& command = track.command;
    const Xyz way = track.velocity;
    track.progress += track.progress_step;
    track.at = track.from + share_of(way, options.ease(track.progress, command.first));
    if (command.opcode == CPS_EASE) return;
    const int bow = options.ease(track.progress, command.opcode == CPS_ARC ? command.first : -command.first);
    const Xyz aside = share_of(way, eff_sin(bow / 2, command.second));
    track.at += {-aside.z, 0, aside.x};
}

void step(CameraPathTrack& track, const CameraPathTrack& other, const CameraPathOptions& options) {
    switch (track.command.opcode) {
    case CPS_ACCEL: track.velocity += track.from; [[fallthrough]];
    case CPS_MOVE: track.at += track.velocity; break;
    case CPS_MOVE_RELATIVE:
        track.from += track.velocity;
        track.progress += track.progress_step;
        track.at = other.at - eff_with_length(other.at - track.from, track.progress);
        break;
    case CPS_EASE:
    case CPS_ARC:
    case CPS_ARC_REVERSE: step_eased(track, options); break;
    default: break;
    }
    track.frames--;
}

void write(const CameraPathTrack& track, const CameraPathOptions& options, PsxSVector& point) {
    if (track.command.opcode == CPS_WAIT_HIDDEN) return;
    if (!options.frame)
        point = track.at;
    else if (track.attached)
        point = eff_rotate(*options.frame, track.at) + anchor_of(track, options);
    else
        point = eff_transform(*options.frame, track.at);
}

}  // namespace

int eff_camscript_ease_a(int progress, int ease) {
    const int size = std::abs(ease);
    return bent_and_mixed(progress, ease > 0 ? size >> 8 : -(size >> 8), (size & 255) + 1);
}

int eff_camscript_ease_c(int progress, int ease) { return bent_and_mixed(progress, ease >> 8, ease & 255); }
int eff_camscript_ease_counted(int progress, int ease) { return bent(progress, ease); }
int eff_camscript_ease_fixed(int progress, int) { return bent(progress, 2); }

bool CameraPathRun::run(int) {
    while (eye.frames == 0 || focus.frames == 0) {
        if (next == path.size()) return false;
        const PathCommand& command = path[next++];
        begin(command, command.for_eye ? eye : focus, command.for_eye ? focus : eye, options);
    }
    step(eye, focus, options);
    step(focus, eye, options);
    eff_under_shake([this] {
        write(eye, options, bcam_eye);
        write(focus, options, bcam_focus);
    });
    bcam_home_return = true;  // or a battle without camera scripts would stay where the path ends
    return true;
}

TaskHandle<CameraPathRun> eff_camscript_start(CameraPath path, CameraPathOptions options) {
    return eff_task_add_essential(CameraPathRun{std::move(path), std::move(options)});
}
