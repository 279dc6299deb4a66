// Paints a room: casts rays through the room's own camera onto the ground and a list of solids, so that picture, floor
// and hiding layers agree. Places are the field's: x to the right, y away, z up, the ground at z 0.
#pragma once

#include <vector>

#include "sample/formats/cam.h"
#include "sample/picture.h"
#include "sample/shading.h"

namespace sample {

// A spot on a solid or on the ground.
struct Spot {
    Triple place, normal;
    Light colour;
    Light glow;  // its own, whatever shines on it
};

// Gives a spot the pattern of stone, wood or grass.
using Finish = void (*)(Spot&);

enum class Shape { Box, Ball, Post };

struct Solid {
    Shape shape = Shape::Ball;
    Triple centre, reach;  // half its size; a post is round and upright
    Light colour;
    Finish finish = nullptr;
    float taper = 1;  // a post's width at the top, as a share of that at its foot
    Triple lean;      // added to its normals: leaves are lit like the bough they hang on
    bool casts_shadow = true;
    int object = 0;   // above 0: part of something that people can stand behind
    float depth = 0;  // the object's as a whole, where people can stand on it too; 0: each spot has its own
};

struct Lamp {
    Triple place;
    Light light;
    float range = 0;
};

struct Scene {
    MovieCamera camera;
    Finish ground = nullptr;
    std::vector<Solid> solids;

    Triple sunlight;  // the way it travels
    Light sun, sky;
    std::vector<Lamp> lamps;
    float (*canopy)(float x, float y) = nullptr;       // how much gets through of the sunbeam that is aimed there
    Light (*air)(Light seen, Triple place) = nullptr;  // what haze makes of it on the way to the eye
};

struct Painting {
    Picture picture;
    std::vector<int> objects;  // for each pixel
    std::vector<float> depths;
};

// `area` counts from the middle of the camera's view.
Painting paint_scene(const Scene& scene, Rect area);

// x and y from the middle of the view, and the depth.
Triple seen_at(const MovieCamera& camera, Triple place);

}  // namespace sample
