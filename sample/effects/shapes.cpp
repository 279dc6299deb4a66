/*
 * Builds the meshes of effects. Most shapes give round_shape an outline from top to bottom, which
 * it sweeps round the y axis and hands to surface, the grid that all of them rest on. Light shapes
 * keep the added blending and the colours set there, while solid ones go through faceted, which
 * paints them anew as if in sunlight. Functions such as moved and turned take a shape and return
 * it changed, so calls can be nested, but their order matters. The y axis runs down, so heights
 * are negative.
 */
#include "sample/effects/shapes.h"

#include "sample/figure.h"
#include "sample/numbers.h"

namespace sample {
namespace {

// Its length is nearly 1, so the dot product with a unit normal runs from about -1 to 1.
constexpr Triple TO_SUN = {-0.45f, -0.75f, -0.48f};

Point3 point_of(Triple place) { return {place.x, place.y, place.z}; }
Triple triple_of(Point3 point) { return {point.x, point.y, point.z}; }
// Zero stands for not given, so a style cannot ask for a measure of exactly zero.
float given_or(float usual, float given) { return given != 0 ? given : usual; }

// The cross product of two edges; its length is twice the triangle's area.
Triple normal_of(Triple a, Triple b, Triple c) {
    const Triple u = b - a, v = c - a;
    return {u.y * v.z - u.z * v.y, u.z * v.x - u.x * v.z, u.x * v.y - u.y * v.x};
}

// A place on an outline, with the chance of its side and row.
struct Spot {
    int side;
    float turn;  // 0 to 1 round the axis
    float v;     // 0 to 1 down the outline
    int row, seed;

    // The same all the way down a side, which gives upright streaks; mottle changes from row to
    // row as well.
    float streak() const { return chance(side, seed); }
    float mottle() const { return chance(side, seed, row + 1); }
};

Form round_shape(const FormStyle& style, int usual_sides, int rows, const std::function<OutlinePoint(Spot)>& outline) {
    // A part of a turn gets its share of the sides: a quarter of 20 makes 5.
    const int sides = style.sides ? style.sides : std::max(int(float(usual_sides) * style.sweep), 2);
    return surface(sides, rows, style.colours, [&](float u, float v) {
        // In a full turn the last column lies on the first and must get the same chances, or the
        // seam would gape: with 20 sides, column 20 counts as side 0. An open sweep keeps its last
        // column as a side of its own.
        const int side = int(std::lround(u * float(sides))) % (style.sweep < 1 ? sides + 1 : sides);
        const OutlinePoint point = outline({side, u * style.sweep, v, int(std::lround(v * float(rows))), style.seed});
        const float angle = 2 * PI * style.sweep * u;
        return SurfacePoint{{point.radius * std::cos(angle), point.y, point.radius * std::sin(angle)},
                            point.level * style.gain};
    });
}

Form plain_ball(const FormStyle& style, float radius, int sides, int rows, const std::function<float(Spot)>& level) {
    // Measured with the style's radius and not the one passed in, so the inner skins of a glow
    // ball keep its proportions. A style with radius 10 and height 40 gives 2, and its ball
    // reaches from -20 to 20.
    const float tallness = given_or(1, style.height / (2 * style.radius));
    return round_shape(style, sides, rows, [&](Spot at) {
        return OutlinePoint{radius * std::sin(PI * at.v), -radius * tallness * std::cos(PI * at.v), level(at)};
    });
}

}  // namespace

// The corners number (columns + 1) * (rows + 1) and must fit the 16 bits of an index. Both counts
// must be at least 1, as they are divided by.
Form surface(int columns, int rows, const ColourRamp& colours, const std::function<SurfacePoint(float, float)>& point) {
    MeshGroup group = {.blend_mode = int(FormBlend::Added), .two_sided = true};
    for (int row = 0; row <= rows; row++) {
        for (int column = 0; column <= columns; column++) {
            const float u = float(column) / float(columns), v = float(row) / float(rows);
            const SurfacePoint at = point(u, v);
            group.vertices.push_back({point_of(at.place), vertex_colour(colours.at(at.level)), u, v});
        }
    }
    const auto add = [&](int a, int b, int c) {
        const auto place = [&](int index) { return triple_of(group.vertices[index].position); };
        // Where a row shrinks to a point, as at a pole, one triangle of each cell is flat and is
        // left out. The limit is an area of 0.25 in the shape's own units, so a shape made tiny
        // and stretched afterwards would lose its faces.
        const bool has_area = length(normal_of(place(a), place(b), place(c))) > 0.5f;
        if (has_area) group.triangles.push_back({uint16_t(a), uint16_t(b), uint16_t(c)});
    };
    for (int row = 0; row < rows; row++) {
        for (int column = 0; column < columns; column++) {
            // With 4 columns, row 1 and column 2 give 7 above and 12 below, and the triangles 7,
            // 8, 12 and 12, 8, 13. Both run round the same way, which faceted relies on to tell
            // the outside.
            const int upper = row * (columns + 1) + column, lower = upper + columns + 1;
            add(upper, upper + 1, lower);
            add(lower, upper + 1, lower + 1);
        }
    }
    return shape_of(std::move(group));
}

Form lathe(const std::vector<OutlinePoint>& outline, const FormStyle& style) {
    // Rows and points match one to one, so the outline needs at least two points. The radius and
    // height of the style play no part.
    return round_shape(style, 20, int(outline.size()) - 1, [&](Spot at) { return outline[at.row]; });
}

Form panel(float width, float height) {
    return surface(1, 1, WHITE_LIGHT, [&](float u, float v) {
        return SurfacePoint{{(u - 0.5f) * width, (v - 0.5f) * height, 0}};
    });
}

Form shape_of(MeshGroup group) { return {{.groups = {std::move(group)}, .normals = false}}; }

// Skins within each other add up towards the middle. Each has what the ramp gains from the skin outside it.
Form glow_ball(const FormStyle& style) {
    constexpr int SKINS = 8;
    Form all;
    for (int skin = 0; skin < SKINS; skin++) {
        // Each skin adds only the step from one level to the next, so through the middle the steps
        // sum to the ramp's colour at full gain. The power makes the outer steps small: halfway
        // in, the level is 0.35 of the gain.
        const auto level = [&](int depth) { return style.gain * std::pow(float(depth) / SKINS, 1.5f); };
        const Colour outer = style.colours.at(level(skin)), inner = style.colours.at(level(skin + 1));
        // Added light cannot darken, so a channel that falls along the ramp gains nothing.
        const auto more = [](int from, int to) { return uint32_t(std::max(to - from, 0)); };
        const uint32_t gained = more(outer.r, inner.r) << 16 | more(outer.g, inner.g) << 8 | more(outer.b, inner.b);
        FormStyle own = style;
        own.colours = {{gained, gained, gained, gained}};
        const float radius = style.radius * (1 - 0.092f * float(skin));
        // Seen from both sides, each skin would add its light twice. The turn of 11 degrees a skin
        // keeps their corners from lining up.
        all = all + turned(one_sided(plain_ball(own, radius, 14, 8, [](Spot) { return 1.0f; })), {0, 11 * skin, 0});
    }
    return all;
}

Form glow_disc(const FormStyle& style) {
    return facing_eye(round_shape(style, 24, 6, [&](Spot at) {
        // The ramp is still a little above 0 at the rim; the comparison makes it exactly 0 there,
        // so the light ends without an edge.
        return OutlinePoint{style.radius * at.v, 0, ramp(1.05f, 0.1f, at.v) * (at.v < 1)};
    }));
}

Form rays(const FormStyle& style) {
    return facing_eye(round_shape(style, 40, 3, [&](Spot at) {
        // Odd sides are the short gaps between rays. An odd number of sides in a full turn would
        // put two long ones next to each other at the seam.
        const float reach = at.side % 2 ? 0.3f : 0.55f + 0.45f * at.streak();
        return OutlinePoint{style.radius * reach * at.v, 0, 1 - at.v * std::sqrt(at.v)};
    }));
}

Form flat_ring(const FormStyle& style) {
    constexpr float WIDTHS[] = {0, 0.5f, 0.82f, 1}, LEVELS[] = {0, 0.35f, 0.95f, 0};
    const float inner = given_or(0.6f * style.radius, style.inner);
    return round_shape(style, 32, 3, [&](Spot at) {
        // Light is 0 at both edges and strongest at 0.82 of the way out: a radius of 100 has its
        // inner edge at 60 and its brightest line at 92.8.
        return OutlinePoint{std::lerp(inner, style.radius, WIDTHS[at.row]), 0,
                            LEVELS[at.row] * (0.8f + 0.2f * at.streak())};
    });
}

Form column(const FormStyle& style) {
    const float height = given_or(3 * style.radius, style.height), top = given_or(style.radius, style.inner);
    return round_shape(style, 32, 4, [&](Spot at) {
        // The reach makes the upper edge ragged. It is multiplied by the distance from the foot,
        // which therefore stays level at 0.
        const float reach = 0.7f + 0.3f * at.streak();
        return OutlinePoint{std::lerp(top, style.radius, at.v), -height * reach * (1 - at.v),
                            at.v * (0.35f + 0.4f * at.streak())};
    });
}

Form funnel(const FormStyle& style) {
    const float height = given_or(2.5f * style.radius, style.height), foot = given_or(0.2f * style.radius, style.inner);
    return round_shape(style, 24, 10, [&](Spot at) {
        // The spiral winds twice round the axis. That number must stay whole, or the brightness
        // would jump where the turn closes.
        const float up = 1 - at.v, winding = 0.5f + 0.5f * std::sin(2 * PI * (2 * at.turn + 2.5f * at.v));
        // The sine at v = 1 can come out just below 0 through rounding, and its root would not be
        // a number; hence the maximum with 0.
        return OutlinePoint{
            std::lerp(foot, style.radius, up * std::sqrt(up)), -height * up,
            std::sqrt(std::max(0.0f, std::sin(PI * at.v))) * (0.1f + 0.45f * winding + 0.15f * at.mottle())};
    });
}

Form beam(const FormStyle& style) {
    const float height = given_or(8 * style.radius, style.height);
    const Form vane = surface(4, 1, style.colours, [&](float u, float v) {
        const float level = 1 - std::abs(2 * u - 1);
        return SurfacePoint{{style.radius * (2 * u - 1), -height * (1 - v), 0}, 0.7f * style.gain * level};
    });
    // Three crossed vanes make six wings 60 degrees apart, so the beam has width from every side.
    return vane + turned(vane, {0, 60, 0}) + turned(vane, {0, 120, 0});
}

Form dome(const FormStyle& style) {
    const float height = given_or(style.radius, style.height);
    return round_shape(style, 24, 6, [&](Spot at) {
        // All corners of row 0 lie in one point and need one brightness; ball does the same at
        // both of its poles.
        const float mottle = at.row ? at.mottle() : 0.5f;
        return OutlinePoint{style.radius * std::sin(PI / 2 * at.v), -height * std::cos(PI / 2 * at.v),
                            0.04f + 0.3f * at.v * at.v * at.v + 0.3f * mottle * mottle};
    });
}

Form ball(const FormStyle& style) {
    // The cube leaves most of the skin faint with a few bright spots: a mottle of 0.5 gives about
    // 0.10, a mottle of 1 gives 0.54.
    return plain_ball(style, style.radius, 20, 10,
                      [](Spot at) { return 0.04f + 0.5f * std::pow(at.row % 10 ? at.mottle() : 0.7f, 3.0f); });
}

Form shell(const FormStyle& style) {
    constexpr float RADII[] = {0, 0.25f, 0.47f, 0.66f, 0.82f, 0.92f, 1},
                    LEVELS[] = {0.75f, 0.25f, 0.5f, 0.25f, 0.4f, 0.95f, 0};
    const float depth = given_or(0.45f * style.radius, style.height);
    return facing_eye(round_shape(style, 24, 6, [&](Spot at) {
        // In rows 1 to 4 every other corner is dimmed, like a chessboard. The core, the bright rim
        // and the clear edge stay even. Both tables need one entry more than the rows asked for.
        const float radius = RADII[at.row], facet = at.row > 0 && at.row < 5 && (at.side + at.row) % 2 ? 0.55f : 1;
        return OutlinePoint{style.radius * radius, -depth * (1 - radius * radius), LEVELS[at.row] * facet};
    }));
}

Form spike(const FormStyle& style) {
    constexpr float RADII[] = {0, 0.62f, 1, 0}, HEIGHTS[] = {1, 0.55f, 0.1f, 0};
    const float height = given_or(5 * style.radius, style.height);
    // No level is given here or in crystal and rock, as faceted replaces the colours.
    const Form rough = round_shape(style, 5, 3, [&](Spot at) {
        return OutlinePoint{style.radius * RADII[at.row] * (0.75f + 0.25f * at.mottle()), -height * HEIGHTS[at.row]};
    });
    return faceted(rough, style.colours, style.gain);
}

Form crystal(const FormStyle& style) {
    constexpr float RADII[] = {0, 0.7f, 1, 0.8f, 0}, HEIGHTS[] = {-1, -0.58f, -0.02f, 0.52f, 1};
    const float half = given_or(3 * style.radius, style.height) / 2;
    const Form rough = round_shape(style, 7, 4, [&](Spot at) {
        // The two tips are not shifted, so that all sides still meet there in one point.
        const float askew = at.row % 4 ? 0.22f * (at.mottle() - 0.5f) : 0;
        return OutlinePoint{style.radius * RADII[at.row] * (0.85f + 0.15f * at.streak()),
                            half * (HEIGHTS[at.row] + askew)};
    });
    return faceted(rough, style.colours, style.gain);
}

Form rock(const FormStyle& style) {
    const float half = given_or(1.7f * style.radius, style.height) / 2;
    const Form rough = round_shape(style, 7, 4, [&](Spot at) {
        const float size = at.row % 4 ? 0.7f + 0.3f * at.mottle() : 0.8f;
        // The last row is set to radius 0 outright, because the sine of PI in floats is not quite
        // 0.
        return OutlinePoint{style.radius * size * std::sin(PI * at.v) * (at.row < 4),
                            -half * size * std::cos(PI * at.v)};
    });
    return faceted(rough, style.colours, style.gain);
}

Form disc(const FormStyle& style) {
    const float r = style.radius, half = given_or(0.16f * r, style.height) / 2;
    // The outline runs from the top to the bottom, as faceted needs for its normals to point
    // outwards.
    const Form coin = lathe({{0, -half},
                             {0.7f * r, -half / 2},
                             {0.85f * r, -half},
                             {r, -half / 2},
                             {r, half / 2},
                             {0.85f * r, half},
                             {0.7f * r, half / 2},
                             {0, half}},
                            style);
    return faceted(coin, style.colours, style.gain);
}

Form blade(const FormStyle& style) {
    const float r = style.radius, reach = given_or(14 * r, style.height);
    FormStyle four_sided = style;
    four_sided.sides = 4;
    const Form rod = lathe({{0, -reach}, {0.9f * r, -0.85f * reach}, {r, 0}, {0, 0}}, four_sided);
    // The rod is flattened to a quarter of its width and laid down before it is lit. Turned after
    // faceted, it would carry its light and shade along with it.
    return faceted(facing_eye(stretched(rod, {0.25f, 1, 1})), style.colours, style.gain);
}

Form operator+(Form first, const Form& second) {
    first.mesh.normals = false;
    for (MeshGroup group : second.mesh.groups) {
        // The second shape's pages land behind the first's, so its texture numbers move up by that
        // many: number 0 becomes 1 behind a shape with one page. A negative number means no
        // texture and stays. The pages may only be appended after this.
        if (group.texture >= 0) group.texture += int(first.textures.size());
        first.mesh.groups.push_back(std::move(group));
    }
    first.textures.insert(first.textures.end(), second.textures.begin(), second.textures.end());
    return first;
}

// Only places change; colours and texture coordinates stay as they were. Mirroring a shape here
// would turn its triangles inside out.
Form reshaped(Form shape, const std::function<Triple(Triple)>& place) {
    for (MeshGroup& group : shape.mesh.groups)
        for (MeshVertex& vertex : group.vertices) vertex.position = point_of(place(triple_of(vertex.position)));
    return shape;
}

Form moved(Form shape, Triple by) {
    return reshaped(std::move(shape), [&](Triple place) { return place + by; });
}

Form stretched(Form shape, Triple factors) {
    return reshaped(std::move(shape), [&](Triple place) { return place * factors; });
}

// The turn goes round the origin and not the shape's middle, so a shape that was moved first
// swings round in an arc.
Form turned(Form shape, Triple degrees) {
    const Turn turn = turn_by(point_of(degrees));
    return reshaped(std::move(shape), [&](Triple place) { return triple_of(point_of(place) * turn); });
}

Form one_sided(Form shape) {
    for (MeshGroup& group : shape.mesh.groups) group.two_sided = false;
    return shape;
}

Form blended(Form shape, FormBlend blend) {
    // Call this after faceted, which sets every group back to opaque.
    for (MeshGroup& group : shape.mesh.groups) group.blend_mode = int(blend);
    return shape;
}

Form facing_eye(Form shape) { return turned(std::move(shape), {90, 0, 0}); }

// Every triangle gets three corners of its own, so that neighbouring faces can differ in colour.
// With 16 bits to an index, a group can hold at most 21845 triangles.
Form faceted(Form shape, const ColourRamp& colours, float gain) {
    for (MeshGroup& group : shape.mesh.groups) {
        MeshGroup flat = {.texture = group.texture, .blend_mode = int(FormBlend::Opaque)};
        for (const auto& triangle : group.triangles) {
            const auto place = [&](int corner) { return triple_of(group.vertices[triangle[corner]].position); };
            // Corners 2 and 1 are swapped because the grid winds its triangles so that this order
            // gives the outward normal.
            const Triple outwards = normal_of(place(0), place(2), place(1));
            const float sun = dot(outwards, TO_SUN) / std::max(length(outwards), 1e-6f);
            const auto first = uint16_t(flat.vertices.size());
            flat.triangles.push_back({first, uint16_t(first + 1), uint16_t(first + 2)});
            for (uint16_t corner : triangle) {
                const float gleam = 0.2f * (chance(first, corner) - 0.5f);
                flat.vertices.push_back(group.vertices[corner]);
                // Towards the sun the level is about 0.9, away from it 0.14, and the gleam shifts
                // it by up to 0.1 either way. Before the gain it thus stays between about 0.04 and
                // 1.
                flat.vertices.back().colour = vertex_colour(colours.at(gain * (0.52f + 0.38f * sun + gleam)));
            }
        }
        group = std::move(flat);
    }
    return shape;
}

Form textured(Form shape, const std::string& page, float reach_u, float reach_v) {
    // Pages the shape had before are dropped and all groups share this one. Shapes with different
    // pages must be textured first and joined with + afterwards.
    shape.textures = {page};
    for (MeshGroup& group : shape.mesh.groups) {
        group.texture = 0;
        for (MeshVertex& vertex : group.vertices) {
            // The coordinates are multiplied in place, so a second call multiplies them again.
            vertex.u *= reach_u;
            vertex.v *= reach_v;
        }
    }
    return shape;
}

}  // namespace sample
