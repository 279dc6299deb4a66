#include "effects/summons/shared/rippling_floor.h"

#include "arena/stage_motion.h"
#include "effects/kit/shapes.h"

namespace {

constexpr int SPOKES = 16;

int ring_of(int vertex) { return (vertex + SPOKES - 1) / SPOKES; }

// On an even floor a wave shows only by its shade, which is deeper on the side that it runs to.
int shade_of(int slope) { return std::min(std::abs(slope), PSX_ONE) / (slope > 0 ? 2 : 5); }

}  // namespace

RipplingFloor::RipplingFloor(Xyz centre, int ring_width)
    : centre_(centre),
      ring_width_(ring_width),
      picture_(centre, RINGS * ring_width),
      disc_(picture_.mapped(mesh_disc(RINGS * ring_width, SPOKES, RINGS), {.at = centre})) {}

// What lies flat is left to the floor itself, which is sharper than its picture.
void RipplingFloor::draw() {
    for (int vertex = 0; Xyz & place : disc_.vertices) place.y = heights[ring_of(vertex++)];
    const PsxColor& far = eff_stage_fade_colour;
    eff_draw_mesh_per_poly(
        disc_, {.texture = picture_.texture(), .fade = eff_stage_fade_level, .far_colour = {far.r, far.g, far.b}},
        {.at = centre_}, [&](int face, MeshPiece& piece) {
            const int inner = heights[face / SPOKES], outer = heights[face / SPOKES + 1];
            piece.fade = shade_of((outer - inner) * PSX_ONE / ring_width_);
            return inner != 0 || outer != 0;
        });
}

std::optional<int> RipplingFloor::height_at(Xyz point) const {
    const int distance = eff_length((point - centre_).on_floor()), ring = distance / ring_width_;
    if (ring >= RINGS) return {};
    return eff_mix(heights[ring], heights[ring + 1], distance % ring_width_ * PSX_ONE / ring_width_);
}
