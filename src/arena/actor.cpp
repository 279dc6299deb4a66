#include "arena/actor.h"

#include "arena/action.h"
#include "arena/files/model.h"
#include "arena/screen.h"
#include "arena/stage_motion.h"
#include "engine/numbers.h"

std::array<BattleActor, BATTLE_ROWS> btl_actors;

namespace {

BattleActor& stand_in() {
    static BattleActor actor;
    actor = {.position = eff_targets_centre(btl_target_mask), .script = {.finished = true}};
    actor.home = actor.position;
    actor.screen_position = {int16_t(btl_screen.x + btl_screen.width / 2),
                             int16_t(btl_screen.y + btl_screen.view_height / 2)};
    return actor;
}

int part_or_root(int part, const ActorPose& pose) { return part >= 0 && part < pose.part_count ? part : ROOT_PART; }

}  // namespace

BattleActor& btl_actor(int row) { return row_is_valid(row) ? btl_actors[row] : stand_in(); }

// Here and below, one who has never been posed has nothing but its place.
PsxSVector eff_actor_part_position(int row, int part) {
    const BattleActor& actor = btl_actor(row);
    if (actor.pose.part_count == 0) return actor.position;
    return psx_short(psx_truncate(actor.pose.positions[part_or_root(part, actor.pose)]));
}

PsxMatrix btl_actor_bone_matrix(int row, int bone) {
    const BattleActor& actor = btl_actor(row);
    const ActorPose& pose = actor.pose;
    if (pose.part_count == 0) return btl_object_matrix({actor.rotation, actor.position, &btl_actor_parent(row)});
    if (bone == WEAPON_BONE && pose.weapon_matrix) return psx_matrix_from_float_transposed(*pose.weapon_matrix);
    return psx_matrix_from_float_transposed(pose.matrices[part_or_root(bone, pose)]);
}

int btl_actor_anim_root_rotation(int row) {
    const BattleActor& actor = btl_actor(row);
    const ActorAnimation& shown = actor.animation;
    const int index = shown.index + (shown.limit ? LIMIT_BODY_ANIMATIONS : PARTY_BODY_ANIMATIONS);
    const Animation* weapon = shown.index < 0 ? nullptr : b3d_animation(shown.limit, index, actor.model);
    if (!weapon || size_t(shown.frame) >= weapon->frames.size()) return 0;
    return float_to_int(weapon->frames[shown.frame].root.rotation.z * (PSX_TURN / 360.0f));
}

PsxSVector eff_targets_centre(RowMask mask) {
    PsxVector least = {INT16_MAX, 0, INT16_MAX}, most = {INT16_MIN, 0, INT16_MIN};
    for (int row : RowsOf{mask}) {
        const PsxVector at = psx_long(btl_actors[row].position);
        least = {std::min(least.x, at.x), 0, std::min(least.z, at.z)};
        most = {std::max(most.x, at.x), 0, std::max(most.z, at.z)};
    }
    return psx_short((least.x + most.x) / 2, 0, (least.z + most.z) / 2);
}

// A frog stays one until its look is next updated, since that has to change its model.
void btl_actor_pose_reset(int row) {
    BattleActor& actor = btl_actor(row);
    actor.position = actor.home;
    actor.scale = PSX_ONE;
    actor.axis_scale = {PSX_ONE, PSX_ONE, PSX_ONE};
    actor.ride.reset();
    actor.pose_offset.reset();
    actor.flags.axis_scaled = actor.animation.frozen = actor.look.small = false;
    actor.script.started_by_other = actor.script.reacting = actor.script.knocked_out = false;
    actor.look.statuses = 0;
}

void btl_actor_hide(int row) { btl_actor(row).flags.blended = true; }

void btl_actor_matrix_link(int row) {
    BattleActor& actor = btl_actor(row);
    actor.pose_offset.reset();
    actor.flags.blended = false;
}

void btl_actor_anim_finish(int row) {
    BattleActor& actor = btl_actor(row);
    actor.script.finished = true;
    actor.flags.on_field = actor.flags.axis_scaled = false;
}
