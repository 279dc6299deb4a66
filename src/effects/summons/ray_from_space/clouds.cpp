// Seen from the ground: a glint in the clouds, which swirl apart, and the ray's light as it comes nearer.
#include "effects/kit/eased.h"
#include "effects/kit/mesh_files.h"
#include "effects/summons/ray_from_space/scenes.h"
#include "effects/summons/shared/plain_sky.h"

namespace ray_from_space {
namespace {

// Draws the sky overhead in camera space, so that it stays put before the eye wherever the camera
// is. part_clouds loads two cloud meshes once, then paints the plain sky, the layers and a glint
// for 70 frames; close_in adds a growing glow at the same spot. close_in draws no sky itself and
// runs over the last 45 frames of part_clouds, so both end together.
constexpr Xyz ZENITH = {0, -592, 4096};  // in camera space

struct CloudLayer {
    const char *mesh_name, *parting_name;
    int texture, swirl;
    size_t repeated_quads;  // at the end of the file; they all show the texels of the quad before them
};
constexpr CloudLayer LAYERS[] = {{"SKY_A.LMD", "SKY_B.PLY", CLOUDS_A, 2048, 22},
                                 {"SKY_C.LMD", "SKY_D.PLY", CLOUDS_B, 1536, 0}};

struct Clouds {
    EffectMesh mesh;
    std::vector<Xyz> parting;  // how far each vertex moves
};

void repeat_texels(EffectMesh& mesh, size_t count) {
    std::vector<MeshFace*> quads;
    for (MeshFace& face : mesh.faces)
        if (face.textured && face.count == 4) quads.push_back(&face);
    // Goes upwards, so that texels are handed on from quad to quad: of 100 quads with a count of
    // 22, numbers 78 to 99 all end up with those of 77. Quad 0 has none before it, hence the 1.
    for (size_t n = quads.size() > count ? quads.size() - count : 1; n < quads.size(); n++) {
        quads[n]->palette = quads[n - 1]->palette;
        for (int corner = 0; MeshCorner & own : quads[n]->corners) {
            const MeshCorner& before = quads[n - 1]->corners[corner++];
            std::tie(own.u, own.v) = std::tie(before.u, before.v);
        }
    }
}

// Empty if either of its files is missing.
Clouds load(const CloudLayer& layer) {
    EffectMesh mesh = eff_mesh_load(layer.mesh_name);
    // draw_layer looks up both lists by vertex number, so there must be a vector for each vertex.
    std::vector<Xyz> parting = eff_vectors_load(layer.parting_name, mesh.vertices.size());
    if (parting.empty()) return {};
    repeat_texels(mesh, layer.repeated_quads);
    return {std::move(mesh), std::move(parting)};
}

void draw_layer(const CloudLayer& layer, const Clouds& clouds, int age) {
    constexpr int PARTS_AT = 40, PARTING_FRAMES = 15;
    // A fresh copy on each frame, since the shift is measured from the vertices at rest and would
    // otherwise pile up.
    EffectMesh mesh = clouds.mesh;
    const int parted = eff_eased(age - PARTS_AT, PARTING_FRAMES, 1023);
    for (size_t n = 0; n < mesh.vertices.size(); n++) mesh.vertices[n] += clouds.parting[n].scaled(parted);

    // The layer slides in from 40 units off and comes to rest just as it begins to part.
    const int drift = Ramp{{0, 40}, {PARTS_AT, 0}}(age);
    const int swirl = eff_mix(0, layer.swirl, eff_eased(age - PARTS_AT, PARTING_FRAMES, -752));
    eff_draw_mesh(mesh, {.texture = files.texture(layer.texture), .halved_texels = true},
                  {.at = ZENITH + Xyz(-drift, drift, 0),
                   .angles = {1024 + swirl, 1024, 1024},
                   .scale = Ramp{{PARTS_AT, 4096}, {PARTS_AT + PARTING_FRAMES, 5632}}(age),
                   .in = in_camera()});
}

}  // namespace

void part_clouds() {
    std::vector<Clouds> layers;
    for (const CloudLayer& layer : LAYERS) layers.push_back(load(layer));
    eff_show(70, [=](Frame frame) {
        eff_draw_plain_sky({});
        // The layers go at frame 55, when the parting that began at 40 has run its 15 frames.
        for (size_t n = 0; frame < 55 && n < layers.size(); n++) draw_layer(LAYERS[n], layers[n], frame);
        if (frame.during(10, 19))
            eff_draw_model({files.model(GLINT)}, {.at = ZENITH,
                                                  .angles = {0, 0, frame * 1536 / 10},
                                                  .scale = Ramp{{10, 0}, {15, 1024}, {20, 0}}(frame),
                                                  .in = in_camera()});
    });
}

void close_in() {
    eff_show(45, [](Frame frame) {
        // Starts at 16, not 0, so the glow is there from its first frame.
        constexpr Eased SIZE = {{0, 16}, {45, 1008, -752}};
        eff_draw_model({files.model(GLOW)}, {.at = ZENITH, .scale = SIZE(frame), .in = in_camera()});
    });
}

}  // namespace ray_from_space
