#include "effects/summons/boss_breakup/peeling.h"

#include "effects/kit/bones.h"
#include "effects/kit/chance.h"

namespace {

constexpr int BODY_DEPTH = 3700, PEELING_FRAMES = 450;  // it stands between that far back and z = 0
constexpr int WHITENING_FRAMES = 40, FLAKE_FRAMES = 60;

}  // namespace

Peeling::Peeling(int row, const std::vector<EffectMesh>& parts, EffectTexture texture) : texture_(texture) {
    for (int part = 0; part < std::min<int>(parts.size(), btl_actor(row).bone_count); part++) {
        const PsxMatrix bone = eff_bone_in_world(row, part + 1);
        EffectMesh mesh = parts[part];
        for (Xyz& vertex : mesh.vertices) vertex = eff_transform(bone, vertex);
        for (const MeshFace& face : mesh.faces) {
            const Xyz centre = mesh.centre_of(face);
            const int delay = (centre.z + rand_from(BODY_DEPTH, 200)) * PEELING_FRAMES / BODY_DEPTH;
            Flake& flake = flakes_.emplace_back(Flake{face, {}, centre, delay, -rand_below(5)});
            for (int n = 0; n < face.count; n++) flake.corners[n] = mesh.vertices[face.corners[n].vertex] - centre;
        }
    }
}

// It thins into a needle along z as it gathers speed, and then shoots off.
void Peeling::Flake::step(int age) {
    if (age >= WHITENING_FRAMES) {
        centre.z -= 500;
        return;
    }
    speed = (speed * 15 >> 4) - 5;
    centre.z += speed;
    for (Xyz& corner : corners) corner = {corner.x * 15 >> 4, corner.y * 15 >> 4, corner.z};
    corners[0].z += 20;
    corners[2].z -= 20;
}

bool Peeling::run(int frame) {
    const Placement body = {.at = drift(frame)};
    const Pen plain(body, {.blend = Blend::Opaque}), textured(body, {.texture = texture_});
    for (Flake& flake : flakes_) {
        const int age = frame - flake.delay;
        if (age >= FLAKE_FRAMES) continue;
        if (age >= 0) flake.step(age);

        const MeshFace& face = flake.face;
        const int whiteness = std::clamp(age, 0, WHITENING_FRAMES - 1) * PSX_ONE / WHITENING_FRAMES;
        const auto corner = [&](int n) {
            const MeshCorner& own = face.corners[n];
            return Corner{flake.centre + flake.corners[n], eff_mix(own.colour, Rgb(255), whiteness), own.u, own.v};
        };
        const Pen pen = face.textured ? textured.with_palette(face.palette) : plain;
        if (face.count == 4)
            pen.quad(corner(0), corner(1), corner(2), corner(3));
        else
            pen.triangle(corner(0), corner(1), corner(2));
    }
    return frame + 1 < FRAMES;
}
