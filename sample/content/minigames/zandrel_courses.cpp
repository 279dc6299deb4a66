// The two courses: where they run, and what happens at their points.
#include "sample/content/minigames/zandrel_parts.h"

namespace sample::race {

// The game has a starter and more at fixed places, so the home straights lie where those are.
const CoursePlan MEADOWS = {
    .points = LONG_RACE_POINTS,
    .waypoints = {{-3459, 10, -8772},
                  {2000, 10, -8772},
                  {7500, 60, -8000},
                  {12500, 220, -5200},
                  {13500, 380, -500},
                  {10500, 500, 3200},
                  {6000, 420, 3500},
                  {2000, 260, 6000},
                  {-3000, 140, 7000},
                  {-7500, 140, 4500},
                  {-11500, 260, 3000},
                  {-14500, 180, -1000},
                  {-13500, 30, -6000},
                  {-9000, 10, -8772}},
    .season = {rgb(0xD8B078), rgb(0x68B048), rgb(0x489850), rgb(0x2C7848), rgb(0x78B838), rgb(0x7898C0), rgb(0xD8ECF8),
               rgb(0x4888E0)},
    .mud = {285, 323},
    .ford = {705, 734},
    .camera_spacing = 64,
    .sounds =
        {{14, 5}, {120, 6}, {285, 19}, {304, 20}, {400, 7}, {520, 12}, {560, 13}, {705, 11}, {860, 8}, {1080, 21}},
    .objects =
        {{1172, 11}, {1173, 12}, {1174, 2}, {300, 4}, {1114, 9}, {1142, 10}},  // arch, garland, starter, mill, hoops
    .triggers = {{1085, 8}, {1110, 9}},
    .has_arch = true,
    .sprites = {{{16, 26}, 4, Motif::Oak, false, {60, 260}},
                {{32, 53}, 6, Motif::Glow, false, {690, 750}},
                {{63, 80}, 9, Motif::Poplar, false, {340, 660}},
                {{101, 114}, 16, Motif::Onlookers, true, {1140, 1168}},
                {{133, 143}, 21, Motif::Onlookers, true, {0, 30}},
                {{144, 154}, 22, Motif::Bush, true, {420, 620}},
                {{168, 189}, 25, Motif::Pennant, false, {990, 1135}},
                {{239, 251}, 34, Motif::Oak, false, {770, 980}}},
    .first_large_sprite = "OD",
    .first_small_sprite = "PU",
    .sprite_pictures = 36,
};

const CoursePlan DUSK = {
    .points = SHORT_RACE_POINTS,
    .waypoints = {{2422, 281, -1350},
                  {7000, 281, -1350},
                  {11000, 220, 600},
                  {11500, 100, 5000},
                  {7500, 60, 8000},
                  {3000, 180, 6500},
                  {-1500, 320, 5600},
                  {-6000, 440, 7800},
                  {-10500, 440, 6500},
                  {-12000, 340, 2200},
                  {-8500, 281, -1000},
                  {-3000, 281, -1350}},
    .season = {rgb(0xC08868), rgb(0x909040), rgb(0x987040), rgb(0xC84828), rgb(0xE89828), rgb(0x785888), rgb(0xFFB878),
               rgb(0x403880)},
    .mud = {570, 605},
    .ford = {270, 296},
    .camera_spacing = 50,
    .sounds = {{14, 5}, {120, 6}, {270, 10}, {420, 12}, {570, 13}, {820, 18}},
    // The starter, and seven gems in the sky
    .objects = {{936, 1}, {900, 9}, {901, 10}, {902, 11}, {903, 12}, {904, 13}, {905, 14}, {906, 15}},
    .has_arch = false,
    .sprites = {{{0, 2}, 0, Motif::Glow, true, {272, 294}},
                {{3, 13}, 1, Motif::Onlookers, true, {908, 932}},
                {{14, 22}, 2, Motif::Onlookers, true, {0, 26}},
                {{34, 41}, 3, Motif::Poplar, true, {60, 240}},
                {{52, 71}, 4, Motif::Oak, true, {320, 780}},
                {{73, 89}, 6, Motif::Pennant, true, {800, 902}}},
    .first_large_sprite = "NW",
    .first_small_sprite = "PN",
    .sprite_pictures = 7,
};

namespace {

constexpr float POINT_SPACING = 60;
constexpr int LOOK_AHEAD = 130, FIRST_CAMERA_POINT = 40, SPACED_CAMERAS = 17;
constexpr Colour MIST = rgb(0xB8D0E0);

// A closed curve through the waypoints, in many small steps.
std::vector<Point3> curve_through(const std::vector<Point3>& waypoints) {
    constexpr int STEPS = 200;
    const size_t count = waypoints.size();
    std::vector<Point3> curve;
    for (size_t leg = 0; leg < count; leg++) {
        const Point3 a = waypoints[(leg + count - 1) % count], b = waypoints[leg];
        const Point3 c = waypoints[(leg + 1) % count], d = waypoints[(leg + 2) % count];
        for (int step = 0; step < STEPS; step++) {
            const float t = float(step) / STEPS;
            curve.push_back(b + ((c - a) + (a * 2 - b * 5 + c * 4 - d + ((b - c) * 3 + d - a) * t) * t) * (t / 2));
        }
    }
    curve.push_back(curve.front());
    return curve;
}

// Evenly spaced. The curve is stretched about the finish until the points are as far apart as the birds need them.
std::vector<Point3> middle_line(const CoursePlan& plan) {
    const std::vector<Point3> curve = curve_through(plan.waypoints);
    std::vector<float> way = {0};
    for (size_t i = 1; i < curve.size(); i++) way.push_back(way.back() + length(curve[i] - curve[i - 1]));

    const float spacing = way.back() / float(plan.points);
    std::vector<Point3> line(plan.points);
    for (int step = 0; step < plan.points; step++) {
        const float wanted = spacing * float(step);
        const size_t next = std::ranges::upper_bound(way, wanted) - way.begin();
        const Point3 place =
            curve[next] + (curve[next - 1] - curve[next]) * ((way[next] - wanted) / (way[next] - way[next - 1]));
        line[(plan.finish() + step) % plan.points] = curve[0] + (place - curve[0]) * (POINT_SPACING / spacing);
    }
    return line;
}

void add_events(const CoursePlan& plan, std::vector<RacePoint>& points) {
    for (auto [point, number] : plan.sounds) points[point].sound_event = number;
    for (auto [point, number] : plan.objects) points[point].object = number;
    for (auto [point, number] : plan.triggers) points[point].trigger = number;
    for (int camera = 0, point = 0; camera < SPACED_CAMERAS; camera++) {
        // A follow view keeps the pace of the chase before it, and would lose the bird if the two lasted long.
        const bool follows = camera % 5 == 2, ends_following = camera % 5 == 3;
        point = follows ? point + 14 : ends_following ? point + 30 : FIRST_CAMERA_POINT + camera * plan.camera_spacing;
        points[point].camera_event = camera + 1;
    }
    points[plan.finish() - 62].camera_event = SPACED_CAMERAS + 1;
    points[plan.finish() - 22].camera_event = SPACED_CAMERAS + 2;
}

}  // namespace

RaceCourse lay_track(const CoursePlan& plan) {
    const std::vector<Point3> line = middle_line(plan);
    RaceCourse course;
    for (int point = 0; point < plan.points; point++) {
        const Point3 ahead = line[(point + 1) % plan.points] - line[(point + plan.points - 1) % plan.points];
        const Point3 to_the_right = unit({-ahead.z, 0, ahead.x}) * HALF_WIDTH;
        course.points.push_back({.left = line[point] - to_the_right,
                                 .right = line[point] + to_the_right,
                                 .terrain = plan.mud.holds(point)    ? 1
                                            : plan.ford.holds(point) ? 2
                                                                     : 0,
                                 .look_ahead = LOOK_AHEAD,
                                 .tint = plan.ford.holds(point) ? std::optional(MIST) : std::nullopt,
                                 .lanes = {64, 104, 148, 192},  // the inside is on the right, where lanes are low
                                 .speed_factors = {12, 4, 0, -12}});
    }
    add_events(plan, course.points);
    return course;
}

}  // namespace sample::race
