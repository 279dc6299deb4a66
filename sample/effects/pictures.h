// The stock of looks for sprites and textures. A look is a function of the place in its cell and of its phase.
//
//     flame({.texels = 48, .height = 64, .frames = 14, .colours = FIRE, .anchor = Anchor::Foot})
#pragma once

#include <functional>

#include "sample/effects/colours.h"

namespace sample {

// The point of a sprite that stands at its place.
enum class Anchor { Middle, Low, Foot, Top, Left };  // Low: halfway from the middle to the foot

struct ArtStyle {
    int texels = 32;  // across, at most 255; a sprite's texel is 8 units
    int height = 0;   // 0: as across
    int frames = 1;   // several: it swells and dies away over them, unless it is steady
    ColourRamp colours = WHITE_LIGHT;
    Anchor anchor = Anchor::Middle;
    bool steady = false;  // as large and bright in every frame, for a table that loops
    float gain = 1;       // all levels are multiplied by it
    int count = 0;        // of points, rays or branches; 0: the look's own
    float turn = 0;       // of the whole picture, clockwise, in turns
    int seed = 0;
    bool to_the_edge = false;  // a texture; else all fades out towards the cell's edge

    int rows() const { return height ? height : texels; }
};

// What a look is asked for.
struct Texel {
    float x, y;    // -1 to 1; y runs down
    float radius;  // from the middle
    float phase;   // 0 to 1 over the frames
    float age;     // the same, but a half in a steady look or a lone frame
    float vigour;  // rises quickly to 1 and falls back to 0 with the age
    float grain;   // the width of a texel in x
    int frame, seed, count;

    float angle() const;  // -pi to pi
};

struct Art {
    ArtStyle style;
    std::function<float(const Texel&)> level;  // 0 or less: clear
};

Art glow(const ArtStyle& style);    // a soft ball of light
Art star(const ArtStyle& style);    // a twinkle with four points
Art spark(const ArtStyle& style);   // splinters of light fly apart
Art ring(const ArtStyle& style);    // it widens and thins
Art flame(const ArtStyle& style);   // upright
Art smoke(const ArtStyle& style);   // a billowing puff
Art blast(const ArtStyle& style);   // a ball of fire that burns out from within
Art bubble(const ArtStyle& style);  // it bursts at its end
Art bolt(const ArtStyle& style);    // from top to bottom, another in each frame
Art arcs(const ArtStyle& style);    // crackling from the middle outwards
Art slash(const ArtStyle& style);   // a curved cut from the upper right to the lower left
Art streak(const ArtStyle& style);  // an upright line of light, brightest near its foot
Art flake(const ArtStyle& style);   // of snow
Art chip(const ArtStyle& style);    // a solid splinter, another in each frame
// Textures for models, which repeat from left to right and flow with the phase.
Art streaks(const ArtStyle& style);  // upright
Art clouds(const ArtStyle& style);

// Two looks in one, in the style of the first.
Art both(const Art& first, const Art& second, float share_of_second);

// For looks of one's own: 1 at distance 0, about a third at `width`, then nothing.
float falloff(float distance, float width);

// A frame's levels, row after row.
std::vector<float> look_levels(const Art& look, int frame);

}  // namespace sample
