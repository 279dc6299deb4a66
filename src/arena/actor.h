// The ten who may stand on the battlefield: the party in rows 0-2, an effect's creature in row 3, the enemies in 4-9.
// Lengths are battle units with y pointing down, 4096 is 1.0 or a full turn. README.md tells the spaces apart.
#pragma once

#include <array>
#include <optional>

#include "arena/files/model_header.h"
#include "model/fixed_matrix.h"
#include "model/pose.h"
#include "state/battle_rows.h"
#include "state/battle_statuses.h"

struct B3dModel;

constexpr int SEVERAL_TARGETS = 15;  // stands where a row would, and names the stand-in actor
constexpr int ACTOR_PART_COUNT = 50;
constexpr int WEAPON_OFFSET_COUNT = 4;

// "Bone" and "part" are one numbering: 0 is the placed root, n + 1 the joint of the skeleton's bone n.
constexpr int ROOT_PART = 0;
constexpr int WEAPON_BONE = -1;  // for btl_actor_bone_matrix
constexpr int NO_PART = 0xFF;    // in BattleActor::special_parts

// What the entries of BattleActor::special_parts stand for.
enum SpecialPart : int {
    SPECIAL_ANCHOR = 0,    // stands for the whole actor: hits, numbers, the pointer and the sound's pan
    SPECIAL_WEAPON_A = 6,  // with weapon offset 0
    SPECIAL_WEAPON_B = 7,  // with weapon offset 1
    SPECIAL_MOUTH = 8,
    SPECIAL_MUZZLE = 9,  // a monster's mouth, a person's weapon hand
    SPECIAL_TOP = 10,
    SPECIAL_FOOT_A = 11,  // where dust rises, or a weapon flashes
    SPECIAL_FOOT_B = 12,
    SPECIAL_MOUTH_B = 15,
};

struct ActorFlags {
    bool on_field = false;   // an enemy without it is not drawn: it has died, or has not come yet
    bool suspended = false;  // neither drawn nor animated
    bool hidden = false;     // faded out: posed and animated, but nothing of it is seen
    bool blended = false;    // added to the picture, after all that is opaque
    bool no_shadow = false;
    bool no_turn_marker = false;
    bool no_script = false;    // an enemy's script is not run
    bool tint_pulses = false;  // by a status
    bool axis_scaled = false;  // `axis_scale` counts in place of `scale`; a death effect is at work
    bool operator==(const ActorFlags&) const = default;
};

// Each is cleared by the step that carries it out.
struct ActorRequests {
    bool restart_script = false;
    bool fade_out = false, fade_in = false;  // see fades.h
    bool update_look = false;                // from ActorLook::statuses
    bool operator==(const ActorRequests&) const = default;
};

// How fast the idle script's animation runs.
enum class IdleSpeed { Normal, Double, Half, Frozen };

// What its statuses have made of it.
struct ActorLook {
    Statuses statuses = 0;  // as far as the fight has shown them
    IdleSpeed speed = IdleSpeed::Normal;
    int pulse = 0;        // the tint's phase, 0-31
    bool frozen = false;  // during a fade the statuses leave the look alone
    bool small = false;
    bool frog = false;  // it has the frog's model in place of its own
    bool operator==(const ActorLook&) const = default;
};

struct ActorScript {
    int index = 0;           // the running one, in its model's table
    int idle_index = 0;      // the one to return to
    int reaction_index = 0;  // the one to run when the shown action hits it
    uint8_t position = 0;
    uint8_t wait = 0;               // frames
    bool finished = false;          // the fight goes on when everybody's is
    bool resume = false;            // the animation has shown its last frame, so the script reads on
    bool started_by_other = false;  // by another enemy's script
    bool reacting = false;          // it keeps its index when it has finished
    bool knocked_out = false;       // by the listed hit that it is reacting to
    bool operator==(const ActorScript&) const = default;
};

struct ActorAnimation {
    int number = 0;  // as the script names it; below 0: none
    int next_frame = 0;
    uint8_t frames_played = 0;
    bool frozen = false;  // the script runs, but no frame advances

    // What is drawn
    int index = 0;       // among the model's animations; below 0: none
    bool limit = false;  // ... among its limit animations
    int frame = 0;
    bool operator==(const ActorAnimation&) const = default;
};

// A blend list slides the model's textures about, by 256ths of their size.
struct ActorBlendList {
    uint8_t generation = 0;  // a list ends when a newer one has been started
    bool active = false;
    uint8_t u = 0, v = 0;
};

// Carried by another actor: position and rotation then count from that bone.
struct ActorRide {
    int row = 0, bone = 0;
};

// Added to the root and to every bone while it is posed, so that the body comes apart.
struct ActorPoseOffset {
    Vec3 degrees = {};
    float height = 0;
};

// What drawing leaves behind. Read it through the functions below.
struct ActorPose {
    int part_count = 0;  // 0 until it has been drawn
    std::array<Vec3, ACTOR_PART_COUNT> positions = {};
    std::array<MATRIX, ACTOR_PART_COUNT> matrices = {};
    std::optional<MATRIX> weapon_matrix;
    AnimTransform placement;  // its place and size, for a pause and for effects that draw it again
    MATRIX parent;            // from the space of BattleActor::position to camera space
};

constexpr PsxPoint OFF_SCREEN = {-1, -1};

struct BattleActor {
    // Where it stands
    PsxSVector position = {};
    PsxSVector rotation = {};  // y is its facing; at 0 it looks along -z
    PsxSVector home = {};
    int home_facing = 0;
    int direction = 0;  // from the attacker to it; also the angle from which the camera frames it as a target
    int scale = PSX_ONE;
    PsxVector axis_scale = {PSX_ONE, PSX_ONE, PSX_ONE};
    std::optional<ActorRide> ride;
    std::optional<ActorPoseOffset> pose_offset;

    // How it looks. The model's colours are mixed toward `tint`: not at all at level 0, wholly at 4096.
    // A blended actor that is mixed toward black so fades away.
    PsxColor tint = {};
    int fade_level = 0;
    ActorFlags flags;
    ActorRequests requests;
    ActorLook look;
    ActorBlendList blend_list;

    // What it does
    ActorScript script;
    ActorAnimation animation;
    int command_kind = 0, action_id = 0;  // of its last action: they choose the effect
    int action_name = 0;

    // Its model, which it may share, and what the set-up takes from that
    B3dModel* model = nullptr;
    int model_number = 0;
    int bone_count = 0;           // so its parts are 0 to bone_count
    int size = 0;                 // its radius at scale 4096
    bool has_attachment = false;  // a weapon, or an enemy's second model
    bool never_turns = false;     // toward who hits it
    ShadowShape shadow;
    int icon_height = 0, marker_height = 0;
    std::array<uint8_t, SPECIAL_PART_COUNT> special_parts = {};
    std::array<int, WEAPON_OFFSET_COUNT> weapon_offsets = {};  // from a weapon's bone to its muzzle; set by scripts
    ModelFraming framing;
    PsxSVector marker_angles = {};

    // As it was drawn
    ActorPose pose;
    PsxPoint screen_position = {};       // of its anchor a frame ago, in the device's pixels, or OFF_SCREEN
    PsxPoint next_screen_position = {};  // ... in this frame
};

extern std::array<BattleActor, BATTLE_ROWS> btl_actors;

// Any number that is no row, such as SEVERAL_TARGETS, gives a stand-in: at the targets' centre, of size 0, its script
// finished. What is written to that is lost.
BattleActor& btl_actor(int row);

// For an index that comes from a script: one outside the array reads entry 0.
template <class Array>
const auto& entry_or_first(const Array& array, int index) {
    return array[size_t(index) < array.size() ? index : 0];
}

inline int btl_actor_special_part(int row, int special) {
    return entry_or_first(btl_actor(row).special_parts, special);
}

// In battle space, as last drawn. A part that the model lacks is its root.
PsxSVector eff_actor_part_position(int row, int part);
// In camera space, as last drawn. WEAPON_BONE is the weapon or second model, and the root for an actor without one.
PsxMatrix btl_actor_bone_matrix(int row, int bone);
// The weapon's turn about z in the frame that is shown; 0 without such an animation.
int btl_actor_anim_root_rotation(int row);

// The middle of the box round the actors of a mask, on the ground.
PsxSVector eff_targets_centre(RowMask mask);

// Back home, at its full size, without pose offset, ride, statuses and its script's marks. Its facing stays.
void btl_actor_pose_reset(int row);
// Despite the name it is still drawn, but blended: the start of every fade.
void btl_actor_hide(int row);
// Opaque again and without pose offset, as for a new model.
void btl_actor_matrix_link(int row);
// For an effect that has made away with an actor: its script counts as finished, and an enemy leaves the field.
void btl_actor_anim_finish(int row);
