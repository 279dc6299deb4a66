// The last few places of something that moves, drawn as a band.
#pragma once

#include <span>

#include "effects/kit/pen.h"

class Trail {
public:
    struct Edge {
        Xyz a, b;
    };

    explicit Trail(int length) : length_(length) {}

    void add(Xyz a, Xyz b);  // the band's newest edge; the oldest goes when there are too many
    void add_upright(Xyz point, int half_width) { add(point - Xyz(0, half_width, 0), point + Xyz(0, half_width, 0)); }
    void shorten();                                            // by its oldest edge
    const std::vector<Edge>& edges() const { return edges_; }  // the oldest first

    // The colour runs from the newest edge to the oldest; `b_share` is what side b has of it.
    void draw(const Pen& pen, Rgb head, Rgb tail = {}, int b_share = PSX_ONE) const;

private:
    int length_;
    std::vector<Edge> edges_;
};

// A band along points of a space that always turns its face to the eye, and is brightest along its middle.
struct RibbonPoint {
    Xyz at;
    int half_width;
    Rgb colour;
};
void eff_draw_ribbon(std::span<const RibbonPoint> points, const Space& in = {}, const Paint& paint = {});
// A tube of that radius along such points.
void eff_draw_tube(std::span<const RibbonPoint> points, int sides, const Space& in = {}, const Paint& paint = {});
