#include "field/people/model_fx/glow.h"

#include "field/people/model_fx/colours.h"
#include "field/walking/geometry.h"

namespace {

constexpr int SWEEP_END = 288;  // a little more than a turn
constexpr int PAUSE_FRAMES = 10;
constexpr int ORBIT_UNIT_SCALE = 512;  // larger models get a larger orbit
constexpr uint32_t GLOW_AMBIENT = colour_rgb(192, 192, 192);

struct KnownModel {
    size_t part_count;
    PartSize first;  // 0 stands for any number, also in the next
    int second_vertices;
    GlowPreset preset;
};

constexpr GlowPreset TIGHT_ORBIT = {.radius = 224, .x_shift = 6, .y_shift = 6, .z_shift = 7};
constexpr GlowPreset FEW_PARTS = {.angle_step = 24, .radius = 1024, .x_shift = 5, .y_shift = 5, .z_offset = 16};

constexpr KnownModel KNOWN_MODELS[] = {
    {1, {54, 0}, 0, {.angle_step = 32, .hold = 16, .radius = 1024, .z_shift = 9}},
    {1, {35, 0}, 0, {.radius = 512, .x_shift = 7, .y_shift = 7, .z_shift = 6, .z_offset = 16}},
    {1, {112, 64}, 0, TIGHT_ORBIT},
    {1, {109, 64}, 0, TIGHT_ORBIT},
    {1, {94, 64}, 0, TIGHT_ORBIT},
    {1, {95, 62}, 0, TIGHT_ORBIT},
    {1, {72, 140}, 0, {.angle_step = 32}},
    {1, {80, 76}, 0, {.angle_step = 12, .radius = 1024, .x_shift = 7, .y_shift = 7, .z_shift = 7}},
    {4, {35, 0}, 36, {.angle_step = 24, .radius = 1024, .x_shift = 5, .y_shift = 5, .z_shift = 6, .z_offset = 40}},
    {4, {16, 0}, 42, {.radius = 1024, .x_shift = 6, .y_shift = 6, .z_offset = 16}},
    {2, {0, 0}, 0, FEW_PARTS},
    {3, {0, 0}, 0, FEW_PARTS},
};

bool matches(const KnownModel& known, std::span<const PartSize> parts) {
    auto fits = [](int wanted, int count) { return wanted == 0 || wanted == count; };
    return parts.size() == known.part_count && fits(known.first.vertices, parts[0].vertices) &&
           fits(known.first.polygons, parts[0].polygons) &&
           (known.second_vertices == 0 || known.second_vertices == parts[1].vertices);
}

FieldPointLight light_at(int angle, const GlowPreset& preset, int model_scale) {
    int size = std::max(model_scale / ORBIT_UNIT_SCALE, 1);
    int sine = fld_dir_sin(angle), cosine = fld_dir_cos(angle);
    Point16 place = fld_point16({(cosine >> preset.x_shift) * size, (-sine >> preset.y_shift) * size,
                                 ((sine >> preset.z_shift) + preset.z_offset) * size});
    return {fld_point16(fent_view_point(place)), int16_t(preset.radius * size), COLOUR_WHITE, GLOW_AMBIENT};
}

void fent_glow_cache_build(const GlowPreset& preset, FieldModelRender& model) {
    for (int angle = 0; angle <= SWEEP_END; angle += preset.angle_step) {
        fent_point_light_model(light_at(angle, preset, model.scale), model);
        std::vector<uint32_t>& colours = model.glow_cache.emplace_back();
        fent_vertices_visit([&](Vertex& vertex, const LightVertex&) { colours.push_back(vertex.colour); }, model);
    }
}

void advance(Glow& glow) {
    bool waiting = glow.phase == GlowPhase::Wait;
    if (waiting || glow.phase == GlowPhase::Pause) {
        if (++glow.counter < (waiting ? glow.preset.hold : PAUSE_FRAMES)) return;
        glow.angle = 0;
        glow.phase = waiting ? GlowPhase::Sweep : GlowPhase::SecondSweep;
    } else {
        glow.angle += glow.preset.angle_step;
        if (glow.angle < SWEEP_END) return;
        glow.counter = 0;
        glow.phase = glow.phase == GlowPhase::Sweep ? GlowPhase::Pause : GlowPhase::Wait;
    }
}

}  // namespace

GlowPreset fent_glow_preset(std::span<const PartSize> parts) {
    for (const KnownModel& known : KNOWN_MODELS) {
        if (matches(known, parts)) return known.preset;
    }
    return {};
}

Glow fent_glow_set_up(const FieldModelRender& model) {
    std::vector<PartSize> sizes;
    for (const FieldModelPart& part : model.parts) {
        const PolygonModel& mesh = *part.drawable->model;
        sizes.push_back({int(mesh.positions.size()), int(mesh.polygons.size())});
    }
    return {.preset = fent_glow_preset(sizes)};
}

void fent_fx_glow_step(Glow& glow, FieldModelRender& model) {
    if (model.glow_cache.empty()) fent_glow_cache_build(glow.preset, model);
    // Every angle step divides SWEEP_END, so the angle never runs past the cache.
    auto colour = model.glow_cache[glow.angle / glow.preset.angle_step].begin();
    fent_vertices_visit([&](Vertex& vertex, const LightVertex&) { vertex.colour = *colour++; }, model);
    advance(glow);
}
