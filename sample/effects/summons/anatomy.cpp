/*
 * Builds the parts of creatures onto a Figure and makes the poses that move them. A limb runs from
 * its parent's tip to its own, so the parent has to be in the figure before anything is hung on
 * it. Builders gather the meshes of a limb and push it under a composed name; `winding` and
 * `beating` compose the same names, and the two have to be kept in step. Sizes follow one measure
 * of the part, such as a wing's span or a muzzle's length, and the front is towards -z.
 */
#include "sample/effects/summons/anatomy.h"

namespace sample {
namespace {

constexpr Colour IVORY = rgb(0xF8F0DC), GULLET = rgb(0x801828);

Point3 tip_of(Figure& figure, const std::string& limb) {
    return limb == "root" ? figure.root : limb_of(figure, limb).tip;
}

// A row of feathers along a bone, fanning out from one direction to another.
void add_feather_row(MeshGroup& group, Point3 from, Point3 to, Point3 first, Point3 last, const Wings& wings) {
    constexpr int FEATHERS = 5;
    for (int n = 0; n < FEATHERS; n++) {
        const float share = float(n) / (FEATHERS - 1);
        const Point3 base = between(from, to, share), way = between(first, last, share);
        // The bone must not run along `trailing`, as their cross product would then be zero and
        // give no direction.
        const Point3 normal = unit(cross(to - from, wings.trailing));
        const Point3 across = unit(cross(way, normal)) * (0.075f * wings.span);
        add_feather(group, base, base + way, across, mix(wings.tips, wings.colour, n % 2 ? 0.25f : 0));
        for (float face : {-0.012f, 0.012f})
            add_feather(group, base, base + way * 0.58f + normal * (face * wings.span), across, wings.colour);
    }
}

// Skin between fingers that fan out from a joint, with a hollow rear edge.
void add_web(MeshGroup& group, Point3 joint, const std::vector<Point3>& fingers, const Wings& wings) {
    for (size_t n = 1; n < fingers.size(); n++) {
        const Point3 hollow = between(between(fingers[n - 1], fingers[n], 0.5f), joint, 0.2f);
        const Point3 bulge = unit(cross(fingers[n - 1] - joint, fingers[n] - joint)) * (0.015f * wings.span);
        add_plate(group, {joint, fingers[n - 1], hollow, fingers[n]}, bulge, wings.tips);
        // The last finger gets no bone here. In add_wings it runs along the arm's rod or along a
        // finger that the inner web has already drawn.
        add_cone(group, joint, fingers[n - 1], 0.022f * wings.span, wings.colour);
    }
}

}  // namespace

void add_feather(MeshGroup& group, Point3 base, Point3 tip, Point3 across, Colour colour) {
    const Point3 widest = between(base, tip, 0.6f);
    add_plate(group, {base, widest + across, tip, widest - across},
              unit(cross(tip - base, across)) * (0.15f * length(across)), colour);
}

void add_horn(MeshGroup& group, const std::vector<Point3>& points, float radius, Colour colour) {
    // A horn needs two points or more. With three and a radius of 8, `step` is 4: the first piece
    // goes from 8 to 4 and the cone ends the horn from 4.
    const float step = radius / float(points.size() - 1);
    for (size_t n = 1; n + 1 < points.size(); n++, radius -= step)
        add_rod(group, points[n - 1], points[n], radius, radius - step, colour, 5);
    add_cone(group, points.end()[-2], points.back(), radius, colour);
}

void add_glowing_eyes(Figure& figure, const std::string& limb, Point3 left_eye, float radius, Colour colour) {
    MeshGroup eyes;
    for (float sign : {-1.0f, 1.0f}) {
        const Point3 eye = on_side(left_eye, sign), slant = on_side(Point3{1.3f, -0.5f, 0.6f} * radius, sign);
        add_spindle(eyes, eye - slant, eye + slant, {{0, 0}, {0.5f, 0.75f * radius}, {1, 0}}, 5, colour);
    }
    shape_on(figure, limb) = glowing(eyes);
}

void add_chain(Figure& figure, const Chain& chain) {
    std::string parent = chain.parent;
    const auto radius_at = [&](size_t n) {
        // Dividing by the number of links makes one link end as thick as the next begins: four
        // links from 100 to 20 pass through 80, 60 and 40.
        return between(chain.first_radius, chain.last_radius, float(n) / float(chain.points.size()));
    };
    for (size_t n = 0; n < chain.points.size(); n++) {
        const Point3 from = tip_of(figure, parent), to = chain.points[n], along = unit(to - from);
        // Taking out the share along the link leaves `back` square to it; chain.back must not run
        // along the link itself.
        const Point3 back = unit(chain.back - along * dot(chain.back, along));
        const float radius = radius_at(n), next = radius_at(n + 1);
        MeshGroup link;
        add_rod(link, from, to, radius, next, chain.colour, 8);
        // Set off by 0.36 and 0.78 thick, the belly reaches 1.14 radii from the bone and so shows
        // through the link on that side alone.
        if (chain.belly != CLEAR)
            add_rod(link, from - back * (0.36f * radius), to - back * (0.36f * next), 0.78f * radius, 0.7f * next,
                    chain.belly);
        for (float share : {0.1f, 0.6f}) {
            const Point3 foot = between(from, to, share);
            if (chain.spines != CLEAR)
                add_feather(link, foot, between(from, to, share + 0.2f) + back * (2 * radius), along * (0.45f * radius),
                            chain.spines);
        }
        const std::string name = chain.name + std::to_string(n);
        // std::exchange gives this limb the old parent and makes its own name the parent for the
        // next link.
        figure.limbs.push_back({name, std::exchange(parent, name), to, {link}});
    }
}

Pose winding(const std::string& name, int links, Point3 degrees, int frame, float period) {
    Pose pose;
    // Names match those of add_chain. The shift of 0.14 from link to link makes a wave of it
    // rather than one stiff swing.
    for (int n = 0; n < links; n++)
        pose.turns[name + std::to_string(n)] = degrees * swing(frame, period, 0.14f * float(n));
    return pose;
}

void add_wings(Figure& figure, const std::string& parent, const Wings& wings) {
    on_both_sides([&](const std::string& side, float sign) {
        const Point3 out = {sign * wings.span, 0, 0}, rear = unit(wings.trailing) * wings.span;
        const Point3 shoulder = on_side(wings.shoulder, sign), wrist = shoulder + out * 0.38f - rear * 0.16f;
        const Point3 tip = shoulder + out - rear * 0.14f;
        MeshGroup inner, outer;
        add_rod(inner, shoulder, wrist, 0.05f * wings.span, 0.035f * wings.span, wings.colour);
        if (wings.leathern) {
            const Point3 middle = wrist + rear * 0.6f;
            add_web(inner, wrist, {middle, shoulder + rear * 0.35f, shoulder}, wings);
            add_web(outer, wrist, {tip, wrist + out * 0.55f + rear * 0.3f, wrist + out * 0.3f + rear * 0.54f, middle},
                    wings);
            add_cone(outer, wrist, wrist - rear * 0.13f, 0.025f * wings.span, IVORY);
        } else {
            const Point3 knuckle = between(wrist, tip, 0.3f), middle = rear * 0.46f + out * 0.08f;
            add_cone(outer, wrist, between(wrist, tip, 0.6f), 0.04f * wings.span, wings.colour);
            add_feather_row(inner, shoulder, wrist, rear * 0.3f, middle, wings);
            // The outer row starts about where the inner one ended, and its last feather, going
            // from the knuckle by tip - knuckle, comes out close to the wing's tip.
            add_feather_row(outer, wrist, knuckle, middle + out * 0.1f, tip - knuckle + rear * 0.02f, wings);
        }
        const std::string name = side + wings.prefix + "wing";
        // The base has no shape. It brings the joint to the shoulder, so that the wing turns there
        // and not at the parent's tip.
        figure.limbs.push_back({name + "base", parent, shoulder});
        figure.limbs.push_back({name, name + "base", wrist, {inner}});
        figure.limbs.push_back({name + "tip", name, tip, {outer}});
    });
}

Pose beating(int frame, float period, float degrees, const std::string& prefix) {
    // The outer part swings 0.7 as far and out of step by 0.15: 30 degrees at the shoulder go with
    // 21 at the wrist.
    return paired({{prefix + "wing", {0, 0, degrees * swing(frame, period)}},
                   {prefix + "wingtip", {0, 0, 0.7f * degrees * swing(frame, period, 0.15f)}}});
}

void add_muzzle(Figure& figure, const std::string& parent, const Muzzle& muzzle) {
    const Point3 nape = tip_of(figure, parent);
    const float size = muzzle.length;
    const auto at = [&](float x, float y, float z) { return nape + Point3{x, y, z} * size; };
    MeshGroup head, jaw;
    add_ball(head, at(0, -0.06f, -0.16f), Point3{0.26f, 0.24f, 0.32f} * size, 8, muzzle.colour);
    add_rod(head, at(0, -0.05f, -0.3f), at(0, -0.02f, -0.92f), 0.19f * size, 0.115f * size, muzzle.colour);
    add_rod(jaw, at(0, 0.13f, -0.12f), at(0, 0.14f, -0.86f), 0.15f * size, 0.07f * size, muzzle.chin);
    add_feather(jaw, at(0, -0.02f, -0.2f), at(0, 0.05f, -0.8f), {0.07f * size, 0, 0}, GULLET);
    for (float s : {-1.0f, 1.0f}) {
        add_cone(head, at(0.1f * s, -0.2f, -0.46f), at(0.3f * s, -0.34f, -0.08f), 0.06f * size, muzzle.chin);
        for (float z : {-0.55f, -0.7f, -0.86f})
            if (muzzle.fangs) add_cone(head, at(0.1f * s, 0.04f, z), at(0.1f * s, 0.22f, z), 0.035f * size, IVORY);
        if (muzzle.horns != CLEAR)
            add_horn(head, {at(0.14f * s, -0.2f, -0.08f), at(0.3f * s, -0.46f, 0.2f), at(0.26f * s, -0.8f, 0.36f)},
                     0.085f * size, muzzle.horns);
        for (float y : {-0.36f, -0.04f, 0.28f})
            if (muzzle.frill != CLEAR)
                add_feather(head, at(0.18f * s, 0, -0.1f), at(0.68f * s, y, 0.26f), {0, 0.13f * size, 0}, muzzle.frill);
    }
    // The head's tip is put where the jaw hinges, not at the snout, because the jaw starts from
    // it. The eyes come last, as they hang on "head".
    figure.limbs.push_back({"head", parent, at(0, 0.08f, -0.1f), {head}});
    figure.limbs.push_back({"jaw", "head", at(0, 0.08f, -0.9f), {jaw}});
    add_glowing_eyes(figure, "head", at(0.18f, -0.14f, -0.39f), 0.06f * size, muzzle.eyes);
}

void add_legs(Figure& figure, const std::string& parent, const Legs& legs) {
    on_both_sides([&](const std::string& side, float sign) {
        const Point3 hip = on_side(legs.hip, sign), knee = on_side(legs.knee, sign);
        const float radius = legs.radius;
        // The ankle stands 0.4 of the radius above the foot, so that the ball round it, which
        // reaches 0.42 down, rests about at the given point.
        const Point3 ankle = on_side(legs.foot, sign) - Point3{0, 0.4f * radius, 0};
        MeshGroup upper, lower;
        add_rod(upper, hip, knee, radius, 0.55f * radius, legs.colour);
        add_rod(lower, knee, ankle, 0.5f * radius, 0.36f * radius, legs.colour);
        // With claws the foot takes the leg's colour, and `feet` colours the claws instead.
        add_ball(lower, ankle, Point3{0.55f, 0.42f, 0.7f} * radius, 6, legs.claws ? legs.colour : legs.feet);
        for (float x : {-0.8f, 0.0f, 0.8f})
            if (legs.claws) add_cone(lower, ankle, ankle + Point3{x, 0.35f, -1.6f} * radius, 0.36f * radius, legs.feet);
        const std::string name = side + legs.name;
        figure.limbs.push_back({name + "_top", parent, hip});
        figure.limbs.push_back({name, name + "_top", knee, {upper}});
        figure.limbs.push_back({name + "_low", name, on_side(legs.foot, sign), {lower}});
    });
}

}  // namespace sample
