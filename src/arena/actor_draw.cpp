#include "arena/actor_draw.h"

#include "arena/actor.h"
#include "arena/files/meshes.h"
#include "arena/hooks.h"
#include "arena/scene.h"
#include "arena/stage_motion.h"
#include "engine/numbers.h"
#include "graphics/draw.h"
#include "graphics/state.h"
#include "model/packet.h"
#include "state/battle_display.h"
#include "state/game_clock.h"

namespace {

// Models that are drawn in ways of their own.
constexpr int VERTEX_FADED_MODEL = 33, SHADOWLESS_MODEL = 101, GHOST_MODEL = 158;
constexpr int LIVING_WEAPON_OWNER = 0, LIVING_WEAPON = 15;  // it turns blue as its owner's HP run low

// Above the ground, by whether that has a depth.
constexpr float SHADOW_HEIGHT = -4, RAISED_SHADOW_HEIGHT = -10;

int brightness_of(const BattleActor& actor) { return btl_depth_intensity(std::max(actor.fade_level, 0)); }

AnimTransform placement_of(const BattleActor& actor) {
    const PsxSVector& angles = actor.rotation;
    const PsxVector scale =
        actor.flags.axis_scaled ? actor.axis_scale : PsxVector{actor.scale, actor.scale, actor.scale};
    return {.position = psx_floats(actor.position),
            .rotation = {psx_degrees(angles.x), psx_degrees(angles.y), psx_degrees(angles.z)},
            .axis_scale = psx_floats(scale) * (1.0f / PSX_ONE)};
}

// Enemies of a kind share their model, so this says everything, also where there is nothing to change.
MeshEffect effect_of(const BattleActor& actor, bool through_palettes) {
    using enum MeshEffectKind;
    const auto [red, green, blue, code] = actor.tint;
    const bool tinted = red || green || blue;
    const ActorBlendList& list = actor.blend_list;
    return {.kind = through_palettes ? (tinted ? PaletteFade : PaletteDarken) : (tinted ? Fade : Darken),
            .uv_operation = list.active && (list.u || list.v) ? UvOperation::Scroll : UvOperation::Restore,
            .colour = colour_argb(brightness_of(actor), red, green, blue),
            .u_scroll = list.u / 256.0f,
            .v_scroll = list.v / 256.0f};
}

// Poses without drawing. The parts' positions and matrices go into the two arrays.
void pose_skeleton(Skeleton& skeleton, const Animation& animation, const BattleActor& actor, std::span<Vec3> positions,
                   std::span<MATRIX> matrices, EngineContext& ctx) {
    AnimTransform placement = actor.model->placement = actor.pose.placement;
    placement.bone_positions = positions;
    placement.bone_matrices = matrices;
    skeleton.pose_offset.reset();
    if (const auto& offset = actor.pose_offset) skeleton.pose_offset = {true, offset->degrees, {0, offset->height, 0}};

    mat_model_set(actor.pose.parent, ctx);
    const bool draws = std::exchange(skeleton.draw, false);
    anm_draw_pose(std::clamp(actor.animation.frame, 0, animation.frame_count() - 1), &animation, &placement, &skeleton,
                  ctx);
    skeleton.draw = draws;
}

// False for an actor that has nothing to show. One whose animation is missing stands as in its first.
bool pose_body(BattleActor& actor, EngineContext& ctx) {
    ActorPose& pose = actor.pose;
    const Animation* animation = b3d_animation(actor.animation.limit, actor.animation.index, actor.model);
    if (!animation) animation = b3d_animation(false, 0, actor.model);
    pose.part_count = 0;
    if (!animation || !actor.model->skeleton) return false;

    Skeleton& skeleton = *actor.model->skeleton;
    pose_skeleton(skeleton, *animation, actor, pose.positions, pose.matrices, ctx);
    pose.matrices[ROOT_PART] = mat_mul_affine(skeleton.root_placement_matrix, pose.parent);
    pose.part_count = std::min(int(skeleton.bones.size()) + 1, ACTOR_PART_COUNT);
    if (!actor.has_attachment) pose.weapon_matrix.reset();
    return true;
}

// A rider has been posed in the space of its carrier's bone.
void bring_parts_to_battle_space(ActorPose& pose, const MATRIX& floor) {
    const std::optional<MATRIX> from_camera = mat_inverse(floor);
    if (!from_camera) return;
    const MATRIX to_battle = mat_mul_affine(pose.parent, *from_camera);
    for (Vec3& position : std::span(pose.positions).first(pose.part_count))
        position = mat_transform_row(to_battle, position);
}

PsxPoint on_screen(const PsxSVector& point, const MATRIX& floor) {
    Vec4 clip, projected;
    if (!mat_project_point(floor, psx_floats(point), clip, projected)) return OFF_SCREEN;
    const auto pixel = [](float at) { return int16_t(std::clamp<int>(float_to_int(at), INT16_MIN, INT16_MAX)); };
    return {pixel(projected.x), pixel(projected.y)};
}

// The shadow is blended, and so as a rule waits for the 2-D pass. When its turn comes, its vertices are counted anew.
int shadow_vertex = 0;

MeshEffect shadow_effect(int brightness) {
    shadow_vertex = 0;
    return {.kind = MeshEffectKind::ColourFunction,
            .use_callback = true,
            .colour = colour_with_alpha(COLOUR_BLACK, brightness),
            .callback = [](const MATRIX&) { shadow_vertex = 0; },
            .colour_function =
                [](uint32_t& colour, const MeshEffect& effect) {
                    colour = colour_with_alpha(colour, effect.amount() * b3d_shadow_alpha(shadow_vertex++) / 255);
                }};
}

void draw_shadow(const BattleActor& actor, const MATRIX& floor, EngineContext& ctx) {
    RsdModel* shadow = eff_battle_scene ? eff_battle_scene->shadow.get() : nullptr;
    if (!shadow || actor.flags.no_shadow || actor.model_number == SHADOWLESS_MODEL) return;

    const MATRIX facing = mat_rotation_y(actor.pose.placement.rotation.y);
    Vec3 at = actor.pose.positions[ROOT_PART];
    if (actor.shadow.offset != SHADOW_UNDER_ROOT) at = at + mat_rotate_row(facing, {0, 0, float(actor.shadow.offset)});
    const B3dStage* stage = eff_battle_scene->stage.get();
    at.y = stage && b3d_stage_keeps_depth(stage->number) ? RAISED_SHADOW_HEIGHT : SHADOW_HEIGHT;

    const Vec3& scale = actor.pose.placement.axis_scale;
    MATRIX place =
        mat_mul(mat_scale({scale.x * actor.shadow.width / PSX_ONE, 1, scale.z * actor.shadow.depth / PSX_ONE}), facing);
    mat_set_translation(at, place);
    rsd_set_world_matrix(mat_mul_affine(place, floor), shadow, ctx);
    d3d_mesh_effect_apply(shadow_effect(brightness_of(actor)), shadow->drawable.get());
    d3d_draw_mesh_ref(shadow, ctx);
}

void draw_skeleton(Skeleton& skeleton, const BattleActor& actor, EngineContext& ctx) {
    if (!actor.flags.blended) return anm_model_draw(&skeleton, ctx);

    const bool two_sided = actor.model_number == GHOST_MODEL;
    gfx_set_blend_mode(BlendMode::Add, ctx);
    gfx_override_blend_mode(BlendMode::Add, ctx);
    if (two_sided) gfx_set_render_state(STATE_NO_CULLING, true, ctx);
    anm_model_draw(&skeleton, ctx);
    if (two_sided) gfx_set_render_state(STATE_NO_CULLING, false, ctx);
    gfx_end_blend_override(ctx);
    if (ctx.gfx->render_pass == RenderPass::Scene3d) gfx_set_blend_mode(BlendMode::None, ctx);
}

// With arrays of its own: the actor's would lose their first two parts.
void draw_attachment(BattleActor& actor, int weapon, int body_animations) {
    const ActorAnimation& shown = actor.animation;
    const int index = std::max(shown.index, 0) + (shown.limit ? LIMIT_BODY_ANIMATIONS : body_animations);
    const Animation* animation = b3d_animation(shown.limit, index, actor.model);
    Skeleton* skeleton = b3d_weapon(weapon, actor.model);
    if (!gpu_enabled() || actor.flags.hidden || !animation || !skeleton) return;

    EngineContext& ctx = *eng_context_get();
    std::array<MATRIX, 2> matrices;
    pose_skeleton(*skeleton, *animation, actor, {}, matrices, ctx);
    actor.pose.weapon_matrix = matrices[1];

    if (actor.model_number == LIVING_WEAPON_OWNER && weapon == LIVING_WEAPON) {
        if (actor.flags.blended) return;
        anm_model_for_each_drawable([](Drawable& part) { d3d_mesh_base_grey(bmenu_char0_hp_share, &part); }, skeleton);
    }
    anm_model_set_colour_effect(effect_of(actor, false), skeleton);
    draw_skeleton(*skeleton, actor, ctx);
}

}  // namespace

void btl_actor_draw(int row) {
    if (!gpu_enabled() || !row_is_valid(row)) return;
    EngineContext& ctx = *eng_context_get();
    BattleActor& actor = btl_actors[row];
    if (actor.model_number == GHOST_MODEL) actor.flags.blended = true;

    const MATRIX floor = psx_matrix_to_float_transposed(btl_actor_parent(row));
    const PsxMatrix parent =
        actor.ride ? btl_actor_bone_matrix(actor.ride->row, actor.ride->bone) : btl_actor_parent(row);
    actor.pose.parent = psx_matrix_to_float_transposed(parent);
    // Since it was last drawn the effects have moved it on for the next step, which a pause isn't to show.
    if (!btl_paused) actor.pose.placement = placement_of(actor);
    const bool has_body = pose_body(actor, ctx);
    if (actor.ride) bring_parts_to_battle_space(actor.pose, floor);
    actor.next_screen_position = on_screen(eff_actor_part_position(row, actor.special_parts[SPECIAL_ANCHOR]), floor);
    if (!has_body) return;

    psx_geom_matrix() = btl_actor_parent(row);
    if (btl_hooks.draw_overhead) btl_hooks.draw_overhead(row);
    if (actor.flags.hidden) return;

    draw_shadow(actor, floor, ctx);
    const bool through_palettes =
        row != SPECIAL_ROW && (actor.flags.blended || actor.model_number != VERTEX_FADED_MODEL);
    anm_model_set_colour_effect(effect_of(actor, through_palettes), actor.model->skeleton.get());
    draw_skeleton(*actor.model->skeleton, actor, ctx);
}

void btl_actor_draw_weapon(int row) { draw_attachment(btl_actor(row), b3d_weapon_index(row), PARTY_BODY_ANIMATIONS); }
void btl_actor_draw_model2(int row) { draw_attachment(btl_actor(row), 0, ENEMY_BODY_ANIMATIONS); }
