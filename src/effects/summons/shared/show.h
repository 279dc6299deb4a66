// The frame of every summon: where its show stands, which camera path films it, and the cues that all shows have.
//
//     const ShowPlan PLAN = {.runs = 92, .stand_off = 5000, .paths = {PATH_A, PATH_B},
//                            .entrance = {30, {0, -10000, 0}}, .exit_frame = 90, .hit_frame = 91, .sounds = {{1, 0}}};
//     const Show show(PLAN, cast);
//     show.direct([=](Frame frame) {
//         if (frame.at(46)) eff_task_add(Prop{.look = files.model(RING), .life = 15, .in = show.in});
//     });
//
// A show has coordinates of its own: the origin is its anchor, and +z leads from the caster towards the targets.
#pragma once

#include "effects/kit/camera_path.h"
#include "effects/kit/held.h"
#include "effects/kit/kit.h"

constexpr int NEVER = -1;  // in place of a cue's frame

// The creature is asked for in this frame, and is seen from the next.
struct Entrance {
    int frame = NEVER;
    Xyz at = {};
    int turn = HALF_TURN;  // within the show: with half a turn it looks along +z
    int scale = PSX_ONE;
};

struct SoundCue {
    int frame, list;
    int released_at = NEVER;  // else in the director's last frame
};

struct ShowPlan {
    int runs = 1;  // of the director

    int stand_off = 0;              // the anchor lies so far from the targets' centre, towards the caster
    bool turns_when_level = false;  // targets at the caster's own z count as lying towards -z
    bool backwards = false;         // turned the other way round, with the targets at -z
    bool on_first_target = false;   // its hit point, x included, stands for the centre
    bool keeps_rain = false;

    std::vector<CameraPath> paths = {};  // of two, chance picks one
    CameraPathOptions camera = {};       // the show fills in `frame` and `actor`

    Entrance entrance = {};
    int exit_frame = NEVER;
    int hit_frame = NEVER;  // on all targets at once
    std::vector<SoundCue> sounds = {};
};

// One cast. Its copies are the same show, so tasks capture it by value.
class Show {
public:
    // Starts the camera path, which so runs before all else of the show in each frame.
    Show(const ShowPlan& plan, const Cast& cast);

    // Starts the director. In each frame `scenes` is called first, and then come the plan's cues. In the last one the
    // sounds are released and all that is `held` is given back.
    void direct(std::function<void(Frame)> scenes) const;

    Xyz world(Xyz point) const { return eff_transform(matrix, point); }    // to battle space
    Xyz local(Xyz point) const { return eff_untransform(matrix, point); }  // ... and back
    Placement billboard(Xyz at, Scale scale = {}, int push = 0) const;     // facing the eye

    // Row 3. The start function must leave it alone: it is set up afterwards.
    static BattleActor& creature() { return btl_actor(SPECIAL_ROW); }
    void move_creature(Xyz to) const { creature().position = world(to); }
    Xyz creature_part(int part) const { return local(eff_part_point(SPECIAL_ROW, part)); }
    // Makes it a blended figure that is mixed towards black: gone at level 4096.
    static void fade_creature(int level);
    static void suspend_creature(bool on) { creature().flags.suspended = creature().flags.hidden = on; }

    Cast cast;
    int facing = 0;    // 0, or half a turn
    PsxMatrix matrix;  // from the show's coordinates to battle space
    Space in;          // the same for a Placement, a Puff or a Prop
    Held held;
    TaskHandle<CameraPathRun> camera;

private:
    void give_cues(Frame frame) const;
    void enter(const Entrance& entrance) const;

    std::shared_ptr<const ShowPlan> plan_;
};

// Sets the camera's points for this frame, in place of the path's and under any shake. They are of battle space.
void eff_camera_override(std::optional<Xyz> eye, std::optional<Xyz> focus);

// For paths that have stretches in common.
CameraPath eff_path_joined(std::initializer_list<CameraPath> stretches);
