/*
 * Fills the gap between two positions of a limb with edges set round a centre, so that a fast limb
 * leaves a curve and not a straight cut.
 */
#include "effects/limits/seven_strikes/limb_band.h"

namespace seven_strikes {
namespace {

Xyz on_arc(Xyz centre, Xyz from, Xyz to, int part, int parts) {
    Xyz axis;
    const int angle = eff_vector_angle_axis(from - centre, to - centre, axis);
    const int radius = eff_mix(eff_length(from - centre), eff_length(to - centre), PSX_ONE * part / parts);
    return centre +
           eff_with_length(eff_rotate(eff_matrix_axis_angle(angle * part / parts, axis), from - centre), radius);
}

}  // namespace

void LimbBand::add_round(Xyz centre, const Trail::Edge& edge, int step) {
    const std::optional<Trail::Edge> from = std::exchange(last_, edge);
    // The first edge is only remembered: there is no arc to fill until a second call.
    if (!from) return;
    Xyz axis;
    const int steps = eff_vector_angle_axis(from->a - centre, edge.a - centre, axis) / step;
    // With a step of 192, an angle of 1024 gives 5 steps and so 4 parts of 256 each.
    const int parts = std::max(steps > 3 ? steps - 1 : steps, 1);
    for (int part = 0; part <= parts; part++)
        add({on_arc(centre, from->a, edge.a, part, parts), on_arc(centre, from->b, edge.b, part, parts)});
}

void LimbBand::draw() const {
    const int count = std::max(int(band_.edges().size()), 1), brightness = 256 / count * (count - 1);
    band_.draw_sides(Pen({}), {brightness}, {{0, 0, brightness}});
}

bool LimbBand::shorten(int by) {
    while (by-- > 0) band_.shorten();
    // One edge alone spans no area, so it counts as nothing left.
    return band_.edges().size() > 1;
}

}  // namespace seven_strikes
