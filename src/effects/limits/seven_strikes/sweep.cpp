/*
 * Keeps the edges a limb passes through, fills in the arc between two of them, and draws what is
 * left as quads that brighten towards the newest. Shortening only moves the index first_ forward;
 * the edges before it stay stored but are not drawn.
 */
#include "effects/limits/seven_strikes/sweep.h"

namespace seven_strikes {
namespace {

Xyz on_arc(Xyz centre, Xyz from, Xyz to, int part, int parts) {
    Xyz axis;
    const int angle = eff_vector_angle_axis(from - centre, to - centre, axis);
    // The radius slides from one length to the other along the arc, so a limb that stretches gives
    // a spiral.
    const int radius = eff_mix(eff_length(from - centre), eff_length(to - centre), PSX_ONE * part / parts);
    return centre +
           eff_with_length(eff_rotate(eff_matrix_axis_angle(angle * part / parts, axis), from - centre), radius);
}

}  // namespace

void Sweep::add_round(Xyz centre, const Trail::Edge& edge, int step) {
    const std::optional<Trail::Edge> from = std::exchange(last_, edge);
    if (!from) return;
    Xyz axis;
    const int steps = eff_vector_angle_axis(from->a - centre, edge.a - centre, axis) / step;
    const int parts = std::max(steps > 3 ? steps - 1 : steps, 1);
    for (int part = 0; part <= parts; part++)
        add({on_arc(centre, from->a, edge.a, part, parts), on_arc(centre, from->b, edge.b, part, parts)});
}

void Sweep::draw() const {
    const int count = int(edges_.size()) - first_;
    const Pen pen({});
    for (int n = 0; n + 1 < count; n++) {
        const Trail::Edge &older = edges_[first_ + n], &newer = edges_[first_ + n + 1];
        // With 5 edges the step is 51: the quads run 0 to 51, 51 to 102, and on up to 204. The
        // loop needs two edges, so count is not zero in this division.
        const int dim = 256 / count * n, bright = dim + 256 / count;
        pen.quad({older.a, dim}, {newer.a, bright}, {older.b, {0, 0, dim}}, {newer.b, {0, 0, bright}});
    }
}

bool Sweep::shorten(int by) {
    first_ += by;
    return first_ + 1 < std::ssize(edges_);
}

}  // namespace seven_strikes
