// Lighting on the processor: three directional lights and an ambient colour recolour a drawable's vertices.
// For each model: light_set_prepare_transposed, then gfx_light_drawable.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "graphics/colour.h"
#include "graphics/matrix.h"

struct Drawable;
struct PolygonGroup;
struct PolygonModel;
struct Vertex;

struct Light {
    uint32_t colour = 0;
    Vec3 direction;  // not normalised
    FloatColour unit_colour;
};

// LightSet::flags
constexpr uint32_t LIGHT_LIGHTING = 0x1;
constexpr uint32_t LIGHT_FOG = 0x2;
constexpr uint32_t LIGHT_TINT = 0x4;
constexpr uint32_t LIGHT_AMBIENT_FLOOR = 0x8;  // no vertex gets less than the ambient light

enum class FogMode { Off, Constant, PerObject, PerVertex, Untouched };

// Goes into the vertices' specular words.
struct Fog {
    FogMode mode = FogMode::Off;
    uint32_t colour = COLOUR_BLACK;
    float object_depth = 0;  // FogMode::PerObject
    uint32_t value = 0;      // what that depth came to
    float near = 0, far = 0;
    const MATRIX* matrix = nullptr;  // its z column gives a vertex's depth
    std::array<uint32_t, 256> ramp = {};
};

struct LightSet {
    uint32_t flags = LIGHT_LIGHTING | LIGHT_AMBIENT_FLOOR;
    std::array<Light, 3> lights;
    uint32_t ambient = 0;
    FloatColour ambient_colour, ambient_unit;
    MATRIX directions, colours, product;  // from light_set_update
    MATRIX prepared;                      // takes a normal to the intensities of red, green and blue
    Fog fog;
    uint32_t tint = 0;
};

// A vertex before lighting and colour effects.
struct LightVertex {
    const Vec3* normal = nullptr;  // the model's; a vertex without one keeps its base colour
    FloatColour base;              // 0..255
    uint32_t base_packed = 0;
};

Light light_create(uint32_t colour, const Vec3& direction);
LightSet light_set_create(const Light& first, const Light& second, const Light& third, uint32_t ambient);
LightSet light_set_build(const std::array<Vec3, 3>& directions, const std::array<uint32_t, 3>& colours,
                         uint32_t ambient);
void light_set_update(LightSet& set);  // after a light has changed
void light_set_prepare_transposed(const MATRIX& model, LightSet& set);
void light_set_fog_off(LightSet& set);
void light_set_fog_linear(float near, float far, const MATRIX* matrix, uint32_t colour, LightSet& set);

// One for each vertex of the group, or of the whole model for null.
std::vector<LightVertex> light_vertex_records_create(const PolygonGroup* group, const PolygonModel& model);

// The colour of one vertex under LightSet::prepared. `_ambient`: with the ambient floor. `_capped`: tinted.
uint32_t d3d_light_colour(const MATRIX& prepared, const LightVertex& vertex);
uint32_t d3d_light_colour_ambient(const MATRIX& prepared, const LightVertex& vertex);
uint32_t d3d_light_colour_capped(uint32_t tint, const MATRIX& prepared, const LightVertex& vertex);
uint32_t d3d_light_colour_capped_ambient(uint32_t tint, const MATRIX& prepared, const LightVertex& vertex);

// Fog by the set's mode: the update once for an object, then each of its vertices.
void d3d_fog_value_update(LightSet& set);
void d3d_fog_vertex(const LightSet& set, Vertex& vertex);

// Every driver's light_drawable.
void d3d_light_drawable(Drawable* drawable, LightSet* set);
