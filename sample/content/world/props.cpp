/*
 * Paints one picture of eight panels and builds the props that take their texels from it. Each
 * builder fills a shape with numbered corners and triangles, then adds its mesh to the land, some
 * with marks for the cells beneath. Here y is up. Most builders read the ground's height as they
 * are called, so the ground must have its final height by then.
 */
#include "sample/content/world/props.h"

#include "sample/quantise.h"
#include "sample/shading.h"

namespace sample::world {
namespace {

// The pictures, in two rows of four.
enum Panel { PLANKS, RAIL, BOUGHS, WALL, ROOF, BOARD, STRIPES, KELP };
// A panel's number gives its place: KELP is 7, so it is in column 3 of row 1 and starts at (192,
// 64).
constexpr int PANEL = 64, PANELS_ACROSS = 4;
// This height does not depend on the ground, so raise_end lifts the ground to it.
constexpr int DECK_HEIGHT = 260;

// Each triangle takes the type and trigger that are set when it is added, so they can be changed
// halfway through a shape.
struct Shape {
    WorldMesh mesh;
    int type = BUILDING, trigger = 0;

    // A vertex is lit as if the thing were round, and mostly from above.
    int corner(float x, float y, float z, float roundness = 0.8f) {
        // A corner on the axis has no outward direction, and one with a roundness of 0 ignores it:
        // both get (0, -4096, 0).
        const Triple outward = x != 0 || z != 0 ? unit({x, 0, z}) * roundness : Triple();
        const Triple normal = unit(outward + Triple(0, 1, 0)) * -4096;
        mesh.vertices.push_back({int(x), int(y), int(z), {int(normal.x), int(normal.y), int(normal.z)}});
        return static_cast<int>(mesh.vertices.size()) - 1;
    }

    // Clockwise as seen from outside. The texels are shares of the panel.
    void triangle(std::array<int, 3> corners, Panel panel, std::array<Spot, 3> shares) {
        WorldTriangle& added = mesh.triangles.emplace_back(WorldTriangle{corners, {type, trigger}, PROP_TEXTURE});
        for (int i = 0; i < 3; i++) {
            // A share of 1 gives texel 63, the panel's last, and not the first of the next panel.
            added.texels[i] = {panel % PANELS_ACROSS * PANEL + int(shares[i].x * (PANEL - 1)),
                               panel / PANELS_ACROSS * PANEL + int(shares[i].z * (PANEL - 1))};
        }
    }

    // Top left, top right, bottom right, bottom left.
    void quad(std::array<int, 4> c, Panel panel) {
        triangle({c[0], c[1], c[3]}, panel, {{{0, 0}, {1, 0}, {0, 1}}});
        triangle({c[1], c[2], c[3]}, panel, {{{1, 0}, {1, 1}, {0, 1}}});
    }

    void two_sided(std::array<int, 4> c, Panel panel) {
        quad(c, panel);
        // Left and right change places, which turns the corners' order round for the back and lets
        // a board read the right way from there too.
        quad({c[1], c[0], c[3], c[2]}, panel);
    }

    void peak(int top, int left, int right, Panel panel) {
        triangle({top, right, left}, panel, {{{0.5f, 0}, {1, 1}, {0, 1}}});
    }

    void spire(float bottom, float top, float radius, int sides, float turn, Panel panel) {
        const int tip = corner(0, top, 0);
        for (int side = 0; side < sides; side++) {
            const float angle = turn + 6.2832f * side / sides;
            corner(radius * std::sin(angle), bottom, radius * std::cos(angle), 2);
            // The ring must follow the tip directly. With three sides and the tip at 0, the
            // triangles join corners 1 and 2, 2 and 3, then 3 and 1. A triangle may name a corner
            // that is only added in the next round.
            peak(tip, tip + 1 + side, tip + 1 + (side + 1) % sides, panel);
        }
    }
};

Colour shaded(uint32_t colour, float light) { return mix(BLACK, rgb(colour), light); }

Colour wall_at(int x, int y) {
    const bool beam = x < 4 || x > 59 || y < 5 || y > 58 || (x > 29 && x < 34);
    // Door and window are tested before the beams, as the door runs down through the bottom one.
    if (x > 40 && x < 54 && y > 22) return shaded(0x9C5C30, x % 4 ? 1 : 0.7f);
    if (x > 9 && x < 25 && y > 17 && y < 41)
        return x == 17 || y == 29 || x == 10 || x == 24 ? rgb(0x684028) : rgb(0xFFD868);
    return beam ? rgb(0x7C5030) : shaded(0xFFF4DC, 0.92f + 0.08f * chance(x, y));
}

Colour panel_at(Panel panel, int x, int y) {
    const float speck = chance(x, y, panel);
    switch (panel) {
    case PLANKS:
        // Each plank is eight texels wide, with a dark joint and one shade of its own. The grain
        // is stretched along it.
        return shaded(0xE0AC6C, x % 8 == 0 ? 0.5f : 0.78f + 0.15f * chance(x / 8) + 0.08f * noise(x * 0.9f, y * 0.15f));
    case RAIL:
        // The shift by 2 leaves part of a post at both ends, three texels each, which join up
        // where two panels meet.
        return (x + 2) % 21 < 5 || (y > 4 && y < 17) || (y > 36 && y < 44) ? shaded(0xB07844, 0.8f + 0.2f * speck)
                                                                           : CLEAR;
    case BOUGHS: {
        const float tier = within_cell(y / 15.0f + 0.35f * noise(x * 0.4f, 0));
        return mix(rgb(0x14503C), rgb(0x68C060), std::min(tier * 0.8f + 0.3f * speck, 1.0f));
    }
    case WALL: return wall_at(x, y);
    case ROOF:
        // Each row of tiles is nine texels high and moves on by 4, half a tile, so that the joints
        // do not line up. The shade uses the same shift and so stays even within a tile.
        return shaded(0xF07850, y % 9 == 8 || (x + y / 9 * 4) % 8 == 0
                                    ? 0.62f
                                    : 0.8f + 0.2f * chance((x + y / 9 * 4) / 8, y / 9));
    case BOARD: {
        // Three lines of writing, in strokes three texels wide. About a quarter of the strokes are
        // left out as gaps between words.
        const bool writing = x > 9 && x < 54 && y % 16 > 9 && y > 8 && y < 52 && chance(x / 3, y / 16) > 0.25f;
        return writing || x < 3 || x > 60 || y < 5 || y > 58 ? rgb(0x603C20) : shaded(0xFFE0A0, 0.9f + 0.1f * speck);
    }
    case STRIPES: return y / 13 % 2 ? rgb(0xFFFFFF) : rgb(0xF04838);
    case KELP: break;
    }
    // Fronds repeat every 21 texels, and x / 21 is a whole number that gives each its own bend.
    // Adding 21 keeps the remainder from going negative when the sine pulls to the left.
    const float across = std::abs(std::fmod(x + 4 * std::sin(y * 0.22f + x / 21) + 21, 21.0f) - 10);
    return across < 1 + y / 14.0f ? mix(rgb(0xC0FF90), rgb(0x30A878), y / 64.0f) : CLEAR;
}

void raise_end(Land& land, const Plot& end) {
    land.marks.push_back({end, BRIDGE_END, 1});
    // Heights belong to points, and a plot has one more of these each way than it has cells, so
    // the loops include the far end.
    for (int z = end.z; z <= end.z + end.depth; z++) {
        for (int x = end.x; x <= end.x + end.width; x++) land.at(x, z).height = DECK_HEIGHT;
    }
}

}  // namespace

Picture prop_picture() {
    Picture picture(PANELS_ACROSS * PANEL, 2 * PANEL);
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++)
            picture.set(x, y, panel_at(Panel(y / PANEL * PANELS_ACROSS + x / PANEL), x % PANEL, y % PANEL));
    }
    return dither_to_bits(picture, 5);
}

// No wall is quite upright: the game would find such a triangle under every point of its line.
void add_house(Land& land, int x, int z, bool gable_to_the_south) {
    // South-west, south-east, north-east, north-west. The floor becomes corners 0 to 3 in this
    // order and the eaves 4 to 7, and the faces below rely on it.
    constexpr Spot CORNERS[] = {{-1, 1}, {1, 1}, {1, -1}, {-1, -1}};
    const Spot middle = {x + 0.5f, z + 0.5f};
    const float ground = land.height_at(middle), eaves = ground + 470 + 130 * chance(x, z);
    Shape shape;
    auto turned = [&](float across, float y, float along) {
        // This is a quarter turn and not a mirror image, so the faces still run clockwise from
        // outside.
        return gable_to_the_south ? shape.corner(along, y, -across) : shape.corner(across, y, along);
    };
    // The walls start 40 below the ground so that no gap shows on a slope.
    for (Spot corner : CORNERS) turned(470 * corner.x, ground - 40, 400 * corner.z);
    for (Spot corner : CORNERS) turned(460 * corner.x, eaves, 390 * corner.z);
    const int west = turned(-400, eaves + 430, 0), east = turned(400, eaves + 430, 0);
    for (int side = 0; side < 4; side++) shape.quad({4 + side, 4 + (side + 1) % 4, (side + 1) % 4, side}, WALL);
    shape.quad({west, east, 5, 4}, ROOF);
    shape.quad({east, west, 7, 6}, ROOF);
    shape.peak(east, 5, 6, PLANKS);
    shape.peak(west, 7, 4, PLANKS);
    land.props.push_back({middle, shape.mesh});
    land.marks.push_back({{x, z}, BUILDING});
}

void add_signpost(Land& land, const Plot& plot, int trigger) {
    const Spot spot = {plot.x + 0.5f, plot.z + 0.3f};
    const float ground = land.height_at(spot);
    Shape shape;
    shape.spire(ground - 200, ground + 760, 70, 3, 3.1416f, PLANKS);
    const int first = shape.corner(-250, ground + 660, 20, 0);
    shape.corner(250, ground + 660, 20, 0);
    // The lower edge stands further out because the post is thicker there: about 30 at this
    // height, and 7 at the board's top.
    shape.corner(250, ground + 350, 70, 0);
    shape.corner(-250, ground + 350, 70, 0);
    shape.two_sided({first, first + 1, first + 2, first + 3}, BOARD);
    land.props.push_back({spot, shape.mesh});
    land.marks.push_back({plot, {}, trigger});
}

void add_buoy(Land& land, Spot spot) {
    Shape shape = {.type = SHALLOWS};
    // These heights are not taken from the land, since a buoy floats.
    shape.spire(10, 520, 140, 4, 0, STRIPES);
    land.props.push_back({spot, shape.mesh});
}

void add_fir(Land& land, Spot spot, float size) {
    const float ground = land.height_at(spot);
    Shape shape;
    // The turn comes from the cell, so firs in different cells do not all face alike.
    shape.spire(ground + 20, ground + 1000 * size, 400 * size, 4, 6 * chance(int(spot.x), int(spot.z)), BOUGHS);
    land.props.push_back({spot, shape.mesh});
}

void add_kelp(Land& land, Spot spot, float size) {
    const float ground = land.height_at(spot);
    Shape shape;
    // The two ways are at right angles, so the sheets cross. The shift of 30 at the top keeps them
    // from being upright.
    for (Spot way : {Spot{300, 100}, Spot{-100, 300}}) {
        const int first = shape.corner(30 - way.x, ground + 900 * size, 30 - way.z, 0);
        shape.corner(30 + way.x, ground + 900 * size, 30 + way.z, 0);
        shape.corner(way.x, ground, way.z, 0);
        shape.corner(-way.x, ground, -way.z, 0);
        shape.two_sided({first, first + 1, first + 2, first + 3}, KELP);
    }
    land.props.push_back({spot, shape.mesh});
}

void add_bridge(Land& land, Spot start, int length, bool southward, Terrain type) {
    Shape shape = {.type = type, .trigger = 1};
    auto corner = [&](int along, float y, float aside) {
        // Southward the sides are swapped as well, which makes it a turn and keeps the planks
        // facing up.
        return southward ? shape.corner(CELL - aside, y, along * CELL, 0) : shape.corner(along * CELL, y, aside, 0);
    };
    for (int along = 0; along <= length; along++) {
        for (float aside : {0, CELL}) corner(along, DECK_HEIGHT, aside);
    }
    // Corners come in pairs, one for each side of the deck, so each step of 2 is one cell along.
    for (int i = 0; i < 2 * length; i += 2) shape.quad({i, i + 2, i + 3, i + 1}, PLANKS);

    // The deck's triangles already have their type, so only the rails become BUILDING.
    shape.type = BUILDING;
    const int rails = 2 * (length + 1);
    for (int along = 0; along <= length; along++) {
        for (float aside : {-30, CELL + 30}) corner(along, DECK_HEIGHT + 230, aside);
    }
    // A rail's top corner has the same place in its row as the deck corner below it, so `rails +
    // i` stands over `i`. Even numbers are one side and odd ones the other.
    for (int i = 0; i < 2 * length; i++) shape.two_sided({rails + i, rails + i + 2, i + 2, i}, RAIL);
    land.props.push_back({start, shape.mesh});

    const int x = int(start.x), z = int(start.z);
    // One end lies before the first cell and one after the last. They are two cells wide because a
    // deck that starts partway across a cell touches two.
    for (int along : {-1, length}) raise_end(land, southward ? Plot{x, z + along, 2, 1} : Plot{x + along, z, 1, 2});
}

}  // namespace sample::world
