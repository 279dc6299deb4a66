// The body of all summoned creatures that are shaped like a person.
#include "sample/effects/summons/bodies.h"

namespace sample {
namespace {

// All parts here are drawn for a body 1000 high that stands on y = 0, with up along -y and the
// face towards -z.
Limb giant_head(const GiantPlan& plan) {
    MeshGroup head;
    add_ball(head, {0, -915, 0}, {62, 78, 66}, 10, plan.skin);
    add_cone(head, {0, -902, -58}, {0, -930, -65}, 11, plan.skin);
    add_ball(head, {0, -878, -52}, {15, 5, 8}, 4, mix(plan.skin, rgb(0x701830), 0.7f));
    // This ball sits 16 further back than the skull, so the face stays free. With a helm it is
    // metal, and the hair colour goes to the plume instead.
    add_ball(head, {0, -935, 16}, {70, 68, 68}, 10, plan.attire & HELM ? plan.trim : plan.hair);
    if (plan.attire & HELM) add_feather(head, {0, -980, -40}, {0, -1060, 170}, {0, 40, 14}, plan.hair);
    if (plan.attire & BEARD)
        add_spindle(head, {0, -890, -36}, {0, -660, -110}, {{0, 0}, {0.08f, 52}, {0.45f, 48}, {1, 0}}, 6, plan.hair);
    // Five places from side to side. `depth` is 1 in the middle, 0.75 at the halves and 0 at the
    // ends, which bends both rows round the head: tresses furthest back in the middle, crown
    // points furthest forward and highest there.
    for (float x : {-1.0f, -0.5f, 0.0f, 0.5f, 1.0f}) {
        const float depth = 1 - x * x;
        if (plan.attire & TRESSES)
            add_spindle(head, {52 * x, -960, 20 + 30 * depth}, {125 * x, -560 + 40 * depth, 90 + 50 * depth},
                        {{0, 0}, {0.15f, 30}, {0.6f, 36}, {1, 0}}, 5, plan.hair);
        if (plan.attire & CROWN)
            add_cone(head, {52 * x, -965, -8 - 36 * depth}, {100 * x, -1050 - 60 * depth, -10 - 50 * depth}, 19,
                     plan.trim);
    }
    for (float s : {-1.0f, 1.0f})
        if (plan.attire & RAM_HORNS)
            add_horn(head, {{40 * s, -960, 0}, {125 * s, -990, 20}, {170 * s, -1060, -10}, {130 * s, -1150, -60}}, 32,
                     plan.trim);
    return {"head", "body", {0, -1000, 0}, {head}};
}

// Girth widens the trunk but leaves its heights alone, so the head and the arms still meet it.
Limb giant_trunk(const GiantPlan& plan) {
    const float girth = plan.girth;
    MeshGroup body;
    add_tube(body,
             {{{0, -840, 0}},
              {{0, -805, 0}, 105 * girth, 55 * girth},
              {{0, -720, -6}, 112 * girth, 78 * girth},
              {{0, -580, 0}, 70 * girth, 56 * girth},
              {{0, -480, 0}, 84 * girth, 62 * girth}},
             10, plan.attire & BARE_CHEST ? plan.skin : plan.cloth);
    add_rod(body, {0, -810, 0}, {0, -870, 0}, 34 * girth, 28, plan.skin);
    add_tube(body, {{{0, -826, 0}, 50 * girth, 44 * girth}, {{0, -785, -4}, 92 * girth, 70 * girth}}, 10, plan.trim);
    add_feather(body, {0, -790, -68 * girth}, {0, -690, -88 * girth}, {26, 0, 0}, plan.trim);
    // The mantle is three panels side by side. They are 70 apart and 90 wide at the top, 150 apart
    // and 170 wide at the bottom, so they overlap by 20 all the way down and show no slit.
    for (float x : {-1.0f, 0.0f, 1.0f})
        if (plan.attire & MANTLE)
            add_plate(body,
                      {{(70 * x - 45) * girth, -810, 50 * girth},
                       {(70 * x + 45) * girth, -810, 50 * girth},
                       {(150 * x + 85) * girth, -110, 200 * girth},
                       {(150 * x - 85) * girth, -110, 200 * girth}},
                      {0, 0, 16}, mix(plan.cloth, BLACK, 0.3f));
    return {"body", "root", {0, -850, 0}, {body}};
}

// A gown reaches to 40 above the ground and flares to 200; a plain skirt ends at 330 above it. The
// rings are flatter from front to back, by 0.8.
Limb giant_skirt(const GiantPlan& plan) {
    const float girth = plan.girth, hem = plan.attire & GOWN ? -40 : -330, flare = plan.attire & GOWN ? 200 : 125;
    const auto ring = [&](float y, float radius) { return Ring{{0, y, 0}, radius * girth, 0.8f * radius * girth}; };
    MeshGroup skirt;
    add_tube(skirt, {ring(-560, 78), ring(-510, 92)}, 10, plan.trim);
    add_tube(skirt, {ring(-510, 88), ring(-430, 108), ring(hem - 30, flare - 7)}, 10, plan.cloth);
    // The trim turns under at the hem and runs in to radius 0, so the skirt is closed when seen
    // from below.
    add_tube(skirt, {ring(hem - 30, flare - 7), ring(hem, flare), ring(hem - 30, 0)}, 10, plan.trim);
    return {"skirt", "root", {0, hem, 0}, {skirt}};
}

// `sign` mirrors the arm across x = 0. Only the sideways parts take it, so both arms bend alike.
void add_arm(Figure& figure, const GiantPlan& plan, const std::string& side, float sign) {
    const float girth = plan.girth;
    const Point3 shoulder = {122 * girth * sign, -780, 0}, elbow = shoulder + Point3{35 * sign, 160, 10};
    const Point3 hand = shoulder + Point3{50 * sign, 320, -10};
    MeshGroup upper, lower;
    add_rod(upper, shoulder, elbow, 40 * girth, 29 * girth, plan.skin);
    if (plan.attire & PAULDRONS) {
        add_ball(upper, shoulder, Point3{58, 46, 56} * girth, 7, plan.trim);
        add_cone(upper, shoulder, shoulder + Point3{95 * sign, -85, 0} * girth, 30 * girth, plan.trim);
    }
    add_rod(lower, elbow, hand, 31 * girth, 20 * girth, plan.skin);
    // A band from 45 to 72 percent of the forearm, slightly thicker than the arm there so that it
    // lies outside the skin.
    add_rod(lower, between(elbow, hand, 0.45f), between(elbow, hand, 0.72f), 33 * girth, 29 * girth, plan.trim);
    add_ball(lower, hand, Point3{28, 36, 30} * girth, 6, plan.skin);
    // The shoulder has no shape, but its end is the point about which the upper arm turns. Each
    // limb is pushed after its parent.
    figure.limbs.push_back({side + "shoulder", "body", shoulder});
    figure.limbs.push_back({side + "arm", side + "shoulder", elbow, {upper}});
    figure.limbs.push_back({side + "forearm", side + "arm", hand, {lower}});
}

}  // namespace

// The plan's height comes in only at the end, where everything is scaled at once. Whoever adds
// ornaments to the result must use final sizes, or scale them by height / 1000 first.
Figure giant_figure(const GiantPlan& plan) {
    Figure figure = {{0, -480, 0}, {giant_trunk(plan), giant_head(plan), giant_skirt(plan)}};
    add_glowing_eyes(figure, "head", {25, -920, -55}, 11, plan.eyes);
    on_both_sides([&](const std::string& side, float sign) { add_arm(figure, plan, side, sign); });
    const float x = 48 * plan.girth;
    // Under a gown there are no legs at all, so such a figure has no "leg" limbs to pose.
    if (!(plan.attire & GOWN))
        add_legs(figure, "root",
                 {"leg", {x, -470, 0}, {x + 10, -250, -15}, {x + 15, 0, 0}, 56 * plan.girth, plan.skin, plan.trim});
    return scaled(figure, plan.height / 1000);
}

}  // namespace sample
