// What each kind of ground looks like, and how one gives way to the next within a tile.
#include "sample/content/world/tiles.h"
#include "sample/shading.h"

namespace sample::world {
namespace {

// Where a tile is being painted. Its noise is the same along all four sides, from either end, and for all tiles, so
// any two tiles meet without a seam however they are laid.
struct Brush {
    float u, v;
    int seed, frame;

    // A knot inside the tile takes its value from the seed. One on a side leaves the seed out and
    // goes by its distance to the nearer corner: with a count of 4, the knots (1, 0), (3, 0) and
    // (4, 1) all come to 1 and share a value.
    float knot(int x, int y, int count, int salt) const {
        if (x % count != 0 && y % count != 0) return chance(x + 64 * y, seed, salt);
        const int along = (x + y) % count;
        return 0.2f + 0.6f * chance(std::min(along, count - along), count, salt);
    }

    // From 0 to 1, with `count` hills and hollows across the tile.
    float noise(int count, int salt = 0) const {
        // At u = 1 the last cell is taken at its far end, so no knot beyond `count` is asked for.
        const int x = std::min(int(u * count), count - 1), y = std::min(int(v * count), count - 1);
        const float across = ramp(0, 1, u * count - x), down = ramp(0, 1, v * count - y);
        auto row = [&](int at) { return std::lerp(knot(x, at, count, salt), knot(x + 1, at, count, salt), across); };
        return std::lerp(row(y), row(y + 1), down);
    }

    // Round things in rows of `count`: 1 in the middle of one and 0 between them, and that one's own chance.
    std::pair<float, float> lumps(int count) const {
        // Pairs compare by height first, so the highest lump brings its own chance along.
        std::pair<float, float> highest = {0, 0};
        for (int y = int(v * count); y <= std::min(int(v * count) + 1, count); y++) {
            for (int x = int(u * count); x <= std::min(int(u * count) + 1, count); x++) {
                // Lumps on a side stay put, so that their halves in two tiles match. The others
                // stray by at most 0.275 and so keep 0.725 or more from the side. A lump sinks to
                // 0 at about 0.707, so none of them reaches it.
                const float stray = x % count != 0 && y % count != 0 ? 0.55f : 0;
                const float dx = u * count - x - stray * (knot(x, y, count, 5) - 0.5f);
                const float dy = v * count - y - stray * (knot(x, y, count, 6) - 0.5f);
                highest = std::max(highest, {1 - (dx * dx + dy * dy) / 0.5f, knot(x, y, count, 7)});
            }
        }
        return highest;
    }

    // Noise that comes round again after the water's frames.
    float swell(int count) const {
        // Frames 0 and 1 add the noises of salt 1 and 2, and frames 2 and 3 take the same two
        // away, which leads back to frame 0. The noise of salt 3 stands still.
        const float first = noise(count, 1 + frame % 2) - 0.5f;
        return 0.5f + 0.55f * (frame < 2 ? first : -first) + 0.7f * (noise(count, 3) - 0.5f);
    }
};

Colour between(uint32_t from, uint32_t to, float share) { return mix(rgb(from), rgb(to), share); }

Colour over(Colour ground, uint32_t colour, float share) { return mix(ground, rgb(colour), share); }

Colour grain(const Brush& b, uint32_t dark, uint32_t light) {
    return between(dark, light, 0.3f * b.noise(5) + 0.35f * b.noise(12) + 0.35f * b.noise(30));
}

Colour water(const Brush& b, uint32_t dark, uint32_t light, uint32_t crest) {
    const float ripples = b.swell(9);
    return over(between(dark, light, 0.4f * b.noise(4) + 0.6f * ripples), crest,
                0.5f * ramp(0.68f, 0.95f, b.swell(16)));
}

Colour cobbles(const Brush& b, int count, uint32_t gap, uint32_t dark, uint32_t light) {
    const auto [height, luck] = b.lumps(count);
    const Colour top = between(dark, light, 0.55f * height * height + 0.35f * luck + 0.5f * (b.noise(24) - 0.5f));
    return mix(rgb(gap), top, ramp(0.05f, 0.6f, height));
}

// Crowns of three sizes, each as high as its chance, so that no rows show.
Colour canopy(const Brush& b, uint32_t gap, uint32_t dark, uint32_t light) {
    float top = 0, shine = 0;
    for (int count : {3, 4, 7}) {
        const auto [height, luck] = b.lumps(count);
        // A crown starts at a height of 0.35; below that its level is 0, which also keeps the root
        // from a negative number. A lucky crown hides others even near its rim: 0.8 with a crown
        // of 0.25 comes to 0.975, and 0.5 at its very middle only to 0.85.
        const float crown = (height - 0.35f) / 0.65f, level = crown > 0 ? luck + 0.35f * std::sqrt(crown) : 0;
        if (level > top) std::tie(top, shine) = std::pair(level, crown);
    }
    const Colour leaves = between(dark, light, 0.5f * shine + 0.6f * (top - 0.6f) + 0.55f * (b.noise(26) - 0.5f));
    return mix(rgb(gap), leaves, ramp(0.3f, 0.9f, top));
}

Colour paint(Surface look, const Brush& b) {
    switch (look) {
    case Surface::Sea: return water(b, 0x1E5CB8, 0x3884DC, 0xA0D4FF);
    case Surface::Shallows: return water(b, 0x38A8DC, 0x68D4EC, 0xE0FCFF);
    case Surface::Ford:
        return over(water(b, 0x80CCD4, 0xA8E4DC, 0xFFFFFF), 0xC0B8A0, ramp(0.7f, 0.85f, b.lumps(6).first));
    case Surface::Sand: return grain(b, 0xE0C890, 0xFFF4C8);
    case Surface::Grass: {
        const Colour grass = over(grain(b, 0x58A83C, 0x98DC60), 0x48903C, 0.6f * ramp(0.72f, 0.9f, b.noise(16, 4)));
        // The flowers' colour changes from tile to tile, yet it makes no seam: noise on a side
        // stays at 0.8 or less, and flowers need more than 0.9.
        return over(grass, b.seed % 2 ? 0xFFF8D0 : 0xFFE060,
                    0.8f * ramp(0.9f, 0.98f, b.noise(36, 8)) * ramp(0.5f, 0.7f, b.noise(4, 9)));
    }
    case Surface::Heath: return over(grain(b, 0x88AC48, 0xCCDC74), 0xA890A0, 0.55f * ramp(0.7f, 0.9f, b.noise(14, 4)));
    case Surface::Forest: return canopy(b, 0x1C5430, 0x246C38, 0x60B050);
    case Surface::Jungle: return canopy(b, 0x186048, 0x187858, 0x70C868);
    case Surface::Desert:
        // The sine turns the slopes of the noise into bands that follow its contours, as ripples
        // do.
        return between(
            0xE0A458, 0xFFD890,
            0.45f + 0.11f * std::sin(16 * (b.noise(3) + 0.5f * b.noise(7, 4))) + 0.4f * (b.noise(28) - 0.5f));
    case Surface::Snow: return grain(b, 0xD4E4FC, 0xFFFFFF);
    case Surface::Rock: {
        const auto [height, luck] = b.lumps(5);
        return between(0x686070, 0xE0D0B8, 0.3f * luck + 0.25f * height + 0.25f * b.noise(9) + 0.25f * b.noise(26));
    }
    case Surface::Marsh: return over(grain(b, 0x688048, 0xA8B068), 0x588C90, 0.8f * ramp(0.52f, 0.66f, b.noise(7, 4)));
    case Surface::Ash:
        // Only where the noise is within 0.04 of a half does the glow show, which draws thin
        // winding lines instead of patches. Silt uses the same means.
        return over(grain(b, 0x483C44, 0x807074), 0xFF8838, 0.8f * ramp(0.04f, 0, std::abs(b.noise(4, 4) - 0.5f)));
    case Surface::Road: return grain(b, 0xC0A068, 0xECD49C);
    case Surface::Paving: return cobbles(b, 7, 0x94846C, 0xC0B098, 0xF0E4CC);
    case Surface::Silt:
        return over(grain(b, 0x98D0A8, 0xE8FFD0), 0xFFFFFF, 0.7f * ramp(0.06f, 0, std::abs(b.noise(4, 4) - 0.5f)));
    case Surface::Weed: break;
    }
    return canopy(b, 0x489070, 0x50B878, 0xB0FF90);
}

// How much of the way to the next point a look takes, and how softly it ends there.
struct Edge {
    float reach = 1, softness = 0.1f;
};
// Against a neighbour with a reach of 1, and leaving the noise aside, a reach of 2 wins from a
// third of the weight on, while the road's 0.62 needs about 62 hundredths.
Edge edge_of(Surface look) {
    if (look == Surface::Road) return {0.62f, 0.08f};
    if (look == Surface::Rock || look == Surface::Ash || look == Surface::Marsh) return {2, 0.12f};
    if (look == Surface::Forest || look == Surface::Jungle || look == Surface::Paving) return {1, 0.04f};
    return {1, look == Surface::Heath || look == Surface::Desert ? 0.45f : 0.18f};
}

struct Share {
    Surface look;
    float weight;
};
using Shares = std::vector<Share>;

Colour blend_waters(const Shares& waters, const Brush& brush) {
    Colour colour;
    float sum = 0;
    // A running mean: the first look gets a share of 1, so the starting colour does not count.
    // Weights of 0.5, 0.25 and 0.25 give shares of 1, 1/3 and 1/4, which leave each look with its
    // own weight.
    for (auto [look, weight] : waters) colour = mix(colour, paint(look, brush), weight / (sum += weight));
    return colour;
}

// The two strongest meet along a ragged line.
Colour blend_lands(Shares lands, const Brush& brush) {
    // The rest needs two looks. The list must hold at least one.
    if (lands.size() == 1) return paint(lands[0].look, brush);
    // Each look has a salt of its own, so that the noise moves the line between two looks instead
    // of scaling both alike.
    for (auto& [look, weight] : lands) weight *= edge_of(look).reach * (0.65f + 0.7f * brush.noise(7, 20 + int(look)));
    std::ranges::sort(lands, std::greater(), &Share::weight);
    // The softer look decides, but a crisp partner halves it: grass beside forest gets 0.09, and
    // heath beside grass keeps 0.45.
    const float softness =
        std::max(edge_of(lands[0].look).softness, edge_of(lands[1].look).softness) *
        (std::min(edge_of(lands[0].look).softness, edge_of(lands[1].look).softness) < 0.1f ? 0.5f : 1);
    const float lead = (lands[0].weight - lands[1].weight) / (lands[0].weight + lands[1].weight);
    // The lead is never below 0, so the second look has at most half. On the line itself both have
    // half, and nothing jumps when they change places.
    const float second = ramp(2 * softness, -2 * softness, lead);
    const Colour first = paint(lands[0].look, brush);
    return second > 0 ? mix(first, paint(lands[1].look, brush), second) : first;
}

}  // namespace

// Sorts the four corners' looks into water and land, blends each kind by itself, and joins the two
// along a shore if both are there. The frame picks an entry of SURF, so it must be from 0 to
// WATER_FRAMES - 1.
Colour tile_colour(const Tile& tile, float u, float v, int frame) {
    Brush brush = {u, v, tile.variant, frame};
    Shares waters, lands;
    float wetness = 0;
    for (int corner = 0; corner < 4; corner++) {
        const Surface look = tile.looks[corner];
        // Corners count along u first, then along v. The small extra keeps each weight above 0, so
        // the divisions in the blends hold even in a corner of the tile.
        const float weight = (corner % 2 ? u : 1 - u) * (corner / 2 ? v : 1 - v) + 1e-4f;
        Shares& shares = is_water(look) ? waters : lands;
        auto share = std::ranges::find(shares, look, &Share::look);
        // Corners with the same look become one share, so a tile of plain grass takes the short
        // way through blend_lands.
        share == shares.end() ? shares.push_back({look, weight}) : void(share->weight += weight);
        if (is_water(look)) wetness += weight;
        // The looks go into the seed too, so tiles of one variant differ inside when their corners
        // do. This must be done before anything is painted.
        brush.seed = brush.seed * 31 + int(look);
    }
    if (waters.empty()) return blend_lands(lands, brush);
    if (lands.empty()) return blend_waters(waters, brush);

    // The water comes close to the land's points, since a triangle with one wet corner is water. Surf runs up and back.
    constexpr float SURF[WATER_FRAMES] = {0, 0.025f, 0.05f, 0.025f};
    // The shore lies where this is 0. With middling noise that is at a wetness of 0.27 in frame 0
    // and 0.22 in frame 2, when the surf is highest.
    const float depth = wetness * (0.8f + 0.4f * brush.noise(5, 11)) - 0.27f + SURF[frame];
    const Colour shore = over(blend_lands(lands, brush), 0xA08C64, 0.45f * ramp(-0.16f, 0, depth));
    const Colour sea = over(blend_waters(waters, brush), 0xB8F4E8, 0.55f * ramp(0.45f, 0, depth));
    // Foam is thickest at a depth of 0.03 and gone 0.07 to either side, so a little of it lies on
    // the land.
    return over(mix(shore, sea, ramp(-0.02f, 0.02f, depth)), 0xFFFFFF,
                0.85f * ramp(0.07f, 0.01f, std::abs(depth - 0.03f)));
}

}  // namespace sample::world
