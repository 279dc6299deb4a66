#include "minigames/zandrel/camera.h"

#include "minigames/zandrel/track.h"
#include "sound/sound.h"

namespace {

constexpr int MIDDLE_LANE = 127;
constexpr int ORBIT_SPEED = 16;
constexpr int FOLLOW_EYE_HEIGHT = 250, FOLLOW_LOOK_HEIGHT = 300, RAISED_LOOK = 200;

const ZanRunner& watched(const ZanState& race) { return race.runners[race.selected_runner]; }

// `share` of the new value, in eighths.
int16_t eased(int from, int to, int share) { return int16_t((from * (8 - share) + to * share) / 8); }

void zan_camera_ghost_place(int speed, int point, ZanState& race) {
    ZanCamera& camera = race.camera;
    camera.lead_source = race.selected_runner;
    camera.lead = watched(race);
    camera.lead.lane = MIDDLE_LANE;
    camera.lead.speed = speed;
    zan_mover_place(point, race.course, camera.lead);
}

void zan_camera_ghost_step(ZanState& race) {
    ZanCamera& camera = race.camera;
    const ZanRunner& runner = watched(race);
    if (camera.record.mode != ZanCameraMode::Chase) {
        if (camera.lead_source != race.selected_runner) zan_camera_ghost_place(runner.speed, runner.point, race);
    } else if (std::exchange(camera.record_changed, false)) {
        zan_camera_ghost_place(runner.speed * camera.record.half_speeds / 2,
                               camera.record_point + camera.record.start_point, race);
    }

    if (race.entry.player_rides ? race.runners[ZAN_PLAYERS_BIRD].finished() : race.stopped_count != 0) {
        race.selected_runner = race.winner;
        camera.record.mode = ZanCameraMode::WinnerOrbit;
        camera.snap = true;
    }
}

ZanWindow window_around(const ZanRunner& runner) { return {runner.point - 60, runner.point + 60}; }

PsxSVector behind(const ZanMover& lead) {
    const PsxSVector& at = lead.position;
    return psx_short(at.x - (psx_sin(lead.heading) >> 3), at.y, at.z - (-psx_cos(lead.heading) >> 3));
}

PsxSVector circling(int height, int x_divisor, int z_divisor, const ZanState& race) {
    const PsxSVector& at = watched(race).position;
    const int angle = race.phase_frames * ORBIT_SPEED;
    return psx_short(at.x - psx_cos(angle) / x_divisor, at.y + height, at.z - psx_sin(angle) / z_divisor);
}

void follow(const ZanState& race, ZanCamera& camera) {
    const PsxSVector &runner = watched(race).position, &lead = camera.lead.position, wanted = behind(camera.lead);
    const int first = camera.lead.point - 10;
    camera.window = {first, first + race.course.at(camera.lead.point).look_ahead};
    camera.eye = psx_short(eased(camera.eye.x, wanted.x, 4), camera.track_height + FOLLOW_EYE_HEIGHT,
                           eased(camera.eye.z, wanted.z, 4));
    camera.look = {eased(runner.x, lead.x, 1), eased(camera.look.y, runner.y + FOLLOW_LOOK_HEIGHT, 2),
                   eased(runner.z, lead.z, 1)};
}

void fixed_eye(const ZanState& race, ZanCamera& camera) {
    const ZanCameraRecord& record = camera.record;
    const int from = camera.record_point;
    const auto at = [&](const ZanCameraPlace& place) {
        const PsxSVector ground = zan_lane_position(race.course.at(from + place.point), place.lane);
        return psx_short(ground.x, ground.y + place.height, ground.z);
    };
    camera.eye = at(record.eye);
    camera.look = record.watches_runner ? watched(race).position : at(record.look);
    camera.window = record.watches_runner ? window_around(watched(race))
                                          : ZanWindow{from + record.first_point, from + record.last_point};
}

void chase(const ZanState& race, ZanCamera& camera) {
    const ZanMover &runner = watched(race), &lead = camera.lead;
    camera.window = lead.point > runner.point ? ZanWindow{runner.point - 100, lead.point + 10}
                                              : ZanWindow{lead.point - 15, runner.point + 100};
    camera.eye = behind(lead);
    camera.eye.y += camera.record.height;
    camera.look = psx_short(eased(runner.position.x, lead.position.x, 4),
                            eased(runner.position.y, lead.position.y, 4) + RAISED_LOOK,
                            eased(runner.position.z, lead.position.z, 4));
}

void orbit(const ZanState& race, ZanCamera& camera) {
    const PsxVector& divisors = camera.record.divisors;
    const int height = camera.record.height + psx_cos(race.phase_frames * ORBIT_SPEED) / divisors.y;
    camera.window = window_around(watched(race));
    camera.eye = circling(height, divisors.x, divisors.z, race);
    camera.look = watched(race).position;
}

void winner_orbit(const ZanState& race, ZanCamera& camera) {
    constexpr ZanWindow ROUND_THE_FINISH = {-20, 70};
    constexpr int HEIGHT = 800, DIVISOR = 6;
    camera.window = ROUND_THE_FINISH;
    camera.eye = circling(HEIGHT, DIVISOR, DIVISOR, race);
    camera.look = watched(race).position;
    camera.look.y += RAISED_LOOK;
}

constexpr std::array<void (*)(const ZanState&, ZanCamera&), size_t(ZanCameraMode::Count)> VIEW_OF_MODE = {
    follow, fixed_eye, chase, orbit, winner_orbit};

void smooth(const PsxSVector& wanted, bool snap, PsxSVector& shown) {
    if (snap) shown = wanted;
    shown = {eased(shown.x, wanted.x, 2), eased(shown.y, wanted.y, 1), eased(shown.z, wanted.z, 2)};
}

void fire_lead_events(ZanState& race) {
    const ZanTrackPoint& point = race.course.at(race.camera.lead.point);
    zan_object_trigger(point.trigger, race);
    if (!race.entry.player_rides || point.sound_event == 0) return;
    const ZanSoundEvent& event = race.course.tables->sound_events[point.sound_event - 1];
    snd_command(event.command, event.first, event.second);
}

// A point or two behind the rider.
void keep_up(const ZanRunner& runner, ZanMover& lead) {
    const int gap = runner.point - lead.point;
    lead.speed = runner.speed;
    if (runner.finished()) return;
    if (gap < 1) lead.speed = 0;
    if (gap > 2) lead.speed += gap * 150;
}

}  // namespace

void zan_camera_reset(ZanState& race) {
    race.camera = {};
    zan_camera_ghost_place(0, 0, race);

    // The follow view eases on from here, and not from the middle of the world.
    const PsxSVector& start = race.camera.lead.position;
    race.camera.eye = behind(race.camera.lead);
    race.camera.look.y = start.y + FOLLOW_LOOK_HEIGHT;
    race.camera.track_height = start.y;
}

void zan_camera_update(ZanState& race) {
    ZanCamera& camera = race.camera;
    zan_camera_ghost_step(race);
    VIEW_OF_MODE[int(camera.record.mode)](race, camera);
    const bool snap = std::exchange(camera.snap, false);
    smooth(camera.eye, snap, camera.eye_smooth);
    smooth(camera.look, snap, camera.look_smooth);
}

void zan_camera_ghost_move(ZanState& race) {
    const ZanCourse& course = race.course;
    ZanMover& lead = race.camera.lead;
    if (zan_line_reached(course.at(lead.next), lead.position)) {
        zan_mover_pass_line(lead.point, 60, course, lead);
        zan_mover_aim(course, lead);
        fire_lead_events(race);
    }
    zan_mover_advance(lead.speed, 8, lead);

    if (const std::optional<int> height = zan_track_height(watched(race).point, course, lead))
        race.camera.track_height = eased(race.camera.track_height, *height, 1);
    lead.position.y = (lead.height_smooth + zan_track_height(lead.point, course, lead).value_or(lead.position.y)) / 2;
    if (race.entry.player_rides && race.race_started()) keep_up(watched(race), lead);
}

void zan_camera_event(int record, int runner, ZanState& race) {
    if (race.entry.player_rides) {
        race.camera.record.mode = ZanCameraMode::Follow;
        return;
    }
    race.camera.record = ZAN_CAMERAS[record - 1];
    race.camera.record_point = race.runners[runner].point;
    race.camera.record_changed = true;
    race.selected_runner = runner;
}
