// The two moorfowl: the teal one that runs into its foes, and the fat russet one that falls on them.
#include "sample/effects/summons/bodies.h"
#include "sample/effects/summons/frames.h"

namespace sample {
namespace {

using namespace sfx;

constexpr Colour INK = rgb(0x201828), HORN = rgb(0xF89830);
// Each side has its own, since groups with one texture would be joined.
constexpr int FIRST_EYE_TEXTURE = 0, FIRST_BADGE_TEXTURE = 2;

// The tables run from SMOKE_X1 to SMOKE_X9 and then from SMOKE_10 to SMOKE_16. Their number has to
// match the 16 frames of smoke below.
void add_dust(EffectFolder& folder, float gain) {
    std::vector<std::string> tables;
    for (int n = 1; n <= 16; n++) tables.push_back((n < 10 ? "SMOKE_X" : "SMOKE_") + std::to_string(n));
    add_single_frames(folder, tables, "DUST",
                      smoke({.texels = 48, .frames = 16, .colours = DUST, .anchor = Anchor::Low, .gain = gain}));
}

// Rings of these colours, from the rim inwards.
Picture roundel(const std::vector<std::pair<int, Colour>>& rings) {
    // The first colour fills the whole square, corners included, so the list must not be empty.
    // Later discs cover earlier ones, so the radii have to shrink along the list: 6 gives a disc
    // 12 texels wide, starting at 10.
    Picture picture(32, 32, rings[0].second);
    for (const auto& [radius, colour] : rings)
        fill_ellipse(picture, {16 - radius, 16 - radius, 2 * radius, 2 * radius}, colour);
    return picture;
}

// A shallow cone that shows a texture, and is white without it.
MeshGroup boss(Point3 centre, Point3 outward, float radius, int texture) {
    MeshGroup group = {.texture = texture};
    // The point of the cone is at `centre` and its rim 0.4 radii behind it. `outward` must have
    // length 1, or the depth changes with it.
    add_spindle(group, centre - outward * (0.4f * radius), centre, {{0, radius}, {1, 0}}, 10, WHITE);
    for (MeshVertex& vertex : group.vertices) {
        // Turned back out of the outward direction, a vertex has its place on the disc in x and y,
        // and its depth is dropped. At the rim that place is `radius` from the axis, which the
        // factor makes 0.48, so u and v stay between 0.02 and 0.98.
        const Point3 flat = (vertex.position - centre) * inverse(aimed_along(outward)) * (0.48f / radius);
        vertex.u = 0.5f + flat.x;
        vertex.v = 0.5f + flat.y;
    }
    return group;
}

// Its textured groups are a spot on either flank, and then the eyes.
Figure moorfowl(const BirdPlan& plan) {
    // Both plans in use leave `eyes` CLEAR, so bird_figure adds none and the bosses on the head
    // are the only ones.
    Figure figure = bird_figure(plan);
    for (float sign : {-1.0f, 1.0f}) {
        const Point3 flank = figure.root + Point3{1.04f * plan.trunk.x * sign, 0.15f * plan.trunk.y, 0};
        // The comparison counts as 0 or 1: the spot at -x gets texture 2 and the one at +x gets 3.
        // The eyes get 0 and 1 in the same way.
        shape_on(figure, "body") = boss(flank, {sign, 0, 0}, 0.32f * plan.trunk.x, FIRST_BADGE_TEXTURE + (sign > 0));
        const Point3 eye = bird_head_centre(plan) + Point3{0.42f * sign, -0.15f, -0.9f} * plan.head;
        shape_on(figure, "head") =
            boss(eye, unit(Point3{0.3f * sign, -0.1f, -1}), 0.37f * plan.head, FIRST_EYE_TEXTURE + (sign > 0));
    }
    return figure;
}

BattleModel with_markings(BattleModel model) {
    const Picture eye = roundel({{16, INK}, {14, WHITE}, {9, rgb(0x803818)}, {6, INK}});
    const Picture badge = roundel({{16, WHITE}, {12, rgb(0xD83858)}, {6, rgb(0xF8D848)}});
    // The order must agree with FIRST_EYE_TEXTURE and FIRST_BADGE_TEXTURE: the eyes at 0 and 1,
    // the badges at 2 and 3.
    model.textures = {eye, eye, badge, badge};
    return model;
}

Pose running(int frame) {
    Pose pose = beating(frame, 4, 25) + paired({{"wing", {0, -30, 0}}});
    on_both_sides([&](const std::string& side, float sign) {
        // The sign sets the legs against each other, so one goes forward as the other goes back.
        pose.turns[side + "leg"] = {55 * sign * swing(frame, 6), 0, 0};
        // The lower leg is a quarter of a stride apart from the upper one. Its turn runs from -50
        // to 0 degrees, so the knee bends one way only.
        pose.turns[side + "leg_low"] = {-25 - 25 * sign * swing(frame, 6, 0.25f), 0, 0};
    });
    // The head turns back by the 18 degrees that the body leans, which keeps it level. The
    // absolute value lifts the body twice in a stride of 6 frames, once for each leg.
    return pose + Pose{{{"body", {18, 0, 0}}, {"head", {-18, 0, 0}}}, 50 * std::abs(swing(frame, 6))};
}

// It turns over once on its way back.
Pose bouncing(int age) {
    // Called with ages 1 to 19, so the share ends at exactly 1. The lift is 5600 * 0.5 * 0.5 =
    // 1400 halfway and 0 at the end, where the turn is complete and the shift has reached 4750.
    const float share = float(age) / 19;
    return beating(age, 3, 50) +
           Pose{.lift = 5600 * share * (1 - share), .shift = {0, 0, 4750 * share}, .tilt = {-360 * share, 0, 0}};
}

// Its seat is to one side of the picture, and turned away from the eye.
Pose dazed(int frame) {
    // The head undoes the neck's 62 degrees, then nods and rolls a quarter of a period apart, so
    // it circles. Lowered by 300, the runner's trunk has its middle 140 above the ground instead
    // of 280 + 160 = 440.
    return paired({{"leg", {-100, 0, -15}}, {"wing", {0, 0, 25}}}) +
           Pose{
               .turns = {{"neck", {62, 0, 0}}, {"head", {-62 + 7 * swing(frame, 16), 0, 12 * swing(frame, 16, 0.25f)}}},
               .lift = -300,
               .shift = {0, 0, -760},
               .tilt = {0, 80, 0}};
}

BattleModel runner() {
    const BirdPlan plan = {.trunk = {170, 160, 220},
                           .legs = 280,
                           .neck = 120,
                           .head = 120,
                           .plumage = rgb(0x28B0B8),
                           .breast = rgb(0xF8F0D8),
                           .tips = rgb(0xE84868),
                           .beak = HORN};
    Figure figure = moorfowl(plan);
    // The ball of the head reaches 0.95 * 120 = 114 above its centre, so the mark floats just over
    // the crown. It has to exist before number_parts names it.
    add_mark(figure, "brow", "head", bird_head_centre(plan) + Point3{0, -138, -35});
    number_parts(figure, {{"brow", 13}});
    // It runs up to frame 64, bounces from 65 to 83, with ages 1 to 19, and sits dazed from 84 on.
    return with_markings(performing(figure, 4, 134, [](int frame) {
        return frame < 65 ? running(frame) : frame < 84 ? bouncing(frame - 64) : dazed(frame);
    }));
}

BattleModel plumper() {
    const Figure figure = moorfowl({.trunk = {2700, 2200, 2600},
                                    .legs = 100,
                                    .neck = 300,
                                    .head = 1150,
                                    .wing = 2600,
                                    .tail = 2800,
                                    .plumage = rgb(0xC86030),
                                    .breast = rgb(0xF8E0B0),
                                    .tips = rgb(0x38A0A8),
                                    .beak = HORN});
    const Pose falling = paired({{"leg", {-30, 0, -25}}}) + Pose{.turns = {{"head", {35, 0, 0}}}, .tilt = {60, 60, 0}};
    const auto squashed = [](float depth) {
        // The wings go up as the body goes down: a depth of 1500 raises them by 60 degrees, one of
        // 600 by 24.
        return paired({{"leg", {-80, 0, -40}}, {"wing", {0, 0, -depth / 25}}}) +
               Pose{.turns = {{"head", {-15, 0, 0}}}, .lift = -depth, .tilt = {0, -30, 0}};
    };
    // Until the cut it keeps well away from the eye, or it would not fit into the picture.
    const Act act = {{42, falling + Pose{.shift = {4700, -10500, 2350}}},
                     {43, falling},
                     {46, squashed(1500)},
                     {51, squashed(200)},
                     {56, squashed(900)},
                     {62, squashed(600)}};
    return with_markings(performing(figure, 30, 91, [&](int frame) {
        return pose_at(act, frame) + beating(frame, frame < 46 ? 4 : 14, frame < 46 ? 40 : 12);
    }));
}

// A jagged flash in three colours.
Picture bang() {
    Picture picture(256, 192);
    // From the largest to the smallest, since each layer is painted over the one before.
    for (const auto& [size, colour] :
         {std::pair(0.62f, INK), {0.57f, rgb(0xE83820)}, {0.44f, rgb(0xF8C828)}, {0.24f, WHITE}}) {
        std::vector<Point> corners;
        for (int n = 0; n < 26; n++) {
            // Odd corners are drawn in to 0.55 of the size and even ones reach out to 0.8 or more,
            // which makes 13 spikes. The chance depends on the corner's number and not on the
            // layer.
            const float reach = size * (n % 2 ? 0.55f : 0.8f + 0.2f * chance(n)), angle = float(n) * 360 / 26 * DEGREE;
            corners.push_back({128 + int(126 * reach * std::cos(angle)), 82 + int(82 * reach * std::sin(angle))});
        }
        fill_polygon(picture, corners, colour);
    }
    return picture;
}

std::vector<Picture> rolling_eye() {
    std::vector<Picture> frames(8, Picture(64, 64));
    // Eight steps of 45 degrees make a full turn, so the last frame leads back into the first.
    for (int frame = 0; frame < 8; frame++) {
        for (int step = 0; step < 90; step++) {
            // The blots wind outwards in a spiral of about one and three quarter turns. The last
            // radius is 0.29 * 89 = 25.8, so with their width of 5 they stay inside the 64 texels.
            const float radius = 0.29f * float(step), angle = float(7 * step + 45 * frame) * DEGREE;
            fill_ellipse(frames[frame], {29 + int(radius * std::cos(angle)), 29 + int(radius * std::sin(angle)), 5, 5},
                         INK);
        }
    }
    return frames;
}

}  // namespace

void moorfowl_creatures(EffectFolder& folder) {
    folder.creature("RUNNER", runner());
    folder.creature("PLUMPER", plumper());
}

void running_bird(EffectFolder& folder) {
    add_dust(folder, 0.4f);
    folder.sprites("STARS", {"STARS"}, star({.texels = 56, .colours = GOLD, .gain = 1.5f, .count = 5}));
    folder.sprites("EYE_1", "EYES", rolling_eye());
    folder.page("BOOM_A").paint({0, 0}, bang(), 8);

    Notes steps;
    // Twenty knocks, from 0 to 3.8, that alternate between 52 and 55.
    for (int step = 0; step < 20; step++) steps = steps + later(0.2 * step, knock(52 + step % 2 * 3, 0.12));
    folder.sound(589, steps);
    folder.sound(590, later(1.3, cry(80, 0.5)));
    folder.sound(591, later(2.8, whoosh(60, 1.2)));
    folder.sound(592, boom(48, 1.2) + clang(66, 0.6));
    folder.sound(593, later(0.2, fall(84, 1)) + later(1.25, thud(50, 0.3)));
    folder.sound(594, later(1.5, warble(88, 1.8)));
}

void falling_bird(EffectFolder& folder) {
    add_dust(folder, 0.33f);
    // Up is negative y, so the ring lies 10 above the ground plane and not in it.
    folder.model("RING_1", 200, moved(flat_ring({.radius = 2200, .inner = 1500, .colours = AMBER}), {0, -10, 0}));
    folder.sound(507, fall(90, 3));
    folder.sound(508, later(2, cry(58, 0.8)));
    folder.sound(509, later(3, boom(34, 2) + quake(30, 2)));
}

}  // namespace sample
