#include "effects/kit/clods.h"

#include "effects/kit/shapes.h"

Soil::Soil(Xyz centre, int reach, const std::vector<EffectMesh>& clod_shapes)
    : solid(centre, reach), fading(centre, reach, Blend::Add) {
    constexpr Rgb SHADE = {70, 40, 34}, LIT = {128, 112, 104};  // browner than the floor, to stand out from it
    for (const EffectMesh& shape : clod_shapes) {
        EffectMesh& clod = clods.emplace_back(sunlit(solid.mapped(shape, {.at = centre}), SHADE, LIT));
        // Under its turf it is plain earth, which is also seen when the floor was pictured in the dark.
        const EffectMesh earth = sunlit(shape, {84, 58, 36}, {190, 146, 98});
        for (size_t n = 0; n < clod.faces.size(); n++)
            if (shape.normal_of(shape.faces[n]).y > -PSX_ONE / 2) clod.faces[n] = earth.faces[n];
    }
}

std::vector<EffectMesh> eff_three_stones() {
    return {mesh_rough_rock({2600, 1900, 2200}, 1, 5, 3), mesh_rough_rock({2100, 2600, 1900}, 2, 5, 3),
            mesh_rough_rock({2500, 1500, 2600}, 3, 5, 3)};
}

EffectMesh slope_shaded(EffectMesh ground) {
    for (MeshFace& face : ground.faces) {
        const Xyz normal = ground.normal_of(face);
        const int shade = (3 * eff_length(normal.on_floor()) + normal.x + normal.z) / 5;
        for (MeshCorner& corner : face.used()) corner.colour = eff_mix(Rgb(FULL_TINT), Rgb(30, 0, 0), shade);
    }
    return ground;
}

bool Clod::run(int frame) {
    const int level = fade(frame);
    eff_draw_mesh(soil->clods[shape],
                  {.blend = level > 0 ? Blend::Add : Blend::Opaque,
                   .texture = (level > 0 ? soil->fading : soil->solid).texture(),
                   .fade = level,
                   .front_only = true},
                  {.at = at, .angles = angles, .scale = scale, .order = order, .in = in});
    eff_fly(at, velocity, gravity, drag, bounce);
    angles += spin;
    return frame + 1 < life;
}
