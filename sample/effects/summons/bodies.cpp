/*
 * Builds jointed figures of a bird, a beast, a dragon and a serpent from a few measures, and works
 * out the poses for a gallop and for a serpent laid along a path. Up is negative y and forward is
 * negative z throughout. The bird, beast and dragon builders shape a trunk and list the first
 * limbs, and then the helpers from anatomy.h hang wings, legs, necks and tails on them by name, so
 * a parent has to be there before its children. Beast and dragon are modelled at a fixed size and
 * scaled as the last step. The poses reach the limbs by the same names, so renaming a limb means
 * changing both.
 */
#include "sample/effects/summons/bodies.h"

namespace sample {
namespace {

Limb bird_head(const BirdPlan& plan) {
    const Point3 centre = bird_head_centre(plan);
    // Places on the head are given in its radii, so beak and crest grow with it.
    const auto at = [&](float x, float y, float z) { return centre + Point3{x, y, z} * plan.head; };
    MeshGroup head;
    add_ball(head, centre, Point3{1, 0.95f, 0.85f} * plan.head, 10, plan.plumage);
    add_horn(head, {at(0, 0.3f, -0.6f), at(0, 0.32f, -1.25f), at(0, 0.6f, -1.7f)}, 0.36f * plan.head, plan.beak);
    add_cone(head, at(0, 0.55f, -0.5f), at(0, 0.78f, -1.25f), 0.26f * plan.head, mix(plan.beak, BLACK, 0.25f));
    // The square lowers both outer feathers alike: their tips are 1.4 radii above the centre, the
    // middle one's 1.7.
    for (float x : {-1.0f, 0.0f, 1.0f})
        add_feather(head, at(0.2f * x, -0.7f, 0), at(0.8f * x, -1.7f + 0.3f * x * x, 0.9f),
                    Point3{0.22f, 0, 0.12f * x} * plan.head, plan.tips);
    return {"head", "neck", centre, {head}};
}

}  // namespace

// Shared by the builder and its callers, so that eyes and marks stay on the head whatever the
// plan. With the default plan the height is 250 + 1.7 * 190 + 150 + 0.4 * 130 = 775.
Point3 bird_head_centre(const BirdPlan& plan) {
    return {0, -(plan.legs + 1.7f * plan.trunk.y + plan.neck + 0.4f * plan.head), -0.55f * plan.trunk.z};
}

Figure bird_figure(const BirdPlan& plan) {
    const Point3 trunk = plan.trunk, root = {0, -plan.legs - trunk.y, 0};
    // In radii of the trunk from its middle, so 1 is on its surface along an axis.
    const auto at = [&](float x, float y, float z) { return root + Point3{x * trunk.x, y * trunk.y, z * trunk.z}; };
    const Point3 collar = at(0, -0.6f, -0.45f), rump = at(0, 0.2f, 0.8f);
    const Point3 nape = bird_head_centre(plan) + Point3{0, 0.5f * plan.head, 0};

    MeshGroup body, neck, tail;
    add_ball(body, root, trunk, 16, plan.plumage);
    // Paints the vertices that face forwards and down, within about 57 degrees of that direction,
    // whose cosine is 0.55.
    for (MeshVertex& vertex : body.vertices)
        if (dot(vertex.normal, {0, 0.6f, -0.8f}) > 0.55f) vertex.colour = vertex_colour(plan.breast);
    add_rod(neck, collar, nape, 0.7f * plan.head, 0.5f * plan.head, plan.breast, 8);
    // The tail follows the wings: when their rear edge points almost straight down, it hangs down
    // too. With the default of 0.9 it rises to the rear.
    const Point3 trailing = unit(Point3{0, plan.trailing.y > 0.95f ? 2.0f : -0.7f, 1}) * plan.tail;
    // The outermost feathers have 0.75 of the middle one's length and are spread by 0.45 of the
    // tail to either side. All five values are exact in binary, so comparing with 0.5 is reliable.
    for (float x : {-1.0f, -0.5f, 0.0f, 0.5f, 1.0f})
        add_feather(tail, rump, rump + trailing * (1 - 0.25f * x * x) + Point3{0.45f * x * plan.tail, 0, 0},
                    {0.1f * plan.tail, 0, 0}, std::abs(x) == 0.5f ? plan.plumage : plan.tips);

    // The rump has no shape of its own. It is there to give the tail a joint at the rear of the
    // trunk.
    Figure figure = {root,
                     {{"body", "root", collar, {body}},
                      {"neck", "body", nape, {neck}},
                      bird_head(plan),
                      {"rump", "body", rump},
                      {"tail", "rump", rump + trailing, {tail}}}};
    add_wings(figure, "body", {at(0.8f, -0.4f, -0.1f), plan.wing, plan.plumage, plan.tips, false, plan.trailing});
    const Point3 hip = at(0.45f, 0.7f, 0);
    // The legs hang from the root and not from the body, so they stay in place when the body
    // leans. The knee is halfway down and set back by a fifth of the leg, and the foot is on the
    // ground right below the hip.
    add_legs(
        figure, "root",
        {"leg", hip, {hip.x, hip.y / 2, 0.2f * plan.legs}, {hip.x, 0, 0}, 0.26f * trunk.x, plan.beak, plan.beak, true});
    if (plan.eyes != CLEAR)
        add_glowing_eyes(figure, "head", bird_head_centre(plan) + Point3{0.55f, -0.15f, -0.66f} * plan.head,
                         0.22f * plan.head, plan.eyes);
    return figure;
}

Figure beast_figure(const BeastPlan& plan) {
    const float girth = plan.girth;
    MeshGroup body;
    // Runs from the rear to the front, so the share 0.78, the widest, is at z = 700 - 0.78 * 1400
    // = -392, by the shoulders. Girth widens the trunk but doesn't lengthen it.
    add_spindle(body, {0, -800, 700}, {0, -790, -700},
                {{0, 0},
                 {0.07f, 170 * girth},
                 {0.25f, 225 * girth},
                 {0.5f, 195 * girth},
                 {0.78f, 250 * girth},
                 {0.94f, 180 * girth},
                 {1, 0}},
                10, plan.hide);
    add_ball(body, {0, -740, -330}, Point3{190 * girth, 240 * girth, 380}, 8, plan.belly);
    Figure figure = {{0, -800, 0}, {{"body", "root", {0, -880, -480}, {body}}, {"rump", "body", {0, -880, 620}}}};
    add_chain(figure, {"neck",
                       "body",
                       {{0, -1130, -640}, {0, -1340, -740}},
                       175 * girth,
                       110 * girth,
                       plan.hide,
                       plan.belly,
                       plan.mane});
    add_muzzle(figure, "neck1",
               {.length = 480,
                .colour = plan.hide,
                .chin = plan.belly,
                .eyes = plan.eyes,
                .horns = plan.horns,
                .fangs = plan.claws});
    add_chain(
        figure,
        {"tail", "rump", {{0, -900, 880}, {0, -760, 1100}, {0, -520, 1240}}, 70, 25, plan.mane, CLEAR, plan.mane});
    // `knee` shifts the knee along z: forwards on the forelegs, backwards on the hind ones.
    const auto add_pair = [&](const char* name, float z, float knee) {
        const float x = 150 * girth;
        add_legs(figure, "body",
                 {name, {x, -760, z}, {x, -390, z + knee}, {x, 0, z}, 115 * girth, plan.hide, plan.feet, plan.claws});
    };
    add_pair("fore", -450, -40);
    add_pair("hind", 480, 110);
    if (plan.six_legs) add_pair("mid", -60, -20);
    // A back height of 500 halves everything, the lengths given as plain numbers included.
    return scaled(figure, plan.back_height / 1000);
}

Pose galloping(int frame, float period, float degrees) {
    Pose pose = winding("tail", 3, {10, 0, 0}, frame, period);
    on_both_sides([&](const std::string& side, float sign) {
        // The lags are parts of a period: the hind legs are half a one apart from the forelegs.
        // The sign sets left and right 0.12 apart. The middle pair gets its turns whether or not
        // the beast has one.
        for (auto [leg, lag] : {std::pair("fore", 0.0f), {"mid", 0.25f}, {"hind", 0.5f}}) {
            pose.turns[side + leg] = {degrees * swing(frame, period, lag + 0.06f * sign), 0, 0};
            // One is added so that the turn never goes below 0: at 35 degrees the knee bends
            // between 0 and 56.
            pose.turns[side + leg + "_low"] = {0.8f * degrees * (1 + swing(frame, period, lag + 0.25f)), 0, 0};
        }
    });
    pose.turns["body"] = {0.14f * degrees * swing(frame, period), 0, 0};
    return pose;
}

Figure dragon_figure(const DragonPlan& plan) {
    const float girth = plan.girth;
    MeshGroup body;
    add_spindle(body, {0, -230, 90}, {0, -760, -50},
                {{0, 0}, {0.1f, 90 * girth}, {0.35f, 112 * girth}, {0.72f, 135 * girth}, {0.92f, 85 * girth}, {1, 0}},
                10, plan.hide);
    for (int plate = 0; plate < 5; plate++) {
        // Dividing by 4 puts the five plates from one end to the other, both included.
        const Point3 middle = between(Point3{0, -340, 20}, {0, -640, -70}, float(plate) / 4);
        add_ball(body, middle - Point3{0, 0, 30 * (girth - 1)}, {84 * girth, 56, 84 * girth}, 7, plan.belly);
        // This one points to the rear: from inside the trunk it comes out through the back, 260
        // behind the middle at girth 1, as a spine.
        add_feather(body, middle, middle + Point3{0, -60, 150 + 110 * girth}, {0, 40, 0}, plan.horns);
    }
    Figure figure = {{0, -350, 50}, {{"body", "root", {0, -700, -35}, {body}}}};
    add_chain(figure, {"neck",
                       "body",
                       {{0, -820, -45}, {0, -930, -85}, {0, -1000, -170}},
                       72 * girth,
                       48,
                       plan.hide,
                       plan.belly,
                       plan.horns});
    add_muzzle(figure, "neck2", {250, plan.hide, plan.belly, plan.eyes, plan.horns, plan.webs});
    // Tail and legs hang from the root; neck, arms and wings from the body, so they follow when it
    // leans.
    add_chain(figure, {"tail",
                       "root",
                       {{0, -210, 210}, {0, -110, 390}, {0, -70, 580}, {0, -90, 760}, {0, -170, 920}},
                       85 * girth,
                       10,
                       plan.hide,
                       plan.belly,
                       plan.horns,
                       {0, -1, 0.3f}});
    const float x = 105 * girth;
    add_legs(figure, "root",
             {"leg", {x, -340, 50}, {x + 50, -200, -70}, {x + 40, 0, 40}, 78 * girth, plan.hide, plan.horns, true});
    add_legs(
        figure, "body",
        {"arm", {x, -630, -50}, {x + 80, -520, -70}, {x + 40, -490, -200}, 44 * girth, plan.hide, plan.horns, true});
    // The span is in modelled units and is scaled with the rest, which makes it a share of the
    // height.
    if (plan.wing > 0) add_wings(figure, "body", {{60, -670, 50}, 1000 * plan.wing, plan.hide, plan.webs, true});
    return scaled(figure, plan.height / 1000);
}

Figure serpent_figure(const SerpentPlan& plan) {
    Figure figure;
    std::vector<Point3> spine;
    for (int coil = 1; coil <= plan.coils; coil++)
        spine.push_back({0, 0, plan.length * float(coil) / float(plan.coils)});
    add_muzzle(figure, "root", {3.8f * plan.radius, plan.hide, plan.belly, plan.eyes, plan.belly, plan.fins});
    add_chain(figure,
              {"coil", "root", spine, plan.radius, 0.3f * plan.radius, plan.hide, plan.belly, plan.fins, {0, -1, 0}});
    // The coils must have been added last, as the fluke goes onto whichever limb ends the list.
    // There must be at least one coil, or `spine` has no last point.
    MeshGroup& fluke = figure.limbs.back().groups.emplace_back();
    for (float y : {-1.0f, 0.0f, 1.0f})
        add_feather(fluke, spine.back(), spine.back() + Point3{0, 1.8f * y, 3} * plan.radius, {0, plan.radius / 2, 0},
                    plan.fins);
    return figure;
}

// Each coil is bent the shortest way from the one before, so the body doesn't twist.
Pose serpent_through(const Figure& serpent, const std::vector<Point3>& points) {
    // at() throws if there are no points.
    Pose pose = {.shift = points.at(0) - serpent.root};
    Turn turn;
    for (size_t n = 1; n < points.size(); n++) {
        // The next stretch is seen from the coil before, where straight on is +z, so the bend is
        // relative to that coil. Only directions count: the body passes through the points if they
        // are a coil's length apart.
        const Turn bend = turn_between({0, 0, 1}, (points[n] - points[n - 1]) * inverse(turn));
        pose.turns["coil" + std::to_string(n - 1)] = angles_of(bend);
        // The new bend comes first and then all earlier ones, which gives the direction of this
        // coil for the next round. Three points bend coil0 and coil1, and the coils after them
        // carry on straight.
        turn = bend * turn;
    }
    return pose;
}

}  // namespace sample
