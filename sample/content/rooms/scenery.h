// What the painted rooms are furnished with: solids by their measures, plants, and finishes.
#pragma once

#include "sample/painter.h"

namespace sample {

Solid box(Triple low, Triple high, Light colour, Finish finish = nullptr);
Solid ball(Triple centre, Triple reach, Light colour, Finish finish = nullptr);
Solid post(Triple foot, float radius, float height, float taper, Light colour, Finish finish = nullptr);

// Makes the solids from `first` on one thing that hides who stands behind it.
void make_object(Scene& scene, size_t first, int object);

struct Leaves {
    Light dark, bright;
    float size = 5;
};
constexpr Leaves SHRUB = {paint(0x244C34), paint(0x6C9C48), 5}, HERB = {paint(0x2C5430), paint(0x70A448), 3.6f};

// A ball of leaves. `lean` is the way that it faces in a larger crown.
void add_bush(Scene& scene, Dice& dice, Triple centre, float radius, const Leaves& leaves, Triple lean = {});
// Many such balls around a core that can't be seen through. The sun does get through, in flecks.
void add_crown(Scene& scene, Dice& dice, Triple centre, float radius, const Leaves& leaves);
void add_trunk(Scene& scene, Dice& dice, Triple foot, float radius, float height, Light colour, Finish finish);
void add_blossoms(Scene& scene, Dice& dice, Triple centre, Triple reach, int count, Light colour);
void add_flowers(Scene& scene, Dice& dice, Triple foot, float radius, const Leaves& leaves, Light colour);
void add_tuft(Scene& scene, Dice& dice, Triple foot, float height, Light colour);

// Stones in rows, each row shifted against the last. `along` and `across` count stones.
struct Course {
    float shade;          // the stone's own, 0 to 1
    float joint;          // 1 in a joint, 0 on the stone
    float along, across;  // from its middle, -1 to 1
};
Course stone_at(float along, float across);

void finish_bark(Spot& spot);
void finish_masonry(Spot& spot);
void finish_planks(Spot& spot);  // upright ones
void finish_rock(Spot& spot);    // with moss on top
void finish_glowing(Spot& spot);

Light grass_at(Triple place, Light dark, Light bright);

}  // namespace sample
