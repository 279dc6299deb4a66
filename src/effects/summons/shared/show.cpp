#include "effects/summons/shared/show.h"

#include "arena/camera/view.h"
#include "effects/creature.h"
#include "effects/kit/shake.h"
#include "engine/random.h"

namespace {

constexpr int FIRST_PATH_BIT = 0x100;  // of one random number

Xyz aim_of(const ShowPlan& plan, const Cast& cast) {
    if (plan.on_first_target && cast.targets != 0) return eff_hit_point(cast.first_target()).on_floor();
    return {0, 0, eff_targets_centre(cast.targets).z};
}

const CameraPath& chosen(const std::vector<CameraPath>& paths) {
    return paths.size() == 1 || eng_rand() & FIRST_PATH_BIT ? paths.front() : paths.back();
}

}  // namespace

Show::Show(const ShowPlan& plan, const Cast& its_cast) : cast(its_cast), plan_(std::make_shared<ShowPlan>(plan)) {
    const Xyz aim = aim_of(plan, cast);
    const int caster_z = btl_actor(cast.attacker).position.z;
    const bool towards_minus_z = aim.z < caster_z || (aim.z == caster_z && plan.turns_when_level);
    facing = towards_minus_z != plan.backwards ? HALF_TURN : 0;
    matrix = eff_matrix({0, facing, 0}, aim + Xyz(0, 0, towards_minus_z ? plan.stand_off : -plan.stand_off));
    in = in_frame(matrix);

    if (!plan.keeps_rain) held.hide_stage(STAGE_HIDE_RAIN);
    if (plan.paths.empty()) return;
    CameraPathOptions options = plan.camera;
    options.frame = matrix;
    options.actor = cast.attacker;
    camera = eff_camscript_start(chosen(plan.paths), std::move(options));
}

void Show::direct(std::function<void(Frame)> scenes) const {
    eff_timeline(plan_->runs, [show = *this, scenes = std::move(scenes)](Frame frame) {
        scenes(frame);
        show.give_cues(frame);
    });
}

void Show::give_cues(Frame frame) const {
    const int last = plan_->runs - 1;
    if (frame.at(plan_->entrance.frame)) enter(plan_->entrance);
    if (frame.at(plan_->exit_frame)) eff_creature_hide();
    if (frame.at(plan_->hit_frame)) eff_hit_all(cast.targets);
    for (const SoundCue& sound : plan_->sounds) {
        if (frame.at(sound.frame)) eff_sound_play_list(sound.list);
        if (frame.at(sound.released_at, last)) eff_sound_release_list(sound.list);
    }
    if (frame.at(last)) held.give_back();
}

Placement Show::billboard(Xyz at, Scale scale, int push) const {
    return {.at = at, .scale = scale, .facing = Facing::Eye, .push = push, .in = in};
}

void Show::enter(const Entrance& entrance) const {
    eff_creature_show(world(entrance.at), facing + entrance.turn);
    if (entrance.scale != PSX_ONE) creature().scale = entrance.scale;
}

void Show::fade_creature(int level) {
    creature().flags.blended = true;
    creature().tint = {};
    creature().fade_level = level;
}

void eff_camera_override(std::optional<Xyz> eye, std::optional<Xyz> focus) {
    eff_under_shake([&] {
        if (eye) bcam_eye = *eye;
        if (focus) bcam_focus = *focus;
    });
}

CameraPath eff_path_joined(std::initializer_list<CameraPath> stretches) {
    CameraPath path;
    for (const CameraPath& stretch : stretches) path.insert(path.end(), stretch.begin(), stretch.end());
    return path;
}
