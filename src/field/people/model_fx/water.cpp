#include "field/people/model_fx/water.h"

#include <cstdlib>

#include "engine/numbers.h"
#include "field/people/model_fx/splashes.h"
#include "field/picture/display.h"

namespace {

constexpr int MAP_641_EXTRA_BLUE = 30;
constexpr int SPLASH_SIZE = 48, SMALL_SPLASH_SIZE = 20;  // at 640x480

std::optional<double> level(WaterKind kind, int sign, double height, const Vec3& first, double first_height) {
    switch (kind) {
    case WaterKind::Map449: {
        double base = first_height < 35 ? 1.43 : 1.43 + (first_height - 35) * 0.006;
        double factor = height < 52 ? 1.85 : base + (height - 52) * 0.017;
        return 40 * factor / std::abs(sign) + (sign + 40) * 0.002;
    }
    case WaterKind::Map88: return (first_height < 140 ? 1.8292 : 1.8292 + (first_height - 140) * 0.0122589) - 0.2786;
    case WaterKind::Map429: {
        double base = first_height > -165 ? 70 : (first_height + 286) * 0.84 - 60;
        return (base * 0.11 - 32) * 7 / std::abs(sign);
    }
    case WaterKind::Map430:
        if (first.y > -1350) return {};
        if (sign != 1) return 1000;
        if (first_height >= 0) return first_height * -1.11 + 200;
        return (first_height > -229 ? (first_height + 229) * -1.121 + 33 : 33) + 200;
    case WaterKind::Map435: return 152.8 / std::abs(sign);
    case WaterKind::Map641: return -543;
    case WaterKind::None: break;
    }
    return {};
}

// Null before the model's first pose.
const MATRIX* world_matrix(const Drawable& drawable) { return mat_set_get(MatrixType::World, drawable.matrices); }

const MATRIX* world_matrix(const Bone& bone) {
    const RsdModel* first = bone.models.empty() ? nullptr : bone.models[0].get();
    return first && first->drawable ? world_matrix(*first->drawable) : nullptr;
}

// At the fraction `along` of the way from a bone's origin to its tip.
void splash(WaterKind kind, const MATRIX& world, const Vec3& tip, float along) {
    Vec4 clip, from, to;
    if (!mat_project_point(world, {}, clip, from) || !mat_project_point(world, tip, clip, to)) return;
    float x = float(float_to_int(from.x + along * (to.x - from.x)));
    float y = float(float_to_int(from.y + along * (to.y - from.y)));
    float depth = from.z + along * (to.z - from.z);

    bool small = kind == WaterKind::Map88;
    float half = float((small ? SMALL_SPLASH_SIZE : SPLASH_SIZE) / 4 * fld_display.scale);
    fld_splash_add({x - half, small ? y : y - half, 2 * half, 2 * half}, small ? 0 : 1 - depth);
}

}  // namespace

WaterKind fent_water_kind_select(int map, ScreenPoint anchor) {
    switch (map) {
    case 449: return anchor.y >= 16 ? WaterKind::Map449 : WaterKind::None;
    case 88: return anchor.x >= 30 ? WaterKind::Map88 : WaterKind::None;
    case 429: return anchor.y >= -65 ? WaterKind::Map429 : WaterKind::None;
    case 430: return WaterKind::Map430;
    case 435: return WaterKind::Map435;
    case 641: return WaterKind::Map641;
    default: return WaterKind::None;
    }
}

std::optional<double> fent_water_surface(WaterKind kind, int sign, double height, const Vec3& first,
                                         double first_height) {
    if (kind == WaterKind::Map641) sign = 1;
    if (sign == 0) return {};
    std::optional<double> water = level(kind, sign, height, first, first_height);
    if (!water) return {};
    return -sign * *water;
}

void fent_water_tint(WaterKind kind, const WaterParams& water, FieldModelRender& model) {
    ColourOffset tint = water.tint;
    if (kind == WaterKind::Map641) tint[2] += MAP_641_EXTRA_BLUE;
    float y_factor = kind == WaterKind::Map641 ? 0.25f : 1;
    auto height_of = [&](const Vec3& point) { return water.height_is_y ? point.y : point.z; };

    std::optional<Vec3> first;
    for (FieldModelPart& part : model.parts) {
        const MATRIX* world = world_matrix(*part.drawable);
        if (!world) continue;
        MATRIX to_water = mat_mul(*world, FIELD_AXIS_SWAP);
        d3d_mesh_groups_visit(part.drawable, [&](GroupVertices& group) {
            for (size_t i = 0; i < group.vertices.size(); i++) {
                Vertex& vertex = group.vertices[i];
                Vec3 point = mat_transform_row(to_water, {vertex.x, vertex.y * y_factor, vertex.z / 4});
                if (!first) first = point;
                auto surface = fent_water_surface(kind, water.sign, height_of(point), *first, height_of(*first));
                uint32_t source = group.light_vertices[i].base_packed;
                vertex.colour = surface && height_of(point) > *surface ? fent_colour_add_sat(source, tint) : source;
            }
        });
    }
}

void fent_water_splashes(WaterKind kind, const WaterParams& water, const FieldModelRender& model) {
    if (kind == WaterKind::Map641) return;
    std::optional<Vec3> first;
    for (const Bone& bone : model.player->skeleton->bones) {
        const MATRIX* world = world_matrix(bone);
        if (!world) continue;
        MATRIX to_water = mat_mul(*world, FIELD_AXIS_SWAP);
        Vec3 tip = {0, 0, -(bone.length + 1)};
        Vec3 from = mat_transform_row(to_water, {}), to = mat_transform_row(to_water, tip);
        if (!first) first = from;

        auto surface = fent_water_surface(kind, water.sign, from.z, *first, first->z);
        if (!surface || from.z <= *surface || to.z == from.z) continue;
        double along = (*surface - from.z) / (to.z - from.z);
        if (along >= 0 && along <= 1) splash(kind, *world, tip, float(along));
    }
}
