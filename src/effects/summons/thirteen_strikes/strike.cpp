#include "effects/summons/thirteen_strikes/strike.h"

#include "arena/camera/view.h"
#include "engine/log.h"
#include "model/packet.h"

namespace thirteen_strikes {
namespace {

constexpr Rgb TRAIL_COLOUR = {128, 192, 255};
constexpr int TRAIL_STEPS = 8;

Space stage_of(const StrikePlan& plan, const Show& show) {
    if (plan.flight.follows_camera) return in_camera();
    const PsxMatrix view = bcam_look_at_matrix(plan.view.eye, plan.view.focus);
    return in_frame(psx_comp_matrix(show.matrix, eff_matrix_relative(view, psx_matrix_identity())));
}

// From black where the blade was to full where it is. The steps between keep its length, so the band is an arc.
void draw_sweep(const Pen& pen, const Trail::Edge& from, const Trail::Edge& to) {
    const int length = eff_length(to.b - to.a);
    Trail band(TRAIL_STEPS + 1);
    for (int step = 0; step <= TRAIL_STEPS; step++) {
        const int share = step * PSX_ONE / TRAIL_STEPS;
        const Xyz grip = eff_mix(from.a, to.a, share);
        band.add(grip, grip + eff_with_length(eff_mix(from.b, to.b, share) - grip, length));
    }
    band.draw(pen, TRAIL_COLOUR);
}

}  // namespace

Xyz Flight::place(int frame) const {
    const int turn = angle(frame), radius = reach(frame);
    const Xyz on_circle = {eff_cos(turn, radius), eff_sin(turn, radius) * roundness(frame) / PSX_ONE, 0};
    return centre + eff_turned(on_circle + Xyz(x(frame), y(frame), z(frame)), plane);
}

Strike::Strike(const Show& its_show, int number)
    : show(its_show),
      plan_(&strike_plan(number)),
      model_(eff_model_create(eng_format("%s/PALDEN%02d", files.folder, number).c_str())),
      stage_(stage_of(*plan_, show)),
      blades_(plan_->blades.size()) {
    place_figure(0);
}

// It is drawn where the frame before has left it.
void Strike::run(Frame age) {
    if (!age.during(0, plan_->last)) return;
    if (age > 0) {
        const int fade = plan_->flight.fade(age - 1);
        place_figure(age - 1);
        draw_figure(age, fade);
        for (int n = 0; fade != 0 && n < 2; n++)
            glints_.add({world_point(ACTOR_BASE) + rand_in_box(200), rand_angle()});
    }
    sweep_blades(age.during(plan_->trails_from + 2, plan_->last - 1));
    plan_->blow(*this, age);
}

void Strike::place_figure(int frame) {
    const Flight& flight = plan_->flight;
    const Xyz at = flight.place(frame);
    PsxMatrix heading = psx_matrix_identity();
    if (flight.faces_centre_until != NEVER)
        heading = eff_matrix_from_direction(flight.place(std::min(frame, flight.faces_centre_until)) - flight.centre);
    const int roll = flight.upside_down_beyond_centre && at.z > flight.centre.z ? HALF_TURN : flight.turn_z(frame);

    Space space = stage_;
    space.frame =
        mat_mul_affine(psx_matrix_to_float_transposed(psx_trans_matrix(heading, at)), stage_.frame.value_or(MATRIX{}));
    placement_ = {
        .angles = {flight.turn_x(frame), flight.turn_y(frame), roll}, .scale = flight.size(frame), .in = space};
}

void Strike::draw_figure(int age, int fade) {
    eff_model_draw_at(model_, plan_->pose(age), placement_, fade, 255);
    const std::optional<MATRIX> from_camera = mat_inverse(eff_view_matrix(placement_));
    if (!model_ || !gpu_enabled() || !from_camera) return;
    const ActorPose& pose = Show::creature().pose;
    for (int bone : {CHEST, HAND, plan_->weapon_bone})
        if (bone < pose.part_count) bones_[bone] = mat_mul_affine(pose.matrices[bone], *from_camera);
}

Space Strike::on_its(int bone) const {
    Space space = inside(placement_);
    if (const auto found = bones_.find(bone); found != bones_.end())
        space.frame = mat_mul_affine(found->second, *space.frame);
    return space;
}

Xyz Strike::world_point(int bone) const { return eff_world_point(on_its(bone)); }

// The trails of a figure that follows the camera follow it too.
void Strike::sweep_blades(bool draws) {
    const Space weapon = on_its(plan_->weapon_bone);
    const auto point = [&](int z) { return eff_xyz(mat_transform_row(*weapon.frame, {0, 0, float(z)})); };
    for (size_t n = 0; n < blades_.size(); n++) {
        const Trail::Edge before = std::exchange(blades_[n], {point(0), point(plan_->blades[n])});
        if (draws) draw_sweep(Pen({.in = {weapon.base}}), before, blades_[n]);
    }
}

bool Strike::Glint::run(int age) {
    const Pen pen({.at = at, .angles = {0, 0, angle}, .facing = Facing::Eye});
    for (int side : {-100, 100}) pen.line({{}, 128}, {{0, eff_sin(512 * age, side), 0}, 0});
    angle += rand_from(512, 1024);
    return age < 7;
}

}  // namespace thirteen_strikes
