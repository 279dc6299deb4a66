// The player's craft, and those of the enemy that the sonar has found or that are sinking.
#include "minigames/submarine/view/meshes.h"
#include "minigames/submarine/view/scene.h"

namespace {

// Puts a model into view space and queues its faces in the craft batch; nothing is drawn until
// that batch is flushed.
void submarine_draw_craft(const SubScene& scene, SubModel which, const PsxVector& place, const SubAngles& angles) {
    const PsxMatrix& view = scene.state.camera.matrix;
    PsxMatrix pose = psx_matrix_identity();
    // Turns don't commute, so pitch, roll and heading must stay in this order.
    psx_rotate_matrix_x(angles.pitch, pose);
    psx_rotate_matrix_z(angles.roll, pose);
    psx_rotate_matrix_y(angles.heading, pose);
    psx_mul_matrix2(view, pose);
    // The craft's origin takes the same path as its vertices: turned by the view, then moved by
    // the view's translation.
    psx_trans_matrix(pose, psx_apply_matrix_lv(view, submarine_units(place)) + view.translation());
    const MATRIX to_screen = mat_model_to_screen(psx_matrix_to_float_transposed(pose));

    const SubCraftModel& model = submarine_craft_model(which);
    for (const SubFace& face : model.faces) {
        auto corner = [&](int i) {
            // Colours belong to a face's corners, not to the vertices, so neighbouring faces can
            // differ in shade at a vertex they share.
            return SubCorner{submarine_project(to_screen, model.vertices[face.corners[i]]), face.colours[i]};
        };
        submarine_queue(scene.batches.craft, {corner(0), corner(1), corner(2)});
    }
}

}  // namespace

void submarine_draw_all_craft(const SubScene& scene) {
    // The player's craft stands where the camera shows it, not at `player.place`; the depth line
    // uses the same place, so the two stay together.
    submarine_draw_craft(scene, SubModel::Player, scene.state.camera.shown_place, scene.state.camera.shown_angles);
    for (const SubEnemy& enemy : scene.state.enemies)
        if (enemy.is_sensed() || enemy.course == SubCourse::Sinking)
            submarine_draw_craft(scene, enemy.model, enemy.place, enemy.angles);
}
