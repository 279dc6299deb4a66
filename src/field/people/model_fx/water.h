// Wading: tints what lies below the water's surface, and puts splashes where bones cut it. The surface is no plane of
// the field: each map with water has a formula for it, in the camera's view, that was fitted to its picture.
#pragma once

#include <optional>

#include "field/people/model_fx/colours.h"

enum class WaterKind { None, Map449, Map88, Map429, Map430, Map435, Map641 };

// `anchor` is where the model stands, from the middle of the background.
WaterKind fent_water_kind_select(int map, ScreenPoint anchor);

struct WaterParams {
    int sign = 0;  // multiplies the level
    ColourOffset tint{};
    bool height_is_y = false;  // of a vertex; else its z
};

// A point is in the water when its height is greater than this. `first` is the first point that is tested for the
// model in this pass, `first_height` its height. Nothing where there is no water.
std::optional<double> fent_water_surface(WaterKind kind, int sign, double height, const Vec3& first,
                                         double first_height);

// Both need the model posed.
void fent_water_tint(WaterKind kind, const WaterParams& water, FieldModelRender& model);
void fent_water_splashes(WaterKind kind, const WaterParams& water, const FieldModelRender& model);
