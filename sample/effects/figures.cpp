#include "sample/effects/figures.h"

#include "sample/figure.h"
#include "sample/numbers.h"

namespace sample {
namespace {

Point3 point_of(Triple place) { return {place.x, place.y, place.z}; }

// Groups of one kind become one, which is drawn at the cost of one.
Form merged(Form shape) {
    std::vector<MeshGroup> groups;
    for (const MeshGroup& group : shape.mesh.groups) {
        const auto alike = std::ranges::find_if(groups, [&](const MeshGroup& other) {
            return other.texture == group.texture && other.blend_mode == group.blend_mode &&
                   other.two_sided == group.two_sided;
        });
        if (alike == groups.end()) {
            groups.push_back(group);
            continue;
        }
        for (auto triangle : group.triangles) {
            for (uint16_t& corner : triangle) corner += uint16_t(alike->vertices.size());
            alike->triangles.push_back(triangle);
        }
        alike->vertices.insert(alike->vertices.end(), group.vertices.begin(), group.vertices.end());
    }
    shape.mesh.groups = std::move(groups);
    return shape;
}

Form copies(int count, Triple whole_turn, const std::function<Form(int)>& spoke) {
    Form all;
    for (int n = 0; n < count; n++) all = all + turned(spoke(n), whole_turn * (float(n) / float(count)));
    return merged(all);
}

}  // namespace

ColourRamp painted(uint32_t colour) {
    const auto towards = [&](Colour other, float share) {
        return vertex_colour(mix(rgb(colour), other, share)) & 0xFFFFFF;
    };
    return {{towards(BLACK, 0.7f), towards(BLACK, 0.32f), colour, towards(WHITE, 0.5f)}};
}

Form from_both_sides(Form shape) {
    for (MeshGroup& group : shape.mesh.groups) group.two_sided = true;
    return shape;
}

Form wheel_of(int count, const std::function<Form(int)>& spoke) { return copies(count, {0, 360, 0}, spoke); }
Form rosette_of(int count, const std::function<Form(int)>& spoke) { return copies(count, {0, 0, 360}, spoke); }

Form burr(int count, const FormStyle& style) {
    Form all;
    for (int n = 0; n < count; n++) {
        FormStyle own = style;
        own.height *= 0.6f + 0.4f * chance(n, style.seed);
        own.seed = n;
        const float from_the_top = std::acos(1 - float(2 * n + 1) / float(count)) * 180 / PI;
        all = all + turned(spike(own), {from_the_top, 137.5f * float(n), 0});
    }
    return merged(all);
}

Form plate(const std::vector<Triple>& outline, float thickness, const ColourRamp& colours) {
    std::vector<Point3> points;
    for (Triple place : outline) points.push_back(point_of(place));
    MeshGroup group;
    add_plate(group, points, {0, 0, thickness / 2}, WHITE);
    return faceted(shape_of(group), colours, 1.1f);
}

Form solid_ball(Triple centre, Triple radii, const ColourRamp& colours, int sides) {
    MeshGroup group;
    add_ball(group, point_of(centre), point_of(radii), sides, WHITE);
    return faceted(shape_of(group), colours);
}

Form solid_rod(Triple from, Triple to, float from_radius, float to_radius, const ColourRamp& colours, int sides) {
    MeshGroup group;
    add_rod(group, point_of(from), point_of(to), from_radius, to_radius, WHITE, sides);
    return faceted(shape_of(group), colours);
}

Form whirl(int arms, float turns, const FormStyle& style) {
    return wheel_of(arms, [&](int) {
        return surface(16, 2, style.colours, [&](float along, float across) {
            const float angle = 2 * PI * (turns * along + 0.7f * across / float(arms));
            const float radius = std::lerp(style.inner, style.radius, along);
            const float level = across == 0.5f ? std::sqrt(4 * along * (1 - along)) : 0;
            return SurfacePoint{{radius * std::cos(angle), -style.height * along, radius * std::sin(angle)},
                                style.gain * level};
        });
    });
}

Form in_cell(Form shape, float u, float v) {
    for (MeshGroup& group : shape.mesh.groups) {
        for (MeshVertex& vertex : group.vertices) {
            vertex.u += u;
            vertex.v += v;
        }
    }
    return shape;
}

}  // namespace sample
