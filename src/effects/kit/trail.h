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
    void add_upright(Xyz point, int radius) { add(point - Xyz(0, radius, 0), point + Xyz(0, radius, 0)); }
    void shorten();                                            // by its oldest edge
    const std::vector<Edge>& edges() const { return edges_; }  // the oldest first

    // The colour runs from the newest edge to the oldest; `b_share` is what side b has of it.
    void draw(const Pen& pen, Rgb head, Rgb tail = {}, int b_share = PSX_ONE) const;
    struct Colours {
        Rgb head, tail = {};
    };
    void draw_sides(const Pen& pen, const Colours& a, const Colours& b) const;

private:
    int length_;
    std::vector<Edge> edges_;
};

// A tube along points of a space.
struct TubePoint {
    Xyz at;
    int radius;
    Rgb colour;
};
void eff_draw_tube(std::span<const TubePoint> points, int sides, const Space& in = {}, const Paint& paint = {});
