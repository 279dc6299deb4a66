// The passes that rewrite a model's vertex colours. A vertex's source colour is the one in its file.
#pragma once

#include <functional>

#include "field/people/models.h"

using ColourOffset = std::array<int, 3>;  // red, green, blue

// Every vertex of the model, always in the same order.
using VertexVisit = std::function<void(Vertex& vertex, const LightVertex& source)>;
void fent_vertices_visit(const VertexVisit& visit, FieldModelRender& model);

// Turns the lights so that they can be applied to the whole model at once.
void fent_lights_prepare(LightSet& lights);

// With the model's own lights as they were last prepared. The second leaves out the groups whose first vertex no
// longer has its source colour.
void fent_relight_current(FieldModelRender& model);
void fent_relight_source(FieldModelRender& model);

uint32_t fent_colour_add_sat(uint32_t colour, const ColourOffset& offset);
void fent_colour_offset_model(const ColourOffset& offset, FieldModelRender& model);  // from the source colours

// It grows weaker with the distance, down to nothing at `radius`.
struct FieldPointLight {
    Point16 position;  // in the camera's view
    int16_t radius = 0;
    uint32_t colour = 0, ambient = 0;
};
void fent_point_light_model(const FieldPointLight& light, FieldModelRender& model);

// A field point in the camera's view, in whole units.
Point32 fent_view_point(Point16 point);

void fent_alpha_force(FieldModelRender& model);  // to that of translucent models
