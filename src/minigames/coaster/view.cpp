#include "minigames/coaster/view.h"

#include "engine/numbers.h"
#include "graphics/draw.h"

CoasterView coaster_view(const EngineContext& ctx) {
    const int scale = ctx.viewport_width < 640 ? 1 : 2;
    const MATRIX projection =
        mat_build_projection(gfx_aspect_ratio(ctx), COASTER_FIELD_OF_VIEW, COASTER_NEAR_PLANE, COASTER_FAR_PLANE, 0,
                             COASTER_HORIZON_DROP * scale, ctx.viewport_width, ctx.viewport_height, ctx)
            .value();
    return {mat_mul(projection, mat_screen_matrix(ctx)), scale, ctx.viewport_x, ctx.viewport_y};
}

CoasterTransform coaster_transform(const PsxMatrix& to_camera, const CoasterView& view) {
    const MATRIX floats = psx_matrix_to_float(to_camera);
    return {floats, mat_mul(floats, view.to_screen)};
}

Vec4 coaster_project(const CoasterTransform& transform, const PsxSVector& point) {
    const Vec4 clip = mat_transform_row4(transform.to_screen, psx_floats(point));
    const float w = clip.w == 0 ? 0.1f : clip.w;
    return {clip.x / w, clip.y / w, clip.z / w, 1 / w};
}

PsxPoint coaster_pixel(const CoasterTransform& transform, const PsxSVector& point) {
    const Vec4 projected = coaster_project(transform, point);
    return {int16_t(float_to_int(projected.x)), int16_t(float_to_int(projected.y))};
}

PsxPoint coaster_sight_pixel(const CoasterState& state) {
    const CoasterView& view = state.view;
    return {int16_t(state.guns.sight_x * view.scale + view.origin_x),
            int16_t(state.guns.sight_y * view.scale + view.origin_y)};
}

bool coaster_frustum_test(const PsxVector& point) {
    constexpr int64_t ACROSS = 3840, AHEAD = 2400;
    return ACROSS * std::abs(point.x >> 2) < AHEAD * (point.z >> 2);
}
