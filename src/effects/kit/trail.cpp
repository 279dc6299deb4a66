/*
 * Keeps the newest edges of a moving thing and draws each neighbouring pair as a quad, mixing
 * colours from tail to head. The edges stay in order of age, so an edge's index alone gives its
 * share of the colour. The tube function keeps nothing: it puts a ring of corners round each point
 * and joins ring to ring.
 */
#include "effects/kit/trail.h"

void Trail::add(Xyz a, Xyz b) {
    if (std::ssize(edges_) >= length_) shorten();
    edges_.push_back({a, b});
}

void Trail::shorten() {
    if (!edges_.empty()) edges_.erase(edges_.begin());
}

void Trail::draw(const Pen& pen, Rgb head, Rgb tail, int b_share) const {
    draw_sides(pen, {head, tail}, {head.scaled(b_share), tail.scaled(b_share)});
}

void Trail::draw_sides(const Pen& pen, const Colours& a, const Colours& b) const {
    // With fewer than two edges this is 0 or -1, so the loop and its division by it are skipped.
    const int last = int(edges_.size()) - 1;
    for (int i = 0; i < last; i++) {
        const Edge &older = edges_[i], &newer = edges_[i + 1];
        // With five edges, quad 1 runs from 1/4 to 2/4; its end is quad 2's start, so the colours
        // meet.
        const int share = i * PSX_ONE / last, next = (i + 1) * PSX_ONE / last;
        pen.quad({older.a, eff_mix(a.tail, a.head, share)}, {newer.a, eff_mix(a.tail, a.head, next)},
                 {older.b, eff_mix(b.tail, b.head, share)}, {newer.b, eff_mix(b.tail, b.head, next)});
    }
}

void eff_draw_tube(std::span<const TubePoint> points, int sides, const Space& in, const Paint& paint) {
    const auto corner = [&](size_t i, int side) {
        Xyz along = points[std::min(i + 1, points.size() - 1)].at - points[i > 0 ? i - 1 : 0].at;
        // A vertical stretch has no heading on the floor, so a z of 1 supplies one.
        if (along.on_floor() == Xyz{}) along.z = 1;
        // Side `sides` is a full turn and lands on side 0, which closes the tube.
        const int angle = PSX_TURN * side / sides, radius = points[i].radius;
        const Xyz out =
            eff_rotate(eff_matrix_from_direction(along), {eff_cos(angle, radius), eff_sin(angle, radius), 0});
        return Corner{points[i].at + out, points[i].colour};
    };
    const Pen pen({.in = in}, paint);
    for (size_t i = 1; i < points.size(); i++)
        for (int side = 0; side < sides; side++)
            pen.quad(corner(i - 1, side), corner(i - 1, side + 1), corner(i, side), corner(i, side + 1));
}
