#include "field/people/model_fx/colours.h"

#include "engine/numbers.h"
#include "field/picture/camera.h"
#include "model/fixed.h"

namespace {

constexpr int TRANSLUCENT_ALPHA = 0xC0;

void groups_visit(const std::function<void(GroupVertices&)>& visit, FieldModelRender& model) {
    for (FieldModelPart& part : model.parts) d3d_mesh_groups_visit(part.drawable, visit);
}

uint32_t lit_colour(const LightSet& lights, const LightVertex& surface) {
    uint32_t cap = lights.flags & LIGHT_TINT ? lights.tint : COLOUR_WHITE;
    return lights.flags & LIGHT_AMBIENT_FLOOR ? d3d_light_colour_capped_ambient(cap, lights.prepared, surface)
                                              : d3d_light_colour_capped(cap, lights.prepared, surface);
}

// From the vertex to the light, and as long as the light is strong there.
Vec3 light_direction(const FieldPointLight& light, const Vertex& vertex) {
    PsxVector whole = psx_truncate(vertex_position(vertex));
    Point32 seen = fent_view_point(fld_point16({whole.x, whole.y, whole.z}));
    double x = double(light.position.x) - seen.x, y = double(light.position.y) - seen.y,
           z = double(light.position.z) - seen.z;
    int distance = psx_sqrt(int(std::min<double>(x * x + y * y + z * z, INT32_MAX))) + 2;

    int reach = light.radius + 1;
    if (distance >= reach) return {};
    int strength = (reach - distance) * PSX_ONE / reach;
    auto component = [&](double length) {
        return float(float_to_int(strength * (length * PSX_ONE / distance)) >> 12) / PSX_ONE;
    };
    return {component(x), component(y), component(z)};
}

}  // namespace

void fent_vertices_visit(const VertexVisit& visit, FieldModelRender& model) {
    groups_visit(
        [&](GroupVertices& group) {
            for (size_t i = 0; i < group.vertices.size(); i++) visit(group.vertices[i], group.light_vertices[i]);
        },
        model);
}

void fent_lights_prepare(LightSet& lights) {
    light_set_prepare_transposed(mat_mul(fld_camera_view, FIELD_AXIS_SWAP), lights);
}

void fent_relight_current(FieldModelRender& model) {
    fent_vertices_visit(
        [&](Vertex& vertex, const LightVertex& source) {
            vertex.colour =
                lit_colour(model.lights, {source.normal, gfx_colour_from_bytes(vertex.colour), vertex.colour});
        },
        model);
}

void fent_relight_source(FieldModelRender& model) {
    groups_visit(
        [&](GroupVertices& group) {
            if (group.vertices.empty() || group.vertices[0].colour != group.light_vertices[0].base_packed) return;
            for (size_t i = 0; i < group.vertices.size(); i++) {
                group.vertices[i].colour = lit_colour(model.lights, group.light_vertices[i]);
            }
        },
        model);
}

uint32_t fent_colour_add_sat(uint32_t colour, const ColourOffset& offset) {
    auto add = [](int channel, int amount) { return std::clamp(channel + amount, 0, 255); };
    return colour_argb(colour_alpha(colour), add(colour_red(colour), offset[0]), add(colour_green(colour), offset[1]),
                       add(colour_blue(colour), offset[2]));
}

void fent_colour_offset_model(const ColourOffset& offset, FieldModelRender& model) {
    fent_vertices_visit(
        [&](Vertex& vertex, const LightVertex& source) {
            vertex.colour = fent_colour_add_sat(source.base_packed, offset);
        },
        model);
}

Point32 fent_view_point(Point16 point) {
    PsxVector turned = psx_truncate(mat_rotate_col(fld_camera_view, {float(point.x), float(point.y), float(point.z)}));
    Point32 shift = fld_camera_record.translation;
    return {wrap32(int64_t{turned.x} + shift.x), wrap32(int64_t{turned.y} + shift.y),
            wrap32(int64_t{turned.z} + shift.z)};
}

void fent_point_light_model(const FieldPointLight& light, FieldModelRender& model) {
    LightSet lights = light_set_build({}, {light.colour, COLOUR_BLACK, COLOUR_BLACK}, light.ambient);
    fent_vertices_visit(
        [&](Vertex& vertex, const LightVertex& source) {
            lights.lights[0].direction = light_direction(light, vertex);
            light_set_update(lights);
            light_set_prepare_transposed(fld_camera_view, lights);
            vertex.colour = d3d_light_colour_capped_ambient(source.base_packed, lights.prepared, source);
        },
        model);
}

void fent_alpha_force(FieldModelRender& model) {
    fent_vertices_visit(
        [](Vertex& vertex, const LightVertex&) { vertex.colour = colour_with_alpha(vertex.colour, TRANSLUCENT_ALPHA); },
        model);
}
