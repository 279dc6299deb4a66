// From the camera's space to the screen, for the rules and the drawing alike. It needs no driver.
#pragma once

#include "engine/context.h"
#include "minigames/coaster/state.h"

constexpr float COASTER_FIELD_OF_VIEW = 45, COASTER_NEAR_PLANE = 10, COASTER_FAR_PLANE = 14300;
constexpr int COASTER_HORIZON_DROP = 40;  // below the picture's middle, in units

CoasterView coaster_view(const EngineContext& ctx);  // for the context's viewport

struct CoasterTransform {
    MATRIX to_camera, to_screen;
};
CoasterTransform coaster_transform(const PsxMatrix& to_camera, const CoasterView& view);

Vec4 coaster_project(const CoasterTransform& transform, const PsxSVector& point);  // x, y, depth, 1 / w
PsxPoint coaster_pixel(const CoasterTransform& transform, const PsxSVector& point);
PsxPoint coaster_sight_pixel(const CoasterState& state);

// Whether a point in the camera's space lies between the side planes, which are a little wider than the picture.
bool coaster_frustum_test(const PsxVector& point);
