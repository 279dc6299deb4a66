#include "effects/creature.h"

#include "arena/actor.h"
#include "arena/actor_draw.h"
#include "arena/camera/view.h"
#include "arena/fades.h"
#include "arena/placement.h"
#include "arena/scene.h"
#include "arena/screen.h"
#include "arena/tasks.h"
#include "effects/summon.h"
#include "engine/context.h"
#include "model/packet.h"

namespace {

constexpr ModelFraming CREATURE_FRAMING = {.scale = {448, 512, 448},
                                           .offsets = {{{{0, -1000, -3500}}, {{0, -1000, 5000}}}}};

CreatureExit creature_exit = CreatureExit::FadesOut;

BattleActor& creature() { return btl_actor(SPECIAL_ROW); }

void eff_creature_animate() {
    btl_actor_fades_start(SPECIAL_ROW);
    if (!creature().flags.suspended && btl_actor_slot_model(SPECIAL_ROW)) btl_actor_anim_script_start(SPECIAL_ROW);
}

void request_drawing(bool enable) { btl_actor_draw_immediate(enable, Attachment::Weapon, SPECIAL_ROW); }

struct CreatureFadeOut {
    bool run(int frame) const {
        if (frame == 0) {
            creature().requests.fade_out = true;
            btl_shared_wait = BTL_FADE_FRAMES;
        }
        const bool goes_on = frame <= BTL_FADE_FRAMES;
        if (goes_on) {
            eff_creature_animate();
        } else {
            creature().flags.suspended = creature().script.finished = true;
            creature().flags.no_shadow = false;
        }
        request_drawing(goes_on);
        return goes_on;
    }
};

struct CreatureDisplay {
    std::optional<EffectEvent> entrance;
    bool leaves = false;

    bool run(int frame) {
        if (leaves) start_exit();
        if (entrance && !leaves) enter(*std::exchange(entrance, {}));
        eff_creature_animate();
        const bool fades = creature_exit == CreatureExit::FadesOut;
        // It is still seen in the frame in which it leaves, since its fade begins in the next.
        if (frame > 0 || !fades) request_drawing(!leaves || fades);
        return !leaves;
    }

    static void enter(const EffectEvent& event) {
        creature().position = event.point;
        creature().rotation.y = int16_t(event.facing);
        bcam_home_return = true;
    }

    static void start_exit() {
        if (creature_exit == CreatureExit::PartyReturns) return eff_summon_return_start();
        eff_task_add_essential(CreatureFadeOut{}, eff_second_pool);
    }
};

TaskHandle<CreatureDisplay> display;

void draw_posed(B3dModel* model, int frame, const Placement& placement, int fade, Rgb far_colour) {
    const Animation* animation = b3d_animation(false, 0, model);
    if (!animation || !model->skeleton || !gpu_enabled()) return;
    const int brightness = btl_depth_intensity(std::max(fade, 0));
    anm_model_set_colour_effect(
        {.kind = MeshEffectKind::Fade, .colour = colour_argb(brightness, far_colour.r, far_colour.g, far_colour.b)},
        model->skeleton.get());

    ActorPose& pose = creature().pose;
    pose.matrices[ROOT_PART] = pose.parent = eff_view_matrix(placement);
    model->placement = {.bone_positions = pose.positions, .bone_matrices = pose.matrices};
    mat_model_set(pose.parent, *eng_context_get());
    b3d_anim_apply(false, 0, std::clamp(frame, 0, animation->frame_count() - 1), model);
    pose.part_count = std::min(int(model->skeleton->bones.size()) + 1, ACTOR_PART_COUNT);
    for (Vec3& position : std::span(pose.positions).first(pose.part_count))
        position = eff_world_point(inside(placement), eff_xyz(position)).floats();
}

// A pause keeps what was queued, but not what was posed: that has to be drawn again.
struct PosedInPause {
    static constexpr bool RUNS_IN_PAUSE = true;
    std::shared_ptr<B3dModel> model;
    int pose;
    Placement placement;
    int fade;
    Rgb far_colour;

    bool run(int frame) const {
        if (!btl_effects_run) draw_posed(model.get(), pose, placement, fade, far_colour);
        return frame == 0;
    }
};

}  // namespace

void eff_creature_show(Xyz point, int facing) {
    eff_event_post({.kind = EFF_EVENT_CREATURE_SHOW, .point = point, .facing = facing});
}
void eff_creature_hide() { eff_event_post({EFF_EVENT_CREATURE_HIDE}); }

void eff_creature_event_read(const EffectEvent& event) {
    if (event.kind == EFF_EVENT_CREATURE_HIDE && display) display->leaves = true;
    if (event.kind != EFF_EVENT_CREATURE_SHOW) return;
    if (!display) display = eff_task_add_essential(CreatureDisplay{});
    *display.get() = {event};
}

void eff_start_model_action(const EffectProgram& program, const Cast& cast) {
    program.start(cast);
    eff_extra_model_load(program.creature);
    eff_creature_actor_setup(CreatureExit::FadesOut);
    creature().script.finished = false;
}

void eff_extra_model_load(const CreatureFile& file) {
    if (!eff_battle_scene) return;
    btl_scene_extra_model_free(eff_battle_scene);
    btl_model_attachment_set(b3d_effect_model_load(false, B3D_KIND_EXTRA, file.blend, b3d_limit_name(file.name)),
                             eff_battle_scene);
}

void eff_creature_actor_setup(CreatureExit exit) {
    creature_exit = exit;
    BattleActor& actor = creature();
    const bool finished = actor.script.finished;
    actor = {};
    actor.script.finished = finished;
    actor.flags.on_field = actor.flags.no_shadow = true;
    actor.requests.restart_script = true;
    actor.framing = CREATURE_FRAMING;
    actor.model = btl_actor_slot_model(SPECIAL_ROW);
    if (actor.model && actor.model->skeleton) actor.bone_count = int(actor.model->skeleton->bones.size());
}

std::shared_ptr<B3dModel> eff_model_create(const char* path, BlendMode blend) {
    return path ? b3d_effect_model_load(false, B3D_KIND_EFFECT, blend, path) : nullptr;
}

void eff_model_draw_at(const std::shared_ptr<B3dModel>& model, int frame, const Placement& placement, int fade,
                       Rgb far_colour) {
    draw_posed(model.get(), frame, placement, fade, far_colour);
    eff_task_add(PosedInPause{model, frame, placement, fade, far_colour});
}
