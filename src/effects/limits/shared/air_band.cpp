/*
 * Wraps a texture round a lathed mesh, and draws it each frame with turn, size and brightness read
 * from ramps.
 */
#include "effects/limits/shared/air_band.h"

EffectMesh eff_air_band_mesh(const std::vector<OutlinePoint>& outline, int sides, int palette) {
    return textured(mesh_lathe(outline, sides), {.u = 0, .v = 128, .width = 255, .height = 127}, palette);
}

bool AirBand::run(int frame) const {
    // One width serves both x and z, which keeps the band round.
    const int across = width(frame);
    for (int layer = 0; layer < layers; layer++)
        eff_draw_mesh(mesh, {.texture = texture, .tint = brightness(frame)},
                      {.at = at, .angles = {0, turn(frame), 0}, .scale = {across, height(frame), across}});
    return frame + 1 < life;
}
