// A craft is a hull of eight-sided rings, with towers set on it and fins drawn out of it.
#include "minigames/submarine/view/meshes.h"

#include <algorithm>
#include <cmath>

#include "graphics/colour.h"
#include "minigames/submarine/roots.h"

namespace {

constexpr int SIDES = 8;
enum Side { TOP = 0, STARBOARD = 2, KEEL = 4, PORT = 6 };
constexpr int AXIS_Y = 5, BOW_Z = 14, STERN_Z = -42;

struct Paint {
    uint32_t hull, bow, towers, fins;
};

struct Ring {
    int z, half_width, half_height;
};

struct Tower {
    int sides, z, half_width, half_length, top;
};

// It grows from the four hull vertices round one vertex of a ring, to a point or to an edge.
struct Fin {
    int ring;
    Side side;
    std::vector<PsxVector> tip;  // the front one first
};

struct Shape {
    std::vector<Ring> rings;  // from the bow
    std::vector<Tower> towers;
    std::vector<Fin> fins;
};

Shape common_shape() {
    return {{{11, 5, 4}, {4, 8, 7}, {-4, 8, 7}, {-32, 5, 5}},
            {{5, -11, 4, 7, -10}},
            {{1, STARBOARD, {{18, 5, 3}, {18, 5, -1}}},
             {1, PORT, {{-18, 5, 3}, {-18, 5, -1}}},
             {3, TOP, {{0, -7, -41}}},
             {3, STARBOARD, {{12, 5, -41}}},
             {3, KEEL, {{0, 12, -41}}},
             {3, PORT, {{-12, 5, -41}}}}};
}

Shape lead_shape() {
    return {{{10, 6, 5}, {3, 10, 7}, {-5, 11, 7}, {-24, 10, 6}, {-34, 5, 4}},
            {{7, -6, 5, 6, -10}, {6, -21, 4, 5, -6}},
            {{1, STARBOARD, {{16, 5, 3}, {16, 5, -1}}},
             {1, PORT, {{-16, 5, 3}, {-16, 5, -1}}},
             {4, STARBOARD, {{17, 5, -36}, {17, 5, -42}}},
             {4, PORT, {{-17, 5, -36}, {-17, 5, -42}}},
             {4, TOP, {{0, -9, -42}}},
             {4, KEEL, {{0, 12, -42}}},
             {3, KEEL, {{0, 12, -29}}}}};
}

// Light falls from above, and a little from starboard and astern.
uint32_t shaded(uint32_t colour, PsxVector outward) {
    submarine_vector_normalize(outward);
    const int light = std::clamp(170 + submarine_dot(outward, {30, -90, -20}), 0, 255);
    return colour_rgb(colour_red(colour) * light / 255, colour_green(colour) * light / 255,
                      colour_blue(colour) * light / 255);
}

// The face is turned away from `inside`, a point within its part, and shaded as if that part were round.
void add_face(SubCraftModel& model, std::array<int, 3> corners, uint32_t colour, const PsxVector& inside) {
    const PsxVector a = model.vertices[corners[0]], b = model.vertices[corners[1]], c = model.vertices[corners[2]];
    PsxVector outward = psx_outer_product0(c - a, b - a);
    submarine_vector_normalize(outward);
    if (submarine_dot(outward, a + b + c - inside * 3) < 0) {
        std::swap(corners[1], corners[2]);
        outward = -outward;
    }
    SubFace& face = model.faces.emplace_back(corners);
    for (int i = 0; i < 3; i++) {
        PsxVector radial = model.vertices[corners[i]] - inside;
        submarine_vector_normalize(radial);
        face.colours[i] = shaded(colour, outward + radial);
    }
}

// Answers the index of the first of its vertices.
int add_vertices(SubCraftModel& model, int count, auto place) {
    for (int i = 0; i < count; i++) model.vertices.push_back(place(i));
    return int(model.vertices.size()) - count;
}

int scaled(int length, int sine) { return int(std::lround(length * sine / double{PSX_ONE})); }

// The rings come first, then the two tips, which stand for the rings before the first and after the last.
int hull_vertex(const Shape& shape, int ring, int side) {
    const int rings = int(shape.rings.size());
    return ring < 0 ? rings * SIDES : ring == rings ? rings * SIDES + 1 : ring * SIDES + (side + SIDES) % SIDES;
}

void add_hull(SubCraftModel& model, const Shape& shape, const Paint& paint) {
    for (const Ring& ring : shape.rings) {
        add_vertices(model, SIDES, [&](int side) {
            const int angle = side * PSX_TURN / SIDES;
            return PsxVector{scaled(ring.half_width, psx_sin(angle)), AXIS_Y - scaled(ring.half_height, psx_cos(angle)),
                             ring.z};
        });
    }
    add_vertices(model, 2, [](int tip) { return PsxVector{0, AXIS_Y, tip ? STERN_Z : BOW_Z}; });

    const int rings = int(shape.rings.size());
    for (int ring = 0; ring <= rings; ring++) {
        const PsxVector inside = {0, AXIS_Y, shape.rings[std::min(ring, rings - 1)].z};
        const uint32_t colour = ring == 0 || ring == rings ? paint.bow : paint.hull;
        for (int side = 0; side < SIDES; side++) {
            const int fore = hull_vertex(shape, ring - 1, side), next_fore = hull_vertex(shape, ring - 1, side + 1);
            const int aft = hull_vertex(shape, ring, side), next_aft = hull_vertex(shape, ring, side + 1);
            if (ring > 0) add_face(model, {fore, next_fore, aft}, colour, inside);
            if (ring < rings) add_face(model, {next_fore, next_aft, aft}, colour, inside);
        }
    }
}

void add_tower(SubCraftModel& model, const Tower& tower, uint32_t colour) {
    auto outline = [&](int y, int narrower) {
        return add_vertices(model, tower.sides, [&](int i) {
            const int angle = i * PSX_TURN / tower.sides;
            return PsxVector{scaled(tower.half_width - narrower, psx_sin(angle)), y,
                             tower.z + scaled(tower.half_length - narrower, psx_cos(angle))};
        });
    };
    const int foot = outline(1, 0), top = outline(tower.top, 1);
    const PsxVector inside = {0, tower.top / 2, tower.z};
    for (int i = 0; i < tower.sides; i++) {
        const int next = (i + 1) % tower.sides;
        add_face(model, {foot + i, foot + next, top + i}, colour, inside);
        add_face(model, {foot + next, top + next, top + i}, colour, inside);
        if (i > 0 && next > 0) add_face(model, {top, top + i, top + next}, colour, inside);
    }
}

void add_fin(SubCraftModel& model, const Shape& shape, const Fin& fin, uint32_t colour) {
    const int lead = add_vertices(model, int(fin.tip.size()), [&](int i) { return fin.tip[i]; });
    const int trail = int(model.vertices.size()) - 1;
    const bool at_tail = fin.ring + 1 == std::ssize(shape.rings);  // there it begins at its own ring
    const int fore = hull_vertex(shape, fin.ring - !at_tail, fin.side),
              aft = hull_vertex(shape, fin.ring + 1, fin.side);
    const PsxVector inside = (model.vertices[fore] + model.vertices[aft] + model.vertices[lead]) / 3;
    for (int flank : {hull_vertex(shape, fin.ring, fin.side - 1), hull_vertex(shape, fin.ring, fin.side + 1)}) {
        add_face(model, {fore, flank, lead}, colour, inside);
        add_face(model, {flank, aft, trail}, colour, inside);
        if (lead != trail) add_face(model, {flank, trail, lead}, colour, inside);
    }
}

SubCraftModel build(const Shape& shape, const Paint& paint) {
    SubCraftModel model;
    add_hull(model, shape, paint);
    for (const Tower& tower : shape.towers) add_tower(model, tower, paint.towers);
    for (const Fin& fin : shape.fins) add_fin(model, shape, fin, paint.fins);
    return model;
}

}  // namespace

const SubCraftModel& submarine_craft_model(SubModel model) {
    static const SubCraftModel MODELS[] = {
        build(common_shape(), {0xB8C0C8, 0x707880, 0xE0E4E8, 0x889098}),  // a patrol craft, in steel
        build(common_shape(), {0xFFD830, 0xF0A020, 0xFFF4D8, 0xD86018}),  // the player's, in yellow
        build(lead_shape(), {0xF03838, 0xFFFFFF, 0xFFFFFF, 0xA01828}),    // the lead craft, in red and white
        build(common_shape(), {0xB070E8, 0x60E0A0, 0xE0C8FF, 0x7848B8}),  // a raider, in violet
    };
    return MODELS[int(model)];
}
