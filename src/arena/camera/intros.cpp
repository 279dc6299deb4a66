#include "arena/camera/intros.h"

#include "arena/camera/commands.h"

namespace {

// Writes the eye's script and the focus's side by side.
struct Shot {
    Bytes eye, focus;

    Shot& both(std::initializer_list<int> bytes) { return eye_only(bytes).focus_only(bytes); }

    Shot& eye_only(std::initializer_list<int> bytes) {
        for (int byte : bytes) eye.push_back(uint8_t(byte));
        return *this;
    }

    Shot& focus_only(std::initializer_list<int> bytes) {
        for (int byte : bytes) focus.push_back(uint8_t(byte));
        return *this;
    }

    Shot& points(const PsxSVector& e, const PsxSVector& f) {
        return eye_only({e.x, e.x >> 8, e.y, e.y >> 8, e.z, e.z >> 8})
            .focus_only({f.x, f.x >> 8, f.y, f.y >> 8, f.z, f.z >> 8});
    }

    Shot& start_at(const PsxSVector& e, const PsxSVector& f) {
        return eye_only({EYE_SET_POINT}).focus_only({FOCUS_SET_POINT}).points(e, f);
    }

    Shot& wait(int frames) { return both({BCAM_WAIT_SET, frames, BCAM_WAIT}); }
    Shot& choose(int placement) { return both({BCAM_CHOOSE_PLACEMENT, placement}); }
    Shot& glide_home(int frames) { return both({BCAM_MOVE_TO_PLACEMENT, frames}).wait(frames); }

    Shot& move_to(const PsxSVector& e, const PsxSVector& f, int frames) {
        return both({BCAM_MOVE_TO_POINT}).points(e, f).both({frames}).wait(frames);
    }
};

PsxSVector round_the_field(int angle, int distance, int height) {
    return psx_short(psx_sin(angle) * distance / PSX_ONE, -height, psx_cos(angle) * distance / PSX_ONE);
}

// By the golden angle no two lie close together. They are high enough to pass over the actors on their way home.
int start_angle(int id) { return id * 1565; }
PsxSVector start_eye(int id) { return round_the_field(start_angle(id), 7000 + id % 4 * 1000, 2200 + id % 3 * 900); }
PsxSVector start_focus(int id) { return round_the_field(start_angle(id) + QUARTER_TURN, 1200, 0); }

constexpr int GLIDE_FRAMES = 60;
constexpr int CUT_TO_FIRST_PLACEMENT = 60;

// From the view as it is to a placement; the ids of a row take one placement after the other.
struct ChangeOfPlacement {
    int first_id, ids, first_placement, frames;
};
constexpr ChangeOfPlacement CHANGES[] = {
    {CUT_TO_FIRST_PLACEMENT, 4, 0, 1}, {70, 4, 0, 60}, {75, 1, 1, 30}, {80, 5, 0, 30}, {90, 4, 0, 45}};
constexpr int PLACEMENTS = 4;

struct EndsAt {
    int id, placement;
};
constexpr EndsAt SLOW_APPROACHES[] = {{49, 1}, {50, 2}};
constexpr EndsAt DETOURS[] = {{57, 1}, {58, 1}, {59, 2}, {68, 2}, {69, 1}, {77, 2}};

// Those that differ from their kind.
constexpr int LOW_GLIDE = 1, QUICK_FOCUS_GLIDE = 65, LINEAR_FOCUS_DETOUR = 68, RELEASING_DETOUR = 69, STORM = 88;

Shot glide(int id) {
    const int focus_frames = id == QUICK_FOCUS_GLIDE ? 49 : GLIDE_FRAMES;
    Shot shot;
    if (id == LOW_GLIDE)
        shot.start_at({5000, -100, 8000}, {1000, -1000, 5000});
    else
        shot.start_at(start_eye(id), start_focus(id));
    return shot.eye_only({BCAM_MOVE_TO_PLACEMENT, GLIDE_FRAMES, BCAM_WAIT_SET, GLIDE_FRAMES, BCAM_WAIT})
        .focus_only({BCAM_MOVE_TO_PLACEMENT, focus_frames, BCAM_WAIT_SET, focus_frames, BCAM_WAIT});
}

Shot detour(int id, int placement) {
    Shot shot;
    shot.both({BCAM_FROM_VIEW}).wait(5).move_to(start_eye(id), start_focus(id), 25).wait(5).choose(placement);
    if (id == LINEAR_FOCUS_DETOUR) shot.focus_only({FOCUS_LINEAR});
    shot.glide_home(25);
    if (id == LINEAR_FOCUS_DETOUR) shot.focus_only({FOCUS_EASED});
    if (id == RELEASING_DETOUR) shot.eye_only({EYE_HOLD, 0, 0});
    return shot;
}

// Once round the field and down, through lightning, while the fight waits.
Shot storm() {
    constexpr int LEGS = 15, FRAMES = 222;
    const auto eye = [](int leg) { return round_the_field(leg * PSX_TURN / LEGS, 9500 - leg * 120, 5200 - leg * 200); };
    const auto focus = [](int leg) { return psx_short(0, -300, leg % 2 ? 900 : -900); };
    Shot shot;
    shot.eye_only({EYE_HOLD, 0, STORM, EYE_LINEAR}).focus_only({FOCUS_LINEAR}).start_at(eye(0), focus(0));
    for (int leg = 1; leg <= LEGS; leg++) {
        if (leg % 2) shot.eye_only({EYE_LIGHTNING});
        shot.move_to(eye(leg), focus(leg), FRAMES * leg / LEGS - FRAMES * (leg - 1) / LEGS);
    }
    return shot.eye_only({EYE_EASED}).focus_only({FOCUS_EASED}).glide_home(30).eye_only({EYE_HOLD, 0, 0});
}

std::vector<Shot> write_intros() {
    std::vector<Shot> shots;
    for (int id = 0; id < BCAM_INTRO_COUNT; id++) shots.push_back(glide(id));
    for (const auto [first_id, ids, first_placement, frames] : CHANGES)
        for (int i = 0; i < ids; i++)
            shots[first_id + i] =
                Shot().both({BCAM_FROM_VIEW}).choose((first_placement + i) % PLACEMENTS).glide_home(frames);
    for (const auto [id, placement] : SLOW_APPROACHES)
        shots[id] = Shot().start_at(start_eye(id), start_focus(id)).wait(30).choose(placement).glide_home(120);
    for (const auto [id, placement] : DETOURS) shots[id] = detour(id, placement);
    shots[STORM] = storm();
    for (Shot& shot : shots) shot.both({BCAM_STOP});
    return shots;
}

}  // namespace

ByteView bcam_intro_script(CameraPoint kind, int id) {
    static const std::vector<Shot> bcam_intro_scripts = write_intros();
    const Shot& shot = bcam_intro_scripts[id >= 0 && id < BCAM_INTRO_COUNT ? id : CUT_TO_FIRST_PLACEMENT];
    return kind == CameraPoint::Eye ? shot.eye : shot.focus;
}
