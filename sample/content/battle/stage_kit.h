// What the stages are built from. A stage is round, with the fight in its middle; y is down, so heights are negative.
#pragma once

#include "sample/battle_figure.h"
#include "sample/shading.h"

namespace sample {

constexpr float STAGE_RADIUS = 14000;
constexpr float TALL_THINGS_RADIUS = 11500;  // cameras stay inside, but for the wide view's

// Angle 0 lies at +z, 90 degrees at +x.
Point3 round_the_stage(float degrees, float radius, float y = 0);

// Anywhere on the ground between two circles where nobody ever stands, and no camera but a summon's.
Point3 scattered(Dice& dice, float least_radius, float most_radius);

// The pattern of the ground repeats after GROUND_PERIOD; the middle, twice as wide, is painted over.
constexpr float GROUND_PERIOD = 4000;
float ground_noise(float x, float z, int hills);  // repeats too, with so many hills a period: a power of two

struct Ground {
    std::function<Colour(float x, float z)> pattern;
    std::function<Colour(Colour pattern, float x, float z)> middle;
    std::function<Colour(Point3 place)> shade;  // not with the software driver
};

// The first and the last texel lie on the edges, so that neighbours meet in the same colour whatever the filter.
float texture_coordinate(float share);

// Small squares, because one driver drops what reaches behind the eye and two know no perspective in a texture.
Mesh ground_mesh(const Ground& ground, std::vector<Picture>& textures);

// What is above a backdrop of that height, seen from within, and what is round it, seen from above.
MeshGroup sky_dome(float backdrop_height, const std::function<Colour(float height)>& colour);

// A picture `repeats` times round the stage, at the ground's edge. It ends there, since most stages would draw it over
// the ground.
MeshGroup backdrop(int texture, float height, int repeats);

void add_tuft(MeshGroup& group, Dice& dice, Point3 foot, float height, Colour root, Colour tip);

// Takes away the back of a thing that stands outside the fight, and flattens a tall one.
void turn_into_relief(MeshGroup& thing);

// Takes the backs of plain things away, cuts them off at the ground, lights them, lets them fade into the haze towards
// the rim, and packs them into groups.
Mesh scenery_mesh(std::vector<MeshGroup> things, Colour haze, float most_haze);

}  // namespace sample
