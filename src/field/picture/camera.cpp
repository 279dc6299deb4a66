#include "field/picture/camera.h"

#include "field/picture/display.h"
#include "field/script/movies.h"
#include "field/script/scroll.h"
#include "graphics/scene_matrices.h"
#include "model/projection.h"
#include "state/played_game.h"

namespace {

void use_camera(const FieldCamera& camera) {
    fld_camera_record = camera;
    fld_camera_view = psx_matrix_to_float_col(fld_camera_matrix());
}

}  // namespace

PsxMatrix fld_camera_matrix() {
    const FieldCamera& camera = fld_camera_record;
    PsxMatrix matrix = {.t = {camera.translation.x, camera.translation.y, camera.translation.z}};
    std::ranges::copy(camera.rotation, matrix.m);
    return matrix;
}

void fld_camera_reset(EngineContext& ctx) {
    mat_model_set(MATRIX{}, ctx);
    use_camera(fld_file.camera);
    psx_set_geom_screen(fld_camera_record.zoom);
}

void fld_movie_camera_sync() {
    use_camera(fld.movie_active && played_game.movie_camera != 1 ? movie_camera_step() : fld_file.camera);
}

Projection fld_project_point(Point16 point) {
    psx_geom_matrix() = fld_camera_matrix();
    psx_set_geom_offset(0, 0);
    PsxPoint screen{};
    int depth = psx_rot_trans_pers_geom({point.x, point.y, point.z}, screen);
    psx_set_geom_offset(fld_display.screen_centre.x, fld_display.screen_centre.y);
    return {{screen.x, screen.y}, depth};
}

ScreenPoint fld_screen_point(Point16 point) {
    ScreenPoint projected = fld_project_point(point).point;
    auto along = [&](int16_t ScreenPoint::*axis) {
        int from_middle = fld_display.scale * (projected.*axis + fld_view.bg_offset.*axis);
        return static_cast<int16_t>(fld_display.origin.*axis + fld_display.size.*axis / 2 + from_middle);
    };
    return {along(&ScreenPoint::x), along(&ScreenPoint::y)};
}
