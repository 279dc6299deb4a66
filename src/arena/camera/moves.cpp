#include "arena/camera/moves.h"

#include "arena/action.h"
#include "arena/actor.h"
#include "arena/tasks.h"
#include "engine/numbers.h"

namespace {

constexpr int WEAK_SCRIPT = 1;
constexpr int SIXTEENTHS_SHIFT = 4;
constexpr int ORBIT_SHIFT = 9;

// The camera comes closer to one who has shrunk.
int16_t scaled_offset(int offset, int camera_scale, const BattleActor& actor) {
    if (actor.scale < PSX_ONE) camera_scale = std::max(camera_scale / 2, CAMERA_SCALE_ONE);
    return int16_t(int64_t{offset} * camera_scale >> 8);
}

PsxVector bcam_offset_scale_rotate(const ActorAim& aim, bool rotate, const BattleActor& actor) {
    const PsxVector& scale = actor.framing.scale;
    const PsxVector offset = {scaled_offset(aim.offset.x, scale.x, actor), scaled_offset(aim.offset.y, scale.y, actor),
                              scaled_offset(aim.offset.z, scale.z, actor)};
    if (!rotate) return offset;
    const int length = psx_sqrt(wrap32(int64_t{offset.x} * offset.x + int64_t{offset.z} * offset.z));
    const int angle = psx_atan2(offset.x, offset.z) + (aim.as_target ? actor.direction : actor.rotation.y);
    return {length * psx_sin(angle) >> 12, offset.y, length * psx_cos(angle) >> 12};
}

// A height that would lower the focus is left out for one who is bent over already.
int bcam_focus_height(const BattleActor& actor) {
    const int height = actor.framing.focus_height;
    return actor.script.index == WEAK_SCRIPT && height > 0 ? 0 : height;
}

int radius_of(int row) {
    const BattleActor& actor = btl_actor(row);
    return int(int64_t{actor.size} * actor.scale >> 12);
}

struct Move {
    BattleCameraStream* stream;
    PsxSVector from, to;
    int frames;

    bool run(int frame) const {
        const bool lands = frame + 1 == frames;
        for (auto axis : {&PsxSVector::x, &PsxSVector::y, &PsxSVector::z}) {
            int16_t& value = stream->point.*axis;
            const int distance = to.*axis - from.*axis;
            value = int16_t(lands            ? to.*axis
                            : stream->linear ? stepped(value, distance)
                                             : from.*axis + eased(distance, frame));
        }
        return !lands;
    }

    int stepped(int value, int distance) const {
        return ((value << SIXTEENTHS_SHIFT) + ((distance + 1) << SIXTEENTHS_SHIFT) / frames) >> SIXTEENTHS_SHIFT;
    }

    int eased(int distance, int frame) const {
        return (psx_cos(frame * HALF_TURN / frames + HALF_TURN) + PSX_ONE) * distance / (2 * PSX_ONE);
    }
};

struct Follow {
    BattleCameraStream* stream;
    ActorAim aim;
    int frames;

    bool run(int frame) const {
        stream->point = bcam_actor_point(aim, *stream);
        return frame + 1 != frames;
    }
};

struct Orbit {
    PsxSVector* eye;
    const PsxSVector* focus;
    CameraOrbit orbit;

    bool run(int frame) {
        orbit.angle += orbit.angle_step;
        *eye = psx_short(focus->x + (psx_sin(orbit.angle) * orbit.radius >> ORBIT_SHIFT), eye->y + orbit.height_step,
                         focus->z + (psx_cos(orbit.angle) * orbit.radius >> ORBIT_SHIFT));
        orbit.radius += orbit.radius_step;
        return frame + 1 != orbit.frames;
    }
};

}  // namespace

PsxSVector bcam_actor_point(const ActorAim& aim, const BattleCameraStream& stream) {
    const BattleActor& actor = btl_actor(aim.row);
    PsxVector offset = aim.offset;
    if (aim.kind == CameraPoint::Focus)
        offset.y += bcam_focus_height(actor);
    else if (row_is_valid(aim.row))
        offset = bcam_offset_scale_rotate(aim, stream.rotate, actor);
    const PsxSVector base = eff_actor_part_position(aim.row, btl_actor_special_part(aim.row, aim.special_part));
    return psx_short(base.x + offset.x, base.y + offset.y, base.z + offset.z);
}

void bcam_move_start(BattleCameraStream& stream, const PsxSVector& to, int frames) {
    bcam_task_add(Move{&stream, stream.point, to, std::max(frames, 1)});
}

void bcam_follow_start(BattleCameraStream& stream, const ActorAim& aim, int frames) {
    bcam_task_add(Follow{&stream, aim, frames});
}

void bcam_orbit_start(BattleCameraStream& eye, const BattleCameraStream& focus, const CameraOrbit& orbit) {
    bcam_task_add(Orbit{&eye.point, &focus.point, orbit});
}

PsxSVector bcam_point_beside(int row, int doublings, int angle, int y) {
    const int16_t radius = int16_t(radius_of(btl_attacker_row) + radius_of(bcam_target));
    const BattleActor& actor = btl_actor(row);
    angle += PSX_TURN - (actor.rotation.y + HALF_TURN);
    const int shift = std::clamp(doublings, 0, 15);
    return psx_short(actor.position.x - (psx_sin(angle) * radius / PSX_ONE << shift), y,
                     actor.position.z + (psx_cos(angle) * radius / PSX_ONE << shift));
}
