// The band that a blade leaves behind it. It is rounded between the frames, and each piece of it dims by itself.
//
//     eff_show(15, [trail = BladeTrail({.colour = PINK, .width = 1000, .dims_in = 40})](Frame) mutable {
//         trail.follow({hilt(), tip()});
//     });
#pragma once

#include "effects/kit/swarm.h"
#include "effects/kit/trail.h"

// Times count in steps, of which a frame has four.
struct BladeTrailLook {
    Rgb colour;
    int width;  // the blade's length
    int dims_in;
    int hangs_for = 0;  // above 0, all dimming stops `dims_in` after the swing began, and the band hangs for so long
};

class BladeTrail {
public:
    static constexpr int STEPS = 4;

    explicit BladeTrail(const BladeTrailLook& look) : look_(look) {}
    void follow(const Trail::Edge& blade);  // once a frame, in battle space

private:
    struct Piece {
        BladeTrailLook look;
        Trail::Edge older, newer;
        int number, head_start;

        bool run(int frame) const;
    };

    BladeTrailLook look_;
    int frame_ = 0;
    Trail::Edge last_ = {};
    Swarm<Piece> pieces_;
};
