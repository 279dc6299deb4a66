/*
 * Works out vertex colours from three lights and an ambient colour, and puts fog into the specular
 * colour. light_set_update folds the colours and directions of the lights into one matrix, and
 * light_set_prepare_transposed combines that with a model's matrix, so that a vertex costs a
 * single transform. Both have to run, in this order, before d3d_light_drawable goes over the
 * groups; fog is set up on its own.
 */
#include "graphics/lights.h"

#include <cmath>

#include "graphics/drawable.h"
#include "graphics/polygon_model.h"

namespace {

// White, which changes nothing, stands for no tint.
uint32_t light_colour(bool ambient_floor, uint32_t tint, const MATRIX& prepared, const LightVertex& vertex) {
    // Without a normal there is nothing to light, so the base colour passes unchanged, tint
    // included.
    if (!vertex.normal) return vertex.base_packed;
    auto channel = [&](float intensity, float ambient, float base, int tint_byte) {
        double tint_unit = tint_byte / 255.0;
        if (ambient_floor && intensity < ambient) return int(std::lrint(double{base} * ambient * tint_unit));
        if (intensity < 0) return 0;
        double lit = double{intensity} * base;
        // The cap comes before the tint, so an overlit channel ends at the tint and not at white.
        // With base 200 and tint 128, intensity 1.5 gives 300 and so 128, while 0.5 gives 100 and
        // so 50.
        return lit >= 255 ? tint_byte : int(std::lrint(lit * tint_unit));
    };
    Vec3 intensity = mat_transform_col(prepared, *vertex.normal);
    return colour_argb(colour_alpha(vertex.base_packed),
                       channel(intensity.x, prepared[0][3], vertex.base.red, colour_red(tint)),
                       channel(intensity.y, prepared[1][3], vertex.base.green, colour_green(tint)),
                       channel(intensity.z, prepared[2][3], vertex.base.blue, colour_blue(tint)));
}

uint32_t fog_at_depth(float z, const Fog& fog) {
    // Written as a negation so that a depth that is not a number counts as near and gets no fog.
    if (!(z > fog.near)) return COLOUR_BLACK;
    if (z >= fog.far) return fog.colour;
    // Here z lies strictly between near and far, so the divisor is above zero. With near 100, far
    // 300 and z 180, the step is 80 * 255 / 200 = 102.
    long step = std::lrint((z - fog.near) * 255.0 / (fog.far - fog.near));
    return fog.ramp[std::clamp(step, 0L, 255L)];
}

}  // namespace

Light light_create(uint32_t colour, const Vec3& direction) { return {colour, direction, gfx_unit_colour(colour)}; }

LightSet light_set_create(const Light& first, const Light& second, const Light& third, uint32_t ambient) {
    LightSet set;
    set.lights = {first, second, third};
    set.ambient = ambient;
    set.ambient_colour = gfx_colour_from_bytes(ambient);
    set.ambient_unit = gfx_unit_colour(ambient);
    light_set_update(set);
    return set;
}

LightSet light_set_build(const std::array<Vec3, 3>& directions, const std::array<uint32_t, 3>& colours,
                         uint32_t ambient) {
    return light_set_create(light_create(colours[0], directions[0]), light_create(colours[1], directions[1]),
                            light_create(colours[2], directions[2]), ambient);
}

// Has to run again after a light changes. Lights are rows in `directions` and columns in
// `colours`, so each row of the product sums one colour channel over all three. The sum is taken
// before any limit, so a light from behind takes away from the others instead of counting as
// nothing.
void light_set_update(LightSet& set) {
    for (int i = 0; i < 3; i++) {
        const Light& light = set.lights[i];
        set.directions[i][0] = light.direction.x;
        set.directions[i][1] = light.direction.y;
        set.directions[i][2] = light.direction.z;
        set.colours[0][i] = light.unit_colour.red;
        set.colours[1][i] = light.unit_colour.green;
        set.colours[2][i] = light.unit_colour.blue;
    }
    mat_mul3(set.colours, set.directions, set.product);
}

// Depends on the model, so it is needed again for each one and after each light_set_update. The
// fourth column carries the ambient colour, which light_colour reads as its floor.
void light_set_prepare_transposed(const MATRIX& model, LightSet& set) {
    mat_mul3_transposed(set.product, model, set.prepared);
    mat_clear_row3(set.prepared);
    set.prepared[0][3] = set.ambient_unit.red;
    set.prepared[1][3] = set.ambient_unit.green;
    set.prepared[2][3] = set.ambient_unit.blue;
}

void light_set_fog_off(LightSet& set) {
    set.fog.mode = FogMode::Off;
    // With the mode Off, d3d_fog_vertex still writes black into the specular colour; only
    // Untouched leaves it alone.
    set.fog.colour = COLOUR_BLACK;
}

void light_set_fog_linear(float near, float far, const MATRIX* matrix, uint32_t colour, LightSet& set) {
    Fog& fog = set.fog;
    fog.mode = FogMode::PerVertex;
    fog.colour = colour;
    fog.near = near;
    fog.far = far;
    // Only the pointer is kept, so the matrix has to outlive the fog's use.
    fog.matrix = matrix;
    // The ramp runs from black to the full colour, which spares each vertex the blending. A red of
    // 200 gives 200 * 102 / 255 = 80 at step 102.
    for (int i = 0; i < int(fog.ramp.size()); i++)
        fog.ramp[i] =
            colour_rgb(colour_red(colour) * i / 255, colour_green(colour) * i / 255, colour_blue(colour) * i / 255);
}

std::vector<LightVertex> light_vertex_records_create(const PolygonGroup* group, const PolygonModel& model) {
    const PolygonGroup range = plyp_group_or_whole(group, model);
    std::vector<LightVertex> records(range.vertex_count);
    for (const Polygon& polygon : std::span(model.polygons).subspan(range.first_polygon, range.polygon_count)) {
        for (int corner = 0; corner < 3; corner++) {
            // Of the polygons that share a vertex, the first gives it its normal.
            if (polygon.vertices[corner] >= records.size()) continue;
            LightVertex& record = records[polygon.vertices[corner]];
            if (record.normal) continue;
            // The record points into the model's normals, so the model must stay alive and its
            // list unmoved. With an index out of range the normal stays null, and a later polygon
            // may still supply it.
            if (polygon.normals[corner] < model.normals.size()) record.normal = &model.normals[polygon.normals[corner]];
            // Polygons count vertices from the start of their group, but colours are stored for
            // the whole model: corner 5 of a group that starts at 100 takes colour 105 and fills
            // record 5.
            size_t vertex = range.first_vertex + polygon.vertices[corner];
            record.base_packed = vertex < model.vertex_colours.size() ? model.vertex_colours[vertex] : COLOUR_WHITE;
            record.base = gfx_colour_from_bytes(record.base_packed);
        }
    }
    return records;
}

// This and the next three differ only in the ambient floor and the tint.
uint32_t d3d_light_colour(const MATRIX& prepared, const LightVertex& vertex) {
    return light_colour(false, COLOUR_WHITE, prepared, vertex);
}

uint32_t d3d_light_colour_ambient(const MATRIX& prepared, const LightVertex& vertex) {
    return light_colour(true, COLOUR_WHITE, prepared, vertex);
}

uint32_t d3d_light_colour_capped(uint32_t tint, const MATRIX& prepared, const LightVertex& vertex) {
    return light_colour(false, tint, prepared, vertex);
}

uint32_t d3d_light_colour_capped_ambient(uint32_t tint, const MATRIX& prepared, const LightVertex& vertex) {
    return light_colour(true, tint, prepared, vertex);
}

// One depth serves the whole object, so its fog is worked out once here and d3d_fog_vertex only
// copies it.
void d3d_fog_value_update(LightSet& set) {
    if (set.fog.mode == FogMode::PerObject) set.fog.value = fog_at_depth(set.fog.object_depth, set.fog);
}

void d3d_fog_vertex(const LightSet& set, Vertex& vertex) {
    const Fog& fog = set.fog;
    switch (fog.mode) {
    case FogMode::Off: vertex.specular = COLOUR_BLACK; break;
    case FogMode::Constant: vertex.specular = fog.colour; break;
    case FogMode::PerObject: vertex.specular = fog.value; break;
    case FogMode::PerVertex:
        // The fog matrix turns the vertex position into a depth; without one the specular colour
        // stays as it was.
        if (fog.matrix) vertex.specular = fog_at_depth(mat_transform_row_z(*fog.matrix, vertex_position(vertex)), fog);
        break;
    case FogMode::Untouched: break;
    }
}

void d3d_light_drawable(Drawable* drawable, LightSet* set) {
    if (!drawable || !set) return;
    bool lighting = set->flags & LIGHT_LIGHTING, fog = set->flags & LIGHT_FOG;
    bool ambient_floor = set->flags & LIGHT_AMBIENT_FLOOR;
    uint32_t tint = set->flags & LIGHT_TINT ? set->tint : COLOUR_WHITE;
    // Must come before the walk, which reads the value for every vertex in PerObject mode.
    if (fog) d3d_fog_value_update(*set);

    d3d_mesh_groups_visit(drawable, [&](GroupVertices& view) {
        // Groups without light records are left out altogether, so they get no fog either.
        if (view.light_vertices.empty()) return;
        for (size_t i = 0; i < view.vertices.size(); i++) {
            Vertex& vertex = view.vertices[i];
            if (lighting) vertex.colour = light_colour(ambient_floor, tint, set->prepared, view.light_vertices[i]);
            if (fog) d3d_fog_vertex(*set, vertex);
        }
    });
}
