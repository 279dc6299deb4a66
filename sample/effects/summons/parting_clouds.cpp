// The two layers of cloud that part before the star drake's ray. They are loose files of the battle's folder.
#include "sample/effects/summons/loose_files.h"
#include "sample/formats/lmd.h"
#include "sample/shading.h"
#include "sample/space.h"

namespace sample {
namespace {

// Rings of quads round a hole that is nearly closed. The outermost one lies off the screen.
void add_cloud_layer(Game& game, const std::string& mesh_name, const std::string& parting_name, float hole) {
    constexpr int SIDES = 22;
    constexpr float RADII[] = {8, 150, 400, 750, 1200, 1900, 2100}, PICTURED = 1900;
    LmdMesh mesh;
    Writer parting;
    for (float radius : RADII) {
        for (int side = 0; side < SIDES; side++) {
            const float angle = float(side) * 360 / SIDES * DEGREE;
            const Point3 out = {std::cos(angle), 0, std::sin(angle)};
            const Point3 push = out * (hole * (0.85f + 0.3f * chance(side, int(hole))) * (1 - radius / 2100));
            mesh.vertices.push_back(out * radius);
            parting.u16(std::lround(push.x)).u16(0).u16(std::lround(push.z)).u16(0);
        }
    }
    for (int first = 0; first + SIDES < std::ssize(mesh.vertices); first++) {
        const int next = first - first % SIDES + (first + 1) % SIDES;
        LmdPolygon quad = {
            .corners = {first, next, first + SIDES, next + SIDES}, .palette = 0x7800, .semi_transparent = true};
        quad.brightness = first < SIDES ? 90 : 128;
        for (int corner : quad.corners) {
            const Point3 texel = mesh.vertices[corner] * (127 / PICTURED);
            quad.texels.push_back({std::clamp(128 + int(texel.x), 0, 255), std::clamp(128 + int(texel.z), 0, 255)});
        }
        mesh.polygons.push_back(quad);
    }
    game.files["data/battle/" + mesh_name] = encode_lmd(mesh);
    game.files["data/battle/" + parting_name] = parting.bytes;
}

}  // namespace

void add_parting_clouds(Game& game) {
    add_cloud_layer(game, "SKY_A.LMD", "SKY_B.PLY", 520);
    add_cloud_layer(game, "SKY_C.LMD", "SKY_D.PLY", 380);
}

}  // namespace sample
